#pragma once
// Tells which advertisement brought a player, by what he does in the game.

#include "engine/SceneObject.h"
#include "login/sdk/DataStatisticsMgr.h"
#include "login/sdk/SDKMgr.h"

namespace KorvGame {

class AppsFlyerInstance : public ISDK, public IDataStatistics {
 public:
  void Init() override;
  void Destroy() override;

  void CompletedRegistration(const std::string& eventName) override;
  void SetPlayerInfo(const std::string& userID) override;
  void OnEnterCityScene(const std::string& eventName) override;
  void OnCastleLevelUp(int castleLv) override;
  void OnGuideCompleted(int guideID) override;
  void OnChargeSuccess(const ChargeInfo& info) override;
};

// Hears what the service finds out. It stands on the object that the game begins with.
class AppsFlyerTrackerCallbacks : public Component {
 public:
  void Created() override;

 private:
  void OnConversion(bool isKnown, const std::string& text);
};

class AppsFlyerMgr : public SDKInstance<AppsFlyerInstance> {};

}  // namespace KorvGame
