// Ties the player's game to accounts of other services, changes to the game that such an account leads to, and begins a
// new one. It has no window: it asks with message boxes, and ends at the login.

#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "login/AccountDataMgr.h"
#include "login/AccountNotifyPublic.h"
#include "login/FromAbove.h"
#include "login/LoginServerMgr.h"
#include "login/LoginServerProxy.h"
#include "net/NetNotifyPublic.h"
#include "state/UserDataMgr.h"
#include "ui/LocalizationMgr.h"
#include "ui/MsgBoxBase.h"
#include "ui/UIUtil.h"

namespace KorvGame {

// Each request runs in three stages: a Handle method checks the state and asks the player, a
// sender passes the request to LoginServerProxy, and an On method takes the reply. A reply can be
// null, so the On methods test for that before they read a field.
class AccountMediator : public BaseMediator<AccountMediator, Component> {
 public:
  AccountMediator() {
    On(AccountNotifyPublic::BIND_ACCOUNT_ACTION, &AccountMediator::HandleBind);
    On(AccountNotifyPublic::CHANGE_ACCOUNT_ACTION, &AccountMediator::HandleChange);
    On(AccountNotifyPublic::GIVEUP_ACCOUNT_ACTION, &AccountMediator::HandleGiveup);
    On(AccountNotifyPublic::RESTART_GAME, &AccountMediator::RestartGame);
  }

 private:
  void HandleBind(TokenType type);
  void HandleChange(TokenType type);
  void HandleGiveup(int serverID);

  void Binding(const AccountVO& account);
  void Unbundling(TokenType type);
  void ChangeAccount(const AccountVO& account);
  void GiveupAccount(int serverID);
  void OnBinding(const BindingResp* resp);
  void OnUnbundling(const UnbundlingResp* resp);
  void OnChangeAccount(const ChangeAccountResp* resp);
  void OnGiveupAccount(const GiveupAccountResp* resp);

  // `then` is the step that goes on with the account once the player has signed in: Binding when
  // tying, ChangeAccount when changing the game.
  void SignIn(TokenType type, void (AccountMediator::*then)(const AccountVO&));
  void RestartGame();

  bool isGivingUp_ = false;  // until the login service has answered
};
KORV_MEDIATOR(AccountMediator)

namespace {

MsgBoxRef Ask(const std::string& key, uint8_t boxType = MB::COMMON, const std::string& confirm = "") {
  return UIMgr::Instance()->MsgBox(UIUtil::XLAT(key), UIUtil::XLAT("Caveat"), boxType, confirm);
}

// The game that another account leads to; the box's title names the account's kind.
template <class Resp>
MsgBoxRef ShowGame(const char* titleKey, const Resp& resp, uint8_t boxType) {
  auto line = [](const char* key, const std::string& value) {
    return LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT(key), value);
  };
  // The name is text that a player chose, so its markup is escaped before it goes into the box.
  // The kingdom and the level are numbers and need no escaping.
  const std::string summary = line("KingDom", std::to_string(resp.order())) + "\n" +
                              line("Name", EscapeMarkup(resp.name())) + "\n" +
                              line("LordClass", std::to_string(resp.level()));
  const std::string kind = AccountDataMgr::GetTokenTypeDesc(TokenType(resp.tokentype()));
  const MsgBoxRef box = UIMgr::Instance()->MsgBox(summary, Format(UIUtil::XLAT(titleKey), kind), boxType);
  // The box may be missing, so it is tested before its text is aligned. The reference is returned
  // for OnChangeAccount, which hangs its confirm step on it.
  if (box) box.Get()->SetContentAlignLeft();
  return box;
}

// With a success comes the token that the device keeps from then on.
bool HasSucceeded(const auto& resp) {
  // A Success with an empty token counts as a failure here, so the callers don't overwrite the
  // saved account with nothing.
  return resp.result() == int(NetErrorType::Success) && !resp.token().empty();
}

// Never with the token.
template <class Resp>
std::string Failure(const char* what, const Resp& resp, int userId) {
  // The user id is passed separately because it comes from different places: OnGiveupAccount takes
  // it from UserDataMgr, the other callers from the reply.
  return Format("{0} Error Result={1} UserId={2} TokenType={3}", what, resp.result(), userId, resp.tokentype());
}

}  // namespace

