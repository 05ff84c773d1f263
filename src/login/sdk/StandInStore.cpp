// Paying, on a platform where nobody pays. What comes of it is in the settings:
//
//   Store.Start = ok or fail      Store.Pay = ok, fail, cancel or defer      Phone.Pay = ok or fail
//   Store.Name = GooglePlay (its receipts name their order), ChannelStore, or any other
//
// What is paid and not confirmed lies in the preferences, as a real store would keep it through a restart.

#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/App.h"
#include "engine/WebRequest.h"
#include "login/GameServerMgr.h"
#include "login/LoginService.pb.h"
#include "login/sdk/OutsideStore.h"
#include "util/DataUtil.h"
#include "util/Settings.h"
#include "util/Singleton.h"

namespace KorvGame::Outside {
namespace {

using PaidJson = nlohmann::json;
// Two separate records: the store's is keyed by product id, the host's by the order id that
// startPaying brings first.
constexpr const char *kPaidInStore = "StandIn.StorePurchases", *kPaidAtHost = "StandIn.HostOrders";

// Parses without exceptions, so a text that is empty, damaged or no JSON object counts as nothing
// paid.
PaidJson Paid(const char* where) {
  auto paid = PaidJson::parse(Preferences::GetText(where), nullptr, false);
  return paid.is_object() ? paid : PaidJson::object();
}

// Saves at once, so that a payment outlasts a restart right after it.
void KeepPaid(const char* where, const PaidJson& paid) {
  Preferences::SetText(where, paid.dump());
  Preferences::Save();
}

// A setting left empty counts as ok; every other text but "ok" is a failure.
bool Goes(const char* setting) {
  return Settings::Text(setting).empty() || Settings::Text(setting) == "ok";
}

// Each level is a text that holds the next.
std::string ReceiptFor(const std::string& productId, const std::string& payload) {
  const std::string store = Settings::Text("Store.Name");
  // Any other store gets a flat receipt with the product id as its payload, and the developer
  // payload is left out.
  if (!store.empty() && store != "GooglePlay") return PaidJson{{"Store", store}, {"Payload", productId}}.dump();
  // A reader has to parse four times to get here: the receipt, its Payload, the "json" in that,
  // and the developerPayload in that. Only then does Base64 give back what the game passed in.
  const PaidJson mine{{"developerPayload", DataUtil::Base64Encode(payload)},
                      {"is_free_trial", false},
                      {"has_introductory_price_trial", false}};
  const PaidJson purchase{{"productId", productId}, {"developerPayload", mine.dump()}};
  return PaidJson{{"Store", "GooglePlay"}, {"Payload", PaidJson{{"json", purchase.dump()}}.dump()}}.dump();
}

class PretendedStore : public Store, public Singleton<PretendedStore> {
 public:
  bool IsChannelStore() override { return Settings::Text("Store.Name") == "ChannelStore"; }
  std::string LastChannelError() override { return "{}"; }

  void Initialize(std::vector<Product> catalogue, const Values& options) override {
    for (auto& [name, value] : options) Calls().push_back("Store Option " + name + "=" + value);
    catalogue_ = std::move(catalogue);
    for (auto& product : catalogue_) {
      // Rounds instead of cutting off, because 1e6 times a decimal price may land just below the
      // whole number: "4.99" must give 4990000. A text that is no number gives 0.
      product.localizedMicros = std::llround(std::atof(product.dollars.c_str()) * 1e6);
      product.localizedPriceString = "US$" + product.dollars;
      product.isoCurrencyCode = "USD";
    }
    // The listeners hear that the store is ready before they get old purchases, and after a failed
    // start they get none. Unconfirmed returns a copy, so a listener may confirm a purchase while
    // the loop still runs.
    App::Get().CallNextFrame({this, [this] {
                                if (!Goes("Store.Start")) return onInitializeFailed(InitFailure::PurchasingUnavailable);
                                onInitialized();
                                for (auto& purchase : Unconfirmed()) onPurchase(purchase);
                              }});
  }

  // The pointer leads into the catalogue and holds only until the next Initialize.
  const Product* WithId(const std::string& id) override {
    const auto found = std::ranges::find(catalogue_, id, &Product::id);
    return found == catalogue_.end() ? nullptr : &*found;
  }

  void InitiatePurchase(const std::string& productId, const std::string& developerPayload) override {
    Calls().push_back("Store Pay " + productId + " " + developerPayload);
    // Copies both texts, since the caller's references may be gone by the next frame.
    App::Get().CallNextFrame({this, [=, this] { Pay(productId, developerPayload); }});
  }

