// The wall's defence: how much is left, what eats at it, and the ways to mend it.

#include "config/CityTables.h"
#include "core/GameDefine.h"
#include "model/city/BuildingVO.h"
#include "model/city/CityEntityVO.h"
#include "model/city/RingButtons.h"
#include "model/military/WallProxy.h"
#include "net/NetNotifyPublic.h"
#include "state/ServerDataMgr.h"
#include "ui/Helper.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"

namespace KorvGame {

namespace {

// Shows the state of the city wall and offers free repair, repair for gold and putting out the
// fire. WallProxy holds the shared state: the mediator stores the building in it and sends a
// query, and the window reads from it. Between answers the window has the proxy simulate the wall
// every second and redraws from the result. A separate small popup offers the same repair for gold
// through the two helpers here. Window clicks go out as notices, and the mediators decide what
// they do.
std::string RepairOffer() {
  const auto* wall = WallProxy::Instance();
  return StrUtil::FormatSafe(UIUtil::XLAT("WallText2"), wall->GetFixConGoldCoinNum(),
                             wall->GetFixConRecoverEnduranceNum());
}

void RepairForGold() {
  // The price is read again on confirming. Holding exactly the price is enough: 100 gold pays for
  // a repair that costs 100.
  if (GoldHeld() < WallProxy::Instance()->GetFixConGoldCoinNum()) return Helper::GoldUnEnough();
  WallProxy::Instance()->SendChargeRecoveryReq();
}

}  // namespace

class WallDefendWindow : public UIFullScreen {
 public:
  static constexpr Notice<> back{"back"}, more_info{"more_info"}, fix{"fix"}, free_recovery{"free_recovery"};
  static constexpr Notice<> burning_fix{"burning_fix"}, burning_outfire{"burning_outfire"},
      burning_free_recovery{"burning_free_recovery"};

  void OnInit() override;
  void Started() override;
  void OnPreClose() override;
  void OnBackBtnClick() override {
    HOTFIX(this);
    Broadcast(back);
  }
  // Until this has run, m_wallProxy is empty and OnSecond does nothing.
  void InitProxy() {
    HOTFIX(this);
    m_wallProxy = WallProxy::Instance();
  }
  void UpdateDefView();
  void UpdateState();

 private:
  static constexpr const char *burning = "BurningStateContainer", *notFull = "NotFullStateContainer";

  void OnSecond(int t);
  void UpdateFreeRecoveryBtnState(int now);

