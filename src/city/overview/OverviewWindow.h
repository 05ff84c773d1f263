/*
 * Declares the nested parts of the overview: a window holds sections, a section holds lines, and a
 * mediator links them to the rest of the game through notices. The window builds its sections and
 * keeps one aside for march updates; a section makes its own lines and gives them back to the
 * pool. A line knows only its id and its time and reports a click without knowing where it leads.
 */
#pragma once
// All that goes on at once: workers, training, research, marches, gifts and wishes, with a way to each.

#include "model/city/CityEntity.h"
#include "model/city/OverviewDataMgr.h"
#include "ui/UIBase.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// A line: something that runs or could run, its time, and the button that leads there.
class OverviewQueueItem : public FindNoder {
 public:
  static constexpr std::string_view nameLabel = "NameLabel";
  static constexpr std::string_view timeProgress = "TimeProgress", progressLabel = "TimeProgress/ProgressLabel";
  static constexpr std::string_view goButton = "GoButton", goButtonLabel = "GoButton/GoLabel";
  static constexpr std::string_view stateLabel = "StateLabel", descLabel = "DescLabel";

  int ItemID = 0;  // what the button reports

  void OnInit() override;
  void Disabled() override;
  void InitWorkerQueueItem(const CityEntity* building);
  void InitTroopQueueItem(const CityEntity* building, int id);
  void InitTechQueueItem(const CityEntity* building, int id);
  // Counts i from 0, over the rows as well as the marches; a row without a march at its index
  // shows a free slot.
  void InitMarchQueueItem(int i, const MapMarchQueueMgr::List& marches, const OverviewPB& row);
  void InitOnlineGiftQueueItem(const OverviewPB& row);
  void InitUnionDonateQueueItem(const OverviewPB& row);
  void InitUnionGiftQueueItem(const OverviewPB& row);
  void InitWishTreeQueueItem(const OverviewPB& row);

 private:
  // Must come first in each set-up, as it stops the old timer and resets what a reused row still
  // shows.
  void Begin(int id, const std::string& nameKey);
  void InitBuildingItem(const CityEntity& building, int id, const char* workText);
  void ShowState(const std::string& key);
  void ShowCount(const char* key, int count);
  void SetTimer(std::shared_ptr<TimeInfo> time);
  void StopTimer();
  void OnTimer(TimerProgress progress);
  void OnGoButtonClick();

  // Often shared with a building, a march or the gift data. Holding a share keeps it valid for
  // OnTimer even if its owner replaces it.
  std::shared_ptr<TimeInfo> timeInfo;
  bool isMarchQueueTimeEnd = false;  // a march that is on its way: its end leaves the march where it is
};

// A section of lines.
class OverviewItem : public UIBase, public IPoolRelease {
 public:
  static constexpr std::string_view nameLabel = "Top/NameLabel", grid = "Grid";

  void InitItem(int id);
  void InitWorkerQueue();
  void InitTroopQueue();
  void InitTechQueue();
  void InitMarchQueue();
  void InitOnlineGiftQueue();
  void InitUnionAffairsQueue();
  void InitWishTreeQueue();
  // Works on the rows InitMarchQueue has made, and does nothing but lay out the grid in sections
  // without them.
  void UpdateMarchQueueItem();
  void ReleaseToPool() override;

 private:
  // May return null; callers must test it.
  OverviewQueueItem* AddRow();
  void Reposition();
  // Filled only by InitMarchQueue, one entry per slot and in the order of the rows.
  std::vector<Ref<OverviewQueueItem>> marchQueueList;
};

class OverviewWindow : public UIPopup {
 public:
  static constexpr std::string_view titleNameLabel = "TitleBG/TitleNameLabel";
  static constexpr std::string_view scrollview = "ScrollView", uitable = "ScrollView/Table";
  static constexpr std::string_view openButton = "OpenButton", openButtonLabel = "OpenButton/Label";

  void OnInit() override;
  void OnPreClose() override;
  // May be called again at any time while open: it releases the old sections and starts over.
  void InitWindow();
  void UpdateMarchQueueData();
  void OnOpenButtonClick();  // closes it
  void Reposition();
  void ReleaseToPool();

 private:
  std::vector<Ref<OverviewItem>> objList;
  // Also an entry of objList, so whatever empties the list must clear this too, or march updates
  // would reach a section in the pool.
  Ref<OverviewItem> marchItem;
};

class OverviewMediator : public WindowMediator<OverviewMediator, OverviewWindow> {
 public:
  OverviewMediator();

 private:
  void HandleShowOverviewWindow();
  void HandleRepositionOverviewWindow();
  void HandleOnOverviewQueueItemClick(int itemId);
  void HandleUpdateMarchQueueData();
  void JumpToBuilding(BuildType type);
  void JumpToUnion(const Notice<>& window);
};

}  // namespace KorvGame
