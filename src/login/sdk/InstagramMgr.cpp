/*
 * Begins an Instagram sign-in in the phone's host activity and later hands the result to whoever
 * asked. The two halves are joined by _action, which SignIn stores and SignResult calls, so a
 * result counts on a sign-in before it. On channels other than CafeBazaar nothing begins and the
 * action isn't called.
 */
#include "login/sdk/InstagramMgr.h"

#include "login/FromAbove.h"

namespace KorvGame {

void InstagramInstance::Init() {
  HOTFIX(this);
}
void InstagramInstance::Destroy() {
  HOTFIX(this);
}

void InstagramInstance::SignIn(Delegate<void(std::string)> action) {
  HOTFIX(this, action);
  if (SDKMgr::Channel() != ChannelType::CafeBazaar) return;
  // Stored before the login begins, so that it is in place when the answer comes. A new sign-in
  // replaces the one before.
  _action = std::move(action);
  Above::AndroidMyActivity::BeginLoginInstagram();
}

void InstagramInstance::SignResult(const std::string& token) {
  HOTFIX(this, token);
  _action(token);
}

void InstagramMgr::SignIn(Delegate<void(std::string)> action) {
  HOTFIX(action);
  Tell(&InstagramInstance::SignIn, action);
}
void InstagramMgr::SignResult(const std::string& token) {
  HOTFIX(token);
  Tell(&InstagramInstance::SignResult, token);
}

}  // namespace KorvGame
