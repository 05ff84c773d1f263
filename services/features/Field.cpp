// Fields, mines and those who work in them. A field's amount is never counted: it follows from when it began, and
// begins elsewhere as soon as it gives more or less, just as the client has it.

#include <cmath>

#include "config/AttrID.h"
#include "config/records/SoldierRecords.pb.h"
#include "protocol/City.pb.h"
#include "protocol/ResField.pb.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// kind is the building type the entry is keyed by, and item is what the building gives. speed and
// volume are attribute ids to look up, not amounts.
struct Yield {
  int kind, item, speed, volume;  // the last two are attributes
};

// Returns null for a building that gives nothing, which is the test IsField rests on. The constant
// is parsed once, at the first call, and the pointer leads into that static map, so it stays
// valid.
const Yield* YieldOf(const BuildInfo& building) {
  static const auto yields = [] {
    std::map<int, Yield> yields;
    for (auto& entry : Entries(Constant("resbuild_produce_items")))
      yields[entry.at(0)] = {entry[0], entry.at(1), entry.at(2), entry.at(3)};
    return yields;
  }();
  const auto found = yields.find(LevelOf(building).buildtype());
  return found == yields.end() ? nullptr : &found->second;
}

bool IsMine(const BuildInfo& building) {
  return Is(building, BuildType::GoldMine);
}

// Gold mines only.
struct Mines {
  std::set<int> stewards;  // mines that are emptied when they are full
  std::map<int, int> yielded;
};

// An attribute that is not there reads as 0. So a field whose attributes were cleared has no speed
// and no volume, and Held finds nothing in it.
int Now(const BuildInfo& field, int attribute) {
  for (auto& pair : field.attrs())
    if (pair.id() == attribute) return pair.value();
  return 0;
}

double Held(Player& p, const BuildInfo& field) {
  const Yield* yield = YieldOf(field);
  if (!yield || !field.has_working_progress()) return 0;
  // The speed is per hour: at 1200, a field that began 1800 seconds ago has grown 600. The sum is
  // done in doubles to keep the fraction, which Harvest leaves in the field.
  const double grown = double(p.Now() - field.working_progress().begin_time()) * Now(field, yield->speed) / 3600;
  // A begin that lies ahead gives 0 rather than less, and growth stops at the volume however long
  // nobody comes.
  return std::clamp(grown, 0., double(Now(field, yield->volume)));
}

// From now on it holds that much. A mine closes when it would have; a field is done when it is full.
void Hold(Player& p, BuildInfo& field, double amount) {
  // Not checked for null, so the caller must pass a building that YieldOf knows. Its new
  // attributes must already be set, for speed and volume are read from them.
  const Yield& yield = *YieldOf(field);
  const int speed = Now(field, yield.speed), volume = Now(field, yield.volume);
  Progress& progress = *field.mutable_working_progress();
  // The begin is moved back by the time the amount would have taken: 600 at a speed of 1200 is
  // 1800 seconds ago. The closing time has to be read first, since Begin overwrites the progress
  // it comes from.
  const int closes = progress.begin_time() + progress.total_time(), begin = p.Now() - int(amount * 3600 / speed);
  Begin(&progress, begin, IsMine(field) ? closes - begin : int(std::ceil(volume * 3600. / speed)));
}

// A mine that has been open long enough closes; one with a steward is emptied when it is full.
void Watch(Player& p, const BuildInfo& mine) {
  const Progress& open = mine.working_progress();
  const Yield& yield = *YieldOf(mine);
  // The look runs later, so it keeps the id and finds the mine again instead of holding a
  // reference. Looks asked for earlier are not called off here; each judges the mine as it is when
  // its time comes, and does nothing if the mine is gone, locked, or neither over nor full with a
  // steward.
  const auto look = [id = mine.id()](Player& p) {
    auto& city = p.Of<City>();
    const auto found = std::ranges::find(city.buildings, id, [](auto& entry) { return entry.second.id(); });
    if (found == city.buildings.end() || found->second.is_locked()) return;
    BuildInfo& mine = found->second;
    const Progress& open = mine.working_progress();
    const bool isOver = open.begin_time() + open.total_time() <= p.Now();
    // Without attributes both the amount and the volume are 0, and 0 >= 0 would pass for full.
    const bool isFull = Held(p, mine) >= Now(mine, YieldOf(mine)->volume) && !mine.attrs().empty();
    if (!isOver && !(isFull && p.Of<Mines>().stewards.contains(id))) return;
    // This comes before the clearing below, because Held needs both the progress and the
    // attributes. Harvest calls Watch again when it has taken something, which sets the next looks
    // for a mine that stays open.
    Harvest(p, mine);
    if (isOver) {
      mine.set_is_locked(true);
      mine.clear_working_progress();
      mine.clear_attrs();
      // Only the producing state is taken back; a mine in another state, such as one being built
      // on, keeps it.
      if (mine.build_state() == BuildInfo::PRODUCING) mine.set_build_state(BuildInfo::NONE_BUILD_STATE);
    }
    Changed(p, &mine);
  };
  p.After(open.begin_time() + open.total_time() - p.Now(), look);
  // One look is set for the closing and another for the moment it is full: a volume of 6000 at
  // 1200 an hour takes 18000 seconds. At speed 0 it does not fill, and there is nothing to divide
  // by.
  if (const int speed = Now(mine, yield.speed))
    p.After(open.begin_time() + std::ceil(Now(mine, yield.volume) * 3600. / speed) - p.Now(), look);
}

