/*
 * Works out which tiles a territory holds and where its outline runs. The constructor walks the
 * rectangle between the two corners, claims each free tile in MapZoneMgr and counts the four edges
 * of each. Only when all are counted can a tile tell its border edges from inner ones. The claims
 * are shared by all territories through MapZoneMgr, so whoever comes first keeps a tile until
 * Clear gives it back.
 */
#include "map/zones/ZoneBorderVO.h"

#include "map/MapZoneMgr.h"
#include "state/UserDataMgr.h"
#include "util/Debuger.h"

namespace KorvGame::Map {
namespace {

// Far more than any territory has. To claim a great part of the kingdom would take seconds, at every move of the view.
constexpr int kMostTiles = 100 * 100;

// Edge middles lie on half tiles, so doubling makes them whole, and adding 1 lifts the -0.5 at the
// map's rim to 0. The top edge of tile (3, 4) is (2.5, 4) and gives 6 and 9. The x part reaches at
// most 2 * Width, less than the row length, so no two edges share a key.
int KeyOfEdge(Vec2 middle) {
  return int(middle.x * 2 + 1) + (2 * CONTransUtil::Width + 2) * int(middle.y * 2 + 1);
}

// The first and the last tile between two corners, of those on the map.
std::pair<int, int> SpanOnMap(int64_t first, int64_t beyond, int side) {
  // The second corner is left out: 2 and 6 give the tiles 2 to 5. A span wholly off the map comes
  // out with its last before its first, such as 0 and -1, and so is empty.
  return {int(std::clamp<int64_t>(std::min(first, beyond - 1), 0, side)),
          int(std::clamp<int64_t>(std::max(first, beyond - 1), -1, side - 1))};
}

}  // namespace

ZoneBorderTileData::ZoneBorderTileData(const TileData& claim, Vec2 centerTile) : CoordinatePos(*claim.CoordinateKXY) {
  using CoordinateTransformationUtil::TiledPositionToWorldPoint;
  const Vec2 tile{float(CoordinatePos.X), float(CoordinatePos.Y)};
  LocalPos = TiledPositionToWorldPoint(tile) - TiledPositionToWorldPoint(centerTile);
  _topPos = tile - Vec2{0.5f, 0}, _bottomPos = tile + Vec2{0.5f, 0};
  _leftPos = tile + Vec2{0, 0.5f}, _rightPos = tile - Vec2{0, 0.5f};
  HOTFIX_CONSTRUCTED(this, claim, centerTile);
}

void ZoneBorderTileData::UpdateArea(ZoneBorderVO& vo) const {
  HOTFIX(this, vo);
  for (Vec2 edge : {_topPos, _bottomPos, _leftPos, _rightPos}) vo.AddArea(edge);
}

void ZoneBorderTileData::UpdateBorder(const ZoneBorderVO& vo) {
  HOTFIX(this, vo);
  Top = vo.Contains(_topPos), Bottom = vo.Contains(_bottomPos);
  Left = vo.Contains(_leftPos), Right = vo.Contains(_rightPos);
}

// ---- the territory ----

ZoneBorderVO::ZoneBorderVO(const PB::Proto::MapTerritory& territory)
    : UnionID(territory.union_id()),
      Level(territory.level()),
      CreateTime(territory.create_time()),
      CenterPos(CenterOf(territory)),
      LeftTopPos(territory.ltpos()),
      RightBottomPos(territory.rbpos()) {
  SetServerID(territory.id());
  UpdateType();
  Position = CoordinateTransformationUtil::TileButtomPostionToWorldPoint(CenterPos - Vec2{0.5f, 0.5f});
  InitTileInfo();
  HOTFIX_CONSTRUCTED(this, territory);
}

Vec2 ZoneBorderVO::CenterOf(const PB::Proto::MapTerritory& territory) {
  HOTFIX(territory);
  // Whole-number division keeps the middle on a tile: 2 and 5 give 3.
  const auto middle = [](int64_t a, int64_t b) { return float((a + b) / 2); };
  return {middle(territory.ltpos().x(), territory.rbpos().x()), middle(territory.ltpos().y(), territory.rbpos().y())};
}

void ZoneBorderVO::UpdateType() {
  HOTFIX(this);
  const bool isOwn = UnionID == UserDataMgr::Instance()->UnionID();
  // No alliance is tested first, so a tower is not taken for the player's own if his alliance id
  // is 0 too.
  Type = !UnionID ? ZoneType::ResourceTower : isOwn ? ZoneType::SelfAlliance : ZoneType::EnemyAlliance;
}

void ZoneBorderVO::InitTileInfo() {
  HOTFIX(this);
  auto* zones = MapZoneMgr::Instance();
  const auto [firstX, lastX] = SpanOnMap(LeftTopPos.x(), RightBottomPos.x(), CONTransUtil::Width);
  const auto [firstY, lastY] = SpanOnMap(LeftTopPos.y(), RightBottomPos.y(), CONTransUtil::Height);
  // Tested before the first claim, so a territory that is refused holds no tile.
  if ((lastX - firstX + 1) * (lastY - firstY + 1) > kMostTiles)
    return Debuger::LogError("The territory {0} is too large to be true", ServerID());
  for (int x = firstX; x <= lastX; ++x)
    for (int y = firstY; y <= lastY; ++y) {
      // A tile held by another territory is left out. The edge towards it is then counted once and
      // becomes border.
      if (zones->Get(x, y)) continue;
      const auto claim = std::make_shared<TileData>(ServerID(), std::make_shared<Coordinate>(x, y));
      claim->UnionID = UnionID;
      zones->Set(x, y, claim);
      CalculateTile(*claim);
    }
  // A separate pass, because an edge looks like border until the neighbour on its other side is
  // counted.
  for (ZoneBorderTileData& tile : BorderList) tile.UpdateBorder(*this);
}

void ZoneBorderVO::CalculateTile(const TileData& claim) {
  HOTFIX(this, claim);
  BorderList.emplace_back(claim, CenterPos).UpdateArea(*this);
}

void ZoneBorderVO::AddArea(Vec2 point) {
  HOTFIX(this, point);
  // The first count inserts the edge and makes it true, the second finds it there and makes it
  // false.
  const auto [edge, isNew] = AreaDict.try_emplace(KeyOfEdge(point));
  edge->second = isNew;
}

bool ZoneBorderVO::Contains(Vec2 point) const {
  HOTFIX(this, point);
  const auto edge = AreaDict.find(KeyOfEdge(point));
  return edge != AreaDict.end() && edge->second;
}

void ZoneBorderVO::UpdateVO() {
  HOTFIX(this);
  // Without this the territory would find its own old claims in the way and skip those tiles.
  Clear();
  InitTileInfo();
}

void ZoneBorderVO::Clear() {
  HOTFIX(this);
  // The list is the only record of which tiles are its own, so they are freed before it is
  // emptied.
  for (const ZoneBorderTileData& tile : BorderList)
    MapZoneMgr::Instance()->Set(tile.CoordinatePos.X, tile.CoordinatePos.Y, nullptr);
  BorderList.clear();
  AreaDict.clear();
}

}  // namespace KorvGame::Map
