// The welfare centre: every offer that is open to the player, under the strip of banners.

#include "config/WelfareType.h"
#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "events/welfare/CarouselsWnd.h"
#include "model/events/ActivityCentricProxy.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityType.h"
#include "model/events/WelfareDataMgr.h"
#include "model/events/WelfareProxy.h"
#include "model/events/WelfareVO.h"
#include "ui/Countdown.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/EnumName.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

// One offer, with a red tip while something waits in it.
class WelfareItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans().Root().SetOnClick({this, &WelfareItem::OnItemClick});
    // The sign-in counts towards the tip of RechargeActivity, so its answer has to redraw the
    // tips. Destroyed removes the same pair of object and method, or the manager would go on
    // calling a row that is gone.
    GlobalEventMgr::Instance()->AddListener(NotifyPublic::SIGN_IN_DAILY_RESP, {this, &WelfareItem::UpdateTips});
  }
  void Destroyed() override {
    HOTFIX(this);
    GlobalEventMgr::Instance()->RemoveListener(NotifyPublic::SIGN_IN_DAILY_RESP, {this, &WelfareItem::UpdateTips});
  }
  void Enabled() override {
    HOTFIX(this);
    // Disabled stopped the countdown, so it is started again from the current data, and the tip
    // catches up with what changed meanwhile. Both calls accept a row that has no offer yet.
    RefreshTime();
    UpdateTips();
  }
  void Disabled() override {
    HOTFIX(this);
    _remainTime.Stop();
  }

  void InitView(const std::shared_ptr<WelfareVO>& vo) {
    HOTFIX(this, vo);
    // Kept before anything else, because RefreshTime and UpdateTips at the end read the offer from
    // here.
    _vo = vo;
    Object()->SetName(EnumName(vo->Type));
    Trans()["Icon"].SetSpriteName(vo->WelfareData->icon());
    Trans()["Name"].SetText(UIUtil::XLAT(vo->WelfareData->name()));
    Trans()["Desc"].SetText(UIUtil::XLAT(vo->WelfareData->desc()));
    Trans()["Jump/Label"].SetText(UIUtil::XLAT("Go", false, true));
    Trans()["Discount"].SetActiveSelf(vo->Type == WelfareType::GoldActivity);
    Trans()["Discount/Label"].SetText("8000%");
    RefreshTime();
    UpdateTips();
  }
  void UpdateTips() {
    HOTFIX(this);
    Trans()["RedTip"].SetActiveSelf(_vo && IsWaiting(_vo->Type));
  }

 private:
  // Says whether a type has something to collect or an unread reminder; one of the two is enough.
  // A growth fund with 0 rewards to collect still gets its tip while GrowthFundRemind holds. Types
  // that are not listed have no tip.
  static bool IsWaiting(WelfareType type) {
    HOTFIX(type);
    const auto* welfare = WelfareDataMgr::Instance();
    switch (type) {
      case WelfareType::MonthCard:
        return welfare->MonthCardNum() > 0 ||
               ActivityDataMgr::Instance()->GetTypeIsReadRed(ActivityGiftRedType::MONSTER_CARD_GIFT);
      case WelfareType::GrowthFund:
        return welfare->GrowthFundNum() > 0 || welfare->GrowthFundRemind();
      case WelfareType::GoldActivity:
        return welfare->IsCanReceiveGoldActivityRaward() ||
               ActivityDataMgr::Instance()->GetTypeIsReadRed(ActivityGiftRedType::GOLD_CONSUME_ACTIVITY);
      case WelfareType::RechargeActivity:
        // The daily sign-in is counted under this offer: either an open sign-in or a reward that
        // can be collected lights it.
        return !welfare->GetSignInDailyVO()->IsReceive || welfare->IsCanReceiveRechargeRaward();
      case WelfareType::DailyDiscount:
        return !welfare->GetFreeDailyDealData()->isdraw();
      default:
        return false;
    }
  }
  void RefreshTime() {
    HOTFIX(this);
    // Stopped first, so that a row that gets another offer, or none, does not go on with the old
    // countdown.
    _remainTime.Stop();
    if (!_vo) return;
    const auto topUp = WelfareDataMgr::Instance()->GetRechargeGoldActivityData();
    const bool isDaily = _vo->Type == WelfareType::DailyDiscount || _vo->Type == WelfareType::RechargeActivity;
    // The top-up data can be null and can lack progress. Both are tested here, and the last line
    // of this method relies on that when it reads the progress.
    const bool isTimed = _vo->Type == WelfareType::GoldActivity && topUp && topUp->has_progress();
    Trans()["Time"].SetActiveSelf(isDaily || isTimed);
    // Daily offers run to the end of today. When that is reached this method runs again and takes
    // the new day's end, so the row needs no push to go on.
    if (isDaily) _remainTime.Start(TimeDataMgr::GetTodayEndTime(), Trans()["Time"], {this, &WelfareItem::RefreshTime});
    // The end is the beginning plus the length: begun at 1000 with a total of 600, it ends at
    // 1600. No callback follows, so the row is not refreshed when the time is up.
    if (isTimed) _remainTime.Start(topUp->progress().begin_time() + topUp->progress().total_time(), Trans()["Time"]);
  }
  void OnItemClick() {
    HOTFIX(this);
    if (!_vo) return;
    // A copy, so that what follows the notification no longer depends on _vo.
    const WelfareType type = _vo->Type;
    AppFacade::Instance()->SendNotification(NotifyPublic::CAROUSELS_JUMP, type);
    if (type == WelfareType::GrowthFund && WelfareDataMgr::Instance()->GrowthFundRemind()) {
      // The reminder was still set a moment ago, so UpdateTips would keep the tip lit. It is set
      // from the rewards alone instead: with 0 to collect it goes out at once, with 2 it stays.
      Trans()["RedTip"].SetActiveSelf(WelfareDataMgr::Instance()->GrowthFundNum() > 0);
      WelfareProxy::Instance()->SendNoBuyRedTabReadReq();
    } else if (type == WelfareType::MonthCard || type == WelfareType::GoldActivity) {
      ActivityCentricProxy::Instance()->SendActivityGiftRedRemindReadReq(
          type == WelfareType::MonthCard ? ActivityGiftRedType::MONSTER_CARD_GIFT
                                         : ActivityGiftRedType::GOLD_CONSUME_ACTIVITY,
          false);
      // Weighs rewards and reminder together, so a tip with a reward behind it stays lit even when
      // the reminder has been read.
      UpdateTips();
    }
  }

  std::shared_ptr<WelfareVO> _vo;
  Countdown _remainTime;
};
KORV_COMPONENT(WelfareItem)

