/*
 * Turns the shop's config rows into offers, sorts them within their tabs, and hands them out by
 * tab, line or shop id. Init has to run first, or there are no lists and the count is 0. Asking
 * for a list also removes what the player has learnt since, so line numbers may shift between two
 * calls. A lookup by id goes past the lists and builds a new entry with the player's current
 * holdings.
 */
#include "model/shop/ShopDataCenter.h"

#include <algorithm>

#include "config/TableDataMgr.h"
#include "model/player/QuickBuyMsgBody.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {
namespace {

std::shared_ptr<ShopItemVO> OfferOf(const std::shared_ptr<const ShopPB>& row) {
  const auto sold = TableDataMgr::GetTable<ItemTable>()->GetDataByShopID(row->id());
  if (!sold) return nullptr;
  const auto price = TableDataMgr::GetTable<ItemTable>()->GetData(row->needitem().itemid());
  if (price) return std::make_shared<ShopItemVO>(ShopItemVO{row, sold, price});
  Debuger::LogError("ItemPB ID={0}Not Find", row->needitem().itemid());
  return nullptr;
}

}  // namespace

void ShopDataCenter::Init() {
  HOTFIX(this);
  for (auto tab : {ShopShowType::Supply, ShopShowType::Battle, ShopShowType::Dress, ShopShowType::Other}) {
    if (shopDic.count(tab)) continue;
    // Makes the tab's entry even when nothing is on sale, so after Init such a list is empty, not
    // null.
    List& list = shopDic[tab];
    for (auto& row : TableDataMgr::GetTable<ShopTable>()->GetDataBySubType(int(tab)))
      if (auto offer = row->shopsold() ? OfferOf(row) : nullptr) list.push_back(offer);
    std::ranges::stable_sort(list, {}, [](auto& offer) { return offer->ShopInfo->sort(); });
  }
}

const ShopDataCenter::List* ShopDataCenter::GetShopList() {
  HOTFIX(this);
  return GetResList(TabType);
}

const ShopDataCenter::List* ShopDataCenter::GetResList(ShopShowType type) {
  HOTFIX(this, type);
  const auto found = shopDic.find(type);
  if (found == shopDic.end()) return nullptr;
  std::erase_if(found->second, [](auto& offer) { return ItemSubType::IsLearnt(offer->ItemInfo->subtypes()); });
  return &found->second;
}

int ShopDataCenter::TotalCount() {
  HOTFIX(this);
  const List* list = GetShopList();
  return list ? int(list->size()) : 0;
}

ShopDataCenter::List ShopDataCenter::GetShopItemVO(int index) {
  HOTFIX(this, index);
  return {index >= 1 && index <= TotalCount() ? (*GetShopList())[index - 1] : nullptr};
}

std::shared_ptr<ShopItemVO> ShopDataCenter::GetShopItemVOByID(int shopID) const {
  HOTFIX(this, shopID);
  const auto row = TableDataMgr::GetTable<ShopTable>()->GetData(shopID);
  if (!row) Debuger::LogError("ShopPB ID={0}Not Find", shopID);
  // This asks sold, where Init asks shopsold, so a row missing from the lists can still give an
  // offer.
  const auto offer = row && row->sold() ? OfferOf(row) : nullptr;
  if (offer) offer->CurrentNum = GetNeedItemCurrentNum(offer->NeedItemInfo->id());
  return offer;
}

int ShopDataCenter::GetNeedItemCurrentNum(int itemID) const {
  HOTFIX(this, itemID);
  if (TableDataMgr::GetTable<ItemTable>()->GetData(itemID)) return ServerDataMgr::Instance()->GetItemInfoNum(itemID);
  Debuger::LogError("ItemPB ID={0}Not Find", itemID);
  return 0;
}

}  // namespace KorvGame
