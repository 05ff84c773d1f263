/*
 * Fills the login window, checks the typed account and broadcasts it. The window does not log in
 * by itself: OnLogin sends the Login notice, and whoever hears it does the rest. The endpoint's
 * name and the remember flag live in LoginServerMgr.
 */
#include "login/LoginWindow.h"

#include <charconv>

#include "login/LoginRequests.h"
#include "login/LoginServerMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/BaseUtil.h"

namespace KorvGame {

KORV_COMPONENT(LoginWindow)

namespace {

// An account is a name, or a name, "_" and the id of a kingdom.
bool IsAccount(const std::string& text) {
  // "tom" passes and so does "tom_12". "tom_" has no number to read, and in "tom_1_2" the reading
  // stops at the second "_", so end is not last: one comparison refuses both letters after the
  // number and a second underscore.
  const size_t mark = text.find('_');
  if (mark == text.npos) return true;
  int kingdom;
  const char *first = text.data() + mark + 1, *last = text.data() + text.size();
  const auto [end, error] = std::from_chars(first, last, kingdom);
  return error == std::errc() && end == last;
}

}  // namespace

void LoginWindow::OnInit() {
  HOTFIX(this);
  Trans()["Title/TitleLabel"].SetText(UIUtil::XLAT("Login"));
  Trans()["User/Label"].SetText(UIUtil::XLAT("Account"));
  Trans()["Remember/Label"].SetText(UIUtil::XLAT("Loginwarn"));
  Trans()["LoginBtn/Label"].SetText(UIUtil::XLAT("Login", true, true));
  ShowServerName();
  const bool isRemembered = LoginServerMgr::IsRemember() == 1;
  if (Input* user = Trans()["User"].input()) {  // its text is the label "User/Name"
    user->SetPlaceholder(UIUtil::XLAT("AccountInput"));
    // For a Default login, LoginInfo has just put the device id into the token, so that is the
    // text shown.
    user->SetValue(isRemembered ? LoginServerMgr::LoginInfo()->token() : "");
  }
  if (Toggle* remember = Trans()["Remember"].toggle()) remember->SetValue(isRemembered);
}

void LoginWindow::OnInitEvent() {
  HOTFIX(this);
  Trans()["Remember"].SetToggleOnChange({this, &LoginWindow::OnRemember});
  Trans()["ServerBtn"].SetOnClick({this, &LoginWindow::OnServer});
  Trans()["LoginBtn"].SetOnClick({this, &LoginWindow::OnLogin});
  Trans()["User"].SetInputOnSubmit({this, &LoginWindow::OnLogin});
}

void LoginWindow::SetIsClick(bool flag) {
  HOTFIX(this, flag);
  _isClick = flag;
}

void LoginWindow::ShowServerName() {
  HOTFIX(this);
  Trans()["ServerBtn/Name"].SetText(LoginServerMgr::ServerName());
}

void LoginWindow::OnRemember() {
  HOTFIX(this);
  LoginServerMgr::SetIsRemember(Trans()["Remember"].toggle()->Value());
}

void LoginWindow::OnServer() {
  HOTFIX(this);
  Broadcast(ShowServerList);
}

void LoginWindow::OnLogin() {
  HOTFIX(this);
  const Input* input = Trans()["User"].input();
  // Button and submit key both end here. The window only reads _isClick; its owner sets and clears
  // it through SetIsClick.
  if (_isClick || !input) return;
  const std::string user = input->Value();
  // Asked before IsAccount, which finds no "_" in an empty text and would let it pass.
  if (user.empty()) {
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("AccountInput"), MB::NO_CANCEL_COMMON);
  } else if (!IsAccount(user)) {
    UIMgr::Instance()->MsgBox(UIUtil::XLAT("帐号只能有一个下划线且右侧为王国ID"), MB::NO_CANCEL_COMMON);
  } else {
    Broadcast(Login, user);
  }
}

}  // namespace KorvGame
