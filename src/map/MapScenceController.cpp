/*
 * Loads the map scene's fixed objects and turns camera events into view requests, taps on tiles
 * and the following of a march. A tap goes to a march, when its object was hit, or to the tile
 * beneath, where it opens a menu or reaches the entity's own logic. The followed march is the
 * state that these paths share: taps, slides and jumps can end it, and each camera update hands
 * its troop to the camera again. InitGestureEvent has to run before any gesture arrives, and
 * OnDestroy takes the handlers off again.
 */
#include "map/MapScenceController.h"

#include "assets/ResourceMgr.h"
#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "map/MapEntityMgr.h"
#include "map/MapMarchMgr.h"
#include "map/MapViewMgr.h"
#include "map/PopUpMenuMgr.h"
#include "map/WorldMapDataCenter.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "model/map/FromAbove.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapPaths.h"
#include "model/map/TileGridDataMgr.h"
#include "scenes/FromAbove.h"
#include "start/FromAbove.h"
#include "ui/UIMgr.h"
#include "util/Debuger.h"
#include "util/StrUtil.h"

namespace KorvGame {
KORV_FILLS(MapScenceController, OnDestroy)
KORV_FILLS(MapScenceController, InitControlObj)
KORV_FILLS(MapScenceController, FollowedMarchVO)
KORV_FILLS(MapScenceController, QuitLookAtMarchRoot)
}  // namespace KorvGame

namespace KorvGame::Map {

// ---- the scene ----

void MapScenceController::InitControlObj(const CurrentCoordinateVOPtr& vo) {
  HOTFIX(this, vo);
  // The ground goes to the own castle when it comes, so the jump waits for all three.
  const auto missing = std::make_shared<int>(3);
  // The count is set to 3 before the first load, so an arrival inside the call cannot reach 0 too
  // early. It is shared because the callbacks outlive this method.
  const auto load = [&](const char* path, bool isContainer) {
    const auto arrive = [=, this](AssetResource& asset) {
      if (const SceneObject* model = asset.resObj.As<SceneObject>(); !model)
        Debuger::LogError("Entity ResLoad Error Path=> {0}", asset.path);
      else if (isContainer)
        SetMapTrans(model->Copy());
      else
        model->Copy(MapEntityMgr::MapEntityRoot());
      // Failed loads count too: it goes from 3 over 2 and 1 to 0 even if a model is missing, so
      // the jump is not held up forever. Without a target no jump is made.
      if (--*missing == 0 && vo) AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate, vo);
    };
    ResourceMgr::Instance()->LoadAsync(path, {this, arrive});
  };
  load(MapControlObjPath::MapGround, false);
  load(MapControlObjPath::MapPath, true);
  load(MapEntityPath::KingdomBorder, false);
}

void MapScenceController::OnDestroy() {
  HOTFIX(this);
  // The camera's manager is an object of its own, so both the troop to follow and the handlers
  // have to be taken from it before this one goes.
  SetCurrentCameraLookAtMarch(nullptr);
  RemoveGestureEvent();
  Singleton::OnDestroy();
}

void MapScenceController::Clear() {
  HOTFIX(this);
}

void MapScenceController::InitGestureEvent() {
  HOTFIX(this);
  // Taking the handlers off first keeps each one registered once, even when this is called again.
  RemoveGestureEvent();
  auto* camera = GameCameraMgr::Instance();
  camera->OnClickEvent.Add({this, &MapScenceController::OnClickEvent});
  camera->OnSlideBgnEvent.Add({this, &MapScenceController::CameraSlideBegin});
  camera->OnSlideIngEvent.Add({this, &MapScenceController::CameraSlideIng});
  camera->OnSlideEndEvent.Add({this, &MapScenceController::CammeraSlideEnd});
  camera->OnUpdateEvent.Add({this, &MapScenceController::OnUpdate});
}

void MapScenceController::RemoveGestureEvent() {
  HOTFIX(this);
  auto* camera = GameCameraMgr::Instance();
  camera->OnClickEvent.Remove({this, &MapScenceController::OnClickEvent});
  camera->OnSlideBgnEvent.Remove({this, &MapScenceController::CameraSlideBegin});
  camera->OnSlideIngEvent.Remove({this, &MapScenceController::CameraSlideIng});
  camera->OnSlideEndEvent.Remove({this, &MapScenceController::CammeraSlideEnd});
  camera->OnUpdateEvent.Remove({this, &MapScenceController::OnUpdate});
}

