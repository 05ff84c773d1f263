// Sends wounded soldiers of one kind away instead of healing them, and tells the hospital how many are left.

#include "core/GameDefine.h"
#include "core/OpenRequest.h"
#include "model/city/CityNotifyPublic.h"
#include "model/military/MedicalTentProxy.h"
#include "net/NetSocketMgr.h"
#include "protocol/Soldiers.pb.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// The window keeps no number of its own. Each tap or slide goes out as a notice, the mediator
// below turns it into a count, and ShowNum brings that count back to the label and the slider.
class MedicalTentFireHurtWindow : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> ADD{"add"}, DECREASE{"decrease"}, FIRE_SOLDIER{"fire_soldier"};
  static constexpr Notice<float> SLIDER_CHANGE{"slider_change"};

  void OnInit() override {
    HOTFIX(this);
    Nodes::OnEveryTap(Trans()["TrainBGSprite/AddBtn"], {this, [this] { Broadcast(ADD); }});
    Nodes::OnEveryTap(Trans()["TrainBGSprite/DecreaseBtn"], {this, [this] { Broadcast(DECREASE); }});
    Relay(FIRE_BTN, FIRE_SOLDIER);
    Trans()[SLIDER].SetSliderOnChange({this, [this] { Broadcast(SLIDER_CHANGE, Trans()[SLIDER].sliderValue()); }});
  }
  void Started() override {
    HOTFIX(this);
    for (const char* node : {"TrainBGSprite/LabelTitle", "TrainBGSprite/FireBtn/FireLabel"})
      Trans()[node].SetText(UIUtil::XLAT("Fire", true, true));
  }
  void ShowNum(int num, int topLimit) {
    HOTFIX(this, num, topLimit);
    Trans()["TrainBGSprite/NumSprite/Label"].SetText(std::to_string(num));
    Nodes::MoveSlider(Trans()[SLIDER], Fraction(num, topLimit));
  }
  void SetFireBtnState(bool isOn) {
    HOTFIX(this, isOn);
    // A node without a button is passed over, and SetOn runs only when the state really changes.
    if (Button* button = Trans()[FIRE_BTN].button(); button && button->IsOn() != isOn) button->SetOn(isOn);
  }

 private:
  static constexpr const char *SLIDER = "TrainBGSprite/Slider", *FIRE_BTN = "TrainBGSprite/FireBtn";
};
KORV_COMPONENT(MedicalTentFireHurtWindow)

class MedicalTentFireHurtMediator : public WindowMediator<MedicalTentFireHurtMediator, MedicalTentFireHurtWindow> {
 public:
  MedicalTentFireHurtMediator() {
    On(NotifyPublic::SHOW_MEDICAL_TENT_FIRE_HURT, &MedicalTentFireHurtMediator::HandleShowMedicalTentFireWindow);
    On(CityNotifyPublic::FIRE_SOLDIER_RESP, &MedicalTentFireHurtMediator::HandleFireSoldierResp);
  }

 private:
  void HandleShowMedicalTentFireWindow(const MedicalTentFireVO& vo) {
    HOTFIX(this, vo);
    using M = MedicalTentFireHurtMediator;
    if (OpenOnce(GameDefine::UIPathDefine::MedicalTentFirePanel, UIMgr::Layer::UI)) {
      Hear(MedicalTentFireHurtWindow::ADD, &M::OnAddClick);
      Hear(MedicalTentFireHurtWindow::DECREASE, &M::OnDecreaseClick);
      Hear(MedicalTentFireHurtWindow::SLIDER_CHANGE, &M::OnSliderChange);
      Hear(MedicalTentFireHurtWindow::FIRE_SOLDIER, &M::OnFireSoldierClick);
    }
    // These two lie outside the branch above, so a request for another kind takes effect even when
    // no new window is opened for it.
    soldierID = vo.SoliderID;
    // A negative number becomes 0, because std::clamp in Choose needs an upper bound that is not
    // below its lower one.
    topLimit = std::max(vo.Num, 0);
  }

  void OnSliderChange(float value) {
    HOTFIX(this, value);
    // With 40 wounded, a slider at 0.26 gives 10.4 and so chooses 10.
    Choose(WholeNearest(float(topLimit) * value));
  }
  void OnAddClick() {
    HOTFIX(this);
    Choose(curSelectNum + 1);
  }
  void OnDecreaseClick() {
    HOTFIX(this);
    Choose(curSelectNum - 1);
  }
  void Choose(int num) {
    HOTFIX(this, num);
    // Buttons and slider all come through here, so one more than the limit stays at the limit and
    // one less than 0 stays at 0.
    curSelectNum = std::clamp(num, 0, topLimit);
    View()->ShowNum(curSelectNum, topLimit);
    DetectToSetBtnState();
  }
  void DetectToSetBtnState() {
    HOTFIX(this);
    // Nobody chosen means nothing to send, so the button is on only from 1 upwards.
    View()->SetFireBtnState(curSelectNum != 0);
  }

  void OnFireSoldierClick() {
    HOTFIX(this);
    if (!request.Begin()) return;
    // The remainder is fixed when the request goes out, since the slider may move before the
    // reply. With 30 wounded and 12 chosen, 18 are left.
    left = {soldierID, topLimit - curSelectNum};
    MedicalTentProxy::Instance()->SendFireSoldierReq(soldierID, curSelectNum);
  }
  // The dismissal of healthy soldiers has the same reply.
  void HandleFireSoldierResp() {
    HOTFIX(this);
    const auto asked = Net::Answered<PB::Proto::DemobilizedSoldiersReq>();
    // The state in the request that was answered tells the two apart. A reply about soldiers who
    // are not in the hospital must not change the hospital's list.
    if (!asked || asked->soldierinfo(0).soldier_state() != SoldierInfo::HOSPITAL) return;
    if (left.SoliderID == soldierID) CloseView();  // else it is open for others by now
    // This goes out even if the window now shows another kind, for the hospital's list finds its
    // entry by the id in left.
    SendNotification(NotifyPublic::FIRE_HURT_SOLDIER_RESP, left);
  }

  int soldierID = -1, topLimit = 100, curSelectNum = 0;
  OpenRequest request;
  MedicalTentFireVO left;  // once the server has agreed
};
KORV_MEDIATOR(MedicalTentFireHurtMediator)

}  // namespace KorvGame
