/*
 * Carries troops over the map as marches that timers push from phase to phase. Start takes the
 * troops from the free ones and calls Enter, which notes the phase, sets its timer and tells of it
 * through Changed. When the timer fires, PhaseIsOver picks the next step; at the target a
 * registered handler decides whether the march stays. A realm's marches sit in one table under
 * their ids and End erases them, so a reference may be dead after a call that brings a march home.
 * A rally is one march with several parties until BreakUp splits it.
 */
#include "services/March.h"

#include "config/AttrID.h"
#include "net/MailContentType.h"
#include "services/Alliance.h"
#include "services/Deeds.h"
#include "services/Items.h"
#include "services/Lion.h"
#include "services/Mail.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using Phase = March::Phase;

namespace {

constexpr int kFightSeconds = 2;  // any sooner, and a client whose clock lags would never show the fight
constexpr ThingKind kAnyKind{};

struct AllMarches {
  std::map<int, March> byId;
};
std::map<int, March>& MarchTable(Realm& realm) {
  return realm.Shared<AllMarches>().byId;
}

std::map<std::pair<MarchActionType, ThingKind>, Arrival>& Arrivals() {
  static std::map<std::pair<MarchActionType, ThingKind>, Arrival> handlers;
  return handlers;
}

bool IsRallyAttack(MarchActionType action) {
  return action == MarchActionType::LaunchRallyAttack || action == MarchActionType::BeginGroupMonster;
}
bool Fights(MarchActionType action) {
  return action == MarchActionType::Attack || IsRallyAttack(action);
}
bool GoesAgainst(Player& p, MarchActionType action, const Thing& target) {
  using enum MarchActionType;
  const int other = OpponentAt(target);
  return other && !AreFriends(p.realm, p.id, other) &&
         (Fights(action) || action == Collection || action == Recon || action == UnionDismantle);
}

// Looks for the kind itself first, then for a handler at anything. A rally that finds neither asks
// again as an Attack, so its own handler at anything wins over an Attack handler for that very
// kind.
const Arrival* FindArrival(MarchActionType action, ThingKind kind) {
  for (ThingKind wanted : {kind, kAnyKind})
    if (const auto found = Arrivals().find({action, wanted}); found != Arrivals().end()) return &found->second;
  return IsRallyAttack(action) ? FindArrival(MarchActionType::Attack, kind) : nullptr;
}

Tile GateOf(const Thing& thing) {
  // A thing wider than one tile is entered one step in from its corner: at (10,20) with range 2
  // the gate is (11,21).
  return thing.row->range() > 1 ? thing.tile + Tile{1, 1} : thing.tile;
}
Tile HomeOf(Player& p) {
  return GateOf(World(p).CastleOf(p));
}

int PetBonus(const Party& party, int id) {
  if (!party.pet) return 0;
  const auto found = std::ranges::find(party.pet->attrs(), id, &AttrKV::id);
  return found == party.pet->attrs().end() ? 0 : found->value();
}
int BonusOf(Realm& realm, const Party& party, int id) {
  return Attribute(realm.Get(party.owner), id) + PetBonus(party, id);
}

int64_t LoadOf(Realm& realm, const Party& party) {
  const float factor = 1 + float(BonusOf(realm, party, AttrID::WeightUp)) / 10000;
  float load = 0;
  for (auto [kind, count] : party.troops) load += float(SoldierRow(kind).load()) * factor * float(count);
  return int64_t(std::ceil(load));
}

// As the march window reckons it.
int WaySeconds(const March& march, Tile from, Tile to, int paceRow = 0) {
  float pace = paceRow ? SoldierRow(paceRow).speedser() : 0;
  const Party& leader = march.parties.front();
  int bonus = paceRow != kCarterPace ? BonusOf(march.realm, leader, AttrID::TroopMarchSpeedup) : 0;
  const Thing* target = World(march.realm).Find(march.target);
  if (!paceRow) {
    // The pace is time per distance, so the largest is the slowest, and it holds for the whole
    // rally. The bonuses are the leader's alone.
    for (const Party& party : march.parties)
      for (auto [kind, count] : party.troops) pace = std::max(pace, SoldierRow(kind).speedser());
    if (march.action == MarchActionType::Attack && target && target->Kind() == ThingKind::Monster)
      bonus += BonusOf(march.realm, leader, AttrID::AtkMonsterMarchSpeedup);
  }
  const float length = WayLength(float(from.x), float(from.y), float(to.x), float(to.y));
  // Length 100 at pace 3 with a bonus of 5000 takes 100 * 3 / 1.5 = 200 seconds.
  const int seconds = int(std::ceil(length * (pace / (1 + float(bonus) / 10000))));
  const bool isAssault = march.action == MarchActionType::LaunchRallyAttack ||
                         march.action == MarchActionType::UnionDismantle ||
                         (march.action == MarchActionType::Attack && target &&
                          (target->Kind() == ThingKind::Castle || target->Kind() == ThingKind::Tower));
  return std::max(seconds, isAssault ? kShortestAssault : 1);
}

// ---- from phase to phase ----

void Enter(March& march, Phase phase, int seconds, int passed = 0);

void End(March& march) {
  // Over comes first: while Changed tells the parties, FindMarch and Marches already pass over
  // this march, so it is missing from the queue they get. After the erase the reference is dead.
  march.phase = Phase::Over;
  Changed(march);
  MarchTable(march.realm).erase(int(march.id));
}

// Unloads the first party only, so a rally has to be broken up before. The troops come back under
// their army number.
void ArriveHome(March& march) {
  Player& owner = march.Owner();
  ComeHome(owner, march.parties.front().army);
  if (march.parties.front().pet) LionHome(owner);
  for (auto [item, count] : march.cargo) owner.Give(item, count);
  End(march);
}

void ArriveAtTarget(March& march) {
  Realm& realm = march.realm;
  const int id = march.id;
  // Open ground that is still free gets a tent, which becomes the target, so that StayingAt can
  // find the march by a thing.
  if (!march.target && World(realm).IsFree(march.to)) {
    march.target = World(realm).Put(kTentRow, march.to, [&](Thing& tent) { tent.owner = march.Owner().id; }).id;
    return Stay(march);
  }
  Thing* target = World(realm).Find(march.target);
  for (Party& party : march.parties) party.arrivedAt = realm.Now();
  try {
    // A thing that has moved since the start has its gate elsewhere and counts as gone.
    Require(target && GateOf(*target) == march.to, kGone);
    if (const Arrival* handler = FindArrival(march.action, target->Kind())) (*handler)(march, *target);
  } catch (const Refused&) {  // it is gone or elsewhere, an ally was faster, or there is no room
    ExplainReturn(march, "March_TargetChanged");
  }
  // Looked up anew, since the handler may have ended the march. Stay would have changed the phase;
  // if it is still Out, the march turns back, also when there was no handler.
  if (March* still = FindMarch(realm, id); still && still->phase == Phase::Out) SendHome(*still);
}

void PhaseIsOver(March& march) {
  switch (march.phase) {
    case Phase::Waiting:
      march.way = WaySeconds(march, march.from, march.to);  // those who joined may be slower
      return Enter(march, Phase::Out, march.way);
    case Phase::Out:
      return ArriveAtTarget(march);
    case Phase::Staying:
      return SendHome(march);
    default:
      return ArriveHome(march);
  }
}

void Enter(March& march, Phase phase, int seconds, int passed) {
  march.phase = phase;
  march.seconds = seconds;
  march.begunAt = march.realm.Time() - passed;
  // Timers of earlier phases still fire, but find another version and do nothing.
  const int version = ++march.version;
  if (seconds != kUntilRecalled) {
    const int fight = phase == Phase::Out && Fights(march.action) ? kFightSeconds : 0;
    // Of 100 seconds with 40 passed, an attack on its way out gets its timer in 62. It captures
    // the id, as the march may be gone by then.
    march.realm.After(seconds - passed + fight, [&realm = march.realm, id = march.id, version] {
      if (March* still = FindMarch(realm, id); still && still->version == version) PhaseIsOver(*still);
    });
  }
  Changed(march);
}

void LeaveTarget(March& march) {
  if (march.phase != Phase::Staying) return;
  // The hook below relies on this change. begunAt and seconds are still those of the stay, so
  // Passed tells listeners how much of a timed stay is over. Afterwards the caller must enter a
  // phase or end the march.
  march.phase = Phase::Home;
  march.states.clear();
  if (Thing* place = World(march.realm).Find(march.target)) OnStayEnds.Tell(march, *place);
}

Tile WhereItIs(const March& march) {
  if (march.phase != Phase::Out) return march.phase == Phase::Waiting ? march.from : march.to;
  // From (10,10) to (30,50), after 25 of 100 seconds, the march is at (15,20).
  const double part = double(march.Passed()) / march.seconds;
  return march.from + Tile{int(std::lround((march.to.x - march.from.x) * part)),
                           int(std::lround((march.to.y - march.from.y) * part))};
}

// All but the leader's, each with its share of the cargo.
std::vector<int> BreakUp(March& rally) {
  // The caller must send each of these home or let it stay, as Detach gives them no timer. Taking
  // the last party each time leaves the leader in front.
  std::vector<int> others;
  while (rally.parties.size() > 1) others.push_back(Detach(rally, rally.parties.back().owner).id);
  return others;
}

void Check(Player& p, const Departure& departure, Thing* target) {
  Require(int(MarchesOf(p).size()) < Attribute(p, AttrID::MarchQueueNum), kNoFreeMarch);
  Troops free = SoldiersAt(p, kFree);
  for (auto [kind, count] : departure.troops) Require(count > 0 && count <= free[kind] && !IsTrap(kind));
  int cap = Attribute(p, AttrID::ExpedQueueLimit);
  if (departure.pet) cap += LionAttribute(p, AttrID::ExpedQueueLimit);
  Require(Heads(departure.troops) <= cap, kTooManySoldiers);
  if (!target) return Require(World(p).IsFree(departure.tile), kPlaceTaken);
  Require(target->id != World(p).CastleOf(p).id);
  if (GoesAgainst(p, departure.action, *target)) Require(!World(p).IsIn(*target, kShieldState), kShielded);
}

MarchQueue QueueEntry(const March& march, const Party& party) {
  using enum MarchActionType;
  const bool isLeader = party.owner == march.parties.front().owner, isAid = march.action == CasterGroupAidOut;
  const MarchActionType joining = isAid                               ? ActorGroupAidTo
                                  : march.action == BeginGroupMonster ? JoinGroupMonster
                                                                      : PartakeRally;
  // While a rally waits, a companion is shown as joining, later as taking part: under
  // BeginGroupMonster he has JoinGroupMonster first and then PartakeRallyAttack. The leader keeps
  // the march's own action.
  const MarchActionType action = isLeader                        ? march.action
                                 : march.phase == Phase::Waiting ? joining
                                 : isAid                         ? ActorGroupAidOut
                                                                 : PartakeRallyAttack;
  Kingdom& world = World(march.realm);
  // Under way there is no place: both types are 0 and dest_id is the march itself.
  const Thing* place = march.phase == Phase::Waiting   ? &world.CastleOf(march.Owner())
                       : march.phase == Phase::Staying ? world.Find(march.target)
                                                       : nullptr;
  const Tile goal = march.phase == Phase::Home ? march.from : march.to;
  const Thing* there = place ? place : world.At(goal);
  MarchQueue entry;
  entry.set_id(march.rally ? march.rally : march.id);
  entry.set_type(place ? place->row->type() : 0);
  entry.set_dest_type(place ? place->row->child() : 0);
  entry.set_dest_id(place ? place->id : march.id);
  *entry.mutable_progress() = march.Progress();
  *entry.mutable_pos() = PositionOf(there ? there->tile : goal);  // where the map names it, not at its gate
  entry.set_client_action(int(action));
  *entry.mutable_owner() = BitOf(march.realm.Get(party.owner));
  for (auto [state, value] : march.states) {
    AttrKV* pair = entry.add_state_pairs();
    pair->set_id(state);
    pair->set_value(value);
  }
  if (party.pet) *entry.mutable_petinfo() = *party.pet;
  return entry;
}

}  // namespace

