// What the player asks of his marches, and what his troops do at monsters, fields, tents and castles.

#include "services/March.h"

#include "config/AttrID.h"
#include "config/records/ItemRecords.pb.h"
#include "services/Alliance.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Residents.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Whole steps only: a castle of level 14 adds 14 / 5 = 2 marches.
constexpr int kCastleLevelsAMarch = 5;
constexpr int kPresets = 3, kRevengeSeconds = 2 * 3600;

struct Presets {
  std::map<int, EditBattleInfo> byId;
};
struct PlannedLoad {
  int64_t amount = 0;
};

// ---- requests ----

void Conquer(Player& p, const ConquestReq& ask, ConquestResp&) {
  using enum MarchActionType;
  // The number comes from the client and is cast unchecked, so the list below decides what he may
  // ask for. HasArrival then refuses pairs of action and target for which no handler is
  // registered, before any troops leave.
  const auto action = MarchActionType(ask.client_action());
  Require(action == Collection || action == Attack || action == UnionConstruct || action == UnionDismantle);
  Require(HasArrival(action, World(p).Get(ask.id()).Kind()));
  Start(p, {.action = action, .target = ask.id(), .troops = TroopsOf(ask.soldiers()), .pet = ask.take_pet_id()});
}

// Hears of every departure through OnWillSetOut, not just those from Conquer. For someone joining
// a rally the prey is the rally's target, not the place he walks to, so each hunter pays the
// stamina himself.
void CheckTarget(Player& p, const Departure& departure) {
  using enum MarchActionType;
  Thing* target = World(p).Find(departure.target);
  const March* rally = FindMarch(p.realm, departure.rally);
  const Thing* prey = rally ? World(p).Find(rally->target) : target;
  if (prey && prey->Kind() == ThingKind::Monster && departure.action != Recon) {
    const int stamina = RowOf(Table<MonsterData>().monsterpb(), prey->row->id()).enargy();
    Require(p.Count(kStamina) >= stamina, kNoStamina);
    p.Take(kStamina, stamina);
  }
  // Only actions that take something are barred from friends; others, such as scouting, pass.
  // Start and arrival lie apart, so Gather and Storm ask about friendship again.
  const bool takesIt =
      departure.action == Attack || departure.action == LaunchRallyAttack || departure.action == Collection;
  if (!target || !takesIt) return;
  const ThingKind kind = target->Kind();
  if (kind == ThingKind::Castle || kind == ThingKind::Tent || kind == ThingKind::Field)
    Require(!target->owner || !AreFriends(p.realm, p.id, target->owner), kNotPermitted);
}

// One of his own that is still walking.
March& WalkingMarch(Player& p, int id) {
  // Gone is told apart from not permitted. A march whose time is up counts as gone even if its
  // phase hasn't changed yet, and the phase is asked too because a stay also has seconds that
  // pass.
  March* march = FindMarch(p.realm, id);
  Require(march && march->Passed() < march->seconds, kGone);
  Require(march->phase == March::Phase::Out || march->phase == March::Phase::Home, kGone);
  Require(&march->Owner() == &p, kNotPermitted);
  return *march;
}

void SpeedUp(Player& p, const DecLineTimeReq& ask, DecLineTimeResp& answer) {
  March& march = WalkingMarch(p, ask.id());
  const ItemPB& item = RowOf(Table<ItemData>().itempb(), ask.item_id());
  const std::vector family{item.type(), item.subtypes()};
  // A march whose rally id is its own id takes the rally's kind of item. Type and subtype must
  // both match the first entry of the constant. This stands before TakeOrBuy, so a wrong item
  // costs nothing.
  Require(Entries(Constant(march.rally == march.id ? "rally_marchspeedup" : "marchspeedup")).at(0) == family);
  TakeOrBuy(p, item.id());
  Hurry(march);
  answer.set_id(ask.id());
}

