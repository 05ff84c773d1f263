/*
 * Gives a map building its model and keeps the tile grid in step with where it stands. Create and
 * UpdateEntity attach the record and load the model it names. SetFootprint writes a square of
 * tiles and remembers what it wrote, so that moving or clearing can find those tiles again.
 */
#include "map/BaseMapEntity.h"

#include "config/WorldTables.h"
#include "map/MapEntityMgr.h"
#include "model/map/MapPaths.h"
#include "model/map/TileGridDataMgr.h"
#include "util/BaseCalls.h"
#include "util/Debuger.h"

namespace KorvGame::Map {

KORV_BASE_CALL(BaseMapEntity, Destroy)
[[maybe_unused]] static const bool kComponentCalls = Script::AddBaseCall<AnyMapComponent>(
    "Destroy", &AnyMapComponent::LetGo, [](AnyMapComponent& self, bool isDestroyData) { self.LetGo(isDestroyData); },
    {"MapComponent"});

// The entity must already have its record. Without a WorldProp the child type is 0, and without
// player info the owner and union stay as they were.
TileData::TileData(BaseMapEntity* entity) : MapEntity(entity) {
  const BaseMapBuildVO& vo = *entity->EntityVO();
  ServerID = vo.ServerID();
  ConfigID = vo.ConfigID();
  Type = vo.Type;
  ChildType = vo.WorldProp ? vo.WorldProp->child() : 0;
  if (vo.PlayerInfo) OwnerID = vo.PlayerInfo->id(), UnionID = vo.PlayerInfo->union_id();
  CoordinateKXY = std::make_shared<Coordinate>(int(vo.TilePosition.x), int(vo.TilePosition.y));
  HOTFIX_CONSTRUCTED(this, entity);
}

// ---- its model ----

void BaseMapEntity::Create(VOPtr vo, LoadComplete loadComplete) {
  HOTFIX(this, vo, loadComplete);
  SetEntityVO(vo);
  // Comes after SetEntityVO, since the path is read from the record. UpdateEntity compares against
  // it to see whether the model has to change.
  modelPath_ = GetResPath();
  Entity::Create(std::move(vo), /*isUsePool=*/true, std::move(loadComplete));
}

void BaseMapEntity::UpdateEntity(VOPtr vo) {
  HOTFIX(this, vo);
  SetEntityVO(vo);
  if (GetResPath() == modelPath_) return Entity::UpdateEntity(std::move(vo));
  // Copied before the old model goes, so that the new one reports to the same callback.
  const LoadComplete loadComplete = loadComplete_;
  SetEntityVO(nullptr);  // the record goes on: it must not end with the old model
  Destroy(true);
  Create(std::move(vo), loadComplete);
}

void BaseMapEntity::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  Entity::Destroy(isDestroyData);
  LogicComponent = nullptr;
}

std::string BaseMapEntity::GetResPath() {
  HOTFIX(this);
  return MapEntityPath::Build + EntityVO()->WorldProp->model();
}

void BaseMapEntity::InitObjTransform() {
  HOTFIX(this);
  EntityObj->SetName(EntityVO()->WorldProp->model());
  EntityObj->SetParent(MapEntityMgr::MapEntityRoot(), false);
}

SceneObject* BaseMapEntity::Node(std::string_view path) const {
  HOTFIX(this, path);
  return EntityObj ? EntityObj->Find(path) : nullptr;
}

bool BaseMapEntity::Is3D() const {
  HOTFIX(this);
  return EntityObj && EntityObj->Tag() == "MapEntity3D";
}

// ---- its tiles ----

TileDataPtr BaseMapEntity::UpdateTileData() {
  HOTFIX(this);
  const TileDataPtr data = MapEntityMgr::SetTileData(this);
  MapEntityMgr::SetPosition(this);
  return data;
}

void BaseMapEntity::SetFootprint(TileDataPtr data, Vec2 origin) {
  HOTFIX(this, data, origin);
  // Must come first, because it finds the old tiles by the origin, range and id that the next
  // lines replace.
  LeaveTiles();
  tileData_ = std::move(data);
  origin_ = origin;
  range_ = EntityVO()->WorldProp->range();
  // Kept apart from the record, which may be exchanged for one with another id before the tiles
  // are left.
  writtenID_ = EntityVO()->ServerID();
  TileGridDataMgr::Instance()->SetTileData(tileData_, origin_, range_);
}

void BaseMapEntity::MoveFootprint(Vec2 origin) {
  HOTFIX(this, origin);
  if (tileData_ && EntityVO()) SetFootprint(tileData_, origin);
}

void BaseMapEntity::ClearFootprint() {
  HOTFIX(this);
  LeaveTiles();
  if (tileData_) std::exchange(tileData_, nullptr)->Reset();
}

void BaseMapEntity::LeaveTiles() {
  HOTFIX(this);
  auto* grid = TileGridDataMgr::Instance();
  for (int i = 0; i < range_; ++i)
    for (int j = 0; j < range_; ++j) {
      // Origin (10, 20) with range 2 covers (10, 20), (10, 21), (11, 20) and (11, 21). A tile that
      // another entity has taken since carries a different id and is left alone.
      const Vec2 tile = origin_ + Vec2{float(i), float(j)};
      if (const TileDataPtr there = grid->Get(tile); there && there->ServerID == writtenID_) grid->Set(tile, nullptr);
    }
  // Makes a second call do nothing.
  range_ = 0;
}

// Compares ids and not objects. When either side is missing it logs an error and counts as no tap.
bool IsTapOn(const TileDataPtr& tileData, const BaseMapBuildVO* vo, const char* kind) {
  HOTFIX(tileData, vo, kind);
  if (tileData && vo) return tileData->ServerID == vo->ServerID();
  Debuger::LogError("The {0}'s data is lost", kind);
  return false;
}

}  // namespace KorvGame::Map
