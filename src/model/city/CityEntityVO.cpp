/*
 * Joins a server record with the table rows for its level, its kind and its glory, and works out
 * which state the building is in. The state depends on more than the record: CityUtil asks CityMgr
 * what stands on the plot now, to tell a change that the client has watched from one that happened
 * at once. If the level's or the kind's row is missing, the fields from Type on keep their
 * defaults.
 */
#include "model/city/CityEntityVO.h"

#include "assets/EffectMgr.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "model/city/CityMgr.h"
#include "model/city/FromAbove.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

using PB::Proto::Progress;

CityEntityVO::CityEntityVO(const BuildInfo& info) {
  SetServerID(info.id());
  SetConfigID(info.config_id());
  PositionID = info.build_position();
  Position = CityMgr::GetAreaPosition(PositionID);
  auto* levels = TableDataMgr::GetTable<BuildLvTable>();
  LvData = levels->GetData(info.config_id());
  if (LvData) {
    if (LvData->nextid() != 0) NextLvData = levels->GetData(LvData->nextid());
    BuildData = TableDataMgr::GetTable<BuildTable>()->GetData(LvData->buildtype());
  }
  if (BuildData) {
    // Type and Level come first because the state below is worked out from them.
    Type = BuildType(BuildData->id());
    Level = LvData->lv();
    State = CityUtil::AnalyticState(info, Type, Level);
    // An unset progress would read as an empty message, so its presence is tested and null passed
    // on instead.
    BuildTimeInfo = CityUtil::AnalyticTime(info.has_building_progress() ? &info.building_progress() : nullptr);
    WorkTimeInfo = CityUtil::AnalyticTime(info.has_working_progress() ? &info.working_progress() : nullptr);
    Attributes.assign(info.attrs().begin(), info.attrs().end());
    ProductID = info.produce_cfg_id();
    ProductNum = info.produce_num();
    WorkerNum = info.worker_num();
    IsLocked = info.is_locked();
    LastUpdateProgressTime = info.last_update_progress_time();
    Completeness = info.completeness();
    SpeedAttribute = info.build_speed_attr();

    auto* glories = TableDataMgr::GetTable<BuildGloryTable>();
    // Without a glory the row of level 0 is used, so that NextGlory is looked up at level 1.
    CurrGlory = info.glory_id() != 0 ? glories->GetData(info.glory_id()) : glories->GetDataByTypeAndLv(int(Type), 0);
    if (CurrGlory) NextGlory = glories->GetDataByTypeAndLv(CurrGlory->type(), CurrGlory->lv() + 1);
  }
  HOTFIX_CONSTRUCTED(this, info);
}

bool CityEntityVO::IsCanUnLock() const {
  HOTFIX(this);
  // Needs BuildData. With initbuildunlock 10, castle level 10 is enough and 9 isn't; for a gold
  // mine the answer is false at any level.
  return IsLocked && Type != BuildType::GoldMine && BuildData->initbuildunlock() <= UserDataMgr::Instance()->CastleLv();
}

// ---- what the server's state means ----

// A record that the client has no phase for: it may have jumped ahead.
CityState CityUtil::CheckImmediate(CityState defaultState, const BuildInfo& infoData, int level) {
  HOTFIX(defaultState, infoData, level);
  if (const CityEntity* shown = CityMgr::GetEntityByPID(infoData.build_position())) {
    // Idle at level 4 with a record of level 5 gives UpgradeImmediate. If the upgrade was already
    // on show, or the level is the same, the default holds.
    const CityEntityVO& before = *shown->EntityVO();
    const bool wasIdle = before.State == CityState::Normal || before.State == CityState::Product;
    return wasIdle && before.Level < level ? CityState::UpgradeImmediate : defaultState;
  }
  // Nothing stands there yet: a level 1 building counts as just built only once the scene is set
  // up, else each one would count so while the city is being filled.
  const bool isNew = level == 1 && Above::CitySceneController::IsSceneEntityInit();
  return isNew ? CityState::ConstructImmediate : defaultState;
}

static CityState AnalyticDismantle(const BuildInfo& infoData) {
  const Progress& progress = infoData.building_progress();
  if (!CityMgr::GetEntityByPID(infoData.build_position()) || !infoData.has_building_progress())
    return CityState::Dismantle;
  // Tested before the comparison below, since 0 of 0 would pass that too. There 600 of 600 gives
  // Null and 200 of 600 gives Dismantle.
  if (progress.total_time() == 0) return CityState::DismantleImmediate;
  return progress.total_time() == progress.pass_time() ? CityState::Null : CityState::Dismantle;
}

CityState CityUtil::AnalyticState(const BuildInfo& infoData, BuildType type, int level) {
  HOTFIX(infoData, type, level);
  // A lock outweighs the build state, save for gold mines, which go by the build state even while
  // locked.
  if (infoData.is_locked() && type != BuildType::GoldMine) return CityState::Lock;
  switch (infoData.build_state()) {  // a number of its own, never several at once
    case BuildInfo::NONE_BUILD_STATE:
      return CheckImmediate(CityState::Normal, infoData, level);
    case BuildInfo::BUILDING:
      return level == 0 ? CityState::Construct : CityState::Upgrade;
    case BuildInfo::DISMANTLING:
      return AnalyticDismantle(infoData);
    case BuildInfo::PRODUCING:
      return CheckImmediate(CityState::Product, infoData, level);
    case BuildInfo::HARVEST:
      return CityState::Harvest;
    default:
      return CityState::Normal;
  }
}

std::shared_ptr<TimeInfo> CityUtil::AnalyticTime(const Progress* progress) {
  HOTFIX(progress);
  return progress ? std::make_shared<TimeInfo>(*progress) : nullptr;
}

// ---- tables of the kinds ----

std::string CityUtil::GetBuildEffect(BuildType type) {
  HOTFIX(type);
  switch (type) {
    case BuildType::Castle:
      return EffectName::BuildWork01;
    case BuildType::Walls:
      return EffectName::BuildWork02;
    case BuildType::LionThrone:
      return EffectName::BuildWork03;
    case BuildType::Prison:
    case BuildType::WonderLand:
      return EffectName::BuildWork04;
    case BuildType::MedicalTent:
    case BuildType::MilitaryTent:
    case BuildType::Farm:
    case BuildType::Sawmill:
    case BuildType::IronMine:
    case BuildType::SilverMine:
    case BuildType::GoldMine:
      return EffectName::BuildWork06;
    default:
      return EffectName::BuildWork05;
  }
}

bool CityUtil::IsCityGainGiftItem(BuffType type, int propId) {
  HOTFIX(type, propId);
  // Kind and item must match as a pair: 7 with 1102005 is true, 7 with 1102011 is false.
  constexpr std::pair<int, int> kItems[] = {{7, 1102005}, {8, 1102011}, {9, 1102017}};  // marches, attack, defence
  return std::ranges::find(kItems, std::pair(int(type), propId)) != std::end(kItems);
}

}  // namespace KorvGame
