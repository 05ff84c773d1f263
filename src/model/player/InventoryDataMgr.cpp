/*
 * Keeps the player's INVENTORY items as a list of ItemBase objects that is rebuilt whole from
 * ServerDataMgr, never patched, and serves it by count or by row.
 */
#include "model/player/InventoryDataMgr.h"

#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "model/player/EquipNotifyPub.h"
#include "model/player/EquipUtl.h"

namespace KorvGame {

void InventoryDataMgr::GetAllInventories() {
  HOTFIX(this);
  allInventories.clear();
  for (auto& held : ServerDataMgr::Instance()->GetItemsByPosType(PosTypeDefine::INVENTORY))
    allInventories.push_back(std::make_shared<ItemBase>(*held, ItemType::inventoryItem));
}

int InventoryDataMgr::TotalCount() const {
  HOTFIX(this);
  return int(allInventories.size());
}

std::vector<std::shared_ptr<ItemBase>> InventoryDataMgr::GetBlockData(int row, int columns) const {
  HOTFIX(this, row, columns);
  return EquipUtl::RowOf(allInventories, row, columns);
}

void InventoryDataMgr::UpdateItem(const Received<ItemsField>& items) {
  HOTFIX(this, items);
  for (auto& item : items) {
    const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(item.item_id());
    if (!row || row->postype() != PosTypeDefine::INVENTORY) continue;
    // One matching item is enough, since the rebuild reads the whole store. Returning here means
    // that a batch with several such items rebuilds and notifies once, and one with none does
    // neither.
    GetAllInventories();
    return AppFacade::Instance()->SendNotification(EquipNotifyPub::EQUIPS_BAG_PUSH_UPDATED, WIN_TYPE::INVENTORY);
  }
}

}  // namespace KorvGame
