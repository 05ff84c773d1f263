/*
 * Sends two kinds of question to the server and passes the answers on, keeping nothing itself.
 * OnRegister ties each request to the handler of its reply, and the handlers only tell whoever
 * listens.
 */
#include "model/map/WorldMapProxy.h"

#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/map/MapNotifyPublic.h"
#include "protocol/MagicMine.pb.h"

namespace KorvGame {

KORV_PROXY(WorldMapProxy)

void WorldMapProxy::OnRegister() {
  HOTFIX(this);
  using namespace PB::Proto;
  AddMapping<WorldMapInfoReq, WorldMapInfoResp>({this, &WorldMapProxy::HandleQueryWorldMapInfoResp});
  AddMapping<SpyMagicOreReq, SpyMagicOreResp>({this, &WorldMapProxy::HandleSpyMagicOreResp});
}

void WorldMapProxy::SendQueryWorldMapInfoReq() {
  HOTFIX(this);
  SendRequest(PB::Proto::WorldMapInfoReq());
}

void WorldMapProxy::SendSpyMagicOreReq(bool isSpy) {
  HOTFIX(this, isSpy);
  PB::Proto::SpyMagicOreReq request;
  request.set_is_spy(isSpy);
  SendRequest(request);
}

void WorldMapProxy::HandleQueryWorldMapInfoResp(const PB::Proto::WorldMapInfoResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NotifyPublic::WorldMapAllyInfoResp, resp);
  // The same reply goes out a second time, now taken apart into members, leader and castle for
  // listeners of the global event. Without members it is still broadcast, with an empty list.
  GlobalEventMgr::Instance()->Broadcast(MapNotifyPublic::WorldMapUpdatePos,
                                        {resp.unionmember().begin(), resp.unionmember().end()}, resp.unionleader(),
                                        resp.unioncastle());
}

void WorldMapProxy::HandleSpyMagicOreResp(const PB::Proto::SpyMagicOreResp& resp) {
  HOTFIX(this, resp);
  SendNotification(MapNetNotifyPublic::MsgSpyMagicOreResp, resp);
}

}  // namespace KorvGame
