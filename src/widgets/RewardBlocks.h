#pragma once
// Fills a grid with the blocks of a reward. A held block tells what it is; a dragged one scrolls the list around it.
//
//   RewardBlocks::Fill(Trans()["awards/grid"], RewardBlocks::Of(row->reward()));   # awards/grid  grid cellWidth=108
//
// The grid holds nothing else. Filling it again replaces the blocks, and they end with their window.

#include <vector>

#include "ui/UITransform.h"
#include "widgets/BlockView.h"

namespace KorvGame {

namespace RewardBlocks {

struct Stack {
  int id = 0, count = 0;
};
using Stacks = std::vector<Stack>;

// From a table's ItemList or KvList, or from a message's list of ItemsField.
template <class List>
Stacks Of(const List& list) {
  Stacks stacks;
  if constexpr (requires { list.kv(); })
    for (const auto& pair : list.kv()) stacks.push_back({pair.key(), pair.value()});
  else if constexpr (requires { list.items(0).itemid(); })
    for (const auto& item : list.items()) stacks.push_back({item.itemid(), item.count()});
  else
    for (const auto& item : list) stacks.push_back({item.item_id(), item.count()});
  return stacks;
}

// Items without a row are left out. A block is 96 units wide before its scale.
std::vector<BlockView*> Fill(const UITransform& grid, const Stacks& stacks, float scale = 1);
// The same for one block that stands in a template: use=UI/Common/BlockItem.
BlockView* Show(const UITransform& block, Stack stack);
// Without a count, where that stands beside it.
BlockView* ShowItem(const UITransform& block, int itemId, bool explainsWhenHeld = false);

}  // namespace RewardBlocks

}  // namespace KorvGame
