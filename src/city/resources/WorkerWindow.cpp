/*
 * Lists buildings under three tabs with their workers and what they are doing, and leads from a
 * row to the worker dialog or to the building itself. WorkerDataMgr holds the list and the chosen
 * tab; the view and its rows read from it by index, so it has to be filled before they are drawn.
 * WorkerMediator fills it on show, refreshes it when a building changes and empties it on closing.
 * Rows with a running time follow the timer event on their own.
 */
#include "city/resources/WorkerWindow.h"

#include "camera/GameCameraMgr.h"
#include "core/GameDefine.h"
#include "model/city/CityMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "model/city/RingButtons.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/Tabs.h"

namespace KorvGame {

KORV_COMPONENT(WorkerWindow)
KORV_COMPONENT(WorkerLoopItem)
KORV_MEDIATOR(WorkerMediator)

namespace {

constexpr const char *kPale = "F5F0B7", *kGreen = "30D78B";

struct Tab {
  WorkerShowType type;
  std::string_view toggle;
  const char* text;
};
constexpr Tab kTabs[] = {{WorkerShowType::Build, WorkerWindow::Tab1, "Development"},
                         {WorkerShowType::Military, WorkerWindow::Tab2, "Military"},
                         {WorkerShowType::Resource, WorkerWindow::Tab3, "Resources"}};

// What a building's time is for; none while its workers do something else.
const char* TimeText(const WorkerVO& vo) {
  if (vo.State == CityState::Construct) return "ConstructTime";
  if (vo.State == CityState::Upgrade) return "UpgradeTime";
  // A resource building in production gets no time text either; InitTime shows its speed instead.
  if (vo.State != CityState::Product || vo.ManageType != ManageType::Military) return nullptr;
  return vo.Type == BuildType::University ? "ResearchTime" : "TrainTime";
}

}  // namespace

// ---- the window ----

void WorkerWindow::OnInit() {
  HOTFIX(this);
  UIFullScreen::OnInit();
  // May be null if the node has no list, which is why ShowTab and RefreshList check it.
  _loopTool = Trans()[WorkerLoopTool].loopTool();
  Trans()[CloseButton].SetOnClick({this, &WorkerWindow::OnCloseBtnClick});
  AddWayOut(CloseButton);
  Trans()[RevokeBtn].SetOnClick({this, &WorkerWindow::OnRevoke});
  for (const Tab& tab : kTabs)
    Tabs::Bind(Trans()[tab.toggle], tab.text, {this, [this, type = tab.type] {
                                                 // ShowTab sets _curShowType before it selects the
                                                 // toggle, so a callback set off by that selection
                                                 // ends here instead of calling ShowTab again.
                                                 if (type != _curShowType) ShowTab(type);
                                               }});
}

void WorkerWindow::InitView() {
  HOTFIX(this);
  SetTitleName(NameLabel, "Worker");
  Trans()[EmptyLabel].SetText(UIUtil::XLAT("Worker_None"));
  // Opens on the tab kept in the data manager rather than on a fixed one.
  ShowTab(WorkerDataMgr::Instance()->TabType);
  RefreshCount();
}

void WorkerWindow::ShowTab(WorkerShowType type) {
  HOTFIX(this, type);
  // Both copies change together and before the list is counted: GetListCount takes no argument, so
  // it has to find the new type in the manager.
  _curShowType = WorkerDataMgr::Instance()->TabType = type;
  for (const Tab& tab : kTabs)
    if (tab.type == type) Tabs::Select(Trans()[tab.toggle]);
  if (_loopTool) _loopTool->Init(WorkerDataMgr::Instance()->GetListCount());
  RefreshButton();
  RefreshEmpty();
}

void WorkerWindow::RefreshList() {
  HOTFIX(this);
  if (!_loopTool) return;
  const int count = WorkerDataMgr::Instance()->GetListCount();
  // A list without rows has nothing to refresh and is set up from the start. Otherwise Refresh is
  // used, unlike on a change of tab.
  if (_loopTool->GetItemList<LoopItem>().empty())
    _loopTool->Init(count);
  else
    _loopTool->Refresh(count);
  RefreshEmpty();
}

void WorkerWindow::RefreshEmpty() {
  HOTFIX(this);
  Trans()[EmptyLabel].SetActiveSelf(WorkerDataMgr::Instance()->GetListCount() == 0);
}

void WorkerWindow::RefreshCount() {
  HOTFIX(this);
  const auto line = [](const char* key, int count) {
    return LocalizationMgr::ConcatLanguageText("{0}: {1}", UIUtil::XLAT(key), Str(count));
  };
  Trans()[IdleLable].SetText(line("IdleWorker", UserDataMgr::Instance()->IdlePeople()));
  Trans()[TotalLabel].SetText(line("TotalWorker", UserDataMgr::Instance()->PeopleLimit()));
}

// Builders can't be called off their work, but more of them can be had.
void WorkerWindow::RefreshButton() {
  HOTFIX(this);
  const bool isBuild = _curShowType == WorkerShowType::Build;
  // The build tab offers this button until the first payment has been made; the other tabs show it
  // regardless.
  Trans()[RevokeBtn].SetActiveSelf(!isBuild || !UserDataMgr::Instance()->IsFirstPay());
  Trans()[RevokeLabel].SetText(UIUtil::XLAT(isBuild ? "GainMore" : "RevokeAll", true, true));
}

void WorkerWindow::OnRevoke() {
  HOTFIX(this);
  // The same button has two jobs, matching the captions set in RefreshButton. Outside the build
  // tab, the request carries the number of the tab's type less 1.
  if (_curShowType == WorkerShowType::Build)
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_FIRST_RECHARGE, FirstRechargeUIFrom::Woeker);
  else
    CityProxy::Instance()->SendRevokeWorkerReq(int(_curShowType) - 1);
}

