/*
 * Works out from the item and shop tables and the player's stock what can be offered for a kind of
 * item. The constructor of QuickBuyMsgBody looks up the title and id of what such items add to.
 * GetShoppingItems builds the rows through InitItemVO, which drops items that IsLearnt says have
 * no more level to raise. No result is kept here, so a later call sees the stock as it is then.
 */
#include "model/player/QuickBuyUseDataMgr.h"

#include <algorithm>

#include "config/ItemTables.h"
#include "config/LordTables.h"
#include "config/PurchaseTables.h"
#include "config/TableDataMgr.h"
#include "model/player/LionDataCenter.h"
#include "model/shop/VIPDataMgr.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

namespace {

// The first row in table order stands for its whole kind; null when the kind has no items.
std::shared_ptr<const ItemPB> FirstItemOfKind(int subType) {
  for (const auto& row : TableDataMgr::GetTable<ItemTable>()->GetAllData())
    if (row->subtypes() == subType) return row;
  return nullptr;
}

}  // namespace

bool ItemSubType::IsLearnt(int subType) {
  HOTFIX(subType);
  if (subType == LionExp) return LionDataCenter::Instance()->HasLearntAll();
  // The count of rows serves as the last level: with 10 rows, level 10 and above are learnt.
  if (subType == VipExp)
    return VIPDataMgr::Instance()->VipInfo()->level >= TableDataMgr::GetTable<VipTable>()->GetCount();
  if (subType != LordExp) return false;
  const auto& levels = TableDataMgr::GetTable<HeroExpTable>()->GetAllData();
  // back() counts as the highest level, so the rows have to be in rising order of lv. An empty
  // table gives false.
  return !levels.empty() && UserDataMgr::Instance()->Level() >= levels.back()->lv();
}

QuickBuyMsgBody::QuickBuyMsgBody(int sub_type, bool levelUpItem, std::optional<MarketTriple> marketInfo)
    : subType(sub_type),
      title(QuickBuyUseDataMgr::Instance()->GetSubjectForSubType(sub_type)),
      ItemDataID(QuickBuyUseDataMgr::Instance()->GetBaseResID(sub_type)),
      MarketInfo(marketInfo) {
  if (levelUpItem) lvlUpVO.emplace();
  HOTFIX_CONSTRUCTED(this, sub_type, levelUpItem, marketInfo);
}

// Goes from the kind's first item to the first item in its params, and takes the name from that
// one's row. A step that fails is logged and leaves the title empty.
std::string QuickBuyUseDataMgr::GetSubjectForSubType(int subType) const {
  HOTFIX(this, subType);
  const auto item = FirstItemOfKind(subType);
  if (!item) {
    Debuger::LogError("GetSubjectForSubType get data from ItemTable where subType = {0} returned null", subType);
  } else if (item->params().items().empty()) {
    Debuger::LogError("GetSubjectForSubType data.Params.Items is null or zero data.");
  } else {
    const int id = item->params().items(0).itemid();
    if (const auto base = TableDataMgr::GetTable<ItemTable>()->GetData(id); base && !base->name().empty())
      return UIUtil::XLAT(base->name());
    Debuger::LogError("GetSubjectForSubType TableDataMgr.GetTable<ItemTable>().GetDataByID:{0} returned null", id);
  }
  return "";
}

// Follows the same path but doesn't look up the id it finds, so an id can come with an empty
// title.
int QuickBuyUseDataMgr::GetBaseResID(int subType) const {
  HOTFIX(this, subType);
  const auto item = FirstItemOfKind(subType);
  if (!item) {
    Debuger::LogError("GetBaseResID get data from ItemTable where subType = {0} returned null", subType);
    return -1;
  }
  if (item->params().items().empty()) {
    Debuger::LogError("GetBaseResID data.Params.Items is null or zero data.");
    return -2;
  }
  return item->params().items(0).itemid();
}

std::vector<QuickBuyUseVO> QuickBuyUseDataMgr::GetShoppingItems(int subType) const {
  HOTFIX(this, subType);
  return GetOpenShoppingItems(subType);
}

std::vector<QuickBuyUseVO> QuickBuyUseDataMgr::GetOpenShoppingItems(int subType) const {
  HOTFIX(this, subType);
  auto rows = TableDataMgr::GetTable<ItemTable>()->GetDataBySub(subType);
  // rows is a copy, so the table keeps its order; items with equal sort stay as they came.
  std::ranges::stable_sort(rows, {}, &ItemPB::sort);
  std::vector<QuickBuyUseVO> list;
  for (const auto& row : rows)
    if (auto vo = InitItemVO(row)) list.push_back(*std::move(vo));
  return list;
}

std::optional<QuickBuyUseVO> QuickBuyUseDataMgr::InitItemVO(const std::shared_ptr<const ItemPB>& item) const {
  HOTFIX(this, item);
  if (ItemSubType::IsLearnt(item->subtypes())) return std::nullopt;
  QuickBuyUseVO vo;
  vo.ItemInfo = item;
  vo.Desc = UIUtil::XLAT(item->txt());
  if (const auto offer = item->shopid() > 0 ? TableDataMgr::GetTable<ShopTable>()->GetData(item->shopid()) : nullptr) {
    vo.Gold = offer->needitem().count();
    vo.PurchaseType = offer->purchasetype();
  }
  vo.ItemNum = ServerDataMgr::Instance()->GetItemInfoBaseNum(item->id());
  vo.IsNeedBuy = vo.ItemNum == 0;
  // Held items stay even when not sold: 3 held with shopid 0 gives a row with Gold 0 and IsNeedBuy
  // false, while 0 held with shopid 0 gives none.
  if (vo.IsNeedBuy && item->shopid() < 1) return std::nullopt;
  return vo;
}

// Lists the subtypes of offers with purchase type 1 or 2, in the order of their sort. A subtype
// comes once for each such offer, so the list can hold duplicates.
std::vector<int> QuickBuyUseDataMgr::GetOpenShoppingSubTypes() const {
  HOTFIX(this);
  auto offers = TableDataMgr::GetTable<ShopTable>()->GetAllData();
  if (offers.empty()) {
    Debuger::LogError(
        "QuickBuyUseDataMgr GetOpenShoppingSubTypes GetAllData from ShopTable returned null or zero records!");
    return {};
  }
  std::erase_if(offers, [](const auto& offer) { return offer->purchasetype() != 1 && offer->purchasetype() != 2; });
  if (offers.empty())
    Debuger::LogError(
        "QuickBuyUseDataMgr GetOpenShoppingSubTypes find data where PurchaseType==1 or 2  from ShopTable returned null "
        "or zero records!");
  std::ranges::stable_sort(offers, {}, &ShopPB::sort);
  std::vector<int> types;
  for (const auto& offer : offers) types.push_back(offer->subtype());
  return types;
}

}  // namespace KorvGame
