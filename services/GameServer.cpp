/*
 * Takes framed requests from the clients' connections, runs each for its player and sends back the
 * answer, with pushes beside it. Accept starts a Read for the connection, Read hands whole frames
 * to Handle, and Handle works inside Attempt, answers through Send, Write and Flush, and ends with
 * Tick. Tick runs what has fallen due in due_ and gives the residents their turns. journal_ holds
 * the item changes since the last HearItems, and from it Attempt takes them back after a refusal.
 */
#include "services/GameServer.h"

#include <poll.h>

#include "config/records/ItemRecords.pb.h"
#include "engine/Log.h"
#include "net/SocketUtil.h"
#include "protocol/Bag.pb.h"
#include "protocol/Session.pb.h"
#include "services/Accept.h"
#include "services/Residents.h"
#include "services/Tables.h"
#include "util/Format.h"
#include "util/Whole.h"

namespace KorvGame::Services {

namespace Log = Engine::Log;
using asio::use_awaitable;
using asio::ip::tcp;
using Net::ProtoHead;
using Net::SocketUtil;

namespace {

// The id under which the answer travels.
int AnswerTo(int request) {
  // A request that isn't listed is answered under the next id, so 102 gives 103, while 100 gives
  // 174 and 2519 keeps its own.
  static const std::map<int, int> kOthers = {{100, 174}, {2519, 2519}, {5232, 5279}, {5281, 5297}};
  auto other = kOthers.find(request);
  return other == kOthers.end() ? request + 1 : other->second;
}

constexpr int kDaySeconds = 86400;

}  // namespace

// Read, Flush and delayed writes share it, so it can outlive its place in links_; Write looks
// there to see whether the connection still counts.
struct GameServer::Link {
  explicit Link(tcp::socket s) : socket(std::move(s)) {}
  tcp::socket socket;
  int playerId = 0;
  std::string held;             // joined to the next frame
  std::deque<std::string> out;  // pieces to write, each by itself
  bool writing = false;
};

GameServer::GameServer(asio::io_context& io, const tcp::endpoint& where, Faults& faults, std::function<double()> now,
                       std::function<void(Frame)> seen)
    : io_(io),
      acceptor_(Listen(io, where)),
      faults_(faults),
      now_(std::move(now)),
      seen_(std::move(seen)),
      openedAt_(Now()) {
  asio::co_spawn(io_, AcceptAll(acceptor_, [this](tcp::socket socket) { Accept(std::move(socket)); }), asio::detached);
  AwaitMidnight();
}

// The journal points into players_, so it is emptied before them. The links stay in links_ until
// their reads fail on the closed sockets and call Closed. AwaitMidnight follows the clearing of
// due_, which would otherwise take the new day with it.
void GameServer::Forget() {
  Drop();
  due_.clear();
  journal_.clear();
  players_.clear();
  ForgetShared();
  openedAt_ = Now();
  lastTurn_ = 0;
  AwaitMidnight();
}

Player& GameServer::PlayerOf(int id) {
  if (id < 1) throw Refused{kBadRequest};  // in a battle 0 means nobody
  if (players_.empty()) MakeResidents(*this, [this](int id, const char* name) -> Player& { return Make(id, name); });
  Player* known = Find(id);
  Player& p = known ? *known : Make(id);
  // What a new player was given is heard here, which empties the journal, so a refusal later in
  // the same Attempt doesn't take it back.
  HearItems();
  return p;
}

Player& GameServer::Make(int id, const char* residentsName) {
  Player& p = players_.try_emplace(id, *this, id).first->second;
  p.isResident = residentsName;
  if (residentsName) p.name = residentsName;
  OnNewPlayer.Tell(p);
  return p;
}

Player* GameServer::Find(int id) {
  const auto found = players_.find(id);
  return found == players_.end() ? nullptr : &found->second;
}

std::vector<Player*> GameServer::Everybody() {
  std::vector<Player*> all;
  for (auto& [id, p] : players_) all.push_back(&p);
  return all;
}

int GameServer::Attempt(const std::function<void()>& work) {
  // Earlier changes are heard first, so that the journal holds just this work's own if it is
  // refused.
  HearItems();
  try {
    work();
  } catch (const Refused& refused) {
    // Written straight to the counts, so that the undoing isn't journalled itself. Taking 5 left
    // by = -5, so the 5 come back.
    for (auto [p, item, by] : std::exchange(journal_, {})) {
      p->items_[item] -= by;
      p->changes_[item] -= by;
    }
    return refused.code;
  }
  HearItems();
  return 0;
}

// What hears of an item may give others.
void GameServer::HearItems() {
  // The journal is taken out before it is walked, since a listener may add to it; this goes on
  // until a round adds nothing.
  while (!journal_.empty())
    for (auto [p, item, by] : std::exchange(journal_, {})) try {
        // A refusal ends the telling of this one change: the listeners after it miss it, the
        // change stays, and the next one is told.
        OnItem.Tell(*p, item, by);
      } catch (const Refused& refused) {
        Log::Error(Format("Item {0} was refused with {1} after it had changed hands", item, refused.code));
      }
}

void GameServer::AwaitMidnight() {
  // The next midnight in UTC, strictly later than now: 100000 / 86400 is 1, so it falls due at
  // 172800, and at 172800 itself the next is 259200.
  due_.emplace((Now() / kDaySeconds + 1) * double(kDaySeconds), [this] {
    AwaitMidnight();
    for (Player* p : Everybody()) Attempt([p] { OnNewDay.Tell(*p); });
  });
}

// Minutes that the clock has leapt over are nobody's turn.
void GameServer::LetResidentsAct() {
  const int64_t minute = (Now() - openedAt_) / 60;
  // The minute is used up even while the switch is off. lastTurn_ starts at 0, so minute 0 passes
  // without a turn and minute 1 goes to player 2.
  if (std::exchange(lastTurn_, minute) == minute || !faults_.residents) return;
  if (Player* resident = Find(1 + int(minute % kResidents))) Attempt([resident] { OnResidentsTurn.Tell(*resident); });
}

void GameServer::Accept(tcp::socket socket) {
  auto link = std::make_shared<Link>(std::move(socket));
  asio::error_code gone;  // Read will notice
  link->socket.set_option(tcp::no_delay(true), gone);
  links_.insert(link);
  asio::co_spawn(io_, Read(link), asio::detached);
}

asio::awaitable<void> GameServer::Read(LinkPtr link) {
  try {
    for (std::string frame;;) {
      frame.resize(ProtoHead::kSize);
      co_await asio::async_read(link->socket, asio::buffer(frame), use_awaitable);
      // A copy, since the resize below may move the bytes it was read from.
      const ProtoHead head = *SocketUtil::BytesToStuct(frame);
      // PackageLen counts the head too, so an empty body gives just kSize. With less, the start of
      // the next frame can't be known.
      if (head.PackageLen < int(ProtoHead::kSize)) {
        Log::Error(Format("A frame of {0} bytes; the connection is closed", head.PackageLen));
        break;
      }
      frame.resize(head.PackageLen);
      co_await asio::async_read(link->socket, asio::buffer(frame) + ProtoHead::kSize, use_awaitable);
      ++frames_;
      const Handler* known = FindHandler(head.ProtoID);
      seen_({true, head.ProtoID, frame, known ? known->ask->GetDescriptor()->name() : "unknown"});
      Handle(link, head.ProtoID, head.UserID, std::string_view(frame).substr(ProtoHead::kSize));
    }
  } catch (const std::system_error&) {  // the client has gone
  }
  Closed(link);
}

void GameServer::Closed(const LinkPtr& link) {
  link->socket.close();
  links_.erase(link);
  Player* p = Find(link->playerId);
  // The link is already out of links_, so he stays online only while another connection speaks for
  // him.
  if (!p || !p->isOnline || std::ranges::any_of(links_, [p](auto& other) { return other->playerId == p->id; })) return;
  p->isOnline = false;
  p->leftAt = Now();
  Attempt([p] { OnOffline.Tell(*p); });
}

void GameServer::Handle(const LinkPtr& link, int id, int userId, std::string_view body) {
  if (faults_.silent || id == faults_.silentId) return;
  link->playerId = userId;
  const Handler* handler = FindHandler(id);
  const int answerId = handler ? handler->answerId : AnswerTo(id);
  if (id == faults_.refuseId) return Send(link, answerId, faults_.refuseCode, nullptr);
  if (!handler) {
    Log::Error(Format("Nobody answers request {0}", id));
    return Send(link, answerId, kBadRequest, nullptr);
  }
  std::unique_ptr<Message> ask(handler->ask->New()), answer(handler->answer->New());
  const int refusal = Attempt([&] {
    Player& player = PlayerOf(userId);
    // Older changes go out before the answer; what this request changes follows after it.
    TellItems(player);
    if (!Net::DecodeMessage(body, ask.get())) throw Refused{kBadRequest};
    handler->run(player, *ask, *answer);
  });
  Send(link, answerId, refusal, refusal ? nullptr : answer.get());
  // Looked up again, because a refused id has no player.
  if (Player* player = Find(userId)) TellItems(*player);
  Tick();
}

// What the city counts is told as it is now. The bag keeps account of changes.
void GameServer::TellItems(Player& p) {
  if (p.changes_.empty()) return;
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
      // Changes that cancel out are not told. A counted item that went from 43 to 40 is sent as
      // 40, another that lost 3 as -3.
      if (!change || isMore != (change > 0)) continue;
      const bool isCounted = counted.contains(id);
      auto& item = *(isCounted ? totals.add_items() : changes.add_items());
      item.set_item_id(id);
      item.set_count(Whole(isCounted ? p.Count(id) : change));
    }
  if (totals.items_size()) p.Push(totals);
  if (changes.items_size()) p.Push(changes);
}

