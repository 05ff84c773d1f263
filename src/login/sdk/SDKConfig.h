#pragma once
// What the outside services know the game by: settings of the build, by these names.

#include <string>

#include "util/Settings.h"

namespace KorvGame {

struct SDKSetting {
  const char* name;
  operator std::string() const { return Settings::Text(name); }
};

struct SDKConfig {
  static constexpr SDKSetting AIHelp_GameName{"AIHelp_GameName"}, AIHelp_Domain{"AIHelp_Domain"},
      AIHelp_Key{"AIHelp_Key"}, AIHelp_AndroidID{"AIHelp_AndroidID"}, AIHelp_IOSID{"AIHelp_IOSID"},
      AIHelp_WebSID{"AIHelp_WebSID"};
  static constexpr SDKSetting Bugly_AndroidID{"Bugly_AndroidID"}, Bugly_IOSID{"Bugly_IOSID"};
  static constexpr SDKSetting OneSignal_AndroidID{"OneSignal_AndroidID"}, OneSignal_IOSID{"OneSignal_IOSID"};
  static constexpr SDKSetting AppsFlyer_DevKey{"AppsFlyer_DevKey"}, AppsFlyer_AndroidID{"AppsFlyer_AndroidID"},
      AppsFlyer_IOSID{"AppsFlyer_IOSID"};
};

}  // namespace KorvGame
