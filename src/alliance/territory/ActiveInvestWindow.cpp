// Charges a magic mine, and wakes it once it is full and has rested.

#include "alliance/territory/TerritoryLooks.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "config/WorldTables.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "core/OpenRequest.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/map/MapNotifyPublic.h"
#include "protocol/MagicMine.pb.h"
#include "ui/Countdown.h"
#include "ui/Helper.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"
#include "widgets/Captions.h"

namespace KorvGame {

using PB::Proto::Proportion;

// Shows a magic mine's charge and lets the player add to it or, once it is full and its rest is
// over, activate it. The mediator stores the chosen mine in MagicMineDataMgr and asks for its
// power; the window opens when that reply arrives, not on the click. Charging goes through a
// second popup, whose result comes back as MsgPowerIntoResp and updates the bar and the state. The
// bar must be filled before any tip is chosen, because IsFull reads the bar itself.
class ActiveInvestWindow : public UIPopup {
 public:
  static constexpr Notice<> msg_power_into{"msg_power_into"};

  void OnInit() override {
    HOTFIX(this);
    Relay("powerIntoBtn", msg_power_into);
    Trans()["activateBtn"].SetOnClick({this, &ActiveInvestWindow::OnActivateClick});
  }
  void Started() override {
    HOTFIX(this);
    InitView();
  }
  void OnPreClose() override {
    HOTFIX(this);
    // Stops the ticks, which write to this window's labels.
    mCDTime.Stop();
    Broadcast(PreClose);
  }

  void UpdateProgressView(const Proportion& proportion) {
    HOTFIX(this, proportion);
    Trans()["containerProgressDesc/lbl"].SetText(Format("{0}[30D78B]/{1}[-]", proportion.num(), proportion.max()));
    Trans()["progress"].SetProgressBarValue(Fraction(proportion.num(), proportion.max()));
    // While the countdown runs, the label belongs to it. Otherwise the tip is chosen again, since
    // this progress may just have filled the bar.
    if (!mCDTime.IsRunning()) ShowChargeTip();
  }
  // Takes the rest in seconds and restarts the countdown. With none left it shows a tip at once,
  // and that tip relies on UpdateProgressView having set the bar already.
  void InitCDView(int CDTime) {
    HOTFIX(this, CDTime);
    mCDTime.Stop();
    if (CDTime < 1) return Trans()["cdDescLbl"].SetText(UIUtil::XLAT(IsFull() ? kFullTip : kChargeTip));
    // The full time shows uncoloured and anything less in red: of 90 seconds, 90 is plain and 89
    // is red.
    const auto show = [this, CDTime](int left) {
      Trans()["cdDescLbl"].SetText(
          Format(left == CDTime ? "{0}" : "[D25555]{0}[-]", DataUtil::SecondsFormat(left, true)));
    };
    // The countdown needs an end time, so the rest is added to the server's clock, as doubles to
    // keep the sum from overflowing an integer. When it ends, the tip takes over the label.
    mCDTime.Start(Whole(double(TimeDataMgr::Instance()->ServerTime()) + CDTime), {this, show},
                  {this, &ActiveInvestWindow::ShowChargeTip});
  }
  void UpdateGainLbl(int returnRate) {
    HOTFIX(this, returnRate);
    Trans()["gainLbl"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("ActivateReturnTip"), GetBBCode(returnRate)));
  }
  void UpdateBuildSpr() {
    HOTFIX(this);
    if (const auto row = MagicMineDataMgr::Instance()->BuildData) Trans()["buildSpr"].SetSpriteName(row->icon());
  }
  void UpdateItemLbl() {
    HOTFIX(this);
    Trans()["hasLbl"].SetText(
        StrUtil::FormatSafe(UIUtil::XLAT("OwnAmt"), MagicMineDataMgr::Instance()->PowerIntoItemCount()));
  }
  // The charging controls and the activation controls exclude each other. The choice comes from
  // ActivatePanelState, so that has to be up to date before this is called.
  void UpdateView() {
    HOTFIX(this);
    const bool isCharging = MagicMineDataMgr::Instance()->ActivatePanelState == ActiveInvestState::PowerInto;
    for (const char* node : {"powerIntoBtn", "hasLbl"}) Trans()[node].SetActiveSelf(isCharging);
    for (const char* node : {"activateBtn", "activeTipLbl"}) Trans()[node].SetActiveSelf(!isCharging);
  }

 private:
  static constexpr const char *kFullTip = "ActiveMagicMineTip", *kChargeTip = "PowerIntoActivateTip";

