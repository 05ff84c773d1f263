/*
 * Turns the server's map records into entities, marches and territories around the camera.
 * UpdateViewPosition opens a view, the UpdatePush calls gather its records by id, and
 * UpdateMapView drops what is out of range and starts the building; the PushNew calls bring later
 * records in between. Entities and lines are built in batches that may overlap and share the
 * waiting tables, where the newest record of an id wins. Territories have a single round instead,
 * started anew at each change, because their claims on tiles depend on the order.
 */
#include "map/MapViewMgr.h"

#include "camera/GameCamera.h"
#include "map/MapEntityMgr.h"
#include "map/MapMarchMgr.h"
#include "map/MapZoneMgr.h"
#include "model/map/FromAbove.h"
#include "model/map/MathUtiExtensions.h"
#include "scenes/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "state/UserDataMgr.h"
#include "util/Debuger.h"

namespace KorvGame {
KORV_FILLS(MapViewMgr, Clear)
KORV_FILLS(MapViewMgr, PushNewLine)
}  // namespace KorvGame

namespace KorvGame::Map {
namespace {

template <class Position>
Vec2 PointOfPosition(const Position& tile) {
  return CoordinateTransformationUtil::TiledPositionToWorldPoint({float(tile.x()), float(tile.y())});
}

// Copies of them; one that the view's buffer has an older record of is replaced there.
template <class T>
auto Newer(const MapViewMgr::Pushed<T>& records, MapDictionary<int, std::shared_ptr<const T>>& buffer) {
  std::vector<std::shared_ptr<const T>> list;
  for (const T& record : records) {
    list.push_back(std::make_shared<T>(record));
    // Without this, the next UpdateMapView over the same buffer would build the older record
    // again. An id that the buffer lacks is not added to it.
    if (buffer.Contains(record.id())) buffer.UpdateData(record.id(), list.back());
  }
  return list;
}

// False for a record that was removed or replaced while it waited.
template <class Ptr>
bool TakeTurn(std::map<int, Ptr>& waiting, const Ptr& record) {
  const auto latest = waiting.find(record->id());
  // Compares pointers, not contents: a newer record of the same id is another object. If one batch
  // waits with a record of id 7 and a second registers a newer 7, the first passes over its own
  // and the second builds.
  if (latest == waiting.end() || latest->second != record) return false;
  waiting.erase(latest);
  return true;
}

}  // namespace

// ---- what is in view ----

Vec2 MapViewMgr::CurrViewPos() const {
  HOTFIX(this);
  return GameCamera::SceneCamera ? Vec2(GameCamera::SceneCamera->Object()->Position()) : Vec2();
}

bool MapViewMgr::IsOutViewRange() const {
  HOTFIX(this);
  return IsOutLastPoint(CurrViewPos());
}

bool MapViewMgr::IsOutLastPoint(Vec2 point) const {
  HOTFIX(this, point);
  return !IsMapScene() || (point - LastViewPos()).Length() >= kViewRatio * GameCamera::Radius();
}

bool MapViewMgr::IsOutViewPoint(Vec2 point, float ratio) const {
  HOTFIX(this, point, ratio);
  constexpr float kProloguesStage = 1.4f;  // stays free for its own figures
  if (!IsMapScene()) return true;
  const float distance = (point - CurrViewPos()).Length();
  // In the guide scene the near middle counts as out of view too: a point 1 away from the camera
  // is out, one 2 away goes on to the test by radius.
  if (distance < kProloguesStage && SceneMgr::Instance()->CurrSceneType() == SceneType::MapGuide) return true;
  return distance >= ratio * GameCamera::Radius();
}

// ---- a view ----

void MapViewMgr::UpdateViewPosition(const PB::Proto::Position& center) {
  HOTFIX(this, center);
  SetLastViewPos(PointOfPosition(center));
  SetIsMapScene(true);
}

// The UpdatePush calls add or replace by id and never remove, so without this the records of the
// last view would be built again with the next one.
void MapViewMgr::ClearPushMapData() {
  HOTFIX(this);
  _pushMapEntity.Clear();
  _pushMapTerritory.Clear();
  _pushArmyLine.Clear();
}

void MapViewMgr::UpdatePushMapEntity(const Pushed<PB::Proto::MapEntity>& entities) {
  HOTFIX(this, entities);
  for (auto& entity : entities) _pushMapEntity.UpdateData(entity.id(), std::make_shared<PB::Proto::MapEntity>(entity));
}
void MapViewMgr::UpdatePushMapTerritory(const Pushed<PB::Proto::MapTerritory>& territories) {
  HOTFIX(this, territories);
  for (auto& zone : territories)
    _pushMapTerritory.UpdateData(zone.id(), std::make_shared<PB::Proto::MapTerritory>(zone));
}
void MapViewMgr::UpdatePushArmyLine(const Pushed<PB::Proto::ArmyLine>& lines) {
  HOTFIX(this, lines);
  for (auto& line : lines) _pushArmyLine.UpdateData(line.id(), std::make_shared<PB::Proto::ArmyLine>(line));
}

void MapViewMgr::UpdateMapView() {
  HOTFIX(this);
  if (!IsMapScene()) return;
  EliminateView();
  Run(CreateMapEntity(_pushMapEntity.GetData()));
  CreateMapZone(_pushMapTerritory.GetData());
  Run(CreateMapLine(_pushArmyLine.GetData()));
}

void MapViewMgr::EliminateView() {
  HOTFIX(this);
  std::set<int> pushed;
  for (const EntityPtr& record : _pushMapEntity.GetData()) pushed.insert(record->id());
  MapEntityMgr::Instance()->ClearInVisableEntity();
  MapEntityMgr::Instance()->ClearVanishedEntity(pushed);
  MapMarchMgr::Instance()->ClearInVisableMarch();
  MapZoneMgr::Instance()->ClearInVisableZone();
}

// ---- between two views ----

void MapViewMgr::PushNewEntity(const Pushed<PB::Proto::MapEntity>& entities) {
  HOTFIX(this, entities);
  if (IsMapScene()) Run(CreateMapEntity(Newer(entities, _pushMapEntity)));
}

void MapViewMgr::PushNewTerritory(const PB::Proto::MapTerritory& territory) {
  HOTFIX(this, territory);
  if (!IsMapScene()) return;
  // Even one territory restarts the round over all known ones, as it may take tiles from those
  // that come after it in the order.
  zones_.Stop();
  zones_ = StartRoutine(
      CreateMapZone(MapZoneMgr::Instance()->UpdateMapZoneSort(std::make_shared<PB::Proto::MapTerritory>(territory))));
}

void MapViewMgr::PushNewLine(const Pushed<PB::Proto::ArmyLine>& lines) {
  HOTFIX(this, lines);
  const SceneType scene = SceneMgr::Instance()->CurrSceneType();
  // On a PVE stage lines are built without any view, while entities and territories need one in
  // every scene.
  if ((scene == SceneType::Map && IsMapScene()) || scene == SceneType::PVEStage)
    Run(CreateMapLine(Newer(lines, _pushArmyLine)));
}

void MapViewMgr::ForgetEntity(int id) {
  HOTFIX(this, id);
  _pushMapEntity.Remove(id);
  waitingEntities_.erase(id);
}
void MapViewMgr::ForgetLine(int id) {
  HOTFIX(this, id);
  _pushArmyLine.Remove(id);
  waitingLines_.erase(id);
}
void MapViewMgr::ForgetTerritory(int id) {
  HOTFIX(this, id);
  _pushMapTerritory.Remove(id);
  zones_.Stop();  // the removal itself shows all the others anew
}

void MapViewMgr::Clear() {
  HOTFIX(this);
  SetIsMapScene(false);
  ClearPushMapData();
  waitingEntities_.clear();
  waitingLines_.clear();
  for (RoutineHandle& batch : std::exchange(batches_, {})) batch.Stop();
  zones_.Stop();
}

// ---- building, one a frame ----

void MapViewMgr::Run(Routine routine) {
  HOTFIX(this, routine);
  std::erase_if(batches_, [](const RoutineHandle& batch) { return !batch.Running(); });
  const RoutineHandle batch = StartRoutine(std::move(routine));
  batches_.push_back(batch);
}

// Registers all records before the first is built, so that one arriving in the frames between can
// replace its predecessor. The order is fixed by the distances at the start, nearest first,
// whereas the range is tested at each record's turn, from where the camera is by then.
Routine MapViewMgr::CreateMapEntity(std::vector<EntityPtr> list) {
  HOTFIX_ROUTINE(this, list);
  Debuger::Log("CreateMapEntity Count={0}", list.size());
  std::multimap<float, EntityPtr> byDistance;
  for (const EntityPtr& record : list) {
    waitingEntities_[record->id()] = record;
    byDistance.emplace((PointOfPosition(record->pos()) - CurrViewPos()).Length(), record);
  }
  for (auto& [distance, record] : byDistance) {
    if (!TakeTurn(waitingEntities_, record)) continue;
    if (IsOutViewPoint(PointOfPosition(record->pos()), kEntityRatio)) {
      MapEntityMgr::Instance()->UpdateFarEntity(*record);  // a castle may have moved away
      continue;
    }
    CreateEntity(*record);
    // Only a built entity costs a frame: with 5 in range and 20 outside, the batch waits 5 times.
    co_await NextFrame();
  }
}

void MapViewMgr::CreateEntity(const PB::Proto::MapEntity& record) {
  HOTFIX(this, record);
  MapEntityMgr::Instance()->CreateMapEntity(record);
}

Routine MapViewMgr::CreateMapLine(std::vector<LinePtr> list) {
  HOTFIX_ROUTINE(this, list);
  Debuger::Log("CreateMapLine Count={0}", list.size());
  MapMarchMgr::Instance()->ClearInVisableMarch();
  for (const LinePtr& line : list)
    if (line) waitingLines_[line->id()] = line;
  for (const LinePtr& line : list) {
    if (!line) Debuger::LogError("ArmyLine Data Null");
    if (!line || !TakeTurn(waitingLines_, line) || !IsLineShown(*line)) continue;
    CreateMapLine(*line);
    co_await NextFrame();
  }
}

// A line without a duration is refused even when it is the player's own. Otherwise the own ones
// are shown wherever they run, and others' only if the route meets a circle around the camera, of
// radius 8 when the camera's is 10.
bool MapViewMgr::IsLineShown(const PB::Proto::ArmyLine& line) const {
  HOTFIX(this, line);
  if (line.progress().total_time() < 1) {
    Debuger::LogError("ArmyLine ID=>{0} Progress TotalTime Is Zero", line.id());
    return false;
  }
  if (line.has_owner() && line.owner().id() == UserDataMgr::Instance()->UserID()) return true;
  return MathUtiExtensions::LineInterCircle(CurrViewPos(), kLineRatio * GameCamera::Radius(),
                                            PointOfPosition(line.from_pos()), PointOfPosition(line.to_pos()));
}

// A march that still fights at its target does so to the end; its next line waits for that, hidden.
void MapViewMgr::CreateMapLine(const PB::Proto::ArmyLine& line) {
  HOTFIX(this, line);
  Ref<March> firstStep = MapMarchMgr::Instance()->GetMapMarch(line.id());
  // Has to happen before the new march is created: both have the same id, and after DelayRemove
  // the old one is no longer to be found under it.
  if (firstStep && firstStep->IsAction())
    firstStep->DelayRemove();
  else
    firstStep = nullptr;
  MapMarchMgr::Instance()->CreateMapMarch(line, [firstStep](March* march) {
    if (!firstStep || !march) return;
    firstStep->NextNodeMarch = march;
    march->Hide();
  });
}

void MapViewMgr::CreateMapZone(const std::vector<TerritoryPtr>& list) {
  HOTFIX(this, list);
  Debuger::Log("CreateMapZone Count={0}", list.size());
  zones_.Stop();  // side by side, two rounds would give shared tiles to the later territory
  zones_ = StartRoutine(CreateMapZone(MapZoneMgr::Instance()->UpdateMapZoneSort(list)));
}

// Takes the map by value, since the one in MapZoneMgr can change in the frames between. An empty
// one leaves the claims as they are. Otherwise they are wiped once and made again one territory a
// frame, so those later in the order lack theirs until their turn.
Routine MapViewMgr::CreateMapZone(std::map<std::string, TerritoryPtr> sorted) {
  HOTFIX_ROUTINE(this, sorted);
  if (sorted.empty()) co_return;
  MapZoneMgr::Instance()->ClearZoneData();
  for (auto& [key, territory] : sorted) {
    CreateZone(*territory);
    co_await NextFrame();
  }
}

void MapViewMgr::CreateZone(const PB::Proto::MapTerritory& territory) {
  HOTFIX(this, territory);
  MapZoneMgr::Instance()->CreateMapZone(territory);
}

}  // namespace KorvGame::Map
