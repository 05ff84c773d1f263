/*
 * Keeps a player's buildings by their place and works out what they give him. Each building holds
 * the id of its level's row, from which its kind, its next level and its attributes are looked up.
 * After a change, Changed brings workers and fields into line with the population limit, and only
 * then tells the player and the listeners; the feature at the end adds the buildings to his
 * attributes and answers for tasks.
 */
#include "services/City.h"

#include "config/AttrID.h"
#include "protocol/City.pb.h"
#include "services/Lord.h"
#include "services/Rules.h"
#include "services/Task.h"

namespace KorvGame::Services {

using namespace PB::Table;

namespace {
constexpr int kPlotsForMany[] = {2, 3};  // kinds of plots
}

// The buildings that nobody builds stand from the start, each on the plot of its kind; gold mines on all of theirs.
City::City() {
  for (auto& kind : Table<BuildData>().buildpb()) {
    if (!kind.isfixed()) continue;
    for (auto& plot : Table<BuildPositionData>().buildpositionpb()) {
      if (plot.about() != kind.about()) continue;
      BuildInfo building;
      // The row of the first level: kind 12 begins as 1201.
      building.set_config_id(100 * kind.id() + 1);
      building.set_build_position(plot.id());
      building.set_is_locked(kind.initbuildunlock() > 0);
      Put(std::move(building));
      if (std::ranges::find(kPlotsForMany, kind.about()) == std::end(kPlotsForMany)) break;
    }
  }
}

BuildInfo* City::Find(int id) {
  for (auto& [place, building] : buildings)
    if (building.id() == id) return &building;
  return nullptr;
}

BuildInfo* City::Find(BuildType kind) {
  for (auto& [place, building] : buildings)
    if (Is(building, kind)) return &building;
  return nullptr;
}

BuildInfo& City::Building(int id) {
  if (BuildInfo* building = Find(id)) return *building;
  throw Refused{kGone};
}

BuildInfo& City::At(int place) {
  if (auto found = buildings.find(place); found != buildings.end()) return found->second;
  throw Refused{kGone};
}

int City::Level(BuildType kind) const {
  int best = 0;
  for (auto& [place, building] : buildings)
    if (Is(building, kind)) best = std::max(best, LevelOf(building).lv());
  return best;
}

// Numbers start at 1 and are not used twice. Whatever stood at that place is replaced.
int City::Put(BuildInfo building) {
  building.set_id(++lastId);
  buildings[building.build_position()] = std::move(building);
  return lastId;
}

const BuildLvPB& LevelOf(const BuildInfo& building) {
  return RowOf(Table<BuildLvData>().buildlvpb(), building.config_id());
}
const BuildPB& KindOf(const BuildInfo& building) {
  return RowOf(Table<BuildData>().buildpb(), LevelOf(building).buildtype());
}
const BuildLvPB& NextOf(const BuildInfo& building) {
  return RowOf(Table<BuildLvData>().buildlvpb(), LevelOf(building).nextid());
}
bool Is(const BuildInfo& building, BuildType kind) {
  return LevelOf(building).buildtype() == int(kind);
}

// What the building itself carries replaces the table's value, while glory is added to the result
// and so has to come last: 100 in the table, 120 of its own and 10 by glory make 130.
std::map<int, int> AttributesOf(const BuildInfo& building) {
  Attributes sum;
  Add(sum, LevelOf(building).addattribute());
  for (auto& now : building.attrs()) sum[now.id()] = now.value();
  if (building.glory_id()) Add(sum, RowOf(Table<BuildGloryData>().buildglorypb(), building.glory_id()).addattribute());
  return sum;
}

void Tell(Player& p, const BuildInfo& building) {
  PB::Proto::UpdateBuildPush push;
  *push.mutable_buildinfo() = building;
  p.Push(push);
}

void Changed(Player& p, const BuildInfo* changed) {
  auto& buildings = p.Of<City>().buildings;
  const int all = Attribute(p, AttrID::PopulationLimit);
  int idle = all;
  for (auto& [place, building] : buildings) idle -= building.worker_num();
  std::vector<const BuildInfo*> news;
  for (auto& [place, building] : buildings) {
    // Those who were hired for a while leave, but not a building that they have begun.
    const bool isSite = building.build_state() == BuildInfo::BUILDING;
    // Below zero, idle is the number of workers too many; they leave in the order of the places.
    // With a limit of 10, 8 on a site and 5 elsewhere, idle is -3: the site keeps its 8, the other
    // building keeps 2.
    const int leaving = isSite ? 0 : std::clamp(-idle, 0, building.worker_num());
    if (leaving) SetWorkers(p, building, building.worker_num() - leaving);
    idle += leaving;
    // Refresh stands first so that it runs even when workers have left, and after SetWorkers so
    // that it sees the new staff. The building that was passed in is told below in any case, so it
    // is left out here.
    if ((Refresh(p, building) || leaving) && &building != changed) news.push_back(&building);
  }
  if (changed) news.push_back(changed);
  // Sites can hold more than the limit, and idle then stays negative: with 12 on sites and a limit
  // of 10, 12 are busy and 0 idle.
  p.Set(kBusyWorkers, all - idle);
  p.Set(kIdleWorkers, std::max(idle, 0));
  p.TellItems();  // a window that waits for the building shows what is left for its next level
  for (const BuildInfo* building : news) Tell(p, *building);
  TellAttributes(p);
  TellTask(p);
  if (changed) OnBuildingChanged.Tell(p, *changed);
}

static const Feature city([] {
  OnTask("build", [](Player& p, const std::vector<int>& kindAndLevel) {
    return p.Of<City>().Level(BuildType(kindAndLevel.at(0)));
  });
  OnTask("land", [](Player& p, const std::vector<int>&) { return int(p.Of<City>().land.size()); });
  OnAttributes([](Player& p, Attributes& sum) {
    for (auto& [place, building] : p.Of<City>().buildings) {
      // A locked building stands in the city but gives nothing yet.
      if (building.is_locked()) continue;
      Attributes its = AttributesOf(building);
      if (IsField(building) && building.attrs().empty()) its.erase(SpeedAttribute(building));  // it rests
      for (auto [id, value] : its) sum[id] += value;
    }
  });
});

}  // namespace KorvGame::Services
