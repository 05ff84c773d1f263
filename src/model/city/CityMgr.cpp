/*
 * Passes each question or order on to the store that owns the answer: CityEntityMgr for buildings,
 * AreaMgr for plots, AreaGroupMgr for land groups. No building or plot is kept here, and the
 * stores are fetched anew at each call. Callers get raw pointers that they don't own, and must
 * expect null for a building that isn't there.
 */
#include "model/city/CityMgr.h"

#include "core/AppFacade.h"
#include "model/city/Area.h"
#include "model/city/CityEntityMgr.h"
#include "model/city/RingButtons.h"
#include "ui/FromAbove.h"

namespace KorvGame {
namespace {

CityEntityMgr& Buildings() {
  return *CityEntityMgr::Instance();
}
AreaMgr& Areas() {
  return *AreaMgr::Instance();
}
AreaGroupMgr& Groups() {
  return *AreaGroupMgr::Instance();
}

// The way back from a building's table of values.
const auto kShowDetail = Above::CityMgr::ShowDetail.Fill([](int positionID) {
  // Looked up when it is called, since the building may have gone by then; in that case nothing is
  // sent.
  if (const CityEntity* building = CityMgr::GetEntityByPID(positionID))
    AppFacade::Instance()->SendNotification(CityNotifyPublic::WB_XIANG_QING, building->EntityVO());
});

}  // namespace

// ---- buildings ----

CityEntity* CityMgr::GetEntityBySID(int serverID) {
  HOTFIX(serverID);
  return Buildings().GetCityEntityBySID(serverID);
}
CityEntity* CityMgr::GetEntityByPID(int positionID) {
  HOTFIX(positionID);
  return Buildings().GetCityEntityByPID(positionID);
}
CityEntity* CityMgr::GetEntitySingle(BuildType buildType) {
  HOTFIX(buildType);
  return Buildings().GetCityEntitySingle(buildType);
}
// Refills the same shared list as GetEntityMulti, so it ends the use of an earlier answer, as the
// isMaxLv form does too.
CityEntity* CityMgr::GetEntitySingle(BuildType buildType, int lv) {
  HOTFIX(buildType, lv);
  return Buildings().GetCityEntitySingle(buildType, lv);
}
CityEntity* CityMgr::GetEntitySingle(BuildType buildType, bool isMaxLv) {
  HOTFIX(buildType, isMaxLv);
  return Buildings().GetCityEntitySingle(buildType, isMaxLv);
}
// A reference to the list that CityEntityMgr keeps: callers that ask again while they walk it need
// a copy.
std::vector<CityEntity*>& CityMgr::GetEntityMulti(BuildType buildType) {
  HOTFIX(buildType);
  return Buildings().GetCityEntityMulti(buildType);
}
std::vector<CityEntity*>& CityMgr::GetAllResEntity() {
  HOTFIX();
  return Buildings().GetAllResEntity();
}
// A fresh list, which later questions don't change; the entities in it can still be destroyed.
std::vector<CityEntity*> CityMgr::GetAllEntity() {
  HOTFIX();
  return Buildings().GetAllCityEntity();
}
bool CityMgr::IsBarrack(BuildType buildType) {
  HOTFIX(buildType);
  return CityEntityMgr::IsBarrack(buildType);
}
bool CityMgr::IsResField(BuildType buildType) {
  HOTFIX(buildType);
  return CityEntityMgr::IsResField(buildType);
}

void CityMgr::CreateEntity(const BuildInfo* info) {
  HOTFIX(info);
  Buildings().CreateCityEntity(info);
}
// Also makes the building if none with that number takes the record.
void CityMgr::UpdateEntity(const BuildInfo* info) {
  HOTFIX(info);
  Buildings().UpdateCityEntity(info);
}
void CityMgr::ForceRefreshComponent() {
  HOTFIX();
  Buildings().ForceRefreshComponent();
}
void CityMgr::DestroyEntityBySID(int serverID) {
  HOTFIX(serverID);
  Buildings().DestroyCityEntityBySID(serverID);
}
void CityMgr::DestroyEntityByPID(int positionID) {
  HOTFIX(positionID);
  Buildings().DestroyCityEntityByPID(positionID);
}
// Null is ignored, so the two forms above may name a building that isn't there.
void CityMgr::DestroyEntity(CityEntity* entity) {
  HOTFIX(entity);
  Buildings().DestroyCityEntity(entity);
}

// ---- the ground ----

void CityMgr::AddArea(int positionID, Area* area) {
  HOTFIX(positionID, area);
  Areas().AddArea(positionID, area);
}
void CityMgr::SetAreaActive(int positionID, bool isActive) {
  HOTFIX(positionID, isActive);
  Areas().SetAreaActive(positionID, isActive);
}
Area* CityMgr::GetArea(int positionID) {
  HOTFIX(positionID);
  return Areas().GetArea(positionID);
}
Vec3 CityMgr::GetAreaPosition(int positionID) {
  HOTFIX(positionID);
  const Area* area = GetArea(positionID);
  // A plot without an area yields a default Vec3, which a record's Position then takes over.
  return area ? area->Object()->Position() : Vec3();
}
Area* CityMgr::GetAreaActive(int about) {
  HOTFIX(about);
  return Areas().GetAreaActive(about);
}
void CityMgr::AddAreaGroup(const std::string& name, AreaGroup* areaGroup) {
  HOTFIX(name, areaGroup);
  Groups().AddAreaGroup(name, areaGroup);
}
void CityMgr::SetAreaGroupActive(const std::string& name, bool isActive) {
  HOTFIX(name, isActive);
  Groups().SetAreaGroupActive(name, isActive);
}
AreaGroup* CityMgr::GetAreaGroup(const std::string& name) {
  HOTFIX(name);
  return Groups().GetAreaGroup(name);
}

}  // namespace KorvGame