void GameServer::Send(int playerId, const Message& message, int id) {
  for (auto& link : std::set(links_))
    if (link->playerId == playerId) Send(link, id, 0, &message);
}

void GameServer::Send(const LinkPtr& link, int id, int errorCode, const Message* message) {
  if (faults_.spoil != spoiler_.Seed()) spoiler_ = Spoiler(faults_.spoil);
  std::string body;
  if (message && spoiler_.Seed()) {
    const std::unique_ptr<Message> spoilt(message->New());
    spoilt->CopyFrom(*message);
    spoiler_.Spoil(*spoilt);
    spoilt->SerializePartialToString(&body);
  } else if (message) {
    Net::EncodeMessage(*message, &body);
  }
  // PackageLen is 16 bits wide, so a longer message is dropped rather than sent with a wrong
  // length.
  if (body.size() > ProtoHead::kLargestBody) return Log::Error(Format("Message {0} is too long for a frame", id));
  ProtoHead head{.PackageLen = int16_t(ProtoHead::kSize + body.size()),
                 .ProtoID = int16_t(id),
                 .UserID = link->playerId,
                 .ErrorCode = int16_t(errorCode),
                 .ServerTime = int32_t(now_())};
  if (spoiler_.Seed()) spoiler_.Spoil(head);
  std::string frame = SocketUtil::StructToBytes(head) + body;
  // PackageLen is the head's first field, so it reads 0.
  if (faults_.broken) frame[0] = frame[1] = 0;
  const std::string name = message ? message->GetDescriptor()->name() : Format("empty, error {0}", errorCode);
  for (int copies = spoiler_.Seed() ? spoiler_.Copies() : 1; copies > 0; --copies)
    if (int wait = faults_.delay)
      After(wait / 1000.0, [this, link, frame, name] { Write(link, frame, name); });
    else
      Write(link, frame, name);
}

