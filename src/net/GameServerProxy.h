/*
 * Declares one sender for each request of the session and one private handler for each reply or
 * push. Callers use the senders and learn the outcome through notifications, not through return
 * values.
 */
#pragma once
// The service of the session itself: connecting, entering the game, scenes that are ready, heartbeats, kick-outs.

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
// Declarations are enough, since the handlers take references; the generated protocol header stays
// out of whoever includes this one.
class ConnectGameServerResp;
class EnterGameServerResp;
class EnterSceneReadyResp;
class HeartbeatResp;
class KickOutPush;
class SubmitPushPlayerIdResp;
}  // namespace PB::Proto

class GameServerProxy : public BaseProxy<GameServerProxy> {
 public:
  void OnRegister() override;

  void SendConnectGameServerReq();
  void SendEnterGameReq();
  void SendEnterSceneReadyReq();
  void SendSubmitPushPlayerIdReq(const std::string& pushPlayerId);
  void SendHeartbeatReq();

 private:
  // The handlers are reached only through the delegates that OnRegister hands over.
  void HandleConnectGameServerResp(const PB::Proto::ConnectGameServerResp& resp);
  void HandleEnterGameResp(const PB::Proto::EnterGameServerResp& resp);
  void HandleEnterSceneReadyResp(const PB::Proto::EnterSceneReadyResp& resp);
  void HandleHeartbeatResp(const PB::Proto::HeartbeatResp& resp);
  void HandleSubmitPushPlayerIdResp(const PB::Proto::SubmitPushPlayerIdResp& resp);
  void HandleKickOutPush(const PB::Proto::KickOutPush& push);
};

}  // namespace KorvGame