  Ref<WallProxy> m_wallProxy;
  Subscriptions m_clock;
};
KORV_COMPONENT(WallDefendWindow)

void WallDefendWindow::OnInit() {
  HOTFIX(this);
  const auto bind = [this](const UITransform& button, Notice<> event) {
    button.SetOnClick({this, [this, event] { Broadcast(event); }});
  };
  bind(Trans()[burning]["ButtonBurningFix"], burning_fix);
  bind(Trans()[burning]["ButtonBurningOutFire"], burning_outfire);
  bind(Trans()[burning]["ButtonBurningRecovery"], burning_free_recovery);
  bind(Trans()[notFull]["ButtonFreeRecovery"], free_recovery);
  bind(Trans()[notFull]["ButtonChargeRecovery"], fix);
  bind(Trans()[notFull]["ButtonMoreInfo"], more_info);
  BindTitleBar();
  // The clock starts before a proxy is set, so OnSecond has to cope with its absence.
  m_clock.Add(TimeDataMgr::Instance()->OnSecondEvent, {this, &WallDefendWindow::OnSecond});
}

// Sets the texts that the updates each second leave alone.
void WallDefendWindow::Started() {
  HOTFIX(this);
  const WallProxy& wall = *WallProxy::Instance();
  const auto caption = [](const char* key) { return UIUtil::XLAT(key, true, true); };
  const auto price = [](int gold) { return Format("[B]{0}[-]", gold); };
  SetTitleName("Top/NameLabel", "Walls");
  Trans()["SpriteTitleBG/ProgressContainer/LabelTipDesc"].SetText(UIUtil::XLAT("DefCityVal", true));

  const UITransform &fire = Trans()[burning], &damage = Trans()[notFull];
  fire["LabelBurningDefSpeedDesc"].SetText(UIUtil::XLAT("WallText1") + ":");
  fire["LabelBurningDefSpeed"].SetText(Format("{0}/h", wall.GetDefDecSpeedPerHour()));
  fire["LabelBurningTimeDesc"].SetText(UIUtil::XLAT("BurnTime") + ":");
  fire["ButtonBurningFix/LabelBurningFix"].SetText(caption("PromprlyRepair"));
  fire["ButtonBurningFix/LabelBurningConGoldCoinNum"].SetText(price(wall.GetFixConGoldCoinNum()));
  fire["ButtonBurningOutFire/LabelBurningOutFire"].SetText(caption("Outfire"));
  fire["ButtonBurningOutFire/LabelOutFireConGoldCoinNum"].SetText(price(wall.GetOutFireConGoldCoinNum()));
  fire["ButtonBurningRecovery/LabelBurningRecovery"].SetText(caption("FreeRepair"));
  damage["ButtonFreeRecovery/LabelFreeRecovery"].SetText(caption("FreeRepair"));
  damage["ButtonChargeRecovery/LabelChargeRecovery"].SetText(caption("PromprlyRepair"));
  damage["ButtonChargeRecovery/LabelConGoldCoinNum"].SetText(price(wall.GetFixConGoldCoinNum()));
  damage["ButtonMoreInfo/LabelMoreInfo"].SetText(UIUtil::XLAT("MoreNew"));
}

void WallDefendWindow::OnPreClose() {
  HOTFIX(this);
  // The clock is cut off first, so no further tick reaches a window that is closing.
  m_clock.Clear();
  Broadcast(PreClose);
}

void WallDefendWindow::OnSecond(int t) {
  HOTFIX(this, t);
  constexpr int kPause = 5;  // after which the server knows better
  // CurWallInfo is empty between the mediator's reset and the next answer; the tick then leaves
  // CountedUntil and the view untouched.
  if (!m_wallProxy || !m_wallProxy->CurWallInfo) return;
  // Stores this tick and compares it with the last one. From 100 to 101 the gap is 1 and counting
  // simply goes on; from 100 to 110 it is 10, so the server is asked. A gap of exactly 5 does not
  // ask.
  if (t - std::exchange(m_wallProxy->CountedUntil, t) > kPause) m_wallProxy->SendQueryWallReq();
  // Runs even after a query was sent, so the view keeps moving until the answer arrives.
  m_wallProxy->Simulate(t);
  UpdateDefView();
  UpdateState();
}

// Uses the proxy without a check, so InitProxy must have run before.
void WallDefendWindow::UpdateDefView() {
  HOTFIX(this);
  const int now = m_wallProxy->CurDef, most = m_wallProxy->DefTopLimit;
  const UITransform& bar = Trans()["SpriteTitleBG/ProgressContainer"];
  bar["LabelTip"].SetText(LocalizationMgr::ConcatLanguageText("[B]{0}/{1}[-]", now, most));
  // The bar takes a share of the whole: 750 of 1000 fills three quarters.
  bar["Slider"].SetProgressBarValue(Fraction(now, most));
  // The first sprite stays as long as anything is missing, even at 999 of 1000.
  bar["Slider/Foreground"].SetSpriteName(now < most ? "TY_Redjindutiao01" : "TY_GreenJindutiao01");
}

void WallDefendWindow::UpdateState() {
  HOTFIX(this);
  const WallProxy& wall = *m_wallProxy;
  const int now = TimeDataMgr::Instance()->ServerTime();
  // Three states follow from these two flags: whole hides both containers, otherwise either the
  // burning or the damaged one shows. Whole is an exact comparison, so CurDef has to reach
  // DefTopLimit precisely.
  const bool isWhole = wall.CurDef == wall.DefTopLimit, isBurning = wall.IsBurning(now);
  Trans()[burning].SetActiveSelf(!isWhole && isBurning);
  Trans()[notFull].SetActiveSelf(!isWhole && !isBurning);
  if (isWhole) return;
  if (isBurning)
    Trans()[burning]["LabelBurningTime"].SetText(
        DataUtil::SecondsFormat(wall.CurWallInfo->fire_end_time() - now, true));
  UpdateFreeRecoveryBtnState(now);

  // Both containers have a label of this name, so the one in the visible container is chosen.
  const UITransform zone = Trans()[isBurning ? burning : notFull]["ResTowerBuffInfoLabel"];
  zone.SetActiveSelf(wall.CurWallInfo->is_in_restower());
  zone.SetText(StrUtil::FormatSafe(UIUtil::XLAT("ResTower_Def_Reduce_p1"), wall.GetResTowerDeTimePerHour()));
}

void WallDefendWindow::UpdateFreeRecoveryBtnState(int now) {
  HOTFIX(this, now);
  // With the next free repair at 1000, 60 seconds remain at 940 and the button is off. From 1000
  // on the value is zero or negative, the button is on and the time label disappears.
  const int remaining = m_wallProxy->CurWallInfo->next_free_recovery_time() - now;
  const auto show = [remaining](const UITransform& button, const char* timeLabel) {
    // The button is switched only when its state really changes, though this runs every second.
    if (auto* control = button.GetComponent<Button>(); control && control->IsOn() != (remaining < 1))
      control->SetOn(remaining < 1);
    button[timeLabel].SetActiveSelf(remaining >= 1);
    if (remaining >= 1) button[timeLabel].SetText(DataUtil::SecondsFormat(remaining, true));
  };
  // Both buttons are kept up to date, since the fire may start or end and bring the other
  // container into view.
  show(Trans()[burning]["ButtonBurningRecovery"], "LabelBurningRecoveryRemaingTime");
  show(Trans()[notFull]["ButtonFreeRecovery"], "LabelFreeRemainingTime");
}

// Links the wall building, the proxy and the window. Opening the window and each of the three
// replies end in the same two update calls, and every button notice has its handler here.
class WallDefendMediator : public WindowMediator<WallDefendMediator, WallDefendWindow> {
 public:
  WallDefendMediator() {
    On(CityNotifyPublic::WB_FANG_YU, &WallDefendMediator::HandleShowWallDefendWinodw);
    for (auto& reply : {NotifyPublic::QUERY_WALL_RESP, NotifyPublic::OUTFIRE_RESP, NotifyPublic::RECOVERY_RESP})
      On(reply, &WallDefendMediator::HandleUpdateView);
    On(NetNotifyPublic::ENTER_GAME_RESP, &WallDefendMediator::HandleReconnected);
  }

