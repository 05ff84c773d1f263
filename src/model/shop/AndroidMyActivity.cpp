/*
 * Passes the game's requests to the phone's host activity and hands the host's answers to the
 * login and payment code. The channel and the last payment sit in one shared State, which the
 * static functions and the component both use. Answers come in through OnCall, which Init has to
 * hook up first. StartPayToSdk remembers the payment, and NativePayCallBack completes it with the
 * answer before Purchaser gets it.
 */
#include "model/shop/AndroidMyActivity.h"

#include "login/FromAbove.h"
#include "login/sdk/InstagramMgr.h"
#include "login/sdk/OutsideSDKs.h"
#include "model/shop/Purchaser.h"
#include "state/UserDataMgr.h"
#include "util/Debuger.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_COMPONENT(AndroidMyActivity)
KORV_FILLS(AndroidMyActivity, Channel)
KORV_FILLS(AndroidMyActivity, BeginLoginInstagram)

namespace {

struct State : Singleton<State> {
  ChannelType channel = ChannelType::Google;
  std::optional<PayInfoData> _curPayInfo;  // the last payment that the host was given
};

// "result;receipt;product;order;pay type", where the receipt may hold semicolons of its own.
bool ReadHostRecord(const std::string& text, PayInfoData& info) {
  const size_t first = text.find(';');
  info.result = text.substr(0, first);
  // With fewer than four semicolons the fields can't be told apart, so only the result is filled
  // in.
  if (std::ranges::count(text, ';') < 4) return false;
  // The last three fields are cut from the right and the result from the left; what lies between
  // is the receipt. From "ok;a;b;p1;o9;1" come the result ok, the receipt a;b, the product p1, the
  // order o9 and the pay type 1.
  const size_t type = text.rfind(';'), order = text.rfind(';', type - 1), product = text.rfind(';', order - 1);
  auto between = [&](size_t from, size_t to) { return text.substr(from + 1, to - from - 1); };
  info.receipt = between(first, product);
  info.proId = between(product, order);
  info.orderId = between(order, type);
  if (!StrUtil::ReadInt(text.substr(type + 1), info.payType)) info.payType = Purchaser::kConsumable;
  return true;
}

}  // namespace

void AndroidMyActivity::Created() {
  HOTFIX(this);
  Init();
}

void AndroidMyActivity::Init() {
  HOTFIX(this);
  auto& host = Outside::Phone();
  // Hooked up before the host learns the callback names, so that an early call finds its listener.
  host.onCall.Add({this, &AndroidMyActivity::OnCall});
  host.Call("RegisterBackEvent", {Object()->Name(), "NativeCallBack", ""});
  host.Call("RegisterPayBackEvent", {Object()->Name(), "NativePayCallBack", ""});
  AskChannel();
}

void AndroidMyActivity::AskChannel() {
  HOTFIX();
  auto& host = Outside::Phone();
  State::Instance()->channel = ChannelType(host.AskNumber("getChannelType"));
  if (Channel() != ChannelType::BluePay) return;
  const std::string country = host.AskText("getCountryId");
  // Readers must look for the word NULL, not for an empty text.
  UserDataMgr::Instance()->SetPhoneCountryId(country.empty() ? "NULL" : country);
}

// ---- what the game asks of the host ----

ChannelType AndroidMyActivity::Channel() {
  HOTFIX();
  return State::Instance()->channel;
}
void AndroidMyActivity::BeginLoginInstagram() {
  HOTFIX();
  Outside::Phone().Call("startInstagramLogin");
}
void AndroidMyActivity::StartPayToSdk(const PayInfoData& payInfo) {
  HOTFIX(payInfo);
  // Stored before the host is called, because BluePay's answer is a bare result and the order has
  // to be taken from here.
  State::Instance()->_curPayInfo = payInfo;
  const std::string payType = std::to_string(payInfo.payType);
  // The host gets these values by position, and the two forms differ: BluePay takes the product
  // name and then the pay type, the others the pay type and then the product id.
  if (Channel() == ChannelType::BluePay)
    Outside::Phone().Call("startPaying", {payInfo.orderId, payInfo.price, payInfo.pruductName, payType});
  else
    Outside::Phone().Call("startPaying", {payInfo.orderId, payInfo.price, payType, payInfo.proId});
}
void AndroidMyActivity::CafebazaarConsumeOrder(const std::string& orderId) {
  HOTFIX(orderId);
  Outside::Phone().Call("ConsumeFinishedOrder", {orderId});
}
void AndroidMyActivity::StartQueryFinishedOrder() {
  HOTFIX();
  Outside::Phone().Call("startQueryOrder");
}
void AndroidMyActivity::SetClipboard(const std::string& text, const std::string& toast) {
  HOTFIX(text, toast);
  Outside::Phone().Call("setClipboard", {text, toast});
}
std::string AndroidMyActivity::GetClipboard() {
  HOTFIX();
  return Outside::Phone().AskText("getClipboard");
}

// ---- what the host tells the game ----

void AndroidMyActivity::OnCall(const std::string& method, const std::string& text) {
  HOTFIX(this, method, text);
  if (method == "LoginResultReturn") return LoginResultReturn(text);
  if (method == "NativePayCallBack") return NativePayCallBack(text);
  if (method == "NativeCallBack") NativeCallBack(text);
}

void AndroidMyActivity::NativeCallBack(const std::string& text) {
  HOTFIX(this, text);
  Debuger::LogError(text);
}

void AndroidMyActivity::NativePayCallBack(const std::string& text) {
  HOTFIX(this, text);
  const auto& current = State::Instance()->_curPayInfo;
  PayInfoData info = current.value_or(PayInfoData());
  info.result = text;
  // BluePay needs the remembered payment, since its text names no order. A CafeBazaar record
  // brings its own order and product, so it is read even when no payment is remembered.
  if (Channel() != ChannelType::CafeBazaar && !(Channel() == ChannelType::BluePay && current)) return;
  // For CafeBazaar the choice rests on whether the record is complete; its result text travels
  // along in info.
  if (Channel() == ChannelType::BluePay ? text == "1" : ReadHostRecord(text, info))
    Purchaser::Instance()->SubmitPayResultToServer(info);
  else
    Purchaser::Instance()->OnPurchaseFailed(info);
}

void AndroidMyActivity::LoginResultReturn(const std::string& text) {
  HOTFIX(this, text);
  // Without a semicolon the whole text is the result and the detail is empty. "1;42" signs in with
  // 42, while a result other than 1 or 0 is ignored.
  const size_t mark = text.find(';');
  const std::string result = text.substr(0, mark), detail = mark == text.npos ? "" : text.substr(mark + 1);
  if (result == "1") {
    InstagramMgr::SignResult(detail);
  } else if (result == "0") {
    InstagramMgr::SignResult("");
    if (!detail.empty()) Debuger::LogError("Instagram login error:{0}", detail);
  }
}

}  // namespace KorvGame
