// The campaign: trials that cost an attempt and no soldiers, and the contest of its two rankings.

#include "config/AttrID.h"
#include "config/BuildType.h"
#include "config/records/ActivityRecords.pb.h"
#include "config/records/PveRecords.pb.h"
#include "net/MailContentType.h"
#include "protocol/Campaign.pb.h"
#include "services/Activities.h"
#include "services/Battle.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lion.h"
#include "services/Lord.h"
#include "services/Mail.h"
#include "services/March.h"
#include "services/Reports.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "services/Tables.h"
#include "util/Whole.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;

// Fights the campaign's trials, keeps each player's best results, and runs a contest that repeats
// in rounds of equal length. FightTrial takes the attempt, builds both sides, fights, records the
// win and its spoils in the answer, and sends the report later. Trials holds the stages won for
// good and the points of the present round, and both rankings are sorted afresh from it whenever
// they are asked for. At the end of a round, RunContest mails the prizes by those rankings and
// then sets the points anew.
constexpr int kAttempts = 1100022, kAttemptsOfDay = 10;
constexpr int kAllStars = 3;
constexpr int kContestActivity = 8;
constexpr size_t kListedLords = 100;
enum CampaignError { kTrialLocked = 3501, kNoAttempts = 3502, kTooFewStars = 3503 };

// The stages that he has won. Nobody skips one, so the last is the furthest.
struct Trials {
  // The time belongs to the best score, not to the latest battle, and decides between equals in
  // the rankings.
  struct Best {
    int stars = 0, score = 0, at = 0;
  };
  std::map<int, Best> won;
  int points = 0;  // of the contest's present round

  int StarsOf(int stage) const { return won.contains(stage) ? won.at(stage).stars : 0; }
  // The map is sorted by stage, so its last key is the furthest; 0 means that nothing has been
  // won.
  int Furthest() const { return won.empty() ? 0 : won.rbegin()->first; }
  int AllScores() const {
    int sum = 0;
    for (auto& [stage, best] : won) sum += best.score;
    return sum;
  }
};

const PveStagePB& StageRow(int id) {
  return RowOf(Table<PveStageData>().pvestagepb(), id);
}

int AttemptsOf(Player& p) {
  return Whole(p.Count(kAttempts));
}

// ---- the rankings ----

enum class RankedBy { Points = 1, Stages = 2 };  // ActivityPveRangePB.Type

// All who have won a stage, or points in this round. Of two who have come as far, the better score leads, then the
// earlier one.
std::vector<Player*> TrialRanking(Realm& realm, RankedBy by) {
  std::vector<Player*> lords = realm.Everybody();
  std::erase_if(lords, [by](Player* p) {
    const Trials& trials = p->Of<Trials>();
    // Both rankings leave out those without a won stage, which the sorting below relies on when it
    // reads the last one.
    return trials.won.empty() || (by == RankedBy::Points && !trials.points);
  });
  std::ranges::sort(lords, {}, [by](Player* p) {
    const Trials& trials = p->Of<Trials>();
    const Trials::Best& last = trials.won.rbegin()->second;
    // Negated values bring the larger ones to the front, while time and id run upwards. By stages
    // the first part is 0 for all and decides nothing. The id at the end gives full equals a fixed
    // order.
    return std::tuple(by == RankedBy::Points ? -trials.points : 0, -trials.Furthest(), -last.score, last.at, p->id);
  });
  return lords;
}

// Places count from 0 here, and -1 stands for a player who isn't ranked.
int PlaceAmong(const std::vector<Player*>& lords, Player& p) {
  const auto found = std::ranges::find(lords, &p);
  return found == lords.end() ? -1 : int(found - lords.begin());
}

int CampaignPlace(Player& p) {
  return PlaceAmong(TrialRanking(p.realm, RankedBy::Stages), p);
}

template <class Answer, class Fill>
void ListTrialRanking(Player& p, RankedBy by, Answer& answer, Fill fill) {
  auto lords = TrialRanking(p.realm, by);
  // His own place is taken before the list is cut, so one who stands beyond the first hundred
  // still learns it.
  answer.set_my_ranking(PlaceAmong(lords, p));
  lords.resize(std::min(lords.size(), kListedLords));
  for (Player* lord : lords) {
    auto& row = *answer.add_items();
    const BitPlayer seen = BitOf(*lord);
    PVERankBase& who = *row.mutable_pve_rank_base();
    who.set_pid(seen.id());
    who.set_name(seen.name());
    who.set_icon_id(seen.icon());
    who.set_union_id(seen.union_id());
    who.set_union_name(seen.union_name());
    fill(row, lord->Of<Trials>());
  }
}

