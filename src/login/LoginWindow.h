#pragma once
// Where a tester types his account and picks an endpoint. Players sign in without it.

#include "ui/UIBase.h"

namespace KorvGame {

class LoginWindow : public Mediated<UIBase> {
 public:
  static constexpr Notice<std::string> Login{"Login"};  // the typed account
  static constexpr Notice<> ShowServerList{"ShowServerList"};

  void OnInit() override;
  void OnInitEvent() override;
  void SetIsClick(bool flag);  // a login is under way
  void ShowServerName();

 private:
  void OnRemember();
  void OnServer();
  void OnLogin();
  bool _isClick = false;
};

}  // namespace KorvGame
