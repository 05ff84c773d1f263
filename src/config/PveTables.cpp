/*
 * Turns a type and a value into a range row, and a range id with a level into a reward row. Both
 * scan rows in file order and give null on a miss.
 */
#include "config/PveTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

// The range of places that holds one place. Kind 4 has none.
ActivityPveRangeTable::Row ActivityPveRangeTable::GetRangeIdByTypeAndValue(int type, int value) const {
  HOTFIX(this, type, value);
  // Leaves before the scan, so this null comes without an error in the log.
  if (type == 4) return nullptr;
  for (const Row& row : GetDatasByTpye(type)) {
    if (row->range_size() != 2) {
      Debuger::LogError("ActivityPveRangePB para count not 2!! ID-->{0}", row->id());
      return nullptr;
    }
    // Both ends count: a range of 1 and 10 holds 10 but not 11. Where ranges overlap, the earlier
    // row wins.
    if (row->range(0) <= value && value <= row->range(1)) return row;
  }
  Debuger::LogError("not find range! type->{0}value ->{1}", type, value);
  return nullptr;
}

ActivityPveRewardRankTable::Row ActivityPveRewardRankTable::GetDataByRangeIdAndLevel(int rangeId, int levelId) const {
  HOTFIX(this, rangeId, levelId);
  // Neither condition has a name, so First stays silent and the error below is the only message.
  auto row = First(Is{&ActivityPveRewardRankPB::checkpoint, rangeId}, Is{&ActivityPveRewardRankPB::level, levelId});
  if (!row) Debuger::LogError("not find ActivityPveRewardRankPB cfg!!rangeId ->{0}level ->{1}", rangeId, levelId);
  return row;
}

const TablesOf<PveStageTable, PveStageRewardTable, PveStageRoadTable, ActivityPveRangeTable,
               ActivityPveRewardPointTable, ActivityPveRewardRankTable>
    kPveTables;

}  // namespace KorvGame::PB::Table
