#include "login/GameServerMgr.h"

#include "login/AccountServerDataMgr.h"
#include "login/FromAbove.h"
#include "login/LoginService.pb.h"
#include "ui/UIUtil.h"
#include "util/Singleton.h"

namespace KorvGame {
namespace {

struct State : Singleton<State> {
  GameServerMgr::ServerPtr server;
};

}  // namespace

int GameServerMgr::LastServerID() {
  HOTFIX();
  const auto server = GameServerData();
  return server ? server->id() : 0;
}

GameServerMgr::ServerPtr GameServerMgr::GameServerData() {
  HOTFIX();
  return State::Instance()->server;
}

GameServerMgr::ServerPtr GameServerMgr::UpdateServers(const GameServerInfo& info) {
  HOTFIX(info);
  return State::Instance()->server = std::make_shared<GameServerInfo>(info);
}

void GameServerMgr::UpdateServers(const google::protobuf::RepeatedPtrField<GameServerInfo>& servers) {
  HOTFIX(servers);
  ServerList list;
  for (auto& server : servers) list.push_back(std::make_shared<GameServerInfo>(server));
  std::stable_sort(list.begin(), list.end(), [](auto& a, auto& b) { return a->order() < b->order(); });
  AccountServerDataMgr::Instance()->UpdateData(list);
  Above::GlobalWorldMapDataMgr::UpdateData(list);
  for (auto& server : list)
    if (GameServerData() && server->id() == LastServerID()) UpdateServers(*server);
}

std::string GameServerMgr::GetKingdomName(const std::string& name) {
  HOTFIX(name);
  return UIUtil::XLAT("Kingdom_Default_Name");
}
std::string GameServerMgr::GetMyKingdomName() {
  HOTFIX();
  const auto server = GameServerData();
  return GetKingdomName(server ? server->servername() : "");
}
std::string GameServerMgr::GetMyKingdomID() {
  HOTFIX();
  const auto server = GameServerData();
  return std::to_string(server ? std::max(server->order(), 1) : 1);
}
std::string GameServerMgr::GetKingName(const std::string& name) {
  HOTFIX(name);
  return name.empty() ? UIUtil::XLAT("King_Default_Name") : name;
}
std::string GameServerMgr::GetMyKingName() {
  HOTFIX();
  const auto server = GameServerData();
  return GetKingName(server ? server->kingname() : "");
}

}  // namespace KorvGame
