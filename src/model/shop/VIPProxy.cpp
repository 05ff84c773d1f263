/*
 * Sends the VIP query and takes in both its reply and the pushes that come unasked. Either way the
 * store is written first and the notification goes out after it, since it carries the shared
 * record and its listeners should find the new values there.
 */
#include "model/shop/VIPProxy.h"

#include "model/shop/ShopNotifyPublic.h"
#include "protocol/Shop.pb.h"

namespace KorvGame {

KORV_PROXY(VIPProxy)

void VIPProxy::OnRegister() {
  HOTFIX(this);
  AddMapping<PB::Proto::QueryVipReq, PB::Proto::QueryVipResp>({this, &VIPProxy::HandleQueryVipResp});
  AddPushListen<PB::Proto::VipInfoPush>({this, &VIPProxy::HandleVipInfoPush});
}

void VIPProxy::SendQueryVipReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::QueryVipReq());
}

void VIPProxy::HandleQueryVipResp(const PB::Proto::QueryVipResp& resp) {
  HOTFIX(this, resp);
  VIPDataMgr::Instance()->UpdateVipInfo(resp);
  SendNotification(VIPNotifyPublic::UPDATA_VIP_DATA, VIPDataMgr::Instance()->VipInfo());
}

void VIPProxy::HandleVipInfoPush(const PB::Proto::VipInfoPush& push) {
  HOTFIX(this, push);
  VIPDataMgr::Instance()->UpdateVipInfo(push);
  SendNotification(VIPNotifyPublic::UPDATA_VIP_DATA, VIPDataMgr::Instance()->VipInfo());
}

}  // namespace KorvGame
