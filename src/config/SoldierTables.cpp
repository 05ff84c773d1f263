#include "config/SoldierTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

template struct TablesOf<SoldierTable, SoldierSkillTable, AttributeTable, MonsterTable, NpcTable>;

}  // namespace KorvGame::PB::Table
