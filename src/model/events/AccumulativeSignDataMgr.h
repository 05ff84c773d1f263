#pragma once
// The seven days of signing in that the activity centre offers. They need not follow each other.

#include <optional>
#include <vector>

#include "config/records/CellRecords.pb.h"
#include "core/PlayerStore.h"

namespace KorvGame {

enum class AccumulativeSignState { HasFetched = 1, CanFetched = 2, CanNotFetched = 3 };

// What the server has pushed.
struct AccumulativeSignVO {
  int CurrentDay = 0;  // from 0
  bool IsFetched = false;
};

// One day.
struct AccumulativeSignData {
  std::optional<PB::Table::ItemField> ItemAward;
  AccumulativeSignState FetchedState = AccumulativeSignState::CanNotFetched;
  int TotalTimes = 0;  // its place, from 0
};

// The days, and where the player stands.
class AccumulativeSignDataList {
 public:
  void GeneSignDataLst();
  void UpdateSignState(const AccumulativeSignVO& vo);
  int Count() const;
  AccumulativeSignData* Item(int index);  // none outside the list
  int CountOfSigned() const;

  std::vector<AccumulativeSignData> signDatas;
  int CurrentSignTime = 0;  // moves on with a claim
  bool IsFetched = false;   // today's reward
};

// Holds the list.
class AccumulativeSignDataMgr : public PlayerStore<AccumulativeSignDataMgr> {
 public:
  void Init();
  void Clear();  // the days stay, but nothing is known of them

  AccumulativeSignDataList signDataList;
};

}  // namespace KorvGame
