// The contest for the resource towers: its calendar, the fight for each tower, its tax and its trade. The calendar
// counts from the server's start and begins with a fight.

#include <sstream>

#include "config/records/AllianceRecords.pb.h"
#include "net/MailContentType.h"
#include "protocol/ResTower.pb.h"
#include "services/City.h"
#include "services/Lord.h"
#include "services/Mail.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "services/Territory.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Runs a repeating contest in which alliances storm towers and the winners share a daily tax.
// NextStep drives the calendar through one Contest shared by the realm: it sets the step, starts
// the timer for the next one, and resets or awards the towers. While the fight is on, Storm
// decides each arrival and Take starts a holding time; Award settles a tower when that time or the
// fight runs out. Each tower's Hall keeps its winner, tax and log, and its tax is read and changed
// through HallOf, which first moves the figures on to the current day.
enum Step { kWaiting = 50, kSharing, kFighting };
// These are keys in tower.states, and the value beside each is the second at which that state
// ends. Take and Award replace the whole map, so a tower is either being taken or won, never both.
enum TowerState { kBeingTaken = 53, kWon };
enum LogKind { kTook = 1, kJoined, kBeat, kWasBeaten };
// kFirstTower is the row from which ResourceOf counts, and kGarrisons is a state of a march, not
// of a tower.
constexpr int kFirstTower = 70001, kDay = 86400, kGarrisons = 3;
constexpr int kGlory = 1104060, kGloryOfATower = 30;  // for each who held it in the end
constexpr int kFirstTax = 100'000, kMostEach = 50'000;
constexpr int kTradesADay = 4, kTradeProfit = 5000, kTradeTax = 1000;
constexpr size_t kLinesKept = 50;

// One for the whole realm. The step is 0 until NextStep first runs, and steps grows by one with
// each change, which is how a timer knows whether it is still the current one.
struct Contest {
  int step = 0, begunAt = 0, endsAt = 0, steps = 0;
  std::vector<Thing*> towers;  // which never go
};
// One for each tower. NextStep clears it, log included, on entering any step but kSharing, so a
// win lasts from the award to the end of the sharing.
struct Hall {
  int alliance = 0;  // that has won it
  // Caravans pay into today, while a leader can share out only yesterday. The day is the number of
  // whole days in realm.Now(), and serves to notice that a new one has begun.
  int yesterday = 0, today = 0, day = 0;
  bool isAllotted = false;
  std::deque<ResTowerLog> log;
};
struct Trades {
  int today = 0;
};

// The id comes from a player's request, so anything that is not a tower is refused before its row
// is turned into a resource or a Hall is made for it.
Thing& TowerOf(Player& p, int id) {
  Thing& tower = World(p).Get(id);
  Require(tower.Kind() == ThingKind::Tower);
  return tower;
}
// The rows of the towers must follow the order of the resource items: tower 70001 yields kFood,
// 70002 the item numbered one higher, and so on.
int ResourceOf(const Thing& tower) {
  return kFood + tower.row->id() - kFirstTower;
}
// A tower that is only being taken is still open to attack. One that is won is closed even while
// the fight goes on elsewhere.
bool IsOpen(Realm& realm, const Thing& tower) {
  return realm.Shared<Contest>().step == kFighting && !tower.states.contains(kWon);
}
// What nobody has shared out waits for the next day.
Hall& HallOf(Realm& realm, Thing& tower) {
  Hall& hall = tower.Of<Hall>();
  // With 100,000 unshared from yesterday and 3,000 paid today, the next day starts with 103,000 to
  // share. Had the leader shared it out, only the 3,000 would move over, and whatever he left of
  // the 100,000 would be dropped.
  if (const int day = realm.Now() / kDay; std::exchange(hall.day, day) != day)
    hall.yesterday = std::exchange(hall.today, 0) + (std::exchange(hall.isAllotted, false) ? 0 : hall.yesterday);
  return hall;
}

// ---- the calendar ----

void ListTowers(Realm& realm, google::protobuf::RepeatedPtrField<TowerInfo>* list) {
  for (const Thing* tower : World(realm).All(ThingKind::Tower)) {
    TowerInfo& info = *list->Add();
    info.set_cfg_id(tower->row->id());
    info.set_res_type(ResourceOf(*tower));
    *info.mutable_pos() = PositionOf(tower->tile);
  }
}

