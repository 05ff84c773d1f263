#include "config/TextTables.h"

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

template struct TablesOf<ArgsTable, ErrorCodeTable, LanguageTable, LanguagetwoTable, LanguageTypeTable, DescTable,
                         HelpTable, SoundsTable, SpriteNameTable, CurrencyBaseTable>;

}  // namespace KorvGame::PB::Table
