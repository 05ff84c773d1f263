#pragma once

#include <map>

#include "core/PlayerStore.h"
#include "util/Property.h"

namespace google::protobuf {
template <class T>
class RepeatedPtrField;
}

namespace KorvGame {

namespace PB::Proto {
class BoxState;
class DailyTaskItem;
}  // namespace PB::Proto

// The day's points, and when the day began and ends.
struct DailyTaskVO {
  int total_score = 0, open_time = 0, end_time = 0;
};

// How often each chore was done today, and which chests were claimed.
class DailyTaskDataCenter : public PlayerStore<DailyTaskDataCenter> {
 public:
  using Chores = google::protobuf::RepeatedPtrField<PB::Proto::DailyTaskItem>;

  int GetDicData(int id) const;
  bool GetBoxState(int id) const;  // claimed; so is a chest that the server didn't list
  void UpdateBoxState(int id);
  void ResetBoxState(const google::protobuf::RepeatedPtrField<PB::Proto::BoxState>& list);
  void ResetData(const Chores& list);
  void UpdateItems(const Chores& list);
  void UpdateTotalScore(int score);
  int GetTotalScore() const;

  KORV_STORED(int, ReceiveBoxNum);  // chests that can be claimed now

 private:
  std::map<int, int> dicTaskFinishedNum;
  std::map<int, bool> dicBoxState;
  int total_score = 0;
};

}  // namespace KorvGame
