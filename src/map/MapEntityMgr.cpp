/*
 * Owns the map's entities by server number, from the first record to their removal. An entity
 * waits in loading_ until its first model has arrived, then Loaded moves it to _entities; a number
 * is in at most one of the two. Records come in through CreateMapEntity or UpdateFarEntity, and
 * ICreate decides between updating, replacing and creating. Single entities leave through Remove,
 * and ClearAllEntitys ends them all at once. Out of view an entity loses only its model and keeps
 * its record, until ClearVanishedEntity finds it missing from what the server pushed.
 */
#include "map/MapEntityMgr.h"

#include "config/WorldTables.h"
#include "map/KingdomBuildingEntity.h"
#include "map/MapBuildingEntity.h"
#include "map/MapViewMgr.h"
#include "map/MonsterEntity.h"
#include "map/PopUpMenuMgr.h"
#include "map/ResTowerEntity.h"
#include "map/UnionBuildingEntity.h"
#include "model/map/FromAbove.h"
#include "model/map/MapRoot.h"
#include "model/map/TileGridDataMgr.h"
#include "scenes/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "util/BaseUtil.h"

namespace KorvGame {
KORV_FILLS(MapEntityMgr, OnDestroy)
KORV_FILLS(MapEntityMgr, GetEntityVO)
KORV_FILLS(MapEntityMgr, MapTerrianRoot)
}  // namespace KorvGame

