/*
 * Keeps the list of running subscriptions and carries receipts to the game server. The list is
 * replaced whole by an answer or a push, and a notification follows. Receipts share a single
 * callback slot: sending fills it, the answer empties it and then calls what was there, and that
 * callback may fill it again to wait for another answer.
 */
#include "model/shop/SubscribeProxy.h"

#include <algorithm>

#include "config/PurchaseTables.h"
#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "protocol/Shop.pb.h"

namespace KorvGame {

KORV_PROXY(SubscribeProxy)

void SubscribeProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<SubcribeListReq, SubcribeListResp>({this, &SubscribeProxy::OnSubscribeListResp});
  AddMapping<SubcribeResultSubmitReq, SubcribeResultSubmitResp>({this, &SubscribeProxy::OnSibmitResp});
  AddPushListen<SubcribeChangePush>({this, &SubscribeProxy::OnSubscribePush});
}

bool SubscribeProxy::HasBuyAll() const {
  HOTFIX(this);
  // all_of is true for an empty table, so without this check a player with no subscription could
  // count as having them all. Running ids that are not on offer do no harm: 1, 2 and 9 cover an
  // offer of 1 and 2.
  return !AliveIds.empty() &&
         std::ranges::all_of(TableDataMgr::GetTable<SubscribeTypeTable>()->GetAllDataLocal(),
                             [this](auto& row) { return std::ranges::count(AliveIds, row->id()) > 0; });
}

void SubscribeProxy::SendSubscribeListReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::SubcribeListReq());
}

void SubscribeProxy::SendSubmitResultReq(const std::string& jsonStr, int cfgId, Answer callback) {
  HOTFIX(this, jsonStr, cfgId, callback);
  // An earlier callback still waiting is dropped here without a call.
  submitAction = std::move(callback);
  PB::Proto::SubcribeResultSubmitReq request;
  request.set_json_str(jsonStr);
  request.set_cfg_id(cfgId);
  SendRequest(request);
}

void SubscribeProxy::AwaitSubmitResp(Answer callback) {
  HOTFIX(this, callback);
  submitAction = std::move(callback);
}

void SubscribeProxy::SendSubscribeReq(int id) {
  HOTFIX(this, id);
}

void SubscribeProxy::OnSubscribeListResp(const PB::Proto::SubcribeListResp& resp) {
  HOTFIX(this, resp);
  AliveIds.assign(resp.alive_ids().begin(), resp.alive_ids().end());
  SendNotification(NotifyPublic::SUBSCRIBE_LIST_RESP, AliveIds);
}

void SubscribeProxy::OnSubscribePush(const PB::Proto::SubcribeChangePush& push) {
  HOTFIX(this, push);
  AliveIds.assign(push.alive_ids().begin(), push.alive_ids().end());
  SendNotification(NotifyPublic::SUBSCRIBE_LIST_PUSH, AliveIds);
}

void SubscribeProxy::OnSibmitResp(const PB::Proto::SubcribeResultSubmitResp& resp) {
  HOTFIX(this, resp);
  // The slot is emptied before the call, because clearing it afterwards would wipe out a callback
  // set meanwhile.
  std::exchange(submitAction, {})(resp.json_ret());  // which may submit the next one
}

}  // namespace KorvGame
