#pragma once
// What is sold for money. The charge server (features/Charge.cpp) keeps the orders; each kind of pack has its rules
// with the feature that offers it.

#include "config/PurchaseType.h"
#include "config/records/PurchaseRecords.pb.h"
#include "protocol/Shop.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

struct PackRules {
  bool (*isOffered)(Player&, int payId);                   // asked when he orders, not when he has paid
  void (*give)(Player&, int payId, PB::Proto::GiftPush&);  // and lists it there
};
void OnPack(PurchaseType type, PackRules rules);

// After he has been told of the goods.
inline Hook<Player&, const PB::Table::PaymentPB&> OnPaid;

}  // namespace KorvGame::Services
