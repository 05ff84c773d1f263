/*
 * Answers questions about things on the map by combining the entity's own record, the player's id
 * and alliance, the player's march queue and the config tables. The small helpers at the top
 * decide ownership, occupation and names, and the public methods choose among them by kind of
 * thing. Entities and the followed march come from the scene through FindEntityVO and
 * FollowedMarchVO, and tiles come from TileGridDataMgr. Nearly everything is worked out afresh at
 * each call; the one value kept here is the magic mine's maximum charge.
 */
#include "model/map/MapDataUtil.h"

#include <numbers>

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "config/WorldTables.h"
#include "fsm/AIUtil.h"
#include "model/map/FromAbove.h"
#include "model/map/MapTileDataJsonLoader.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MapMarchQueue.h"
#include "model/military/MarchRootVO.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame::Map {
namespace {

bool IsThePlayer(const PB::Proto::BitPlayer& player) {
  return player.id() == UserDataMgr::Instance()->UserID();
}
// Two players without an alliance both have id 0 and so match. Callers that must not treat them as
// allies have to test for 0 themselves, as BelongOf does.
bool HasThePlayersUnionID(const PB::Proto::BitPlayer& player) {  // also 0
  return player.union_id() == UserDataMgr::Instance()->UnionID();
}

// The player is tested before the alliance, since the player's own things would otherwise come out
// as an ally's. With union id 0 on both sides the answer is Enemy.
MapBelong BelongOf(const PB::Proto::BitPlayer* owner) {
  if (!owner) return MapBelong::Neutrality;
  if (IsThePlayer(*owner)) return MapBelong::Self;
  return owner->union_id() && HasThePlayersUnionID(*owner) ? MapBelong::Ally : MapBelong::Enemy;
}
MapBelong BelongOfBuilding(const UnionBuildingEntityVO& vo) {
  return vo.PlayerInfo && HasThePlayersUnionID(*vo.PlayerInfo) ? MapBelong::Allied : MapBelong::NonAllied;
}

// Whether one of the player's marches was sent there, to do that or anything.
bool IsMarchedTo(const BaseMapBuildVO& vo, std::optional<MarchActionType> action = {}) {
  return std::ranges::any_of(MapMarchQueueMgr::Instance()->GetMarchQueueAll(), [&](auto& entry) {
    return entry->TargetID == vo.ServerID() && (!action || entry->ActionType == action);
  });
}

// The alliance is compared first, so a holder from elsewhere is an enemy even when the player has
// a march on its way there. Among allies, such a march is what tells the two ally states apart.
MapOccupy OccupyOfBuilding(const BaseMapBuildVO& vo, const PB::Proto::BitPlayer& holder) {
  if (!HasThePlayersUnionID(holder)) return MapOccupy::EnemyOccupy;
  if (IsThePlayer(holder)) return MapOccupy::SelfOccupy;
  return IsMarchedTo(vo) ? MapOccupy::AllyOccupyAndSelfStationed : MapOccupy::AllyOccupy;
}

MapDataUtil::Pair PairOf(MapBelong belong = MapBelong::Neutrality, MapOccupy occupy = MapOccupy::UnOccupy) {
  return std::make_shared<BelongOccuyState>(BelongOccuyState{belong, occupy});
}

// Gives an empty text for a state that is not among the keys, so a caller can show the result
// without a further test.
template <class State>
std::string TextOfState(State state, std::initializer_list<std::pair<State, const char*>> keys) {
  for (auto [known, key] : keys)
    if (known == state) return UIUtil::XLAT(key);
  return "";
}

// No value means that this type has no name of its own, and the two callers treat that
// differently: HandlePosInfo returns an empty text, AsmLocalCoorShr the one for empty ground. A
// level 5 monster reads as its translated name followed by "(Lv:5)".
std::optional<std::string> NameOfThing(MapEntityType type, const WorldPB& row, const std::string& player,
                                       const std::string& alliance) {
  switch (type) {
    case MapEntityType::ResourceField:
    case MapEntityType::Monster:
      return Format("{0} ({1}:{2})", UIUtil::XLAT(row.name()), "Lv", row.lv());
    case MapEntityType::Castle:
    case MapEntityType::MarchTent:
      return player;
    case MapEntityType::UnionBuilding:
      return Format("{0} {1}", GameExtensions::ToAllianceName(alliance), UIUtil::XLAT(row.name()));
    case MapEntityType::ResourceTower:
    case MapEntityType::Throne:
    case MapEntityType::ThroneDefender:
      return UIUtil::XLAT(row.name());
    default:
      return std::nullopt;
  }
}

// A turn about an axis of length 1.
Engine::Placement TurnAbout(Vec3 axis, float degrees) {
  const float angle = degrees * std::numbers::pi_v<float> / 180, cosine = std::cos(angle);
  const auto turned = [&](Vec3 v) {
    const Vec3 across{axis.y * v.z - axis.z * v.y, axis.z * v.x - axis.x * v.z, axis.x * v.y - axis.y * v.x};
    // Rodrigues' rotation formula, with across as the cross product of axis and v. It holds for an
    // axis of length 1; a longer one would stretch the result. A turn of 90 degrees about (0, 0,
    // 1) takes (1, 0, 0) to (0, 1, 0).
    return v * cosine + across * std::sin(angle) + axis * ((axis.x * v.x + axis.y * v.y + axis.z * v.z) * (1 - cosine));
  };
  return {turned({1, 0, 0}), turned({0, 1, 0}), turned({0, 0, 1}), {}};
}

}  // namespace

