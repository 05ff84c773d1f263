/*
 * Sends the requests of a game session and passes most replies on as notifications. OnRegister
 * ties each request to the handler of its reply, and must have run before replies can reach the
 * handlers. The senders fill in the player and server from what the floors above hold at that
 * moment. No handler sends the next request itself: moving from connecting to entering is left to
 * whoever hears the notifications.
 */
#include "net/GameServerProxy.h"

#include "engine/App.h"
#include "net/FromAbove.h"
#include "net/NetNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "protocol/Session.pb.h"
#include "util/Hotfix.h"

namespace KorvGame {

using namespace PB::Proto;

KORV_PROXY(GameServerProxy)

void GameServerProxy::OnRegister() {
  HOTFIX(this);
  BaseProxy::OnRegister();
  // A reply needs both types, its request's and its own; KickOutPush comes unasked and so is
  // listened for by its own type alone. A new message needs its line here, or its handler is not
  // called.
  AddMapping<ConnectGameServerReq, ConnectGameServerResp>({this, &GameServerProxy::HandleConnectGameServerResp});
  AddMapping<EnterGameServerReq, EnterGameServerResp>({this, &GameServerProxy::HandleEnterGameResp});
  AddMapping<EnterSceneReadyReq, EnterSceneReadyResp>({this, &GameServerProxy::HandleEnterSceneReadyResp});
  AddMapping<HeartbeatReq, HeartbeatResp>({this, &GameServerProxy::HandleHeartbeatResp});
  AddMapping<SubmitPushPlayerIdReq, SubmitPushPlayerIdResp>({this, &GameServerProxy::HandleSubmitPushPlayerIdResp});
  AddPushListen<KickOutPush>({this, &GameServerProxy::HandleKickOutPush});
}

void GameServerProxy::SendConnectGameServerReq() {
  HOTFIX(this);
  ConnectGameServerReq request;
  request.set_userid(Above::UserDataMgr::UserID());
  // Read at sending, not kept in this class, so a reconnect after a new login or another choice of
  // server uses the current values.
  request.set_session(Above::UserDataMgr::SessionID());
  request.set_server_id(Above::GameServerMgr::LastServerID());
  SendRequest(request);
}

void GameServerProxy::SendEnterGameReq() {
  HOTFIX(this);
  EnterGameServerReq request;
  request.set_server_id(Above::GameServerMgr::LastServerID());
  SendRequest(request);
}

void GameServerProxy::SendEnterSceneReadyReq() {
  HOTFIX(this);
  SendRequest(EnterSceneReadyReq());
}

void GameServerProxy::SendSubmitPushPlayerIdReq(const std::string& pushPlayerId) {
  HOTFIX(this, pushPlayerId);
  SubmitPushPlayerIdReq request;
  request.set_pushplayerid(pushPlayerId);
  SendRequest(request);
}

void GameServerProxy::SendHeartbeatReq() {
  HOTFIX(this);
  // Unlike the other requests here, this one passes false for isWaiting.
  SendRequest(HeartbeatReq(), ConnectType::Game, /*isWaiting=*/false);
}

void GameServerProxy::HandleConnectGameServerResp(const ConnectGameServerResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NetNotifyPublic::CONN_GAME_SERVER_RESP, resp);
}

void GameServerProxy::HandleEnterGameResp(const EnterGameServerResp& resp) {
  HOTFIX(this, resp);
  SendNotification(NetNotifyPublic::ENTER_GAME_RESP, resp);
}

void GameServerProxy::HandleEnterSceneReadyResp(const EnterSceneReadyResp& resp) {
  // Nothing follows from this reply but the hook; no notification tells that it came.
  HOTFIX(this, resp);
}

void GameServerProxy::HandleHeartbeatResp(const HeartbeatResp& resp) {
  HOTFIX(this, resp);
  // Goes out without the reply: listeners learn only that a heartbeat was answered.
  SendNotification(NetNotifyPublic::HEART_BEAT_RESP);
}

void GameServerProxy::HandleSubmitPushPlayerIdResp(const SubmitPushPlayerIdResp& resp) {
  HOTFIX(this, resp);
  // Written on the reply and not on sending, so a request that gets none leaves the stored id as
  // it was.
  Preferences::SetText("LastSubmitPushPlayerId",
                       Net::Answered(&SubmitPushPlayerIdReq::pushplayerid, Above::UserDataMgr::PushPlayerId()));
}

void GameServerProxy::HandleKickOutPush(const KickOutPush& push) {
  HOTFIX(this, push);
  SendNotification(NetNotifyPublic::KICK_OUT_PUSH, push);
}

}  // namespace KorvGame
