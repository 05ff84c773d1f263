// The watch tower: it sends scouts, and warns of those who are coming. Its level decides how much either finds out, and
// no more than that leaves the server.

#include "config/records/ScoutRecords.pb.h"
#include "net/MailContentType.h"
#include "protocol/MapFeatures.pb.h"
#include "protocol/Wall.pb.h"
#include "services/Alliance.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Items.h"
#include "services/Mail.h"
#include "services/March.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "util/Whole.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;
using AttributeList = google::protobuf::RepeatedPtrField<AttrKV>;

// Lets lords scout one another and shows them which marches are heading their way, with the detail
// cut down by the level of the viewer's tower. Scouting goes from SendScouts through the march to
// Spy, which mails a report and keeps a short-lived record in Scouted. Warnings rest on
// Approaches, which decides whether a march concerns a lord; Warn pushes the numbers of such
// marches, and the client then asks for the list and the details. Both sides pass their figures
// through the Reveal functions, whose column comes from the table row for the level.
constexpr int kNoWatchTower = 5231;
// The age in seconds at which ListScouted drops the record of a visit.
constexpr int kReportSeconds = 600;

// Those who have no tower see as much as the smallest one does.
int TowerLevel(Player& p) {
  // The result also picks table rows, so it must never be 0. SendScouts asks the city directly
  // instead, because there a missing tower has to be refused.
  return std::max(p.Of<City>().Level(BuildType::WatchTower), 1);
}

// ---- what a column of the tables lets out: 0 nothing, 1 the first two digits, 2 all ----

int Reveal(int64_t number, int column) {
  // With column 1, 12,345 raises step to 1,000 and comes out as 12,000, while 99 stays as it is.
  // Column 2 leaves step at 1 and so gives the exact number. The step is 64 bits wide so that 100
  // * step does not overflow for large counts.
  int64_t step = 1;
  while (column == 1 && number >= 100 * step) step *= 10;
  return column ? Whole(number / step * step) : 0;
}

// Works on its own copy of the troops. Kinds that come out as 0 are removed, since even a kind
// with no number would tell the reader that it is there.
Stacks Reveal(Troops troops, int column) {
  for (auto& [kind, count] : troops) count = Reveal(count, column);
  std::erase_if(troops, [](auto& stack) { return !stack.second; });
  return StacksOf(troops);
}

// Column 0 yields an empty list, so not even the kinds of goods show. Unlike with troops, goods of
// which there are none are listed with 0.
ItemsFields Reveal(const Goods& goods, int column) {
  ItemsFields items;
  for (auto [item, count] : goods)
    if (column) AddTo(&items, item, Reveal(count, column));
  return items;
}

// Bonuses of 0 are left out, and column 0 gives an empty list.
AttributeList Reveal(Player& lord, Origin origin, int column) {
  AttributeList list;
  for (auto [id, value] : BonusesFrom(lord, origin))
    if (column && value) list.Add()->set_id(id), list.rbegin()->set_value(Reveal(value, column));
  return list;
}

// Serves both the scouts' table and the warnings' table, whose rows share these columns. The total
// and the kinds have columns of their own, so a level may show how many there are without showing
// what they are. The pet is shown whole or not at all.
template <class Level>
ActionPlayerLst Reveal(Realm& realm, const Party& party, const Level& level) {
  ActionPlayerLst member;
  *member.mutable_bit_player() = BitOf(realm.Get(party.owner));
  member.set_total_num(Reveal(Heads(party.troops), level.soldiernum()));
  *member.mutable_soldiers() = Reveal(party.troops, level.soldierinfo());
  if (party.pet && level.petlv()) *member.mutable_lion_info() = *party.pet;
  return member;
}

// ---- scouts ----

struct Scouted {
  // Keyed by the id of the thing visited, so another visit to the same place replaces the earlier
  // record.
  std::map<int, ReconEntityInfo> byThing;
};