  void ConfirmPendingPurchase(const Purchase& purchase) override {
    auto paid = Paid(kPaidInStore);
    // The transaction must match too, so a late confirmation of an older purchase can't remove a
    // newer one of the same product. A product with no record ends here as well, and nothing is
    // saved.
    if (paid[purchase.productId]["transaction"] != purchase.transactionId) return;
    paid.erase(purchase.productId);
    KeepPaid(kPaidInStore, paid);
  }

  std::vector<Purchase> Unconfirmed() override {
    std::vector<Purchase> all;
    const auto paid = Paid(kPaidInStore);
    // Goes by the catalogue, so what was paid for a product no longer in it stays in the record
    // but isn't handed over. Before Initialize the result is empty.
    for (auto& product : catalogue_)
      if (const auto kept = paid.find(product.id); kept != paid.end() && kept->is_object())
        all.push_back({product.id, product.isSubscription, kept->value("receipt", ""), kept->value("transaction", "")});
    return all;
  }

 private:
  void Pay(const std::string& productId, const std::string& payload) {
    const Product* product = WithId(productId);
    const std::string answer = Settings::Text("Store.Pay");
    auto paid = Paid(kPaidInStore);
    if (!product) return onPurchaseFailed(productId, Failure::ProductUnavailable);
    // The record has room for one purchase per product, so the earlier one must be confirmed
    // before the product can be bought again. This is checked before the setting, which therefore
    // can't override it.
    if (paid.contains(productId)) return onPurchaseFailed(productId, Failure::DuplicateTransaction);
    if (answer == "defer") return onDeferred(productId);
    if (!Goes("Store.Pay"))
      return onPurchaseFailed(productId, answer == "cancel" ? Failure::UserCancelled : Failure::PaymentDeclined);
    // The transaction id is the MD5 of the payload, so equal payloads get equal ids.
    const Purchase purchase{productId, product->isSubscription, ReceiptFor(productId, payload),
                            DataUtil::GetMD5(payload)};
    paid[productId] = {{"receipt", purchase.receipt}, {"transaction", purchase.transactionId}};
    // Must be kept before the listeners are told: one that confirms at once reads the record again
    // and has to find the purchase there.
    KeepPaid(kPaidInStore, paid);
    onPurchase(purchase);
  }

  std::vector<Product> catalogue_;
};

// A carrier or bank tells the charge server by itself.
void ReportAsProvider(const std::string& orderId) {
  if (const auto server = GameServerMgr::GameServerData())
    Engine::WebRequest::Send({.url = "http://" + server->chargeurl() + "/payment/provider_result",
                              .method = "POST",
                              .body = PaidJson{{"order_id", orderId}}.dump()},
                             {});
}

}  // namespace

Store& PlatformStore() {
  return *PretendedStore::Instance();
}

void StandInBilling(HostActivity& host, const std::string& method, const Texts& values) {
  // Holds the host by reference, so the host must live until the next frame; the text is copied.
  auto answer = [&host](std::string text) {
    App::Get().CallNextFrame({PretendedStore::Instance(), [&host, text] { host.onCall("NativePayCallBack", text); }});
  };
  auto paid = Paid(kPaidAtHost);
  if (method == "startQueryOrder") {
    for (auto& record : paid)
      if (record.is_string()) answer(record);
  } else if (method == "ConsumeFinishedOrder") {
    paid.erase(values.at(0));
    KeepPaid(kPaidAtHost, paid);
  } else if (method != "startPaying") {
    return;
  } else if (!Goes("Phone.Pay")) {
    answer("0");
  } else if (Settings::Text("Phone.Channel") == "BluePay") {
    // Nothing is kept on this path: the charge server hears of the order directly, and the game
    // gets only "1", without a receipt.
    ReportAsProvider(values.at(0));
    answer("1");
  } else {
    // The order of the parts differs from that of the values: {"A1", "x", "p", "q"} becomes
    // "0;host-receipt;q;A1;p". The same text is kept and answered, so startQueryOrder later
    // repeats it exactly.
    const std::string record = "0;host-receipt;" + values.at(3) + ";" + values.at(0) + ";" + values.at(2);
    paid[values.at(0)] = record;
    KeepPaid(kPaidAtHost, paid);
    answer(record);
  }
}

}  // namespace KorvGame::Outside