// What each mine has given since it was first opened.
void TellYields(Player& p) {
  GoldResBuildTotalOutputPush push;
  for (auto [id, total] : p.Of<Mines>().yielded) {
    auto& output = *push.add_outputs();
    output.set_id(id);
    output.set_total_num(total);
  }
  // The push holds the totals of every mine that has yielded, not just the latest one. A player
  // with none gets no push.
  if (push.outputs_size()) p.Push(push);
}

// ---- requests ----

void Collect(Player& p, const CollectResourceReq& ask, CollectResourceResp& answer) {
  auto& city = p.Of<City>();
  for (int id : ask.ids()) {
    BuildInfo& field = city.Building(id);
    // An id that is no field, or one not producing now, is passed over without failing the rest of
    // the request.
    if (!IsField(field) || field.build_state() != BuildInfo::PRODUCING) continue;
    answer.add_ids(id);
    // A field with less than one whole unit is still named among the ids but adds no reward and
    // counts as no deed.
    if (int amount = Harvest(p, field)) {
      auto& item = *answer.add_reward()->add_items();
      item.set_item_id(YieldOf(field)->item);
      item.set_count(amount);
      Did(p, Deed::Harvested, amount, item.item_id());
    }
  }
  // The ids are copied into the closure, as the answer need not live until it runs.
  p.After(0, [ids = answer.ids()](Player& p) {
    for (int id : ids) Tell(p, p.Of<City>().Building(id));
  });
}

void AddPeople(const BuildInfo& building, PeopleNumResp& answer) {
  auto& people = *answer.add_people_infos();
  people.set_id(building.id());
  people.set_value(building.worker_num());
}

void Send(Player& p, const DispatchedPeopleReq& ask, DispatchedPeopleResp& answer) {
  BuildInfo& building = p.Of<City>().Building(ask.build_id());
  // This is the number that shall work there afterwards, not how many to add.
  const int now = ask.people();
  // Only the increase has to be idle: going from 10 to 25 needs 15. Going down makes the
  // difference negative, so it asks for nobody.
  Require(now >= 0 && now - building.worker_num() <= p.Count(kIdleWorkers), kNoWorkers);
  // A site must keep at least one worker, because SetWorkers divides by their number there. A
  // finished building has an upper limit instead.
  if (building.build_state() == BuildInfo::BUILDING)
    Require(now >= std::max(NextOf(building).workder(), 1), kNoWorkers);
  else
    Require(now <= LevelOf(building).produceworkervol());
  SetWorkers(p, building, now);
  answer.set_build_id(building.id());
  answer.set_cur_people(now);
  // Counted at the old speed, since Refresh brings in the new number of workers only in the step
  // below.
  answer.set_cur_resource_num(int(Held(p, building)));
  Begin(answer.mutable_next_active_time(), p.Now(), 0);
  p.After(0, [id = building.id()](Player& p) {
    BuildInfo& building = p.Of<City>().Building(id);
    Refresh(p, building);
    Changed(p, &building);
  });
}

// All who are idle go to the fields: to each in turn, or to the first ones until those are full.
void SendAll(Player& p, const DispatchedAllPeopleReq& ask, PeopleNumResp& answer) {
  // The most that one field may get in one pass. With AVERAGE everyone goes singly; otherwise a
  // field takes all it has room for before the next is looked at.
  const int64_t most = ask.dispatch_type() == DispatchedAllPeopleReq::AVERAGE ? 1 : INT32_MAX;
  auto& buildings = p.Of<City>().buildings;
  int64_t idle = p.Count(kIdleWorkers);
  // Each pass clears the flag and must send somebody to earn another. With 5 idle and room for 1,
  // 10 and 10, AVERAGE sends 1, 1, 1, then 0, 1, 1, and the third pass sends nobody and ends it.
  for (bool isGoingOn = true; std::exchange(isGoingOn, false);) {
    for (auto& [place, field] : buildings) {
      if (!IsField(field) || field.build_state() != BuildInfo::PRODUCING) continue;
      const int64_t room = LevelOf(field).produceworkervol() - field.worker_num();
      const int64_t sent = std::min({idle, room, most});
      if (sent <= 0) continue;
      field.set_worker_num(int(field.worker_num() + sent));
      idle -= sent;
      isGoingOn = true;
    }
  }
  for (auto& [place, field] : buildings)
    if (IsField(field)) AddPeople(field, answer);
  p.After(0, [](Player& p) { Changed(p); });
}

