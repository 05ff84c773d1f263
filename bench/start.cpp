// From the confirmed login to the city. The loading bar takes one frame a table: "ratio" is how many times as many frames
// the whole way needs, "filled" how much of them the work fills. Then what memory the game holds while the player just
// looks at his city, and the opening of the window with the most nodes.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <fstream>

#include "app/Game.h"
#include "config/TableDataMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Template.h"
#include "scenes/LoadingMgr.h"
#include "scenes/SceneMgr.h"
#include "services/LocalServices.h"
#include "ui/UIMgr.h"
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

double Megabytes() {
  malloc_trim(0);
  long pages = 0;
  std::ifstream("/proc/self/statm") >> pages >> pages;
  return double(pages) * 4096 / 1e6;
}

struct Play {
  Play() {
    Engine::Log::Echo(false);
    App::Get().Open({.headless = true, .manualClock = true});
    Settings::Use("develop");
    Settings::Set("GameLogin", "Token");
    Settings::Set("UseLog", "no");
    bare = Megabytes();
    game.emplace();
    while (SceneMgr::Instance()->CurrSceneType() != SceneType::City) App::Get().Advance(1 / 60.);
    FramesToTheCity();
  }
  ~Play() {
    game.reset();
    App::Get().Close();
  }
  std::optional<Game> game;
  double bare;
};

void AtRest(benchmark::State& state) {
  Play play;
  App::Get().Advance(5);
  for (auto _ : state) App::Get().Advance(1 / 60.);
  state.counters["MB"] = Megabytes();
  state.counters["MB before"] = play.bare;  // the application without the game
}
BENCHMARK(AtRest)->Unit(benchmark::kMicrosecond);

void LoginToCity(benchmark::State& state) {
  Play play;
  int frames = 0;
  for (auto _ : state) {
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
    frames += FramesToTheCity();
  }
  using benchmark::Counter;
  state.counters["frames"] = Counter(frames, Counter::kAvgIterations);
  state.counters["ratio"] = Counter(frames / double(TableDataMgr::Instance()->All().size()), Counter::kAvgIterations);
  state.counters["filled"] = Counter(frames / 60., Counter::kIsRate | Counter::kInvert);  // work per second of frames
}
BENCHMARK(LoginToCity)->Unit(benchmark::kMillisecond);

int Nodes(const SceneObject* object) {
  int count = 1;
  for (const SceneObject* child : object->Children()) count += Nodes(child);
  return count;
}

void DensestWindow(benchmark::State& state) {
  Play play;
  std::string densest;
  int most = 0;
  for (const std::string& path : Template::All()) {
    const SceneObject* asset = path.starts_with("UI/Panel/") ? Template::Load(path) : nullptr;
    if (!asset || !asset->Get<UIBase>() || Nodes(asset) <= most) continue;
    most = Nodes(asset);
    densest = "Prefabs/" + path;
  }
  for (auto _ : state) {
    UIBase* window = UIMgr::Instance()->PushUI(densest, UIMgr::Layer::UI);
    App::Get().Frame();
    state.PauseTiming();
    UIMgr::Instance()->PopUI(window, UIMgr::Layer::UI);
    App::Get().Advance(0.1);
    state.ResumeTiming();
  }
  state.SetLabel(densest + ", " + std::to_string(most) + " nodes");
}
BENCHMARK(DensestWindow)->Unit(benchmark::kMicrosecond);

}  // namespace
