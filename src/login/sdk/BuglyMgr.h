/*
 * BuglyMgr is the static front that hands a user id on to BuglyInstance, whose Init starts the
 * service.
 */
#pragma once
// Crash reports.

#include "login/sdk/SDKMgr.h"

namespace KorvGame {

class BuglyInstance : public ISDK, public SDKInstance<BuglyInstance> {
 public:
  void Init() override;
  void Destroy() override;
  void SetUserID(const std::string& userID);
};

class BuglyMgr : public SDKInstance<BuglyInstance> {
 public:
  static void SetUserID(const std::string& userID);
};

}  // namespace KorvGame