// ---- one march ----

bool March::Has(const Player& p) const {
  return std::ranges::count(parties, p.id, &Party::owner);
}

int March::Passed() const {
  // The small addition keeps 59.9995 from being cut to 59. The clamp holds the full time during
  // the extra seconds that Enter allows for a fight.
  return seconds == kUntilRecalled ? 0 : std::clamp(int(realm.Time() - begunAt + 0.001), 0, seconds);
}

int March::Heads() const {
  int heads = 0;
  for (const Party& party : parties) heads += Services::Heads(party.troops);
  return heads;
}

int64_t March::Load() const {
  int64_t load = 0;
  for (const Party& party : parties) load += LoadOf(realm, party);
  return load;
}

LineProgress March::Progress() const {
  LineProgress progress;
  progress.set_total_time(seconds);
  progress.set_pass_time(Passed());
  // In ten-thousandths: 30 of 120 seconds give 2500. In plain int the product would overflow from
  // 214749 seconds on.
  progress.set_line_pos_rate(seconds > 0 ? int(10000LL * Passed() / seconds) : 0);
  progress.set_speed(1);
  progress.set_last_update_time(realm.Now());
  return progress;
}

// ---- setting out ----

March& Start(Player& p, const Departure& departure, const std::function<void(March&)>& prepare) {
  Thing* target = departure.target ? &World(p).Get(departure.target) : nullptr;
  Check(p, departure, target);
  OnWillSetOut.Tell(p, departure);

  const int id = World(p).NewId();
  Party party{.owner = p.id, .army = id, .troops = departure.troops, .arrivedAt = p.Now()};
  if (departure.pet) party.pet = SendLion(p);
  if (!party.troops.empty()) Move(p, party.troops, kFree, Away(id));
  if (target && GoesAgainst(p, departure.action, *target)) GoToWar(p);

  March& march = MarchTable(p.realm).try_emplace(id, p.realm, id).first->second;
  march.action = departure.action;
  march.target = departure.target;
  march.rally = departure.wait ? id : departure.rally;
  march.from = HomeOf(p);
  march.to = target ? GateOf(*target) : departure.tile;
  // Set before the way is reckoned: WaySeconds reads action, target and parties.
  march.parties = {party};
  // The client measures up to the gate, but for scouts and for a tower's caravans up to the corner.
  const bool endsAtCorner = target && departure.paceRow && departure.paceRow != kCarterPace;
  march.way = WaySeconds(march, march.from, endsAtCorner ? target->tile : march.to, departure.paceRow);
  if (prepare) prepare(march);
  departure.wait ? Enter(march, Phase::Waiting, departure.wait) : Enter(march, Phase::Out, march.way);
  return march;
}

