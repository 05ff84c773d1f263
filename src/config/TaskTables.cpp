/*
 * Fills the reward, guide and tip tables and answers the lookups that take more than one plain
 * key. DailyTaskRewardTable keeps ScoreSection beside its rows, and the two have to be loaded and
 * cleared together.
 */
#include "config/TaskTables.h"

#include "config/MakeTable.h"
#include "util/Random.h"

namespace KorvGame::PB::Table {

KORV_TABLE_BASE_CALLS(DailyTaskRewardTable)

void DailyTaskRewardTable::LoadTable(const File& tableData) {
  HOTFIX(this, tableData);
  InitFrom(tableData);
  // Comes after InitFrom, since it reads the rows in DataList.
  InitScoreSection();
}

void DailyTaskRewardTable::Destroy() {
  HOTFIX(this);
  Clear();
  ScoreSection.clear();
}

void DailyTaskRewardTable::InitScoreSection() {
  HOTFIX(this);
  ScoreSection.clear();
  // Rows with points 20, 40, 20 give 20, 40.
  for (const Row& row : DataList)
    if (std::find(ScoreSection.begin(), ScoreSection.end(), row->points()) == ScoreSection.end())
      ScoreSection.push_back(row->points());
}

DailyTaskRewardTable::Row DailyTaskRewardTable::GetDataByLevelAndPoint(int level, int point) const {
  HOTFIX(this, level, point);
  auto row = First(Is{&DailyTaskRewardPB::level, level}, Is{&DailyTaskRewardPB::points, point});
  // A miss is reported, and the caller still gets null.
  if (!row) Error({"level,point", level, point});
  return row;
}

NewbieGuideTable::Row NewbieGuideTable::GetDataByTypeAndParamet(int type, int scene, int parametOne,
                                                                const KvField* parametTwo) const {
  HOTFIX(this, type, scene, parametOne, parametTwo);
  for (const Row& row : DataList) {
    // A row of scene 0 fits every scene: asked for 3, rows of 0 and 3 pass.
    if (row->type() != type || (row->scene() != 0 && row->scene() != scene) || row->parametone() != parametOne)
      continue;
    // When asked for, key and value must both match.
    if (!parametTwo || (row->has_paramettwo() && row->paramettwo().key() == parametTwo->key() &&
                        row->paramettwo().value() == parametTwo->value()))
      return row;
  }
  return nullptr;
}

std::string GuideTipsTable::GetRandomKey() const {
  HOTFIX(this);
  return DataList.empty() ? "" : DataList[Random::Range(0, GetCount())]->key();
}

const TablesOf<TaskTable, DailyTaskTable, DailyTaskRewardTable, NewbieGuideTable, NewbieGuideSubTable, GuideTipsTable>
    kTaskTables;

}  // namespace KorvGame::PB::Table