std::shared_ptr<BaseMapBuildVO> MapDataUtil::FindEntityVO(int serverID) {
  HOTFIX(serverID);
  return Above::MapEntityMgr::GetEntityVO(serverID);
}
std::shared_ptr<MarchRootVO> MapDataUtil::FollowedMarchVO() {
  HOTFIX();
  return Above::MapScenceController::FollowedMarchVO();
}

// ---- whose it is, and who holds it ----

MapDataUtil::Pair MapDataUtil::GetMapBelongOccuyState(const BitPlayer* player, MapEntityType type) {
  HOTFIX(player, type);
  if (type == MapEntityType::Castle || type == MapEntityType::MarchTent) return PairOf(BelongOf(player));
  if (type != MapEntityType::ResourceField) return PairOf();
  // Indexed by the number of the MapBelong that BelongOf returns, so the entries must stay in the
  // order Neutrality, Self, Ally, Enemy. A field is always neutral itself; its owner shows up as
  // the occupier, so one held by an ally gives Neutrality with AllyOccupy.
  constexpr MapOccupy kByOwner[] = {MapOccupy::UnOccupy, MapOccupy::SelfOccupy, MapOccupy::AllyOccupy,
                                    MapOccupy::EnemyOccupy};
  return PairOf(MapBelong::Neutrality, kByOwner[int(BelongOf(player))]);
}

MapDataUtil::Pair MapDataUtil::GetMapCastleBelongOccuyState(const MapBuildingEntityVO* vo) {
  HOTFIX(vo);
  if (!vo) return PairOf();
  // SelfOccupy here says that the player has sent reinforcements to this castle, not that the
  // castle is the player's; that is in the first half of the pair.
  return PairOf(BelongOf(vo->PlayerInfo.get()),
                IsMarchedTo(*vo, MarchActionType::Reinforce) ? MapOccupy::SelfOccupy : MapOccupy::UnOccupy);
}

MapDataUtil::Pair MapDataUtil::GetMapArmyBelongOccuyState(const BitPlayer* player) {
  HOTFIX(player);
  return PairOf(BelongOf(player));
}

MapDataUtil::Pair MapDataUtil::GetUnionBuildingBelongOccuyState(const UnionBuildingEntityVO* vo) {
  HOTFIX(vo);
  if (!vo) return PairOf();
  // With an executor present, that player decides the occupation, while the building's own
  // PlayerInfo still decides whose it is. Without one, a march of the player's is enough to count
  // as stationed.
  if (vo->ExecutorPlayerInfo) return PairOf(BelongOfBuilding(*vo), OccupyOfBuilding(*vo, *vo->ExecutorPlayerInfo));
  return PairOf(BelongOfBuilding(*vo), IsMarchedTo(*vo) ? MapOccupy::AllyOccupyAndSelfStationed : MapOccupy::UnOccupy);
}

