#pragma once
// What the network tells the rest of the game.

#include "core/Notice.h"
#include "core/NotifyPublic.h"

namespace KorvGame {

namespace PB::Proto {
class ConnectGameServerResp;
class EnterGameServerResp;
class KickOutPush;
}  // namespace PB::Proto

enum class NetErrorType {
  Success = 0,
  Unknown = 1,
  ConnectTimeOut = 2,
  ConnectFail = 3,
  SendFail = 4,
  ReceiveFail = 5,
  ReconnectFail = 6,
  AbnormalDisconnect = 7,
  Disable = 125,
  Unbound = 305,
  AlreadyBound = 306,
};

namespace NetNotifyPublic {

using NotifyPublic::SHOW_WAITING;
inline constexpr Notice<> HIDE_WAITING{"HIDE_WAITING"};
inline constexpr Notice<int> SHOW_RECONNECT{"SHOW_RECONNECT"};  // the number of the attempt
inline constexpr Notice<> HIDE_RECONNECT{"HIDE_RECONNECT"};
inline constexpr Notice<> HEART_BEAT_RESP{"HEART_BEAT_RESP"};
inline constexpr Notice<PB::Proto::KickOutPush> KICK_OUT_PUSH{"KICK_OUT_PUSH"};
inline constexpr Notice<int> NET_ERROR_CODE{"NET_ERROR_CODE"};  // as the server sent it
inline constexpr Notice<NetErrorType> NET_ERROR_TIPS{"NET_ERROR_TIPS"};

// The two replies that open a session.
inline constexpr Notice<PB::Proto::ConnectGameServerResp> CONN_GAME_SERVER_RESP{"CONN_GAME_SERVER_RESP"};
inline constexpr Notice<PB::Proto::EnterGameServerResp> ENTER_GAME_RESP{"ENTER_GAME_RESP"};

}  // namespace NetNotifyPublic
}  // namespace KorvGame