 private:
  void HandleShowWallDefendWinodw(const CityEntityVOPtr& vo) {
    HOTFIX(this, vo);
    if (!vo || !vo->LvData) return Debuger::LogError("BuildingEntityVO Null");
    if (!View()) Show();
    // If the window could not be opened, the proxy keeps its old state and no query is sent.
    if (!View()) return;
    auto* wall = WallProxy::Instance();
    wall->CurWallInfo.reset();  // it may be hours old, or another player's
    // The building's data is stored before the query goes out; OnMoreInfoClick reads it again
    // later.
    wall->BuildId = vo->ServerID();
    wall->BuildLv = vo->Level;
    wall->BuildingType = vo->LvData->buildtype();
    wall->SendQueryWallReq();
    View()->InitProxy();
  }
  void Show() {
    HOTFIX(this);
    using W = WallDefendWindow;
    auto* window = UIMgr::Instance()->ChangeUI<W>(GameDefine::UIPathDefine::WallPanel, UIMgr::Layer::UI);
    if (!window) return;
    // The window is taken over before the notices are subscribed; the caller then tests View() to
    // learn whether opening worked.
    Hold(window);
    Hear(W::back, &WallDefendMediator::OnBackClick);
    Hear(W::fix, &WallDefendMediator::OnFixClick);
    Hear(W::burning_fix, &WallDefendMediator::OnBurningFixClick);
    Hear(W::free_recovery, &WallDefendMediator::OnFreeRecoveryClick);
    // Free repair works the same with and without fire, so both notices share one handler.
    Hear(W::burning_free_recovery, &WallDefendMediator::OnFreeRecoveryClick);
    Hear(W::burning_outfire, &WallDefendMediator::OnOutFireClick);
    Hear(W::more_info, &WallDefendMediator::OnMoreInfoClick);
  }
  void HandleUpdateView() {
    HOTFIX(this);
    if (!View()) return;
    View()->UpdateDefView();
    View()->UpdateState();
  }