MapDataUtil::Pair MapDataUtil::GetSuperMineBelongOccuyState(const UnionBuildingEntityVO* vo) {
  HOTFIX(vo);
  if (!vo) return PairOf();
  // Another alliance's mine is reported as held by the enemy whether or not anybody is there. In
  // an allied mine only the player's own collecting march counts, so other members at work leave
  // it UnOccupy.
  if (BelongOfBuilding(*vo) == MapBelong::NonAllied) return PairOf(MapBelong::NonAllied, MapOccupy::EnemyOccupy);
  return PairOf(MapBelong::Allied,
                IsMarchedTo(*vo, MarchActionType::Collection) ? MapOccupy::SelfOccupy : MapOccupy::UnOccupy);
}

MapDataUtil::Pair MapDataUtil::GetKingdomBuildingBelongOccuyState(const KingdomBuildingVO* vo) {
  HOTFIX(vo);
  return vo && vo->PlayerInfo ? PairOf(MapBelong::Neutrality, OccupyOfBuilding(*vo, *vo->PlayerInfo)) : PairOf();
}

EntityOwnerStateType MapDataUtil::GetOwnerStateFromPlayerInfo(const BitPlayer* player, MapEntityType type) {
  HOTFIX(player, type);
  using enum EntityOwnerStateType;
  const bool isOwn = player && IsThePlayer(*player);
  // Alliances play no part here: an ally's castle is Enemy, and so is a castle without a player.
  // For a field, a missing player means that nobody holds it.
  if (type == MapEntityType::Castle) return isOwn ? Own : Enemy;
  if (type == MapEntityType::ResourceField) return !player ? NoOccu : isOwn ? OwnOccu : EnemyOccu;
  return None;
}

// ---- alliance buildings ----

MapUnionBuildingState MapDataUtil::GetUnionBuildingState(const UnionBuildingEntityVO* vo) {
  HOTFIX(vo);
  using enum MapUnionBuildingState;
  // The server's ids for them, in the order in which they count, and from which level on.
  struct Rule {
    int id, level;
    MapUnionBuildingState state;
  };
  // Several ids can be present at once, and the first match in this order wins: at level 1, ids 4
  // and 6 together give Active, not Damaged. At level 0 only the first three rows are tried, so id
  // 4 alone falls through to UnFinished. Reordering the rows changes the results.
  constexpr Rule kRules[] = {{0, 0, UnFinished}, {1, 0, UnderBuilding}, {2, 0, Dismantling},
                             {8, 1, Prepare},    {4, 1, Active},        {3, 1, Garrison},
                             {5, 1, Finished},   {6, 1, Damaged},       {7, 1, Repairing}};
  if (!vo || !vo->WorldProp || vo->WorldProp->type() != int(MapEntityType::UnionBuilding)) return UnFinished;
  const int level = vo->WorldProp->lv();
  if (level != 0 && level != 1) return UnFinished;
  for (const Rule& rule : kRules)
    if (level >= rule.level && vo->StateKVS.contains(rule.id)) return rule.state;
  // No known id is present: a building of level 1 then counts as complete, one of level 0 as not
  // yet built.
  return level ? Finished : UnFinished;
}

MapUnionBuildingGlobalState MapDataUtil::GetMagicMineGlobalState(const UnionBuildingEntityVO* vo) {
  HOTFIX(vo);
  using Mine = MapUnionBuildingGlobalState;
  if (!vo) return Mine::UnFinished;
  switch (vo->UnionBuildingState) {
    case MapUnionBuildingState::UnderBuilding:
      return Mine::UnderBuilding;
    case MapUnionBuildingState::Finished: {
      const int charge = vo->PowerPoint.value_or(0);
      // A finished mine that is fully charged waits to be switched on and is reported as
      // DeActived. With a maximum of 1000, a charge of 1000 gives DeActived and 999 gives
      // Finished. A missing charge is read as 0, which does not count as full.
      const bool isFull = charge && vo->WorldProp && vo->WorldProp->lv() == 1 && charge >= GetMagicMineMaxChargeValue();
      return isFull ? Mine::DeActived : Mine::Finished;
    }
    case MapUnionBuildingState::Active:
    case MapUnionBuildingState::Garrison:
      return Mine::Actived;
    default:
      // The state is carried over by its number, so both enums must use the same number for the
      // states that end up here.
      return Mine(vo->UnionBuildingState);
  }
}

