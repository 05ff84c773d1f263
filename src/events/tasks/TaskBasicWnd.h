#pragma once

#include <array>

#include "config/TaskTables.h"
#include "model/events/TaskProxy.h"
#include "ui/UIBase.h"

namespace KorvGame {

// The first page of the task window: the task that the server recommends, and below it the others in groups of three.
class TaskBasicWnd : public FindNoder {
 public:
  void OnInit() override;
  void SetMainTask();
  void SetOtherTasks();

 private:
  void SetTaskType(UITransform& group, const char* titleKey, const TaskProxy::Tasks& tasks);
  void RefreshTaskTypeUi(const UITransform& group, const char* titleKey, const TaskProxy::Tasks& tasks);
  void ShowTask(const UITransform& row, const PB::Proto::Task& task, const TaskPB& cfg);
  static void ShowCaptions(const UITransform& block, const char* rewardCaption);
  static void ShowRewards(const UITransform& slots, const TaskPB& cfg);

  std::string _jumpPos;
  std::array<UITransform, 7> groups_;  // finished, build, research, wars, Challenge, growup, other
};

}  // namespace KorvGame
