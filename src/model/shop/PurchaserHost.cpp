// Paying past the store: through the host's own billing (CafeBazaar), or by carrier, wallet or bank (BluePay).

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "model/shop/AndroidMyActivity.h"
#include "model/shop/OpenOrders.h"
#include "model/shop/Purchaser.h"
#include "state/UserDataMgr.h"
#include "ui/MsgBoxBase.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/StrUtil.h"

namespace KorvGame::Purchasing {
namespace {

constexpr int kByStore = 0;

bool IsBySMS(int payMethod) {
  return payMethod == 1 || payMethod == 2;
}

}  // namespace

bool Purchaser::IsRegional() const {
  HOTFIX(this);
  const std::string country = UserDataMgr::Instance()->PhoneCountryId();
  return country == "TH" || country == "VN" || country == "ID";
}

// In the carrier's language, whatever the game speaks.
SMSPayInfo Purchaser::GetSMSPayPrice(const std::string& countryId, const PaymentPB& row) const {
  // The row is found by comparing prices; the last match wins, and without one the info stays
  // empty, which makes ConfirmSMS stop. Thai prices are kept in hundredths: "2900" gives "29", and
  // a remainder is dropped. Any country but VN and ID gets the Thai texts.
  HOTFIX(this, countryId, row);
  SMSPayInfo info;
  for (auto& prices : TableDataMgr::GetTable<CurrencyBaseTable>()->GetAllData()) {
    if (prices->standardprice() != row.price()) continue;
    int satang = 0;
    StrUtil::ReadInt(prices->thsmsprice(), satang);
    if (countryId == "VN")
      info = {" VND", prices->vnsmsprice(), "Bạn xác nhận thanh toán {0}", "Xác nhận", "Hủy bỏ"};
    else if (countryId == "ID")
      info = {" IDR", prices->idsmsprice(), "Anda mengkonfirmasi pembayaran {0}", "OK", "Cancel"};
    else
      info = {" THB", std::to_string(satang / 100), "คุณยืนยันการชำระเงิน {0}", "ตกลง, ได้", "ยกเลิก"};
  }
  return info;
}

// CreateOrder calls this before it posts, so a player who declines leaves no order at the charge
// server. Methods other than text message go straight to post.
void Purchaser::ConfirmSMS(const Errand& order, Action post) {
  HOTFIX(this, order, post);
  if (!IsBySMS(order.payMethod)) return post();
  const auto row = TableDataMgr::GetTable<PaymentTable>()->GetData(order.payId);
  const SMSPayInfo info = row ? GetSMSPayPrice(UserDataMgr::Instance()->PhoneCountryId(), *row) : SMSPayInfo();
  if (info.Price.empty()) return Finish(order, false);
  // The currency code brings its own space: a price of 15000 and " IDR" fill the Indonesian text
  // as "15000 IDR".
  auto box = UIMgr::Instance()->MsgBox(Format(info.StrText, info.Price + info.CurrencyCode), MB::COMMON_NOCLICKOUT);
  if (box) box.Get()->SetButtonTexts(info.OkStr, info.CancelStr);
  // Shared by the button and the routine below, which both outlive this call. It is set before
  // post runs, so the closing box is not taken for a refusal.
  const auto isConfirmed = std::make_shared<bool>(false);
  box.OnConfirm([=] { *isConfirmed = true, post(); });
  box.OnCancel({this, [=, this] { Finish(order, false); }});
  // The window manager may take the box away without either button.
  StartRoutine([](Purchaser* self, MsgBoxRef box, std::shared_ptr<bool> isConfirmed, Errand order) -> Routine {
    while (box) co_await NextFrame{};
    // After Cancel this is the second Finish for the same errand, so Finish has to bear being
    // called for a purchase that has already ended.
    if (!*isConfirmed) self->Finish(order, false);
  }(this, box, isConfirmed, order));
}

void Purchaser::InitStartPayInfo(const Errand& order) {
  HOTFIX(this, order);
  const auto row = TableDataMgr::GetTable<PaymentTable>()->GetData(order.payId);
  if (!row) return Finish(order, false);
  PayInfoData info;
  info.proId = order.productId;
  info.orderId = order.orderId;
  info.pruductName = UIUtil::XLAT(row->productname());
  if (m_CurChannelId == ChannelType::CafeBazaar) {
    info.price = row->price();
    info.payType = row->paytype();
    // Saved before the host takes over, because SubmitPayResultToServer looks here for the payer
    // when the proof comes, perhaps with another player logged in.
    OpenOrders::Save(order.productId, {order.orderId, order.userId});
    return AndroidMyActivity::StartPayToSdk(info);
  }

  // From here on the channel is BluePay. Outside TH, VN and ID, or with method 0, the same order
  // is paid in the store instead.
  if (!IsRegional() || order.payMethod == kByStore) return StartStorePurchase(order);
  const std::string country = UserDataMgr::Instance()->PhoneCountryId();
  info.payType = order.payMethod;
  // IsRegional has let only three countries through, so the last branch can only mean ID.
  info.price = IsBySMS(order.payMethod) ? GetSMSPayPrice(country, *row).Price
               : country == "TH"        ? row->thprice()
               : country == "VN"        ? row->vnprice()
                                        : row->idprice();
  AndroidMyActivity::StartPayToSdk(info);
  Finish(order, false);  // a bank may take days, and nobody waits for that
}

void Purchaser::OnPurchaseFailed(const PayInfoData& payInfo) {
  HOTFIX(this, payInfo);
  Debuger::Log("Purchase failed type:{0}", payInfo.result);
  Finish({PurchaseOf(payInfo.orderId)}, false);
}

}  // namespace KorvGame::Purchasing
