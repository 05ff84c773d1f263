#pragma once

#include "config/TaskTables.h"
#include "events/EventWindow.h"
#include "model/events/DailyTaskDataCenter.h"
#include "ui/Countdown.h"

namespace KorvGame {

// One chore of the day.
class ItemDailyTask : public FindNoder {
 public:
  void OnInit() override;
  void InitItem(const DailyTaskTable::Row& data);

 private:
  void ShowMark(bool isFinished);
  void OnGoClick();
  void OnItemClick();

  DailyTaskTable::Row taskData;
};

// The day's points with the chests along them, the time that is left, and the chores. The daily page and the window of
// its own have the same nodes for it.
class DailyTaskBoard : public Bindable {
 public:
  // The page shows a claimed chest as such also before the day's points are known.
  void InitNoder(SceneObject* root, bool isClaimedFirst);
  void Show(const DailyTaskVO& vo, Panel* rootPanel = nullptr, Widget* bgTex = nullptr);
  void UpdateBoxButtonState();
  void ReleaseToPool();

 private:
  void ShowChores();
  void ShowTime(int secondsLeft);
  void OnBoxClick(int points);

  UITransform root_;
  bool isClaimedFirst_ = false;
  Countdown timeInfo;
  int totalScore = 0;
  Ref<Panel> _rootPanel;
  Ref<Widget> _bgTex;
  std::vector<UITransform> _btns;
  PoolRows<ItemDailyTask> rows_;
};

}  // namespace KorvGame
