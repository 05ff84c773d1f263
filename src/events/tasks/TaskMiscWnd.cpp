// The task window with its four tabs, and the way from a task to where it is done.

#include "camera/GameCameraMgr.h"
#include "events/tasks/DailyTaskBoard.h"
#include "events/tasks/TaskBasicWnd.h"
#include "model/city/Area.h"
#include "model/city/CityEntity.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/RingButtons.h"
#include "model/events/DailyTaskProxy.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "model/events/TaskDataCenter.h"
#include "scenes/SceneMgr.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/CheckBox.h"

namespace KorvGame {

// The page of the daily tasks.
class TaskDailyWnd : public FindNoder, public IPoolRelease {
 public:
  void OnInit() override {
    HOTFIX(this);
    // Claimed chests show as claimed from the start, although the score is still 0 until
    // InitWindow brings the day's data.
    board_.InitNoder(Object(), /*isClaimedFirst=*/true);
  }
  void InitWindow(const DailyTaskVO& vo, Panel* rootPanel, Widget* bgTex) {
    HOTFIX(this, vo, rootPanel, bgTex);
    board_.Show(vo, rootPanel, bgTex);
  }
  void UpdateBoxButtonState() {
    HOTFIX(this);
    board_.UpdateBoxButtonState();
  }
  void ReleaseToPool() override {
    HOTFIX(this);
    board_.ReleaseToPool();
  }

 private:
  DailyTaskBoard board_;
};
KORV_COMPONENT(TaskDailyWnd)

// Two pages that aren't open yet.
class TaskAllianceWnd : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
};
KORV_COMPONENT(TaskAllianceWnd)

class TaskVipWnd : public FindNoder {
 public:
  void OnInit() override { HOTFIX(this); }
};
KORV_COMPONENT(TaskVipWnd)

// While it is open it also hears notifications itself.
class TaskMiscWnd : public EventWindow, public IMediator {
 public:
  // The values are the indexes into _tabBtns and _childrenUi, while the nodes are numbered from 1:
  // Daily is 1 and its node is tab2.
  enum Tab { Basic, Daily, Alliance, Vip };

  void OnInit() override;
  void ReleaseToPool() override;
  void OnPreClose() override;
  void Destroyed() override;
  void OpenWithArgs(int n);
  void RedTabUpdate(int n, int num);
  void BasicTaskUpdate();
  void DailyTaskUpdate(const DailyTaskVO& vo);

  std::string MediatorName() const override;
  std::vector<std::string> ListNotificationInterests() const override;
  void HandleNotification(const INotification& notification) override;
  void OnRegister() override { HOTFIX(this); }
  void OnRemove() override { HOTFIX(this); }

 private:
  void InitTabs();
  void OnTabClick(int n);
  void SwitchChildUi(int n);
  void StopHearing();

  std::unique_ptr<CheckBox> _tabCheckBox;  // none once it has closed
  std::vector<Ref<SceneObject>> _tabBtns;
  Ref<TaskBasicWnd> _taskBasicWnd;
  Ref<TaskDailyWnd> _taskDailyWnd;
  std::array<Ref<FindNoder>, 4> _childrenUi;
  bool daily_task_is_update = true;  // the daily page is still to be asked for
};
KORV_COMPONENT(TaskMiscWnd)

void TaskMiscWnd::OnInit() {
  HOTFIX(this);
  _taskBasicWnd = ComUtil::GetSafeComponent<TaskBasicWnd>(Trans()["content/TaskBasicWnd"].gameObject());
  _taskDailyWnd = ComUtil::GetSafeComponent<TaskDailyWnd>(Trans()["content/TaskDailyWnd"].gameObject());
  // Has to follow the order of Tab, because SwitchChildUi compares these indexes with it. The
  // first two pages are also kept under their own types, as the window calls their methods.
  _childrenUi = {_taskBasicWnd, _taskDailyWnd,
                 ComUtil::GetSafeComponent<TaskAllianceWnd>(Trans()["content/TaskAllianceWnd"].gameObject()),
                 ComUtil::GetSafeComponent<TaskVipWnd>(Trans()["content/TaskVipWnd"].gameObject())};
  SetTitleName("Top/NameLabel", "Task");
  InitTabs();
  BindTitleBar();
  // Both badges start from what is already known on the client, without waiting for an answer from
  // the server.
  RedTabUpdate(Basic, TaskProxy::Instance()->GetManorTaskFinishNum());
  RedTabUpdate(Daily, DailyTaskDataCenter::Instance()->ReceiveBoxNum());
  // The badges of the two tabs that aren't open are hidden here once; RedTabUpdate leaves them
  // alone.
  Trans()["typeToggles/tab3/uniontabSpr"].SetActiveSelf(false);
  Trans()["typeToggles/tab4/viptabSpr"].SetActiveSelf(false);
  // Comes last, so that a notification finds the pages and tabs in place. StopHearing undoes it.
  AppFacade::Instance()->RegisterMediator(*this);
}

