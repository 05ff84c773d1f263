#pragma once
// A lesson of the guide while it runs, and what its steps show.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/records/TaskRecords.pb.h"
#include "engine/SceneObject.h"
#include "state/SelectInfo.h"

namespace KorvGame {

enum class SceneType;

// What starts a node (NewbieGuidePB.Type).
enum class TriggerType {
  CustomGuide = 0,
  NodeGuide = 1,
  ReceiveTask = 2,
  FinishTask = 3,
  ReceiveTaskReward = 4,
  CitySceneLoad = 5,
  MapSceneLoad = 6,
  BuildComplete = 7
};
// How a step is shown, and what it points at.
enum class GuideType { Dialog = 1, GuideFrame = 2, GuideFinger = 3, Area = 4 };
enum class ParametType { Text = 1, UI = 2, CityTiled = 3, CityBuild = 4, MapRes = 5, MapMonster = 6 };
enum class NpcTowardType { Left = 1, Right = 2 };

// Who says what.
struct DialogInfo {
  DialogInfo() = default;
  DialogInfo(const std::string& text, const PB::Table::KvField* headInfo);

  std::string TargetText;  // a language key
  std::string Name;        // a language key, unless the player speaks
  bool IsPlayer = false;
  NpcTowardType Toward{};
  std::string Picture;
};

// The hint beside a step's target.
struct TipsInfo {
  TipsInfo() = default;
  explicit TipsInfo(const PB::Table::NewbieGuideSubPB* subData);

  bool IsShow = false;
  std::string Text;  // a language key
  Vec2 Position;
};

// A node and its current step. The guide and its overlay share one.
class NewbieGuideVO {
 public:
  using Step = std::shared_ptr<const PB::Table::NewbieGuideSubPB>;

  explicit NewbieGuideVO(const PB::Table::NewbieGuidePB& row);
  void MoveNext();
  ParametType PointsAt() const;  // of the current step
  bool IsSceneTarget() const;

  int GuideID, GroupID;
  TriggerType Type;
  Step LastSubData, SubData;  // none in a node without steps
  SceneType GuideSceneType;
  Ref<SceneObject> TargetObj;  // of the interface
  DialogInfo DialogData;
  TipsInfo TipsData;
  SelectInfo SelectData;
  Vec3 TargetPos, TargetSize;  // of the frame, in the overlay's world
  Vec3 MoveCameraPos;
  bool IsMoveCamera = false;
  bool IsSubEnd = false;  // the last step has been passed
  int ParametOne;
  std::optional<PB::Table::KvField> ParametTwo;

 private:
  std::vector<Step> _guideSubList;
  size_t _index = 0;
};
using NewbieGuideVOPtr = std::shared_ptr<NewbieGuideVO>;

}  // namespace KorvGame
