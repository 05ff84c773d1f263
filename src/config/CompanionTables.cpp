/*
 * Offers the lion and equipment tables to the registry while kCompanionTables is being
 * constructed.
 */
#include "config/CompanionTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

const TablesOf<LionTypeTable, LionLvTable, LionCharacterTable, LionCharacterLvTable, LionSkillTypeTable,
               LionSkillLvTable, EquipPartTable, EquipLvTable, EquipGroupTable>
    kCompanionTables;

}  // namespace KorvGame::PB::Table
