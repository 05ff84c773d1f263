/*
 * Keeps lookup maps for two event tables, so that a query by tab or by type needs no pass over the
 * rows. Each map is filled from its table's rows and emptied with them in Destroy. A key without
 * rows yields an empty list and adds no entry.
 */
#include "config/ActivityTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {
namespace {

template <class Rows>
const Rows& FindIn(const std::unordered_map<int, Rows>& lists, int key) {
  // Static, so that the returned reference stays valid after the call.
  static const Rows kNone;
  auto found = lists.find(key);
  return found == lists.end() ? kNone : found->second;
}

}  // namespace

KORV_TABLE_BASE_CALLS(ActivitySevenTable)
KORV_TABLE_BASE_CALLS(ActivityAccumulateCostTable)

void ActivitySevenTable::SetMapping(const Row& data) {
  HOTFIX(this, data);
  if (data->day() < 1 || data->day() > 7) return;
  // Day 1 with subtype 1 gives 0, day 2 with subtype 3 gives 5, and day 7 with subtype 3 gives 20.
  // The tabs stay apart only while subtype runs from 1 to 3.
  modifyList = &DisplayMap[3 * data->day() + data->subtype() - 4];
  modifyList->push_back(data);
}

const ActivitySevenTable::Rows& ActivitySevenTable::GetDataListByArrayIndex(int arrayIndex) const {
  HOTFIX(this, arrayIndex);
  const Rows& tab = FindIn(DisplayMap, arrayIndex);
  if (tab.empty()) Debuger::LogError("Not Find Key:{0}", arrayIndex);
  return tab;
}

void ActivitySevenTable::Destroy() {
  HOTFIX(this);
  Clear();
  DisplayMap.clear();
  // It points into DisplayMap, so it must not outlive the entries.
  modifyList = nullptr;
}

void ActivityAccumulateCostTable::LoadTable(const File& tableData) {
  HOTFIX(this, tableData);
  InitFrom(tableData);
  InitTypeDic();
}

void ActivityAccumulateCostTable::Destroy() {
  HOTFIX(this);
  Clear();
  _activityDic.clear();
}

void ActivityAccumulateCostTable::InitTypeDic() {
  HOTFIX(this);
  // Emptied first, so that a second call does not double the rows.
  _activityDic.clear();
  for (const Row& row : DataList) _activityDic[row->type()].push_back(row);
}

const ActivityAccumulateCostTable::Rows& ActivityAccumulateCostTable::GetDataByType(int type) const {
  HOTFIX(this, type);
  return FindIn(_activityDic, type);
}

const TablesOf<ActivityDataTable, ActivitySevenTable, ActivityExchangeTable, ActivityAccumulateCostTable,
               AccumulativeSignTable, CastleLvRewardTable, ChristmasSignInTable, GiftGradeTable, PowerReward7dayTable,
               ShareRewardTable, WishTreeTable, WishTreeTypeTable>
    kActivityTables;

}  // namespace KorvGame::PB::Table
