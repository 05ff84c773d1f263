/*
 * Keeps what the server says about the leaderboards and hands it to lists row by row.
 * UpdateRankInfo fills the player's places by board type, while the two Adapt methods replace the
 * rows of one kind of board and sort them. GetDataCount chooses between the two lists by
 * rankState, which has to be set by the caller.
 */
#include "model/events/RankDataCenter.h"

#include <algorithm>

#include "protocol/Rank.pb.h"

namespace KorvGame {

int RankDataCenter::GetRank(int type) const {
  HOTFIX(this, type);
  const auto found = dicRankInfo.find(type);
  // A stored 0 is shown as 1 and a stored 4 as 5; a board that was never reported gives -1, just
  // like a stored -1.
  return found == dicRankInfo.end() || found->second == -1 ? -1 : found->second + 1;
}

void RankDataCenter::UpdateRankInfo(const PB::Proto::RankChartInfoResp& resp) {
  HOTFIX(this, resp);
  // Boards that the reply does not name keep their earlier place.
  for (auto& place : resp.rank_info_lst()) dicRankInfo[place.type()] = place.ranking();
}

void RankDataCenter::AdaptLordRank(const PB::Proto::RankChartLordResp& resp) {
  HOTFIX(this, resp);
  rank = resp.self_rank();
  ResetLordRankLst();
  for (auto& row : resp.rank_lst())
    lordRankVOLst.push_back({row.id(), row.ranking(), row.union_abbr(), row.player_name(), row.val(), row.icon_id()});
  SortLordRankLst();
}

void RankDataCenter::AdaptUnionRank(const PB::Proto::RankChartUnionResp& resp) {
  HOTFIX(this, resp);
  rank = resp.union_rank();
  ResetUnionRankLst();
  // The value shown is val2 when it is positive, else val.
  for (auto& row : resp.rank_lst())
    unionRankVOLst.push_back({row.id(), row.ranking(), row.flag(), row.union_name(), row.union_abbr(),
                              row.union_leader_name(), row.val2() > 0 ? row.val2() : row.val()});
  SortUnionRankLst();
}

void RankDataCenter::SortLordRankLst() {
  HOTFIX(this);
  // Rows with equal places stay in the order they were sent.
  std::ranges::stable_sort(lordRankVOLst, {}, &LordRankVO::Ranking);
}

void RankDataCenter::SortUnionRankLst() {
  HOTFIX(this);
  std::ranges::stable_sort(unionRankVOLst, {}, &UnionRankVO::Ranking);
}

void RankDataCenter::ResetLordRankLst() {
  HOTFIX(this);
  lordRankVOLst.clear();
}

void RankDataCenter::ResetUnionRankLst() {
  HOTFIX(this);
  unionRankVOLst.clear();
}

int RankDataCenter::GetDataCount() const {
  HOTFIX(this);
  return int(rankState == RankState::Lord ? lordRankVOLst.size() : unionRankVOLst.size());
}

const LordRankVO* RankDataCenter::GetLordRankDataByIndex(int index) const {
  HOTFIX(this, index);
  // Index 1 is the first element. The pointer goes into the vector, so it must not be kept past
  // the next reset or refill.
  return index >= 1 && index <= std::ssize(lordRankVOLst) ? &lordRankVOLst[index - 1] : nullptr;
}

const UnionRankVO* RankDataCenter::GetUnionRankDataByIndex(int index) const {
  HOTFIX(this, index);
  return index >= 1 && index <= std::ssize(unionRankVOLst) ? &unionRankVOLst[index - 1] : nullptr;
}

}  // namespace KorvGame
