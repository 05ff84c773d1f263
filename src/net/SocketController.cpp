/*
 * Opens and closes the game connection, keeps a heartbeat on it and drives the attempts to restore
 * it. A failure comes in through SocketError, which moves it to the main thread, or through the
 * dispatcher's silence check, and either may lead to InitReconnect. That asks for the server's
 * state, then starts a routine that calls InitSocket anew until CheckReconnect reports the player
 * back or the attempts run out. isReconnect_ ties these steps together: it blocks a second
 * reconnection, mutes NetTips and ends the routine's loop.
 */
#include "net/SocketController.h"

#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "engine/Guard.h"
#include "net/FromAbove.h"
#include "net/GameServerProxy.h"
#include "net/NetNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "net/ServerState.h"
#include "net/SocketAsync.h"
#include "net/SocketDispatcher.h"
#include "util/Debuger.h"
#include "util/RoutineUtils.h"
#include "util/ThreadMgr.h"
#include "util/TimeDataMgr.h"

namespace KorvGame::Net {
namespace {

constexpr Seconds kHeartbeatWait{30}, kReconnectWait{10};
constexpr float kConnectWait = 10;
constexpr int kAttempts = 3;

}  // namespace

SocketController::SocketController() {
  HOTFIX_CONSTRUCTED(this);
}
SocketController::~SocketController() {
  CloseGameSocket();
}

void SocketController::InitSocket(ConnectType type, const std::string& ip, int port, Delegate<void(bool)> callback) {
  HOTFIX(this, type, ip, port, callback);
  if (type != ConnectType::Game) return;
  CloseGameSocket();
  gameSocket_ = SocketAsync::New(type);
  // The dispatcher must know the number before connecting starts, since it drops numbered frames
  // of any other connection.
  SocketDispatcher::Instance()->SetConnection(gameSocket_->Number);
  gameSocket_->ConnectAction(ip, port, std::move(callback));
  // Where nothing answers at all the system would go on trying for minutes.
  TimeDataMgr::Instance()->DelayedExecute(
      kConnectWait, {this, [this, number = gameSocket_->Number] {
                       // The timer isn't cancelled, so the number is compared: if socket 7 was
                       // replaced by socket 8 within the 10 seconds, the timer set for 7 must
                       // leave 8 alone.
                       if (gameSocket_ && gameSocket_->Number == number && gameSocket_->IsConnecting())
                         gameSocket_->Close();
                     }});
}

void SocketController::CloseGameSocket() {
  HOTFIX(this);
  CloseHeartbeat();
  // The member is emptied before Close runs, so whatever Close sets off finds no session and
  // InitReconnect returns at once.
  if (auto socket = std::exchange(gameSocket_, nullptr)) socket->Close();
  SocketDispatcher::SetConnection(0);
}

void SocketController::CloseAllSocket() {
  HOTFIX(this);
  CloseGameSocket();
}

// ---- heartbeat ----

void SocketController::InitHeartbeat() {
  HOTFIX(this);
  CloseHeartbeat();
  heartbeat_ = RoutineUtils::StartRoutine(HeartbeatAction());
}

void SocketController::CloseHeartbeat() {
  HOTFIX(this);
  std::exchange(heartbeat_, {}).Stop();
}

// Has no exit of its own and runs until CloseHeartbeat stops it. The wait comes first, so the
// first request goes out 30 seconds after the start.
Routine SocketController::HeartbeatAction() {
  HOTFIX_ROUTINE(this);
  for (;;) {
    co_await kHeartbeatWait;
    GameServerProxy::Instance()->SendHeartbeatReq();
    co_await NextFrame{};
  }
}

void SocketController::SetServerTime() {
  HOTFIX(this);
  TimeDataMgr::Instance()->SetServerTime(NetSocketMgr::Instance()->ProtoInfo().ServerTime);
}

// ---- reconnection ----

void SocketController::InitReconnect() {
  HOTFIX(this);
  // Without a socket the session was ended on purpose; its failure may be told only now.
  if (isReconnect_ || !gameSocket_) return;
  if (!Above::SceneMgr::IsGameScene()) {
    CloseGameSocket();
    if (!Above::GameLoadMgr::LostOutsideGame()) NetTips(NetErrorType::ConnectTimeOut);
    return;
  }
  isReconnect_ = true;
  // The count marks whose answer this is: if reconnection 1 is given up and 2 begins, a late
  // answer for 1 finds isReconnect_ true again, but 1 is not 2 and it is dropped.
  Above::GameServerMgr::RefreshServers([this, count = ++reconnectCount_](std::optional<int> state) {
    if (!isReconnect_ || count != reconnectCount_) return;
    // No state at all counts like MAINTAIN or UNACTIVE: nothing is attempted and the login window
    // is asked for.
    if (state && *state != int(ServerState::MAINTAIN) && *state != int(ServerState::UNACTIVE)) {
      Debuger::Log("The game server doesn't answer; connecting again");
      return Reconnect();
    }
    isReconnect_ = false;
    Notify(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
  });
}

void SocketController::Reconnect() {
  HOTFIX(this);
  reconnect_ = RoutineUtils::StartRoutine(ReconnectAction());
}

// Attempts start about 0, 10 and 20 seconds in, and the last one gets its full wait too, so
// failure is declared after about 30. On success CloseReconnect stops the routine in the middle of
// a wait.
Routine SocketController::ReconnectAction() {
  HOTFIX_ROUTINE(this);
  for (int attempt = 1; attempt <= kAttempts && isReconnect_; ++attempt) {
    Debuger::Log("Connecting again, attempt {0}", attempt);
    Above::SceneController::ClearGameData();
    Notify(NetNotifyPublic::SHOW_WAITING);
    co_await EndOfFrame{};
    OnReconnect();
    co_await kReconnectWait;
  }
  if (isReconnect_) CloseReconnect(false);
}

void SocketController::OnReconnect() {
  HOTFIX(this);
  auto server = Above::GameServerMgr::GameServer();
  if (!server) return;
  InitSocket(ConnectType::Game, server->ip, server->port, [](bool isConnected) {
    // A standing connection is only half the way: the reconnection goes on until CheckReconnect is
    // called.
    if (isConnected) GameServerProxy::Instance()->SendConnectGameServerReq();
  });
}

void SocketController::CheckReconnect(Delegate<void(bool)> callback) {
  HOTFIX(this, callback);
  // Read before CloseReconnect clears the flag, as the callback needs the old value.
  const bool wasReconnect = isReconnect_;
  if (wasReconnect) {
    Debuger::Log("Back in the game");
    CloseReconnect(true);
  }
  Guarded("The way into the game", [&] { callback(wasReconnect); });  // the session lives on whatever fails there
  InitHeartbeat();
}

void SocketController::CloseReconnect(bool isSuccess) {
  HOTFIX(this, isSuccess);
  isReconnect_ = false;  // first: the spinner and the tips look at it
  std::exchange(reconnect_, {}).Stop();
  Notify(NetNotifyPublic::HIDE_WAITING);
  if (!isSuccess) NetTips(NetErrorType::ReconnectFail);
}

// ---- what the player hears ----

void SocketController::NetTips(NetErrorType socketError) {
  HOTFIX(this, socketError);
  if (!isReconnect_) Notify(NetNotifyPublic::NET_ERROR_TIPS, socketError);
}

void SocketController::NetErrorCode(int errorCode) {
  HOTFIX(this, errorCode);
  Notify(NetNotifyPublic::NET_ERROR_CODE, errorCode);
}

void SocketError::HandleSocketError(NetErrorType socketError, ConnectType connectType,
                                    const std::string& errorMessage) {
  HOTFIX(socketError, connectType, errorMessage);
  // The capture copies the message text, so the caller's string may be gone by the time React
  // runs.
  ThreadMgr::DispatchToMainThread([=] { React(socketError, connectType, errorMessage); });
}

void SocketError::React(NetErrorType socketError, ConnectType connectType, const std::string& errorMessage) {
  HOTFIX(socketError, connectType, errorMessage);
  if (App::Get().IsQuitting()) return;
  if (!errorMessage.empty()) Debuger::LogError("Socket Exception={0}", errorMessage);
  Debuger::LogError("The {0} connection failed, kind {1}", connectType == ConnectType::Game ? "Game" : "Chat",
                    int(socketError));
  switch (socketError) {
    case NetErrorType::ConnectTimeOut:  // whoever wanted the connection hears of it
    case NetErrorType::ConnectFail:
      return;
    case NetErrorType::SendFail:
      ShowWaiting(connectType);
      return ShowReconnect(connectType);
    case NetErrorType::ReceiveFail:
      return ShowWaiting(connectType);
    case NetErrorType::AbnormalDisconnect:
      return ShowReconnect(connectType);
    default:
      SocketController::Instance()->NetTips(NetErrorType::Unknown);
  }
}

void SocketError::ShowReconnect(ConnectType connectType) {
  HOTFIX(connectType);
  // InitReconnect ignores a call while a reconnection is under way, so several failures in a row
  // start a single one.
  if (connectType == ConnectType::Game) SocketController::Instance()->InitReconnect();
}

void SocketError::ShowWaiting(ConnectType connectType) {
  HOTFIX(connectType);
  if (connectType == ConnectType::Game && Above::SceneMgr::IsGameScene()) Notify(NetNotifyPublic::SHOW_WAITING);
}

}  // namespace KorvGame::Net
