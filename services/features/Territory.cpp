// The plan of an alliance's buildings: placing, building, garrisoning and tearing down, and gathering in super mines.

#include "services/Territory.h"

#include "config/records/AllianceRecords.pb.h"
#include "protocol/Territory.pb.h"
#include "protocol/UnionRequirement.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "util/Whole.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;
using State = ReadBuildingResp;

namespace {

// Runs an alliance's buildings from site to ruin. Place puts up a site, and marches come to build,
// repair, hold or besiege; CheckTroops judges them before they set out, and the arrival handlers
// look again when they come. Review is the centre: it settles the durability up to now, finishes
// or demolishes the building, and derives state, pace and length of stay from who is there. So a
// change in who stays at a building has to be followed by a Review. In super mines a march
// reserves its share on arrival, and the stock falls only when it leaves.
constexpr int kSiteRows = 100;  // a site's row is its building's and this
constexpr int kFortReach = 7, kPostReach = 3;
constexpr int kSecondsAlone = 3000, kHeadsToHalveIt = 2000;  // for all of a building's strength
constexpr int kQueueBuilds = 10, kSuperGatherSpeed = 10048;

const WorldBuildPB& RulesOf(const Thing& building) {
  return RowOf(Table<WorldBuildData>().worldbuilds(), building.row->id());
}
const auto& Plans() {
  return Table<UnionCityPlanData>().unioncityplanpb();
}
bool IsSuperMine(const Thing& thing) {
  return thing.Kind() == ThingKind::AllianceBuilding && thing.row->child() >= kFirstSuperMine;
}
bool IsHis(Player& p, Thing& building) {
  return AllianceIdOf(p) && AllianceIdOf(p) == building.Of<Works>().alliance;
}
int HeadsAt(Realm& realm, int thing) {
  int heads = 0;
  for (const March* march : StayingAt(realm, thing)) heads += march->Heads();
  return heads;
}

// ---- the plan ----

int Reached(const Alliance& alliance, const UnionBuildField& condition) {
  const std::string& name = condition.name();
  if (name == Requirement::UnionLevel) return alliance.level;
  if (name == Requirement::UnionNum) return int(alliance.members.size());
  if (name == Requirement::UnionPower) return Whole(alliance.Power());
  return int(
      std::ranges::count_if(BuildingsOf(alliance), [&](Thing* t) { return t->row->lv() >= condition.attrone(); }));
}

// Every condition must hold. UnionBuildUpper is a cap and the rest are minimums: with 3 in
// attrtwo, the cap lets 2 through and refuses 3, while a minimum refuses 2 and lets 3 through.
bool IsOpen(const Alliance& alliance, const UnionCityPlanPB& plan) {
  return std::ranges::all_of(plan.putcondition(), [&](auto& condition) {
    const int reached = Reached(alliance, condition);
    return condition.name() == Requirement::UnionBuildUpper ? reached < condition.attrtwo()
                                                            : reached >= condition.attrtwo();
  });
}

Thing* StandingOn(const Alliance& alliance, int plan) {
  for (Thing* building : BuildingsOf(alliance))
    if (building->Of<Works>().plan == plan) return building;
  return nullptr;
}

void TellLandBonus(Realm& realm, int id) {
  if (const Alliance* alliance = FindAlliance(realm, id))
    for (Player* member : alliance->Players()) TellAttributes(*member);
}

// Only forts and posts hold land, and only once they are finished or given, for Place doesn't call
// this. The members' attributes are told again because their castles may now stand on own land.
void ClaimLand(Realm& realm, Thing& building) {
  if (building.row->child() > kWatchPost) return;
  const int alliance = building.Of<Works>().alliance;
  World(realm).PutZone(building, building.row->child() == kFort ? kFortReach : kPostReach, alliance,
                       RulesOf(building).ligeancelv());
  TellLandBonus(realm, alliance);
}

Thing& Put(Alliance& alliance, int plan, int row, Tile tile) {
  return World(alliance.realm).Put(row, tile, [&](Thing& building) {
    building.owner = alliance.Leader().id;
    Works& works = building.Of<Works>();
    works.alliance = alliance.id;
    works.plan = plan;
    // The key has to match works.state, since Review erases that key before it sets the next.
    building.states[works.state] = 0;
  });
}

void SendWorkers(Player& p, int id, const Troops& troops, int pet, bool toGarrison) {
  using enum MarchActionType;
  Thing& building = OwnBuilding(p, id);
  const bool isWhole = building.Of<Works>().Durable(p.realm.Time()) >= RulesOf(building).maxdurable();
  Require(!toGarrison || IsFinished(building), kNotPossibleNow);
  // The building's condition picks the action, first match first: a site is built, a finished one
  // at 900 of 1000 is repaired, and only a whole one is gathered in or garrisoned.
  const MarchActionType action = !IsFinished(building)                 ? UnionConstruct
                                 : !isWhole                            ? Repairing
                                 : IsSuperMine(building)               ? Collection
                                 : building.row->child() == kMagicMine ? MagicMineGarrison
                                                                       : UnionGarrison;
  Start(p, {.action = action, .target = id, .troops = troops, .pet = pet});
}

// A fort goes on nobody's land, a post on its fort's, all else anywhere on the alliance's.
void Place(Player& p, const LayoutBuildReq& ask, LayoutBuildResp&) {
  const UnionCityPlanPB& plan = RowOf(Plans(), ask.cfg_id());
  const WorldPB& row = RowOf(Table<WorldData>().worldpb(), plan.buildid());
  Alliance& ours =
      Permitted(p, row.child() >= kFirstSuperMine ? Permission::BuildSuperMine : Permission::BuildingUnionBuildings);
  Require(IsOpen(ours, plan) && !StandingOn(ours, plan.id()), kNotPossibleNow);
  const Tile corner = TileOf(ask.pos());
  Require(World(p).IsFree(corner, row.range()), kPlaceTaken);
  // Walks all tiles of the square: with range 2, i = 2 gives the tile at 1, 0. One tile on the
  // wrong land refuses the whole site.
  for (int i = 0; i < row.range() * row.range(); ++i) {
    const MapTerritory* zone = World(p).ZoneAt(corner + Tile{i / row.range(), i % row.range()});
    Require(row.child() == kFort ? !zone : zone && zone->union_id() == ours.id, kForeignLand);
  }
  // Only the id is kept for the helper, because the site may be gone when he acts; OwnBuilding
  // looks it up again.
  const int site = Put(ours, plan.id(), row.id(), corner).id;
  const auto members = ours.Players();
  if (const auto helper = std::ranges::find(members, true, &Player::isResident); helper != members.end())
    Act(**helper, 20, [site](Player& ally) { SendWorkers(ally, site, SomeTroopsOf(ally, 200), 0, false); });
}

// The alliance's id is read first, as the building is gone after Remove. Marches and listeners are
// dealt with while it can still be found, and the attributes are told once it is gone.
void Demolish(Realm& realm, Thing& building) {
  const int alliance = building.Of<Works>().alliance;
  SendAllHome(realm, building.id);
  OnBuildingFalls.Tell(realm, building);
  World(realm).Remove(building);
  TellLandBonus(realm, alliance);
}

void Dismantle(Player& p, const DestoryBuildReq& ask, DestoryBuildResp& answer) {
  Thing& building = OwnBuilding(p, ask.id());
  Permitted(p, IsSuperMine(building) ? Permission::DismantleSuperMine : Permission::DismantleUnionBuildings);
  answer.set_id(ask.id());
  answer.set_retcode(!ask.force() && !StayingAt(p.realm, ask.id()).empty());
  if (!answer.retcode()) Demolish(p.realm, building);
}

// ---- troops ----

void CheckTroops(Player& p, const Departure& departure) {
  using enum MarchActionType;
  Thing* building = World(p).Find(departure.target);
  const MarchActionType action = departure.action;
  if (!building || building->Kind() != ThingKind::AllianceBuilding || action == Recon || action == MagicMineInvestment)
    return;
  const bool isHostile = action == Attack || action == UnionDismantle || action == LaunchRallyAttack;
  Require(isHostile != IsHis(p, *building), kNotPermitted);
  // Super mines can't be attacked, and Collection goes with a finished super mine and nothing
  // else; a mine's site takes builders instead.
  Require(
      isHostile ? !IsSuperMine(*building) : (action == Collection) == (IsSuperMine(*building) && IsFinished(*building)),
      kNotPossibleNow);
  // One march of a player for each building, whether staying or on the way; those going home and
  // investments don't count.
  Require(std::ranges::none_of(MarchesOf(p),
                               [&](March* m) {
                                 return m->target == building->id && m->phase != March::Phase::Home &&
                                        m->action != MagicMineInvestment;
                               }),
          kAlreadyThere);
  Require(isHostile || HeadsAt(p.realm, building->id) + Heads(departure.troops) <= RulesOf(*building).maxsolidernum(),
          kBuildingFull);
}

// Whoever is there and no friend has to be beaten first.
void MoveIn(March& march, Thing& building) {
  Realm& realm = march.realm;
  // The first march speaks for all, since foes don't stay side by side: one has to beat the other
  // before it stays.
  const auto there = StayingAt(realm, building.id);
  if (!there.empty() && !AreFriends(realm, march.Owner().id, there.front()->Owner().id) && !Assault(march, building))
    return Review(realm, building.id);
  // They must be staying before Review, which counts heads and sets the length of the work from
  // those who stay.
  Stay(march);
  Review(realm, building.id);
}

// Alliance and building may have changed on the way, so both are asked again; builders who find a
// super mine finished don't move in.
void MoveInAsFriend(March& march, Thing& building) {
  if (IsHis(march.Owner(), building) && !(IsSuperMine(building) && IsFinished(building))) MoveIn(march, building);
}

void Besiege(March& march, Thing& building) {
  if (!IsHis(march.Owner(), building) && building.row->child() <= kWatchPost) MoveIn(march, building);
}

// ---- super mines ----

struct Share {
  float speed = 0;  // a second
  // Reserved on arrival; 0 for all who don't gather, which is how Review tells them apart.
  int64_t planned = 0;
};

// At 0.5 a second, a plan of 1000 has 250 after 500 seconds. Once the time is up the whole plan
// counts, so rounding of the stay loses nothing. A march without a share gives 0.
int64_t GatheredBy(March& march) {
  const Share& share = march.Of<Share>();
  return march.Passed() < march.seconds ? std::min(share.planned, int64_t(share.speed * float(march.Passed())))
                                        : share.planned;
}

// The attribute is per hour, one for each kind of super mine, numbered on from kSuperGatherSpeed:
// 7200 gives 2 a second. At least 1 is taken, as callers divide by the pace.
float PaceIn(const Thing& mine, Player& p) {
  return float(std::max(Attribute(p, kSuperGatherSpeed + mine.row->child() - kFirstSuperMine), 1)) / 3600;
}

// From now on as fast as he does it now, as in a field.
void FollowAttributes(Player& p) {
  for (March* march : MarchesOf(p)) {
    Thing* mine = march->phase == March::Phase::Staying ? World(p).Find(march->target) : nullptr;
    Share& share = march->Of<Share>();
    if (!mine || !IsSuperMine(*mine) || !share.speed || share.speed == PaceIn(*mine, p)) continue;
    // Read before the speed changes. The stay is then reset as though it had gone at the new pace
    // from its start: a plan of 1000 with 400 gathered at 1 a second becomes, at 2, a stay of 500
    // seconds with 200 passed.
    const int64_t gathered = GatheredBy(*march);
    share.speed = PaceIn(*mine, p);
    Stay(*march, int(std::ceil(double(share.planned) / share.speed - 0.001)),
         int(std::lround(double(gathered) / share.speed)));
  }
}

void GatherInMine(March& march, Thing& mine) {
  if (!IsSuperMine(mine) || !IsFinished(mine) || !IsHis(march.Owner(), mine)) return;
  int64_t free = mine.Of<Stock>().amount;
  // The stock still holds what others have planned: of 5000 with two shares of 2000, a march that
  // can carry 3000 gets 1000.
  for (March* other : StayingAt(march.realm, mine.id)) free -= other->Of<Share>().planned;
  Share& share = march.Of<Share>();
  share.planned = std::min(march.Load(), free);
  share.speed = PaceIn(mine, march.Owner());
  if (share.planned < 1) return;
  // 1000 at 0.3 a second is 3333.3, so 3334 seconds. The 0.001 keeps a quotient just above a whole
  // number from adding a second.
  Stay(march, int(std::ceil(double(share.planned) / share.speed - 0.001)));
  Review(march.realm, mine.id);
}

void LeaveBuilding(March& march, Thing& building) {
  if (building.Kind() != ThingKind::AllianceBuilding) return;
  // The stock pays here, for what was gathered and not for what was planned, so leaving early
  // frees the rest of the share.
  if (const int64_t amount = GatheredBy(march); amount > 0)
    Haul(march, building, amount, building.Of<Stock>().amount -= amount);
  // Others may be leaving in the same breath, and the building may fall.
  march.realm.After(0, [&realm = march.realm, id = building.id] { Review(realm, id); });
}

void ReadSuperMine(Player& p, const ReadSuperMineReq& ask, ReadSuperMineResp& answer) {
  Thing& mine = OwnBuilding(p, ask.id());
  Require(IsSuperMine(mine) && IsFinished(mine), kNotPossibleNow);
  // Shown as it is at this moment: 5000 in stock, with 300 and 200 gathered but not yet taken
  // away, gives 4500.
  int64_t left = mine.Of<Stock>().amount;
  float pace = 0;
  answer.set_id(ask.id()), answer.set_time(p.Now()), answer.set_produce_speed(0), answer.set_gather_value(0);
  for (March* march : StayingAt(p.realm, mine.id)) {
    const Share& share = march->Of<Share>();
    left -= GatheredBy(*march);
    pace += share.speed;
    if (!march->Has(p)) continue;
    answer.set_time(int(march->begunAt));
    answer.set_produce_speed(share.speed);
    answer.set_gather_value(int(share.planned));
  }
  answer.set_produce_value(int(left));
  answer.set_total_produce_speed(pace);
}

// ---- what is told ----

void ReadBuilding(Player& p, const ReadBuildingReq& ask, ReadBuildingResp& answer) {
  Thing& building = World(p).Get(ask.id());
  const WorldBuildPB& rules = RulesOf(building);
  const Works& works = building.Of<Works>();
  const auto put = [](Proportion* part, int num, int max) { part->set_num(num), part->set_max(max); };
  answer.set_id(building.id);
  answer.set_cfg_id(building.row->id());
  put(answer.mutable_troop(), int(StayingAt(p.realm, building.id).size()), int(p.realm.Everybody().size()));
  put(answer.mutable_soldier(), IsHis(p, building) ? HeadsAt(p.realm, building.id) : 0, rules.maxsolidernum());
  // Durable runs on in a straight line and may pass either end until the next Review.
  put(answer.mutable_durable(), std::clamp(int(works.Durable(p.realm.Time())), 0, rules.maxdurable()),
      rules.maxdurable());
  answer.set_finish_time(works.finishAt);
  answer.set_state(building.states.contains(State::STATE_PREPARE)   ? State::STATE_PREPARE
                   : building.states.contains(State::STATE_PRODUCE) ? State::STATE_PRODUCE
                                                                    : works.state);
}

// Of a building, a tent or a tower: only the own side's.
void ReadTroops(Player& p, const ReadBuildSoldierReq& ask, ReadBuildSoldierResp& answer) {
  answer.set_id(World(p).Get(ask.id()).id);
  for (const March* march : StayingAt(p.realm, ask.id()))
    if (AreFriends(p.realm, p.id, march->Owner().id)) *answer.add_troops() = TroopOf(p.realm, march->parties.front());
}

// A fort, a magic mine and a great farm, out of the way of the castles.
void GiveBuildings(Alliance& alliance, Tile near) {
  Kingdom& world = World(alliance.realm);
  if (world.ZoneAt(near)) return;
  near = world.FreeNear(near, 2, 1);
  for (auto [plan, away] : {std::pair{1, Tile{0, 0}}, {3, Tile{4, 0}}, {4, Tile{0, 4}}}) {
    // The plan names the site's row; less kSiteRows it is the finished building's, so no work is
    // needed. Review never has to finish it, hence ClaimLand here.
    Thing& building = Put(alliance, plan, RowOf(Plans(), plan).buildid() - kSiteRows, world.FreeNear(near + away, 2));
    ClaimLand(alliance.realm, building);
    OnBuildingGiven.Tell(alliance, building);
  }
}

const Feature territory([] {
  using enum MarchActionType;
  On([](Player& p, const UnionBuildListReq&, UnionBuildListResp& answer) {
    const Alliance& ours = OwnAlliance(p);
    for (auto& plan : Plans()) {
      Thing* building = StandingOn(ours, plan.id());
      if (!building && !IsOpen(ours, plan)) continue;
      UnionBuildPlan& entry = *answer.add_plans();
      entry.set_plan_id(plan.id());
      if (building) *entry.mutable_entity() = World(p).Describe(*building);
    }
  });
  On([](Player& p, const UnionBuildRequirementReq& ask, UnionBuildRequirementResp& answer) {
    answer.set_plan_id(ask.plan_id());
    for (auto& condition : RowOf(Plans(), ask.plan_id()).putcondition()) {
      AttrItem& reached = *answer.add_requirements();
      reached.set_name(condition.name());
      reached.set_value(Reached(OwnAlliance(p), condition));
    }
  });
  On(Place);
  On(Dismantle);
  On(ReadBuilding);
  On(ReadTroops);
  On(ReadSuperMine);
  OnAttributesChanged(FollowAttributes);
  On([](Player& p, const BuildingReq& ask, BuildingResp& answer) {
    SendWorkers(p, ask.id(), TroopsOf(ask.soldiers()), ask.take_pet_id(), false);
    answer.set_id(ask.id());
  });
  On([](Player& p, const GarrisonReq& ask, GarrisonResp& answer) {
    SendWorkers(p, ask.id(), TroopsOf(ask.soldiers()), ask.take_pet_id(), true);
    answer.set_id(ask.id());
  });

  OnWillSetOut(CheckTroops);
  // The four share a handler because the building may have moved on during the march; Review then
  // decides what there is to do.
  for (auto action : {UnionConstruct, Repairing, UnionGarrison, MagicMineGarrison})
    OnArrival(action, ThingKind::AllianceBuilding, MoveInAsFriend);
  for (auto action : {UnionDismantle, LaunchRallyAttack}) OnArrival(action, ThingKind::AllianceBuilding, Besiege);
  OnArrival(Collection, ThingKind::AllianceBuilding, GatherInMine);
  OnStayEnds(LeaveBuilding);

  OnDescribeThing(
      [](Realm& realm, Thing& thing, MapEntity& record) {
        if (thing.Kind() != ThingKind::AllianceBuilding) return;
        record.set_pp(std::clamp(int(thing.Of<Works>().Durable(realm.Time())), 0, RulesOf(thing).maxdurable()));
        if (const Alliance* alliance = FindAlliance(realm, thing.Of<Works>().alliance))
          record.set_union_castle_lv(alliance->level);
      },
      Turn::First);
  OnAttributes([](Player& p, Attributes& sum) {
    const Alliance* ours = AllianceOf(p);
    // The bonus needs his castle on land of his own alliance and follows the alliance's level, so
    // it is told again when the castle moves or land changes hands.
    const MapTerritory* land = ours ? World(p).ZoneAt({p.Of<City>().x, p.Of<City>().y}) : nullptr;
    const auto* level =
        land && land->union_id() == ours->id ? FindRow(Table<UnionExpData>().unionexppb(), ours->level) : nullptr;
    if (!level) return;
    Add(sum, level->unionterritorybuff());
    Add(sum, level->enemybuff());
  });
  OnCastleMoved([](Player& p, Tile) { TellAttributes(p); });

  OnLeave([](Alliance& alliance, Player& p) {
    for (Thing* building : BuildingsOf(alliance)) {
      for (March* march : StayingAt(p.realm, building->id))
        if (march->Has(p)) SendHome(*march);
      // The owner has to be a member, so the first one in the list takes over; with none left
      // there is nobody to name.
      if (building->owner != p.id || alliance.members.empty()) continue;
      building->owner = alliance.members.begin()->first;
      World(p).Changed(*building);
    }
  });
  OnDissolve([](Alliance& alliance) {
    for (Thing* building : BuildingsOf(alliance)) Demolish(alliance.realm, *building);
  });
  OnResidentsMade([](Realm& realm) { GiveBuildings(*FindAlliance(realm, kProudAlliance), {410, 730}); });
  OnVeteran([](Player& p) {
    if (Alliance* ours = AllianceOf(p)) GiveBuildings(*ours, {462, 740});
  });
});

}  // namespace

