#pragma once
// The daily tasks in a window of their own. Nothing opens it: players find them on a page of TaskMiscWnd.

#include "events/tasks/DailyTaskBoard.h"

namespace KorvGame {

class DailyTaskWindow : public EventWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    BindTitleBar();
    board_.InitNoder(Object(), /*isClaimedFirst=*/false);
  }
  void Started() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "DailyTask");
  }
  void InitWindow(const DailyTaskVO& vo) {
    HOTFIX(this, vo);
    board_.Show(vo);
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    board_.ReleaseToPool();
  }

 private:
  DailyTaskBoard board_;
};

}  // namespace KorvGame
