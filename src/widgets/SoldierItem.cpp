/*
 * Shows a stack of soldiers, with name, level and icon from the table and the amount from the
 * message. Without a table row those three are emptied, so a reused block keeps nothing of an
 * earlier soldier, but the amount still appears.
 */
#include "widgets/SoldierItem.h"

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "protocol/CityRecords.pb.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"

namespace KorvGame {

KORV_COMPONENT(SoldierItem)

void SoldierItem::Refresh(const PB::Proto::SoldierInfo& info, bool exact) {
  HOTFIX(this, info, exact);
  InitView(info, exact);
}

void SoldierItem::InitView(const PB::Proto::SoldierInfo& info, bool exact) {
  HOTFIX(this, info, exact);
  const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(info.cfg_id());
  Trans()["nameLbl"].SetText(row ? UIUtil::XLAT(row->name()) : "");
  Trans()["lvLbl"].SetText(row ? std::to_string(row->lv()) : "");
  Trans()["avatarSpr"].SetSpriteName(row ? row->icon() : "");
  Trans()["amtLbl"].SetText((exact ? "" : "≈") + DataUtil::NumberFormat(info.num()));
}

}  // namespace KorvGame
