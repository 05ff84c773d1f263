// Buildings, from the first stone to the last one.

#include <cmath>

#include "config/AttrID.h"
#include "config/records/ItemRecords.pb.h"
#include "protocol/City.pb.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Rules.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;

// Puts up, raises, cancels and pulls down buildings, and opens locked ones or gives them glory.
// Build and Upgrade check their conditions, then StartBuilding takes the price and either finishes
// at once or leaves the site to the shared work timer, which comes back through kBuildingWork.
// Finish moves the building to its next level, and Rest then clears the progress and brings the
// workers back. Between start and end, the city's staff map remembers how many workers the
// building had before.
constexpr int kVein = 24 * 3600;  // how long a gold mine stays open for one core

// ---- the end of a work ----

// As it is when nobody builds on it.
void Rest(Player& p, BuildInfo& building) {
  building.clear_building_progress();
  // Extracting also drops the record, so the old staff comes back once. With 10 before, 4 builders
  // now and 3 idle, 7 return; without a record the number stays as it is.
  if (auto staff = p.Of<City>().staff.extract(building.id()))  // those who haven't found other work since
    building.set_worker_num(std::min(staff.mapped(), building.worker_num() + int(p.Count(kIdleWorkers))));
  building.set_build_state(IsField(building) && !building.is_locked() ? BuildInfo::PRODUCING
                                                                      : BuildInfo::NONE_BUILD_STATE);
  Refresh(p, building);
}

// The level changes first, so that Rest refreshes the building as it now is and the deed carries
// the new level's id.
void Finish(Player& p, BuildInfo& building) {
  building.set_config_id(LevelOf(building).nextid());
  Rest(p, building);
  Did(p, Deed::Built, 1, building.config_id());
}

// Building, as running work.
const WorkRules kBuildingWork = {
    .progress = [](Player& p, int id) -> Progress* {
      BuildInfo* site = p.Of<City>().Find(id);
      // Null tells the work rules that nothing is being built here, be the building gone or merely
      // at rest.
      return site && site->build_state() == BuildInfo::BUILDING ? site->mutable_building_progress() : nullptr;
    },
    .moved = [](Player& p, int id) { Changed(p, &p.Of<City>().Building(id)); },
    .finish =
        [](Player& p, int id) {
          BuildInfo& site = p.Of<City>().Building(id);
          Finish(p, site);
          Changed(p, &site);
        },
};

void Remove(Player& p, BuildInfo& building) {
  // The erase destroys the building that the reference leads to, so a copy carries the last state
  // to Changed.
  BuildInfo gone = building;
  gone.set_build_state(BuildInfo::DISMANTLING);
  Begin(gone.mutable_building_progress(), p.Now(), 0);
  p.Of<City>().buildings.erase(gone.build_position());
  Changed(p, &gone);
}

// ---- its beginning ----

// What the city-building gift leaves of a time or a price: a part that a constant names.
float Share(Player& p, const BuildLvPB& level, const char* constant) {
  const auto& city = p.Of<City>();
  // The gift helps while the castle is no higher than the level in the constant, and never for a
  // gold mine. A share of 1 means nothing is taken off.
  const bool isHelped = city.hasGift && BuildType(level.buildtype()) != BuildType::GoldMine &&
                        city.Level(BuildType::Castle) <= std::atoi(Constant("buid_reduce_lv_condition").c_str());
  return isHelped ? std::strtof(Constant(constant).c_str(), nullptr) : 1;
}

int Seconds(Player& p, const BuildLvPB& level, int workers) {
  const int speed = workers * Attribute(p, AttrID::BuildSpeed);
  // A value of 600 with speed 20 and an assist of 2 makes 60 seconds, and a share of 0.5 leaves
  // 30. A speed of 0 gives 0 instead of a division by zero.
  const float whole = speed ? float(level.buildvalue()) / float(speed) * float(level.buildvalueassist()) : 0;
  return int(std::ceil(whole * Share(p, level, "build_time_reduce")));
}

Cost PriceOf(Player& p, const BuildLvPB& level) {
  Cost price = level.conitem().items();
  const float share = Share(p, level, "build_res_reduce");
  // Each item is rounded up by itself: 101 at a share of 0.5 costs 51.
  if (share != 1)
    for (auto& item : price) item.set_count(int(std::ceil(float(item.count()) * share)));  // as the client reckons
  return price;
}

void StartBuilding(Player& p, BuildInfo& building, int workers, bool isAtOnce) {
  const BuildLvPB& next = NextOf(building);
  // Those who already work in the building count as available, next to the idle ones.
  Require(workers >= next.workder() && workers <= p.Count(kIdleWorkers) + building.worker_num(), kNoWorkers);
  const int seconds = Seconds(p, next, workers);
  // Paying at once is reckoned on the time beyond the free seconds, since the player could finish
  // those for nothing.
  if (isAtOnce)
    PayAtOnce(p, PriceOf(p, next), seconds - Attribute(p, AttrID::BuildFreeTime));
  else
    Pay(p, PriceOf(p, next));
  // The harvest is taken while the field still has its old level, state and workers.
  if (IsField(building)) Harvest(p, building);
  // This must come before the worker number is overwritten below, or Rest could not bring the old
  // staff back. When it is done at once, the number hasn't changed and Rest restores the same one.
  p.Of<City>().staff[building.id()] = building.worker_num();
  if (isAtOnce) return Finish(p, building);
  building.set_build_state(BuildInfo::BUILDING);
  building.set_worker_num(workers);
  Begin(building.mutable_building_progress(), p.Now(), seconds);
  Await(p, Work::Building, building.id());
}

