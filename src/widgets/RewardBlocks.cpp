/*
 * Turns item ids and counts into item blocks, either in a block that already stands in a window or
 * in pooled ones under a grid. Fill clears the grid, takes a block per known item and hands each
 * to Show, then arranges them.
 */
#include "widgets/RewardBlocks.h"

#include "config/ItemTables.h"
#include "config/TableDataMgr.h"
#include "core/GameDefine.h"
#include "model/military/TroopsInfo.h"
#include "model/player/ItemBase.h"
#include "ui/UIUtil.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

BlockView* RewardBlocks::Show(const UITransform& block, Stack stack) {
  HOTFIX(block, stack);
  auto* view = block.GetComponent<BlockView>();
  if (!view) return nullptr;
  const auto item = std::make_shared<ItemBase>(stack.id, ItemType::propItem);
  item->Count = stack.count;
  view->InitBlock(item, false, 0, /*canClick=*/false, /*usePress=*/true);
  // Clears any grey left on a block that was used before.
  view->SetGray(false);
  return view;
}

BlockView* RewardBlocks::ShowItem(const UITransform& block, int itemId, bool explainsWhenHeld) {
  HOTFIX(block, itemId, explainsWhenHeld);
  auto* view = block.GetComponent<BlockView>();
  if (view) view->InitBlock(std::make_shared<ItemBase>(itemId, ItemType::propItem), false, 1, false, explainsWhenHeld);
  return view;
}

std::vector<BlockView*> RewardBlocks::Fill(const UITransform& grid, const Stacks& stacks, float scale) {
  HOTFIX(grid, stacks, scale);
  std::vector<BlockView*> blocks;
  if (!grid) return blocks;
  UIUtil::ReleaseUIObj(grid.gameObject());
  for (const Stack& stack : stacks) {
    // An unknown item skips just itself, while a failed take from the pool ends the loop, and the
    // blocks made so far are still arranged and returned.
    if (!TableDataMgr::GetTable<ItemTable>()->GetData(stack.id)) continue;
    auto* block = TakeFromPool<BlockView>(GameDefine::UIPathDefine::BlockItem, grid.gameObject());
    if (!block) break;
    block->Object()->SetLocalScale({scale, scale, 1});
    blocks.push_back(Show(UITransform(block->Object()), stack));
  }
  if (auto* layout = grid.GetComponent<Engine::ChildLayout>()) layout->Reposition();
  return blocks;
}

}  // namespace KorvGame
