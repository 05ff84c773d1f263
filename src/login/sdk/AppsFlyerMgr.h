#pragma once
// Tells which advertisement brought a player, by what he does in the game.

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

class AppsFlyerMgr : public SDKInstance<AppsFlyerInstance> {};

}  // namespace KorvGame
