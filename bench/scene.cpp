// What the scene layer costs for each 1,000 objects: making, copying, switching, updating, moving and destroying them,
// and lining them up in a grid, a table or by their anchors.

#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Routine.h"
#include "engine/Scroll.h"
#include "engine/Tween.h"
#include "engine/World.h"

using namespace KorvGame;

namespace {

constexpr int kObjects = 1000;

struct Quiet : Component {  // has none of the hooks of every frame
  int value = 0;
  std::string text;
  // The hooks do next to nothing, so what is measured is the cost of reaching them.
  void Created() override { ++value; }
  void Enabled() override { ++value; }
  void Disabled() override { --value; }
  void Settings(Fields& fields) override { fields("value", value)("text", text); }
};
// Differs from Quiet by this one hook, so the gap between the two Frame benchmarks is the price of
// 1,000 calls of it.
struct Busy : Quiet {
  void Updated() override { benchmark::DoNotOptimize(++value); }
};

// Closes first, because the benchmarks here leave their app open for the next one to clear away.
void Open() {
  App::Get().Close();
  App::Get().Open({.headless = true, .manualClock = true});
}

// Ten rows of a hundred, as windows are built: a root, rows, and what stands in them.
template <class T>
SceneObject* Tree() {
  // The root carries no component. Each row has one of its own and 99 items below it, since i
  // starts at 1: 10 * 100 = 1,000 components on 1,001 objects.
  SceneObject* root = SceneObject::New("root");
  for (int row = 0; row < 10; ++row) {
    SceneObject* parent = SceneObject::New("row", root);
    parent->Add<T>();
    for (int i = 1; i < kObjects / 10; ++i) SceneObject::New("item", parent)->Add<T>();
  }
  return root;
}

void MakeAndDestroy(benchmark::State& state) {
  Open();
  for (auto _ : state) {
    // Destroy leaves the removal to RunDestruction. No frame runs here to call it, and without it
    // the trees would pile up from pass to pass.
    Tree<Quiet>()->Destroy();
    World::RunDestruction();
  }
}
void CopyAndDestroy(benchmark::State& state) {
  Open();
  // The tree is made once as a template, outside the timed loop. Each pass destroys only its copy,
  // so the original lasts for all of them.
  World::BeginTemplate();
  SceneObject* made = Tree<Quiet>();
  World::EndTemplate();
  for (auto _ : state) {
    made->Copy()->Destroy();
    World::RunDestruction();
  }
}
void SwitchOffAndOn(benchmark::State& state) {
  Open();
  SceneObject* root = Tree<Quiet>();
  // One pass is both switches and ends with the tree active, as the next one needs it.
  for (auto _ : state) root->SetActive(false), root->SetActive(true);
}
template <class T>
void Frame(benchmark::State& state) {
  Open();
  Tree<T>();
  // The objects have started before the loop, so RunStarted finds nothing new in it.
  App::Get().Advance(0.1);
  for (auto _ : state) {
    // The stages of the scene layer are called directly and in turn, which leaves input and
    // drawing out of the figure.
    World::RunStarted();
    World::RunUpdates();
    World::RunAnimated();
    World::RunLate();
    World::RunDestruction();
  }
}
void MoveAndRead(benchmark::State& state) {  // a list that scrolls
  Open();
  SceneObject* root = Tree<Quiet>();
  float x = 0;
  for (auto _ : state) {
    // Only the root moves, and by a new amount each time. The positions read below depend on it
    // through two levels, for 990 items.
    root->SetLocalPosition({++x, 0});
    for (SceneObject* row : root->Children())
      for (SceneObject* item : row->Children()) benchmark::DoNotOptimize(item->Position());
  }
}
void Tweens(benchmark::State& state) {
  Open();
  SceneObject* root = Tree<Quiet>();
  // Back and forth without end, so all 990 tweens are still at work in the last pass.
  for (SceneObject* row : root->Children())
    for (SceneObject* item : row->Children()) PositionTween::Begin(item, {1, 1}, 1)->repeat = Repeat::PingPong;
  App::Get().Advance(0.1);
  for (auto _ : state) {
    // The clock is manual: time has to be moved on by hand and a frame begun before the tweens can
    // take a step.
    Engine::Clock::Advance(1 / 60.);
    Engine::Clock::BeginFrame();
    World::RunAnimated();
  }
}
// A thousand widgets below one layout, in ten columns.
SceneObject* Cells() {
  Open();
  SceneObject* root = SceneObject::New("root");
  root->Add<Panel>();
  root->Add<Widget>()->SetSize(720, 1280);
  // Widths run from 40 to 59. In ten columns each column mixes two of them, the first 40 and 50,
  // so a table has to find the wider one.
  for (int i = 0; i < kObjects; ++i) SceneObject::New("cell", root)->Add<Widget>()->SetSize(40 + i % 20, 30);
  return root;
}
void LayOutGrid(benchmark::State& state) {
  auto* grid = Cells()->Add<Grid>();
  grid->perLine = 10;
  for (auto _ : state) {
    // A new width each time, so that no pass finds the cells already in their places.
    grid->cellWidth += 1;
    grid->Reposition();
  }
}
void LayOutTable(benchmark::State& state) {
  auto* table = Cells()->Add<Table>();
  table->columns = 10;
  for (auto _ : state) {
    table->padding.x += 1;
    table->Reposition();
  }
}
void LayOutAnchors(benchmark::State& state) {
  SceneObject* root = Cells();
  // All cells hang on the root, so each new width of it below, 721 in the first pass, gives every
  // one of them something to work out.
  for (SceneObject* cell : root->Children()) cell->Get<Widget>()->SetAnchors(root, 10, 10, -10, -10);
  int width = 720;
  for (auto _ : state) {
    root->Get<Widget>()->SetWidth(++width);
    for (SceneObject* cell : root->Children()) cell->Get<Widget>()->UpdateAnchors();
  }
}
// Never finishes, so each pass has the full thousand to resume.
Routine Ticks() {
  for (;;) co_await NextFrame();
}
void Routines(benchmark::State& state) {
  Open();
  for (int i = 0; i < kObjects; ++i) StartRoutine(Ticks());
  for (auto _ : state) {
    // The routines wait for the next frame, so one has to begin before they are run.
    Engine::Clock::BeginFrame();
    Engine::RunRoutines();
  }
}

BENCHMARK(MakeAndDestroy)->Unit(benchmark::kMicrosecond);
BENCHMARK(CopyAndDestroy)->Unit(benchmark::kMicrosecond);
BENCHMARK(SwitchOffAndOn)->Unit(benchmark::kMicrosecond);
// Two instances of one template, told apart in the results by these names.
BENCHMARK(Frame<Quiet>)->Name("FrameWithoutHooks")->Unit(benchmark::kMicrosecond);
BENCHMARK(Frame<Busy>)->Name("FrameWithUpdates")->Unit(benchmark::kMicrosecond);
BENCHMARK(MoveAndRead)->Unit(benchmark::kMicrosecond);
BENCHMARK(LayOutGrid)->Unit(benchmark::kMicrosecond);
BENCHMARK(LayOutTable)->Unit(benchmark::kMicrosecond);
BENCHMARK(LayOutAnchors)->Unit(benchmark::kMicrosecond);
BENCHMARK(Tweens)->Unit(benchmark::kMicrosecond);
BENCHMARK(Routines)->Unit(benchmark::kMicrosecond);

}  // namespace
