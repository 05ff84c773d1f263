/*
 * Keeps the map's covered tiles in a sparse table and answers questions about them and the own
 * castle. Writing goes through Set, which drops tiles beyond the map and erases a cell when given
 * no record, so the table holds no null pointers and Get can look into each record it finds. A
 * thing of several tiles is written as one shared record in all its cells. Clear empties the table
 * and leaves the castle's stored values alone.
 */
#include "model/map/TileGridDataMgr.h"

#include "camera/FromAbove.h"
#include "login/FromAbove.h"
#include "model/map/MapDataUtil.h"
#include "scenes/FromAbove.h"
#include "start/FromAbove.h"
#include "state/UserDataMgr.h"

namespace KorvGame {
KORV_FILLS(TileGridDataMgr, Clear)
KORV_FILLS(TileGridDataMgr, SetSelfCastle)
KORV_FILLS(TileGridDataMgr, SetSelfCastleID)
KORV_FILLS(TileGridDataMgr, CurrentCenterPos)
KORV_FILLS(TileGridDataMgr, ClampCameraPos)
}  // namespace KorvGame

namespace KorvGame::Map {
namespace {

// Level 5 gives row 20005.
constexpr int kFirstCastle = 20000;  // the row of a castle of level 0
constexpr float kCameraDepth = -70;

int Index(int x, int y) {
  // Unique just for valid tiles: x = Width in row 0 would give the key of x = 0 in row 1. Hence
  // the range checks before each use.
  return x + CONTransUtil::Width * y;
}

std::shared_ptr<MapBuildingEntityVO> ProtectedCastle(int serverID) {
  const auto vo = MapDataUtil::GetEntityVO<MapBuildingEntityVO>(serverID);
  // None both for a castle that isn't known and for one without protection.
  return vo && vo->IsProtected() ? vo : nullptr;
}

}  // namespace

TileGridDataMgr::TileGridDataMgr() {
  HOTFIX_CONSTRUCTED(this);
}

// ---- the tiles ----

bool TileGridDataMgr::IsTilePosValid(int x, int y) {
  HOTFIX(x, y);
  return x >= 0 && x < CONTransUtil::Width && y >= 0 && y < CONTransUtil::Height;
}
bool TileGridDataMgr::IsTilePosValid(Vec2 tile) {
  HOTFIX(tile);
  // Above -1 rather than from 0, because the later cast to int cuts towards zero: -0.5 becomes
  // tile 0, and Width - 0.5 becomes Width - 1.
  return tile.x > -1 && tile.x < CONTransUtil::Width && tile.y > -1 && tile.y < CONTransUtil::Height;
}

TileDataPtr TileGridDataMgr::Get(int x, int y) const {
  HOTFIX(this, x, y);
  const auto cell = IsTilePosValid(x, y) ? GridData.find(Index(x, y)) : GridData.end();
  // A record whose thing was destroyed reads as an empty tile, though its cell stays until it is
  // overwritten or erased.
  return cell != GridData.end() && !cell->second->IsGone() ? cell->second : nullptr;
}
TileDataPtr TileGridDataMgr::Get(Vec2 tile) const {
  HOTFIX(this, tile);
  return IsTilePosValid(tile) ? Get(int(tile.x), int(tile.y)) : nullptr;
}

void TileGridDataMgr::Set(int x, int y, TileDataPtr data) {
  HOTFIX(this, x, y, data);
  if (!IsTilePosValid(x, y)) return;
  if (data)
    GridData[Index(x, y)] = std::move(data);
  else
    GridData.erase(Index(x, y));
}
void TileGridDataMgr::Set(Vec2 tile, TileDataPtr data) {
  HOTFIX(this, tile, data);
  if (IsTilePosValid(tile)) Set(int(tile.x), int(tile.y), std::move(data));
}

void TileGridDataMgr::SetTileData(const TileDataPtr& data, Vec2 originPos, int area) {
  HOTFIX(this, data, originPos, area);
  // Area 2 at (10,20) fills (10,20), (10,21), (11,20) and (11,21). Cells beyond the map's edge are
  // skipped one by one.
  for (int i = 0; i < area; ++i)
    for (int j = 0; j < area; ++j) Set(originPos + Vec2{float(i), float(j)}, data);
}
void TileGridDataMgr::ResetTileData(Vec2 originPos, int area) {
  HOTFIX(this, originPos, area);
  SetTileData(nullptr, originPos, area);
}
void TileGridDataMgr::ResetTileDataRef(Vec2 originPos, int area) {
  HOTFIX(this, originPos, area);
  // The records must be emptied while the grid still leads to them; ResetTileData then erases the
  // cells. A record met in several cells is reset repeatedly, with the same outcome.
  for (int i = 0; i < area; ++i)
    for (int j = 0; j < area; ++j)
      if (const auto data = Get(originPos + Vec2{float(i), float(j)})) data->Reset();
  ResetTileData(originPos, area);
}

void TileGridDataMgr::Clear() {
  HOTFIX(this);
  GridData.clear();
}

Vec2 TileGridDataMgr::CurrentCenterTopPos() const {
  HOTFIX(this);
  return CurrentCenterPos() - Vec2{1, 1};
}
TileDataPtr TileGridDataMgr::CurrentClickTileData() const {
  HOTFIX(this);
  return Get(CurrentClickTile());
}

// ---- the own castle ----

void TileGridDataMgr::SetSelfCastle(int id, Vec2 position) {
  HOTFIX(this, id, position);
  SetSelfCastlePos(position);
  SetSelfCastleID(id);
}
void TileGridDataMgr::SetSelfCastleID() {
  HOTFIX(this);
  SetSelfCastleCfgID(kFirstCastle + UserDataMgr::Instance()->CastleLv());
}

bool TileGridDataMgr::IsSelfCastleVisiable() const {
  HOTFIX(this);
  const Vec3 at = CoordinateTransformationUtil::TilePosToViewPortPos(SelfCastlePos());
  // Judged by the origin tile alone; 0 and 1 are the screen's edges and don't count as inside.
  return at.x > 0 && at.x < 1 && at.y > 0 && at.y < 1;
}

bool TileGridDataMgr::IsSelfCastleProtected() const {
  HOTFIX(this);
  return ProtectedCastle(SelfCastleID()) != nullptr;
}
void TileGridDataMgr::SetSelfCastleProtectedRemove() {
  HOTFIX(this);
  if (const auto castle = ProtectedCastle(SelfCastleID())) castle->SetProtectedRemove();
}

bool TileGridDataMgr::IsTargetSelfCastle(Vec2 tile) const {
  HOTFIX(this, tile);
  const Vec2 from = tile - SelfCastlePos();
  // The castle covers 2 by 2 tiles from its origin: at (10,20), the tile (11,21) is a hit and
  // (12,20) is not. The comparison is exact, so the tile must be in whole numbers.
  return (from.x == 0 || from.x == 1) && (from.y == 0 || from.y == 1);
}

// ---- questions ----

bool TileGridDataMgr::IsTilePosPlaced(Vec2 tile) const {
  HOTFIX(this, tile);
  const auto data = Get(tile);
  // A record without a server number counts as free, as Reset leaves it. The tile must also pass
  // the check of the coordinates.
  return (!data || !data->ServerID) && CoordinateTransformationUtil::IsTilePosPlaced(tile);
}

bool TileGridDataMgr::IsCurrentClickCastleProtected() const {
  HOTFIX(this);
  const auto data = CurrentClickTileData();
  // Holds for any player's castle, not just the own one.
  return data && data->Type == MapEntityType::Castle && ProtectedCastle(data->ServerID);
}

bool TileGridDataMgr::IsSelfCollectingSuperMine(const TileData& data) const {
  HOTFIX(this, data);
  // The ownership record may be missing, and then the answer is no.
  return MapDataUtil::IsUnionSuperMine(data.ChildType) && data.BelongOccuyStateType &&
         data.BelongOccuyStateType->MapOccupyState == MapOccupy::SelfOccupy;
}

std::optional<Vec3> TileGridDataMgr::ClampCameraPos(Vec3 position) const {
  HOTFIX(this, position);
  const Vec2 tile = CoordinateTransformationUtil::WorldPointToTileIndex(position);
  // Width and Height themselves are allowed here, one step past the last tile, since this is the
  // map's border and not an index.
  const Vec2 edge{std::clamp(tile.x, 0.f, float(CONTransUtil::Width)),
                  std::clamp(tile.y, 0.f, float(CONTransUtil::Height))};
  // Nothing was cut off, so the camera is within the map and may stay. A tile x of -3 would have
  // become 0 and goes on.
  if (edge == tile) return std::nullopt;
  // The sign of the world's y chooses which conversion of the border tile is used as the point to
  // go back to.
  const Vec2 point = position.y > 0 ? CoordinateTransformationUtil::TiledPositionToWorldPoint(edge)
                                    : CoordinateTransformationUtil::TileButtomPostionToWorldPoint(edge);
  return Vec3(point.x, point.y, kCameraDepth);
}

}  // namespace KorvGame::Map
