/*
 * Lets the player pick a number of workers for one building and previews what it would bring. The
 * mediator opens the window with a WorkerVO; each move of the slider then redraws the labels, and
 * a running time is redrawn by the timer event as well. Nothing is sent until the choice is
 * confirmed. When the city reports a change to the same building, the view starts again from the
 * new data or closes.
 */
#include "city/resources/WorkerManageWindow.h"

#include "config/CityTables.h"
#include "core/GameDefine.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

KORV_COMPONENT(WorkerManageWindow)
KORV_MEDIATOR(WorkerManageMediator)

namespace {

constexpr const char *kPale = "F5F0B7", *kGreen = "30D78B";

std::string Line(const std::string& caption, const std::string& value, const char* color) {
  return LocalizationMgr::ConcatLanguageText("{0} : {1}", caption, ToColor(value, color));
}

}  // namespace

void WorkerManageWindow::OnInit() {
  HOTFIX(this);
  UIPopup::OnInit();
  amount_.Bind(Trans()[Slider], Trans()[DecBtn], Trans()[IncBtn], {this, &WorkerManageWindow::OnSliderChange});
  Trans()[ConfirmBtn].SetOnClick({this, [this] { Broadcast(ConfirmBtnClick, _sliderNum); }});
}

void WorkerManageWindow::InitView(const std::shared_ptr<WorkerVO>& vo) {
  HOTFIX(this, vo);
  _vo = vo;
  _idleWorker = UIUtil::XLAT("IdleWorker");
  _dispatchWorker = UIUtil::XLAT("DispatchWorker");
  _addition = UIUtil::XLAT(vo->IsShowTime ? "Remain" : "Addition");
  Trans()[TitleLabel].SetText(UIUtil::XLAT("WorkerManage", true, true));
  Trans()[ConfirmLabel].SetText(UIUtil::XLAT("Confirm", true, true));
  // WorkerPlusSpeed counts in ten-thousandths, as RemainTime shows by using 10000 for the normal
  // speed. A value of 500 becomes 5 percent a worker.
  _plusSpeed = vo->WorkerPlusSpeed / 100;
  // This method also runs on a window that is already open, so an earlier subscription is removed
  // before a new one can be added.
  StopTimer();
  if (vo->IsShowTime && vo->WorkProgress) {
    _timeInfo = vo->WorkProgress;
    TimeDataMgr::Instance()->OnTimerEvent.Add({this, &WorkerManageWindow::OnTimer});
  }
  // Comes last because the labels that follow from the slider use the captions, the speed and the
  // time set above.
  InitSlider();
}

// ---- the number ----

void WorkerManageWindow::InitSlider() {
  HOTFIX(this);
  _sliderNumMin = _vo->WorkerNumMin;
  // The limit is what can be reached now: those already here plus the idle ones, capped by the
  // building. With 3 here, 4 idle and a cap of 5 it is 5; with 1 idle it is 4.
  _sliderNumMax = std::min(_vo->WorkerNum + UserDataMgr::Instance()->IdlePeople(), _vo->WorkerNumMax);
  if (auto* slider = Trans()[Slider].slider()) slider->SetEnabled(_sliderNumMax > 0);
  amount_.SetRange(_sliderNumMin, _sliderNumMax);
  amount_.Choose(_vo->WorkerNum);
}

void WorkerManageWindow::OnSliderChange(int workers) {
  HOTFIX(this, workers);
  _sliderNum = workers;
  // Without a building there is nothing to describe; _vo is null before InitView and after
  // closing.
  if (_vo) ShowLabels();
}

// ---- what it means ----

void WorkerManageWindow::ShowLabels() {
  HOTFIX(this);
  // Shows how many the slider could still add.
  Trans()[IdleLabel].SetText(Line(_idleWorker, Str(_sliderNumMax - _sliderNum), kGreen));
  Trans()[DispatchLabel].SetText(Line(_dispatchWorker, Str(_sliderNum), kPale));
  Trans()[UpperLabel].SetText(Str(_sliderNum));
  ShowAddition();
}

void WorkerManageWindow::ShowAddition() {
  HOTFIX(this);
  std::string value = Format("{0}%", _sliderNum * _plusSpeed);
  if (_vo->IsShowTime) {
    // Worked out anew from the time left at this moment, so both a tick and a move of the slider
    // give a current preview.
    _remainTime = _timeInfo ? RemainTime(*_vo, _timeInfo->RemainTime(), _sliderNum) : 0;
    value = DataUtil::SecondsFormat(_remainTime, true);
  }
  Trans()[AddLabel].SetText(Line(_addition, value, kGreen));
}

