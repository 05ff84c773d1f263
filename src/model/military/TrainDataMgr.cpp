/*
 * Collects what the training window needs for one barracks and works out cost, time and gold from
 * it. GetTrainInfo copies the building's state, then the level's attributes and the stocks, then
 * lets GetAttribute add the player's limits and bonuses, and last builds the soldier list from the
 * table. InitTrainData and GetSoldierInfo both go through FindMaxima and InitSoldierData, which
 * share the three maxima kept in the manager. The soldier list is shared too: the next call that
 * finds rows refills the one that earlier results point to.
 */
#include "model/military/TrainDataMgr.h"

#include <cmath>

#include "config/AttrID.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "model/city/CityEntityVO.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "util/Whole.h"

namespace KorvGame {

namespace {

// Ties a building to the soldiers it trains. The field unlock is the name of an attribute of the
// building's level, while limit and speed are ids of hero attributes.
struct BarracksKind {
  BuildType building;
  SoldierType type;
  const char* unlock;
  int limit, speed;  // attributes
};

// Also serves as the test for a barracks: a building that isn't in the table gives null. The table
// is static, so the pointer stays good.
const BarracksKind* BarracksOf(BuildType building) {
  static constexpr BarracksKind kinds[] = {
      {BuildType::HallOfWar, SoldierType::Trap, TrainConst::UNLOCK_TRAP, AttrID::TrapTrainLimit,
       AttrID::TrapTrainSpeedup},
      {BuildType::Cavalry, SoldierType::Cavalry, TrainConst::UNLOCK_CAVALRY, AttrID::CavalryTrainLimit,
       AttrID::QiBingTrainSpeedup},
      {BuildType::Infantry, SoldierType::Infantry, TrainConst::UNLOCK_INFANTRY, AttrID::InfantryTrainLimit,
       AttrID::BuBingTrainSpeedup},
      {BuildType::Range, SoldierType::Archer, TrainConst::UNLOCK_RANGE, AttrID::BowmanTrainLimit,
       AttrID::GongBingTrainSpeedup},
      {BuildType::Chariot, SoldierType::Chariot, TrainConst::UNLOCK_CHARIOT, AttrID::VehicleTrainLimit,
       AttrID::CheBingTrainSpeedup},
  };
  const auto* found = std::ranges::find(kinds, building, &BarracksKind::building);
  return found == std::end(kinds) ? nullptr : found;
}

}  // namespace

// ---- prices and limits ----

int* TrainBase::Stock(int itemID) {
  // Gives a pointer into this object, so that GetTrainInfo can fill the stocks and Gold can read
  // them through the same switch. Gold reads it unchecked, so each item in kSoldierResources needs
  // a case here.
  HOTFIX(this, itemID);
  switch (itemID) {
    case ItemBaseType::Food:
      return &FoodNum;
    case ItemBaseType::Wood:
      return &WoodNum;
    case ItemBaseType::Iron:
      return &IronNum;
    case ItemBaseType::Silver:
      return &SilverNum;
    default:
      return nullptr;
  }
}

int TrainBase::Cost(const SoldierVO& soldier, int itemID, int num) const {
  HOTFIX(this, soldier, itemID, num);
  const auto need = soldier.NeedItemDict.find(itemID);
  if (need == soldier.NeedItemDict.end()) return 0;
  // The product is made in 64 bits, as need times num can exceed an int. With TrainExpendDown at
  // -2000, 10 soldiers at 50 each cost 500 * 0.8 = 400.
  return Whole(float(int64_t(need->second) * num) * (1 + float(TrainExpendDown) / 10000));
}

int TrainBase::Seconds(const SoldierVO& soldier, int num) const {
  HOTFIX(this, soldier, num);
  // The bonuses are added up and then divide the time: 10 soldiers at 30 seconds with TrainSpeedUp
  // 2500 and a worker bonus of 0.25 take 300 / 1.5 = 200 seconds.
  return WholeUp(soldier.BaseData.TrainTime * float(num) / (float(TrainSpeedUp) * 0.0001f + 1 + WorkerPlusSpeed));
}

float TrainBase::Gold(const SoldierVO& soldier, int num) {
  HOTFIX(this, soldier, num);
  float gold = 0;
  // Each resource passes on cost less stock: a cost of 400 with 150 in stock passes 250. The
  // subtraction is done in 64 bits, and the result is below 0 when the stock is larger than the
  // cost.
  for (int item : kSoldierResources)
    gold += Helper::GetExchangeGoldCoinByPair(item, int64_t(Cost(soldier, item, num)) - *Stock(item));
  return gold + Helper::GetTimeExchangeGoldCoin(Seconds(soldier, num));
}

int TrainBase::Largest() const {
  HOTFIX(this);
  // Traps fill a shared room: with a batch limit of 100 and 150 of 200 traps built, the largest
  // batch is 50.
  return CityBuildType == BuildType::HallOfWar ? std::min(TrainNumMax, TrainTrapMax - TrainTrapTotal) : TrainNumMax;
}

bool TrainBase::IsOverTrapLimit(int num) const {
  HOTFIX(this, num);
  // A num below 1 counts as 1, so a full hall is over the limit even before a number is chosen.
  return CityBuildType == BuildType::HallOfWar && TrainTrapMax - TrainTrapTotal < std::max(num, 1);
}

// ---- barracks ----

std::shared_ptr<TrainVO> TrainDataMgr::GetTrainInfo(const std::shared_ptr<CityEntityVO>& vo) {
  HOTFIX(this, vo);
  if (!vo || !BarracksOf(vo->Type)) return nullptr;
  auto info = std::make_shared<TrainVO>(TrainVO{std::make_shared<TrainBase>()});
  TrainBase& base = *info->BaseData;
  base.ServerID = vo->ServerID();
  base.CityBuildType = vo->Type;
  base.State = vo->State;
  base.WorkTimeInfo = vo->WorkTimeInfo;
  base.Position = vo->Position;
  if (vo->BuildData) base.BuildName = vo->BuildData->name();
  // These attributes must be in place before GetAttribute runs, as it looks up the unlock level in
  // them.
  if (vo->LvData)
    for (auto& attribute : vo->LvData->addattribute().attributes()) base.BuildAttribute.push_back(attribute);
  for (int item : kSoldierResources) *base.Stock(item) = UserDataMgr::Instance()->GetItemInfo(item);
  // The bonus is a plain share, not ten-thousandths: 500 per worker with 4 workers gives 0.2.
  base.WorkerPlusSpeed = float(Helper::GetWorkerTrainSpeed()) * 0.0001f * float(vo->WorkerNum);
  // Sets Type and UnLockLv, which InitTrainData reads next to pick the rows and lock them.
  GetAttribute(vo->Type, base);
  info->SoldierList = InitTrainData(*info);

  if (base.State != CityState::Product) return info;
  // Without a row for the product, TrainInfo stays empty although the barracks is at work.
  if (const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(vo->ProductID)) {
    base.TrainInfo.emplace().set_key(row->name());
    base.TrainInfo->set_value(std::to_string(vo->ProductNum));
  }
  return info;
}

TrainBase& TrainDataMgr::GetAttribute(BuildType buildType, TrainBase& baseData) {
  HOTFIX(this, buildType, baseData);
  const auto* user = UserDataMgr::Instance();
  baseData.TrainExpendDown = user->GetHeroAttr(AttrID::TrainExpendDown);
  // For a building that is no barracks only TrainExpendDown has been set; the other fields keep
  // their values.
  const BarracksKind* kind = BarracksOf(buildType);
  if (!kind) return baseData;
  baseData.Type = kind->type;
  baseData.UnLockLv = GetUnLockLevel(baseData.BuildAttribute, kind->unlock);
  baseData.TrainNumMax = user->GetHeroAttr(kind->limit);
  baseData.TrainSpeedUp = user->GetHeroAttr(kind->speed);
  if (kind->type == SoldierType::Trap) {
    baseData.TrainTrapMax = user->GetHeroAttr(AttrID::TrapLimit);
    baseData.TrainTrapTotal = GetTrapTotalNum();
  }
  return baseData;
}

int TrainDataMgr::GetUnLockLevel(const std::vector<PB::Table::AddAttributeField>& list, const std::string& name) {
  HOTFIX(this, list, name);
  for (auto& field : list)
    if (field.name() == name) return field.value();
  // A level without the attribute gives 0, which locks every soldier above level 0.
  return 0;
}

// ---- soldiers ----

std::shared_ptr<std::vector<SoldierVOPtr>> TrainDataMgr::InitTrainData(const TrainVO& vo) {
  HOTFIX(this, vo);
  const auto rows = TableDataMgr::GetTable<SoldierTable>()->GetDataByType(int(vo.BaseData->Type));
  // Leaves before the clear, so a type without rows doesn't disturb the list that earlier results
  // share.
  if (rows.empty()) return nullptr;
  _soldierList->clear();
  // Must come before the loop, since InitSoldierData copies the maxima into each soldier.
  FindMaxima(rows);
  for (auto& row : rows) {
    _soldierList->push_back(InitSoldierData(*row, vo.BaseData->UnLockLv));
    _soldierList->back()->Index = int(_soldierList->size()) - 1;
  }
  return _soldierList;
}

void TrainDataMgr::FindMaxima(const SoldierTable::Rows& rows) {
  HOTFIX(this, rows);
  // Start from 0 again, or the maxima of the type handled before would carry over.
  _attackMax = _defenseMax = _healthMax = 0;
  for (auto& row : rows) {
    _attackMax = std::max(_attackMax, row->atk());
    _defenseMax = std::max(_defenseMax, row->dee());
    _healthMax = std::max(_healthMax, row->hp());
  }
}

SoldierVOPtr TrainDataMgr::GetSoldierInfo(int configID) {
  HOTFIX(this, configID);
  const auto* table = TableDataMgr::GetTable<SoldierTable>();
  const auto row = table->GetData(configID);
  if (!row) return nullptr;
  // The maxima may still be those of another type, so they are found anew for this soldier's type.
  FindMaxima(table->GetDataByType(row->type()));
  return InitSoldierData(*row, -1);
}

SoldierVOPtr TrainDataMgr::InitSoldierData(const SoldierPB& pb, int unLockLv) {
  HOTFIX(this, pb, unLockLv);
  auto vo = std::make_shared<SoldierVO>();
  // With unLockLv 3 a soldier of level 4 is locked and one of level 3 isn't. 0 is a real limit; a
  // negative value switches the lock off.
  vo->BaseData = {.ConfigID = pb.id(),
                  .Name = pb.name(),
                  .Icon = pb.icon(),
                  .Picture = pb.picture(),
                  .Level = pb.lv(),
                  .Power = pb.fight(),
                  .TrainTime = pb.drillcontime(),
                  .IsLock = unLockLv >= 0 && pb.lv() > unLockLv,
                  .LockDesc = pb.unlockedlv(),
                  .SoldierDesc = pb.desc(),
                  .Type = SoldierType(pb.type())};
  vo->Attribute = {.Attack = pb.atk(),
                   .AttackMax = _attackMax,
                   .Defense = pb.dee(),
                   .DefenseMax = _defenseMax,
                   .Health = pb.hp(),
                   .HealthMax = _healthMax,
                   .Speed = pb.speed(),
                   .Load = pb.load(),
                   .Range = pb.atkrange(),
                   .UpKeep = pb.confood()};
  // The zeros give each resource an entry, and the loop below fills existing entries only. Other
  // items in the row are dropped, and for an item listed twice the last count stays.
  for (int item : kSoldierResources) vo->NeedItemDict[item] = 0;
  for (auto& need : pb.drillneeditem().items())
    if (vo->NeedItemDict.contains(need.itemid())) vo->NeedItemDict[need.itemid()] = need.count();
  for (int id : {pb.skill1(), pb.skill2(), pb.skill3()})
    if (SoldierSkill skill; GetSildierSkill(id, skill)) vo->SkillList.push_back(skill);
  vo->OwnNum = GetSoldierTotalNum(pb.id(), false);
  return vo;
}

bool TrainDataMgr::GetSildierSkill(int skillID, SoldierSkill& skill) {
  HOTFIX(this, skillID, skill);
  const auto row = skillID ? TableDataMgr::GetTable<SoldierSkillTable>()->GetData(skillID) : nullptr;
  // The output is overwritten in both cases, so a failed lookup leaves an empty skill and not the
  // old one.
  skill = row ? SoldierSkill{row->icon(), row->name(), row->desc()} : SoldierSkill{};
  return row != nullptr;
}

int TrainDataMgr::GetSoldierTotalNum(int soldierID, bool isDismiss) {
  HOTFIX(this, soldierID, isDismiss);
  // Summed in 64 bits before Whole makes it an int. With 30 in state FLAG and 20 in BATTLE the
  // result is 50, or 30 when isDismiss is set.
  int64_t sum = 0;
  for (auto& stack : ServerDataMgr::Instance()->GetSoldierInfoLst()) {
    const int state = stack->soldier_state();
    if (stack->cfg_id() == soldierID && (state == SoldierInfo::FLAG || (state == SoldierInfo::BATTLE && !isDismiss)))
      sum += stack->num();
  }
  return Whole(sum);
}

int TrainDataMgr::GetTrapTotalNum() {
  HOTFIX(this);
  int64_t sum = 0;
  for (auto& row : TableDataMgr::GetTable<SoldierTable>()->GetDataByType(int(SoldierType::Trap)))
    sum += GetSoldierTotalNum(row->id(), false);
  return Whole(sum);
}

std::string TrainDataMgr::CheckNullValue(float num) {
  HOTFIX(this, num);
  return num == 0 ? "N/A" : Format("{0}", num);
}

}  // namespace KorvGame
