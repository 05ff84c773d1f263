// The map's ground: keeps woods, rocks and meadows around the camera, and takes the camera wherever it is sent.

#include <random>

#include "camera/GameCameraMgr.h"
#include "core/GlobalEventMgr.h"
#include "map/MapProxy.h"
#include "map/MapScenceController.h"
#include "map/MapViewMgr.h"
#include "map/MeshBlock.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapTileDataJsonLoader.h"
#include "model/map/TileGridDataMgr.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

// Runs action(startX, startY, endX, endY) on the strips of one square that another one leaves out.
void ForStripsOutside(const MeshBlock& square, const MeshBlock& other, auto action) {
  const int x0 = int(square.StartPos.x), x1 = int(square.EndPos.x), y0 = int(square.StartPos.y),
            y1 = int(square.EndPos.y);
  const int left = std::clamp(int(other.StartPos.x), x0, x1), right = std::clamp(int(other.EndPos.x), x0, x1);
  const int top = std::clamp(int(other.StartPos.y), y0, y1), bottom = std::clamp(int(other.EndPos.y), y0, y1);
  action(x0, y0, left, y1);
  action(right, y0, x1, y1);
  action(left, y0, right, top);
  action(left, bottom, right, y1);
}

}  // namespace

class MapTerrianComponent : public Component {
 public:
  MeshBlock CurrentBlock{0, MeshBlock::PerBlockUnit, 0, MeshBlock::PerBlockUnit};

  void Created() override;
  void Started() override;
  void Enabled() override;
  void Disabled() override;

  void EnterMap();
  void TransmitCoordinate(int x, int y, const Action& callback);
  void TransmitCoordinate(int x, int y);
  void ChangeTerrian(int x, int y);
  void TransmitMainCameraPos(int x, int y);
  void UpdateMapTerrian();
  void ClearLimit();

 private:
  void OnTransmitCoordinate(int x, int y, const Action& callback);
  void ShowBlock(const MeshBlock& block);
  void PlaceMeadows();

  std::optional<Vec2> _centerPos;  // as last told to the coordinate bar
  MeshBlock window_{0, 0, 0, 0};   // what is decorated
  Ref<MapScenceController> controller_;
};
KORV_COMPONENT(MapTerrianComponent)

void MapTerrianComponent::Created() {
  HOTFIX(this);
  controller_ = MapScenceController::Instance();
  controller_->InitGestureEvent();
  EnterMap();
}

// Also when the small map, which hid the ground, has closed.
void MapTerrianComponent::Enabled() {
  HOTFIX(this);
  _centerPos.reset();  // meanwhile the coordinate bar may have been told a place on the small map
  TimeDataMgr::Instance()->OnUpdateEvent.Add({this, &MapTerrianComponent::UpdateMapTerrian});
  GlobalEventMgr::Instance()->AddListener(MapNotifyPublic::GlobalTransmitCoordinate,
                                          {this, &MapTerrianComponent::OnTransmitCoordinate});
}

void MapTerrianComponent::Started() {
  HOTFIX(this);
  StartRoutine([](Ref<MapTerrianComponent> ground) -> Routine {
    for (; ground; co_await Seconds(10)) ground->ClearLimit();
  }(this));
}

void MapTerrianComponent::Disabled() {
  HOTFIX(this);
  GlobalEventMgr::Instance()->RemoveListener(MapNotifyPublic::GlobalTransmitCoordinate,
                                             {this, &MapTerrianComponent::OnTransmitCoordinate});
  TimeDataMgr::Instance()->OnUpdateEvent.Remove({this, &MapTerrianComponent::UpdateMapTerrian});
}

void MapTerrianComponent::ClearLimit() {
  HOTFIX(this);
  MapTileDataJsonLoader::Instance()->ClearLimit();
}

// ---- jumps ----

void MapTerrianComponent::EnterMap() {
  HOTFIX(this);
  const Vec2 tile = TileGridDataMgr::Instance()->SelfCastlePos();
  controller_->SetLastUpdateViewTile(tile);
  if (MapViewMgr::Instance()->IsOutLastPoint(CoordinateTransformationUtil::TiledCenterPositionToWorldPoint(tile)))
    MapProxy::Instance()->SendUpdateViewReq(tile);
  TransmitCoordinate(int(tile.x), int(tile.y));
}

