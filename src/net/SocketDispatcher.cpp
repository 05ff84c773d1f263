/*
 * Queues received frames under a lock, hands them out on the main thread and watches for silence
 * on the line. ReceiveMessage checks and stores; Updated drains the queue, then counts the time
 * since the last send or frame. SendMessage starts that count, and an answer ends it or, while the
 * player is still entering, restarts it. The connection number is compared both on storing and on
 * handing out.
 */
#include "net/SocketDispatcher.h"

#include <algorithm>
#include <mutex>

#include "engine/Clock.h"
#include "engine/Guard.h"
#include "net/NetSocketMgr.h"
#include "net/SocketAsync.h"
#include "net/SocketController.h"
#include "protocol/Session.pb.h"

namespace KorvGame::Net {
namespace {

struct Received {
  PackageInfo package;
  int connection;
};

// The one place that both threads share.
struct Queue {
  std::mutex lock;
  std::vector<Received> frames;
  std::atomic<int> connection{0};
};
Queue queue;

// A ConnectGameServerResp without an error doesn't end the entering, so the silence check stays
// armed until EnterGameServerResp comes.
bool IsWordOnEntering(const PackageInfo& package) {
  return package.ProtoID == PB::Proto::EnterGameServerResp::ID ||
         (package.ProtoID == PB::Proto::ConnectGameServerResp::ID && package.HeadData.ErrorCode > 0);
}

}  // namespace

bool SocketDispatcher::SendMessage(ConnectType type, std::string frame) {
  HOTFIX(type, frame);
  auto socket = type == ConnectType::Game ? SocketController::Instance()->GameSocket() : nullptr;
  // A heartbeat or a timer may come while the line is being made; the socket would take that for a lost connection.
  if (!socket || socket->IsConnecting()) return false;
  _waitNetTime = 0;
  // Set before the send: a quick answer on the other thread clears the flag, and setting it
  // afterwards would start a wait that nothing is left to answer.
  _isCheckNetwork = true;
  socket->SendAction(std::move(frame));
  return true;
}

void SocketDispatcher::ReceiveMessage(PackageInfo package, int connection) {
  HOTFIX(package, connection);
  if (connection != kAnyConnection && connection != queue.connection) return;
  if (!_isEntering) _isCheckNetwork = false;
  std::lock_guard guard(queue.lock);
  queue.frames.push_back({std::move(package), connection});
}

void SocketDispatcher::SetConnection(int number) {
  HOTFIX(number);
  queue.connection = number;
  _isCheckNetwork = false;
  _isEntering = number != 0;
}

void SocketDispatcher::AddListener(int id, Handler handler) {
  HOTFIX(id, handler);
  auto& list = handlers_[id];
  auto longer = list ? std::make_shared<Handlers>(*list) : std::make_shared<Handlers>();
  longer->push_back(std::move(handler));
  list = std::move(longer);
}

void SocketDispatcher::RemoveListener(int id, const Handler& handler) {
  HOTFIX(id, handler);
  auto list = handlers_.find(id);
  if (list == handlers_.end()) return;
  auto shorter = std::make_shared<Handlers>(*list->second);
  // Takes out the first equal handler only; one that was added twice stays once.
  if (auto there = std::find(shorter->begin(), shorter->end(), handler); there != shorter->end()) shorter->erase(there);
  if (shorter->empty())
    handlers_.erase(list);
  else
    list->second = std::move(shorter);
}

void SocketDispatcher::Updated() {
  HOTFIX(this);
  DoReceiveAction();
  DoCheckNetwork();
  NetSocketMgr::Instance()->GiveUpLost();
}

void SocketDispatcher::DoReceiveAction() {
  HOTFIX(this);
  // Swapping keeps the lock short and lets handlers run without it. The loop repeats until the
  // queue is empty, so frames that arrive meanwhile are handled in the same update.
  for (std::vector<Received> batch;; batch.clear()) {
    {
      std::lock_guard guard(queue.lock);
      batch.swap(queue.frames);
    }
    if (batch.empty()) return;
    _waitNetTime = 0;
    for (const Received& frame : batch) {
      // Checked again for each frame, as a handler earlier in the batch may have closed or
      // replaced the connection.
      if (frame.connection != kAnyConnection && frame.connection != queue.connection) continue;
      if (_isEntering && IsWordOnEntering(frame.package)) _isEntering = _isCheckNetwork = false;
      auto list = handlers_.find(frame.package.ProtoID);
      if (list == handlers_.end()) continue;
      // Keeps the list alive while it is walked: a handler that adds or removes listeners puts
      // another list in the map, or erases the entry.
      const auto handlers = list->second;
      Guarded("The end of a request", [&] { NetSocketMgr::Instance()->BeginAnswer(frame.package); });
      for (const Handler& handler : *handlers) Guarded("A message handler", [&] { handler(frame.package); });
      NetSocketMgr::Instance()->EndAnswer();
    }
  }
}

void SocketDispatcher::DoCheckNetwork() {
  HOTFIX(this);
  if (!_isCheckNetwork) return;
  _waitNetTime += Engine::Clock::FrameTime();
  // With frames of 0.5 seconds, 20 of them add up to exactly 10 and still wait; the 21st triggers.
  if (_waitNetTime <= _maxNetLimitTime) return;
  _isCheckNetwork = false;
  SocketController::Instance()->InitReconnect();
}

void SocketDispatcher::Destroyed() {
  HOTFIX(this);
  std::lock_guard guard(queue.lock);
  queue.frames.clear();
}

}  // namespace KorvGame::Net
