#include "model/military/MarchProxy.h"

#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "model/map/FromAbove.h"
#include "model/map/MapNotifyPublic.h"

namespace KorvGame {

KORV_PROXY(MarchProxy)
KORV_FILLS(MarchProxy, SendMarchQueueInfoReq)

using namespace PB::Proto;

void MarchProxy::OnRegister() {
  HOTFIX(this);
  AddMapping<MarchQueueInfoReq, MarchQueueInfoResp>({this, &MarchProxy::HandleMarchQueueInfoResp});
  AddPushListen<PushMarchQueueInfo>({this, &MarchProxy::HandlePushMarchQueueInfo});
  AddPushListen<PushMarchQueueState>({this, &MarchProxy::HandlePushMarchQueueState});
}

void MarchProxy::SendMarchQueueInfoReq() {
  HOTFIX(this);
  SendRequest(MarchQueueInfoReq());
}

// The queue itself comes as a push.
void MarchProxy::HandleMarchQueueInfoResp(const MarchQueueInfoResp& resp) {
  HOTFIX(this, resp);
}

void MarchProxy::HandlePushMarchQueueInfo(const PushMarchQueueInfo& push) {
  HOTFIX(this, push);
  MapMarchQueueMgr::Instance()->UpdateMarchQueue(push.queue());
  SendNotification(MapNotifyPublic::UpdateMarchQueue);
  Above::OverviewDataMgr::UpdateMarchQueue(push.queue());
  SendNotification(NotifyPublic::UPDATE_MARCH_QUEUE_DATA);
}

void MarchProxy::HandlePushMarchQueueState(const PushMarchQueueState& push) {
  HOTFIX(this, push);
  MapMarchQueueMgr::Instance()->UpdateOneQueueState(push.queue());
}

}  // namespace KorvGame
