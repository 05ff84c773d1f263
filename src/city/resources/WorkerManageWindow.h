#pragma once
// How many workers one building has, and what more or fewer of them would mean for it.

#include "model/city/WorkerDataMgr.h"
#include "ui/AmountPicker.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

class WorkerManageWindow : public UIPopup {
 public:
  static constexpr std::string_view TitleLabel = "Title/Label";
  static constexpr std::string_view IdleLabel = "WorkerInfo/IdleLabel";
  static constexpr std::string_view DispatchLabel = "WorkerInfo/DispatchLabel";
  static constexpr std::string_view AddLabel = "WorkerInfo/AddLabel";
  static constexpr std::string_view Slider = "Slider/Slider";
  static constexpr std::string_view DecBtn = "Slider/DecBtn";
  static constexpr std::string_view IncBtn = "Slider/IncBtn";
  static constexpr std::string_view UpperLabel = "Slider/Upper/Label";
  static constexpr std::string_view ConfirmBtn = "ConfirmBtn";
  static constexpr std::string_view ConfirmLabel = "ConfirmBtn/Label";
  static constexpr Notice<int> ConfirmBtnClick{"ConfirmBtnClick"};  // the workers that shall be there

  void OnInit() override;
  void OnPreClose() override;
  void InitView(const std::shared_ptr<WorkerVO>& vo);

  // What is left of the building's time with that many workers.
  static int RemainTime(const WorkerVO& vo, int remain, int workers);

 private:
  void InitSlider();
  void OnSliderChange(int workers);
  void ShowLabels();
  void ShowAddition();
  void OnTimer(TimerProgress progress);
  void StopTimer();

  std::shared_ptr<WorkerVO> _vo;
  std::shared_ptr<TimeInfo> _timeInfo;  // while a time is shown
  AmountPicker amount_;
  int _sliderNum = 0, _sliderNumMin = 0, _sliderNumMax = 0;
  int _plusSpeed = 0;  // percent a worker
  int _remainTime = 0;
  std::string _idleWorker, _dispatchWorker, _addition;  // captions
};

class WorkerManageMediator : public WindowMediator<WorkerManageMediator, WorkerManageWindow> {
 public:
  WorkerManageMediator();

 private:
  void HandleShow(const std::shared_ptr<WorkerVO>& vo);
  void HandleUpdateBuild(const CityEntityVOPtr& vo);
  void OnConfirm(int num);
  void OnPreClose() override;

  std::shared_ptr<WorkerVO> _vo;
};

}  // namespace KorvGame
