/*
 * Draws what several equipment windows have in common: the icon, name, quality and level of a
 * piece, and the bonus lines of a set. ShowSet counts the worn pieces once and hands that number
 * to each line, which picks its colour by it.
 */
#include "player/equipment/EquipLooks.h"

#include "config/CompanionTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipUtl.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "util/GameExtensions.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_COMPONENT(EquipGroupItem)

void EquipGroupItem::InitView(const PB::Table::EquipGroupAddAttr& data, const std::string& key, int count) {
  HOTFIX(this, data, key, count);
  const auto attribute = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(data.attr_name());
  // Set both ways, so a line hidden for an unknown attribute shows again when it is filled with a
  // known one.
  Object()->SetActive(bool(attribute));
  if (!attribute) return Debuger::LogError("AttributeTable not find attr_name == {0}", data.attr_name());
  // A bonus that asks for 3 pieces is white with 2 worn and green from the third on.
  const char* color = count < data.num() ? "FFFFFFFF" : "48FF00FF";
  Trans()["nameLbl"].SetText(
      ToColor(StrUtil::FormatSafe(UIUtil::XLAT(key), data.num(), UIUtil::XLAT(attribute->name())), color));
  // Percentages are held in hundredths: 1250 reads "+ 12.50%", while a plain 1250 reads "+ 1250".
  Trans()["addLbl"].SetText(ToColor(
      attribute->ispercent() ? Format("+ {0:F2}%", data.attr_value() / 100.0) : Format("+ {0}", data.attr_value()),
      color));
}

void EquipLooks::ShowHead(const UITransform& node, const UpperInfo& info) {
  HOTFIX(node, info);
  node["EquipIcon"].SetSpriteName(info.equipIcon);
  node["EquipIcon/QualityBg"].SetSpriteName(EquipUtl::GetQualitySpriteName(info.equipQuality));
  node["EquipName"].SetText(info.equipName);
  node["EquipName"].SetColor(EquipUtl::GetQualityColor(info.equipQuality));
  node["EquipLvl"].SetText(EquipUtl::GetLevelString(info.equipLvl));
}

bool EquipLooks::ShowSet(int groupId, const UITransform& name, const UITransform& line, const UITransform& grid,
                         PoolRows<EquipGroupItem>& lines) {
  HOTFIX(groupId, name, line, grid, lines);
  const auto set = groupId ? TableDataMgr::GetTable<EquipGroupTable>()->GetDataByID(groupId) : nullptr;
  // Nothing has been touched at this point, so the nodes keep their former content and the caller
  // has to hide them.
  if (!set) return false;
  name.SetText(UIUtil::XLAT(set->key1()));
  const int worn = EquipDataMgr::Instance()->GetGroupNum(groupId);
  lines.Fill(line, grid, set->buff(),
             [&](EquipGroupItem& item, auto& bonus) { item.InitView(bonus, set->key2(), worn); });
  return true;
}

}  // namespace KorvGame
