/*
 * Asks the server to open the land group in curLandGroupID, which must be set before
 * SendUnlockLandGroupReq, and passes the answer on to the game.
 */
#include "model/city/UnlockLandGroupProxy.h"

#include "core/NotifyPublic.h"
#include "protocol/City.pb.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {

using PB::Proto::OpenPosGroupReq, PB::Proto::OpenPosGroupResp;

KORV_PROXY(UnlockLandGroupProxy)

void UnlockLandGroupProxy::OnRegister() {
  HOTFIX(this);
  BaseProxy::OnRegister();
  AddMapping<OpenPosGroupReq, OpenPosGroupResp>({this, &UnlockLandGroupProxy::HandleUnlockLandGroupResp});
}

void UnlockLandGroupProxy::SendUnlockLandGroupReq() {
  HOTFIX(this);
  OpenPosGroupReq req;
  req.set_group_id(curLandGroupID);
  SendRequest(req);
}

void UnlockLandGroupProxy::HandleUnlockLandGroupResp(const OpenPosGroupResp& resp) {
  HOTFIX(this, resp);
  // The number comes from the answer, as curLandGroupID may have changed since the request.
  ServerDataMgr::Instance()->EnableLandGroup(resp.new_group_id());
  SendNotification(NotifyPublic::OPEN_NEW_LAND_GROUP, resp.new_group_id());
}

}  // namespace KorvGame
