#include "config/ScoutTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

template struct TablesOf<ReconCostTable, ReconItemTable, SearchGradeTable, WarningItemTable, MessageGroupTable>;

}  // namespace KorvGame::PB::Table