class WelfareWindow : public CarouselsHost {
 public:
  void OnInit() override {
    HOTFIX(this);
    CarouselsHost::OnInit();
    SetTitleName("Top/NameLabel", "Activity_welfare_title");
  }
  void OnPreClose() override {
    HOTFIX(this);
    CarouselsHost::OnPreClose();
    _itemList.Release();
  }

  void InitView() {
    HOTFIX(this);
    // The list below does not wait for the answer; it is built from what WelfareDataMgr holds now.
    WelfareProxy::Instance()->SendSingleBillActReq();
    const auto topUp = WelfareDataMgr::Instance()->GetRechargeGoldActivityData();
    std::vector<std::shared_ptr<WelfareVO>> offers;
    // GoldActivity is listed only while it is started, and missing top-up data counts as not
    // started. All other offers in the main data are taken as they are.
    for (auto& [type, offer] : WelfareDataMgr::Instance()->GetWelfareMainData())
      if (type != WelfareType::GoldActivity || (topUp && topUp->is_start())) offers.push_back(offer);
    _itemList.Fill(Trans()["List/Grid/Item"], Trans()["List/Grid"], offers,
                   [](WelfareItem& item, auto& offer) { item.InitView(offer); });
    // Every rebuild goes back to the top, also one that a push has caused while the player was
    // scrolling.
    Nodes::ScrollToStart(Trans()["List"]);
  }
  void UpdateView() {
    HOTFIX(this);
    InitView();
  }
  // Touches the red tips alone, so the rows and the scroll position stay as they are. Empty
  // entries among the rows are skipped.
  void UpdateTips() {
    HOTFIX(this);
    for (auto& item : _itemList.Rows())
      if (item) item->UpdateTips();
  }