void TaskMiscWnd::InitTabs() {
  HOTFIX(this);
  std::vector<SceneObject*> tabs;
  for (const char* key : {"task_territory_btn", "DailyTask", "task_alliance_btn", "Button124"}) {
    // The number of tabs collected so far gives both the node and the index: the first pass takes
    // node tab1 and index 0. Both must be read before push_back, and the handler keeps its own
    // copy.
    const UITransform tab = Trans()[Format("typeToggles/tab{0}", tabs.size() + 1)];
    tab.SetText(UIUtil::XLAT(key, true, true));
    tab.SetOnClick({this, [this, n = int(tabs.size())] { OnTabClick(n); }});
    tabs.push_back(tab.gameObject());
  }
  _tabBtns.assign(tabs.begin(), tabs.end());
  _tabCheckBox = std::make_unique<CheckBox>(tabs, [](SceneObject* tab, bool isCurrent) {
    UIUtil::SetColor(tab, isCurrent ? UIUtil::activeColor : UIUtil::deactiveColor);
  });
  // No tab is chosen yet; OpenWithArgs or a click picks the first.
  _tabCheckBox->DeatciveAll();
}

void TaskMiscWnd::OnTabClick(int n) {
  HOTFIX(this, n);
  // Returns before the check box is touched, so the current tab stays marked and its page visible.
  if (n == Alliance || n == Vip) return ToastOfKey("WishingNotOpen");
  if (!_tabCheckBox) return;
  _tabCheckBox->Active(_tabBtns[n].Get());
  // The first click marks the tab but leaves the old page up while the list is asked for;
  // DailyTaskUpdate then switches and clears the flag. Later clicks switch at once without a
  // request.
  if (n == Daily && daily_task_is_update) return DailyTaskProxy::Instance()->SendQueryDailyTaskListReq();
  SwitchChildUi(n);
}

// Chooses a page from code. Unlike a click it neither asks the server nor shows a toast, which
// lets DailyTaskUpdate use it without starting another request.
void TaskMiscWnd::OpenWithArgs(int n) {
  HOTFIX(this, n);
  // Accepts 0 to 3 with the four tabs. Other numbers, and calls after the window has closed,
  // change nothing.
  if (n < 0 || n >= std::ssize(_tabBtns) || !_tabCheckBox) return;
  _tabCheckBox->Active(_tabBtns[n].Get());
  SwitchChildUi(n);
}

void TaskMiscWnd::SwitchChildUi(int n) {
  HOTFIX(this, n);
  // Shows the chosen page and hides the rest in one pass, so two pages are never left visible
  // together. A page whose component wasn't found is passed over.
  for (int i = 0; i < std::ssize(_childrenUi); ++i)
    if (_childrenUi[i]) _childrenUi[i]->Object()->SetActive(i == n);
}

// A count of 0 hides the badge. The first tab shortens large numbers through IntToMax99String, the
// second prints them as they are, and other tabs are ignored.
void TaskMiscWnd::RedTabUpdate(int n, int num) {
  HOTFIX(this, n, num);
  if (n == Basic) {
    Trans()["typeToggles/tab1/manortabSpr"].SetActiveSelf(num > 0);
    Trans()["typeToggles/tab1/manortabSpr/manorredtabLbl"].SetText(UIUtil::IntToMax99String(num, true));
  } else if (n == Daily) {
    Trans()["typeToggles/tab2/everydaytabSpr"].SetActiveSelf(num > 0);
    Trans()["typeToggles/tab2/everydaytabSpr/everydayredtabLbl"].SetText(std::to_string(num));
  }
}

void TaskMiscWnd::BasicTaskUpdate() {
  HOTFIX(this);
  // The page is redrawn only while it is the visible one.
  if (!_taskBasicWnd || !_taskBasicWnd->Object()->ActiveSelf()) return;
  RedTabUpdate(Basic, TaskProxy::Instance()->GetManorTaskFinishNum());
  _taskBasicWnd->SetMainTask();
  _taskBasicWnd->SetOtherTasks();
}

void TaskMiscWnd::DailyTaskUpdate(const DailyTaskVO& vo) {
  HOTFIX(this, vo);
  daily_task_is_update = false;
  // Switches to the page before filling it, so its rows and chests are set up on an active object.
  // The panel and the texture are passed on for the glow of the chests.
  OpenWithArgs(Daily);
  if (_taskDailyWnd) _taskDailyWnd->InitWindow(vo, Object()->Get<Panel>(), Trans()["bgTex"].widget());
}

