/*
 * Keeps the active panels in drawing order and turns what hangs below each one into a composed
 * picture. Setters leave marks for later, and Refresh looks at these: it gathers and sorts the
 * steps again when needed, notices moved widgets and marks the picture stale. Shot composes a
 * stale picture on demand, and so needs a Refresh before it. Geometry stays in the steps between
 * rounds, so that an unchanged widget can be placed anew without being drawn again.
 */
#include <algorithm>

#include "engine/ScenePass.h"

namespace KorvGame::Engine {
namespace {

struct PanelList {
  std::vector<Panel*> panels;
  bool sorted = true;
  uint32_t tree = 0;  // as it was when they were sorted
};
// Never freed, so that panels disabled as the process ends still find their list.
PanelList& List() {
  static auto& list = *new PanelList;
  return list;
}

Rect Meet(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  // Rectangles apart give a size of 0, not a negative one: spans 0 to 10 and 20 to 30 meet at 20
  // with width 0.
  return {x, y, std::max(0.f, std::min(a.x + a.w, b.x + b.w) - x), std::max(0.f, std::min(a.y + a.h, b.y + b.h) - y)};
}

}  // namespace

// ---- settings ----

void Panel::SetDepth(int depth) {
  if (depth == depth_) return;
  depth_ = depth;
  List().sorted = false;
}

void Panel::SetAlpha(float alpha) {
  if (alpha == alpha_) return;
  alpha_ = alpha;
  Rebuild();
  // Compose asks for a widget's alpha only when that widget has changed, so each one below must be
  // told.
  for (Widget* widget : Object()->GetAllBelow<Widget>()) widget->Changed();
}

// Panels below show no more than this one lets through.
void Panel::ClipChanged() {
  for (Panel* panel : List().panels)
    if (panel->Object()->IsBelow(Object())) panel->changed_ = true;
}

void Panel::SetClips(bool on) {
  clips_ = on;
  ClipChanged();
}

void Panel::SetClip(Vec2 center, Vec2 size) {
  if (center == clipCenter_ && size == clipSize_) return;
  clipCenter_ = center;
  clipSize_ = size;
  ClipChanged();
}

void Panel::SetClipOffset(Vec2 offset) {
  if (offset == clipOffset_) return;
  clipOffset_ = offset;
  ClipChanged();
  onClipMoved();
}

Rect Panel::ClipRect() const {
  const Vec2 corner = clipCenter_ + clipOffset_ - clipSize_ / 2;
  return {corner.x, corner.y, clipSize_.x, clipSize_.y};
}

void Panel::WorldCorners(Vec3 corners[4]) const {
  if (!clips_) return ScreenFit::WorldCorners(corners);
  for (Vec2 corner : ClipRect().Corners()) *corners++ = Object()->ToWorld(corner);
}

void Panel::Settings(Fields& fields) {
  fields("depth", depth_)("alpha", alpha_)("clips", clips_);
  fields("clipCenter", clipCenter_)("clipSize", clipSize_)("clipOffset", clipOffset_);
}

// ---- life ----

const std::vector<Panel*>& Panel::All() {
  // Sorts only when asked, and only if depths, members or the tree changed. The result is the live
  // list, which Enabled and Disabled alter, so a caller that may cause either while looping needs
  // a copy.
  PanelList& list = List();
  if (!std::exchange(list.sorted, true) || list.tree != SceneObject::TreeChanges()) {
    list.tree = SceneObject::TreeChanges();
    std::vector<std::pair<std::vector<int>, Panel*>> placed;
    for (Panel* panel : list.panels) placed.emplace_back(panel->Object()->TreePlace(), panel);
    std::sort(placed.begin(), placed.end(), [](auto& a, auto& b) {
      return std::tie(a.second->depth_, a.first) < std::tie(b.second->depth_, b.first);
    });
    for (size_t i = 0; i < placed.size(); ++i) list.panels[i] = placed[i].second;
  }
  return list.panels;
}

void Panel::Enabled() {
  List().panels.push_back(this);
  List().sorted = false;
  Rebuild();
  // Widgets that were there before the panel.
  for (Widget* widget : Object()->GetAllBelow<Widget>()) widget->ParentChanged();
}

void Panel::Disabled() {
  std::erase(List().panels, this);
  Screen::Redraw();
}

void Panel::ParentChanged() {
  List().sorted = false;
  Rebuild();
}

// ---- drawing ----

// What a panel has drawn, and in which order.
struct Panel::Drawn {
  // A widget, or something of the scene among them.
  struct Step {
    Widget* widget = nullptr;
    SceneDrawable* drawable = nullptr;
    int depth = 0;
    Geometry geometry;
    float inherited = 1;  // alpha from above
    uint32_t moves = 0;
  };
  std::vector<Step> steps;
  std::vector<PanelFollower*> followers;
  std::unordered_map<PanelFollower*, int> queues;
  uint32_t moves = 0, tree = 0;
  bool composed = false;
  Composer composer;

