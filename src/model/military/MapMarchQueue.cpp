/*
 * Turns the server's march records into a sorted list of objects that count down by themselves. A
 * full update throws the old list away and builds a new one, while a state update changes the
 * action of one object in place and announces it. Each object settles its action, then its step,
 * then the table row that those two select, so that order has to stay. While it has a row and time
 * left it listens to the shared timer, and Dispose ends that.
 */
#include "model/military/MapMarchQueue.h"

#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "model/map/MapDataUtil.h"
#include "model/map/MapEntityVO.h"
#include "model/map/TileGridDataMgr.h"
#include "util/Debuger.h"
#include "util/EnumName.h"

namespace KorvGame::Map {
namespace {

using PB::Proto::MarchQueue;
using enum MarchActionType;

using State = MapUnionBuildingState;

// What goes on at an alliance's building, and what a march that is there does then. The first
// one counts.
constexpr std::pair<State, MarchActionType> kActions[] = {{State::Garrison, UnionGarrison},
                                                          {State::UnderBuilding, UnionConstruct},
                                                          {State::Dismantling, UnionDismantle},
                                                          {State::Repairing, Repairing},
                                                          {State::Finished, UnionConstruct}};

bool IsOpenEnded(const MarchQueue& record) {
  return record.progress().total_time() == -1;
}
// Widened first, so that the subtraction can't overflow an int. For an open-ended record the
// result is negative: total -1 with 5 passed gives -6.
int64_t SecondsLeft(const PB::Proto::LineProgress& progress) {
  return int64_t(progress.total_time()) - progress.pass_time();
}

}  // namespace

std::string NameOf(MarchActionType action) {
  HOTFIX(action);
  return int(action) < 2000 ? EnumName<1000>(action) : EnumName<2000>(action);
}

// ---- one march ----

MapMarchQueueVO::MapMarchQueueVO(const MarchQueue& record)
    : QueueID(record.id()),
      TargetID(record.dest_id()),
      TargetType(MapEntityType(record.type())),
      DestType(record.dest_type()),
      ActionType(MarchActionType(record.client_action())),
      TargetTilePos{float(record.pos().x()), float(record.pos().y())},
      Progress(std::make_shared<PB::Proto::LineProgress>(record.progress())) {
  if (record.has_owner()) PlayerInfo = std::make_shared<PB::Proto::BitPlayer>(record.owner());
  if (record.has_petinfo()) LionData = std::make_shared<PB::Proto::PetInfo>(record.petinfo());
  for (auto& state : record.state_pairs()) AttrDic[state.id()] = state.value();
  // Finished counts here but not in UpdateOneQueueState. When no state matches, the action that
  // came with the record stays.
  if (TargetType == MapEntityType::UnionBuilding) SetAction(record, /*isFinishedToo=*/true);
  if (TargetType == MapEntityType::ResourceTower && AttrDic.contains(int(State::Garrison))) ActionType = UnionGarrison;
  StepType = MapDataUtil::GetMarchStepType(this);
  FindRow();
  // Without a row, or with no time left, there is no countdown. That includes open-ended marches,
  // which still keep their Progress.
  if (WorldQueueData && SecondsLeft(*Progress) >= 1) {
    InitTimeInfo();
    OpenTimer();
  }
  HOTFIX_CONSTRUCTED(this, record);
}

MapMarchQueueVO::~MapMarchQueueVO() {
  Dispose();
}

bool MapMarchQueueVO::SetAction(const MarchQueue& record, bool isFinishedToo) {
  HOTFIX(this, record, isFinishedToo);
  // The order of the table decides, not that of the record: with both Finished and Garrison
  // present, Garrison wins and gives UnionGarrison, or Collection when DestType is a super mine.
  for (auto [state, action] : kActions) {
    const auto& states = record.state_pairs();
    if (std::none_of(states.begin(), states.end(), [&](auto& pair) { return pair.id() == int(state); })) continue;
    if (state == State::Finished && !isFinishedToo) continue;
    const bool isMining = state == State::Garrison && MapDataUtil::IsUnionSuperMine(DestType);
    ActionType = isMining ? Collection : action;
    return true;
  }
  return false;
}

void MapMarchQueueVO::FindRow() {
  HOTFIX(this);
  // ActionType and StepType are the key, so this has to run again whenever either changes.
  WorldQueueData =
      TableDataMgr::GetTable<WorldQueueTable>()->GetDataByActionAndTargetOwner(int(ActionType), int(StepType));
  if (!WorldQueueData) Debuger::LogError("WorldQueueTable No Find Action={0} Step={1}", int(ActionType), int(StepType));
}

void MapMarchQueueVO::InitTimeInfo() {
  HOTFIX(this);
  if (Progress) QueueTimeInfo->SetLineTime(*Progress);
}

void MapMarchQueueVO::OpenTimer(Delegate<void(int, int)> onUpdate, Action onEnd) {
  HOTFIX(this, onUpdate, onEnd);
  OnUpdateViewInfo = std::move(onUpdate);
  OnEndTime = std::move(onEnd);
}
void MapMarchQueueVO::OpenTimer() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnTimerEvent.Add({this, &MapMarchQueueVO::OnTimer});
}