// ---- the camera ----

void MapScenceController::OnUpdate() {
  HOTFIX(this);
  SendUpdateView(false);  // a tap may have stopped a glide that was too fast to ask
  // Looked up anew each time, since the march can gain or lose its model while it is followed.
  SceneObject* troop = FollowTarget();
  if (!troop) return;
  GameCameraMgr::Instance()->SetFollowTrans(troop);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::UpdateMarchRootPopUpMenuPos, troop->Position());
}

void MapScenceController::CameraSlideBegin(Vec3 position) {
  HOTFIX(this, position);
  QuitLookAtMarchRoot();
}
void MapScenceController::CameraSlideIng(Vec3 position) {
  HOTFIX(this, position);
  SendUpdateView(false);
}
void MapScenceController::CammeraSlideEnd(Vec3 position) {
  HOTFIX(this, position);
  SendUpdateView(false);
}

void MapScenceController::SendUpdateView(bool isForce) {
  HOTFIX(this, isForce);
  constexpr float kFastest = 5;  // units a second
  if (WorldMapDataCenter::Instance()->IsAnyMapOpen()) return;
  // While the camera moves faster than 5 no view is asked for, not even by force; the next update
  // after it has slowed down makes up for it.
  if (!CanUpdateTerrian() || GameCamera::CameraSpeed > kFastest) return;
  const Vec2 tile = CoordinateTransformationUtil::ScreenCenterToTilePos();
  // Beyond the map's edge the camera may stay far from the tile that was asked for.
  if (!isForce && (!MapViewMgr::Instance()->IsOutViewRange() || tile == LastUpdateViewTile())) return;
  AppFacade::Instance()->SendNotification(MapNetNotifyPublic::MsgEventUpdateViewReq, tile);
  // Remembered so that the same tile is not asked for again without force.
  SetLastUpdateViewTile(tile);
}

// ---- taps ----

void MapScenceController::OnClickEvent(Vec2 screenPos, SceneObject* hit) {
  HOTFIX(this, screenPos, hit);
  hit ? HandleClick(screenPos, hit) : HandleClick(screenPos);
}

void MapScenceController::HandleClick(Vec2 screenPos, SceneObject* hit) {
  HOTFIX(this, screenPos, hit);
  // Models of entities count as a tap on the tile beneath them, so the tile's data decides what
  // was meant.
  if (hit->Tag() == "MapEntity3D" || hit->Tag() == "MapEntity2D") return HandleClick(screenPos);
  // Anything else that was hit, except a march, ends the following and closes the menu.
  if (hit->Tag() != "MarchArmyTag") {
    SetCurrentCameraLookAtMarch(nullptr);
    return PopUpMenuMgr::Instance()->HidePopUpMenu();
  }
  // A march's object bears the march's number as its name; a name that is no number is ignored.
  if (int marchId; StrUtil::ReadInt(hit->Name(), marchId))
    LookAtMarchRoot(marchId, CoordinateTransformationUtil::MainScreenPosToTilePos(screenPos));
}

void MapScenceController::HandleClick(Vec2 screenPos) {
  HOTFIX(this, screenPos);
  const Vec2 tile = CoordinateTransformationUtil::MainScreenPosToTilePos(screenPos);
  auto* guide = NewbieGuideDataMgr::Instance();
  // While the guide's mask is shown, a tap gets through only on a resource tower, and only when
  // the guide waits for a tap on the map.
  if (guide->IsShowMask() &&
      !(MapDataUtil::HandleTileType(tile) == MapEntityType::ResourceTower && guide->IsClickMapScene()))
    return;
  SimulateClickTile(tile);
  guide->CheckClickTarget();
}