void CallBack(Player& p, const ClearPeopleReq& ask, ClearPeopleResp& answer) {
  answer.set_category(ask.category());
  for (auto& [place, building] : p.Of<City>().buildings) {
    // Sites keep their workers: their pace is the number of workers, and with none SetWorkers
    // would divide by zero.
    if (!building.worker_num() || building.build_state() == BuildInfo::BUILDING ||
        KindOf(building).managetype() != ask.category())
      continue;
    SetWorkers(p, building, 0);
    // Must follow SetWorkers, as the speed is worked out from the number of workers now there.
    Refresh(p, building);
    p.After(0, [place](Player& p) { Tell(p, p.Of<City>().At(place)); });
  }
  p.After(0, [](Player& p) { Changed(p); });
}

void Sum(Player& p, const CityTotalInfoReq&, CityTotalInfoResp& answer) {
  const Attributes lord = AttributesOf(p);
  for (int id : {AttrID::FoodSpeed, AttrID::WoodSpeed, AttrID::StoneSpeed, AttrID::IronSpeed}) {
    auto& speed = *answer.add_produce_speed();
    speed.set_id(id);
    speed.set_value(lord.at(id));
  }
  int all = 0, free = 0, traps = 0, wounded = 0;
  for (auto& soldiers : p.Of<City>().soldiers) {
    constexpr int kTrap = 5;
    // Traps are kept among the soldiers but counted apart, so they are not in the total. The
    // wounded are in the total as well as in their own count.
    if (RowOf(Table<SoldierData>().soldierpb(), soldiers.cfg_id()).type() == kTrap) {
      traps += soldiers.num();
      continue;
    }
    const int state = soldiers.soldier_state();
    all += soldiers.num();
    if (state == SoldierInfo::FLAG) free += soldiers.num();
    if (state == SoldierInfo::HOSPITAL || state == SoldierInfo::HEAL) wounded += soldiers.num();
  }
  answer.set_soldier_total_num(all);
  answer.set_city_soldier_num(free);
  answer.set_trap_num(traps);
  answer.set_hospital_num(wounded);
}

const Feature field([] {
  OnEnter(TellYields);
  On(Collect);
  On(Send);
  On(SendAll);
  On(CallBack);
  On([](Player& p, const PeopleNumReq& ask, PeopleNumResp& answer) {
    for (int id : ask.build_ids()) AddPeople(p.Of<City>().Building(id), answer);
  });
  On([](Player& p, const WareHouseStoreInfoReq& ask, WareHouseStoreInfoResp& answer) {
    const BuildInfo& store = p.Of<City>().Building(ask.build_id());
    Require(Is(store, BuildType::Depot));
    answer.set_build_id(store.id());
    answer.set_protectstorenum(Attribute(p, AttrID::WarehouseProtectStore));
  });
  On(Sum);
  On([](Player& p, const GoldMineStateReq& ask, GoldMineStateResp& answer) {
    // These two requests name the mine by its place in the city, while the stewards are kept by
    // building id. Hence the lookup with At and then mine.id().
    const BuildInfo& mine = p.Of<City>().At(ask.id());
    answer.set_level(LevelOf(mine).lv());
    answer.set_is_auto_harvest(p.Of<Mines>().stewards.contains(mine.id()));
  });
  On([](Player& p, const GoldHarvestSetReq& ask, GoldHarvestSetResp&) {
    constexpr int kStewardsLevel = 5;
    const BuildInfo& mine = p.Of<City>().At(ask.id());
    Require(IsMine(mine) && LevelOf(mine).lv() >= kStewardsLevel);
    auto& stewards = p.Of<Mines>().stewards;
    ask.is_auto_harvest() ? void(stewards.insert(mine.id())) : void(stewards.erase(mine.id()));
    // The look at the full moment may have passed while there was no steward, and then nothing
    // would empty the mine before it closes. So the looks are set anew.
    if (!mine.is_locked()) Watch(p, mine);
  });
});

}  // namespace

