#pragma once
// What the account windows and their controllers tell each other.

#include "core/Notice.h"
#include "login/AccountVO.h"
#include "net/NetNotifyPublic.h"

namespace KorvGame::PB::Login {
class LoginResp;
}

namespace KorvGame::AccountNotifyPublic {

inline constexpr Notice<TokenType> BIND_ACCOUNT_ACTION{"BIND_ACCOUNT_ACTION"};      // or untie, when it is tied
inline constexpr Notice<TokenType> CHANGE_ACCOUNT_ACTION{"CHANGE_ACCOUNT_ACTION"};  // to the game it is tied to
inline constexpr Notice<int> GIVEUP_ACCOUNT_ACTION{"GIVEUP_ACCOUNT_ACTION"};        // a new game on that server
inline constexpr Notice<> RESTART_GAME{"RESTART_GAME"};
inline constexpr Notice<> PUSH_BIND_ACCOUNT{"push_bind_account"};  // an account was tied or untied

inline constexpr Notice<> SHOW_ACCOUNT_SET_WND{"show_account_set_wnd"};
inline constexpr Notice<> SHOW_BIND_ACCOUNT_WND{"show_bind_account_wnd"};
inline constexpr Notice<> SHOW_SWITCH_ACCOUNT_WND{"show_switch_account_wnd"};
inline constexpr Notice<> SHOW_ACCOUNT_SERVER_WND{"show_account_server_wnd"};  // the choice of a kingdom

// On the way into the game: the login service's reply, and those of the servers.
inline constexpr Notice<PB::Login::LoginResp> CONN_LOGIN_SERVER_RESP{"CONN_LOGIN_SERVER_RESP"};
using NetNotifyPublic::CONN_GAME_SERVER_RESP, NetNotifyPublic::ENTER_GAME_RESP;
inline constexpr Notice<> CONN_CHAT_SERVER_RESP{"CONN_CHAT_SERVER_RESP"};  // nobody has to wait for the chat

}  // namespace KorvGame::AccountNotifyPublic