int MapDataUtil::GetMagicMineMaxChargeValue() {
  HOTFIX();
  // A value once read is kept for the rest of the run, so later changes to the table don't reach
  // it. After a failure the field is still -1, and the next call tries and logs again.
  if (magicMaxChargeValue != -1) return magicMaxChargeValue;
  const auto row = TableDataMgr::GetTable<ArgsTable>()->GetDataByName("magic_max");
  if (int value; !row)
    Debuger::LogError("magic_max GetArg in the ArgsTable is null!");
  else if (!StrUtil::ReadInt(row->value(), value))
    Debuger::LogError("magic_max GetArg in the ArgsTable is can't convert to int!");
  else
    magicMaxChargeValue = value;
  return magicMaxChargeValue;
}

// Prepare and Active have no entry and give an empty text.
std::string MapDataUtil::GetUnionBuildingStateStr(MapUnionBuildingState state) {
  HOTFIX(state);
  using enum MapUnionBuildingState;
  return TextOfState(state, {{UnFinished, "NotFinish"},
                             {Finished, "OverView_Txt4"},
                             {Dismantling, "Dismantling"},
                             {Garrison, "Defensively"},
                             {Damaged, "BreakDown"},
                             {Repairing, "Maintenance"},
                             {UnderBuilding, "OverView_Txt1"},
                             {Collecting, "Collection"}});
}

std::string MapDataUtil::GetUnionBuildingGlobalStateStr(MapUnionBuildingGlobalState state) {
  HOTFIX(state);
  using enum MapUnionBuildingGlobalState;
  return TextOfState(state, {{UnFinished, "NotFinish"},
                             {Finished, "OverView_Txt4"},
                             {Damaged, "BreakDown"},
                             {DeActived, "NotActivation"},
                             {Actived, "Activated"},
                             {UnderBuilding, "OverView_Txt1"},
                             {Prepare, "Magic_Ready"}});
}

bool MapDataUtil::IsUnionSuperMine(const UnionBuildingEntityVO* vo) {
  HOTFIX(vo);
  return vo && vo->WorldProp && IsUnionSuperMine(vo->WorldProp->child());
}
bool MapDataUtil::IsUnionSuperMine(int childType) {
  HOTFIX(childType);
  // Relies on the super mines having consecutive numbers from UnionSuperFood to UnionSuperSilver;
  // a new type numbered between them would count as one too.
  return childType >= int(UnionBuildingType::UnionSuperFood) && childType <= int(UnionBuildingType::UnionSuperSilver);
}
bool MapDataUtil::IsUnionMine(int childType) {
  HOTFIX(childType);
  return childType == int(UnionBuildingType::UnionMine);
}
bool MapDataUtil::IsUnionCastleOrTower(int childType) {
  HOTFIX(childType);
  return childType == int(UnionBuildingType::UnionCastle) || childType == int(UnionBuildingType::UnionTower);
}
bool MapDataUtil::IsManorableBuilding(const UnionBuildingEntityVO* vo) {
  HOTFIX(vo);
  if (!vo) Debuger::LogError("传入的VO为空");
  return vo && vo->WorldProp && IsUnionCastleOrTower(vo->WorldProp->child());
}

int MapDataUtil::GetUnionCastleTexture(int level) {
  HOTFIX(level);
  // Five levels share a picture: 1 to 5 give 1, 6 to 10 give 2, 11 to 15 give 3. Level 6 is (6 -
  // 1) / 5 + 1 = 2 in whole numbers. Levels outside 1 to 15 are taken as the nearest end.
  return (std::clamp(level, 1, 15) - 1) / 5 + 1;
}

// ---- marches ----

FootPrintType MapDataUtil::GetFootPrintType(const MarchRootVO* march) {
  HOTFIX(march);
  using enum FootPrintType;
  if (!march) return OtherPlayer;
  // Trade lines of a resource tower are coloured by where they go, whereas the marches below are
  // judged by their sender first.
  if (march->ActionType == MarchActionType::ResTowerTradeLine)
    return march->IsToSelf() ? Self : march->IsToUnion() ? Alliance : ResTower;
  if (march->IsFromSelf()) return Self;
  if (march->IsFromUnion()) return Alliance;
  // Has to come before the tests of the target: a stranger's trade march to the player would
  // otherwise be drawn as an enemy's.
  if (march->ActionType == MarchActionType::Trade) return OtherPlayer;
  // The sender is now known to be neither the player nor an ally, so whatever touches something of
  // theirs is hostile. Marches between strangers fall through to OtherPlayer.
  if (march->IsToSelf() || march->IsToUnion() || march->IsOccupySelf() || march->IsOccupyUnion()) return Enemy;
  if (march->IsMyBelong() || march->IsMyOccupy()) return Enemy;
  return OtherPlayer;
}

