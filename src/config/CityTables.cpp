#include "config/CityTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

template struct TablesOf<BuildTable, BuildLvTable, BuildPositionTable, BuildPositionGroupTable, BuildGloryTable,
                         CityAnimationTable, CityGainTable, BuffTable, OverviewTable>;

}  // namespace KorvGame::PB::Table
