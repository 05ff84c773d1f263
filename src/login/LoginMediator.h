#pragma once
// Leads from the login to the player's first scene, and back into his scene when the connection was lost. The loading
// pipeline has the steps between.

#include "core/Mediator.h"
#include "login/LoginServerMgr.h"
#include "login/LoginWindow.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

namespace PB::Proto {
class ConnectGameServerResp;
class EnterGameServerResp;
}  // namespace PB::Proto

class LoginMediator : public WindowMediator<LoginMediator, LoginWindow> {
 public:
  LoginMediator();

  void Login(const std::string& userName);

 private:
  using ConnectGameServerResp = PB::Proto::ConnectGameServerResp;
  using EnterGameServerResp = PB::Proto::EnterGameServerResp;

  void HandleShowLoginWin();
  void HandleShowTokenWin();
  void HandleConnectLoginServerResp(const LoginResp& resp);
  void HandleConnectGameServerResp(const ConnectGameServerResp& resp);
  void HandleEnterGameResp(const EnterGameServerResp& resp);

  void ShowServerList();
  void ChangeCurrentServer();

  static void InitData();
  static void SendFirstQueries();
  static void UpdateStores(const EnterGameServerResp& resp);
  static void SendSecondQueries();
  void FirstEntry(const EnterGameServerResp& resp);
  void Reconnected();
};

}  // namespace KorvGame
