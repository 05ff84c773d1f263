// Asks before gold finishes something at once.

#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/military/TroopsInfo.h"
#include "model/player/BagNotifyPublic.h"
#include "player/PlayerWindow.h"
#include "state/ServerDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// Shows the price and passes the tap on; the mediator decides whether the gold suffices and runs
// what was asked for.
class AcceConfirmWindow : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> acce_at_once{"acce_at_once"};

  void OnInit() override {
    HOTFIX(this);
    Trans()["DescLabel"].SetText(UIUtil::XLAT("BarracksText4"));
    Trans()["ConfirmBtn/Label"].SetText(UIUtil::XLAT("Speedups", true, true));
    Trans()["ConfirmBtn"].SetOnClick({this, &AcceConfirmWindow::OnAcceAtOnceBtnClick});
  }
  void OnAcceAtOnceBtnClick() {
    HOTFIX(this);
    Broadcast(acce_at_once);
  }
  void InitWindow(int gold) {
    HOTFIX(this, gold);
    Trans()["ConfirmBtn/GoldCoinNum"].SetText(std::to_string(gold));
    // Red means too little gold: with 50 held, a price of 51 is red and a price of 50 stays
    // golden.
    Trans()["ConfirmBtn/GoldCoinNum"].SetColor(GoldHeld() < gold ? ConstColor::LightRed : ConstColor::Golden);
  }
};
KORV_COMPONENT(AcceConfirmWindow)

class AcceConfirmMediator : public WindowMediator<AcceConfirmMediator, AcceConfirmWindow> {
 public:
  AcceConfirmMediator() { On(NotifyPublic::SHOW_ACCE_CONFIRM_WIN, &AcceConfirmMediator::HandleShowAcceConfirmWindow); }

 private:
  void HandleShowAcceConfirmWindow(const std::shared_ptr<AcceConfirmBuilder>& asked) {
    HOTFIX(this, asked);
    if (!asked) return;
    // The button is listened to only when this call opened the popup. If it is open already, just
    // the request below is replaced.
    if (OpenOnce(GameDefine::UIPathDefine::AcceConfirmPanel, UIMgr::Layer::UI))
      Hear(AcceConfirmWindow::acce_at_once, &AcceConfirmMediator::OnAcceAtOnceClick);
    // Stored before the view draws it, so the price shown is the one checked at the tap.
    builder = *asked;
    if (View()) View()->InitWindow(builder.GoldCoinNum);
  }
  // It closes, or a second tap would pay again.
  void OnAcceAtOnceClick() {
    HOTFIX(this);
    // Gold is counted again here, since it may have changed after the price was coloured. Too
    // little leads to the recharge window and leaves the popup open.
    if (GoldHeld() < builder.GoldCoinNum) return SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
    builder.AcceCallbackFunc();
    CloseView();
  }

  AcceConfirmBuilder builder;
};
KORV_MEDIATOR(AcceConfirmMediator)

}  // namespace KorvGame
