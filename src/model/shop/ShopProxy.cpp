/*
 * Sends the gold shop's requests and passes on the answers that matter to the rest of the game.
 * OnRegister ties each request to its response and handler; a Send method then only fills in a
 * message and lets it go, without waiting. Bought items and the state of unprotected resources
 * come back as notifications. Nothing is checked against the player's holdings here, so a caller
 * has to do that first if it matters.
 */
#include "model/shop/ShopProxy.h"

#include "core/NotifyPublic.h"
#include "model/city/ResSupplyDataMgr.h"
#include "protocol/Items.pb.h"
#include "protocol/Shop.pb.h"

namespace KorvGame {

KORV_PROXY(ShopProxy)

void ShopProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  // A new request needs its pair here besides its Send method, or its handler is not tied to
  // anything.
  AddMapping<UseBuyBuffToReq, UseBuyBuffToResp>({this, &ShopProxy::HandleBuyUseBuffResp});
  AddMapping<SellItemReq, SellItemResp>({this, &ShopProxy::HandleSellItemResp});
  AddMapping<BuyItemReq, BuyItemResp>({this, &ShopProxy::HandleBuyItemResp});
  AddMapping<UseBuyTreasureReq, UseBuyTreasureResp>({this, &ShopProxy::HandleUseBuyTreasureResp});
  AddMapping<GetUnProtectedResReq, GetUnProtectedResResp>({this, &ShopProxy::HandleGetUnProtectedResResp});
}

void ShopProxy::SendBuyItemReq(const PB::Proto::ItemsField& info) {
  HOTFIX(this, info);
  PB::Proto::BuyItemReq request;
  *request.add_iteminfo() = info;
  SendRequest(request);
}

void ShopProxy::SendUseBuyTreasureReq(const PB::Proto::ItemsField& info) {
  HOTFIX(this, info);
  // The items are packed as in SendBuyItemReq, but the separate message type leads to a handler
  // that raises no notification.
  PB::Proto::UseBuyTreasureReq request;
  *request.add_iteminfo() = info;
  SendRequest(request);
}

void ShopProxy::SendBuyUseBuffReq(int objectID, int objectType, const PB::Proto::ItemsField& itemsField) {
  HOTFIX(this, objectID, objectType, itemsField);
  PB::Proto::UseBuyBuffToReq request;
  request.set_id(objectID);
  request.set_type(objectType);
  *request.mutable_iteminfo() = itemsField;
  SendRequest(request);
}

void ShopProxy::SendSellItemReq(int id, int num) {
  HOTFIX(this, id, num);
  PB::Proto::SellItemReq request;
  request.set_item_id(id);
  request.set_countof(num);
  SendRequest(request);
}

void ShopProxy::SendGetUnProtectedResReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::GetUnProtectedResReq());
}

void ShopProxy::HandleBuyItemResp(const PB::Proto::BuyItemResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NotifyPublic::BUY_ITEM_SUCCESS_TIPS, resp.reward().items());
}

void ShopProxy::HandleGetUnProtectedResResp(const PB::Proto::GetUnProtectedResResp& resp) {
  HOTFIX(this, resp);
  // Updated before the notification, so that its listeners find the new figures.
  ResSupplyDataMgr::Instance()->UpdateUnProtectedRes(resp);
  SendNotification(NotifyPublic::UNPROTECTED_RES_RESP);
}

// The pushes of items and boosts tell all there is to know of these three.
void ShopProxy::HandleBuyUseBuffResp(const PB::Proto::UseBuyBuffToResp& resp) {
  HOTFIX(this, resp);
}
void ShopProxy::HandleUseBuyTreasureResp(const PB::Proto::UseBuyTreasureResp& resp) {
  HOTFIX(this, resp);
}
void ShopProxy::HandleSellItemResp(const PB::Proto::SellItemResp& resp) {
  HOTFIX(this, resp);
}

}  // namespace KorvGame
