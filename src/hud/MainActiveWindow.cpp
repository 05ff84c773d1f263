/*
 * Paints the row of event buttons and keeps their countdowns going. UpdateView asks the data
 * managers what is on offer, shows or hides each button to match, and lays the row out last. The
 * welfare, mysterious gift and festival clocks share one mechanism: Run subscribes a listener and
 * notes it in a flag, and ShowLeft writes the label and tells the listener when the time is up.
 * The MISC label works differently: it counts down to the end of the day and ticks only between
 * Enabled and Disabled.
 */
#include "hud/MainActiveWindow.h"

#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "model/events/ActivityCenterDataMgr.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/shop/ActivityDataCenter.h"
#include "protocol/Welfare.pb.h"
#include "state/UserDataMgr.h"
#include "util/DataUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(MainActiveWindow)

namespace {

std::string Left(int seconds) {
  return DataUtil::SecondsFormat(seconds, /*isShowDay=*/true);
}

}  // namespace

void MainActiveWindow::OnInit() {
  HOTFIX(this);
  AddEvent();
  UpdateView();
}

void MainActiveWindow::AddEvent() {
  HOTFIX(this);
  Trans()[CenterBtn].SetOnClick({this, &MainActiveWindow::CenterBtnClick});
  Trans()[WelfareBtn].SetOnClick({this, &MainActiveWindow::WelfareBtnClick});
  Trans()[MISCBtn].SetOnClick({this, &MainActiveWindow::MISCBtnClick});
  Trans()[FirstRechargeBtn].SetOnClick({this, &MainActiveWindow::FirstRechargeBtnClick});
  Trans()[MysteriousGiftBtn].SetOnClick({this, &MainActiveWindow::MysteriousGiftBtnClick});
  Trans()[FestivalSuperGiftBtn].SetOnClick({this, &MainActiveWindow::FestivalSuperGiftBtnClick});
}

// The second tick is bound here and released in Disabled, so a window that is switched off does no
// work for it. RefreshTime comes first because _remainTime may be stale from before the window was
// last disabled.
void MainActiveWindow::Enabled() {
  HOTFIX(this);
  RefreshTime();
  TimeDataMgr::Instance()->OnSecondEvent.Add({this, &MainActiveWindow::OnTimer});
}

void MainActiveWindow::Disabled() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnSecondEvent.Remove({this, &MainActiveWindow::OnTimer});
}

// The clock keeps listeners as a bare this with a method, so each one still subscribed has to go
// before the window does. Run returns at once for a flag that is already false, which makes these
// calls harmless for clocks that never started.
void MainActiveWindow::Destroyed() {
  HOTFIX(this);
  UIBase::Destroyed();
  Run(IsTimerRun, false, &MainActiveWindow::OnWelfareTimer);
  Run(MysteriousIsTimeRun, false, &MainActiveWindow::OnMysteriousTimer);
  Run(FestivalSuperGiftTimeRun, false, &MainActiveWindow::OnFestivalSuperGiftTimer);
}

// CloseUp has to come last: the steps before it decide which buttons are hidden, and the layout
// closes the gaps they leave.
void MainActiveWindow::UpdateView() {
  HOTFIX(this);
  UpdateCenter();
  UpdateWelfare();
  UpdateMisc();
  FirstRecharge();
  UpdateMysteriousGift();
  UpdateFestivalSuperGift();
  CloseUp();
}

// Hidden buttons leave no gap.
void MainActiveWindow::CloseUp() {
  HOTFIX(this);
  Nodes::LayOut(Trans()[Grid]);
}

// ---- the buttons ----

void MainActiveWindow::UpdateCenter() {
  HOTFIX(this);
  Trans()[CenterBtn].SetActiveSelf(true);
  Trans()[CenterNum].SetActiveSelf(ActivityCenterDataMgr::Instance()->HasReward() ||
                                   ActivityDataMgr::Instance()->GetActivityIsUnreadRed());
  Trans()[CenterTime].SetActiveSelf(true);
  Trans()[CenterTime].SetText(UIUtil::XLAT("EventCenter"));
}

