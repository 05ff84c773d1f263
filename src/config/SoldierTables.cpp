/*
 * Names this group's five tables in one constant at namespace scope.
 */
#include "config/SoldierTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

const TablesOf<SoldierTable, SoldierSkillTable, AttributeTable, MonsterTable, NpcTable> kSoldierTables;

}  // namespace KorvGame::PB::Table
