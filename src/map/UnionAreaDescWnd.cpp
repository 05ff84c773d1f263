/*
 * Fills a popup with one row for each territory effect of an alliance level. Started sets the
 * fixed texts; InitView rebuilds the rows from the level's table record and hands each effect,
 * with its texts and icon, to RenderItem.
 */
#include "map/UnionAreaDescWnd.h"

#include "config/AllianceTables.h"
#include "config/TableDataMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_COMPONENT(UnionAreaDescWnd)

void UnionAreaDescWnd::Started() {
  HOTFIX(this);
  Trans()["Bg/Title"].SetText(UIUtil::XLAT("UnionCityFunction"));
  Trans()["Bg/descLabel"].SetText(UIUtil::XLAT("UnionCityFunction_txt"));
}

void UnionAreaDescWnd::InitView(int level) {
  HOTFIX(this, level);
  // The old rows go before the record is looked up, so a level without one leaves the list empty.
  for (auto& old : std::exchange(rows_, {}))
    if (old) old->DestroyNow();
  const auto row = TableDataMgr::GetTable<UnionExpTable>()->GetDataByLevel(level);
  if (!row) return;
  // A copy, so that adding the enemy's effect at the end doesn't change the table's record.
  auto effects = row->unionterritorybuff().attributes();
  *effects.Add() = row->enemybuff();
  // The lists are matched by index, the enemy's effect last: four attributes need five keys and
  // five icons, or no row is made.
  if (effects.size() != row->unionterritorykey_size() || effects.size() != row->icon_size()) return;

  const UITransform& grid = Trans()["Bg/scrollViewBg/scrollView/grid"];
  for (int i = 0; i < effects.size(); ++i) {
    rows_.push_back(Nodes::Copy(grid["UnionAreaItem"], grid));
    RenderItem(UITransform(rows_.back().Get()), effects[i], row->unionterritorykey(i), row->icon(i));
  }
  Nodes::ShowFromStart(grid, Trans()["Bg/scrollViewBg/scrollView"]);
}

void UnionAreaDescWnd::RenderItem(const UITransform& go, const PB::Table::AddAttributeField& field,
                                  const PB::Table::KvString& keys, const std::string& ic) {
  HOTFIX(this, go, field, keys, ic);
  go["Mt"].SetText(UIUtil::XLAT(keys.key()));
  go["St"].SetText(StrUtil::FormatSafe(UIUtil::XLAT(keys.value()), UIUtil::GetAttrString(field.name(), field.value())));
  go["Sprite/Icon"].SetSpriteName(ic);
}

}  // namespace KorvGame
