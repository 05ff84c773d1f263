/*
 * Converts between tiles, world points, viewport fractions and interface points, and looks up the
 * ground of a tile. MapToWorldPosition and WorldToMapPosition hold the arithmetic and undo each
 * other for whole tiles, so a change to one must be matched in the other. The tile conversions
 * further down go through this pair and add the camera where the screen is involved.
 */
#include "model/map/Coordinate.h"

#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "model/map/MapTileDataJsonLoader.h"
#include "model/map/TileGridDataMgr.h"
#include "protocol/MapRecords.pb.h"
#include "util/Format.h"

namespace KorvGame {

PB::Proto::Position PositionOfTile(Vec2 tile) {
  HOTFIX(tile);
  PB::Proto::Position position;
  position.set_x(int(tile.x));
  position.set_y(int(tile.y));
  return position;
}

Vec3 CONTransUtil::MapToWorldPosition(Vec2 tile) {
  HOTFIX(tile);
  // Counts from the middle of the map, with y turned upward. Tile (601, 600) gives x = 1 and y =
  // 0, hence the point (0.64, -0.32).
  const float x = tile.x - Width * 0.5f, y = Height * 0.5f - tile.y;
  return {HalfTileWidth * (x + y) * 0.01f, HalfTileHeight * (y - x) * 0.01f};
}
Vec3 CONTransUtil::MapToWorldTopPosition2(Vec2 tile) {
  HOTFIX(tile);
  // Half a tile more on both axes leaves x + y as it was and lowers y - x by 1, so the point moves
  // 0.32 straight down.
  return MapToWorldPosition(tile + Vec2{0.5f, 0.5f});
}
Vec3 CONTransUtil::MapToWorldTopPosition3(Vec2 tile) {
  HOTFIX(tile);
  return MapToWorldPosition(tile - Vec2{0.5f, 0.5f});
}

Vec2 CONTransUtil::WorldToMapPosition(Vec2 point) {
  HOTFIX(point);
  // Here across is x + y and up is y - x of MapToWorldPosition. The point (0.64, -0.32) gives 1
  // and -1, which lead back to tile (601, 600).
  const double across = double(point.x * 100) / HalfTileWidth, up = double(point.y * 100) / HalfTileHeight;
  const auto whole = [](double middle) { return std::nearbyint(float(middle)); };  // halves go to the even tile
  return {Width / 2 - whole(0.5 * (up - across)), Height / 2 - whole(0.5 * (across + up))};
}

Vec2 CONTransUtil::FixPaintWorldPosition(Vec2 point, int countX, int countY) {
  HOTFIX(point, countX, countY);
  // A picture of 2 by 3 tiles rises by (3 - 1) * 0.32 = 0.64.
  return {point.x, point.y + float(std::max(countX, countY) - 1) * TileWorldHeight};
}

namespace Map {

const Coordinate Coordinate::Zero{0, 0};

std::string Coordinate::Kingdom() const {
  HOTFIX(this);
  return GameServerMgr::GetMyKingdomID();
}
std::string Coordinate::ToString() const {
  HOTFIX(this);
  return Format("K={0},X={1},Y={2}", Kingdom(), X, Y);
}

namespace CoordinateTransformationUtil {

Vec2 TiledPositionToWorldPoint(Vec2 tile) {
  HOTFIX(tile);
  return CONTransUtil::MapToWorldPosition(tile);
}
Vec2 TiledCenterPositionToWorldPoint(Vec2 tile) {
  HOTFIX(tile);
  return CONTransUtil::MapToWorldPosition(tile);
}
Vec2 TileButtomPostionToWorldPoint(Vec2 tile) {
  HOTFIX(tile);
  return CONTransUtil::MapToWorldTopPosition2(tile);
}
Vec2 BorderPositionToWorldPoint(Vec2 tile) {
  HOTFIX(tile);
  return CONTransUtil::MapToWorldTopPosition3(tile);
}
Vec2 WorldPointToTiledPosition(Vec2 point) {
  HOTFIX(point);
  return CONTransUtil::WorldToMapPosition(point);
}
Vec2 WorldPointToTileIndex(Vec3 point) {
  HOTFIX(point);
  return CONTransUtil::WorldToMapPosition(point);
}

Vec2 MainScreenPosToTilePos(Vec2 pixels) {
  HOTFIX(pixels);
  return WorldPointToTileIndex(GameCameraMgr::Instance()->ScreenPosToWorldPos(pixels));
}

Vec2 ScreenCenterToTilePos() {
  HOTFIX();
  if (!GameCamera::SceneCamera) return {};
  const Vec2 tile = WorldPointToTileIndex(GameCamera::SceneCamera->Object()->Position());
  // The camera may look past the edge, so the result is held within 0 to 1199 on both axes.
  return {std::clamp(tile.x, 0.f, CONTransUtil::Width - 1.f), std::clamp(tile.y, 0.f, CONTransUtil::Height - 1.f)};
}

Vec3 TilePosToViewPortPos(Vec2 tile) {
  HOTFIX(tile);
  if (!GameCamera::SceneCamera) return {};
  const Camera& camera = *GameCamera::SceneCamera;
  const Vec3 from = camera.Object()->Position();
  // Size counts as half the view's height, so part is in view heights and its x still has to be
  // divided by the aspect. With size 5 and aspect 2, a tile 5 units to the right lands at 0.5 +
  // 0.5 / 2 = 0.75.
  const Vec2 part = (TiledCenterPositionToWorldPoint(tile) - from) / (2 * camera.Size());
  return {0.5f + part.x / camera.Aspect(), 0.5f + part.y, -from.z};
}

Vec3 WorldPosToUIPos(Vec3 point) {
  HOTFIX(point);
  return GameCameraMgr::Instance()->WorldPosToUIPos(point);
}
Vec3 TilePosToUIPos(Vec2 tile) {
  HOTFIX(tile);
  return WorldPosToUIPos(TiledCenterPositionToWorldPoint(tile));
}

int GetTileGid(Vec2 tile) {
  HOTFIX(tile);
  if (!TileGridDataMgr::IsTilePosValid(tile)) return 0;
  const int value = (*MapTileDataJsonLoader::Instance())[int(tile.x) + CONTransUtil::Height * int(tile.y)];
  // Values from 100 up are lowered by 100: 105 and 5 both give 5, and 100 gives 0.
  return value > 99 ? value - 100 : value;
}

bool IsTilePosPlaced(Vec2 tile) {
  HOTFIX(tile);
  if (!TileGridDataMgr::IsTilePosValid(tile)) return false;
  const auto ground = TableDataMgr::GetTable<WorldIndividaulFuncTable>()->GetData(GetTileGid(tile));
  return ground && ground->canclick() == 1;
}

}  // namespace CoordinateTransformationUtil
}  // namespace Map
}  // namespace KorvGame
