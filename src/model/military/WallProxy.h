#pragma once

#include <optional>

#include "core/Proxy.h"
#include "protocol/Wall.pb.h"

namespace KorvGame {

namespace PB::Proto {
class PushCityFall;
}

// The wall's defence: asked for when its window opens, and counted on from there, second by second.
class WallProxy : public BaseProxy<WallProxy> {
 public:
  std::optional<PB::Proto::WallInfo> CurWallInfo;
  int CountedUntil = 0;  // 0: the record is out of date
  int DefTopLimit = 3000, CurDef = 3000;
  int BuildId = 65, BuildLv = 2, BuildingType = 2;

  void OnRegister() override;

  void SendQueryWallReq();
  void SendFreeRecoveryReq();
  void SendChargeRecoveryReq();
  void SendOutFireReq();

  bool IsBurning(int now) const;
  void Simulate(int now);  // at most one point for each of recovery, fire and a tower's zone

  int GetFixConGoldCoinNum() const;
  int GetFixConRecoverEnduranceNum() const;
  int GetOutFireConGoldCoinNum() const;
  // Seconds a point, and points an hour.
  int GetDefIncTimePerPoint() const;
  int GetDefDecTimePerPoint() const;
  int GetDefDecSpeedPerHour() const;
  int GetResTowerDeTimePerPoint() const;
  int GetResTowerDeTimePerHour() const;

 private:
  void SendRecoveryReq(bool isPay);
  void HandleQueryWallResp(const PB::Proto::WallResp& resp);
  void HandleRecoveryResp(const PB::Proto::RecoveryWallResp& resp);
  void HandleOutFireResp(const PB::Proto::OutFireResp& resp);
  void HandleCityFall(const PB::Proto::PushCityFall& push);
  void Take(const PB::Proto::WallInfo& wall, const Notice<>& news);
};

}  // namespace KorvGame
