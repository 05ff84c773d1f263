// The purchaser's talk with the charge server: orders, proofs of payment, and what the answers mean.

#include <nlohmann/json.hpp>

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/OpenRequest.h"
#include "engine/Clock.h"
#include "login/GameServerMgr.h"
#include "login/LoginService.pb.h"
#include "login/sdk/DataStatisticsMgr.h"
#include "model/shop/AndroidMyActivity.h"
#include "model/shop/OpenOrders.h"
#include "model/shop/Purchaser.h"
#include "model/shop/SubscribeProxy.h"
#include "net/NetUWRMgr.h"
#include "net/TrustedAddress.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"

namespace KorvGame::Purchasing {
namespace {

using ChargeJson = nlohmann::ordered_json;
constexpr const char* kPayResultPath = "/payment/client_pay_result";
constexpr int kPatience = 10;      // seconds
constexpr int kFinalAbove = 5000;  // refusals after which a receipt is worth nothing
constexpr int kAskAgain = 6101;    // but for this one of the host's billing

// The server writes some numbers as texts, and some as numbers.
std::string ChargeField(const std::string& json, const char* key) {
  // Parsing with exceptions off turns broken JSON into a discarded value, which is no object. So
  // an empty reply or an HTML error page reads like a reply without the key: as an empty text.
  const auto whole = ChargeJson::parse(json, nullptr, false);
  if (!whole.is_object() || !whole.contains(key)) return "";
  // A number is written out as text, so code 0 and code "0" both equal "0" for the handlers. Null,
  // booleans and nested values count as missing.
  return whole[key].is_string() ? whole[key].get<std::string>() : whole[key].is_number() ? whole[key].dump() : "";
}

void LogFields(const std::string& reply, std::initializer_list<const char*> keys) {
  for (const char* key : keys) Debuger::Log("{0}: {1}", key, ChargeField(reply, key));
}

std::string ProofText(ChargeJson body, bool isAwaited) {
  if (!isAwaited) body["again"] = "ReissueOrder";
  // By default dump throws on a text that is not valid UTF-8; replace puts a substitute character
  // there instead.
  return body.dump(-1, ' ', false, ChargeJson::error_handler_t::replace);
}

// The late answer to a receipt that was given up must not end the wait for this one.
SubscribeProxy::Answer AnswerAbout(const std::string& orderId, std::shared_ptr<std::optional<std::string>> reply) {
  // SubscribeProxy uses a callback once, so after an answer about another order it has to be armed
  // again, with the same slot. An answer that names no order is taken as this one's. The slot is
  // shared because an answer may come after SendSubscriptions has stopped waiting.
  return [=](const std::string& json) {
    if (const std::string about = ChargeField(json, "order_id"); about.empty() || about == orderId)
      *reply = json;
    else
      SubscribeProxy::Instance()->AwaitSubmitResp(AnswerAbout(orderId, reply));
  };
}

void ReportCharge(const std::string& orderId, const PaymentTable::Row& row) {
  char* end = nullptr;
  const float price = row ? std::strtof(row->price().c_str(), &end) : 0;
  // strtof leaves end at the first character it could not read. "4.99" is read to its closing zero
  // and reported; "4.99 USD" stops at the space and is not. An empty price would pass that test
  // too, hence its own check.
  if (row && !row->price().empty() && !*end)
    DataStatisticsMgr::OnChargeSuccess(DataStatisticsMgr::InitSdkData(orderId, row->id(), price));
}

}  // namespace

void Purchaser::Post(const std::string& path, const std::string& body, Handler handler, const Errand& e,
                     float delayTime) {
  HOTFIX(this, path, body, handler, e, delayTime);
  const auto server = GameServerMgr::GameServerData();
  const std::string rest = "://" + (server ? server->chargeurl() : "") + path;
  StartRoutine(
      PostRequest((Net::IsTrustedAddress("http" + rest) ? "http" : "https") + rest, body, handler, e, 0, delayTime));
}

// The arguments are values because the routine runs on after Post has returned, when references to
// its caller's texts could be dead.
Routine Purchaser::PostRequest(std::string url, std::string sendStr, Handler handler, Errand e, int maxNum,
                               float delayTime) {
  HOTFIX_ROUTINE(this, url, sendStr, handler, e, maxNum, delayTime);
  if (delayTime > 0)
    co_await Seconds{delayTime};
  else
    co_await NextFrame{};
  auto onAnswer = [=, this](const WebRequest& answer) {
    const std::string reply = answer.isNetworkError() || answer.isHttpError() ? "" : answer.Text();
    // Any reply with a code is an answer, even a refusal, and the handler judges it. Network
    // errors, HTTP errors and replies without a code are failures and lead to a repeat.
    if (!ChargeField(reply, "code").empty()) {
      Debuger::Log(reply);
      return (this->*handler)(reply, e, sendStr);
    }
    // The buyer's wait ends with the first failure, while the repeats go on without him. maxNum is
    // 0 for the first post and grows by one; the post that fails with 51 is the last, and its
    // errand goes to KeepForLater.
    Finish(e, false);
    if (maxNum <= MaxRequestNum)
      StartRoutine(PostRequest(url, sendStr, handler, e, maxNum + 1, 0));
    else
      KeepForLater(e);
  };
  NetUWRMgr::Instance()->PostJson(url, sendStr, {{"Content-Type", "application/json"}}, {this, onAnswer}, kPatience);
}

// ---- the order ----

void Purchaser::CreateOrder() {
  HOTFIX(this);
  if (!m_PurchaseInProgress) return;
  const auto* user = UserDataMgr::Instance();
  // A snapshot: by the time the answer comes, the chosen channel, the user or the purchase under
  // way may have changed. The order id is still empty.
  const Errand order{_purchaseNumber, m_CurProductIndex, user->UserID(), user->SelectPayChannel(), m_CurProductId};
  const std::string body = ChargeJson{
      {"user_id", order.userId},
      {"app_id", 1},
      {"zone_id", GameServerMgr::LastServerID()},
      {"channel_id", int(m_CurChannelId)},
      {"app_ip", "127.0.0.1"},
      {"product_id", order.productId},
      {"pay_id", order.payId}}.dump();
  ConfirmSMS(order, {this, [=, this] { Post("/payment/create_order", body, &Purchaser::onCreateOrder, order); }});
}

void Purchaser::onCreateOrder(const std::string& reply, const Errand& e, const std::string& sent) {
  HOTFIX(this, reply, e, sent);
  LogFields(reply, {"user_id", "order_id", "code", "message"});
  Errand order = e;
  order.orderId = ChargeField(reply, "order_id");
  // The answer may come when its buyer has long been told that nothing was bought, and has perhaps bought it again.
  if (!IsUnderWay(order)) return;
  if (const std::string code = ChargeField(reply, "code"); code != "0") {
    if (int number = 0; StrUtil::ReadInt(code, number)) {
      const std::string key = TableDataMgr::GetTable<ErrorCodeTable>()->GetContentByID(number);
      UIMgr::Instance()->MsgBox(key.empty() ? UIUtil::XLAT("ServerError") + ":" + code : UIUtil::XLAT(key),
                                MB::NO_CANCEL_COMMON);
    }
    return Finish(order, false);
  }
  m_CurOrderId = order.orderId;
  // An answer without an order id or about another product ends the purchase here, before the
  // store or the host is asked for money.
  if (order.orderId.empty() || ChargeField(reply, "product_id") != order.productId) return Finish(order, false);
  if (m_CurChannelId == ChannelType::BluePay || m_CurChannelId == ChannelType::CafeBazaar)
    InitStartPayInfo(order);
  else
    StartStorePurchase(order);
}

// ---- the proof ----

void Purchaser::SubmitPayResultToServer(const Errand& e) {
  // e.paid must be set here and in SubmitSubscribeInfo, as both read the receipt through it
  // without a check.
  HOTFIX(this, e);
  const ChargeJson body{
      {"user_id", e.userId},        {"order_id", e.orderId},     {"channel_id", int(m_CurChannelId)},
      {"receipt", e.paid->receipt}, {"product_id", e.productId}, {"zone_id", GameServerMgr::LastServerID()}};
  Post(kPayResultPath, ProofText(body, IsUnderWay(e)), &Purchaser::onServerPayResult, e);
}

void Purchaser::SubmitSubscribeInfo(const Errand& e) {
  HOTFIX(this, e);
  const ChargeJson body{{"user_id", e.userId},
                        {"order_id", e.orderId},
                        {"channel_id", int(m_CurChannelId)},
                        {"receipt", e.paid->receipt},
                        {"zone_id", GameServerMgr::LastServerID()}};
  SendSubscription(e, ProofText(body, IsUnderWay(e)));
}

void Purchaser::SubmitPayResultToServer(const PayInfoData& payInfo) {
  HOTFIX(this, payInfo);
  if (m_CurChannelId != ChannelType::CafeBazaar) return;  // carriers and banks tell the server themselves
  // paid stays empty for the host's payments, and that is how onServerPayResult and Settle tell
  // them from the store's.
  const Errand e{.purchase = PurchaseOf(payInfo.orderId),
                 .userId = UserDataMgr::Instance()->UserID(),
                 .productId = payInfo.proId,
                 .orderId = payInfo.orderId};
  // Another player's stays with the host until he asks for it.
  if (const int payer = OpenOrders::Find(e.productId, e.orderId, e.orderId).userId; payer && payer != e.userId) return;
  ChargeJson body{{"user_id", e.userId},
                  {"order_id", e.orderId},
                  {"channel_id", int(m_CurChannelId)},
                  {"receipt", payInfo.receipt},
                  {"product_id", e.productId}};
  if (payInfo.payType != kSubscription)
    return Post(kPayResultPath, ProofText(body, IsUnderWay(e)), &Purchaser::onServerPayResult, e);
  // onServerPayResult looks for this field in the sent body, since a host payment carries no flag
  // of its own.
  body["is_subscribe"] = "subs";
  SendSubscription(e, ProofText(body, IsUnderWay(e)));
}

void Purchaser::SendSubscription(Errand e, const std::string& body) {
  HOTFIX(this, e, body);
  const auto row = RowOf(e.productId);
  if (!row) return Finish(e, false);
  e.payId = row->id();
  _subscriptions.emplace_back(e, body);
  // The entry on its way stays in the queue until it is dealt with, so a size of 1 means that no
  // routine is running. A second entry makes it 2 and is taken by the loop already at work.
  if (_subscriptions.size() == 1) StartRoutine(SendSubscriptions());
}

// They travel through the game server, whose service keeps one callback only.
Routine Purchaser::SendSubscriptions() {
  HOTFIX_ROUTINE(this);
  for (; !_subscriptions.empty(); _subscriptions.pop_front()) {
    const auto [e, body] = _subscriptions.front();
    // Three states: no value while the answer is out, an empty text when the request's own
    // callback ended the wait, and otherwise the answer. The last two end the loop below before
    // its 10 seconds are over.
    const auto reply = std::make_shared<std::optional<std::string>>();
    OpenRequest request;
    request.Begin([reply] { *reply = ""; });
    SubscribeProxy::Instance()->SendSubmitResultReq(body, e.payId, AnswerAbout(e.orderId, reply));
    for (const double end = Engine::Clock::RealTime() + kPatience; !*reply && Engine::Clock::RealTime() < end;)
      co_await NextFrame{};
    const std::string answer = reply->value_or("");
    if (!ChargeField(answer, "code").empty()) {
      onServerPayResult(answer, e, body);
    } else {
      KeepForLater(e);
      Finish(e, false);
    }
  }
}

// Sorts the answers. "0" settles the payment; a code that is no number, or one up to 5000, keeps
// it for later; a higher one settles it as refused for good. So 5000 is kept and 5001 settled.
// 6101 is sent again after 10 seconds for a host payment with a product id, but settled for a
// store purchase.
void Purchaser::onServerPayResult(const std::string& reply, const Errand& e, const std::string& sent) {
  HOTFIX(this, reply, e, sent);
  Debuger::Log("ret: {0}", reply);
  LogFields(reply, {"user_id", "order_id", "code", "message", "real_cost"});
  const std::string code = ChargeField(reply, "code");
  int number = 0;
  if (code == "0") {
    Settle(e);
    // A subscription comes again with every renewal; only its purchase counts.
    const bool isSubscription = e.paid ? e.paid->isSubscription : !ChargeField(sent, "is_subscribe").empty();
    const bool wasFree = e.paid && ChargeField(reply, "real_cost") == "0";
    if ((!isSubscription || IsUnderWay(e)) && !wasFree) ReportCharge(e.orderId, RowOf(e.productId));
  } else if (!StrUtil::ReadInt(code, number) || number <= kFinalAbove) {
    if (code != "3305") Debuger::LogError(code);
    KeepForLater(e);
  } else if (!e.paid && number == kAskAgain && !e.productId.empty()) {
    Post(kPayResultPath, sent, &Purchaser::onServerPayResult, e, kPatience);
  } else {
    Settle(e);
  }
  // Runs on every path, so a buyer whose proof was kept or is sent again hears no at once; a later
  // acceptance still settles the payment.
  Finish(e, code == "0");
}

// Whoever took the money may forget the payment now.
void Purchaser::Settle(const Errand& e) {
  // Not to be called for a payment still to be submitted: the host's is consumed or the store's
  // confirmed, and its open order is forgotten.
  HOTFIX(this, e);
  if (!e.paid)
    AndroidMyActivity::CafebazaarConsumeOrder(e.orderId);
  else if (m_Controller)
    m_Controller->ConfirmPendingPurchase(*e.paid);
  OpenOrders::Forget(e.productId, e.orderId);
}

}  // namespace KorvGame::Purchasing
