// What a finger costs: finding what lies under it, and dragging lists. A list of 10,000 rows must drag like one of 100.

#include "engine/Scroll.h"

#include <benchmark/benchmark.h>

#include "engine/App.h"

using namespace KorvGame;

namespace {

struct List {
  ScrollView* view;
  SceneObject* content;

  // Rows 100 high, each with a ground, a button and six pictures.
  explicit List(int rows) {
    App::Get().Close();
    App::Get().Open({.headless = true, .manualClock = true});
    SceneObject* root = SceneObject::New("UI Root");
    root->SetLocalScale(Vec3(1, 1, 1) * (2 / 1280.f));
    SceneObject* node = SceneObject::New("view", root);
    auto* panel = node->Add<Panel>();
    panel->SetClips(true);
    panel->SetClip({}, {700, 1000});
    view = node->Add<ScrollView>();
    content = SceneObject::New("content", node);
    for (int i = 0; i < rows; ++i) {
      SceneObject* row = Part(content, {0, -100.f * i}, 700, 100);
      row->Add<DragRelay>();
      Part(row, {250, 0}, 120, 60)->Add<DragRelay>();
      for (int k = 0; k < 6; ++k) SceneObject::New("icon", row)->Add<Widget>()->SetSize(50, 50);
    }
    App::Get().Advance(0.1);
    view->ResetPosition();
  }
  static SceneObject* Part(SceneObject* parent, Vec3 at, int width, int height) {
    SceneObject* o = SceneObject::New("part", parent);
    o->SetLocalPosition(at);
    o->Add<Widget>()->SetSize(width, height);
    o->Add<BoxArea>()->followsWidget = true;
    return o;
  }
  // A finger up and down the list, a frame for each of its moves.
  void Drag(benchmark::State& state) {
    TouchSystem::Down(0, {360, 640});
    int64_t n = 0;
    for (auto _ : state) {
      TouchSystem::Move(0, {360, 640.f + 300 * std::sin(n++ * 0.1f)});
      App::Get().Advance(1 / 60.);
    }
    TouchSystem::Up(0, {360, 640});
  }
};

void FindTouched(benchmark::State& state) {
  List list(int(state.range(0)));
  int n = 0;
  for (auto _ : state) benchmark::DoNotOptimize(TouchSystem::Hit({float(n % 720), float(n++ % 1280)}));
}

void DragAllRows(benchmark::State& state) {
  List(int(state.range(0))).Drag(state);
}

void DragTenThousandWrapped(benchmark::State& state) {
  List list(12);
  auto* wrap = list.content->Add<WrapContent>();
  wrap->minIndex = -9999;
  list.Drag(state);
}

}  // namespace

BENCHMARK(FindTouched)->Arg(12)->Arg(500)->Unit(benchmark::kMicrosecond);
BENCHMARK(DragAllRows)->Arg(12)->Arg(100)->Arg(500)->Unit(benchmark::kMicrosecond);
BENCHMARK(DragTenThousandWrapped)->Unit(benchmark::kMicrosecond);