Troops SomeTroopsOf(Player& resident, int most) {
  int room = std::min(most, Attribute(resident, AttrID::ExpedQueueLimit));
  Troops some;
  for (auto [kind, count] : SoldiersAt(resident, kFree)) {
    // With room for 100 and stacks of 150 and 90, the first gives 75 and the second 25 instead of
    // 45. A single soldier gives none, as the half is rounded down.
    const int taken = std::min(count / 2, room);
    if (taken <= 0 || IsTrap(kind)) continue;
    some[kind] = taken;
    room -= taken;
  }
  Require(!some.empty());
  return some;
}

void OnArrival(MarchActionType action, ThingKind kind, Arrival handler) {
  Arrivals()[{action, kind}] = std::move(handler);
}

void OnArrival(MarchActionType action, Arrival handler) {
  OnArrival(action, kAnyKind, std::move(handler));
}

// Handlers at anything don't count here, though FindArrival would use them. For a rally, one for
// Attack is enough.
bool HasArrival(MarchActionType action, ThingKind kind) {
  return Arrivals().contains({IsRallyAttack(action) ? MarchActionType::Attack : action, kind}) ||
         Arrivals().contains({action, kind});
}

// ---- steering ----

void Stay(March& march, int seconds, int passed) {
  if (IsRallyAttack(march.action)) march.action = MarchActionType::Attack;
  march.rally = 0;
  const std::vector<int> others = BreakUp(march);
  Enter(march, Phase::Staying, seconds == kUntilRecalled ? seconds : std::max(seconds, 1), passed);
  for (int id : others) Stay(*FindMarch(march.realm, id), seconds);
}

