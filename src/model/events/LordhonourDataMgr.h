#pragma once
// Lord honour: two lists of milestones, one for the castle's level and one for power.

#include <map>
#include <memory>
#include <vector>

#include "config/records/CellRecords.pb.h"
#include "core/PlayerStore.h"
#include "model/events/ActivityType.h"

namespace KorvGame {

namespace PB::Proto {
class ActiveListResp;
class ActivityPairItem;
}  // namespace PB::Proto

enum class LordhonourType { MilitaryCapability = 3, CastleLevel = 4 };

// What the server says of one milestone.
struct LordhonourUnitVO {
  explicit LordhonourUnitVO(const PB::Proto::ActivityPairItem& item);
  int Id;
  FetchedState LordhonourState;
  int Power;
};

// The same of a whole list.
struct LordhonourVO {
  explicit LordhonourVO(const PB::Proto::ActiveListResp& resp);
  int HonourType;
  std::vector<LordhonourUnitVO> VoLst;
};

// A milestone. One without rewards has neither id nor goal.
struct LordhonourData {
  void DefaultState();
  void GeneQuantity();  // measures the player
  void UpdateLordhonourData(const LordhonourUnitVO& unit);

  int CfgId = 0, GoalQuantity = 0, CurrentQuantity = 0;
  FetchedState AwardFetched = FetchedState::CanNotFetch;
  LordhonourType HonourType{};
  google::protobuf::RepeatedPtrField<PB::Table::ItemField> AwardItems;
};

// The milestones of one kind, in their table's order.
class LordhonourDataList {
 public:
  using Milestone = std::shared_ptr<LordhonourData>;

  explicit LordhonourDataList(LordhonourType kind);
  int Count() const;
  Milestone Item(int index) const;  // none outside the list

  void GeneRewardListCastleLv();
  void GeneRewardListPower();
  void DefaultState();
  void GenePerQuatity();
  void UpdateLstData(const LordhonourVO& vo);  // by position, not by id

  const LordhonourType HonourType;
  std::vector<Milestone> HonourLst;
  std::map<int, Milestone> HonourDataDic;

 private:
  void Add(int id, int goal, const PB::Table::ItemList& reward);
};

// Holds both lists.
class LordhonourDataMgr : public PlayerStore<LordhonourDataMgr> {
 public:
  void Init();
  std::shared_ptr<LordhonourDataList> ListOf(int type) const;  // none for another kind

  std::shared_ptr<LordhonourDataList> CastleLvDatas, MilitaryCapabilityDatas;
};

}  // namespace KorvGame
