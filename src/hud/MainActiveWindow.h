#pragma once
// The row of events and offers at the top of the main screen. Each button shows itself while there is something behind
// it, most of them with the time that is left.

#include "ui/UIBase.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

class MainActiveWindow : public UIBase {
 public:
  static constexpr std::string_view Grid = "Grid", CenterBtn = "Grid/CenterBtn", CenterNum = "Grid/CenterBtn/Num",
                                    CenterTime = "Grid/CenterBtn/Time", WelfareBtn = "Grid/WelfareBtn",
                                    WelfareNum = "Grid/WelfareBtn/Num", WelfareTime = "Grid/WelfareBtn/Time",
                                    MISCBtn = "Grid/MISCBtn", MISCTime = "Grid/MISCBtn/Time",
                                    FirstRechargeBtn = "Grid/FirstRechargeBtn",
                                    MysteriousGiftBtn = "Grid/MysteriousGiftBtn",
                                    MysteriousTime = "Grid/MysteriousGiftBtn/Time",
                                    FestivalSuperGiftBtn = "Grid/FestivalSuperGiftBtn",
                                    FestivalSuperGiftTime = "Grid/FestivalSuperGiftBtn/Time";

  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void Destroyed() override;

  void AddEvent();
  void UpdateView();

  void CenterBtnClick();
  void WelfareBtnClick();
  void MISCBtnClick();
  void FirstRechargeBtnClick();
  void MysteriousGiftBtnClick();
  void FestivalSuperGiftBtnClick();

 private:
  using Listener = void (MainActiveWindow::*)(TimerProgress);

  void UpdateCenter();
  void UpdateWelfare();
  void UpdateMisc();
  void RefreshTime();
  void FirstRecharge();
  void UpdateMysteriousGift();
  void UpdateFestivalSuperGift();
  void CloseUp();

  void OnTimer(int serverTime);
  void OnWelfareTimer(TimerProgress progress);
  void OnMysteriousTimer(TimerProgress progress);
  void OnFestivalSuperGiftTimer(TimerProgress progress);

  void Run(bool& isRunning, bool run, Listener listener);
  bool ShowLeft(std::string_view label, TimeInfo* time, const TimerProgress& progress);

  bool IsTimerRun = false, MysteriousIsTimeRun = false, FestivalSuperGiftTimeRun = false;
  std::shared_ptr<TimeInfo> _MysteriousIsTime;  // the offer's own
  std::shared_ptr<TimeInfo> _FestivalSuperGiftTime, _welfareTime;
  bool _isFirstPay = true;  // the first purchase is offered, else the city-building gift
  int _remainTime = 0;      // seconds of this day
};

}  // namespace KorvGame
