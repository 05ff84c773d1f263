/*
 * Keeps a player's soldiers as stacks in his City, by kind and post, and shifts them between
 * posts. Add, Remove, Move and Wound first check what is asked, then let Change alter the stacks,
 * then tell him once. The wounded of an army stay in its stacks and are only noted in
 * WoundedOfArmies; ComeHome uses that note to fill the beds through Admit, and frees the rest.
 */
#include "services/Soldiers.h"

#include <ranges>

#include "config/AttrID.h"
#include "protocol/Soldiers.pb.h"
#include "services/City.h"
#include "services/Lord.h"
#include "services/Rules.h"
#include "util/Whole.h"

namespace KorvGame::Services {

namespace {

// They count in the stacks of their armies as well.
struct WoundedOfArmies : std::map<int, Troops> {
  // One hunt marks the army, and so all its wounded, until ComeHome takes the mark away.
  std::set<int> hunters;
};

bool IsAt(const SoldierInfo& stack, Post post) {
  return stack.soldier_state() == post.state && stack.army_id() == post.army;
}

// Doesn't check the counts: taking more than is there would just drop the stack, so callers go
// through RequireSoldiers or clamp first.
void Change(Player& p, const Troops& troops, Post post, int sign) {
  auto& stacks = p.Of<City>().soldiers;
  for (auto [kind, count] : troops) {
    auto stack = std::ranges::find_if(stacks, [&](auto& s) { return s.cfg_id() == kind && IsAt(s, post); });
    // StacksOf leaves out counts below 1, so the new stack is made with 1 and set to 0 before the
    // sum.
    if (stack == stacks.end())
      stack = stacks.insert(stacks.end(), StacksOf({{kind, 1}}, post.state, post.army)[0]), stack->set_num(0);
    stack->set_num(Whole(stack->num() + int64_t(sign) * count));
  }
  std::erase_if(stacks, [](auto& stack) { return stack.num() < 1; });
}

void RequireSoldiers(Player& p, const Troops& troops, Post post) {
  Troops there = SoldiersAt(p, post);
  // A negative count would turn a removal into a gift. A kind that isn't there counts as 0.
  for (auto [kind, count] : troops) Require(count >= 0 && count <= there[kind]);
}

void TellSoldiers(Player& p) {
  PB::Proto::SoldiersPush push;
  for (auto& stack : p.Of<City>().soldiers) *push.add_city_soldiers() = stack;
  push.set_has_hospital(HasWounded(p));
  p.Push(push);
  TellAttributes(p);
}

// The higher kinds and levels get the beds first.
void Admit(Player& p, const Troops& troops, Post from, bool othersLive = false) {
  int beds = Attribute(p, "CureLimit") - Heads(SoldiersAt(p, kWounded)) - Heads(SoldiersAt(p, kHealing));
  Troops admitted;
  // With 30 beds, 20 of a higher kind and 25 of a lower one, 20 and 10 are admitted.
  for (auto [kind, count] : troops | std::views::reverse) {
    if (IsTrap(kind) || beds <= 0) continue;
    admitted[kind] = std::min(count, beds);
    beds -= admitted[kind];
  }
  // Those without a bed leave their post too and are lost, unless othersLive keeps them there.
  Change(p, othersLive ? admitted : troops, from, -1);
  Change(p, admitted, kWounded, +1);
}

const Feature soldiersPower([] {
  OnAttributes([](Player& p, Attributes& sum) {
    double power = 0;
    // Armies that are away count in full, their noted wounded too, since those are still in the
    // army's stacks.
    for (auto& stack : p.Of<City>().soldiers)
      if (!IsAt(stack, kWounded) && !IsAt(stack, kHealing))
        power += double(SoldierRow(stack.cfg_id()).fight()) * stack.num();
    sum[AttrID::TroopPower] += int(std::min(power, 1e9));
  });
});

}  // namespace

const SoldierPB& SoldierRow(int kind) {
  return RowOf(Table<PB::Table::SoldierData>().soldierpb(), kind);
}

bool IsTrap(int kind) {
  constexpr int kTrapType = 5;
  return SoldierRow(kind).type() == kTrapType;
}

int Heads(const Troops& troops) {
  int64_t sum = 0;
  for (auto [kind, count] : troops) sum += count;
  return Whole(sum);
}

Troops TroopsOf(const Stacks& stacks) {
  Troops troops;
  for (auto& stack : stacks) {
    int& count = troops[SoldierRow(stack.cfg_id()).id()];
    // Compared before adding, so the sum can't pass INT32_MAX.
    Require(stack.num() > 0 && stack.num() <= INT32_MAX - count);
    count += stack.num();
  }
  Require(!troops.empty());
  return troops;
}

Stacks StacksOf(const Troops& troops, int state, int army) {
  Stacks stacks;
  for (auto [kind, count] : troops) {
    if (count < 1) continue;
    SoldierInfo& stack = *stacks.Add();
    stack.set_id(kind);
    stack.set_cfg_id(kind);
    stack.set_num(count);
    stack.set_soldier_state(state);
    if (army) stack.set_army_id(army);
  }
  return stacks;
}

Troops SoldiersAt(Player& p, Post post) {
  Troops troops;
  for (auto& stack : p.Of<City>().soldiers)
    if (IsAt(stack, post)) troops[stack.cfg_id()] += stack.num();
  return troops;
}

void Add(Player& p, const Troops& troops, Post to) {
  for (auto [kind, count] : troops) Require(SoldierRow(kind).id() && count >= 0);
  Change(p, troops, to, +1);
  TellSoldiers(p);
}

void Remove(Player& p, const Troops& troops, Post from) {
  RequireSoldiers(p, troops, from);
  Change(p, troops, from, -1);
  TellSoldiers(p);
}

void Move(Player& p, const Troops& troops, Post from, Post to) {
  RequireSoldiers(p, troops, from);
  Change(p, troops, from, -1);
  Change(p, troops, to, +1);
  TellSoldiers(p);
}

bool HasWounded(Player& p) {
  return !SoldiersAt(p, kWounded).empty();
}

// ---- battles ----

void Wound(Player& p, const Troops& troops, Post from) {
  RequireSoldiers(p, troops, from);
  Admit(p, troops, from);
  TellSoldiers(p);
}

void WoundAway(Player& p, int army, const Troops& troops, bool onHunt) {
  auto& all = p.Of<WoundedOfArmies>();
  for (auto [kind, count] : troops) all[army][kind] += count;
  if (onHunt) all.hunters.insert(army);
}

Troops WoundedAway(Player& p, int army) {
  const auto& all = p.Of<WoundedOfArmies>();
  return all.contains(army) ? all.at(army) : Troops();
}

int WoundedAway(Player& p) {
  int sum = 0;
  for (auto& [army, troops] : p.Of<WoundedOfArmies>()) sum += Heads(troops);
  return sum;
}

void ComeHome(Player& p, int army) {
  Troops wounded = WoundedAway(p, army), all = SoldiersAt(p, Away(army));
  p.Of<WoundedOfArmies>().erase(army);
  // Some of the noted wounded may have been removed from the army since: of 30 noted with 20 left,
  // 20 count.
  for (auto& [kind, count] : wounded) count = std::min(count, all[kind]);
  // For an army that hunted, erase returns 1, which makes othersLive true and clears the mark.
  // Whoever gets no bed then stays in the army's stacks until Move frees him.
  Admit(p, wounded, Away(army), p.Of<WoundedOfArmies>().hunters.erase(army));
  Move(p, SoldiersAt(p, Away(army)), Away(army), kFree);
}

}  // namespace KorvGame::Services
