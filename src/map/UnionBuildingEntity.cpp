/*
 * Puts an alliance building together on the map: its picture path, the components for its kind and
 * the state that its tile reports. All of it is read from the object behind EntityVO, whose
 * WorldProp child selects the kind. SetEntityVO and Destroy decide when that object is disposed
 * of.
 */
#include "map/UnionBuildingEntity.h"

#include "config/WorldTables.h"
#include "map/PopUpMenuMgr.h"
#include "map/objects/MapUnionBuildingFSMComponent.h"
#include "map/objects/UnionBuildingLooks.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapPaths.h"

namespace KorvGame::Map {

class UnionBuildingLogicComponent : public MapComponent<UnionBuildingEntity, IEntityClick> {
 public:
  using MapComponent::MapComponent;

  void OnClick(const TileDataPtr& tileData) override {
    HOTFIX(this, tileData);
    const auto vo = VO();
    if (!IsTapOn(tileData, vo.get())) return;
    const auto kind = UnionBuildingType(vo->WorldProp->child());
    // A tower's menu opens on its one tile. The other kinds cover four, so half a tile on both
    // axes leads to their common middle, from (10, 20) to (10.5, 20.5). A kind outside both cases
    // opens nothing.
    if (kind == UnionBuildingType::UnionTower)
      PopUpMenuMgr::Instance()->OpenPopUpMenu(vo->TilePosition, FloorAreaType::OneGrid, true);
    else if (kind >= UnionBuildingType::UnionCastle && kind <= UnionBuildingType::UnionSuperSilver)
      PopUpMenuMgr::Instance()->OpenPopUpMenu(vo->TilePosition + Vec2{0.5f, 0.5f}, FloorAreaType::FourGrid, true);
  }
};

std::string UnionBuildingEntity::GetResPath() {
  HOTFIX(this);
  const auto vo = EntityVO();
  const std::string path = MapEntityPath::UnionBuild + vo->WorldProp->model();
  // Only the castle changes its look with its level, by a number added to the path.
  if (vo->WorldProp->child() != int(UnionBuildingType::UnionCastle)) return path;
  return path + std::to_string(MapDataUtil::GetUnionCastleTexture(vo->UnionCastleLv));
}

// The machine comes last: it shows its first state on all the others.
void UnionBuildingEntity::InitEntity() {
  HOTFIX(this);
  InitObjTransform();
  LogicComponent = AddComponent<UnionBuildingLogicComponent>(std::make_unique<UnionBuildingLogicComponent>(this));
  const int kind = EntityVO()->WorldProp->child();
  // At most one effect component is added; a kind that matches no case goes without.
  if (MapDataUtil::IsUnionCastleOrTower(kind))
    AddComponent<UnionBuildingEffectComponent>(std::make_unique<UnionBuildingEffectComponent>(this));
  else if (MapDataUtil::IsUnionMine(kind))
    AddComponent<MagicMineEffectComponent>(std::make_unique<MagicMineEffectComponent>(this));
  else if (MapDataUtil::IsUnionSuperMine(kind))
    AddComponent<UnionSuperMineEffectComponent>(std::make_unique<UnionSuperMineEffectComponent>(this));
  hud = AddComponent<UnionBuildingHUDComponent>(std::make_unique<UnionBuildingHUDComponent>(this));
  AddComponent<MapUnionBuildingFSMComponent>(std::make_unique<MapUnionBuildingFSMComponent>(this));
}

void UnionBuildingEntity::SetEntityVO(VOPtr vo) {
  HOTFIX(this, vo);
  // Setting the same object again must not dispose of it, as it stays in use. A null one replaces
  // the old without disposing of it here.
  if (const auto before = EntityVO(); before && vo && before != vo) before->Dispose();
  BaseMapEntity::SetEntityVO(std::move(vo));
}

TileDataPtr UnionBuildingEntity::UpdateTileData() {
  HOTFIX(this);
  using enum MapUnionBuildingState;
  const TileDataPtr data = BaseMapEntity::UpdateTileData();
  const auto vo = EntityVO();
  const MapUnionBuildingState state = vo->UnionBuildingState;
  // A mine reports 0 while it is being built and its GlobalState otherwise. The other kinds know
  // three states: UnderBuilding counts as UnFinished, and what is neither that nor Damaged counts
  // as Finished.
  if (MapDataUtil::IsUnionMine(data->ChildType))
    data->State = state == UnderBuilding ? 0 : int(vo->GlobalState);
  else
    data->State = int(state == UnFinished || state == UnderBuilding ? UnFinished
                      : state == Damaged                            ? Damaged
                                                                    : Finished);
  vo->RefreshBelongOccuyState(*data);
  return data;
}

void UnionBuildingEntity::Destroy(bool isDestroyData) {
  HOTFIX(this, isDestroyData);
  // A super mine's object is disposed of even when the caller wants the data kept. It is fetched
  // before the base class takes the entity down.
  if (const auto vo = EntityVO(); vo && (isDestroyData || MapDataUtil::IsUnionSuperMine(vo.get()))) vo->Dispose();
  BaseMapEntity::Destroy(isDestroyData);
  hud = nullptr;
}

}  // namespace KorvGame::Map
