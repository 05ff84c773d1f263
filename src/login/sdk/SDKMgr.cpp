/*
 * Keeps the list of service wrappers and the channel of this run in one singleton. Init settles
 * the channel before any wrapper starts, starts the wrappers in the order they were added, and
 * begins the data statistics last. Destroy shuts them down in that same order and then empties the
 * list.
 */
#include "login/sdk/SDKMgr.h"

#include "assets/BaseLoader.h"
#include "login/FromAbove.h"
#include "login/LoginServerMgr.h"
#include "login/sdk/AIHelpMgr.h"
#include "login/sdk/AppsFlyerMgr.h"
#include "login/sdk/BuglyMgr.h"
#include "login/sdk/DataStatisticsMgr.h"
#include "login/sdk/FacebookMgr.h"
#include "login/sdk/GameCenterMgr.h"
#include "login/sdk/GoogleMgr.h"
#include "login/sdk/InstagramMgr.h"
#include "login/sdk/OneSignalMgr.h"
#include "ui/FromAbove.h"

namespace KorvGame {
namespace {

struct State : Singleton<State> {
  // Stands until InitChannel has run, so an earlier question gets Google.
  ChannelType channel = ChannelType::Google;
  // In the order in which they are started and shut down.
  OrderedMap<std::type_index, std::shared_ptr<ISDK>> _sdkDict;

  State() {
    Add<BuglyInstance, GameCenterInstance, GoogleInstance, FacebookInstance, OneSignalInstance, AIHelpInstance,
        AppsFlyerInstance, InstagramInstance>();
  }
  // The fold runs from left to right, so the order of the type arguments becomes the order of
  // starting.
  template <class... T>
  void Add() {
    (_sdkDict.Set(typeid(T), std::make_shared<T>()), ...);
  }
};

}  // namespace

KORV_FILLS(SDKMgr, Channel)

OrderedMap<std::type_index, std::shared_ptr<ISDK>>& SDKMgr::Registered() {
  HOTFIX();
  return State::Instance()->_sdkDict;
}

ChannelType SDKMgr::Channel() {
  HOTFIX();
  return State::Instance()->channel;
}

void SDKMgr::Init() {
  HOTFIX();
  InitChannel();
  for (auto& [type, sdk] : Registered()) sdk->Init();
  DataStatisticsMgr::Init();
}

void SDKMgr::InitChannel() {
  HOTFIX();
  // The login model outranks the platform: LoginModel::Login gives Ostrel even on a phone. Only
  // Android asks its activity.
  State::Instance()->channel = LoginServerMgr::GameLogin() == LoginModel::Login   ? ChannelType::Ostrel
                               : BaseLoader::Platform == RuntimePlatform::IPhone  ? ChannelType::AppleStore
                               : BaseLoader::Platform == RuntimePlatform::Android ? Above::AndroidMyActivity::Channel()
                                                                                  : ChannelType::Google;
}

void SDKMgr::Destroy() {
  HOTFIX();
  for (auto& [type, sdk] : Registered()) sdk->Destroy();
  Registered().Clear();
}

SDKMgr::Data SDKMgr::GetData(const std::map<std::string, FormatArg>& values) {
  HOTFIX(values);
  Data texts;
  for (auto& [name, value] : values) texts[name] = value.Text();
  return texts;
}

}  // namespace KorvGame
