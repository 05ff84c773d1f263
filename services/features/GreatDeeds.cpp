// The great deeds: five stages of a day each, over and over. Points open chests; places are rewarded by mail.

#include "config/AttrID.h"
#include "config/records/GoldActivityRecords.pb.h"
#include "protocol/Activity.pb.h"
#include "services/Activities.h"
#include "services/Alliance.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Mail.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "util/Whole.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

constexpr int kDeedsActivity = 1, kFirstStage = 101, kStages = 5, kRanked = 50;
constexpr int kPlaceMail = 319;
enum RewardType { kOwnChest = 1, kAllianceChest, kStagePlace, kTotalPlace };

// The rows of GoldActivityPB.
const std::map<Deed, int> kRuleOf = {{Deed::Gathered, 1011}, {Deed::Built, 1021},   {Deed::Researched, 1022},
                                     {Deed::Hunted, 1031},   {Deed::Trained, 1041}, {Deed::Killed, 1051}};

// Belongs to one stage, except for earlier and power, which EndStage carries over. Thousandths
// keep the parts of a point that small deeds are worth.
struct DeedsScore {
  int64_t thousandths = 0;  // in this stage
  int earlier = 0;          // points of the stages before it
  int band = 0;             // chooses his chests for the whole stage; 0 until he has seen them
  std::set<int> claimed;
  std::map<int, int> power;  // of buildings and research, when it was last counted
};

// The day of -1 matches no real day, so the first question chooses a band.
struct AllianceBand {
  int day = -1, band = 1;
};

// The day up to which the stages have been ended, shared so that one player's new day counts for
// all.
struct DeedsCalendar {
  int day = 0;
};

// Day 12 leaves 2 when divided by 5 and so is stage 103.
int StageOf(int day) {
  return kFirstStage + day % kStages;
}

int StagePoints(Player& p) {
  // Limited while still 64 bits wide, so that the result fits an int.
  return int(std::min<int64_t>(p.Of<DeedsScore>().thousandths / 1000, 100'000'000));
}

int TotalPoints(Player& p) {
  return p.Of<DeedsScore>().earlier + StagePoints(p);
}

int AlliancePoints(Player& p) {
  int64_t sum = 0;
  if (const Alliance* ours = AllianceOf(p))
    for (Player* member : ours->Players()) sum += StagePoints(*member);
  return Whole(sum);
}

int OwnBand(Player& p) {
  int& band = p.Of<DeedsScore>().band;
  // Castle 4 gives 1, castle 12 gives 2 and castle 25 gives 3. Once chosen it stays, so a castle
  // that grows during the stage does not change his chests.
  if (!band) band = std::clamp(p.Of<City>().Level(BuildType::Castle) / 5, 1, 3);
  return band;
}

int BandOfAlliance(Player& p) {
  Alliance* ours = AllianceOf(p);
  if (!ours) return 1;
  auto& kept = ours->Of<AllianceBand>();
  // Chosen at the first question of the day and kept until the next, even if the alliance's level
  // changes. Without an alliance the band is 1.
  if (kept.day != DayOf(p.realm)) kept = {DayOf(p.realm), std::clamp(ours->level, 1, 3)};
  return kept.band;
}

bool CanOpen(Player& p, const GoldActivityRewardPB& chest) {
  // The chest must be of today's stage and not yet claimed. The rewards for places are in the same
  // table, but their types pass neither test below.
  if (chest.subtype() != StageOf(DayOf(p.realm)) || p.Of<DeedsScore>().claimed.contains(chest.id())) return false;
  if (chest.type() == kOwnChest) return chest.playerlv() == OwnBand(p) && StagePoints(p) >= chest.requiredpoint();
  return chest.type() == kAllianceChest && chest.playerlv() == BandOfAlliance(p) &&
         AlliancePoints(p) >= chest.requiredpoint();
}

// ---- scoring ----

int PowerGained(Player& p, int attribute) {
  const int power = Attribute(p, attribute);
  return std::max(0, power - std::exchange(p.Of<DeedsScore>().power[attribute], power));
}