// As the client foretells it.
void SetWorkers(Player& p, BuildInfo& building, int workers) {
  const bool isSite = building.build_state() == BuildInfo::BUILDING, isSchool = Is(building, BuildType::University);
  // Whatever is neither a site nor the university is looked up as training. If no such work is
  // under way, only the number of workers changes.
  const Work work = isSite ? Work::Building : isSchool ? Work::Research : Work::Training;
  const int before = building.worker_num();
  building.set_worker_num(workers);
  Progress* progress = ProgressOf(p, work, building.id());
  if (!progress || workers == before) return;
  // Only the ratio of two paces matters. A site goes as fast as it has workers; elsewhere they add
  // to a base of 10000, so that having none still leaves some pace.
  const auto pace = [&](int count) {
    const int each = Number(isSchool ? "speed_research" : "speed_train");
    return isSite ? double(count) : 10000. + building.build_speed_attr() + each * count;
  };
  // The work left stays the same and its time is stretched or shortened: a site with 600 seconds
  // left that goes from 2 workers to 3 needs 400.
  const double left = SecondsLeft(p, *progress) * pace(before) / pace(workers);
  // The begin stays where it is, so the total is the time already spent plus what is left: 300
  // spent and 400 left make 700.
  progress->set_total_time(p.Now() - progress->begin_time() + int(std::ceil(left)));
  Await(p, work, building.id());
}

bool IsField(const BuildInfo& building) {
  return YieldOf(building);
}

// For fields only: there is no check for null, so ask IsField first.
int SpeedAttribute(const BuildInfo& field) {
  return YieldOf(field)->speed;
}

// Works out speed and volume anew from level, workers, attributes and buff, and returns whether
// either changed. What the field held is carried over to the new speed.
bool Refresh(Player& p, BuildInfo& field) {
  const Yield* yield = YieldOf(field);
  if (!yield) return false;
  if (field.build_state() != BuildInfo::PRODUCING) {
    field.clear_attrs();
    // A mine keeps its progress because that is where its closing time is. Any other field loses
    // it, and with it what was not harvested.
    if (!IsMine(field)) field.clear_working_progress();
    return false;
  }
  static const int worker = std::atoi(Constant("speed_produce").c_str());
  Attributes gives;
  Add(gives, LevelOf(field).addattribute());
  const std::string& name = RowOf(Table<AttributeData>().attributepb(), yield->speed).index();
  // In ten-thousandths. With 50 for each worker, 20 workers and an attribute of 1000 it is 12000,
  // so a base speed of 1000 becomes 1200, or 2400 with the buff. The volume gets none of this.
  const int percent = 10000 + worker * field.worker_num() + Attribute(p, name + "Up");
  const int times = HasBuff(p, kBuilding, field.id()) ? 2 : 1;
  const int speed = int(int64_t(gives[yield->speed]) * percent * times / 10000), volume = gives[yield->volume];
  // Nothing is rewritten when both are the same, which also saves a mine from being watched once
  // more.
  if (speed == Now(field, yield->speed) && volume == Now(field, yield->volume)) return false;

  // Must be taken before the attributes are replaced, as it depends on the old speed and volume.
  // Hold then finds the begin that gives this amount at the new speed: 600 is 1800 seconds at 1200
  // but 900 at 2400.
  const double held = Held(p, field);
  field.clear_attrs();
  for (auto [id, value] : {std::pair(yield->speed, speed), std::pair(yield->volume, volume)}) {
    auto& pair = *field.add_attrs();
    pair.set_id(id);
    pair.set_value(value);
  }
  Hold(p, field, held);
  if (IsMine(field)) Watch(p, field);
  return true;
}

// Sums the whole units by item, rounding each field down by itself as Harvest does. Gold mines are
// left out.
std::map<int, int64_t> Unharvested(Player& p) {
  std::map<int, int64_t> held;
  for (auto& [place, field] : p.Of<City>().buildings)
    if (YieldOf(field) && !IsMine(field)) held[YieldOf(field)->item] += int64_t(Held(p, field));
  return held;
}

// Gives the whole units and leaves the fraction: of 12.7, 12 are given and 0.7 stays. With less
// than one unit nothing is touched and the result is 0.
int Harvest(Player& p, BuildInfo& field) {
  const double held = Held(p, field);
  const int amount = int(held);
  if (!amount) return 0;
  p.Give(YieldOf(field)->item, amount);
  Hold(p, field, held - amount);
  if (!IsMine(field)) return amount;
  // Emptying a mine moves the moment when it is full, so the looks have to be set again.
  Watch(p, field);
  p.Of<Mines>().yielded[field.id()] += amount;
  TellYields(p);
  return amount;
}

}  // namespace KorvGame::Services