int SecondsOf(int step) {
  const auto& calendar = Table<ActivityResTowerData>().pbs(0);
  const int fight = calendar.state(0).p2(), sharing = calendar.state(1).p2();
  // Waiting fills up the cycle. A cycle of 7 days with a fight of 7,200 seconds and a sharing of
  // 86,400 would wait 604,800 - 7,200 - 86,400 = 511,200 seconds.
  return step == kFighting ? fight : step == kSharing ? sharing : calendar.cycle() * kDay - fight - sharing;
}

// "resource,attribute,value" for each tower.
void AddBonuses(Player& p, Attributes& sum) {
  // A lord without an alliance gets an empty list, so the 0 of a tower that nobody has won is
  // never compared with his own lack of an alliance.
  for (Thing* tower : AllianceOf(p) ? p.Shared<Contest>().towers : std::vector<Thing*>()) {
    if (tower->Of<Hall>().alliance != AllianceIdOf(p)) continue;
    // Commas part the three fields and a bar ends each entry, so the third getline stops at '|'
    // and the next round begins with a new resource. An entry counts only for the tower of its own
    // resource.
    std::istringstream entries(Constant("restower_king_buff"));
    for (std::string item, name, value;
         std::getline(entries, item, ',') && std::getline(entries, name, ',') && std::getline(entries, value, '|');) {
      AddAttributeList bonus;
      bonus.add_attributes()->set_name(name);
      bonus.mutable_attributes(0)->set_value(std::atoi(value.c_str()));
      if (std::atoi(item.c_str()) == ResourceOf(*tower)) Add(sum, bonus);
    }
  }
}

void TellBonuses(Realm& realm) {
  for (Player* p : realm.Everybody()) TellAttributes(*p);
}

// Closes the tower for its holder's alliance. The garrison gets its glory before SendAllHome, as
// afterwards nobody would be found staying there. With kWon set first, CheckHolder leaves the
// tower alone when the marches go, so the holder remains. Both callers report the change to the
// map themselves.
void Award(Realm& realm, Thing& tower) {
  tower.states = {{kWon, realm.Shared<Contest>().endsAt}};
  Hall& hall = HallOf(realm, tower);
  hall.alliance = AllianceIdOf(realm, tower.holder);
  hall.yesterday = kFirstTax;
  for (const March* march : StayingAt(realm, tower.id)) march->Owner().Give(kGlory, kGloryOfATower);
  SendAllHome(realm, tower.id);
  TellBonuses(realm);
}

void NextStep(Realm& realm) {
  Contest& contest = realm.Shared<Contest>();
  // The order is fight, sharing, waiting and then fight again. The initial step 0 also falls
  // through to kFighting.
  const int step = contest.step == kFighting ? kSharing : contest.step == kSharing ? kWaiting : kFighting;
  contest = {step, realm.Now(), realm.Now() + SecondsOf(step), contest.steps + 1, World(realm).All(ThingKind::Tower)};
  // The timer carries the number of its step. If the order "towerstep" has moved the calendar on
  // in the meantime, the numbers differ and the old timer does nothing, so two chains of timers
  // never run side by side.
  realm.After(SecondsOf(step), [&realm, steps = contest.steps] {
    if (realm.Shared<Contest>().steps == steps) NextStep(realm);
  });
  ResTowerStatePush push;
  push.set_state(step);
  push.set_time_stamp(contest.endsAt);
  ListTowers(realm, push.mutable_towers());
  for (Player* p : realm.Everybody()) p->Push(push);

  // This comes after the contest has been replaced, because Award and the line for kWon read
  // endsAt, which must by now be the end of the sharing. A tower still being taken when the fight
  // ends goes to its present holder, however short his time.
  for (Thing* tower : World(realm).All(ThingKind::Tower)) {
    if (step != kSharing)
      tower->holder = 0, tower->states = {}, tower->Of<Hall>() = {};
    else if (tower->states.contains(kBeingTaken))
      Award(realm, *tower);
    else if (tower->states.contains(kWon))
      tower->states[kWon] = contest.endsAt;
    World(realm).Changed(*tower);
  }
  // The Halls have just been cleared, so the bonuses of the winners are gone and everybody's
  // attributes must be sent anew.
  if (step == kWaiting) TellBonuses(realm);
}

// ---- the fight ----

