/*
 * Sends the chosen portrait and name to the game server and goes to the city when the reply comes.
 * OnRegister has to run first: it ties the reply type to HandleRoleCreateResp.
 */
#include "login/RoleCreateProxy.h"

#include "core/NotifyPublic.h"
#include "protocol/Role.pb.h"
#include "util/Hotfix.h"

namespace KorvGame {

using PB::Proto::RoleCreateReq, PB::Proto::RoleCreateResp;

KORV_PROXY(RoleCreateProxy)

void RoleCreateProxy::OnRegister() {
  HOTFIX(this);
  AddMapping<RoleCreateReq, RoleCreateResp>({this, &RoleCreateProxy::HandleRoleCreateResp});
}

void RoleCreateProxy::SendRoleCreateReq(int IconID, const std::string& Name) {
  HOTFIX(this, IconID, Name);
  RoleCreateReq request;
  request.set_icon_id(IconID);
  request.set_name(Name);
  SendRequest(request);
}

void RoleCreateProxy::HandleRoleCreateResp(const RoleCreateResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NotifyPublic::GoToCity);
}

}  // namespace KorvGame
