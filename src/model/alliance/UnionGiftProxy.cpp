/*
 * Sends the gift requests and turns the answers into stored data, notifications and reward popups.
 * OnRegister ties each request type to its handler, so a Send method only fills a message and the
 * matching handler does the rest when the answer comes. The two lists and the pushed count go into
 * UnionGiftDataCenter before the listeners are told, while details, records and received items are
 * passed straight on without being stored there. Entering an alliance asks for both lists.
 */
#include "model/alliance/UnionGiftProxy.h"

#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "model/alliance/UnionGiftDataCenter.h"
#include "model/player/BagNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "state/UserDataMgr.h"
#include "ui/AudioManager.h"

namespace KorvGame {

using namespace PB::Proto;

namespace {

// The answers for an alliance gift and for a personal one both end here, so that they look and
// sound the same.
void ShowShareOfGift(const google::protobuf::RepeatedPtrField<ItemsField>& items) {
  AppFacade::Instance()->SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, items);
  AudioManager::Instance()->PlaySound(GameSoundEnum::CITY_DAILY_ACTIVITY_REWARD);
}

}  // namespace

KORV_FILLS(UnionGiftProxy, SendQueryPersonalGiftListReq)
KORV_FILLS(UnionGiftProxy, SendQueryUnionGiftListReq)
KORV_PROXY(UnionGiftProxy)

void UnionGiftProxy::OnRegister() {
  HOTFIX(this);
  BaseProxy::OnRegister();
  AddMapping<UnionGiftListReq, UnionGiftListResp>({this, &UnionGiftProxy::HandleQueryUnionGiftListResp});
  AddMapping<ReceiveUnionGiftReq, ReceiveUnionGiftResp>({this, &UnionGiftProxy::HandleQueryReceiveUnionGiftResp});
  AddMapping<CheckUnionGiftReq, CheckUnionGiftResp>({this, &UnionGiftProxy::HandleQueryCheckUnionGiftResp});
  AddMapping<ReceivedRecordReq, ReceivedRecordResp>({this, &UnionGiftProxy::HandleQueryReceivedRecordResp});
  AddMapping<PersonalGiftListReq, PersonalGiftListResp>({this, &UnionGiftProxy::HandleQueryPersonalGiftListResp});
  AddMapping<ReceivePersonalGiftReq, ReceivePersonalGiftResp>(
      {this, &UnionGiftProxy::HandleQueryReceivePersonalGiftResp});
  // The push answers no request of the player's, so it is listened for and not mapped to one.
  AddPushListen<UnionGiftPush>({this, &UnionGiftProxy::HandleUnionGiftPush});
  UserDataMgr::Instance()->OnUnionIdChanged.Add({this, &UnionGiftProxy::OnUnionChanged});
}

void UnionGiftProxy::OnRemove() {
  HOTFIX(this);
  // Names the same object and method as the Add in OnRegister. Without it the event would still
  // call this proxy after its removal.
  UserDataMgr::Instance()->OnUnionIdChanged.Remove({this, &UnionGiftProxy::OnUnionChanged});
  BaseProxy::OnRemove();
}

// However he came into the alliance, its gifts wait for him.
void UnionGiftProxy::OnUnionChanged(int unionId) {
  HOTFIX(this, unionId);
  // An id of 0 means that he has no alliance now, so there is nothing to ask for.
  if (!unionId) return;
  SendQueryPersonalGiftListReq();
  SendQueryUnionGiftListReq();
}

void UnionGiftProxy::SendQueryUnionGiftListReq() {
  HOTFIX(this);
  SendRequest(UnionGiftListReq());
}

void UnionGiftProxy::HandleQueryUnionGiftListResp(const UnionGiftListResp& resp) {
  HOTFIX(this, resp);
  // The store comes first: the two notices below carry no data, so a listener has to read it from
  // there.
  UnionGiftDataCenter::Instance()->SetUnionGiftNum(resp.union_gift_items());
  SendNotification(NotifyPublic::UPDATE_UNION_GIFT_DATA);
  SendNotification(NotifyPublic::UPDATE_UNION_GIFT_NUM);
}

