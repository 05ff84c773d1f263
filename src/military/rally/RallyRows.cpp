#include "military/rally/RallyRows.h"

#include "config/PlayerTables.h"
#include "config/TableDataMgr.h"

namespace KorvGame {

void LayOutRows(const UITransform& table, bool fromTheStart) {
  HOTFIX(table, fromTheStart);
  auto* layout = table.GetComponent<Engine::ChildLayout>();
  if (!layout) return;
  layout->Reposition();
  if (auto* view = fromTheStart ? layout->Object()->GetAbove<ScrollView>() : nullptr) view->ResetPosition();
}

void ShowPortrait(const UITransform& sprite, int icon, const char* missingLog) {
  HOTFIX(sprite, icon, missingLog);
  if (const auto row = TableDataMgr::GetTable<PlayerImageTable>()->GetData(icon))
    sprite.SetSpriteName(row->icon());
  else if (missingLog)
    Debuger::LogError(missingLog, icon);
}

}  // namespace KorvGame