void Recall(Player& p, const RecallReq& ask, RecallResp& answer) {
  March& march = WalkingMarch(p, ask.id());
  // WalkingMarch also lets through those on their way home, and they must not pay for a recall.
  Require(march.phase == March::Phase::Out);
  TakeOrBuy(p, Number(march.rally == march.id ? "recall_group_cfg_id" : "marchrecall"));
  SendHome(march);
  answer.set_id(ask.id());
}

// Serves both the one who leaves and the officer who sends him off. It checks no rights itself:
// whoever passes another player's id must have done so, as the RepatriateGarrisonReq handler does.
// Only a lord sent away by somebody else gets an explanation.
void SendHomeFrom(Player& p, int thing, int player) {
  const auto staying = StayingAt(p.realm, thing);
  const auto his = std::ranges::find(staying, player, [](const March* march) { return march->Owner().id; });
  Require(his != staying.end(), kGone);
  if (player != p.id) ExplainReturn(**his, "RecallSuccess");
  SendHome(**his);
}

void SavePreset(Player& p, const EditBattleReq& ask, EditBattleResp&) {
  Require(ask.army_id() >= 1 && ask.army_id() <= kPresets);
  // One trap or negative count refuses the whole preset before anything is stored; a count of 0 is
  // fine.
  for (const SoldierInfo& stack : ask.soldiers()) Require(stack.num() >= 0 && !IsTrap(stack.cfg_id()));
  EditBattleInfo& preset = p.Of<Presets>().byId[ask.army_id()];
  preset.set_is_lion_march(ask.is_lion_march());
  *preset.mutable_soldiers() = ask.soldiers();
}

void TellPresets(Player& p) {
  EditBattlePush push;
  for (int id = 1; id <= kPresets; ++id) {
    // The reference is to the copy in the push, so the id set below doesn't touch the stored
    // preset. A preset he never saved is created empty, and the client gets all three.
    EditBattleInfo& preset = *push.add_infos() = p.Of<Presets>().byId[id];
    preset.set_id(id);
    // Looks idle, but where protobuf tracks presence, setting a field to its own value marks it as
    // set, so that false is sent too.
    preset.set_is_lion_march(preset.is_lion_march());
  }
  p.Push(push);
}

// Riders for a quick hunt, and half the army with the companion.
void GivePresets(Player& p) {
  // The first preset keeps only soldiers of type 1, the second keeps every kind and marches with
  // the lion. The third is left empty.
  for (int id : {1, 2}) {
    EditBattleInfo& preset = p.Of<Presets>().byId[id];
    Troops troops = SomeTroopsOf(p);
    if (id == 1) std::erase_if(troops, [](auto& kind) { return SoldierRow(kind.first).type() != 1; });
    *preset.mutable_soldiers() = StacksOf(troops);
    preset.set_is_lion_march(id == 2);
  }
}

// ---- monsters ----

void RewardHunters(Battle& battle) {
  const bool isCamp = battle.row.child() == 1;
  const MonsterPB& monster = RowOf(Table<MonsterData>().monsterpb(), battle.row.id());
  for (int item : monster.viewdrop()) battle.loot[item] += 1;
  // The loot isn't shared out: with two parties and 3 of an item, each gets 3.
  for (const Party& party : battle.attacker.parties) {
    Player& hunter = battle.realm.Get(party.owner);
    for (auto [item, count] : battle.loot) hunter.Give(item, count);
    Did(hunter, Deed::Hunted, 1, battle.row.id());
    ShortPlayer& lord = hunter.Of<ShortPlayer>();
    // Camps and other monsters have separate records. The first drop is given once per new record,
    // not per level: from 4 straight to 6 gives one, and a later kill at 5 gives none.
    if (battle.row.lv() <= (isCamp ? lord.kill_campsite_lv() : lord.kill_level())) continue;
    isCamp ? lord.set_kill_campsite_lv(battle.row.lv()) : lord.set_kill_level(battle.row.lv());
    hunter.Give(monster.firstdrop(), 1);
    battle.firstKills[party.owner] = {{monster.firstdrop(), 1}};
    TellLord(hunter);
  }
}