 private:
  PoolRows<WelfareItem> _itemList;
};
KORV_COMPONENT(WelfareWindow)

// Also leads from any banner to its offer, whether the centre is open or not.
class WelfareMediator : public WindowMediator<WelfareMediator, WelfareWindow> {
 public:
  WelfareMediator() {
    On(NotifyPublic::SHOW_WELFARE_MAIN, &WelfareMediator::HandleShowWelfareMain);
    // Each of these can change which offers belong in the window, so they share one handler, which
    // redoes banners and list together.
    for (auto& ended : {NotifyPublic::FIRST_RECHARGE_PAY_PUSH, NotifyPublic::CITY_BUILD_GIFT_PAY_PUSH,
                        NotifyPublic::GROWTH_FUND_FINISHED, NotifyPublic::RECHARGE_GOLD_ACTIVITY_PUSH})
      On(ended, &WelfareMediator::HandleFirstRechargePayPush);
    On(NotifyPublic::CAROUSELS_JUMP, &WelfareMediator::HandleCarouseleJump);
    On(NotifyPublic::UPDATE_WELFARE_TIPS, &WelfareMediator::HandleUpdateWelfareTips);
    On(NotifyPublic::UNCLAIMED_GIFT_NUM_PUSH, &WelfareMediator::HandleUpdateWelfareTips);
  }

 private:
  void HandleShowWelfareMain() {
    HOTFIX(this);
    if (View()) return View()->Show();  // not on top: the rewards of the offer that has just ended lie there
    // The two calls below use View() without a test and depend on this return.
    if (!OpenOnce(GameDefine::UIPathDefine::WelfarePanel, UIMgr::Layer::UI)) return;
    View()->InitCarousels();
    View()->InitView();
  }
  void HandleFirstRechargePayPush() {
    HOTFIX(this);
    // A closed centre needs no update, since opening it reads the offers afresh.
    if (!View()) return;
    View()->UpdateCarousels();
    View()->UpdateView();
  }
  void HandleUpdateWelfareTips() {
    HOTFIX(this);
    if (View()) View()->UpdateTips();
  }
  // Sends a type on to the window that serves it. It uses notifications alone and never View(),
  // which is why it works with the centre closed. Types without a window of their own here do
  // nothing.
  void HandleCarouseleJump(WelfareType type) {
    HOTFIX(this, type);
    using namespace NotifyPublic;
    switch (type) {
      case WelfareType::SignInDaily:
        // The number goes along because that popup serves two kinds; its mediator turns it back
        // into a WelfareType.
        return SendNotification(SHOW_SIGNINDAILY, int(type));
      case WelfareType::DailyDiscount:
        return SendNotification(OpenActivityMISC, GiftShopTab::Daily, 0);
      case WelfareType::MonthCard:
        return SendNotification(SHOW_MONTHCARD);
      case WelfareType::FirstRecharge:
        return SendNotification(SHOW_FIRST_RECHARGE, FirstRechargeUIFrom::Welfare);
      case WelfareType::GrowthFund:
        return SendNotification(SHOW_GROWTH_FUND);
      case WelfareType::GoldActivity:
        return SendNotification(SHOW_RECHARGE_GOLD_ACTIVITY);
      case WelfareType::RechargeActivity:
        return SendNotification(SHOW_RECHARGEACTIVITY);
      case WelfareType::CityBuildGift:
        return SendNotification(SHOW_CITY_BUILD_GIFT, FirstRechargeUIFrom::Welfare);
      default:
        return;
    }
  }
};
KORV_MEDIATOR(WelfareMediator)

}  // namespace KorvGame
