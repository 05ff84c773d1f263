/*
 * Signs a player in with Google and fills the account record from the result. Init sets the
 * options and then activates the client, and SignIn ends any earlier session before it begins a
 * new one. The caller's action gets the record, or null on failure.
 */
#include "login/sdk/GoogleMgr.h"

#include "login/sdk/OutsideSDKs.h"

namespace KorvGame {

void GoogleInstance::Init() {
  HOTFIX(this);
  auto& google = Outside::Google();
  // The options come before Activate so that the client starts with them. The email has to be
  // asked for because SignIn reads it afterwards.
  google.Configure({.email = true, .serverCode = true, .freshServerCode = false, .idToken = true});
  google.SetDebugLog(Debuger::EnableLog);
  google.Activate();
}

void GoogleInstance::Destroy() {
  HOTFIX(this);
}

// Ends signed out: the game keeps only what the account record holds.
void GoogleInstance::SignIn(AccountDataMgr::SignedIn action) {
  HOTFIX(this, action);
  auto& google = Outside::Google();
  if (google.IsSignedIn()) google.SignOut();
  google.SignIn({this, [action](bool isGood) {
                   if (!isGood) return action(nullptr);
                   auto& google = Outside::Google();
                   auto account = AccountDataMgr::Instance()->GetAccountVO(TokenType::Google);
                   // A player without a Google record gets a new one, which isn't stored here but
                   // reaches the game through action.
                   if (!account) account = std::make_shared<GoogleAccountVO>();
                   account->Token = google.UserId();
                   account->Email = google.Email();
                   // One of the two is enough: an id without an email still counts as signed in,
                   // and only when both are empty does the action get null.
                   action(account->Token.empty() && account->Email.empty() ? nullptr : account);
                   google.SignOut();
                 }});
}

void GoogleMgr::SignIn(AccountDataMgr::SignedIn action) {
  HOTFIX(action);
  Tell(&GoogleInstance::SignIn, action);
}

}  // namespace KorvGame
