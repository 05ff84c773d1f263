#include "model/player/BagProxy.h"

#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "protocol/Bag.pb.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_PROXY(BagProxy)
KORV_FILLS(BagProxy, SendQueryBagReq)

void BagProxy::OnRegister() {
  HOTFIX(this);
  BaseProxy::OnRegister();
  AddMapping<QueryBagReq, QueryBagResp>({this, &BagProxy::HandleQueryBagResp});
  AddPushListen<UpdateIncItemPush>({this, &BagProxy::HandleUpdateIncItemPush});
  AddPushListen<UpdateItemPush>({this, &BagProxy::HandleUpdateItemPush});
}

void BagProxy::SendQueryBagReq(int type) {
  HOTFIX(this, type);
  QueryBagReq req;
  req.set_pos_type(type);
  SendRequest(req);
}

void BagProxy::HandleQueryBagResp(const QueryBagResp& resp) {
  HOTFIX(this, resp);
  ServerDataMgr::Instance()->UpdateItemInfoDic(resp.items());
}

void BagProxy::HandleUpdateIncItemPush(const UpdateIncItemPush& push) {
  HOTFIX(this, push);
  ServerDataMgr::Instance()->RegulateItemInfoDic(push.items());
  SendNotification(NotifyPublic::UPDATE_ITEM_PUSH);
}

void BagProxy::HandleUpdateItemPush(const UpdateItemPush& push) {
  HOTFIX(this, push);
  ServerDataMgr::Instance()->ResetItemInfoDic(push.items());
  SendNotification(NotifyPublic::UPDATE_ITEM_PUSH);
}

}  // namespace KorvGame