// What a band of the ranking by stages gets: the row of the highest checkpoint that its best lord has passed, or else
// of the lowest.
const ActivityPveRewardRankPB* StagePrize(const ActivityPveRangePB& band, const std::vector<Player*>& lords) {
  // Bands count places from 1, the list from 0.
  const size_t first = band.range(0) - 1;
  const int reached = first < lords.size() ? lords[first]->Of<Trials>().Furthest() : 0;
  const ActivityPveRewardRankPB* prize = nullptr;
  for (auto& row : Table<ActivityPveRewardRankData>().pbs())
    if (row.level() == band.id() && (!prize || row.checkpoint() <= reached)) prize = &row;
  return prize;
}

// ---- the contest: one round follows the other, from the day the kingdom opened ----

int ContestSeconds() {
  // The table has hours.
  return RowOf(Table<ActivityData>().activitydatapb(), kContestActivity).duration().kv(0).value() * 3600;
}

int ContestEnd(Realm& realm) {
  // The whole rounds that have passed, plus one: with rounds of 100 seconds, 250 after the opening
  // gives 300. Exactly at 200 it also gives 300, so a round that has just ended doesn't end again
  // at once.
  return realm.OpenedAt() + ((realm.Now() - realm.OpenedAt()) / ContestSeconds() + 1) * ContestSeconds();
}

void TellContest(Player& p) {
  PVELeaderboardPush push;
  push.set_winpass_ranking(CampaignPlace(p));
  push.set_activity_state(1);
  push.set_time_stamp(ContestEnd(p.realm));
  p.Push(push);
}

// Not to those who have won nothing in this round, however far they once came.
void SendPrizes(const ActivityPveRangePB& band, const std::vector<Player*>& lords, const ItemList& prize) {
  const auto content =
      band.type() == int(RankedBy::Stages) ? MailContentType::PVELevelRank : MailContentType::PVEScoreRank;
  // A band reaches no further than the ranking: places 4 to 10 among six lords give mails to 4, 5
  // and 6.
  for (int place = band.range(0); place <= std::min(band.range(1), int(lords.size())); ++place) {
    if (!lords[place - 1]->Of<Trials>().points) continue;
    Mail mail = NewMail(kActivityMail, int(content), "Pve_Contest_Mail", {std::to_string(place)});
    for (auto& item : prize.items()) AddTo(mail.mutable_items(), item.itemid(), item.count());
    SendMail(*lords[place - 1], mail);
  }
}

void RunContest(Realm& realm) {
  realm.After(ContestEnd(realm) - realm.Now(), [&realm] {
    RunContest(realm);
    // Both rankings are taken before the points are set anew below, as the order by points and the
    // check in SendPrizes need those of the round that ends.
    const auto byPoints = TrialRanking(realm, RankedBy::Points), byStages = TrialRanking(realm, RankedBy::Stages);
    const auto& bands = Table<ActivityPveRangeData>().pbs();
    for (auto& prize : Table<ActivityPveRewardPointData>().pbs())
      SendPrizes(RowOf(bands, prize.level()), byPoints, prize.rewards());
    for (auto& band : bands)
      if (const auto* prize = StagePrize(band, byStages)) SendPrizes(band, byStages, prize->rewards());
    for (Player* p : realm.Everybody()) {
      Trials& trials = p->Of<Trials>();
      trials.points = p->isResident ? trials.AllScores() : 0;  // a resident does in each round what he did in the first
      // Each is told after his points have changed, with the end of the new round.
      TellContest(*p);
    }
  });
}

// ---- a trial ----

void TakeAttempts(Player& p, const PveStagePB& stage, int battles) {
  Require(p.Count(kAttempts) >= int64_t(stage.useenergy()) * battles, kNoAttempts);
  // The product is made in 64 bits, so many battles at a high cost can't overflow.
  p.Take(kAttempts, int64_t(stage.useenergy()) * battles);
}

void GiveSpoils(Player& p, int stage, int stars, int battles, ItemsFields* listed) {
  std::map<int, int64_t> spoils;
  // Only the rows of exactly this number of stars count, not those below it. An item that stands
  // twice in them gives 10 for 5 battles, and the map joins it into one entry.
  for (auto& row : Table<PveStageRewardData>().pvestagerewardpb())
    if (row.section() == stage && row.star() == stars)
      for (int item : row.reward()) spoils[item] += battles;
  for (auto [item, count] : spoils) p.Give(item, count), AddTo(listed, item, count);
  Did(p, Deed::Campaigned, battles, stage);
}

