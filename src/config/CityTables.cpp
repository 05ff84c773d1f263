/*
 * Offers the city's tables to the registry while kCityTables is being constructed, before anything
 * looks them up.
 */
#include "config/CityTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

const TablesOf<BuildTable, BuildLvTable, BuildPositionTable, BuildPositionGroupTable, BuildGloryTable,
               CityAnimationTable, CityGainTable, BuffTable, OverviewTable>
    kCityTables;

}  // namespace KorvGame::PB::Table