// While gold is rewarded the button shows that, and for how long.
void MainActiveWindow::UpdateWelfare() {
  HOTFIX(this);
  const auto topUp = WelfareDataMgr::Instance()->GetRechargeGoldActivityData();
  // No data at all counts as not started, which gives the plain icon and no time label.
  const bool isStarted = topUp && topUp->is_start();
  Trans()[WelfareBtn].SetActiveSelf(true);
  Trans()[WelfareBtn].SetSpriteName(isStarted ? "SC_icon05" : "SC_icon01");
  Trans()[WelfareNum].SetActiveSelf(WelfareDataMgr::Instance()->WelfareNum() > 0 ||
                                    ActivityDataMgr::Instance()->GetGiftIsUnreadRed() ||
                                    WelfareDataMgr::Instance()->IsCanReceiveGoldActivityRaward());
  Trans()[WelfareTime].SetActiveSelf(isStarted);
  // Stops the old clock before anything else. This covers the early return below, when the
  // activity is over or carries no progress, and it turns the later Run into a real start, which
  // paints the new time at once instead of returning because the flag is still set.
  Run(IsTimerRun, false, &MainActiveWindow::OnWelfareTimer);
  if (!isStarted || !topUp->has_progress()) return;
  _welfareTime = std::make_shared<TimeInfo>(topUp->progress());
  Run(IsTimerRun, true, &MainActiveWindow::OnWelfareTimer);
}

void MainActiveWindow::UpdateMisc() {
  HOTFIX(this);
  const auto* user = UserDataMgr::Instance();
  const bool isShown = user->IsFirstPay() || user->IsSecondPay();
  Trans()[MISCBtn].SetActiveSelf(isShown);
  if (!isShown) return;
  // _remainTime starts at 0 and is otherwise only as fresh as the last tick, so it is worked out
  // again before it is shown.
  RefreshTime();
  Trans()[MISCTime].SetActiveSelf(true);
  Trans()[MISCTime].SetText(Left(_remainTime));
}

void MainActiveWindow::FirstRecharge() {
  HOTFIX(this);
  const auto* user = UserDataMgr::Instance();
  // Three cases: no first payment yet shows SC_icon03, a first payment with the building offer
  // available shows SC_icon06, and a first payment without that offer hides the button.
  const bool isShown = !user->IsFirstPay() || user->IsBuildReduceCanShow();
  Trans()[FirstRechargeBtn].SetActiveSelf(isShown);
  if (!isShown) return;
  // The member is the opposite of the user's IsFirstPay(): true here means that the first purchase
  // is still to be made. FirstRechargeBtnClick reads it later, so the tap opens what the icon
  // promised.
  _isFirstPay = !user->IsFirstPay();
  Trans()[FirstRechargeBtn].SetSpriteName(_isFirstPay ? "SC_icon03" : "SC_icon06");
}

void MainActiveWindow::UpdateMysteriousGift() {
  HOTFIX(this);
  const bool isOpen = ActivityDataCenter::Instance()->MysteriousGifIsOpen();
  Trans()[MysteriousGiftBtn].SetActiveSelf(isOpen);
  // The flag doubles as a record of what was last shown. If the offer is open and its clock runs,
  // or it is closed and the clock is stopped, nothing is left to do, and the running countdown
  // keeps the time it began with.
  if (isOpen == MysteriousIsTimeRun) return;
  // Fetched before Run, because a start calls the listener immediately and that reads this time.
  if (isOpen) _MysteriousIsTime = ActivityDataCenter::Instance()->MysteriousGifTime();
  Trans()[MysteriousTime].SetActiveSelf(isOpen);
  Run(MysteriousIsTimeRun, isOpen, &MainActiveWindow::OnMysteriousTimer);
}

void MainActiveWindow::UpdateFestivalSuperGift() {
  HOTFIX(this);
  const bool isOpen = WelfareDataMgr::Instance()->IsShowFestivalSuperGift();
  Trans()[FestivalSuperGiftBtn].SetActiveSelf(isOpen);
  if (isOpen) {
    // Created once per opening and then updated in place, ahead of the flag check below, so new
    // progress from the server reaches a countdown that is already running.
    if (!_FestivalSuperGiftTime) _FestivalSuperGiftTime = std::make_shared<TimeInfo>();
    if (const auto gift = WelfareDataMgr::Instance()->Festival_super_gift(); gift && gift->has_progress()) {
      _FestivalSuperGiftTime->SetStartTime(gift->progress().begin_time());
      _FestivalSuperGiftTime->SetTotalTime(gift->progress().total_time());
    }
  }
  if (isOpen == FestivalSuperGiftTimeRun) return;
  // Dropping the time before the stop does no harm: Run calls the listener only on a start.
  if (!isOpen) _FestivalSuperGiftTime = nullptr;
  Trans()[FestivalSuperGiftTime].SetActiveSelf(isOpen);
  Run(FestivalSuperGiftTimeRun, isOpen, &MainActiveWindow::OnFestivalSuperGiftTimer);
}

// ---- their times ----

void MainActiveWindow::RefreshTime() {
  HOTFIX(this);
  // With the day ending at 86400 and a server time of 86100, 300 seconds are left.
  _remainTime = TimeDataMgr::GetTodayEndTime() - TimeDataMgr::Instance()->ServerTime();
}