void SendScouts(Player& p, const ReconReq& ask, ReconResp&) {
  const Thing& target = World(p).Get(ask.id());
  // The opponent is 0 where there is nobody to spy on. That is accepted only for a resource tower,
  // which can be scouted without a holder.
  const int level = p.Of<City>().Level(BuildType::WatchTower), other = OpponentAt(target);
  Require(level > 0, kNoWatchTower);
  Require(other || target.Kind() == ThingKind::Tower, kGone);
  Require(!other || !AreFriends(p.realm, p.id, other), kNotPermitted);
  // The price goes by the level of the sender's tower, not by the target, and is taken before the
  // scouts leave.
  const ItemField& price = RowOf(Table<ReconCostData>().reconcostpb(), level).cost();
  p.Take(price.itemid(), price.count());
  Start(p, {.action = MarchActionType::Recon, .target = target.id, .paceRow = kScoutPace});
  Did(p, Deed::Scouted, 1, target.row->id());
}

// Used in both directions: the sender of the scouts reads about the lord he visited, and that lord
// about the sender. The content type tells the two apart.
void ReportVisit(Player& reader, int content, Player& other) {
  Mail mail = NewMail(kBattleMail, content);
  MailBeSpied& visit = *mail.mutable_content()->mutable_be_spy_report();
  visit.set_name(other.name);
  visit.set_gname(BitOf(other).ushort_name());
  visit.set_icon_url(other.icon);
  SendMail(reader, mail);
}

template <class Report>
void ReportBonuses(Report& report, Player& lord, const ReconItemPB& level) {
  // A column of 1 becomes 2 and 0 stays 0, so the bonuses are shown exactly or not at all. Without
  // the factor, a 1 would round them to two digits.
  constexpr int kExactly = 2;  // these columns only say whether
  report.set_us_name(BitOf(lord).ushort_name());
  *report.mutable_hero_attrs() = Reveal(lord, Origin::Talents, kExactly * level.heroattr());
  *report.mutable_technology_attrs() = Reveal(lord, Origin::Research, kExactly * level.scieattr());
  *report.mutable_equipment_attrs() = Reveal(lord, Origin::Equipment, kExactly * level.equipattr());
}

void ReportCity(MailSpyInfo& report, Player& lord, const ReconItemPB& level) {
  Goods stores;
  // Relies on the item numbers from kFood to kSilver following one another without a gap.
  for (int item = kFood; item <= kSilver; ++item) stores[item] = lord.Count(item);
  *report.mutable_base_res() = Reveal(stores, level.resourcenum());
  *report.mutable_field_res() = Reveal(Unharvested(lord), level.resourcenum());
  if (const BuildInfo* walls = lord.Of<City>().Find(BuildType::Walls); walls && level.wallhp()) {
    // Asks through the wall's own request instead of reading its state, because that handler first
    // brings fire, wear and mending up to the present moment. The durability reported is therefore
    // current, even if the lord has not looked at his wall for hours.
    WallReq ask;
    ask.set_build_id(walls->id());
    const WallInfo wall = Perform<WallResp>(lord, ask).wall();
    report.mutable_player_info()->set_wall_hp(wall.wall_durable_num());
    report.mutable_player_info()->set_wall_hp_max(wall.wall_durable_max());
  }
}

// Of a castle, a field or a tent.
void ReportLord(MailSpyInfo& report, Player& lord, Thing& place, const ReconItemPB& level) {
  report.set_lv(level.id());
  report.set_player_lv(ShortOf(lord).level());
  MailSpyPlayerInfo& who = *report.mutable_player_info();
  who.set_pid(lord.id), who.set_name(lord.name), who.set_icon(lord.icon);
  *who.mutable_pos() = PositionOf(place.tile);

  // The disguise doubles every count before it is rounded: 1,234 soldiers seem 2,468, and column 1
  // then shows 2,400. Traps and allies are doubled too.
  const int seeming = HasBuff(lord, BuffType::DisguiseMaster) ? 2 : 1;
  Troops own, traps, allies;
  // Troops of any other owner count as allies; the lord's own are split into traps and soldiers,
  // as each group has its own columns. Only his own pet adds its attributes.
  for (const Party& party : DefendersOf(lord.realm, place).parties) {
    for (auto [kind, count] : party.troops)
      (party.owner != lord.id ? allies : IsTrap(kind) ? traps : own)[kind] += count * seeming;
    if (party.owner == lord.id && party.pet && level.petattr()) *report.mutable_beast_attrs() = party.pet->attrs();
  }
  report.set_soldier_num(Reveal(Heads(own), level.soldiernum()));
  report.set_trap_num(Reveal(Heads(traps), level.trapnum()));
  report.set_reinforcement_num(Reveal(Heads(allies), level.aids()));
  *report.mutable_soldiers() = Reveal(own, level.soldierinfo());
  *report.mutable_traps() = Reveal(traps, level.trapinfo());
  *report.mutable_reinforcements() = Reveal(allies, level.aidsinfo());
  ReportBonuses(report, lord, level);
  if (place.Kind() == ThingKind::Field) {
    // For a field, the resources shown are those still left in it at this moment, not the stores
    // of the lord who gathers there.
    const int item = RowOf(Table<WorldResData>().worldrespb(), place.row->id()).type();
    *report.mutable_base_res() = Reveal(Goods{{item, place.Of<Stock>().Left(lord.realm.Time())}}, level.resourcenum());
  }
  if (place.Kind() == ThingKind::Castle) ReportCity(report, lord, level);
}

