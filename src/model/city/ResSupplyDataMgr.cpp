/*
 * Keeps a list of entries for each kind of item that the player can use against a shortage, along
 * with the resource amounts that the server reports as unprotected. InitData builds the lists from
 * the item table, the shop table and the held counts; UpdateItemListVO then corrects single
 * entries in place. Reads go through GetResList, which sorts before it returns, so positions hold
 * for the sorted list of the current TabType. The unprotected amounts live apart from the lists
 * and are replaced as a whole by UpdateUnProtectedRes.
 */
#include "model/city/ResSupplyDataMgr.h"

#include "config/AttrID.h"
#include "config/BuildType.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "protocol/Items.pb.h"
#include "state/ServerDataMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

namespace {

struct Resource {
  int subType, item;
  const char *icon, *name;
  int unprotected;  // the item in which the server tells that amount
};
constexpr Resource kResources[] = {
    {ItemSubType::Food, ItemBaseType::Food, "item_food03", "Food", 1100023},
    {ItemSubType::Wood, ItemBaseType::Wood, "item_wood03", "Wood", 1100024},
    {ItemSubType::Iron, ItemBaseType::Iron, "item_iron03", "Iron", 1100025},
    {ItemSubType::Silver, ItemBaseType::Silver, "item_silver03", "Silver", 1100026},
};
// Accepts either numbering, a subtype or a base item, because callers pass both. The first
// matching row wins; nullptr means that the type is no resource of this table.
const Resource* Find(int type) {
  for (const Resource& resource : kResources)
    if (resource.subType == type || resource.item == type) return &resource;
  return nullptr;
}

constexpr int kKinds[] = {ItemSubType::unDefined,     ItemSubType::Food,         ItemSubType::Wood,
                          ItemSubType::Iron,          ItemSubType::Silver,       ItemSubType::LordExp,
                          ItemSubType::LionExp,       ItemSubType::LordPhyPower, ItemSubType::LionEvil,
                          ItemSubType::WishTreeStone, ItemSubType::PveTrialStone};

}  // namespace

// ---- the lists ----

void ResSupplyDataMgr::InitData() {
  HOTFIX(this);
  // Entries put in by AddResList go too, and pointers got from GetResList must not be kept across
  // this call.
  resDic.Clear();
  for (int type : kKinds) resDic.Set(type, InitListData(type));
  // Kinds listed above are skipped, not built twice. Even an empty list is stored, since
  // AddResList appends to existing lists and creates none.
  for (int type : QuickBuyUseDataMgr::Instance()->GetOpenShoppingSubTypes())
    if (!resDic.Contains(type)) resDic.Set(type, InitListData(type));
}

ResSupplyDataMgr::List ResSupplyDataMgr::InitListData(int type) const {
  HOTFIX(this, type);
  constexpr int kProps = 1;
  List list;
  for (auto& item : TableDataMgr::GetTable<ItemTable>()->GetAllData())  // the shop's tabs are no kind of any item
    if (item->type() == kProps && item->subtypes() == type)
      if (auto vo = InitItemVO(item)) list.push_back(vo);
  return list;
}

// An item earns an entry by being held or by being on sale. Held 3 without a shop number: ItemNum
// 3, IsNeedBuy false, Gold 0. Held 0 with an offer: IsNeedBuy true and Gold set to its price. Held
// 0 without a shop number: nullptr, which InitListData leaves out.
ResSupplyItemVOPtr ResSupplyDataMgr::InitItemVO(const std::shared_ptr<const ItemPB>& item) const {
  HOTFIX(this, item);
  auto vo = std::make_shared<ResSupplyItemVO>();
  vo->ItemInfo = item;
  if (item->shopid() != 0) {
    const auto offer = TableDataMgr::GetTable<ShopTable>()->GetData(item->shopid());
    if (!offer) {
      Debuger::LogError("ShopPB ShopID={0}Not Find", item->shopid());
      return nullptr;
    }
    vo->Gold = offer->needitem().count();
  }
  // A negative count becomes 0, so that the test for IsNeedBuy can compare with 0 alone.
  vo->ItemNum = std::max(0, ServerDataMgr::Instance()->GetItemInfoNum(item->id()));
  vo->IsNeedBuy = vo->ItemNum == 0;
  return vo->IsNeedBuy && item->shopid() == 0 ? nullptr : vo;
}

