#pragma once
// Signing in with a photo-sharing account, on the one channel that offers it, through the phone's host activity.

#include "login/sdk/SDKMgr.h"

namespace KorvGame {

class InstagramInstance : public ISDK {
 public:
  void Init() override;
  void Destroy() override;
  void SignIn(Delegate<void(std::string)> action);
  void SignResult(const std::string& token);

 private:
  Delegate<void(std::string)> _action;
};

class InstagramMgr : public SDKInstance<InstagramInstance> {
 public:
  static void SignIn(Delegate<void(std::string)> action);
  static void SignResult(const std::string& token);  // the host's answer: a user id, or nothing
};

}  // namespace KorvGame
