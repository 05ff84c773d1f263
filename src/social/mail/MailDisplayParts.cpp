/*
 * Fills the blocks of a report with data handed in by the caller: a lord, resources, soldiers,
 * bonuses or a building on the map. The resource and soldier blocks look each entry up in a config
 * table, leave out those without one, lay out their rows and then set their own height from the
 * measured content, so they have the right size only after drawing. Because a block is used again
 * for other reports, drawing has to overwrite what the last use left, and ReleaseToPool takes the
 * rows out.
 */
#include "social/mail/MailDisplayParts.h"

#include <algorithm>
#include <cmath>

#include "config/ItemTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "model/military/SoldierVO.h"
#include "model/social/MailMgr.h"
#include "social/TileLink.h"
#include "ui/AdpaterTitle.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"
#include "widgets/Nodes.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

KORV_COMPONENT(MailDisplayLord)
KORV_COMPONENT(MailDisplayRes)
KORV_COMPONENT(MailDisplaySoldier)
KORV_COMPONENT(MailDisplayAttr)
KORV_COMPONENT(MailDisplayBuild)

// ---- a lord ----

void MailDisplayLord::Draw(const std::string& icon, const std::string& name, const PB::Proto::Position* pos) {
  HOTFIX(this, icon, name, pos);
  const UITransform root(Object()), link = root["posLabel"];
  root["name"].SetText(ToBold(ToColor(name, "f8e1b3")));
  // A lord without an icon gets this default sprite.
  root["icon"].SetSpriteName(icon.empty() ? "lingzhu01" : icon);
  // Empties and hides the extra line that an earlier use may have left. A caller that wants the
  // line must therefore call DrawAnotherLabel after Draw.
  DrawAnotherLabel("");
  // The pointer serves as the flag: null hides the link and ends the drawing.
  link.SetActiveSelf(pos);
  if (!pos) return;
  link.SetText(MailMgr::FormatPosString(*pos));
  // The position is copied into the handler, as the click may come long after the caller's object
  // is gone.
  link.SetOnClick([posData = *pos] { TileLink::Jump(posData.x(), posData.y()); });
}

void MailDisplayLord::DrawAnotherLabel(const std::string& text) {
  HOTFIX(this, text);
  const UITransform line = UITransform(Object())["anotherLabel"];
  line.SetText(text);
  line.SetActiveSelf(!text.empty());
}

// ---- resources ----

void MailDisplayRes::Draw(const std::string& left, const std::string& center, const std::string& right,
                          const MailItems& baseRes, const MailItems& fieldRes, bool isAbout) {
  HOTFIX(this, left, center, right, baseRes, fieldRes, isAbout);
  // Must be set before the rows are drawn, because GetAboutValue reads it for both amounts.
  _isAbout = isAbout;
  const UITransform table = UITransform(Object())["table"], rows = table["grid"];
  table["CommonHeadBar"].GetComponent<CommonHeadBar>()->Set(left, center, right);
  const auto stored = MailResGainPart::ById(baseRes);
  for (int i = 0; i < int(stored.size()); ++i) {
    const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(stored[i].item_id());
    // An item without a config entry, or a row the pool can't supply, is skipped, and the
    // remaining items are still drawn.
    auto* row = item ? TakeFromPool<MailResDetailItem>(MailResDetailItem::PrefabPath, rows.gameObject()) : nullptr;
    if (!row) continue;
    // The second amount is looked up by item id, so the two lists needn't have the same order. An
    // item found only in baseRes shows 0 as its second amount, and one found only in fieldRes gets
    // no row.
    const auto field =
        std::find_if(fieldRes.begin(), fieldRes.end(), [&](auto& f) { return f.item_id() == item->id(); });
    row->Set(i, item->icon(), UIUtil::XLAT(item->name()), GetAboutValue(DataUtil::NumberFormat(stored[i].count())),
             GetAboutValue(DataUtil::NumberFormat(field == fieldRes.end() ? 0 : field->count())));
  }
  // From the inside out: the grid's size is part of the table's layout, and the height below is
  // measured from the finished table.
  Nodes::LayOut(rows);
  Nodes::LayOut(table);
  // Rounded up with 2 to spare: content 120.3 high gives 121 + 2 = 123.
  Object()->Get<Widget>()->SetHeight(int(std::ceil(WidgetBounds(table.gameObject()).Size().y)) + 2);
}

