#pragma once
// Tiles of the kingdom's map, and where they are in the scene, on the screen and on the interface. The map lies on its
// corner: x runs to the lower right, y to the lower left, and a whole position is the middle of its tile.

#include <memory>
#include <string>

#include "engine/Math.h"
#include "login/GameServerMgr.h"
#include "util/Hotfix.h"

namespace KorvGame {

struct CONTransUtil {
  static constexpr int TileHeight = 64, TileWidth = 128;  // pixels
  static constexpr int HalfTileHeight = TileHeight / 2, HalfTileWidth = TileWidth / 2;
  static constexpr float TileWorldHeight = 0.32f, TileWorldWidth = 0.64f;  // half a tile, in world units
  static constexpr int Width = 1200, Height = 1200;                        // tiles

  static Vec3 MapToWorldPosition(Vec2 tile);
  static Vec3 MapToWorldTopPosition2(Vec2 tile);  // the tile's lower corner, despite the name
  static Vec3 MapToWorldTopPosition3(Vec2 tile);  // and its upper one
  static Vec2 WorldToMapPosition(Vec2 point);     // whole numbers
  // Lifts a picture that covers several tiles, so that its lower end stands on the first of them.
  static Vec2 FixPaintWorldPosition(Vec2 point, int countX, int countY);
};

namespace PB::Proto {
class Position;
}
PB::Proto::Position PositionOfTile(Vec2 tile);  // as messages name it

struct TerritoryVO;

// Where the map shall go, and what shall happen there.
struct CurrentCoordinateVO {
  int X = 0, Y = 0;
  std::string Kingdom = GameServerMgr::GetMyKingdomID();
  bool IsSimulateClickTile = false;
  bool IsInvitedMoveCity = false;          // the leader of the alliance has asked for it
  std::shared_ptr<TerritoryVO> Territory;  // an alliance building
  bool IsPlaceEntity = false;              // which is to be placed there
  int QueueType = -1;                      // what the march was sent to that asked, when one did
};
using CurrentCoordinateVOPtr = std::shared_ptr<CurrentCoordinateVO>;
// isTapped marks the jumps of links, lists and bookmarks; no ring opens there by itself.
inline CurrentCoordinateVOPtr PlaceOnMap(int x, int y, bool isTapped = false) {
  return std::make_shared<CurrentCoordinateVO>(CurrentCoordinateVO{.X = x, .Y = y, .IsSimulateClickTile = isTapped});
}
inline CurrentCoordinateVOPtr PlaceOnMap(Vec2 tile, bool isTapped = false) {
  return PlaceOnMap(int(tile.x), int(tile.y), isTapped);
}

namespace Map {

// A tile of the player's own kingdom.
struct Coordinate {
  int X = -1, Y = -1;  // no tile
  static const Coordinate Zero;

  Coordinate() = default;
  Coordinate(int x, int y) : X(x), Y(y) { HOTFIX_CONSTRUCTED(this, x, y); }
  std::string Kingdom() const;
  std::string ToString() const;
  bool operator==(const Coordinate&) const = default;
};

namespace CoordinateTransformationUtil {

Vec2 TiledPositionToWorldPoint(Vec2 tile);
Vec2 TiledCenterPositionToWorldPoint(Vec2 tile);  // the same, where the middle is meant
Vec2 TileButtomPostionToWorldPoint(Vec2 tile);    // where things of two by two tiles stand
Vec2 BorderPositionToWorldPoint(Vec2 tile);
Vec2 WorldPointToTiledPosition(Vec2 point);
Vec2 WorldPointToTileIndex(Vec3 point);

Vec2 MainScreenPosToTilePos(Vec2 pixels);  // perhaps beyond the map
Vec2 ScreenCenterToTilePos();
Vec3 TilePosToViewPortPos(Vec2 tile);  // 0 to 1 on the screen
Vec3 WorldPosToUIPos(Vec3 point);
Vec3 TilePosToUIPos(Vec2 tile);

int GetTileGid(Vec2 tile);        // the decoration on it; 0: bare ground
bool IsTilePosPlaced(Vec2 tile);  // the ground there can be tapped and built on

}  // namespace CoordinateTransformationUtil
}  // namespace Map

namespace CoordinateTransformationUtil = Map::CoordinateTransformationUtil;
using Map::Coordinate;

}  // namespace KorvGame
