/*
 * Holds what all features share: looking up players, changing and checking their items, and the
 * table of request handlers, filled by AddHandler and used by Perform. Items change through Give,
 * which also notes what the player has yet to hear.
 */
#include "services/Feature.h"

#include <strings.h>

#include "engine/Log.h"
#include "util/Format.h"

namespace KorvGame::Services {

Player* Realm::Find(std::string_view name) {
  for (Player* p : Everybody())
    if (p->name.size() == name.size() && !strncasecmp(p->name.data(), name.data(), name.size())) return p;
  return nullptr;
}

Player& Realm::Get(int id) {
  if (Player* p = Find(id)) return *p;
  throw Refused{kGone};
}

int64_t Player::Count(int item) const {
  auto found = items_.find(item);
  return found == items_.end() ? 0 : found->second;
}

void Player::Give(int item, int64_t count) {
  if (!count) return;
  items_[item] += count;
  changes_[item] += count;
  realm.ItemChanged(*this, item, count);
}

void Player::Take(int item, int64_t count) {
  // A negative count would pass the next check and end up giving him items.
  if (count < 0) throw Refused{kBadRequest};
  if (Count(item) < count) throw Refused{kNotEnoughItems};
  Give(item, -count);
}

void Player::TellItems() {
  realm.TellItems(*this);
}

void Player::Push(const Message& message, int id) {
  realm.Send(this->id, message, id);
}

void Player::After(double seconds, std::function<void(Player&)> then) {
  realm.After(seconds, [this, then = std::move(then)] { then(*this); });
}

// Features register before main() from many files in no fixed order; a static inside the function
// exists as soon as the first one asks.
static std::map<int, Handler>& Handlers() {
  static std::map<int, Handler> handlers;
  return handlers;
}

void AddHandler(int id, Handler handler) {
  // Read first, because the handler is moved from below.
  const std::string name = handler.ask->GetDescriptor()->name();
  if (!Handlers().emplace(id, std::move(handler)).second) {
    Engine::Log::Error(Format("Request {0} ({1}) has two handlers", id, name));
    std::abort();
  }
}

const Handler* FindHandler(int id) {
  auto found = Handlers().find(id);
  return found == Handlers().end() ? nullptr : &found->second;
}

void Perform(Player& p, int id, const Message& ask, Message& answer) {
  const Handler* handler = FindHandler(id);
  // The handler casts the answer to its own class unchecked, so another class must be refused
  // here.
  if (!handler || handler->answer->GetDescriptor() != answer.GetDescriptor()) throw Refused{kBadRequest};
  handler->run(p, ask, answer);
}

}  // namespace KorvGame::Services
