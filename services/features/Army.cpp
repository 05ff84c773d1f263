// The army at home: training, healing, hiding and dismissal. Prices are reckoned as the client does, in floats.

#include <cmath>

#include "config/AttrID.h"
#include "protocol/Hospital.pb.h"
#include "protocol/Soldiers.pb.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Items.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "services/Soldiers.h"
#include "services/Task.h"
#include "util/Whole.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;

// Type and level are packed into one id: type 2 at level 3 is 2020003.
int KindOfSoldier(int type, int level) {
  return 2000000 + 10000 * type + level;
}

// The bound is checked while the price is still a float, since converting a value beyond the range
// of int is undefined. Fractions are cut off, and a price below zero becomes 0.
void AddPrice(Cost& cost, int item, float count) {
  Require(count < 2e9f, kNotEnoughItems);
  auto& part = *cost.Add();
  part.set_itemid(item);
  part.set_count(std::max(int(count), 0));
}

// Barracks and the hospital keep their countdown in the building.
void SetToWork(Player& p, BuildInfo& building, Work work, int seconds) {
  // State and countdown are set before the work is awaited, because the progress functions of both
  // kinds of work find a countdown only in a building that is PRODUCING.
  building.set_build_state(BuildInfo::PRODUCING);
  Begin(building.mutable_working_progress(), p.Now(), seconds);
  Changed(p, &building);
  Await(p, work, building.id());
}

void SetWorkplace(Player& p, BuildInfo& building, BuildInfo::BuildState state) {
  building.set_build_state(state);
  building.clear_working_progress();
  Changed(p, &building);
}

void TellWorkplace(Player& p, int id) {
  Changed(p, &p.Of<City>().Building(id));
}

// ---- training ----

struct Barracks {
  BuildType building;
  int type;  // of its soldiers
  // The name of the attribute, in the building's level row, that holds the highest soldier level
  // it may train.
  const char* unlock;
  int limit, speed;  // attributes
};
constexpr Barracks kBarracks[] = {
    {BuildType::Cavalry, 1, "UnlockCavalryLv", AttrID::CavalryTrainLimit, AttrID::QiBingTrainSpeedup},
    {BuildType::Infantry, 2, "UnlockInfantryLv", AttrID::InfantryTrainLimit, AttrID::BuBingTrainSpeedup},
    {BuildType::Range, 3, "UnlockBowmanLv", AttrID::BowmanTrainLimit, AttrID::GongBingTrainSpeedup},
    {BuildType::Chariot, 4, "UnlockVehicleLv", AttrID::VehicleTrainLimit, AttrID::CheBingTrainSpeedup},
    {BuildType::HallOfWar, 5, "UnlockTrapLv", AttrID::TrapTrainLimit, AttrID::TrapTrainSpeedup},
};

// Null means that nothing is trained in this building, so callers also use it as a test. The
// pointer leads into the constant table and stays valid.
const Barracks* AsBarracks(const BuildInfo& building) {
  for (const Barracks& barracks : kBarracks)
    if (Is(building, barracks.building)) return &barracks;
  return nullptr;
}

// Without the attribute the answer is 0, which unlocks no soldier of level 1 or above.
int UnlockedLevel(const BuildInfo& building, const Barracks& barracks) {
  for (auto& attribute : LevelOf(building).addattribute().attributes())
    if (attribute.name() == barracks.unlock) return attribute.value();
  return 0;
}

// Only traps at home in the free post take up room. The result can be negative if the limit has
// fallen below what stands there; Train then refuses every trap, and GiveGrownArmy clamps it to 0.
int TrapRoom(Player& p) {
  int room = Attribute(p, AttrID::TrapLimit);
  for (auto [kind, count] : SoldiersAt(p, kFree))
    if (IsTrap(kind)) room -= count;
  return room;
}

// Both ways to end a training meet here, at once or by collecting, so each batch counts for the
// deed exactly once, when the soldiers join the army.
SoldierInfo Enlist(Player& p, int kind, int count) {
  Add(p, {{kind, count}});
  Did(p, Deed::Trained, count, kind);
  return StacksOf({{kind, count}})[0];
}

