// What the activity centre always offers: rewards for power and for the castle, for signing in, and for sharing.

#include "config/AttrID.h"
#include "config/records/ActivityRecords.pb.h"
#include "protocol/Activity.pb.h"
#include "services/Activities.h"
#include "services/City.h"
#include "services/Lord.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Answers for four activities that never end, each telling the activity centre whether a reward
// waits to be claimed. Milestones for power and castle are worked out afresh from the player's
// present state, so only the claims are stored, while signing in and sharing keep small records of
// their own. The claims share one order: check, mark as claimed, grant, then queue TellActivities
// behind the answer. Entering and a new day both push the sign-in card and the sharing state.
constexpr int kSignInActivity = 2, kPowerActivity = 3, kCastleActivity = 4, kShareActivity = 32;

// ---- lord honour ----

enum MilestoneState { kNotReached = 1, kReached, kClaimed };

struct Milestone {
  int id, progress;
  MilestoneState state;
  const Cost* reward;
};

// Keyed by activity as well as row, since a power row and a castle row may bear the same id.
struct ClaimedHonours {
  std::set<std::pair<int, int>> milestones;  // the activity, and its row
};

std::vector<Milestone> Milestones(Player& p, int activity) {
  // The activity number may come straight from a request; without this check any other number
  // would fall into the castle branch below.
  Require(activity == kPowerActivity || activity == kCastleActivity);
  const int progress = activity == kPowerActivity ? Attribute(p, AttrID::Power) : p.Of<City>().Level(BuildType::Castle);
  std::vector<Milestone> all;
  const auto add = [&](const auto& row, int goal) {
    const bool isClaimed = p.Of<ClaimedHonours>().milestones.contains({activity, row.id()});
    // A claim outranks the goal: with power 500, a row asking for 400 is kReached until claimed
    // and kClaimed from then on, even if the power falls, while one asking for 600 is kNotReached.
    // The reward is a pointer into the table, not a copy.
    all.push_back({row.id(), progress,
                   isClaimed          ? kClaimed
                   : progress >= goal ? kReached
                                      : kNotReached,
                   &row.reward().items()});
  };
  if (activity == kPowerActivity)
    for (auto& row : Table<PowerReward7dayData>().powerreward7daypb()) add(row, row.power());
  else
    for (auto& row : Table<CastleLvRewardData>().castlelvrewardpb()) add(row, row.level());
  return all;
}

const Feature lordHonour([] {
  for (int activity : {kPowerActivity, kCastleActivity})
    OnActivity(activity, [activity](Player& p) {
      return Standing{Standing::kForever, std::ranges::count(Milestones(p, activity), kReached, &Milestone::state) > 0};
    });

  On([](Player& p, const ActiveListReq& ask, ActiveListResp& answer) {
    answer.set_active_type(ask.active_type());
    for (const Milestone& milestone : Milestones(p, ask.active_type())) {
      auto& item = *answer.add_list();
      item.set_id(milestone.id);
      item.set_power(milestone.progress);
      item.set_state(milestone.state);
    }
  });

  On([](Player& p, const ActiveReciveReq& ask, ActiveReciveResp& answer) {
    const auto all = Milestones(p, ask.active_type());
    const auto milestone = std::ranges::find(all, ask.id(), &Milestone::id);
    // An unknown id, a goal not reached and a reward already claimed are all refused here, before
    // the lines below dereference the iterator.
    Require(milestone != all.end() && milestone->state == kReached, kGone);
    p.Of<ClaimedHonours>().milestones.insert({ask.active_type(), ask.id()});
    Grant(p, *milestone->reward);
    answer.set_active_type(ask.active_type());
    answer.set_id(ask.id());
    p.AfterAnswer(TellActivities);
  });
});

// ---- seven days of signing in, which need not follow each other ----

struct SignInCard {
  int day = 1;
  bool isClaimed = false;
};

void TellSignInCard(Player& p) {
  SignInSevenDaysPush push;
  push.set_day(p.Of<SignInCard>().day);
  push.set_isdraw(p.Of<SignInCard>().isClaimed);
  p.Push(push);
}

const auto& SignInRows() {
  return Table<AccumulativeSignInData>().accumulativesigninpb();
}

const Feature signingIn([] {
  OnActivity(kSignInActivity, [](Player& p) { return Standing{Standing::kForever, !p.Of<SignInCard>().isClaimed}; });
  OnEntered(TellSignInCard);
  OnNewDay([](Player& p) {
    auto& card = p.Of<SignInCard>();
    // Only a claimed card moves on, so a missed day costs nothing. With seven rows day 3 becomes 4
    // and day 7 returns to 1; the table needs at least one row for the remainder.
    if (card.isClaimed) card = {card.day % SignInRows().size() + 1, false};
    TellSignInCard(p);
  });

  On([](Player& p, const SignInSevenDaysDrawReq&, SignInSevenDaysDrawResp&) {
    auto& card = p.Of<SignInCard>();
    // Sets the flag and tests its old value in one step; a second claim finds true and is refused
    // with the flag unchanged.
    Require(!std::exchange(card.isClaimed, true), kGone);
    // Days count from 1, rows from 0.
    Grant(p, SignInRows()[card.day - 1].giftreward().items());
    p.AfterAnswer(TellActivities);
  });
});

// ---- sharing, which is rewarded once ----

struct Sharing {
  enum { kNotShared, kShared, kRewarded } state = kNotShared;
  bool isSeenToday = false;
};

void TellSharing(Player& p) {
  const auto& sharing = p.Of<Sharing>();
  ShareActivityPush push;
  push.set_award_state(sharing.state);
  // True again each day until TodayReadReq comes, and false for good once the reward is taken.
  push.set_unread_red(!sharing.isSeenToday && sharing.state != Sharing::kRewarded);
  p.Push(push);
}

const Feature sharing([] {
  OnActivity(kShareActivity, [](Player& p) {
    return Standing{Standing::kForever, p.Of<Sharing>().state == Sharing::kShared};
  });
  OnEntered(TellSharing);
  OnNewDay([](Player& p) {
    p.Of<Sharing>().isSeenToday = false;
    TellSharing(p);
  });

  On([](Player& p, const TodayReadReq&, TodayReadResp&) { p.Of<Sharing>().isSeenToday = true; });

  On([](Player& p, const ShareActivityAchieveReq&, ShareActivityAchieveResp&) {
    Require(p.Of<Sharing>().state != Sharing::kRewarded, kGone);
    p.Of<Sharing>().state = Sharing::kShared;
    p.AfterAnswer(TellActivities);
  });

  On([](Player& p, const ShareActivityDrawAwardsReq&, ShareActivityDrawAwardsResp& answer) {
    Require(p.Of<Sharing>().state == Sharing::kShared, kGone);
    p.Of<Sharing>().state = Sharing::kRewarded;
    Grant(p, Table<ShareRewardData>().sharerewardpb(0).share_reward().items(), answer.mutable_items());
    p.AfterAnswer(TellActivities);
  });
});

}  // namespace
}  // namespace KorvGame::Services
