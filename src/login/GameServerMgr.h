#pragma once
// The kingdom that the player is in. Each is one game server.

#include <memory>
#include <string>
#include <vector>

#include "net/ServerState.h"

namespace google::protobuf {
template <class T>
class RepeatedPtrField;
}

namespace KorvGame {
namespace PB::Login {
class GameServerInfo;
}
using PB::Login::GameServerInfo;

class GameServerMgr {
 public:
  using ServerPtr = std::shared_ptr<GameServerInfo>;
  using ServerList = std::vector<ServerPtr>;

  static int LastServerID();          // 0 before the first login
  static ServerPtr GameServerData();  // none before it

  static ServerPtr UpdateServers(const GameServerInfo& info);
  // A fresh list of all kingdoms: goes to the windows that show them, and brings the player's own up to date.
  static void UpdateServers(const google::protobuf::RepeatedPtrField<GameServerInfo>& servers);

  static std::string GetKingdomName(const std::string& name);  // all kingdoms have one name, and differ by number
  static std::string GetMyKingdomName();
  static std::string GetMyKingdomID();
  static std::string GetKingName(const std::string& name);
  static std::string GetMyKingName();
};

}  // namespace KorvGame
