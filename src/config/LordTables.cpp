/*
 * Offers the research, talent, skill and level tables to the registry while kLordTables is being
 * constructed.
 */
#include "config/LordTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

const TablesOf<TechTypeTable, TechLevelTable, techtreeTable, TechtreeResTable, TalentGroupTypeTable,
               TalentTechLevelTable, TalentTechTypeTable, ClickableSkillTable, HeroExpTable>
    kLordTables;

}  // namespace KorvGame::PB::Table
