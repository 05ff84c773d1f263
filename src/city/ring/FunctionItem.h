#pragma once

#include "config/WorldTables.h"
#include "model/city/CityEntityVO.h"
#include "ui/Countdown.h"
#include "ui/UIBase.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

// Buttons of the ring that look different, or that not everybody gets.
enum ButtonID { kUpgrade = 102, kWorkers = 116, kBoost = 118, kSubscribe = 127, kGlory = 132 };

// One button of a building's ring. On resource buildings two of them show more than their name: what a boost or the
// workers on their way still take, or how many boosts the player has.
class FunctionItem : public UIBase {
 public:
  void OnInit() override;
  void Disabled() override;

  void InitView(const WorldButtonPB& row, const CityEntityVOPtr& vo);

 private:
  static constexpr std::string_view IconSprite = "IconSprite", IconName = "IconName", ContainerBuff = "ContainerBuff",
                                    LabelBuffItem = "ContainerBuff/LabelBuffItem",
                                    LabelBuffDesc = "ContainerBuff/LabelBuffDesc";

  void normalIcon(const WorldButtonPB& row);
  void ShowBuff(bool isItem, bool isGrey);
  void SetGrey(bool isGrey);
  void UpdateGainBtnView(const WorldButtonPB& row, const CityEntityVO& vo);
  void UpdateDispatchBtnView(const WorldButtonPB& row, const CityEntityVO& vo);
  void OnItemClick();
  void CloseTimer();
  void TimerCallback(int left);
  void UpdateResFieldBuffTimeLabel();
  void OnDispatchTimer(int left);
  void AddDispatchTimer();
  void RemoveDispatchTimer();

  WorldButtonPB button;
  Countdown timerID, dispatch_;
  int curProgress = 0;  // seconds that are left of the boost
  TimeInfo timeInfo;    // until the next workers are there
};

}  // namespace KorvGame
