#include "config/TextTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

const TablesOf<ArgsTable, ErrorCodeTable, LanguageTable, LanguagetwoTable, LanguageTypeTable, DescTable, HelpTable,
               SoundsTable, SpriteNameTable, CurrencyBaseTable>
    kTables;

}  // namespace KorvGame::PB::Table
