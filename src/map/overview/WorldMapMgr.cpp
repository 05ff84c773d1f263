/*
 * Shows one kingdom as a small diamond in place of the real map, and turns a tap on it into a tile
 * to travel to. WorldMapDataCenter loads the model, owns the copy in EntityObj and keeps viewTile,
 * the tile to come back to. WorldMapMgr sits on that copy, places markers, reads taps and ends in
 * OnCloseMap, which has the copy destroyed and, unless the map of all kingdoms takes over,
 * restores the real map. Tiles and points are converted both ways along the two northern edges, so
 * the two conversions must change together.
 */
#include "map/overview/WorldMapMgr.h"

#include <numbers>

#include "assets/ResourceMgr.h"
#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "config/WorldTables.h"
#include "core/NotifyPublic.h"
#include "map/MapScenceController.h"
#include "map/WorldMapDataCenter.h"
#include "map/overview/GlobalWorldMapMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapRoot.h"
#include "model/map/TileGridDataMgr.h"
#include "model/map/WorldMapProxy.h"
#include "scenes/FromAbove.h"
#include "util/ComUtil.h"

namespace KorvGame {
namespace {

constexpr const char* kWorldMapPath = "Prefabs/Scene/WorldMap/WorldMap";
constexpr float kWorldMapDepth = -39;
// The edges as vectors from the north corner: (10.24, -5.91) to the east and (-10.24, -5.91) to
// the west. Tile x runs along the first, tile y along the second.
const Vec2 kEastEdge = WorldMapMgr::worldE - WorldMapMgr::worldN, kWestEdge = WorldMapMgr::worldW - WorldMapMgr::worldN;

Vec2 TileOfMarker(const auto& position) {
  return {float(position.x()), float(position.y())};
}

}  // namespace

// ---- opening and closing ----

KORV_FILLS(WorldMapDataCenter, CloseAllMaps)

bool WorldMapDataCenter::IsWorldState() const {
  HOTFIX(this);
  return bool(EntityObj);
}

bool WorldMapDataCenter::IsAnyMapOpen() const {
  HOTFIX(this);
  return IsWorldState() || GlobalWorldMapMgr::IsGlobalWorldState();
}

void WorldMapDataCenter::ShowMiniWorldMap() {
  HOTFIX(this);
  // EntityObj is set when the load completes, so this test covers a standing map; a load still
  // under way is left to the ticket.
  if (IsWorldState()) return;
  ResourceMgr::Instance()->LoadAsync(kWorldMapPath,
                                     {loading_.Renew(), [this](AssetResource& asset) { Loaded(asset); }});
}

void WorldMapDataCenter::Loaded(AssetResource& asset) {
  HOTFIX(this, asset);
  const SceneObject* model = asset.resObj.As<SceneObject>();
  if (!model) return Debuger::LogError("Entity ResLoad Error Path=>{0}", kWorldMapPath);
  if (!MapRoot::WorldMap || !GameCamera::SceneCamera) return;
  MapScenceController::Instance()->QuitLookAtMarchRoot();
  if (MapScenceController::Instance()->CanUpdateTerrian())  // else he comes back from all kingdoms
    viewTile = TileGridDataMgr::Instance()->CurrentCenterPos();
  // The root goes to the origin so that the camera, set to x 0 and y 0 below, looks at its middle.
  // Markers are placed at the same depth.
  MapRoot::WorldMap->SetPosition({0, 0, kWorldMapDepth});
  EntityObj = model->Copy();
  ComUtil::AttachIdentity(MapRoot::WorldMap.Get(), EntityObj.Get());
  SceneObject* camera = GameCamera::SceneCamera->Object();
  camera->SetLocalPosition({0, 0, camera->LocalPosition().z});
  EntityObj->GetOrAdd<WorldMapMgr>()->UpdateCameraPos(camera->LocalPosition());
  // Sent last, when the copy stands, its markers are placed and its tap handler is connected.
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_WORLD_MAP_WINDOW);
  AppFacade::Instance()->SendNotification(NotifyPublic::GOTO_WORLD_MAP);
}

