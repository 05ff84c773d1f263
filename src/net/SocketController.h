#pragma once
// The session with the game server: one connection, kept alive by a heartbeat, and made anew when it dies under a
// running game.

#include <memory>
#include <string>

#include "core/Proxy.h"
#include "engine/Routine.h"
#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame {
enum class NetErrorType;
}

namespace KorvGame::Net {

class SocketAsync;

class SocketController : public Singleton<SocketController> {
 public:
  SocketController();
  ~SocketController() override;

  KORV_READER(std::shared_ptr<SocketAsync>, GameSocket, gameSocket_)
  // From the moment a reconnection begins until it has succeeded, failed or been given up.
  KORV_READER(bool, IsReconnect, isReconnect_)

  // Replaces the connection that there is. The callback hears whether the new one stands, within 10 seconds.
  void InitSocket(ConnectType type, const std::string& ip, int port, Delegate<void(bool)> callback);
  void CloseGameSocket();
  void CloseAllSocket();

  void InitHeartbeat();
  void CloseHeartbeat();
  // Sets the server clock by the frame that was looked at last.
  void SetServerTime();

  // The connection is dead: while a game scene is shown, up to three attempts are made to get back in.
  void InitReconnect();
  // The player is in the game: ends a reconnection, and tells whether this was one.
  void CheckReconnect(Delegate<void(bool)> callback);
  void CloseReconnect(bool isSuccess);

  void NetTips(NetErrorType socketError);  // says nothing while a reconnection may still mend it
  void NetErrorCode(int errorCode);

 private:
  void Reconnect();
  void OnReconnect();
  Routine HeartbeatAction();
  Routine ReconnectAction();

  std::shared_ptr<SocketAsync> gameSocket_;
  RoutineHandle heartbeat_, reconnect_;
  bool isReconnect_ = false;
  int reconnectCount_ = 0;  // an answer for an earlier one is nobody's any more
};

// What the session does about a socket that failed.
class SocketError {
 public:
  // From any thread.
  static void HandleSocketError(NetErrorType socketError, ConnectType connectType, const std::string& errorMessage);
  static void ShowReconnect(ConnectType connectType);
  static void ShowWaiting(ConnectType connectType);

 private:
  static void React(NetErrorType socketError, ConnectType connectType, const std::string& errorMessage);
};

}  // namespace KorvGame::Net
