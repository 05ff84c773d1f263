#pragma once
// The rules of training: what a barracks can train, at which price and in which time. The server decides by the same.

#include <array>
#include <optional>

#include "config/BuildType.h"
#include "config/SoldierTables.h"
#include "core/PlayerStore.h"
#include "engine/Math.h"
#include "model/military/SoldierVO.h"
#include "util/TimeInfo.h"

namespace KorvGame {

class CityEntityVO;

// The attributes of a barracks' level that say up to which level it trains.
struct TrainConst {
  static constexpr const char* UNLOCK_TRAP = "UnlockTrapLv";
  static constexpr const char* UNLOCK_CAVALRY = "UnlockCavalryLv";
  static constexpr const char* UNLOCK_INFANTRY = "UnlockInfantryLv";
  static constexpr const char* UNLOCK_RANGE = "UnlockBowmanLv";
  static constexpr const char* UNLOCK_CHARIOT = "UnlockVehicleLv";
};

// What soldiers are trained and healed with.
inline constexpr std::array<int, 4> kSoldierResources{ItemBaseType::Food, ItemBaseType::Wood, ItemBaseType::Iron,
                                                      ItemBaseType::Silver};

// One barracks, as the training window sees it.
struct TrainBase {
  int ServerID = 0;
  BuildType CityBuildType = BuildType::Null;
  CityState State = CityState::Null;
  SoldierType Type{};
  std::shared_ptr<TimeInfo> WorkTimeInfo;
  std::optional<PB::Table::KvString> TrainInfo;  // of the running batch: the soldier's name key, and how many
  Vec3 Position;
  std::string BuildName;
  int UnLockLv = 0;
  int TrainNumMax = 0;
  int TrainSpeedUp = 0, TrainExpendDown = 0;  // ten-thousandths
  int TrainTrapTotal = 0, TrainTrapMax = 0;
  int FoodNum = 0, WoodNum = 0, IronNum = 0, SilverNum = 0;
  float WorkerPlusSpeed = 0;
  std::vector<PB::Table::AddAttributeField> BuildAttribute;

  int* Stock(int itemID);  // none for what is no resource
  int Cost(const SoldierVO& soldier, int itemID, int num) const;
  int Seconds(const SoldierVO& soldier, int num) const;
  float Gold(const SoldierVO& soldier, int num);  // for the time and for what is missing; not rounded
  int Largest() const;                            // batch; below 1 in a full trap hall
  bool IsOverTrapLimit(int num) const;
};

struct TrainVO {
  std::shared_ptr<TrainBase> BaseData;
  std::shared_ptr<std::vector<SoldierVOPtr>> SoldierList;  // the manager's one list; none for a type without rows
};

// A line of the troop overview.
struct TipVO {
  std::string Name, Val;
};

class TrainDataMgr : public PlayerStore<TrainDataMgr> {
 public:
  std::shared_ptr<TrainVO> GetTrainInfo(const std::shared_ptr<CityEntityVO>& vo);  // none for what is no barracks
  TrainBase& GetAttribute(BuildType buildType, TrainBase& baseData);
  SoldierVOPtr GetSoldierInfo(int configID);  // never locked; none without a row

  int GetSoldierTotalNum(int soldierID, bool isDismiss);  // only those at home can be dismissed
  int GetTrapTotalNum();

  std::shared_ptr<std::vector<SoldierVOPtr>> InitTrainData(const TrainVO& vo);
  SoldierVOPtr InitSoldierData(const SoldierPB& pb, int unLockLv);  // below 0: nothing is locked
  bool GetSildierSkill(int skillID, SoldierSkill& skill);
  int GetUnLockLevel(const std::vector<PB::Table::AddAttributeField>& list, const std::string& name);
  std::string CheckNullValue(float num);

 private:
  void FindMaxima(const SoldierTable::Rows& rows);

  const std::shared_ptr<std::vector<SoldierVOPtr>> _soldierList = std::make_shared<std::vector<SoldierVOPtr>>();
  int _attackMax = 0, _defenseMax = 0, _healthMax = 0;
};

}  // namespace KorvGame
