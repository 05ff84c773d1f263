#include "config/TextTables.h"

#include <charconv>

#include "config/MakeTable.h"
#include "util/Parse.h"

namespace KorvGame::PB::Table {

int ArgsTable::GetArgs(const std::string& name) const {
  HOTFIX(this, name);
  const auto row = GetDataByName(name);
  return row ? Parse<int>(row->value()).value_or(0) : 0;
}

const TablesOf<ArgsTable, ErrorCodeTable, LanguageTable, LanguagetwoTable, LanguageTypeTable, DescTable, HelpTable,
               SoundsTable, SpriteNameTable, CurrencyBaseTable>
    kTextTables;

}  // namespace KorvGame::PB::Table
