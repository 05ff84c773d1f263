#include "config/WelfareTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

template struct TablesOf<NewPlayerGiftTable, OnLineGiftTable, SignInGiftTable, EventMallTable, FestivalGiftTable,
                         WelfareTable>;

}  // namespace KorvGame::PB::Table
