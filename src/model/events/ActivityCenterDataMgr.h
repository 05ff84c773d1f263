#pragma once
// The catalogue of the activity centre: one entry for each activity, with what the server has said of it.

#include <memory>
#include <string>

#include "core/PlayerStore.h"
#include "util/OrderedMap.h"
#include "util/Property.h"

namespace KorvGame {

namespace PB::Proto {
class ActivityStatusInfo;
}
namespace PB::Table {
class ActivityDataPB;
}

// From 30 on they are the steps of the contest for the towers.
enum class ActivityItemStatus {
  none = 0,
  Ing = 1,
  Wait = 2,
  Forever = 3,
  Removed = 4,
  EndDelay = 5,
  Wait_Hide = 30,
  ResTower_WaitShow = 50,
  ResTower_Allot = 51,
  ResTower_Fight = 52
};

// One activity.
class AcitivityItemData {
 public:
  explicit AcitivityItemData(std::shared_ptr<const PB::Table::ActivityDataPB> pb);
  void UpdateItemData(const PB::Proto::ActivityStatusInfo& info);
  void Update(ActivityItemStatus status, int endTime, bool canFetched);  // and tells the row that shows it

  ActivityItemStatus Status;
  int ActivityId;
  std::string ActivityName, ActivityDesc;  // language keys
  int EndTime = 0;                         // of its state; 0: none
  bool CanFetched = false;                 // a reward waits
  std::string BgTexPath;                   // its icon
  std::shared_ptr<const PB::Table::ActivityDataPB> cfg;
  Delegate<void(const AcitivityItemData&)> OnActivityItemDataChanged;
};

// All of them, by priority.
class AcitivityItemList {
 public:
  using Item = std::shared_ptr<AcitivityItemData>;
  using Items = OrderedMap<int, Item>;

  AcitivityItemList();
  Item operator[](int id) const;  // none for what isn't offered
  KORV_READER(const Items&, ItemDic, itemDic)
  bool CanDraw() const;
  void RemoveByKey(int key);

 private:
  Items itemDic;
};

// Holds the catalogue of the player who has logged in.
class ActivityCenterDataMgr : public PlayerStore<ActivityCenterDataMgr> {
 public:
  void Init();  // at every login, once the tables are there
  bool HasReward() const;

  int m_CurAccActId = 0;         // the spending activity that was tapped last
  bool IsAccActAwaited = false;  // its entry was tapped, and the answer is to open the window

  KORV_STORED(std::shared_ptr<AcitivityItemList>, AcitivityItems);  // none before Init
};

}  // namespace KorvGame