void GameServer::Write(const LinkPtr& link, std::string frame, const std::string& name) {
  if (!links_.count(link)) return;
  ++frames_;
  seen_({false, SocketUtil::BytesToStuct(frame)->ProtoID, frame, name});
  // The first of two frames waits here and leaves in one piece with the second. Settled doesn't
  // see it, as it isn't in out.
  if (faults_.join && link->held.empty()) {
    link->held = std::move(frame);
    return;
  }
  frame = std::exchange(link->held, {}) + frame;
  // A frame of 20 bytes leaves as 1, 13 and 6.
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
      // The piece stays in the queue while it is written, because the buffer only points at it; a
      // deque doesn't move it when others are added behind.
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

// It only sends the push; the connection stays open.
void GameServer::KickOut(int reason, int playerId) {
  PB::Proto::KickOutPush push;
  push.set_result(reason);
  for (auto& link : std::set(links_))
    if (!playerId || link->playerId == playerId) Send(link, push.ID, 0, &push);
}

void GameServer::Tick() {
  while (!due_.empty() && due_.begin()->first <= now_()) {
    // Taken out first, because the work may add to due_. What is due at the same moment runs in
    // the order it was planned.
    const auto due = due_.extract(due_.begin());
    // While it runs, Time() is the moment it was due: work due at 100 but run at 130 that asks for
    // After(60) gets 160.
    dueAt_ = due.key();
    Attempt(due.mapped());  // refused when what it was about is gone
    dueAt_.reset();
  }
  LetResidentsAct();
  for (auto& [id, player] : players_) TellItems(player);
}

double GameServer::NextDue() const {
  // Opened at 1000 with lastTurn_ 2, the next turn is at 1180.
  const double turn = double(openedAt_ + (lastTurn_ + 1) * 60);  // of the residents
  return due_.empty() ? turn : std::min(turn, due_.begin()->first);
}

int64_t GameServer::Settled() {
  // A connection that waits to be accepted counts as something to read.
  pollfd waiting{acceptor_.native_handle(), POLLIN, 0};
  if (poll(&waiting, 1, 0) > 0) return -1;
  for (auto& link : links_) {
    asio::error_code gone;
    if (!link->out.empty() || link->socket.available(gone) > 0) return -1;
  }
  return frames_;
}

}  // namespace KorvGame::Services