namespace KorvGame::Map {
namespace {

bool IsSceneOfType(SceneType type) {
  return SceneMgr::Instance()->CurrSceneType() == type;
}

// A thing without a row has neither model nor size.
bool CanBeShown(const BaseMapBuildVO& vo) {
  constexpr int kWidest = 16;  // tiles
  // Widths from 1 to 16 pass; 0 or 17 is refused, as is a tile position that isn't valid.
  return vo.WorldProp && vo.WorldProp->range() >= 1 && vo.WorldProp->range() <= kWidest &&
         TileGridDataMgr::IsTilePosValid(vo.TilePosition);
}

}  // namespace

void MapEntityMgr::OnDestroy() {
  HOTFIX(this);
  ClearAllEntitys();
  Singleton::OnDestroy();
}

SceneObject* MapEntityMgr::MapEntityRoot() {
  HOTFIX();
  return (IsSceneOfType(SceneType::MapGuide) ? GuideEntityRoot : MapRoot::MapEntityRoot).Get();
}
SceneObject* MapEntityMgr::MapMarchRoot() {
  HOTFIX();
  // Marches have a root of their own in the PVE stage, while entities and terrain have theirs in
  // the guide.
  return (IsSceneOfType(SceneType::PVEStage) ? StageMarchRoot : MapRoot::MapMarchRoot).Get();
}
SceneObject* MapEntityMgr::MapTerrianRoot() {
  HOTFIX();
  return (IsSceneOfType(SceneType::MapGuide) ? GuideTerrianRoot : MapRoot::MapTerrianRoot).Get();
}

// ---- things come ----

void MapEntityMgr::CreateMapEntity(const PB::Proto::MapEntity& record) {
  HOTFIX(this, record);
  // In the guide the server's record of the player's own castle is ignored.
  if (IsSceneOfType(SceneType::MapGuide) && record.id() == TileGridDataMgr::Instance()->SelfCastleID()) return;
  Take(record, /*isNear=*/true);
}

void MapEntityMgr::UpdateFarEntity(const PB::Proto::MapEntity& record) {
  HOTFIX(this, record);
  // A far record may change what is known, also while it is loading, but never adds a new thing.
  if (_entities.Contains(record.id()) || loading_.contains(record.id())) Take(record, /*isNear=*/false);
}

void MapEntityMgr::Take(const PB::Proto::MapEntity& record, bool isNear) {
  HOTFIX(this, record, isNear);
  switch (MapEntityType(record.type())) {
    case MapEntityType::ResourceField:
    case MapEntityType::Castle:
    case MapEntityType::MarchTent:
      return ICreate<MapBuildingEntityVO, MapBuildingEntity>(record, isNear);
    case MapEntityType::Monster:
      return ICreate<MonsterEntityVO, MonsterEntity>(record, isNear);
    case MapEntityType::UnionBuilding:
      return ICreate<UnionBuildingEntityVO, UnionBuildingEntity>(record, isNear);
    case MapEntityType::ResourceTower:
      return ICreate<ResTowerEntityVO, ResTowerEntity>(record, isNear);
    case MapEntityType::Throne:
    case MapEntityType::ThroneDefender:
      return ICreate<KingdomBuildingVO, KingdomBuildingEntity>(record, isNear);
    default:
      return;
  }
}

// Brings one record in. A known thing of the same type is updated in place; one of another type is
// removed first, and a new entity is made only for a near record. A record that can't be shown
// leaves the known thing as it was.
template <class VO, class TEntity>
void MapEntityMgr::ICreate(const PB::Proto::MapEntity& record, bool isNear) {
  HOTFIX(this, record, isNear);
  const auto vo = std::make_shared<VO>();
  vo->SetServerData(record);
  if (!CanBeShown(*vo)) return;
  const int id = vo->ServerID();
  const auto loading = loading_.find(id);
  const bool isLoading = loading != loading_.end();
  // Holding a shared pointer here keeps the entity alive even if the update below ends in its
  // removal.
  const EntityPtr known = isLoading ? loading->second : _entities.Get(id);
  if (known && known->EntityVO()->Type == vo->Type) {
    // No tiles are written yet: Loaded does that when the model is there.
    if (isLoading) return known->UpdateEntity(vo);
    // A far thing without a model only gets its record stored, so that no model is loaded for
    // something out of sight. If it is near or already has a model, it takes the full update.
    isNear || known->EntityObj ? known->UpdateEntity(vo) : known->SetEntityVO(vo);
    // Asked again, because the tiles are written from the record and the update may have left
    // none.
    if (known->EntityVO()) known->UpdateTileData();
    return;
  }
  Remove(id);  // the number of another kind of thing
  if (!isNear) return;
  // Entered before Create is called, so that Loaded finds the entity even if the load ends within
  // that call.
  const EntityPtr entity = loading_[id] = std::make_shared<TEntity>();
  entity->Create(vo, {this, [this, id](bool isLoaded) { Loaded(id, isLoaded); }});
}

// Also of a known thing's new model.
void MapEntityMgr::Loaded(int serverID, bool isLoaded) {
  HOTFIX(this, serverID, isLoaded);
  if (!isLoaded) return Remove(serverID);
  // Finds something only for a first model. With a later one the entity is in _entities already,
  // and only its tiles are written again.
  if (const auto done = loading_.extract(serverID)) _entities.Set(serverID, done.mapped());
  if (BaseMapEntity* entity = GetMapEntity(serverID)) entity->UpdateTileData();
}

// The entity must have a record, since its footprint starts at the record's tile. The entity
// remembers the footprint, and ClearFootprint later goes by that.
TileDataPtr MapEntityMgr::SetTileData(BaseMapEntity* entity) {
  HOTFIX(entity);
  const auto data = std::make_shared<TileData>(entity);
  entity->SetFootprint(data, entity->EntityVO()->TilePosition);
  return data;
}

// A model stands in the middle of its tiles. The throne, which is wider than four, is built where it belongs.
void MapEntityMgr::SetPosition(BaseMapEntity* entity) {
  HOTFIX(entity);
  if (!entity->EntityObj) return;
  const BaseMapBuildVO& vo = *entity->EntityVO();
  // Half the width less one tile. A width of 1 gives 0, the tile itself; a width of 2 at (10, 20)
  // gives 0.5 and so the point (10.5, 20.5); a width of 4 gives 1.5.
  const float inward = float(vo.WorldProp->range() - 1) / 2;
  Vec3 position = entity->EntityObj->Position();
  if (vo.WorldProp->range() <= 4)
    position = CoordinateTransformationUtil::TiledPositionToWorldPoint(vo.TilePosition + Vec2{inward, inward});
  // Applies to the wide ones too: they keep the place they were built at, and only the height is
  // matched.
  entity->EntityObj->SetPosition(BaseUtil::SyncHeight(position));
}

// ---- things go ----

void MapEntityMgr::DestroyMapEntity(int serverID) {
  HOTFIX(this, serverID);
  constexpr float kLingers = 3;  // seconds: the fight is still to be seen
  MonsterEntity* monster = GetMapMonsterEntity(serverID);
  if (!monster) return Remove(serverID);
  // Until then the monster stays in _entities and can still be found. If it goes earlier, the
  // check on the held reference keeps a newcomer with the same number from being removed in its
  // place.
  TimeDataMgr::Instance()->DelayedExecute(kLingers, {this, [this, serverID, held = Ref(monster)] {
                                                       if (held && held->EntityVO()) Remove(serverID);
                                                     }});
}

void MapEntityMgr::Remove(int serverID) {
  HOTFIX(this, serverID);
  EntityPtr entity = _entities.Get(serverID);
  // The entity may be in either map, so both are searched. A number that is in neither does
  // nothing.
  if (const auto loading = loading_.extract(serverID)) entity = loading.mapped();
  if (!entity) return;
  auto* menu = PopUpMenuMgr::Instance();
  // Has to come before the footprint is cleared, since it is the tile's data that tells whether
  // the menu stands on this thing.
  const TileDataPtr underMenu = TileGridDataMgr::Instance()->Get(menu->MenuTilePos());
  if (underMenu && underMenu->ServerID == serverID) menu->HidePopUpMenu();
  entity->ClearFootprint();
  // A failed load leads here from the entity's own callback, so the entity is handed to KeepForNow
  // before the maps let go of it.
  Entity::EntityBase::KeepForNow(entity);
  entity->Destroy(true);
  _entities.Remove(serverID);
}

// Drops the models of what is out of view, except the player's own castle. Records and entries
// stay, so the next near record can bring a model back through UpdateEntity. They are collected
// first, so that no Destroy runs while the map is being walked.
void MapEntityMgr::ClearInVisableEntity() {
  HOTFIX(this);
  std::vector<EntityPtr> far;
  for (auto& [id, entity] : _entities)
    if (entity->EntityObj && id != TileGridDataMgr::Instance()->SelfCastleID() &&
        MapViewMgr::Instance()->IsOutViewPoint(entity->EntityObj->Position(), MapViewMgr::kEntityRatio))
      far.push_back(entity);
  for (const EntityPtr& entity : far) entity->Destroy(false);
}

void MapEntityMgr::ClearVanishedEntity(const std::set<int>& pushed) {
  HOTFIX(this, pushed);
  std::vector<int> vanished;
  for (auto& [id, entity] : _entities) {
    // Only things without a model are judged, and only where their place is in view: there,
    // missing from the pushed numbers means that the thing is gone. Out of view, it means nothing.
    if (entity->EntityObj || pushed.contains(id) || id == TileGridDataMgr::Instance()->SelfCastleID()) continue;
    const Vec2 point = CoordinateTransformationUtil::TiledPositionToWorldPoint(entity->EntityVO()->TilePosition);
    if (!MapViewMgr::Instance()->IsOutViewPoint(point, MapViewMgr::kEntityRatio)) vanished.push_back(id);
  }
  // Done after the walk, because Remove takes entries out of the map that was being walked.
  for (int id : vanished) Remove(id);
}

void MapEntityMgr::ClearAllEntitys() {
  HOTFIX(this);
  const auto end = [](const EntityPtr& entity) {
    Entity::EntityBase::KeepForNow(entity);
    entity->ClearFootprint();
    entity->Destroy(true);
  };
  // Each map is emptied before its entities are ended, so a call that comes back in during Destroy
  // no longer finds them there.
  for (auto& [id, entity] : std::exchange(loading_, {})) end(entity);
  for (auto& [id, entity] : std::exchange(_entities, {})) end(entity);
}

// ---- finding them ----

BaseMapEntity* MapEntityMgr::GetMapEntity(int serverID) const {
  // Things whose first model is still loading are not found, here or in the lookups below that
  // build on this one. The pointer is not owned by the caller and is good only until the entity is
  // removed.
  HOTFIX(this, serverID);
  return _entities.Get(serverID).get();
}
MapBuildingEntity* MapEntityMgr::GetMapBuildingEntity(int serverID) const {
  HOTFIX(this, serverID);
  // None for an unknown number as well as for a thing of another kind.
  return dynamic_cast<MapBuildingEntity*>(GetMapEntity(serverID));
}
MonsterEntity* MapEntityMgr::GetMapMonsterEntity(int serverID) const {
  HOTFIX(this, serverID);
  return dynamic_cast<MonsterEntity*>(GetMapEntity(serverID));
}
UnionBuildingEntity* MapEntityMgr::GetUnionBuildingEntity(int serverID) const {
  HOTFIX(this, serverID);
  return dynamic_cast<UnionBuildingEntity*>(GetMapEntity(serverID));
}
KingdomBuildingEntity* MapEntityMgr::GetKingdomBuildingEntity(int serverID) const {
  HOTFIX(this, serverID);
  return dynamic_cast<KingdomBuildingEntity*>(GetMapEntity(serverID));
}
std::shared_ptr<BaseMapBuildVO> MapEntityMgr::GetEntityVO(int serverID) const {
  HOTFIX(this, serverID);
  const BaseMapEntity* entity = GetMapEntity(serverID);
  return entity ? entity->EntityVO() : nullptr;
}

template <class TEntity>
std::vector<TEntity*> MapEntityMgr::GetEntityOneTypeList() const {
  HOTFIX(this);
  std::vector<TEntity*> list;
  for (auto& [id, entity] : _entities)
    if (auto* fitting = dynamic_cast<TEntity*>(entity.get())) list.push_back(fitting);
  return list;
}
// Holds castles and tents as well as fields, since all three are MapBuildingEntity; whoever wants
// only fields must look at the type.
std::vector<MapBuildingEntity*> MapEntityMgr::GetMapResEntityList() const {
  HOTFIX(this);
  return GetEntityOneTypeList<MapBuildingEntity>();
}
std::vector<MonsterEntity*> MapEntityMgr::GetMapMonsterEntityList() const {
  HOTFIX(this);
  return GetEntityOneTypeList<MonsterEntity>();
}
std::vector<ResTowerEntity*> MapEntityMgr::GetResTowerEntityList() const {
  HOTFIX(this);
  return GetEntityOneTypeList<ResTowerEntity>();
}

}  // namespace KorvGame::Map
