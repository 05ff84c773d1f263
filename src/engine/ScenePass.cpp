/*
 * Keeps lists of drawables and cameras, which enter themselves when constructed, and turns them
 * into one shot for each camera that looks, redoing only what changed. Refresh compares every
 * drawable with what it last noted and marks its panel or the shared lists as changed; Compose
 * then rebuilds the marked shots through AddTo, which repaints outdated geometry. Compose needs a
 * Refresh before it, with no drawable destroyed in between, since only Refresh closes the gaps
 * that destruction leaves.
 */
#include "engine/ScenePass.h"

namespace KorvGame::Engine {
namespace {

// In the order they were made; gaps are closed on refreshing.
struct Lists {
  std::vector<SceneDrawable*> drawables;
  std::vector<SceneCamera*> cameras;
  std::vector<ScenePass::Shot> shots;
  bool changed = true;
};
Lists& All() {
  static auto& lists = *new Lists;
  return lists;
}

}  // namespace

int SortingLayerIndex(std::string_view name) {
  // The result is the place in this list less one, so that Default is 0: Background gives -1,
  // WorldMap 1, Top 4. An unknown name counts as Default.
  constexpr std::string_view kLayers[] = {"Background", "Default", "WorldMap", "City", "Effect", "Top"};
  const auto* found = std::find(std::begin(kLayers), std::end(kLayers), name);
  return found == std::end(kLayers) ? 0 : int(found - kLayers) - 1;
}

SceneDrawable::SceneDrawable() : kept_(std::make_unique<Kept>()) {
  kept_->place = All().drawables.size();
  All().drawables.push_back(this);
}

SceneDrawable::~SceneDrawable() {
  // The slot is emptied, not erased: later drawables find their own slots by the kept place, which
  // would be wrong until the next Refresh.
  All().drawables[kept_->place] = nullptr;
  if (kept_->panel) kept_->panel->Rebuild();
  All().changed |= kept_->shown;
}

void SceneDrawable::Redraw() {
  kept_->changed = true;
}

SceneCamera::SceneCamera() {
  All().cameras.push_back(this);
}

SceneCamera::~SceneCamera() {
  std::erase(All().cameras, this);
}

const std::vector<ScenePass::Shot>& ScenePass::Shots() {
  return All().shots;
}

void ScenePass::Update(SceneDrawable& drawable) {
  auto& kept = *drawable.kept_;
  const SceneObject* object = drawable.DrawnObject();
  const bool shown = object && object->ActiveInHierarchy();
  // While hidden the old count stays, so movement goes unnoticed until the thing is shown again;
  // the difference in shown then lets it through.
  const uint32_t moves = shown ? object->MoveCount() : kept.moves;
  if (shown == kept.shown && moves == kept.moves && !(kept.changed && shown)) return;
  if (shown && (moves != kept.moves || !kept.shown)) {
    // Whoever gets another parent moves, so this is the time to look for the panel.
    Panel* panel = object->GetAbove<Panel>();
    if (panel != kept.panel.Get()) {
      // Both panels rebuild, since one loses the thing and the other gains it.
      if (kept.panel) kept.panel->Rebuild();
      kept.panel = panel;
      if (panel) panel->Rebuild();
    }
  }
  kept.shown = shown;
  kept.moves = moves;
  if (kept.panel)
    kept.panel->changed_ = true;
  else
    All().changed = true;
}

void ScenePass::Refresh() {
  auto& all = All();
  std::erase(all.drawables, nullptr);
  for (size_t i = 0; i < all.drawables.size(); ++i) {
    all.drawables[i]->kept_->place = i;
    Update(*all.drawables[i]);
  }
}

void ScenePass::DrawAnew() {
  for (SceneDrawable* drawable : All().drawables)
    if (drawable) drawable->Redraw();
  All().changed = true;
}

bool ScenePass::Compose(bool hidden) {
  auto& all = All();
  std::vector<std::pair<const SceneCamera*, View>> looking;
  for (const SceneCamera* camera : all.cameras) {
    View view;
    if (camera->Look(view)) looking.emplace_back(camera, view);
  }
  std::stable_sort(looking.begin(), looking.end(),
                   [](auto& a, auto& b) { return a.first->CameraDepth() < b.first->CameraDepth(); });
  if (looking.size() != all.shots.size()) all.changed = true;
  all.shots.resize(looking.size());
  for (size_t i = 0; i < looking.size(); ++i) {
    const Color background = looking[i].first->Background();
    all.changed |= !(looking[i].second == all.shots[i].view) || !(background == all.shots[i].background);
    all.shots[i].view = looking[i].second;
    all.shots[i].background = background;
  }
  // The shared flag passes into each shot's own, so a screen shot skipped while the scene is
  // hidden stays marked and is composed later, even if nothing else changes.
  const bool changed = std::exchange(all.changed, false);
  bool isNew = false;
  for (size_t i = 0; i < looking.size(); ++i) {
    Shot& shot = all.shots[i];
    shot.changed |= changed;
    if (!shot.changed || (hidden && !shot.view.target)) continue;
    Compose(shot, *looking[i].first);
    shot.changed = false;
    isNew = true;
  }
  return isNew;
}

void ScenePass::Compose(Shot& shot, const SceneCamera& camera) {
  struct Seen {
    int layer, order;
    float distance;
    SceneDrawable* drawable;
  };
  std::vector<Seen> seen;
  const Placement toView = shot.view.place.Inverse();
  for (SceneDrawable* drawable : All().drawables) {
    const auto& kept = *drawable->kept_;
    if (!kept.shown || kept.panel) continue;
    const SceneObject* object = drawable->DrawnObject();
    if (camera.Sees(*object))
      seen.push_back(
          {drawable->SortingLayer(), drawable->SortingOrder(), toView.Apply(object->Position()).z, drawable});
  }
  std::stable_sort(seen.begin(), seen.end(), [](const Seen& a, const Seen& b) {
    // The distances stand crosswise, so the larger sorts first: at equal layer and order,
    // something 8 away is drawn before something 3 away, which then covers it. Full ties keep the
    // order of creation.
    return std::tie(a.layer, a.order, b.distance) < std::tie(b.layer, b.order, a.distance);
  });
  shot.composer.Clear();
  shot.composer.clip = PartOf(shot.view);
  for (const Seen& one : seen) AddTo(shot.composer, *one.drawable, shot.view, 1);
}

void ScenePass::AddTo(Composer& composer, SceneDrawable& drawable, const View& view, float alpha) {
  const SceneObject* object = drawable.DrawnObject();
  if (!object) return;
  auto& kept = *drawable.kept_;
  // Geometry is kept relative to the object, so a mere move or a second camera reuses it. Clearing
  // the flag before painting lets a Redraw from inside DrawScene count for the next time.
  if (std::exchange(kept.changed, false)) {
    kept.geometry.Clear();
    drawable.DrawScene(kept.geometry);
    Box box;
    for (auto& batch : kept.geometry.Batches())
      for (auto& v : batch.vertices) box.Add(Vec2{v.x, v.y});
    kept.area = {box.left, box.top, box.right - box.left, box.bottom - box.top};
  }
  if (kept.geometry.Batches().empty()) return;
  Placement place = object->World();
  if (drawable.IsSolid()) {
    const Vec3 scale = place.Scale();
    const float side = place.az.x > 0 ? -1 : 1;  // its picture looks to the left
    // The turn is dropped: only scale and origin remain, with x negated when the object's z axis
    // leans towards positive x.
    place = {{side * scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, place.origin};
  }
  const Flat flat(view, place);
  const Vec2 size = view.TargetSize();
  if (Box::Around(flat, kept.area).Meets({0, 0, size.x, size.y})) composer.Add(kept.geometry, flat, alpha);
}

}  // namespace KorvGame::Engine