void Train(Player& p, const CreateSoldierReq& ask, CreateSoldierResp& answer) {
  BuildInfo& building = p.Of<City>().Building(ask.build_id());
  const Barracks* barracks = AsBarracks(building);
  const SoldierPB& soldier = SoldierRow(ask.soldier_id());
  // The null check has to come first, as the rest of the line reads from the barracks.
  Require(barracks && soldier.type() == barracks->type && soldier.lv() <= UnlockedLevel(building, *barracks));
  Require(building.build_state() == BuildInfo::NONE_BUILD_STATE && !building.is_locked(), kPlotTaken);
  Attributes lord = AttributesOf(p);
  const int count = ask.num();
  // The limit applies to one batch, not to the army. Traps must also fit into the room left.
  Require(count > 0 && count <= lord[barracks->limit] && (!IsTrap(soldier.id()) || count <= TrapRoom(p)));

  Cost cost;
  // The attribute is added in ten-thousandths, so only a negative value makes training cheaper: 10
  // pieces for each of 100 soldiers are 1000, and at -5000 the price is 500. The product is taken
  // in 64 bits so that a large order can't overflow before it becomes a float.
  for (auto& need : soldier.drillneeditem().items())
    AddPrice(cost, need.itemid(),
             float(int64_t(need.count()) * count) * (1 + float(lord[AttrID::TrainExpendDown]) / 10000));
  const float workers = float(Number("speed_train")) * 0.0001f * float(building.worker_num());
  // Speed divides the time instead of being subtracted from it. 100 soldiers at 2 seconds each
  // take 200 seconds; a speed of 10000 without workers makes the divisor 2, hence 100 seconds.
  // Part of a second counts as a whole one.
  const int seconds =
      int(std::ceil(soldier.drillcontime() * float(count) / (float(lord[barracks->speed]) * 0.0001f + 1 + workers)));

  if (ask.isatonce()) {  // the barracks isn't told of: that would close its window
    PayAtOnce(p, cost, seconds);
    *answer.mutable_soldierinfo() = Enlist(p, soldier.id(), count);
    return;
  }
  Pay(p, cost);
  // The batch is kept in the building while it is made, and the soldiers belong to no army yet.
  // The building goes from no state to PRODUCING, then HARVEST, and back to none only when the
  // batch is collected.
  building.set_produce_cfg_id(soldier.id());
  building.set_produce_num(count);
  building.set_build_speed_attr(float(lord[barracks->speed]));
  SetToWork(p, building, Work::Training, seconds);
}

const WorkRules kTraining = {
    .progress = [](Player& p, int id) -> Progress* {
      // Null tells that no training runs here: the building is gone, is no barracks, or isn't
      // PRODUCING.
      BuildInfo* building = p.Of<City>().Find(id);
      const bool trains = building && AsBarracks(*building) && building->build_state() == BuildInfo::PRODUCING;
      return trains ? building->mutable_working_progress() : nullptr;
    },
    .moved = TellWorkplace,
    .finish = [](Player& p, int id) { SetWorkplace(p, p.Of<City>().Building(id), BuildInfo::HARVEST); },
};

void CollectBatch(Player& p, const FinishTrainSoldierReq& ask, FinishTrainSoldierResp& answer) {
  BuildInfo& building = p.Of<City>().Building(ask.build_id());
  // The soldiers are enlisted before the fields are cleared, as they are read from them. The
  // required HARVEST state, which is left at the end, keeps a batch from being collected twice.
  Require(AsBarracks(building) && building.build_state() == BuildInfo::HARVEST, kGone);
  *answer.mutable_soldierinfo() = Enlist(p, building.produce_cfg_id(), building.produce_num());
  building.clear_produce_cfg_id();
  building.clear_produce_num();
  SetWorkplace(p, building, BuildInfo::NONE_BUILD_STATE);
}

// ---- healing ----

