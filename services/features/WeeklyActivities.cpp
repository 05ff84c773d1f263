// What begins anew every week: the lucky wheel, the rewards for spending gold, the swaps and the days of the feast.

#include <random>
#include <set>

#include "config/records/ActivityRecords.pb.h"
#include "config/records/GoldActivityRecords.pb.h"
#include "protocol/Activity.pb.h"
#include "services/Activities.h"
#include "services/Rules.h"
#include "util/Whole.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Keeps each player's progress through four weekly activities in one Week record and hands out
// their rewards. Requests check that record against the config tables, mark the reward as claimed
// or the swap as made, and grant the items. The functions given to OnActivity read the same record
// to say how an activity stands, and claims ask for TellActivities after the answer so that this
// is told afresh. Entering the game and the start of a day push the wheel, the swaps and the feast
// days.
constexpr int kSpendingActivity = 21, kSwapActivity = 34, kFeastActivity = 40, kWheelActivity = 41;
constexpr int kWheel = 1, kGroupOfSpins = 5;

// Replaced as a whole when a week begins, so anything that must last longer needs a place of its
// own.
struct Week {
  int spins = 0;
  bool hasFreeSpin = true;  // today
  int64_t goldSpent = 0;
  std::set<int> wheelChests, spendingRewards, feastDays;  // that he has claimed
  // The offer's id, and how often he has taken it.
  std::map<int, int> swaps;
};

// ---- the wheel ----

struct WheelsLuck {
  // Seeded with the player's id, so each player has his own sequence. It stays out of Week, or the
  // weekly reset would start that sequence over.
  explicit WheelsLuck(Player& p) : chance(unsigned(p.id)) {}
  std::mt19937 chance;
};

const GoldTurntableDropPB& Spin(Player& p) {
  const auto& prizes = Table<GoldTurntableDropData>().goldturntabledroppb();
  std::vector<int> weights;
  // Prizes of other wheels get weight 0 instead of being left out, because the number drawn is
  // used as an index into the whole table. With weights 0, 30, 10 the second row comes up three
  // times in four.
  for (auto& prize : prizes) weights.push_back(prize.type() == kWheel ? prize.weight() : 0);
  return prizes[std::discrete_distribution(weights.begin(), weights.end())(p.Of<WheelsLuck>().chance)];
}

bool CanClaim(Player& p, const GoldTurntableRewardPB& chest) {
  return p.Of<Week>().spins >= chest.num() && !p.Of<Week>().wheelChests.contains(chest.id());
}

void TellWheel(Player& p) {
  const Week& week = p.Of<Week>();
  LuckyDrawActivityPush push;
  push.set_activity_type(kWheel);
  push.set_remain_free(week.hasFreeSpin);
  push.set_total_num(week.spins);
  *push.mutable_progress() = ThisWeek(p.realm);
  for (int id : week.wheelChests) push.add_draw_box_lst(id);
  p.Push(push);
}

// ---- spending ----

bool CanClaim(Player& p, const ActivityAccumulateCostPB& step) {
  // The table also holds steps of other activities, and the type keeps them from being claimed
  // here.
  return step.type() == kSpendingActivity && p.Of<Week>().goldSpent >= step.acccost() &&
         !p.Of<Week>().spendingRewards.contains(step.id());
}

bool CanClaimAny(Player& p, const auto& rows) {
  // The type of the row picks the overload of CanClaim, for chests or for spending steps.
  return std::ranges::any_of(rows, [&](auto& row) { return CanClaim(p, row); });
}

// ---- swaps and the feast ----

void TellSwaps(Player& p) {
  ExchangeActivityPush push;
  *push.mutable_progress() = ThisWeek(p.realm);
  for (auto [offer, times] : p.Of<Week>().swaps) AddTo(push.mutable_exchange_num(), offer, times);
  p.Push(push);
}

void TellFeastDays(Player& p) {
  // FeastDay gives 0 outside the feast, and then there is nothing to push.
  if (!FeastDay(p.realm)) return;
  ChristmasSevenDayPush push;
  push.set_day(FeastDay(p.realm));
  for (int day : p.Of<Week>().feastDays) push.add_receive_lst(day);
  p.Push(push);
}

void TellWeek(Player& p) {
  TellWheel(p), TellSwaps(p), TellFeastDays(p);
}

const Feature weeks([] {
  OnEntered(TellWeek);
  OnNewDay([](Player& p) {
    // The reset must come before TellWeek, or the client would be shown last week's progress. On
    // the other days only the free spin returns.
    if (IsNewWeek(p.realm)) p.Of<Week>() = {};
    p.Of<Week>().hasFreeSpin = true;
    TellWeek(p);
  });
});