BuildInfo& Site(Player& p, int id) {
  BuildInfo& building = p.Of<City>().Building(id);
  Require(building.build_state() == BuildInfo::BUILDING, kGone);
  return building;
}

void Build(Player& p, const BuildHouseReq& ask, BuildHouseResp& answer) {
  auto& city = p.Of<City>();
  const BuildPB& kind = RowOf(Table<BuildData>().buildpb(), ask.build_type());
  const BuildPositionPB& plot = RowOf(Table<BuildPositionData>().buildpositionpb(), ask.build_pos());
  const int castle = city.Level(BuildType::Castle);
  // The plot has to suit the kind, and a plot that belongs to a group needs that piece of land in
  // the city first.
  Require(!kind.isfixed() && plot.about() == kind.about() && (!plot.group() || city.land.contains(plot.group())));
  Require(!city.buildings.contains(plot.id()), kPlotTaken);
  const auto others =
      std::ranges::count_if(city.buildings, [&](auto& entry) { return Is(entry.second, BuildType(kind.id())); });
  // Level rows are numbered 100 times the kind plus the level, so kind 12 under a castle of level
  // 5 reads row 1205 for how many may stand.
  Require(castle >= kind.opnlv() &&
              others < RowOf(Table<BuildLvData>().buildlvpb(), 100 * kind.id() + castle).canbuildnum(),
          kCastleTooSmall);

  BuildInfo building;
  // This is the row of level 0, a site on which nothing has been finished; Cancel knows it by that
  // level.
  building.set_config_id(100 * kind.id());
  building.set_build_position(plot.id());
  city.Put(building);
  // From here on the work is done on the building that the city holds, not on the local one.
  BuildInfo& site = city.At(plot.id());
  // The site has to stand in the city before the work on it can start, so a refusal takes it out
  // again and the plot is free for another try.
  try {
    StartBuilding(p, site, ask.people_num(), ask.isatonce());
  } catch (const Refused&) {
    city.buildings.erase(plot.id());
    throw;
  }
  *answer.mutable_info() = site;
  p.After(0, [place = plot.id()](Player& p) {  // the client knows it only from the answer
    auto& buildings = p.Of<City>().buildings;
    // It is looked up again by its plot, as the building may be gone by the time this runs.
    const auto found = buildings.find(place);
    const bool isReady = found != buildings.end() && found->second.build_state() != BuildInfo::BUILDING;
    Changed(p, isReady ? &found->second : nullptr);  // a finished one is announced, as if it had taken its time
  });
}

void Upgrade(Player& p, const UpgradeHouseReq& ask, UpgradeHouseResp& answer) {
  auto& city = p.Of<City>();
  BuildInfo& building = city.Building(ask.id());
  Require(building.build_state() == BuildInfo::NONE_BUILD_STATE ||
              (building.build_state() == BuildInfo::PRODUCING && IsField(building)),
          kPlotTaken);
  // The ids are rows of levels, each naming a kind and the level that the city must have reached
  // in it.
  for (int id : NextOf(building).needbuild()) {
    const BuildLvPB& need = RowOf(Table<BuildLvData>().buildlvpb(), id);
    Require(city.Level(BuildType(need.buildtype())) >= need.lv());
  }
  StartBuilding(p, building, ask.people_num(), ask.isatonce());
  Changed(p, &building);  // before the answer: workers walk to a building that is under way
  *answer.mutable_buildinfo() = building;
}

void Cancel(Player& p, const CancelBuildingReq& ask, CancelBuildingResp&) {
  BuildInfo& building = Site(p, ask.id());
  GiveHalf(p, NextOf(building).conitem().items());
  // At level 0 there is no earlier building to go back to, so the site goes altogether.
  if (!LevelOf(building).lv()) return Remove(p, building);
  Rest(p, building);
  Changed(p, &building);
}

BuildInfo Dismantle(Player& p, int id) {
  BuildInfo& building = p.Of<City>().Building(id);
  Require(KindOf(building).dismantle() && building.build_state() != BuildInfo::BUILDING);
  // Copied before the harvest and the removal, so that the answer shows the building as it stood;
  // the reference is dead after Remove.
  const BuildInfo before = building;
  GiveHalf(p, LevelOf(building).conitem().items());
  if (IsField(building)) Harvest(p, building);
  Remove(p, building);
  return before;
}

// ---- other work ----

