/*
 * Turns a server record of a march into positions, times, a speed and ownership. One constructor
 * reads an ArmyLine; the other builds a line on the client for a campaign stage, with the player
 * as its owner. Both must have the times, the direction and the progress in place before they work
 * out the speed. The ownership questions then compare the stored ids with those of UserDataMgr.
 */
#include "model/military/MarchRootVO.h"

#include "model/military/MapMarchDataCenter.h"
#include "model/military/PVEDataMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame::Map {

namespace {

// An id of 0 stands for nobody and must fail, or a target without an owner would count as the
// player's while UserID() is 0.
bool IsMe(int userId) {
  return userId && userId == UserDataMgr::Instance()->UserID();
}
bool IsMyUnion(int unionId) {
  return unionId && unionId == UserDataMgr::Instance()->UnionID();
}

// Needs TotalTime, WorldDir and Progress to be set. The length over the total time is multiplied
// by the progress' speed: 30 units, 20 seconds and a speed of 2 make 3 units a second. A total
// time of 0 gives 0 before Progress is touched.
float SpeedAlong(const MarchRootVO& line) {
  return line.TotalTime > 0 ? line.WorldDir.Length() / float(line.TotalTime) * line.Progress->speed() : 0;
}

}  // namespace

MarchRootVO::MarchRootVO(const PB::Proto::ArmyLine& line)
    : StartPos{line.from_pos().x(), line.from_pos().y()},
      TargetPos{line.to_pos().x(), line.to_pos().y()},
      WorldStartPos(CoordinateTransformationUtil::TiledPositionToWorldPoint(StartPos)),
      WorldTargetPos(CoordinateTransformationUtil::TiledPositionToWorldPoint(TargetPos)),
      WorldDir(WorldTargetPos - WorldStartPos),
      TotalTime(line.progress().total_time()),
      PassTime(line.progress().pass_time()),
      Progress(std::make_shared<PB::Proto::LineProgress>(line.progress())),
      TroopsData(std::make_shared<TroopsInfo>(line.soldiers())),
      HurtTroopsData(std::make_shared<TroopsInfo>(line.hurt_soldiers())),
      ActionType(MarchActionType(line.client_action())),
      StepType(line.is_back() ? MarchStepType::Return : MarchStepType::Forward),
      IsBack(line.is_back()),
      DestUserID(line.dest_user_id()),
      DestUnionID(line.dest_union_id()),
      DestOccupyUserID(line.garrison_pid()),
      DestOccupyUnionID(line.garrison_union_id()) {
  SetServerID(line.id());
  // The record tells how long the march has run, so its start is counted back from the server's
  // clock: at 1000, with 40 of 100 seconds passed, the start is 960 and the end 1060.
  StartTime = TimeDataMgr::Instance()->ServerTime() - PassTime;
  EndTime = StartTime + TotalTime;
  Speed = SpeedAlong(*this);
  if (line.has_pet()) LionPetInfo = std::make_shared<PB::Proto::PetInfo>(line.pet());
  if (line.has_owner()) {
    PlayerInfo = std::make_shared<PB::Proto::BitPlayer>(line.owner());
    // Both questions read PlayerInfo, so it has to be stored first. Self is asked before the
    // union, since the player's own march would also pass as an ally's.
    BelongOccuyStateType->MapBelongState = IsFromSelf()    ? MapBelong::Self
                                           : IsFromUnion() ? MapBelong::Ally
                                                           : MapBelong::Enemy;
  }
  HOTFIX_CONSTRUCTED(this, line);
}

