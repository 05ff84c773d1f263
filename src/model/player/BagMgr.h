#pragma once
// Begins the bag at every connection, and cuts what it shows into rows.

#include <array>
#include <memory>

#include "core/PlayerStore.h"
#include "model/player/BagProxy.h"
#include "model/player/ItemBase.h"

namespace KorvGame {

class BagMgr : public PlayerStore<BagMgr> {
 public:
  static constexpr int BagViewCol = 5;

  void Init();
  BagProxy* mProxy() const;
  std::array<std::shared_ptr<ItemBase>, BagViewCol> GetBlockData(int row) const;  // the first row is 1
};

}  // namespace KorvGame
