/*
 * Checks a shop price against the current stock of the item it asks for, and picks the colour and
 * the message that go with the answer.
 */
#include "shop/Shortage.h"

#include "state/ServerDataMgr.h"
#include "ui/Helper.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

bool Shortage::CanPay(const ShopPB& offer, int64_t amount) {
  HOTFIX(offer, amount);
  // Exactly enough counts: 3 at a price of 200 need 600.
  return ServerDataMgr::Instance()->GetItemInfoNum(offer.needitem().itemid()) >= amount * offer.needitem().count();
}

Color Shortage::PriceColor(bool canPay) {
  HOTFIX(canPay);
  return canPay ? Color{1, 1, 1, 1} : Color{1, 0, 0, 1};
}

void Shortage::Tell(const ShopPB& offer) {
  HOTFIX(offer);
  if (offer.needitem().itemid() == ItemBaseType::Gold)
    Helper::GoldUnEnough();
  else
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("Error8001"), MB::COMMON);
}

}  // namespace KorvGame
