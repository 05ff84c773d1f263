// Sends soldiers of one kind away for good. It begins with all who are at home.

#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/military/TrainDataMgr.h"
#include "model/military/TrainProxy.h"
#include "ui/AmountPicker.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Whole.h"

namespace KorvGame {

// Lets the player choose how many soldiers of one kind to dismiss and sends that choice as a
// request. The mediator gets the soldier id by notification, asks TrainDataMgr for the count and
// hands it to the popup as the upper limit. The picker reports each change back to the popup, and
// Confirm passes the last reported number to the mediator. A soldier push sets the limit again
// while the popup is open.
class SoldierDismissPopup : public Mediated<UIPopup> {
 public:
  static constexpr Notice<int> ConfirmBtnClick{"ConfirmBtnClick"};

  void OnInit() override {
    HOTFIX(this);
    amount_.Bind(Trans()["Slider"], Trans()["Slider/DecBtn"], Trans()["Slider/IncBtn"],
                 {this, &SoldierDismissPopup::OnSliderChange});
    // The number is read at the moment of the click, not when the handler is bound.
    Trans()["ConfirmBtn"].SetOnClick({this, [this] { Broadcast(ConfirmBtnClick, _sliderNum); }});
  }
  void InitView(int num) {
    HOTFIX(this, num);
    Trans()["Title"].SetText(UIUtil::XLAT("Fire", true));
    Trans()["ConfirmBtn/Label"].SetText(UIUtil::XLAT("Confirm", true, true));
    UpdateSlider(num);
  }
  void UpdateSlider(int num) {
    HOTFIX(this, num);
    // The range is set before the choice so that num lies within it. With 250 soldiers the range
    // is 0 to 250 and 250 is chosen.
    amount_.SetRange(0, num);
    amount_.Choose(num);
  }

 private:
  void OnSliderChange(int num) {
    HOTFIX(this, num);
    // Nothing else writes this field, so Confirm depends on the picker calling here.
    _sliderNum = num;
    Trans()["Num/Label"].SetText(std::to_string(_sliderNum));
  }

  AmountPicker amount_;
  int _sliderNum = 0;
};
KORV_COMPONENT(SoldierDismissPopup)

class SoldierDismissMediator : public WindowMediator<SoldierDismissMediator, SoldierDismissPopup> {
 public:
  SoldierDismissMediator() {
    On(NotifyPublic::SHOW_SOLDIER_DISMISS, &SoldierDismissMediator::HandleShowSoldierDetail);
    On(NotifyPublic::PUSH_NOTIFICATION_SOLDIER, &SoldierDismissMediator::HandleSoldierPush);
  }

 private:
  void HandleShowSoldierDetail(int soldierID) {
    HOTFIX(this, soldierID);
    // A popup that is already open keeps its subscription; a second one would send the request
    // twice.
    if (OpenOnce(GameDefine::UIPathDefine::SoldierDismissPanel, UIMgr::Layer::UI))
      Hear(SoldierDismissPopup::ConfirmBtnClick, &SoldierDismissMediator::OnConfirmBtnClick);
    // Stored before the count is asked for, since the count, later pushes and the request all use
    // it.
    _soldierID = soldierID;
    if (View()) View()->InitView(TrainDataMgr::Instance()->GetSoldierTotalNum(_soldierID, true));
  }
  void HandleSoldierPush() {
    HOTFIX(this);
    if (View()) View()->UpdateSlider(TrainDataMgr::Instance()->GetSoldierTotalNum(_soldierID, true));
  }
  void OnConfirmBtnClick(int num) {
    HOTFIX(this, num);
    if (!View()) return;
    // With nothing chosen or no soldier id, the popup closes without a request.
    if (num > 0 && _soldierID) {
      SoldierInfo stack;
      stack.set_id(0);
      stack.set_cfg_id(_soldierID);
      stack.set_num(num);
      stack.set_soldier_state(SoldierInfo::FLAG);
      TrainProxy::Instance()->SendFireSoldierReq(stack);
    }
    // The popup does not wait for the server's answer.
    CloseView();
  }

  int _soldierID = 0;
};
KORV_MEDIATOR(SoldierDismissMediator)

}  // namespace KorvGame