// A beaten monster is used up at once. A camp that holds loses one of its attacks instead: with 2
// left, the first failure leaves 1 and is shown on the map, the second uses the camp up. The short
// circuit keeps the count untouched after a victory and for other monsters.
void Hunt(March& march, Thing& monster) {
  if (Assault(march, monster, RewardHunters) || (monster.IsCamp() && --monster.attacksLeft < 1))
    World(march.realm).UseUp(monster);
  else if (monster.IsCamp())
    World(march.realm).Changed(monster);
}

// ---- fields ----

float GatheringSpeed(const March& march, const Thing& field) {
  // The attributes for the resources follow each other in the order of the rows' child numbers:
  // child 1 is food itself, child 3 the one two places on.
  const int resource = field.row->child() - 1;
  int bonus = 0;
  // Only the first party's pet counts. Its general bonus and the one for this resource add up.
  if (const auto& pet = march.parties.front().pet)
    for (const AttrKV& attribute : pet->attrs())
      if (attribute.id() == AttrID::ResouceGatherSpeedup || attribute.id() == AttrID::FoodGatherSpeedup + resource)
        bonus += attribute.value();
  // The attribute is per hour, the result per second, and the bonus is in ten-thousandths: 3600
  // with a bonus of 2500 gives 3600 * 1.25 / 3600 = 1.25. The floor of 1 keeps a missing attribute
  // from making the speed 0, by which GoOnGathering divides.
  return float(std::max(Attribute(march.Owner(), AttrID::FoodGatherSpeed + resource), 1)) * (1 + float(bonus) / 10000) /
         3600;
}

// ReadField answers from this copy, so it has to be renewed whenever the troops change.
void ShowGatherers(March& march, Stock& stock) {
  const Party& party = march.parties.front();
  const Stacks stacks = StacksOf(party.troops, SoldierInfo::BATTLE, party.army);
  stock.soldiers.assign(stacks.begin(), stacks.end());
  stock.pet = party.pet;
}

// From now on as fast as he does it now, and as much as those who are left can carry. The client counts from the
// beginning, so that is moved.
void GoOnGathering(March& march, Thing& field) {
  Stock& stock = field.Of<Stock>();
  const int now = march.realm.Now();
  // Must be reckoned with the old speed, before the next line replaces it. A `since` of 0 means
  // that nothing is gathered yet.
  const float gathered = stock.since ? stock.speed * float(now - stock.since) : 0;
  stock.speed = GatheringSpeed(march, field);
  // The same amount in seconds of the new speed. After 100 seconds at 2 he has 200; at 4 that is
  // 50 seconds, so the start moves to 50 seconds ago.
  const int passed = int(std::lround(gathered / stock.speed));
  stock.since = now - passed;
  ShowGatherers(march, stock);
  // Kept with the march as well, because LeaveField needs it when the stay ends.
  const int64_t amount = march.Of<PlannedLoad>().amount = std::min(march.Load(), stock.amount);
  // The whole duration counts from the moved start, with `passed` already behind him. The small
  // deduction keeps a rounding error from costing a second: 400.0004 becomes 400, not 401.
  Stay(march, int(std::ceil(double(amount) / stock.speed - 0.001)), passed);
}

// Attributes change for many reasons, so only a field whose speed really differs is reckoned anew.
// Comparing floats exactly works, since the same inputs run through the same formula.
void FollowAttributes(Player& p) {
  for (March* march : MarchesOf(p)) {
    Thing* field = march->phase == March::Phase::Staying ? World(p).Find(march->target) : nullptr;
    if (field && field->Kind() == ThingKind::Field && field->Of<Stock>().speed != GatheringSpeed(*march, *field))
      GoOnGathering(*march, *field);
  }
}