MarchStepType MapDataUtil::GetMarchStepType(const MapMarchQueueVO* queueEntry) {
  HOTFIX(queueEntry);
  if (!queueEntry) return MarchStepType::None;
  if (queueEntry->TargetType != MapEntityType::Line) return MarchStepType::Execute;
  const Vec2 castle = TileGridDataMgr::Instance()->SelfCastlePos(), target = queueEntry->TargetTilePos;
  // A march on the road counts as returning when it heads for the castle's tile or the one
  // diagonally next to it. With the castle at (100, 200), both (100, 200) and (101, 201) give
  // Return, and (101, 200) gives Forward.
  return target == castle || target == castle + Vec2{1, 1} ? MarchStepType::Return : MarchStepType::Forward;
}

MarchStepType MapDataUtil::GetMarchStepType(const MarchRootVO* march) {
  HOTFIX(march);
  if (march && march->IsBack) return MarchStepType::Return;
  return MarchStepType::Forward;
}

bool MapDataUtil::IsAttackAction(MarchActionType actType) {
  HOTFIX(actType);
  using enum MarchActionType;
  constexpr MarchActionType kAttacks[] = {Attack,           LaunchRallyAttack, PartakeRallyAttack,
                                          PVEStageAttack,   CasterGroupAidOut, ActorGroupAidOut,
                                          BeginGroupMonster};
  return std::ranges::count(kAttacks, actType);
}

// ---- tiles ----

MapEntityType MapDataUtil::HandleTileType(Vec2 tilePos) {
  HOTFIX(tilePos);
  const TileDataPtr tile = TileGridDataMgr::Instance()->Get(tilePos);
  // A range test on the enum's numbers: a type added between ResourceField and ThroneDefender
  // counts as a thing at once, one added outside is reported as Empty.
  const bool isThing =
      tile && tile->Type >= MapEntityType::ResourceField && tile->Type <= MapEntityType::ThroneDefender;
  return isThing ? tile->Type : MapEntityType::Empty;
}

void MapDataUtil::HandleClickType(const TileDataPtr& tileData) {
  HOTFIX(tileData);
}

int MapDataUtil::GetMapTileTerrianTypeId(int x, int y) {
  HOTFIX(x, y);
  // The position is checked before the lookup, and off the map the answer is 0. Unlike GetTileGid,
  // this does not take 100 off the larger values.
  return TileGridDataMgr::IsTilePosValid(x, y) ? MapTileDataJsonLoader::Instance()->Value(x, y) : 0;
}

bool MapDataUtil::IsCampsite(const WorldPB& row) {
  HOTFIX(row);
  return row.type() == int(MapEntityType::Monster) && row.child() == 1;
}

// The two outputs are written only when a name is found, and PlayerName only for a castle or a
// march tent. Otherwise they keep what the caller put in, so set them before the call.
std::string MapDataUtil::HandlePosInfo(Vec2 tilePos, int& cfgID, std::string& PlayerName) {
  HOTFIX(tilePos, cfgID, PlayerName);
  const TileDataPtr tile = TileGridDataMgr::Instance()->Get(tilePos);
  // A position without tile data is empty ground and gets a text, but a tile whose entity or table
  // row can't be found gives an empty string.
  if (!tile) return UIUtil::XLAT("EmptyArea");
  const auto vo = GetEntityVO(tile->ServerID);
  if (!vo || !vo->WorldProp) return "";
  const BitPlayer& owner = vo->PlayerInfo ? *vo->PlayerInfo : BitPlayer::default_instance();
  const auto name = NameOfThing(tile->Type, *vo->WorldProp, owner.name(), owner.union_name());
  if (!name) return "";
  cfgID = vo->WorldProp->id();
  if (tile->Type == MapEntityType::Castle || tile->Type == MapEntityType::MarchTent) PlayerName = *name;
  return *name;
}

