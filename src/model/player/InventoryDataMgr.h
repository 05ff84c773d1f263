#pragma once

#include "core/PlayerStore.h"
#include "model/player/ItemBase.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

// The forge's materials that the player holds, in the order of the item table.
class InventoryDataMgr : public PlayerStore<InventoryDataMgr> {
 public:
  void GetAllInventories();  // lists them anew
  int TotalCount() const;
  std::vector<std::shared_ptr<ItemBase>> GetBlockData(int row, int columns) const;  // rows from 1; none past the end
  void UpdateItem(const Received<ItemsField>& items);

 private:
  std::vector<std::shared_ptr<ItemBase>> allInventories;
};

}  // namespace KorvGame
