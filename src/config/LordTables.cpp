#include "config/LordTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

template struct TablesOf<TechTypeTable, TechLevelTable, techtreeTable, TechtreeResTable, TalentGroupTypeTable,
                         TalentTechLevelTable, TalentTechTypeTable, ClickableSkillTable, HeroExpTable>;

}  // namespace KorvGame::PB::Table
