#pragma once
// What the lists of troops and fights have in common.

#include "ui/UITransform.h"
#include "util/ComUtil.h"
#include "widgets/Captions.h"
#include "widgets/Nodes.h"

namespace KorvGame {

template <class Row>
void DestroyRows(std::vector<Ref<Row>>& rows) {
  HOTFIX(rows);
  for (auto& row : std::exchange(rows, {}))
    if (row) row->Object()->DestroyNow();
}

// Lays out the table of a scroll view, which may go back to its start.
void LayOutRows(const UITransform& table, bool fromTheStart = false);

}  // namespace KorvGame
