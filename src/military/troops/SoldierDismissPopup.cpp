// Sends soldiers of one kind away for good. It begins with all who are at home.

#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/military/TrainDataMgr.h"
#include "model/military/TrainProxy.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Whole.h"
#include "widgets/Nodes.h"

namespace KorvGame {

class SoldierDismissPopup : public Mediated<UIPopup> {
 public:
  static constexpr Notice<int> ConfirmBtnClick{"ConfirmBtnClick"};

  void OnInit() override {
    HOTFIX(this);
    Nodes::OnEveryTap(Trans()["Slider/DecBtn"], {this, [this] { Choose(_sliderNum - 1); }});
    Nodes::OnEveryTap(Trans()["Slider/IncBtn"], {this, [this] { Choose(_sliderNum + 1); }});
    Trans()["Slider"].SetSliderOnChange({this, &SoldierDismissPopup::OnSliderChange});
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
    _sliderNumMax = std::max(num, 0);
    Choose(num);
  }

 private:
  void OnSliderChange() {
    HOTFIX(this);
    Choose(WholeNearest(Trans()["Slider"].sliderValue() * float(_sliderNumMax)));
  }
  void Choose(int num) {
    HOTFIX(this, num);
    _sliderNum = std::clamp(num, 0, _sliderNumMax);
    Nodes::MoveSlider(Trans()["Slider"], Fraction(_sliderNum, _sliderNumMax));
    Trans()["Num/Label"].SetText(std::to_string(_sliderNum));
  }

  int _sliderNum = 0, _sliderNumMax = 0;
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
    if (OpenOnce(GameDefine::UIPathDefine::SoldierDismissPanel, UIMgr::Layer::UI))
      Hear(SoldierDismissPopup::ConfirmBtnClick, &SoldierDismissMediator::OnConfirmBtnClick);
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
    if (num > 0 && _soldierID) {
      SoldierInfo stack;
      stack.set_id(0);
      stack.set_cfg_id(_soldierID);
      stack.set_num(num);
      stack.set_soldier_state(SoldierInfo::FLAG);
      TrainProxy::Instance()->SendFireSoldierReq(stack);
    }
    UIMgr::Instance()->PopUI(View(), UIMgr::Layer::UI);
  }

  int _soldierID = 0;
};
KORV_MEDIATOR(SoldierDismissMediator)

}  // namespace KorvGame
