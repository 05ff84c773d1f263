#pragma once

#include "core/Proxy.h"
#include "model/events/RankDataCenter.h"

namespace KorvGame {

// Asks for the leaderboards; their windows open when the answers are there.
class RankProxy : public BaseProxy<RankProxy> {
 public:
  void OnRegister() override;
  void SendRankChartInfoReq();
  void SendRankChartLordReq(int type);
  void SendRankChartUnionReq(int type);

 private:
  void HandleRankChartInfoResp(const PB::Proto::RankChartInfoResp& resp);
  void HandleRankChartLordResp(const PB::Proto::RankChartLordResp& resp);
  void HandleRankChartUnionResp(const PB::Proto::RankChartUnionResp& resp);
};

}  // namespace KorvGame
