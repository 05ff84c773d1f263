#pragma once
// A purchase for money takes four steps: the charge server gives out an order; the player pays, in the store or through
// the phone's host; the proof goes to the charge server; and only when that has accepted it is the store told, and the
// caller. The goods come from the game server, by themselves.
//
// One purchase is under way at a time, but answers about earlier ones may come at any moment. So every request carries
// the number of its own purchase, and only the one under way may touch the caller.

#include <deque>
#include <optional>

#include "config/PurchaseTables.h"
#include "core/ChannelType.h"
#include "engine/Routine.h"
#include "login/sdk/OutsideStore.h"
#include "util/Singleton.h"

namespace KorvGame {

// One payment through the phone's host.
struct PayInfoData {
  std::string result, proId, orderId, countryId, price, pruductName;
  int payType = 0;  // CafeBazaar: PaymentPB.PayType; BluePay: the method
  std::string token, receipt;
};

// What the player is asked before he pays by text message.
struct SMSPayInfo {
  std::string CurrencyCode, Price, StrText, OkStr, CancelStr;
};

namespace Purchasing {

class Purchaser : public SingletonMB<Purchaser> {
 public:
  using StorePurchase = Outside::Store::Purchase;
  static constexpr int MaxRequestNum = 50;                  // repeats of a failed post
  static constexpr int kConsumable = 1, kSubscription = 2;  // PaymentPB.PayType

  void InitIAP();
  void Purchase(int payID, Delegate<void(bool)> onResult);  // which is told exactly once
  void CreateOrder();
  void NotifyFailure();  // ends the purchase under way
  int GetProductIndex() const;
  void StartReissueOrder();  // submits what was paid while nobody waited

  // ---- the host's billing ----
  SMSPayInfo GetSMSPayPrice(const std::string& countryId, const PaymentPB& row) const;
  void SubmitPayResultToServer(const PayInfoData& payInfo);
  void OnPurchaseFailed(const PayInfoData& payInfo);

  // ---- prices in the store's own words; empty when it has none ----
  std::string GetGoogleLocalPrice(int productIndex, int num) const;  // num percent of it
  std::string GetGoogleLocalPrice(int rmbprice) const;
  static std::string ScalePrice(const Outside::Store::Product& product, int num);

  static std::string GetOrderId(const std::string& receipt);  // in Base64; empty when the receipt names none

 private:
  // What a request to a server is about.
  struct Errand {
    int purchase = 0;  // its number; 0: nobody waits for it
    int payId = 0, userId = 0, payMethod = 0;
    std::string productId{}, orderId{};
    std::optional<StorePurchase> paid{};
  };
  using Handler = void (Purchaser::*)(const std::string& reply, const Errand& e, const std::string& sent);

  // Purchaser.cpp: the store
  void OnInitialized();
  void OnInitializeFailed(Outside::Store::InitFailure reason);
  void ProcessPurchase(const StorePurchase& purchase);
  void OnStorePurchaseFailed(const std::string& productId, Outside::Store::Failure reason);
  void OnDeferred(const std::string& productId);
  void StartStorePurchase(const Errand& order);
  void Submit(const StorePurchase& purchase);
  void KeepForLater(const Errand& e);
  static const std::string& StoreIdOf(const PaymentPB& row);
  static PaymentTable::Row RowOf(const std::string& productId);
  bool IsUnderWay(const Errand& e) const;
  int PurchaseOf(const std::string& orderId) const;
  void Finish(const Errand& e, bool paid);

  // PurchaserCharge.cpp: the charge server
  void Post(const std::string& path, const std::string& body, Handler handler, const Errand& e, float delayTime = 0);
  Routine PostRequest(std::string url, std::string sendStr, Handler handler, Errand e, int maxNum, float delayTime);
  void onCreateOrder(const std::string& reply, const Errand& e, const std::string& sent);
  void SubmitPayResultToServer(const Errand& e);
  void SubmitSubscribeInfo(const Errand& e);
  void SendSubscription(Errand e, const std::string& body);
  Routine SendSubscriptions();
  void onServerPayResult(const std::string& reply, const Errand& e, const std::string& sent);
  void Settle(const Errand& e);

  // PurchaserHost.cpp
  bool IsRegional() const;
  void ConfirmSMS(const Errand& order, Action post);
  void InitStartPayInfo(const Errand& order);

  Outside::Store* m_Controller = nullptr;  // none until the store is ready
  bool m_IsChannelStoreSelected = false, m_FetchReceiptPayloadOnPurchase = false;
  ChannelType m_CurChannelId = ChannelType::Defult;
  double _initTime = 0;

  bool m_PurchaseInProgress = false;
  int _purchaseNumber = 0, m_CurProductIndex = 0;
  std::string m_CurProductId, m_CurOrderId;
  Delegate<void(bool)> _currentPurchaseResult;

  std::vector<StorePurchase> _pendingOrderList;
  std::deque<std::pair<Errand, std::string>> _subscriptions;  // and their bodies; the first is on its way
};

}  // namespace Purchasing
using Purchasing::Purchaser;

}  // namespace KorvGame
