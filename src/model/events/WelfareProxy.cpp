/*
 * Carries the welfare centre's traffic with the server. The Send methods build requests, and
 * OnRegister binds a handler to each reply and push. Handlers that keep data write it first, to
 * WelfareDataMgr or, for the second payment, to UserDataMgr, and notify afterwards, so that a
 * listener which reads the store finds the new values. Some handlers only store and others only
 * notify, so check both halves before relying on a window to refresh. The sign-in and daily deal
 * draws show items from an earlier push, while the card and gold draws show those in the reply.
 */
#include "model/events/WelfareProxy.h"

#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/player/BagNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

KORV_PROXY(WelfareProxy)
KORV_FILLS(WelfareProxy, SendFreshGrowthFundReq)
KORV_FILLS(WelfareProxy, SendSingleBillActReq)

void WelfareProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  using P = WelfareProxy;
  // Each pair ties a request type to the reply that answers it; a new Send method needs its pair
  // here for its reply to reach a handler.
  AddMapping<SignInDailyDrawReq, SignInDailyDrawResp>({this, &P::HandleSignInDailyDrawResp});
  AddMapping<FreeDailyDealDrawReq, FreeDailyDealDrawResp>({this, &P::HandleFreeDailyDealDrawResp});
  AddMapping<MonthCardDrawReq, MonthCardDrawResp>({this, &P::HandleMonthCardDrawResp});
  AddMapping<FreshGrowthFundReq, FreshGrowthFundResp>({this, &P::HandleFreshGrowthFundResp});
  AddMapping<ClaimFreshReq, ClaimFreshResp>({this, &P::HandleClaimFreshResp});
  AddMapping<SingleBillActReq, SingleBillActResp>({this, &P::HandleSingleBillActResp});
  AddMapping<SingleBillClaimReq, SingleBillClaimResp>({this, &P::HandleSingleBillClaimResp});
  AddMapping<GoldAccumutedTopUpDrawReq, GoldAccumutedTopUpDrawResp>({this, &P::HandleGoldAccumutedTopUpDrawResp});
  AddMapping<ReadGrowthFundReq, ReadGrowthFundResp>({this, &P::HandNoBuyRedTabReadResp});
  // Pushes have no request type. They come when the server sends them, so their handlers must not
  // assume that a window is open or has asked.
  AddPushListen<SignInDailyPush>({this, &P::HandleSignInDailyPush});
  AddPushListen<MonthCardBuyLstPush>({this, &P::HandleMonthCardBuyLstPush});
  AddPushListen<MonthCardBuyPush>({this, &P::HandleMonthCardBuyPush});
  AddPushListen<UnclaimedGiftNumPush>({this, &P::HandleUnclaimedGiftNumPush});
  AddPushListen<SingleBillPush>({this, &P::HandleSingleBillPush});
  AddPushListen<GoldAccumutedTopUpPush>({this, &P::HandleGoldAccumutedTopUpPush});
  AddPushListen<SecondGiftPush>({this, &P::HandleSecondGiftPush});
  AddPushListen<FreeDailyDealPush>({this, &P::HandleFreeDailyDealPush});
  AddPushListen<FestivalSuperGiftPush>({this, &P::HandleFestivalSuperGiftPush});
}

// ---- free once a day: the replies are empty, and what was pushed is shown ----

void WelfareProxy::SendSignInDailyDrawReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::SignInDailyDrawReq());
}

void WelfareProxy::HandleSignInDailyPush(const PB::Proto::SignInDailyPush& push) {
  HOTFIX(this, push);
  WelfareDataMgr::Instance()->UpdateSignInDailyData(push);
  // The notification carries no data, so listeners have to read the record that was stored just
  // above.
  SendNotification(NotifyPublic::SIGN_IN_DAILY_PUSH);
}

void WelfareProxy::HandleSignInDailyDrawResp(const PB::Proto::SignInDailyDrawResp& resp) {
  HOTFIX(this, resp);
  // The stored record is marked as drawn here, and the push's notification is then sent again, so
  // that whatever refreshes on a push also refreshes after a draw.
  WelfareDataMgr::Instance()->SetSignInDailyDrawReceive();
  SendNotification(NotifyPublic::SIGN_IN_DAILY_PUSH);
  // Items is an optional that stays empty until a push has filled it, and dereferencing it then
  // would be undefined behaviour. The copy also keeps the list alive after the temporary pointer
  // is gone.
  if (const auto items = WelfareDataMgr::Instance()->GetSignInDailyVO()->Items)
    SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, *items);
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::SIGN_IN_DAILY_RESP);
}

void WelfareProxy::SendFreeDailyDealDrawReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::FreeDailyDealDrawReq());
}

