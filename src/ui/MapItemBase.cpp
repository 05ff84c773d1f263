/*
 * Builds the item's container on first use, then calls InitEvent once, where Trans() already
 * works.
 */
#include "ui/MapItemBase.h"

#include "util/Hotfix.h"

namespace KorvGame {

UITransContainer& MapItemBase::Trans() {
  HOTFIX(this);
  InitBase();
  return *trans_;
}

void MapItemBase::InitBase() {
  HOTFIX(this);
  if (trans_) return;
  trans_ = std::make_unique<UITransContainer>(Object());
  InitEvent();
}

}  // namespace KorvGame
