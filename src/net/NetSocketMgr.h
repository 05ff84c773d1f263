#pragma once
// Turns requests into frames, and frames back into messages for the services. Services reach it through BaseProxy.

#include <memory>
#include <optional>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/Proxy.h"
#include "net/SocketUtil.h"
#include "util/Property.h"
#include "util/Singleton.h"

namespace google::protobuf {
class Descriptor;
}

namespace KorvGame::Net {

class NetSocketMgr : public Singleton<NetSocketMgr> {
 public:
  using Handler = MessageLink::Handler;

  NetSocketMgr();

  void SendRequest(const Message& request, ConnectType socketType = ConnectType::Game);
  // A class is given by any message of it. There is no taking back; each call adds one more handler.
  void AddMapping(const Message& requestClass, const Message& replyClass, Handler callback);
  void AddPushListen(const Message& pushClass, Handler callback);

  int GetProtoMapping(const Message& request);
  // Reads a frame's body into the message, unless the server refused; false when there is nothing for the service.
  bool GetProtoData(const PackageInfo& package, Message* message);
  // The header of the frame that was looked at last, error replies included.
  KORV_READER(ProtoHead, ProtoInfo, protoInfo_)

  // A request that was sent. The server answers those of one kind in turn.
  struct Sent {
    std::shared_ptr<const Message> request;
    std::string frame;
    int answer = 0;  // the id of its answer
    int number = 0, connection = 0;
    double time = 0;
  };
  // By the dispatcher, before and after the services see a frame.
  void BeginAnswer(const PackageInfo& package);
  void EndAnswer();
  // By the dispatcher, after that: whoever waits for an answer that never comes may ask again.
  void GiveUpLost();
  const std::vector<Sent>& Unanswered();  // the oldest first
  // By the frame that the services see now; none by a push.
  KORV_READER(const Sent&, BeingAnswered, beingAnswered_)

 private:
  struct Kind;
  void Listen(int id, const Message& messageClass, const Kind& kind, Handler callback,
              const Message* requestClass = nullptr);
  void Receive(const PackageInfo& package, const Message& prototype, const Kind& kind, const Handler& callback);
  void DebugInfo(const Message& message, const Kind& kind, int id, int length);
  void ErrorInfo(const Message& message, int id, int errorCode);

  ProtoHead protoInfo_;
  std::unordered_map<const google::protobuf::Descriptor*, int> ids_;  // of requests
  std::vector<Sent> unanswered_;
  Sent beingAnswered_;
  int count_ = 0;  // of the requests so far, without heartbeats
};

// In the handler of an answer: the request that it answers, since few answers repeat what they are about, and the
// player may have asked for something else by now. None when the server has answered unasked.
template <class TReq>
std::optional<TReq> Answered() {
  HOTFIX();
  const auto* request = dynamic_cast<const TReq*>(NetSocketMgr::Instance()->BeingAnswered().request.get());
  return request ? std::optional(*request) : std::nullopt;
}

// A field of it: Net::Answered(&UserActiveSkillReq::skill_id, useSkillID).
template <class TReq, class T>
std::decay_t<T> Answered(T (TReq::*field)() const, const std::decay_t<T>& otherwise) {
  const auto request = Answered<TReq>();
  return request ? ((*request).*field)() : otherwise;
}

// The requests of that kind which wait for their answers, the oldest first.
template <class TReq>
std::vector<TReq> Unanswered() {
  HOTFIX();
  std::vector<TReq> requests;
  for (auto& sent : NetSocketMgr::Instance()->Unanswered())
    if (const auto* request = dynamic_cast<const TReq*>(sent.request.get())) requests.push_back(*request);
  return requests;
}
template <class TReq>
bool IsOpen() {
  HOTFIX();
  return !Unanswered<TReq>().empty();
}

}  // namespace KorvGame::Net
