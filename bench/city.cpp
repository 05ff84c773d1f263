// What the player's city costs when it is full: a frame while it moves under the finger, coming back to it, and memory
// after many visits. "Painted" draws the same frame with SDL alone, so MovingCity / Painted is what the game adds.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include "app/Game.h"
#include "camera/GameCameraMgr.h"
#include "model/city/CityMgr.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "scenes/SceneMgr.h"
#include "services/LocalServices.h"
#include "state/ServerDataMgr.h"
#include "util/Settings.h"

using namespace KorvGame;
using Engine::Screen;

namespace {

void Go(double seconds) {
  for (int frames = int(seconds * 60); frames > 0; --frames) App::Get().Advance(1 / 60.);
}
void GoTo(const NoticeName& scene, SceneType type) {
  AppFacade::Instance()->SendNotification(scene);
  while (SceneMgr::Instance()->CurrSceneType() != type || SceneMgr::Instance()->IsChanging()) Go(0.1);
  Go(1);
}

// A building on every plot.
void Fill() {
  int id = 1000;
  for (auto& plot : TableDataMgr::GetTable<BuildPositionTable>()->GetAllData()) {
    auto kinds = TableDataMgr::GetTable<BuildTable>()->GetDataByAbout(plot->about());
    if (kinds.empty() || ServerDataMgr::Instance()->GetBuildInfo(plot->id())) continue;
    BuildInfo info;
    info.set_id(++id);
    info.set_config_id(kinds[id % kinds.size()]->id() * 100 + 1);
    info.set_build_position(plot->id());
    info.set_build_state(id % 7 ? BuildInfo::NONE_BUILD_STATE : BuildInfo::BUILDING);
    info.set_is_locked(false);
    ServerDataMgr::Instance()->UpdateBuildInfo(info);
    CityMgr::UpdateEntity(&info);
  }
  Go(1);
}

struct City {
  City() {
    App::Get().Open({.headless = true, .manualClock = true});
    Settings::Use("develop");
    Settings::Set("LocalServices", "yes");
    Settings::Set("GameLogin", "Token");
    Settings::Set("UseLog", "no");
    game.emplace();
    while (SceneMgr::Instance()->CurrSceneType() != SceneType::City) Go(0.1);
    Go(1);
    Fill();
    GameCameraMgr::Instance()->MoveCityCamera({1.9f, -1, 0}, 7.5f);
    Go(1);
    Screen::Paint();
  }
  ~City() {
    game.reset();
    App::Get().Close();
  }
  std::optional<Game> game;
};

void MovingCity(benchmark::State& state) {
  City city;
  App::Get().onInput.Remove({&*city.game, &Game::Settle});  // the frame is the game's alone; no request is under way
  float way = 0;
  for (auto _ : state) {
    GameCameraMgr::Instance()->MoveCityCamera({1.9f + std::sin(way += 0.05f), -1, 0}, 7.5f);
    App::Get().Advance(1 / 60.);
    Screen::Paint();
  }
}
BENCHMARK(MovingCity)->Unit(benchmark::kMillisecond)->MinTime(2);

void Painted(benchmark::State& state) {
  City city;
  for (auto _ : state) Screen::Paint();
}
BENCHMARK(Painted)->Unit(benchmark::kMillisecond)->MinTime(2);

void Visits(benchmark::State& state) {
  City city;
  std::vector<double> memory;
  for (auto _ : state) {
    state.PauseTiming();
    GoTo(NotifyPublic::GoToMap, SceneType::Map);
    state.ResumeTiming();
    GoTo(NotifyPublic::GoToCity, SceneType::City);
    memory.push_back(double(mallinfo2().uordblks) / 1e6);
  }
  state.counters["MB after 2"] = memory[1];
  state.counters["MB after all"] = memory.back();
}
BENCHMARK(Visits)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
