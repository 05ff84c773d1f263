/*
 * Sends the market's requests and keeps track of whether the player has a request of his own
 * published, and until when. A list reply goes either to the callback waiting for it or, without
 * one, to the market window and its listeners. KeepOwnRequest is the one place that sets the own
 * request; the replies to listing, publishing and cancelling first clear it. SelfPublishing then
 * compares the stored end with the server's time.
 */
#include "model/alliance/MarketProxy.h"

#include <algorithm>

#include "core/GameDefine.h"
#include "model/alliance/TradeDataMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/Market.pb.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_PROXY(MarketProxy)

void MarketProxy::OnRegister() {
  HOTFIX(this);
  BaseProxy::OnRegister();
  AddMapping<PublishAidResourceReq, PublishAidResourceResp>({this, &MarketProxy::HandlePublishAidResourceResp});
  AddMapping<AidResourceListReq, AidResourceListResp>({this, &MarketProxy::HandleAidResourceListResp});
  AddMapping<CastleInfoReq, CastleInfoResp>({this, &MarketProxy::HandleCastleInfoResp});
  AddMapping<CancelAidResourceReq, CancelAidResourceResp>({this, &MarketProxy::HandleCancelAidResourceResp});
}

bool MarketProxy::CheckMarketAndUnion() const {
  HOTFIX(this);
  // The market is tested before the alliance, so a player who lacks both sees just the toast about
  // the market.
  const char* lacks = !TradeDataMgr::Instance()->IsOpenMarket() ? "YouHaveNotBuildUpMarket"
                      : !UserDataMgr::Instance()->UnionID()     ? "market_noalliance_desc"
                                                                : nullptr;
  if (lacks) ToastOfKey(lacks);
  return !lacks;
}

void MarketProxy::Send_AidResourceListReq(Delegate<void(const AidResourceListResp&)> callback) {
  HOTFIX(this, callback);
  // Stored before sending, so it is in place when the reply comes. There is one slot: a later call
  // replaces a callback that is still waiting, even with an empty one.
  _listCallback = std::move(callback);
  SendRequest(AidResourceListReq());
}

void MarketProxy::HandleAidResourceListResp(const AidResourceListResp& resp) {
  HOTFIX(this, resp);
  // The reply is const, so a copy is sorted: least time left first. The sort is stable, so
  // requests with equal times keep the server's order.
  AidResourceListResp sorted = resp;
  auto& requests = *sorted.mutable_aid_resource_list();
  std::stable_sort(requests.begin(), requests.end(),
                   [](auto& a, auto& b) { return a.remain_time() < b.remain_time(); });
  // The slot is emptied before the call, so a callback may ask for the list again without its new
  // callback being wiped. On this path no window opens and the own request isn't updated.
  if (const auto callback = std::exchange(_listCallback, {})) return callback(sorted);
  // Cleared first, because a request that has ended is no longer in the list and nothing below
  // would reset it.
  _selfPublishing = false;
  for (auto& request : requests)
    if (UserDataMgr::Instance()->IsSelf(request.pid())) KeepOwnRequest(request);
  UIMgr::Instance()->PushUI(GameDefine::UIPathDefine::MarketTradeWnd, UIMgr::Layer::UI);
  SendNotification(MarketResAidListResp, std::vector<AidResourceItem>(requests.begin(), requests.end()));
}

void MarketProxy::Send_PublishAidResourceReq(int itemId, int itemNum, AidPurpose purpose) {
  HOTFIX(this, itemId, itemNum, purpose);
  if (!CheckMarketAndUnion()) return;
  PublishAidResourceReq req;
  req.set_item_id(itemId);
  req.set_item_num(itemNum);
  req.set_reason(purpose.reason);
  // Level and product are sent only when set; a plain request leaves the fields out.
  if (purpose.level) req.set_level(purpose.level);
  if (purpose.productId) req.set_product_id(purpose.productId);
  SendRequest(req);
}

void MarketProxy::HandlePublishAidResourceResp(const PublishAidResourceResp& resp) {
  HOTFIX(this, resp);
  _selfPublishing = false;
  // Without an item in the reply the player counts as having no request, and neither toast nor
  // notice follows.
  if (!resp.has_resource_item()) return;
  KeepOwnRequest(resp.resource_item());
  ToastOfKey("request_success_tips");
  SendNotification(MarketPublishResp, resp.resource_item());
}

void MarketProxy::Send_CancelPublishReq() {
  HOTFIX(this);
  SendRequest(CancelAidResourceReq());
}

void MarketProxy::HandleCancelAidResourceResp(const CancelAidResourceResp& resp) {
  HOTFIX(this, resp);
  _selfPublishing = false;
  SendNotification(CancelSelfPublish);
}

void MarketProxy::Send_CastleInfoReq(int playerId) {
  HOTFIX(this, playerId);
  CastleInfoReq req;
  req.set_target_pid(playerId);
  SendRequest(req);
}

void MarketProxy::HandleCastleInfoResp(const CastleInfoResp& resp) {
  HOTFIX(this, resp);
  if (Net::IsOpen<CastleInfoReq>()) return;  // he has chosen another meanwhile
  SendNotification(MapNotifyPublic::MarketResAid, resp);
}

void MarketProxy::KeepOwnRequest(const AidResourceItem& request) {
  HOTFIX(this, request);
  _selfPublishing = true;
  // The time left becomes a fixed end: at server time 1000 with 600 left it is 1600.
  // SelfPublishing holds up to and including 1600 and fails at 1601, with no timer needed.
  _endTime = TimeDataMgr::Instance()->ServerTime() + request.remain_time();
}

bool MarketProxy::SelfPublishing() const {
  HOTFIX(this);
  return _selfPublishing && TimeDataMgr::Instance()->ServerTime() <= _endTime;
}

}  // namespace KorvGame
