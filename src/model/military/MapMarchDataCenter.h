#pragma once
// What the player is about to send out: the city's soldiers, how many of each he has chosen, and what they can do. It
// outlives the march window, so that a request may wait for a confirmation.

#include "core/PlayerStore.h"
#include "model/military/MarchWindowType.h"
#include "model/military/TroopsInfo.h"
#include "util/Property.h"

namespace KorvGame {
struct JoinMassVO;
}

namespace KorvGame::Map {

// Rows of the soldier table that give the pace of marches without soldiers.
enum class SpecialSoldierType { ReconSpyArm = 2060001, TradeMarchSpeed = 2070001, ResTowerTradeSoldier = 2080001 };

class MapMarchDataCenter : public PlayerStore<MapMarchDataCenter> {
 public:
  // Whoever opens the march window for such a march says this first.
  std::shared_ptr<JoinMassVO> JoinMassVo;
  int SoldierAidLimit = 0;           // room among an ally's reinforcements
  int MassingAttackConveneTime = 0;  // seconds

  Callbacks<MapMarchDataCenter*, const std::string&> PropertyChanged;

  // ---- the choice ----
  MarchSoldierMap& FlagSoldiersDic();                // made when first asked for, with everybody chosen
  const ServerDataMgr::SoldierList& FlagSoldiers();  // the free stacks as they were when first asked for
  template <class Request>
  Request WithChosenTroops(Request request = {}) {  // the soldiers, and the lion
    HOTFIX(this, request);
    for (const SoldierInfo& stack : GetChosenSoldiers()) *request.add_soldiers() = stack;
    request.set_take_pet_id(CurrentLionId());
    return request;
  }
  std::vector<SoldierInfo> GetChosenSoldiers();
  KORV_READER(bool, IsSelectLion, isSelectLion_)
  void SetIsSelectLion(bool value);  // announced even when it stays the same
  int CurrentLionId() const;         // 0 when he stays at home
  void ClearSelectedSoliders();
  void Clear();  // the next choice begins with the city's soldiers as they are then

  // ---- sums ----
  int AllMarchSoliderNum();
  int AllSelectedSoliderNum();
  int AllSelectedFightingCapcity();
  int AllSelectedBearLoad();
  int GetVolSelBut(int configID) const;  // chosen of all other kinds

  // ---- caps ----
  int MaxMarchSoldierNum();       // that could go
  int MaxMarchSoldierNumLimit();  // that might go, if there were enough
  int MaxMassGroupSoldierNumLimit();
  int LionMarchSoliderNumBouns() const;

  // ---- bonuses, in ten-thousandths; the companion's whether he goes or not ----
  int TroopMarchSpeedupPlayer() const;
  int TroopMarchSpeedupLion() const;
  int AtkMonsterMarchSpeedupPlayerBonus() const;
  int AtkMonsterMarchSpeedupLionBonus() const;
  int WeightUpPlayerBonus() const;
  int WeightUpLionBonus() const;

  // ---- seconds from tile to tile ----
  int CalcMoveArmyTime(Vec2 start, Vec2 end, MarchWindowType type) const;
  static int CalcDistanceTime(Vec2 start, Vec2 end, float secondsATile);
  int CalcTransportResourcesTime(Vec2 start, Vec2 end) const;
  int CalcSpecialArmMarchTime(Vec2 start, Vec2 end, SpecialSoldierType kind) const;

  // ---- choosing for the player; each begins with nobody ----
  int CalcTargetResourceBearLoad(MarchWindowType type) const;  // of the tapped field; -1: not known
  int CalcTargetMonsterFightCapcity() const;
  void InitSelectedSoldiersWithMaxMarhcingNum(int cap);  // 0: as many as could go
  bool DistCollectResArmy(MarchWindowType type);         // false, and no change, without a target to measure
  bool FastSelectSolidersWhenAttackingMonster();
  bool UpdateVolByMax(int cap);  // true when some had to stay at home

 private:
  int WithLion(int bonus) const;
  int LimitBy(int attrID);
  float LoadOf(const MarchSoliderInfoVO& kind) const;
  // As many as it takes to reach the target, when each is worth that much.
  bool ChooseFor(int target, const std::function<float(const MarchSoliderInfoVO&)>& worth);

  std::optional<MarchSoldierMap> flagSoldiersDic_;
  std::optional<ServerDataMgr::SoldierList> flagSoldiers_;
  bool isSelectLion_ = false;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MapMarchDataCenter, Map::SpecialSoldierType;
}
