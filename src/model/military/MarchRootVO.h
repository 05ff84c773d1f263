#pragma once
// A march's line as the server last told it. A later record makes a new one.

#include "model/military/MapMarchQueue.h"
#include "model/military/TroopsInfo.h"

namespace KorvGame::Map {

class MarchRootVO : public IEntityVO {
 public:
  MarchRootVO() = default;
  explicit MarchRootVO(const PB::Proto::ArmyLine& line);
  // The chosen troops' way to a stage of the campaign, of which no server knows.
  MarchRootVO(Vec2 worldStart, Vec2 worldEnd, int id, int startTime);

  Vec2 StartPos, TargetPos;  // tiles
  Vec2 WorldStartPos;        // where the troops stood when they turned back, if they did
  Vec2 WorldTargetPos;
  Vec2 WorldDir;  // as long as the line
  std::shared_ptr<const PB::Proto::BitPlayer> PlayerInfo;
  int StartTime = 0, EndTime = 0, TotalTime = 0, PassTime = 0;
  float Speed = 0;  // world units a second
  std::shared_ptr<const PB::Proto::LineProgress> Progress;
  TroopsInfoPtr TroopsData = std::make_shared<TroopsInfo>(), HurtTroopsData = std::make_shared<TroopsInfo>();
  MarchActionType ActionType = MarchActionType::None;
  MarchStepType StepType = MarchStepType::None;
  bool IsBack = false;
  std::shared_ptr<const PB::Proto::PetInfo> LionPetInfo;
  int DestUserID = 0, DestUnionID = 0;              // whose the target is
  int DestOccupyUserID = 0, DestOccupyUnionID = 0;  // who holds it
  std::shared_ptr<BelongOccuyState> BelongOccuyStateType = std::make_shared<BelongOccuyState>();

  bool IsLineStart() const;
  bool IsFromSelf() const;
  bool IsToSelf() const;
  bool IsFromUnion() const;
  bool IsToUnion() const;
  bool IsOccupySelf() const;
  bool IsOccupyUnion() const;
  bool IsMyBelong() const;
  bool IsMyOccupy() const;
  virtual void Dispose();
};
using MarchRootVOPtr = std::shared_ptr<MarchRootVO>;

// The march of a rally's launcher, which has items of its own to hurry and recall it.
bool LeadsRally(MarchActionType action);

// Measures of formations, in world units.
struct MarchActData {
  float FormationLineWidth = 0, FormationLineStep = 0, FormationHeadStep = 0, FormationTailStep = 0;
  std::vector<Vec2> FormationMove;
  std::vector<Vec3> FormationAction;
  float UnitScaleMove = 0, UnitScaleAction = 0, UnitSpeed = 0;
  std::vector<int> UnitStepCount;
};
struct BaseMarchActData : MarchActData {
  BaseMarchActData();
};

struct MarchConfig {
  static constexpr float ActionTime = 3;            // seconds that troops are seen to fight
  static constexpr float ActPositionRatio = 0.45f;  // how far before their target they stand
  static const Map::BaseMarchActData& BaseMarchActData();
};

// Named constants, and attributes of the companion.
struct MapArgConst {
  static constexpr const char *MarchSpeedUp = "marchspeedup", *RallyMarchSpeedUp = "rally_marchspeedup",
                              *MarchReCall = "marchrecall", *RallyRecall = "recall_group_cfg_id",
                              *AtkMonsterMarchSpeedup = "AtkMonsterMarchSpeedup", *ExpedQueueLimit = "ExpedQueueLimit";
};

// Clips of the soldiers' figures.
struct MapArmyAnimatorType {
  static constexpr const char *attackback = "attackback", *attackforward = "attackforward",
                              *attackright = "attackright", *attackrightback = "attackrightback",
                              *attackrightforward = "attackrightforward", *standback = "standback",
                              *standforward = "standforward", *standright = "standright",
                              *standrightback = "standrightback", *standrightforward = "standrightforward",
                              *walkback = "walkback", *walkforward = "walkforward", *walkright = "walkright",
                              *walkrightback = "walkrightback", *walkrightforward = "walkrightforward";
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::MapArgConst, Map::MarchRootVO, Map::MarchRootVOPtr;
}
