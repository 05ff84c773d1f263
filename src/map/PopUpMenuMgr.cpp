/*
 * Opens and closes the menu over a tile or a march, picks its buttons and lays the selection
 * square on the ground. Opening and closing go out as notifications, and the two stored flags
 * remember what is shown. GetMapTileFuncType finds the buttons by matching the tapped thing's type
 * and state against the rows of a config table. The square is loaded asynchronously, and ticket_
 * ties a finished load to the request that is still wanted. A new menu closes or replaces the old
 * square first, so at most one is held in selection.
 */
#include "map/PopUpMenuMgr.h"

#include <numbers>

#include "assets/PoolMgr.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/SceneParts.h"
#include "map/MapEntityMgr.h"
#include "map/MapMarchMgr.h"
#include "map/ResTowerEntity.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapPaths.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MarchRootVO.h"
#include "protocol/UnionTypes.h"
#include "scenes/FromAbove.h"
#include "state/UserDataMgr.h"
#include "util/Debuger.h"

namespace KorvGame {
KORV_FILLS(PopUpMenuMgr, HidePopUpMenu)
KORV_FILLS(PopUpMenuMgr, HideSelection)
}  // namespace KorvGame

namespace KorvGame::Map::UI {
namespace {

using ButtonIDs = std::vector<int>;
constexpr int kRallyButton = 6, kTerritoryButton = 14;

// Those of the table's first row that fits, with that row's sound.
template <class Table>
ButtonIDs FirstFitting(const Notice<int>* sound, auto fits) {
  // Rows are tried in table order and the search ends at the first match, so a general row placed
  // above a special one hides it. No match gives an empty list and no sound.
  for (auto& row : TableDataMgr::GetTable<Table>()->GetAllData()) {
    if (!fits(*row)) continue;
    if (sound) AppFacade::Instance()->SendNotification(*sound, row->id());
    return {row->button().begin(), row->button().end()};
  }
  return {};
}
ButtonIDs WorldButtons(auto fits) {
  return FirstFitting<WorldFuncTable>(&NotifyPublic::PLAY_SOUND_ON_WORLD_ENTITY_CLICK, fits);
}

ButtonIDs MarchButtons(const MarchRootVO& march) {
  // A row has to agree in three things: what the march is doing, which step it is in and whose it
  // is. BelongOccuyStateType is read without a test, so it has to be set by now.
  return FirstFitting<WorldQueueFuncTable>(&NotifyPublic::PLAY_SOUND_ON_MARCH_QUEUE_CLICK, [&](auto& row) {
    return row.objectid() == int(march.ActionType) && row.step() == int(march.StepType) &&
           row.belong() == int(march.BelongOccuyStateType->MapBelongState);
  });
}

ButtonIDs OpenGroundButtons() {
  ButtonIDs ids = WorldButtons([](auto& row) { return row.id() == 1; });
  // The territory button needs both an alliance and the permission to build for it; lacking either
  // one removes it.
  if (!UserDataMgr::Instance()->UnionID() ||
      !UnionMemberDataCenter::Instance()->CheckPerms(Permission::BuildingUnionBuildings))
    std::erase(ids, kTerritoryButton);
  return ids;
}

// The player's marches and alliance may have changed since the thing's record came.
void RefreshBelongOccuyState(TileData& tile) {
  const auto vo = tile.MapEntity->EntityVO();
  // Alliance buildings work out their own state. Other buildings get theirs from one of two rules:
  // castles and march tents have their own, and the rest are judged as resource fields are. Things
  // that are no buildings keep the state they came with.
  if (auto* building = dynamic_cast<UnionBuildingEntityVO*>(vo.get())) return building->RefreshBelongOccuyState(tile);
  auto* building = dynamic_cast<MapBuildingEntityVO*>(vo.get());
  if (!building) return;
  building->BelongOccuyStateType = tile.BelongOccuyStateType =
      tile.Type == MapEntityType::Castle || tile.Type == MapEntityType::MarchTent
          ? MapDataUtil::GetMapCastleBelongOccuyState(building)
          : MapDataUtil::GetMapBelongOccuyState(building->PlayerInfo.get(), MapEntityType::ResourceField);
}

ButtonIDs ThingButtons(TileData& tile) {
  if (!tile.MapEntity) return {};
  // Has to run before the state is copied below, or the rows would be matched against an outdated
  // owner.
  RefreshBelongOccuyState(tile);
  const BelongOccuyState state = tile.BelongOccuyStateType ? *tile.BelongOccuyStateType : BelongOccuyState();
  const auto standsSo = [&](auto& row) {
    return row.belong() == int(state.MapBelongState) && row.occupy() == int(state.MapOccupyState);
  };
  if (tile.Type == MapEntityType::UnionBuilding)
    return FirstFitting<WorldAllianceFuncTable>(nullptr, [&](auto& row) {
      return row.objectid() == tile.ChildType && standsSo(row) && row.biuldfinish() == tile.State;
    });
  if (tile.Type == MapEntityType::ResourceTower) {
    // Towers are matched by the owner type that the entity keeps, not by the tile's state. If the
    // entity is no tower, no row fits and the menu stays empty.
    const auto* tower = dynamic_cast<ResTowerEntity*>(tile.MapEntity.Get());
    return WorldButtons(
        [&](auto& row) { return tower && row.objectid() == int(tile.Type) && row.occupy() == int(tower->OwerType()); });
  }
  ButtonIDs ids = WorldButtons([&](auto& row) { return row.objectid() == int(tile.Type) && standsSo(row); });
  constexpr int kTooSmallForRallies = 6;  // a castle's level
  const auto castle = tile.Type == MapEntityType::Castle ? MapDataUtil::GetEntityVO(tile.ServerID) : nullptr;
  // A castle of level 6 loses the rally button, and one of level 7 keeps it.
  if (castle && castle->WorldProp->lv() <= kTooSmallForRallies) std::erase(ids, kRallyButton);
  return ids;
}

}  // namespace

// ---- the menu ----

void PopUpMenuMgr::OpenPopUpMenu(Vec2 tilePos, FloorAreaType floorArea, bool isShowSelection) {
  HOTFIX(this, tilePos, floorArea, isShowSelection);
  // An open menu is left as it is, with its square; to move it, the caller has to hide it first.
  if (IsPopUpMenuOpened()) return;
  HideSelection();
  AppFacade::Instance()->SendNotification(MapNotifyPublic::ShowWorldMapPopUpMenuWindow, tilePos);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::UpdateWorldMapPopUpMenuCoordinate, tilePos);
  SetIsPopUpMenuOpened(true);
  if (isShowSelection) ShowSelection(tilePos, floorArea, /*canClick=*/true);
}