// A win is worth one star at least, and a score must lie above a row's value, not on it. If 80 is
// the value for three stars, 81 earns them and 80 doesn't. The order of the rows doesn't matter.
int StarsFor(int stage, int score) {
  int stars = 1;
  for (auto& row : Table<PveStageRewardData>().pvestagerewardpb())
    if (row.section() == stage && score > row.conditionvalue()) stars = std::max(stars, row.star());
  return stars;
}

Side TrialistsOf(Player& p, const PVEStageBattleReq& ask) {
  Party party{.owner = p.id, .troops = TroopsOf(ask.soldiers())};
  Troops free = SoldiersAt(p, kFree);
  // The soldiers are only checked against the free ones; nothing here takes them away, as a trial
  // costs none.
  for (auto [kind, count] : party.troops) Require(count <= free[kind] && !IsTrap(kind));
  const int room =
      Attribute(p, AttrID::ExpedQueueLimit) + (ask.take_pet_id() ? LionAttribute(p, AttrID::ExpedQueueLimit) : 0);
  Require(Heads(party.troops) <= room, kTooManySoldiers);
  if (ask.take_pet_id()) {
    party.pet = SendLion(p);
    LionHome(p);  // the fight takes no time
  }
  return SideOf(p.realm, {party});
}

Side EnemyOf(const PveStagePB& stage) {
  Side enemy{{Party()}};
  // Each entry is a kind and a count, and a kind that is named twice adds up.
  for (auto& troop : Entries(stage.monster())) enemy.parties[0].troops[troop.at(0)] += troop.at(1);
  Add(enemy.attributes, stage.monsteratrb());
  return enemy;
}

// It comes when the player has seen his troops arrive, so that it gives nothing away; so does his new place.
void ReportTrial(Player& p, const PveStagePB& stage, const Side& own, const Side& enemy, const FightResult& fight,
                 const ItemsFields& spoils) {
  Mail mail =
      NewReport(kStageMail, int(fight.hasAttackerWon ? MailContentType::PVE_LevelWin : MailContentType::PVE_LevelLose));
  FightMailReport& report = *mail.mutable_content()->mutable_fight_report();
  report.set_win_user_id(fight.hasAttackerWon ? p.id : 0);
  *report.mutable_attack() = FighterOf(p.realm, own, fight.attacker);
  *report.mutable_attack()->mutable_reward()->mutable_items() = spoils;
  *report.mutable_defence() = FighterOf(p.realm, enemy, fight.defender, {}, stage.battlename());
  report.mutable_defence()->set_cfg_id(std::stoi(stage.mode()));
  // The mail is copied into the timer, since this call is long over when it runs. A stage of 20
  // seconds reports after 11.
  p.After(stage.time() / 2 + 1, [mail](Player& p) {
    SendMail(p, mail);
    TellContest(p);
  });
}

void FightTrial(Player& p, const PVEStageBattleReq& ask, PVEStageBattleResp& answer) {
  const PveStagePB& stage = StageRow(ask.id());
  Trials& trials = p.Of<Trials>();
  Require(p.Of<City>().Level(BuildType::Castle) >=
              RowOf(Table<BuildData>().buildpb(), int(BuildType::Prison)).initbuildunlock(),
          kCastleTooSmall);
  // The first stage is open to everyone, a later one only after a win in the stage before it.
  Require(stage.id() == 1 || trials.StarsOf(stage.id() - 1), kTrialLocked);
  // The attempt is taken before the outcome is known, so a defeat costs one as well.
  TakeAttempts(p, stage, 1);
  const Side own = TrialistsOf(p, ask), enemy = EnemyOf(stage);

  const FightResult fight = Fight(own, enemy);
  // At least 1, because it is the divisor of the score.
  const int64_t before = std::max<int64_t>(fight.attacker.powerBefore, 1);
  // The score is the share of power that was kept, in percent: 300 lost of 2000 gives 85. A defeat
  // scores 0.
  const int score = fight.hasAttackerWon ? int(100 * (before - fight.attacker.powerLost) / before) : 0;
  const int stars = fight.hasAttackerWon ? StarsFor(stage.id(), score) : 0;
  if (stars) {
    Trials::Best& best = trials.won[stage.id()];
    // A new entry has no stars yet and is filled whatever the score. Later only a higher score
    // replaces it, so an equal one keeps the earlier time, which ranks better.
    if (!best.stars || score > best.score) best = {stars, score, p.Now()};
    // Every win adds its score to the round, not just a new best.
    trials.points += score;
    GiveSpoils(p, stage.id(), stars, 1, answer.mutable_items());
  }
  answer.set_result(fight.hasAttackerWon);
  answer.set_star(stars);
  answer.set_score(score);
  answer.set_own_lost_power(int(fight.attacker.powerLost));
  answer.set_enemy_lost_power(int(fight.defender.powerLost));
  answer.set_remain_num(AttemptsOf(p));
  ReportTrial(p, stage, own, enemy, fight, answer.items());
}