// Players sign in at the other services; the login window's typed accounts can't be tied.
void AccountMediator::SignIn(TokenType type, void (AccountMediator::*then)(const AccountVO&)) {
  HOTFIX(this, type, then);
  // In another login mode this ends silently: no sign-in, no message, and `then` doesn't run.
  if (LoginServerMgr::GameLogin() != LoginModel::Token) return;
  // Without an account the player gets a message and no request goes to the login service. The
  // cast to void is needed because Ask returns a box while `then` returns nothing, and both arms
  // of the conditional must agree.
  AccountDataMgr::GetThirdToken(type, {this, [this, then](const AccountDataMgr::AccountPtr& account) {
                                         account ? (this->*then)(*account)
                                                 : void(Ask("account_getinfo_failure", MB::CONFIRM));
                                       }});
}

// Reached through the RESTART_GAME notice and from two replies, those for a changed and for a new
// game. Both replies save the account before they call this, so the login begins with the new one
// on the device.
void AccountMediator::RestartGame() {
  HOTFIX(this);
  if (Above::NewbieGuideDataMgr::IsOpenNewbieGuide()) {
    // The flag is cleared before the notice goes out, so whoever hears the notice already finds
    // the guide marked as closed.
    Above::NewbieGuideDataMgr::SetIsOpenNewbieGuide(false);
    SendNotification(NotifyPublic::HIDE_NEWBIEGUIDE);
  }
  SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
}

// ---- tying and untying ----

void AccountMediator::HandleBind(TokenType type) {
  HOTFIX(this, type);
  const auto account = AccountDataMgr::Instance()->GetAccountVO(type);
  if (!account) return;
  // The state picks the direction. An untied account needs a sign-in first, because the binding
  // request is built from the account that comes out of it. Untying needs only the type, so a
  // confirmed question is enough.
  if (!account->State) return SignIn(type, &AccountMediator::Binding);
  Ask("DangerousTips").OnConfirm({this, [this, type] { Unbundling(type); }});
}

void AccountMediator::Binding(const AccountVO& account) {
  HOTFIX(this, account);
  // The request is built from the account at once and the reference isn't kept, so the account
  // needn't outlive this call.
  LoginServerProxy::Instance()->Binding(BindingReq(account), {this, &AccountMediator::OnBinding});
}

void AccountMediator::OnBinding(const BindingResp* resp) {
  HOTFIX(this, resp);
  if (!resp) return Debuger::LogError("Binding Error Result Is Null");
  if (HasSucceeded(*resp)) {
    ToastOfKey("account_bind_success");
    LoginDataMgr::SaveAccount(TokenType(resp->tokentype()), resp->token());
    // Just this one account changes, so the overload for a single type is enough. The notice
    // follows the update because the settings window redraws from AccountDataMgr when it hears it.
    AccountDataMgr::Instance()->UpdateAccountState(TokenType(resp->tokentype()), true);
    SendNotification(AccountNotifyPublic::PUSH_BIND_ACCOUNT);
  } else if (resp->result() == int(NetErrorType::AlreadyBound)) {
    // The account already leads to another game. That game is shown for information, and nothing
    // is saved or changed.
    ShowGame("Account_Bound", *resp, MB::CONFIRM);
  } else {
    Debuger::LogError(Failure("Binding", *resp, resp->userid()));
  }
}

void AccountMediator::Unbundling(TokenType type) {
  HOTFIX(this, type);
  // Untying doesn't pass through SignIn, so the test of the login mode is repeated here.
  if (LoginServerMgr::GameLogin() != LoginModel::Token) return;
  LoginServerProxy::Instance()->Unbundling(UnbundlingReq(type), {this, &AccountMediator::OnUnbundling});
}

void AccountMediator::OnUnbundling(const UnbundlingResp* resp) {
  HOTFIX(this, resp);
  if (!resp) return Debuger::LogError("Unbundlin Error Result Is Null");
  if (!HasSucceeded(*resp)) return Debuger::LogError(Failure("Unbundling", *resp, resp->userid()));
  ToastOfKey("account_unbind_success");
  // What is saved is the type and token that the reply names, not the type that the player asked
  // to untie.
  LoginDataMgr::SaveAccount(TokenType(resp->tokentype()), resp->token());
  // The reply brings the list of ties that remain, and it replaces the states as a whole: an
  // account missing from it becomes untied.
  AccountDataMgr::Instance()->UpdateAccountState(resp->binds());
  SendNotification(AccountNotifyPublic::PUSH_BIND_ACCOUNT);
}

// ---- changing to another game ----

