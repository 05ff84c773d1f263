#include "config/SoldierTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

const TablesOf<SoldierTable, SoldierSkillTable, AttributeTable, MonsterTable, NpcTable> kTables;

}  // namespace KorvGame::PB::Table