void Note(Realm& realm, Thing& tower, LogKind kind, int lord, int other = 0) {
  // The newest line stands in front, so the 51st pushes out the oldest. Names are copied in as
  // they are at that moment.
  auto& log = tower.Of<Hall>().log;
  ResTowerLog& line = log.emplace_front();
  line.set_type(kind);
  line.set_time_stamp(realm.Now());
  line.set_pname(realm.Get(lord).name);
  line.set_ushort_name(BitOf(realm.Get(lord)).ushort_name());
  if (other)
    line.set_vice_pname(realm.Get(other).name), line.set_vice_ushort_name(BitOf(realm.Get(other)).ushort_name());
  if (log.size() > kLinesKept) log.pop_back();
}

// The longer the fight has lasted, the shorter.
int HoldingSeconds(Realm& realm) {
  const auto rules = Entries(Constant("Restower_Fight_Rule_Show"));
  const int hours = (realm.Now() - realm.Shared<Contest>().begunAt) / 3600;
  // Takes the first entry whose hours lie above the whole hours fought, so the entries must rise.
  // With (1, 60) and (2, 30), 90 minutes count as 1 hour, which picks 30 minutes, or 1,800
  // seconds. Past the final bound the last entry goes on serving, so the list may not be empty.
  const auto rule = std::ranges::find_if(rules, [&](auto& entry) { return hours < entry.at(0); });
  return 60 * (rule == rules.end() ? rules.back() : *rule).at(1);
}

// Makes him the holder and starts his time from the beginning. Storm must have noted the beaten
// holder already, since the old one is overwritten here.
void Take(Player& p, Thing& tower) {
  Realm& realm = p.realm;
  const int until = realm.Now() + HoldingSeconds(realm);
  Note(realm, tower, kTook, tower.holder = p.id);
  tower.states = {{kBeingTaken, until}};
  World(p).Changed(tower);
  // A later Take sets another deadline, and an abandoned or won tower has no kBeingTaken, so a
  // timer that finds anything but its own deadline gives up.
  realm.After(until - realm.Time(), [&realm, until, id = tower.id] {
    Thing& tower = World(realm).Get(id);
    if (!tower.states.contains(kBeingTaken) || tower.states.at(kBeingTaken) != until) return;
    Award(realm, tower);
    World(realm).Changed(tower);
  });
  // Residents stop here. Otherwise each capture by one of them would call in further residents,
  // without end.
  if (p.isResident) return;
  // An ally comes to help, and a rival to try him.
  const auto come = [id = tower.id](Player& resident) {
    // Both set out to attack. On arrival Storm lets the ally join, if a friend still holds the
    // tower, and makes the rival fight.
    Start(resident, {.action = MarchActionType::Attack, .target = id, .troops = SomeTroopsOf(resident, 100)});
  };
  const auto members = OwnAlliance(p).Players();
  if (const auto ally = std::ranges::find(members, true, &Player::isResident); ally != members.end())
    Act(**ally, 20, come);
  Act(Resident(realm, 2), 120, come);
}

void Storm(March& march, Thing& tower) {
  Realm& realm = march.realm;
  Player& lord = march.Owner();
  // Checked again on arrival, since the tower may have been won, the fight ended or the alliance
  // left while the march was on its way.
  if (!IsOpen(realm, tower) || !AllianceOf(lord)) return;
  if (tower.holder && AreFriends(realm, lord.id, tower.holder)) {
    Note(realm, tower, kJoined, lord.id);
  } else {
    const bool hasWon = Assault(march, tower);
    // The attacker is named first whether he won or lost. A victory over a holder thus leaves two
    // lines, kBeat here and kTook from Take; an unheld tower leaves only kTook.
    if (tower.holder) Note(realm, tower, hasWon ? kBeat : kWasBeaten, lord.id, tower.holder);
    if (!hasWon) return;
    Take(lord, tower);
  }
  march.states = {{kGarrisons, 0}};
  Stay(march);
}

// The next of its garrison holds it, or nobody.
void CheckHolder(Realm& realm, Thing& tower) {
  if (!IsOpen(realm, tower)) return;
  const auto there = StayingAt(realm, tower.id);
  if (std::ranges::count(there, tower.holder, [](March* march) { return march->Owner().id; })) return;
  // The successor takes over the running deadline, as the states stay untouched. With nobody left
  // they are cleared, and the pending timer of Take then finds nothing to award.
  tower.holder = there.empty() ? 0 : there.front()->Owner().id;
  if (there.empty()) tower.states.clear();
  World(realm).Changed(tower);
}

