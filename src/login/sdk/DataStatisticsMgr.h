#pragma once
// A handful of moments that outside statistics hear of. The game tells them here; each sink makes its own events of
// them.

#include <memory>
#include <string>
#include <vector>

#include "core/ChannelType.h"

namespace KorvGame {

struct DataStatisticsConst {
  static constexpr const char* Registration = "Registration";
  static constexpr const char* CastleLevelUp = "CastleLevelUp";
  static constexpr const char* EnterCity = "EnterCity";
  static constexpr const char* SetPlayerInfo = "SetPlayerInfo";
  static constexpr const char* Guide = "Guide";
};

// A completed purchase.
struct ChargeInfo {
  std::string OrderID;
  int PayId = 0;  // of the product
  float Amount = 0;
  std::string CoinType;
  ChannelType Channel = ChannelType::Defult;
};

class IDataStatistics {
 public:
  virtual ~IDataStatistics() = default;
  virtual void CompletedRegistration(const std::string& eventName) = 0;
  virtual void SetPlayerInfo(const std::string& userID) = 0;
  virtual void OnEnterCityScene(const std::string& eventName) = 0;
  virtual void OnCastleLevelUp(int castleLv) = 0;
  virtual void OnGuideCompleted(int guideID) = 0;
  virtual void OnChargeSuccess(const ChargeInfo& info) = 0;
};

class DataStatisticsMgr {
 public:
  static void Init();
  static void UserRegister();
  static void SetPlayerInfo();
  static void OnEnterCityScene();
  static void OnCastleLevelUp(int castleLv);
  static void OnGuideCompleted(int guideID);
  static void OnChargeSuccess(const ChargeInfo& info);
  static ChargeInfo InitSdkData(const std::string& orderID, int payID, float price);
};

}  // namespace KorvGame
