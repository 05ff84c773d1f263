#pragma once
// The troops of other players that a list shows at present: a rally's, a garrison's, those in a mine.

#include "core/PlayerStore.h"
#include "model/player/LionAttrType.h"
#include "protocol/MapRecords.pb.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

// A row of such a list that wants its details shown below it, or hidden.
struct TroopVO {
  int ID = 0;    // the player
  int Sort = 0;  // its place among the rows, from 0
};

class SoldierDataMgr : public PlayerStore<SoldierDataMgr> {
 public:
  using Troops = OrderedMap<int, std::shared_ptr<const PB::Proto::TroopInfo>>;  // by player

  LionAttrType CurLionAttrType = LionAttrType::None;  // what a companion's details open with

  const Troops& GetDict() const;
  void UpdateDict(const Received<PB::Proto::TroopInfo>& troops);  // a player's first troop counts
  std::shared_ptr<const PB::Proto::TroopInfo> GetData(int playerId) const;
  std::vector<SoldierInfo> GetProtectedData(int playerId) const;  // his stacks but for empty ones
  static int CalSoldierSum(const Received<SoldierInfo>& soldiers);

 private:
  Troops Dict;
};

}  // namespace KorvGame
