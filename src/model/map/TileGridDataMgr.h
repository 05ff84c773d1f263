#pragma once
// What covers each tile of the kingdom's map, where the player's own castle stands, and what many features ask of a
// tile. A thing that covers n by n tiles has one record in all of them; its origin is their upper corner.

#include <optional>
#include <unordered_map>

#include "core/PlayerStore.h"
#include "model/map/TileData.h"
#include "util/Property.h"

namespace KorvGame::Map {

class TileGridDataMgr : public PlayerStore<TileGridDataMgr> {
 public:
  TileGridDataMgr();

  KORV_STORED(Vec2, SelfCastlePos);     // its origin
  KORV_STORED(int, SelfCastleID);       // the server's number for it
  KORV_STORED(int, SelfCastleCfgID);    // its row
  KORV_STORED(Vec2, CurrentClickTile);  // the last one tapped
  KORV_STORED(Vec2, CurrentCenterPos);  // in the middle of the screen
  KORV_STORED(std::shared_ptr<Coordinate>, CurrentCenterCoordinate);

 public:
  Vec2 CurrentCenterTopPos() const;
  TileDataPtr CurrentClickTileData() const;

  // None for an empty tile and beyond the map; parts of a tile are cut off.
  TileDataPtr Get(int x, int y) const;
  TileDataPtr Get(Vec2 tile) const;
  void Set(int x, int y, TileDataPtr data);
  void Set(Vec2 tile, TileDataPtr data);
  static bool IsTilePosValid(int x, int y);
  static bool IsTilePosValid(Vec2 tile);

  void SetTileData(const TileDataPtr& data, Vec2 originPos, int area);
  void ResetTileData(Vec2 originPos, int area);
  void ResetTileDataRef(Vec2 originPos, int area);  // also tells those who hold the records
  void Clear();                                     // of all things on it; the own castle stays known

  // ---- the own castle ----
  void SetSelfCastle(int id, Vec2 position);
  void SetSelfCastleID();  // its row, until the castle itself has been seen
  bool IsSelfCastleVisiable() const;
  bool IsSelfCastleProtected() const;
  void SetSelfCastleProtectedRemove();
  bool IsTargetSelfCastle(Vec2 tile) const;

  bool IsTilePosPlaced(Vec2 tile) const;  // something may be put there
  bool IsCurrentClickCastleProtected() const;
  bool IsSelfCollectingSuperMine(const TileData& data) const;
  // The map's soft edge: where the camera has to go back to, if it left the map.
  std::optional<Vec3> ClampCameraPos(Vec3 position) const;

 private:
  std::unordered_map<int, TileDataPtr> GridData;  // by x and y; few tiles are covered
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::TileGridDataMgr;
}