  void HandleReconnected() {
    HOTFIX(this);
    // Zero makes the gap at the next tick far larger than the allowed pause, so OnSecond sends a
    // fresh query once wall data is present.
    WallProxy::Instance()->CountedUntil = 0;
  }

  void OnBackClick() {
    HOTFIX(this);
    SendNotification(NotifyPublic::SHOW_MAIN_WIN);
  }
  void OnBurningFixClick() {
    HOTFIX(this);
    OnFixClick();
  }
  void OnFixClick() {
    HOTFIX(this);
    // The offer is worded now, but the gold is counted only after the player confirms.
    UIMgr::Instance()->MsgBox(RepairOffer()).OnConfirm(RepairForGold);
  }
  void OnFreeRecoveryClick() {
    HOTFIX(this);
    WallProxy::Instance()->SendFreeRecoveryReq();
  }
  void OnOutFireClick() {
    HOTFIX(this);
    WallProxy::Instance()->SendOutFireReq();
  }
  void OnMoreInfoClick() {
    HOTFIX(this);
    const auto* wall = WallProxy::Instance();
    SendNotification(
        NotifyPublic::SHOW_MORE_INFO,
        std::make_shared<BuildingVO>(BuildingVO{
            .buildID = wall->BuildId, .buildLv = wall->BuildLv, .buildType = wall->BuildingType, .isFixed = true}));
  }
};
KORV_MEDIATOR(WallDefendMediator)

// ---- the same repair, for a button of the ring that names it ----

class WallFixConfirmWindow : public Mediated<UIPopup> {
 public:
  static constexpr Notice<> fix{"fix"}, cancel{"cancel"};

  void OnInit() override {
    HOTFIX(this);
    Relay("SpriteBottomBG/ButtonFix", fix);
    Relay("SpriteBottomBG/ButtonCancel", cancel);
  }
  void Started() override {
    HOTFIX(this);
    const UITransform& body = Trans()["SpriteBottomBG"];
    // Uses the same wording as the wall window's message box, so both ways to repair make the same
    // offer.
    body["LabelDesc"].SetText(RepairOffer());
    body["ButtonFix/LabelFix"].SetText(UIUtil::XLAT("PromprlyRepair"));
    body["ButtonFix/LabelNum"].SetText(std::to_string(WallProxy::Instance()->GetFixConGoldCoinNum()));
    body["ButtonCancel/LabelCancel"].SetText(UIUtil::XLAT("Cancel"));
  }
};
KORV_COMPONENT(WallFixConfirmWindow)

class WallFixConfirmMediator : public WindowMediator<WallFixConfirmMediator, WallFixConfirmWindow> {
 public:
  WallFixConfirmMediator() {
    On(NotifyPublic::SHOW_WALL_FIX_CONFIRM_WIN, &WallFixConfirmMediator::HandleShow);
    // Any recovery reply closes the popup, so Close can also run when this popup is not open.
    On(NotifyPublic::RECOVERY_RESP, &WallFixConfirmMediator::Close);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // An open popup is left as it is, which also avoids subscribing its buttons twice.
    if (!OpenOnce(GameDefine::UIPathDefine::WallFixComfirmPanel, UIMgr::Layer::UI)) return;
    Hear(WallFixConfirmWindow::fix, &WallFixConfirmMediator::OnFixClick);
    Hear(WallFixConfirmWindow::cancel, &WallFixConfirmMediator::Close);
  }
  void OnFixClick() {
    HOTFIX(this);
    // The popup stays open after this: it closes on RECOVERY_RESP or Cancel, so it remains when
    // the gold does not suffice.
    RepairForGold();
  }
  void Close() {
    HOTFIX(this);
    CloseView();
  }
};
KORV_MEDIATOR(WallFixConfirmMediator)

}  // namespace KorvGame
