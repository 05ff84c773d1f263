// One kind of boost, and the items that start it: to use, to buy, or to find in a gift.

#include "config/BuffType.h"
#include "config/CityTables.h"
#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/Facade.h"
#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "model/city/CityEntityVO.h"
#include "model/military/TroopsInfo.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/player/ItemBase.h"
#include "model/shop/ActivityDataCenter.h"
#include "model/shop/ShopProxy.h"
#include "player/PlayerWindow.h"
#include "player/bag/BoostBar.h"
#include "player/bag/ItemUse.h"
#include "protocol/Records.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/Debuger.h"
#include "widgets/BlockView.h"
#include "widgets/ItemRow.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

// One of the items.
class CityGainUsePropItem : public FindNoder {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["UseButton"].SetOnClick({this, &CityGainUsePropItem::OnUse});
    Trans()["BuyButton"].SetOnClick({this, &CityGainUsePropItem::OnBuy});
  }
  void RefreshView(BuffType type, int id);

 private:
  void OnUse();
  void OnBuy();
  static void ShowGift();

  // Kept from the last RefreshView for the click handlers. It is null before the first one, which
  // both handlers check.
  std::shared_ptr<ItemBase> data;
  int price = 0;
  // True only when the shop doesn't sell the item, so OnBuy can test it before it looks at the
  // price.
  bool isGiftImte = false;
};
KORV_COMPONENT(CityGainUsePropItem)

void CityGainUsePropItem::RefreshView(BuffType type, int id) {
  HOTFIX(this, type, id);
  // The count is read afresh on each refresh and decides below between using and buying. An id
  // without a row stops at the next check, and OnBuy then does nothing either.
  data = ItemRow::Describe({Trans()["BlockItem"], Trans()["mainText"], Trans()["subText"]}, id,
                           ItemBase(id, ItemType::propItem).GetBagCount(), /*isCircle=*/false);
  if (!data->CfgData()) return;
  Trans()["UseButton/UseLabel"].SetText(UIUtil::XLAT("Use", true, true));
  Trans()["BuyButton/BuyLabel"].SetText(UIUtil::XLAT("Buy", true, true));

  // A shop id of 0 means that the shop doesn't sell the item. The table isn't searched then, so
  // only a nonzero id without a row is logged.
  const int shopID = data->CfgData()->shopid();
  const auto offer = shopID ? TableDataMgr::GetTable<ShopTable>()->GetData(shopID) : nullptr;
  if (shopID && !offer) Debuger::LogError("CityGainUsePropItem: the shop has no row {0}", shopID);
  price = offer ? offer->needitem().count() : 0;
  // The shop goes first: an item with a shop id is never treated as a gift item, even if a gift
  // holds it too.
  isGiftImte = !shopID && CityUtil::IsCityGainGiftItem(type, id);
  // The two buttons exclude each other. With 2 held only Use shows; with 0 held Buy shows if the
  // shop or a gift has the item; with 0 held and neither source, both are off.
  Trans()["UseButton"].SetActiveSelf(data->Count > 0);
  Trans()["BuyButton"].SetActiveSelf(data->Count < 1 && (shopID || isGiftImte));
  // The button carries either the word or the gold price. A gift item has no offer and so shows
  // the word.
  Trans()["BuyButton/BuyLabel"].SetActiveSelf(!offer);
  Trans()["BuyButton/GoldLabel"].SetActiveSelf(bool(offer));
  ItemRow::ShowPrice(Trans()["BuyButton/GoldLabel"], price, std::to_string(price));
}

void CityGainUsePropItem::OnUse() {
  HOTFIX(this);
  // The local copy of the pointer keeps the item alive during the call, even if a refresh replaces
  // data meanwhile.
  if (const auto item = data) ItemUse::UseBuff(*item, ItemUse::From::Bag);
}

void CityGainUsePropItem::OnBuy() {
  HOTFIX(this);
  if (!data || !data->CfgData()) return;
  // This comes before the gold check because a gift item has no offer and its price is 0.
  if (isGiftImte) return ShowGift();
  // Gold equal to the price is enough: 99 against 100 leads to the recharge window, 100 against
  // 100 goes on to the question.
  if (GoldHeld() < price) return AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  ItemsField one;
  // The request's item_id takes the id of the shop row, not that of the item.
  one.set_item_id(data->CfgData()->shopid());
  one.set_count(1);
  // The request is captured by value, since this method has returned by the time the player
  // confirms.
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("AltarText11")).OnConfirm([one] {
    ShopProxy::Instance()->SendBuyItemReq(one);
  });
}

