/*
 * Turns game events into figures that walk through the city, by three separate mediators. Soldiers
 * need a way first: the event asks the PathFinder for one, and the answer comes in a later frame
 * under a number that leads back to their type. Villagers and the depot's worker wait for a model
 * to load instead. The player may leave the city during these waits, so each answer checks IsCity
 * again before it makes a figure.
 */
#include "city/walkers/NavMediator.h"

#include "assets/ResourceMgr.h"
#include "city/CityMediator.h"
#include "city/walkers/PatrolPath.h"
#include "core/NotifyPublic.h"
#include "fsm/CoWorkerMgr.h"
#include "model/city/CityMgr.h"
#include "scenes/SceneMgr.h"
#include "util/EnumName.h"
#include "util/Random.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_MEDIATOR(NavMediator)
KORV_MEDIATOR(ResNavMediator)
KORV_MEDIATOR(DepotWorkerMediator)

namespace {

bool IsCity() {
  return SceneMgr::Instance()->CurrSceneType() == SceneType::City;
}

struct Soldiers {
  const char* model;
  float scale;  // half of what they have in a formation
};
// The only types that have soldiers; CreateAgentGO refuses the rest. The model ends the prefab's
// path, so Range loads Prefabs/Scene/Map/Troops/Archer.
const std::map<BuildType, Soldiers> kSoldiers = {{BuildType::Cavalry, {"Cavalry", 1}},
                                                 {BuildType::Infantry, {"Infantry", 1}},
                                                 {BuildType::Range, {"Archer", 1}},
                                                 {BuildType::Chariot, {"Chariot", 0.6f}}};

}  // namespace

// ---- soldiers ----

NavMediator::NavMediator() {
  On(NotifyPublic::NAV_TO_TROOPDETAILS, &NavMediator::HandleNavToParade);
  On(NotifyPublic::EXIT_CITY_SCENE, &NavMediator::HandleExitCity);
}

// Asks for a way from the given position to the parade ground, with both ends at z -1. The parade
// ground's entity must exist already, since it gives the end.
void NavMediator::HandleNavToParade(const BuildType& type, const Vec3& position) {
  HOTFIX(this, type, position);
  const CityEntity* parade = CityMgr::GetEntitySingle(BuildType::TroopDetails);
  if (!parade) return Debuger::LogError("NavMediator HandleNavToParade() CityEntity Is Null {0}", EnumName(type));
  mBeginVec = {position.x, position.y, -1};
  mEndVec = {parade->EntityVO()->Position.x, parade->EntityVO()->Position.y, -1};
  if (!IsCity()) return;
  if (!View()) {
    SceneObject* finder = World::FindTagged("PathFinder");
    SetView(finder ? finder->Get<PathFinder>() : nullptr);
  }
  if (!View()) return Debuger::LogError("NavMediator No Find PathFinder");
  // StartPath answers in a later frame, so the type is filed under the number before
  // OnPathComplete looks for it. If the number is still taken, emplace keeps the type that was
  // there.
  const uint16_t id = View()->StartPath(mBeginVec, mEndVec, {this, &NavMediator::OnPathComplete});
  if (!mPathDict.emplace(id, type).second) Debuger::LogError("NavMediator Init() Path ID Repeated {0}", id);
}

void NavMediator::OnPathComplete(const PathFinder::Path& path) {
  HOTFIX(this, path);
  if (!path.error.empty()) return Debuger::LogError("AI Path Error {0}", path.error);
  // Having left the city is no error, so this comes before the search for the number, which
  // HandleExitCity has cleared by then.
  if (!IsCity()) return;
  const auto asked = mPathDict.find(path.id);
  if (asked == mPathDict.end()) return Debuger::LogError("NavMediator No Find PathID {0}", path.id);
  Nav* nav = MoveBase::Spawn<Nav>(CreateAgentGO(asked->second), CityNavMgr::Instance()->Root());
  if (!nav) return;
  nav->Object()->SetLayer("Scene");
  nav->Object()->SetLocalScale(Vec3(1, 1, 1) * kSoldiers.at(asked->second).scale);
  nav->ResetSpeed();
  nav->Nodes = MoveBase::Way(path.points);
  nav->Initialize();
}

SceneObject* NavMediator::CreateAgentGO(BuildType type) {
  HOTFIX(this, type);
  const auto soldiers = kSoldiers.find(type);
  if (soldiers == kSoldiers.end()) {
    Debuger::LogError("NavMediator CreateAgentGO() Type Is Null {0}", EnumName(type));
    return nullptr;
  }
  // The first request for a type makes an empty entry, which is then filled and serves the later
  // figures. A load that gave nothing is tried again next time.
  Ref<SceneObject>& model = models_[type];
  if (!model)
    model =
        ResourceMgr::Instance()->Load<SceneObject>(std::string("Prefabs/Scene/Map/Troops/") + soldiers->second.model);
  return model.Get();
}

