// The alliance's shop. Members buy from its stock for their own points; those who may fill the stock for the
// alliance's.

#include "alliance/UnionWindow.h"
#include "config/TableDataMgr.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionMemberDataCenter.h"
#include "model/alliance/UnionProxy.h"
#include "ui/CommonSliderCmp.h"
#include "ui/LoopTool.h"
#include "util/DataUtil.h"
#include "widgets/BlockView.h"
#include "widgets/Tabs.h"

namespace KorvGame {

// Runs the alliance shop: one tab sells the stock for the player's points, the other fills the
// stock for the alliance's points. The mediator owns both row lists and curTab, and the window,
// its rows and the amount popup look up prices, points and goods through that tab. A click on a
// row hands its goods to the popup, whose chosen amount goes back through OnNetBuy to the request
// that fits the tab. So curTab must be set before anything is drawn.
struct UnionShopItemVo : LoopDataBase {
  int itemId = 0;
  std::shared_ptr<ItemBase> itembase;          // with the count in stock; 0 where the stock is filled
  std::shared_ptr<const UnionShopPB> cfgData;  // none for goods that the table doesn't know
};
using UnionShopItemVoPtr = std::shared_ptr<UnionShopItemVo>;
using SellOutData = LoopDataHolder<UnionShopItemVo>;  // the stock
using BuyInData = LoopDataHolder<UnionShopItemVo>;    // what it can be filled with

namespace {

// Numbered from 1, so that the mediator's curTab can use 0 and -1 for no tab.
enum UnionShopTab { kSellOutTab = 1, kBuyInTab = 2 };

int PointsOfTab(int tab) {
  return tab == kSellOutTab ? UnionDataMgr::Instance()->BasicData.PlayerScore()
                            : UnionDataMgr::Instance()->BasicData.UnionScore();
}

// 0 for what can't be bought.
int PriceOnTab(int tab, const UnionShopItemVo& goods) {
  if (!goods.cfgData) return 0;
  // A negative price from the table becomes 0 and so counts as not for sale.
  return std::max(tab == kSellOutTab ? goods.cfgData->contributionprice() : goods.cfgData->integralprice(), 0);
}

// Builds a row whose itembase is set in any case, which is why the readers use it unchecked. The
// prices may be null; PriceOnTab answers 0 then.
UnionShopItemVoPtr RowOfGoods(int itemId, int count, std::shared_ptr<const UnionShopPB> prices) {
  const auto row = std::make_shared<UnionShopItemVo>();
  row->itemId = itemId;
  row->itembase = std::make_shared<ItemBase>(itemId, ItemType::propItem);
  row->itembase->Count = count;
  row->cfgData = std::move(prices);
  return row;
}

}  // namespace

class UnionShopWindow : public UnionFullScreen {
 public:
  static constexpr Notice<int> switchWinTab{"switchWinTab"};

  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("Top", "AllianceShop");
    Caption(Trans()["emptyLbl"], "ZeroItems");
    InitTab("Toggle/leftTab", "Shop", kSellOutTab);
    InitTab("Toggle/rightTab", "Exchange list", kBuyInTab);
  }
  void Refresh(int tab, int count) {
    HOTFIX(this, tab, count);
    Trans()["emptyLbl"].SetActiveSelf(count < 1);
    // With no tab chosen, the caption and the points keep what they showed.
    if (tab == kSellOutTab || tab == kBuyInTab) {
      Caption(Trans()["Score/captionLbl"], tab == kSellOutTab ? "Personal integral" : "Alliance integral");
      Trans()["Score/numLbl"].SetText(DataUtil::NumberFormat(PointsOfTab(tab)));
    }
    if (LoopTool* list = Trans()["ScrollView/LoopTool"].loopTool()) list->Init(count);
  }

 private:
  void InitTab(const char* toggle, const char* key, int tab) {
    HOTFIX(this, toggle, key, tab);
    Tabs::Bind(Trans()[toggle], key, {this, [this, tab] { Broadcast(switchWinTab, tab); }});
  }
};
KORV_COMPONENT(UnionShopWindow)

class UnionShopMediator : public WindowMediator<UnionShopMediator, UnionShopWindow> {
 public:
  UnionShopMediator() {
    On(UnionNotifyPublic::SHOW_UNION_SHOP_PANEL, &UnionShopMediator::OpenWindow);
    On(UnionReply::Stock, &UnionShopMediator::OnUnionShopItemListResp);
    On(UnionReply::SoldOut, &UnionShopMediator::OnSellOutResp);
    On(UnionReply::Restocked, &UnionShopMediator::RefreshView);
  }

  // It is -1 before the first opening, 0 after closing, and otherwise one of the tabs. The rows
  // and the popup read it too.
  int curTab = -1;

