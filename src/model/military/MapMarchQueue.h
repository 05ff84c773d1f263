#pragma once
// The player's own marches that are under way, as the server has told them. Others find the one at a thing on the map
// by its TargetID.

#include <map>
#include <memory>
#include <vector>

#include "core/PlayerStore.h"
#include "model/map/TileData.h"
#include "protocol/March.pb.h"
#include "protocol/Marching.h"
#include "util/TimeDataMgr.h"

namespace KorvGame::PB::Table {
class WorldQueuePB;
}

namespace KorvGame::Map {

std::string NameOf(MarchActionType action);  // also the language key of what the march does
enum class MarchStepType { None = 0, Forward = 1, Execute = 2, Return = 3 };

// One march. While its time runs, it counts down by itself.
class MapMarchQueueVO : public Bindable {
 public:
  explicit MapMarchQueueVO(const PB::Proto::MarchQueue& record);
  ~MapMarchQueueVO() override;

  int QueueID = 0;
  int TargetID = 0;
  MapEntityType TargetType = MapEntityType::Line;
  int DestType = 0;
  MarchActionType ActionType = MarchActionType::None;
  MarchStepType StepType = MarchStepType::None;
  Vec2 TargetTilePos;
  std::shared_ptr<PB::Proto::LineProgress> Progress;              // none once it is over
  std::shared_ptr<const PB::Table::WorldQueuePB> WorldQueueData;  // how it is shown; may be none
  std::shared_ptr<const PB::Proto::BitPlayer> PlayerInfo;
  std::shared_ptr<const PB::Proto::PetInfo> LionData;
  std::map<int, int> AttrDic;  // state_pairs
  std::shared_ptr<TimeInfo> QueueTimeInfo = std::make_shared<TimeInfo>();

  Delegate<void(int remaining, int total)> OnUpdateViewInfo;
  Action OnEndTime;

  void OpenTimer(Delegate<void(int, int)> onUpdate, Action onEnd);  // who shows it; the last one counts
  void OpenTimer();
  void InitTimeInfo();
  void RemoveEvent();
  void Dispose();
  // Takes up what the states say that it does; false when they say nothing.
  bool SetAction(const PB::Proto::MarchQueue& record, bool isFinishedToo);
  void FindRow();

 private:
  void OnTimer(TimerProgress progress);
};
using MapMarchQueueVOPtr = std::shared_ptr<MapMarchQueueVO>;

class MapMarchQueueMgr : public PlayerStore<MapMarchQueueMgr> {
 public:
  using Records = google::protobuf::RepeatedPtrField<PB::Proto::MarchQueue>;
  using List = std::vector<MapMarchQueueVOPtr>;

  Callbacks<const List&> OnMarchQueueChanged;
  Callbacks<const MapMarchQueueVOPtr&> OnMarchStateChanged;

  void UpdateMarchQueue(const Records& records);
  void UpdateOneQueueState(const PB::Proto::MarchQueue& record);
  const List& GetMarchQueueAll() const;  // by their numbers
  int GetMarchQueueCount() const;
  int GetMarchQueueCountAndClear() const;  // which doesn't clear anything
  void RemoveMarchQueueEventAll();
  void ClearMarchQueue();

 private:
  List queue_;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MapMarchQueueMgr, Map::MapMarchQueueVO, Map::MapMarchQueueVOPtr, Map::MarchActionType, Map::MarchStepType;
}
