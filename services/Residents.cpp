/*
 * Builds cities ready grown for the lords whom the server plays and for the veteran, and keeps the
 * former supplied. MakeResidents gets each player from its callback, grows his city with GrowCity
 * and notes in Means what he then owns. Recover, run on a resident's turn, sets him back to that
 * note. MakeVeteran uses the same GrowCity and adds items and gold, but notes no Means.
 */
#include "services/Residents.h"

#include "config/records/ItemRecords.pb.h"
#include "services/City.h"
#include "services/Faults.h"
#include "services/Rules.h"
#include "services/Soldiers.h"

namespace KorvGame::Services {

using namespace PB::Table;

namespace {

// Row id - 1 belongs to the resident of that id. With fewer rows than kResidents the rest would
// still compile, as null names with castle 0.
constexpr std::pair<const char*, int> kResidentLords[kResidents] = {
    {"Aldric", 18}, {"Brenna", 16}, {"Cedric", 15}, {"Dagny", 14}, {"Edmund", 12},  {"Freya", 11},
    {"Gareth", 10}, {"Hilda", 9},   {"Ivo", 8},     {"Jorunn", 7}, {"Kendrick", 5}, {"Liv", 3}};
constexpr int kPortraits = 6;

// The highest level of that kind up to the castle's.
int LevelRow(int kind, int castle) {
  while (castle > 1 && !FindRow(Table<BuildLvData>().buildlvpb(), 100 * kind + castle)) --castle;
  return 100 * kind + castle;
}

// One building of each kind that such a castle allows, and the land that it may clear.
void GrowCity(Player& p, int castle) {
  auto& city = p.Of<City>();
  // Land goes first, since a plot with a group is taken below only when city.land has that group.
  for (auto& group : Table<BuildPositionGroupData>().buildpositiongrouppb())
    if (group.openlv() <= castle && !group.areaid()) city.land.insert(group.id());
  for (auto& kind : Table<BuildData>().buildpb()) {
    if (kind.isfixed() || kind.opnlv() > castle) continue;
    for (auto& plot : Table<BuildPositionData>().buildpositionpb()) {
      if (plot.about() != kind.about() || city.buildings.contains(plot.id())) continue;
      if (plot.group() && !city.land.contains(plot.group())) continue;
      BuildInfo building;
      building.set_config_id(100 * kind.id() + 1);
      building.set_build_position(plot.id());
      city.Put(std::move(building));
      break;
    }
  }
  // The new buildings went in at level 1; here they rise together with those that stood before.
  // With castle 15 and rows only up to level 10, kind 12 gets 1210.
  for (auto& [place, building] : city.buildings) {
    if (Is(building, BuildType::GoldMine)) continue;
    building.set_is_locked(KindOf(building).initbuildunlock() > castle);
    building.set_config_id(LevelRow(KindOf(building).id(), castle));
    if (IsField(building)) building.set_build_state(BuildInfo::PRODUCING);
  }
  for (int resource = kFood; resource <= kSilver; ++resource) p.Set(resource, 4000 * castle * castle);
  Changed(p, &city.At(kCastlePlot));
  OnGrown.Tell(p);
}

// What a resident lives on. Nobody simulates his days.
struct Means {
  Troops army;
  std::map<int, int64_t> stores;
};

void Recover(Player& p) {
  const Means& means = p.Of<Means>();
  for (auto [item, count] : means.stores) p.Set(item, count);
  Remove(p, SoldiersAt(p, kWounded), kWounded);
  Troops missing = means.army;  // but for those who are out
  for (const SoldierInfo& stack : p.Of<City>().soldiers) missing[stack.cfg_id()] -= stack.num();
  // A kind of which he has more than was noted comes out negative and is left alone. Of 500 noted,
  // with 250 free and 200 away, 50 are added.
  std::erase_if(missing, [](auto& kind) { return kind.second < 1; });
  Add(p, missing);
}

const Feature residents([] { OnResidentsTurn(Recover, Turn::First); });

}  // namespace

Player& Resident(Realm& realm, int id) {
  return realm.Get(id);
}

void Act(Player& resident, double seconds, std::function<void(Player&)> act) {
  if (resident.isResident && resident.realm.Switches().residents) resident.After(seconds, std::move(act));
}

void MakeResidents(Realm& realm, const std::function<Player&(int id, const char* name)>& make) {
  for (int id = 1; id <= kResidents; ++id) {
    const auto [name, castle] = kResidentLords[id - 1];
    Player& p = make(id, name);
    p.icon = 1 + (id - 1) % kPortraits;
    p.Set(kGold, 5000);
    GrowCity(p, castle);
    // Noted after GrowCity, so that what the OnGrown handlers gave him belongs to it.
    auto& means = p.Of<Means>();
    means.army = SoldiersAt(p, kFree);
    for (int item : {kFood, kWood, kIron, kSilver, kGold, kStamina}) means.stores[item] = p.Count(item);
  }
  OnResidentsMade.Tell(realm);
}

void MakeVeteran(Player& p) {
  constexpr int kBag = 1, kMaterials = 3;  // where items are kept
  if (std::exchange(p.isVeteran, true)) return;
  GrowCity(p, kVeteranCastle);
  for (auto& item : Table<ItemData>().itempb())
    if (item.postype() == kBag || item.postype() == kMaterials) p.Set(item.id(), 20);
  // After the loop, which would set gold to 20 if its row were in one of those bags.
  p.Set(kGold, 50'000);
  OnVeteran.Tell(p);
}

}  // namespace KorvGame::Services