// ---- the tax ----

Alliance& LedBy(Player& p, Thing& tower) {
  Alliance& ours = OwnAlliance(p);
  // Leading some alliance is not enough: it must be the one that won this very tower.
  Require(ours.id == tower.Of<Hall>().alliance && &ours.Leader() == &p, kNotPermitted);
  return ours;
}

void Allot(Player& p, const ResTowerAllocReq& ask, ResTowerAllocResp&) {
  Thing& tower = TowerOf(p, ask.tower_id());
  const Alliance& ours = LedBy(p, tower);
  // Moving the day on first clears isAllotted, so yesterday's sharing does not block today's.
  Hall& hall = HallOf(p.realm, tower);
  Require(!hall.isAllotted, kDoneForToday);
  std::set<int> served;
  int64_t sum = 0;
  // The whole list is checked before anybody receives anything. A member named twice is refused,
  // as he could otherwise pass kMostEach. With 100,000 to share, two shares of 50,000 pass and a
  // further 1 fails.
  for (const AttrKV& share : ask.alloc_items()) {
    Require(ours.members.contains(share.id()) && served.insert(share.id()).second);
    Require(share.value() >= 0 && share.value() <= kMostEach && (sum += share.value()) <= hall.yesterday);
  }
  for (const AttrKV& share : ask.alloc_items()) {
    if (!share.value()) continue;
    Player& member = p.realm.Get(share.id());
    member.Give(ResourceOf(tower), share.value());
    SendMail(member, NewMail(kAllianceMail, MailContentType::ResTowerAllot, "Tower_Allotted",
                             {p.name, std::to_string(share.value())}));
  }
  // One sharing a day, even if it was empty or left something over. The sum is not taken from
  // yesterday; this flag is what keeps it from being given again.
  hall.isAllotted = true;
}

// Looks at caravans to any tower, so a lord can have only one on the road at a time. Null means
// that he has none.
const March* CaravanOf(Player& p) {
  for (const March* march : MarchesOf(p))
    if (march->action == MarchActionType::ResTowerTradeLine) return march;
  return nullptr;
}