// ---- a building in it ----

void WorkerLoopItem::OnInit() {
  HOTFIX(this);
  Trans()[ManageButton].SetOnClick({this, &WorkerLoopItem::OnManage});
  // The row as a whole is clickable as well as its button: the button opens the worker dialog, the
  // rest leads to the building.
  Trans().Root().SetOnClick({this, &WorkerLoopItem::OnRow});
}

void WorkerLoopItem::InitView(int index) {
  HOTFIX(this, index);
  // Rows count from 1 and the manager's items from 0.
  const std::shared_ptr<WorkerVO> vo = WorkerDataMgr::Instance()->GetItemVO(index - 1);
  if (!vo) return Debuger::LogError("WorkerLoopItem InitView() No Find WorkerVO {0}", index);
  _workerVO = vo;
  Trans()[Icon].SetSpriteName(vo->Icon);
  // With 3 of 4 workers the bar is filled to 0.75. A building without places for workers gets 0
  // instead of a division by zero.
  if (Sprite* fill = Trans()[Progress].sprite())
    fill->SetFillAmount(vo->WorkerNumMax > 0 ? float(vo->WorkerNum) / vo->WorkerNumMax : 0);
  Trans()[WorkerLabel].SetText(
      LocalizationMgr::ConcatLanguageText("[30D78B]{0}[-][F5F0B7]/{1}[-]", vo->WorkerNum, vo->WorkerNumMax));
  Trans()[BuildLabel].SetText(LocalizationMgr::ConcatLanguageText(
      "[b]{0} {1}[-]", ToColor(UIUtil::XLAT(vo->Name), kPale),
      LocalizationMgr::ConcatLanguageText("[30D78B]{0}:{1}[-]", UIUtil::BeforeColon("Lv"), Str(vo->Level))));
  Trans()[ManageLabel].SetText(UIUtil::XLAT("Manager", true));
  // Reads _workerVO, so it has to follow the assignment above.
  InitTime();
}

void WorkerLoopItem::InitTime() {
  HOTFIX(this);
  // A row can be given another building or be enabled again, so an earlier subscription is ended
  // before the state is judged anew.
  StopTimer();
  // Both callers make sure that _workerVO is set.
  const WorkerVO& vo = *_workerVO;
  if (const char* text = TimeText(vo)) {
    // Cleared so that no text of a former building remains; OnTimer writes the caption and the
    // time.
    Trans()[TimeLabel].SetText("");
    _timeProgressStr = text;
    _timeInfo = vo.WorkProgress;
    if (_timeInfo) TimeDataMgr::Instance()->OnTimerEvent.Add({this, &WorkerLoopItem::OnTimer});
  } else if (vo.ManageType == ManageType::Resource &&
             (vo.State == CityState::Product || vo.State == CityState::Harvest)) {
    // The basic yield and the additional one stay apart: 100 and 20 read "100/h+20/h".
    const std::string speed = Format("{0}/h+{1}/h", vo.ProductBaseSpeed, vo.ProductPlusSpeed);
    Trans()[TimeLabel].SetText(
        LocalizationMgr::ConcatLanguageText("{0} : {1}", UIUtil::XLAT("ProductSpeed"), ToColor(speed, kGreen)));
  } else {
    Trans()[TimeLabel].SetText(UIUtil::XLAT("IdleState"));
  }
}

