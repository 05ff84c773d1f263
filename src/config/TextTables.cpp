#include "config/TextTables.h"

#include <charconv>

#include "config/MakeTable.h"

namespace KorvGame::PB::Table {

int ArgsTable::GetArgs(const std::string& name) const {
  HOTFIX(this, name);
  const auto row = GetDataByName(name);
  if (!row) return 0;
  const std::string& text = row->value();
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : 0;
}

const TablesOf<ArgsTable, ErrorCodeTable, LanguageTable, LanguagetwoTable, LanguageTypeTable, DescTable, HelpTable,
               SoundsTable, SpriteNameTable, CurrencyBaseTable>
    kTextTables;

}  // namespace KorvGame::PB::Table