void SetStates(March& march, std::map<int, int> states) {
  march.states = std::move(states);
  PushMarchQueueState push;
  *push.mutable_queue() = QueueEntry(march, march.parties.front());
  if (march.phase == Phase::Staying) march.Owner().Push(push);
}

void Hurry(March& march) {
  const int passed = march.Passed() / 2;
  // With 40 of 100 seconds passed it becomes 20 of 50: 30 are left instead of 60, and the march
  // keeps its place on the line. At least one second stays to go. way isn't touched, so the road
  // back from the target has its full length.
  Enter(march, march.phase, std::max(march.seconds / 2, passed + 1), passed);
}

void SendHome(March& march) {
  if (march.phase == Phase::Home || march.phase == Phase::Over) return;
  // Split before the phase changes, because Detach reads from it where the rally stands. Each
  // detached march finds its way out already done, so it walks the full way from there to its own
  // home.
  for (int id : BreakUp(march)) SendHome(*FindMarch(march.realm, id));
  march.rally = 0;
  const bool isOnItsWay = march.phase == Phase::Out && march.Passed() < march.seconds;
  if (march.phase == Phase::Waiting || march.from == march.to) return Dissolve(march);
  LeaveTarget(march);
  // Turned after 30 of 100 seconds, it starts back as 70 of 100 and is home in 30. Turned at once,
  // it still takes one second. From the target the full, unhurried way counts.
  if (isOnItsWay)
    Enter(march, Phase::Home, march.seconds, std::min(march.seconds - march.Passed(), march.seconds - 1));
  else
    Enter(march, Phase::Home, march.way);
}

