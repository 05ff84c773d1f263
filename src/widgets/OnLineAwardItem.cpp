/*
 * Shows one award as icon, quality and count, and answers a tap with a toast of the item's name.
 * UpdateView stores the id, and OnClick looks the row up again from it, so a tap does nothing
 * while the id has no row.
 */
#include "widgets/OnLineAwardItem.h"

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"

namespace KorvGame {

KORV_COMPONENT(OnLineAwardItem)

void OnLineAwardItem::OnInit() {
  HOTFIX(this);
  Trans().Root().SetOnClick({this, &OnLineAwardItem::OnClick});
}

void OnLineAwardItem::UpdateView(const PB::Table::KvField& award) {
  HOTFIX(this, award);
  awardId = award.key();
  Trans()["CountBg/CountLab"].SetText(Format("X{0}", award.value()));
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(awardId);
  // A missing row and a row with an empty icon both end at the default sprite.
  Trans()["Icon"].SetSpriteName(item && !item->icon().empty() ? item->icon() : "item_default");
  Trans()["ValueBg"].SetActiveSelf(item && !item->artfont().empty());
  if (!item) return;
  Trans()["Quality"].SetSpriteName(DataUtil::GetPropQualityName(item->quality()));
  Trans()["ValueBg/ValueLab"].SetText(item->artfont());
}

void OnLineAwardItem::OnClick() {
  HOTFIX(this);
  if (const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(awardId))
    UIMgr::Instance()->Toast(UIUtil::XLAT(item->name()));
}

}  // namespace KorvGame
