#pragma once
// The list of the activity centre, to which each feature adds its entries, and the calendar that they share.

#include <functional>
#include <optional>

#include "protocol/CityRecords.pb.h"
#include "protocol/MapRecords.pb.h"
#include "protocol/Records.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

constexpr int kSecondsADay = 86400;

// Days begin at midnight UTC, and are counted from the one on which the server opened.
int DayOf(Realm& realm);
int Midnight(Realm& realm);  // the next one
// What comes round again (the wheel, the feast, the swaps, the rewards for spending) runs a week at a time.
PB::Proto::Progress ThisWeek(Realm& realm);
bool IsNewWeek(Realm& realm);
int FeastDay(Realm& realm);  // from 1; it is held every other week, and 0 in those between

// How an activity stands for one player.
struct Standing {
  enum Status { kRunning = 1, kAnnounced = 2, kForever = 3, kRemoved = 4, kEnded = 5 } status;
  bool hasReward = false;
  int endTime = 0;
};
Standing RunsThisWeek(Player& p, bool hasReward = false);

void OnActivity(int id, std::function<Standing(Player&)> standing);  // by its row of ActivityDataPB
void TellActivities(Player& p);                                      // when one of them has changed

// What the centre and the leaderboards ask of other features; without an answer there is no mine and no place.
inline Hook<Player&, std::optional<PB::Proto::Position>&> OnWhereIsMagicMine;  // of his alliance
inline Hook<Player&, int& /*from 0*/> OnCampaignPlace;

}  // namespace KorvGame::Services