std::string MailDisplayRes::GetAboutValue(const std::string& text) const {
  HOTFIX(this, text);
  return _isAbout ? "≈" + text : text;
}

void MailDisplayRes::ReleaseToPool() {
  HOTFIX(this);
  // Gives back only the rows; the table and its head bar stay with the block.
  UIUtil::ReleaseUIObj(Object()->Find("table/grid"));
}

// ---- soldiers ----

void MailDisplaySoldier::DrawSolider(const std::string& left, const std::string& center, const std::string& right,
                                     std::vector<PB::Proto::SoldierInfo> list, bool isAbout) {
  HOTFIX(this, left, center, right, list, isAbout);
  const UITransform root(Object()), rows = root["table/grid"];
  root["table/CommonHeadBar"].GetComponent<CommonHeadBar>()->Set(left, center, right);
  // Sorts in place. The list came by value, so the caller's order is untouched.
  SortUtil::SortSoldiers(list);
  for (int i = 0; i < int(list.size()); ++i) {
    const auto soldier = TableDataMgr::GetTable<SoldierTable>()->GetData(list[i].cfg_id());
    if (!soldier) continue;
    // Rows are copied from the block's own mfdsp node and not taken from a pool, which is why
    // ReleaseToPool destroys them.
    const UITransform row = MailPart::AddRow(root["mfdsp"], rows);
    row.SetSpriteName(MailPart::RowBackground(i));
    row["frame/icon"].SetSpriteName(soldier->icon());
    row["frame/lv"].SetText(std::to_string(soldier->lv()));
    row["name"].SetText(UIUtil::XLAT(soldier->name()));
    row["num"].SetText((isAbout ? "≈" : "") + DataUtil::NumberFormat(list[i].num()));
  }
  Nodes::LayOut(rows);
  CaclBgWh();
}

void MailDisplaySoldier::CaclBgWh() {
  HOTFIX(this);
  // The width is fixed and only the height follows the content: 240.2 becomes 241. It has to run
  // after the rows are laid out.
  Object()->Get<Widget>()->SetSize(700, int(std::ceil(WidgetBounds(Object()).Size().y)));
}

void MailDisplaySoldier::ReleaseToPool() {
  HOTFIX(this);
  // Takes the last child until none is left. The loop ends only because DestroyNow removes the
  // child at once; a delayed removal would leave the count as it is.
  SceneObject* rows = Object()->Find("table/grid");
  while (rows->ChildCount()) rows->Children().back()->DestroyNow();
  // Back to a small height, so that the block doesn't keep the size of its last list.
  Object()->Get<Widget>()->SetHeight(10);
}

// ---- the rest ----

void MailDisplayAttr::SetGridDiActive(bool active) {
  HOTFIX(this, active);
  // The argument is ignored: in this block the background stays hidden whatever the base class
  // asks for.
  gridDiSpr->Object()->SetActive(false);
}

void MailDisplayBuild::DrawPart(const PB::Table::WorldPB* buildCfg, const PB::Proto::Position& infoPos,
                                const std::string& usName) {
  HOTFIX(this, buildCfg, infoPos, usName);
  // Without a config entry the image and title stay as they are, but the position is still drawn
  // and linked.
  if (buildCfg) {
    Trans()["buildImage"].SetSpriteName(buildCfg->icon());
    // Only usName is escaped, since it comes from players; the building's name is a translated
    // text.
    Trans()["btb_name"].GetComponent<BTBAdapter>()->SetTitle(
        GameExtensions::CombineAllianceName(UIUtil::XLAT(buildCfg->name()), EscapeMarkup(usName)), false);
  }
  Trans()["posLabel"].SetText(MailMgr::FormatPosString(infoPos));
  // Captured by copy, because infoPos is a reference that may be gone by the time of the click.
  Trans()["posLabel"].SetOnClick([infoPos] { TileLink::Follow(infoPos.x(), infoPos.y()); });
}

}  // namespace KorvGame