void SendAllHome(Realm& realm, int thing) {
  // Asked anew each round, as the march just sent home may be erased. The loop ends because
  // SendHome takes a march out of Staying.
  for (auto staying = StayingAt(realm, thing); !staying.empty(); staying = StayingAt(realm, thing))
    SendHome(*staying.front());
}

void Dissolve(March& march) {
  for (int id : BreakUp(march)) SendHome(*FindMarch(march.realm, id));
  LeaveTarget(march);
  ArriveHome(march);
}

void ExplainReturn(const March& march, const std::string& why) {
  for (const Party& party : march.parties)
    SendMail(march.realm.Get(party.owner), NewMail(kBattleMail, MailContentType::AttackAllFail, why, {}));
}

void Absorb(March& rally, March& joiner) {
  rally.parties.push_back(joiner.parties.front());
  // The party is copied before this, as End erases the joiner. Just his first party comes along.
  End(joiner);
  Changed(rally);
}

// It counts as having just arrived there from its own home.
March& Detach(March& rally, int owner) {
  const auto party = std::ranges::find(rally.parties, owner, &Party::owner);
  Require(party != rally.parties.end() && party != rally.parties.begin(), kGone);
  // Under the army number that the party set out with, because its troops are booked as away under
  // it.
  March& march = MarchTable(rally.realm).try_emplace(party->army, rally.realm, party->army).first->second;
  // Reckoned before the party is erased, while its load is still in the total. Of loads 300 and
  // 100 the second takes a quarter: 250 of 1000. What rounding cuts off stays with the rally, and
  // the 1 avoids a division by zero.
  const double share = double(LoadOf(rally.realm, *party)) / double(std::max<int64_t>(rally.Load(), 1));
  for (auto& [item, count] : rally.cargo) {
    march.cargo[item] = int64_t(double(count) * share);
    count -= march.cargo[item];
  }
  march.parties = {*party};
  rally.parties.erase(party);

  march.action = rally.phase == Phase::Waiting ? MarchActionType::PartakeRally
                 : IsRallyAttack(rally.action) ? MarchActionType::Attack
                                               : rally.action;
  march.target = rally.target;
  march.states = rally.states;
  march.from = HomeOf(march.Owner());
  march.to = WhereItIs(rally);
  march.seconds = march.way = WaySeconds(march, march.from, march.to);
  // Puts the start a whole way back, so Passed equals seconds and WhereItIs gives the rally's
  // place. No timer runs until the caller enters a phase.
  march.begunAt = rally.realm.Time() - march.seconds;
  return march;
}

void Changed(March& march) {
  // A moving march has a line on the map; a waiting, staying or finished one loses it here.
  if (march.phase == Phase::Out || march.phase == Phase::Home)
    World(march.realm).PutLine(LineOf(march));
  else
    World(march.realm).RemoveLine(march.id);
  for (const Party& party : march.parties) TellQueue(march.realm.Get(party.owner));
  OnMarchChanged.Tell(march);
}