void WorldMapDataCenter::SetShowResource(bool isShow) {
  HOTFIX(this, isShow);
  if (SceneObject* belts = EntityObj ? EntityObj->Find("Resource") : nullptr) belts->SetActive(isShow);
}

void WorldMapDataCenter::SetShowAllies(bool active) {
  HOTFIX(this, active);
  if (SceneObject* allies = EntityObj ? EntityObj->Find("Icon/Allies") : nullptr) allies->SetActive(active);
}

void WorldMapDataCenter::Destroy() {
  HOTFIX(this);
  // Also stops a map that is still loading. EntityObj is emptied before the object is destroyed,
  // so IsWorldState is already false and a repeated call does nothing.
  loading_.Cancel();
  if (const Ref<SceneObject> shown = std::exchange(EntityObj, nullptr)) shown->Destroy();
}

void WorldMapDataCenter::CloseAllMaps() {
  HOTFIX(this);
  GlobalWorldMapMgr::opening.Cancel();
  // Read before closing, which clears what it tests. If nothing was open, pending loads are still
  // cancelled, but the camera and the real map are left alone.
  const bool wasOpen = IsAnyMapOpen();
  // With isGlobalWorldMap set, OnCloseMap returns before it sends a coordinate. The return to
  // viewTile is done below instead.
  if (IsWorldState() && WorldMapMgr::Instance) WorldMapMgr::Instance->OnCloseMap(false, /*isGlobalWorldMap=*/true);
  if (GlobalWorldMapMgr::IsGlobalWorldState()) GlobalWorldMapMgr::Instance->OnClose(/*isMap=*/true);
  Destroy();
  if (!wasOpen) return;
  GameCameraMgr::Instance()->JumpToPosition(CoordinateTransformationUtil::TiledCenterPositionToWorldPoint(viewTile));
  TileGridDataMgr::Instance()->SetCurrentCenterPos(viewTile);
  MapScenceController::Instance()->SetCanUpdateTerrian(true);
  if (MapRoot::Map) MapRoot::Map->SetActive(true);
}

// ---- the map itself ----

KORV_COMPONENT(WorldMapMgr)

void WorldMapMgr::Created() {
  HOTFIX(this);
  Instance = this;
  heard_.Add(MapNotifyPublic::WorldMapUpdatePos, {this, &WorldMapMgr::UpdatePositionData});
  const auto* boundary = Object()->Get<BoxShape>();
  if (!boundary) return Debuger::LogError("boxCollider is null");
  WorldMapBoundarySize = boundary->size;
}

void WorldMapMgr::Started() {
  HOTFIX(this);
  // Belt 1 takes its words from "ResourceBelt01" and belongs to "Resource/Text1/Text"; a belt
  // without a node is skipped.
  for (int belt = 1; belt <= 6; ++belt)
    if (SceneObject* node = Object()->Find(Format("Resource/Text{0}/Text", belt)))
      node->Get<SceneText>()->SetText(UIUtil::XLAT(Format("ResourceBelt0{0}", belt)));
}

void WorldMapMgr::Destroyed() {
  HOTFIX(this);
  heard_.Clear();
}

Vec2 WorldMapMgr::LogicToUiLocalPos(int x, int y) const {
  HOTFIX(this, x, y);
  const Vec3 root = Object()->Position();
  // Walks from the north corner along both edges by the tile's share of each. With the root at the
  // origin, tile (600, 600) of 1200 gives half of both edges, (0, -5.91), and adding worldN lands
  // on (0, 0), the middle.
  return kEastEdge * (float(x) / CONTransUtil::Width) + kWestEdge * (float(y) / CONTransUtil::Height) + worldN +
         Vec2{root.x, root.y};
}

