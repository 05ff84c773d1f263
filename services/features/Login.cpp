// The login service: who a player is, and on which game server he plays.

#include "engine/Log.h"
#include "services/GameServer.h"
#include "services/WebFeature.h"
#include "util/DataUtil.h"

namespace KorvGame::Services {
namespace {

constexpr int kFirstUser = 10001, kKingdom = 5;

Json GameServerRecord(const Town& town) {
  const std::string host = town.options.address + ":";
  return {{"id", kKingdom},
          {"serverName", "Home"},
          {"state", int(town.faults.state)},
          {"ip", town.options.address},
          {"port", town.gamePort},
          {"openSrvCd", int(town.faults.opensIn)},
          {"order", kKingdom},
          {"kingName", ""},
          {"icon", 0},
          {"chargeUrl", host + std::to_string(town.chargePort)}};
}

Json Login(Town& town, const Json& ask) {
  if (int result = town.faults.result) return {{"result", result}};
  const int kind = ask.at("loginType");
  const std::string device = ask.at("deviceId"), token = ask.at("token").is_null() ? "" : ask.at("token");
  if (ask.at("sign") != DataUtil::GetMD5(std::to_string(kind) + device + town.options.salt)) {
    Engine::Log::Warning("A login with a wrong signature was refused");
    return {{"result", 1}};
  }
  const std::string account = std::to_string(kind) + " " + (token.empty() ? device : token);
  const int userId = town.accounts.try_emplace(account, kFirstUser + int(town.accounts.size())).first->second;
  Player& player = town.game.PlayerOf(userId);
  player.session = 776 + int(++town.logins);
  return {{"result", 0},
          {"server", GameServerRecord(town)},
          {"userId", userId},
          {"isFirst", town.faults.first != 0},
          {"session", player.session},
          {"binds", Json::array()},
          {"appVersion", town.options.version},
          {"hotUpdateUrl", "http://" + town.options.address + ":" + std::to_string(town.loginPort) + "/hot/"},
          {"updateUrl", ""},
          {"token", token},
          {"tokenType", kind}};
}

const Feature login([] {
  OnPost("/loginservice/login", Login);
  OnPost("/loginservice/getServers", [](Town& town, const Json&) {
    return Json{{"servers", Json::array({GameServerRecord(town)})}};
  });
});

}  // namespace
}  // namespace KorvGame::Services