const Feature wheel([] {
  OnActivity(kWheelActivity, [](Player& p) {
    return RunsThisWeek(p, CanClaimAny(p, Table<GoldTurntableRewardData>().goldturntablerewardpb()));
  });

  // No push follows: the client counts the spins itself.
  On([](Player& p, const LuckyDrawActivityReq& ask, LuckyDrawActivityResp& answer) {
    Week& week = p.Of<Week>();
    // A group always costs gold and leaves the day's free spin untouched. The flag doubles as the
    // index of the price: 0 for one spin, 1 for the group.
    if (ask.is_group() || !week.hasFreeSpin)
      p.Take(kGold, Entries(Constant("gold_turntable_consume_gold")).at(0).at(ask.is_group()));
    else
      week.hasFreeSpin = false;
    // A group adds five to the week's spins, so it counts towards the chests as five single spins
    // do.
    for (int left = ask.is_group() ? kGroupOfSpins : 1; left > 0; --left, ++week.spins) {
      const auto& prize = Spin(p);
      p.Give(prize.goodsid().itemid(), prize.goodsid().count());
      answer.add_ids(prize.id());
    }
    p.AfterAnswer(TellActivities);
  });

  On([](Player& p, const LuckyDrawBoxDrawReq& ask, LuckyDrawBoxDrawResp& answer) {
    const auto& chest = RowOf(Table<GoldTurntableRewardData>().goldturntablerewardpb(), ask.box_id());
    Require(CanClaim(p, chest), kGone);
    p.Of<Week>().wheelChests.insert(chest.id());
    Grant(p, chest.reward().items(), answer.mutable_items());
    answer.set_box_id(chest.id());
    p.AfterAnswer(TellActivities);
  });
});

const Feature spending([] {
  OnActivity(kSpendingActivity,
             [](Player& p) { return RunsThisWeek(p, CanClaimAny(p, Table<ActivityAccumulateCostData>().pbs())); });
  OnItem([](Player& p, int item, int64_t change) {
    if (item != kGold || change >= 0) return;
    // The change is negative here, so subtracting it adds: a change of -50 raises goldSpent by 50.
    // Gold that comes in is ignored above and never lowers the sum.
    p.Of<Week>().goldSpent -= change;
    p.AfterAnswer(TellActivities);
  });

  On([](Player& p, const CumulativeResourceReq&, CumulativeResourceResp& answer) {
    const int spent = Whole(p.Of<Week>().goldSpent);
    answer.set_total_cumulative(spent);
    *answer.mutable_progress() = ThisWeek(p.realm);
    for (int id : p.Of<Week>().spendingRewards) answer.add_already_received_ids(id);
    // The first step above the sum decides, so the rows must rise in cost for it to be the
    // nearest. With steps at 200 and 500 and 300 spent, the answer says 200 more. Past the last
    // step the field stays unset.
    for (auto& step : Table<ActivityAccumulateCostData>().pbs())
      if (step.type() == kSpendingActivity && step.acccost() > spent)
        return answer.set_additional_consumption(step.acccost() - spent);
  });

  On([](Player& p, const DrawCumulativeResourceAwardReq& ask, DrawCumulativeResourceAwardResp& answer) {
    const auto& step = RowOf(Table<ActivityAccumulateCostData>().pbs(), ask.id());
    Require(CanClaim(p, step), kGone);
    p.Of<Week>().spendingRewards.insert(step.id());
    Grant(p, step.rewards().items(), answer.mutable_items());
    p.AfterAnswer(TellActivities);
  });
});

const Feature feast([] {
  OnActivity(kSwapActivity, [](Player& p) { return RunsThisWeek(p); });
  OnActivity(kFeastActivity, [](Player& p) {
    // Between feast days the activity is only announced, with nothing to claim, until the end
    // RunsThisWeek gives.
    if (!FeastDay(p.realm)) return Standing{Standing::kAnnounced, false, RunsThisWeek(p).endTime};
    return RunsThisWeek(p, !p.Of<Week>().feastDays.contains(FeastDay(p.realm)));
  });

  On([](Player& p, const ExchangeAwardsReq& ask, ExchangeAwardsResp& answer) {
    const auto& offer = RowOf(Table<ActivityExchangeData>().exchangepb(), ask.id());
    // The type is checked first, so an offer of another activity never gets an entry in swaps.
    Require(offer.type() == kSwapActivity && p.Of<Week>().swaps[offer.id()] < offer.exchangetimes(), kGone);
    Pay(p, offer.itemrequire().items());
    // The price is taken before the prize is granted, and the swap is counted last.
    Cost prize = offer.prizebox().items();
    if (offer.has_prizeitem()) *prize.Add() = offer.prizeitem();
    Grant(p, prize, answer.mutable_items());
    ++p.Of<Week>().swaps[offer.id()];
    answer.set_id(offer.id());
    answer.set_activity_id(offer.type());
    p.TellItems();  // the window counts them when the answer comes
  });

  On([](Player& p, const DrawChristmasAwardsReq& ask, DrawChristmasAwardsResp& answer) {
    // The insertion stands last in the condition, so a wrong day is refused without being
    // recorded. It also does the check for a second claim, since second is false when the day was
    // already there.
    Require(FeastDay(p.realm) && ask.day() == FeastDay(p.realm) && p.Of<Week>().feastDays.insert(ask.day()).second,
            kGone);
    for (auto& row : Table<ChristmasSignInData>().christmassigninpb())
      if (row.day() == ask.day()) Grant(p, row.reward().items(), answer.mutable_items());
    answer.set_day(ask.day());
    p.AfterAnswer(TellActivities);
  });
});

}  // namespace
}  // namespace KorvGame::Services