void NavMediator::HandleExitCity() {
  HOTFIX(this);
  mPathDict.clear();
  CityNavMgr::Instance()->RleaseToPool();
}

// ---- workers ----

ResNavMediator::ResNavMediator() {
  On(NotifyPublic::WORKER_IN, &ResNavMediator::HandleWorkerIn);
  On(NotifyPublic::WORKER_OUT, &ResNavMediator::HandleWorkerOut);
}

void ResNavMediator::HandleWorkerIn(const Vec3& position) {
  HOTFIX(this, position);
  HandleNavToResField(position, true);
}
void ResNavMediator::HandleWorkerOut(const Vec3& position) {
  HOTFIX(this, position);
  HandleNavToResField(position, false);
}

// Both directions end here. The load's callback gets nothing but the asset, so destination and
// direction wait in members for LoadComplete. A position equal to Vec3() is refused as missing.
void ResNavMediator::HandleNavToResField(Vec3 vEndPos, bool workerIn) {
  HOTFIX(this, vEndPos, workerIn);
  if (vEndPos == Vec3()) return Debuger::LogError("ResNavMediator HandleNavToResField() vEndPos is null!");
  mDstVec = vEndPos;
  mWorkerIn = workerIn;
  ResourceMgr::Instance()->LoadAsync("Prefabs/Scene/City/Nav/Villager", {this, &ResNavMediator::LoadComplete});
}

void ResNavMediator::LoadComplete(AssetResource& asset) {
  HOTFIX(this, asset);
  auto* model = asset.resObj.As<SceneObject>();
  if (!model || !IsCity()) return;
  CoWorkerMgr* workers = CoWorkerMgr::Instance();
  workers->SetRadis(mRadis);
  workers->SetResObj(model);
  workers->SetDstVec(mDstVec);
  workers->CreateWorker(mWorkerIn);
}

// ---- the depot ----

DepotWorkerMediator::DepotWorkerMediator() {
  On(NotifyPublic::CITY_SCENE_CREATE_COMPLETE, &DepotWorkerMediator::HandleCityCreated);
  On(NotifyPublic::EXIT_CITY_SCENE, &DepotWorkerMediator::HandleExitCity);
}

// Sends the first worker at once and leaves the later ones to the timer. The path must be
// registered already, or neither happens.
void DepotWorkerMediator::HandleCityCreated() {
  HOTFIX(this);
  if (!IsCity()) return;
  if (!PatrolPath::Find(cPathName)) return Debuger::LogError("DepotWorkerMediator No Find Path {0}", cPathName);
  // exchange returns the old flag, so a second event without an exit in between adds no second
  // callback.
  if (!std::exchange(IsRegTimer, true))
    TimeDataMgr::Instance()->OnSecondEvent.Add({this, &DepotWorkerMediator::OnSecond});
  Next(TimeDataMgr::Instance()->ServerTime());
}

// With LastTime 100 and an interval of 12, the seconds up to 111 do nothing and 112 calls Next.
void DepotWorkerMediator::OnSecond(int serverTime) {
  HOTFIX(this, serverTime);
  if (serverTime - LastTime >= TimeInterval) Next(serverTime);
}

// The interval is drawn anew for each worker and counts from the request, not from the end of the
// load.
void DepotWorkerMediator::Next(int serverTime) {
  HOTFIX(this, serverTime);
  TimeInterval = Random::Range(cMinRandom, cMaxRandom);
  LastTime = serverTime;
  ResourceMgr::Instance()->LoadAsync("Prefabs/Scene/City/Nav/DepotWorker", {this, &DepotWorkerMediator::LoadComplete});
}

void DepotWorkerMediator::LoadComplete(AssetResource& asset) {
  HOTFIX(this, asset);
  auto* model = asset.resObj.As<SceneObject>();
  if (!model) return Debuger::LogError("DepotWorkerMediator Load Res Failed");
  const MoveBase::Points path = PatrolPath::Find(cPathName);
  if (!IsCity() || !path) return Debuger::Log("Protect Success");
  Nav* nav = MoveBase::Spawn<Nav>(model, CityNavMgr::Instance()->Root());
  if (!nav) return;
  nav->SetRatio(DepotRatio);
  nav->Nodes = path;
  nav->Initialize();
}

// Removes the callback only if it was added. Clearing the flag lets the next city add it again.
void DepotWorkerMediator::HandleExitCity() {
  HOTFIX(this);
  if (std::exchange(IsRegTimer, false))
    TimeDataMgr::Instance()->OnSecondEvent.Remove({this, &DepotWorkerMediator::OnSecond});
}

}  // namespace KorvGame