// ---- finding ----

March* FindMarch(Realm& realm, int id) {
  const auto found = MarchTable(realm).find(id);
  return found == MarchTable(realm).end() || found->second.phase == Phase::Over ? nullptr : &found->second;
}

std::vector<March*> Marches(Realm& realm, const std::function<bool(const March&)>& test) {
  // The pointers hold until their march is erased, so don't keep them over SendHome or Dissolve.
  std::vector<March*> found;
  for (auto& [id, march] : MarchTable(realm))
    if (march.phase != Phase::Over && test(march)) found.push_back(&march);
  return found;
}

std::vector<March*> MarchesOf(Player& p) {
  return Marches(p.realm, [&](const March& march) { return march.Has(p); });
}

std::vector<March*> StayingAt(Realm& realm, int thing) {
  return Marches(realm, [&](const March& march) { return march.phase == Phase::Staying && march.target == thing; });
}

TroopInfo TroopOf(Realm& realm, const Party& party) {
  TroopInfo troop;
  *troop.mutable_pinfo() = BitOf(realm.Get(party.owner));
  troop.set_arrive_time(party.arrivedAt);
  *troop.mutable_soldiers() = StacksOf(party.troops, SoldierInfo::BATTLE, party.army);
  if (party.pet) *troop.mutable_petinfo() = *party.pet;
  return troop;
}

ArmyLine LineOf(const March& march) {
  const auto put = [](FPosition* position, Tile tile) {
    position->set_x(float(tile.x)), position->set_y(float(tile.y));
  };
  // from and to stay those of the way out, so on the way back the line gets them the other way
  // round.
  const bool isBack = march.phase == Phase::Home;
  ArmyLine line;
  line.set_id(march.id);
  put(line.mutable_from_pos(), isBack ? march.to : march.from);
  put(line.mutable_to_pos(), isBack ? march.from : march.to);
  *line.mutable_progress() = march.Progress();
  *line.mutable_owner() = BitOf(march.Owner());
  line.set_client_action(int(march.action));
  line.set_is_back(isBack);
  Troops all, wounded;
  for (const Party& party : march.parties) {
    for (auto [kind, count] : party.troops) all[kind] += count;
    // TakeLosses leaves just the alive in a party's troops; the wounded are asked for by owner and
    // army.
    for (auto [kind, count] : WoundedAway(march.realm.Get(party.owner), party.army)) wounded[kind] += count;
  }
  *line.mutable_soldiers() = StacksOf(all, SoldierInfo::BATTLE, march.id);
  *line.mutable_hurt_soldiers() = StacksOf(wounded, SoldierInfo::BATTLE, march.id);
  if (const auto& pet = march.parties.front().pet) *line.mutable_pet() = *pet;
  if (const Thing* target = isBack ? nullptr : World(march.realm).Find(march.target)) {
    line.set_dest_user_id(target->owner);
    line.set_dest_union_id(AllianceIdOf(march.realm, target->owner));
    line.set_garrison_pid(target->holder);
    line.set_garrison_union_id(AllianceIdOf(march.realm, target->holder));
  }
  return line;
}

void TellQueue(Player& p) {
  if (!p.isOnline) return;
  PushMarchQueueInfo push;
  for (const March* march : MarchesOf(p))
    *push.add_queue() = QueueEntry(*march, *std::ranges::find(march->parties, p.id, &Party::owner));
  p.Push(push);
}

// ---- fighting ----

int AllianceIdOf(Realm& realm, int player) {
  Player* p = realm.Find(player);
  return p ? AllianceIdOf(*p) : 0;
}

bool AreFriends(Realm& realm, int a, int b) {
  // Alliance 0 means none, so two players without one are no friends.
  return a == b || (AllianceIdOf(realm, a) && AllianceIdOf(realm, a) == AllianceIdOf(realm, b));
}

int OpponentAt(const Thing& thing) {
  return thing.holder ? thing.holder : thing.owner;
}

bool IsHostile(const March& march) {
  const Thing* target = World(march.realm).Find(march.target);
  return target && GoesAgainst(march.Owner(), march.action, *target);
}

void EndShield(Player& p) {
  // The castle's state is what Check asks for, the buff is the player's side of it: both have to
  // go together.
  World(p).SetState(World(p).CastleOf(p), kShieldState, 0);
  EndBuff(p, BuffType::WarShield);
}

