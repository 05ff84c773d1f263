#include "model/shop/ShopProxy.h"

#include "model/city/FromAbove.h"
#include "core/NotifyPublic.h"
#include "protocol/Items.pb.h"
#include "model/shop/FromAbove.h"

namespace KorvGame {

KORV_PROXY(ShopProxy)
KORV_FILLS(ShopProxy, SendGetUnProtectedResReq)
KORV_FILLS(ShopProxy, SendBuyUseBuffReq)

using namespace PB::Proto;

void ShopProxy::OnRegister() {
  HOTFIX(this);
  AddMapping<UseBuyBuffToReq, UseBuyBuffToResp>({this, &ShopProxy::HandleBuyUseBuffResp});
  AddMapping<GetUnProtectedResReq, GetUnProtectedResResp>({this, &ShopProxy::HandleGetUnProtectedResResp});
}

void ShopProxy::SendGetUnProtectedResReq() {
  HOTFIX(this);
  SendRequest(GetUnProtectedResReq());
}

void ShopProxy::SendBuyUseBuffReq(int objectID, int objectType, const ItemsField& itemsField) {
  HOTFIX(this, objectID, objectType, itemsField);
  UseBuyBuffToReq request;
  request.set_id(objectID);
  request.set_type(objectType);
  *request.mutable_iteminfo() = itemsField;
  SendRequest(request);
}

void ShopProxy::HandleGetUnProtectedResResp(const GetUnProtectedResResp& resp) {
  HOTFIX(this, resp);
  Above::ResSupplyDataMgr::UpdateUnProtectedRes(resp);
  SendNotification(NotifyPublic::UNPROTECTED_RES_RESP);
}

void ShopProxy::HandleBuyUseBuffResp(const UseBuyBuffToResp& resp) {
  HOTFIX(this, resp);
}

}  // namespace KorvGame
