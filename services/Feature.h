#pragma once
// How a feature's side of the game server is written: one file a feature, a few lines a request.
//
//   static const Feature goldMine([] {
//     On([](Player& p, const GoldMineSetReq& ask, GoldMineSetResp& answer) {
//       p.Take(kGold, 100);                                   // refuses the request when there is not enough
//       p.Of<Mine>().running = ask.is_auto();                 // struct Mine is this file's own
//       p.After(30, [](Player& p) { p.Push(MineFullPush()); });
//     });
//   });
//
// The answer's class says under which id it travels. A refused request changes nobody's items; all other state is the
// handler's to leave alone until it has checked. Everything runs in the services' one thread.

#include <google/protobuf/message.h>

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "services/Hook.h"

namespace KorvGame::Services {

using google::protobuf::Message;

// Thrown by a handler: the answer carries this error code and no body.
struct Refused {
  int code;
};

// The error codes that several features use. The texts of all are in content/tables/ErrorCodePB*.txt.
enum ErrorCode {
  kBadRequest = 1,
  kNotEnoughItems = 2,
  kWrongSession = 3,
  kNotPermitted = 4,
  kCastleTooSmall = 5,
  kPlotTaken = 6,
  kNoWorkers = 7,
  kGone = 8,
  kNoChange = 9,
};

// What features keep for an owner: one of each type, made when first asked for, from the owner if it can be.
class Shelf {
 public:
  template <class T, class Owner>
  T& Get(Owner& owner) {
    if (const auto found = things_.find(typeid(T)); found != things_.end())
      return *static_cast<T*>(found->second.get());
    std::shared_ptr<T> made;
    if constexpr (!std::is_aggregate_v<T> && std::is_constructible_v<T, Owner&>)
      made = std::make_shared<T>(owner);
    else
      made = std::make_shared<T>();
    things_[typeid(T)] = made;
    return *made;
  }

 private:
  std::map<std::type_index, std::shared_ptr<void>> things_;
};

class Player;
struct Faults;

// All that one game server knows. Nothing of it is static: tests run many servers.
class Realm {
 public:
  virtual ~Realm() = default;

  // A feature's state that belongs to no single player.
  template <class T>
  T& Shared() {
    return shelf_.Get<T>(*this);
  }

  // These make nobody.
  virtual Player* Find(int id) = 0;
  Player* Find(std::string_view name);  // whatever the case of its letters
  Player& Get(int id);                  // refuses the request when there is none
  virtual std::vector<Player*> Everybody() = 0;

  // Unix seconds. For what was due long ago, as after a leap of the clock, it is the time at which it was due.
  virtual double Time() const = 0;
  int Now() const { return int(Time()); }
  virtual int OpenedAt() const = 0;
  virtual void After(double seconds, std::function<void()> then) = 0;  // a refusal in it ends just that
  virtual Faults& Switches() = 0;

 protected:
  void ForgetShared() { shelf_ = {}; }

 private:
  friend class Player;
  virtual void Send(int playerId, const Message& message, int id) = 0;
  virtual void TellItems(Player& p) = 0;
  virtual void ItemChanged(Player& p, int item, int64_t change) = 0;
  Shelf shelf_;
};

// One player, as the server keeps him for as long as it runs.
class Player {
 public:
  Player(Realm& realm, int id)
      : realm(realm), id(id), name("Lord" + std::to_string(id)), madeAt(realm.Now()), leftAt(madeAt) {}

  Realm& realm;
  const int id;
  std::string name;
  int icon = 1;     // his portrait
  int kingdom = 5;  // where everybody lives who doesn't ask for another
  int session = 0;  // given out at login; 0 for players who never logged in, whom any session suits
  bool isResident = false, isVeteran = false;  // services/Residents.h
  bool isOnline = false;                       // from entering the game to the end of that connection
  int madeAt, leftAt;

  // What he holds, by item id; resources, workers and stamina are items too.
  int64_t Count(int item) const;
  // The player hears of every change by itself, after the answer if there is one.
  void Give(int item, int64_t count);
  void Take(int item, int64_t count);  // refuses the request when there are too few, or the count is negative
  void Set(int item, int64_t count) { Give(item, count - Count(item)); }
  void TellItems();  // at once, for a push that makes windows count them
  const std::map<int, int64_t>& Items() const { return items_; }

  // A feature's own part of his state.
  template <class T>
  T& Of() {
    return shelf_.Get<T>(*this);
  }
  template <class T>
  T& Shared() {
    return realm.Shared<T>();
  }

  // Sends something unasked, in a handler before the answer; lost when he is not connected.
  template <class M>
  void Push(const M& message) {
    Push(message, M::ID);
  }
  void Push(const Message& message, int id);
  template <class M>
  void PushAfterAnswer(M message) {
    AfterAnswer([message = std::move(message)](Player& p) { p.Push(message); });
  }
  void AfterAnswer(std::function<void(Player&)> then) { After(0, std::move(then)); }
  // By the server's clock, whether he is connected then or not.
  void After(double seconds, std::function<void(Player&)> then);
  int Now() const { return realm.Now(); }
  // Whether he may have what is ready at that time: his clock can be a second ahead of this one.
  bool IsDue(int time) const { return Now() + 1 >= time; }

 private:
  friend class GameServer;
  std::map<int, int64_t> items_;
  std::map<int, int64_t> changes_;  // of which he hasn't heard
  Shelf shelf_;
};

// ---- requests ----

struct Handler {
  std::shared_ptr<const Message> ask, answer;  // empty ones, to make others from
  int answerId;
  std::function<void(Player&, const Message&, Message&)> run;
};
// Two handlers for one request end the program at its start.
void AddHandler(int id, Handler handler);
const Handler* FindHandler(int id);

template <class Ask, class Answer>
void AddHandler(std::function<void(Player&, const Ask&, Answer&)> f) {
  AddHandler(Ask::ID, {std::make_shared<Ask>(), std::make_shared<Answer>(), Answer::ID,
                       [f = std::move(f)](Player& p, const Message& ask, Message& answer) {
                         f(p, static_cast<const Ask&>(ask), static_cast<Answer&>(answer));
                       }});
}
template <class F>
void On(F handler) {
  AddHandler(std::function(std::move(handler)));
}

// What the player would have got had he asked: residents act through the same rules. Throws what the handler throws.
void Perform(Player& p, int id, const Message& ask, Message& answer);
template <class Answer, class Ask>
Answer Perform(Player& p, const Ask& ask) {
  Answer answer;
  Perform(p, Ask::ID, ask, answer);
  return answer;
}

// ---- moments ----

inline Hook<Player&> OnNewPlayer;  // what he begins with; residents too
// Whenever he enters the game: before the answer, right after it, and once his scene stands.
inline Hook<Player&> OnEnter, OnEntered, OnSceneReady;
inline Hook<Player&> OnOffline;
inline Hook<Player&> OnNewDay;  // for everybody, at midnight UTC
// He has more (or less) of it. Told when the request has succeeded, before its answer.
inline Hook<Player&, int /*item*/, int64_t /*change*/> OnItem;

// A line that a person types into korv-services, or "server WORD NUMBERS" of the driver. It is meant for one player, or
// runs for each who is online.
void OnOrder(const std::string& word, std::function<void(Player&, const std::vector<int>& numbers)> obey);

// Runs before main().
struct Feature {
  explicit Feature(void (*setUp)()) { setUp(); }
};

}  // namespace KorvGame::Services