void Discharge(Player& p, const Troops& troops, Post from) {
  // Healed soldiers count for the deed when they come home, not when the healing starts.
  Move(p, troops, from, kFree);
  for (auto [kind, count] : troops) Did(p, Deed::Healed, count, kind);
}

void Heal(Player& p, const HealSoldierReq& ask, HealSoldierResp& answer) {
  BuildInfo& hospital = p.Of<City>().Building(ask.build_id());
  Require(Is(hospital, BuildType::Hospital));
  Require(hospital.build_state() == BuildInfo::NONE_BUILD_STATE, kPlotTaken);
  const Troops chosen = TroopsOf(ask.inhospitalsoldires());
  Troops wounded = SoldiersAt(p, kWounded);
  // Needs are summed over all kinds before pricing, so each item is priced once and its fraction
  // is cut off once, not for every kind.
  std::map<int, int64_t> needs;
  float time = 0;
  for (auto [kind, count] : chosen) {
    // A kind without wounded is read as 0 here, so asking for any of it is refused.
    Require(count <= wounded[kind]);
    for (auto& need : SoldierRow(kind).cureneeditem().items()) needs[need.itemid()] += int64_t(need.count()) * count;
    time += SoldierRow(kind).curecontime() * float(count);
  }
  Attributes lord = AttributesOf(p);
  Cost cost;
  for (auto [item, count] : needs)
    AddPrice(cost, item, float(count) * ((float(lord[AttrID::CureExpendDown]) + 10000) / 10000));
  // The divisor is kept at 1 or more, so a strongly negative speedup can't make it zero or turn
  // the time negative. With a speedup of 10000, 300 seconds become 150.
  const int seconds =
      int(std::ceil(time * (10000 / std::max(10000 + float(lord[AttrID::WoundedSoldierCureSpeedup]), 1.f))));

  if (ask.isatonce()) {
    PayAtOnce(p, cost, seconds);
    // Healed at once, they go straight from the wounded to the free, and the hospital's state is
    // left alone.
    return Discharge(p, chosen, kWounded);
  }
  Pay(p, cost);
  // Those being healed get a post of their own, so soldiers wounded in the meantime aren't sent
  // home with them when the work ends.
  Move(p, chosen, kWounded, kHealing);
  answer.set_last_time(seconds);
  SetToWork(p, hospital, Work::Healing, seconds);
}

const WorkRules kHealingWork = {
    .progress = [](Player& p, int id) -> Progress* {
      BuildInfo* building = p.Of<City>().Find(id);
      const bool heals =
          building && Is(*building, BuildType::Hospital) && building->build_state() == BuildInfo::PRODUCING;
      return heals ? building->mutable_working_progress() : nullptr;
    },
    .moved = TellWorkplace,
    // The client announces the end by the first state, and has no way to collect from a hospital.
    .finish =
        [](Player& p, int id) {
          // The building keeps no list of its patients: whoever stands in the healing post is
          // discharged.
          Discharge(p, SoldiersAt(p, kHealing), kHealing);
          SetWorkplace(p, p.Of<City>().Building(id), BuildInfo::HARVEST);
          SetWorkplace(p, p.Of<City>().Building(id), BuildInfo::NONE_BUILD_STATE);
        },
};

void ListWounded(Player& p, const HospitalSoldierReq&, HospitalSoldierResp& answer) {
  // Each stack carries its state, which keeps the waiting and those in treatment apart in one
  // list.
  for (Post post : {kWounded, kHealing})
    answer.mutable_hospital_soldiers()->MergeFrom(StacksOf(SoldiersAt(p, post), post.state));
  answer.set_hospital_people_max(Attribute(p, "CureLimit"));
  answer.set_outside_hurt_num(WoundedAway(p));
}

// ---- hiding ----

int HidingRoom(Player& p) {
  return Number("hidden_soldiers_a_level") * p.Of<City>().Level(BuildType::Castle);
}

