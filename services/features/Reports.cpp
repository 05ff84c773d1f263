// What those who fought, hunted or gathered read about it afterwards.

#include "services/Reports.h"

#include "config/records/ScoutRecords.pb.h"
#include "net/MailContentType.h"
#include "services/Mail.h"
#include "services/March.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;

namespace {

// Mails the outcome of battles, hunts and gatherings to those who took part. OnBattle passes
// fights with a Monster to ReportHunt and the others to ReportBattle, while OnGathered calls
// ReportGathering. All three open a mail with NewReport, turn goods into a Reward with RewardOf
// and hand the mail to Deliver. FighterOf describes one side from its parties and its Outcome,
// whose records must stand in the order of the parties. Nothing is kept between reports.
constexpr int kBattleReports = 5, kGatherReports = 6, kHuntReports = 7;             // the mailbox's categories
constexpr int kShownBonuses[] = {30011, 30012, 30013, 30021, 30022, 30023, 30024};  // those that Fight reads

// Clamps instead of wrapping: 3,000,000,000 becomes 2,147,483,647. The lower bound is -INT_MAX and
// not INT_MIN, so that the result can change its sign without overflow.
int Capped(int64_t amount) {
  return int(std::clamp<int64_t>(amount, -INT_MAX, INT_MAX));
}

// With a sign of -1 the same goods read as a loss, which is how the defender sees the attacker's
// loot.
Reward RewardOf(const Goods& goods, int sign = 1) {
  Reward reward;
  for (auto [item, count] : goods) {
    ItemsField* field = reward.add_items();
    field->set_item_id(item);
    field->set_count(sign * Capped(count));
  }
  return reward;
}

int HeadsOf(const SoldierRecord& record) {
  return record.alive_num() + record.hurt_num() + record.dead_num();
}

// Merges the records of all parties by cfg_id: 10 dead in one party and 5 in another give 15. The
// map is ordered, so its first key is the lowest kind, which FighterOf uses.
std::map<int, SoldierRecord> SumByKind(const Outcome& outcome) {
  std::map<int, SoldierRecord> sums;
  for (auto& party : outcome.records)
    for (const SoldierRecord& record : party) {
      SoldierRecord& sum = sums[record.cfg_id()];
      sum.set_cfg_id(record.cfg_id());
      sum.set_kill_num(sum.kill_num() + record.kill_num());
      sum.set_alive_num(sum.alive_num() + record.alive_num());
      sum.set_hurt_num(sum.hurt_num() + record.hurt_num());
      sum.set_dead_num(sum.dead_num() + record.dead_num());
    }
  return sums;
}

// Residents read nothing.
void Deliver(Realm& realm, int player, const Mail& mail) {
  if (Player* reader = realm.Find(player); reader && !reader->isResident) SendMail(*reader, mail);
}

// ---- between players ----

MailContentType::Type BattleContent(const Battle& battle, bool isAttacker) {
  using namespace MailContentType;
  // Indexed by isAttacker, then by hasAttackerWon, so the first row is the defender's and starts
  // with his victory. When the attacker wins at a castle, the defender reads city[0][1],
  // DefenseCityLose.
  constexpr Type city[2][2] = {{DefenseCityWin, DefenseCityLose}, {AttackCityLose, AttackCityWin}};
  constexpr Type mine[2][2] = {{DefenceMineBattleWin, DefenceMineBattleLose}, {AttackMineLose, AttackMineWin}};
  constexpr Type field[2][2] = {{DefenseWin, DefenseLose}, {AttackLose, AttackWin}};
  const auto place = ThingKind(battle.row.type());
  const auto& contents = place == ThingKind::Castle ? city : place == ThingKind::AllianceBuilding ? mine : field;
  return contents[isAttacker][battle.result.hasAttackerWon];
}

void ReportBattle(const Battle& battle) {
  FightMailReport report;
  report.set_win_user_id((battle.result.hasAttackerWon ? battle.attacker : battle.defender).Leader());
  report.set_is_mass(battle.attacker.parties.size() > 1);
  *report.mutable_attack() = FighterOf(battle.realm, battle.attacker, battle.result.attacker, battle.from);
  *report.mutable_defence() =
      FighterOf(battle.realm, battle.defender, battle.result.defender, battle.tile, battle.row.name());
  *report.mutable_attack()->mutable_reward() = RewardOf(battle.loot);
  *report.mutable_defence()->mutable_reward() = RewardOf(battle.loot, -1);
  // Both sides get the same report, and only the content type of the mail differs. Each party's
  // owner gets a mail, not just the leader.
  for (bool isAttacker : {true, false}) {
    Mail mail = NewReport(kBattleReports, BattleContent(battle, isAttacker));
    *mail.mutable_content()->mutable_fight_report() = report;
    for (const Party& party : (isAttacker ? battle.attacker : battle.defender).parties)
      Deliver(battle.realm, party.owner, mail);
  }
}

// ---- against monsters ----

// Each hunter reads his own losses; those of a rally are in its details.
void ReportHunt(const Battle& battle) {
  const FightResult& result = battle.result;
  // The index ties a party to its records, so both lists must keep the same order. The loot shown
  // is that of the whole battle, in each hunter's mail.
  for (size_t i = 0; i < battle.attacker.parties.size(); ++i) {
    Mail mail = NewReport(
        kHuntReports, result.hasAttackerWon ? MailContentType::AttackMonsterWin : MailContentType::AttackMonsterLose);
    MailMonsterInfo& report = *mail.mutable_content()->mutable_monster_report();
    report.set_is_win(result.hasAttackerWon);
    // Looked up by owner, so in one rally some hunters may have a first reward and others none.
    // The iterator may be read only when is_frist is set.
    const auto firstKill = battle.firstKills.find(battle.attacker.parties[i].owner);
    report.set_is_frist(firstKill != battle.firstKills.end());
    if (report.is_frist()) *report.mutable_first_reward() = RewardOf(firstKill->second);
    *report.mutable_pos() = PositionOf(battle.tile);
    report.set_monster_id(battle.row.id());
    // An Outcome with this party's records alone, so that Sum counts one hunter and not the rally.
    const Outcome own{.records = {result.attacker.records[i]}};
    // Hurt and dead weigh the same: at a fight value of 20, 3 hurt and 2 dead cost 100. The sum is
    // 64 bits wide and is capped only when stored.
    int64_t powerLost = 0;
    for (const SoldierRecord& record : own.records[0])
      powerLost += int64_t(SoldierRow(record.cfg_id()).fight()) * (record.hurt_num() + record.dead_num());
    report.set_lost_power(Capped(powerLost));
    report.set_lost_soldier(own.Sum(&SoldierRecord::dead_num));
    report.set_injured_soldier(own.Sum(&SoldierRecord::hurt_num));
    report.set_alive_solider(own.Sum(&SoldierRecord::alive_num));
    report.set_total_soldier(Heads(battle.attacker.parties[i].troops));
    *report.mutable_reward() = RewardOf(battle.loot);
    if (battle.action == MarchActionType::BeginGroupMonster) {
      MailMonsterGroupInfo& group = *report.mutable_group_info();
      // A percentage cut to a whole number: 250 lost of 1000 gives 25, 1 of 300 gives 0. The lower
      // bound of 1 avoids a division by zero when the side had no power.
      group.set_hurt_rate(int(100 * result.defender.powerLost / std::max<int64_t>(result.defender.powerBefore, 1)));
      *group.mutable_attack() = FighterOf(battle.realm, battle.attacker, result.attacker, battle.from);
      *group.mutable_defence() =
          FighterOf(battle.realm, battle.defender, result.defender, battle.tile, battle.row.name());
    }
    Deliver(battle.realm, battle.attacker.parties[i].owner, mail);
  }
}

// ---- gathering ----

void ReportGathering(Player& p, const Gathering& gathering) {
  const bool isAlliances = ThingKind(gathering.row.type()) == ThingKind::AllianceBuilding;
  Mail mail = NewReport(kGatherReports, isAlliances ? MailContentType::GatherInAlliance : MailContentType::Collection);
  MailResourceReport& report = *mail.mutable_content()->mutable_resource_report();
  report.set_cfg_id(gathering.row.id());
  *report.mutable_pos() = PositionOf(gathering.tile);
  report.set_time(gathering.seconds);
  *report.mutable_reward() = RewardOf({{gathering.item, gathering.amount}});
  report.set_remain_res(Capped(gathering.left));
  if (gathering.pet) *report.mutable_petinfo() = *gathering.pet;
  Deliver(p.realm, p.id, mail);
}

const Feature reports([] {
  OnBattle([](const Battle& battle) {
    ThingKind(battle.row.type()) == ThingKind::Monster ? ReportHunt(battle) : ReportBattle(battle);
  });
  OnGathered(ReportGathering);
});

}  // namespace

