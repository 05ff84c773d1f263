// What a frame of a dense window costs: 400 widgets, 60 of them labels. "Bare" draws the same quads with SDL alone, so
// Moving / Bare is what the engine adds. A still window must cost next to nothing: players' batteries pay for it.

#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/Image.h"
#include "engine/SceneParts.h"
#include "engine/Text.h"
#include "engine/Widget.h"

using namespace KorvGame;
using namespace KorvGame::Engine;

namespace {

// Twenty rows: a ground, an icon in its frame, buttons, stars, and three texts each.
SceneObject* OpenWindow() {
  // The benchmarks here end without closing the app, so each new window first clears away what the
  // one before left open.
  App::Get().Close();
  App::Get().Open({.headless = true, .manualClock = true});
  SceneObject* root = SceneObject::New("UI Root");
  root->Add<ScreenFit>();
  SceneObject* window = SceneObject::New("Dense", root);
  window->Add<Panel>();
  auto place = [](SceneObject* parent, const char* name, Vec2 at, int width, int height, int depth) {
    SceneObject* object = SceneObject::New(name, parent);
    object->SetLocalPosition(at);
    auto* sprite = object->Add<Sprite>();
    sprite->SetSpriteName(name);
    sprite->SetSize(width, height);
    sprite->SetDepth(depth);
  };
  // Each row has 4 single sprites, 13 stars and 3 labels, 20 widgets in all, which makes the 400
  // of the whole window.
  for (int i = 0; i < 20; ++i) {
    SceneObject* row = SceneObject::New("Row", window);
    // Rows lie 64 units apart around the middle: the first at 608, the last at 608 - 64 * 19 =
    // -608, which fills the height of 1280.
    row->SetLocalPosition({0, 608 - 64.f * i});
    place(row, "RowBg", {}, 700, 60, 0);
    place(row, "Quality3", {-310, 0}, 56, 56, 1);
    place(row, "item_wood", {-310, 0}, 48, 48, 2);
    place(row, "TY_GreenButton1", {280, 0}, 120, 48, 1);
    for (int star = 0; star < 13; ++star) place(row, "TY_PveStar03", {-250.f + 20 * star, -18}, 18, 18, 1);
    for (int text = 0; text < 3; ++text) {
      SceneObject* object = SceneObject::New("Text", row);
      object->SetLocalPosition({-180.f + 160 * text, 12});
      auto* label = object->Add<Label>();
      label->SetSize(150, 28);
      label->SetFontSize(22);
      label->SetDepth(3);
      // The numbers run from 0 to 59, so no two labels share a text.
      label->SetText("Row " + std::to_string(i * 3 + text));
    }
  }
  // The new objects start up here, ahead of the timed loops.
  App::Get().Advance(0.1);
  return window;
}

void Still(benchmark::State& state) {
  OpenWindow();
  for (auto _ : state) App::Get().Frame();
}
BENCHMARK(Still)->Unit(benchmark::kMicrosecond);

void Moving(benchmark::State& state) {
  SceneObject* window = OpenWindow();
  // The first painting happens outside the loop, so that its one-time work is not measured.
  Screen::Paint();
  int turn = 0;
  for (auto _ : state) {
    // Goes 1, 0, 1, 0: each frame finds the window in a new place, yet it never drifts away,
    // however many iterations run.
    window->SetLocalPosition({float(++turn % 2), 0});
    App::Get().Frame();
    Screen::Paint();
  }
}
BENCHMARK(Moving)->Unit(benchmark::kMicrosecond);

// The engine's part of Moving alone.
void MovingUnpainted(benchmark::State& state) {
  SceneObject* window = OpenWindow();
  int turn = 0;
  for (auto _ : state) {
    // The same step as in Moving, so that the two differ by the painting alone.
    window->SetLocalPosition({float(++turn % 2), 0});
    App::Get().Frame();
  }
}
BENCHMARK(MovingUnpainted)->Unit(benchmark::kMicrosecond);

// A camera over 2,000 pictures of the scene, a few of them in sight: standing still, and in motion.
void Scene(benchmark::State& state) {
  App::Get().Close();
  App::Get().Open({.headless = true, .manualClock = true});
  SceneObject* camera = SceneObject::New("Camera");
  // The class is looked up by its name and the result dereferenced at once, so a class must be
  // registered as "Camera".
  camera->Add(*FindClass("Camera"));
  SceneObject* map = SceneObject::New("Map");
  for (int i = 0; i < 2000; ++i) {
    SceneObject* tree = SceneObject::New("Tree", map);
    // Fifty columns and forty rows, one unit apart: x runs from -25 to 24 and y from -20 to 19.
    // The division i / 50 is meant to drop its remainder.
    tree->SetLocalPosition({float(i % 50 - 25), float(i / 50 - 20)});
    tree->Add<ScenePicture>()->SetSpriteName("Tree");
  }
  App::Get().Advance(0.1);
  float way = 0;
  for (auto _ : state) {
    // With the argument 1 the camera creeps on in one direction, a whole unit in 1,000 frames;
    // with 0 it is left alone.
    if (state.range(0)) camera->SetLocalPosition({way += 0.001f, 0});
    App::Get().Frame();
  }
}
BENCHMARK(Scene)->ArgName("moving")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// The widgets are asked for their quads once, before the loop. These are moved to screen
// coordinates and joined into batches, so that the loop holds nothing but SDL calls.
void Bare(benchmark::State& state) {
  SceneObject* window = OpenWindow();
  // One empty batch to begin with, so that all.back() is valid for the first widget. It has no
  // texture, and the drawing loop skips it.
  std::vector<Geometry::Batch> all(1);
  for (Widget* widget : window->Get<Panel>()->Widgets()) {
    Geometry own;
    widget->Draw(own);
    // The window's origin is the middle of the screen; adding half of 720 by 1280 counts from the
    // lower left corner instead.
    const Vec2 at = Vec2(window->ToLocal(widget->Object()->Position())) + Vec2{360, 640};
    for (auto& batch : own.Batches()) {
      // Joins only with the batch just before. Joining with an earlier one of the same texture
      // would change what is painted over what.
      if (all.back().texture != batch.texture) all.push_back({batch.texture, {}, {}});
      const int first = int(all.back().vertices.size());
      // Indices count from the start of their own batch and must be shifted by the vertices
      // already there: after 8 vertices, index 2 becomes 10. Hence first is read before this
      // batch's vertices are added.
      for (int index : batch.indices) all.back().indices.push_back(first + index);
      for (Vertex v : batch.vertices) {
        // SDL's y runs downwards, so it is turned over and rounded to whole pixels: v.y = 30 in a
        // widget at 1248 gives 1280 - 30 - 1248 = 2.
        v.x = std::round(v.x + at.x), v.y = std::round(1280 - v.y - at.y);
        all.back().vertices.push_back(v);
      }
    }
  }
  SDL_Surface* memory = SDL_CreateRGBSurfaceWithFormat(0, 720, 1280, 32, SDL_PIXELFORMAT_ARGB8888);
  SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(memory);
  // SDL textures belong to the renderer that made them, hence this call when the renderer changes,
  // and again before it is destroyed.
  Image::ForgetRenderer();
  size_t quads = 0;
  for (auto _ : state) {
    quads = 0;
    SDL_RenderClear(renderer);
    for (auto& batch : all) {
      if (!batch.texture) continue;
      // Two triangles, so six indices, make a quad. The sum starts at zero in each pass, and the
      // counter shows one frame's quads.
      quads += batch.indices.size() / 6;
      // The cast holds only while Vertex has the same size and layout as SDL_Vertex.
      SDL_RenderGeometry(renderer, static_cast<Image&>(*batch.texture).OnScreen(renderer),
                         reinterpret_cast<const SDL_Vertex*>(batch.vertices.data()), int(batch.vertices.size()),
                         batch.indices.data(), int(batch.indices.size()));
    }
    SDL_RenderPresent(renderer);
  }
  state.counters["quads"] = double(quads);
  Image::ForgetRenderer();
  // The renderer draws into the surface, so it has to go first.
  SDL_DestroyRenderer(renderer);
  SDL_FreeSurface(memory);
}
BENCHMARK(Bare)->Unit(benchmark::kMicrosecond);

}  // namespace
