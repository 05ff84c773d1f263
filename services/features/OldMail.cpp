// The veteran's mailbox: one mail of every kind that has a window, as his past might have left them.

#include "config/records/ScoutRecords.pb.h"
#include "net/MailContentType.h"
#include "services/Alliance.h"
#include "services/Battle.h"
#include "services/Kingdom.h"
#include "services/Lord.h"
#include "services/Mail.h"
#include "services/Reports.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "services/Tables.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using enum MailContentType::Type;
using Bonuses = google::protobuf::RepeatedPtrField<AttrKV>;

constexpr int kRiders = 2010003, kFoot = 2020003, kArchers = 2030002, kTraps = 2050001;
constexpr int kFoodSack = 1101101, kWoodSack = 1101102, kLordTome = 1101111;
constexpr int kFortRow = 40001, kMineRow = 40003, kTowerRow = 70001;

bool IsAmong(int kind, std::initializer_list<int> kinds) {
  return std::ranges::count(kinds, kind) > 0;
}

ItemsFields ItemsOf(std::initializer_list<std::pair<int, int>> counts) {
  ItemsFields items;
  for (auto [item, count] : counts) AddTo(&items, item, count);
  return items;
}

Bonuses BonusesOf(int attack, int defence, int health) {
  Bonuses bonuses;
  // Zeros are written too, so each list has its three entries in the same order.
  for (auto [id, value] : {std::pair(30011, attack), std::pair(30012, defence), std::pair(30013, health)}) {
    AttrKV& bonus = *bonuses.Add();
    bonus.set_id(id);
    bonus.set_value(value);
  }
  return bonuses;
}

PetInfo SomeLion(const char* name, int level) {
  PetInfo lion;
  // The parity of the level picks the character: level 12 gives 201, level 9 gives 202.
  lion.set_character_cfg_id(201 + level % 2);
  lion.set_name(name);
  lion.set_lv(level);
  lion.set_power(150 * level);
  return lion;
}

// The offset counts from the castle as it stands now. Nothing checks what really lies there, since
// the place only has to look right in a report.
Position PlaceOf(Player& p, Tile offset = {}) {
  return PositionOf(World(p).CastleOf(p).tile + offset);
}

// ---- battles ----

// Without a lord it is nobody's troop, which a language key names.
MailFighterInfo SideOfOld(Player* lord, bool hasWon, const char* nobody = "") {
  MailFighterInfo side;
  side.set_id(lord ? lord->id : 0);
  side.set_name(lord ? lord->name : nobody);
  side.set_cfg_id(kFoot);
  side.set_power(hasWon ? 18400 : 12650);
  *side.mutable_army_attrs() = hasWon ? BonusesOf(1500, 800, 500) : BonusesOf(900, 1200, 500);
  // The side has a single unit, which repeats its id, name and soldiers. Id and name must
  // therefore be set on the side first.
  FightUnit& unit = *side.add_units();
  unit.set_pid(side.id());
  unit.set_name(side.name());
  // Both sides field the same troops, and the numbers rely on it: what one side kills has to be
  // what the other loses.
  for (auto [kind, heads] : Troops{{kFoot, 900}, {kRiders, 400}, {kArchers, 600}}) {
    // The winner loses a fifth, the loser everyone. Of 900 foot the winner keeps 720 and has 90
    // hurt and 90 dead, while the loser has 450 and 450. The heads must divide by ten, or the
    // halves no longer add up.
    const int fallen = hasWon ? heads / 5 : heads;
    SoldierRecord& record = *side.add_soldier_record();
    record.set_cfg_id(kind);
    record.set_kill_num(hasWon ? heads : heads / 5);
    record.set_alive_num(heads - fallen);
    record.set_hurt_num(fallen / 2);
    record.set_dead_num(fallen / 2);
    // The side's totals grow with each kind from the default of 0, so they match the records
    // whatever troops are listed.
    side.set_alive(side.alive() + record.alive_num());
    side.set_harm(side.harm() + record.hurt_num());
    side.set_losted(side.losted() + record.dead_num());
    SoldierRecordRate& share = *unit.add_soldier_record();
    share.set_cfg_id(kind);
    share.set_factor(1);
    share.set_hurt_num(record.hurt_num());
  }
  // Icon, alliance, place and pet need a lord. The troops are filled in before this, as nobody's
  // side has them too.
  if (!lord) return side;
  side.set_icon(lord->icon);
  side.set_union_name(BitOf(*lord).ushort_name());
  *side.mutable_pos() = PlaceOf(*lord);
  *side.mutable_petinfo() = hasWon ? SomeLion("Goldmane", 12) : SomeLion("Ember", 9);
  return side;
}