  // By follower: what hangs below it, drawn right after the widget that it follows.
  using Brought = std::unordered_map<const PanelFollower*, std::vector<SceneDrawable*>>;
  std::vector<Step> Gather(const Panel& panel, Brought& brought);
  void Compose(const Panel& panel);
  bool Moved(const Panel& panel) {
    const uint32_t own = panel.Object()->MoveCount();
    bool moved = std::exchange(moves, own) != own;
    for (Step& step : steps)
      if (step.widget) {
        const uint32_t now = step.widget->Object()->MoveCount();
        // Every count must be taken over, even after one has differed, or the same move would be
        // reported again next time.
        moved |= std::exchange(step.moves, now) != now;
      }
    return moved;
  }
};

void Panel::Rebuild() {
  changed_ = unsorted_ = true;
}

namespace {

bool Inside(const Widget& widget, const Placement& toPanel, const Rect& clip) {
  const Placement place = toPanel * widget.Object()->World();
  Box box;
  for (Vec2 corner : widget.LocalRect().Corners()) box.Add(place.Apply(corner));
  return box.Meets({clip.x, clip.y, clip.x + clip.w, clip.y + clip.h});
}

// A dark sheet as large as a phone's screen.
bool IsVeil(const Widget* widget, const View& view) {
  const auto* sprite = widget && widget->Width() >= kUnitsWide ? dynamic_cast<const Sprite*>(widget) : nullptr;
  if (!sprite || !sprite->SpriteName().starts_with("Mask")) return false;
  const Box box = Box::Around(Flat(view, sprite->Object()->World()), sprite->LocalRect());
  return box.bottom - box.top >= kUnitsHigh * Screen::UnitPixels() - 1;
}

// So that the rectangle is drawn over the whole screen.
void Spread(Flat& flat, const Rect& r) {
  // Widget y points up and screen y down, hence the minus below. On a screen 2000 wide, a
  // rectangle from -500 to 500 gets a factor of 2 and an origin of 1000, so its edges land on 0
  // and 2000.
  flat.ax = {float(Screen::Width()) / r.w, 0};
  flat.ay = {0, -float(Screen::Height()) / r.h};
  flat.origin = {-r.x * flat.ax.x, -(r.y + r.h) * flat.ay.y};
}

}  // namespace

bool Panel::IsVisible(const Widget* widget) const {
  return !clips_ || Inside(*widget, Object()->World().Inverse(), ClipRect());
}

// All that the panel shows, as it stands in the tree. Widgets keep the geometry that they had.
std::vector<Panel::Drawn::Step> Panel::Drawn::Gather(const Panel& panel, Brought& brought) {
  std::vector<Step> found;
  // These point into steps, which must therefore stay untouched until the walk is over; Sort
  // clears it only afterwards.
  std::unordered_map<const Widget*, Step*> known;
  for (Step& step : steps)
    if (step.widget) known[step.widget] = &step;
  std::unordered_map<const SceneObject*, const PanelFollower*> held;
  for (const PanelFollower* follower : panel.followers_)
    if (follower->FollowedWidget() && follower->FollowerObject()) held[follower->FollowerObject()] = follower;

  // Goes down the tree with the depth of the last widget passed, which drawables take on, and the
  // follower in charge. A follower's own object belongs to it in any case, its children only if it
  // brings them; otherwise they stay with the follower further up, if there is one. Both are
  // passed by value, so a branch doesn't affect its siblings.
  auto walk = [&](auto& self, const SceneObject* object, int depth, const PanelFollower* holder) -> void {
    const PanelFollower* below = holder;
    if (auto it = held.find(object); it != held.end()) {
      holder = it->second;
      if (holder->BringsChildren()) below = holder;
    }
    for (Component* c : object->Components()) {
      // Widgets of an inner panel are passed over here and leave the depth alone, though the walk
      // goes on through them.
      if (auto* widget = dynamic_cast<Widget*>(c); widget && widget->panel_.Get() == &panel) {
        depth = widget->depth_;
        auto it = known.find(widget);
        found.push_back(it == known.end() ? Step{.widget = widget} : std::move(*it->second));
        found.back().depth = depth;
      } else if (auto* drawable = dynamic_cast<SceneDrawable*>(c);
                 drawable && ScenePass::PanelOf(*drawable) == &panel) {
        if (holder)
          brought[holder].push_back(drawable);
        else
          found.push_back({.drawable = drawable, .depth = depth});
      }
    }
    for (const SceneObject* child : object->Children())
      if (child->ActiveInHierarchy()) self(self, child, depth, below);
  };
  walk(walk, panel.Object(), 0, nullptr);
  return found;
}

// By depth, then by place in the tree.
void Panel::Sort() {
  using Step = Drawn::Step;
  Drawn::Brought brought;
  std::vector<Step> steps = drawn_->Gather(*this, brought);
  // Stable, as equal depths must keep the order of the walk.
  std::stable_sort(steps.begin(), steps.end(), [](const Step& a, const Step& b) { return a.depth < b.depth; });

  std::vector<Widget*> widgets;
  for (const Step& step : steps)
    if (step.widget) widgets.push_back(step.widget);
  if (widgets != widgets_) changed_ = true;
  widgets_.swap(widgets);

  drawn_->steps.clear();
  std::unordered_map<PanelFollower*, int> queues;
  int queue = 0;
  for (Step& step : steps) {
    const Widget* widget = step.widget;
    drawn_->steps.push_back(std::move(step));
    // A follower takes up a number of its own, and what it brings takes none. With widgets A and
    // B, each followed once, A counts as 0, its follower gets 1, B counts as 2 and the other
    // follower gets 3.
    ++queue;
    for (PanelFollower* follower : followers_) {
      if (!widget || follower->FollowedWidget() != widget) continue;
      // What a follower brings is added only here, and so not at all while its widget isn't among
      // the steps.
      for (SceneDrawable* drawable : brought[follower]) drawn_->steps.push_back({.drawable = drawable});
      queues[follower] = queue++;
    }
  }
  drawn_->followers = followers_;
  drawn_->queues.swap(queues);
  // After the swap, queues holds the old numbers; only followers whose number is new or different
  // are told.
  for (auto& [follower, now] : drawn_->queues)
    if (auto before = queues.find(follower); before == queues.end() || before->second != now) follower->SetQueue(now);
}

void Panel::Refresh() {
  if (!IsActive()) return;
  if (!drawn_) drawn_ = std::make_shared<Drawn>();
  Drawn& drawn = *drawn_;
  if (drawn.followers != followers_) Rebuild();
  if (std::exchange(unsorted_, false) || drawn.tree != SceneObject::TreeChanges()) {
    drawn.tree = SceneObject::TreeChanges();
    Sort();
  }
  // Called ahead of the test below, so that the counts are brought up to date even when changed_
  // alone would do.
  const bool moved = drawn.Moved(*this);
  if (!std::exchange(changed_, false) && !moved) return;
  drawn.composed = false;
  const Placement toHere = Object()->World().Inverse();
  for (const Drawn::Step& step : drawn.steps)
    if (Widget* widget = step.widget) widget->inClip_ = !clips_ || Inside(*widget, toHere, ClipRect());
}

void Panel::Drawn::Compose(const Panel& panel) {
  Screen::Redraw();
  const View view = Screen::Interface();

  // Only what both this panel and those above it let through.
  const float width = Screen::Width(), height = Screen::Height();
  Rect& clip = composer.clip = PartOf(view);
  // On a wide screen the interface keeps to its column, but for veils and what stands at a place of the scene.
  for (const SceneObject* o = panel.Object(); o; o = o->Parent())
    if (o->Tag() == "OverScene") clip = {0, 0, width, height};
  // Kept from before a veil widens the clip, so that widgets are still judged by the column.
  const Rect column = clip;
  const auto isVeil = [&](const Step& step) { return IsVeil(step.widget, view); };
  if (view.part.w < 1 && std::ranges::any_of(steps, isVeil)) clip = {0, 0, width, height};
  for (const SceneObject* o = panel.Object(); o; o = o->Parent())
    if (const auto* above = o->Get<Panel>(); above && above->clips_) {
      const Box box = Box::Around(Flat(view, o->World()), above->ClipRect());
      clip = Meet(clip, {box.left, box.top, box.right - box.left, box.bottom - box.top});
    }
  const Rect s = Meet(clip, column);
  const Box shown{s.x, s.y, s.x + s.w, s.y + s.h}, screen{0, 0, width, height};

  composer.Clear();
  for (Step& step : steps) {
    if (step.drawable) {
      ScenePass::AddTo(composer, *step.drawable, view, 1);
      continue;
    }
    Widget& widget = *step.widget;
    Flat flat(view, widget.Object()->World());
    if (!widget.inClip_ || !Box::Around(flat, widget.LocalRect()).Meets(shown)) continue;
    // Only a widget in sight gets here, so one out of sight keeps its mark and is drawn when it
    // comes into view.
    if (std::exchange(widget.changed_, false)) {
      step.geometry.Clear();
      const float all = widget.FinalAlpha();
      // Takes the widget's own alpha out again: a final 0.3 with an own 0.6 leaves 0.5 from above.
      // A final 0 skips the division and leaves the geometry empty.
      step.inherited = all > 0 ? all / widget.Alpha() : 0;
      if (all > 0) widget.Draw(step.geometry);
    }
    if (isVeil(step)) Spread(flat, widget.LocalRect());
    if (step.inherited <= 0) continue;
    const Box box = composer.Add(step.geometry, flat, step.inherited);
    // Becomes true only when a full-alpha widget with this tag fills the screen and neither a clip
    // nor the column cuts into it.
    composer.hidesAll |= widget.Object()->Tag() == "Opaque" && step.inherited * widget.DrawnColor().a >= 1 &&
                         shown.Holds(screen) && box.Holds(screen);
  }
}

// Put together when somebody looks: behind a window that covers the screen nobody does.
const Composer* Panel::Shot() const {
  // Null before the first Refresh, and further down when the clip leaves nothing to see.
  if (!drawn_) return nullptr;
  if (!std::exchange(drawn_->composed, true)) drawn_->Compose(*this);
  const Composer& shot = drawn_->composer;
  return shot.clip.w > 0 && shot.clip.h > 0 ? &shot : nullptr;
}

}  // namespace KorvGame::Engine
