#pragma once
// The game server's connections, clock and players. Used in the services' thread only.

#include <asio.hpp>
#include <deque>
#include <functional>
#include <map>
#include <set>

#include "services/Feature.h"
#include "services/LocalServices.h"
#include "services/Spoiler.h"

namespace KorvGame::Services {

class GameServer : public Realm {
 public:
  // now: Unix seconds with fractions. seen: told of every frame, both ways.
  GameServer(asio::io_context& io, const asio::ip::tcp::endpoint& where, Faults& faults, std::function<double()> now,
             std::function<void(Frame)> seen);

  int Port() const { return acceptor_.local_endpoint().port(); }
  Player& PlayerOf(int id);  // makes him when he is new; refuses numbers below 1
  void Drop();
  void KickOut(int reason, int playerId = 0);  // 0: everybody
  void Forget();                               // everybody and everything, as if it had just been started
  // Runs the work as a request would: a refusal, whose code it returns, undoes what happened to items.
  int Attempt(const std::function<void()>& work);

  using Realm::Find;
  Player* Find(int id) override;
  std::vector<Player*> Everybody() override;
  double Time() const override { return dueAt_ ? *dueAt_ : now_(); }
  int OpenedAt() const override { return openedAt_; }
  void After(double seconds, std::function<void()> then) override {
    due_.emplace(Time() + std::max(seconds, 0.), std::move(then));
  }
  Faults& Switches() override { return faults_; }

  // Runs what is due by now.
  void Tick();
  double NextDue() const;
  // How many frames went by so far, or -1 while something waits to be read or to be sent.
  int64_t Settled();

 private:
  struct Link;
  using LinkPtr = std::shared_ptr<Link>;

  struct Change {
    Player* player;
    int item;
    int64_t by;
  };

  void Send(int playerId, const Message& message, int id) override;
  void TellItems(Player& p) override;
  void ItemChanged(Player& p, int item, int64_t change) override { journal_.push_back({&p, item, change}); }
  void HearItems();
  Player& Make(int id, const char* residentsName = nullptr);
  void AwaitMidnight();
  void LetResidentsAct();
  void Closed(const LinkPtr& link);

  void Accept(asio::ip::tcp::socket socket);
  asio::awaitable<void> Read(LinkPtr link);
  void Handle(const LinkPtr& link, int id, int userId, std::string_view body);
  void Send(const LinkPtr& link, int id, int errorCode, const Message* message);
  void Write(const LinkPtr& link, std::string bytes, const std::string& name);
  asio::awaitable<void> Flush(LinkPtr link);

  asio::io_context& io_;
  asio::ip::tcp::acceptor acceptor_;
  Faults& faults_;
  Spoiler spoiler_{0};
  std::function<double()> now_;
  std::function<void(Frame)> seen_;
  std::set<LinkPtr> links_;
  int64_t frames_ = 0;
  std::map<int, Player> players_;
  std::multimap<double, std::function<void()>> due_;
  std::optional<double> dueAt_;  // of what runs now
  std::vector<Change> journal_;  // of which no feature has heard yet
  int openedAt_;
  int64_t lastTurn_ = 0;  // the minute in which a resident last acted
};

}  // namespace KorvGame::Services