void RefillAttempts(Player& p) {
  // It fills up to the day's number and doesn't add to it: 3 become 10, while 14 stay 14.
  if (p.Count(kAttempts) < kAttemptsOfDay) p.Set(kAttempts, kAttemptsOfDay);
}

const Feature trials([] {
  On([](Player& p, const PVEStageListReq&, PVEStageListResp& answer) {
    for (auto& [stage, best] : p.Of<Trials>().won) {
      PVEStageInfo* info = answer.add_info();
      info->set_id(stage);
      info->set_star(best.stars);
      info->set_max_score(best.score);
    }
    answer.set_remain_num(AttemptsOf(p));
  });
  On(FightTrial);
  On([](Player& p, const PVEBatchingBattleReq& ask, PVEBatchingBattleResp& answer) {
    const PveStagePB& stage = StageRow(ask.id());
    Require(p.Of<Trials>().StarsOf(stage.id()) == kAllStars, kTooFewStars);
    Require(ask.batching_num() >= 1 && ask.batching_num() <= stage.batchenergy());
    TakeAttempts(p, stage, ask.batching_num());
    // No battle is fought here, so each counts with the best score: 5 at 90 add 450.
    p.Of<Trials>().points += ask.batching_num() * p.Of<Trials>().won[stage.id()].score;
    GiveSpoils(p, stage.id(), kAllStars, ask.batching_num(), answer.mutable_items());
    answer.set_id(stage.id());
    answer.set_remain_num(AttemptsOf(p));
  });

  OnNewPlayer(RefillAttempts);
  OnNewDay(RefillAttempts);
  // What a battle has cost is in its answer.
  OnItem([](Player& p, int item, int64_t change) {
    if (item != kAttempts || change <= 0) return;
    PVERemainNumPush push;
    push.set_remain_num(AttemptsOf(p));
    p.Push(push);
  });
  // A trial for each level of the castle, of which the later ones were hard.
  OnGrown([](Player& p) {
    // A castle of level 10 gives 7 stages, one of level 3 or less gives none, and the table's size
    // is the limit.
    const int furthest = std::min(p.Of<City>().Level(BuildType::Castle) - 3, Table<PveStageData>().pvestagepb_size());
    for (int stage = 1; stage <= furthest; ++stage) {
      // Later stages score lower, and the id spreads the players a little. With 7 stages and id
      // 100, stage 7 gets 25 + 0 + 6 = 31, while stage 1 would get 25 + 72 + 9 = 106 and is held
      // at 99.
      const int score = std::min(99, 25 + 12 * (furthest - stage) + (p.id + stage) % 7 * 3);
      p.Of<Trials>().won[stage] = {StarsFor(stage, score), score, p.Now()};
    }
    // The points start as the sum of all scores, the same sum that RunContest gives a resident in
    // later rounds.
    p.Of<Trials>().points = p.Of<Trials>().AllScores();
  });
});

const Feature trialContest([] {
  On([](Player& p, const PVEWinPassRankReq&, PVEWinPassRankResp& answer) {
    ListTrialRanking(p, RankedBy::Stages, answer, [](PVEWinPassInfo& row, const Trials& trials) {
      // The ranking lists nobody without a won stage, so there is a last one to read.
      const auto& [stage, best] = *trials.won.rbegin();
      row.set_max_pve_stage_id(stage);
      row.set_stage_score(best.score);
      row.set_fight_time_stamp(best.at);
    });
  });
  On([](Player& p, const PVEActScoreRankReq&, PVEActScoreRankResp& answer) {
    ListTrialRanking(p, RankedBy::Points, answer,
                     [](PVEActScoreInfo& row, const Trials& trials) { row.set_activity_score(trials.points); });
  });
  On([](Player& p, const PVERankTholdsReq&, PVERankTholdsResp& answer) {
    const auto lords = TrialRanking(p.realm, RankedBy::Stages);
    for (auto& band : Table<ActivityPveRangeData>().pbs()) {
      // The same choice as at the end of a round, so the client sees the checkpoint whose prize
      // the band would get if it ended now.
      const auto* prize = StagePrize(band, lords);
      if (!prize) continue;
      AttrKV* threshold = answer.add_tholds();
      threshold->set_id(band.id());
      threshold->set_value(prize->checkpoint());
    }
  });
  OnCampaignPlace([](Player& p, int& place) { place = CampaignPlace(p); });
  OnEntered(TellContest);
  OnResidentsMade(RunContest);
});

}  // namespace
}  // namespace KorvGame::Services
