// Joint marches, the list and the record of an alliance's wars, and reinforcements for an ally's castle.

#include <ranges>

#include "config/AttrID.h"
#include "net/MailContentType.h"
#include "protocol/Rally.pb.h"
#include "protocol/Territory.pb.h"
#include "services/Alliance.h"
#include "services/Chat.h"
#include "services/City.h"
#include "services/Mail.h"
#include "services/March.h"
#include "services/Residents.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;

namespace {

// Runs joint marches from launch to arrival, tells alliances about wars, and manages troops lodged
// in an ally's castle. A rally is a march whose rally field holds its own id; those who join are
// separate marches with that id, until they reach the launcher's castle and are absorbed. Each
// change of a march comes to FollowMarch, which turns latecomers away and has ListWar update the
// shared list and tell the players concerned. Battles go into a log per alliance. Residents use
// the same functions as people do, so the same checks apply to them.
constexpr int kRallyMembers = 5, kLongestGathering = 3600;
constexpr int kWarLogsAPage = 20, kWarLogsKept = 200;

// Both belong to one player: whether he gets full reports pushed, and the count he was last sent,
// so that an unchanged one isn't sent again.
struct WarWatch {
  bool isSubscribed = false;
  int told = 0;  // the number on his badge
};
// The listed reports are complete. What an alliance may not see is cut from a copy in SeenBy, and
// the last report is still at hand when its march is over.
struct Wars {
  std::map<int, FightingReport> listed;         // by march
  std::map<int, std::vector<FigthingLog>> log;  // by alliance, the newest first
};

// ---- rallies ----

std::vector<March*> JoinersOf(const March& rally) {
  return Marches(rally.realm, [&](const March& march) { return march.rally == rally.id && march.id != rally.id; });
}

// With those who are still on their way to it.
std::vector<Party> MembersOf(const March& rally) {
  // The launcher's party stays first. CallOff skips the first entry and SeenBy takes the
  // attacker's alliance from it. Those on the way are added as copies, with the end of their march
  // as arrival time.
  std::vector<Party> members = rally.parties;
  for (const March* joiner : JoinersOf(rally))
    members.emplace_back(joiner->parties.front()).arrivedAt = joiner->EndsAt();
  return members;
}

// Soldiers on the way count as well, so that two who join at once can't take the same places: of
// 1000, with 400 there and 300 walking, 300 remain.
int RoomIn(const March& rally) {
  int room = Attribute(rally.Owner(), AttrID::MassTroopNum);
  for (const Party& member : MembersOf(rally)) room -= Heads(member.troops);
  return room;
}

March& RallyOf(Realm& realm, int id) {
  March* rally = FindMarch(realm, id);
  // A joiner's march carries the id of another march, so its own id is refused here.
  Require(rally && rally->rally == id, kGone);
  return *rally;
}

March& LaunchedBy(Player& p, int id, March::Phase phase) {
  March& rally = RallyOf(p.realm, id);
  Require(&rally.Owner() == &p, kNotPermitted);
  // A rally whose time has run out is refused too, even if its phase hasn't moved on yet.
  Require(rally.phase == phase && rally.Passed() < rally.seconds, kRallyUnderWay);
  return rally;
}

// The checks use the members with those still walking, so one player can't send a second march and
// the launcher can't join himself. The limit of five includes the launcher.
void JoinRally(Player& p, March& rally, const Troops& troops, int pet) {
  using enum MarchActionType;
  const std::vector<Party> members = MembersOf(rally);
  Require(AreFriends(p.realm, p.id, rally.Owner().id), kNotPermitted);
  Require(rally.phase == March::Phase::Waiting, kRallyUnderWay);
  Require(!std::ranges::count(members, p.id, &Party::owner), kAlreadyThere);
  Require(members.size() < kRallyMembers && Heads(troops) <= RoomIn(rally), kRallyFull);
  const MarchActionType action = rally.action == CasterGroupAidOut   ? ActorGroupAidTo
                                 : rally.action == BeginGroupMonster ? JoinGroupMonster
                                                                     : PartakeRally;
  // The joiner walks to the launcher's castle, where the rally gathers, and not to the rally's own
  // target.
  Start(p, {.action = action,
            .target = World(p).CastleOf(rally.Owner()).id,
            .troops = troops,
            .pet = pet,
            .rally = rally.id});
  if (IsHostile(rally)) GoToWar(p);
}

// The nearest first.
std::vector<Player*> ResidentsOf(Player& p, bool areAllies) {
  std::vector<Player*> found;
  for (Player* other : p.realm.Everybody())
    if (other->isResident && other != &p && AreFriends(p.realm, p.id, other->id) == areAllies) found.push_back(other);
  std::ranges::stable_sort(
      found, {}, [&](Player* other) { return Distance(World(p).CastleOf(p).tile, World(p).CastleOf(*other).tile); });
  return found;
}

// Takes the id because it can run some time after the launch; if the rally is gone by then,
// RallyOf refuses. Asking for a third leaves places for others: with room for 600 the first asks
// for 200, the next for a third of 400.
void JoinWithSome(Player& resident, int id) {
  March& rally = RallyOf(resident.realm, id);
  JoinRally(resident, rally, SomeTroopsOf(resident, RoomIn(rally) / 3), 0);
}

March& Launch(Player& p, MarchActionType action, int targetId, int seconds, const Troops& troops, int pet) {
  using enum MarchActionType;
  const Thing& target = World(p).Get(targetId);
  Require(AllianceIdOf(p.realm, p.id), kNotPermitted);
  Require(seconds >= 1 && seconds <= kLongestGathering);
  // The action is a number from the client. A monster calls for a hunt and other targets for an
  // attack; only aid gets past this whatever the target is, so the two lines below narrow it
  // further.
  Require(action == (target.Kind() == ThingKind::Monster ? BeginGroupMonster : LaunchRallyAttack) ||
          action == CasterGroupAidOut);
  Require(HasArrival(action, target.Kind()));
  Require(action != CasterGroupAidOut || AreFriends(p.realm, p.id, OpponentAt(target)), kNotPermitted);
  Require(Heads(troops) <= Attribute(p, AttrID::MassTroopNum), kTooManySoldiers);
  March& rally = Start(p, {.action = action, .target = targetId, .troops = troops, .pet = pet, .wait = seconds});
  Log(OwnAlliance(p), UnionNoticeType::War, {p.name});

  if (action == BeginGroupMonster)
    Say(p, AllianceIdOf(p.realm, p.id),
        KeyMessage(ChatMessageTextType::GroupMonster, "March_HuntCall",
                   {std::to_string(target.row->id()), std::to_string(p.id), std::to_string(rally.id)}));
  // Two of the nearest allied residents join, with delays of 3 and 8. They keep the id and not the
  // march, which may no longer exist when their turn comes.
  const std::vector<Player*> allies = ResidentsOf(p, true);
  for (size_t i = 0; i < std::min<size_t>(allies.size(), 2); ++i)
    Act(*allies[i], 3 + 5 * double(i), [id = rally.id](Player& ally) { JoinWithSome(ally, id); });
  return rally;
}

// Also one who is still on his way to it.
void SendMemberHome(March& rally, int member) {
  const auto joiners = JoinersOf(rally);
  // Someone still walking has a march of his own that can simply turn round. One who has arrived
  // is part of the rally and must first be detached into a march again.
  const auto walking = std::ranges::find(joiners, member, [](const March* march) { return march->Owner().id; });
  March& his = walking != joiners.end() ? **walking : Detach(rally, member);
  ExplainReturn(his, "RecallSuccess");
  SendHome(his);
  Changed(rally);
}

// ---- the list of wars ----

bool IsWar(const March& march) {
  if (march.phase != March::Phase::Waiting && march.phase != March::Phase::Out) return false;
  return march.rally == march.id || (IsHostile(march) && march.action != MarchActionType::Recon);
}

FightingReport ReportOf(const March& march, Thing& target) {
  Realm& realm = march.realm;
  FightingReport report;
  report.set_id(march.id);
  report.set_action_type(int(march.action));
  report.set_dest_type(target.row->type());
  // IsWar admits two phases, so this is 0 while the rally gathers and 1 once it is on its way.
  report.set_step(march.phase == March::Phase::Out);
  report.mutable_progress()->set_begin_time(int(march.begunAt));
  report.mutable_progress()->set_total_time(march.seconds);
  report.mutable_progress()->set_pass_time(march.Passed());
  *report.mutable_atk_entity() = World(realm).Describe(World(realm).CastleOf(march.Owner()));
  *report.mutable_def_entity() = World(realm).Describe(target);
  // Both stay 0 for a target without an opponent, such as one that belongs to nobody.
  report.mutable_dest_owner()->set_id(0);
  report.mutable_dest_owner()->set_union_id(0);
  if (Player* opponent = realm.Find(OpponentAt(target))) *report.mutable_dest_owner() = BitOf(*opponent);
  for (const Party& member : MembersOf(march)) *report.add_atk_info() = TroopOf(realm, member);
  // A new party with just the owner is described, which leaves out troops and pet. Parties without
  // a player behind them are skipped.
  for (const Party& party : DefendersOf(realm, target).parties)  // their numbers are for scouts to find out
    if (party.owner) *report.add_def_info() = TroopOf(realm, {.owner = party.owner});
  report.set_max_atk_soldier_num(Attribute(march.Owner(), AttrID::MassTroopNum));
  report.set_max_atk_player_num(kRallyMembers);
  return report;
}

// As a member of that alliance may see it; none when it isn't his business.
std::optional<FightingReport> SeenBy(int alliance, FightingReport report) {
  // Without this, a player with no alliance would match the 0 of a target that has no opponent and
  // see its wars.
  if (!alliance) return {};
  if (report.atk_info(0).pinfo().union_id() == alliance) return report;
  if (report.dest_owner().union_id() != alliance) return {};
  // The defender's alliance learns who is coming, but not with how many soldiers or which pet. The
  // report is a copy, so the listed one stays complete.
  for (TroopInfo& troop : *report.mutable_atk_info()) troop.clear_soldiers(), troop.clear_petinfo();
  return report;
}

std::vector<FightingReport> WarsOf(Player& p) {
  std::vector<FightingReport> wars;
  for (auto& [id, report] : p.Shared<Wars>().listed)
    if (const auto seen = SeenBy(AllianceIdOf(p.realm, p.id), report)) wars.push_back(*seen);
  return wars;
}

// The exchange stores the new count and hands back the old one. It stands before the other
// condition so that the count is remembered even when it is sent anyway.
void TellWarCount(Player& p, bool isAnyway = false) {
  UnionFightingNoticePush push;
  push.set_fighting_num(int(WarsOf(p).size()));
  if (std::exchange(p.Of<WarWatch>().told, push.fighting_num()) != push.fighting_num() || isAnyway) p.Push(push);
}

// A march that is a war is described anew and replaces its entry. One that was listed but is a war
// no longer, or has lost its target, leaves the list, and its last report goes out once more with
// a begin time of 0. Other marches end here without a message.
void ListWar(const March& march) {
  auto& listed = march.realm.Shared<Wars>().listed;
  Thing* target = World(march.realm).Find(march.target);
  FightingReport report;
  if (IsWar(march) && target) {
    report = listed[march.id] = ReportOf(march, *target);
  } else if (auto over = listed.extract(march.id)) {
    report = over.mapped();
    report.mutable_progress()->set_begin_time(0);
  } else {
    return;
  }
  for (Player* p : march.realm.Everybody()) {
    const auto seen = p->isOnline ? SeenBy(AllianceIdOf(march.realm, p->id), report) : std::nullopt;
    if (!seen) continue;
    UnionFightingPush push;
    *push.mutable_report() = *seen;
    // Full reports go to subscribers only, but the number on the badge concerns everyone in either
    // alliance who is online. The list is already up to date here, so the count is right.
    if (p->Of<WarWatch>().isSubscribed) p->Push(push);
    TellWarCount(*p);
  }
}

// Why his troops come home without a fight.
void Excuse(Player& member, MailContentType::Type content) {
  const bool isCalledOff = content == MailContentType::UnionJoinMassCancel;
  SendMail(member, NewMail(kAllianceMail, content, isCalledOff ? "Mail_208_Body" : "Mail_207_Body", {}));
}

void TurnAway(March& late, const March& rally) {
  using namespace MailContentType;
  // Only a rally that has set out without him is explained here. When one is called off, CallOff
  // has already written to those on the way, and a second letter would contradict the first.
  if (rally.phase == March::Phase::Out)
    Excuse(late.Owner(), rally.action == MarchActionType::BeginGroupMonster   ? GroupGoMonsterNotArriveOnTime
                         : rally.action == MarchActionType::CasterGroupAidOut ? GroupGoNotArriveOnTime
                                                                              : UnionJoinMassFail);
  SendHome(late);
}

void CallOff(March& rally) {
  // The first member is the launcher, who knows. The letters go out before the march turns, while
  // the list still holds those on the way.
  for (const Party& member : MembersOf(rally) | std::views::drop(1))
    Excuse(rally.realm.Get(member.owner), MailContentType::UnionJoinMassCancel);
  SendHome(rally);
}

// A rally shows who is on the way to it, and doesn't wait for them.
void FollowMarch(March& march) {
  if (march.phase != March::Phase::Waiting)
    for (March* late : JoinersOf(march)) TurnAway(*late, march);
  ListWar(march);
  const bool joins = march.action == MarchActionType::PartakeRally ||
                     march.action == MarchActionType::ActorGroupAidTo ||
                     march.action == MarchActionType::JoinGroupMonster;
  if (!joins) return;
  // A joiner changes the report of the rally he walks to, by setting out, arriving or turning
  // back, so that is sent again. The rally is found by the castle where it gathers, and all that
  // wait there are refreshed.
  for (const March* rally : Marches(march.realm, [](auto& other) { return other.phase == March::Phase::Waiting; }))
    if (World(march.realm).CastleOf(rally->Owner()).id == march.target) ListWar(*rally);
}

void LogWar(Player& attacker, Player& defender, bool hasAttackerWon, bool isRally, int time) {
  FigthingLog entry;
  entry.set_win_id(hasAttackerWon ? attacker.id : defender.id);
  entry.set_is_multi(isRally);
  *entry.mutable_atk_info() = BitOf(attacker);
  *entry.mutable_def_info() = BitOf(defender);
  entry.set_time(time);
  // The set makes one entry of two equal ids, so a fight within one alliance isn't logged twice.
  // Names and alliances are stored as they were at the time of the fight.
  for (int alliance : std::set{entry.atk_info().union_id(), entry.def_info().union_id()}) {
    auto& log = attacker.Shared<Wars>().log[alliance];
    log.insert(log.begin(), entry);
    if (log.size() > kWarLogsKept) log.pop_back();
  }
}

// In the alliances' event logs too, each of which names its own member first.
void RecordBattle(const Battle& battle) {
  Player *attacker = battle.realm.Find(battle.attacker.Leader()),
         *defender = battle.realm.Find(battle.defender.Leader());
  // A battle without a player on the defending side, as against monsters, isn't recorded.
  if (!defender) return;
  // Only a rally that somebody joined has more than one party; a launcher who marched alone is
  // logged as a single attacker.
  LogWar(*attacker, *defender, battle.result.hasAttackerWon, battle.attacker.parties.size() > 1, battle.realm.Now());
  for (auto [ours, theirs] : {std::pair{attacker, defender}, {defender, attacker}})
    if (Alliance* alliance = AllianceOf(*ours))
      Log(*alliance, UnionNoticeType::Battle, {ours->name, theirs->name, alliance->name, BitOf(*theirs).ushort_name()});
}

void ReadWarLog(Player& p, const UnionFightingLogReq& ask, UnionFightingLogResp& answer) {
  const int alliance = AllianceIdOf(p.realm, p.id);
  Require(alliance && ask.page() >= 0, kNotPermitted);
  const auto& log = p.Shared<Wars>().log[alliance];
  answer.set_page(ask.page());
  // Pages start at 0, so page 2 covers entries 40 to 59. The cast comes before the multiplication,
  // so that a huge page number doesn't overflow an int; a page past the end is simply empty.
  for (size_t i = size_t(ask.page()) * kWarLogsAPage; i < log.size() && answer.logs_size() < kWarLogsAPage; ++i)
    *answer.add_logs() = log[i];
}

// ---- reinforcements ----

Player& HostAt(Player& p, int castle) {
  const Thing& thing = World(p).Get(castle);
  Require(thing.Kind() == ThingKind::Castle);
  Require(AreFriends(p.realm, p.id, thing.owner), kNotPermitted);
  return p.realm.Get(thing.owner);
}

int GuestsAt(Realm& realm, int castle) {
  int heads = 0;
  for (const March* guest : StayingAt(realm, castle)) heads += guest->Heads();
  return heads;
}

// CheckRoom lets a player have one march at a castle, so the first one found is the only one.
March* GuestFrom(Realm& realm, int castle, int player) {
  for (March* guest : StayingAt(realm, castle))
    if (guest->Owner().id == player) return guest;
  return nullptr;
}

// Asked when troops set out and again when they arrive, since those on the way aren't counted.
// With a limit of 1000 and 600 staying, two marches of 300 may both leave; the first makes it 900,
// and the second is refused on arrival.
void CheckRoom(Player& p, int castle, int heads) {
  Require(!GuestFrom(p.realm, castle, p.id), kAlreadyThere);
  Require(GuestsAt(p.realm, castle) + heads <= Attribute(HostAt(p, castle), AttrID::AidNumLimit), kRallyFull);
}

void SendReinforcements(Player& p, int castle, const Troops& troops, int pet) {
  CheckRoom(p, castle, Heads(troops));
  Start(p, {.action = MarchActionType::Reinforce, .target = castle, .troops = troops, .pet = pet});
}

void Lodge(March& march, Thing& castle) {
  CheckRoom(march.Owner(), castle.id, march.Heads());
  // A party that came with an aid rally becomes an ordinary reinforcement, which is what PartWays
  // looks for when an alliance ends.
  march.action = MarchActionType::Reinforce;
  Stay(march);
}

// Each party finds room, or goes home.
void LodgeAll(March& rally, Thing& castle) {
  // Parties are split off from the back until the launcher's is left, because room and presence
  // are checked for each player. One refusal is caught, so the rest still get their chance; a
  // refusal of the launcher's own party goes on to the caller.
  while (rally.parties.size() > 1) {
    March& guest = Detach(rally, rally.parties.back().owner);
    try {
      Lodge(guest, castle);
    } catch (const Refused&) {
      SendHome(guest);
    }
  }
  Lodge(rally, castle);
}

// Serves both sides: the host sends a guest away, or the guest calls his troops back. Only in the
// first case does the owner need an explanation.
void SendGuestHome(Player& p, int castle, int player) {
  March* guest = GuestFrom(p.realm, castle, player);
  Require(guest, kGone);
  if (player != p.id) ExplainReturn(*guest, "RecallSuccess");
  SendHome(*guest);
}

// Who is no ally any more takes his troops out of the others' cities and rallies, and theirs leave him.
void PartWays(Alliance&, Player& p) {
  // Finds his troops under way to or staying with others, and also whoever is heading for or
  // staying at his castle. Marches already going home are left alone.
  const auto visits = [&, castle = World(p).CastleOf(p).id](const March& march) {
    return march.action == MarchActionType::Reinforce && march.phase != March::Phase::Home &&
           (march.Has(p) || march.target == castle);
  };
  for (March* guest : Marches(p.realm, visits)) {
    ExplainReturn(*guest, "RecallSuccess");
    SendHome(*guest);
  }
  const auto gathers = [](const March& march) {
    return march.rally == march.id && march.phase == March::Phase::Waiting;
  };
  // Only rallies still gathering are broken up. His own is called off for all; from another's he
  // alone is sent home, even if he is still walking there.
  for (March* rally : Marches(p.realm, gathers))
    if (&rally->Owner() == &p)
      CallOff(*rally);
    else if (std::ranges::count(MembersOf(*rally), p.id, &Party::owner))
      SendMemberHome(*rally, p.id);
}

// ---- what the residents do for a person, and against him ----

// Gathering doesn't keep him from it.
Player& NearestResident(Player& p, bool isAlly, const std::function<bool(Player&)>& suits) {
  const auto isGathering = [](const March* march) { return march->action == MarchActionType::Collection; };
  for (Player* resident : ResidentsOf(p, isAlly))
    if (suits(*resident) && std::ranges::all_of(MarchesOf(*resident), isGathering)) return *resident;
  throw Refused{kGone};
}

bool CanRally(Player& resident) {
  return AllianceIdOf(resident.realm, resident.id) && Attribute(resident, AttrID::MassTroopNum) > 0;
}

void RallyAgainst(Player& launcher, int target) {
  const bool isHunt = World(launcher).Get(target).Kind() == ThingKind::Monster;
  // A third of the limit leaves places for those who join: of 900 the launcher asks for 300, and
  // the two allies then for 200 and 133.
  Launch(launcher, isHunt ? MarchActionType::BeginGroupMonster : MarchActionType::LaunchRallyAttack, target, 300,
         SomeTroopsOf(launcher, Attribute(launcher, AttrID::MassTroopNum) / 3), 0);
}

void AllyHunts(Player& p) {
  Player& ally = NearestResident(p, true, CanRally);
  // The search is around the ally's castle, not the person's, as it is the ally who launches the
  // hunt.
  const auto prey = World(p).Near(World(p).CastleOf(ally).tile, 30, &Thing::IsCamp);
  Require(!prey.empty(), kGone);
  // Lifts the stamina to 100 but doesn't lower it: 40 becomes 100, and 250 stays.
  ally.Set(kStamina, std::max<int64_t>(ally.Count(kStamina), 100));
  RallyAgainst(ally, prey.front()->id);
}

void AllyReinforces(Player& p) {
  const int castle = World(p).CastleOf(p).id;
  Player& ally = NearestResident(p, true, [](Player&) { return true; });
  // A quarter of what the host may take in, so the limit depends on the person and not on the ally
  // who sends.
  SendReinforcements(ally, castle, SomeTroopsOf(ally, Attribute(p, AttrID::AidNumLimit) / 4), 0);
}

// The attacker is no friend of p and lives near him, while the victim may be someone else, so that
// p sees the war without being its target.
void EnemyRallies(Player& p, Player& victim) {
  RallyAgainst(NearestResident(p, false, CanRally), World(p).CastleOf(victim).id);
}

struct Company {
  int turns = 0, nextAt = 0;
};

// Once an hour, for a person who is in an alliance and has nothing going on: one kind after the other. Where one can't
// be, the next comes a little later.
void LivenUp(Player& resident) {
  constexpr int kPause = 3600;
  for (Player* p : resident.realm.Everybody()) {
    if (!p->isOnline || !AreFriends(resident.realm, p->id, resident.id)) continue;
    if (p->Now() < p->Of<Company>().nextAt || !WarsOf(*p).empty()) continue;
    // The person is kept by id and looked up again when the action runs.
    Act(resident, 1, [id = p->id](Player& resident) {
      Player& person = resident.realm.Get(id);
      Company& company = person.Of<Company>();
      // The turn is counted before the attempt. If it is refused, the exception skips the new
      // pause at the end, so the next kind is tried soon instead of the same one an hour later.
      switch (company.turns++ % 3) {
        case 0:
          AllyHunts(person);
          break;
        case 1:
          EnemyRallies(person, resident);
          break;
        default:  // who came the last time goes home
          // Resident guests leave first, which frees their room for the new reinforcements. Troops
          // of real players stay.
          for (March* guest : StayingAt(person.realm, World(person).CastleOf(person).id))
            if (guest->Owner().isResident) SendHome(*guest);
          AllyReinforces(person);
      }
      company.nextAt = person.Now() + kPause;
    });
  }
}

void GiveWarHistory(Player& veteran) {
  const std::vector<Player*> foes = ResidentsOf(veteran, false);
  if (foes.empty() || !AllianceIdOf(veteran.realm, veteran.id)) return;
  // Goes from the oldest to the newest, because LogWar puts each entry in front. The 25 entries
  // fill one page and start a second. Their ages grow with the square: the newest is 200 seconds
  // old, the oldest 125000.
  for (int i = kWarLogsAPage + 5; i > 0; --i) {
    Player& foe = *foes[i % foes.size()];
    const int time = veteran.Now() - 200 * i * i;
    // Every third fight is a rally by the foe, which he wins when i is odd. In the others the
    // veteran attacks and loses when i is divisible by 4: at 8 he loses an attack, at 12 he beats
    // off a rally.
    i % 3 ? LogWar(veteran, foe, i % 4, false, time) : LogWar(foe, veteran, i % 2, true, time);
  }
}

const Feature rallies([] {
  using enum MarchActionType;
  On([](Player& p, const GroupToReq& ask, GroupToResp& answer) {
    answer.set_gid(Launch(p, MarchActionType(ask.client_action()), ask.id(), ask.time_option(),
                          TroopsOf(ask.soldiers()), ask.take_pet_id())
                       .id);
  });
  On([](Player& p, const JoinGroupFightingReq& ask, JoinGroupFightingResp&) {
    JoinRally(p, RallyOf(p.realm, ask.id()), TroopsOf(ask.soldiers()), ask.take_pet_id());
  });
  // RallyOf refuses if the rally was dissolved while the joiner was walking.
  for (MarchActionType joining : {PartakeRally, ActorGroupAidTo, JoinGroupMonster})
    OnArrival(joining, [](March& march, Thing&) { Absorb(RallyOf(march.realm, march.rally), march); });
  On([](Player& p, const GroupKickReq& ask, GroupKickResp&) {
    SendMemberHome(LaunchedBy(p, ask.id(), March::Phase::Waiting), ask.pid());
  });
  On([](Player& p, const DismissGroupReq& ask, DismissGroupResp&) {
    CallOff(LaunchedBy(p, ask.id(), March::Phase::Waiting));
  });
  On([](Player& p, const RecallGroupReq& ask, RecallGroupResp& answer) {
    March& rally = LaunchedBy(p, ask.action_id(), March::Phase::Out);
    // The price comes after the check, so a recall that isn't allowed costs nothing, and before
    // CallOff, so a rally that can't be paid for marches on.
    TakeOrBuy(p, Number("recall_group_cfg_id"));
    CallOff(rally);
    answer.set_action_id(ask.action_id());
  });
  On([](Player& p, const GetGroupMonsterActionReq& ask, GetGroupMonsterActionResp& answer) {
    const March* hunt = FindMarch(p.realm, ask.action_id());
    answer.set_is_group(hunt && hunt->phase == March::Phase::Waiting);
  });

  OnLeave(PartWays);
  OnMarchChanged(FollowMarch);
  // A new session starts without a subscription. The count is sent even if it hasn't changed,
  // since the client that just entered doesn't know it.
  OnEntered([](Player& p) {
    p.Of<WarWatch>().isSubscribed = false;
    TellWarCount(p, /*isAnyway=*/true);
  });
  OnLooksChanged([](Player& p) { TellWarCount(p); });
  On([](Player& p, const UnionMemberFightingListReq&, UnionMemberFightingListResp& answer) {
    // Asking for the list also subscribes him, so that changes after this answer reach him as
    // pushes.
    p.Of<WarWatch>().isSubscribed = true;
    for (const FightingReport& report : WarsOf(p)) *answer.add_reports() = report;
  });
  On([](Player& p, const SubscribeWarsReq& ask, SubscribeWarsResp& answer) {
    answer.set_enable(p.Of<WarWatch>().isSubscribed = ask.enable());
  });
  OnBattle(RecordBattle);
  On(ReadWarLog);

  On([](Player& p, const JoinDefReq& ask, JoinDefResp& answer) {
    SendReinforcements(p, ask.id(), TroopsOf(ask.soldiers()), ask.take_pet_id());
    answer.set_id(ask.id());
  });
  // A single reinforcement lodges as it is; an aid rally is first split into its parties.
  OnArrival(Reinforce, ThingKind::Castle, Lodge);
  OnArrival(CasterGroupAidOut, ThingKind::Castle, LodgeAll);
  On([](Player& p, const DefenseInfoReq& ask, DefenseInfoResp& answer) {
    answer.set_castle_id(ask.castle_id());
    answer.set_defenders_num(GuestsAt(p.realm, ask.castle_id()));
    answer.set_defenders_num_max(Attribute(HostAt(p, ask.castle_id()), AttrID::AidNumLimit));
  });
  On([](Player& p, const DefenseListReq& ask, DefenseListResp& answer) {
    answer.set_defenders_num(GuestsAt(p.realm, ask.castle_id()));
    answer.set_defenders_num_max(Attribute(HostAt(p, ask.castle_id()), AttrID::AidNumLimit));
    // The front party is the whole march here, as LodgeAll leaves each guest with one.
    for (const March* guest : StayingAt(p.realm, ask.castle_id()))
      *answer.add_arrived_info() = TroopOf(p.realm, guest->parties.front());
  });
  On([](Player& p, const RepatriateDefenseReq& ask, RepatriateDefenseResp& answer) {
    // The castle is always his own, so he can't send guests away from someone else's.
    SendGuestHome(p, World(p).CastleOf(p).id, ask.player_id());
    answer.set_player_id(ask.player_id());
  });
  On([](Player& p, const RecallDefenseReq& ask, RecallDefenseResp& answer) {
    // The castle comes from the client but the player doesn't, so he can only call back his own
    // troops.
    SendGuestHome(p, ask.castle_id(), p.id);
    answer.set_castle_id(ask.castle_id());
  });

  OnResidentsTurn(LivenUp);
  OnVeteran(GiveWarHistory, Turn::Last);
  // For trying things out.
  OnOrder("allyhunts", [](Player& p, const std::vector<int>&) { AllyHunts(p); });
  OnOrder("allyreinforces", [](Player& p, const std::vector<int>&) { AllyReinforces(p); });
  OnOrder("allyjoins", [](Player& p, const std::vector<int>&) {
    // For each of his waiting rallies a suitable ally is looked up anew, since one who has just
    // joined may no longer be free.
    for (const March* march : MarchesOf(p))
      if (march->phase == March::Phase::Waiting) JoinWithSome(NearestResident(p, true, CanRally), march->id);
  });
  OnOrder("enemyrallies",
          [](Player& p, const std::vector<int>&) { EnemyRallies(p, NearestResident(p, true, CanRally)); });
});

}  // namespace
}  // namespace KorvGame::Services
