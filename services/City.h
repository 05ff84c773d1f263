#pragma once
// A player's city, which most features have something to do with.

#include <map>
#include <set>
#include <vector>

#include "config/BuildType.h"
#include "config/records/CityRecords.pb.h"
#include "protocol/CityRecords.pb.h"
#include "services/Feature.h"
#include "services/Work.h"

namespace KorvGame::Services {

using PB::Proto::BuildInfo, PB::Table::BuildLvPB, PB::Table::BuildPB;

constexpr int kCastlePlot = 101;

struct City {
  City();  // as a new player finds it

  int castleId = 0;  // on the map; services/Kingdom.h keeps these three
  int x = 0, y = 0;
  std::map<int, BuildInfo> buildings;  // by their place in the city
  std::vector<PB::Proto::SoldierInfo> soldiers;
  std::set<int> land;        // that he has cleared, by group
  std::map<int, int> staff;  // who worked in a building before it was raised, and will again
  bool hasGift = false;      // the city-building gift: a small castle's city is built quicker, and for less

  BuildInfo* Find(int id);
  BuildInfo* Find(BuildType kind);  // the first of them
  // Refuses the request when there is no such building.
  BuildInfo& Building(int id);
  BuildInfo& At(int place);
  int Level(BuildType kind) const;  // of the best one; 0 without any
  int Put(BuildInfo building);      // gives it a number
  int lastId = 0;
};

// ---- what the tables say of a building as it stands ----
const BuildLvPB& LevelOf(const BuildInfo& building);
const BuildLvPB& NextOf(const BuildInfo& building);  // refuses the request when there is none
const BuildPB& KindOf(const BuildInfo& building);
bool Is(const BuildInfo& building, BuildType kind);
std::map<int, int> AttributesOf(const BuildInfo& building);  // with its workers, boosts and glory

// To be called whenever a building has changed, or something that fields and workers depend on: the player hears of
// that building, of all fields that give more or less by it, of his workers and his attributes.
void Changed(Player& p, const BuildInfo* building = nullptr);
inline Hook<Player&, const BuildInfo&> OnBuildingChanged;
void Tell(Player& p, const BuildInfo& building);  // of that building alone

// What takes its time there ends as much sooner, or later, as they make of it (features/Field.cpp).
void SetWorkers(Player& p, BuildInfo& building, int workers);

// ---- fields and gold mines (features/Field.cpp) ----
bool IsField(const BuildInfo& building);
int SpeedAttribute(const BuildInfo& field);
// Sets what it gives by now; what it holds stays. True when it gives more or less than before.
bool Refresh(Player& p, BuildInfo& field);
// What it holds goes to the treasury, which is what it returns.
int Harvest(Player& p, BuildInfo& field);
std::map<int, int64_t> Unharvested(Player& p);  // in all his fields, by item

}  // namespace KorvGame::Services
