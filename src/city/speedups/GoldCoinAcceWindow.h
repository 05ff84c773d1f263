#pragma once
// Whatever runs can be finished at once for gold: building, training, healing, research, the forge, the wait between
// two donations. The window shows how long it would still take, and the price.

#include "model/city/CityEntityVO.h"
#include "state/ServerDataMgr.h"
#include "ui/Countdown.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class GoldCoinAcceWindow : public UIPopup {
 public:
  static constexpr std::string_view DescLabel = "DescLabel", RemainingTimeCaption = "RemainingTime/Caption",
                                    RemainingTimeLabel = "RemainingTime/Label";
  static constexpr std::string_view AccelerateBtn = "AccelerateBtn", GoldCoinNum = "AccelerateBtn/GoldCoinNum",
                                    CompleteBtn = "CompleteBtn";
  static constexpr Notice<> Accelerate{"accelerate"}, Complete{"complete"};

  void OnInit() override;
  void OnPreClose() override;
  void InitLabel();
  void InitTimer(int remainingTime);
  void SetDescLabel(const std::string& text);
  void SetAccelerateBtnLabel(const std::string& text);
  void SetGoldCoinNumLabel(int price);
  void SetRemainingTimeLabel(int seconds);
  void SetGoldCoinColor(const Color& color);

 private:
  void TimerCallback();

  Countdown m_remainingTime;
};

struct GoldCoinAcceBuilder {
  Action AcceCallbackFunc;  // asks the server
  int RemainingTime = 0;
};

class GoldCoinAcceMediator : public WindowMediator<GoldCoinAcceMediator, GoldCoinAcceWindow> {
 public:
  GoldCoinAcceMediator();

 private:
  void HandleShowGoldCoinAcceWindow(const CityEntityVOPtr& vo);
  void HandleShowWindowOfFinishResearch(int remainingTime);
  void HandleShowWindowOfFinishForgeEquip(const std::vector<int>& args);  // seconds, what is forged
  void HandleShowWindowOfClearDonateCd(int remainingTime);
  void HandleGoldCoinAcceResp();
  bool Show(GoldCoinAcceBuilder with);
  void InitWindow(int price);
  void InitWindowOfFinishResearch();
  void InitWindowOfFinishForgeEquip();
  void InitWindowOfClearDonateCd();
  void OnAcceClick();
  void OnCompleteClick();
  void ActiveClose();

  GoldCoinAcceBuilder builder;
  bool bDiamondEnough() const {
    HOTFIX(this);
    return GoldHeld() >= price_;
  }
  int price_ = 0;
};

}  // namespace KorvGame
