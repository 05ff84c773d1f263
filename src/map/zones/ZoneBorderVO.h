#pragma once
// One territory: the tiles that it has claimed, and which of their edges are its border.

#include <unordered_map>
#include <vector>

#include "fsm/Entity.h"
#include "model/map/TileData.h"
#include "protocol/MapView.pb.h"

namespace KorvGame::Map {

class ZoneBorderVO;

enum class ZoneType { SelfAlliance = 0, EnemyAlliance = 1, ResourceTower = 2 };

// A claimed tile. Its edges are named after the neighbour: Top is x - 1, Bottom x + 1, Left y + 1 and Right y - 1.
struct ZoneBorderTileData {
  ZoneBorderTileData(const TileData& claim, Vec2 centerTile);
  void UpdateArea(ZoneBorderVO& vo) const;  // counts its edges
  void UpdateBorder(const ZoneBorderVO& vo);

  Coordinate CoordinatePos;
  Vec3 LocalPos;  // from the territory's middle
  bool Top = false, Bottom = false, Left = false, Right = false;

 private:
  Vec2 _topPos, _bottomPos, _leftPos, _rightPos;  // the edges' middles, in tiles
};

class ZoneBorderVO : public IEntityVO {
 public:
  explicit ZoneBorderVO(const PB::Proto::MapTerritory& territory);  // claims its tiles
  static Vec2 CenterOf(const PB::Proto::MapTerritory& territory);

  int UnionID = 0;
  ZoneType Type = ZoneType::ResourceTower;
  int Level = 0, CreateTime = 0;
  Vec2 Position;   // in the scene
  Vec2 CenterPos;  // a tile
  PB::Proto::Position LeftTopPos, RightBottomPos;
  std::vector<ZoneBorderTileData> BorderList;

  void UpdateType();
  void UpdateVO();  // claims anew whatever is free
  void Clear();     // gives its claims up

  // An edge that was counted once is a border; one between two of its own tiles is counted twice.
  void AddArea(Vec2 point);
  bool Contains(Vec2 point) const;

 private:
  void InitTileInfo();
  void CalculateTile(const TileData& claim);

  std::unordered_map<int, bool> AreaDict;
};

}  // namespace KorvGame::Map