// Of an alliance's building or a resource tower.
void ReportGarrison(MailUnionSpyInfo& report, Realm& realm, const Thing& place, const ReconItemPB& level) {
  report.set_lv(level.id());
  report.set_build_id(place.row->id());
  *report.mutable_pos() = PositionOf(place.tile);
  int heads = 0;
  // Every party counts towards the total, but one without an owner is not listed, since Reveal
  // looks its owner up. The first listed party becomes the captain and the rest follow as further
  // players.
  for (const Party& party : DefendersOf(realm, place).parties) {
    heads += Heads(party.troops);
    if (!party.owner || !level.soldierinfo()) continue;
    *(report.has_captain_info() ? report.add_action_player_lst() : report.mutable_captain_info()) =
        Reveal(realm, party, level);
  }
  report.set_soldier_num(Reveal(heads, level.soldiernum()));
  // A place without an opponent gets no bonuses in its report.
  if (Player* lord = realm.Find(OpponentAt(place))) ReportBonuses(report, *lord, level);
}

// The type also decides which report Spy fills in: SeeSuccess leads to the one about a lord, the
// others to the one about a garrison.
int ReportKind(const Thing& place) {
  constexpr int kFirstMine = 3;  // among an alliance's buildings
  if (place.Kind() == ThingKind::Tower) return MailContentType::SpyResTower;
  if (place.Kind() != ThingKind::AllianceBuilding) return MailContentType::SeeSuccess;
  return place.row->child() >= kFirstMine ? MailContentType::SpyMineBuildSuccess
                                          : MailContentType::SpyAllianceBuildSuccess;
}

void Spy(March& scouts, Thing& place) {
  Player& p = scouts.Owner();
  Player* other = p.realm.Find(OpponentAt(place));
  // This buff shields only the castle, so a lord's fields and tents can be scouted in spite of it.
  const bool isPatrolled = other && place.Kind() == ThingKind::Castle && HasBuff(*other, BuffType::Investigation);
  // The visit fails and both sides are told so, but no record is kept. A place without an opponent
  // cannot fail in this way, and ReportVisit needs somebody to name.
  if (isPatrolled || (other && World(p).IsIn(place, kShieldState))) {
    ReportVisit(p, MailContentType::SeeFail, *other);
    return ReportVisit(*other, MailContentType::BeSeeFail, p);
  }
  Mail mail = NewMail(kBattleMail, ReportKind(place));
  // The level is read when the scouts arrive, not when they left. If the tower is gone by then,
  // the row for level 1 is used.
  const ReconItemPB& level = RowOf(Table<ReconItemData>().reconitempb(), TowerLevel(p));
  ReconEntityInfo record;
  record.set_entity_id(place.id);
  if (other && mail.content().type() == MailContentType::SeeSuccess)
    ReportLord(*mail.mutable_content()->mutable_spy_report(), *other, place, level);
  else  // also a field whose gatherers have left
    ReportGarrison(*mail.mutable_content()->mutable_union_spy_report(), p.realm, place, level);
  // The field was written up as a garrison, so its type must change from SeeSuccess to one that
  // goes with that report. This has to follow the choice above, which still needs the first type.
  if (!other && place.Kind() == ThingKind::Field)
    mail.mutable_content()->set_type(MailContentType::SpyMineBuildSuccess);
  // The record needs the number that SendMail returns, so the mail goes out first and the push
  // afterwards.
  record.set_mail_id(SendMail(p, mail));
  record.set_recon_time(p.Now());
  PushReconEntity push;
  *push.mutable_entity() = p.Of<Scouted>().byThing[record.entity_id()] = record;
  p.Push(push);
  if (other) ReportVisit(*other, MailContentType::BeSeeSuccess, p);
}