Works::Works(Thing& building)
    : state(IsFinished(building) ? State::COMPLETE : State::INCOMPLETE),
      durable(IsFinished(building) ? RulesOf(building).maxdurable() : RulesOf(building).initdurable()) {}

// Stored are the value at since and the change a second: 1000 at -0.5 is 900 after 200 seconds.
// The result isn't clamped.
double Works::Durable(double now) const {
  return durable + speed * (now - since);
}

Thing& OwnBuilding(Player& p, int id) {
  Thing& building = World(p).Get(id);
  Require(building.Kind() == ThingKind::AllianceBuilding && IsHis(p, building), kNotPermitted);
  return building;
}

std::vector<Thing*> BuildingsOf(const Alliance& alliance) {
  std::vector<Thing*> buildings = World(alliance.realm).All(ThingKind::AllianceBuilding);
  std::erase_if(buildings, [&](Thing* building) { return building->Of<Works>().alliance != alliance.id; });
  return buildings;
}

// Those who work stay until the work is done; their leaving brings the next review, which finds it so.
void Review(Realm& realm, int id) {
  Thing* found = World(realm).Find(id);
  if (!found) return;
  Thing& building = *found;
  Works& works = building.Of<Works>();
  const double most = RulesOf(building).maxdurable();
  // The added 0.01 seconds lets a review at the very end of the work reach the full value, or 0,
  // in spite of rounding.
  works.durable = std::clamp(works.Durable(realm.Time() + 0.01), 0.0, most);
  works.since = realm.Time();
  const bool isEmptied = IsSuperMine(building) && IsFinished(building) && building.Of<Stock>().amount < 1;
  if (works.durable <= 0 || isEmptied) return Demolish(realm, building);
  // From here on the finished building's row applies, so the states below take it for finished.
  if (!IsFinished(building) && works.durable >= most) {
    building.row = &RowOf(Table<WorldData>().worldpb(), building.row->id() - kSiteRows);
    ClaimLand(realm, building);
  }

  const auto there = StayingAt(realm, id);
  const bool isBesieged = !there.empty() && !IsHis(there.front()->Owner(), building);
  const bool isWorkedOn = isBesieged || (!there.empty() && works.durable < most);
  // Erased under the old state, before that is overwritten, or the old key would stay.
  building.states.erase(works.state);
  works.state = isBesieged              ? State::STATE_DISMANTLE
                : !IsFinished(building) ? (isWorkedOn ? State::BUILDING : State::INCOMPLETE)
                : works.durable < most  ? (isWorkedOn ? State::REPAIR : State::DAMAGED)
                : there.empty()         ? State::COMPLETE
                                        : State::STATE_GARRISON;
  // With a full strength of 3000 the base is 1 a second, and 2000 heads make it 2; then 1500
  // missing takes 750 seconds.
  const double pace = most / kSecondsAlone * (1 + double(HeadsAt(realm, id)) / kHeadsToHalveIt);
  const int seconds =
      isWorkedOn ? std::max(int(std::ceil((isBesieged ? works.durable : most - works.durable) / pace)), 1) : 0;
  // Taken from the rounded seconds, not from pace, so that the end falls on the full value or, in
  // a siege, on 0; there the speed is negative.
  works.speed = isWorkedOn ? ((isBesieged ? 0 : most) - works.durable) / seconds : 0;
  building.states[works.state] = works.finishAt = isWorkedOn ? realm.Now() + seconds : 0;
  building.holder = there.empty() ? 0 : there.front()->Owner().id;
  for (March* march : there) {
    // All who stay get the same length anew, so newcomers shorten it for everybody and they end
    // together; LeaveBuilding then brings the next Review.
    if (isWorkedOn) Stay(*march, seconds);
    if (!march->Of<Share>().planned)
      SetStates(*march, {{works.state == State::BUILDING ? kQueueBuilds : works.state, 0}});
  }
  World(realm).Changed(building);
}

}  // namespace KorvGame::Services
