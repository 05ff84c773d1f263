#pragma once
// What the game asks of the platform's store. The stand-in takes no money.

#include <cstdint>
#include <string>
#include <vector>

#include "login/sdk/OutsideSDKs.h"

namespace KorvGame::Outside {

class Store {
 public:
  struct Product {
    std::string id;
    bool isSubscription = false;
    std::string dollars;  // the game's own price
    // What the store asks of this player.
    int64_t localizedMicros = 0;
    std::string localizedPriceString{}, isoCurrencyCode{};
  };
  struct Purchase {
    std::string productId;
    bool isSubscription = false;
    std::string receipt, transactionId;
  };
  enum class InitFailure { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };
  enum class Failure { UserCancelled, PaymentDeclined, ProductUnavailable, DuplicateTransaction };

  virtual ~Store() = default;
  Callbacks<> onInitialized, onRestored;
  Callbacks<InitFailure> onInitializeFailed;
  // Paid for. The store hands it over again at every start, until it is confirmed.
  Callbacks<const Purchase&> onPurchase;
  Callbacks<const std::string&, Failure> onPurchaseFailed;  // the product
  Callbacks<const std::string&> onDeferred;                 // somebody else must agree first

  virtual bool IsChannelStore() = 0;
  virtual std::string LastChannelError() = 0;  // JSON
  virtual void Initialize(std::vector<Product> catalogue, const Values& options) = 0;
  virtual const Product* WithId(const std::string& id) = 0;
  virtual void InitiatePurchase(const std::string& productId, const std::string& developerPayload) = 0;
  virtual void ConfirmPendingPurchase(const Purchase& purchase) = 0;
  virtual std::vector<Purchase> Unconfirmed() = 0;
};

Store& PlatformStore();

// The billing of the phone's host activity, for its stand-in: answers through the host's pay callback.
void StandInBilling(HostActivity& host, const std::string& method, const Texts& values);

}  // namespace KorvGame::Outside
