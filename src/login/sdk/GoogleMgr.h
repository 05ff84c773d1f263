#pragma once
// Signing in with a Google account.

#include "login/AccountDataMgr.h"
#include "login/sdk/SDKMgr.h"

namespace KorvGame {

class GoogleInstance : public ISDK {
 public:
  void Init() override;
  void Destroy() override;
  void SignIn(AccountDataMgr::SignedIn action);
};

class GoogleMgr : public SDKInstance<GoogleInstance> {
 public:
  static void SignIn(AccountDataMgr::SignedIn action);
};

}  // namespace KorvGame
