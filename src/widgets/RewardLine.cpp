/*
 * Fills a line with an item's block, its name or description, and a count that arrives as finished
 * text, so callers choose its format.
 */
#include "widgets/RewardLine.h"

#include "model/player/ItemBase.h"
#include "widgets/RewardBlocks.h"

namespace KorvGame {

void RewardLine::Show(int itemId, const std::string& count, bool isDescribed) {
  HOTFIX(this, itemId, count, isDescribed);
  RewardBlocks::ShowItem(Trans()["BlockItem"], itemId);
  const ItemBase item(itemId, ItemType::propItem);
  Trans()["Name"].SetText(isDescribed ? item.displayDescribe() : item.displayName());
  Trans()["Count"].SetText(count);
}

}  // namespace KorvGame