// Serves Collection and Attack alike. The id is kept so that the field can be looked up afresh
// after the fight instead of trusting the old reference.
void Gather(March& march, Thing& target) {
  const int id = target.id;
  Require(!target.owner || !AreFriends(march.realm, march.Owner().id, target.owner), kPlaceTaken);
  if (!Assault(march, target)) {
    // The holder stayed but may have lost men, so his speed, load and time are reckoned again.
    for (March* holder : StayingAt(march.realm, id)) GoOnGathering(*holder, target);
    return;
  }
  if (march.parties.size() > 1 || !march.Load()) return;  // a rally only drives them off
  Thing& field = World(march.realm).Get(id);
  field.owner = march.Owner().id;
  World(march.realm).Changed(field);
  // An attacker who wins the field goes on as an ordinary gatherer.
  march.action = MarchActionType::Collection;
  GoOnGathering(march, field);
}

void LeaveField(March& march, Thing& field) {
  Stock& stock = field.Of<Stock>();
  const int seconds = march.Passed();
  const int64_t planned = march.Of<PlannedLoad>().amount;
  // Someone who leaves early gets what the time gave him: of 1000 planned at 2.5 a second, 100
  // seconds bring 250. After the full time it is the plan itself, free of rounding. What his
  // troops can carry now limits both.
  const int64_t amount = std::min(
      march.Load(), seconds < march.seconds ? std::min(planned, int64_t(stock.speed * float(seconds))) : planned);
  // Taken from the amount before Settle and written back after it, so that what he carries off
  // decides what remains, whatever Settle makes of the amount.
  const int64_t left = stock.amount - amount;
  stock.Settle(march.realm.Time());
  stock.amount = left;
  field.owner = 0;
  if (amount > 0) Haul(march, field, amount, left);
  // An empty field is used up; one with something left is shown without its owner.
  left > 0 ? World(march.realm).Changed(field) : World(march.realm).UseUp(field);
}

// ---- castles ----

// Of each resource the same part of what the depot doesn't hide.
void Plunder(March& march, Player& victim, Battle& battle) {
  int64_t open = 0;
  // Counts through the item ids from kFood to kSilver. The depot protects its full size of each
  // resource separately, and a stock below that gives 0, not less.
  for (int item = kFood; item <= kSilver; ++item)
    open += battle.loot[item] =
        std::max<int64_t>(victim.Count(item) - Attribute(victim, AttrID::WarehouseProtectStore), 0);
  // With a load of 3000 and 4000 food and 2000 wood lying open, the part is 0.5, and he takes 2000
  // and 1000. When he can carry more than there is, it stops at 1.
  const double part = open ? std::min(1.0, double(march.Load()) / double(open)) : 0;
  // The count is replaced by what is really taken in the same step, so victim, report and cargo
  // agree. Rounding down keeps the sum within the load.
  for (auto& [item, count] : battle.loot) victim.Take(item, count = int64_t(double(count) * part));
  std::erase_if(battle.loot, [](auto& entry) { return !entry.second; });
  march.cargo = battle.loot;
}

void Raid(Player& resident, int target) {
  const Thing* thing = World(resident).Find(target);
  // An alliance building is dismantled; anything else is attacked.
  const bool tearsDown = thing && thing->Kind() == ThingKind::AllianceBuilding;
  Start(resident, {.action = tearsDown ? MarchActionType::UnionDismantle : MarchActionType::Attack,
                   .target = target,
                   .troops = SomeTroopsOf(resident)});
}

// When the residents may pay him back again what he does to them.
struct Revenge {
  int nextAt = 0;
};

// Friendship and shield are looked at on arrival, as both may have changed on the way. Plunder is
// handed to Assault and works on the battle's loot; the wall burns only if the assault succeeds.
void Storm(March& march, Thing& castle) {
  Player& victim = march.realm.Get(castle.owner);
  Player& attacker = march.Owner();
  if (AreFriends(march.realm, attacker.id, victim.id)) return;
  if (World(victim).IsIn(castle, kShieldState)) return ExplainReturn(march, "Error5212");
  if (Assault(march, castle, [&](Battle& battle) { Plunder(march, victim, battle); })) SetWallOnFire(victim);
  // Only a resident pays back, and only a real player. A new attacker starts with nextAt at 0, so
  // the first raid needs no waiting.
  if (!victim.isResident || attacker.isResident || attacker.Now() < attacker.Of<Revenge>().nextAt) return;
  // The action keeps the id and looks the attacker up when it runs. The two hours begin after
  // Raid, so a raid that Start refuses doesn't use them up.
  Act(victim, 60, [id = attacker.id](Player& resident) {
    Player& attacker = resident.realm.Get(id);
    Raid(resident, World(attacker).CastleOf(attacker).id);
    attacker.Of<Revenge>().nextAt = attacker.Now() + kRevengeSeconds;
  });
}