ResSupplyDataMgr::List* ResSupplyDataMgr::GetResList() {
  HOTFIX(this);
  return GetResList(TabType());
}

ResSupplyDataMgr::List* ResSupplyDataMgr::GetResList(int type) {
  HOTFIX(this, type);
  List* list = resDic.Find(type);
  // Sorted in place at each read, which also moves entries that AddResList appended to their
  // proper position; equal sort values keep their order.
  if (list) std::ranges::stable_sort(*list, {}, [](auto& vo) { return vo->ItemInfo->sort(); });
  return list;
}

ResSupplyItemVOPtr ResSupplyDataMgr::GetItemVOByIndex(int index) {
  HOTFIX(this, index);
  const List* list = GetResList();
  return list && index >= 0 && index < int(list->size()) ? (*list)[index] : nullptr;
}

// A kind of item that the player gets for the first time is listed from the next opening on.
void ResSupplyDataMgr::UpdateItemListVO(int id, int count) {
  HOTFIX(this, id, count);
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(id);
  if (!item) return Debuger::LogError("ItemPB ID={0} Not Find", id);
  if (std::ranges::find(kKinds, item->subtypes()) == std::end(kKinds)) return;
  List* list = resDic.Find(item->subtypes());
  if (!list) return;
  const auto found = std::ranges::find(*list, id, [](auto& vo) { return vo->ItemInfo->id(); });
  if (found == list->end()) return;
  (*found)->ItemNum = count;
  (*found)->IsNeedBuy = count == 0;
  // Same rule as in InitItemVO: with none left, an item on sale stays as one to buy, any other
  // goes. Erasing shifts the indexes of the entries behind it.
  if (count == 0 && item->shopid() == 0) list->erase(found);
}

// Duplicates are recognised by pointer, not by the item's number.
void ResSupplyDataMgr::AddResList(int type, const ResSupplyItemVOPtr& vo) {
  HOTFIX(this, type, vo);
  List* list = resDic.Find(type);
  if (list && std::ranges::find(*list, vo) == list->end()) list->push_back(vo);
}

// ---- the resource ----

ResSupplyVO ResSupplyDataMgr::GetBaseItemInfo() const {
  HOTFIX(this);
  const Resource* resource = Find(TabType());
  if (!resource) return {};
  return {resource->icon, resource->name, UserDataMgr::Instance()->GetItemInfo(resource->item)};
}

bool ResSupplyDataMgr::IsResOpenLv(int type) const {
  HOTFIX(this, type);
  const auto kind = TableDataMgr::GetTable<BuildTable>()->GetData(type);
  return kind && UserDataMgr::Instance()->CastleLv() >= kind->opnlv();
}

void ResSupplyDataMgr::UpdateUnProtectedRes(const PB::Proto::GetUnProtectedResResp& resp) {
  HOTFIX(this, resp);
  // Cleared first, so an item absent from this answer counts as untold instead of keeping its old
  // amount.
  unprotected_res.Clear();
  for (auto& item : resp.items()) unprotected_res.Set(item.item_id(), item.count());
}

int ResSupplyDataMgr::GetUnProtectedResNum(int type, bool is_minus_box) const {
  HOTFIX(this, type, is_minus_box);
  const Resource* resource = Find(type);
  const int* amount = resource ? unprotected_res.Find(resource->unprotected) : nullptr;
  // The unknown amount leaves here as -1, before the subtraction could turn it into 0. With 500
  // told and 200 protected the result is 300, or 500 if is_minus_box is false; with 100 told it is
  // 0.
  if (!amount || !is_minus_box) return amount ? *amount : -1;
  return std::max(*amount - UserDataMgr::Instance()->GetHeroAttr(AttrID::WarehouseProtectStore), 0);
}

}  // namespace KorvGame
