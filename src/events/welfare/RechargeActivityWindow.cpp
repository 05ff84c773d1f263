// Rewards for the packs that were bought today, and the way to the day's sign-in.

#include "config/PurchaseTables.h"
#include "config/PurchaseType.h"
#include "config/TableDataMgr.h"
#include "config/WelfareType.h"
#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "events/welfare/RechargeTier.h"
#include "model/events/WelfareDataMgr.h"
#include "model/events/WelfareProxy.h"
#include "model/events/WelfareVO.h"
#include "ui/Countdown.h"
#include "ui/LocalizationMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

// A tier: for one pack of a price, or for so many packs of any.
class RechargeActivityItem : public RechargeTier {
 public:
  // The bill id is cleared because UpdateItemInfo sets it just when there is a bill. Without this,
  // a reused row could claim the bill of the tier it showed before.
  void InitView(const RechargeActivityTable::Row& tier) {
    HOTFIX(this, tier);
    rapb = tier;
    singleBillId = 0;
    SetRechargeActInfo(tier);
  }
  void SetRechargeActInfo(const RechargeActivityTable::Row& tier) {
    HOTFIX(this, tier);
    ShowRewards(tier->id(), tier->reward());
    UpdateItemInfo();
  }
  int SingleBillId() const {
    HOTFIX(this);
    return singleBillId;
  }
  // Lets RevealTiers see which tiers already have a row. The row must have been filled by
  // InitView.
  int TierId() const {
    HOTFIX(this);
    return rapb->id();
  }

  // Draws the tier from its bill if there is one, and otherwise from the table with a count of 0
  // and the state Open. It can be called again at any time after InitView, as it leaves the
  // rewards alone.
  void UpdateItemInfo() {
    HOTFIX(this);
    const auto bill = WelfareDataMgr::Instance()->GetRechargeActivityById(rapb->id());
    if (bill) singleBillId = bill->id();
    const int need = bill ? bill->prop().max() : rapb->number();
    int count = bill ? bill->prop().num() : 0;
    if (rapb->cny() == kAnyPrice) {
      // A tier for any packs counts all super gifts bought, whatever its bill says. The count is
      // capped at the target: with 8 bought and 5 needed the row shows 5/5.
      count = std::min(WelfareDataMgr::Instance()->SuperGiftBuyNum(), need);
      Trans()["Target"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("Recharge_SuperGift_P1"), rapb->number()));
    } else {
      // The target of a priced tier is shown as a level, which the payment table finds by the
      // price written as text.
      const int level = TableDataMgr::GetTable<PaymentTable>()->GetLevelByPrice(std::to_string(rapb->cny()));
      Trans()["Target"].SetText(
          StrUtil::FormatSafe(UIUtil::XLAT("RechargeReceive_Condition"), Format("[ffb413ff]Lv.{0}[-]", level)));
    }
    // Below the target just the count is coloured, as in 2 of 5. Once it is reached, the whole
    // progress gets one colour.
    const std::string progress =
        count < need ? LocalizationMgr::ConcatLanguageText("{0}/{1}", ToColor(Str(count), "CE5454FF"), Str(need))
                     : LocalizationMgr::ConcatLanguageText("[F9A745FF]{0}/{1}[-]", count, need);
    Trans()["Progress"].SetText(LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("InvestTimes"), progress));
    SetButtonState(bill ? bill->state() : BillState::Open);
  }

 private:
  void OnGoToButtonClick() override {
    HOTFIX(this);
    AppFacade::Instance()->SendNotification(NotifyPublic::OpenActivityMISC, GiftShopTab::Super, 0);
  }
  void OnReceiveButtonClick() override {
    HOTFIX(this);
    // Without a bill the id is 0 and there is nothing to claim. The claim goes by the bill's id,
    // not by the tier's.
    if (singleBillId) WelfareProxy::Instance()->SendSingleBillClaimReq(singleBillId);
  }

  RechargeActivityTable::Row rapb;
  int singleBillId = 0;
};
KORV_COMPONENT(RechargeActivityItem)

