#pragma once
// The kingdoms where a new game can begin, in groups: 0 holds the new ones, 1 those with the server ids 1 to 100, ...

#include <memory>
#include <vector>

#include "login/GameServerMgr.h"
#include "ui/LoopDataHolder.h"
#include "util/OrderedMap.h"
#include "util/Singleton.h"

namespace KorvGame {

struct AccountServerVO : LoopDataBase {
  explicit AccountServerVO(const GameServerInfo& server);
  int ServerID, KingdomID;
  KorvGame::ServerState ServerState;
};

class AccountServerDataMgr : public Singleton<AccountServerDataMgr> {
 public:
  using KingList = std::vector<std::shared_ptr<AccountServerVO>>;

  void UpdateData(const GameServerMgr::ServerList& list);  // sorted by number
  std::vector<int> GetServerList() const;                  // the groups
  const KingList* GetKingList(int group) const;            // none for a group that there isn't

 private:
  OrderedMap<int, KingList> _kingDict;
};

}  // namespace KorvGame
