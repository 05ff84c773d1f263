// Pieces and materials in words and pictures.

#include "config/CompanionTables.h"
#include "config/SoldierTables.h"
#include "config/TableDataMgr.h"
#include "engine/PlateNames.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipUtl.h"
#include "state/ServerDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"

namespace KorvGame {
namespace {

// A null row gives false, so callers can pass the result of a table lookup directly.
bool IsPieceOrMaterial(const std::shared_ptr<const ItemPB>& row) {
  return row && (row->postype() == PosTypeDefine::EQUIP || row->postype() == PosTypeDefine::INVENTORY);
}

}  // namespace

int EquipDataMgr::GetCfgID(int serId, bool otherLord) const {
  HOTFIX(this, serId, otherLord);
  for (auto& piece : otherLord ? AllOtherActiveEquips() : AllEquipsBag())
    if (piece.ser_id == serId) return piece.cfg_id;
  // This lets windows pass a configuration id as well: it matches no piece, comes back unchanged
  // and is then looked up in ItemTable.
  return serId;
}

std::shared_ptr<const ItemPB> EquipDataMgr::GetItemInfo(int cfgId, std::string& desc) {
  HOTFIX(cfgId, desc);
  const auto row = TableDataMgr::GetTable<ItemTable>()->GetData(cfgId);
  // The text is overwritten in either case, so without a row the caller is not left with an older
  // description.
  desc = row ? UIUtil::XLAT(row->txt()) : "";
  return row;
}

std::optional<UpperInfo> EquipDataMgr::GetUpperInfoBySvrId(int serId, bool otherLord) const {
  HOTFIX(this, serId, otherLord);
  const int cfgId = GetCfgID(serId, otherLord);
  return IsPieceOrMaterial(TableDataMgr::GetTable<ItemTable>()->GetData(cfgId)) ? GetUpperInfoByCfgId(cfgId)
                                                                                : std::nullopt;
}

std::optional<LowerInfo> EquipDataMgr::GetLowerInfoBySvrId(int serId, bool otherLord) const {
  HOTFIX(this, serId, otherLord);
  const int cfgId = GetCfgID(serId, otherLord);
  return IsPieceOrMaterial(TableDataMgr::GetTable<ItemTable>()->GetData(cfgId)) ? GetLowerInfoByCfgId(cfgId)
                                                                                : std::nullopt;
}

std::optional<UpperInfo> EquipDataMgr::GetUpperInfoByCfgId(int cfgId) {
  HOTFIX(cfgId);
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(cfgId);
  if (!item) return {};
  // A material is not looked up among the equipment levels. It keeps level -1, by which IsEquip
  // tells it from a piece.
  const auto piece =
      item->postype() == PosTypeDefine::INVENTORY ? nullptr : TableDataMgr::GetTable<EquipLvTable>()->GetData(cfgId);
  return UpperInfo{UIUtil::XLAT(item->name(), true), piece ? piece->lv() : -1, item->quality(), item->icon(),
                   piece ? piece->needtime() : 0};
}

std::optional<LowerInfo> EquipDataMgr::GetLowerInfoByCfgId(int cfgId) {
  HOTFIX(cfgId);
  std::string desc;
  const auto item = GetItemInfo(cfgId, desc);
  if (!item) return {};
  // Materials have no attributes: their description takes the place of the names, and the numbers
  // stay empty.
  if (item->postype() == PosTypeDefine::INVENTORY) return LowerInfo{desc, "", item->tips()};
  const auto piece = TableDataMgr::GetTable<EquipLvTable>()->GetData(cfgId);
  if (!piece || piece->attrs().empty()) {
    Debuger::LogError("GetLowerInfoByCfgId - no attributes of cfgID:{0}", cfgId);
    return {};
  }
  LowerInfo info{"", "", item->tips()};
  // Names and numbers grow as two columns with one line per attribute in each, so line n of one
  // belongs to line n of the other. Even an empty number gets its line break, or the columns would
  // shift.
  for (auto& [index, value] : EquipUtl::PairsOf(piece->attrs())) {
    const auto attribute = TableDataMgr::GetTable<AttributeTable>()->GetDataByIndex(index);
    info.attributeDescs += UIUtil::XLAT(index) + "\n";
    info.attributeNumbers += GetAttributeNumber(value, attribute && attribute->ispercent() == 1) + "\n";
  }
  return info;
}

std::string EquipDataMgr::GetAttributeNumber(std::string_view value, bool isPercent) {
  HOTFIX(value, isPercent);
  const std::string text(StrUtil::Trim(value));
  if (isPercent) {
    int number = 0;
    StrUtil::ReadInt(text, number);
    // Percentages are stored in ten-thousandths: 250 becomes 0.025 and shows as "+ 2.50%", -250 as
    // "- 2.50%". The sign is written by hand, hence the absolute value. Zero gives an empty text.
    return number ? Format(number > 0 ? "+ {0:0.00%}" : "- {0:0.00%}", std::abs(number / 10000.0)) : "";
  }
  // "5" becomes "+ 5" and "-5" becomes "- 5"; "+5" and "- 5" stay as they are.
  if (text.starts_with('+') || text.starts_with("- ")) return text;
  return text.starts_with('-') ? "- " + text.substr(1) : "+ " + text;
}

// ---- EquipUtl ----

Color EquipUtl::GetQualityColor(int quality) {
  HOTFIX(quality);
  if (quality < 1 || quality > 7) {
    Debuger::LogError("GetQualityColor - Quality color:{0} not defined!", quality);
    return {1, 0, 0, 1};
  }
  // The table holds colours as RRGGBB. Shifting by 8 bits makes room for a full alpha, so 0x112233
  // becomes 0x112233FF.
  return Color::Hex(Engine::kQualityColors[quality - 1] << 8 | 255);
}

std::string EquipUtl::GetQualityColorString(int quality) {
  HOTFIX(quality);
  const bool isKnown = quality >= 1 && quality <= 7;
  if (!isKnown) Debuger::LogError("GetQualityColorString - Quality:{0} not defined!", quality);
  // The doubled braces come out as {0}, so the result is a pattern such as "[112233]{0}[-]" into
  // which the caller puts the text. An unknown quality takes the first colour here, not red.
  return Format("[{0:x6}]{{0}}[-]", Engine::kQualityColors[isKnown ? quality - 1 : 0]);
}

std::string EquipUtl::GetQualitySpriteName(int quality) {
  HOTFIX(quality);
  return DataUtil::GetPropQualityName(quality, false);
}

std::string EquipUtl::GetLevelString(int level) {
  HOTFIX(level);
  return LocalizationMgr::ConcatLanguageText("({0}:{1})", UIUtil::BeforeColon("Lv"), std::to_string(level));
}

std::string EquipUtl::GetEquipIcon(int part, int level) {
  HOTFIX(part, level);
  // Indexed by distance from TouKui, so the order must follow the numbers of EquipPartID.
  static constexpr const char* kParts[] = {"ZB_TK", "ZB_KJ", "ZB_XZ", "ZB_WQ", "ZB_ST", "ZB_XL"};
  if (part < int(EquipPartID::TouKui) || part > int(EquipPartID::XiangLian)) return "item_default";
  // Level 5 of the first part gives "ZB_TKLv5", level 0 gives "ZB_TK0".
  return Format(level ? "{0}Lv{1}" : "{0}{1}", kParts[part - int(EquipPartID::TouKui)], level);
}

std::string EquipUtl::FormatIconName(int part, int level) {
  HOTFIX(part, level);
  // Rounds a level from 1 up to the next multiple of 5: 6 and 7 give 10, while 5 stays 5.
  return GetEquipIcon(part, level - (level - 1) % 5 + 4);
}

std::string EquipUtl::GetForgeItemIconByType(int part, int level, const Sprite* icon) {
  HOTFIX(part, level, icon);
  const auto atlas = icon && level >= 1 ? icon->GetAtlas() : nullptr;
  // Looks for the nearest lower icon that the atlas has: level 12 asks for Lv15, then for Lv10.
  // The comparison with level grants levels up to 5 their one try.
  for (int tried = level; atlas && (tried == level || tried > 5); tried -= 5)
    if (std::string name = FormatIconName(part, tried); atlas->Has(name)) return name;
  return "item_default";
}

std::vector<std::pair<std::string, std::string>> EquipUtl::PairsOf(const std::string& cell) {
  HOTFIX(cell);
  std::vector<std::pair<std::string, std::string>> pairs;
  std::istringstream entries(cell);
  for (std::string entry; std::getline(entries, entry, '|');)
    if (const size_t comma = entry.find(','); comma != entry.npos)
      pairs.emplace_back(entry.substr(0, comma), entry.substr(comma + 1));
  return pairs;
}

std::vector<std::shared_ptr<ItemBase>> EquipUtl::RowOf(const std::vector<std::shared_ptr<ItemBase>>& all, int row,
                                                       int columns) {
  HOTFIX(all, row, columns);
  std::vector<std::shared_ptr<ItemBase>> blocks;
  // Row 2 of 4 columns covers indexes 4 to 7. With 6 items that is two blocks and two nulls, so a
  // row has its full width even past the end.
  for (int at = (row - 1) * columns; at < row * columns; ++at)
    blocks.push_back(size_t(at) < all.size() ? all[at] : nullptr);
  return blocks;
}

}  // namespace KorvGame
