/*
 * Declares the link between the campaign and the server: callers use the Send methods, and the
 * answers come back later through private handlers that OnRegister ties to them.
 */
#pragma once

#include "core/Proxy.h"
#include "protocol/Campaign.pb.h"

namespace KorvGame {

// The campaign's service.
class PVEProxy : public BaseProxy<PVEProxy> {
 public:
  void OnRegister() override;
  void SendPVEStageListReq();
  void SendPVEStageBattleReq();  // against PVEDataMgr::fightStageID, with those chosen in the march window
  // Unlike the single battle, this takes its stage as an argument and adds no troops.
  void SendPVEBatchingBattleReq(int id, int count);
  void SendPVEWinPassRankReq();
  void SendPVEActScoreRankReq();
  void SendPVERankTholdsReq();

 private:
  void HandlePVEStageListResp(const PB::Proto::PVEStageListResp& resp);
  void HandlePVEStageBattleResp(const PB::Proto::PVEStageBattleResp& resp);
  void HandlePVEBatchingBattleResp(const PB::Proto::PVEBatchingBattleResp& resp);
  void HandlePVEWinPassRankResp(const PB::Proto::PVEWinPassRankResp& resp);
  void HandlePVEActScoreRankResp(const PB::Proto::PVEActScoreRankResp& resp);
  void HandlePVERankTholdsResp(const PB::Proto::PVERankTholdsResp& resp);
  // Comes without a request, as does the leaderboard push.
  void HandlePVERemainNumPush(const PB::Proto::PVERemainNumPush& push);
  void HandlePVELeaderboardPush(const PB::Proto::PVELeaderboardPush& push);
};

}  // namespace KorvGame