// Called for its effect alone: it sets the mark to measure from, so that power he already has does
// not score.
void NotePower(Player& p) {
  for (int attribute : {AttrID::BuildPower, AttrID::ResearchPower}) PowerGained(p, attribute);
}

void Score(Player& p, Deed deed, int64_t count, int) {
  if (!kRuleOf.contains(deed)) return;
  // For buildings and research the gain in power counts, not the number of deeds. It is taken
  // before the stage is checked, so that power gained in another stage is noted then and does not
  // score later.
  if (deed == Deed::Built) count = PowerGained(p, AttrID::BuildPower);
  if (deed == Deed::Researched) count = PowerGained(p, AttrID::ResearchPower);
  const auto& rule = RowOf(Table<GoldActivityData>().goldactivitypb(), kRuleOf.at(deed));
  if (rule.type() != StageOf(DayOf(p.realm))) return;
  // The rule gives targetpoint thousandths for each targetnumber: 10 deeds at 500 for 1 are 5000,
  // which is 5 points.
  p.Of<DeedsScore>().thousandths += count * rule.targetpoint() / rule.targetnumber();
  // The members are told as well, since his points may have opened an alliance chest for them.
  if (const Alliance* ours = AllianceOf(p))
    for (Player* member : ours->Players()) TellActivities(*member);
}

// So that there is somebody to beat.
void GiveResidentsPoints(Realm& realm) {
  // Sets the score rather than adding to it. The points go from 40 up in steps of 35, and the day
  // in the sum shifts who gets which.
  for (int id = 1; id <= kResidents; ++id)
    Resident(realm, id).Of<DeedsScore>().thousandths = 1000 * (40 + 35 * ((7 * id + 5 * DayOf(realm)) % kResidents));
}

// ---- places ----

std::vector<Player*> Ranking(Realm& realm, int (*points)(Player&)) {
  auto lords = realm.Everybody();
  // Those without points have no place. The sort is stable, so equals keep the order in which
  // Everybody lists them.
  std::erase_if(lords, [&](Player* p) { return points(*p) == 0; });
  std::ranges::stable_sort(lords, std::greater(), [&](Player* p) { return points(*p); });
  if (lords.size() > kRanked) lords.resize(kRanked);
  return lords;
}

// Returns his own place; 0 when he has none.
int ListRanking(Player& p, int (*points)(Player&), google::protobuf::RepeatedPtrField<GoldActivityInfo>* rows) {
  int own = 0;
  for (Player* lord : Ranking(p.realm, points)) {
    auto& row = *rows->Add();
    // The row has already been added, so the size is its place, counted from 1. This needs rows to
    // be empty at the start.
    row.set_rank(rows->size());
    row.set_name(lord->name);
    row.set_icon(lord->icon);
    row.set_integral(points(*lord));
    row.set_user_id(lord->id);
    if (const Alliance* his = AllianceOf(*lord)) row.set_us_name(his->shortName);
    if (lord == &p) own = row.rank();
  }
  return own;
}

void RewardPlaces(Realm& realm, RewardType type, int stage) {
  const auto lords = Ranking(realm, type == kStagePlace ? StagePoints : TotalPoints);
  for (auto& band : Table<GoldActivityRewardData>().goldactivityrewardpb()) {
    if (band.type() != type || band.subtype() != stage || band.requiredranking().empty()) continue;
    // Only the first and last numbers of the range are used: 4 and 10 mean all from 4 to 10. With
    // 6 lords ranked it stops at 6.
    const int last = std::min(*band.requiredranking().rbegin(), int(lords.size()));
    for (int place = band.requiredranking(0); place <= last; ++place) {
      Mail mail = NewMail(kActivityMail, kPlaceMail, type == kStagePlace ? "Deed_StageMail" : "Deed_TotalMail",
                          {std::to_string(place)});
      for (auto& item : band.reward().items()) AddTo(mail.mutable_items(), item.itemid(), item.count());
      // Residents keep the places they hold, so nobody moves up, but they get no mail. Places
      // count from 1, the list from 0.
      if (!lords[place - 1]->isResident) SendMail(*lords[place - 1], std::move(mail));
    }
  }
}

