// An alliance's magic mine: charged, woken, invested in and robbed. When it falls asleep it pays its investors.

#include "net/MailContentType.h"
#include "protocol/MagicMine.pb.h"
#include "protocol/Territory.pb.h"
#include "services/Activities.h"
#include "services/Mail.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "services/Territory.h"

namespace KorvGame::Services {

using namespace PB::Proto;

namespace {

// Keys into a mine's states. The value stored under each is the time at which that phase ends.
constexpr int kPrepares = ReadBuildingResp::STATE_PREPARE, kWorks = ReadBuildingResp::STATE_PRODUCE;
constexpr int kPreparing = 600, kAwake = 86400, kResting = 3600;  // seconds
// A return of 30 percent on top of the stake, and 10 percent of the stake lost in each robbery.
constexpr int kReturnRate = 3000, kRobbedPart = 1000;             // ten-thousandths
// The first two limits hold for one player, the last two for the whole mine, all within one
// waking.
constexpr int kMostEach = 100'000, kTimesEach = 3, kTimesInAll = 30, kMostRobberies = 3;
constexpr size_t kSearchesKept = 20;

// What one player has in the mine, by item. The number of deposits is kept because it is limited
// too; "at" is the time of the last one.
struct Stake {
  Goods invested, robbed;
  int times = 0, at = 0;
};
// All of it belongs to one round: PayOut clears everything and sets only the rest period.
struct Magic {
  int charge = 0, restsUntil = 0, robberies = 0;
  std::map<int, Stake> stakes;  // by player
};
struct Searches {
  std::deque<SpyMagicOreLog> logs;  // the newest first
};

void Put(Proportion* part, int64_t num, int max) {
  part->set_num(int(num));
  part->set_max(max);
}
int64_t Sum(const Goods& goods) {
  int64_t sum = 0;
  for (auto [item, count] : goods) sum += count;
  return sum;
}
// An unfinished mine doesn't count yet.
bool IsMagic(const Thing& thing) {
  return thing.Kind() == ThingKind::AllianceBuilding && thing.row->child() == kMagicMine && IsFinished(thing);
}
// Preparing counts as awake: investing is already possible then, though robbing isn't.
bool IsAwake(const Thing& mine) {
  return mine.states.contains(kPrepares) || mine.states.contains(kWorks);
}
// The way in for the requests about a mine, so that they share the same checks.
Thing& OwnMine(Player& p, int id) {
  Thing& mine = OwnBuilding(p, id);
  Require(IsMagic(mine), kNotPossibleNow);
  return mine;
}
// Deposits of all investors together, which Deposit holds against kTimesInAll.
int Investments(Thing& mine) {
  int times = 0;
  for (auto& [lord, stake] : mine.Of<Magic>().stakes) times += stake.times;
  return times;
}

// ---- paying ----

Goods ReturnOf(Realm& realm, Thing& mine, int lord) {
  // Looks for a march of this lord among those staying at the mine. Having one there raises his
  // rate, so the result depends on who is present at the moment of asking.
  const bool garrisons = std::ranges::count(StayingAt(realm, mine.id), lord, [](March* m) { return m->Owner().id; });
  const int rate = kReturnRate + (garrisons ? Number("fund_garrison_reward_rate") : 0);
  // Indexing creates a stake if there is none, so callers pass only lords taken from the stakes.
  Stake& stake = mine.Of<Magic>().stakes[lord];
  Goods back;
  // The return is reckoned on the full investment and the loot taken off afterwards: 10,000 at the
  // plain rate with 1,000 robbed gives 12,000.
  for (auto [item, count] : stake.invested) back[item] = count + count * rate / 10000 - stake.robbed[item];
  return back;
}

// A mine that falls before its time gives back what is still in it.
void PayOut(Realm& realm, Thing& mine, bool hasWorked) {
  for (auto& [lord, stake] : mine.Of<Magic>().stakes) {
    Mail mail = NewMail(kAllianceMail, MailContentType::MagicOreProfit);
    for (auto [item, count] : ReturnOf(realm, mine, lord)) {
      // No return without the work: 10,000 with 1,000 robbed gives 9,000.
      if (!hasWorked) count = stake.invested[item] - stake.robbed[item];
      realm.Get(lord).Give(item, count);
      MailMagicoreProfit& line = *mail.mutable_content()->mutable_magicore_report()->add_items();
      line.set_rss_id(item);
      line.set_base_amt(int(stake.invested[item]));
      line.set_robbed_amt(int(stake.robbed[item]));
      line.set_total_amt(int(count));
    }
    SendMail(realm.Get(lord), mail);
  }
  // Comes after the loop, which still reads the stakes. Charge, robberies and stakes start from
  // nothing, and Activate is refused until the rest is over.
  mine.Of<Magic>() = {.restsUntil = realm.Now() + kResting};
}

// ---- waking and sleeping ----

// The residents' is worth a raid.
void Wake(Realm& realm, Thing& mine) {
  // Filled here because not each caller has charged the mine: the residents' wakes again after
  // PayOut has emptied it.
  mine.Of<Magic>().charge = Number("magic_max");
  if (realm.Get(mine.owner).isResident)
    mine.Of<Magic>().stakes[mine.owner] = {.invested = {{kFood, 50'000}}, .times = 1, .at = realm.Now()};
  // The end of the phase is stored, not its start; Survey counts back from it.
  mine.states[kPrepares] = realm.Now() + kPreparing;
  World(realm).Changed(mine);
  // Both timers carry the id and look the mine up when they run, instead of holding a reference
  // for a whole day.
  realm.After(kPreparing, [&realm, id = mine.id] {
    Thing& mine = World(realm).Get(id);
    mine.states.erase(kPrepares);
    mine.states[kWorks] = realm.Now() + kAwake;
    World(realm).Changed(mine);
  });
  // Counted from now as well, not from the end of the preparation: 87,000 seconds in all.
  realm.After(kPreparing + kAwake, [&realm, id = mine.id] {
    Thing& mine = World(realm).Get(id);
    // Paid before the garrison is sent home, because ReturnOf grants the higher rate only to those
    // still staying.
    PayOut(realm, mine, true);
    mine.states.erase(kWorks);
    SendAllHome(realm, id);
    World(realm).Changed(mine);
    Act(realm.Get(mine.owner), kResting, [id](Player& resident) {
      // If the mine is awake again by then, a second Wake would start another pair of timers on
      // it.
      if (Thing& mine = World(resident).Get(id); !IsAwake(mine)) Wake(resident.realm, mine);
    });
  });
}

void Charge(Player& p, const PowerIntoReq& ask, PowerIntoResp& answer) {
  Thing& mine = OwnMine(p, ask.id());
  Require(ask.times() > 0);
  int& charge = mine.Of<Magic>().charge;
  // Only what still fits is taken and paid for: with room for 5, asking for 10 costs 5 items. A
  // full mine, which an awake one is, takes none, and the answer says so.
  const int fitting = std::min(ask.times(), Number("magic_max") - charge);
  p.Take(Number("power_into_item_cfg_id"), fitting);
  charge += fitting;
  Alliance& ours = OwnAlliance(p);
  // Points for the member grow with what was really put in, not with what was asked.
  ours.members.at(p.id).score += fitting * Number("MagicCharge_Integral");
  Changed(ours);
  World(p).Changed(mine);
  Put(answer.mutable_power(), charge, Number("magic_max"));
  answer.set_ret(fitting > 0);
}

// ---- investing ----

// With what is still on its way there.
Stake Promised(Player& p, Thing& mine) {
  const auto& stakes = mine.Of<Magic>().stakes;
  // A copy, and looked up without indexing, so that merely asking doesn't enter the player among
  // the investors.
  Stake all = stakes.contains(p.id) ? stakes.at(p.id) : Stake();
  for (const March* march : MarchesOf(p)) {
    // Marches that have arrived are in the stake already or are bringing their goods home, so only
    // those on the way out are added.
    if (march->action != MarchActionType::MagicMineInvestment || march->phase != March::Phase::Out) continue;
    ++all.times;
    for (auto [item, count] : march->cargo) all.invested[item] += count;
  }
  return all;
}

void SendInvestment(Player& p, int id, const Goods& goods, const Troops& troops, int pet) {
  Thing& mine = OwnMine(p, id);
  // Measured with what is under way, or several marches sent at once could pass the limits
  // together. With 70,000 deposited and 20,000 on the road, 10,000 more may go.
  const Stake before = Promised(p, mine);
  Require(IsAwake(mine) && before.times < kTimesEach && Sum(before.invested) + Sum(goods) <= kMostEach,
          kNotPossibleNow);
  Require(!goods.empty());
  for (auto [item, count] : goods) {
    // Only the resources from food to silver, and of each at least the minimum.
    Require(item >= kFood && item <= kSilver && count >= Number("investment_limit"));
    p.Take(item, count);
  }
  Start(p,
        {.action = MarchActionType::MagicMineInvestment,
         .target = id,
         .troops = troops,
         .pet = pet,
         .paceRow = kCarterPace},
        [&](March& march) { march.cargo = goods; });
}

// What the mine doesn't take, or the troops can't carry, comes home again.
void Deposit(March& march, Thing& mine) {
  // Called for its checks alone: the investor may have changed alliance on the way.
  OwnMine(march.Owner(), mine.id);
  // The mine may have fallen asleep or been filled by others since the march left; SendInvestment
  // looks only at the player's own share, so the common limit is tested here.
  if (!IsAwake(mine) || Investments(mine) >= kTimesInAll || Sum(march.cargo) > march.Load()) return;
  Stake& stake = mine.Of<Magic>().stakes[march.Owner().id];
  // The exchange empties the cargo while the stake takes it over, so the goods don't also travel
  // home.
  for (auto [item, count] : std::exchange(march.cargo, {})) stake.invested[item] += count;
  ++stake.times;
  stake.at = march.realm.Now();
}

// The whole alliance hears of it: where nobody stood guard, there is no other report.
void ReportRobbery(March& march, Thing& mine, bool wasGuarded) {
  using namespace MailContentType;
  Player &robber = march.Owner(), &owner = march.realm.Get(mine.owner);
  // A robbery can succeed and still bring nothing, if there are no stakes or the troops can't
  // carry more; the robber then gets the other mail.
  SendMail(robber,
           NewMail(kBattleMail, Sum(march.cargo) ? RobMagicOre : RobMagicOreNoItem, "Mine_Robbed", {owner.name}));
  for (Player* member : OwnAlliance(owner).Players())
    SendMail(*member, NewMail(kBattleMail, wasGuarded ? MagicOreBeRobbed : MagicOreBeRobbedNoGarrison, "Mine_WasRobbed",
                              {BitOf(robber).ushort_name(), robber.name, mine.row->name()}));
}

void Rob(March& march, Thing& mine) {
  // Attacks on other alliance buildings arrive here too and are left alone, as is a mine that is
  // only preparing or belongs to friends.
  if (!IsMagic(mine) || !mine.states.contains(kWorks) || AreFriends(march.realm, march.Owner().id, mine.owner)) return;
  Magic& magic = mine.Of<Magic>();
  // Noted before the fight, which may change who stays at the mine.
  const bool isGuarded = !StayingAt(march.realm, mine.id).empty();
  // The limit is tested first, so no battle is fought over a mine that has been robbed often
  // enough.
  if (magic.robberies >= kMostRobberies || !Assault(march, mine)) return;
  ++magic.robberies;
  for (auto& [lord, stake] : magic.stakes)
    for (auto [item, count] : stake.invested) {
      // A tenth of the original investment each time, not of what remains, so three robberies take
      // at most 30 percent. The free load caps it: of 20,000 a robber with room for 1,500 takes
      // 1,500 instead of 2,000. Stakes are emptied in the order of player ids, so later ones may
      // be spared.
      const int64_t taken = std::min(count * kRobbedPart / 10000, march.Load() - Sum(march.cargo));
      stake.robbed[item] += taken;
      march.cargo[item] += taken;
    }
  ReportRobbery(march, mine, isGuarded);
}

void Survey(Player& p, const ReadInvestSurveyReq& ask, ReadInvestSurveyResp& answer) {
  Thing& mine = OwnMine(p, ask.id());
  Require(IsAwake(mine), kNotPossibleNow);
  const Magic& magic = mine.Of<Magic>();
  const bool prepares = mine.states.contains(kPrepares);
  // The start is the stored end less the length of the phase: work that ends at 100,000 began at
  // 13,600.
  const int total = prepares ? kPreparing : kAwake, begin = mine.states.at(prepares ? kPrepares : kWorks) - total;
  int64_t back = 0;
  // What all investors would get now, with garrison bonuses added and loot taken off, while
  // rate_return below is the plain rate.
  for (auto& [lord, stake] : magic.stakes) back += Sum(ReturnOf(p.realm, mine, lord));
  *answer.mutable_pos() = PositionOf(mine.tile);
  answer.set_is_prepare(prepares);
  answer.set_investor_num(int(magic.stakes.size()));
  answer.set_rate_return(kReturnRate);
  answer.set_cur_return_num(int(back));
  Put(answer.mutable_soldier(), 0, 0);
  Put(answer.mutable_be_rob_times(), magic.robberies, kMostRobberies);
  Put(answer.mutable_invest_times(), Investments(mine), kTimesInAll);
  answer.mutable_magic_time()->set_begin_time(begin);
  answer.mutable_magic_time()->set_total_time(total);
  answer.mutable_magic_time()->set_pass_time(p.Now() - begin);
}

void ListInvestors(Player& p, const InvestorListReq& ask, InvestorListResp& answer) {
  Thing& mine = OwnMine(p, ask.id());
  for (auto& [lord, stake] : mine.Of<Magic>().stakes) {
    InvestorInfo& investor = *answer.add_investors();
    *investor.mutable_owner() = BitOf(p.realm.Get(lord));
    investor.set_total_num(int(Sum(stake.invested)));
    investor.set_invest_time(stake.at);
    for (auto [item, count] : stake.invested) AddTo(investor.mutable_base_items(), item, count);
    // What he put in stands beside what he would get back at this moment.
    for (auto [item, count] : ReturnOf(p.realm, mine, lord)) AddTo(investor.mutable_result_items(), item, count);
  }
}

void Activate(Player& p, const ActivateFundReq& ask, ActivateFundResp& answer) {
  Thing& mine = OwnMine(p, ask.id());
  const Magic& magic = mine.Of<Magic>();
  const Alliance& ours = Permitted(p, Permission::ActiveMagicMine);
  // Full, rested and asleep: a mine that is already awake must not get a second set of timers.
  Require(!IsAwake(mine) && magic.charge >= Number("magic_max") && p.IsDue(magic.restsUntil), kNotPossibleNow);
  Wake(p.realm, mine);
  answer.set_active_time(p.Now() + kPreparing);
  // Comes after Wake, since SendInvestment refuses a sleeping mine.
  for (Player* member : ours.Players())
    Act(*member, 10, [id = mine.id](Player& ally) {
      SendInvestment(ally, id, {{kWood, 1000}}, SomeTroopsOf(ally), 0);
    });
}

// An alliance shares what its members have found.
void Search(Player& p, const SpyMagicOreReq& ask, SpyMagicOreResp& answer) {
  // A player without an alliance keeps his own list; on joining one he sees the alliance's
  // instead.
  auto& logs = (AllianceOf(p) ? AllianceOf(p)->Of<Searches>() : p.Of<Searches>()).logs;
  // Without this flag the request only reads the earlier searches, free of charge.
  if (ask.is_spy()) {
    const auto price = Entries(Constant("spy_magic_ore_item")).at(0);
    p.Take(price.at(0), price.at(1));
    SpyMagicOreLog& log = logs.emplace_front();
    log.set_name(p.name);
    log.set_uabbrname(BitOf(p).ushort_name());
    log.set_timestamp(p.Now());
    for (Thing* mine : World(p).All(ThingKind::AllianceBuilding)) {
      const Alliance* holders = FindAlliance(p.realm, mine->Of<Works>().alliance);
      if (!holders || !IsMagic(*mine) || !IsAwake(*mine)) continue;
      SpyMagicOreChildLog& found = *log.add_child_logs();
      found.set_uname(holders->name), found.set_uabbrname(holders->shortName);
      // Tells a mine at work, which can be robbed, from one still preparing.
      found.set_state(mine->states.contains(kWorks));
      found.set_posx(mine->tile.x), found.set_posy(mine->tile.y);
    }
    // One search adds one log, so dropping the oldest one is enough to keep the limit.
    if (logs.size() > kSearchesKept) logs.pop_back();
  }
  answer.set_state(1);
  answer.mutable_logs()->Assign(logs.begin(), logs.end());
}

const Feature magicMine([] {
  On([](Player& p, const ReadMagicPowerReq& ask, ReadMagicPowerResp& answer) {
    const Magic& magic = OwnMine(p, ask.id()).Of<Magic>();
    Put(answer.mutable_power(), magic.charge, Number("magic_max"));
    answer.set_return_rate(kReturnRate);
    // Seconds until it may be woken again, never below zero.
    answer.set_activate_cd(std::max(magic.restsUntil - p.Now(), 0));
  });
  On([](Player& p, const MyInvestLimitReq& ask, MyInvestLimitResp& answer) {
    // The same count that SendInvestment checks, so the client shows the room that is really left.
    const Stake stake = Promised(p, OwnMine(p, ask.id()));
    answer.set_id(ask.id());
    Put(answer.mutable_res_process(), Sum(stake.invested), kMostEach);
    Put(answer.mutable_times_process(), stake.times, kTimesEach);
  });
  On([](Player& p, const InvestReq& ask, InvestResp&) {
    Goods goods;
    // An item named twice is added up, so that the minimum is tested against its total.
    for (auto& item : ask.base_items()) goods[item.item_id()] += item.count();
    SendInvestment(p, ask.id(), goods, TroopsOf(ask.soldiers()), ask.take_pet_id());
  });
  On(Charge);
  On(Activate);
  On(Survey);
  On(ListInvestors);
  On(Search);
  OnArrival(MarchActionType::MagicMineInvestment, ThingKind::AllianceBuilding, Deposit);
  OnArrival(MarchActionType::Attack, ThingKind::AllianceBuilding, Rob);

  OnDescribeThing([](Realm&, Thing& thing, MapEntity& record) {
    if (IsMagic(thing)) record.set_pp(thing.Of<Magic>().charge);
  });
  // Runs for other buildings as well; those have no stakes, so nobody is paid.
  OnBuildingFalls([](Realm& realm, Thing& building) { PayOut(realm, building, false); });
  // The residents' is awake; the veteran's lacks a few shards.
  OnBuildingGiven([](Alliance& alliance, Thing& mine) {
    if (!IsMagic(mine)) return;
    // Set for both kinds; Wake then fills the residents' to the top.
    mine.Of<Magic>().charge = Number("magic_max") - 10;
    if (alliance.Leader().isResident) Wake(alliance.realm, mine);
  });
  OnWhereIsMagicMine([](Player& p, std::optional<Position>& place) {
    if (const Alliance* ours = AllianceOf(p))
      for (const Thing* building : BuildingsOf(*ours))
        if (building->row->child() == kMagicMine) place = PositionOf(building->tile);
  });
});

}  // namespace
}  // namespace KorvGame::Services
