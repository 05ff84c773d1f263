/*
 * Turns the ids of a wheel draw into item records, and offers the gold event and wheel tables to
 * the registry.
 */
#include "config/GoldActivityTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

std::vector<Proto::ItemsField> GoldTurntableDropTable::GetItems(const std::vector<int>& ids) const {
  HOTFIX(this, ids);
  std::vector<Proto::ItemsField> items;
  for (int id : ids) {
    if (auto row = GetData(id)) {
      items.emplace_back().set_item_id(row->goodsid().itemid());
      items.back().set_count(row->goodsid().count());
    } else {
      // An unknown id is logged and skipped, so the result can be shorter than ids. Order and
      // repeats are kept: 5, 5 gives two entries.
      Debuger::LogError("GoldTurntableDropPB not find id == {0}", id);
    }
  }
  return items;
}

const TablesOf<GoldActivityTable, GoldActivityRewardTable, GoldTurntableDropTable, GoldTurntableRewardTable>
    kGoldActivityTables;

}  // namespace KorvGame::PB::Table