void WelfareProxy::HandleFreeDailyDealPush(const FreeDailyDealPush& push) {
  HOTFIX(this, push);
  WelfareDataMgr::Instance()->UpdateFreeDailyDealData(push);
  SendNotification(NotifyPublic::FREE_DAILY_DEAL_PUSH);
}

void WelfareProxy::HandleFreeDailyDealDrawResp(const PB::Proto::FreeDailyDealDrawResp& resp) {
  HOTFIX(this, resp);
  WelfareDataMgr::Instance()->SetFreeDailyDrawReceive();
  // Holding the shared pointer keeps the deal alive while its items are passed on, even if the
  // manager's own pointer is replaced meanwhile.
  const auto deal = WelfareDataMgr::Instance()->GetFreeDailyDealData();
  SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, deal->items());
  SendNotification(NotifyPublic::FREE_DAILY_DEAL_DRAW_RESP);
  // This is the same broadcast as after a sign-in draw, so a listener cannot tell from it which of
  // the two was collected. FREE_DAILY_DEAL_DRAW_RESP is the signal that belongs to the deal alone.
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::SIGN_IN_DAILY_RESP);
}

// ---- cards ----

void WelfareProxy::SendMonthCardDrawReq(int id) {
  HOTFIX(this, id);
  PB::Proto::MonthCardDrawReq request;
  request.set_month_card_id(id);
  SendRequest(request);
}

void WelfareProxy::HandleMonthCardDrawResp(const PB::Proto::MonthCardDrawResp& resp) {
  HOTFIX(this, resp);
  // The overload that takes an id marks the card as drawn for today. It runs before the
  // announcement, so that listeners do not still find the card waiting to be drawn.
  WelfareDataMgr::Instance()->UpdateMonthCardData(resp.id());
  SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, resp.items());
  AnnounceMonthCard(resp.id());
}

// Stores the whole list without a notification, unlike the push for a single card below.
void WelfareProxy::HandleMonthCardBuyLstPush(const PB::Proto::MonthCardBuyLstPush& push) {
  HOTFIX(this, push);
  WelfareDataMgr::Instance()->UpdateMonthCardData(push.month_card_lst());
}

void WelfareProxy::HandleMonthCardBuyPush(const PB::Proto::MonthCardBuyPush& push) {
  HOTFIX(this, push);
  // An unset message field reads as a default instance in protobuf, so without this check a card
  // with id 0 would be stored and announced.
  if (!push.has_month_card()) return;
  WelfareDataMgr::Instance()->UpdateMonthCardData(push.month_card());
  AnnounceMonthCard(push.month_card().id());
}

// The common end of a draw and of a purchase, to be called once the card is stored. The first two
// signals carry the id so that a listener can refresh one card; the last carries none.
void WelfareProxy::AnnounceMonthCard(int id) {
  HOTFIX(this, id);
  SendNotification(NotifyPublic::MONTHCARD_DETAIL_UPDATE, id);
  GlobalEventMgr::Instance()->Broadcast(NotifyPublic::MONTHCARD_UPDATE, id);
  SendNotification(NotifyPublic::UPDATE_WELFARE_TIPS);
}

// ---- the growth fund ----

void WelfareProxy::SendFreshGrowthFundReq() {
  HOTFIX(this);
  // Once IsGrowthFund is true nothing is sent, so no reply will come and a caller must not wait
  // for one.
  if (!UserDataMgr::Instance()->IsGrowthFund()) SendRequest(PB::Proto::FreshGrowthFundReq());
}

void WelfareProxy::HandleFreshGrowthFundResp(const PB::Proto::FreshGrowthFundResp& resp) {
  HOTFIX(this, resp);
  auto* welfare = WelfareDataMgr::Instance();
  // Both flags are set ahead of the rows, so they are already current while UpdateGrowthFundData
  // runs. No notification follows from here.
  welfare->SetIsBuyGrowthFund(resp.is_buy());
  welfare->SetGrowthFundRemind(resp.is_buy_remind());
  welfare->UpdateGrowthFundData(resp.items());
}

void WelfareProxy::SendClaimFreshReq(int id) {
  HOTFIX(this, id);
  PB::Proto::ClaimFreshReq request;
  request.set_id(id);
  SendRequest(request);
}

void WelfareProxy::HandleClaimFreshResp(const PB::Proto::ClaimFreshResp& resp) {
  HOTFIX(this, resp);
  // The manager is not touched here. Listeners get the id, which is what
  // WelfareDataMgr::UpdateGrowthFundVO takes to mark a row as collected.
  SendNotification(NotifyPublic::GROWTH_FUND_RECEIVE_RESP, resp.id());
}

void WelfareProxy::SendNoBuyRedTabReadReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::ReadGrowthFundReq());
}

