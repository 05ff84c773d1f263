// The road of a player's first seven days: each opens three tabs of tasks, and their number decides the final reward.

#include "config/records/ActivityRecords.pb.h"
#include "protocol/Activity.pb.h"
#include "services/Activities.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Follows a new player through daily tasks and their rewards. RoadOf records in the player's Road
// which tasks are done, and StateOf and FinalReward only read that record, so callers that need it
// fresh call RoadOf first. Deeds, the turn of a day, entering and claims lead to TellRoad, which
// pushes the unclaimed counts when they differ from the last ones sent.
constexpr int kRoadActivity = 7, kRoadDays = 7, kRoadTabs = 3;

struct Road {
  // A task enters claimed only after done, and neither set shrinks, so comparing their sizes tells
  // whether a reward is waiting.
  std::set<int> done, claimed;
  bool hasFinalReward = false;
  // The last pushed notices in serialized form, which TellRoad compares with the new ones.
  std::string told;
};

const auto& RoadRows() {
  return Table<ActivitySevenData>().pbs();
}

int RoadsEnd(Player& p) {
  return p.madeAt + kRoadDays * kSecondsADay;
}

// The goal is the last argument, which must exist and be a number.
int Goal(const ActivitySevenPB& task) {
  return std::stoi(*task.arg_key().rbegin());
}

// A "build" task with the arguments 5 and 3 wants three unlocked buildings of level 5 or more: the
// first is read here, the last by Goal. Types other than "castle" and "build" must be in kDeeds,
// or at() throws.
int64_t Reached(Player& p, const ActivitySevenPB& task) {
  static const std::map<std::string, Deed> kDeeds = {
      {"train", Deed::Trained}, {"research", Deed::Researched}, {"hunt", Deed::Hunted}, {"gather", Deed::Gathered}};
  auto& city = p.Of<City>();
  if (task.activity_type() == "castle") return city.Level(BuildType::Castle);
  if (task.activity_type() != "build") return Total(p, kDeeds.at(task.activity_type()));
  return std::ranges::count_if(city.buildings, [level = std::stoi(task.arg_key(0))](auto& placed) {
    return !placed.second.is_locked() && LevelOf(placed.second).lv() >= level;
  });
}

// A task counts from its day on, until the road ends.
Road& RoadOf(Player& p) {
  Road& road = p.Of<Road>();
  // Days count from 1, in full days since the player was made: 90,000 seconds after it is day 2.
  const int today = (p.Now() - p.madeAt) / kSecondsADay + 1;
  // Done stays done, even if the count falls later. The test of the day comes first, which also
  // keeps the rows of the final reward out, as their day lies beyond the seventh.
  for (auto& task : RoadRows())
    if (today <= kRoadDays && task.day() <= today && Reached(p, task) >= Goal(task)) road.done.insert(task.id());
  return road;
}

TaskStateInfo StateOf(Player& p, const ActivitySevenPB& task) {
  // The rows of the final reward share this table but are no tasks.
  Require(task.day() <= kRoadDays);
  const Road& road = p.Of<Road>();
  const bool isDone = road.done.contains(task.id());
  TaskStateInfo info;
  info.set_task_id(task.id());
  // Claimed is 1, done but unclaimed 0, unfinished -1.
  info.set_task_state(road.claimed.contains(task.id()) ? 1 : isDone ? 0 : -1);
  info.mutable_proportion()->set_max(Goal(task));
  // Never above the goal: 12 of 10 shows as 10. A done task shows its full goal even if the count
  // has fallen since.
  info.mutable_proportion()->set_num(isDone ? Goal(task) : int(std::min<int64_t>(Reached(p, task), Goal(task))));
  return info;
}

// None before the end, after the claim, and for too few tasks.
const ActivitySevenPB* FinalReward(Player& p) {
  const Road& road = p.Of<Road>();
  if (!p.IsDue(RoadsEnd(p)) || road.hasFinalReward) return nullptr;
  const int count = int(road.done.size());
  // Both bounds belong to the tier, so with 10 and 20 a count of 20 still fits.
  for (auto& tier : RoadRows())
    if (tier.day() > kRoadDays && count >= std::stoi(tier.rests_arg(0)) && count <= std::stoi(tier.rests_arg(1)))
      return &tier;
  return nullptr;
}

