#pragma once
// A player's soldiers, wherever they are, and the wall that they stand behind. Every change tells him the whole list
// and his new power. What can't be done refuses the request before anything has changed.
//
//   const Troops chosen = TroopsOf(ask.soldiers());
//   Move(p, chosen, kFree, Away(march.id));
//   ... Remove(p, dead, Away(march.id)); WoundAway(p, march.id, wounded); ... ComeHome(p, march.id);

#include <map>

#include "config/records/SoldierRecords.pb.h"
#include "protocol/CityRecords.pb.h"
#include "services/Feature.h"

namespace KorvGame::Services {

using PB::Proto::SoldierInfo, PB::Table::SoldierPB;

using Troops = std::map<int, int>;  // how many of each kind
using Stacks = google::protobuf::RepeatedPtrField<SoldierInfo>;

const SoldierPB& SoldierRow(int kind);
bool IsTrap(int kind);
int Heads(const Troops& troops);
Troops TroopsOf(const Stacks& stacks);  // of a request: added up by kind. Refuses none at all, and a stack below 1
Stacks StacksOf(const Troops& troops, int state = SoldierInfo::FLAG, int army = 0);

// Where soldiers are. Traps are always free.
struct Post {
  int state;
  int army = 0;
};
inline constexpr Post kFree{SoldierInfo::FLAG}, kWounded{SoldierInfo::HOSPITAL}, kHealing{SoldierInfo::HEAL},
    kHidden{SoldierInfo::PRIVATE};
inline Post Away(int army) {
  return {SoldierInfo::BATTLE, army};
}

Troops SoldiersAt(Player& p, Post post);
void Add(Player& p, const Troops& troops, Post to = kFree);
void Remove(Player& p, const Troops& troops, Post from = kFree);
void Move(Player& p, const Troops& troops, Post from, Post to);
bool HasWounded(Player& p);  // who wait for healing

// ---- battles ----

void Wound(Player& p, const Troops& troops,
           Post from = kFree);  // to the hospital; traps, and who finds no bed, are lost
// They stay with their army until it is home. After a hunt whoever finds no bed then is well again.
void WoundAway(Player& p, int army, const Troops& troops, bool onHunt);
Troops WoundedAway(Player& p, int army);
int WoundedAway(Player& p);          // in all his armies
void ComeHome(Player& p, int army);  // the wounded to the hospital, the others are free again

// A lost defence: the wall loses a tenth, and burns. With its last point the city falls (features/Wall.cpp).
void SetWallOnFire(Player& p);

}  // namespace KorvGame::Services
