#pragma once
// A kind of soldier as windows show it, the counters of the whole army, and the order of stacks in reports.

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/records/CellRecords.pb.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

namespace PB::Proto {
class SoldierListResp;
}

// Texts are language keys.
struct SoldierBase {
  int ConfigID = 0;
  std::string Name, Icon, Picture;
  int Level = 0;
  float Power = 0;
  float TrainTime = 0;  // seconds for one
  bool IsLock = false;  // the barracks is too small for it
  std::string LockDesc;
  PB::Table::KvString SoldierDesc;  // title and text
  SoldierType Type{};
};

// The maxima are those of the best soldier of the same type.
struct SoldierAttribute {
  int Attack = 0, AttackMax = 0, Defense = 0, DefenseMax = 0, Health = 0, HealthMax = 0;
  int Speed = 0, Load = 0, Range = 0;
  float UpKeep = 0;  // food an hour
};

struct SoldierSkill {
  std::string Icon, Name, Desc;
};

// One type of troop at one level.
struct SoldierVO {
  int Index = 0;   // in its barracks' list
  int OwnNum = 0;  // in the city and on marches
  SoldierBase BaseData;
  SoldierAttribute Attribute;
  std::map<int, int> NeedItemDict;  // to train one: always the four resources
  std::vector<SoldierSkill> SkillList;
};
using SoldierVOPtr = std::shared_ptr<SoldierVO>;

// The army in figures, as the server counted it last.
struct CoreDataVO {
  explicit CoreDataVO(const PB::Proto::SoldierListResp& Resp);

  const int FoodConsumption;  // an hour
  const int CanHealMaxNum, CurrentHealNum;
  const int SoldierTotalNum;
  const int BattleTroopNum, BattleTroopTotal;
  const int InCitySoldierNum;
  const int TrapCapacityTopLimit;
  const PB::Proto::Proportion PvtProp;  // hidden ones
};

class SortUtil {
 public:
  // Below 0 when the first comes first: the higher level, then by type. A stack without a row equals every other, which
  // no sort can work with: lists go through SortSoldiers.
  static int SoldSortFunc(const SoldierInfo& first, const SoldierInfo& second);
  static void SortSoldiers(std::vector<SoldierInfo>& stacks);  // unknown ones last
};

}  // namespace KorvGame
