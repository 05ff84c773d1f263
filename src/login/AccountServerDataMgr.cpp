/*
 * Sorts the servers into numbered groups for the window where a new game begins. UpdateData
 * replaces the groups as a whole and has to run first; GetServerList then gives the group numbers,
 * and GetKingList the kingdoms of one group.
 */
#include "login/AccountServerDataMgr.h"

#include "login/LoginService.pb.h"

namespace KorvGame {

AccountServerVO::AccountServerVO(const GameServerInfo& server)
    : ServerID(server.id()), KingdomID(server.order()), ServerState(KorvGame::ServerState(server.state())) {
  HOTFIX_CONSTRUCTED(this, server);
}

void AccountServerDataMgr::UpdateData(const GameServerMgr::ServerList& list) {
  HOTFIX(this, list);
  _kingDict = {};
  auto add = [&](int group, auto belongs) {
    KingList kings;
    for (auto& server : list)
      if (belongs(*server)) kings.push_back(std::make_shared<AccountServerVO>(*server));
    // Group 0 stays even when empty, because the window opens with it. Other empty groups are left
    // out and so get no tab.
    if (group == 0 || !kings.empty()) _kingDict.Set(group, std::move(kings));
  };
  // A new server is listed twice, here and in the group of its id.
  add(0, [](auto& server) { return server.state() == int(ServerState::NEW); });
  // Rounds up: 100 servers give 199 / 100 = 1 group, 101 give 2, and an empty list gives none.
  const int groups = int(list.size() + 99) / 100;
  for (int i = 1; i <= groups; ++i)
    add(i, [i](auto& server) {
      return server.id() > (i - 1) * 100 && server.id() <= i * 100 && server.state() != int(ServerState::UNACTIVE);
    });
}

std::vector<int> AccountServerDataMgr::GetServerList() const {
  HOTFIX(this);
  std::vector<int> groups;
  for (auto& [group, kings] : _kingDict) groups.push_back(group);
  return groups;
}

const AccountServerDataMgr::KingList* AccountServerDataMgr::GetKingList(int group) const {
  HOTFIX(this, group);
  return _kingDict.Find(group);
}

}  // namespace KorvGame
