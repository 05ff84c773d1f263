// Rewards for the gold that is bought while the activity runs.

#include "config/TableDataMgr.h"
#include "config/WelfareType.h"
#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "core/OpenRequest.h"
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
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"

namespace KorvGame {

// One tier of the gold activity, reached when the gold bought so far comes up to the tier's
// amount. Its state is worked out here from the shared activity data, as there is no bill for a
// single tier.
class RechargeGoldActivityItem : public RechargeTier {
 public:
  // The tier is stored first, because drawing the progress reads its amount and its id.
  void InitView(const RechargeGoldActivityTable::Row& tier) {
    HOTFIX(this, tier);
    pgrpb = tier;
    SetRechargeActInfo(tier);
  }
  void SetRechargeActInfo(const RechargeGoldActivityTable::Row& tier) {
    HOTFIX(this, tier);
    ShowRewards(tier->id(), tier->rewards());
    UpdateGoldItemInfo();
  }
  // Serves three callers: the first fill, a push with new data, and the claim that was handed this
  // method as its callback. In all of them the button ends up as the activity data has it.
  void UpdateGoldItemInfo() {
    HOTFIX(this);
    // The claim is ended before the check for data, so it does not stay open when there is none.
    _claim.End();
    const auto pushData = WelfareDataMgr::Instance()->GetRechargeGoldActivityData();
    if (!pushData) return;
    const int gold = pushData->cumulative_num(), need = pgrpb->cumulantgold();
    Trans()["Target"].SetText(
        StrUtil::FormatSafe(UIUtil::XLAT("ActivityW_Acc_Purchase_Gold_need_P1"), ToColor(ToTS(need), "FFB413FF")));
    // While the amount is short, the two numbers are coloured apart. At or above it they share one
    // colour.
    const std::string progress = LocalizationMgr::ConcatLanguageText(
        gold < need ? "[d25555]{0}[-]/[b5b5b5]{1}[-]" : "[fba846]{0}/{1}[-]", ToTS(gold), ToTS(need));
    Trans()["Progress"].SetText(
        LocalizationMgr::ConcatLanguageText("{0}{1}", ToColor(UIUtil::XLAT("PowerProgress"), "b5b5b5"), progress));
    // The amount is checked before the list of received tiers. For a tier of 500, 300 gold gives
    // Open, and 500 gold gives Reached, or Received once the tier's id is in the list.
    SetButtonState(gold < need                                                      ? BillState::Open
                   : std::ranges::count(pushData->already_receiveds(), pgrpb->id()) ? BillState::Received
                                                                                    : BillState::Reached);
  }

 private:
  void OnGoToButtonClick() override {
    HOTFIX(this);
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  }
  void OnReceiveButtonClick() override {
    HOTFIX(this);
    // While Begin refuses, no second request is sent. UpdateGoldItemInfo goes along as the
    // callback, so the button can return to the state in the data.
    if (!pgrpb || !_claim.Begin({this, &RechargeGoldActivityItem::UpdateGoldItemInfo})) return;
    WelfareProxy::Instance()->SendGoldAccumutedTopUpDrawReq(pgrpb->id());
    // Shown as received ahead of the server's answer. The next UpdateGoldItemInfo replaces this
    // with the state from the data.
    SetButtonState(BillState::Received);
  }

  RechargeGoldActivityTable::Row pgrpb;
  // Stands for the claim that is under way, from the tap until UpdateGoldItemInfo ends it.
  OpenRequest _claim;
};
KORV_COMPONENT(RechargeGoldActivityItem)

class RechargeGoldActivityWindow : public RechargeTierWindow {
 public:
  void Started() override {
    HOTFIX(this);
    Trans()["Head/TimeCaption"].SetText(UIUtil::XLAT("LeftTime"));
  }
  // Starts the countdown that Disabled stopped. The end is taken from the data again, so time
  // spent hidden is not lost.
  void Enabled() override {
    HOTFIX(this);
    RefreshTime();
  }
  void Disabled() override {
    HOTFIX(this);
    remainTime.Stop();
  }
  // Listeners hear PreClose first, then the items give back their rewards, and the item pool goes
  // last.
  void OnPreClose() override {
    HOTFIX(this);
    Broadcast(PreClose);
    for (auto& item : itemList.Rows())
      if (item) item->ReleasePool();
    itemList.Release();
  }

