/*
 * Names the six gift and welfare tables in one constant, a TablesOf.
 */
#include "config/WelfareTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

const TablesOf<NewPlayerGiftTable, OnLineGiftTable, SignInGiftTable, EventMallTable, FestivalGiftTable, WelfareTable>
    kWelfareTables;

}  // namespace KorvGame::PB::Table
