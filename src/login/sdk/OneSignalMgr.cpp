/*
 * Connects the game to push notifications. Init starts the service and adds the handlers, of which
 * the received, opened and permission ones just write to the log. A change of subscription passes
 * the device's push id on to UserDataMgr. The static calls of OneSignalMgr reach the instance
 * through Tell.
 */
#include "login/sdk/OneSignalMgr.h"

#include "login/sdk/OutsideSDKs.h"
#include "login/sdk/SDKConfig.h"
#include "state/UserDataMgr.h"

namespace KorvGame {

void OneSignalInstance::Init() {
  HOTFIX(this);
  auto& push = Outside::Push();
  push.Start(SDKConfig::OneSignal_AndroidID);
  push.onReceived.Add({this, &OneSignalInstance::OnReceived});
  push.onOpened.Add({this, &OneSignalInstance::OnOpened});
  // Keeps notifications from popping up while the player is in the game.
  push.ShowInForeground(false);
  push.onPermission.Add({this, &OneSignalInstance::OnPermission});
  push.onSubscription.Add({this, &OneSignalInstance::OnSubscription});
}

void OneSignalInstance::Destroy() {
  HOTFIX(this);
}

void OneSignalInstance::OnReceived(const std::string& message) {
  HOTFIX(this, message);
  Debuger::Log("Notification received: {0}", message);
}
void OneSignalInstance::OnOpened(const std::string& message, const std::string& button) {
  HOTFIX(this, message, button);
  Debuger::Log("Notification opened: {0}, by the button {1}", message, button);
}
void OneSignalInstance::OnPermission(bool allowed) {
  HOTFIX(this, allowed);
  Debuger::Log("Notifications are {0}", allowed ? "allowed" : "not allowed");
}
void OneSignalInstance::OnSubscription() {
  HOTFIX(this);
  // The event brings no id with it, so the current one is read from the service.
  UserDataMgr::Instance()->UpdatePushPlayerId(GetPushStateUserID());
}

std::string OneSignalInstance::GetPushStateUserID() {
  HOTFIX(this);
  // This is the push service's id for the device, not the player's id in the game.
  return Outside::Push().PlayerId();
}
void OneSignalInstance::ClearOneSignalNotifications() {
  HOTFIX(this);
  // Takes away the notifications that are already on display.
  Outside::Push().ClearShown();
}

std::string OneSignalMgr::GetPushStateUserID() {
  HOTFIX();
  // Tell hands back what the instance's method returns.
  return Tell(&OneSignalInstance::GetPushStateUserID);
}
void OneSignalMgr::ClearOneSignalNotifications() {
  HOTFIX();
  Tell(&OneSignalInstance::ClearOneSignalNotifications);
}

}  // namespace KorvGame
