// How many times a stage with three stars is to be fought at once.

#include "core/GameDefine.h"
#include "model/military/PVEDataMgr.h"
#include "model/military/PVEProxy.h"
#include "ui/AmountPicker.h"
#include "ui/WindowMediator.h"
#include "widgets/Nodes.h"

namespace KorvGame {

// The slider and both buttons work through the picker, whose callback is the one place that
// changes _sliderNum and its label. The popup itself sends no request: it broadcasts the choice,
// and the mediator does the rest.
class PVEBatchingFightPopup : public Mediated<UIPopup> {
 public:
  static constexpr Notice<int, int> ConfirmBtnClick{"ConfirmBtnClick"};  // the stage, and how often

  void OnInitEvent() override {
    HOTFIX(this);
    amount_.Bind(Trans()["Background/Slider/Slider"], {}, {}, {this, &PVEBatchingFightPopup::OnSliderChange});
    Nodes::OnEveryTap(Trans()["Background/Slider/DecBtn"], {this, &PVEBatchingFightPopup::OnDecBtn});
    Nodes::OnEveryTap(Trans()["Background/Slider/IncBtn"], {this, &PVEBatchingFightPopup::OnIncBtn});
    Trans()["Background/ConfirmBtn"].SetOnClick({this, &PVEBatchingFightPopup::OnConfirmBtn});
  }
  void InitView(int id, int batchEnergy, int remainNum) {
    HOTFIX(this, id, batchEnergy, remainNum);
    _id = id;
    // The smaller of the two limits holds, but never less than 1, so the range can't turn upside
    // down. With 4 fights left and a batch limit of 10 the maximum is 4; with none left it is
    // still 1.
    _sliderNumMax = std::max(std::min(remainNum, batchEnergy), _sliderNumMin);
    Trans()["Background/Title/Label"].SetText(UIUtil::XLAT("ChallengeAtOnce", true));
    Trans()["Background/ConfirmBtn/Label"].SetText(UIUtil::XLAT("Confirm", true, true));
    Trans()["Background/Tips"].SetText(UIUtil::XLAT("Pve_Free_Num"));
    Trans()["Background/CurrentTimes"].SetText(Format("{0}{1}", UIUtil::XLAT("PVE_Txt02"), remainNum));
    Trans()["Background/Slider/Upper/TotalLabel"].SetText(std::to_string(_sliderNumMax));
    // The range comes first, so that the choice of 1 is made within the limits of this stage and
    // not of the one shown before.
    amount_.SetRange(_sliderNumMin, _sliderNumMax);
    amount_.Choose(_sliderNumMin);
  }

 private:
  static constexpr int _sliderNumMin = 1;

  void OnDecBtn() {
    HOTFIX(this);
    // No bound is checked here: at 1 this asks the picker for 0, and the range set in InitView has
    // to hold it. _sliderNum itself changes only when the picker reports back.
    amount_.Choose(_sliderNum - 1);
  }
  void OnIncBtn() {
    HOTFIX(this);
    amount_.Choose(_sliderNum + 1);
  }
  void OnConfirmBtn() {
    HOTFIX(this);
    Broadcast(ConfirmBtnClick, _id, _sliderNum);
  }
  void OnSliderChange(int count) {
    HOTFIX(this, count);
    _sliderNum = count;
    UpdateInfo();
  }
  void UpdateInfo() {
    HOTFIX(this);
    Trans()["Background/Slider/Upper/CurrLabel"].SetText(std::to_string(_sliderNum));
  }

  AmountPicker amount_;
  int _id = 0, _sliderNum = 1, _sliderNumMax = 1;
};
KORV_COMPONENT(PVEBatchingFightPopup)

class PVEBatchingFightMediator : public WindowMediator<PVEBatchingFightMediator, PVEBatchingFightPopup> {
 public:
  PVEBatchingFightMediator() {
    On(PVENotifyPublic::ShowPVEBatchingFightWindow, &PVEBatchingFightMediator::HandleShowPVEBatchingFightWindow);
  }

 private:
  void HandleShowPVEBatchingFightWindow(int id) {
    HOTFIX(this, id);
    const auto stage = PVEDataMgr::GetStage(id);
    if (!stage) return;
    // The popup's notice is hooked up only when OpenOnce reports a newly opened window. A repeated
    // request refills the open one through InitView below, without a second subscription that
    // would send the battle request twice.
    if (OpenOnce(GameDefine::UIPathDefine::PVEBatchingFightPopup, UIMgr::Layer::UI))
      Hear(PVEBatchingFightPopup::ConfirmBtnClick, &PVEBatchingFightMediator::OnConfirmBtnClick);
    if (View()) View()->InitView(id, stage->batchenergy(), PVEDataMgr::Instance()->RemainNum);
  }
  void OnConfirmBtnClick(int id, int count) {
    HOTFIX(this, id, count);
    // The ID and the count are copies, so they outlast the popup. The result and detail windows
    // are hidden before the request goes out.
    CloseView();
    SendNotification(PVENotifyPublic::HidePVEStageResultWindow);
    SendNotification(PVENotifyPublic::HidePVEStageDetailWindow);
    PVEProxy::Instance()->SendPVEBatchingBattleReq(id, count);
  }
};
KORV_MEDIATOR(PVEBatchingFightMediator)

}  // namespace KorvGame