// Tells from the kind of mail alone which side the player had and whether he won. A kind missing
// from the second list counts as an attack, one missing from the third as lost, so a new kind of
// battle has to be entered there.
void FillBattle(FightMailReport& report, int kind, Player& p, Player& rival) {
  const bool isStage = IsAmong(kind, {PVE_LevelWin, PVE_LevelLose});
  const bool defends = IsAmong(
      kind, {DefenseCityWin, DefenseCityLose, DefenseWin, DefenseLose, DefenceMineBattleWin, DefenceMineBattleLose});
  const bool hasWon = IsAmong(
      kind, {AttackCityWin, DefenseCityWin, AttackWin, DefenseWin, AttackMineWin, DefenceMineBattleWin, PVE_LevelWin});
  // `own` is the player wherever he stands in the report, and the other side gets the opposite
  // outcome.
  MailFighterInfo& own = defends ? *report.mutable_defence() : *report.mutable_attack();
  MailFighterInfo& other = defends ? *report.mutable_attack() : *report.mutable_defence();
  own = SideOfOld(&p, hasWon);
  other = SideOfOld(isStage ? nullptr : &rival, !hasWon, "Defend");
  // After a lost stage this is 0, because nobody's side has no id.
  report.set_win_user_id(hasWon ? own.id() : other.id());
  // The player who sacked a city gets 12400 food, the one whose city fell gets -12400. For other
  // kinds the reward stays unset.
  if (const int loot = kind == AttackCityWin ? 1 : kind == DefenseCityLose ? -1 : 0)
    *own.mutable_reward()->mutable_items() = ItemsOf({{kFood, 12400 * loot}, {kWood, 9800 * loot}});
}

void FillHunt(MailMonsterInfo& report, bool hasWon, Player& p) {
  // The won hunt is one against wolves, the lost one against a camp.
  const int monster = hasWon ? kWolvesRow + 3 : kCampRow + 1;
  report.set_is_win(hasWon);
  report.set_is_frist(hasWon);
  report.set_monster_id(monster);
  *report.mutable_pos() = PlaceOf(p, {5, 3});
  report.set_total_soldier(1900);
  report.set_injured_soldier(hasWon ? 38 : 1900);
  // Three for each injured soldier: 38 make 114, and 1900 make 5700.
  report.set_lost_power(3 * report.injured_soldier());
  if (hasWon) {
    *report.mutable_first_reward()->mutable_items() = ItemsOf({{kLordTome, 1}});
    *report.mutable_reward()->mutable_items() = ItemsOf({{kFoodSack, 2}, {kWoodSack, 1}, {kIron, 300}});
    return;
  }
  // Only the defeat shows both sides in full. Here the monsters are the winning side, without a
  // lord.
  auto& company = *report.mutable_group_info();
  company.set_hurt_rate(20);
  *company.mutable_attack() = SideOfOld(&p, false);
  *company.mutable_defence() = SideOfOld(nullptr, true, "NpcReport");
}

// ---- scouts ----

template <class Report>
void FillBonuses(Report& report) {
  *report.mutable_hero_attrs() = BonusesOf(600, 300, 0);
  *report.mutable_technology_attrs() = BonusesOf(400, 800, 200);
  *report.mutable_equipment_attrs() = BonusesOf(250, 0, 300);
  *report.mutable_beast_attrs() = BonusesOf(0, 500, 0);
}

void FillCityScouted(MailSpyInfo& report, Player& rival) {
  report.set_lv(26);
  report.set_us_name(BitOf(rival).ushort_name());
  auto& lord = *report.mutable_player_info();
  lord.set_name(rival.name);
  lord.set_icon(rival.icon);
  *lord.mutable_pos() = PlaceOf(rival);
  lord.set_wall_hp(4200);
  lord.set_wall_hp_max(5000);
  *report.mutable_base_res() = ItemsOf({{kFood, 84000}, {kWood, 61500}, {kIron, 9000}});
  *report.mutable_field_res() = ItemsOf({{kFood, 3200}, {kWood, 1800}});
  *report.mutable_soldiers() = StacksOf({{kFoot, 900}, {kRiders, 400}, {kArchers, 600}});
  // The totals here are written by hand and have to follow the stacks: 900 + 400 + 600 = 1900, and
  // likewise for reinforcements and traps.
  report.set_soldier_num(1900);
  *report.mutable_reinforcements() = StacksOf({{kRiders, 250}});
  report.set_reinforcement_num(250);
  *report.mutable_traps() = StacksOf({{kTraps, 120}});
  report.set_trap_num(120);
  FillBonuses(report);
  // Tells the client that the attacker's own attributes below are filled in.
  report.set_atk_attr_have(true);
  *report.mutable_atk_hero_attrs() = *report.mutable_atk_technology_attrs() = BonusesOf(800, 300, 100);
}