Mail NewReport(int category, int content) {
  Mail mail = NewMail(category, content);
  // Without a matching row the sender stays as NewMail left it; with several, the last one wins.
  for (auto& row : Table<PB::Table::MessageGroupData>().messagegrouppb())
    if (row.contenttype() == content) mail.set_from_user(OutcomeOf(row));
  return mail;
}

std::string OutcomeOf(const PB::Table::MessageGroupPB& row) {
  const int kind = row.contenttype();
  // Dividing by 100 catches the kinds 500 to 599. These and the two gathering kinds take the row's
  // title, the others its mininfo.
  const bool hasGaps =
      kind / 100 == 5 || kind == MailContentType::Collection || kind == MailContentType::GatherInAlliance;
  return hasGaps ? row.title() : row.mininfo();
}

MailFighterInfo FighterOf(Realm& realm, const Side& side, const Outcome& outcome, Tile tile,
                          const std::string& nobodysName) {
  // Owner 0 means nobody and must not reach realm.Get, so he gets the given name.
  const auto nameOf = [&](int owner) { return owner ? realm.Get(owner).name : nobodysName; };
  const BitPlayer leader = side.Leader() ? BitOf(realm.Get(side.Leader())) : BitPlayer();
  const auto kinds = SumByKind(outcome);
  MailFighterInfo fighter;
  fighter.set_id(side.Leader());
  fighter.set_name(nameOf(side.Leader()));
  fighter.set_union_name(leader.ushort_name());
  fighter.set_icon(leader.icon());
  // A side without a leader is shown by its lowest kind of soldier; with no records the field
  // stays unset.
  if (!side.Leader() && !kinds.empty()) fighter.set_cfg_id(kinds.begin()->first);
  // Only the first party's pet is shown, but the power below counts the pets of all parties.
  if (!side.parties.empty() && side.parties.front().pet) *fighter.mutable_petinfo() = *side.parties.front().pet;
  int64_t power = outcome.powerBefore;
  for (const Party& party : side.parties)
    if (party.pet) power += party.pet->power();
  fighter.set_power(Capped(power));
  *fighter.mutable_pos() = PositionOf(tile);

  // Traps stay in the soldier records but are taken out of the lost and the alive: of 100 dead
  // with 30 traps among them, 70 count as losted and 30 as trap_losted. The kills and the hurt are
  // not split.
  int trapsLost = 0, trapsLeft = 0;
  for (auto& [kind, record] : kinds) {
    *fighter.add_soldier_record() = record;
    if (IsTrap(kind)) trapsLost += record.dead_num(), trapsLeft += record.alive_num();
  }
  fighter.set_destoryed(outcome.Sum(&SoldierRecord::kill_num));
  fighter.set_losted(outcome.Sum(&SoldierRecord::dead_num) - trapsLost);
  fighter.set_harm(outcome.Sum(&SoldierRecord::hurt_num));
  fighter.set_alive(outcome.Sum(&SoldierRecord::alive_num) - trapsLeft);
  fighter.set_trap_losted(trapsLost);

  for (int id : kShownBonuses) {
    AttrKV* bonus = fighter.add_army_attrs();
    bonus->set_id(id);
    // A bonus that the side lacks is sent as 0, so each id is present in the list.
    bonus->set_value(side.attributes.contains(id) ? side.attributes.at(id) : 0);
  }
  for (size_t i = 0; i < side.parties.size(); ++i) {
    FightUnit* unit = fighter.add_units();
    unit->set_pid(side.parties[i].owner);
    unit->set_name(nameOf(unit->pid()));
    for (const SoldierRecord& record : outcome.records[i]) {
      SoldierRecordRate* share = unit->add_soldier_record();
      share->set_cfg_id(record.cfg_id());
      // Cannot miss, since kinds was summed from these same records.
      const SoldierRecord& all = kinds.at(record.cfg_id());
      // The party's part of all heads of this kind; the bound of 1 avoids dividing by zero. With
      // 30 of 120 heads the part is 0.25, and of 10 hurt in all it is given lround(2.5), which is
      // 3.
      const float part = float(HeadsOf(record)) / float(std::max(HeadsOf(all), 1));
      share->set_factor(part);
      share->set_hurt_num(int(std::lround(float(all.hurt_num()) * part)));  // as windows reckon the others
    }
  }
  return fighter;
}

}  // namespace KorvGame::Services
