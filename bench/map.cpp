// What the kingdom's map costs: a frame while it is dragged through woods full of things, a frame at rest, and what is
// left after a journey.

#include "Playing.h"
#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "engine/Text.h"
#include "map/MapEntityMgr.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/MapRoot.h"
#include "services/Kingdom.h"
#include "state/UserDataMgr.h"

using namespace KorvGame;
using namespace KorvGame::Bench;
using Engine::Screen;
using Services::Kingdom, Services::Tile;

namespace {

// Answers with the worst frame until all is there, painted.
double JumpTo(Tile tile) {
  double begun = Milliseconds(), worst = 0;
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate,
                                          std::make_shared<CurrentCoordinateVO>(CurrentCoordinateVO{tile.x, tile.y}));
  for (int frame = 0; frame < 120; ++frame, begun = Milliseconds()) {
    const int64_t drawn = Screen::DrawnFrames();
    Go();
    if (Screen::DrawnFrames() > drawn) Screen::Paint();
    worst = std::max(worst, Milliseconds() - begun);
  }
  return worst;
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

struct OpenMap : Playing {
  OpenMap() {
    GoTo(SceneType::Map);
    game->services->With(UserDataMgr::Instance()->UserID(), [this](Services::Player& p) {
      Kingdom& world = Services::World(p);
      for (int i = int(world.Near(woods, 18).size()); i < 72; ++i)
        world.Put(10101 + 100 * (i % 4), world.FreeNear(woods + Tile{i * 7 % 24 - 12, i * 11 % 24 - 12}));
    });
    JumpTo(woods);
    Go(2);
    FirstPicture();
  }
  const Tile woods = ThickestWoods();
};

// To and fro over several blocks, slowly enough for the map to ask for what comes into view.
void Dragged(benchmark::State& state) {
  OpenMap map;
  const Vec3 middle = GameCamera::SceneCamera->Object()->Position();
  const auto* things = MapEntityMgr::MapEntityRoot();
  state.counters["things"] = things->ChildCount();
  float way = 0;
  MeasureFrames(state, [&] {
    way += 0.006f;
    const Vec3 place = middle + Vec3{12 * std::sin(way), 3 * std::sin(2 * way), 0};
    GameCameraMgr::Instance()->JumpToPosition(place);
    GameCameraMgr::Instance()->OnSlideIngEvent(place);
  });
}
BENCHMARK(Dragged)->Unit(benchmark::kMillisecond)->Iterations(1050);

std::string TextsInView() {
  std::string texts;
  for (const Panel* panel : Panel::All())
    for (const Widget* widget : panel->Widgets())
      if (const auto* label = dynamic_cast<const Label*>(widget);
          label && label->IsVisible() && label->FinalAlpha() > 0)
        texts += label->Text();
  return texts;
}

// The main screen's clock shows another second now and then; nothing else may ask for a frame.
void AtRest(benchmark::State& state) {
  OpenMap map;
  World::Find("UI Root")->Find("MainUI Panel")->SetActive(state.range(0));
  Go();
  const int64_t before = Screen::DrawnFrames();
  int needless = 0;
  for (auto _ : state) {
    const auto texts = TextsInView();
    const int64_t drawn = Screen::DrawnFrames();
    Go();
    needless += Screen::DrawnFrames() > drawn && TextsInView() == texts;
  }
  state.counters["without new text"] = needless;
  state.counters["frames drawn"] = double(Screen::DrawnFrames() - before);
}
BENCHMARK(AtRest)->ArgName("main screen")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(600);

// Across the kingdom and back to the woods.
void Journey(benchmark::State& state) {
  OpenMap map;
  const auto note = [&](const std::string& when) {
    state.counters["objects " + when] = Nodes(MapRoot::Map.Get());
    state.counters["MB " + when] = HeapMegabytes();
  };
  // The server shares the process: its land is settled first, so that what grows is the game's.
  map.game->services->With(UserDataMgr::Instance()->UserID(), [](Services::Player& p) {
    for (int step = 20; step < Kingdom::kSide; step += 20)
      Services::World(p).Near({step, Kingdom::kSide - step}, Kingdom::kSight + 4);
  });
  note("before");
  double worst = 0;
  for (auto _ : state) {
    for (int step = 20; step < Kingdom::kSide; step += 20)
      worst = std::max(worst, JumpTo({step, Kingdom::kSide - step}));
    JumpTo(map.woods);
  }
  note("after");
  state.counters["ms at worst"] = worst;
}
BENCHMARK(Journey)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