std::string TaskMiscWnd::MediatorName() const {
  HOTFIX(this);
  // StopHearing removes the mediator under this name, so it must stay the same for as long as the
  // window is registered.
  return "TaskMiscWnd";
}

std::vector<std::string> TaskMiscWnd::ListNotificationInterests() const {
  HOTFIX(this);
  // Each name here has its branch in HandleNotification; a new one needs both.
  return {std::string(NotifyPublic::UPDATE_BOX_BTN_STATE.name), std::string(GiftBagNotifyPublic::ZERO_UPDATE_GIFT.name),
          std::string(NotifyPublic::CLOSE_DAILY_TASK_WINDOW.name)};
}

void TaskMiscWnd::HandleNotification(const INotification& notification) {
  HOTFIX(this, notification);
  if (NotifyPublic::UPDATE_BOX_BTN_STATE == notification.Name()) {
    OpenWithArgs(Daily);
    AudioManager::Instance()->PlaySound(GameSoundEnum::CITY_DAILY_ACTIVITY_REWARD);
    // Repaints only the chests. The score stays that of the last Show, and the claimed states are
    // read anew from DailyTaskDataCenter.
    if (_taskDailyWnd) _taskDailyWnd->UpdateBoxButtonState();
  } else if (GiftBagNotifyPublic::ZERO_UPDATE_GIFT == notification.Name()) {
    // Asks again even if the list was already loaded, since the one on show may be out of date.
    DailyTaskProxy::Instance()->SendQueryDailyTaskListReq();
  } else if (NotifyPublic::CLOSE_DAILY_TASK_WINDOW == notification.Name()) {
    // Sent by the button of a chore, which then leads the player to its target.
    OnCloseBtnClick();
  }
}

void TaskMiscWnd::ReleaseToPool() {
  HOTFIX(this);
  if (_taskDailyWnd) _taskDailyWnd->ReleaseToPool();
}

void TaskMiscWnd::OnPreClose() {
  HOTFIX(this);
  // Hearing ends before the base class closes, so no notification reaches a window that is already
  // going.
  StopHearing();
  EventWindow::OnPreClose();
}

// The facade must not keep a window that went with its scene.
void TaskMiscWnd::Destroyed() {
  HOTFIX(this);
  StopHearing();
}

void TaskMiscWnd::StopHearing() {
  HOTFIX(this);
  // Emptying the pointer marks the window as closed, so a call from Destroyed after one from
  // OnPreClose finds nothing and the mediator is removed only once. OnTabClick and OpenWithArgs
  // check the same pointer.
  if (std::exchange(_tabCheckBox, nullptr)) AppFacade::Instance()->RemoveMediator(MediatorName());
}

// ---- when it opens, and where tasks lead ----

class TaskMainMediator : public WindowMediator<TaskMainMediator, TaskMiscWnd> {
 public:
  // Both numbers share one range with the building kinds. ItemDailyTask sends targets up to 100
  // this way, so its limit and kLand have to agree.
  enum { kSoldiers = 99, kLand = 100 };  // what tasks lead to beside the kinds of buildings

  TaskMainMediator() {
    using M = TaskMainMediator;
    On(NotifyPublic::SHOW_TASK_MAIN_WND, &M::HandleShow);
    On(NotifyPublic::TaskUpdate, &M::HandleTaskUpdate);
    On(NotifyPublic::CLICK_TASK_RECV_REWARD, &M::HandleRecvReward);
    On(NotifyPublic::CLICK_TASK_DETAIL, &M::HandleDetail);
    On(NotifyPublic::TASK_JUMP_TO_BUILDING, &M::HandleJumpToBuilding);
    On(NotifyPublic::TASK_GO, &M::HandleGo);
    On(NotifyPublic::DAILY_TASK_BOX_CHANGE_PUSH, &M::HandleBoxChange);
    On(CityNotifyPublic::Tavern, &M::AskForDailyTasks);
    On(CityNotifyPublic::WB_DAILY_TASK, &M::AskForDailyTasks);
    On(NotifyPublic::UPDATE_DAILY_TASK_DATA, &M::HandleDailyTasks);
  }

