// From the confirmed login to the city. The loading bar takes one frame a table: "ratio" is how many times as many
// frames the whole way needs, "filled" how much of them the work fills. Then what memory the game holds while the
// player just looks at his city, and a minute after he has pressed every button; and the opening of the window with the
// most nodes.

#include <sstream>

#include "Playing.h"
#include "app/Commands.h"
#include "app/Driver.h"
#include "config/TableDataMgr.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "scenes/LoadingMgr.h"
#include "ui/UIMgr.h"

using namespace KorvGame;
using namespace KorvGame::Bench;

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

void AtRest(benchmark::State& state) {
  const Playing playing;
  App::Get().Advance(5);
  for (auto _ : state) App::Get().Advance(1 / 60.);
  FirstPicture();  // its memory counts
  state.counters["MB"] = ResidentMegabytes();
}
BENCHMARK(AtRest)->Unit(benchmark::kMicrosecond);

void AfterButtons(benchmark::State& state) {
  const Playing playing(/*signIn=*/false);
  std::ostringstream answers;
  Driver driver(answers);
  for (const std::string& line : CommandsOf(SCRIPTS "/buttons.txt"))
    if (!line.starts_with("shot") && !driver.Obey(line)) state.SkipWithError(line.c_str());
  FirstPicture();
  for (auto _ : state) App::Get().Advance(75);
  FirstPicture();
  state.counters["MB"] = ResidentMegabytes();
}
BENCHMARK(AfterButtons)->Unit(benchmark::kMillisecond)->Iterations(1);

void LoginToCity(benchmark::State& state) {
  const Playing playing;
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

void DensestWindow(benchmark::State& state) {
  const Playing playing;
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
