/*
 * Offers the alliance tables to the registry and checks the resource tower calendar each time it
 * is loaded. LoadTable fills the rows, CheckTable judges row 0, and the verdict goes into _right,
 * which GetOnlyCfg consults before it hands the row out.
 */
#include "config/AllianceTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

KORV_TABLE_BASE_CALLS(ActivityResTowerTable)

void ActivityResTowerTable::LoadTable(const File& tableData) {
  HOTFIX(this, tableData);
  // The rows have to be in before CheckTable reads DataList.
  InitFrom(tableData);
  _right = CheckTable();
}

bool ActivityResTowerTable::CheckTable() const {
  HOTFIX(this);
  constexpr int kSteps = 3;  // the fight, the sharing out and the notice
  if (DataList.empty()) {
    Debuger::LogError("**ActivityResTowerTable** Error");
    return false;
  }
  const auto& cfg = *DataList[0];
  if (cfg.state_size() != kSteps) {
    Debuger::LogError("**ActivityResTowerTable** Error--cfg.State-->{0}", cfg.state_size());
    return false;
  }
  // State and StateKey are counted separately: three states with two keys still fail the check.
  if (cfg.statekey_size() != kSteps) {
    Debuger::LogError("**ActivityResTowerTable** Error--cfg.StateKey-->{0}", cfg.statekey_size());
    return false;
  }
  return true;
}

const TablesOf<UnionAoonuncementTable, UnionCityPlanTable, UnionExpTable, UnionGiftTable, UnionGradeNumTable,
               UnionNormalGradeTable, UnionShopTable, UnionTechLevelTable, UnionTechTypeTable, PermissionTable,
               TradeTable, ActivityResTowerTable>
    kAllianceTables;

}  // namespace KorvGame::PB::Table
