#pragma once
// The leaderboards. Places are kept as the server counts them: 0 is the first, -1 is not on the board.

#include <map>
#include <string>
#include <vector>

#include "core/PlayerStore.h"
#include "model/alliance/UnionDataMgr.h"
#include "util/Property.h"

namespace KorvGame {

namespace PB::Proto {
class RankChartInfoResp;
class RankChartLordResp;
class RankChartUnionResp;
}  // namespace PB::Proto

enum class RankInfoType {
  none = 0,
  LordPower = 1,
  LordEliminate = 2,
  LordCastle = 3,
  LordLv = 4,
  UnionPower = 5,
  UnionEliminate = 6,
  PVEWinPass = 7,
  count = 8
};
enum class LordRankType { LordPower = 1, LordEliminate = 2, LordCastle = 3, LordLv = 4 };
enum class UnionRankType { UnionPower = 5, UnionEliminate = 6 };
enum class RankState { none = 0, Lord = 1, Union = 2, count = 3 };

// A row of a lords' board.
struct LordRankVO {
  int UserID, Ranking;
  std::string UnionAbbr, PlayerName;
  int Val, icon;
};

// A row of an alliances' board.
// The player's place on every board, and the rows of the board that he asked for last.
class RankDataCenter : public PlayerStore<RankDataCenter> {
 public:
  int GetRank(int type) const;  // as it is shown: from 1, or -1
  void UpdateRankInfo(const PB::Proto::RankChartInfoResp& resp);
  void AdaptLordRank(const PB::Proto::RankChartLordResp& resp);
  void AdaptUnionRank(const PB::Proto::RankChartUnionResp& resp);
  void SortLordRankLst();
  void SortUnionRankLst();
  void ResetLordRankLst();
  void ResetUnionRankLst();

  int GetDataCount() const;
  // From 1, as lists count their rows; none outside the board.
  const LordRankVO* GetLordRankDataByIndex(int index) const;
  const UnionRankVO* GetUnionRankDataByIndex(int index) const;

  int rank = 0;  // on the last board
  RankState rankState = RankState::none;
  LordRankType lordRankType{};
  UnionRankType unionRankType{};

 private:
  std::vector<LordRankVO> lordRankVOLst;
  std::vector<UnionRankVO> unionRankVOLst;
  std::map<int, int> dicRankInfo;
};

}  // namespace KorvGame