// How much of each northern edge makes up the vector.
float WorldMapMgr::GetXRate(Vec2 v) {
  HOTFIX(v);
  // Solves v = x * kEastEdge + y * kWestEdge for x by Cramer's rule. For v = (0, -5.91) it is
  // -60.52 / -121.04, which is 0.5.
  return (v.x * kWestEdge.y - v.y * kWestEdge.x) / (kWestEdge.y * kEastEdge.x - kWestEdge.x * kEastEdge.y);
}
float WorldMapMgr::GetYRate(Vec2 v) {
  HOTFIX(v);
  // The same with the edges exchanged, so a vector along the east edge gives 0.
  return (v.x * kEastEdge.y - v.y * kEastEdge.x) / (kEastEdge.y * kWestEdge.x - kEastEdge.x * kWestEdge.y);
}

WorldMapMgr::PosField WorldMapMgr::UiPosToLogic(Vec2 point) const {
  HOTFIX(this, point);
  constexpr float kWedge = std::numbers::pi_v<float> / 3;  // to each side of straight down
  constexpr float kHair = 0.001f;                          // or a tile's own point would round to its neighbour
  const Vec3 root = Object()->Position();
  const Vec2 v = point - worldN - Vec2{root.x, root.y};
  // The corner needs its own test: there -v.y is minus zero, and atan2(0, -0) is pi, not 0. This
  // wedge bounds the northern side alone, so points past the southern edges still get numbers,
  // which the caller has to check.
  const bool isInside = v.Length() == 0 || std::atan2(std::abs(v.x), -v.y) < kWedge;
  PosField tile;
  // A rate that comes out as 599.9999 tiles becomes 600 with the hair added; floor alone would
  // give 599.
  tile.set_x(isInside ? int(std::floor(GetXRate(v) * CONTransUtil::Width + kHair)) : -1);
  tile.set_y(isInside ? int(std::floor(GetYRate(v) * CONTransUtil::Height + kHair)) : -1);
  return tile;
}

Vec2 WorldMapMgr::GetWorldPosition() const {
  HOTFIX(this);
  const Vec3 point = GameCameraMgr::Instance()->ScreenPosToWorldPos({touch_.x, touch_.y, 0});
  return {point.x, point.y};
}

WorldMapMgr::PosField WorldMapMgr::GetLogicPos() const {
  HOTFIX(this);
  return UiPosToLogic(GetWorldPosition());
}

bool WorldMapMgr::GetResTowerPos(int id, PosField& pos) {
  HOTFIX(id, pos);
  const auto row = TableDataMgr::GetTable<KingdomBuildTable>()->GetData(id);
  // pos is overwritten in either case, with a default tile if the row is missing, so callers must
  // go by the result. Being static, it also serves the map of all kingdoms after this one has
  // closed.
  pos = row ? row->coordinate() : PosField();
  return bool(row);
}

SceneObject* WorldMapMgr::AddMarker(const char* kind, const char* parent, Vec2 tile) {
  HOTFIX(this, kind, parent, tile);
  const SceneObject* pattern = Object()->Find(Format("Icon/{0}", kind));
  if (!pattern) return nullptr;
  SceneObject* marker = pattern->Copy();
  ComUtil::AttachIdentity(Object()->Find(parent), marker);
  marker->SetActive(true);
  const Vec2 point = LogicToUiLocalPos(int(tile.x), int(tile.y));
  // LogicToUiLocalPos already includes the root's position, so this sets the world position, after
  // the marker has its parent.
  marker->SetPosition({point.x, point.y, kWorldMapDepth});
  worldMapIconDic.emplace_back(marker, tile);
  return marker;
}