// Scales the time left by the ratio of the present pace to the chosen one, and rounds up so that a
// started second counts in full.
int WorkerManageWindow::RemainTime(const WorkerVO& vo, int remain, int workers) {
  HOTFIX(vo, remain, workers);
  // In 64 bits, because remain * now can exceed an int: 30,000,000 seconds with 100 workers make
  // 3,000,000,000.
  const int64_t now = vo.WorkerNum, then = workers;
  if (vo.State == CityState::Product) {
    // Production goes on without workers, and each one adds to the basic 10000. With no SpeedAttr
    // and 500 a worker, going from 0 to 10 workers raises the speed from 10000 to 15000, so 300
    // seconds become 200.
    const auto speed = [&vo](int64_t n) { return vo.SpeedAttr + 10000 + float(vo.WorkerPlusSpeed * n); };
    return int(std::ceil(remain * speed(now) / speed(then)));
  }
  // Also keeps the division below from meeting a zero.
  if (now == 0 || then == 0) return remain;  // it needs none
  // Here the pace is proportional to the workers: 100 seconds with 2 of them become 67 with 3.
  return int(std::ceil(float(remain * now) / float(then)));
}

void WorkerManageWindow::OnTimer(TimerProgress progress) {
  HOTFIX(this, progress);
  progress(_timeInfo.get());
  if (_timeInfo->IsTimeEnd()) return StopTimer();
  ShowAddition();
}

void WorkerManageWindow::StopTimer() {
  HOTFIX(this);
  TimeDataMgr::Instance()->OnTimerEvent.Remove({this, &WorkerManageWindow::OnTimer});
}

void WorkerManageWindow::OnPreClose() {
  HOTFIX(this);
  // The subscription has to go before _timeInfo is cleared, since OnTimer uses it without a check.
  StopTimer();
  _timeInfo = nullptr;
  _vo = nullptr;
  Broadcast(PreClose);
}

// ---- when it opens and closes ----

WorkerManageMediator::WorkerManageMediator() {
  On(NotifyPublic::SHOW_WORKER_MANAGE, &WorkerManageMediator::HandleShow);
  On(CityNotifyPublic::UPDATE_BUILD_PUSH, &WorkerManageMediator::HandleUpdateBuild);
}

void WorkerManageMediator::HandleShow(const std::shared_ptr<WorkerVO>& vo) {
  HOTFIX(this, vo);
  if (!vo) return;
  // An open window is reused for the next building, so the confirm listener isn't added a second
  // time.
  if (!View()) {
    if (!OpenOnce(GameDefine::UIPathDefine::WorkerManagePanel, UIMgr::Layer::UI)) return;
    Hear(WorkerManageWindow::ConfirmBtnClick, &WorkerManageMediator::OnConfirm);
  }
  _vo = vo;
  View()->InitView(vo);
}

void WorkerManageMediator::HandleUpdateBuild(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo || !View() || !_vo || vo->ServerID() != _vo->ServerID) return;
  const int kind = vo->BuildData->managetype();
  // A building that is now neither military nor resource is no longer managed here.
  if (kind != ManageType::Military && kind != ManageType::Resource) return CloseView();
  _vo = std::make_shared<WorkerVO>(*vo);
  // Puts the slider back to the building's actual number, so a choice not yet confirmed is
  // dropped.
  View()->InitView(_vo);
}

void WorkerManageMediator::OnConfirm(int num) {
  HOTFIX(this, num);
  // An unchanged number sends nothing and just closes the window.
  if (_vo && num != _vo->WorkerNum) {
    CityProxy::Instance()->SendDispatchWorkerReq(_vo->ServerID, num);
    // Sent right after the request, without waiting for an answer. Going from 2 to 5 workers gives
    // WORKER_IN, from 5 to 2 WORKER_OUT.
    SendNotification(_vo->WorkerNum < num ? NotifyPublic::WORKER_IN : NotifyPublic::WORKER_OUT, _vo->BuildPos);
  }
  CloseView();
}

void WorkerManageMediator::OnPreClose() {
  HOTFIX(this);
  WindowMediator::OnPreClose();
  _vo = nullptr;
}

}  // namespace KorvGame
