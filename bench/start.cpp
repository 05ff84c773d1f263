// From the confirmed login to the city. The loading bar takes one frame a table; what else the way needs, and how much
// of its frames the work fills, is told here.

#include <benchmark/benchmark.h>

#include "app/Game.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "scenes/LoadingMgr.h"
#include "scenes/SceneMgr.h"
#include "services/LocalServices.h"
#include "util/Settings.h"

using namespace KorvGame;

namespace {

int FramesToTheCity() {
  int frames = 0;
  const auto isThere = [] {
    return SceneMgr::Instance()->CurrSceneType() == SceneType::City &&
           !LoadingMgr::Instance()->View()->Object()->ActiveSelf();
  };
  for (; !isThere(); ++frames) App::Get().Advance(1 / 60.);
  return frames;
}

void LoginToCity(benchmark::State& state) {
  Engine::Log::Echo(false);
  App::Get().Open({.headless = true, .manualClock = true});
  Settings::Use("develop");
  Settings::Set("GameLogin", "Token");
  Settings::Set("UseLog", "no");
  Game game;
  while (SceneMgr::Instance()->CurrSceneType() != SceneType::City) App::Get().Advance(1 / 60.);
  FramesToTheCity();

  int frames = 0;
  for (auto _ : state) {
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
    frames += FramesToTheCity();
  }
  using benchmark::Counter;
  state.counters["frames"] = Counter(frames, Counter::kAvgIterations);
  state.counters["filled"] = Counter(frames / 60., Counter::kIsRate | Counter::kInvert);  // work per second of frames
  App::Get().Close();
}
BENCHMARK(LoginToCity)->Unit(benchmark::kMillisecond);

}  // namespace