// Called once for each side with the roles swapped. The records lie in the same order as the
// parties, which is why one index serves both.
void CountBattle(Realm& realm, const Side& side, const Outcome& own, const Outcome& enemy, bool isAttack, bool hasWon) {
  for (size_t i = 0; i < side.parties.size(); ++i) {
    Player& lord = realm.Get(side.parties[i].owner);
    Battles& record = lord.Of<Battles>();
    ++(isAttack ? (hasWon ? record.attacksWon : record.attacksLost)
                : (hasWon ? record.defencesWon : record.defencesLost));
    int64_t kills = 0;
    for (const SoldierRecord& stack : own.records[i]) {
      kills += stack.kill_num();
      record.dead += stack.dead_num();
    }
    // The enemy's losses are credited by share of kills: 30 of 90 kills and 100 fallen of a kind
    // give 100 * 30 / 90 = 33. A party without kills is skipped, which also keeps the division
    // from meeting 0.
    const int64_t allKills = own.Sum(&SoldierRecord::kill_num);
    for (auto& party : enemy.records)
      for (const SoldierRecord& stack : party)
        if (const int64_t his = kills ? (stack.dead_num() + stack.hurt_num()) * kills / allKills : 0)
          Did(lord, Deed::Killed, his, stack.cfg_id());
  }
}

// ---- what the residents do ----

// He gathers or hunts wolves, and leaves alone what lies at a person's gate.
void Roam(Player& resident) {
  constexpr int kReach = 15, kGate = 7, kGatherers = 20;
  // One errand at a time: while a march of his is out, he stays at home.
  if (!MarchesOf(resident).empty()) return;
  Kingdom& world = World(resident);
  // The id decides for good: every third resident hunts, the others gather.
  const bool hunts = resident.id % 3 == 0;
  const auto suits = [&](const Thing& thing) {
    return thing.Kind() == (hunts ? ThingKind::Monster : ThingKind::Field) && !thing.owner && !thing.IsCamp() &&
           std::ranges::none_of(resident.realm.Everybody(), [&](Player* p) {
             // Only the castles of those online keep him away. At 6 tiles he leaves the thing
             // alone, at 7 he may take it.
             return p->isOnline && Distance(world.CastleOf(*p).tile, thing.tile) < kGate;
           });
  };
  const auto found = world.Near(world.CastleOf(resident).tile, kReach, suits);
  if (found.empty()) return;
  Start(resident, {.action = hunts ? MarchActionType::Attack : MarchActionType::Collection,
                   .target = found.front()->id,
                   .troops = SomeTroopsOf(resident, hunts ? INT_MAX : kGatherers)});
}

