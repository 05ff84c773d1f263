#pragma once
// The rows of the gift windows are templates of their own, from the interface's pool. UIUtil::ReleaseUIObj gives them
// back.

#include "config/AllianceTables.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

template <class Row>
Row* TakeGiftRow(const char* asset, const UITransform& grid) {
  Row* row = TakeFromPool<Row>(asset, grid.gameObject());
  if (row) row->Object()->SetActive(true);  // one whose time ran out was hidden
  return row;
}

// The view shows the first of them.
inline void LayOutGiftRows(const UITransform& grid) {
  if (!grid) return;
  grid.grid()->Reposition();
  if (auto* view = grid.gameObject()->Parent()->Get<ScrollView>()) view->ResetPosition();
}

// "3/10 have had their share"
inline std::string SharesTaken(int taken, const UnionGiftPB& gift) {
  return LocalizationMgr::ConcatLanguageText("{0}/{1}", taken, gift.num()) + UIUtil::XLAT("HBenReceived");
}

}  // namespace KorvGame
