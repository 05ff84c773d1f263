#pragma once
// What the frame knows of everything that listed itself in SceneDraw.h.

#include "engine/Composer.h"
#include "engine/SceneDraw.h"
#include "engine/Widget.h"

namespace KorvGame::Engine {

struct SceneDrawable::Kept {
  Geometry geometry;
  Rect area;  // around the geometry
  bool changed = true;
  bool shown = false;
  uint32_t moves = 0;
  size_t place = 0;  // in the list of all
  Ref<Panel> panel;  // things among widgets are drawn with them
};

class ScenePass {
 public:
  static void Refresh();   // notices what moved or changed
  static void DrawAnew();  // letters are drawn for the screen's pixels

  struct Shot {
    View view;
    Color background;
    Composer composer;
    bool changed = true;  // since it was composed
  };
  // What the cameras see; of a scene that is hidden only what they draw on textures. False when nothing is new.
  static bool Compose(bool hidden);
  static const std::vector<Shot>& Shots();  // one a camera, in drawing order

  // The drawable's part of a panel.
  static void AddTo(Composer& composer, SceneDrawable& drawable, const View& view, float alpha);
  static Panel* PanelOf(const SceneDrawable& drawable) { return drawable.kept_->panel.Get(); }

 private:
  static void Update(SceneDrawable& drawable);
  static void Compose(Shot& shot, const SceneCamera& camera);
};

}  // namespace KorvGame::Engine
