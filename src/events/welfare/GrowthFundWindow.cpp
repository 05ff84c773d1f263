// The growth fund: bought once, it pays as the castle grows.

#include "config/PurchaseType.h"
#include "config/WelfareType.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "events/welfare/CarouselsWnd.h"
#include "model/city/CityNotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/events/WelfareProxy.h"
#include "model/events/WelfareVO.h"
#include "model/player/BagNotifyPublic.h"
#include "model/shop/ActivityChargeProxy.h"
#include "state/UserDataMgr.h"
#include "ui/PoolRows.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"
#include "widgets/OfferLooks.h"
#include "widgets/RewardLine.h"

namespace KorvGame {

// One reward line inside a level's row. A count of 5 is shown as "x5".
class GrowthFundGridItem : public RewardLine {
 public:
  void InitView(const ItemsField& reward) {
    HOTFIX(this, reward);
    Show(reward.item_id(), Format("x{0}", reward.count()), /*isDescribed=*/true);
  }
};
KORV_COMPONENT(GrowthFundGridItem)

// What it pays at one level. As high as it has rewards.
class GrowthFundTableItem : public FindNoder {
 public:
  // InitView sets this before anything reads it. UpdateBtn and CalculationHeight use it without a
  // null check, so neither may run on a row that was not filled.
  std::shared_ptr<GrowthFundVO> row;

  void OnInit() override {
    HOTFIX(this);
    Trans()["Receive"].SetOnClick({this, &GrowthFundTableItem::OnReceiveBtnClick});
  }
  // The row is stored first because the height and the button are both worked out from it. Filling
  // the rewards here makes the row as tall as the list it was given, so a different reward list
  // needs InitView again and not UpdateView.
  void InitView(const std::shared_ptr<GrowthFundVO>& vo) {
    HOTFIX(this, vo);
    row = vo;
    Object()->SetName(std::to_string(vo->ID));
    Trans()["Title"].SetText(StrUtil::FormatSafe(UIUtil::XLAT("Funding_Level_Available", true), vo->NeedCastleLv));
    _rewards.Fill(Trans()["Grid/Item"], Trans()["Grid"], vo->Rewards,
                  [](GrowthFundGridItem& line, auto& reward) { line.InitView(reward); });
    CalculationHeight();
    UpdateBtn();
  }
  // Takes the new state of the same level. The title, the rewards and the height stay as InitView
  // left them, and just the button is drawn again.
  void UpdateView(const std::shared_ptr<GrowthFundVO>& vo) {
    HOTFIX(this, vo);
    row = vo;
    UpdateBtn();
  }
  void UpdateBtn() {
    HOTFIX(this);
    OfferLooks::ShowReceive(Trans()["Receive"], row->IsReceive, !WelfareDataMgr::Instance()->CanReceive(*row));
  }
  // Gives back the reward lines this row holds in its own pool. The window calls it on its rows
  // before it releases them.
  void ClearItem() {
    HOTFIX(this);
    _rewards.Release();
  }

 private:
  static constexpr int _btnDefault = 125, _btnOffset = 82, _itemDefault = 175;

  // Both numbers grow by 82 for each reward. With 3 rewards lines is 246, so the button sits at y
  // = -(125 + 246) = -371 and the plate is 175 + 246 = 421 high. Without rewards they stay at -125
  // and 175.
  void CalculationHeight() {
    HOTFIX(this);
    const int lines = row->Rewards.size() * _btnOffset;
    Trans()["Receive"].gameObject()->SetLocalPosition({0, -float(_btnDefault + lines), 0});
    if (Widget* plate = Trans().Root().widget()) plate->SetHeight(_itemDefault + lines);
  }
  // Sends the claim and changes nothing on screen. The row is redrawn when
  // GROWTH_FUND_RECEIVE_RESP reaches HandleReceived in the mediator. Before the fund is bought a
  // tap does nothing.
  void OnReceiveBtnClick() {
    HOTFIX(this);
    if (row && WelfareDataMgr::Instance()->IsBuyGrowthFund()) WelfareProxy::Instance()->SendClaimFreshReq(row->ID);
  }

  PoolRows<GrowthFundGridItem> _rewards;
};
KORV_COMPONENT(GrowthFundTableItem)

class GrowthFundWindow : public CarouselsHost {
 public:
  static constexpr Notice<> BuyButtonClick{"BuyButtonClick"};

