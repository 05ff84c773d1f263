// The charge server: gives out orders and takes every proof of payment.

#include "services/WebFeature.h"

namespace KorvGame::Services {
namespace {

// It writes numbers as texts.
std::string Text(const Json& value) {
  return value.is_string() ? value.get<std::string>() : value.dump();
}

const Feature charge([] {
  OnPost("/payment/create_order", [](Town& town, const Json& ask) {
    return Json{{"user_id", Text(ask.at("user_id"))},
                {"order_id", "order-" + std::to_string(++town.orders)},
                {"code", "0"},
                {"message", ""},
                {"product_id", Text(ask.at("product_id"))}};
  });
  OnPost("/payment/client_pay_result", [](Town&, const Json& ask) {
    return Json{
        {"user_id", Text(ask.at("user_id"))}, {"order_id", Text(ask.at("order_id"))}, {"code", "0"}, {"message", ""}};
  });
});

}  // namespace
}  // namespace KorvGame::Services
