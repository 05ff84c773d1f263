/*
 * Shows and switches the automatic harvest of a gold mine. The mediator remembers the mine it was
 * called for and asks for its state; only the answer opens the popup. A click on the button sends
 * the opposite state as a request, and the view changes when that is answered. Answers that belong
 * to another mine than the remembered one are dropped.
 */
#include "city/resources/HarvestPopUp.h"

#include "core/GameDefine.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "model/city/RingButtons.h"
#include "net/NetSocketMgr.h"
#include "protocol/City.pb.h"
#include "ui/ConstColor.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

KORV_COMPONENT(HarvestPopUp)
KORV_MEDIATOR(HarvestMediator)

namespace {

// All that differs between the two states, kept together so that button, text and colours can't
// fall out of step.
struct Face {
  const char *sprite, *button, *status, *color;
  Color contour;
};
// The button names the action and the label the state: while the harvest is off, the button says
// start.
constexpr Face kOff{HarvestPopUp::cGreenSprName, "Goldmine_Auto_Gain_Start_Button", "Goldmine_Auto_Gain_Unstart_Status",
                    "d2d2d2", Color::Hex(0x0C3624FF)};
constexpr Face kOn{HarvestPopUp::cRedSprName, "Goldmine_Auto_Gain_Close_Button", "Goldmine_Auto_Gain_Start_Status",
                   "f5f0b7", ConstColor::RedBtnLblContour};

// Grey below this: a mine of level 4 can't be switched, one of level 5 can.
constexpr int kLowestSwitchLevel = 5;

}  // namespace

// ---- the window ----

void HarvestPopUp::OnInit() {
  HOTFIX(this);
  UIPopup::OnInit();
  // The popup only passes the click on; the mediator hears it through AddEvent and decides.
  Relay(changeBtn, msg_change_state);
}

void HarvestPopUp::InitLbl() {
  HOTFIX(this);
  Trans()[titleLbl].SetText(UIUtil::XLAT("Goldmine_Auto_Gain_Title", true, true));
  Trans()[descLbl].SetText(ToColor(UIUtil::XLAT("Goldmine_Auto_Gain_Txt"), "d2d2d2"));
}

void HarvestPopUp::ChangeBtnState(bool running, bool grey) {
  HOTFIX(this, running, grey);
  // A grey button always wears the off face, even if the harvest is reported as running.
  ChangeState(running && !grey);
  UIUtil::SetBtnGray(Trans()[changeBtn], grey);
}

void HarvestPopUp::ChangeState(bool running) {
  HOTFIX(this, running);
  const Face& face = running ? kOn : kOff;
  Trans()[changeBtn].SetSpriteName(face.sprite);
  Trans()[changeBtn].SetText(UIUtil::XLAT(face.button, true, true));
  if (Label* label = Trans()[changeBtn].label()) label->SetOutline(true, face.contour);
  Trans()[stateLbl].SetText(ToColor(UIUtil::XLAT(face.status), face.color));
}

// ---- what the server says ----

HarvestMediator::HarvestMediator() {
  On(CityNotifyPublic::WB_GONG_NENG, &HarvestMediator::HandleShow);
  On(CityNotifyPublic::GOLD_MINE_STATE_RESP, &HarvestMediator::HandleStateResp);
  On(CityNotifyPublic::GOLD_MINE_SET_RESP, &HarvestMediator::HandleGoldSetResp);
}

void HarvestMediator::HandleShow(const CityEntityVOPtr& vo) {
  HOTFIX(this, vo);
  if (!vo) return;
  // Stored before asking, as the answer is checked against it.
  mPosID = vo->PositionID;
  CityProxy::Instance()->SendGoldStateReq(mPosID);
}

void HarvestMediator::HandleStateResp(const PB::Proto::GoldMineStateResp& answer) {
  HOTFIX(this, answer);
  // If mine 7 is opened while the answer for mine 3 is still on its way, that answer no longer
  // fits and is dropped.
  if (Net::Answered(&PB::Proto::GoldMineStateReq::id, mPosID) != mPosID) return;
  mIsRunning = answer.is_auto_harvest();
  // Listeners are added only when the window has just been opened; on each answer they would pile
  // up and one click would send several requests.
  if (OpenOnce(GameDefine::UIPathDefine::BuildHarvestPanel, UIMgr::Layer::UI)) AddEvent();
  if (!View()) return;
  View()->InitLbl();
  View()->ChangeBtnState(mIsRunning, /*grey=*/answer.level() < kLowestSwitchLevel);
}

void HarvestMediator::OnChangeState() {
  HOTFIX(this);
  // mIsRunning stays as it is until the answer comes, so a request that fails leaves the view
  // correct.
  CityProxy::Instance()->SendGoldSetReq(mPosID, !mIsRunning);
}

void HarvestMediator::HandleGoldSetResp() {
  HOTFIX(this);
  if (Net::Answered(&PB::Proto::GoldHarvestSetReq::id, mPosID) != mPosID) return;
  // Takes the state that was asked for rather than flipping the current one. Two quick clicks
  // while off both ask for on, and two answers leave it on.
  mIsRunning = Net::Answered(&PB::Proto::GoldHarvestSetReq::is_auto_harvest, !mIsRunning);
  if (View()) View()->ChangeBtnState(mIsRunning, /*grey=*/false);
}

void HarvestMediator::AddEvent() {
  HOTFIX(this);
  Hear(HarvestPopUp::msg_change_state, &HarvestMediator::OnChangeState);
}

}  // namespace KorvGame