void FillBuildingScouted(MailUnionSpyInfo& report, int kind, Player& rival) {
  report.set_lv(26);
  // Any kind but the tower and the mine falls to the fort, which is also the one without
  // resources.
  report.set_build_id(kind == SpyResTower ? kTowerRow : kind == SpyMineBuildSuccess ? kMineRow : kFortRow);
  report.set_us_name(BitOf(rival).ushort_name());
  *report.mutable_pos() = PlaceOf(rival, {4, 4});
  if (kind != SpyAllianceBuildSuccess) *report.mutable_field_res() = ItemsOf({{kFood, 150000}});
  // The rival is the captain, and the first resident stands with him. The total grows by 800 for
  // each, to 1600, so another lord in this list is counted by himself.
  for (Player* lord : {&rival, &Resident(rival.realm, 1)}) {
    auto& troop = lord == &rival ? *report.mutable_captain_info() : *report.add_action_player_lst();
    *troop.mutable_bit_player() = BitOf(*lord);
    *troop.mutable_soldiers() = StacksOf({{kFoot, 500}, {kArchers, 300}});
    troop.set_total_num(800);
    report.set_soldier_num(report.soldier_num() + troop.total_num());
  }
  FillBonuses(report);
}

void FillVisit(MailBeSpied& report, Player& rival) {
  report.set_name(rival.name);
  report.set_gname(BitOf(rival).ushort_name());
  report.set_icon_url(rival.icon);
}

// ---- the rest ----

void FillGathering(MailResourceReport& report, Player& p) {
  report.set_cfg_id(kFieldRow + 103);
  *report.mutable_pos() = PlaceOf(p, {-4, 6});
  report.set_time(5400);
  report.set_remain_res(12345);
  *report.mutable_reward()->mutable_items() = ItemsOf({{kFood, 18000}, {kFoodSack, 1}});
}

void FillEarnings(MailMagicoreProfitInfo& report) {
  for (int resource : {kFood, kWood}) {
    auto& profit = *report.add_items();
    profit.set_rss_id(resource);
    profit.set_base_amt(20000);
    profit.set_robbed_amt(resource == kFood ? 1500 : 0);
    // The robbed amount must be set before, as the total is read from it: food comes to 24000 -
    // 1500 = 22500, wood to the full 24000.
    profit.set_total_amt(24000 - profit.robbed_amt());
  }
}

// The language key and its parameters; most kinds say no more than their line in the list.
std::vector<std::string> WordsOf(const PB::Table::MessageGroupPB& row, Player& p, Player& rival) {
  // The first word is the key and the rest fill its gaps in order, so the list must never be
  // empty. A kind without a case falls through to the short line of its row.
  switch (row.contenttype()) {
    case System:
      return {"Mail_Welcome_Body"};
    case UnionMemberLvUp:
    case UnionMemberLvDown:
      return {"OldMail_Grade", rival.name, "103", ""};
    case UnionGradeGet:
      return {"OldMail_Title", rival.name, "202"};
    case UnionTransferInvatation:
      return {"AllianceMail_Move", rival.name, std::to_string(AllianceIdOf(p))};
    case ActivityCoinPersonRankReward:
      return {"OldMail_Place", row.title(), "3"};
    case BuyMonthCard:
    case BuyWeekCard:
      // Both cards were bought 60 days ago. The weekly one ended 53 days ago, after 7 days, the
      // monthly one 30 days ago, after 30.
      return {"OldMail_Card", row.title(), std::to_string(p.Now() - 60 * 86400),
              std::to_string(p.Now() - (row.contenttype() == BuyWeekCard ? 53 : 30) * 86400), "100"};
    case RobMagicOre:
    case RobMagicOreNoItem:
      return {"Mine_Robbed", rival.name};
    case MagicOreBeRobbed:
    case MagicOreBeRobbedNoGarrison:
      return {"Mine_WasRobbed", BitOf(rival).ushort_name(), rival.name, "MagicMine"};
  }
  return {row.mininfo()};
}