MarchRootVO::MarchRootVO(Vec2 worldStart, Vec2 worldEnd, int id, int startTime)
    : WorldStartPos(worldStart),
      WorldTargetPos(worldEnd),
      WorldDir(worldEnd - worldStart),
      StartTime(startTime),
      PassTime(TimeDataMgr::Instance()->ServerTime() - startTime),
      ActionType(MarchActionType::PVEStageAttack),
      StepType(MarchStepType::Forward) {
  SetServerID(id);
  auto owner = std::make_shared<PB::Proto::BitPlayer>();
  owner->set_id(UserDataMgr::Instance()->UserID());
  owner->set_union_id(UserDataMgr::Instance()->UnionID());
  PlayerInfo = owner;

  // The stage's time is that of the way there and back.
  TotalTime = PVEDataMgr::Instance()->GetMarchTime(PVEDataMgr::Instance()->fightStageID);
  // This line ends at half the time: 20 seconds from 1000 end at 1010. The speed of 2 set below
  // matches it, since the length over 20 seconds, doubled, covers the line in 10.
  EndTime = startTime + TotalTime / 2;
  PVEDataMgr::Instance()->marchEndTime = EndTime;
  auto progress = std::make_shared<PB::Proto::LineProgress>();
  progress->set_speed(2);
  progress->set_line_pos_rate(0);
  progress->set_last_update_time(startTime);
  Progress = progress;
  Speed = SpeedAlong(*this);

  const auto chosen = MapMarchDataCenter::Instance()->GetChosenSoldiers();
  TroopsData = std::make_shared<TroopsInfo>(MarchingKindsOf(chosen));
  HOTFIX_CONSTRUCTED(this, worldStart, worldEnd, id, startTime);
}

bool MarchRootVO::IsLineStart() const {
  HOTFIX(this);
  return Progress && Progress->pass_time() == 0 && Progress->total_time() > 0;
}
bool MarchRootVO::IsFromSelf() const {
  HOTFIX(this);
  return PlayerInfo && IsMe(PlayerInfo->id());
}
bool MarchRootVO::IsToSelf() const {
  HOTFIX(this);
  return IsMe(DestUserID);
}
bool MarchRootVO::IsFromUnion() const {
  HOTFIX(this);
  return PlayerInfo && IsMyUnion(PlayerInfo->union_id());
}
bool MarchRootVO::IsToUnion() const {
  HOTFIX(this);
  return IsMyUnion(DestUnionID);
}
bool MarchRootVO::IsOccupySelf() const {
  HOTFIX(this);
  return IsMe(DestOccupyUserID);
}
bool MarchRootVO::IsOccupyUnion() const {
  HOTFIX(this);
  return IsMyUnion(DestOccupyUnionID);
}
bool MarchRootVO::IsMyBelong() const {
  HOTFIX(this);
  const MapBelong belong = BelongOccuyStateType->MapBelongState;
  return belong == MapBelong::Self || belong == MapBelong::Ally || belong == MapBelong::Allied;
}
bool MarchRootVO::IsMyOccupy() const {
  HOTFIX(this);
  const MapOccupy occupy = BelongOccuyStateType->MapOccupyState;
  // Relies on the order of MapOccupy: a value placed between these two counts as the player's or
  // an ally's hold.
  return occupy >= MapOccupy::SelfOccupy && occupy <= MapOccupy::AllyOccupyAndSelfStationed;
}

void MarchRootVO::Dispose() {
  HOTFIX(this);
  TroopsData->Dispose();
  HurtTroopsData->Dispose();
}

bool LeadsRally(MarchActionType action) {
  HOTFIX(action);
  return action == MarchActionType::LaunchRallyAttack || action == MarchActionType::CasterGroupAidOut ||
         action == MarchActionType::BeginGroupMonster;
}

BaseMarchActData::BaseMarchActData()
    : MarchActData{.FormationLineWidth = 0.45f,
                   .FormationLineStep = 0.26f,
                   .FormationTailStep = 0.15f,
                   .FormationMove = {{1, 4}, {2, 5}, {3, 6}},
                   .FormationAction = {{0.6f, 0}, {0, 0.48f}, {-0.6f, 0}, {0, -0.33f}},
                   .UnitScaleMove = 0.12155f,
                   .UnitScaleAction = 0.09f,
                   .UnitStepCount = {10000, 50000}} {
  HOTFIX_CONSTRUCTED(this);
}

const BaseMarchActData& MarchConfig::BaseMarchActData() {
  HOTFIX();
  // Built on the first call and shared from then on. The type needs its Map:: because the function
  // of the same name hides it.
  static const Map::BaseMarchActData shared;
  return shared;
}

}  // namespace KorvGame::Map
