/*
 * Turns a server record of one thing on the map into an object that can be asked whose it is,
 * which table rows describe it and which states it is in. SetServerData is the way in and calls
 * the virtual Ctor; the overrides run the base Ctor first, for the ids, the tile and WorldProp,
 * then add what their own kind needs. Where a Ctor gives up for want of a row, the fields below
 * that point keep their defaults. An alliance building also listens to the march queue from the
 * end of its Ctor until Dispose.
 */
#include "model/map/MapEntityVO.h"

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "model/map/MapDataUtil.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MapMarchQueue.h"
#include "state/UserDataMgr.h"
#include "util/BaseCalls.h"
#include "util/Debuger.h"

namespace KorvGame::Map {

KORV_BASE_CALL(BaseMapBuildVO, Ctor)

namespace {

BitPlayerPtr ActingPlayerOf(const PB::Proto::MapEntity& data) {
  return data.has_acplayer() ? std::make_shared<PB::Proto::BitPlayer>(data.acplayer()) : nullptr;
}

// Of an id that comes twice the last counts.
std::map<int, int> StatePairsOf(const PB::Proto::MapEntity& data) {
  std::map<int, int> states;
  for (auto& pair : data.state_pairs()) states[pair.id()] = pair.value();
  return states;
}

}  // namespace

// ---- every thing ----

void BaseMapBuildVO::SetServerData(const PB::Proto::MapEntity& data) {
  HOTFIX(this, data);
  // A record with an unknown row leaves _ctored false, so the next record is tried again. A row
  // missing only from an override's own table brings no second try, since the base has set _ctored
  // by then.
  if (!_ctored) Ctor(data);
}

void BaseMapBuildVO::Ctor(const PB::Proto::MapEntity& data) {
  HOTFIX(this, data);
  SetServerID(data.id());
  SetConfigID(data.cfg_id());
  PlayerInfo = data.has_owner() ? std::make_shared<PB::Proto::BitPlayer>(data.owner()) : nullptr;
  TilePosition = {float(data.pos().x()), float(data.pos().y())};
  Type = MapEntityType(data.type());
  remain_defeat_num = data.remain_defeat_num();
  WorldProp = TableDataMgr::GetTable<WorldTable>()->GetData(ConfigID());
  _ctored = WorldProp != nullptr;
  if (!WorldProp) LogNoSuchBuilding();
}

int BaseMapBuildVO::Remain_defeat_num() const {
  HOTFIX(this);
  return remain_defeat_num;
}

void BaseMapBuildVO::LogNoSuchBuilding() const {
  HOTFIX(this);
  Debuger::LogError("ConfigID={0}: no such building exists", ConfigID());
}

// ---- castles, fields and tents ----

MapBuildingEntityVO::MapBuildingEntityVO() {
  BelongOccuyStateType = std::make_shared<BelongOccuyState>();
  HOTFIX_CONSTRUCTED(this);
}

void MapBuildingEntityVO::Ctor(const PB::Proto::MapEntity& data) {
  HOTFIX(this, data);
  BaseMapBuildVO::Ctor(data);
  ExecutorPlayerInfo = ActingPlayerOf(data);
  if (Type == MapEntityType::ResourceField) {
    ResProp = TableDataMgr::GetTable<WorldResTable>()->GetData(ConfigID());
    if (!ResProp) return Debuger::LogError("ConfigID={0}: the resource field has no row", ConfigID());
  }
  stateDic = StatePairsOf(data);
}

bool MapBuildingEntityVO::IsSelf() const {
  HOTFIX(this);
  // An id of 0 counts as nobody: without the middle test it would match a UserID() of 0. IsUnion
  // does likewise for owners without an alliance.
  return PlayerInfo && PlayerInfo->id() && PlayerInfo->id() == UserDataMgr::Instance()->UserID();
}
bool MapBuildingEntityVO::IsUnion() const {
  HOTFIX(this);
  return PlayerInfo && PlayerInfo->union_id() && PlayerInfo->union_id() == UserDataMgr::Instance()->UnionID();
}

// Holds for castles alone, and the row, not Type, tells what is one. An end of -1 never runs out;
// any other must lie after the server's time: with an end of 1000 the answer is true at 999 and
// false at 1000.
bool MapBuildingEntityVO::IsIn(MapEntityGlobalState state) const {
  HOTFIX(this, state);
  const auto end = stateDic.find(int(state));
  return WorldProp && WorldProp->type() == int(MapEntityType::Castle) && end != stateDic.end() &&
         (end->second == -1 || end->second > TimeDataMgr::Instance()->ServerTime());
}
bool MapBuildingEntityVO::IsProtected() const {
  HOTFIX(this);
  return IsIn(MapEntityGlobalState::Protecting);
}
bool MapBuildingEntityVO::IsBurning() const {
  HOTFIX(this);
  return IsIn(MapEntityGlobalState::Burning);
}
void MapBuildingEntityVO::SetProtectedRemove() {
  HOTFIX(this);
  // IsIn wants an end later than now, so setting it to now ends the protection at once, even one
  // of -1. The test keeps an unprotected castle from gaining an entry.
  if (IsProtected()) stateDic[int(MapEntityGlobalState::Protecting)] = TimeDataMgr::Instance()->ServerTime();
}

// ---- monsters ----

void MonsterEntityVO::Ctor(const PB::Proto::MapEntity& data) {
  HOTFIX(this, data);
  BaseMapBuildVO::Ctor(data);
  MonsterType = TableDataMgr::GetTable<MonsterTable>()->GetData(ConfigID());
  if (!MonsterType) Debuger::LogError("ConfigID={0}: no such monster exists", ConfigID());
}

// ---- alliance buildings ----

UnionBuildingEntityVO::~UnionBuildingEntityVO() {
  Dispose();
}

void UnionBuildingEntityVO::Ctor(const PB::Proto::MapEntity& data) {
  HOTFIX(this, data);
  BaseMapBuildVO::Ctor(data);
  ExecutorPlayerInfo = ActingPlayerOf(data);
  PowerPoint = data.pp();
  if (!WorldProp) return;
  worldBuildProp = TableDataMgr::GetTable<WorldBuildTable>()->GetData(ConfigID());
  if (!worldBuildProp) return LogNoSuchBuilding();
  StateKVS = StatePairsOf(data);
  UnionBuildingState = MapDataUtil::GetUnionBuildingState(this);
  if (MapDataUtil::IsUnionMine(WorldProp->child())) GlobalState = MapDataUtil::GetMagicMineGlobalState(this);
  if (WorldProp->child() == int(UnionBuildingType::UnionCastle)) UnionCastleLv = data.union_castle_lv();
  // UnionBuildingState has to be worked out before this: an unfinished super mine skips the
  // lookup, so UnionresPB stays null and nothing is logged.
  if (MapDataUtil::IsUnionSuperMine(this) && UnionBuildingState != MapUnionBuildingState::UnFinished) {
    UnionresPB = TableDataMgr::GetTable<WorldResTable>()->GetData(ConfigID());
    if (!UnionresPB) return LogNoSuchBuilding();
  }
  // Comes last: after an early return above there is no listener, and isFollowing_ stays false to
  // tell Dispose so.
  MapMarchQueueMgr::Instance()->OnMarchQueueChanged.Add({this, &UnionBuildingEntityVO::OnMarchQueueChangedEvent});
  isFollowing_ = true;
}

void UnionBuildingEntityVO::RefreshBelongOccuyState(TileData& tile) {
  HOTFIX(this, tile);
  // The assignment runs from right to left, so object and tile point to one pair, and a change
  // through either shows in both.
  BelongOccuyStateType = tile.BelongOccuyStateType = MapDataUtil::IsUnionSuperMine(this)
                                                         ? MapDataUtil::GetSuperMineBelongOccuyState(this)
                                                         : MapDataUtil::GetUnionBuildingBelongOccuyState(this);
}

void UnionBuildingEntityVO::OnMarchQueueChangedEvent(const MapMarchQueueMgr::List& queues) {
  HOTFIX(this, queues);
  const TileDataPtr tile = TileGridDataMgr::Instance()->Get(TilePosition);
  // The queues are not read, only taken as a signal. By now the tile may be gone or belong to
  // another thing, whose standing must not be overwritten.
  if (tile && tile->ServerID == ServerID()) RefreshBelongOccuyState(*tile);
}

bool UnionBuildingEntityVO::IsSelfCollecting() const {
  HOTFIX(this);
  return MapDataUtil::IsUnionSuperMine(this) && BelongOccuyStateType &&
         BelongOccuyStateType->MapOccupyState == MapOccupy::SelfOccupy;
}

void UnionBuildingEntityVO::Dispose() {
  HOTFIX(this);
  // The flag is read and cleared in one step, so the destructor may follow an explicit Dispose
  // without removing twice. The delegate must name the same object and method as the one added in
  // Ctor.
  if (std::exchange(isFollowing_, false))
    MapMarchQueueMgr::Instance()->OnMarchQueueChanged.Remove({this, &UnionBuildingEntityVO::OnMarchQueueChangedEvent});
}

// ---- the kingdom's own buildings ----

void KingdomBuildingVO::Ctor(const PB::Proto::MapEntity& data) {
  HOTFIX(this, data);
  BaseMapBuildVO::Ctor(data);
  KingdomBuildProp = TableDataMgr::GetTable<KingdomBuildTable>()->GetData(ConfigID());
  if (!KingdomBuildProp) LogNoSuchBuilding();
}

void ResTowerEntityVO::Ctor(const PB::Proto::MapEntity& data) {
  HOTFIX(this, data);
  BaseMapBuildVO::Ctor(data);
  OccupyPlayerInfo = ActingPlayerOf(data);
  // Of several matching pairs the last stays: 53 and then 54 leave 54, and IsSettled is true. With
  // neither, FightSureState stays empty and IsSettled is false.
  for (auto& pair : data.state_pairs())
    if (pair.id() == kFighting || pair.id() == kSettled) FightSureState = pair;
  KingdomBuildProp = TableDataMgr::GetTable<KingdomBuildTable>()->GetData(ConfigID());
  if (!KingdomBuildProp) LogNoSuchBuilding();
}

bool ResTowerEntityVO::IsSettled() const {
  HOTFIX(this);
  return FightSureState && FightSureState->id() == kSettled;
}

}  // namespace KorvGame::Map
