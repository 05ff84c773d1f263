/*
 * Carries equipment and forge traffic between the game and the server. The Send methods turn local
 * pieces into requests, and the handlers registered in OnRegister write the outcome into
 * EquipDataMgr before they notify the windows, which can then read the new state from there. The
 * bag is asked for once, guarded by queriedEquipList, while wearing and taking off remember the
 * piece so that the reply can be applied to it. Forging differs: its replies are ignored, and
 * progress comes through MakeEquipChangePush.
 */
#include "model/player/EquipProxy.h"

#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "net/NetSocketMgr.h"

namespace KorvGame {

KORV_PROXY(EquipProxy)
KORV_FILLS(EquipProxy, SendActiveEquipsReq)

void EquipProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<ActiveEquipsReq, ActiveEquipsResp>({this, &EquipProxy::HandleActiveEquipsResp});
  AddMapping<EquipListReq, EquipListResp>({this, &EquipProxy::HandleEquipListResp});
  AddMapping<EquipWearReq, EquipWearResp>({this, &EquipProxy::HandleEquipWearResp});
  AddMapping<EquipTakeOffReq, EquipTakeOffResp>({this, &EquipProxy::HandleEquipTakeOffResp});
  // These three replies are taken and dropped, because the state of the forge arrives with the
  // push registered below.
  AddMapping<EquipMakeReq, EquipMakeResp>([](const EquipMakeResp&) {});
  AddMapping<EquipMakeAtOnceReq, EquipMakeAtOnceResp>([](const EquipMakeAtOnceResp&) {});
  AddMapping<ItemSpeedMakeEquipReq, ItemSpeedMakeEquipResp>([](const ItemSpeedMakeEquipResp&) {});
  AddMapping<CollectEquipReq, CollectEquipResp>({this, &EquipProxy::HandleCollectEquipResp});
  AddPushListen<MakeEquipChangePush>({this, &EquipProxy::HandleMakeEquipChangePush});
  // Registering opens the bag question again, so the next SendEquipListReq really asks.
  queriedEquipList = false;
}

// ---- what he has ----

void EquipProxy::SendActiveEquipsReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::ActiveEquipsReq());
}

void EquipProxy::HandleActiveEquipsResp(const PB::Proto::ActiveEquipsResp& resp) {
  HOTFIX(this, resp);
  EquipDataMgr::Instance()->InitActiveEquips(EquipDataMgr::GetEquipVO(resp.equips()));
  SendNotification(EquipNotifyPub::UPDATE_LORD_ACTIVE_EQUIP_LIST);
}

void EquipProxy::SendEquipListReq(EquipPartID part) {
  HOTFIX(this, part);
  // The part is stored before the early return. If helmets (201) and then weapons (204) are asked
  // for while the list is under way, one request goes out and its notification carries 204.
  equipType = part;
  if (std::exchange(queriedEquipList, true)) return;
  listRequest_.Begin({this, [this] { queriedEquipList = false; }});  // or he would own nothing until his next login
  SendRequest(PB::Proto::EquipListReq());
}

void EquipProxy::HandleEquipListResp(const PB::Proto::EquipListResp& resp) {
  HOTFIX(this, resp);
  // Set here too, in case the callback in SendEquipListReq has cleared it; once the list is in, it
  // need not be asked for again.
  queriedEquipList = true;
  EquipDataMgr::Instance()->AddToEquipBag(EquipDataMgr::GetEquipVO(resp.equips()));
  SendNotification(EquipNotifyPub::UPDATE_EQUIP_LIST_RESP, int(equipType));
}

// ---- wearing ----

void EquipProxy::SendEquipWearReq(int serId) {
  HOTFIX(this, serId);
  // The whole piece is looked up because the request carries its full description, not just the
  // id. An unknown id is logged, and neither the request nor wearEquip is touched.
  const auto piece = EquipDataMgr::Instance()->GetEquipBySerID(serId);
  if (!piece) return Debuger::LogError("SendEquipWearReq - could not find equip info, id:{0}", serId);
  wearEquip = piece;
  PB::Proto::EquipWearReq request;
  *request.mutable_info() = EquipDataMgr::GetEquipInfo(*piece);
  SendRequest(request);
}

void EquipProxy::HandleEquipWearResp(const PB::Proto::EquipWearResp& resp) {
  HOTFIX(this, resp);
  // wearEquip holds just the piece asked for last. Where the answered request can be had, its own
  // piece takes precedence: if 7 and then 9 were asked for, the reply to 7 must not put on 9. With
  // neither at hand nothing is worn, but the notifications still go out.
  auto piece = wearEquip;
  if (const auto asked = Net::Answered<PB::Proto::EquipWearReq>()) piece = EquipDataMgr::GetEquipVO(asked->info());
  if (piece) EquipDataMgr::Instance()->AddToActiveEquips(*piece);
  SendNotification(EquipNotifyPub::UPDATE_LORD_ACTIVE_EQUIP_LIST);
  SendNotification(EquipNotifyPub::WEAR_EQUIP_RESP);
}

