/*
 * Draws random names for new lords, decides which help links get a window index, and finds help
 * settings by name. Both name tables return language keys rather than finished text, and both test
 * for an empty table before drawing. The player tables are offered to the registry at the end.
 */
#include "config/PlayerTables.h"

#include "config/MakeTable.h"
#include "util/FromAbove.h"
#include "util/Random.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

namespace KorvGame::PB::Table {

std::string FirstNameTable::Rand() const {
  HOTFIX(this);
  // The index is drawn only once the table is known to have rows.
  if (GetCount() > 0) return DataList[Random::Range(0, GetCount())]->name();
  Debuger::LogError("FirstNameTable Rand() Data Count Less Than 1");
  return "";
}

std::string LastNameTable::RandLimit(int Limit) const {
  HOTFIX(this, Limit);
  if (GetCount() == 0) {
    Debuger::LogError("LastNameTable Rand() Data Count Less Than 1");
    return "";
  }
  // The number of draws is bounded, so a Limit that no name meets can't loop forever.
  for (int draw = 0; draw < 100; ++draw) {
    const std::string& key = DataList[Random::Range(0, GetCount())]->name();
    // The length is measured on the translated text, which differs by language, but the key is
    // what the caller gets.
    if (Utf16Length(FromAbove::XLAT(key, false, false)) <= Limit) return key;
  }
  Debuger::LogError("LastNameTable RandLimit() Random More 100, Limit {0}", Limit);
  return "FirstName_091";
}

void AIHelpLinkTable::SetMapping(const Row& data) {
  HOTFIX(this, data);
  const std::string& window = data->prefabpath();
  // A link without a window stays out of the index; GetDataByID can still search for it.
  if (window.empty()) return;
  // The first link for a window keeps its place, and later ones are only logged.
  if (indexMapping.Has(window))
    Debuger::LogError("AIHelpLinkTable SetMapping ID Repeated {0}", window);
  else
    indexMapping.Add(*data);
}

AIHelpSettingTable::Row AIHelpSettingTable::GetDataByName(const std::string& name) const {
  HOTFIX(this, name);
  for (const Row& row : DataList)
    if (StrUtil::Trim(row->name()) == StrUtil::Trim(name)) return row;
  Error({"AIHelpSettingPB name", name});
  return nullptr;
}

const TablesOf<FilterTable, FirstNameTable, LastNameTable, PlayerImageTable, NotificationTypeTable, OptionSetTable,
               AIHelpLinkTable, AIHelpLanguageTable, AIHelpSettingTable, VideoTimeLineTable>
    kPlayerTables;

}  // namespace KorvGame::PB::Table