void PopUpMenuMgr::OpenMarchPopUpMenu(const March* march, Vec2 tilePos) {
  HOTFIX(this, march, tilePos);
  // Unlike OpenPopUpMenu, this replaces an open menu. The old one is closed even if the march
  // turns out to be missing.
  HidePopUpMenu();
  if (!march || !march->EntityVO) return;
  // The march's own target is the fallback. A queue row that targets this march as a line replaces
  // it with the tile named there.
  Vec2 goal = march->EntityVO->TargetPos;
  for (const auto& row : MapMarchQueueMgr::Instance()->GetMarchQueueAll())  // which names a castle by its place
    if (row->TargetType == MapEntityType::Line && row->TargetID == march->EntityVO->ServerID())
      goal = row->TargetTilePos;
  AppFacade::Instance()->SendNotification(MapNotifyPublic::ShowWorldMapPopUpMenuWindow, tilePos);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::UpdateWorldMapPopUpMenuCoordinate, goal);
  SetIsPopUpMenuOpened(true);
}

void PopUpMenuMgr::HidePopUpMenu() {
  HOTFIX(this);
  if (!IsPopUpMenuOpened()) return;
  // Cleared before the notification goes out, so a call back into this method from there ends at
  // the test above.
  SetIsPopUpMenuOpened(false);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::HideWorldMapPopUpMenuWindow);
  HideSelection();
}

PopUpMenuMgr::Buttons PopUpMenuMgr::GetMapTileFuncType(Vec2 tilePos) {
  HOTFIX(this, tilePos);
  const TileDataPtr tile = TileGridDataMgr::Instance()->Get(tilePos);
  const auto march = MapDataUtil::FollowedMarchVO();
  Buttons buttons;
  // A followed march comes before the tile, and a tile without a record counts as open ground. Ids
  // that have no row in the button table are dropped, so fewer buttons than ids may come back.
  for (int id : march ? MarchButtons(*march) : tile ? ThingButtons(*tile) : OpenGroundButtons())
    if (auto row = TableDataMgr::GetTable<WorldButtonTable>()->GetData(id)) buttons.push_back(std::move(row));
  return buttons;
}

