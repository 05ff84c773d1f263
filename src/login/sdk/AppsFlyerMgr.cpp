/*
 * Turns the game's milestones into AppsFlyer events. The calls arrive through IDataStatistics, and
 * the overrides here build the event's name and values and pass them to Track, or set the user.
 * Init gives the service its key and app id before starting it. The callbacks component listens
 * for what the service learns of the player's origin and logs it.
 */
#include "login/sdk/AppsFlyerMgr.h"

#include "login/sdk/OutsideSDKs.h"
#include "login/sdk/SDKConfig.h"
#include "state/UserDataMgr.h"
#include "util/EnumName.h"

namespace KorvGame {
namespace {

using Outside::Attribution;
// Guide steps below this one aren't reported: 100 is dropped, 101 goes out.
constexpr int kFirstGuideStep = 101;

}  // namespace

KORV_COMPONENT(AppsFlyerTrackerCallbacks)

void AppsFlyerTrackerCallbacks::Created() {
  HOTFIX(this);
  Outside::AppsFlyer().onConversion.Add({this, &AppsFlyerTrackerCallbacks::OnConversion});
}
void AppsFlyerTrackerCallbacks::OnConversion(bool isKnown, const std::string& text) {
  HOTFIX(this, isKnown, text);
  Debuger::Log(isKnown ? "The player came by {0}" : "Nobody knows how the player came: {0}", text);
}

void AppsFlyerInstance::Init() {
  HOTFIX(this);
  auto& sdk = Outside::AppsFlyer();
  sdk.SetDevKey(SDKConfig::AppsFlyer_DevKey);
  sdk.SetDebug(false);
  sdk.SetAppId(SDKConfig::AppsFlyer_AndroidID);
  // The service gets the callbacks class by name, as text. Taking that text from the type keeps
  // the two in step if the class is renamed.
  sdk.Start(SDKConfig::AppsFlyer_DevKey, ClassName<AppsFlyerTrackerCallbacks>());
}

void AppsFlyerInstance::Destroy() {
  HOTFIX(this);
}

void AppsFlyerInstance::CompletedRegistration(const std::string& eventName) {
  HOTFIX(this, eventName);
  // Sends nothing unless UserDataMgr reports a first time, so this can be called at other sign-ins
  // too.
  if (UserDataMgr::Instance()->IsFirst())
    Outside::AppsFlyer().Track(Attribution::kRegistered, {{Attribution::kRegistrationMethod, eventName}});
}

void AppsFlyerInstance::SetPlayerInfo(const std::string& userID) {
  HOTFIX(this, userID);
  Outside::AppsFlyer().SetUser(userID);
}

void AppsFlyerInstance::OnEnterCityScene(const std::string& eventName) {
  HOTFIX(this, eventName);
  Outside::AppsFlyer().Track(Attribution::kLogin, {{Attribution::kLogin, eventName}});
}

void AppsFlyerInstance::OnCastleLevelUp(int castleLv) {
  HOTFIX(this, castleLv);
  const std::string level = std::to_string(castleLv);
  // The level is part of the event's name, so levels are counted as separate events: level 7 sends
  // "CastleLevelUp7" with the level value "7".
  Outside::AppsFlyer().Track(DataStatisticsConst::CastleLevelUp + level, {{Attribution::kLevel, level}});
}

void AppsFlyerInstance::OnGuideCompleted(int guideID) {
  HOTFIX(this, guideID);
  if (guideID < kFirstGuideStep) return;
  const std::string id = std::to_string(guideID);
  // Step 105 sends the tutorial name followed by "105", with "105" again as the content id.
  Outside::AppsFlyer().Track(Attribution::kTutorial + id,
                             {{Attribution::kSuccess, "1"}, {Attribution::kContentId, id}});
}

void AppsFlyerInstance::OnChargeSuccess(const ChargeInfo& info) {
  HOTFIX(this, info);
  // The values go out as text, the amount and product id included. The quantity is fixed because a
  // ChargeInfo stands for one purchase.
  Outside::AppsFlyer().Track(Attribution::kPurchase, {{Attribution::kContentId, std::to_string(info.PayId)},
                                                      {Attribution::kContentType, EnumName(info.Channel)},
                                                      {Attribution::kRevenue, Format("{0}", info.Amount)},
                                                      {Attribution::kCurrency, info.CoinType},
                                                      {Attribution::kQuantity, "1"}});
}

}  // namespace KorvGame
