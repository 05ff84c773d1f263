/*
 * Settles a fight between two sides by arithmetic alone. SideOf gives the parties their leader's
 * attributes; Fight merges their soldiers into one stack a kind and lets both sides strike and
 * suffer until one has nobody left; Reckon then splits the fallen and the kills among the parties
 * again. The stacks carry the state from round to round.
 */
#include "services/Battle.h"

#include <cmath>

#include "config/AttrID.h"

namespace KorvGame::Services {

namespace {

constexpr int kAtkUpByType[] = {0, 30023, 30021, 30022, 30024, 30031};  // cavalry, infantry, archers, chariots, traps

// A side's soldiers of one kind, whoever sent them.
struct FightingStack {
  int before, left;
  double blow, toughness;  // of one soldier
  double dealt = 0;
};
using Ranks = std::map<int, FightingStack>;

Ranks RanksOf(const Side& side) {
  const auto bonus = [&](int id) { return side.attributes.contains(id) ? side.attributes.at(id) / 10000.0 : 0; };
  Ranks ranks;
  for (const Party& party : side.parties)
    for (auto [kind, count] : party.troops) ranks[kind].left = ranks[kind].before += count;
  for (auto& [kind, stack] : ranks) {
    const SoldierPB& row = SoldierRow(kind);
    // Bonuses are in ten-thousandths and are added up before they multiply: attack 100 with 2000
    // for all troops and 500 for the type gives 100 * 1.25 = 125.
    const double blow = row.atk() * (1 + bonus(AttrID::TroopAtkUp) + bonus(kAtkUpByType[std::clamp(row.type(), 0, 5)]));
    const double toughness = row.hp() * (1 + bonus(AttrID::TroopHpUp)) + row.dee() * (1 + bonus(AttrID::TroopDefUp));
    // At least 1 each: Suffer divides by toughness, and two sides whose blows are 0 would fight
    // for ever.
    stack.blow = std::max(blow, 1.0);
    stack.toughness = std::max(toughness, 1.0);
  }
  return ranks;
}

int64_t Standing(const Ranks& ranks) {
  int64_t heads = 0;
  for (auto& [kind, stack] : ranks) heads += stack.left;
  return heads;
}

double Strike(Ranks& ranks) {
  double blow = 0;
  for (auto& [kind, stack] : ranks) {
    stack.dealt += stack.left * stack.blow;
    blow += stack.left * stack.blow;
  }
  return blow;
}

// Spreads the blow by heads, counted before anybody falls, and rounds each share up: 1000 on
// stacks of 30 and 10 with toughness 50 fells 15 and 5. So each kind still standing loses at least
// one a round, which ends the fight. Somebody must be standing, as the heads divide.
void Suffer(Ranks& ranks, double blow) {
  const double heads = double(Standing(ranks));
  for (auto& [kind, stack] : ranks)
    stack.left -= int(std::min<double>(stack.left, std::ceil(blow * stack.left / heads / stack.toughness)));
}

// Each party has its share of what a kind did and suffered.
Outcome Reckon(const Side& side, const Ranks& ranks, const Side& enemy, const Ranks& enemyRanks) {
  double dealt = 0, kills = 0;
  for (auto& [kind, stack] : ranks) dealt += stack.dealt;
  for (auto& [kind, stack] : enemyRanks) kills += stack.before - stack.left;

  Outcome outcome{.records = std::vector<std::vector<SoldierRecord>>(side.parties.size())};
  double dealtSoFar = 0;
  int64_t killsSoFar = 0;
  Troops counted;
  for (size_t party = 0; party < side.parties.size(); ++party)
    for (auto [kind, count] : side.parties[party].troops) {
      const FightingStack& stack = ranks.at(kind);
      const int all = std::max(stack.before, 1);
      // Rounded on the running count, so that the parties' losses add up to the stack's: 3 fallen
      // of 10, in parties of 5 and 5, make 1, then 3 - 1 = 2.
      const auto fallenOf = [&](int heads) { return int(int64_t(stack.before - stack.left) * heads / all); };
      const int before = counted[kind], fallen = fallenOf(counted[kind] += count) - fallenOf(before);
      const bool canHeal = side.parties[party].owner && !IsTrap(kind);
      const int dead = !canHeal ? fallen : enemy.Leader() ? fallen / 2 : 0;
      dealtSoFar += stack.dealt * count / all;
      // Kills follow the damage dealt, rounded on the running sum too: 10 kills over three equal
      // shares reach 3, 7 and 10, which gives 3, 4 and 3.
      const int64_t killsByNow = dealt > 0 ? std::llround(kills * dealtSoFar / dealt) : 0;
      SoldierRecord& record = outcome.records[party].emplace_back();
      record.set_cfg_id(kind);
      record.set_kill_num(int(killsByNow - std::exchange(killsSoFar, killsByNow)));
      record.set_alive_num(count - fallen);
      record.set_hurt_num(fallen - dead);
      record.set_dead_num(dead);
      const int64_t power = int(SoldierRow(kind).fight());  // whole points for each soldier, as the march window counts
      outcome.powerBefore += count * power;
      outcome.powerLost += fallen * power;
    }
  return outcome;
}

}  // namespace

Side SideOf(Realm& realm, std::vector<Party> parties) {
  Side side{std::move(parties)};
  if (Player* leader = realm.Find(side.Leader())) {
    side.attributes = AttributesOf(*leader);
    if (const auto& pet = side.parties.front().pet)
      for (auto& bonus : pet->attrs()) side.attributes[bonus.id()] += bonus.value();
  }
  return side;
}

int Outcome::Sum(int (SoldierRecord::*column)() const) const {
  int sum = 0;
  for (auto& party : records)
    for (const SoldierRecord& record : party) sum += (record.*column)();
  return sum;
}

FightResult Fight(const Side& attacker, const Side& defender) {
  Ranks attacking = RanksOf(attacker), defending = RanksOf(defender);
  int rounds = 0;
  for (; Standing(attacking) > 0 && Standing(defending) > 0; ++rounds) {
    // Both blows are taken before either side suffers, so those who fall in a round still strike
    // in it.
    const double attack = Strike(attacking), answer = Strike(defending);
    Suffer(defending, attack);
    Suffer(attacking, answer);
  }
  return {Standing(attacking) > 0, rounds, Reckon(attacker, attacking, defender, defending),
          Reckon(defender, defending, attacker, attacking)};
}

}  // namespace KorvGame::Services
