/*
 * Declares a popup and the mediator that goes with it. The popup is told what to show through a
 * running flag and a grey flag. The mediator keeps its own running flag and position id between
 * calls, so they don't depend on the view.
 */
#pragma once
// The gold mine's switch: shows whether the mine collects by itself, and asks to change that.

#include "model/city/CityEntityVO.h"
#include "ui/UIBase.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

namespace PB::Proto {
class GoldMineStateResp;
}

class HarvestPopUp : public Mediated<UIPopup> {
 public:
  static constexpr std::string_view changeBtn = "btn";
  static constexpr std::string_view titleLbl = "lblCntr/titleLbl", descLbl = "lblCntr/descLbl",
                                    stateLbl = "lblCntr/stateLbl";
  static constexpr const char *cGreenSprName = "TY_GreenButton1", *cRedSprName = "TY_RedButton1";
  // Carries no payload, so a listener has to take the current state from elsewhere.
  static constexpr Notice<> msg_change_state{"msg_change_state"};

  void OnInit() override;
  void InitLbl();
  void ChangeBtnState(bool running, bool grey);
  void ChangeState(bool running);
};

class HarvestMediator : public WindowMediator<HarvestMediator, HarvestPopUp> {
 public:
  HarvestMediator();

 private:
  void HandleShow(const CityEntityVOPtr& vo);
  void HandleStateResp(const PB::Proto::GoldMineStateResp& answer);
  void HandleGoldSetResp();
  void OnChangeState();
  void AddEvent();

  bool mIsRunning = false;
  int mPosID = 0;
};

}  // namespace KorvGame
