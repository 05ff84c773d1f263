#pragma once

#include <string>

namespace KorvGame {

// Orders that are being paid in the store and are not settled, kept on the device. Many receipts don't name their
// order, and none names its player; they may come after a restart, when nothing else remembers either.
class OpenOrders {
 public:
  struct Order {
    std::string id;
    int userId = 0;  // 0: unknown
  };

  static void Save(const std::string& productId, const Order& order);  // before paying
  // The order of a payment. Where the receipt names none, it is the one that this transaction had before, or else the
  // last one that was saved for the product.
  static Order Find(const std::string& productId, const std::string& transactionId, const std::string& namedOrder);
  static void Forget(const std::string& productId, const std::string& orderId);
};

}  // namespace KorvGame
