#include "ui/UIUtil.h"

#include "config/TableDataMgr.h"
#include "config/TextTables.h"

namespace KorvGame {

std::string UIUtil::XLAT(const std::string& key, bool isBold, bool isUpper) {
  HOTFIX(key, isBold, isUpper);
  const auto row = TableDataMgr::GetTable<PB::Table::LanguagetwoTable>()->GetDataKey(key);
  std::string text = row ? row->english() : key;
  return isBold ? "[b]" + text + "[/b]" : text;
}

}  // namespace KorvGame
