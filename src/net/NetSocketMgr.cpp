/*
 * Numbers requests, frames and sends them, and hands incoming frames as parsed messages to the
 * services registered for their id. SendRequest puts a request that expects an answer into
 * unanswered_. When a reply comes, BeginAnswer moves its request to beingAnswered_, the handlers
 * made by Listen run Receive, and EndAnswer clears it again. The registrations are kept in
 * listeners, outside the manager, and are filled by AddMapping and AddPushListen. OpenRequest
 * follows the requests by their number.
 */
#include "net/NetSocketMgr.h"

#include <google/protobuf/arena.h>
#include <google/protobuf/message.h>

#include <algorithm>

#include "core/OpenRequest.h"
#include "engine/Clock.h"
#include "engine/Guard.h"
#include "net/FromAbove.h"
#include "net/NetNotifyPublic.h"
#include "net/SocketAsync.h"
#include "net/SocketController.h"
#include "net/SocketDispatcher.h"
#include "protocol/Chat.pb.h"
#include "protocol/Mail.pb.h"
#include "protocol/MapView.pb.h"
#include "protocol/March.pb.h"
#include "protocol/Session.pb.h"
#include "protocol/Territory.pb.h"
#include "util/DataUtil.h"
#include "util/Debuger.h"

namespace KorvGame::Net {

// How the developer's log tells frames apart.
struct NetSocketMgr::Kind {
  std::string_view word, colour;
  // Set for replies only: a push may come while a reply is still awaited, and must leave the
  // spinner alone.
  bool hidesSpinner = false;
};

namespace {

constexpr size_t kMessageRoom = 4096;
constexpr double kPatience = 10;  // seconds until a request counts as lost, without those in the background

// Whoever says a thing twice means it, or sends two equal marches; a favourite is turned over each time. With every
// request for a view, what has come of the one before is thrown away.
constexpr int kNeverTheSame[] = {PB::Proto::SendChatReq::ID,       PB::Proto::PrivateChatReplyReq::ID,
                                 PB::Proto::ConquestReq::ID,       PB::Proto::CampReq::ID,
                                 PB::Proto::BuildingReq::ID,       PB::Proto::GarrisonReq::ID,
                                 PB::Proto::SendChangeMarkReq::ID, PB::Proto::UpdateViewReq::ID};

// What BaseProxy talks to.
struct Link final : MessageLink {
  // Creating the object below is what sets sLink. Its methods look the manager up at each call and
  // keep no pointer, since the manager may go while this object stays.
  Link() { sLink = this; }
  void Send(const Message& request, ConnectType type) override { NetSocketMgr::Instance()->SendRequest(request, type); }
  void AddReply(const Message& requestClass, const Message& replyClass, Handler handler) override {
    NetSocketMgr::Instance()->AddMapping(requestClass, replyClass, std::move(handler));
  }
  void AddPush(const Message& pushClass, Handler handler) override {
    NetSocketMgr::Instance()->AddPushListen(pushClass, std::move(handler));
  }
} link;

// What the services have asked to hear. They outlive this manager, and so do their handlers.
struct Listener {
  int id;
  const google::protobuf::Descriptor* request;  // that such a message answers; none for a push
  // The same handler is also wrapped in frames; it is kept here so that Listen can see when it has
  // become empty.
  MessageLink::Handler service;
  SocketDispatcher::Handler frames;
};
std::vector<Listener> listeners;

void HideWaiting() {
  AppFacade::Instance()->SendNotification(NetNotifyPublic::HIDE_WAITING);
}

}  // namespace

NetSocketMgr::NetSocketMgr() {
  HOTFIX_CONSTRUCTED(this);
}

void NetSocketMgr::SendRequest(const Message& request, ConnectType socketType) {
  static constexpr Kind kRequest{"请求", "#0A9DED"}, kFaulty{"请求 数据错误", "#0A9DED"};
  HOTFIX(this, request, socketType);
  const int id = GetProtoMapping(request);
  std::string frame = id < 0 ? "" : SocketUtil::NetSerialize(request, id, Above::UserDataMgr::UserID());
  // A second tap often comes before the answer, and asks for nothing new.
  const auto& open = Unanswered();
  // Repeated means that nothing was numbered since and the bytes are equal. Say A was sent as
  // number 5: an equal A finds 5 == count_ and isn't sent. If B went out between them as 6, 5 no
  // longer matches, and A is sent again as 7. A faulty, empty frame never matches, as none is ever
  // stored.
  const bool isRepeated = !open.empty() && open.back().number == count_ && open.back().frame == frame &&
                          !std::ranges::count(kNeverTheSame, id);
  const bool isHeartbeat = id == PB::Proto::HeartbeatReq::ID;
  if (!isRepeated && !isHeartbeat) ++count_;
  // A repeated request reports the number of the first one again, so the one answer settles both.
  if (!isHeartbeat) OpenRequest::OnSent(count_);
  if (isRepeated) return;
  DebugInfo(request, frame.empty() ? kFaulty : kRequest, id, int(frame.size()));
  const auto socket = SocketController::Instance()->GameSocket();  // which a failure may take away
  if (frame.empty() || !SocketDispatcher::SendMessage(socketType, frame)) {
    // No answer will come, neither to whoever waits for it nor to take the spinner away.
    if (!isHeartbeat) OpenRequest::OnAnswered(count_, /*isRefused=*/true);
    return HideWaiting();
  }
  // Only a request whose class was given to AddMapping is remembered. The others would wait for an
  // answer that nobody can match to them.
  const auto answer = std::ranges::find(listeners, request.GetDescriptor(), &Listener::request);
  if (isHeartbeat || answer == listeners.end()) return;
  std::shared_ptr<Message> copy(request.New());
  copy->CopyFrom(request);
  unanswered_.push_back(
      {std::move(copy), std::move(frame), answer->id, count_, socket->Number, Engine::Clock::TrueGameTime()});
}

// Keeps the request's class beside the reply's id, from which SendRequest learns what answer to
// wait for. If either id is negative, nothing is registered.
void NetSocketMgr::AddMapping(const Message& requestClass, const Message& replyClass, Handler callback) {
  static constexpr Kind kReply{"回复", "#E18C1F", /*hidesSpinner=*/true};
  HOTFIX(this, requestClass, replyClass, callback);
  const int request = GetProtoMapping(requestClass), reply = SocketUtil::GetProtoID(replyClass);
  if (request >= 0 && reply >= 0) Listen(reply, replyClass, kReply, std::move(callback), &requestClass);
}

void NetSocketMgr::AddPushListen(const Message& pushClass, Handler callback) {
  static constexpr Kind kPush{"推送", "#01CC8C"};
  HOTFIX(this, pushClass, callback);
  const int id = SocketUtil::GetProtoID(pushClass);
  if (id >= 0) Listen(id, pushClass, kPush, std::move(callback));
}

void NetSocketMgr::Listen(int id, const Message& messageClass, const Kind& kind, Handler callback,
                          const Message* requestClass) {
  HOTFIX(this, id, messageClass, callback, requestClass);
  std::erase_if(listeners, [](const Listener& old) {  // of the services of the player before
    if (!old.service) SocketDispatcher::RemoveListener(old.id, old.frames);
    return !old.service;
  });
  // The factory's own instance outlives messageClass, which may be a temporary of the caller.
  const Message* prototype =
      google::protobuf::MessageFactory::generated_factory()->GetPrototype(messageClass.GetDescriptor());
  // The lambda holds kind by reference, so callers must pass a static one, as both do. It goes
  // through Instance() and not through this, because the listeners outlive the manager.
  listeners.push_back({id, requestClass ? requestClass->GetDescriptor() : nullptr, callback,
                       [&kind, callback, prototype](const PackageInfo& package) {
                         Instance()->Receive(package, *prototype, kind, callback);
                       }});
  SocketDispatcher::AddListener(id, listeners.back().frames);
}

void NetSocketMgr::Receive(const PackageInfo& package, const Message& prototype, const Kind& kind,
                           const Handler& callback) {
  HOTFIX(this, package, prototype, callback);
  DebugInfo(prototype, kind, package.ProtoID, package.HeadData.PackageLen);
  // The message and all in it live in one piece of memory until the service has seen it; what it wants to keep it
  // copies.
  char room[kMessageRoom];
  // The first 4096 bytes come from the stack, and a larger message makes the arena take more from
  // the heap. The room must be declared before the arena, so that it is still there when the arena
  // is destroyed.
  google::protobuf::ArenaOptions options;
  options.initial_block = room;
  options.initial_block_size = sizeof room;
  options.start_block_size = sizeof room;
  google::protobuf::Arena arena(options);
  Message* message = prototype.New(&arena);
  if (GetProtoData(package, message)) Guarded("A service", [&] { callback(*message); });
  if (kind.hidesSpinner) HideWaiting();
}

int NetSocketMgr::GetProtoMapping(const Message& request) {
  HOTFIX(this, request);
  // The id is looked up once for each class; a negative result is remembered as well.
  const auto [id, isNew] = ids_.try_emplace(request.GetDescriptor());
  if (isNew) id->second = SocketUtil::GetProtoID(request);
  return id->second;
}

bool NetSocketMgr::GetProtoData(const PackageInfo& package, Message* message) {
  HOTFIX(this, package, message);
  protoInfo_ = package.HeadData;
  const int errorCode = package.HeadData.ErrorCode;
  // A positive code is a refusal: it is passed on and the body stays unread. A negative one is
  // only logged, and for a heartbeat's reply not even that; the body is then read as with 0.
  if (errorCode > 0 || (errorCode < 0 && package.ProtoID != PB::Proto::HeartbeatResp::ID))
    ErrorInfo(*message, package.ProtoID, errorCode);
  if (errorCode > 0) {
    SocketController::Instance()->NetErrorCode(errorCode);
    return false;
  }
  return SocketUtil::Deserialize(package.ProtoData, message);
}

void NetSocketMgr::BeginAnswer(const PackageInfo& package) {
  HOTFIX(this, package);
  // Replies carry no request number here, so the oldest request that waits for this id is taken:
  // with 7 and 9 open, the first reply settles 7 and the next one 9. A push finds none and leaves
  // beingAnswered_ empty.
  const auto sent = std::ranges::find(unanswered_, package.ProtoID, &Sent::answer);
  if (sent == unanswered_.end()) return;
  beingAnswered_ = std::move(*sent);
  unanswered_.erase(sent);
  OpenRequest::OnAnswered(beingAnswered_.number, package.HeadData.ErrorCode > 0);
}

void NetSocketMgr::EndAnswer() {
  HOTFIX(this);
  beingAnswered_ = {};
}

// A dead line answers none.
const std::vector<NetSocketMgr::Sent>& NetSocketMgr::Unanswered() {
  HOTFIX(this);
  const auto socket = SocketController::Instance()->GameSocket();
  // Connection numbers start at 1, so 0 matches no request and the whole list is dropped.
  const int connection = socket && socket->IsConnected() ? socket->Number : 0;
  std::erase_if(unanswered_, [&](const Sent& sent) { return sent.connection != connection; });
  return unanswered_;
}

void NetSocketMgr::GiveUpLost() {
  HOTFIX(this);
  // Requests are appended as they are sent, so the loop can stop at the first one young enough.
  // One sent at 100 is given up once the clock shows 110. It leaves the list before OpenRequest
  // hears of it.
  while (!unanswered_.empty() && Engine::Clock::TrueGameTime() - unanswered_.front().time >= kPatience) {
    const int lost = unanswered_.front().number;
    unanswered_.erase(unanswered_.begin());
    OpenRequest::OnAnswered(lost, /*isRefused=*/true);
  }
}

void NetSocketMgr::DebugInfo(const Message& message, const Kind& kind, int id, int length) {
  HOTFIX(this, message, kind.word, id, length, kind.colour);
  if (!Debuger::EnableLog) return;
  Debuger::Log("<color={0}>{1} {2} {3} ID={4} PackageLen={5}</color>", kind.colour, DataUtil::GetCurrTime(), kind.word,
               message.GetDescriptor()->name(), id, length);
}

void NetSocketMgr::ErrorInfo(const Message& message, int id, int errorCode) {
  HOTFIX(this, message, id, errorCode);
  if (Debuger::EnableLog)
    Debuger::LogError("ServerError ProtoType={0} ProtoID={1} ErrorCode={2}", message.GetDescriptor()->name(), id,
                      errorCode);
}

}  // namespace KorvGame::Net
