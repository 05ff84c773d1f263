/*
 * Shared drawing for rows that offer an item, from its description and price to the amount held
 * after buying. AfterText depends on the request kept in QuickBuyUseDataMgr, while the others work
 * from their arguments and the player's gold.
 */
#include "widgets/ItemRow.h"

#include "model/player/QuickBuyMsgBody.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/LocalizationMgr.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "widgets/BlockView.h"

namespace KorvGame::ItemRow {

std::shared_ptr<ItemBase> Describe(const Face& face, int itemId, int count, bool isCircle) {
  HOTFIX(face, itemId, count, isCircle);
  const auto item = std::make_shared<ItemBase>(itemId, ItemType::propItem);
  // Set before InitBlock, which draws the count.
  item->Count = count;
  if (auto* block = face.block.GetComponent<BlockView>()) block->InitBlock(item, isCircle, 0);
  face.name.SetText(item->displayName());
  face.description.SetText(item->displayDescribe());
  return item;
}

void ShowPrice(const UITransform& label, int64_t gold, const std::string& text) {
  HOTFIX(label, gold, text);
  label.SetText(text);
  // Exactly enough gold isn't red, and the default colour clears the red from a reused label.
  label.SetColor(GoldHeld() < gold ? ConstColor::LightRed : Color());
}

void ShowIcon(const UITransform& sprite, const std::string& icon) {
  HOTFIX(sprite, icon);
  const auto atlas = sprite.sprite() ? sprite.sprite()->GetAtlas() : nullptr;
  // Without an atlas to search, the name is set unchecked.
  sprite.SetSpriteName(!atlas || atlas->Find(icon) ? icon : "item_default");
}

std::optional<std::string> AfterText(const std::string& key, int64_t more) {
  HOTFIX(key, more);
  const auto msg = QuickBuyUseDataMgr::Instance()->msg;
  if (!msg) return std::nullopt;
  // A level-up request is measured in experience, any other in the amount owned. Owning 1800 with
  // 500 more makes 2300, which is red against a target of 2500; a target of 0 drops the slash and
  // the second number.
  const int64_t total = more + (msg->lvlUpVO ? msg->lvlUpVO->curExpNum : msg->ownNum);
  const int64_t target = msg->lvlUpVO ? msg->lvlUpVO->curMaxExp : msg->needNum;
  std::string after = Format(total < target ? "[FF0000]{0}[-]" : "{0}", DataUtil::NumberFormatShort(total));
  if (target > 0) after = LocalizationMgr::ConcatLanguageText("{0}/{1}", after, DataUtil::NumberFormatShort(target));
  return LocalizationMgr::ConcatLanguageText("{0}: {1}", StrUtil::FormatSafe(UIUtil::XLAT(key), msg->title), after);
}

}  // namespace KorvGame::ItemRow