  void OnInit() override {
    HOTFIX(this);
    CarouselsHost::OnInit();
    Trans()["Bottom/Buy"].SetOnClick({this, &GrowthFundWindow::OnBuyButtonClick});
  }
  // The rows go back to the pool before the base class closes its own part.
  void OnPreClose() override {
    HOTFIX(this);
    ClearItem();
    CarouselsHost::OnPreClose();
  }

  void InitView() {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", WelfareDataMgr::Instance()->GetTitleName(WelfareType::GrowthFund));
    // The data comes as pairs, and the second half of a pair is the level's row.
    _rows.Fill(Trans()["List/Table/Row"], Trans()["List/Table"], WelfareDataMgr::Instance()->GetGrowthFundData(),
               [](GrowthFundTableItem& item, auto& row) { item.InitView(row.second); });
    UpdateBuy();
    Nodes::ScrollToStart(Trans()["List"]);
    // LocationItem measures where the rows stand, so it runs one frame after they were filled.
    // Until then the list rests at its start.
    TimeDataMgr::Instance()->ExecuteForNextFrame({this, &GrowthFundWindow::LocationItem});
  }
  // Once the fund is bought the bottom bar is hidden and the list gets its room: the last argument
  // of FitList is 0 then, and otherwise the height of the bar. Call it after the bought flag has
  // changed, since it reads the flag from WelfareDataMgr.
  void UpdateBuy() {
    HOTFIX(this);
    const bool isBought = WelfareDataMgr::Instance()->IsBuyGrowthFund();
    Trans()["Bottom"].SetActiveSelf(!isBought);
    // Without a pack there is no price to show, and the label keeps the text it had.
    if (const auto pack = WelfareDataMgr::Instance()->GrowthFundData())
      Trans()["Bottom/Buy/Label"].SetText(ToBold(OfferLooks::PriceText(pack->id(), pack->price())));
    const Widget* buyArea = Trans()["Bottom"].GetComponent<Widget>();
    OfferLooks::FitList(Trans()["List"], kListTop, isBought || !buyArea ? 0 : buyArea->Height());
  }
  void UpdateItemBtn() {
    HOTFIX(this);
    for (auto& item : _rows.Rows())
      if (item) item->UpdateBtn();
  }
  // The row is looked up by its ID. The list then moves on to the next level to collect, even if
  // no row matched.
  void UpdateItem(const std::shared_ptr<GrowthFundVO>& row) {
    HOTFIX(this, row);
    if (auto* item = ItemOf(row->ID)) item->UpdateView(row);
    LocationItem();
  }
  // Switched off by the tap on Buy, and on again by the mediator when the purchase was not paid.
  void SetBtnEnable(bool enable) {
    HOTFIX(this, enable);
    UIUtil::SetBtnGray(Trans()["Bottom/Buy"], !enable);
  }

 private:
  static constexpr int kListTop = -368;  // below the banners

  // Returns nullptr when no row has the id, which is also what happens for the -1 that
  // FindUnReceiveIndex gives when nothing is left to collect. Both callers check for it.
  GrowthFundTableItem* ItemOf(int id) const {
    HOTFIX(this, id);
    for (auto& item : _rows.Rows())
      if (item && item->row->ID == id) return item.Get();
    return nullptr;
  }
  // Brings the first row that is not collected to the top.
  void LocationItem() {
    HOTFIX(this);
    const auto* item = ItemOf(WelfareDataMgr::Instance()->FindUnReceiveIndex());
    const Panel* view = Trans()["List"].panel();
    if (!item || !view) return;
    const float rowTop = Trans()["List"].gameObject()->ToLocal(item->Object()->Position()).y;
    // The target is the upper edge of the visible area minus the row's height in the list. With a
    // clip centre of -200, a clip height of 600 and a row at -350, the edge is -200 + 300 = 100
    // and the list moves to 100 + 350 = 450.
    SpringMover::Begin(Trans()["List"].gameObject(), {0, view->ClipCenter().y + view->ClipSize().y / 2 - rowTop, 0}, 8);
  }
  // The reward lines are released first, while the rows that own them can still be reached through
  // _rows.
  void ClearItem() {
    HOTFIX(this);
    for (auto& item : _rows.Rows())
      if (item) item->ClearItem();
    _rows.Release();
  }
  void OnBuyButtonClick() {
    HOTFIX(this);
    if (WelfareDataMgr::Instance()->IsBuyGrowthFund()) return;
    // Greyed before the notice goes out. The other way round, a purchase that failed at once would
    // enable the button and this line would grey it again.
    SetBtnEnable(false);
    Broadcast(BuyButtonClick);
  }

