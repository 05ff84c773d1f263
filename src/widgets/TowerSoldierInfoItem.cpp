/*
 * Fills one card for a stack of soldiers, taking icon, name and level from the config table and
 * only the id and the number from the message.
 */
#include "widgets/TowerSoldierInfoItem.h"

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

KORV_COMPONENT(TowerSoldierInfoItem)

void TowerSoldierInfoItem::Set(const PB::Proto::SoldierInfo& info, bool exact) {
  HOTFIX(this, info, exact);
  constexpr const char* kInk = "341f08";
  const auto soldier = TableDataMgr::GetTable<SoldierTable>()->GetData(info.cfg_id());
  // Returns before a label is touched; the card keeps what it showed.
  if (!soldier) return Debuger::LogError("soldier table cfg error!!id---->{0}", info.cfg_id());
  Trans()["icon"].SetSpriteName(soldier->icon());
  Trans()["soldierName"].SetText(ToColor(UIUtil::XLAT(soldier->name()), kInk));
  // An inexact number is marked: 500 reads ≈500.
  Trans()["num"].SetText(ToColor(Format("{0}{1}", exact ? "" : "≈", info.num()), kInk));
  Trans()["level"].SetText(DataUtil::GetRomeNumberString(soldier->lv()));
}

}  // namespace KorvGame
