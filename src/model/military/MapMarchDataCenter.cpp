/*
 * Keeps which soldiers go on the next march and whether the lion goes along, and works out
 * strength, load, limits and travel times from that. FlagSoldiersDic builds the choice from the
 * city's soldiers when it is first needed, and Clear drops it. The choosing methods write each
 * kind's SelectNum, which the sums and the march time read. Const methods never build the choice,
 * so they have to do without it when there is none. The lion's bonuses pass through WithLion and
 * count only while he is selected.
 */
#include "model/military/MapMarchDataCenter.h"

#include "config/AttrID.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "config/WorldTables.h"
#include "fsm/AIUtil.h"
#include "model/map/MapDataUtil.h"
#include "model/map/ResFieldGatherInfo.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MarchRootVO.h"
#include "model/player/LionDataCenter.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "util/StrUtil.h"
#include "util/Whole.h"

namespace KorvGame::Map {

namespace {

// A bonus of tenThousand doubles, and 0 changes nothing. Loads are multiplied by this factor,
// while paces, being seconds a tile, are divided by it.
float RaisedBy(int bonus) {
  return 1 + float(bonus) / DefaultConstantsValue::tenThousand;
}
std::shared_ptr<const SoldierPB> PaceRow(int id) {
  return TableDataMgr::GetTable<SoldierTable>()->GetData(id);
}
int CompanionAttr(const char* name) {
  return LionDataCenter::Instance()->GetCurLionAttr(name);
}

template <class VO>
std::shared_ptr<VO> TappedThing(MapEntityType type) {
  // The tile's type is compared first, so that its id isn't looked up as a thing of another kind.
  // Without a tapped tile there is none.
  const TileDataPtr tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  return tile && tile->Type == type ? MapDataUtil::GetEntityVO<VO>(tile->ServerID) : nullptr;
}

// The carters who bring an investment have a pace of their own.
float InvestmentPace(float otherwise) {
  // The row of these carters is named by a configured text. If that is no number or has no row,
  // this is logged and the army's own pace serves.
  const std::string text = Helper::GetArgsText("magic_investment_march_soldier");
  int id = 0;
  if (!StrUtil::ReadInt(text, id))
    Debuger::LogError("CalcMoveArmyTime Convert Invest Soldier Falied {0}", text);
  else if (const auto row = PaceRow(id))
    return row->speedser();
  else
    Debuger::LogError("CalcMoveArmyTime No Find Soldier {0}", id);
  return otherwise;
}

}  // namespace

// ---- the choice ----

MarchSoldierMap& MapMarchDataCenter::FlagSoldiersDic() {
  HOTFIX(this);
  // Once built, the choice isn't matched with the city's soldiers again until Clear is called. A
  // new one starts with everybody selected.
  if (!flagSoldiersDic_) {
    flagSoldiersDic_ = FreeKindsOf(CopyOfCitySoldiers());
    for (auto& [id, kind] : *flagSoldiersDic_) kind->SelectNum = kind->TotolNum;
  }
  return *flagSoldiersDic_;
}

const ServerDataMgr::SoldierList& MapMarchDataCenter::FlagSoldiers() {
  HOTFIX(this);
  if (!flagSoldiers_) {
    flagSoldiers_ = ServerDataMgr::Instance()->GetSoldierInfoLst();
    std::erase_if(*flagSoldiers_, [](auto& stack) { return stack->soldier_state() != SoldierInfo::FLAG; });
  }
  return *flagSoldiers_;
}

std::vector<SoldierInfo> MapMarchDataCenter::GetChosenSoldiers() {
  HOTFIX(this);
  std::vector<SoldierInfo> chosen;
  for (auto& [id, kind] : FlagSoldiersDic()) {
    if (kind->SelectNum < 1) continue;
    SoldierInfo& stack = chosen.emplace_back();
    stack.set_id(kind->ServerID());
    stack.set_cfg_id(id);
    stack.set_num(kind->SelectNum);
    stack.set_soldier_state(SoldierInfo::FLAG);
  }
  return chosen;
}

void MapMarchDataCenter::SetIsSelectLion(bool value) {
  HOTFIX(this, value);
  isSelectLion_ = value;
  // Told after the flag is set, so that listeners who read it back find the new value, and told
  // even if it didn't change.
  PropertyChanged(this, "IsSelectLion");
}

int MapMarchDataCenter::CurrentLionId() const {
  HOTFIX(this);
  const auto lion = isSelectLion_ ? LionDataCenter::Instance()->GetCurLion() : nullptr;
  return lion ? lion->lionId : 0;
}

// Keeps the kinds and sets their amounts to 0, whereas after Clear the next use finds everybody
// selected again.
void MapMarchDataCenter::ClearSelectedSoliders() {
  HOTFIX(this);
  for (auto& [id, kind] : FlagSoldiersDic()) kind->SelectNum = 0;
}

void MapMarchDataCenter::Clear() {
  HOTFIX(this);
  flagSoldiersDic_.reset();
}

// ---- sums ----

int MapMarchDataCenter::AllMarchSoliderNum() {
  HOTFIX(this);
  int64_t sum = 0;
  for (auto& [id, kind] : FlagSoldiersDic()) sum += kind->TotolNum;
  return Whole(sum);
}

int MapMarchDataCenter::AllSelectedSoliderNum() {
  HOTFIX(this);
  int64_t sum = 0;
  for (auto& [id, kind] : FlagSoldiersDic()) sum += kind->SelectNum;
  return Whole(sum);
}

int MapMarchDataCenter::AllSelectedFightingCapcity() {
  HOTFIX(this);
  int64_t sum = 0;
  for (auto& [id, kind] : FlagSoldiersDic()) sum += int64_t(kind->FightingCapcity) * kind->SelectNum;
  if (const auto lion = isSelectLion_ ? LionDataCenter::Instance()->GetCurLion() : nullptr) sum += lion->Power;
  return Whole(sum);
}

float MapMarchDataCenter::LoadOf(const MarchSoliderInfoVO& kind) const {
  HOTFIX(this, kind);
  return float(kind.BearLoad) * RaisedBy(WeightUpPlayerBonus() + WithLion(WeightUpLionBonus()));
}

int MapMarchDataCenter::AllSelectedBearLoad() {
  HOTFIX(this);
  float sum = 0;
  // Rounded once, after the sum: ten soldiers with 13.75 each carry 137.5, which makes 138.
  for (auto& [id, kind] : FlagSoldiersDic()) sum += LoadOf(*kind) * float(kind->SelectNum);
  return WholeUp(sum);
}

int MapMarchDataCenter::GetVolSelBut(int configID) const {
  HOTFIX(this, configID);
  int64_t sum = 0;
  // Without a choice the answer is 0.
  if (flagSoldiersDic_)
    for (auto& [id, kind] : *flagSoldiersDic_)
      if (id != configID) sum += kind->SelectNum;
  return Whole(sum);
}

// ---- caps and bonuses ----

int MapMarchDataCenter::WithLion(int bonus) const {
  HOTFIX(this, bonus);
  return isSelectLion_ ? bonus : 0;
}

int MapMarchDataCenter::MaxMarchSoldierNum() {
  HOTFIX(this);
  int limit = 0;
  // A missing attribute means no limit, so the soldiers at hand decide alone. The lion's bonus is
  // added to the smaller number: 1,000 allowed, 1,200 at hand and a bonus of 50 give 1,050.
  if (!ServerDataMgr::Instance()->GetHeroAttrByID(AttrID::ExpedQueueLimit, limit)) limit = INT_MAX;
  return Whole(int64_t(std::min(limit, AllMarchSoliderNum())) + WithLion(LionMarchSoliderNumBouns()));
}

// Unlike MaxMarchSoldierNum, a known limit isn't lowered to the soldiers at hand. The lion then
// adds to it only if he is selected and can march. Without the attribute, all soldiers and the
// bonus of a selected lion make the limit.
int MapMarchDataCenter::LimitBy(int attrID) {
  HOTFIX(this, attrID);
  const int64_t bonus = WithLion(LionMarchSoliderNumBouns());
  int limit = 0;
  if (!ServerDataMgr::Instance()->GetHeroAttrByID(attrID, limit)) return Whole(AllMarchSoliderNum() + bonus);
  return Whole(limit + (LionDataCenter::Instance()->CanLionMarch() ? bonus : 0));
}

int MapMarchDataCenter::MaxMarchSoldierNumLimit() {
  HOTFIX(this);
  return LimitBy(AttrID::ExpedQueueLimit);
}
int MapMarchDataCenter::MaxMassGroupSoldierNumLimit() {
  HOTFIX(this);
  return LimitBy(AttrID::MassTroopNum);
}
int MapMarchDataCenter::LionMarchSoliderNumBouns() const {
  HOTFIX(this);
  return CompanionAttr(MapArgConst::ExpedQueueLimit);
}
int MapMarchDataCenter::TroopMarchSpeedupPlayer() const {
  HOTFIX(this);
  return UserDataMgr::Instance()->GetHeroAttr(AttrID::TroopMarchSpeedup);
}
int MapMarchDataCenter::TroopMarchSpeedupLion() const {
  HOTFIX(this);
  return CompanionAttr("TroopMarchSpeedup");
}
int MapMarchDataCenter::AtkMonsterMarchSpeedupPlayerBonus() const {
  HOTFIX(this);
  return UserDataMgr::Instance()->GetHeroAttr(AttrID::AtkMonsterMarchSpeedup);
}
int MapMarchDataCenter::AtkMonsterMarchSpeedupLionBonus() const {
  HOTFIX(this);
  return CompanionAttr(MapArgConst::AtkMonsterMarchSpeedup);
}
int MapMarchDataCenter::WeightUpPlayerBonus() const {
  HOTFIX(this);
  return UserDataMgr::Instance()->GetHeroAttr(AttrID::WeightUp);
}
int MapMarchDataCenter::WeightUpLionBonus() const {
  HOTFIX(this);
  return CompanionAttr("WeightUp");
}

// ---- times ----

int MapMarchDataCenter::CalcMoveArmyTime(Vec2 start, Vec2 end, MarchWindowType type) const {
  HOTFIX(this, start, end, type);
  using enum MarchWindowType;
  if (!flagSoldiersDic_) return 0;
  // The slowest kind sets the pace, and as the pace is seconds a tile, that is the largest: kinds
  // with 2 and 3 march at 3. With nobody selected it stays 0.
  float pace = 0;
  for (auto& [id, kind] : *flagSoldiersDic_) {
    if (kind->SelectNum < 1) continue;
    if (const auto row = PaceRow(id))
      pace = std::max(pace, row->speedser());
    else
      Debuger::LogError("ID为{0}的士兵在配置表中不存在", id);
  }
  // Leaves before the bonuses, which don't count for an investment.
  if (type == InvestMagicMine) return CalcDistanceTime(start, end, InvestmentPace(pace));

  int bonus = TroopMarchSpeedupPlayer() + WithLion(TroopMarchSpeedupLion());
  if (type == AttackMonster) bonus += AtkMonsterMarchSpeedupPlayerBonus() + WithLion(AtkMonsterMarchSpeedupLionBonus());
  // A bonus that makes the factor 1.5 turns 3 seconds a tile into 2, so a way of 10 tiles takes 20
  // seconds instead of 30.
  const int seconds = CalcDistanceTime(start, end, pace / RaisedBy(bonus));
  // Marches against players and buildings never take less than the shortest assault, however near
  // the target or high the bonus.
  const bool isAssault =
      type == AttackPlayer || type == MassAttack || type == DesmantleUnionBuilding || type == ResourceTower;
  return isAssault ? std::max(seconds, PB::Proto::kShortestAssault) : seconds;
}

int MapMarchDataCenter::CalcDistanceTime(Vec2 start, Vec2 end, float secondsATile) {
  HOTFIX(start, end, secondsATile);
  return WholeUp(PB::Proto::WayLength(start.x, start.y, end.x, end.y) * secondsATile);
}

int MapMarchDataCenter::CalcTransportResourcesTime(Vec2 start, Vec2 end) const {
  HOTFIX(this, start, end);
  const int id = int(SpecialSoldierType::TradeMarchSpeed);
  // The pace is used as it stands, without bonuses, whereas CalcSpecialArmMarchTime counts the
  // player's own bonus but not the lion's.
  if (const auto row = PaceRow(id)) return CalcDistanceTime(start, end, row->speedser());
  Debuger::LogError("CalcTransportResourcesTime failed to fetch data for id:{0} SoldierTable!", id);
  return 0;
}

int MapMarchDataCenter::CalcSpecialArmMarchTime(Vec2 start, Vec2 end, SpecialSoldierType kind) const {
  HOTFIX(this, start, end, kind);
  if (const auto row = PaceRow(int(kind)))
    return CalcDistanceTime(start, end, row->speedser() / RaisedBy(TroopMarchSpeedupPlayer()));
  Debuger::LogError("CalcSpecialArmMarchTime failed to fetch data for id:{0} SoldierTable!", int(kind));
  return 0;
}

// ---- choosing for the player ----

int MapMarchDataCenter::CalcTargetResourceBearLoad(MarchWindowType type) const {
  HOTFIX(this, type);
  // Asks for as much as can be carried, so that ChooseFor fills the march. The -1 further down
  // means that there is no target, and ChooseFor then refuses.
  if (type == MarchWindowType::InvestMagicMine) return INT_MAX;
  const auto field = TappedThing<MapBuildingEntityVO>(MapEntityType::ResourceField);
  const auto reading = field && field->Type == MapEntityType::ResourceField ? field->GatherInfo : nullptr;
  if (!reading || !reading->ProductionInfo || !reading->ResVO || !field->ResProp) return -1;
  const ResFieldProductionInfo& stock = *reading->ProductionInfo;
  // A StartTime of 0 means that no gathering is under way, so no time is counted.
  const int gathering = stock.StartTime ? TimeDataMgr::Instance()->ServerTime() - stock.StartTime : 0;
  const int64_t left = int64_t(stock.ResProduction) + WholeUp(float(gathering) * stock.GatheringSpeed);
  // The upper bound is kept from falling below 0, because clamp needs its bounds in order.
  return int(std::clamp<int64_t>(left, 0, std::max(field->ResProp->yield(), 0)));
}

int MapMarchDataCenter::CalcTargetMonsterFightCapcity() const {
  HOTFIX(this);
  const auto monster = TappedThing<MonsterEntityVO>(MapEntityType::Monster);
  return monster && monster->MonsterType ? monster->MonsterType->recommendpower() : -1;
}

void MapMarchDataCenter::InitSelectedSoldiersWithMaxMarhcingNum(int cap) {
  HOTFIX(this, cap);
  // A cap of 0 stands for none given. The room is then handed out kind by kind: with room for 250,
  // kinds of 200 and 100 get 200 and 50, and the rest get none.
  int room = std::max(cap ? cap : MaxMarchSoldierNum(), 0);
  for (auto& [id, kind] : FlagSoldiersDic()) {
    kind->SelectNum = std::min(kind->TotolNum, room);
    room -= kind->SelectNum;
  }
}

bool MapMarchDataCenter::ChooseFor(int target, const std::function<float(const MarchSoliderInfoVO&)>& worth) {
  HOTFIX(this, target, worth);
  // A negative target means that nothing fitting was tapped, and the choice the player has made
  // stays untouched.
  if (target < 0) return false;
  ClearSelectedSoliders();
  int room = std::max(MaxMarchSoldierNum(), 0);
  float missing = float(target);
  // Takes from each kind in turn as many as the rest of the target needs. For 1,000 with a worth
  // of 30 each, 34 would be needed, but if only 20 are there, 400 is still missing, and 8 of the
  // next kind at 50 each cover it.
  for (auto& [id, kind] : FlagSoldiersDic()) {
    const float each = worth(*kind);
    kind->SelectNum = std::clamp(WholeUp(missing / each), 0, std::min(kind->TotolNum, room));
    room -= kind->SelectNum;
    missing -= each * float(kind->SelectNum);
    // The kinds not reached keep the 0 from ClearSelectedSoliders.
    if (room < 1 || missing <= 0) break;
  }
  return true;
}

bool MapMarchDataCenter::DistCollectResArmy(MarchWindowType type) {
  HOTFIX(this, type);
  return ChooseFor(CalcTargetResourceBearLoad(type), [this](auto& kind) { return LoadOf(kind); });
}

bool MapMarchDataCenter::FastSelectSolidersWhenAttackingMonster() {
  HOTFIX(this);
  return ChooseFor(CalcTargetMonsterFightCapcity(), [](auto& kind) { return float(kind.FightingCapcity); });
}

bool MapMarchDataCenter::UpdateVolByMax(int cap) {
  HOTFIX(this, cap);
  // The sum also builds the choice if there is none yet, which the uses of flagSoldiersDic_ below
  // rely on.
  if (AllSelectedSoliderNum() <= cap) return false;
  std::vector<MarchSoliderInfoVOPtr> kinds;
  for (auto& [id, kind] : *flagSoldiersDic_) kinds.push_back(kind);
  std::ranges::stable_sort(kinds, {}, &MarchSoliderInfoVO::CoreSort);
  flagSoldiersDic_->Clear();
  for (auto& kind : kinds) flagSoldiersDic_->Set(kind->ConfigID(), kind);

  // Cuts from the lowest CoreSort upwards until the sum is the cap. With a cap of 100 and 60, 50
  // and 70 selected, the first finds 120 in the others and drops to 0, the second finds 70 and
  // drops to 30, and the third keeps its 70.
  for (auto& kind : kinds) {
    const int others = GetVolSelBut(kind->ConfigID());
    kind->SelectNum = others < cap ? cap - others : 0;
    if (others <= cap) break;
  }
  return true;
}

}  // namespace KorvGame::Map