void ListScouted(Player& p, const ReconEntityListReq&, ReconEntityListResp& answer) {
  auto& records = p.Of<Scouted>().byThing;
  // A record 599 seconds old is still listed, and at 600 it goes. Old records are cleared only
  // here, when the list is asked for; the mails are not touched.
  std::erase_if(records, [&](auto& entry) { return p.Now() - entry.second.recon_time() >= kReportSeconds; });
  for (auto& [thing, record] : records) *answer.add_entitys() = record;
}

// ---- warnings; each bears the number of its march ----

struct Warned {
  // The marches found by the latest Warn, in the order in which they were found, so that the next
  // one can see whether anything has changed.
  std::vector<int> marches;
};

// Its cargo is loaded at the tower, so one returning empty does not count.
bool BringsTowersGoods(const March& march) {
  return march.action == MarchActionType::ResTowerTradeLine && march.phase == March::Phase::Home &&
         !march.cargo.empty();
}

bool Approaches(const March& march, Player& p) {
  // This must come first, because the next line drops all of a lord's own marches and the
  // homecoming caravan is one of them.
  if (BringsTowersGoods(march)) return march.Has(p);
  if (march.Has(p) || (march.phase != March::Phase::Out && march.phase != March::Phase::Waiting)) return false;
  const Thing* target = World(p).At(march.to);
  if (!target || target->id != march.target) return false;  // he has moved away
  // Help and goods concern only the owner of the castle they are bound for, not others who have
  // troops there.
  if (march.action == MarchActionType::Reinforce || march.action == MarchActionType::Trade)
    return target->Kind() == ThingKind::Castle && target->owner == p.id;
  const auto isHis = [&](const March* staying) { return staying->Has(p); };
  // A hostile march concerns both the lord it is aimed at and anybody with troops staying at the
  // target, such as an ally in a garrison.
  return IsHostile(march) &&
         (OpponentAt(*target) == p.id || std::ranges::any_of(StayingAt(p.realm, target->id), isHis));
}

std::vector<March*> Approaching(Player& p) {
  return Marches(p.realm, [&](const March& march) { return Approaches(march, p); });
}

// With a march that has changed: only when it concerns him, or when other marches do than before.
void Warn(Player& p, const March* changed = nullptr) {
  PushWarnRemind push;
  std::vector<int> ids;
  for (const March* march : Approaching(p)) {
    IsHostile(*march) ? push.add_visitor_ids(march->id) : push.add_ally_ids(march->id);
    ids.push_back(march->id);
  }
  // Stores the new list in every case and compares it with the old one. If 5 and 7 were coming and
  // 7 turns back, the list shrinks to 5 and is pushed, so that the client can drop the warning. A
  // change to a march 9 that is not bound for him leaves both lists equal and sends nothing.
  const bool areTheSame = std::exchange(p.Of<Warned>().marches, ids) == ids;
  if (!changed || !areTheSame || std::ranges::count(ids, changed->id)) p.Push(push);
}

void ListWarnings(Player& p, const WarnReq&, WarnResp& answer) {
  for (const March* march : Approaching(p)) {
    Player& lord = march->Owner();
    WarnPlayer& warning = *answer.add_warn_players();
    warning.set_recon_lv(TowerLevel(p));
    warning.set_id(march->id);
    warning.set_purpose(int(march->action));
    warning.set_name(lord.name), warning.set_gname(BitOf(lord).ushort_name());
    warning.set_icon(lord.icon), warning.set_lv(ShortOf(lord).level());
    const Thing& target = World(p).Get(march->target);
    Tile from = World(lord).CastleOf(lord).tile, to = target.tile;  // as the map names them, not their gates
    // Such a caravan is on its way back, so the tower is where it comes from and the castle where
    // it goes. The tower's row stands in for a lord's number.
    if (BringsTowersGoods(*march)) {
      warning.set_pid(target.row->id());  // whose picture and name the list shows
      std::swap(from, to);
    }
    *warning.mutable_pos() = PositionOf(from);
    *warning.mutable_dest_pos() = PositionOf(to);
    warning.mutable_progress()->set_begin_time(int(march->begunAt));
    // A march that is still waiting has its way before it, so that is added to the time of the
    // wait.
    warning.mutable_progress()->set_total_time(march->seconds +
                                               (march->phase == March::Phase::Waiting ? march->way : 0));
    warning.mutable_progress()->set_pass_time(march->Passed());
  }
}

