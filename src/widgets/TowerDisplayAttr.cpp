/*
 * Lists attributes or soldiers as rows of name and number under a head bar, and sizes its
 * backgrounds to fit. Prepared must run first, as it finds the parts that the other methods use
 * unchecked. Draw and DrawSolider turn their messages into plain text rows, and Show copies a
 * template for each, lays out the grid and measures it. ReleaseToPool removes the rows before the
 * next use.
 */
#include "widgets/TowerDisplayAttr.h"

#include <algorithm>
#include <cmath>

#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "protocol/CityRecords.pb.h"
#include "protocol/Records.pb.h"
#include "ui/CommonHeadBar.h"
#include "util/ComUtil.h"
#include "util/DataUtil.h"
#include "widgets/DetailRows.h"

namespace KorvGame {

KORV_COMPONENT(TowerDisplayAttr)

void TowerDisplayAttr::Prepared() {
  HOTFIX(this);
  const UITransform root(Object());
  wrapSpr = Object()->GetOrAdd<Widget>();
  headBar = root["table/CommonHeadBar"].GetComponent<CommonHeadBar>();
  grid = root["table/grid"].GetComponent<Grid>();
  gridDiSpr = root["table/gridDiSpr"].GetComponent<Sprite>();
  miniitem = Object()->Find("detailMiniItem");
}

void TowerDisplayAttr::Draw(const std::string& left, const std::string& center, const std::string& right,
                            const std::vector<PB::Proto::AttrKV>& list, bool exact) {
  HOTFIX(this, left, center, right, list, exact);
  headBar->Set(left, center, right);
  std::vector<std::pair<AttributeTable::Row, int>> known;
  // Attributes without a table row or with the value 0 are left out.
  for (auto& attr : list)
    if (const auto row = TableDataMgr::GetTable<AttributeTable>()->GetData(attr.id()); row && attr.value())
      known.emplace_back(row, attr.value());
  // Orders by the table's sort value; being stable, it keeps attributes of equal value in the
  // order they came.
  std::ranges::stable_sort(known, {}, [](auto& attr) { return attr.first->sort(); });
  Rows rows;
  for (auto& [row, value] : known)
    rows.emplace_back(UIUtil::XLAT(row->index()), UIUtil::GetAttrString(row->index(), value));
  Show(rows, exact);
}

void TowerDisplayAttr::DrawSolider(const std::string& left, const std::string& center, const std::string& right,
                                   const std::vector<PB::Proto::SoldierInfo>& list, bool exact) {
  HOTFIX(this, left, center, right, list, exact);
  headBar->Set(left, center, right);
  Rows rows;
  for (auto& stack : list)
    if (const auto row = TableDataMgr::GetTable<SoldierTable>()->GetData(stack.cfg_id()))
      rows.emplace_back(UIUtil::XLAT(row->name()), DataUtil::NumberFormat(stack.num()));
  Show(rows, exact);
}

void TowerDisplayAttr::Show(const Rows& rows, bool exact) {
  HOTFIX(this, rows, exact);
  for (auto& [name, number] : rows) {
    SceneObject* row = miniitem->Copy(grid->Object());
    ComUtil::AttachIdentity(grid->Object(), row);
    row->SetActive(true);
    row->GetOrAdd<DetailMiniItem>()->Set(name, "", (exact ? "" : "≈") + number);
  }
  // Looks only at the rows of this call, not at those already in the grid.
  SetGridDiActive(!rows.empty());
  // The grid must be arranged before CaclBgWH, which measures where the rows now stand.
  grid->Reposition();
  CaclBgWH();
}

void TowerDisplayAttr::SetGridDiActive(bool active) {
  HOTFIX(this, active);
  gridDiSpr->Object()->SetActive(active);
}

void TowerDisplayAttr::CaclBgWH() {
  HOTFIX(this);
  gridDiSpr->Object()->SetLocalPosition(grid->Object()->LocalPosition() + Vec3(0, 32));
  // Rounds up so that no part of a row sticks out: rows 95.2 high give 96, and with the margin
  // 136.
  gridDiSpr->SetSize(700, int(std::ceil(WidgetBounds(grid->Object()).Size().y)) + 40);
  // The outer widget comes last, once the backing has its new place and size.
  wrapSpr->SetSize(700, int(std::ceil(WidgetBounds(Object()).Size().y)));
}

void TowerDisplayAttr::ReleaseToPool() {
  HOTFIX(this);
  // Destroys at once rather than later, because the loop ends only when the child count reaches
  // zero.
  SceneObject* rows = grid->Object();
  while (rows->ChildCount()) rows->Children().back()->DestroyNow();
  wrapSpr->SetHeight(10);
}

}  // namespace KorvGame