void MainActiveWindow::OnTimer(int serverTime) {
  HOTFIX(this, serverTime);
  RefreshTime();
  // At zero or below the label keeps its last text rather than showing an empty or negative time.
  if (_remainTime < 1) return;
  Trans()[MISCTime].SetActiveSelf(true);
  Trans()[MISCTime].SetText(Left(_remainTime));
}

// Starts or stops one countdown. The caller must always pair the same flag with the same listener,
// since the flag is the only record of the subscription. Asking for the state it is already in
// does nothing, so a listener is never added twice.
void MainActiveWindow::Run(bool& isRunning, bool run, Listener listener) {
  HOTFIX(this, isRunning, run, listener);
  if (isRunning == run) return;
  // Set before the listener is called below. If the time is already over, that listener calls Run
  // with false, which must find the flag true in order to unsubscribe.
  isRunning = run;
  auto* clock = TimeDataMgr::Instance();
  if (!run) return void(clock->OnTimerEvent.Remove({this, listener}));
  clock->OnTimerEvent.Add({this, listener});
  (this->*listener)({clock, &TimeDataMgr::GetProgress});  // no label waits for the first tick
}

// False once nothing is left.
bool MainActiveWindow::ShowLeft(std::string_view label, TimeInfo* time, const TimerProgress& progress) {
  HOTFIX(this, label, time, progress);
  // No time yet counts as still running, so an offer without one is not closed by its own
  // listener.
  if (!time) return true;
  // Brings the time up to date first; the checks below would otherwise judge the previous tick.
  progress(time);
  if (!time->IsTimeEnd()) Trans()[label].SetText(Left(time->RemainTime()));
  return !time->IsTimeEnd();
}

// When the gold activity ends only its icon and label go. The button itself stays, so the row
// needs no new layout.
void MainActiveWindow::OnWelfareTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  if (ShowLeft(WelfareTime, _welfareTime.get(), progress)) return;
  Trans()[WelfareBtn].SetSpriteName("SC_icon01");
  Trans()[WelfareTime].SetActiveSelf(false);
  Run(IsTimerRun, false, &MainActiveWindow::OnWelfareTimer);
}

void MainActiveWindow::OnMysteriousTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  if (ShowLeft(MysteriousTime, _MysteriousIsTime.get(), progress)) return;
  Trans()[MysteriousGiftBtn].SetActiveSelf(false);
  CloseUp();
  // After the stop the data centre is told as well, so that the next UpdateMysteriousGift finds
  // offer and flag both closed and does not start the clock again.
  Run(MysteriousIsTimeRun, false, &MainActiveWindow::OnMysteriousTimer);
  ActivityDataCenter::Instance()->SetMysteriousGifIsOpen(false);
  ActivityDataCenter::Instance()->RemoveMysteriousGift();
}

void MainActiveWindow::OnFestivalSuperGiftTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  if (ShowLeft(FestivalSuperGiftTime, _FestivalSuperGiftTime.get(), progress)) return;
  Trans()[FestivalSuperGiftBtn].SetActiveSelf(false);
  CloseUp();
  Run(FestivalSuperGiftTimeRun, false, &MainActiveWindow::OnFestivalSuperGiftTimer);
  // Cleared so that the next opening begins with a fresh TimeInfo and not with the one that ran
  // out.
  _FestivalSuperGiftTime = nullptr;
  WelfareDataMgr::Instance()->SetIsShowFestivalSuperGift(false);
}

// ---- taps ----

void MainActiveWindow::CenterBtnClick() {
  HOTFIX(this);
  Notify(ActivityNotifyPublic::ShowActivityCenterWindow);
}
void MainActiveWindow::WelfareBtnClick() {
  HOTFIX(this);
  Notify(NotifyPublic::SHOW_WELFARE_MAIN);
}
// Opens the same window as MysteriousGiftBtnClick, on another tab.
void MainActiveWindow::MISCBtnClick() {
  HOTFIX(this);
  Notify(NotifyPublic::OpenActivityMISC, GiftShopTab::Super, 0);
}
void MainActiveWindow::FirstRechargeBtnClick() {
  HOTFIX(this);
  Notify(_isFirstPay ? NotifyPublic::SHOW_FIRST_RECHARGE : NotifyPublic::SHOW_CITY_BUILD_GIFT,
         FirstRechargeUIFrom::Main);
}
void MainActiveWindow::MysteriousGiftBtnClick() {
  HOTFIX(this);
  Notify(NotifyPublic::OpenActivityMISC, GiftShopTab::Daily, 0);
}
void MainActiveWindow::FestivalSuperGiftBtnClick() {
  HOTFIX(this);
  Notify(ActivityNotifyPublic::ShowFestivalSuperGiftWnd);
}

}  // namespace KorvGame
