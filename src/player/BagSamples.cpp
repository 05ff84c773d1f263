/*
 * Fills the bag's reward window and its item tips with fixed sample items.
 */
#include "player/BagSamples.h"

#include "player/bag/BagItemTips.h"
#include "player/bag/BagRewardItemWindow.h"

namespace KorvGame::Samples {

constexpr int kFood = 1100001, kSackOfFood = 1101101, kVipToken = 1101117;

void FillReward(UIBase& window) {
  HOTFIX(window);
  Received<ItemsField> items;
  for (auto [id, count] : {std::pair(kFood, 2500), {kSackOfFood, 3}, {kVipToken, 1}}) {
    ItemsField* item = items.Add();
    item->set_item_id(id);
    item->set_count(count);
  }
  // The cast is unchecked: the caller must pass a BagRewardItemWindow, just as FillItem needs a
  // BagItemTips.
  static_cast<BagRewardItemWindow&>(window).RefreshView(items);
}

void FillItem(UIBase& window) {
  HOTFIX(window);
  BagTipsMediator::Instance()->Attach(&static_cast<BagItemTips&>(window),
                                      std::make_shared<ItemBase>(kVipToken, ItemType::propItem));
}

}  // namespace KorvGame::Samples
