// The charge server: gives out orders, and delivers each one once, when it is paid. It believes every receipt.

#include <random>

#include "services/Faults.h"
#include "services/GameServer.h"
#include "services/Lord.h"
#include "services/Purchases.h"
#include "services/Rules.h"
#include "services/Tables.h"
#include "services/WebFeature.h"

namespace KorvGame::Services {
namespace {

using PB::Table::PaymentPB;

// Orders are shared by the whole game and stay here after delivery. An order is made once by
// create_order, and the three ways of proving a payment all end in SettleOrder, which flips
// isDelivered from false to true and never back.
struct ChargeOrders {
  struct Order {
    int userId, payId;
    bool isDelivered = false;
  };
  std::map<std::string, Order> byId;
  unsigned run = std::random_device()();  // receipts outlive the server, and must not fit the next one's orders
};

constexpr int kNoSuchOrder = 5001;  // above 5000 the client gives the receipt up

// The map is built on the first call, so OnPack works even while the static objects of other files
// are still being constructed.
std::map<PurchaseType, PackRules>& KindsOfPack() {
  static std::map<PurchaseType, PackRules> kinds;
  return kinds;
}

// Null for an unknown payId and for a row whose kind has no rules, so after a non-null result the
// callers' at() on KindsOfPack finds its entry.
const PaymentPB* ProductOf(int payId) {
  const auto* row = FindRow(Table<PB::Table::PaymentData>().paymentpb(), payId);
  return row && KindsOfPack().count(PurchaseType(row->producttype())) ? row : nullptr;
}

bool IsOnOffer(Player& p, int payId) {
  const PaymentPB* product = ProductOf(payId);
  return product && KindsOfPack().at(PurchaseType(product->producttype())).isOffered(p, payId);
}

// The product's kind must have rules, or at() throws. The listeners of OnPaid hear of it last,
// after the goods are given and pushed.
void DeliverPack(Player& p, const PaymentPB& product) {
  PB::Proto::GiftPush push;
  push.set_type(product.producttype());
  push.set_subtype(0);
  push.set_id(product.id());
  KindsOfPack().at(PurchaseType(product.producttype())).give(p, product.id(), push);
  p.TellItems();
  p.Push(push);
  OnPaid.Tell(p, product);
}

// It writes numbers as texts.
Json ChargeAnswer(int userId, const std::string& orderId, int code) {
  return {{"user_id", std::to_string(userId)}, {"order_id", orderId}, {"code", std::to_string(code)}, {"message", ""}};
}

// "isFor" says whether the proof is about the order's product.
int SettleOrder(Player& p, const std::string& orderId, const std::function<bool(const PaymentPB&)>& isFor) {
  // A switched-on code is returned before the order is touched, so the same receipt can still
  // deliver later.
  if (const int code = p.realm.Switches().receiptCode) return code;
  auto& orders = p.Shared<ChargeOrders>().byId;
  const auto order = orders.find(orderId);
  // An order is stored only after IsOnOffer has passed, so ProductOf has a row to give here. An
  // order of another player is treated as one that doesn't exist.
  if (order == orders.end() || order->second.userId != p.id || !isFor(*ProductOf(order->second.payId)))
    return kNoSuchOrder;
  // The flag is set before the delivery and its old value decides. A second receipt finds true,
  // delivers nothing and still gets 0.
  if (!std::exchange(order->second.isDelivered, true)) DeliverPack(p, *ProductOf(order->second.payId));
  return 0;
}

const Feature charge([] {
  OnPost("/payment/create_order", [](Town& town, const Json& ask) {
    const int userId = ask.at("user_id"), payId = ask.at("pay_id");
    Player* p = town.game.Find(userId);
    if (town.faults.orderCode) return ChargeAnswer(userId, "", town.faults.orderCode);
    if (!p || !IsOnOffer(*p, payId)) return ChargeAnswer(userId, "", kGone);
    auto& orders = p->Shared<ChargeOrders>();
    // With run 7 and a counter at 11 this gives "order-7-12".
    const std::string id = "order-" + std::to_string(orders.run) + "-" + std::to_string(++town.orders);
    orders.byId.emplace(id, ChargeOrders::Order{userId, payId});
    Json answer = ChargeAnswer(userId, id, 0);
    answer["product_id"] = ask.at("product_id");
    return answer;
  });

  OnPost("/payment/client_pay_result", [](Town& town, const Json& ask) {
    const int userId = ask.at("user_id");
    const std::string orderId = ask.at("order_id"), sku = ask.at("product_id");
    // This stays the answer if the player isn't found.
    int code = kNoSuchOrder;
    if (Player* p = town.game.Find(userId))
      town.game.Attempt([&] {
        code = SettleOrder(*p, orderId, [&](auto& row) { return sku == row.gpsku() || sku == row.iosproductid(); });
      });
    // The order is settled by now: with loseReceipts the goods are delivered and only the answer
    // is empty, so the client's next try meets a delivered order.
    return town.faults.loseReceipts ? Json::object() : ChargeAnswer(userId, orderId, code);
  });

  // Carriers and banks report by themselves.
  OnPost("/payment/provider_result", [](Town& town, const Json& ask) {
    // The report names no user or product, so both come from the order itself. The result code is
    // dropped and the answer is empty in any case.
    auto& orders = town.game.Shared<ChargeOrders>().byId;
    if (const auto order = orders.find(ask.at("order_id")); order != orders.end())
      town.game.Attempt(
          [&] { SettleOrder(town.game.Get(order->second.userId), order->first, [](auto&) { return true; }); });
    return Json::object();
  });

  On([](Player& p, const PB::Proto::SubcribeResultSubmitReq& ask, PB::Proto::SubcribeResultSubmitResp& answer) {
    Json proof = Json::parse(ask.json_str(), nullptr, false);
    // Text that can't be parsed gives a discarded value instead of an exception, and is_object()
    // refuses it before order_id is read.
    Require(proof.is_object() && proof["order_id"].is_string());
    const int code = SettleOrder(p, proof["order_id"], [&](auto& row) { return row.id() == ask.cfg_id(); });
    answer.set_json_ret(ChargeAnswer(p.id, proof["order_id"], code).dump());
  });

  On([](Player& p, const PB::Proto::GMBuyGiftReq& ask, PB::Proto::GMBuyGiftResp&) {
    Require(IsOnOffer(p, ask.purchase_id()), kGone);
    DeliverPack(p, *ProductOf(ask.purchase_id()));
  });
});

}  // namespace

// A second call for the same type replaces the earlier rules. Products of a type without rules
// can't be ordered.
void OnPack(PurchaseType type, PackRules rules) {
  KindsOfPack()[type] = rules;
}

}  // namespace KorvGame::Services
