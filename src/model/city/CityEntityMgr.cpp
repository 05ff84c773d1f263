/*
 * Turns server records into buildings of the scene and answers who stands where. A record becomes
 * a CityEntityVO, the mapping notes its number, and the entity manager loads the visual; when that
 * is done, or when a standing building takes a new record, Shown tells the rest of the game.
 * Lookups by plot or kind go through CityEntityMapping to a number and from there to the entity.
 * The lookups that collect buildings of a kind share _list, so each overwrites the answer of the
 * one before.
 */
#include "model/city/CityEntityMgr.h"

#include "config/CityTables.h"
#include "core/AppFacade.h"
#include "model/alliance/UnionHelpDataMgr.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "model/city/Area.h"
#include "model/city/CityEntityMapping.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/FromAbove.h"
#include "model/events/ActivityNotifyPublic.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

// ---- from the server's records ----

// None for a record that the tables don't know.
CityEntityVOPtr CityEntityMgr::MakeVO(const BuildInfo* buildInfo) const {
  HOTFIX(this, buildInfo);
  if (!buildInfo) {
    Debuger::LogError("CreateCityEntity BuildInfo Is Null");
    return nullptr;
  }
  auto vo = std::make_shared<CityEntityVO>(*buildInfo);
  // BuildData is missing when either the level's row or the kind's row is, so this one test covers
  // both.
  if (vo->BuildData) return vo;
  Debuger::LogError("CreateCityEntity CityEntityVO Data Error ConfigID={0}", buildInfo->config_id());
  return nullptr;
}

void CityEntityMgr::CreateCityEntity(const BuildInfo* buildInfo) {
  HOTFIX(this, buildInfo);
  const CityEntityVOPtr vo = MakeVO(buildInfo);
  if (!vo) return;
  // Noted before the load, so that the plot counts as taken while the visual is on its way.
  CityEntityMapping::Instance()->AddMapping(*vo);
  _cityEntityMgr.CreateEntity(vo, {this, [this, vo](bool isLoaded, CityEntity* entity) {
                                     if (!isLoaded)
                                       return Debuger::LogError("CreateCityEntity Entity Error ConfigID={0}",
                                                                vo->ConfigID());
                                     AreaMgr::Instance()->SetAreaActive(vo->PositionID, false);
                                     // The entity may hold a newer record by now than the one
                                     // captured here, so its own is preferred.
                                     Shown(entity && entity->EntityVO() ? entity->EntityVO() : vo);
                                   }});
}

void CityEntityMgr::UpdateCityEntity(const BuildInfo* buildInfo) {
  HOTFIX(this, buildInfo);
  // Made before the entity is touched: working out the state compares the record with what is
  // still shown, such as an idle level 4 against a new level 5.
  const CityEntityVOPtr vo = MakeVO(buildInfo);
  if (!vo) return;
  if (_cityEntityMgr.UpdateOneEntity(vo->ServerID(), vo))
    Shown(vo);
  else
    CreateCityEntity(buildInfo);
}

void CityEntityMgr::Shown(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  AppFacade::Instance()->SendNotification(CityNotifyPublic::UPDATE_BUILD_PUSH, vo);
  if (vo->Type == BuildType::Embassy)
    AppFacade::Instance()->SendNotification(UnionNotifyPublic::UPDATE_MEMBER_BUILD_NEED_HELP);
  // After a login the server has said so before the building stood.
  if (UnionHelpDataMgr::Instance()->CheckBuildHasHelpQualify(vo->PositionID))
    AppFacade::Instance()->SendNotification(UnionNotifyPublic::UPDATE_SELF_BUILD_APPLY_HELP, vo->PositionID);
  if (vo->Type == BuildType::EventCenter)
    AppFacade::Instance()->SendNotification(ActivityNotifyPublic::UpdateActivityCenterTips);
  // However many buildings report before the refresh runs, one is queued: the first finds the flag
  // false and sets it, the rest find it true.
  if (!std::exchange(_isRefreshing, true))
    TimeDataMgr::Instance()->ExecuteForNextFrame({this, &CityEntityMgr::RefreshUpgrades});
}

// What one building has reached, or cost, decides whether others can be upgraded.
void CityEntityMgr::RefreshUpgrades() {
  HOTFIX(this);
  // Cleared before the loop, so that a building shown while it runs can queue the next refresh.
  _isRefreshing = false;
  for (CityEntity* entity : GetAllCityEntity())
    if (entity->HUD && entity->EntityVO()) Above::CityHUDComponent::RefreshUpgrade(entity->HUD);
}

// ---- questions ----

CityEntity* CityEntityMgr::GetCityEntityBySID(int serverID) const {
  HOTFIX(this, serverID);
  return _cityEntityMgr.GetEntity(serverID);
}

CityEntity* CityEntityMgr::GetCityEntityByPID(int positionID) const {
  HOTFIX(this, positionID);
  return GetCityEntityBySID(CityEntityMapping::Instance()->GetPositionIDMapping(positionID));
}

