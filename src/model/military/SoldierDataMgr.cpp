/*
 * Holds one list of players' troops at a time, keyed by player id, and answers lookups from it.
 * UpdateDict replaces the list as a whole; the lookups log an error for an id that isn't in it.
 */
#include "model/military/SoldierDataMgr.h"

namespace KorvGame {

const SoldierDataMgr::Troops& SoldierDataMgr::GetDict() const {
  HOTFIX(this);
  return Dict;
}

void SoldierDataMgr::UpdateDict(const Received<PB::Proto::TroopInfo>& troops) {
  HOTFIX(this, troops);
  Dict.Clear();
  for (auto& troop : troops)
    if (!Dict.Add(troop.pinfo().id(), std::make_shared<PB::Proto::TroopInfo>(troop)))
      Debuger::LogError("SoldierDataMgr UpdateDict() id {0} has contained!", troop.pinfo().id());
}

std::shared_ptr<const PB::Proto::TroopInfo> SoldierDataMgr::GetData(int playerId) const {
  HOTFIX(this, playerId);
  const auto troop = Dict.Get(playerId);
  if (!troop) Debuger::LogError("SoldierDataMgr GetData() No Find id {0}", playerId);
  return troop;
}

std::vector<SoldierInfo> SoldierDataMgr::GetProtectedData(int playerId) const {
  HOTFIX(this, playerId);
  std::vector<SoldierInfo> stacks;
  // The projection num serves as the condition, so stacks of 5, 0 and 3 give 5 and 3. An unknown
  // player gives an empty list.
  if (const auto troop = GetData(playerId))
    std::ranges::copy_if(troop->soldiers(), std::back_inserter(stacks), &SoldierInfo::num);
  return stacks;
}

int SoldierDataMgr::CalSoldierSum(const Received<SoldierInfo>& soldiers) {
  HOTFIX(soldiers);
  int sum = 0;
  for (auto& stack : soldiers) sum += stack.num();
  return sum;
}

}  // namespace KorvGame
