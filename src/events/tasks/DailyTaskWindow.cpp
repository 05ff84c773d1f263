// The daily tasks in a window of their own. Nothing opens it: players find them on a page of TaskMiscWnd.

#include "events/tasks/DailyTaskBoard.h"
#include "model/events/DailyTaskProxy.h"
#include "model/events/TaskDataCenter.h"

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
KORV_COMPONENT(DailyTaskWindow)

// Hears nothing; scripts may call it.
class DailyTaskMediator : public BaseMediator<DailyTaskMediator, DailyTaskWindow> {
 public:
  void HandleShowDailyTaskWindow() {
    HOTFIX(this);
    TaskDataCenter::Instance()->SetIsOpenWnd(true);
    UIMgr::Instance()->PushUI(GameDefine::UIPathDefine::TaskMiscWnd, UIMgr::Layer::UI);
    DailyTaskProxy::Instance()->SendQueryDailyTaskListReq();
  }
};
KORV_MEDIATOR(DailyTaskMediator)

}  // namespace KorvGame