void EquipProxy::SendEquipTakeOffReq(int serId) {
  HOTFIX(this, serId);
  // Searches the worn pieces, where SendEquipWearReq searches with GetEquipBySerID. The piece
  // stays on until the reply comes.
  const auto piece = EquipDataMgr::Instance()->GetActiveEquipBySvrID(serId);
  if (!piece) return Debuger::LogError("SendEquipTakeOffReq - Could not find EquipVO of id:{0}", serId);
  unWearEquip = piece;
  PB::Proto::EquipTakeOffReq request;
  *request.mutable_info() = EquipDataMgr::GetEquipInfo(*piece);
  SendRequest(request);
}

void EquipProxy::HandleEquipTakeOffResp(const PB::Proto::EquipTakeOffResp& resp) {
  HOTFIX(this, resp);
  // Chosen as in HandleEquipWearResp: the piece of the answered request first, the remembered one
  // as the fallback.
  auto piece = unWearEquip;
  if (const auto asked = Net::Answered<PB::Proto::EquipTakeOffReq>()) piece = EquipDataMgr::GetEquipVO(asked->info());
  if (piece) EquipDataMgr::Instance()->RemoveActiveEquip(*piece);
  SendNotification(EquipNotifyPub::UPDATE_LORD_ACTIVE_EQUIP_LIST);
  SendNotification(EquipNotifyPub::TAKE_OFF_EQUIP_RESP);
}

// ---- forging ----

void EquipProxy::SendEquipMakeReq(int cfgId, const std::vector<EquipInfo>& equips, bool atOnce) {
  HOTFIX(this, cfgId, equips, atOnce);
  PB::Proto::EquipMakeReq request;
  request.set_dst_cfg_id(cfgId);
  // The pieces are copied into the message; the local store is left as it is.
  request.mutable_equips()->Add(equips.begin(), equips.end());
  request.set_at_once(atOnce);
  SendRequest(request);
}

void EquipProxy::SendEquipMakeAtOnceReq(int cfgId) {
  HOTFIX(this, cfgId);
  PB::Proto::EquipMakeAtOnceReq request;
  *request.mutable_equip() = EquipDataMgr::GetEquipInfo({.cfg_id = cfgId});
  // Cleared after the conversion, so the message goes out without a count.
  request.mutable_equip()->clear_num();
  SendRequest(request);
}

void EquipProxy::SendItemSpeedMakeEquipReq(int cfgId, int itemId, int count) {
  HOTFIX(this, cfgId, itemId, count);
  // The piece is described from its configuration alone, with its part derived from cfgId. itemId
  // and count belong to the item that speeds up the work, not to the piece.
  PB::Proto::ItemSpeedMakeEquipReq request;
  *request.mutable_equip() = EquipDataMgr::GetEquipInfo({0, EquipDataMgr::GetPartTypeByCfgID(cfgId), cfgId, 1});
  request.mutable_item_info()->set_item_id(itemId);
  request.mutable_item_info()->set_count(count);
  SendRequest(request);
}

void EquipProxy::SendCollectEquipReq(const EquipInfo& equip) {
  HOTFIX(this, equip);
  PB::Proto::CollectEquipReq request;
  *request.mutable_equip() = equip;
  SendRequest(request);
}

// The piece itself has come with the push of items.
void EquipProxy::HandleCollectEquipResp(const PB::Proto::CollectEquipResp& resp) {
  HOTFIX(this, resp);
  // EQUIPPING tells the listeners that the change concerns the tab of pieces, not that of
  // materials.
  SendNotification(EquipNotifyPub::EQUIPS_BAG_PUSH_UPDATED, WIN_TYPE::EQUIPPING);
}

void EquipProxy::HandleMakeEquipChangePush(const MakeEquipChangePush& push) {
  HOTFIX(this, push);
  // Only a finished piece is marked as newly arrived and announced with a tip. The push is stored
  // in either case, and before the last notification, so that the forge window finds the new state
  // when it asks.
  if (push.state() == ForgeState::Finished) {
    EquipDataMgr::Instance()->AddNewArrive(push.equip().ser_id());
    SendNotification(NotifyPublic::EQUIP_FINISH_TIPS, push.equip());
  }
  EquipDataMgr::Instance()->SetSvrPush(push);
  SendNotification(EquipNotifyPub::PUSH_FORGEING_ON_FORGEWINDOW);
}

}  // namespace KorvGame
