/*
 * Declares a push-message wrapper that the SDK manager starts and stops, and a static face through
 * which the rest of the game reaches it, so that callers need not hold the wrapper themselves.
 */
#pragma once
// Push notifications.

#include "login/sdk/SDKMgr.h"

namespace KorvGame {

class OneSignalInstance : public ISDK {
 public:
  void Init() override;
  void Destroy() override;
  std::string GetPushStateUserID();
  void ClearOneSignalNotifications();

 private:
  void OnReceived(const std::string& message);
  void OnOpened(const std::string& message, const std::string& button);
  void OnPermission(bool allowed);
  void OnSubscription();
};

class OneSignalMgr : public SDKInstance<OneSignalInstance> {
 public:
  static std::string GetPushStateUserID();  // empty before the device has subscribed
  static void ClearOneSignalNotifications();
};

}  // namespace KorvGame
