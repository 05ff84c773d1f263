#pragma once
// What the lists of troops and fights have in common.

#include "ui/UITransform.h"
#include "util/ComUtil.h"
#include "widgets/Captions.h"

namespace KorvGame {

// A copy of a window's hidden row, shown as the parent's last child.
template <class Row>
Row* CopyRow(const UITransform& pattern, const UITransform& parent) {
  HOTFIX(pattern, parent);
  if (!pattern || !parent) return nullptr;
  SceneObject* copy = pattern.gameObject()->Copy(parent.gameObject());
  ComUtil::AttachIdentity(parent.gameObject(), copy);
  copy->SetActive(true);
  return copy->GetOrAdd<Row>();
}

template <class Row>
void DestroyRows(std::vector<Ref<Row>>& rows) {
  HOTFIX(rows);
  for (auto& row : std::exchange(rows, {}))
    if (row) row->Object()->DestroyNow();
}

// Lays out the table of a scroll view, which may go back to its start.
void LayOutRows(const UITransform& table, bool fromTheStart = false);

}  // namespace KorvGame
