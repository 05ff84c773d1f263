// Until the login is there: whoever starts the game is a player of the local services at once.

#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "net/FromAbove.h"
#include "net/GameServerProxy.h"
#include "net/NetNotifyPublic.h"
#include "net/SocketController.h"
#include "scenes/Interim.h"
#include "util/Settings.h"

namespace KorvGame {

// Goes from notice to notice: either login window's notice copies the built-in resources, the
// login reply fills what the network asks for and starts the version check, the connection sends
// the enter request, and the reply to that leads to the city.
class LoginMediator : public Mediator {
 public:
  LoginMediator() : Mediator("LoginMediator") {
    On(NotifyPublic::SHOW_LOGIN_WIN, &LoginMediator::Begin);
    On(NotifyPublic::SHOW_TOKEN_WIN, &LoginMediator::Begin);
    On(CONN_LOGIN_SERVER_RESP, &LoginMediator::HandleLogin);
    On(NetNotifyPublic::CONN_GAME_SERVER_RESP, &LoginMediator::HandleConnected);
    On(NetNotifyPublic::ENTER_GAME_RESP, &LoginMediator::HandleEntered);
  }

 private:
  void Begin() { Above::GameLoadMgr::CopyBuiltinResources(); }
  void HandleLogin() {
    Net::FromAbove::UserID = [] { return 10001; };
    Net::FromAbove::GameServer = [] {
      // atoi makes 0 of a setting that is empty or no number.
      return Net::FromAbove::Address{"127.0.0.1", std::atoi(Settings::Text("LocalGamePort").c_str())};
    };
    // Answers at once with a fixed state, without asking any service.
    Net::FromAbove::RefreshServers = [](auto done) { done(1); };
    Above::GameLoadMgr::CheckVersionUpdate();
  }
  void HandleConnected() {
    Net::SocketController::Instance()->SetServerTime();
    GameServerProxy::Instance()->SendEnterGameReq();
  }
  void HandleEntered() {
    // After a reconnect the player stays where he is; only a first entry goes to the city.
    Net::SocketController::Instance()->CheckReconnect([this](bool wasReconnect) {
      if (!wasReconnect) SendNotification(NotifyPublic::GoToCity);
    });
  }
};
KORV_MEDIATOR(LoginMediator)

}  // namespace KorvGame
