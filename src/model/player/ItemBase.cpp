/*
 * Joins an item id to its ItemTable row once, at construction, and draws icon, texts and colour
 * from that row. Without a row the texts are fixed fallback strings. Count is fixed by the
 * constructor, while GetBagCount asks ServerDataMgr again at each call.
 */
#include "model/player/ItemBase.h"

#include "config/TableDataMgr.h"
#include "model/player/EquipUtl.h"
#include "state/ServerDataMgr.h"
#include "ui/UIUtil.h"
#include "util/Format.h"

namespace KorvGame {

ItemBase::ItemBase(int id, ItemType type) {
  Init(id, type);
  HOTFIX_CONSTRUCTED(this, id, type);
}
ItemBase::ItemBase(const ItemsField& item, ItemType type) {
  Init(item.item_id(), type);
  Count = item.count();
  HOTFIX_CONSTRUCTED(this, item, type);
}
ItemBase::ItemBase(int cfgId, int serId) : serId_(serId) {
  Init(cfgId, ItemType::equipItem);
  HOTFIX_CONSTRUCTED(this, cfgId, serId);
}

void ItemBase::Init(int id, ItemType type) {
  HOTFIX(this, id, type);
  id_ = id;
  // A type outside 1 to 3 keeps its id but gets neither row nor icon, and nothing is logged.
  if (type < ItemType::propItem || type > ItemType::inventoryItem) return;
  cfgData_ = TableDataMgr::GetTable<ItemTable>()->GetData(id);
  if (!cfgData_) return Debuger::LogError("ItemBase Init() No Find ItemPB {0}", id);
  icon_ = cfgData_->icon().empty() ? "item_dafault" : cfgData_->icon();
}

std::string ItemBase::displayName() const {
  HOTFIX(this);
  return cfgData_ ? UIUtil::XLAT(cfgData_->name()) : "item_dafault_name";
}
std::string ItemBase::displayDescribe() const {
  HOTFIX(this);
  return cfgData_ ? UIUtil::XLAT(cfgData_->txt()) : "item_dafault_desc";
}

std::string ItemBase::GetColorDisplayName() const {
  HOTFIX(this);
  // Colours 1 to 5 are the quality itself; a missing row, 0 or 9 takes colour 6.
  const int quality = cfgData_ ? cfgData_->quality() : 0;
  return Format(EquipUtl::GetQualityColorString(quality >= 1 && quality <= 5 ? quality : 6), displayName());
}

int ItemBase::GetBagCount() const {
  HOTFIX(this);
  return ServerDataMgr::Instance()->GetItemInfoNum(id_);
}

}  // namespace KorvGame