// Every tab is named, since the client keeps the marks of those that aren't.
void TellRoad(Player& p) {
  if (p.isResident) return;
  Road& road = RoadOf(p);
  PushSevenDayUnclaimedLst push;
  // Runs over days and tabs in one number: 4 gives day 2, tab 2.
  for (int tab = 0; tab < kRoadDays * kRoadTabs; ++tab) {
    auto& notice = *push.add_unclaimed_lst();
    notice.set_f1(tab / kRoadTabs + 1);
    notice.set_f2(tab % kRoadTabs + 1);
    notice.set_f3(int(std::ranges::count_if(RoadRows(), [&](auto& task) {
      return task.day() == notice.f1() && task.subtype() == notice.f2() && road.done.contains(task.id()) &&
             !road.claimed.contains(task.id());
    })));
  }
  const std::string notices = push.SerializeAsString();
  // The exchange stores the new notices and returns the old, so equal ones are not pushed twice.
  if (std::exchange(road.told, notices) != notices) p.Push(push);
  TellActivities(p);
}

const Feature road([] {
  OnActivity(kRoadActivity, [](Player& p) {
    const Road& road = RoadOf(p);
    const bool hasReward = road.done.size() > road.claimed.size() || FinalReward(p);
    if (p.Now() < RoadsEnd(p)) return Standing{Standing::kRunning, hasReward, RoadsEnd(p)};
    // After the end the activity stays only as long as a reward can be claimed.
    return Standing{hasReward ? Standing::kEnded : Standing::kRemoved, hasReward};
  });
  OnNewPlayer([](Player& p) {
    // The seventh call falls on the road's end, when the final reward falls due.
    for (int day = 1; day <= kRoadDays && !p.isResident; ++day) p.After(day * kSecondsADay, TellRoad);
  });
  OnEntered([](Player& p) {
    // Forgetting the last notices makes TellRoad push them again to a client that has just
    // entered.
    p.Of<Road>().told.clear();
    TellRoad(p);
  });
  OnDeed([](Player& p, Deed, int64_t, int) { p.AfterAnswer(TellRoad); });

  On([](Player& p, const SevenDayActivityTimeReq&, SevenDayActivityTimeResp& answer) {
    answer.set_end_time(RoadsEnd(p));
    answer.set_receive_state(p.Of<Road>().hasFinalReward);
  });

  On([](Player& p, const ActivitySevenDayReq& ask, ActivitySevenDayResp& answer) {
    answer.set_accomplish_num(int(RoadOf(p).done.size()));
    for (int id : ask.task_lst()) *answer.add_task_state_lst() = StateOf(p, RowOf(RoadRows(), id));
    p.AfterAnswer(TellRoad);
  });

  On([](Player& p, const DrawSevenDayActivityReq& ask, DrawSevenDayActivityResp& answer) {
    const auto& task = RowOf(RoadRows(), ask.task_id());
    Road& road = RoadOf(p);
    // The insertion runs only for a done task and fails for one already claimed, so a reward is
    // granted once.
    Require(road.done.contains(task.id()) && road.claimed.insert(task.id()).second, kGone);
    Grant(p, task.reward().items(), answer.mutable_item());
    *answer.mutable_task_state() = StateOf(p, task);
    p.AfterAnswer(TellRoad);
  });

  On([](Player& p, const DrawSevenDayTotalAwardsReq&, DrawSevenDayTotalAwardsResp& answer) {
    // Must be asked before the flag is set, after which it returns null.
    const ActivitySevenPB* tier = FinalReward(p);
    Require(tier, kGone);
    p.Of<Road>().hasFinalReward = true;
    Grant(p, tier->reward().items(), answer.mutable_item());
    p.AfterAnswer(TellActivities);
  });
});

}  // namespace
}  // namespace KorvGame::Services