// The first tap only closes a menu that is open.
void MapScenceController::SimulateClickTile(Vec2 tile) {
  HOTFIX(this, tile);
  Debuger::Log("SimulateClickTile ({0},{1})", tile.x, tile.y);
  AppFacade::Instance()->SendNotification(NotifyPublic::HIDE_FOUND_HERE_ARROW);
  // A tap during the following only ends it and does not change the current tile.
  if (CurrentCameraLookAtMarch()) return QuitLookAtMarchRoot();
  if (!TileGridDataMgr::IsTilePosValid(tile) || UIMgr::Instance()->Find("March Panel")) return;
  auto* grid = TileGridDataMgr::Instance();
  // Set before the menu's check, so even a tap that merely closes a menu changes the tile that
  // later commands read.
  grid->SetCurrentClickTile(tile);
  const bool isEmpty = MapDataUtil::HandleTileType(tile) == MapEntityType::Empty;
  if (isEmpty) grid->ResetTileDataRef(tile, 1);
  if (PopUpMenuMgr::Instance()->IsPopUpMenuOpened()) return PopUpMenuMgr::Instance()->HidePopUpMenu();
  if (isEmpty) return ClickEmptyTile(tile);
  const TileDataPtr data = grid->Get(tile);
  if (data->MapEntity && data->MapEntity->LogicComponent) data->MapEntity->LogicComponent->OnClick(data);
}

void MapScenceController::ClickEmptyTile(Vec2 tile) {
  HOTFIX(this, tile);
  auto* menu = PopUpMenuMgr::Instance();
  // A tile that passes this test gets the menu. On others, taps switch a bare selection on and
  // off.
  if (CoordinateTransformationUtil::IsTilePosPlaced(tile))
    menu->OpenPopUpMenu(tile, FloorAreaType::OneGrid, /*isShowSelection=*/true);
  else if (menu->IsSelectionOpened())
    menu->HideSelection();
  else
    menu->ShowSelection(tile, FloorAreaType::OneGrid, /*canClick=*/false);
}

// ---- following a march ----

March* MapScenceController::CurrentCameraLookAtMarch() const {
  HOTFIX(this);
  return followed_.Get();
}

void MapScenceController::SetCurrentCameraLookAtMarch(March* march) {
  HOTFIX(this, march);
  followed_ = march;
  // Comes after the field is set, because FollowTarget reads it. No march, or one without a root,
  // gives the camera nothing to follow.
  GameCameraMgr::Instance()->SetFollowTrans(FollowTarget());
}

std::shared_ptr<MarchRootVO> MapScenceController::FollowedMarchVO() const {
  HOTFIX(this);
  return followed_ && followed_->MarchRoot ? followed_->EntityVO : nullptr;
}

SceneObject* MapScenceController::FollowTarget() const {
  HOTFIX(this);
  // When the troop has no model at the moment, its last transform stands in, so the camera keeps
  // its place.
  if (const auto root = followed_ ? followed_->MarchRoot : nullptr)
    return (root->EntityObj ? root->EntityObj : root->LastTransform).Get();
  return nullptr;
}

void MapScenceController::LookAtMarchRoot(int marchId, Vec2 tile) {
  HOTFIX(this, marchId, tile);
  PopUpMenuMgr::Instance()->HidePopUpMenu();
  const Ref<March> march = MapMarchMgr::Instance()->GetMapMarch(marchId);
  // Trade lines between resource towers cannot be followed; a tap on one only closes the menu.
  if (!march || !march->EntityVO || march->EntityVO->ActionType == MarchActionType::ResTowerTradeLine) return;
  // While a march is followed, a tap on any other one lets go of it and does not switch over; the
  // next tap can choose anew.
  if (followed_) return SetCurrentCameraLookAtMarch(nullptr);
  SetCurrentCameraLookAtMarch(march.Get());
  march->Show();
  // Asked after Show, which may have changed the march's object. The menu needs a troop to stand
  // at and stays closed while the march is in action.
  if (const SceneObject* troop = FollowTarget(); troop && !march->IsAction())
    PopUpMenuMgr::Instance()->OpenMarchPopUpMenu(
        march.Get(), CoordinateTransformationUtil::WorldPointToTiledPosition(troop->Position()));
}

void MapScenceController::QuitLookAtMarchRoot() {
  HOTFIX(this);
  // SameAs tells a field that was never set from one whose march has been destroyed; a plain test
  // would treat both as empty and return here.
  if (followed_.SameAs({})) return;  // a march that has gone meanwhile still has the camera and the menu
  SetCurrentCameraLookAtMarch(nullptr);
  PopUpMenuMgr::Instance()->HidePopUpMenu();
}

}  // namespace KorvGame::Map
