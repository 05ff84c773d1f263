/*
 * Turns the server's troop messages into one record per allied player and lowers the soldier total
 * when one of them leaves. The total and the limit come from the server; adding players doesn't
 * change the total, so it isn't a sum over the list.
 */
#include "model/military/ReinForceVO.h"

#include "scenes/SceneMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

// The members are initialised in the order the struct declares them: IsSelf reads PlayerId and
// lionInfo reads ReinTroopsInfo, so both sources must stay declared ahead of them.
ReinPlayerForceVO::ReinPlayerForceVO(const PB::Proto::TroopInfo& troop)
    : ReinTroopsInfo(std::make_shared<TroopsInfo>(troop)),
      PlayerName(troop.pinfo().name()),
      PlayerUnionShortName(troop.pinfo().union_name()),
      PlayerId(troop.pinfo().id()),
      IsSelf(PlayerId == UserDataMgr::Instance()->UserID()),
      IsShow(SceneMgr::Instance()->CurrSceneType() == SceneType::City),
      lionInfo(ReinTroopsInfo->LionPetInfo),
      Icon(troop.pinfo().icon()) {
  HOTFIX_CONSTRUCTED(this, troop);
}

int ReinPlayerForceVO::TotalSoldierNum() const {
  HOTFIX(this);
  return ReinTroopsInfo ? ReinTroopsInfo->TotalMarchSoldiersNum : 0;
}

void ReinPlayerForceVO::Dispose() {
  HOTFIX(this);
  if (ReinTroopsInfo) ReinTroopsInfo->Dispose();
}

ReinForceVO::ReinForceVO(int total, int limit, const Received<PB::Proto::TroopInfo>& troops)
    : TotalReinForceNum(total), ReinForceLimit(limit) {
  AddPlayers(troops);
  HOTFIX_CONSTRUCTED(this, total, limit, troops);
}

void ReinForceVO::AddPlayers(const Received<PB::Proto::TroopInfo>& troops) {
  HOTFIX(this, troops);
  // The search also sees players added earlier in this loop, so a second troop with the same id in
  // one message is skipped.
  for (auto& troop : troops)
    if (!std::ranges::count(ReinPlayerForces, troop.pinfo().id(), &ReinPlayerForceVO::PlayerId))
      ReinPlayerForces.emplace_back(troop);
}

int ReinForceVO::RemoveOnePlayer(int playerId) {
  HOTFIX(this, playerId);
  const auto found = std::ranges::find(ReinPlayerForces, playerId, &ReinPlayerForceVO::PlayerId);
  if (found == ReinPlayerForces.end()) {
    Debuger::LogError("ReinForceVO RemoveOnePlayer() No Find Player {0}", playerId);
    return TotalReinForceNum;
  }
  ItemObjDic.erase(playerId);
  // Subtract before the erase, which invalidates found: a total of 500 less a troop of 120 leaves
  // 380.
  TotalReinForceNum -= found->TotalSoldierNum();
  ReinPlayerForces.erase(found);
  return TotalReinForceNum;
}

void ReinForceVO::Dispose() {
  HOTFIX(this);
  for (auto& force : ReinPlayerForces) force.Dispose();
  ReinPlayerForces.clear();
  ItemObjDic.clear();
}

}  // namespace KorvGame