void WorkerLoopItem::OnTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  // Needs no null check, because InitTime subscribes just when there is a time, and unsubscribes
  // before it replaces it.
  progress(_timeInfo.get());
  if (_timeInfo->IsTimeEnd()) return StopTimer();
  Trans()[TimeLabel].SetText(
      LocalizationMgr::ConcatLanguageText("{0} : {1}", UIUtil::XLAT(_timeProgressStr),
                                          ToColor(DataUtil::SecondsFormat(_timeInfo->RemainTime(), true), kGreen)));
}

// Its time goes on when the list comes back from behind another window.
void WorkerLoopItem::Enabled() {
  HOTFIX(this);
  // The row may be enabled before InitView has given it a building.
  if (_workerVO) InitTime();
}

void WorkerLoopItem::Disabled() {
  HOTFIX(this);
  // A row that isn't shown takes no part in the timer event; Enabled subscribes it again if its
  // building still has a time.
  StopTimer();
}

void WorkerLoopItem::StopTimer() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &WorkerLoopItem::OnTimer});
}

void WorkerLoopItem::OnManage() {
  HOTFIX(this);
  if (_workerVO) AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_WORKER_MANAGE, _workerVO);
}

// Leads to the building.
void WorkerLoopItem::OnRow() {
  HOTFIX(this);
  // The building may have left the city since the list was made, in which case the click does
  // nothing.
  const CityEntity* entity = _workerVO ? CityMgr::GetEntityBySID(_workerVO->ServerID) : nullptr;
  if (!entity) return;
  const CityEntityVOPtr vo = entity->EntityVO();
  GameCameraMgr::Instance()->MoveToBuilding(vo->Position, /*isSmoothTranslation=*/false);
  AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_BUILD_FUNCTION, vo);
  // Comes last because HandleHide answers it by closing the window this row belongs to.
  AppFacade::Instance()->SendNotification(NotifyPublic::HIDE_WORKER);
}

// ---- when it opens and closes ----

WorkerMediator::WorkerMediator() {
  On(CityNotifyPublic::WB_GONG_REN_GUAN_LI, &WorkerMediator::HandleManage);
  On(NotifyPublic::SHOW_WORKER, &WorkerMediator::HandleShow);
  On(NotifyPublic::HIDE_WORKER, &WorkerMediator::HandleHide);
  On(CityNotifyPublic::UPDATE_BUILD_PUSH, &WorkerMediator::HandleUpdateBuild);
  On(NotifyPublic::FIRST_RECHARGE_PAY_PUSH, &WorkerMediator::HandleFirstPay);
}

void WorkerMediator::HandleManage(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return;
  // With nobody in the building and nobody idle there is no one to assign, so the list is shown,
  // where workers can be called back from other buildings.
  if (vo->WorkerNum == 0 && UserDataMgr::Instance()->IdlePeople() == 0) return HandleShow();
  SendNotification(NotifyPublic::SHOW_WORKER_MANAGE, std::make_shared<WorkerVO>(*vo));
}

void WorkerMediator::HandleShow() {
  HOTFIX(this);
  // The list is filled before the window opens, because InitView counts it straight away. The flag
  // is true just for a new opening, not for a window that is already there.
  WorkerDataMgr::Instance()->InitList(/*isShowType=*/!View());
  if (View()) return View()->Show();
  if (!OpenOnce(GameDefine::UIPathDefine::WorkerPanel, UIMgr::Layer::UI)) return;
  // Reached once for each opening, since an open window has returned above.
  Watch(ServerDataMgr::Instance()->OnItemChanged, &WorkerMediator::OnItemChanged);
  View()->InitView();
}

void WorkerMediator::HandleHide() {
  HOTFIX(this);
  CloseView();
}

void WorkerMediator::HandleUpdateBuild(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return;
  // Runs with or without a window, and so before the check below.
  WorkerDataMgr::Instance()->UpdateWorkerInfo(*vo, View());
  if (!View()) return;
  // Passes false, as for a window that is already open, and comes before RefreshList so that the
  // rows are drawn from the new list.
  WorkerDataMgr::Instance()->InitList(false);
  View()->RefreshList();
}

void WorkerMediator::HandleFirstPay() {
  HOTFIX(this);
  // A first payment takes the button off the build tab, so it is judged again at once.
  if (View()) View()->RefreshButton();
}

void WorkerMediator::OnItemChanged(int id, int count, int change) {
  HOTFIX(this, id, count, change);
  // Any item change redraws the worker counts; the id isn't looked at.
  if (View()) View()->RefreshCount();
}

void WorkerMediator::OnPreClose() {
  HOTFIX(this);
  WorkerDataMgr::Instance()->RemoveList();
  WindowMediator::OnPreClose();
}

}  // namespace KorvGame