  // Any value other than the stock tab gives the list for filling, so with no tab chosen it isn't
  // the stock that is returned.
  LoopDataHolder<UnionShopItemVo>& GetCurLDH() {
    HOTFIX(this);
    return curTab == kSellOutTab ? sellOutData : buyInData;
  }
  bool HasBuyInPermission() const {
    HOTFIX(this);
    return UnionMemberDataCenter::Instance()->CheckPerms(Permission::BuyUnionGoods);
  }
  void OnBuyClick(int index) {
    HOTFIX(this, index);
    const auto goods = GetCurLDH().GetDataByIndex(index);
    if (!goods) return Debuger::LogError("data null??check--->{0}", index);
    SendNotification(UnionNotifyPublic::SHOW_UNION_SHOP_BUY_ITEM_POPUP, goods);
  }
  // The tab at the moment of ordering picks the request. If the shop has closed meanwhile, curTab
  // is 0 and neither is sent.
  void OnNetBuy(const PB::Proto::ItemsField& it) {
    HOTFIX(this, it);
    if (curTab == kBuyInTab) UnionProxy::Instance()->SendBuyInReq(it);
    if (curTab == kSellOutTab) UnionProxy::Instance()->SendSellOutReq(it);
  }
  void OnPreClose() override {
    HOTFIX(this);
    WindowMediator::OnPreClose();
    curTab = 0;
    // With the flag down, the next opening builds the rows from the table again, which it must, as
    // the list is emptied below.
    buyinListInit = false;
    sellOutData.Clear();
    buyInData.Clear();
  }

 private:
  void OpenWindow() {
    HOTFIX(this);
    if (!OpenOnce(GameDefine::UIPathDefine::UnionShopPanel, UIMgr::Layer::UI)) return;
    Hear(UnionShopWindow::switchWinTab, &UnionShopMediator::OnSwitchWinTab);
    // If curTab still stood at 1, the call below would take the tab for unchanged and return
    // without asking for the stock.
    curTab = 0;  // also after a window that went with its scene
    OnSwitchWinTab(kSellOutTab);
  }
  // The rows of the other tab never stay under this one's prices, whatever the server answers.
  void OnSwitchWinTab(const int& tab) {
    HOTFIX(this, tab);
    const int before = std::exchange(curTab, tab);
    if (tab == before) return;
    // The table rows are built at the first visit to this tab in an opening. The flag is touched
    // only on this tab, because the left side of the condition is tested first.
    if (tab == kBuyInTab && !std::exchange(buyinListInit, true)) InitConfigData();
    if (tab == kSellOutTab) UnionProxy::Instance()->SendUnionShopItemListReq();
    // On opening, 0 to 1, nothing is drawn until the stock arrives. From 1 to 2 the table rows
    // show at once. From 2 to 1 the stock held from before shows at once and is replaced when the
    // reply comes.
    if (tab == kBuyInTab || before == kBuyInTab) RefreshView();
  }
  void InitConfigData() {
    HOTFIX(this);
    buyInData.Clear();
    // The count is 0 here because no stock limits what can be ordered; the popup reads it that
    // way.
    for (auto& row : TableDataMgr::GetTable<UnionShopTable>()->GetAllData())
      buyInData.GetData().push_back(RowOfGoods(row->itemid(), 0, row));
  }
  // The reply replaces the whole stock. It may arrive while the other tab is open; RefreshView
  // then redraws that tab from its own list.
  void OnUnionShopItemListResp(const UnionStock& stock) {
    HOTFIX(this, stock);
    sellOutData.Clear();
    for (auto& goods : stock)
      sellOutData.GetData().push_back(RowOfGoods(
          goods.item_id(), goods.count(), TableDataMgr::GetTable<UnionShopTable>()->GetDataByItemId(goods.item_id())));
    RefreshView();
  }
  void OnSellOutResp(const UnionStock& stock) {
    HOTFIX(this, stock);
    OnUnionShopItemListResp(stock);
  }
  void RefreshView() {
    HOTFIX(this);
    if (View()) View()->Refresh(curTab, int(GetCurLDH().GetData().size()));
  }

  bool buyinListInit = false;
  SellOutData sellOutData;
  BuyInData buyInData;
};
KORV_MEDIATOR(UnionShopMediator)

class UnionShopItem : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    // The index is asked for at the click, not stored here, since a list row can be given another
    // index later.
    Trans()["buyBtn"].SetOnClick({this, [this] { UnionShopMediator::Instance()->OnBuyClick(Index()); }});
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    auto* shop = UnionShopMediator::Instance();
    const auto goods = shop->GetCurLDH().GetDataByIndex(index);
    if (!goods) return Debuger::LogError("no data??");
    if (auto* block = Trans()["BlockItem"].GetComponent<BlockView>())
      block->InitBlock(goods->itembase, /*isCircle=*/true, 0);
    Trans()["nameLbl"].SetText(goods->itembase->displayName());
    Trans()["descLbl"].SetText(goods->itembase->displayDescribe());
    const int price = PriceOnTab(shop->curTab, *goods);
    // A price of 0 means not for sale, so it doesn't count as affordable. Points equal to the
    // price are enough.
    const bool isEnough = price > 0 && PointsOfTab(shop->curTab) >= price;
    // The permission matters for filling the stock; buying for oneself needs none.
    const bool isPermission = shop->curTab == kSellOutTab || shop->HasBuyInPermission();
    Trans()["buyBtn/Label"].SetText(std::to_string(price));
    UIUtil::SetBtnGray(Trans()["buyBtn"], !isEnough || !isPermission);
  }
};
KORV_COMPONENT(UnionShopItem)

