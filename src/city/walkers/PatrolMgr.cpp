/*
 * Fills the city with walkers. Load fetches two models, and once both are there CreateAll goes
 * through the table's rows and sends out single figures or columns on the ways that PatrolPath
 * holds, so those must be registered first. One figure of one column may get a marker, which is
 * loaded separately. A visit number ties each load to its Load call, so that answers from an
 * earlier visit are dropped.
 */
#include "city/walkers/PatrolMgr.h"

#include "assets/PoolMgr.h"
#include "city/CityMediator.h"
#include "city/CitySceneRes.h"
#include "city/walkers/PatrolPath.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "model/city/CityEntityVO.h"
#include "model/settings/SetDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/Helper.h"
#include "util/BaseUtil.h"
#include "util/ComUtil.h"
#include "util/Random.h"

namespace KorvGame {

using ObjectPool::PoolMgr;

namespace {

constexpr const char* kGuide = "Prefabs/Scene/City/Build/GuideHeard";
constexpr const char* kLords = "Prefabs/Scene/City/Nav/LordIcon";
constexpr int kWalks = 1;        // a row's type
constexpr int kGuideMember = 3;  // of a column, from 0
constexpr const char* kGuideRewards = "guide_soldiers_reward_number";

// As many rewards of the guide as a player can have.
int GuideRewards() {
  return Helper::FindArgs(kGuideRewards).value_or(5);
}

float Square(Vec3 v) {
  return v.x * v.x + v.y * v.y + v.z * v.z;
}

}  // namespace

void PatrolMgr::Load() {
  HOTFIX(this);
  RemoveGuideHeardObj();  // its figure went back to the pool
  IsLoadWorker = IsLoadVillager = false;
  // The number is taken once, when the lambda is made, so both loads share it: after another Load
  // raises visit_ from 1 to 2, answers for 1 do nothing. model and isLoaded refer to members,
  // which outlive this call.
  const auto load = [this, visit = ++visit_](const char* name, Ref<SceneObject>& model, bool& isLoaded,
                                             const char* log) {
    ResourceMgr::Instance()->LoadAsync(std::string("Prefabs/Scene/City/Nav/") + name,
                                       {this, [this, visit, &model, &isLoaded, log](AssetResource& asset) {
                                          if (visit == visit_) LoadComplete(asset, model, isLoaded, log);
                                        }});
  };
  load(CityAnimPrefabName::PatrolMan, mWorkerResObj, IsLoadWorker, "LoadWorkerComplete");
  load(CityAnimPrefabName::Villager, mVillagerResObj, IsLoadVillager, "LoadVillagerComplete");
}

// The two models may arrive in either order. If one fails, its flag stays false and nobody walks.
void PatrolMgr::LoadComplete(AssetResource& asset, Ref<SceneObject>& model, bool& isLoaded, const char* name) {
  HOTFIX(this, asset, model, isLoaded, name);
  model = asset.resObj.As<SceneObject>();
  if (!model) return Debuger::LogError("AutoPatrol {0} AssetRes Is Null", name);
  isLoaded = true;
  if (IsLoadWorker && IsLoadVillager) CreateAll();
}

// The row whose id was drawn gets the guide, provided that it is a column. The first row that
// CheckLeagal refuses ends the loop, while figures of the rows before it already walk.
void PatrolMgr::CreateAll() {
  HOTFIX(this);
  const int guide = Random::Range(4, 7);
  for (const auto& row : TableDataMgr::GetTable<CityAnimationTable>()->GetDataByType(kWalks)) {
    const std::string path = std::to_string(row->road());
    if (!CheckLeagal(path, row->resource2())) return;
    if (row->num() == 1)
      CreateSingleAnim(row->resource2(), PatrolPath::Find(path), false);
    else if (row->num() > 1)
      CreateMultiAnim(row->num(), path, row->resource2(), row->id() == guide);
  }
}

// Guards what the later steps take for granted: CreateMultiAnim dereferences the way and reads its
// first two points, and GetResObj takes every name but PatrolMan for the villager.
bool PatrolMgr::CheckLeagal(const std::string& pathName, const std::string& prefabName) const {
  HOTFIX(this, pathName, prefabName);
  const auto refuse = [](const std::string& why) {
    Debuger::LogError("AutoPatrol CheckLeagal() " + why);
    return false;
  };
  if (pathName.empty() || prefabName.empty()) return refuse("PathName or PrefabName InValid!");
  if (prefabName != CityAnimPrefabName::PatrolMan && prefabName != CityAnimPrefabName::Villager)
    return refuse("Prafab Name InValid!");
  const MoveBase::Points nodes = PatrolPath::Find(pathName);
  if (!nodes) return refuse("No Find Path Name! " + pathName);
  if (nodes->size() < 2) return refuse("Node Count Less Than 2! " + pathName);
  return true;
}

// Gives the direction with length 1, so (3, 4, 0) becomes (0.6, 0.8, 0).
Vec3 PatrolMgr::Normalize(Vec3 way, const std::string& pathName) const {
  HOTFIX(this, way, pathName);
  const float length = way.Length();
  if (length > 0.1f) return way * (1 / length);
  Debuger::LogError("node 1 and node 2 distance less than 0.1, too close! " + pathName);
  return {1, 1, 1};
}

// Each figure gets its own copy of the way, with both ends pushed forward by 0.2 per place. Figure
// 3 starts 0.6 along the first leg and stops 0.6 beyond the end, so its way is as long as the
// others' and the column keeps its spacing.
void PatrolMgr::CreateMultiAnim(int num, const std::string& pathName, const std::string& prefabName, bool isGuide) {
  HOTFIX(this, num, pathName, prefabName, isGuide);
  const std::vector<Vec3> path = *PatrolPath::Find(pathName);
  const size_t last = path.size() - 1;
  const Vec3 start = Normalize(path[1] - path[0], pathName), end = Normalize(path[last] - path[last - 1], pathName);
  const bool isWanted = isGuide && SetDataMgr::Instance()->GuideNum() < GuideRewards();
  for (int i = 0; i < num; ++i) {
    std::vector<Vec3> nodes = path;
    nodes[0] += start * (float(i) * mRatio);
    nodes[last] += end * (float(i) * mRatio);
    // A figure must start before the second point. On a first leg of 0.7, figure 3 still fits with
    // 0.6, but figure 4 with 0.8 ends the column; those made before it stay.
    if (Square(nodes[0] - path[0]) >= Square(path[1] - path[0]))
      return Debuger::LogError("AutoPatrol CreateMultiAnim() Calculate Node 0 Distance > Orignal Path" + pathName);
    CreateSingleAnim(prefabName, MoveBase::Way(std::move(nodes)), isWanted && i == kGuideMember);
  }
}

SceneObject* PatrolMgr::GetResObj(const std::string& prefabName) const {
  HOTFIX(this, prefabName);
  return prefabName == CityAnimPrefabName::PatrolMan ? mWorkerResObj.Get() : mVillagerResObj.Get();
}

SceneObject* PatrolMgr::CreateAgentGO(const std::string& prefabName) const {
  HOTFIX(this, prefabName);
  SceneObject* agent = MoveBase::Take(GetResObj(prefabName), CityNavMgr::Instance()->Root());
  if (!agent) Debuger::LogError("AutoPatrol CreateAgentGO() No Instantiate AssetObj {0}", prefabName);
  return agent;
}

void PatrolMgr::CreateSingleAnim(const std::string& prefabName, MoveBase::Points nodes, bool isGuide) {
  HOTFIX(this, prefabName, nodes, isGuide);
  SceneObject* agent = CreateAgentGO(prefabName);
  if (!agent) return;
  Patrol* patrol = agent->GetOrAdd<Patrol>();
  patrol->SetSortingOrder(0);
  patrol->Nodes = std::move(nodes);
  patrol->Initialize();
  if (!isGuide) return;
  RemoveGuideHeardObj();
  // The visit is compared first, so the walker is not touched once a new Load has begun.
  ResourceMgr::Instance()->LoadAsync(kGuide, {patrol, [this, patrol, visit = visit_](AssetResource& asset) {
                                                if (visit == visit_) ShowGuide(asset, patrol->Object());
                                              }});
}

// ---- the guide's marker ----

void PatrolMgr::ShowGuide(AssetResource& asset, SceneObject* walker) {
  HOTFIX(this, asset, walker);
  auto* model = asset.resObj.As<SceneObject>();
  if (!model) return Debuger::LogError("Effect ResLoad Error Path=>" + asset.path);
  if (!walker->ActiveInHierarchy()) return;  // the player has left
  SceneObject* marker = PoolMgr::Instance()->InitPool(model, PoolType::UI);
  GuideHeardObj = marker;
  // The marker must hang on the walker before it gets its local position, and the height is then
  // synced from the world position that results.
  ComUtil::AttachIdentity(walker, marker);
  marker->SetLocalPosition({0, 0.4f, 0});
  marker->SetPosition(BaseUtil::SyncHeight(marker->Position(), -1));
  auto* face = marker->GetBelow<ScenePicture>();
  // An IconID of 3 asks for picture 2. When ShowSign returns false, picture 0 is tried instead.
  if (face && !CitySceneRes::Instance()->ShowSign(*face, UserDataMgr::Instance()->IconID() - 1, kLords))
    CitySceneRes::Instance()->ShowSign(*face, 0, kLords);
}

// Does nothing when there is no marker, so Load and CreateSingleAnim can call it without a check.
void PatrolMgr::RemoveGuideHeardObj() {
  HOTFIX(this);
  if (GuideHeardObj) PoolMgr::Instance()->DestroyPool(GuideHeardObj.Get(), PoolType::UI);
  GuideHeardObj = nullptr;
}

}  // namespace KorvGame