  // Without activity data it logs an error and leaves the window as it is. Otherwise it fills a
  // row for each tier in the table and starts the countdown.
  void InitView() {
    HOTFIX(this);
    const auto data = WelfareDataMgr::Instance()->GetRechargeGoldActivityData();
    if (!data) return Debuger::LogError("Gold activity data is null");
    ShowOffer(WelfareType::GoldActivity);
    SetBannerTitle(ToColor(BoughtText(ToColor(ToTS(data->cumulative_num()), "FFB413FF")), "B5B5B5FF"));
    itemList.Fill(Trans()["List/Grid/Item"], Trans()["List/Grid"],
                  TableDataMgr::GetTable<RechargeGoldActivityTable>()->GetAllData(),
                  [](RechargeGoldActivityItem& item, auto& tier) { item.InitView(tier); });
    Nodes::ScrollToStart(Trans()["List"]);
    RefreshTime();
  }
  // Redraws the banner and the rows in place. The list is not filled again, so the player keeps
  // the place he had scrolled to.
  void UpdateView() {
    HOTFIX(this);
    const auto data = WelfareDataMgr::Instance()->GetRechargeGoldActivityData();
    if (!data) return Debuger::LogError("Gold activity data is null");
    SetBannerTitle(BoughtText(DataUtil::NumberFormat(data->cumulative_num())));
    for (auto& item : itemList.Rows())
      if (item) item->UpdateGoldItemInfo();
  }

 private:
  static std::string BoughtText(const std::string& gold) {
    HOTFIX(gold);
    return StrUtil::FormatSafe(UIUtil::XLAT("ActivityW_Acc_Purchase_Gold_num_P1"), gold);
  }
  // The end is the begin time plus the total time: a begin of 1,000 and a length of 600 give
  // 1,600. When it is reached the window closes itself. Data without progress starts no countdown.
  void RefreshTime() {
    HOTFIX(this);
    if (const auto data = WelfareDataMgr::Instance()->GetRechargeGoldActivityData(); data && data->has_progress())
      remainTime.Start(data->progress().begin_time() + data->progress().total_time(), Trans()["Head/Time"],
                       {this, &RechargeGoldActivityWindow::OnCloseBtnClick});
  }

  Countdown remainTime;
  PoolRows<RechargeGoldActivityItem> itemList;
};
KORV_COMPONENT(RechargeGoldActivityWindow)

class RechargeGoldActivityMediator : public WindowMediator<RechargeGoldActivityMediator, RechargeGoldActivityWindow> {
 public:
  RechargeGoldActivityMediator() {
    On(NotifyPublic::SHOW_RECHARGE_GOLD_ACTIVITY, &RechargeGoldActivityMediator::HandleShowRechargeGoldActivity);
    On(NotifyPublic::RECHARGE_GOLD_ACTIVITY_PUSH, &RechargeGoldActivityMediator::HandleUpdateRechargeGoldActivity);
  }

 private:
  void HandleShowRechargeGoldActivity() {
    HOTFIX(this);
    // An open window is just raised, since pushes keep its content up to date through UpdateView.
    if (View()) return RaiseView();
    if (!OpenOnce(GameDefine::UIPathDefine::RechargeGoldActivityPanel, UIMgr::Layer::UI)) return;
    // Opening the window counts as having seen it, so the red mark is cleared. This comes before
    // UNCLAIMED_GIFT_NUM_PUSH, so that its listeners find the mark already gone.
    WelfareDataMgr::Instance()->SetGoldAccumutedIsRed(false);
    View()->InitView();
    SendNotification(NotifyPublic::UNCLAIMED_GIFT_NUM_PUSH);
  }
  void HandleUpdateRechargeGoldActivity() {
    HOTFIX(this);
    if (View()) View()->UpdateView();
  }
};
KORV_MEDIATOR(RechargeGoldActivityMediator)

}  // namespace KorvGame
