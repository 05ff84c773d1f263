/*
 * Keeps a second map beside the item rows, from a buff to the name of the item that starts it.
 * LoadTable builds it from the fresh rows and Destroy empties it with them, so the two stay in
 * step.
 */
#include "config/ItemTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

KORV_TABLE_BASE_CALLS(ItemTable)

void ItemTable::LoadTable(const File& tableData) {
  HOTFIX(this, tableData);
  InitFrom(tableData);
  // Reads DataList, so it has to follow InitFrom.
  InitBuffDic();
}

void ItemTable::Destroy() {
  HOTFIX(this);
  Clear();
  // The map belongs to this class, so it is emptied here beside the base's Clear.
  _buffDictionary.clear();
}

// When several items start the same buff, the last of them gives it its name.
void ItemTable::InitBuffDic() {
  HOTFIX(this);
  _buffDictionary.clear();
  for (const Row& row : DataList) {
    // Items that start no buff would otherwise all meet under the empty key.
    if (row->getbuff().empty()) continue;
    if (!_buffDictionary.insert_or_assign(row->getbuff(), row->name()).second)
      Debuger::LogError("Item Table buff has two item!!!! buff-->" + row->getbuff());
  }
}

std::string ItemTable::GetBuffKey(const std::string& buffName) const {
  HOTFIX(this, buffName);
  // An unknown buff gives an empty string without a log entry.
  auto found = _buffDictionary.find(buffName);
  return found == _buffDictionary.end() ? "" : found->second;
}

int ItemTable::GetSubTypeByID(int id) const {
  HOTFIX(this, id);
  if (auto row = GetDataByID(id)) return row->subtypes();
  Error({"ID", id});
  // Tells a missing item apart from one whose subtype is 0.
  return -1;
}

int ShopTable::GetMoneyByPropID(int _PropID) const {
  HOTFIX(this, _PropID);
  // The item's id is inside the nested propid message, so the rows are walked here.
  for (const Row& row : DataList)
    if (row->propid().itemid() == _PropID) return row->needitem().count();
  Error({"PropID", _PropID});
  return 0;
}

const TablesOf<ItemTable, ShopTable, StuffTable> kItemTables;

}  // namespace KorvGame::PB::Table
