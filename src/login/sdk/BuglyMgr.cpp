/*
 * Starts crash reporting and ties the reports to a player's id. SetUserID comes in through the
 * static BuglyMgr and does nothing unless Init has started the service.
 */
#include "login/sdk/BuglyMgr.h"

#include "login/sdk/OutsideSDKs.h"
#include "login/sdk/SDKConfig.h"

namespace KorvGame {

void BuglyInstance::Init() {
  HOTFIX(this);
  Outside::Crashes().Start(SDKConfig::Bugly_AndroidID);
  if (Outside::Crashes().IsStarted()) Outside::Crashes().CaptureExceptions();
}

void BuglyInstance::Destroy() {
  HOTFIX(this);
}

void BuglyInstance::SetUserID(const std::string& userID) {
  HOTFIX(this, userID);
  if (Outside::Crashes().IsStarted()) Outside::Crashes().SetUser(userID);
}

void BuglyMgr::SetUserID(const std::string& userID) {
  HOTFIX(userID);
  Tell(&BuglyInstance::SetUserID, userID);
}

}  // namespace KorvGame
