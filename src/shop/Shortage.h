#pragma once

#include "config/ItemTables.h"
#include "engine/Math.h"

namespace KorvGame {

// Whether the player can pay a price of the shop, by what he holds at this moment.
class Shortage {
 public:
  static bool CanPay(const ShopPB& offer, int64_t amount = 1);
  static Color PriceColor(bool canPay);
  static void Tell(const ShopPB& offer);  // that he can't, and where there is more gold
};

}  // namespace KorvGame