void WelfareProxy::HandNoBuyRedTabReadResp(const PB::Proto::ReadGrowthFundResp& resp) {
  HOTFIX(this, resp);
  // The reminder goes out only when the server has answered, not when the request is sent. The
  // notification is the one used for the count of gifts, although WelfareNum itself stays the
  // same.
  WelfareDataMgr::Instance()->SetGrowthFundRemind(false);
  SendNotification(NotifyPublic::UNCLAIMED_GIFT_NUM_PUSH);
}

// ---- rewards for packs and for gold ----

void WelfareProxy::SendSingleBillActReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::SingleBillActReq());
}

void WelfareProxy::HandleSingleBillActResp(const PB::Proto::SingleBillActResp& resp) {
  HOTFIX(this, resp);
  // The tiers and today's number of purchases are handed over together, so the two come from the
  // same reply.
  WelfareDataMgr::Instance()->SetRechargeActivityData(resp.items(), resp.today_buy_count());
}

void WelfareProxy::SendSingleBillClaimReq(int id) {
  HOTFIX(this, id);
  PB::Proto::SingleBillClaimReq request;
  request.set_id(id);
  SendRequest(request);
  // Only the latest tier is remembered: asking for 3 and then for 5 before any reply leaves 5
  // here.
  WelfareDataMgr::Instance()->m_CurRechargeRewardId = id;
}

void WelfareProxy::HandleSingleBillClaimResp(const PB::Proto::SingleBillClaimResp& resp) {
  HOTFIX(this, resp);
  auto* offers = WelfareDataMgr::Instance();
  // The reply's own fields are not read. The tier comes from Net::Answered, which is given the
  // request's id field and the tier remembered at sending. A result of 0 shows nothing, so a tier
  // needs an id other than 0.
  if (const int id = Net::Answered(&PB::Proto::SingleBillClaimReq::id, offers->m_CurRechargeRewardId))
    offers->ShowItemsRaward(id);
}

void WelfareProxy::HandleSingleBillPush(const PB::Proto::SingleBillPush& push) {
  HOTFIX(this, push);
  // Passes on a single tier, where HandleSingleBillActResp hands over the full list. Only this
  // path notifies the windows.
  WelfareDataMgr::Instance()->UpdateRechargeActivityData(push.bill());
  SendNotification(NotifyPublic::RECHARGE_ACTIVITY_PUSH);
}

void WelfareProxy::SendGoldAccumutedTopUpDrawReq(int id) {
  HOTFIX(this, id);
  PB::Proto::GoldAccumutedTopUpDrawReq request;
  // The id of a gold reward travels as task_id, unlike the other claims, which use id or
  // month_card_id.
  request.set_task_id(id);
  SendRequest(request);
}

void WelfareProxy::HandleGoldAccumutedTopUpDrawResp(const PB::Proto::GoldAccumutedTopUpDrawResp& resp) {
  HOTFIX(this, resp);
  // Shows the items from the reply and leaves the stored progress alone; in this class that is
  // replaced only by HandleGoldAccumutedTopUpPush.
  SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, resp.items());
}

void WelfareProxy::HandleGoldAccumutedTopUpPush(const GoldAccumutedTopUpPush& push) {
  HOTFIX(this, push);
  WelfareDataMgr::Instance()->SaveRechargeGoldActivityData(push);
}

// ---- other news ----

void WelfareProxy::HandleUnclaimedGiftNumPush(const PB::Proto::UnclaimedGiftNumPush& push) {
  HOTFIX(this, push);
  // The pushed number replaces the old one and is not added to it.
  WelfareDataMgr::Instance()->SetWelfareNum(push.num());
  SendNotification(NotifyPublic::UNCLAIMED_GIFT_NUM_PUSH);
}

void WelfareProxy::HandleSecondGiftPush(const PB::Proto::SecondGiftPush& push) {
  HOTFIX(this, push);
  // The whole push goes to UserDataMgr, not to the welfare store, so a listener has to look there.
  UserDataMgr::Instance()->SetIsSecondPay(push);
  SendNotification(NotifyPublic::SECOND_PAY_PUSH);
}

void WelfareProxy::HandleFestivalSuperGiftPush(const FestivalSuperGiftPush& push) {
  HOTFIX(this, push);
  // Any such push switches the offer on, and this class never switches it off. Flag and data are
  // both in place before the two notifications, one for the gift's window and one for the activity
  // centre's tips.
  WelfareDataMgr::Instance()->SetIsShowFestivalSuperGift(true);
  WelfareDataMgr::Instance()->UpdateFestivalSuperGift(push);
  SendNotification(ActivityNotifyPublic::UpdateFestivalSuperGiftWnd);
  SendNotification(ActivityNotifyPublic::UpdateActivityCenterTips);
}

}  // namespace KorvGame
