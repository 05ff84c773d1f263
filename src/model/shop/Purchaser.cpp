/*
 * Takes a purchase from the request to the payment's submission, and also submits payments that
 * turn up outside a running purchase. Purchase lets one run at a time and numbers it; an Errand
 * carries that number, so a late answer can't end a newer purchase. In the platform's store,
 * StartStorePurchase saves the order and pays, ProcessPurchase receives the payment, and Submit
 * sends it on or keeps it for another player. InitIAP has to run first, and m_Controller is set
 * only once the store has answered it.
 */
#include "model/shop/Purchaser.h"

#include <nlohmann/json.hpp>

#include "assets/BaseLoader.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/AppMode.h"
#include "core/NotifyPublic.h"
#include "engine/Clock.h"
#include "login/GameServerMgr.h"
#include "login/LoginServerMgr.h"
#include "login/LoginService.pb.h"
#include "login/sdk/SDKMgr.h"
#include "model/shop/OpenOrders.h"
#include "scenes/SceneMgr.h"
#include "start/FromAbove.h"
#include "state/UserDataMgr.h"
#include "ui/FromAbove.h"
#include "util/DataUtil.h"
#include "util/EnumName.h"
#include "util/Settings.h"

namespace KorvGame::Purchasing {

KORV_FILLS(Purchaser, InitIAP)
KORV_FILLS(Purchaser, NotifyFailure)
KORV_FILLS(Purchaser, GetGoogleLocalPrice)

namespace {

// What each of the platform's stores wants to be told. In their test modes every purchase succeeds.
Outside::Values StoreOptions(bool fetchReceiptPayload) {
  const std::string test = GameMode == AppMode::Release ? "no" : "yes";
  return {{"Microsoft.MockBilling", test},
          {"CloudMoolah.AppKey", Settings::Text("Store.MoolahAppKey")},
          {"CloudMoolah.HashKey", Settings::Text("Store.MoolahHashKey")},
          {"CloudMoolah.TestMode", test},
          {"Channel.FetchReceiptPayloadOnPurchase", fetchReceiptPayload ? "yes" : "no"},
          {"Amazon.WriteSandbox", test},
          {"Samsung.TestMode", test},
          {"Tizen.GroupId", Settings::Text("Store.TizenGroupId")}};
}

// The object that a text holds; an empty one for anything else.
nlohmann::json ObjectIn(const nlohmann::json& text) {
  // Parsing is told not to throw, so broken text ends as an empty object. Callers can therefore
  // index the result by key without checking it, and a missing key reads as null.
  const auto inner = text.is_string() ? nlohmann::json::parse(text.get<std::string>(), nullptr, false) : text;
  return inner.is_object() ? inner : nlohmann::json::object();
}

struct ChannelStorePurchaseInfo {
  std::string productCode, gameOrderId, orderQueryToken;
};
struct ChannelStorePurchaseError {
  std::string error;
  std::optional<ChannelStorePurchaseInfo> purchaseInfo;
};

ChannelStorePurchaseError ReadChannelError(const std::string& json) {
  auto text = [](const nlohmann::json& value) { return value.is_string() ? value.get<std::string>() : ""; };
  // purchaseInfo may be an object or a text that holds one; ObjectIn takes both.
  auto whole = ObjectIn(json), info = ObjectIn(whole["purchaseInfo"]);
  if (info.empty()) return {text(whole["error"]), {}};
  return {text(whole["error"]),
          {{text(info["productCode"]), text(info["gameOrderId"]), text(info["orderQueryToken"])}}};
}

}  // namespace

// ---- at the start ----

void Purchaser::InitIAP() {
  HOTFIX(this);
  _initTime = Engine::Clock::RealTime();
  m_CurChannelId = SDKMgr::Channel();
  if (m_CurChannelId != ChannelType::BluePay) UserDataMgr::Instance()->SetSelectPayChannel(0);
  // These channels leave before the store is set up, so m_Controller stays null for them. Purchase
  // lets CafeBazaar through without it.
  if (m_CurChannelId == ChannelType::CafeBazaar || m_CurChannelId == ChannelType::Defult) return;
  // After this, BluePay means that the player chooses how to pay, which Purchase relies on.
  // Elsewhere it sells through the platform's store.
  if (m_CurChannelId == ChannelType::BluePay && !IsRegional()) m_CurChannelId = ChannelType::AltGoogle;
  if (m_CurChannelId == ChannelType::Ostrel) m_CurChannelId = ChannelType::Google;

  std::vector<Outside::Store::Product> catalogue;
  for (auto& row : TableDataMgr::GetTable<PaymentTable>()->GetAllData()) {
    if (row->paytype() == kConsumable || row->paytype() == kSubscription)
      catalogue.push_back({StoreIdOf(*row), row->paytype() == kSubscription, row->price()});
    else
      Debuger::LogError("paytype error-->{0}", row->id());
  }
  auto& store = Outside::PlatformStore();
  m_IsChannelStoreSelected = BaseLoader::Platform == RuntimePlatform::Android && store.IsChannelStore();
  if (m_IsChannelStoreSelected) return;  // the game has no account there, so it sells nothing
  // The handlers are set before Initialize, so that an answer or an old payment that comes at once
  // isn't lost.
  store.onInitialized.Set({this, &Purchaser::OnInitialized});
  store.onInitializeFailed.Set({this, &Purchaser::OnInitializeFailed});
  store.onPurchase.Set({this, &Purchaser::ProcessPurchase});
  store.onPurchaseFailed.Set({this, &Purchaser::OnStorePurchaseFailed});
  store.onRestored.Set([] { Debuger::Log("Transactions restored."); });
  store.Initialize(std::move(catalogue), StoreOptions(m_FetchReceiptPayloadOnPurchase));
}

void Purchaser::OnInitialized() {
  HOTFIX(this);
  // A controller that isn't null tells the other methods that the store is ready.
  m_Controller = &Outside::PlatformStore();
  Debuger::Log("IAP Initialized, time--->{0}", float(Engine::Clock::RealTime() - _initTime));
  m_Controller->onDeferred.Set({this, &Purchaser::OnDeferred});
}

void Purchaser::OnInitializeFailed(Outside::Store::InitFailure reason) {
  HOTFIX(this, reason);
  using enum Outside::Store::InitFailure;
  Debuger::Log("Billing failed to initialize!");
  if (reason == AppNotKnown)
    return Debuger::LogError("Is your App correctly uploaded on the relevant publisher console?");
  Debuger::Log(reason == PurchasingUnavailable ? "Billing disabled!" : "No products available for purchase!");
}

const std::string& Purchaser::StoreIdOf(const PaymentPB& row) {
  HOTFIX(row);
  return BaseLoader::Platform == RuntimePlatform::IPhone ? row.iosproductid() : row.gpsku();
}

PaymentTable::Row Purchaser::RowOf(const std::string& productId) {
  HOTFIX(productId);
  for (auto& row : TableDataMgr::GetTable<PaymentTable>()->GetAllData())
    if (StoreIdOf(*row) == productId) return row;
  // An id that is no row's store id on this platform is tried as a sku.
  return TableDataMgr::GetTable<PaymentTable>()->GetBySku(productId);
}

// ---- the purchase under way ----

void Purchaser::Purchase(int payID, Delegate<void(bool)> onResult) {
  HOTFIX(this, payID, onResult);
  const auto row = TableDataMgr::GetTable<PaymentTable>()->GetData(payID);
  if (!row) return onResult(false);
  // The refusals come before any state changes, so a second request gets its false at once and the
  // running purchase goes on untouched.
  if (m_PurchaseInProgress) {
    Debuger::Log("Please wait, purchase in progress");
    return onResult(false);
  }
  const bool byHost = m_CurChannelId == ChannelType::CafeBazaar, byChoice = m_CurChannelId == ChannelType::BluePay;
  if (!byHost && !byChoice && !(m_Controller && m_Controller->WithId(StoreIdOf(*row)))) {
    Debuger::LogError(m_Controller ? "No product has id " + StoreIdOf(*row) : "Purchasing is not initialized");
    return onResult(false);
  }
  if (byHost && GameMode == AppMode::Release && LoginServerMgr::GameLogin() == LoginModel::Token)
    if (const auto server = GameServerMgr::GameServerData())
      server->set_chargeurl(Settings::Text("ChargeHost.CafeBazaar"));

  // The new number makes the errands of earlier purchases stale.
  ++_purchaseNumber;
  m_PurchaseInProgress = true;
  _currentPurchaseResult = std::move(onResult);
  m_CurProductIndex = payID;
  m_CurProductId = StoreIdOf(*row);
  // Emptied so that a late payment or failure for the previous order isn't taken for this
  // purchase.
  m_CurOrderId.clear();
  // The purchase already counts as under way while the player chooses. If the choice is dropped,
  // it has to end through Finish, for instance by NotifyFailure, or the next Purchase is refused.
  if (byChoice)
    AppFacade::Instance()->SendNotification(NotifyPublic::OPEN_SELECT_CHANNEL);
  else
    CreateOrder();
}

int Purchaser::GetProductIndex() const {
  HOTFIX(this);
  return m_CurProductIndex;
}

bool Purchaser::IsUnderWay(const Errand& e) const {
  HOTFIX(this, e);
  // An errand of purchase 3 that is answered while purchase 4 runs gives false here, and Finish
  // then leaves 4 alone.
  return m_PurchaseInProgress && e.purchase == _purchaseNumber;
}

int Purchaser::PurchaseOf(const std::string& orderId) const {
  HOTFIX(this, orderId);
  // 0 stands for no running purchase. An empty id must not match, since m_CurOrderId is empty
  // itself until the order exists.
  return m_PurchaseInProgress && !orderId.empty() && orderId == m_CurOrderId ? _purchaseNumber : 0;
}

void Purchaser::Finish(const Errand& e, bool paid) {
  HOTFIX(this, e, paid);
  if (!IsUnderWay(e)) return;
  m_PurchaseInProgress = false;
  m_CurProductId.clear();
  // The callback runs last and is taken out of the field first. It may start another purchase
  // within the call, which would be refused if this one still counted as running, and whose own
  // callback must not be overwritten.
  std::exchange(_currentPurchaseResult, {})(paid);
}

void Purchaser::NotifyFailure() {
  HOTFIX(this);
  // Ends whatever purchase is running, and does nothing when there is none.
  Finish({_purchaseNumber}, false);
}

// ---- paying in the store ----

void Purchaser::StartStorePurchase(const Errand& order) {
  HOTFIX(this, order);
  if (!m_Controller) {
    Debuger::LogError("Purchasing is not initialized");
    return Finish(order, false);
  }
  // Saved before the store is asked, as the payment may come after a restart and without naming
  // its order.
  OpenOrders::Save(order.productId, {order.orderId, order.userId});
  m_Controller->InitiatePurchase(order.productId, order.orderId);
}

void Purchaser::ProcessPurchase(const StorePurchase& purchase) {
  HOTFIX(this, purchase);
  Debuger::Log("Purchase OK: {0}", purchase.productId);
  Debuger::Log("storeSpecificId: {0}", purchase.productId);
  // From now on the payment keeps its order, whatever else is ordered before it is submitted.
  const auto order = OpenOrders::Find(purchase.productId, purchase.transactionId,
                                      DataUtil::Base64Decode(GetOrderId(purchase.receipt)));
  // Only the payment of the running purchase goes out at once. Another one is queued and sent
  // right away in the game scene; elsewhere it waits for StartReissueOrder.
  if (PurchaseOf(order.id)) return Submit(purchase);
  KeepForLater({.paid = purchase});
  if (SceneMgr::Instance()->IsGameScene()) StartReissueOrder();
}

void Purchaser::StartReissueOrder() {
  HOTFIX(this);
  // The list is emptied before the loop, because Submit can put a payment back through
  // KeepForLater, which would otherwise change the list being walked.
  for (auto& purchase : std::exchange(_pendingOrderList, {})) Submit(purchase);
}

void Purchaser::Submit(const StorePurchase& purchase) {
  HOTFIX(this, purchase);
  // Gives the same order as in ProcessPurchase, since Find marked it with this transaction there.
  const auto order = OpenOrders::Find(purchase.productId, purchase.transactionId,
                                      DataUtil::Base64Decode(GetOrderId(purchase.receipt)));
  // For a payment outside the running purchase the number is 0, so its outcome can't end the one
  // that runs now.
  const Errand e{.purchase = PurchaseOf(order.id),
                 .userId = UserDataMgr::Instance()->UserID(),
                 .productId = purchase.productId,
                 .orderId = order.id,
                 .paid = purchase};
  // An order of player 7 is kept while player 9 is logged in. An order with user 0 goes to whoever
  // is logged in.
  if (order.userId && order.userId != e.userId) return KeepForLater(e);  // for the player who paid
  if (order.id.empty()) Debuger::LogError("order_id is null!!");
  if (purchase.isSubscription)
    SubmitSubscribeInfo(e);
  else
    SubmitPayResultToServer(e);
}

void Purchaser::KeepForLater(const Errand& e) {
  HOTFIX(this, e);
  // Compared by transaction, so a payment that the store reports again is queued once.
  if (e.paid && !std::ranges::count(_pendingOrderList, e.paid->transactionId, &StorePurchase::transactionId))
    _pendingOrderList.push_back(*e.paid);
}

void Purchaser::OnStorePurchaseFailed(const std::string& productId, Outside::Store::Failure reason) {
  HOTFIX(this, productId, reason);
  Debuger::Log("Purchase failed: {0} {1}", productId, EnumName(reason));
  if (m_IsChannelStoreSelected) {
    if (const auto info = ReadChannelError(Outside::PlatformStore().LastChannelError()).purchaseInfo)
      Debuger::Log("Product code = {0}, game order id = {1}", info->productCode, info->gameOrderId);
    if (reason == Outside::Store::Failure::DuplicateTransaction)
      Debuger::Log("Duplicate transaction detected, unlock this item");
  }
  // The store names only the product. PurchaseOf adds a second check: while the new order has no
  // id yet, a late failure of the same product gives 0 and ends nothing.
  if (productId == m_CurProductId) Finish({PurchaseOf(m_CurOrderId)}, false);
}

void Purchaser::OnDeferred(const std::string& productId) {
  HOTFIX(this, productId);
  Debuger::Log("Purchase deferred: {0}", productId);
  // The caller hears false now, but the saved order stays, so ProcessPurchase can still match the
  // payment when it comes.
  if (productId == m_CurProductId) Finish({PurchaseOf(m_CurOrderId)}, false);  // it may take days
}

std::string Purchaser::GetOrderId(const std::string& receipt) {
  HOTFIX(receipt);
  auto level = ObjectIn(receipt);
  if (level["Store"] != "GooglePlay") return "";
  // Each level may be a text that holds the next object, so the walk goes down through Payload,
  // json and developerPayload. The innermost developerPayload is returned still in Base64: QQ==
  // comes back as it is, and the callers decode it to A. For another store or a broken level the
  // result is empty, and OpenOrders::Find goes by the transaction.
  for (const char* key : {"Payload", "json", "developerPayload"}) {
    level = ObjectIn(level[key]);
    if (!level.empty()) continue;
    Debuger::Log("GetOrderId Error: the receipt has no {0}", key);
    return "";
  }
  const bool isNamed = level.contains("is_free_trial") && level.contains("has_introductory_price_trial") &&
                       level["developerPayload"].is_string();
  return isNamed ? level["developerPayload"].get<std::string>() : "";
}

// ---- prices ----

std::string Purchaser::GetGoogleLocalPrice(int productIndex, int num) const {
  HOTFIX(this, productIndex, num);
  const auto row = TableDataMgr::GetTable<PaymentTable>()->GetData(productIndex);
  const auto* product = row && m_Controller ? m_Controller->WithId(StoreIdOf(*row)) : nullptr;
  if (!product) {
    Debuger::Log("m_Controller is null or error product id");
    return "";
  }
  Debuger::Log("localizedPriceString:{0},localizedPrice:{1},isoCurrencyCode:{2}, num:{3}, PayData.GpSku:{4}",
               product->localizedPriceString, product->localizedMicros / 1e6, product->isoCurrencyCode, num,
               product->id);
  // num is a percentage, so at 100 the store's own text is used unchanged.
  return num == 100 ? product->localizedPriceString : ScalePrice(*product, num);
}

// Only the number in the store's text is replaced, so that its sign and order stay.
std::string Purchaser::ScalePrice(const Outside::Store::Product& product, int num) {
  HOTFIX(product, num);
  // Prices are in millionths. Multiplying before dividing keeps the fraction: 4990000 at 200
  // percent gives 9980000.
  const int64_t price = product.localizedMicros, scaled = price * num / 100;
  auto cents = [](int64_t micros) { return Format("{0:F2}", (micros + 5000) / 10000 / 100.0); };
  auto tenths = [](int64_t micros) { return Format("{0:F1}", (micros + 50000) / 100000 / 10.0); };
  // The store's text may show the price rounded to cents, cut to cents or cut to tenths, and each
  // way is tried in turn. "$4.99" at 200 percent becomes "$9.98". Tenths must come last: 4.9 is
  // also found in "$4.99", and replacing it with 10.0 would give "$10.09".
  const std::pair<std::string, std::string> ways[] = {{cents(price), cents(scaled)},
                                                      {cents(price - price % 10000), cents(scaled)},
                                                      {tenths(price - price % 100000), tenths(scaled)}};
  std::string text = product.localizedPriceString;
  for (auto& [written, instead] : ways)
    if (const size_t at = text.find(written); at != text.npos) return text.replace(at, written.size(), instead);
  // Reached when the number is written in another form. "4,99 €" has a comma, so at 200 percent it
  // becomes "EUR 9.98".
  return product.isoCurrencyCode + " " + cents(scaled);
}

std::string Purchaser::GetGoogleLocalPrice(int rmbprice) const {
  HOTFIX(this, rmbprice);
  for (auto& row : TableDataMgr::GetTable<PaymentTable>()->GetAllData()) {
    // The column is compared as text, so 30 matches "30" but not "30.0". The first match decides,
    // even if the store doesn't know its product.
    if (row->cny() != std::to_string(rmbprice)) continue;
    if (!m_Controller) Debuger::Log("m_Controller is null");
    const auto* product = m_Controller ? m_Controller->WithId(StoreIdOf(*row)) : nullptr;
    // Without a store price the table's own price is shown in dollars.
    return product ? product->localizedPriceString : Format("$ {0}", row->price());
  }
  Debuger::Log("PaymentTable Cny is error");
  return "";
}

}  // namespace KorvGame::Purchasing
