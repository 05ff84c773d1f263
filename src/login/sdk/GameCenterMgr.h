#pragma once
// Signing in with Game Center, which this build doesn't offer: nobody is ever called back.

#include "login/AccountDataMgr.h"
#include "login/sdk/SDKMgr.h"

namespace KorvGame {

class GameCenterInstance : public ISDK {
 public:
  void Init() override { HOTFIX(this); }
  void Destroy() override { HOTFIX(this); }
  void SignIn(AccountDataMgr::SignedIn action) { HOTFIX(this, action); }
};

class GameCenterMgr : public SDKInstance<GameCenterInstance> {
 public:
  static void SignIn(AccountDataMgr::SignedIn action) {
    HOTFIX(action);
    Tell(&GameCenterInstance::SignIn, action);
  }
};

}  // namespace KorvGame