void UnionGiftProxy::SendQueryPersonalGiftListReq() {
  HOTFIX(this);
  PersonalGiftListReq req;
  req.set_player_id(0);
  SendRequest(req);
}

void UnionGiftProxy::HandleQueryPersonalGiftListResp(const PersonalGiftListResp& resp) {
  HOTFIX(this, resp);
  UnionGiftDataCenter::Instance()->ResetPersonalGift({resp.gift_id().begin(), resp.gift_id().end()});
  // Taken from the same answer as the list, so that count and list agree; a later push can change
  // the count alone.
  UnionGiftDataCenter::Instance()->SetPersonalGiftNum(resp.gift_id_size());
  SendNotification(NotifyPublic::UPDATE_PERSONAL_GIFT_DATA);
  SendNotification(NotifyPublic::UPDATE_UNION_GIFT_NUM);
}

// Brings a number but no ids. The personal list stays as it was until the next list answer, while
// the sum from GetAllGiftNum moves at once.
void UnionGiftProxy::HandleUnionGiftPush(const UnionGiftPush& push) {
  HOTFIX(this, push);
  UnionGiftDataCenter::Instance()->SetPersonalGiftNum(push.gift_num());
  SendNotification(NotifyPublic::UPDATE_UNION_GIFT_NUM);
}

void UnionGiftProxy::SendQueryReceiveUnionGiftReq(int uniqueID) {
  HOTFIX(this, uniqueID);
  ReceiveUnionGiftReq req;
  req.set_unique_id(uniqueID);
  SendRequest(req);
}

void UnionGiftProxy::HandleQueryReceiveUnionGiftResp(const ReceiveUnionGiftResp& resp) {
  HOTFIX(this, resp);
  // The store is left alone here: the gift stays in its map until DeleteUnionGiftDicData or the
  // next list takes it out.
  ShowShareOfGift(resp.item());
}

void UnionGiftProxy::SendQueryReceivePersonalGiftReq(int id) {
  HOTFIX(this, id);
  ReceivePersonalGiftReq req;
  req.set_gift_id(id);
  // Read at the moment of sending, so a later change of the flag does not reach this gift.
  req.set_anonymity_state(UnionGiftDataCenter::Instance()->AnonymityState);
  SendRequest(req);
}

void UnionGiftProxy::HandleQueryReceivePersonalGiftResp(const ReceivePersonalGiftResp& resp) {
  HOTFIX(this, resp);
  ShowShareOfGift(resp.item());
}

void UnionGiftProxy::SendQueryCheckUnionGiftReq(int uniqueID) {
  HOTFIX(this, uniqueID);
  CheckUnionGiftReq req;
  req.set_unique_id(uniqueID);
  SendRequest(req);
}

void UnionGiftProxy::HandleQueryCheckUnionGiftResp(const CheckUnionGiftResp& resp) {
  HOTFIX(this, resp);
  // If he asks for gift 5 and then for gift 8, the answer for 5 is dropped while the request for 8
  // is still open, and the window is not filled with the wrong gift.
  if (Net::IsOpen<CheckUnionGiftReq>()) return;  // he looks at another by now
  // The values go by position and must follow the order of CheckGiftVO's fields. Two neighbouring
  // ints that changed places would still compile.
  const CheckGiftVO gift{resp.player_name(),
                         resp.gift_id(),
                         resp.received_player_num(),
                         resp.anonymity_state(),
                         {resp.item().begin(), resp.item().end()},
                         resp.icon_id()};
  SendNotification(NotifyPublic::UPDATE_UNION_GIFT_DETAIL_WIN, gift);
}

void UnionGiftProxy::SendQueryReceivedRecordReq() {
  HOTFIX(this);
  ReceivedRecordReq req;
  req.set_id(0);
  SendRequest(req);
}

void UnionGiftProxy::HandleQueryReceivedRecordResp(const ReceivedRecordResp& resp) {
  HOTFIX(this, resp);
  // The outer braces make the struct and the inner ones its vector from the two iterators, so the
  // notice carries its own copy of the records.
  SendNotification(NotifyPublic::UPDATE_REWARD_RECORD_DATA, RewardRecordVO{{resp.item().begin(), resp.item().end()}});
}

}  // namespace KorvGame
