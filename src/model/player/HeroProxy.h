#pragma once
// The service of the lord's attributes and of his short profile.

#include <vector>

#include "core/Proxy.h"

namespace KorvGame {

namespace PB::Proto {
class AttributeResp;
class PushAttributes;
class PushShortInfo;
class RankChartLordResp;
class RankChartUnionResp;
}  // namespace PB::Proto

class HeroProxy : public BaseProxy<HeroProxy> {
 public:
  void OnRegister() override;
  void SendQueryHeroAttrReq(const std::vector<int>& indexLst);  // the answer is in LordDataCenter

  // The replies to these go to RankProxy, which keeps the charts.
  void SendRankChartLordReq(int type);
  void SendRankChartUnionReq(int type);
  void HandleRankChartLordResp(const PB::Proto::RankChartLordResp& resp);
  void HandleRankChartUnionResp(const PB::Proto::RankChartUnionResp& resp);

 private:
  void HandleAttributeResp(const PB::Proto::AttributeResp& resp);
  void HandlePushAttributes(const PB::Proto::PushAttributes& push);
  void HandlePushShortInfo(const PB::Proto::PushShortInfo& push);

  bool bFirst = true;  // the profile that the game starts with is no news
};

}  // namespace KorvGame