// day is the one that has ended, not the new one. The places must be rewarded first, as the loop
// below wipes the points they are ranked by.
void EndStage(Realm& realm, int day) {
  const bool isLast = day % kStages == kStages - 1;
  RewardPlaces(realm, kStagePlace, StageOf(day));
  if (isLast) RewardPlaces(realm, kTotalPlace, 0);
  for (Player* p : realm.Everybody()) {
    // Read before the score is replaced, so the points of this stage are part of it. After the
    // fifth stage the total starts from 0.
    const int earlier = isLast ? 0 : TotalPoints(*p);
    auto& score = p->Of<DeedsScore>();
    // Clears the points, the band and the claimed chests. power is kept, or all that he has would
    // score as a gain at his next deed.
    score = {.earlier = earlier, .power = score.power};
  }
  // Comes after the loop, which has just cleared the residents' points too.
  GiveResidentsPoints(realm);
}

const Feature greatDeeds([] {
  OnActivity(kDeedsActivity, [](Player& p) {
    const auto& chests = Table<GoldActivityRewardData>().goldactivityrewardpb();
    const bool hasReward = std::ranges::any_of(chests, [&](auto& chest) { return CanOpen(p, chest); });
    return Standing{Standing::kRunning, hasReward, Midnight(p.realm)};
  });
  OnResidentsMade(GiveResidentsPoints, Turn::Last);
  // Growth outside the scored deeds moves the mark as well, so it is not credited to the next
  // building or research.
  OnGrown(NotePower, Turn::Last);
  OnEnter(NotePower);
  OnDeed(Score);
  OnNewDay([](Player& p) {
    const int before = std::exchange(p.Shared<DeedsCalendar>().day, DayOf(p.realm));
    // This runs for each player, but the stage must end once. The first to reach day 7 finds 6 and
    // ends it; the next finds 7 and does nothing.
    if (before != DayOf(p.realm)) EndStage(p.realm, before);
  });

  On([](Player& p, const GoldActivityReq&, GoldActivityResp& answer) {
    answer.set_subactivity(StageOf(DayOf(p.realm)));
    answer.set_subactivity_end_time(Midnight(p.realm));
    answer.set_my_integral(StagePoints(p));
    answer.set_my_total_integral(TotalPoints(p));
    answer.set_player_lv(OwnBand(p));
    answer.set_union_integral(AlliancePoints(p));
    answer.set_union_lv(BandOfAlliance(p));
    for (int id : p.Of<DeedsScore>().claimed) answer.add_box_draw_info(id);
  });

  On([](Player& p, const GoldActivityBoxDrawReq& ask, GoldActivityBoxDrawResp& answer) {
    const auto& chest = RowOf(Table<GoldActivityRewardData>().goldactivityrewardpb(), ask.box_id());
    // The type he names must be the chest's own, and CanOpen is asked again here, so a second
    // request for the same chest fails.
    Require(chest.type() == ask.box_type() && CanOpen(p, chest), kGone);
    p.Of<DeedsScore>().claimed.insert(chest.id());
    Grant(p, chest.reward().items());
    answer.set_box_id(chest.id());
    // Told once the chest is claimed, so that the mark for a waiting reward goes out if this was
    // the last.
    p.AfterAnswer(TellActivities);
  });

  On([](Player& p, const GoldSubActivityRankReq&, GoldSubActivityRankResp& answer) {
    // 0 stands for no place, which also covers a lord with points who is not among the first 50.
    answer.set_integral_rank(ListRanking(p, StagePoints, answer.mutable_rangk_info()));
  });
  On([](Player& p, const GoldTotalActivityRankReq&, GoldTotalActivityRankResp& answer) {
    answer.set_integral_rank(ListRanking(p, TotalPoints, answer.mutable_rank_info()));
  });
});

}  // namespace
}  // namespace KorvGame::Services
