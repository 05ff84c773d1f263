/*
 * Keeps nine blocks of tiled ground under the camera. Created builds their meshes once and jumps
 * to the player's own castle. After that LateUpdated looks up the tile at the screen's centre, and
 * when it has left CurrentBlock, MoveTo shifts the same meshes and gives them new pictures. Jumps
 * go through MoveTo as well and then move the camera.
 */
#include "map/ground/MeshMapComponent.h"

#include "camera/GameCameraMgr.h"
#include "core/GlobalEventMgr.h"
#include "engine/Canvas.h"
#include "map/MapProxy.h"
#include "map/MapViewMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapScenceDataCenter.h"
#include "model/map/TileGridDataMgr.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_COMPONENT(MeshMapComponent)

void MeshMapComponent::Settings(Fields& fields) {
  fields("map", textPath_)("textures", texturePaths_)("shaders", DefaultMaterial);
}

void MeshMapComponent::Created() {
  HOTFIX(this);
  if (!textPath_.empty()) MapTextAsset = ResourceMgr::Instance()->Load<TextAsset>(textPath_);
  for (const std::string& path : texturePaths_) MapTexture.push_back(Texture::Named(path));
  InitializeMapComponent();
  GlobalEventMgr::Instance()->AddListener(MapNotifyPublic::GlobalTransmitCoordinate,
                                          {this, &MeshMapComponent::OnTransmitCoordinate});
}

void MeshMapComponent::LateUpdated() {
  HOTFIX(this);
  UpdateMapMesh();
}

void MeshMapComponent::Destroyed() {
  HOTFIX(this);
  // Must name the same object and method as in Created, so that no jump is sent to a component
  // that is gone.
  GlobalEventMgr::Instance()->RemoveListener(MapNotifyPublic::GlobalTransmitCoordinate,
                                             {this, &MeshMapComponent::OnTransmitCoordinate});
}

void MeshMapComponent::InitializeMapComponent() {
  HOTFIX(this);
  MainMap = MapScenceDataCenter::Instance()->MainMap;
  if (!MainMap) return Debuger::LogError("The map data is missing");
  MainMap->Init(MapTexture, DefaultMaterial, Object());
  LieUnderTheTiles();
  CurrentBlock.emplace(0, MeshBlock::PerBlockUnit, 0, MeshBlock::PerBlockUnit);
  // The only place where meshes are built; later moves reuse their corners, so each later window
  // must be as large as this one.
  MapMeshUtilExtensions::CreateLayerMesh(*MainMap, CurrentBlock->GetNineGridBlock());
  MainMapMesh.clear();
  // Keeps the order of creation, by which ChangeMapObjMeshUVSync knows the layer and tileset of a
  // mesh.
  for (const Ref<SceneObject>& layer : MainMap->LayerObjects)
    if (layer) MainMapMesh.push_back(layer->Get<SceneMesh>());
  const Vec2 castle = TileGridDataMgr::Instance()->SelfCastlePos();
  TransmitCoordinate(int(castle.x), int(castle.y));
}

// Its meshes count in tile widths, from the left of the upper corner.
void MeshMapComponent::LieUnderTheTiles() {
  HOTFIX(this);
  constexpr float kWidth = 2 * CONTransUtil::TileWorldWidth;
  // From the lower left corner to the middle of a tile that is 1 wide and half as high.
  const Vec2 firstMiddle = Vec2(MapMeshUtilExtensions::GetTileWorldPosition(*MainMap, 0, 0)) + Vec2{0.5f, 0.25f};
  Object()->SetLocalScale({kWidth, kWidth, 1});
  // The scale also stretches the way from the object's origin to that middle, hence the factor.
  // With a kWidth of 2 and a middle at (50, -0.25), the object goes 100 to the left and 0.5 up,
  // and tile (0, 0) meets its place in the world.
  Object()->SetPosition(CoordinateTransformationUtil::TiledCenterPositionToWorldPoint({}) - firstMiddle * kWidth);
}

void MeshMapComponent::InitializeMapWithSelfCastleCoordinate(int x, int y) {
  HOTFIX(this, x, y);
  // Reads the map from the text only if there is none yet; without the text MainMap stays null.
  if (!MainMap && MapTextAsset)
    MainMap = std::make_shared<TmxMap>(MapTextAsset->text, MapTexture, DefaultMaterial, Object());
  CurrentBlock = MeshBlock::InWhichNearestMeshBlock(float(x), float(y));
  TransmitMainCameraPos(x, y);
}

// ---- following the camera ----

void MeshMapComponent::UpdateMapMesh() {
  HOTFIX(this);
  const Vec2 center = CoordinateTransformationUtil::ScreenCenterToTilePos();
  TileGridDataMgr::Instance()->SetCurrentCenterPos(center);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::UpdateCoordinateLabel, PlaceOnMap(center));
  // The coordinate bar hears of the centre on each call, but the ground stays put until the centre
  // leaves the block.
  if (!CurrentBlock || CurrentBlock->IsGridPointInBlock(center)) return;
  const MeshBlock neighbour = CurrentBlock->InWhichNineGridBlock(center);
  // A step into an adjoining block is answered from the current one. After a longer way the
  // neighbour doesn't contain the centre, and the block is looked up by position.
  MoveTo(neighbour.IsGridPointInBlock(center) ? neighbour : MeshBlock::InWhichNearestMeshBlock(center.x, center.y));
}

void MeshMapComponent::MoveTo(const MeshBlock& block) {
  HOTFIX(this, block);
  const auto middleOf = [](const MeshBlock& b) {
    return CoordinateTransformationUtil::TiledCenterPositionToWorldPoint(b.GetNineGridBlock().GetBlockCenter());
  };
  // Has to be taken before CurrentBlock is replaced; afterwards both middles would be the same and
  // the meshes would stay where they are.
  const Vec2 offset = middleOf(block) - middleOf(*CurrentBlock);
  CurrentBlock = block.Clone();
  if (MainMap) MapMeshUtilExtensions::ChangeMapObjMeshUV3(*MainMap, MainMapMesh, offset, block.GetNineGridBlock());
}

// ---- jumps ----

void MeshMapComponent::OnTransmitCoordinate(int x, int y, const Action& callback) {
  HOTFIX(this, x, y, callback);
  TransmitCoordinate(x, y, callback);
}

void MeshMapComponent::TransmitCoordinate(int x, int y, const Action& callback) {
  HOTFIX(this, x, y, callback);
  const Vec2 tile{float(x), float(y)};
  if (MapViewMgr::Instance()->IsOutLastPoint(CoordinateTransformationUtil::TiledCenterPositionToWorldPoint(tile)))
    MapProxy::Instance()->SendUpdateViewReq(tile);
  // Runs before ground and camera move, so the callback can't count on the new place being shown.
  callback();
  TransmitCoordinate(x, y);
}

void MeshMapComponent::TransmitCoordinate(int x, int y) {
  HOTFIX(this, x, y);
  // CurrentBlock is empty if no map was found at the start; then only the camera jumps. A jump
  // within the block shifts the meshes by zero and writes their pictures again.
  if (CurrentBlock) MoveTo(MeshBlock::InWhichNearestMeshBlock(float(x), float(y)));
  TransmitMainCameraPos(x, y);
}

void MeshMapComponent::TransmitMainCameraPos(int x, int y) {
  HOTFIX(this, x, y);
  GameCameraMgr::Instance()->JumpToPosition(
      CoordinateTransformationUtil::TiledCenterPositionToWorldPoint({float(x), float(y)}));
}

}  // namespace KorvGame
