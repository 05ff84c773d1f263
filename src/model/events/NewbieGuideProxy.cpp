/*
 * Sends the id of a guide step or node to the server and passes the id in the answer on as a
 * notification, so that the guide itself needn't handle the messages.
 */
#include "model/events/NewbieGuideProxy.h"

#include "core/NotifyPublic.h"
#include "protocol/NewbieGuide.pb.h"

namespace KorvGame {

KORV_PROXY(NewbieGuideProxy)

void NewbieGuideProxy::OnRegister() {
  HOTFIX(this);
  AddMapping<PB::Proto::NewbieGuideReq, PB::Proto::NewbieGuideResp>({this, &NewbieGuideProxy::HandleNewbieGuideResp});
}

void NewbieGuideProxy::SendNewbieGuideReq(int id) {
  HOTFIX(this, id);
  PB::Proto::NewbieGuideReq request;
  request.set_id(id);
  SendRequest(request);
}

void NewbieGuideProxy::HandleNewbieGuideResp(const PB::Proto::NewbieGuideResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NotifyPublic::NODE_NEWBIEGUIDE, resp.id());
}

}  // namespace KorvGame
