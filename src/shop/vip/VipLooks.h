#pragma once

#include "config/PurchaseTables.h"
#include "config/SoldierTables.h"
#include "ui/UITransform.h"

namespace KorvGame {

class GlobalBuff;

// What the windows of VIP levels and subscriptions show alike.
class VipLooks {
 public:
  static std::string BonusText(const AttributePB& attribute, int value);  // + 2.5%
  static void ShowPoints(const UITransform& bar, int points, const VipPB& next);
  static std::shared_ptr<GlobalBuff> KeepIfVip(int buffId);  // none for another kind of boost
};

}  // namespace KorvGame
