#include "services/GameServer.h"

#include <poll.h>

#include "config/records/ItemRecords.pb.h"
#include "engine/Log.h"
#include "protocol/Session.pb.h"
#include "net/SocketUtil.h"
#include "protocol/Bag.pb.h"
#include "services/Tables.h"
#include "util/Format.h"

namespace KorvGame::Services {

namespace Log = Engine::Log;
using asio::use_awaitable;
using asio::ip::tcp;
using Net::ProtoHead;
using Net::SocketUtil;

namespace {

// The id under which the answer travels.
int AnswerTo(int request) {
  static const std::map<int, int> kOthers = {{100, 174}, {2519, 2519}, {5232, 5279}, {5281, 5297}};
  auto other = kOthers.find(request);
  return other == kOthers.end() ? request + 1 : other->second;
}

using Steps = std::vector<void (*)(Player&)>;
Steps& StepsOfNew() {
  static Steps steps;
  return steps;
}
Steps& StepsOfEntering() {
  static Steps steps;
  return steps;
}

}  // namespace

struct GameServer::Link {
  explicit Link(tcp::socket s) : socket(std::move(s)) {}
  tcp::socket socket;
  int playerId = 0;
  std::string held;             // joined to the next frame
  std::deque<std::string> out;  // pieces to write, each by itself
  bool writing = false;
};

GameServer::GameServer(asio::io_context& io, int port, Faults& faults, std::function<double()> now,
                       std::function<void(Frame)> seen)
    : io_(io),
      acceptor_(io, {tcp::v4(), uint16_t(port)}),
      faults_(faults),
      now_(std::move(now)),
      seen_(std::move(seen)) {
  asio::co_spawn(io_, Accept(), asio::detached);
}

Player& GameServer::PlayerOf(int id) {
  const auto [player, isNew] = players_.try_emplace(id, this, id);
  if (isNew)
    for (auto step : StepsOfNew()) step(player->second);
  return player->second;
}

asio::awaitable<void> GameServer::Accept() {
  for (;;) {
    tcp::socket socket = co_await acceptor_.async_accept(use_awaitable);
    auto link = std::make_shared<Link>(std::move(socket));
    link->socket.set_option(tcp::no_delay(true));
    links_.insert(link);
    asio::co_spawn(io_, Read(link), asio::detached);
  }
}

asio::awaitable<void> GameServer::Read(LinkPtr link) {
  try {
    for (std::string frame;;) {
      frame.resize(ProtoHead::kSize);
      co_await asio::async_read(link->socket, asio::buffer(frame), use_awaitable);
      const ProtoHead head = *SocketUtil::BytesToStuct(frame);
      if (head.PackageLen < int(ProtoHead::kSize)) {
        Log::Error(Format("A frame of {0} bytes; the connection is closed", head.PackageLen));
        break;
      }
      frame.resize(head.PackageLen);
      co_await asio::async_read(link->socket, asio::buffer(frame) + ProtoHead::kSize, use_awaitable);
      ++frames_;
      seen_({true, head.ProtoID, frame});
      Handle(link, head.ProtoID, head.UserID, std::string_view(frame).substr(ProtoHead::kSize));
    }
  } catch (const std::system_error&) {  // the client has gone
  }
  link->socket.close();
  links_.erase(link);
}

void GameServer::Handle(const LinkPtr& link, int id, int userId, std::string_view body) {
  if (faults_.silent || id == faults_.silentId) return;
  link->playerId = userId;
  const Handler* handler = FindHandler(id);
  const int answerId = handler ? handler->answerId : AnswerTo(id);
  if (id == faults_.refuseId) return Send(link, answerId, faults_.refuseCode, nullptr);
  if (!handler) {
    Log::Info(Format("Nobody answers request {0} yet; sent an empty {1}", id, answerId));
    return Send(link, answerId, 0, nullptr);
  }
  std::unique_ptr<Message> ask(handler->ask->New()), answer(handler->answer->New());
  int refusal = kBadRequest;
  Player& player = PlayerOf(userId);
  TellItems(player);
  if (Net::DecodeMessage(body, ask.get())) try {
      handler->run(player, *ask, *answer);
      Send(link, answerId, 0, answer.get());
      return TellItems(player);
    } catch (const Refused& refused) {
      refusal = refused.code;
    }
  Send(link, answerId, refusal, nullptr);
}

// What the city counts is told as it is now. The bag keeps account of changes.
void GameServer::TellItems(Player& p) {
  static const std::set<int> counted = [] {
    std::set<int> ids;
    for (auto& item : Table<PB::Table::ItemData>().itempb())
      if (!item.postype()) ids.insert(item.id());
    return ids;
  }();
  PB::Proto::UpdateItemPush totals;
  PB::Proto::UpdateIncItemPush changes;
  const auto told = std::exchange(p.changes_, {});
  for (const bool isMore : {true, false})  // workers arrive before they leave, so that there are always some
    for (auto [id, change] : told) {
      if (!change || isMore != (change > 0)) continue;
      const bool isCounted = counted.contains(id);
      auto& item = *(isCounted ? totals.add_items() : changes.add_items());
      item.set_item_id(id);
      item.set_count(int(std::min<int64_t>(isCounted ? p.Count(id) : change, INT32_MAX)));
    }
  if (totals.items_size()) p.Push(totals);
  if (changes.items_size()) p.Push(changes);
}

void GameServer::Push(int playerId, const Message& message, int id) {
  for (auto& link : std::set(links_))
    if (link->playerId == playerId) Send(link, id, 0, &message);
}

void GameServer::Send(const LinkPtr& link, int id, int errorCode, const Message* message) {
  std::string body;
  if (message) Net::EncodeMessage(*message, &body);
  if (body.size() > ProtoHead::kLargestBody) return Log::Error(Format("Message {0} is too long for a frame", id));
  std::string frame = SocketUtil::StructToBytes({.PackageLen = int16_t(ProtoHead::kSize + body.size()),
                                                 .ProtoID = int16_t(id),
                                                 .UserID = link->playerId,
                                                 .ErrorCode = int16_t(errorCode),
                                                 .ServerTime = int32_t(Now())}) +
                      body;
  if (faults_.broken) frame[0] = frame[1] = 0;
  if (int wait = faults_.delay)
    After(wait / 1000.0, [this, link, frame] { Write(link, frame); });
  else
    Write(link, frame);
}

void GameServer::Write(const LinkPtr& link, std::string frame) {
  if (!links_.count(link)) return;
  ++frames_;
  seen_({false, SocketUtil::BytesToStuct(frame)->ProtoID, frame});
  if (faults_.join && link->held.empty()) {
    link->held = std::move(frame);
    return;
  }
  frame = std::exchange(link->held, {}) + frame;
  if (faults_.split) {
    link->out.push_back(frame.substr(0, 1));
    link->out.push_back(frame.substr(1, 13));
    frame.erase(0, 14);
  }
  link->out.push_back(std::move(frame));
  if (!link->writing) asio::co_spawn(io_, Flush(link), asio::detached);
}

asio::awaitable<void> GameServer::Flush(LinkPtr link) {
  link->writing = true;
  try {
    while (!link->out.empty()) {
      co_await asio::async_write(link->socket, asio::buffer(link->out.front()), use_awaitable);
      link->out.pop_front();
      if (faults_.split) {  // long enough for the client to take each piece by itself
        asio::steady_timer pause(io_, std::chrono::milliseconds(1));
        co_await pause.async_wait(use_awaitable);
      }
    }
  } catch (const std::system_error&) {
    link->out.clear();
  }
  link->writing = false;
}

void GameServer::Drop() {
  for (auto& link : links_) link->socket.close();
}

void GameServer::KickOut(int reason) {
  PB::Proto::KickOutPush push;
  push.set_result(reason);
  for (auto& link : std::set(links_)) Send(link, push.ID, 0, &push);
}

void GameServer::Tick() {
  while (!due_.empty() && due_.begin()->first <= Now()) {
    auto then = std::move(due_.begin()->second);
    due_.erase(due_.begin());
    then();
  }
  for (auto& [id, player] : players_) TellItems(player);
}

int64_t GameServer::Settled() {
  pollfd waiting{acceptor_.native_handle(), POLLIN, 0};
  if (poll(&waiting, 1, 0) > 0) return -1;
  for (auto& link : links_) {
    asio::error_code gone;
    if (!link->out.empty() || link->socket.available(gone) > 0) return -1;
  }
  return frames_;
}

// ---- players and handlers ----

int64_t Player::Count(int item) const {
  auto found = items_.find(item);
  return found == items_.end() ? 0 : found->second;
}

void Player::Give(int item, int64_t count) {
  items_[item] += count;
  changes_[item] += count;
}

void Player::Take(int item, int64_t count) {
  if (Count(item) < count) throw Refused{kNotEnoughItems};
  Give(item, -count);
}

void Player::TellItems() { server_->TellItems(*this); }

void Player::Enter() {
  for (auto step : StepsOfEntering()) step(*this);
}

void Player::Push(const Message& message, int id) {
  server_->Push(this->id, message, id);
}

void Player::After(double seconds, std::function<void(Player&)> then) {
  server_->After(seconds, [this, then = std::move(then)] {
    try {
      then(*this);
    } catch (const Refused&) {  // what it was about is gone
    }
  });
}

int Player::Now() const {
  return int(server_->Now());
}

namespace {
std::map<int, Handler>& Handlers() {
  static std::map<int, Handler> handlers;
  return handlers;
}
}  // namespace

void OnNewPlayer(void (*f)(Player&)) {
  StepsOfNew().push_back(f);
}
void OnEnter(void (*f)(Player&)) {
  StepsOfEntering().push_back(f);
}

void AddHandler(int id, Handler handler) {
  const std::string name = handler.ask->GetDescriptor()->name();
  if (!Handlers().emplace(id, std::move(handler)).second) {
    Log::Error(Format("Request {0} ({1}) has two handlers", id, name));
    std::abort();
  }
}

const Handler* FindHandler(int id) {
  auto found = Handlers().find(id);
  return found == Handlers().end() ? nullptr : &found->second;
}

}  // namespace KorvGame::Services