class RechargeActivityWindow : public RechargeTierWindow {
 public:
  void OnInit() override {
    HOTFIX(this);
    RechargeTierWindow::OnInit();
    Trans()["Head/Present"].SetOnClick({this, &RechargeActivityWindow::OnRewardBtnClick});
  }
  // Disabled stopped the countdown, so the end of the day may have passed unseen. If the stored
  // end differs from today's, the whole window is built again, and otherwise the countdown
  // restarts and the rows are laid out.
  void Enabled() override {
    HOTFIX(this);
    if (_dayEnd && _dayEnd != TimeDataMgr::GetTodayEndTime()) return InitView();  // midnight came while it was covered
    RefreshTime();
    LayOut();
  }
  void Disabled() override {
    HOTFIX(this);
    remainTime.Stop();
  }
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    ReleasePool();
  }

  // The old rows are released first because CreateItem adds to the pool and does not replace its
  // rows. Priced tiers come first, and RevealTiers puts the tiers for any packs below them.
  void InitView() {
    HOTFIX(this);
    RefreshTime();
    ReleasePool();
    ShowOffer(WelfareType::RechargeActivity);
    Trans()["Head/SubTitle"].SetText(UIUtil::XLAT("ActivityW_SuperGift_SubTitle"));
    SetBannerTitle(UIUtil::XLAT("GoldActivity_ActivityReward"));
    for (auto& tier : TableDataMgr::GetTable<RechargeActivityTable>()->GetAllData())
      if (tier->cny() != kAnyPrice) CreateItem(tier);
    RevealTiers();
    Nodes::ScrollToStart(Trans()["List"]);
    SetFinalIconState(WelfareDataMgr::Instance()->GetSignInDailyVO()->IsReceive);
  }
  // Existing rows are redrawn in place, and new tiers may then appear below them. If the table has
  // no tier for any packs, or the first of them has no bill yet, this is logged and no tier is
  // added.
  void RefreshShow() {
    HOTFIX(this);
    for (auto& item : itemList.Rows())
      if (item) item->UpdateItemInfo();
    const auto& tiers = TableDataMgr::GetTable<RechargeActivityTable>()->GetNoLimitDataLst();
    if (tiers.empty()) return Debuger::LogError("RechargeActivityWindow noLimitLst Count 0");
    if (!WelfareDataMgr::Instance()->GetRechargeActivityById(tiers[0]->id()))
      return Debuger::LogError("RechargeActivityWindow no contains {0}", tiers[0]->id());
    RevealTiers();
  }
  void SetFinalIconState(bool received) {
    HOTFIX(this, received);
    OfferLooks::ShowPresent(Trans()["Head/Present"], Trans()["Head/PresentLabel"], received);
  }

 private:
  void CreateItem(const RechargeActivityTable::Row& tier) {
    HOTFIX(this, tier);
    if (auto* item = itemList.Add(Trans()["List/Grid/Item"], Trans()["List/Grid"])) item->InitView(tier);
  }
  // Tiers that have a row are passed over, so it can run after every update without doubling any.
  // It stops at the first tier that may not show yet. With targets of 1, 3 and 5 and 2 packs
  // bought, the first two tiers show, and the third waits until 3 are bought.
  void RevealTiers() {
    HOTFIX(this);
    const auto& tiers = TableDataMgr::GetTable<RechargeActivityTable>()->GetNoLimitDataLst();
    for (size_t index = 0; index < tiers.size(); ++index) {
      const bool isShown = std::ranges::any_of(
          itemList.Rows(), [&](auto& item) { return item && item->TierId() == tiers[index]->id(); });
      if (!isShown && !TryAddNoLmtItem(int(index), tiers)) break;
    }
    LayOut();
  }
  // A tier for any packs shows once the one before it is reached.
  bool TryAddNoLmtItem(int index, const RechargeActivityTable::Rows& list) {
    HOTFIX(this, index, list);
    // The first tier has none before it and is added without a check.
    if (index > 0 && WelfareDataMgr::Instance()->SuperGiftBuyNum() < list[index - 1]->number()) return false;
    CreateItem(list[index]);
    return true;
  }
  void LayOut() {
    HOTFIX(this);
    Nodes::LayOut(Trans()["List/Grid"]);
  }
  // The items give back what they hold before the pool takes the items themselves.
  void ReleasePool() {
    HOTFIX(this);
    for (auto& item : itemList.Rows())
      if (item) item->ReleasePool();
    itemList.Release();
  }
  // Stores the end of the day in _dayEnd and counts down to it. At the end the data is reset
  // before InitView, or the new rows would still be drawn from yesterday's state. InitView then
  // calls this again, which starts the next day's countdown.
  void RefreshTime() {
    HOTFIX(this);
    remainTime.Start(_dayEnd = TimeDataMgr::GetTodayEndTime(), Trans()["Head/Time"],
                     {this, [this] {
                        WelfareDataMgr::Instance()->ResetRechargeAct();
                        InitView();
                      }});
  }
  void OnRewardBtnClick() {
    HOTFIX(this);
    // The present leads to the daily sign-in while that is still to be collected, and afterwards a
    // tap does nothing.
    if (!WelfareDataMgr::Instance()->GetSignInDailyVO()->IsReceive)
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SIGNINDAILY, int(WelfareType::SignInDaily));
  }

  Countdown remainTime;
  // The end of the day the countdown was last started for. It is 0 before the first start, which
  // keeps Enabled from building the window too early.
  int _dayEnd = 0;
  PoolRows<RechargeActivityItem> itemList;
};
KORV_COMPONENT(RechargeActivityWindow)

class RechargeActivityMediator : public WindowMediator<RechargeActivityMediator, RechargeActivityWindow> {
 public:
  // The answer to a claim and a push from the server end in the same refresh, since both leave the
  // new state in WelfareDataMgr.
  RechargeActivityMediator() {
    On(NotifyPublic::SHOW_RECHARGEACTIVITY, &RechargeActivityMediator::HandleShowRechargeActivity);
    On(NotifyPublic::RECHARGE_ACTIVITY_RESP, &RechargeActivityMediator::HandleRefreshRechargeActWnd);
    On(NotifyPublic::RECHARGE_ACTIVITY_PUSH, &RechargeActivityMediator::HandleRefreshRechargeActWnd);
    On(NotifyPublic::SIGN_IN_DAILY_PUSH, &RechargeActivityMediator::HandleSignInDailyPush);
  }

 private:
  void HandleShowRechargeActivity() {
    HOTFIX(this);
    // Whether the window was opened now or just raised, the next line fills it from the start.
    if (!OpenOnce(GameDefine::UIPathDefine::RechargeActivityPanel, UIMgr::Layer::UI)) RaiseView();
    if (View()) View()->InitView();
  }
  void HandleRefreshRechargeActWnd() {
    HOTFIX(this);
    if (View()) View()->RefreshShow();
  }
  void HandleSignInDailyPush() {
    HOTFIX(this);
    if (View()) View()->SetFinalIconState(WelfareDataMgr::Instance()->GetSignInDailyVO()->IsReceive);
  }
};
KORV_MEDIATOR(RechargeActivityMediator)

}  // namespace KorvGame
