/*
 * Keeps the player's bag items by id and in sorted lists, one for each tab and one for all.
 * NetInitBagData builds everything from the full bag, and UpdateItem then applies changes to it.
 * The lists and the id map share the same item objects, so a new count shows everywhere at once.
 * Init has to run first, and items can be added only once NetInitBagData has made the lists.
 */
#include "model/player/BagDataCenter.h"

#include <algorithm>
#include <climits>

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "model/player/BagNotifyPublic.h"
#include "util/Debuger.h"
#include "util/Whole.h"

namespace KorvGame {

namespace {

// Lower sort value first, then the smaller pile: (10, 5) comes before (10, 7). Both items need a
// table row, which is why items without one are kept out of the lists.
bool ComesFirstInBag(const BagDataCenter::Item& a, const BagDataCenter::Item& b) {
  return std::pair(a->CfgData()->sort(), a->Count) < std::pair(b->CfgData()->sort(), b->Count);
}

bool HasBagTab(const ItemBase& item) {
  return item.CfgData()->pkgtype() >= int(BagShowType::Res) && item.CfgData()->pkgtype() <= int(BagShowType::Special);
}

}  // namespace

void BagDataCenter::Init() {
  HOTFIX(this);
  totalItemDic.clear();
  showTypeDic.clear();
  BInit = true;
}

void BagDataCenter::Release() {
  HOTFIX(this);
  // Init sets BInit to true, so the flag has to be cleared after this call.
  Init();
  totalCount = 0;
  curShowList = std::make_shared<List>();
  BInit = false;
}

void BagDataCenter::NetInitBagData(const Received<ItemsField>& items) {
  HOTFIX(this, items);
  totalItemDic.clear();
  for (const ItemsField& record : items) {
    if (record.count() < 1) continue;
    // Should an id occur twice, the later record replaces the earlier one.
    auto item = std::make_shared<ItemBase>(record, ItemType::propItem);
    if (item->CfgData() && item->CfgData()->postype() == PosTypeDefine::PROP_BAG) totalItemDic[record.item_id()] = item;
  }
  // Makes new lists instead of emptying the old ones. curShowList goes on pointing to its former
  // list until SetCurShowType is called again.
  for (int type = int(BagShowType::Res); type <= int(BagShowType::All); ++type)
    showTypeDic[BagShowType(type)] = std::make_shared<List>();
  List& all = *showTypeDic[BagShowType::All];
  for (const auto& [id, item] : totalItemDic) all.push_back(item);
  std::ranges::stable_sort(all, ComesFirstInBag);
  // Walks the sorted list, so each tab comes out in order without a sort of its own.
  for (const Item& item : all)
    if (HasBagTab(*item)) showTypeDic[BagShowType(item->CfgData()->pkgtype())]->push_back(item);
  AppFacade::Instance()->SendNotification(BagNotifyPublic::BagDataInitFinished);
}

void BagDataCenter::UpdateItem(const Received<ItemsField>& changes) {
  HOTFIX(this, changes);
  for (const ItemsField& change : changes)
    if (Change(change)) AppFacade::Instance()->SendNotification(BagNotifyPublic::RefreshBagWindow);
}

bool BagDataCenter::Change(const ItemsField& change) {
  HOTFIX(this, change);
  const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(change.item_id());
  if (!row || row->postype() != PosTypeDefine::PROP_BAG || change.count() == 0) return false;
  const Item held = GetBagItemBaseById(change.item_id());
  if (!held) {
    if (change.count() > 0) AddItem(std::make_shared<ItemBase>(change, ItemType::propItem));
    return change.count() > 0;
  }
  // The change is a difference, not a new total: 5 held and +3 make 8, while 5 and -5 remove the
  // item. The lists aren't sorted again when just the count changes.
  if (const int64_t count = int64_t(held->Count) + change.count(); count < 1)
    RemoveItem(held);
  else
    held->Count = Whole(count);
  return true;
}

void BagDataCenter::AddItem(const Item& item) {
  HOTFIX(this, item);
  if (!BInit || !HasBagTab(*item) || showTypeDic.empty()) return;
  totalItemDic[item->Id()] = item;
  for (const BagShowType type : {BagShowType(item->CfgData()->pkgtype()), BagShowType::All}) {
    showTypeDic[type]->push_back(item);
    std::ranges::stable_sort(*showTypeDic[type], ComesFirstInBag);
  }
}

void BagDataCenter::RemoveItem(const Item& item) {
  HOTFIX(this, item);
  // The caller must pass a pointer of its own, as Change does. A reference to the map's own entry
  // would dangle after this erase.
  totalItemDic.erase(item->Id());
  for (auto& [type, list] : showTypeDic) std::erase(*list, item);
}

BagDataCenter::Item BagDataCenter::GetBagItemBaseById(int id) const {
  HOTFIX(this, id);
  const auto found = totalItemDic.find(id);
  return found == totalItemDic.end() ? nullptr : found->second;
}

void BagDataCenter::SetCurShowType(BagShowType type) {
  HOTFIX(this, type);
  curShowType = type;
  const auto found = showTypeDic.find(type);
  if (found == showTypeDic.end()) Debuger::LogError("BagDataCenter has no list of kind {0}", int(type));
  // Shares the list, so later additions and removals show in it, while totalCount keeps the size
  // from this moment. An unknown kind gets an empty list, so GetCurShowTypeData can always
  // dereference it.
  curShowList = found == showTypeDic.end() ? std::make_shared<List>() : found->second;
  totalCount = int(curShowList->size());
}

const BagDataCenter::List& BagDataCenter::GetCurShowTypeData() const {
  HOTFIX(this);
  return *curShowList;
}

}  // namespace KorvGame
