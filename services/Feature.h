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
// The answer's class says under which id it travels. A request without a handler is answered by an empty message with
// the next id. Everything runs in the services' one thread.

#include <google/protobuf/message.h>

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>

namespace KorvGame::Services {

using google::protobuf::Message;

// Thrown by a handler: the answer carries this error code and no body.
struct Refused {
  int code;
};

class GameServer;

// One player, as the server keeps him for as long as it runs.
class Player {
 public:
  Player(GameServer* server, int id) : id(id), name("Lord" + std::to_string(id)), server_(server) {}

  const int id;
  std::string name;
  int icon = 1;     // his portrait
  int session = 0;  // given out at login; 0 for players who never logged in, whom any session suits

  // What he holds, by item id; resources, workers and stamina are items too.
  int64_t Count(int item) const;
  // The player hears of every change by itself, after the answer if there is one.
  void Give(int item, int64_t count);
  void Take(int item, int64_t count);  // refuses the request when there are too few
  void Set(int item, int64_t count) { Give(item, count - Count(item)); }
  void TellItems();  // at once, for a push that makes windows count them
  const std::map<int, int64_t>& Items() const { return items_; }

  // A feature's own part of his state, made when first asked for.
  template <class T>
  T& Of() {
    auto& part = parts_[typeid(T)];
    if (!part) part = std::make_shared<T>();
    return *static_cast<T*>(part.get());
  }

  void Enter();

  // Sends something unasked; lost when he is not connected.
  template <class M>
  void Push(const M& message) {
    Push(message, M::ID);
  }
  void Push(const Message& message, int id);
  // By the server's clock, whether he is connected then or not.
  void After(double seconds, std::function<void(Player&)> then);
  int Now() const;  // Unix seconds

 private:
  GameServer* server_;
  friend class GameServer;
  std::map<int, int64_t> items_;
  std::map<int, int64_t> changes_;  // of which he hasn't heard
  std::map<std::type_index, std::shared_ptr<void>> parts_;
};

// The error codes that the server itself uses.
enum ErrorCode {
  kBadRequest = 1,
  kNotEnoughItems = 2,
  kWrongSession = 3,
  kCastleTooSmall = 5,
  kPlotTaken = 6,
  kNoWorkers = 7,
  kGone = 8,
};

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

// What a player begins with, and what he is told whenever he enters the game, before he is in it.
void OnNewPlayer(void (*f)(Player&));
void OnEnter(void (*f)(Player&));

// Runs before main().
struct Feature {
  explicit Feature(void (*setUp)()) { setUp(); }
};

}  // namespace KorvGame::Services