void GoToWar(Player& p) {
  EndShield(p);
  StartBuff(p, "Buff_WarFever");
}

Side DefendersOf(Realm& realm, const Thing& thing) {
  std::vector<Party> parties;
  // This party gets no army number, which tells TakeLosses to book its losses at home.
  if (thing.Kind() == ThingKind::Castle)
    parties.push_back({.owner = thing.owner, .troops = SoldiersAt(realm.Get(thing.owner), kFree)});
  if (const auto* monster = FindRow(Table<PB::Table::MonsterData>().monsterpb(), thing.row->id())) {
    Troops& pack = parties.emplace_back().troops;
    for (auto& stack : monster->troops()) pack[stack.soldierid()] += stack.count();
  }
  for (const March* march : StayingAt(realm, thing.id)) parties.push_back(march->parties.front());
  return SideOf(realm, std::move(parties));
}

namespace {

// Gives who is left.
Troops TakeLosses(Realm& realm, const Party& party, const std::vector<SoldierRecord>& records, bool isHunt) {
  Troops alive, dead, wounded;
  for (const SoldierRecord& record : records) {
    if (record.alive_num()) alive[record.cfg_id()] = record.alive_num();
    if (record.dead_num()) dead[record.cfg_id()] = record.dead_num();
    if (record.hurt_num()) wounded[record.cfg_id()] = record.hurt_num();
  }
  // A monster's party has no player, so its losses are reckoned but booked nowhere.
  if (Player* owner = realm.Find(party.owner)) {
    if (!dead.empty()) Remove(*owner, dead, party.army ? Away(party.army) : kFree);
    if (!wounded.empty()) party.army ? WoundAway(*owner, party.army, wounded, isHunt) : Wound(*owner, wounded);
  }
  return alive;
}

}  // namespace

bool Assault(March& march, Thing& thing, const std::function<void(Battle&)>& won) {
  Realm& realm = march.realm;
  const int place = thing.id;
  const Tile home = World(march.Owner()).CastleOf(march.Owner()).tile;  // as the map names it, not its gate
  Battle battle{
      realm, march.action, *thing.row, home, thing.tile, SideOf(realm, march.parties), DefendersOf(realm, thing)};
  // Without defenders the place is won without a fight: neither won nor OnBattle is called.
  if (battle.defender.parties.empty()) return true;
  battle.result = Fight(battle.attacker, battle.defender);

  const bool isHunt = !battle.defender.Leader();
  // Records are matched by position, so the parties must keep the order in which SideOf got them.
  for (size_t i = 0; i < march.parties.size(); ++i)
    march.parties[i].troops = TakeLosses(realm, march.parties[i], battle.result.attacker.records[i], isHunt);
  for (size_t i = 0; i < battle.defender.parties.size(); ++i) {
    const Party& party = battle.defender.parties[i];
    const Troops alive = TakeLosses(realm, party, battle.result.defender.records[i], isHunt);
    // battle.defender keeps the troops from before the fight; the losses go into the march itself.
    if (March* staying = FindMarch(realm, party.army)) staying->parties.front().troops = alive;
  }
  if (battle.result.hasAttackerWon && won) won(battle);
  // Searched again, because won or an earlier round may have ended this march or sent it
  // elsewhere. When the defenders hold out, just those with nobody left go home.
  for (const Party& party : battle.defender.parties)
    if (March* staying = FindMarch(realm, party.army); staying && staying->target == place)
      if (battle.result.hasAttackerWon || !staying->Heads()) SendHome(*staying);
  OnBattle.Tell(battle);
  return battle.result.hasAttackerWon;
}

void Haul(March& march, const Thing& from, int64_t amount, int64_t left) {
  const int item = RowOf(Table<PB::Table::WorldResData>().worldrespb(), from.row->id()).type();
  march.cargo[item] += amount;
  Did(march.Owner(), Deed::Gathered, amount, item);
  // Passed belongs to the present phase, so call this before the march enters another one.
  OnGathered.Tell(march.Owner(), {*from.row, from.tile, march.Passed(), item, amount, left, march.parties.front().pet});
}

}  // namespace KorvGame::Services