void MapTerrianComponent::OnTransmitCoordinate(int x, int y, const Action& callback) {
  HOTFIX(this, x, y, callback);
  if (controller_) TransmitCoordinate(x, y, callback);
}

void MapTerrianComponent::TransmitCoordinate(int x, int y, const Action& callback) {
  HOTFIX(this, x, y, callback);
  const Vec2 tile{float(x), float(y)};
  if (MapViewMgr::Instance()->IsOutLastPoint(CoordinateTransformationUtil::TiledCenterPositionToWorldPoint(tile))) {
    AppFacade::Instance()->SendNotification(MapNetNotifyPublic::MsgEventUpdateViewReq, tile);
    controller_->SetLastUpdateViewTile(tile);
  }
  callback();
  TransmitCoordinate(x, y);
}

void MapTerrianComponent::TransmitCoordinate(int x, int y) {
  HOTFIX(this, x, y);
  ChangeTerrian(x, y);
  TransmitMainCameraPos(x, y);
}

void MapTerrianComponent::ChangeTerrian(int x, int y) {
  HOTFIX(this, x, y);
  ShowBlock(MeshBlock::InWhichNearestMeshBlock(float(x), float(y)));
}

void MapTerrianComponent::TransmitMainCameraPos(int x, int y) {
  HOTFIX(this, x, y);
  GameCameraMgr::Instance()->JumpToPosition(
      CoordinateTransformationUtil::TiledCenterPositionToWorldPoint({float(x), float(y)}));
}

// ---- following the camera ----

// The scene stays for a moment under the clouds after it was taken down, and its controller with it.
void MapTerrianComponent::UpdateMapTerrian() {
  HOTFIX(this);
  if (!controller_ || !controller_->CanUpdateTerrian()) return;
  const Vec2 center = CoordinateTransformationUtil::ScreenCenterToTilePos();
  TileGridDataMgr::Instance()->SetCurrentCenterPos(center);
  if (std::exchange(_centerPos, center) != center)
    AppFacade::Instance()->SendNotification(MapNotifyPublic::UpdateCoordinateLabel, PlaceOnMap(center));
  if (!CurrentBlock.IsGridPointInBlock(center)) ChangeTerrian(int(center.x), int(center.y));
}

// Only what leaves the window and what enters it is touched.
void MapTerrianComponent::ShowBlock(const MeshBlock& block) {
  HOTFIX(this, block);
  auto* decoration = MapTileDataJsonLoader::Instance();
  const MeshBlock before = std::exchange(window_, block.GetNineGridBlock());
  CurrentBlock = block;
  ForStripsOutside(before, window_, [&](auto... corners) { decoration->ReleaseTerrianObjs(corners...); });
  ForStripsOutside(window_, before, [&](auto... corners) { decoration->LoadTerrianObjs(corners...); });
  PlaceMeadows();
}

// The template's patches are shared out among the nine blocks; each block has its own places for them.
void MapTerrianComponent::PlaceMeadows() {
  HOTFIX(this);
  constexpr int kSide = MeshBlock::PerBlockUnit, kDepth = 9;
  const SceneObject* meadows = Object()->Find("Meadows");
  if (!meadows) return;
  const int each = meadows->ChildCount() / 9;
  for (int block = 0; block < 9; ++block) {
    const Vec2 corner = CurrentBlock.StartPos + Vec2{float(block % 3 - 1), float(block / 3 - 1)} * kSide;
    std::mt19937 chance(unsigned(int(corner.x) * 4099 + int(corner.y)));
    for (int i = 0; i < each; ++i) {
      const Vec2 tile = corner + Vec2{float(chance() % kSide), float(chance() % kSide)};
      const Vec2 point = CoordinateTransformationUtil::TiledPositionToWorldPoint(tile);
      SceneObject* patch = meadows->Child(i * 9 + block);
      patch->SetPosition({point.x, point.y, kDepth});
      patch->SetActive(TileGridDataMgr::IsTilePosValid(tile));
    }
  }
}

}  // namespace KorvGame