void MapMarchQueueVO::OnTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  progress(QueueTimeInfo.get());
  if (!QueueTimeInfo->IsTimeEnd()) {
    const int remaining = QueueTimeInfo->RemainTime(), total = QueueTimeInfo->TotalTime();
    OnUpdateViewInfo(remaining, total);
    // Writes the elapsed time back, so that readers of Progress stay current: total 60 with 45
    // remaining gives 15.
    if (Progress) return Progress->set_pass_time(total - remaining);
  }
  // Has to come before Dispose, which drops the callbacks.
  OnEndTime();
  Dispose();
}

void MapMarchQueueVO::RemoveEvent() {
  HOTFIX(this);
  OnUpdateViewInfo = nullptr;
  OnEndTime = nullptr;
}

void MapMarchQueueVO::Dispose() {
  HOTFIX(this);
  RemoveEvent();
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &MapMarchQueueVO::OnTimer});
  Progress = nullptr;
  WorldQueueData = nullptr;
}

// ---- all of them ----

void MapMarchQueueMgr::UpdateMarchQueue(const Records& records) {
  HOTFIX(this, records);
  ClearMarchQueue();
  // Records without an action or with their time used up are left out: total 60 with 60 passed is
  // dropped, total -1 stays.
  for (const MarchQueue& record : records)
    if (record.client_action() && (SecondsLeft(record.progress()) > 0 || IsOpenEnded(record)))
      queue_.push_back(std::make_shared<MapMarchQueueVO>(record));
  std::stable_sort(queue_.begin(), queue_.end(), [](auto& a, auto& b) { return a->QueueID < b->QueueID; });
  OnMarchQueueChanged(queue_);
}

void MapMarchQueueMgr::UpdateOneQueueState(const MarchQueue& record) {
  HOTFIX(this, record);
  const auto found = std::find_if(queue_.begin(), queue_.end(), [&](auto& vo) { return vo->QueueID == record.id(); });
  if (found == queue_.end()) return;
  // A copy of the pointer, so the march lives on through the announcement even if a listener
  // replaces the list.
  const MapMarchQueueVOPtr vo = *found;
  if (!vo->SetAction(record, /*isFinishedToo=*/false)) return;
  vo->FindRow();
  OnMarchStateChanged(vo);
}

const MapMarchQueueMgr::List& MapMarchQueueMgr::GetMarchQueueAll() const {
  HOTFIX(this);
  return queue_;
}
int MapMarchQueueMgr::GetMarchQueueCount() const {
  HOTFIX(this);
  return int(queue_.size());
}
int MapMarchQueueMgr::GetMarchQueueCountAndClear() const {
  HOTFIX(this);
  return GetMarchQueueCount();
}

void MapMarchQueueMgr::RemoveMarchQueueEventAll() {
  HOTFIX(this);
  for (auto& vo : queue_) vo->RemoveEvent();
}

void MapMarchQueueMgr::ClearMarchQueue() {
  HOTFIX(this);
  // The list is emptied before anything is disposed. Disposing is needed because others may still
  // hold a march, and merely dropping the pointer would then leave its timer running.
  for (auto& vo : std::exchange(queue_, {})) vo->Dispose();
}

}  // namespace KorvGame::Map
