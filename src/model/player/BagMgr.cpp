/*
 * Prepares the bag and shop stores, and serves the bag window its current list row by row.
 */
#include "model/player/BagMgr.h"

#include <array>

#include "login/FromAbove.h"
#include "model/player/BagDataCenter.h"
#include "model/player/BagProxy.h"
#include "model/shop/ShopDataCenter.h"

namespace KorvGame {

KORV_FILLS(BagMgr, Init)

void BagMgr::Init() {
  HOTFIX(this);
  BagDataCenter::Instance()->Init();
  ShopDataCenter::Instance()->Init();
}

BagProxy* BagMgr::mProxy() const {
  HOTFIX(this);
  return BagProxy::Instance();
}

std::array<std::shared_ptr<ItemBase>, BagMgr::BagViewCol> BagMgr::GetBlockData(int row) const {
  HOTFIX(this, row);
  const auto& list = BagDataCenter::Instance()->GetCurShowTypeData();
  std::array<std::shared_ptr<ItemBase>, BagViewCol> blocks;
  // With 7 items, row 2 starts at index 5 and fills two blocks; the other three stay null. Row 0
  // or a row past the end gives five nulls.
  for (int i = 0, at = (row - 1) * BagViewCol; i < BagViewCol && at >= 0 && at < int(list.size()); ++i, ++at)
    blocks[i] = list[at];
  return blocks;
}

}  // namespace KorvGame
