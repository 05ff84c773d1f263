#pragma once
// Who has donated most, by the period that was asked for.

#include <map>
#include <vector>

#include "core/Proxy.h"
#include "protocol/UnionEconomy.pb.h"
#include "protocol/UnionTypes.h"
#include "util/Property.h"

namespace KorvGame {

class UnionDonateRankProxy : public BaseProxy<UnionDonateRankProxy> {
 public:
  using Ranking = std::vector<PB::Proto::UnionDonateRank>;

  std::map<UnionDonateRankType, Ranking> UnionDonateRankDic;
  KORV_PROPERTY(UnionDonateRankType, RankType, mRankType)

  void OnRegister() override;
  void SendUnionDonateRankReq(UnionDonateRankType rankType);
  void UpdateDonateRankData(UnionDonateRankType type, Ranking list);
  void SortDonateRank(Ranking& list);
  void ResetRankType();
  int GetDonateRankDataCount() const;                                     // 0 until the list has come
  const PB::Proto::UnionDonateRank* GetItemDataByIndex(int index) const;  // from 0
  int GetSelfRank() const;                                                // from 1; -1 when he is not in the list

 private:
  void HandleUnionDonateRankResp(const PB::Proto::UnionDonateRankResp& resp);

  UnionDonateRankType mRankType = UnionDonateRankType::Daily;
};

}  // namespace KorvGame
