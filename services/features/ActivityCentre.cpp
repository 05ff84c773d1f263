// Which activities are on offer, and which of their red marks the player has seen.

#include <set>

#include "protocol/Activity.pb.h"
#include "protocol/GiftBag.pb.h"
#include "services/Activities.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;

namespace {

constexpr int kMagicMineActivity = 9;
constexpr int kRedMarks = 6;

// Sorted by id, so equal standings give equal bytes, which the comparison in TellActivities needs.
std::map<int, std::function<Standing(Player&)>>& Offered() {
  static std::map<int, std::function<Standing(Player&)>> offered;
  return offered;
}

struct CentreVisits {
  std::string told;
  std::set<int> readMarks;
};

const Feature activityCentre([] {
  OnActivity(kMagicMineActivity, [](Player& p) { return RunsThisWeek(p); });

  OnEnter([](Player& p) {
    auto& visits = p.Of<CentreVisits>();
    // A client that has just entered knows no list yet. With the old one remembered, an unchanged
    // list wouldn't be pushed to it.
    visits.told.clear();
    ActivityGiftRedRemindPush marks;
    for (int type : visits.readMarks) marks.add_read_type_lst(type);
    p.Push(marks);
  });
  OnEntered(TellActivities);

  // The client turns its own calendar first; what the features push after it is of the new day.
  OnNewDay([](Player& p) { p.Push(DailyUpdatePush()); }, Turn::First);
  OnNewDay(TellActivities, Turn::Last);
  // Last, so that the features which count the deed have done so before their standings are asked.
  OnDeed([](Player& p, Deed, int64_t, int) { TellActivities(p); }, Turn::Last);
  OnAttributesChanged([](Player& p) { p.AfterAnswer(TellActivities); });  // his castle and his power are rewarded

  On([](Player& p, const ActivityGiftRedRemindReadReq& ask, ActivityGiftRedRemindReadResp&) {
    Require(ask.type() >= 0 && ask.type() < kRedMarks);
    p.Of<CentreVisits>().readMarks.insert(ask.type());
  });

  On([](Player& p, const ActivityListReq&, ActivityListResp& answer) {
    for (auto& [id, standing] : Offered()) {
      if (standing(p).status != Standing::kRunning) continue;
      auto& running = *answer.add_start_activity_list();
      running.set_activity_id(id);
      // The midnight that began today, whatever the activity's own beginning is.
      running.set_satrt_time(Midnight(p.realm) - kSecondsADay);
    }
  });

  On([](Player& p, const MagicminActivityReq&, MagicminActivityResp& answer) {
    std::optional<Position> mine;
    OnWhereIsMagicMine.Tell(p, mine);
    answer.set_is_magicmin(mine.has_value());
    if (mine) *answer.mutable_pos() = *mine;
  });
});

}  // namespace

// Counts midnights, not spans of 24 hours: for a realm opened an hour before midnight, day 1
// begins an hour later. The opening day is 0.
int DayOf(Realm& realm) {
  return realm.Now() / kSecondsADay - realm.OpenedAt() / kSecondsADay;
}

// The coming midnight. At midnight exactly it is a whole day away.
int Midnight(Realm& realm) {
  return (realm.Now() / kSecondsADay + 1) * kSecondsADay;
}

// Weeks are counted from the opening day, not from a Monday. On day 9, 9 % 7 + 1 is 3, so the week
// began three days before the coming midnight, with day 7.
Progress ThisWeek(Realm& realm) {
  Progress week;
  week.set_begin_time(Midnight(realm) - (DayOf(realm) % 7 + 1) * kSecondsADay);
  week.set_total_time(7 * kSecondsADay);
  week.set_pass_time(realm.Now() - week.begin_time());
  return week;
}

bool IsNewWeek(Realm& realm) {
  return DayOf(realm) % 7 == 0;
}

// A cycle of two weeks: days 0 to 6 give 1 to 7, days 7 to 13 give 0 for no feast, and day 14
// gives 1 again.
int FeastDay(Realm& realm) {
  const int day = DayOf(realm) % 14 + 1;
  return day <= 7 ? day : 0;
}

Standing RunsThisWeek(Player& p, bool hasReward) {
  const Progress week = ThisWeek(p.realm);
  return {Standing::kRunning, hasReward, week.begin_time() + week.total_time()};
}

void OnActivity(int id, std::function<Standing(Player&)> standing) {
  Offered()[id] = std::move(standing);
}

void TellActivities(Player& p) {
  // Leaves before "told" is touched, or a list that wasn't sent would count as told.
  if (!p.isOnline) return;
  ActivityListPush push;
  for (auto& [id, standingOf] : Offered()) {
    const Standing standing = standingOf(p);
    auto& entry = *push.add_activity_status_info_lst();
    entry.set_activity_id(id);
    entry.set_status(standing.status);
    entry.set_is_draw(!standing.hasReward);
    entry.set_endtime(standing.endTime);
  }
  const std::string list = push.SerializeAsString();
  // The exchange stores the new list and hands back the old one. This runs after every deed and
  // change of attributes, so only a real difference may cause a push.
  if (std::exchange(p.Of<CentreVisits>().told, list) != list) p.Push(push);
}

}  // namespace KorvGame::Services
