/*
 * Fills reward cells from the item table and shows a description box while a cell is pressed. Each
 * InitItem passes an id and two sprite paths to ShowItem, which looks up the row, stores the
 * translated name in description_ and sets the sprites. The press handler reads description_ when
 * the press happens, so a cell that is filled again shows its latest text. With an empty
 * description the box stays hidden.
 */
#include "military/campaign/PVERewardItem.h"

#include "ui/LocalizationMgr.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

KORV_COMPONENT(PVEDropRewardItem)
KORV_COMPONENT(PVEResultRewardItem)
KORV_COMPONENT(PVERewardItem)

void PVEItemCell::OnInitEvent() {
  HOTFIX(this);
  Trans().Root().SetOnPress({this, [this] {
                               Trans()["DescBG/Label"].SetText(description_);
                               Trans()["DescBG"].SetActiveSelf(!description_.empty());
                             }});
  Trans().Root().SetOnRelease({this, [this] { Trans()["DescBG"].SetActiveSelf(false); }});
}

bool PVEItemCell::ShowItem(int id, std::string_view icon, std::string_view quality) {
  HOTFIX(this, id, icon, quality);
  const auto item = TableDataMgr::GetTable<ItemTable>()->GetData(id);
  description_ = item ? UIUtil::XLAT(item->name()) : "";
  Trans()["DescBG"].SetActiveSelf(false);
  Trans()[icon].SetSpriteName(item ? item->icon() : "");
  Trans()[quality].SetSpriteName(DataUtil::GetPropQualityName(item ? item->quality() : 0));
  return bool(item);
}

void PVEDropRewardItem::InitItem(int id) {
  HOTFIX(this, id);
  ShowItem(id, "ItemBG/ItemIcon", "ItemBG/Quality");
}

void PVEResultRewardItem::InitItem(const PB::Proto::ItemsField& item) {
  HOTFIX(this, item);
  const bool isKnown = ShowItem(item.item_id(), "ItemBG/ItemIcon", "ItemBG/Quality");
  const std::string count = isKnown ? ToBold(item.count()) : "";
  Trans()["ItemBG/ItemNumLabel"].SetText(count);
  // Must follow ShowItem, which has just put the plain name into description_. For an item called
  // Stone with a count of 5, a press shows StoneX and then a bold 5.
  if (isKnown) description_ = LocalizationMgr::ConcatLanguageText("{0}X{1}", description_, count);
}

void PVERewardItem::InitItem(const ItemPB& item) {
  HOTFIX(this, item);
  ShowItem(item.id(), "Icon", "Quality");
}

}  // namespace KorvGame