void DescribeWarning(Player& p, const WarnDetailReq& ask, WarnDetailResp& answer) {
  const March* march = FindMarch(p.realm, ask.id());
  // The number comes from the client, so the march is tested again. One that has ended and one
  // that does not concern the asker are refused alike.
  Require(march && Approaches(*march, p), kGone);
  // A trade shows its goods exactly, whatever the level, and has no army to describe.
  if (march->action == MarchActionType::Trade) {
    for (auto [item, count] : march->cargo) AddTo(answer.mutable_res_info()->mutable_items(), item, count);
    return;
  }
  const WarningItemPB& level = RowOf(Table<WarningItemData>().warningitempb(), TowerLevel(p));
  const ActionPlayerLst leader = Reveal(p.realm, march->parties.front(), level);
  TowerDetailArmyInfo& army = *answer.mutable_army_info();
  army.set_towerlv(level.id());
  army.set_leaderid(march->Owner().id);
  // The march that gives its rally its number is the one that gathers the others.
  army.set_is_massing(march->rally == march->id);
  // The total covers the whole march, while the kinds and the pet below are those of its first
  // party alone. The bonus columns are used as they stand here, so a 1 rounds to two digits.
  army.set_soldier_num(Reveal(march->Heads(), level.soldiernum()));
  *army.mutable_soldiers() = leader.soldiers();
  if (leader.has_lion_info()) *army.mutable_lion_info() = leader.lion_info();
  *army.mutable_hero_attrs() = Reveal(march->Owner(), Origin::Talents, level.heroattr());
  *army.mutable_technology_attrs() = Reveal(march->Owner(), Origin::Research, level.scieattr());
  *army.mutable_equipment_attrs() = Reveal(march->Owner(), Origin::Equipment, level.equipattr());
  // Lists every party of a rally, the leader's included, if the level lets allies be seen.
  if (army.is_massing() && level.allyinfo())
    for (const Party& party : march->parties) *army.add_action_player_lst() = Reveal(p.realm, party, level);
}

const Feature watchTower([] {
  On(SendScouts);
  OnArrival(MarchActionType::Recon, Spy);
  On(ListScouted);

  On(ListWarnings);
  On(DescribeWarning);
  // Without a changed march, Warn pushes even an empty list, so a client that has just entered
  // starts from the true state.
  OnEntered([](Player& p) { Warn(p); });
  OnCastleMoved([](Player& p, Tile) { p.AfterAnswer([](Player& p) { Warn(p); }); });
  OnMarchChanged([](March& march) {
    // One change makes each online lord go through the realm's marches again, so the cost grows
    // with both numbers. Lords who are offline catch up on entering.
    for (Player* p : march.realm.Everybody())
      if (p->isOnline) Warn(*p, &march);
  });

  // For trying things out: "spy RESIDENT" and "caravan RESIDENT" send them from that lord to the player's castle.
  OnOrder("spy", [](Player& p, const std::vector<int>& n) {
    Require(n.size() == 1);
    // Calls Start directly, and so skips the level, friendship and price that SendScouts would
    // demand.
    Start(p.realm.Get(n[0]),
          {.action = MarchActionType::Recon, .target = World(p).CastleOf(p).id, .paceRow = kScoutPace});
  });
  OnOrder("caravan", [](Player& p, const std::vector<int>& n) {
    Require(n.size() == 1);
    Start(p.realm.Get(n[0]),
          {.action = MarchActionType::Trade, .target = World(p).CastleOf(p).id, .paceRow = kCarterPace},
          [](March& caravan) {
            // Gives the caravan something to show when the warning's details are opened.
            caravan.cargo = {{kFood, 12'000}, {kWood, 8'000}};
          });
  });
});

}  // namespace
}  // namespace KorvGame::Services
