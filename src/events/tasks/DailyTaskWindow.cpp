/*
 * Opens TaskMiscWnd rather than DailyTaskWindow when its mediator is called: it marks the task
 * window as open, pushes it and then asks the server for the daily list.
 */
#include "events/tasks/DailyTaskWindow.h"

#include "model/events/DailyTaskProxy.h"
#include "model/events/TaskDataCenter.h"

namespace KorvGame {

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
