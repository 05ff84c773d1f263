/*
 * Keeps a JSON list of orders for each product in the device's preferences, so that a payment can
 * be matched with its order and player later. Each operation reads the list afresh and writes its
 * change back at once, so nothing has to be held in memory between calls.
 */
#include "model/shop/OpenOrders.h"

#include <nlohmann/json.hpp>

#include "engine/App.h"
#include "util/Hotfix.h"

namespace KorvGame {
namespace {

struct SavedOrder {
  std::string id;
  int user = 0;
  std::string transaction;  // empty: not known to be paid
};
// Reading needs all three fields. If a field is added here, lists saved before it throw, and
// SavedOrders then gives an empty list.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(SavedOrder, id, user, transaction)

std::vector<SavedOrder> SavedOrders(const std::string& productId) {
  try {
    return nlohmann::json::parse(Preferences::GetText("OpenOrders." + productId, "[]"));
  } catch (const nlohmann::json::exception&) {
    return {};
  }
}

void KeepOrders(const std::string& productId, const std::vector<SavedOrder>& orders) {
  if (orders.empty())
    Preferences::Remove("OpenOrders." + productId);
  else
    Preferences::SetText("OpenOrders." + productId, nlohmann::json(orders).dump());
  Preferences::Save();
}

}  // namespace

void OpenOrders::Save(const std::string& productId, const Order& order) {
  HOTFIX(productId, order);
  auto orders = SavedOrders(productId);
  // Of a player's unpaid ones only the last matters.
  std::erase_if(orders, [&](auto& saved) { return saved.transaction.empty() && saved.user == order.userId; });
  orders.push_back({order.id, order.userId, ""});
  KeepOrders(productId, orders);
}

OpenOrders::Order OpenOrders::Find(const std::string& productId, const std::string& transactionId,
                                   const std::string& namedOrder) {
  HOTFIX(productId, transactionId, namedOrder);
  auto orders = SavedOrders(productId);
  auto last = [&](std::string SavedOrder::*field, const std::string& value) {
    return std::ranges::find(orders.rbegin(), orders.rend(), value, field);
  };
  // Say order A is marked T1 and order B is unpaid. T1 finds A again, while a new T2 finds no
  // mark, takes B and marks it, so asking twice gives the same order.
  auto found = namedOrder.empty() ? last(&SavedOrder::transaction, transactionId) : last(&SavedOrder::id, namedOrder);
  if (found == orders.rend() && namedOrder.empty()) found = last(&SavedOrder::transaction, "");
  // A named order that isn't saved comes back with user 0, and nothing is written.
  if (found == orders.rend()) return {namedOrder};
  found->transaction = transactionId;
  KeepOrders(productId, orders);
  return {found->id, found->user};
}

void OpenOrders::Forget(const std::string& productId, const std::string& orderId) {
  HOTFIX(productId, orderId);
  auto orders = SavedOrders(productId);
  std::erase_if(orders, [&](auto& saved) { return saved.id == orderId; });
  KeepOrders(productId, orders);
}

}  // namespace KorvGame
