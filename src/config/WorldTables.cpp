#include "config/WorldTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

template struct TablesOf<WorldTable, WorldResTable, WorldBuildTable, WorldButtonTable, WorldFuncTable,
                         WorldIndividaulFuncTable, WorldQueueFuncTable, WorldQueueTable, WorldAllianceFuncTable,
                         GlobalWorldMapTable, KingdomBuildTable, MapAreaTable>;

}  // namespace KorvGame::PB::Table
