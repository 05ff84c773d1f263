#include "config/ActivityTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {
namespace {

template <class Rows>
const Rows& FindIn(const std::unordered_map<int, Rows>& lists, int key) {
  static const Rows kNone;
  auto found = lists.find(key);
  return found == lists.end() ? kNone : found->second;
}

}  // namespace

void ActivitySevenTable::SetMapping(const AnyRow& data) {
  HOTFIX(this, data);
  const Row row = Typed(data);
  if (row->day() >= 1 && row->day() <= 7) DisplayMap[3 * row->day() + row->subtype() - 4].push_back(row);
}

const ActivitySevenTable::Rows& ActivitySevenTable::GetDataListByArrayIndex(int arrayIndex) const {
  HOTFIX(this, arrayIndex);
  const Rows& tab = FindIn(DisplayMap, arrayIndex);
  if (tab.empty()) Debuger::LogError("Not Find Key:{0}", arrayIndex);
  return tab;
}

void ActivitySevenTable::Destroy() {
  HOTFIX(this);
  TableBase::Destroy();
  DisplayMap.clear();
}

void ActivityAccumulateCostTable::LoadTable(const std::shared_ptr<Message>& tableData) {
  HOTFIX(this, tableData);
  TableBase::LoadTable(tableData);
  InitTypeDic();
}

void ActivityAccumulateCostTable::Destroy() {
  HOTFIX(this);
  TableBase::Destroy();
  _activityDic.clear();
}

void ActivityAccumulateCostTable::InitTypeDic() {
  HOTFIX(this);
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
    kTables;

}  // namespace KorvGame::PB::Table