void FillText(Mail& mail, const PB::Table::MessageGroupPB& row, Player& p, Player& rival) {
  const auto words = WordsOf(row, p, rival);
  auto& report = *mail.mutable_content()->mutable_params_report();
  report.set_content(words[0]);
  report.mutable_params()->Assign(words.begin() + 1, words.end());
  // Mails of rows with this flag carry a gift, written to both the mail and its report, and arrive
  // unread. All others count as read.
  if (row.delete_()) *mail.mutable_items() = *report.mutable_items() = ItemsOf({{kFood, 500}, {kWoodSack, 1}});
  mail.set_has_read(!row.delete_());
}

// The order matters: single kinds are picked out first, and the ranges after them take what is
// left. Moving a range up would swallow kinds that have a window of their own.
int CategoryOfOld(int kind) {
  if (IsAmong(kind, {PVE_LevelWin, PVE_LevelLose})) return kStageMail;
  if (IsAmong(kind, {AttackMonsterWin, AttackMonsterLose})) return kHuntMail;
  if (IsAmong(kind, {Collection, GatherInAlliance})) return kGatherMail;
  // Dividing by 100 takes in the whole block from 400 to 499.
  if (IsAmong(kind, {System, SystemAid}) || kind / 100 == 4) return kSystemMail;
  if (kind < BeSeeSuccess || (kind >= ResTowerTrade && kind <= MagicOreNoInvest)) return kAllianceMail;
  // The condition covers both tests before the choice is made: kinds up to DefenseLose and those
  // from 500 to 599 are battles, the rest activities.
  return kind <= DefenseLose || kind / 100 == 5 ? kBattleMail : kActivityMail;
}

// Picks the one report that suits the kind and fills it, with the same resident as the rival
// throughout, so that the mails tell of one feud.
Mail OldMail(const PB::Table::MessageGroupPB& row, Player& p) {
  const int kind = row.contenttype();
  Player& rival = Resident(p.realm, 2);
  Mail mail = NewMail(CategoryOfOld(kind), kind);
  MailContent& content = *mail.mutable_content();
  // A personal message has a sender and plain text, and returns before the search for a report.
  if (kind == MailContentType::Message) {
    mail.set_from_user_id(rival.id);
    mail.set_from_user(rival.name);
    mail.set_from_user_icon(rival.icon);
    content.set_str_info("We have fought long enough, you and I. Leave my gatherers in peace, and I will leave yours.");
    return mail;
  }
  // From the particular to the general: a row marked as shareable is taken for a battle only after
  // hunts, scouts, gathering and earnings have been ruled out, and what is left becomes text.
  if (IsAmong(kind, {AttackMonsterWin, AttackMonsterLose}))
    FillHunt(*content.mutable_monster_report(), kind == AttackMonsterWin, p);
  else if (kind == SeeSuccess)
    FillCityScouted(*content.mutable_spy_report(), rival);
  else if (IsAmong(kind, {SpyAllianceBuildSuccess, SpyMineBuildSuccess, SpyResTower}))
    FillBuildingScouted(*content.mutable_union_spy_report(), kind, rival);
  else if (IsAmong(kind, {BeSeeSuccess, BeSeeFail, SeeFail}))
    FillVisit(*content.mutable_be_spy_report(), rival);
  else if (mail.type() == kGatherMail)
    FillGathering(*content.mutable_resource_report(), p);
  else if (kind == MagicOreProfit)
    FillEarnings(*content.mutable_magicore_report());
  else if (row.isshare())
    FillBattle(*content.mutable_fight_report(), kind, p, rival);
  else
    FillText(mail, row, p, rival);
  // A battle shows its outcome in the place of the sender. Asking for the report itself avoids
  // listing the kinds again.
  if (content.has_fight_report()) mail.set_from_user(OutcomeOf(row));
  return mail;
}

}  // namespace

static const Feature oldMail([] {
  OnVeteran([](Player& p) {
    const auto& kinds = Table<PB::Table::MessageGroupData>().messagegrouppb();
    // Backwards through the table, so that the mail of the first row is sent last and is the
    // newest.
    for (auto row = kinds.rbegin(); row != kinds.rend(); ++row)
      if (!IsAmong(row->contenttype(), {UnionInvatation, FirstKill, VersionUpdateReward}))
        SendMail(p, OldMail(*row, p));
  });
});

}  // namespace KorvGame::Services