 private:
  // Returns true only if this call has opened the window, and marks it as open just then.
  // HandleShow relies on that; HandleDailyTasks goes by View() instead.
  bool OpenWnd() {
    HOTFIX(this);
    if (!OpenOnce(GameDefine::UIPathDefine::TaskMiscWnd, UIMgr::Layer::UI)) return false;
    TaskDataCenter::Instance()->SetIsOpenWnd(true);
    return true;
  }
  void HandleShow() {
    HOTFIX(this);
    // If the window is already open, the request is dropped: nothing is asked from the server and
    // the player's tab stays.
    if (!OpenWnd()) return;
    TaskProxy::Instance()->SendQueryTaskListReq();
    View()->OpenWithArgs(TaskMiscWnd::Basic);
  }
  void HandleTaskUpdate() {
    HOTFIX(this);
    // Without a window nothing needs redrawing, because OnInit of the page reads the tasks itself.
    if (View()) View()->BasicTaskUpdate();
  }
  void HandleRecvReward(int id) {
    HOTFIX(this, id);
    TaskProxy::Instance()->SendRecvRewardReq(id);
  }
  void HandleDetail(int id) {
    HOTFIX(this, id);
    SendNotification(NotifyPublic::SHOW_TASK_DETAIL_WND, id);
  }
  // Elsewhere nobody would hear of a building.
  static bool IsInCity() {
    HOTFIX();
    return SceneMgr::Instance()->CurrSceneType() == SceneType::City;
  }
  void HandleJumpToBuilding(int kind) {
    HOTFIX(this, kind);
    // The target isn't kept, so from elsewhere this only takes the player home.
    if (!IsInCity()) return SendNotification(NotifyPublic::GoToCity);
    if (kind == kLand) return ShowLand();
    // 99 is turned into a kind of barracks first; any other number but 100 is taken as the
    // building kind itself.
    SendNotification(CityNotifyPublic::BUILD_DEMAND_JUMP, kind == kSoldiers ? FindBarracks() : BuildType(kind));
  }
  // Trained soldiers count once they are fetched, wherever they wait.
  static BuildType FindBarracks() {
    HOTFIX();
    // Looks at the highest barracks of each kind in this order and takes the first with soldiers
    // to fetch. A kind that isn't found is skipped, and if nothing waits the answer is Infantry.
    for (BuildType kind : {BuildType::Infantry, BuildType::Range, BuildType::Cavalry, BuildType::Chariot})
      if (const CityEntity* barracks = CityMgr::GetEntitySingle(kind, /*isMaxLv=*/true))
        if (barracks->EntityVO()->State == CityState::Harvest) return kind;
    return BuildType::Infantry;
  }
  // The first that is still wooded: the later ones ask for a larger castle.
  void ShowLand() {
    HOTFIX(this);
    const std::vector<int> wooded = ServerDataMgr::Instance()->GetDisabledLandGroupLst();
    const AreaGroup* forest = wooded.empty() ? nullptr : CityMgr::GetAreaGroup(std::to_string(wooded.front()));
    // With no wooded land left, or no such group in the city, neither the camera nor the unlock
    // window moves.
    if (!forest) return;
    GameCameraMgr::Instance()->MoveToBuilding(forest->Object()->Position(), false);
    SendNotification(NotifyPublic::SHOW_LANDGROUP_UNLOCK_WIN, forest->Object()->Name());
  }
  // Targets up to 100 are in the city, and from elsewhere the way to them leads home first.
  void HandleGo(const std::string& jump) {
    HOTFIX(this, jump);
    int target = 0;
    // A target that isn't a number ends here, before the window closes, so the player still sees
    // the task.
    if (!StrUtil::ReadInt(jump, target)) return Debuger::LogError("A task leads to \"{0}\", which is no place", jump);
    // From outside the city, target 100 leads home and leaves the window open. Target 101 passes
    // this line, so the window closes and the target is sent on, wherever the player is.
    if (!IsInCity() && target <= kLand) return SendNotification(NotifyPublic::GoToCity);
    CloseView();
    SendNotification(NotifyPublic::JUMP_TO_MAIN_WINDOW_POS, target);
  }
  void HandleBoxChange() {
    HOTFIX(this);
    // A closed window needs no update, since OnInit reads the same number when it opens.
    if (View()) View()->RedTabUpdate(TaskMiscWnd::Daily, DailyTaskDataCenter::Instance()->ReceiveBoxNum());
  }
  void AskForDailyTasks() {
    HOTFIX(this);
    DailyTaskProxy::Instance()->SendQueryDailyTaskListReq();
  }
  void HandleDailyTasks(const DailyTaskVO& vo) {
    HOTFIX(this, vo);
    // The result isn't needed: data that arrives while the window is closed opens it on the daily
    // page, and an open window is switched to that page and refilled.
    OpenWnd();
    if (View()) View()->DailyTaskUpdate(vo);
  }
};
KORV_MEDIATOR(TaskMainMediator)

}  // namespace KorvGame