void HideSoldiers(Player& p, const PrivateSoldierReq& ask, PrivateSoldierResp&) {
  const BuildInfo* valley = p.Of<City>().Find(BuildType::WonderLand);
  Require(valley && !valley->is_locked(), kCastleTooSmall);
  Stacks stacks;
  for (auto& item : ask.items()) {
    // Counts are checked item by item, before they are put together, so that a negative one can't
    // lower the sum that is held against the room.
    Require(SoldierRow(item.item_id()).canmarch() == 1 && item.count() > 0);
    stacks.MergeFrom(StacksOf({{item.item_id(), item.count()}}));
  }
  const Troops chosen = TroopsOf(stacks);
  // Hiding is all or nothing: none can be added to those already hidden, who must first be called
  // back together.
  Require(SoldiersAt(p, kHidden).empty() && Heads(chosen) <= HidingRoom(p));
  Move(p, chosen, kFree, kHidden);
}

// ---- the whole army ----

void Dismiss(Player& p, const DemobilizedSoldiersReq& ask, DemobilizedSoldiersResp& answer) {
  const Troops troops = TroopsOf(ask.soldierinfo());
  const Post from{ask.soldierinfo(0).soldier_state()};
  // Soldiers are removed from a single post, the one named by the first stack, so all the others
  // must name the same.
  for (auto& stack : ask.soldierinfo()) Require(stack.soldier_state() == from.state);
  // Only the free and the wounded can be dismissed; those hidden, being healed or away stay.
  Require(from.state == kFree.state || from.state == kWounded.state);
  Remove(p, troops, from);
  *answer.mutable_balancesoldierinfo() = StacksOf(SoldiersAt(p, from), from.state);
}

void Muster(Player& p, const SoldierListReq& ask, SoldierListResp& answer) {
  std::map<int, int> heads;  // by state; traps count apart
  std::set<int> armies;
  double upkeep = 0;
  for (auto& stack : p.Of<City>().soldiers) {
    *answer.add_city_soldiers() = stack;
    // Traps are sent in the list above, but take no part in heads, upkeep or armies.
    if (IsTrap(stack.cfg_id())) continue;
    heads[stack.soldier_state()] += stack.num();
    upkeep += double(SoldierRow(stack.cfg_id()).confood()) * stack.num();
    // Several stacks can share an army, so the set counts it once; an id of 0 stands for no army.
    if (stack.army_id()) armies.insert(stack.army_id());
  }
  answer.set_build_id(ask.build_id());
  answer.set_outunit(int(armies.size()));
  answer.set_totalunit(Attribute(p, AttrID::MarchQueueNum));
  // This is the sum over every state, so it includes those hidden, in the hospital and out with an
  // army.
  answer.set_totalnum(Heads(heads));
  answer.set_city_soldiers_num(heads[SoldierInfo::FLAG]);
  answer.set_hospitalnum(heads[SoldierInfo::HOSPITAL] + heads[SoldierInfo::HEAL]);
  answer.set_hospitalmaxnum(Attribute(p, "CureLimit"));
  if (HasBuff(p, BuffType::FoodConsumeReduce)) upkeep *= 0.8;
  // Capped while still a double, as a larger sum wouldn't fit into an int.
  answer.set_foodconsumption(int(std::min(upkeep, 2e9)));
  answer.set_trap_max(Attribute(p, AttrID::TrapLimit));
  answer.mutable_pvt_prop()->set_num(heads[SoldierInfo::PRIVATE]);
  answer.mutable_pvt_prop()->set_max(HidingRoom(p));
}

// Of every type the best that his castle is good for, and the level below; the veteran has many more.
void GiveGrownArmy(Player& p) {
  // A castle of level 15 gives best level 5, so levels 4 and 5 are handed out, 60 of each, or 900
  // for the veteran. Type 4 gets a third of that. The lower bound of 2 keeps the level below at 1
  // or more.
  const int castle = p.Of<City>().Level(BuildType::Castle), best = std::clamp(castle / 3, 2, 10);
  const int each = castle * (p.isVeteran ? 60 : 4);
  // Traps fill at most a quarter of the room that is left, and none are given when there is no
  // room.
  Troops troops{{KindOfSoldier(5, 1), std::clamp(TrapRoom(p) / 4, 0, each)}};
  for (int type = 1; type <= 4; ++type)
    for (int level : {best - 1, best}) troops[KindOfSoldier(type, level)] = type == 4 ? each / 3 : each;
  Add(p, troops);
}