CityEntity* CityEntityMgr::GetCityEntitySingle(BuildType buildType) const {
  HOTFIX(this, buildType);
  const auto* mapping = CityEntityMapping::Instance();
  if (IsSingleEntity(buildType)) return GetCityEntityBySID(mapping->GetBuildTypeSingleMapping(buildType));
  const auto& ids = mapping->GetBuildTypeMultiMapping(buildType);
  return ids.empty() ? nullptr : GetCityEntityBySID(ids[0]);
}

CityEntity* CityEntityMgr::GetCityEntitySingle(BuildType buildType, int lv) {
  HOTFIX(this, buildType, lv);
  for (CityEntity* entity : GetCityEntityMulti(buildType))
    if (entity->EntityVO()->LvData->lv() == lv) return entity;
  return nullptr;
}

CityEntity* CityEntityMgr::GetCityEntitySingle(BuildType buildType, bool isMaxLv) {
  HOTFIX(this, buildType, isMaxLv);
  List& list = GetCityEntityMulti(buildType);
  // Sorts the shared list itself. Equal levels keep their order: with levels 3, 5, 5 and isMaxLv
  // the answer is the building that came second, without it the one of level 3.
  std::ranges::stable_sort(list, [isMaxLv](const CityEntity* a, const CityEntity* b) {
    const int x = a->EntityVO()->Level, y = b->EntityVO()->Level;
    return isMaxLv ? x > y : x < y;
  });
  return list.empty() ? nullptr : list[0];
}

CityEntityMgr::List& CityEntityMgr::GetCityEntityMulti(BuildType buildType) {
  HOTFIX(this, buildType);
  _list.clear();
  const auto add = [this](int id) {
    // A number that yields no entity is skipped, so the list holds no null pointers; it may be
    // empty.
    if (CityEntity* entity = GetCityEntityBySID(id)) _list.push_back(entity);
  };
  const auto* mapping = CityEntityMapping::Instance();
  if (IsSingleEntity(buildType))
    add(mapping->GetBuildTypeSingleMapping(buildType));
  else
    std::ranges::for_each(mapping->GetBuildTypeMultiMapping(buildType), add);
  return _list;
}

CityEntityMgr::List& CityEntityMgr::GetAllResEntity() {
  HOTFIX(this);
  _list = GetAllCityEntity();
  std::erase_if(_list, [](const CityEntity* entity) { return !IsResField(entity->EntityVO()->Type); });
  return _list;
}

// A list of its own, so callers may ask other questions while they walk it; the order is that of
// the entity dictionary.
CityEntityMgr::List CityEntityMgr::GetAllCityEntity() const {
  HOTFIX(this);
  List all;
  for (auto& [id, entity] : _cityEntityMgr.EntityDict()) all.push_back(entity.get());
  return all;
}

void CityEntityMgr::ForceRefreshComponent() {
  HOTFIX(this);
  _cityEntityMgr.ForceRefreshComponent();
}

bool CityEntityMgr::IsBarrack(BuildType buildType) {
  HOTFIX(buildType);
  return GetEntityType(buildType) == 1;
}
bool CityEntityMgr::IsResField(BuildType buildType) {
  HOTFIX(buildType);
  return GetEntityType(buildType) == 2;
}
bool CityEntityMgr::IsSingleEntity(BuildType buildType) {
  HOTFIX(buildType);
  return GetAbortType(buildType) == 1;
}

int CityEntityMgr::GetEntityType(BuildType buildType) {
  HOTFIX(buildType);
  // Both ranges lean on the order of the BuildType values: a kind inserted between their ends
  // joins the group.
  if (buildType >= BuildType::HallOfWar && buildType <= BuildType::Chariot) return 1;
  const bool isField = buildType >= BuildType::Farm && buildType <= BuildType::SilverMine;
  return isField || buildType == BuildType::GoldMine ? 2 : 0;
}
int CityEntityMgr::GetAbortType(BuildType buildType) {
  HOTFIX(buildType);
  return GetEntityType(buildType) == 2 || buildType == BuildType::MilitaryTent ? 0 : 1;
}

// ---- the end ----

void CityEntityMgr::DestroyCityEntityBySID(int serverID) {
  HOTFIX(this, serverID);
  DestroyCityEntity(GetCityEntityBySID(serverID));
}

void CityEntityMgr::DestroyCityEntityByPID(int positionID) {
  HOTFIX(this, positionID);
  DestroyCityEntity(GetCityEntityByPID(positionID));
}

void CityEntityMgr::DestroyCityEntity(CityEntity* entity) {
  HOTFIX(this, entity);
  if (!entity) return;
  // Held here, because the entity must not be asked for its record once it is destroyed, and the
  // mapping still needs it.
  const CityEntityVOPtr vo = entity->EntityVO();
  if (!_cityEntityMgr.DestroyEntity(entity)) return;
  auto* mapping = CityEntityMapping::Instance();
  mapping->RemoveMapping(vo.get());
  // Something else may be there already.
  if (mapping->GetPositionIDMapping(vo->PositionID) == -1) AreaMgr::Instance()->SetAreaActive(vo->PositionID, true);
}

void CityEntityMgr::DestroyAll() {
  HOTFIX(this);
  Debuger::Log("DestroyAllCityBuild");
  _cityEntityMgr.DestroyAll();
}

}  // namespace KorvGame
