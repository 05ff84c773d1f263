/*
 * Re-lays the rows of a list table and, when asked, returns the scroll view above it to its start.
 */
#include "military/rally/RallyRows.h"

namespace KorvGame {

void LayOutRows(const UITransform& table, bool fromTheStart) {
  HOTFIX(table, fromTheStart);
  auto* layout = table.GetComponent<Engine::ChildLayout>();
  if (!layout) return;
  layout->Reposition();
  if (auto* view = fromTheStart ? layout->Object()->GetAbove<ScrollView>() : nullptr) view->ResetPosition();
}

}  // namespace KorvGame
