/*
 * Names this group's five tables in one constant at namespace scope.
 */
#include "config/ScoutTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

const TablesOf<ReconCostTable, ReconItemTable, SearchGradeTable, WarningItemTable, MessageGroupTable> kScoutTables;

}  // namespace KorvGame::PB::Table