void CityGainUsePropItem::ShowGift() {
  HOTFIX();
  constexpr int kWarGifts = 9, kLargestWarGift = 10400905;
  // The shop page is opened first and the popup sent after it. If the gift isn't in the list, the
  // player is left with the page alone.
  AppFacade::Instance()->SendNotification(NotifyPublic::OpenActivityMISC, GiftShopTab::Super, kWarGifts);
  for (const auto& gift : ActivityDataCenter::Instance()->GetSuperGiftListByType(kWarGifts))
    if (gift.Data && gift.Data->id() == kLargestWarGift)
      return AppFacade::Instance()->SendNotification(NotifyPublic::ShowSuperGiftPopup, kLargestWarGift, gift.HasBuy,
                                                     gift.CanBuy);
}

class CityGainUsePropWindow : public PlayerPage {
 public:
  // ShouldShowItem reads it while the rows are chosen, and the mediator passes it back in when an
  // item's count changes.
  BuffType curBuffType = BuffType::None;

  void OnInit() override {
    HOTFIX(this);
    SetTitleName("Top/NameLabel", "citygain");
  }
  void OnPreClose() override {
    HOTFIX(this);
    // The rows are released while the grid is still there, before the base class closes the page.
    UIUtil::ReleaseUIObj(Trans()["scrollViewBg/scrollView/grid"].gameObject());
    PlayerPage::OnPreClose();
  }
  void RefreshView(BuffType type) {
    HOTFIX(this, type);
    if (type == BuffType::None) return;
    // Must be set before the loop below, because ShouldShowItem tests the gift items against this
    // field and not against the parameter.
    curBuffType = type;
    const auto kind = TableDataMgr::GetTable<CityGainTable>()->GetData(int(type));
    if (!kind) return;
    Trans()["progressNode/Label"].SetText(UIUtil::XLAT(kind->desc()));
    // The temporary pointer lives until the call ends, which is enough: the bar copies the times
    // it needs and keeps no pointer.
    bar.Show(Trans()["progressNode/progress"], GlobalBuffMgr::Instance()->GetGlobalBuffByType(type).get());
    const UITransform& grid = Trans()["scrollViewBg/scrollView/grid"];
    // The old rows go first, or each refresh would add a second set under the grid.
    UIUtil::ReleaseUIObj(grid.gameObject());
    for (const int id : GlobalBuffMgr::Instance()->GetBuffPropIds(type))
      if (auto* row = ShouldShowItem(id) ? TakeFromPool<CityGainUsePropItem>(
                                               GameDefine::UIPathDefine::CityGainUsePropItem, grid.gameObject())
                                         : nullptr)
        row->RefreshView(type, id);
    Nodes::ShowFromStart(grid, Trans()["scrollViewBg/scrollView"]);
  }

 private:
  bool ShouldShowItem(int id) const {
    HOTFIX(this, id);
    const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(id);
    // One source is enough: the item is held, sold in the shop, or part of a gift for this kind.
    // An item with none of them would be a row without a button.
    return row && (ServerDataMgr::Instance()->GetItemInfoNum(id) > 0 || row->shopid() ||
                   CityUtil::IsCityGainGiftItem(curBuffType, id));
  }

  BoostBar bar;
};
KORV_COMPONENT(CityGainUsePropWindow)

class CityGainUsePropMediator : public WindowMediator<CityGainUsePropMediator, CityGainUsePropWindow> {
 public:
  CityGainUsePropMediator() {
    On(NotifyPublic::SHOW_CITY_GAIN_USEPROP, &CityGainUsePropMediator::OpenWindow);
    On(NotifyPublic::GLOBAL_BUFF_CHANGE, &CityGainUsePropMediator::HandleGlobalBuffChange);
  }

 private:
  void OpenWindow(BuffType type) {
    HOTFIX(this, type);
    // Kept apart from the window's own field so that a boost change can be compared with the kind
    // last asked for.
    curType = type;
    if (!OpenOnce(GameDefine::UIPathDefine::CityGainUsePropPanel, UIMgr::Layer::UI)) return;
    Watch(ServerDataMgr::Instance()->OnItemChanged, &CityGainUsePropMediator::OnItemChanged);
    View()->RefreshView(curType);
  }
  void HandleGlobalBuffChange(int id) {
    HOTFIX(this, id);
    const auto buff = GlobalBuffMgr::Instance()->GetGlobalBuff(id);
    // A boost of another kind changes nothing here. When the id no longer finds a boost there is
    // no redraw, and the bar hides itself through its countdown.
    if (View() && buff && buff->cfgTable && buff->cfgTable->type() == int(curType)) View()->RefreshView(curType);
  }
  void OnItemChanged(int id, int count, int change) {
    HOTFIX(this, id, count, change);
    // Gold is left out because OnBuy compares it with the price at the moment of the click.
    if (View() && id != ItemBaseType::Gold) View()->RefreshView(View()->curBuffType);
  }

  BuffType curType = BuffType::None;
};
KORV_MEDIATOR(CityGainUsePropMediator)

}  // namespace KorvGame
