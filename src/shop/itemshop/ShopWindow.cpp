// The shop page of the bag's window: offers for gold, in four tabs.

#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "model/player/ItemBase.h"
#include "model/shop/ShopDataCenter.h"
#include "shop/Shortage.h"
#include "state/ServerDataMgr.h"
#include "ui/LoopTool.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/EnumName.h"
#include "widgets/BlockView.h"
#include "widgets/ItemRow.h"
#include "widgets/Tabs.h"

namespace KorvGame {

// One offer, with its price in red while the player can't pay it.
class ShopItem : public UIBase {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["BuyButton"].SetOnClick({this, &ShopItem::OnBuyButtonClick});
  }
  void Enabled() override {
    HOTFIX(this);
    // Listens only while enabled. The direct call below catches up on changes that came while the
    // offer was hidden.
    ServerDataMgr::Instance()->OnItemChanged.Add({this, &ShopItem::ShowPrice});
    ShowPrice();
  }
  void Disabled() override {
    HOTFIX(this);
    ServerDataMgr::Instance()->OnItemChanged.Remove({this, &ShopItem::ShowPrice});
  }

  void InitView(const std::shared_ptr<ShopItemVO>& vo) {
    HOTFIX(this, vo);
    shopItemVO = vo;
    // No offer means an empty cell, which hides itself; its old offer is gone by then, so nothing
    // of it can be bought.
    Object()->SetActive(bool(vo));
    if (!vo) return;
    ItemRow::Describe({Trans()["BlockItem"], Trans()["NameLabel"], Trans()["DescLabel"]}, vo->ItemInfo->id(), 0,
                      /*isCircle=*/true);
    Trans()["BuyButton/Icon"].SetSpriteName(vo->NeedItemInfo->icon());
    Trans()["BuyButton/Price"].SetText(DataUtil::NumberFormat(vo->ShopInfo->needitem().count()));
    // A cell that was active already may get no Enabled when it is given a new offer, so the
    // colour is set here too.
    ShowPrice();
  }

 private:
  bool isEnough() const {
    HOTFIX(this);
    return shopItemVO && Shortage::CanPay(*shopItemVO->ShopInfo);
  }
  // The parameters are there to fit OnItemChanged and don't affect the colour: a change of any
  // item checks the price again. The defaults allow the plain calls.
  void ShowPrice(int item = 0, int count = 0, int change = 0) {
    HOTFIX(this, item, count, change);
    Trans()["BuyButton/Price"].SetColor(Shortage::PriceColor(isEnough()));
  }
  void OnBuyButtonClick() {
    HOTFIX(this);
    // Reckoned anew at the tap. If the price can be paid, the popup asks how many, with false for
    // quickBuy, so it makes no suggestion; otherwise the player is told what is short. isEnough is
    // false without an offer, hence the second test.
    if (isEnough())
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_SHOP_BUY_ITEM, shopItemVO->ShopInfo->id(), false);
    else if (shopItemVO)
      Shortage::Tell(*shopItemVO->ShopInfo);
  }

  std::shared_ptr<ShopItemVO> shopItemVO;
};
KORV_COMPONENT(ShopItem)

// One line of the list.
class ShopLoopItem : public LoopItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    for (int i = 0; i < col; ++i) {
      // A cell that is missing is still added, as null, so that cell i keeps matching offer i in
      // InitView.
      items.push_back(Trans()[Format("ShopItem{0}", i)].GetComponent<ShopItem>());
      if (!items.back()) Debuger::LogError("ShopItem Not Find");
    }
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    const auto offers = ShopDataCenter::Instance()->GetShopItemVO(index);
    // Index is the number of the line, and the offers are those of that line. The loop ends with
    // the shorter of the two lists, and a null offer among them empties its cell.
    for (size_t i = 0; i < items.size() && i < offers.size(); ++i) {
      if (offers[i])
        offers[i]->CurrentNum = ShopDataCenter::Instance()->GetNeedItemCurrentNum(offers[i]->NeedItemInfo->id());
      if (items[i]) items[i]->InitView(offers[i]);
    }
  }

 private:
  static constexpr int col = ShopDataCenter::ShopViewCol;
  std::vector<Ref<ShopItem>> items;
};
KORV_COMPONENT(ShopLoopItem)

// The page. The bag's window shows and hides it.
class ShopWindow : public UIBase {
 public:
  void OnInit() override {
    HOTFIX(this);
    using enum ShopShowType;
    // Each toggle's callback holds its own copy of the type, which outlives the loop. The enum's
    // name also serves as the name of the node, so renaming a value would break the lookup.
    for (auto [type, key] : {std::pair{Supply, "Resources"}, {Battle, "Speedups"}, {Dress, "Gain"}, {Other, "Other"}})
      Tabs::Bind(Trans()["Toggle"][EnumName<1001>(type)], key, {this, [this, type = type] { OnSwitchShowType(type); }});
  }
  void Started() override {
    HOTFIX(this);
    Refresh();
  }
  void OnShow() override {
    HOTFIX(this);
    Object()->SetActive(true);
    Refresh();
  }
  void OnHide() override {
    HOTFIX(this);
    Object()->SetActive(false);
  }

  void OnSwitchShowType(ShopShowType tab) {
    HOTFIX(this, tab);
    // std::exchange stores the new tab and returns the old one, so a tap on the current tab
    // doesn't build the list again.
    if (std::exchange(curShowType, tab) != tab) Refresh();
  }
  void Refresh() {
    HOTFIX(this);
    // Has to come before TotalCount: neither that call nor GetShopItemVO is told the tab, so it
    // reaches them through this shared field.
    ShopDataCenter::Instance()->TabType = curShowType;
    if (LoopTool* list = Trans()["ScrollView/LoopTool"].loopTool())
      list->Init(ShopDataCenter::Instance()->TotalCount(), {this, &ShopWindow::LoopInit});
  }

 private:
  void LoopInit(LoopItem* item, int index) {
    HOTFIX(this, item, index);
    item->Init(index);
  }

  ShopShowType curShowType = ShopShowType::Supply;
};
KORV_COMPONENT(ShopWindow)

}  // namespace KorvGame