const Feature towers([] {
  // From here on the calendar keeps itself going, as each step sets the timer for the next.
  OnResidentsMade(NextStep);
  OnOrder("towerstep", [](Player& p, const std::vector<int>&) { NextStep(p.realm); });
  On([](Player& p, const ResTowerActReq&, ResTowerActResp& answer) {
    const Contest& contest = p.Shared<Contest>();
    answer.set_state(contest.step);
    answer.set_timestamp(contest.endsAt);
    answer.set_is_first(contest.steps == 1);
    ListTowers(p.realm, answer.mutable_towers());
  });
  On([](Player& p, const ResTowerKingReq& ask, ResTowerKingResp& answer) {
    answer.set_tower_id(ask.tower_id());
    if (Player* holder = p.realm.Find(TowerOf(p, ask.tower_id()).holder)) *answer.mutable_player() = BitOf(*holder);
  });
  On([](Player& p, const ResTowerLogReq& ask, ResTowerLogResp& answer) {
    const auto& log = TowerOf(p, ask.tower_id()).Of<Hall>().log;
    answer.set_tower_id(ask.tower_id());
    answer.mutable_logs()->Assign(log.begin(), log.end());
  });

  OnWillSetOut([](Player& p, const Departure& departure) {
    const Thing* tower = World(p).Find(departure.target);
    // Scouts and caravans carry no troops and pass here, which lets a caravan set out for a tower
    // that is already closed to fighters.
    if (!tower || tower->Kind() != ThingKind::Tower || departure.troops.empty()) return;
    OwnAlliance(p);
    Require(IsOpen(p.realm, *tower), kGatesShut);
    // One march a lord for each tower; one already on its way home does not count.
    for (const March* march : MarchesOf(p))
      Require(march->target != tower->id || march->phase == March::Phase::Home, kAlreadyThere);
  });
  OnArrival(MarchActionType::Attack, ThingKind::Tower, Storm);
  OnAttributes(AddBonuses);
  OnDescribeThing([](Realm& realm, Thing& thing, MapEntity& record) {  // its window writes the tag and the name
    if (thing.Kind() != ThingKind::Tower) return;
    if (const Alliance* holders = FindAlliance(realm, record.acplayer().union_id()))
      record.mutable_acplayer()->set_union_name(holders->name);
  });
  OnStayEnds([](March& march, Thing& place) {
    // The tower is looked up again by its id when the check runs, rather than keeping a reference
    // until then.
    if (place.Kind() == ThingKind::Tower)
      march.realm.After(0, [&realm = march.realm, id = place.id] { CheckHolder(realm, World(realm).Get(id)); });
  });
  // Every march he has a part in goes home from the towers, so that he does not go on holding one
  // for an alliance he has left.
  OnLeave([](Alliance&, Player& p) {
    for (const Thing* tower : World(p).All(ThingKind::Tower))
      for (March* march : StayingAt(p.realm, tower->id))
        if (march->Has(p)) SendHome(*march);
  });

  On([](Player& p, const ResTowerTaxReq& ask, ResTowerTaxResp& answer) {
    Thing& tower = TowerOf(p, ask.tower_id());
    const Hall& hall = HallOf(p.realm, tower);
    const Alliance* holders = FindAlliance(p.realm, hall.alliance);
    answer.set_tower_id(tower.id);
    answer.set_res_type(ResourceOf(tower));
    answer.set_yda_tax_amt(hall.yesterday);
    answer.set_today_tax_amt(hall.today);
    answer.set_is_today_alloc(hall.isAllotted);
    answer.set_union_leader_id(holders ? holders->Leader().id : 0);
  });
  On([](Player& p, const ResTowerMemberReq& ask, ResTowerMemberResp& answer) {
    const Alliance& ours = LedBy(p, TowerOf(p, ask.tower_id()));
    answer.set_tower_id(ask.tower_id());
    answer.set_limit(kMostEach);
    for (Player* lord : ours.Players()) {
      ResTowerMember& member = *answer.add_members();
      member.set_pid(lord->id);
      member.set_grade(ours.GradeOf(lord->id));
      member.set_name(lord->name);
      member.set_castle_lv(lord->Of<City>().Level(BuildType::Castle));
      member.set_power(Attribute(*lord, "Power"));
    }
  });
  On(Allot);

  On([](Player& p, const ResTowerTradeInfoReq& ask, ResTowerTradeInfoResp& answer) {
    answer.set_tower_id(ask.tower_id());
    const bool isOpen = TowerOf(p, ask.tower_id()).states.contains(kWon);
    answer.set_remain_times(isOpen ? kTradesADay - p.Of<Trades>().today : 0);
    if (const March* caravan = CaravanOf(p)) *answer.mutable_trade_line() = LineOf(*caravan);
  });
  // The tower must have been won, but not by the trader's own alliance: anybody may trade there.
  On([](Player& p, const ResTowerTradeReq& ask, ResTowerTradeResp&) {
    Require(TowerOf(p, ask.tower_id()).states.contains(kWon), kGatesShut);
    Require(p.Of<Trades>().today < kTradesADay, kDoneForToday);
    Require(!CaravanOf(p), kAlreadyThere);
    Start(p, {.action = MarchActionType::ResTowerTradeLine, .target = ask.tower_id(), .paceRow = kTowerCarterPace});
    // Counted only after Start, so a caravan that is refused by the checks above costs none of the
    // day's four.
    ++p.Of<Trades>().today;
  });
  OnArrival(MarchActionType::ResTowerTradeLine, ThingKind::Tower, [](March& caravan, Thing& tower) {
    // The trader's 5,000 are not reduced by the tax; the 1,000 come on top. Going through HallOf
    // books them to the day of arrival.
    caravan.cargo[ResourceOf(tower)] = kTradeProfit;
    HallOf(caravan.realm, tower).today += kTradeTax;
  });
  OnMarchChanged([](March& march) {
    // Cargo is loaded only on reaching the tower, so a caravan that ends empty brings no mail.
    if (march.action == MarchActionType::ResTowerTradeLine && march.phase == March::Phase::Over && !march.cargo.empty())
      SendMail(march.Owner(),
               NewMail(kAllianceMail, MailContentType::ResTowerTrade, "Tower_Traded", {std::to_string(kTradeProfit)}));
  });
  OnNewDay([](Player& p) { p.Of<Trades>() = {}; });
});

}  // namespace
}  // namespace KorvGame::Services
