// What the player's city costs when it is full: a frame while it moves under the finger, or lies behind a window,
// coming back to it, and memory after many visits.

#include "Playing.h"
#include "camera/GameCameraMgr.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "model/city/CityMgr.h"
#include "state/ServerDataMgr.h"
#include "ui/UIMgr.h"

using namespace KorvGame;
using namespace KorvGame::Bench;

namespace {

// A building on every plot.
void Fill() {
  // Ids count up from 1001, and only for plots that get a building. The first is therefore 1001,
  // whatever plots are passed over before it.
  int id = 1000;
  for (auto& plot : TableDataMgr::GetTable<BuildPositionTable>()->GetAllData()) {
    auto kinds = TableDataMgr::GetTable<BuildTable>()->GetDataByAbout(plot->about());
    // A plot for which the table knows no kind stays empty, and one that the player has built on
    // already keeps its building.
    if (kinds.empty() || ServerDataMgr::Instance()->GetBuildInfo(plot->id())) continue;
    BuildInfo info;
    info.set_id(++id);
    // The running id picks the kind, so neighbouring plots differ: with three kinds, 1001 % 3 = 2
    // takes the third. A kind with id 12 gives the config id 1201.
    info.set_config_id(kinds[id % kinds.size()]->id() * 100 + 1);
    info.set_build_position(plot->id());
    // Every seventh new building is under construction, starting with the first, since 1001 = 7 *
    // 143.
    info.set_build_state(id % 7 ? BuildInfo::NONE_BUILD_STATE : BuildInfo::BUILDING);
    info.set_is_locked(false);
    ServerDataMgr::Instance()->UpdateBuildInfo(info);
    CityMgr::UpdateEntity(&info);
  }
  Go(1);
}

struct City : Playing {
  City() {
    Fill();
    GameCameraMgr::Instance()->MoveCityCamera({1.9f, -1, 0}, 7.5f);
    Go(1);
    FirstPicture();
  }
};

void MovingCity(benchmark::State& state) {
  City city;
  city.StopWaitingForServers();
  float way = 0;
  MeasureFrames(state, [&] {
    // The camera's x swings between 0.9 and 2.9. At 0.05 a frame, 300 frames make a little over
    // two full swings.
    GameCameraMgr::Instance()->MoveCityCamera({1.9f + std::sin(way += 0.05f), -1, 0}, 7.5f);
  });
}
BENCHMARK(MovingCity)->Unit(benchmark::kMillisecond)->Iterations(300);

// Whatever goes on in the city.
void Hidden(benchmark::State& state) {
  City city;
  UIMgr::Instance()->PushUI("Prefabs/UI/Panel/Build/BuildMoreInfo Panel", UIMgr::Layer::UI);
  Go(3);
  // Taken after the three seconds of opening, so the frames that the window itself needed do not
  // count.
  const int64_t before = Engine::Screen::DrawnFrames();
  for (auto _ : state) Go();
  state.counters["frames drawn"] = double(Engine::Screen::DrawnFrames() - before);
}
BENCHMARK(Hidden)->Unit(benchmark::kMicrosecond)->Iterations(600);

void Visits(benchmark::State& state) {
  City city;
  std::vector<double> memory;
  for (auto _ : state) {
    // Only the way back to the city is timed. The heap is read there too, so the readings compare
    // like with like.
    state.PauseTiming();
    GoTo(SceneType::Map);
    state.ResumeTiming();
    GoTo(SceneType::City);
    memory.push_back(HeapMegabytes());
  }
  // Needs two iterations at least, which the fixed ten below provide. The gap to the last reading
  // is what eight more visits have added.
  state.counters["MB after 2"] = memory[1];
  state.counters["MB after all"] = memory.back();
}
BENCHMARK(Visits)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
