#pragma once

#include "config/PveTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "util/Parse.h"

namespace KorvGame {

// What the scene and the windows both read from a stage's row.
struct StageRules {
  // The kind of soldier that stands for its enemy; may be none.
  static SoldierTable::Row EnemyOf(const PveStagePB& stage) {
    HOTFIX(stage);
    const auto kind = Parse<int>(stage.mode());
    return kind ? TableDataMgr::GetTable<SoldierTable>()->GetData(*kind) : nullptr;
  }
  // One for each star.
  static PveStageRewardTable::Rows RewardsOf(int stage) {
    HOTFIX(stage);
    return TableDataMgr::GetTable<PveStageRewardTable>()->GetDataBySectionID(stage);
  }
};

}  // namespace KorvGame
