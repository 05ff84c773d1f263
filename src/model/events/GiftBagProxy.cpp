/*
 * Asks the server for the free gifts, stores what its answers and pushes say in the shared
 * GiftBagDataMgr, and tells the windows by notification. OnRegister ties the requests and pushes
 * to their handlers, so it has to run before the first message. The draw requests carry no data;
 * the gift or the count of draws comes back with the answer. The new player's bag ends in one
 * place, reached from a push as well as from the last draw. A second, smaller service sends gift
 * codes and shows a toast when one was accepted.
 */
#include "model/events/GiftBagProxy.h"

#include <unicode/locid.h>
#include <unicode/unistr.h>

#include "login/FromAbove.h"
#include "model/events/GiftBagDataMgr.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {

KORV_PROXY(GiftBagProxy)
KORV_FILLS(GiftBagProxy, SendOnLineGiftReq)

void GiftBagProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<OnLineGiftReq, OnLineGiftResp>({this, &GiftBagProxy::HandOnLineGiftResp});
  AddMapping<OnLineGiftDrawReq, OnLineGiftDrawResp>({this, &GiftBagProxy::HandOnLineGiftDrawResp});
  AddMapping<SignInGiftDrawReq, SignInGiftDrawResp>({this, &GiftBagProxy::HandSignInGiftDrawResp});
  AddMapping<NewGiftBagDrawReq, NewGiftBagDrawResp>({this, &GiftBagProxy::HandNewGiftBagDrawResp});
  AddPushListen<SignInGiftPush>({this, &GiftBagProxy::HandSignInGiftPush});
  AddPushListen<NewGiftBagPush>({this, &GiftBagProxy::HandNewGiftBagPush});
  AddPushListen<DailyUpdatePush>({this, &GiftBagProxy::ZeroUpdatePush});
}

void GiftBagProxy::SendOnLineGiftReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::OnLineGiftReq());
}

void GiftBagProxy::SendOnlineGiftDrawReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::OnLineGiftDrawReq());
}

void GiftBagProxy::SendSignInGiftDrawReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::SignInGiftDrawReq());
}

void GiftBagProxy::SendNewGiftBagDrawReq() {
  HOTFIX(this);
  Debuger::Log("==>SendNewGiftBagDrawReq");
  SendRequest(PB::Proto::NewGiftBagDrawReq());
}

void GiftBagProxy::HandOnLineGiftResp(const PB::Proto::OnLineGiftResp& resp) {
  HOTFIX(this, resp);
  GiftBagDataMgr::Instance()->UpdateOnLineTimeInfo(resp.open_time(), resp.gift_id());
}

// The popup comes first, while the store still knows which gift it was.
void GiftBagProxy::HandOnLineGiftDrawResp(const PB::Proto::OnLineGiftDrawResp& resp) {
  HOTFIX(this, resp);
  SendNotification(GiftBagNotifyPublic::SHOW_GIFT_DRAW_MSG);
  // The time of the draw, by the server's clock, goes where the plain answer passes open_time, so
  // the stored time becomes now.
  GiftBagDataMgr::Instance()->UpdateOnLineTimeInfo(TimeDataMgr::Instance()->ServerTime(), resp.gift_id());
  SendNotification(GiftBagNotifyPublic::ON_LINE_GIFT_DRAW_RESP);
}

void GiftBagProxy::HandSignInGiftPush(const PB::Proto::SignInGiftPush& push) {
  HOTFIX(this, push);
  GiftBagDataMgr::Instance()->UpdateSginGiftInfo(push.drawnum(), push.isdraw());
}

void GiftBagProxy::HandSignInGiftDrawResp(const PB::Proto::SignInGiftDrawResp& resp) {
  HOTFIX(this, resp);
  // A draw's answer implies that the gift is taken, so 1 stands where the push passes isdraw.
  GiftBagDataMgr::Instance()->UpdateSginGiftInfo(resp.drawnum(), 1);
  SendNotification(GiftBagNotifyPublic::SIGN_IN_GIFT_DRAW_RESP);
  GiftBagDataMgr::Instance()->RemoveDrawGift(GiftBagType::SignInGift);
}

void GiftBagProxy::HandNewGiftBagPush(const PB::Proto::NewGiftBagPush& push) {
  HOTFIX(this, push);
  auto* gifts = GiftBagDataMgr::Instance();
  // Any value but 1 ends the bag, and the push's other fields are then not stored.
  if (push.isshow() != 1) return EndNewGiftBag();
  gifts->UpdateNewGiftBagInfo(push.drawnum(), push.isdraw(), push.isshow());
  if (push.isdraw() != 1) gifts->AddDrawGift(GiftBagType::NewPlayerGift);
}

void GiftBagProxy::HandNewGiftBagDrawResp(const PB::Proto::NewGiftBagDrawResp& resp) {
  HOTFIX(this, resp);
  GiftBagDataMgr::Instance()->UpdateNewGiftBagInfo(resp.drawnum(), 1, 1);
  SendNotification(GiftBagNotifyPublic::NEW_GIFT_BAG_DRAW_RESP);
  GiftBagDataMgr::Instance()->RemoveDrawGift(GiftBagType::NewPlayerGift);
  // At LadderDays draws the bag is over; one draw fewer keeps it. The notification of the draw
  // goes out before the bag is removed.
  if (resp.drawnum() >= GiftBagDataMgr::LadderDays) EndNewGiftBag();
}

void GiftBagProxy::EndNewGiftBag() {
  HOTFIX(this);
  auto* gifts = GiftBagDataMgr::Instance();
  // A second end does nothing, so repeated pushes without isshow send no further notification.
  if (!gifts->giftInfo.Contains(GiftBagType::NewPlayerGift)) return;
  gifts->RemoveDrawGift(GiftBagType::NewPlayerGift);
  gifts->RemoveGiftInfo(GiftBagType::NewPlayerGift);
  SendNotification(GiftBagNotifyPublic::UPDATE_MAIN_GIFT_WED);
}

void GiftBagProxy::ZeroUpdatePush(const PB::Proto::DailyUpdatePush& push) {
  HOTFIX(this, push);
  // Updated first, so that whoever hears the notification reads the new day's data.
  GiftBagDataMgr::Instance()->UpdateData();
  SendNotification(GiftBagNotifyPublic::ZERO_UPDATE_GIFT);
}

// ---- gift codes ----

KORV_PROXY(CDKeyProxy)

void CDKeyProxy::OnRegister() {
  HOTFIX(this);
  AddMapping<PB::Proto::CDKeyReq, PB::Proto::CDKeyResp>({this, &CDKeyProxy::HandleExchangeResp});
}

// Not by the player's language: in Turkish an "i" would become another letter than the code has.
void CDKeyProxy::SendExchangeReq(const std::string& code) {
  HOTFIX(this, code);
  PB::Proto::CDKeyReq request;
  // toUTF8String appends, which is right only because the request's field is new and empty. "ab1i"
  // is sent as "AB1I".
  icu::UnicodeString::fromUTF8(code).toUpper(icu::Locale::getRoot()).toUTF8String(*request.mutable_cd_key());
  SendRequest(request);
}

void CDKeyProxy::HandleExchangeResp(const PB::Proto::CDKeyResp& resp) {
  HOTFIX(this, resp);
  ToastOfKey("Exchange_success");
}

}  // namespace KorvGame