  void InitView() {
    HOTFIX(this);
    SetCaptions(
        Trans(),
        {{"activateLbl", "NotActivation"}, {"activeTipLbl", "ActiveTimeTip"}, {"powerIntoBtn/Label", "PowerInto"}});
    SetCaptions(Trans(), {{"activateBtn/Label", "Button28"}}, CaptionStyle::BoldCapitals);
    if (const auto row = MagicMineDataMgr::Instance()->BuildData)
      Trans()["titleLbl"].SetText(UIUtil::XLAT(row->name(), true, true));
    Trans()["unionScoreLbl"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("MagicDebris_Integral_p1"), GetChargeScore()));
  }
  // Reads the points for charging from the configuration. A missing or unreadable value is logged
  // and shown as 0.
  static int GetChargeScore() {
    HOTFIX();
    if (const auto score = Helper::FindArgs("MagicCharge_Integral")) return *score;
    Debuger::LogError("GetChargeScore parse error");
    return 0;
  }
  // The bar is the window's only record of the charge, so the answer is right only after
  // UpdateProgressView. At 99 of 100 the mine isn't full.
  bool IsFull() {
    HOTFIX(this);
    return Trans()["progress"].progressBarValue() == 1;
  }
  void ShowChargeTip() {
    HOTFIX(this);
    Trans()["cdDescLbl"].SetText(IsFull() ? Format("[F5F0B7]{0}[-]", UIUtil::XLAT(kFullTip))
                                          : Format("[f5f0b7]{0}[-]", UIUtil::XLAT(kChargeTip)));
  }
  void OnActivateClick() {
    HOTFIX(this);
    // During the rest a click gives just a toast. After it the request still waits for the player
    // to confirm.
    if (mCDTime.IsRunning()) return ToastOfKey("MagicMine_Active_cd_toast");
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("Activity_MagicActivation")).OnConfirm({this, [this] {
                                                                                     MapUnionProxy::Instance()
                                                                                         ->SendActivateFundReq();
                                                                                     OnMaskClick();
                                                                                   }});
  }

  Countdown mCDTime;
};
KORV_COMPONENT(ActiveInvestWindow)

class ActiveInvestMediator : public WindowMediator<ActiveInvestMediator, ActiveInvestWindow> {
 public:
  ActiveInvestMediator() {
    On(MapNotifyPublic::ShowActiveInvestWin, &ActiveInvestMediator::HandleShowActiveInvestWin);
    On(MapNetNotifyPublic::MsgReadMagicPowerResp, &ActiveInvestMediator::HandleReadMagicPowerResp);
    On(MapNetNotifyPublic::MsgPowerIntoResp, &ActiveInvestMediator::HandlePowerIntoResp);
    On(NotifyPublic::UPDATE_ITEM_PUSH, &ActiveInvestMediator::HandleUpdateItemPush);
  }
  void OnPreClose() override {
    HOTFIX(this);
    OnCloseWin();
  }

 private:
  void OnCloseWin() {
    HOTFIX(this);
    // Lowered before the base class closes the window, so that a power reply still on its way
    // doesn't open it again.
    MagicMineDataMgr::Instance()->IsShowActive = false;
    WindowMediator::OnPreClose();
  }
  void HandleShowActiveInvestWin(const ActiveInvestVO& vo) {
    HOTFIX(this, vo);
    auto* mine = MagicMineDataMgr::Instance();
    // The mine's data must be in the shared manager before the reply comes, because the window
    // takes its name, icon and button state from there.
    mine->BuildID = vo.BuildID;
    mine->ActivatePanelState = vo.State;
    mine->BuildData = vo.BuildData;
    mine->IsShowActive = true;
    // This callback makes the flag follow the window: it stays up if one is open and drops if none
    // is.
    reading_.Begin({this, [this] { MagicMineDataMgr::Instance()->IsShowActive = View(); }});
    MapUnionProxy::Instance()->SendReadMagicPowerReq();
  }
  void HandleReadMagicPowerResp(const PB::Proto::ReadMagicPowerResp& data) {
    HOTFIX(this, data);
    // The missing charge: at 30 of 100 it is 70. It is noted even if the window isn't wanted any
    // more.
    mMargin = data.power().max() - data.power().num();
    if (!MagicMineDataMgr::Instance()->IsShowActive) return;
    if (OpenOnce(GameDefine::UIPathDefine::ActiveInvestWindow, UIMgr::Layer::UI))
      Hear(ActiveInvestWindow::msg_power_into, &ActiveInvestMediator::OnPowerIntoBtnClick);
    if (!View()) return;
    // The progress goes first, since InitCDView may pick a tip according to the bar.
    View()->UpdateProgressView(data.power());
    View()->InitCDView(data.activate_cd());
    View()->UpdateGainLbl(data.return_rate());
    View()->UpdateBuildSpr();
    View()->UpdateItemLbl();
    View()->UpdateView();
  }
  void HandlePowerIntoResp(const PB::Proto::PowerIntoResp& data) {
    HOTFIX(this, data);
    if (!data.has_power()) return;
    mMargin = data.power().max() - data.power().num();
    // A refusal is told even if the window has closed. The power that came with it is still used
    // below.
    if (!data.ret()) UIMgr::Instance()->MsgBox(UIUtil::XLAT("Activity_PowerIntoEnd"), MB::NO_CANCEL_COMMON);
    if (!View()) return;
    // UpdateView reads the state set here, so the last charge swaps the charging button for the
    // activation button at once.
    UpdateState(data.power());
    View()->UpdateProgressView(data.power());
    View()->UpdateView();
  }
  void UpdateState(const Proportion& proportion) {
    HOTFIX(this, proportion);
    MagicMineDataMgr::Instance()->ActivatePanelState =
        proportion.num() == proportion.max() ? ActiveInvestState::Active : ActiveInvestState::PowerInto;
  }
  void HandleUpdateItemPush() {
    HOTFIX(this);
    if (View()) View()->UpdateItemLbl();
  }
  void OnPowerIntoBtnClick() {
    HOTFIX(this);
    // The popup opens only if the player holds shards; it gets the missing charge as the upper
    // bound for its slider.
    if (MagicMineDataMgr::Instance()->PowerIntoItemCount())
      SendNotification(MapNotifyPublic::ShowInjPwrSelWnd, mMargin);
    else
      ToastOfKey("PowerItemNotEnough");
  }

  int mMargin = 0;  // the charge that is missing
  OpenRequest reading_;
};
KORV_MEDIATOR(ActiveInvestMediator)

}  // namespace KorvGame
