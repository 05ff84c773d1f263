#pragma once
// The game server's connections, clock and players. Used in the services' thread only.

#include <asio.hpp>
#include <deque>
#include <functional>
#include <map>
#include <set>

#include "services/Feature.h"
#include "services/LocalServices.h"

namespace KorvGame::Services {

class GameServer {
 public:
  // now: Unix seconds with fractions. seen: told of every frame, both ways.
  GameServer(asio::io_context& io, int port, Faults& faults, std::function<double()> now,
             std::function<void(Frame)> seen);

  int Port() const { return acceptor_.local_endpoint().port(); }
  double Now() const { return now_(); }
  Player& PlayerOf(int id);
  void Push(int playerId, const Message& message, int id);
  void After(double seconds, std::function<void()> then) { due_.emplace(Now() + seconds, std::move(then)); }
  void Drop();
  void KickOut(int reason);

  void TellItems(Player& p);
  // Runs what is due by now.
  void Tick();
  // How many frames went by so far, or -1 while something waits to be read or to be sent.
  int64_t Settled();

 private:
  struct Link;
  using LinkPtr = std::shared_ptr<Link>;

  asio::awaitable<void> Accept();
  asio::awaitable<void> Read(LinkPtr link);
  void Handle(const LinkPtr& link, int id, int userId, std::string_view body);
  void Send(const LinkPtr& link, int id, int errorCode, const Message* message);
  void Write(const LinkPtr& link, std::string bytes);
  asio::awaitable<void> Flush(LinkPtr link);

  asio::io_context& io_;
  asio::ip::tcp::acceptor acceptor_;
  Faults& faults_;
  std::function<double()> now_;
  std::function<void(Frame)> seen_;
  std::set<LinkPtr> links_;
  int64_t frames_ = 0;
  std::map<int, Player> players_;
  std::multimap<double, std::function<void()>> due_;
};

}  // namespace KorvGame::Services