void Hasten(Player& p, const UseItemofSpeedUpBuildingHouseReq& ask, UseItemofSpeedUpBuildingHouseResp& answer) {
  HurryWithItems(p, Work::Building, ask.id(), ask.iteminfo().item_id(), ask.iteminfo().count());
  *answer.mutable_buildinfo() = p.Of<City>().Building(ask.id());
}

// Some open with the castle; a gold mine does for some time, as often as the player has a core for it.
void Unlock(Player& p, const UnlockBuildingReq& ask, UnlockBuildingResp& answer) {
  auto& city = p.Of<City>();
  BuildInfo& building = city.Building(ask.id());
  const BuildPB& kind = KindOf(building);
  answer.set_id(building.id());
  if (!Is(building, BuildType::GoldMine)) {
    Require(city.Level(BuildType::Castle) >= kind.initbuildunlock(), kCastleTooSmall);
    building.set_is_locked(false);
    Changed(p, &building);
    UnlockBuildingPush push;
    push.set_id(building.id());
    return p.Push(push);
  }
  const Cost& price = kind.unlockitems().items();
  // The client names the first item of the price and its count, and both must agree with the table
  // before the whole price is paid.
  Require(price[0].itemid() == ask.item_id() && price[0].count() == ask.num());
  Pay(p, price);
  Progress& open = *building.mutable_working_progress();
  // A locked mine starts afresh from now, while an open one keeps its beginning and only grows
  // longer: a second core makes 86400 seconds into 172800.
  if (building.is_locked()) Begin(&open, p.Now(), 0);
  open.set_total_time(open.total_time() + kVein);
  building.set_is_locked(false);
  // Rest would clear the progress of a running upgrade, so a mine under construction is left
  // alone. It has to follow the unlocking, as the resting state depends on the lock.
  if (building.build_state() != BuildInfo::BUILDING) Rest(p, building);
  Changed(p, &building);
}

void Glorify(Player& p, const UpgradeGloryReq& ask, UpgradeGloryResp&) {
  BuildInfo& building = p.Of<City>().Building(ask.build_id());
  const auto& rows = Table<BuildGloryData>().buildglorypb();
  const BuildGloryPB& next = RowOf(rows, ask.honour_id());
  // Without glory the level counts as 0, so the first step must be level 1, and no step can be
  // skipped.
  const int level = building.glory_id() ? RowOf(rows, building.glory_id()).lv() : 0;
  Require(Is(building, BuildType(next.type())) && next.lv() == level + 1 &&
          LevelOf(building).lv() >= RowOf(Table<BuildLvData>().buildlvpb(), next.needbuild()).lv());
  Pay(p, next.conitem().items());
  building.set_glory_id(next.id());
  Changed(p, &building);
}

// What it gives now, with all that helps there.
void TellWhatItGives(Player& p, const BuildAttributeReq& ask, BuildAttributeResp& answer) {
  const BuildInfo& building = p.Of<City>().Building(ask.id());
  answer.set_id(building.id());
  for (auto [id, value] : AttributesOf(building)) {
    auto& pair = *answer.add_attributes();
    pair.set_id(id);
    pair.set_value(value);
  }
}

const Feature building([] {
  On([](Player& p, const AllBuildReq&, AllBuildResp& answer) {
    for (auto& [place, building] : p.Of<City>().buildings) *answer.add_build_list() = building;
  });
  OnWork(Work::Building, kBuildingWork);
  OnOrder("level", [](Player& p, const std::vector<int>& plotAndLevel) {
    BuildInfo& building = p.Of<City>().At(plotAndLevel.at(0));
    building.set_config_id(
        RowOf(Table<BuildLvData>().buildlvpb(), 100 * KindOf(building).id() + plotAndLevel.at(1)).id());
    // This also drops an upgrade that was under way, and its workers go back.
    Rest(p, building);
    Changed(p, &building);
  });
  On(Build);
  On(Upgrade);
  On(Cancel);
  On([](Player& p, const DismantleBuildingReq& ask, DismantleBuildingResp& answer) {
    *answer.mutable_buildinfo() = Dismantle(p, ask.id());
  });
  On([](Player& p, const UnDispatchedAndDismantleReq& ask, UnDispatchedAndDismantleResp&) { Dismantle(p, ask.id()); });
  On([](Player& p, const BuildAtOnceReq& ask, BuildAtOnceResp& answer) {
    FinishForGold(p, Work::Building, ask.id());
    *answer.mutable_buildinfo() = p.Of<City>().Building(ask.id());
  });
  On([](Player& p, const FreeCompleteBuildingReq& ask, FreeCompleteBuildingResp&) {
    const Progress& works = Site(p, ask.id()).building_progress();
    // A work begun at 1000 that takes 600 seconds, with 200 of them free, can be finished from
    // 1400 on.
    Require(p.IsDue(works.begin_time() + works.total_time() - int(Attribute(p, AttrID::BuildFreeTime))));
    Hurry(p, Work::Building, ask.id(), INT32_MAX);
  });
  On(Hasten);
  On(Unlock);
  On(Glorify);
  On(TellWhatItGives);
});

}  // namespace

}  // namespace KorvGame::Services