// ---- how many ----

class UnionBuyItemWindow : public Mediated<UIPopup> {
 public:
  static constexpr Notice<int> Buy{"Buy"};

  void OnInit() override {
    HOTFIX(this);
    Caption(Trans()[LabelPopUpTitle], "Exchange", CaptionStyle::BoldCapitals);
    mSlider = Trans()["Slider"].GetComponent<CommonSliderCmp>();
    // Without the slider there is no amount to send, so the buy button gets no handler.
    if (!mSlider) return;
    mSlider->OnSliderChanging.Add({this, &UnionBuyItemWindow::ShowPrice});
    Trans()["buyBtn"].SetOnClick({this, [this] { Broadcast(Buy, mSlider->CurrentValue()); }});
  }
  void Refresh(const UnionShopItemVo& goods, int tab) {
    HOTFIX(this, goods, tab);
    const ItemBase& item = *goods.itembase;
    const int ownerScore = PointsOfTab(tab);
    price = PriceOnTab(tab, goods);
    if (auto* block = Trans()["Item/BlockItem"].GetComponent<BlockView>())
      block->InitBlock(goods.itembase, /*isCircle=*/false, 0);
    // Resets the total to 0 and grays the button first, so that the early return below leaves
    // nothing on offer.
    ShowPrice(0);
    if (!item.CfgData() || !mSlider || price < 1) return;
    Trans()["Item/nameLbl"].SetText(item.displayName());
    Trans()["Item/descLbl"].SetText(item.displayDescribe());
    // A count of 0 sets no stock limit. With 1000 points and a price of 300 the slider reaches 3;
    // with 2 in stock it stops at 2. The check above has ruled out a price of 0, so the division
    // holds.
    mSlider->SetMaxValue(item.Count ? std::min(ownerScore / price, item.Count) : ownerScore / price);
    mSlider->SetDefaultValue(ownerScore >= price ? 1 : 0);
    // Called directly, so that the total is right even if setting the slider raises no change
    // event.
    ShowPrice(mSlider->CurrentValue());
  }

 private:
  void ShowPrice(int amount) {
    HOTFIX(this, amount);
    UIUtil::SetBtnGray(Trans()["buyBtn"], amount < 1);
    // The product is taken in 64 bits: 100000 pieces at 50000 make 5000000000, more than a 32-bit
    // int holds.
    Trans()["buyBtn/Label"].SetText(std::to_string(int64_t(amount) * price));
  }

  int price = 0;
  Ref<CommonSliderCmp> mSlider;
};
KORV_COMPONENT(UnionBuyItemWindow)

class UnionBuyItemMediator : public WindowMediator<UnionBuyItemMediator, UnionBuyItemWindow> {
 public:
  UnionBuyItemMediator() { On(UnionNotifyPublic::SHOW_UNION_SHOP_BUY_ITEM_POPUP, &UnionBuyItemMediator::OpenWindow); }

 private:
  void OpenWindow(const UnionShopItemVoPtr& goods) {
    HOTFIX(this, goods);
    const int tab = UnionShopMediator::Instance()->curTab;
    // Goods without a price on the present tab open no popup, and one that is already open stays
    // as it was.
    if (!goods || PriceOnTab(tab, *goods) < 1) return;
    vo = goods;
    if (OpenOnce(GameDefine::UIPathDefine::UnionBuyItemPopup, UIMgr::Layer::UI))
      Hear(UnionBuyItemWindow::Buy, &UnionBuyItemMediator::OnBuy);
    if (View()) View()->Refresh(*vo, tab);
  }
  void OnBuy(const int& amount) {
    HOTFIX(this, amount);
    if (!vo) return Debuger::LogError("id = 0 ???");
    PB::Proto::ItemsField order;
    order.set_item_id(vo->itemId);
    order.set_count(amount);
    UnionShopMediator::Instance()->OnNetBuy(order);
    // The popup closes without waiting for the answer; the shop redraws itself when the SoldOut or
    // Restocked reply comes.
    CloseView();
  }

  // Shared with the shop's list, so the goods stay valid here even after the shop has cleared its
  // rows.
  UnionShopItemVoPtr vo;
};
KORV_MEDIATOR(UnionBuyItemMediator)

}  // namespace KorvGame
