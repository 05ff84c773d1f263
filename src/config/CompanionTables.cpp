#include "config/CompanionTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

template struct TablesOf<LionTypeTable, LionLvTable, LionCharacterTable, LionCharacterLvTable, LionSkillTypeTable,
                         LionSkillLvTable, EquipPartTable, EquipLvTable, EquipGroupTable>;

}  // namespace KorvGame::PB::Table