void WorldMapMgr::UpdateCameraPos(Vec3 position) {
  HOTFIX(this, position);
  if (MapRoot::Map) MapRoot::Map->SetActive(false);
  auto* camera = GameCameraMgr::Instance();
  // A second call would connect the tap handler again and add the markers twice.
  heard_.Add(camera->OnClickEvent, {this, &WorldMapMgr::OnClickEvent});
  chosenTile_ = WorldMapDataCenter::Instance()->viewTile;
  camera->OpenWorldMapWindow(position, WorldMapBoundarySize);
  const SceneObject* here = AddMarker("CurPos", "Icon", chosenTile_);
  AddMarker("MyCastle", "Icon", TileGridDataMgr::Instance()->SelfCastlePos());
  if (here) camera->JumpToPosition(here->Position());
}

void WorldMapMgr::UpdatePositionData(const std::vector<Position>& members, const Position& leader,
                                     const Position& castle) {
  HOTFIX(this, members, leader, castle);
  const auto add = [this](const char* kind, const Position& tile) {
    return AddMarker(kind, "Icon/Allies", TileOfMarker(tile));
  };
  if (!add("UnionLeader", leader)) return;
  // A castle with -1 in either coordinate is passed over and the members still follow. A missing
  // pattern ends the work instead.
  if (castle.x() != -1 && castle.y() != -1 && !add("UnionCastle", castle)) return;
  for (auto& member : members)
    if (!add("UnionMember", member)) return;
}

void WorldMapMgr::OnClickEvent(Vec2 screenPos, SceneObject* node) {
  HOTFIX(this, screenPos, node);
  static const std::map<std::string, int> kTowers = {{"Throne", kThrone},
                                                     {"ResTowerNorth", kNorthTower},
                                                     {"ResTowerWest", kWestTower},
                                                     {"ResTowerEast", kEastTower},
                                                     {"ResTowerSouth", kSouthTower}};
  if (!node) return;
  touch_ = screenPos;
  PosField tower;
  if (node->Tag() == "WorldMapIcon") {
    // A marker gives the exact tile it was placed for, wherever on its icon the tap fell.
    for (auto& [marker, tile] : worldMapIconDic)
      if (marker == node) chosenTile_ = tile;
  } else {
    const auto named = node->Tag() == "WorldMapResTower" ? kTowers.find(node->Name()) : kTowers.end();
    // A named tower leads to its coordinate from the table. If its row is missing, the tapped
    // point decides, as for any other spot.
    const bool isTower = named != kTowers.end() && GetResTowerPos(named->second, tower);
    chosenTile_ = TileOfMarker(isTower ? tower : GetLogicPos());
  }
  // A tile that is refused leaves the map open for another tap.
  if (TileGridDataMgr::IsTilePosValid(chosenTile_)) OnCloseMap(false, false);
}

void WorldMapMgr::OnTowerQuickEntry(int x, int y) {
  HOTFIX(this, x, y);
  // The caller must pass a valid tile, as it is not tested on this way.
  chosenTile_ = {float(x), float(y)};
  OnCloseMap(false, false);
}

void WorldMapMgr::OnCloseMap(bool isReturnButton, bool isGlobalWorldMap) {
  HOTFIX(this, isReturnButton, isGlobalWorldMap);
  heard_.Clear();
  worldMapIconDic.clear();
  Instance = nullptr;
  // Keeps the map of all kingdoms from opening after this one has been left.
  GlobalWorldMapMgr::opening.Cancel();
  WorldMapDataCenter::Instance()->Destroy();
  GameCameraMgr::Instance()->CloseWorldMapWindow();
  if (isGlobalWorldMap) return;
  // The return button goes back to where the view was before opening; a tap or quick entry goes to
  // the chosen tile. The real map is switched on before the coordinate is sent to it.
  const Vec2 tile = isReturnButton ? WorldMapDataCenter::Instance()->viewTile : chosenTile_;
  MapScenceController::Instance()->SetCanUpdateTerrian(true);
  if (MapRoot::Map) MapRoot::Map->SetActive(true);
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate, PlaceOnMap(tile));
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_MAIN_WIN);
}

}  // namespace KorvGame
