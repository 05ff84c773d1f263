/*
 * Sends the player's item and boost requests to the server and passes what comes back to the
 * stores that keep it; the proxy stores nothing itself. OnRegister binds each message type to its
 * handler, so it has to run before a request is answered or a push arrives. Answers to using or
 * composing an item change no counts here: counts move through the item pushes, and boosts through
 * the buff pushes.
 */
#include "model/player/BagProxy.h"

#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "model/player/BagDataCenter.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/BuffBase.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/player/InventoryDataMgr.h"
#include "protocol/Bag.pb.h"
#include "protocol/Items.pb.h"
#include "protocol/Records.pb.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/GameSoundEnum.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_PROXY(BagProxy)
KORV_FILLS(BagProxy, SendQueryBagReq)

void BagProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  BaseProxy::OnRegister();
  AddMapping<QueryBagReq, QueryBagResp>({this, &BagProxy::HandleQueryBagResp});
  AddMapping<UseItemofTreasureGetItemsReq, UseItemofTreasureGetItemsResp>(
      {this, &BagProxy::HandleUseItemofTreasureGetItemsResp});
  AddMapping<ComposeItemReq, ComposeItemResp>({this, &BagProxy::HandleComposeItemResp});
  AddMapping<UseItemOfGetBuffReq, UseItemOfGetBuffResp>({this, &BagProxy::HandleUseItemOfGetBuffResp});
  AddPushListen<UpdateIncItemPush>({this, &BagProxy::HandleUpdateIncItemPush});
  AddPushListen<UpdateItemPush>({this, &BagProxy::HandleUpdateItemPush});
  AddPushListen<AddObjectBuffPush>({this, &BagProxy::HandleAddObjectBuffPush});
  AddPushListen<UpdateObjectBuffPush>({this, &BagProxy::HandleUpdateObjectBuffPush});
}

void BagProxy::SendQueryBagReq(int type) {
  HOTFIX(this, type);
  PB::Proto::QueryBagReq req;
  req.set_pos_type(type);
  SendRequest(req);
}

void BagProxy::SendUseItemofTreasureGetItemsReq(const ItemsField& item) {
  HOTFIX(this, item);
  PB::Proto::UseItemofTreasureGetItemsReq req;
  *req.add_iteminfo() = item;
  SendRequest(req);
}

void BagProxy::SendComposeItemsReq(const ItemsField& item) {
  HOTFIX(this, item);
  PB::Proto::ComposeItemReq req;
  *req.mutable_iteminfo() = item;
  SendRequest(req);
}

// Wraps the two numbers in an ItemsField, its other fields left at their defaults, and goes
// through the overload above so that both send the same message.
void BagProxy::SendComposeItemsReq(int itemId, int count) {
  HOTFIX(this, itemId, count);
  ItemsField item;
  item.set_item_id(itemId);
  item.set_count(count);
  SendComposeItemsReq(item);
}

void BagProxy::SendUseGlobalBuffItemReq(int itemId) {
  HOTFIX(this, itemId);
  PB::Proto::UseItemOfGetBuffReq req;
  req.set_item_id(itemId);
  req.set_object_type(int(BuffObjectType::Global));
  // The type alone names the target of a global boost, so the object id is fixed at 0.
  req.set_object_id(0);
  SendRequest(req);
}

void BagProxy::HandleQueryBagResp(const PB::Proto::QueryBagResp& resp) {
  HOTFIX(this, resp);
  // Only the answer for the prop bag rebuilds BagDataCenter; the items of any position go to
  // ServerDataMgr.
  if (resp.pos_type() == PosTypeDefine::PROP_BAG) BagDataCenter::Instance()->NetInitBagData(resp.items());
  ServerDataMgr::Instance()->UpdateItemInfoDic(resp.items());
}

void BagProxy::HandleUseItemofTreasureGetItemsResp(const PB::Proto::UseItemofTreasureGetItemsResp& resp) {
  HOTFIX(this, resp);
  AudioManager::Instance()->PlaySound(GameSoundEnum::ITEM_USE);
  SendNotification(BagNotifyPublic::ShowBagRewardItemWindow, resp.userreward().iteminfo());
}

// What was made comes with the item push.
void BagProxy::HandleComposeItemResp(const PB::Proto::ComposeItemResp& resp) {
  HOTFIX(this, resp);
}

// Nothing is read from the answer; GlobalBuffMgr hears of boosts through the two buff pushes
// below.
void BagProxy::HandleUseItemOfGetBuffResp(const PB::Proto::UseItemOfGetBuffResp& resp) {
  HOTFIX(this, resp);
  AudioManager::Instance()->PlaySound(GameSoundEnum::ITEM_USE);
}

void BagProxy::HandleUpdateIncItemPush(const PB::Proto::UpdateIncItemPush& push) {
  HOTFIX(this, push);
  // All four stores get the whole list, and EquipDataMgr for one picks out its own entries. The
  // notification goes last, so that a listener which reads the stores at once finds them all up to
  // date.
  ServerDataMgr::Instance()->RegulateItemInfoDic(push.items());
  BagDataCenter::Instance()->UpdateItem(push.items());
  EquipDataMgr::Instance()->UpdateItem(push.items());
  InventoryDataMgr::Instance()->UpdateItem(push.items());
  SendNotification(NotifyPublic::UPDATE_ITEM_PUSH);
}

void BagProxy::HandleUpdateItemPush(const PB::Proto::UpdateItemPush& push) {
  HOTFIX(this, push);
  ServerDataMgr::Instance()->ResetItemInfoDic(push.items());
  SendNotification(NotifyPublic::UPDATE_ITEM_PUSH);
}

void BagProxy::HandleAddObjectBuffPush(const PB::Proto::AddObjectBuffPush& push) {
  HOTFIX(this, push);
  GlobalBuffMgr::Instance()->AddBuffPush(push.buff());
}

void BagProxy::HandleUpdateObjectBuffPush(const PB::Proto::UpdateObjectBuffPush& push) {
  HOTFIX(this, push);
  // An empty push is logged and dropped before it reaches GlobalBuffMgr.
  if (push.buffs().empty()) return Debuger::LogError("BagProxy HandleUpdateObjectBuffPush() has no buffs!");
  GlobalBuffMgr::Instance()->UpdateBuffPush(push.buffs());
}

}  // namespace KorvGame
