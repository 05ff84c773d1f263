/*
 * Names the twelve map tables in one constant, a TablesOf; each table class of the header is
 * listed here.
 */
#include "config/WorldTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

const TablesOf<WorldTable, WorldResTable, WorldBuildTable, WorldButtonTable, WorldFuncTable, WorldIndividaulFuncTable,
               WorldQueueFuncTable, WorldQueueTable, WorldAllianceFuncTable, GlobalWorldMapTable, KingdomBuildTable,
               MapAreaTable>
    kWorldTables;

}  // namespace KorvGame::PB::Table
