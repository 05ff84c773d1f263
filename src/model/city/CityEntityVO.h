#pragma once
// One building of the player's city as the client sees it: the server's record joined with its rows. Every update of
// the server makes a new one.

#include <memory>
#include <string>
#include <vector>

#include "config/BuildType.h"
#include "fsm/Entity.h"
#include "protocol/CityRecords.pb.h"
#include "protocol/Records.pb.h"
#include "util/TimeInfo.h"

namespace KorvGame {

namespace PB::Table {
class BuildGloryPB;
class BuildLvPB;
class BuildPB;
}  // namespace PB::Table

using PB::Proto::AttrKV;
using PB::Proto::BuildInfo;

class CityEntityVO : public IEntityVO {
 public:
  CityEntityVO() = default;
  // Must be built while the building's present entity is still registered: its state is compared with what is shown.
  explicit CityEntityVO(const BuildInfo& info);

  Ref<SceneObject> EntityTrans;  // written by the entity
  int PositionID = 0;            // the plot it stands on
  Vec3 Position;
  std::shared_ptr<const PB::Table::BuildLvPB> LvData, NextLvData;  // none for an unknown level; none at the top level
  std::shared_ptr<const PB::Table::BuildPB> BuildData;
  BuildType Type = BuildType::Null;
  int Level = 0;
  CityState State = CityState::Null;        // written by the state machine
  std::shared_ptr<TimeInfo> BuildTimeInfo;  // construction, upgrade or dismantling; none when nothing runs
  std::shared_ptr<TimeInfo> WorkTimeInfo;   // training, healing, research, production
  std::vector<AttrKV> Attributes;
  float SpeedAttribute = 0;
  int ProductID = 0, ProductNum = 0;
  bool IsFreeBuild = false;  // written by the progress display: the rest can be finished for free
  int WorkerNum = 0;
  bool IsLocked = false;
  int LastUpdateProgressTime = 0;
  float Completeness = 0;  // of the running work, at that time
  std::shared_ptr<const PB::Table::BuildGloryPB> CurrGlory, NextGlory;

  bool IsCanUnLock() const;
};
using CityEntityVOPtr = std::shared_ptr<CityEntityVO>;

enum class BuffType;

namespace CityUtil {
CityState AnalyticState(const BuildInfo& infoData, BuildType type, int level);
CityState CheckImmediate(CityState defaultState, const BuildInfo& infoData, int level);
std::shared_ptr<TimeInfo> AnalyticTime(const PB::Proto::Progress* progress);
std::string GetBuildEffect(BuildType type);  // of building and upgrading
// Whether that boost of the city also comes as an item of the gift packs.
bool IsCityGainGiftItem(BuffType type, int propId);
}  // namespace CityUtil

struct CityConst {};

// Who can walk about the city.
struct CityAnimPrefabName {
  static constexpr const char* PatrolMan = "PatrolMan";
  static constexpr const char* Villager = "Villager";
};

}  // namespace KorvGame
