/*
 * Handles buying and the gift lists of the shop. A purchase leaves through the Purchaser or, in
 * internal mode, as a direct request to the game server; its outcome comes back separately as a
 * GiftPush. The three list requests have replies that fill ActivityDataCenter and then tell the
 * shop windows to redraw. The notices for the lists carry no gifts, so the data must be updated
 * before they are sent.
 */
#include "model/shop/ActivityChargeProxy.h"

#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/player/BagNotifyPublic.h"
#include "model/shop/ActivityDataCenter.h"
#include "model/shop/Purchaser.h"
#include "model/shop/ShopNotifyPublic.h"
#include "start/GameMain.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

KORV_PROXY(ActivityChargeProxy)
KORV_FILLS(ActivityChargeProxy, SendAffordGiftReq)
KORV_FILLS(ActivityChargeProxy, SendDailyDiscountReq)
KORV_FILLS(ActivityChargeProxy, SendRechargeDiscountReq)

void ActivityChargeProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  using P = ActivityChargeProxy;
  // Three requests have replies here, while the two pushes arrive unasked. The internal purchase
  // request has no handler in this class.
  AddMapping<RechargeDiscountReq, RechargeDiscountResp>({this, &P::HandleRechargeDiscountResp});
  AddMapping<DailyDiscountReq, DailyDiscountResp>({this, &P::HandleDailyDiscountResp});
  AddMapping<AffordGiftReq, AffordGiftResp>({this, &P::HandleAffordGiftResp});
  AddPushListen<GiftPush>({this, &P::HandleGiftPush});
  AddPushListen<MysteriousGiftPush>({this, &P::HandleMysteriousGiftPush});
}

// ---- buying ----

void ActivityChargeProxy::SendPurchaseReq(PurchaseType type, int id, float price, Result asyncResult) {
  HOTFIX(this, type, id, price, asyncResult);
  // Internal mode replaces the payment for everything but coins, which go through the Purchaser in
  // both modes. The callback travels with the charge; the internal request doesn't use it.
  if (!GameMain::UseInternal() || type == PurchaseType::ChargeCoin) return SendChargeReq(id, std::move(asyncResult));
  PB::Proto::GMBuyGiftReq request;
  request.set_type(int(type));
  request.set_purchase_id(id);
  // Sent without waiting, since this class expects no reply to it.
  SendRequest(request, ConnectType::Game, /*isWaiting=*/false);
}

void ActivityChargeProxy::SendChargeReq(int payID, Result asyncResult) {
  HOTFIX(this, payID, asyncResult);
  // The callback is moved on, so asyncResult must not be used after this line.
  Purchaser::Instance()->Purchase(payID, std::move(asyncResult));
}

void ActivityChargeProxy::HandleGiftPush(const GiftPush& push) {
  HOTFIX(this, push);
  // The rewards are shown first and for any type, even one that the switch below leaves alone.
  if (push.has_rewards()) SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, push.rewards().items());
  switch (PurchaseType(push.type())) {
    case PurchaseType::FirstRecharge:
      // The flag is set before the notice, so listeners already find the first payment made.
      UserDataMgr::Instance()->SetIsFirstPay(true);
      return SendNotification(NotifyPublic::FIRST_RECHARGE_PAY_PUSH);
    case PurchaseType::ChargeCoin:
      // The push changes a single gift; the whole list comes with HandleRechargeDiscountResp.
      ActivityDataCenter::Instance()->UpdateOneGoldGift(push);
      return SendNotification(ShopNotifyPublic::RefreshChargeCoin);
    case PurchaseType::DailyGift:
      ActivityDataCenter::Instance()->UpdateOneDailyGift(push);
      return SendNotification(ShopNotifyPublic::RefreshDailyGift);
    case PurchaseType::SuperGift:
      ActivityDataCenter::Instance()->UpdateOneSuperGift(push);
      // The second number is 1 after a purchase and 0 after a full list. The first is 0 here,
      // where HandleAffordGiftResp passes the remembered type.
      SendNotification(ShopNotifyPublic::RefreshSuperGift, 0, 1);
      // Counted up on the client, by one for each push of this type.
      return WelfareDataMgr::Instance()->SetSuperGiftBuyNum(WelfareDataMgr::Instance()->SuperGiftBuyNum() + 1);
    case PurchaseType::GrowthFund:
      return SendNotification(NotifyPublic::GROWTH_FUND_BUY_PUSH);
    case PurchaseType::CityBuildGift:
      UserDataMgr::Instance()->RemoveSecondPay();
      return SendNotification(NotifyPublic::CITY_BUILD_GIFT_PAY_PUSH);
    default:
      return;  // the others have pushes of their own
  }
}

// ---- the gift shop's lists ----

void ActivityChargeProxy::SendAffordGiftReq(int typeIndex) {
  HOTFIX(this, typeIndex);
  // The request has no field set for the type, so it is remembered here until HandleAffordGiftResp
  // passes it on. There is one place for it: calls with 2 and then 3 before the first reply make
  // both replies report 3.
  destShowType = typeIndex;
  SendRequest(PB::Proto::AffordGiftReq());
}

void ActivityChargeProxy::SendDailyDiscountReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::DailyDiscountReq());
}

void ActivityChargeProxy::SendRechargeDiscountReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::RechargeDiscountReq());
}

void ActivityChargeProxy::HandleAffordGiftResp(const PB::Proto::AffordGiftResp& resp) {
  HOTFIX(this, resp);
  // The message's repeated field is copied into a list of its own, so the stored gifts don't
  // depend on the reply's lifetime.
  ActivityDataCenter::Instance()->UpdateSuperGifts({resp.gifts().begin(), resp.gifts().end()});
  SendNotification(ShopNotifyPublic::RefreshSuperGift, destShowType, 0);
}

void ActivityChargeProxy::HandleDailyDiscountResp(const PB::Proto::DailyDiscountResp& resp) {
  HOTFIX(this, resp);
  ActivityDataCenter::Instance()->UpdateAllDailyGifts({resp.gifts().begin(), resp.gifts().end()});
  // A reply without progress leaves the mysterious gift's time as it was.
  if (resp.has_progress()) ActivityDataCenter::Instance()->UpdateMysteriousGifTime(resp.progress());
  SendNotification(ShopNotifyPublic::RefreshDailyGift);
}

void ActivityChargeProxy::HandleRechargeDiscountResp(const PB::Proto::RechargeDiscountResp& resp) {
  HOTFIX(this, resp);
  ActivityDataCenter::Instance()->UpdateAllGoldGifts({resp.gifts().begin(), resp.gifts().end()});
  SendNotification(ShopNotifyPublic::RefreshChargeCoin);
}

void ActivityChargeProxy::HandleMysteriousGiftPush(const PB::Proto::MysteriousGiftPush& push) {
  HOTFIX(this, push);
  // Adds one gift beside those of the daily list, and its time comes with the same push. Both are
  // in place before the windows hear of it.
  ActivityDataCenter::Instance()->AddMysteriousGif(push.gift());
  ActivityDataCenter::Instance()->UpdateMysteriousGifTime(push.progress());
  SendNotification(ShopNotifyPublic::RefreshDailyGift);
  // The activity centre has its own tips, which the shop's notice doesn't reach.
  SendNotification(ActivityNotifyPublic::UpdateActivityCenterTips);
}

}  // namespace KorvGame