// Builds the name from a table id and given names, without needing the tile or its entity. The
// type is taken from the table row. An id of 0 or one without a row gives the text for empty
// ground.
std::string MapDataUtil::AsmLocalCoorShr(int CfgID, const std::string& PlayerName, const std::string& uname) {
  HOTFIX(CfgID, PlayerName, uname);
  const auto row = CfgID ? TableDataMgr::GetTable<WorldTable>()->GetData(CfgID) : nullptr;
  const auto name = row ? NameOfThing(MapEntityType(row->type()), *row, PlayerName, uname) : std::nullopt;
  return name.value_or(UIUtil::XLAT("EmptyArea"));
}

void MapDataUtil::Get3DEntityRotation(SceneObject* obj, Vec3 dir) {
  HOTFIX(obj, dir);
  // Degrees about its own axes, in this order.
  struct Lean {
    DirectionType direction;
    float up, right, forward;
  };
  constexpr Lean kLeans[] = {{DirectionType::left, 30, 0, 0},       {DirectionType::right, -30, 0, 0},
                             {DirectionType::back, 0, 30, 0},       {DirectionType::leftForward, 20, 0, 5},
                             {DirectionType::leftback, 30, 0, 40},  {DirectionType::rightForward, -20, 0, 0},
                             {DirectionType::rightback, -30, 0, -5}};
  const Lean* lean = std::ranges::find(kLeans, AIUtil::GetDirection(dir), &Lean::direction);
  // Directions that are not in the table need no lean, and the object keeps its rotation.
  if (!obj || lean == std::end(kLeans)) return;
  // The scale of 1 gives the axes the unit length that TurnAbout needs. Position and scale are
  // only there for Placement; the rotation alone is written back. It starts from the object's
  // present rotation, so a second call leans it again: set the plain rotation first.
  Vec3 position, degrees = obj->LocalRotation(), scale{1, 1, 1};
  const auto now = Engine::Placement::Of(position, degrees, scale);
  (now * TurnAbout(now.ay, lean->up) * TurnAbout(now.ax, lean->right) * TurnAbout(now.az, lean->forward))
      .Split(position, degrees, scale);
  obj->SetLocalRotation(degrees);
}

// ---- who was tapped ----

int MapDataUtil::GetCurrentClickedPalyerID() {
  HOTFIX();
  // A followed march settles the answer even when it has no player, giving 0 without a look at the
  // tapped tile.
  if (const auto march = FollowedMarchVO()) return march->PlayerInfo ? march->PlayerInfo->id() : 0;
  const TileDataPtr tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  return tile ? tile->OwnerID : 0;
}

bool MapDataUtil::GetCurrentClickedPalyerCastle(int& level, int& id, std::string& playerName, Vec2& tilePos) {
  HOTFIX(level, id, playerName, tilePos);
  // Set first, so that after a false the caller finds these values and not those of an earlier
  // tap.
  level = id = -1, playerName = "n/a", tilePos = {-1, -1};
  const TileDataPtr tile = TileGridDataMgr::Instance()->CurrentClickTileData();
  int serverID = tile && tile->Type == MapEntityType::Castle ? tile->ServerID : 0;
  // The followed march's id takes precedence over the tile's. If the id belongs to no
  // MapBuildingEntityVO, the cast in GetEntityVO gives null and the method returns false.
  if (const auto march = FollowedMarchVO()) serverID = march->ServerID();
  const auto castle = GetEntityVO<MapBuildingEntityVO>(serverID);
  if (!castle || !castle->WorldProp || !castle->PlayerInfo) return false;
  level = castle->WorldProp->lv();
  id = castle->ServerID();
  playerName = castle->PlayerInfo->name();
  tilePos = castle->TilePosition;
  return true;
}

int MapDataUtil::GetMyselfCastleLevel() {
  HOTFIX();
  const int id = TileGridDataMgr::Instance()->SelfCastleID();
  // Both the entity and its table row must be there. If either is missing, the id is logged and
  // the caller gets -1, which must not be used as a level.
  if (const auto castle = GetEntityVO(id); castle && castle->WorldProp) return castle->WorldProp->lv();
  Debuger::LogError("MapDataUtil - GetMyselfCastleLevel failed to find castle with id: {0}", id);
  return -1;
}

}  // namespace KorvGame::Map
