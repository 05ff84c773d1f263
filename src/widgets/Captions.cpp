#include "widgets/Captions.h"

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

void SetCaptions(UITransContainer& nodes, std::initializer_list<std::pair<std::string_view, const char*>> keysByPath,
                 CaptionStyle style) {
  HOTFIX(nodes, keysByPath, style);
  for (auto [path, key] : keysByPath)
    nodes[path].SetText(UIUtil::XLAT(key, style != CaptionStyle::Plain, style == CaptionStyle::BoldCapitals));
}

void ShowPortrait(const UITransform& sprite, int icon, const char* missingLog) {
  HOTFIX(sprite, icon, missingLog);
  if (const auto row = TableDataMgr::GetTable<PlayerImageTable>()->GetData(icon))
    sprite.SetSpriteName(row->icon());
  else if (missingLog)
    Debuger::LogError(missingLog, icon);
}

}  // namespace KorvGame