  PoolRows<GrowthFundTableItem> _rows;
};
KORV_COMPONENT(GrowthFundWindow)

// Also keeps the fund's state while the window is closed.
class GrowthFundMediator : public WindowMediator<GrowthFundMediator, GrowthFundWindow> {
 public:
  // These stay registered while no window is open, so the handlers that draw check View() first.
  GrowthFundMediator() {
    On(NotifyPublic::SHOW_GROWTH_FUND, &GrowthFundMediator::HandleShow);
    On(NotifyPublic::GROWTH_FUND_BUY_PUSH, &GrowthFundMediator::HandleBought);
    On(NotifyPublic::GROWTH_FUND_RECEIVE_RESP, &GrowthFundMediator::HandleReceived);
    On(CityNotifyPublic::CASTLE_LEVEL_UP, &GrowthFundMediator::HandleCastleLevelUp);
    On(NotifyPublic::FIRST_RECHARGE_PAY_PUSH, &GrowthFundMediator::HandlePayPush);
    On(NotifyPublic::CITY_BUILD_GIFT_PAY_PUSH, &GrowthFundMediator::HandlePayPush);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    if (View()) return RaiseView();
    if (!OpenOnce(GameDefine::UIPathDefine::GrowthFundPanel, UIMgr::Layer::UI)) return;
    // Reached just after a fresh opening, so the buy notice is not hooked up a second time when an
    // open window is raised.
    Hear(GrowthFundWindow::BuyButtonClick, &GrowthFundMediator::OnBuyButtonClick);
    View()->InitCarousels();
    View()->InitView();
  }
  void OnBuyButtonClick() {
    HOTFIX(this);
    const auto pack = WelfareDataMgr::Instance()->GrowthFundData();
    if (!pack) return;
    ActivityChargeProxy::Instance()->SendPurchaseReq(PurchaseType::GrowthFund, pack->id(),
                                                     OfferLooks::PriceOf(pack->id(), pack->price()),
                                                     {this, [this](bool paid) {
                                                        // The window may have been closed while the payment
                                                        // ran, hence the check of View(). A paid purchase
                                                        // needs nothing here, because GROWTH_FUND_BUY_PUSH
                                                        // leads to HandleBought.
                                                        if (!paid && View()) View()->SetBtnEnable(true);
                                                      }});
  }
  // The flag is set before the drawing, since UpdateBuy reads it to hide the bottom bar. The data
  // and the tips are brought up to date even when the window is closed.
  void HandleBought() {
    HOTFIX(this);
    WelfareDataMgr::Instance()->SetIsBuyGrowthFund(true);
    WelfareDataMgr::Instance()->UpdateGrowthFundNum();
    if (View()) {
      View()->UpdateItemBtn();
      View()->UpdateBuy();
    }
    SendNotification(NotifyPublic::UPDATE_WELFARE_TIPS);
  }
  // An id without a row just refreshes the tips. Otherwise the rewards are shown, and if a level
  // is still to be collected the window stays and scrolls to it. When FindUnReceiveIndex gives -1
  // the fund is done: the window closes and the welfare main window is asked for.
  void HandleReceived(int id) {
    HOTFIX(this, id);
    const auto row = WelfareDataMgr::Instance()->UpdateGrowthFundVO(id);
    if (row) SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, row->Rewards);
    if (row && View()) View()->UpdateItem(row);
    if (!row || WelfareDataMgr::Instance()->FindUnReceiveIndex() != -1)
      return SendNotification(NotifyPublic::UPDATE_WELFARE_TIPS);
    CloseView();
    // Set before GROWTH_FUND_FINISHED goes out, so that listeners already find the fund marked.
    // MonthCardMediator is one of them and redraws its banners.
    UserDataMgr::Instance()->SetIsGrowthFund(true);
    SendNotification(NotifyPublic::GROWTH_FUND_FINISHED);
    SendNotification(NotifyPublic::SHOW_WELFARE_MAIN);
  }
  void HandleCastleLevelUp() {
    HOTFIX(this);
    WelfareDataMgr::Instance()->UpdateGrowthFundNum();
  }
  void HandlePayPush() {
    HOTFIX(this);
    if (View()) View()->UpdateCarousels();
  }
};
KORV_MEDIATOR(GrowthFundMediator)

}  // namespace KorvGame