void AccountMediator::HandleChange(TokenType type) {
  HOTFIX(this, type);
  // A game with a tied account goes straight to the sign-in; one without gets a warning first.
  // Both ways lead to the same ChangeAccount.
  if (AccountDataMgr::Instance()->GetIsAccountBind()) return SignIn(type, &AccountMediator::ChangeAccount);
  Ask("NotTiedTips").OnConfirm({this, [this, type] { SignIn(type, &AccountMediator::ChangeAccount); }});
}

void AccountMediator::ChangeAccount(const AccountVO& account) {
  HOTFIX(this, account);
  LoginServerProxy::Instance()->ChangeAccount(ChangeAccountReq(account), {this, &AccountMediator::OnChangeAccount});
}

void AccountMediator::OnChangeAccount(const ChangeAccountResp* resp) {
  HOTFIX(this, resp);
  if (!resp) return Debuger::Log("ChangeAccount Error Result Null");
  const auto type = TokenType(resp->tokentype());
  if (HasSucceeded(*resp)) {
    // The player confirms after this method has returned, so the type and token are copied into
    // the callback instead of being read through resp. Until then the device keeps its old
    // account.
    ShowGame("Found_Account_Process", *resp, MB::NO_CANCEL_COMMON)
        .OnConfirm({this, [this, type, token = resp->token()] {
                      LoginDataMgr::SaveAccount(type, token);
                      RestartGame();
                      ToastOfKey("switch_account_success");  // no window outlives that
                    }});
  } else if (resp->result() == int(NetErrorType::Unbound)) {
    // The account leads to no game. In this case the token field is shown to the player, masked by
    // GetMuskedStr. Masking comes before escaping, since a mask laid over escaped text could cut
    // an escape in two.
    const std::string title = Format(UIUtil::XLAT("Not_Found_Account_Process"), AccountDataMgr::GetTokenTypeDesc(type));
    UIMgr::Instance()->MsgBox(
        LocalizationMgr::ConcatLanguageText(UIUtil::XLAT("Not_Found_Account_Process_Tips"),
                                            EscapeMarkup(AccountDataMgr::GetMuskedStr(resp->token()))),
        title, MB::CONFIRM);
  } else {
    Debuger::Log(Failure("ChangeAccount", *resp, resp->userid()));
  }
}

// ---- a new game ----

void AccountMediator::HandleGiveup(int serverID) {
  HOTFIX(this, serverID);
  // While a request is under way no question is even asked. GiveupAccount tests the flag again,
  // because two boxes may have been opened before either was confirmed.
  if (isGivingUp_) return;
  const Action giveUp{this, [this, serverID] { GiveupAccount(serverID); }};
  if (AccountDataMgr::Instance()->GetIsAccountBind()) {
    Ask("start_newgame_bounded").OnConfirm(giveUp);
  } else {
    // A game that is tied to nothing takes two confirmations, a tied one takes one. The second box
    // opens from the first one's confirm step, so cancelling either sends nothing.
    Ask("start_newgame_first_txt")
        .OnConfirm({this, [giveUp] {
                      Ask("start_newgame_second_txt", MB::COMMON, "start_newgame_reset_button").OnConfirm(giveUp);
                    }});
  }
}

void AccountMediator::GiveupAccount(int serverID) {
  HOTFIX(this, serverID);
  // The exchange sets the flag and returns its old value in one step: the first confirmation gets
  // false and sends the request, a second one gets true and stops.
  if (std::exchange(isGivingUp_, true)) return;
  LoginServerProxy::Instance()->GiveupAccount(GiveupAccountReq(serverID), {this, &AccountMediator::OnGiveupAccount});
}

void AccountMediator::OnGiveupAccount(const GiveupAccountResp* resp) {
  HOTFIX(this, resp);
  // Cleared before the reply is looked at, so that the player can try again after a null or failed
  // one.
  isGivingUp_ = false;
  if (!resp) return Debuger::LogError("GiveupAccount Error Result Is Null");
  // A game of this very device needs no token but the device's own.
  const auto type = TokenType(resp->tokentype());
  // With Success, type Default and an empty token, HasSucceeded is false but this is true, and the
  // device id is saved as the token. With Success, another type and an empty token, both are false
  // and the reply is logged as an error.
  const bool isDevices = resp->result() == int(NetErrorType::Success) && type == TokenType::Default;
  if (!isDevices && !HasSucceeded(*resp))
    return Debuger::LogError(Failure("GiveupAccount", *resp, UserDataMgr::Instance()->UserID()));
  LoginDataMgr::SaveAccount(type, isDevices ? LoginServerMgr::LoginInfo()->deviceid() : resp->token());
  RestartGame();
  ToastOfKey("start_newgame_reset_success");
}

}  // namespace KorvGame
