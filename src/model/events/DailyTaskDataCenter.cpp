/*
 * Keeps the day's chore counts and chest states in two maps by id, next to the total score. A full
 * list replaces the contents through the Reset methods, while UpdateItems and UpdateBoxState
 * change single entries.
 */
#include "model/events/DailyTaskDataCenter.h"

#include "protocol/DailyTask.pb.h"

namespace KorvGame {

int DailyTaskDataCenter::GetDicData(int id) const {
  HOTFIX(this, id);
  const auto found = dicTaskFinishedNum.find(id);
  // A chore that the server never listed counts as done zero times.
  return found == dicTaskFinishedNum.end() ? 0 : found->second;
}

bool DailyTaskDataCenter::GetBoxState(int id) const {
  HOTFIX(this, id);
  const auto found = dicBoxState.find(id);
  return found == dicBoxState.end() || found->second;
}

void DailyTaskDataCenter::UpdateBoxState(int id) {
  HOTFIX(this, id);
  // The check keeps operator[] from adding a chest that wasn't in the last list.
  if (dicBoxState.contains(id)) dicBoxState[id] = true;
}

void DailyTaskDataCenter::ResetBoxState(const google::protobuf::RepeatedPtrField<PB::Proto::BoxState>& list) {
  HOTFIX(this, list);
  dicBoxState.clear();
  for (auto& box : list) dicBoxState[box.box_id()] = box.state();
}

void DailyTaskDataCenter::ResetData(const Chores& list) {
  HOTFIX(this, list);
  dicTaskFinishedNum.clear();
  UpdateItems(list);
}

void DailyTaskDataCenter::UpdateItems(const Chores& list) {
  HOTFIX(this, list);
  // Merges: chores missing from the list keep their count, which is why ResetData clears first.
  for (auto& chore : list) dicTaskFinishedNum[chore.task_id()] = chore.finished_num();
}

void DailyTaskDataCenter::UpdateTotalScore(int score) {
  HOTFIX(this, score);
  total_score = score;
}

int DailyTaskDataCenter::GetTotalScore() const {
  HOTFIX(this);
  return total_score;
}

}  // namespace KorvGame