const Feature army([] {
  OnNewPlayer([](Player& p) { Add(p, {{KindOfSoldier(2, 1), 100}}); });
  OnGrown(GiveGrownArmy);
  OnVeteran([](Player& p) { Add(p, {{KindOfSoldier(2, 3), 120}, {KindOfSoldier(3, 3), 60}}, kWounded); });
  OnEnterAnswer([](Player& p, EnterGameServerResp& answer) { answer.set_has_hospital(HasWounded(p)); });
  OnTask("train", [](Player& p, const std::vector<int>&) { return Whole(Total(p, Deed::Trained)); });
  // "soldiers KIND COUNT", "wounded KIND COUNT"
  for (auto [word, post] : {std::pair("soldiers", kFree), {"wounded", kWounded}})
    OnOrder(word, [post](Player& p, const std::vector<int>& numbers) {
      // An order with more or fewer than two numbers is refused before either is read.
      Require(numbers.size() == 2);
      Add(p, {{numbers[0], numbers[1]}}, post);
    });

  OnWork(Work::Training, kTraining);
  On(Train);
  On(CollectBatch);
  On([](Player& p, const TrainAtOnceReq& ask, TrainAtOnceResp&) { FinishForGold(p, Work::Training, ask.build_id()); });
  On([](Player& p, const TrainAtOnceByItemReq& ask, TrainAtOnceByItemResp& answer) {
    HurryWithItems(p, Work::Training, ask.build_id(), ask.use_item().item_id(), ask.use_item().count());
    answer.set_build_id(ask.build_id());
  });
  On([](Player& p, const TrainSoldierPrduceInfoReq& ask, TrainSoldierPrduceInfoResp& answer) {
    // Both fields are cleared on collection, so a building without a batch answers with 0 and 0.
    answer.set_cfg_id(p.Of<City>().Building(ask.build_id()).produce_cfg_id());
    answer.set_num(p.Of<City>().Building(ask.build_id()).produce_num());
  });

  OnWork(Work::Healing, kHealingWork);
  On(ListWounded);
  On(Heal);
  On([](Player& p, const HealSoldierAtOnceReq& ask, HealSoldierAtOnceResp&) {
    FinishForGold(p, Work::Healing, ask.build_id());
  });
  On([](Player& p, const UseItemofSpeedUpHealingSolidersReq& ask, UseItemofSpeedUpHealingSolidersResp& answer) {
    Require(ask.iteminfo_size() == 1);
    HurryWithItems(p, Work::Healing, ask.build_id(), ask.iteminfo(0).item_id(), ask.iteminfo(0).count());
    // If the items ended the healing, the hospital is no longer PRODUCING and there is no progress
    // to find; the client is then told 0 seconds.
    const Progress* rest = ProgressOf(p, Work::Healing, ask.build_id());
    answer.set_last_time(rest ? SecondsLeft(p, *rest) : 0);
  });

  On([](Player& p, const PrivateSoldierInfoReq&, PrivateSoldierInfoResp& answer) {
    answer.set_max_amt(HidingRoom(p));
    *answer.mutable_soldiers() = StacksOf(SoldiersAt(p, kHidden), kHidden.state);
  });
  On(HideSoldiers);
  On([](Player& p, const RevokePrivateSoldierReq&, RevokePrivateSoldierResp&) {
    // All the hidden return at once, which empties the post and allows hiding again.
    Move(p, SoldiersAt(p, kHidden), kHidden, kFree);
  });

  On(Dismiss);
  On(Muster);
  On([](Player& p, const QueryAllSoldierReq&, QueryAllSoldierResp& answer) {
    *answer.mutable_incitysoldires() = StacksOf(SoldiersAt(p, kFree));
  });
});

}  // namespace
}  // namespace KorvGame::Services