std::vector<Vec2> PopUpMenuMgr::CalcCirclePos(int total) {
  HOTFIX(total);
  constexpr float kHalfTurn = std::numbers::pi_v<float>;
  if (total < 1) Debuger::LogError("The number of menu items must be greater than 0");
  // A single button goes straight to the top. It needs its own case because the step below divides
  // by total - 1.
  if (total == 1) return {{0, PopUpBtnRadius}};
  std::vector<Vec2> offsets;
  for (int i = 0; i < total; ++i) {
    // Spreads the buttons evenly over a half circle, both ends included. Three buttons get the
    // angles 180, 90 and 0 degrees, so they lie at (-150, 0), (0, 150) and (150, 0).
    const float angle = kHalfTurn - float(i) * kHalfTurn / float(total - 1);
    offsets.push_back(Vec2{std::cos(angle), std::sin(angle)} * PopUpBtnRadius);
  }
  return offsets;
}

// ---- the square ----

void PopUpMenuMgr::ShowSelection(Vec2 tilePos, FloorAreaType floorArea, bool canClick) {
  HOTFIX(this, tilePos, floorArea, canClick);
  HideSelection();
  // The ticket is copied after HideSelection has raised it. If another show or hide comes before
  // the asset does, the numbers differ and the late square is dropped.
  const auto arrive = [=, this, ticket = ticket_](AssetResource& asset) {
    if (ticket == ticket_) LoadSecletionComplete(asset, tilePos, floorArea, canClick);
  };
  ResourceMgr::Instance()->LoadAsync(MapEntityPath::Selection, {this, arrive});
}

void PopUpMenuMgr::HideSelection() {
  HOTFIX(this);
  // Raised even when no square is there, since one may still be loading and must not appear after
  // this call.
  ++ticket_;
  if (selection) ObjectPool::PoolMgr::Instance()->ReleasePool(selection.Get(), PoolType::Entity);
  selection = nullptr;
  SetIsSelectionOpened(false);
}

void PopUpMenuMgr::LoadSecletionComplete(AssetResource& asset, Vec2 tilePos, FloorAreaType floorArea, bool canClick) {
  HOTFIX(this, asset, tilePos, floorArea, canClick);
  SceneObject* model = asset.resObj.As<SceneObject>();
  // Nothing has been taken from the pool yet, so the square simply stays closed.
  if (!model) return Debuger::LogError("Entity ResLoad Error" + asset.path);
  selection = ObjectPool::PoolMgr::Instance()->InitPool(model, PoolType::Entity);
  if (auto* animator = selection->Get<ModelAnimator>()) {
    animator->SetEnabled(true);
    if (!canClick) animator->Play("selectionRed");
  }
  selection->SetLayer("Default");
  selection->SetParent(MapEntityMgr::MapEntityRoot());

  // The template is two tiles wide. Around a thing of two or three it lies where the thing's model stands.
  const float scale = float(floorArea) / 2;
  Vec3 position = CoordinateTransformationUtil::TiledCenterPositionToWorldPoint(tilePos);
  const TileDataPtr clicked = TileGridDataMgr::Instance()->CurrentClickTileData();
  const bool isAroundModel = floorArea == FloorAreaType::FourGrid || floorArea == FloorAreaType::NineGrid;
  if (isAroundModel && clicked && clicked->MapEntity && clicked->MapEntity->EntityObj)
    position = clicked->MapEntity->EntityObj->Position();
  // The three by three square keeps the height of the position found above; the other sizes are
  // put on the selection layer.
  if (floorArea != FloorAreaType::NineGrid) position.z = MapLayerDefualt::Selection;
  selection->SetLocalScale({scale, scale, scale});
  selection->SetPosition(position);
  // Set here and not in ShowSelection, so the flag stays false while the asset is loading.
  SetIsSelectionOpened(true);
}

}  // namespace KorvGame::Map::UI
