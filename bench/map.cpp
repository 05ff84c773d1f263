// What the kingdom's map costs: a frame while it is dragged through woods full of things, a frame at rest, and what is
// left after a journey. "Painted" draws the frames of the same drag with SDL alone, so Dragged / Painted is what the
// game adds.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include "app/Game.h"
#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "map/MapEntityMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapRoot.h"
#include "scenes/SceneMgr.h"
#include "services/Kingdom.h"
#include "services/LocalServices.h"
#include "state/UserDataMgr.h"
#include "util/Settings.h"

using namespace KorvGame;
using Engine::Screen;
using Services::Kingdom, Services::Tile;

namespace {

void Go(double seconds) {
  for (int frames = int(seconds * 60); frames > 0; --frames) App::Get().Advance(1 / 60.);
}
void JumpTo(Tile tile) {
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate,
                                          std::make_shared<CurrentCoordinateVO>(CurrentCoordinateVO{tile.x, tile.y}));
  Go(2);
}
int CountBelow(const SceneObject* node) {
  int count = 1;
  for (int i = 0; i < node->ChildCount(); ++i) count += CountBelow(node->Child(i));
  return count;
}
// Of this thread alone: the local servers have their own, and a busy machine adds nothing to it.
double Milliseconds() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

Tile ThickestWoods() {
  std::pair<int, Tile> best;
  for (int x = 100; x < 1100; x += 20)
    for (int y = 100; y < 1100; y += 20) {
      int trees = 0;
      for (int i = 0; i < 400; ++i) trees += !Kingdom::IsBare({x - 10 + i % 20, y - 10 + i / 20});
      best = std::max(best, {trees, {x, y}});
    }
  return best.second;
}

struct OpenMap {
  OpenMap() {
    App::Get().Open({.headless = true, .manualClock = true});
    Settings::Use("develop");
    Settings::Set("LocalServices", "yes");
    Settings::Set("GameLogin", "Token");
    Settings::Set("UseLog", "no");
    game.emplace();
    while (SceneMgr::Instance()->CurrSceneType() != SceneType::City) Go(0.1);
    Go(1);
    AppFacade::Instance()->SendNotification(NotifyPublic::GoToMap, CurrentCoordinateVOPtr());
    while (SceneMgr::Instance()->CurrSceneType() != SceneType::Map || SceneMgr::Instance()->IsChanging()) Go(0.1);
    game->services->With(UserDataMgr::Instance()->UserID(), [this](Services::Player& p) {
      Kingdom& world = Services::World(p);
      for (int i = int(world.Near(woods, 18).size()); i < 60; ++i)
        world.Put(10101 + 100 * (i % 4), world.FreeNear(woods + Tile{i * 7 % 24 - 12, i * 11 % 24 - 12}));
    });
    JumpTo(woods);
    Go(2);
    Screen::Paint();
  }
  ~OpenMap() {
    game.reset();
    App::Get().Close();
  }
  const Tile woods = ThickestWoods();
  std::optional<Game> game;
};

// To and fro over several blocks, slowly enough for the map to ask for what comes into view.
void Dragged(benchmark::State& state) {
  OpenMap map;
  const Vec3 middle = GameCamera::SceneCamera->Object()->Position();
  const auto* things = MapEntityMgr::MapEntityRoot();
  state.counters["things"] = things->ChildCount();
  float way = 0;
  double worst = 0, all = 0, painting = 0;
  for (auto _ : state) {
    const double begun = Milliseconds();
    way += 0.006f;
    const Vec3 place = middle + Vec3{12 * std::sin(way), 3 * std::sin(2 * way), 0};
    GameCameraMgr::Instance()->JumpToPosition(place);
    GameCameraMgr::Instance()->OnSlideIngEvent(place);
    App::Get().Advance(1 / 60.);
    Screen::Paint();
    const double drawn = Milliseconds();
    Screen::Paint();  // the same again, with nothing to compose
    painting += Milliseconds() - drawn;
    all += drawn - begun;
    worst = std::max(worst, drawn - begun);
  }
  state.counters["ms a frame"] = all / double(state.iterations());
  state.counters["ms at worst"] = worst;
  state.counters["Dragged/Painted"] = all / painting;
}
BENCHMARK(Dragged)->Unit(benchmark::kMillisecond)->Iterations(1050);

void AtRest(benchmark::State& state) {
  OpenMap map;
  Screen::DrawFrame();
  const int64_t before = Screen::DrawnFrames();
  for (auto _ : state) {
    App::Get().Advance(1 / 60.);
    Screen::DrawFrame();
  }
  state.counters["frames drawn"] = double(Screen::DrawnFrames() - before);
}
BENCHMARK(AtRest)->Unit(benchmark::kMillisecond)->Iterations(600);

// Across the kingdom and back to the woods.
void Journey(benchmark::State& state) {
  OpenMap map;
  const auto note = [&](const std::string& when) {
    state.counters["objects " + when] = CountBelow(MapRoot::Map.Get());
    state.counters["MB " + when] = double(mallinfo2().uordblks) / 1e6;
  };
  // The server shares the process: its land is settled first, so that what grows is the game's.
  map.game->services->With(UserDataMgr::Instance()->UserID(), [](Services::Player& p) {
    for (int step = 20; step < Kingdom::kSide; step += 20)
      Services::World(p).Near({step, Kingdom::kSide - step}, Kingdom::kSight + 4);
  });
  note("before");
  for (auto _ : state) {
    for (int step = 20; step < Kingdom::kSide; step += 20) JumpTo({step, Kingdom::kSide - step});
    JumpTo(map.woods);
  }
  note("after");
}
BENCHMARK(Journey)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
