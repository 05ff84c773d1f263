/*
 * Keeps the known territories in sorted order, their border entities by server id, and a sparse
 * grid with the claims on tiles. A record enters the sorted list first; a round then clears the
 * claims and runs CreateMapZone in that order, so that overlaps are settled by who comes first. An
 * entity stays in loading_ until its load has ended and then moves to _zoneBorderDict, so an id is
 * never in both. The questions about building ground look up the claim and, where the kind of zone
 * matters, the shown entity behind it.
 */
#include "map/MapZoneMgr.h"

#include "map/MapViewMgr.h"
#include "map/zones/ZoneBorderEntity.h"
#include "model/map/TileGridDataMgr.h"
#include "scenes/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "state/UserDataMgr.h"
#include "util/Debuger.h"

namespace KorvGame {
KORV_FILLS(MapZoneMgr, Clear)
}

namespace KorvGame::Map {

MapZoneMgr::MapZoneMgr() {
  UserDataMgr::Instance()->OnUnionIdChanged.Add({this, &MapZoneMgr::HandleUnionIdChanged});
  HOTFIX_CONSTRUCTED(this);
}

void MapZoneMgr::OnDestroy() {
  HOTFIX(this);
  UserDataMgr::Instance()->OnUnionIdChanged.Remove({this, &MapZoneMgr::HandleUnionIdChanged});
  Singleton::OnDestroy();
}

void MapZoneMgr::HandleUnionIdChanged(int unionID) {
  HOTFIX(this, unionID);
  if (SceneMgr::Instance()->CurrSceneType() != SceneType::Map) return;
  for (auto& [id, entity] : _zoneBorderDict) entity->UpdateZoneColor();
}

// ---- claims ----

TileDataPtr MapZoneMgr::Get(int x, int y) const {
  HOTFIX(this, x, y);
  // Tiles are numbered row by row. Were the width 1000, (3, 2) would be 2003, and the invalid
  // (1000, 0) would fall on the number of (0, 1), hence the test before the lookup.
  const auto claim =
      TileGridDataMgr::IsTilePosValid(x, y) ? GridData.find(x + CONTransUtil::Width * y) : GridData.end();
  return claim == GridData.end() ? nullptr : claim->second;
}

void MapZoneMgr::Set(int x, int y, TileDataPtr claim) {
  HOTFIX(this, x, y, claim);
  if (!TileGridDataMgr::IsTilePosValid(x, y)) return;
  if (claim)
    GridData[x + CONTransUtil::Width * y] = std::move(claim);
  else
    GridData.erase(x + CONTransUtil::Width * y);
}

bool MapZoneMgr::IsCastleUnionPolygon(Vec2 tilePos) const {
  HOTFIX(this, tilePos);
  return !Get(int(tilePos.x), int(tilePos.y));
}

bool MapZoneMgr::IsOtherUnionPolygon(Vec2 tilePos) const {
  HOTFIX(this, tilePos);
  const TileDataPtr claim = Get(int(tilePos.x), int(tilePos.y));
  return claim && claim->UnionID == UserDataMgr::Instance()->UnionID();
}

bool MapZoneMgr::IsTowerUnionPolygon(Vec2 tilePos) const {
  HOTFIX(this, tilePos);
  constexpr int kLevelForTowers = 2;
  const ZoneBorderVO* zone = ShownZoneAt(tilePos);
  return zone && zone->Level == kLevelForTowers && IsOtherUnionPolygon(tilePos);
}

bool MapZoneMgr::IsResTowerArea(Vec2 tilePos, int grid) const {
  HOTFIX(this, tilePos, grid);
  // For tile (4, 7) a grid of 1 tests just that tile; any other value also tests (5, 8), (4, 8)
  // and (5, 7), and one hit is enough.
  if (_oneInTowerArea(tilePos)) return true;
  return grid != 1 && (_oneInTowerArea(tilePos + Vec2{1, 1}) || _oneInTowerArea(tilePos + Vec2{0, 1}) ||
                       _oneInTowerArea(tilePos + Vec2{1, 0}));
}

bool MapZoneMgr::_oneInTowerArea(Vec2 pos) const {
  HOTFIX(this, pos);
  const ZoneBorderVO* zone = ShownZoneAt(pos);
  return zone && zone->Type == ZoneType::ResourceTower;
}

// None while the territory's entity still loads, even if the tile is claimed already, because
// GetZone sees only loaded ones.
const ZoneBorderVO* MapZoneMgr::ShownZoneAt(Vec2 tilePos) const {
  HOTFIX(this, tilePos);
  const TileDataPtr claim = Get(int(tilePos.x), int(tilePos.y));
  const ZoneBorderEntity* entity = claim ? GetZone(claim->ZoneID) : nullptr;
  return entity ? entity->EntityVO().get() : nullptr;
}

ZoneBorderEntity* MapZoneMgr::GetZone(int serverID) const {
  HOTFIX(this, serverID);
  const auto found = _zoneBorderDict.find(serverID);
  return found == _zoneBorderDict.end() ? nullptr : found->second.get();
}

// ---- territories come ----

const MapZoneMgr::Sorted& MapZoneMgr::UpdateMapZoneSort(const std::vector<TerritoryPtr>& zones) {
  HOTFIX(this, zones);
  for (const TerritoryPtr& zone : zones) CheckSortZoneDict(zone);
  return _sortZoneDict;
}
const MapZoneMgr::Sorted& MapZoneMgr::UpdateMapZoneSort(const TerritoryPtr& zone) {
  HOTFIX(this, zone);
  CheckSortZoneDict(zone);
  return _sortZoneDict;
}
void MapZoneMgr::CheckSortZoneDict(const TerritoryPtr& zone) {
  HOTFIX(this, zone);
  // The id keeps two territories of the same time apart. Text order matches time order while the
  // times have equally many digits: "1500-9" comes before "1501-2".
  if (zone) _sortZoneDict[Format("{0}-{1}", zone->create_time(), zone->id())] = zone;
}

void MapZoneMgr::ClearZoneData() {
  HOTFIX(this);
  for (const auto* entities : {&_zoneBorderDict, &loading_})
    for (auto& [id, entity] : *entities) entity->EntityVO()->Clear();
}

void MapZoneMgr::CreateMapZone(const PB::Proto::MapTerritory& territory) {
  HOTFIX(this, territory);
  const int id = territory.id();
  if (ZoneBorderEntity* shown = GetZone(id)) return shown->UpdateEntity(shown->EntityVO());
  if (loading_.contains(id)) return loading_.at(id)->EntityVO()->UpdateVO();
  const auto vo = std::make_shared<ZoneBorderVO>(territory);
  // Without a border no entity is made; the record stays in the sorted list and is tried again in
  // the next round.
  if (vo->BorderList.empty()) return;
  // Entered before Create, so that Loaded finds it even if the callback comes during that call;
  // the local pointer keeps it alive should a failed load remove it meanwhile.
  const EntityPtr entity = loading_[id] = std::make_shared<ZoneBorderEntity>();
  entity->Create(vo, {this, [this, id](bool isLoaded) { Loaded(id, isLoaded); }});
}

void MapZoneMgr::Loaded(int serverID, bool isLoaded) {
  HOTFIX(this, serverID, isLoaded);
  if (!isLoaded) {
    Debuger::LogError("CreateEntity Error!");
    return EndEntity(serverID);
  }
  _zoneBorderDict.insert(loading_.extract(serverID));
}

void MapZoneMgr::UpdateMapZone() {
  HOTFIX(this);
  ClearZoneData();
  for (auto& [key, territory] : _sortZoneDict) CreateMapZone(*territory);
}

// ---- and go ----

void MapZoneMgr::EndEntity(int serverID) {
  // The entry leaves its table before Destroy, so nothing can look it up while it ends. Loaded
  // calls this from the entity's own load callback, hence KeepForNow before the extracted node
  // goes.
  HOTFIX(this, serverID);
  for (auto* entities : {&_zoneBorderDict, &loading_})
    if (const auto ended = entities->extract(serverID)) {
      Entity::EntityBase::KeepForNow(ended.mapped());
      ended.mapped()->Destroy(true);
    }
}

void MapZoneMgr::ClearZone(int serverID) {
  HOTFIX(this, serverID);
  std::erase_if(_sortZoneDict, [&](auto& entry) { return entry.second->id() == serverID; });
  EndEntity(serverID);
}

void MapZoneMgr::ClearMapZone(int serverID) {
  HOTFIX(this, serverID);
  ClearZone(serverID);
  // The others are done again at once, as tiles they share with the removed territory may now fall
  // to them.
  UpdateMapZone();
}

// Those that others cover wholly have no entity, and go as well: they would come to light otherwise.
void MapZoneMgr::ClearInVisableZone() {
  HOTFIX(this);
  // Collected first, since ClearZone erases from the list that is being walked.
  std::vector<int> _removeList;
  for (auto& [key, territory] : _sortZoneDict) {
    const ZoneBorderEntity* shown = GetZone(territory->id());
    const Vec2 position =
        shown ? shown->EntityVO()->Position
              : CoordinateTransformationUtil::TiledPositionToWorldPoint(ZoneBorderVO::CenterOf(*territory));
    if (MapViewMgr::Instance()->IsOutViewPoint(position, MapViewMgr::kZoneRatio))
      _removeList.push_back(territory->id());
  }
  for (int id : _removeList) ClearZone(id);
}

void MapZoneMgr::Clear() {
  HOTFIX(this);
  for (const auto* entities : {&_zoneBorderDict, &loading_})
    while (!entities->empty()) EndEntity(entities->begin()->first);
  _sortZoneDict.clear();
  GridData.clear();
}

}  // namespace KorvGame::Map