// Requests end in Start, SendHome or Hurry. What a march does when it gets there hangs on the pair
// of action and kind of place given to OnArrival, and what it leaves behind on OnStayEnds.
const Feature marches([] {
  using enum MarchActionType;
  OnAttributes([](Player& p, Attributes& sum) {
    sum[AttrID::MarchQueueNum] += p.Of<City>().Level(BuildType::Castle) / kCastleLevelsAMarch;
  });
  OnEntered(TellPresets);
  On(SavePreset);
  // Last, so that troops given by other veteran listeners are already there to be put into the
  // presets.
  OnVeteran(GivePresets, Turn::Last);
  // The answer stays empty; the queue follows it as a message of its own.
  On([](Player& p, const MarchQueueInfoReq&, MarchQueueInfoResp&) { p.AfterAnswer(TellQueue); });

  OnWillSetOut(CheckTarget);
  On(Conquer);
  On([](Player& p, const CampReq& ask, CampResp&) {
    Start(p,
          {.action = Occupy, .tile = TileOf(ask.pos()), .troops = TroopsOf(ask.soldiers()), .pet = ask.take_pet_id()});
  });
  On(SpeedUp);
  On(Recall);
  On([](Player& p, const QuitEntityReq& ask, QuitEntityResp& answer) {
    SendHomeFrom(p, ask.id(), p.id);
    answer.set_id(ask.id());
  });
  On([](Player& p, const RepatriateGarrisonReq& ask, RepatriateGarrisonResp& answer) {
    const Alliance& ours = Permitted(p, Permission::RepatriateGarrision);
    // The officer must stand strictly above the other: equals can't send each other home, nor can
    // he dismiss himself this way.
    Require(ours.Has(p.realm.Get(ask.player_id())) && ours.GradeOf(ask.player_id()) < ours.GradeOf(p.id),
            kNotPermitted);
    SendHomeFrom(p, ask.build_id(), ask.player_id());
    answer.set_build_id(ask.build_id());
    answer.set_player_id(ask.player_id());
  });
  On([](Player& p, const ArmyLineDetailsReq& ask, ArmyLineDetailsResp& answer) {
    const March* march = FindMarch(p.realm, ask.line_id());
    Require(march && World(p).Line(march->id), kGone);
    Require(AreFriends(p.realm, p.id, march->Owner().id), kNotPermitted);
    *answer.mutable_line() = LineOf(*march);
  });

  OnArrival(Attack, ThingKind::Monster, Hunt);
  OnArrival(Collection, ThingKind::Field, Gather);
  OnArrival(Attack, ThingKind::Field, Gather);
  OnArrival(Attack, ThingKind::Castle, Storm);
  OnArrival(Attack, ThingKind::Tent, [](March& march, Thing& tent) {
    if (!AreFriends(march.realm, march.Owner().id, tent.owner)) Assault(march, tent);
  });
  OnAttributesChanged(FollowAttributes);
  // Last, because the tent is removed here and an emptied field used up, and the other listeners
  // still need the place.
  OnStayEnds(
      [](March& march, Thing& place) {
        if (place.Kind() == ThingKind::Field) return LeaveField(march, place);
        if (place.Kind() == ThingKind::Tent) World(march.realm).Remove(place);
      },
      Turn::Last);
  OnBattle([](const Battle& battle) {
    // Fights against a side without a lord, such as monsters, don't enter the records.
    if (!battle.defender.Leader()) return;
    const FightResult& result = battle.result;
    CountBattle(battle.realm, battle.attacker, result.attacker, result.defender, true, result.hasAttackerWon);
    CountBattle(battle.realm, battle.defender, result.defender, result.attacker, false, !result.hasAttackerWon);
  });

  OnCastleWillMove([](Player& p) { Require(MarchesOf(p).empty(), kTroopsAreOut); });
  OnCastleMoved([](Player& p, Tile) {  // a city that falls doesn't ask first
    // Guests in the castle are sent home, his own marches are dissolved. The check of the owner
    // spares marches of others that the list may hold.
    SendAllHome(p.realm, World(p).CastleOf(p).id);
    for (March* march : MarchesOf(p))
      if (&march->Owner() == &p) Dissolve(*march);
  });

  OnResidentsTurn([](Player& resident) { Act(resident, 10, Roam); });

  // For trying things out: "raid RESIDENT" sends that lord against the player's castle, "raid RESIDENT X Y" against
  // what stands there.
  OnOrder("raid", [](Player& p, const std::vector<int>& n) {
    // Any other count of numbers, or a tile where nothing stands, gives null and is refused below.
    const Thing* target = n.size() == 1 ? &World(p).CastleOf(p) : n.size() == 3 ? World(p).At({n[1], n[2]}) : nullptr;
    Require(target);
    Raid(p.realm.Get(n[0]), target->id);
  });
});

}  // namespace
}  // namespace KorvGame::Services
