/*
 * Joins an item with the shop's offer of it and asks the player before it is used or bought. The
 * constructor looks up the offer, and OfKind finds the item first. Held and Shown look their
 * numbers up at each call, so Ask can choose its text now and judge again on confirmation.
 */
#include "player/ItemPrice.h"

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "state/ServerDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"
#include "util/StrUtil.h"

namespace KorvGame {

ItemPrice::ItemPrice(std::shared_ptr<const ItemPB> item) : itemPBData(std::move(item)) {
  if (itemPBData) shopData = TableDataMgr::GetTable<ShopTable>()->GetData(itemPBData->shopid());
  if (itemPBData && !shopData) Debuger::LogError("shopData is null");
  HOTFIX_CONSTRUCTED(this, itemPBData);
}

ItemPrice ItemPrice::OfKind(int subType) {
  HOTFIX(subType);
  const auto items = TableDataMgr::GetTable<ItemTable>()->GetDataByTypeAndSub(4, subType);
  // An empty result still gives an object, one without an item: IsKnown is false, Held and Shown
  // are 0.
  if (items.empty()) Debuger::LogError("itemDataList is null");
  return ItemPrice(items.empty() ? nullptr : items.front());
}

bool ItemPrice::IsKnown() const {
  HOTFIX(this);
  return itemPBData && shopData;
}

int ItemPrice::Held() const {
  HOTFIX(this);
  return itemPBData ? ServerDataMgr::Instance()->GetItemInfoBaseNum(itemPBData->id()) : 0;
}

int ItemPrice::Shown() const {
  HOTFIX(this);
  return itemPBData ? TableDataMgr::GetTable<ShopTable>()->GetMoneyByPropID(itemPBData->id()) : 0;
}

void ItemPrice::Ask(const std::string& withItem, const std::string& withGold, Action paid, Action goldIsShort) const {
  HOTFIX(this, withItem, withGold, paid, goldIsShort);
  const std::string question = Held() > 0 ? withItem : StrUtil::FormatSafe(withGold, Shown());
  // The box may outlive this object, so the lambda keeps its own copy.
  UIMgr::Instance()->MsgBox(question, MB::NO_CANCEL_COMMON).OnConfirm([price = *this, paid, goldIsShort] {
    const auto& offer = price.shopData;
    // With no item held and an offer at 50 gold, 60 gold leads to paid and 40 to goldIsShort.
    if (price.Held() > 0 || (offer && GoldHeld() >= offer->needitem().count()))
      paid();
    else if (offer && offer->needitem().itemid() == ItemBaseType::Gold)
      goldIsShort();
    else
      UIMgr::Instance()->MsgBox(UIUtil::XLAT("Error8001"));
  });
}

}  // namespace KorvGame
