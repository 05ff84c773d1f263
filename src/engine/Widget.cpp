/*
 * Gives a scene object a rectangle with size, pivot, colour and depth, and keeps it in step with
 * its panel and anchors. While enabled, a widget belongs to the nearest panel above it, and
 * changes mark that panel as changed or unsorted. Anchors turn the boxes of other objects into
 * edges, from which size and local position follow. That happens when a widget is enabled, when
 * its anchors are set and, for kept anchors, at each layout.
 */
#include "engine/Widget.h"

#include "engine/App.h"
#include "engine/Touch.h"

namespace KorvGame::Engine {

namespace {

constexpr int kLeastSize = 2;

// Enabled widgets whose anchors are worked out every frame.
std::vector<Widget*> sKept;

// The box of an anchor's target in another object's units: its widget, its panel's clip, the screen for the interface's
// root, or else its mere place.
Bounds TargetBox(SceneObject* target, const Placement& toHere) {
  Bounds box;
  Vec3 corners[4] = {target->Position(), target->Position(), target->Position(), target->Position()};
  if (auto* widget = target->Get<Widget>())
    widget->WorldCorners(corners);
  else if (auto* panel = target->Get<Panel>())
    panel->WorldCorners(corners);
  else if (target->Get<ScreenFit>())
    ScreenFit::WorldCorners(corners);
  for (Vec3 corner : corners) box.Add(toHere.Apply(corner));
  return box;
}

// One pair of edges: "at" is the pivot point's place, "pivot" its fraction of the size.
void Fit(const float* low, const float* high, float pivot, float& at, int& size) {
  // Both edges known: the size is their distance and the place follows from the pivot. Edges 10
  // and 110 with pivot 0 give size 100 and 60 - 50 = 10. If the edges have crossed, the size stays
  // and the widget is centred between them. With one edge known, only the place changes.
  if (low && high) {
    const float middle = (*low + *high) / 2;
    if (*high >= *low) size = std::max(kLeastSize, int(std::lround(*high - *low)));
    at = middle + (pivot - 0.5f) * size;
  } else if (low) {
    at = *low + pivot * size;
  } else if (high) {
    at = *high - (1 - pivot) * size;
  }
}

// A constant only so that the hook is added during static initialization; the comma gives it its
// value.
const bool kJoined = (App::Get().onLayout.Add(&Widget::UpdateKeptAnchors), true);

}  // namespace

Vec2 PivotFraction(Pivot pivot) {
  // Pivots count row by row from the top left: 0 gives (0, 1), 4 the middle (0.5, 0.5) and 8 gives
  // (1, 0). The division by 3 has to stay a whole-number one.
  return {int(pivot) % 3 / 2.f, 1 - int(pivot) / 3 / 2.f};
}

// ---- size, look and place ----

void Widget::SetSize(int width, int height) {
  width = std::max(width, kLeastSize);
  height = std::max(height, kLeastSize);
  // Compared after the clamp. Kept anchors come here at each layout, and an unchanged size must
  // not set off callbacks or mark the panel.
  if (width == width_ && height == height_) return;
  width_ = width;
  height_ = height;
  if (auto* box = Object()->Get<BoxArea>()) box->Follow();
  Changed();
  onSizeChanged();
}

void Widget::SetDepth(int depth) {
  if (depth == depth_) return;
  depth_ = depth;
  if (panel_) panel_->unsorted_ = true;
  Changed();
}

void Widget::SetColor(const Color& color) {
  if (color == color_) return;
  // FinalAlpha multiplies the alphas up the tree, so a new alpha concerns the widgets below as
  // well; another hue alone doesn't.
  const bool faded = color.a != color_.a;
  color_ = color;
  Changed();
  if (faded)
    for (Widget* below : Object()->GetAllBelow<Widget>()) below->Changed();
}

void Widget::SetAlpha(float alpha) {
  SetColor(color_.WithAlpha(alpha));
}

float Widget::FinalAlpha() const {
  float alpha = 1;
  for (const SceneObject* o = Object(); o; o = o->Parent())
    for (Component* c : o->Components())
      if (auto* widget = dynamic_cast<Widget*>(c))
        alpha *= widget->color_.a;
      else if (auto* panel = dynamic_cast<Panel*>(c))
        alpha *= panel->Alpha();
  return alpha;
}

void Widget::SetPivot(Pivot pivot) {
  if (pivot == pivot_) return;
  // The object moves so that the rectangle stays where it was. For 100 by 40, from pivot 0 to 4,
  // by is (0.5, -0.5) and the step (50, -20) in the widget's own units, which the placement turns
  // and scales into the parent's.
  const Vec2 by = PivotFraction(pivot) - PivotFraction(pivot_);
  pivot_ = pivot;
  SceneObject* o = Object();
  const Placement own = Placement::Of(o->LocalPosition(), o->LocalRotation(), o->LocalScale());
  o->SetLocalPosition(own.Apply({by.x * width_, by.y * height_}));
  if (auto* box = o->Get<BoxArea>()) box->Follow();
  Changed();
}

Rect Widget::LocalRect() const {
  const Vec2 pivot = PivotFraction(pivot_);
  return {-pivot.x * width_, -pivot.y * height_, float(width_), float(height_)};
}

Vec3 Widget::WorldCenter() const {
  return Object()->ToWorld(LocalRect().Center());
}

void Widget::WorldCorners(Vec3 corners[4]) const {
  for (Vec2 corner : LocalRect().Corners()) *corners++ = Object()->ToWorld(corner);
}

bool Widget::IsVisible() const {
  return IsActive() && inClip_ && FinalAlpha() > 0;
}

Panel* Widget::GetPanel() const {
  // A widget that is off has left its panel, so the nearest one above is looked up instead.
  return panel_ ? panel_.Get() : Object()->GetAbove<Panel>();
}

void Widget::Changed() {
  changed_ = true;
  if (panel_) panel_->changed_ = true;
}

// ---- anchors ----

void Widget::SetAnchors(const Anchors& anchors) {
  anchors_ = anchors;
  // Taken out first, so that it isn't listed twice. A widget that is off only stores its anchors,
  // and Enabled applies them.
  std::erase(sKept, this);
  if (!on_) return;
  if (anchors_.kept) sKept.push_back(this);
  UpdateAnchors();
}

void Widget::SetAnchors(SceneObject* target, int left, int bottom, int right, int top) {
  SetAnchors({.left = {target, 0, left},
              .right = {target, 1, right},
              .bottom = {target, 0, bottom},
              .top = {target, 1, top},
              .kept = anchors_.kept});
}

void Widget::UpdateAnchors() {
  if (!anchors_.Any()) return;
  SceneObject* o = Object();
  // The edges are worked out in the parent's units, because the local position is set in them.
  const Placement toParent = o->Parent() ? o->Parent()->World().Inverse() : Placement{};
  const Anchor* anchors[4] = {&anchors_.left, &anchors_.right, &anchors_.bottom, &anchors_.top};
  float edges[4];
  const float* known[4] = {};
  for (int i = 0; i < 4; ++i) {
    SceneObject* target = anchors[i]->target.Get();
    if (!target) continue;
    const Bounds box = TargetBox(target, toParent);
    const float low = i < 2 ? box.min.x : box.min.y, high = i < 2 ? box.max.x : box.max.y;
    // With a box from 0 to 200, relative 0.5 and offset -20, the edge is at 80.
    edges[i] = Lerp(low, high, anchors[i]->relative) + anchors[i]->offset;
    known[i] = &edges[i];
  }
  const Vec2 pivot = PivotFraction(pivot_);
  Vec3 at = o->LocalPosition();
  int width = width_, height = height_;
  Fit(known[0], known[1], pivot.x, at.x, width);
  Fit(known[2], known[3], pivot.y, at.y, height);
  SetSize(width, height);
  if (!(at == o->LocalPosition())) o->SetLocalPosition(at);
}

void Widget::UpdateKeptAnchors() {
  // By index, as a size callback may add to sKept and so move its storage.
  for (size_t i = 0; i < sKept.size(); ++i) sKept[i]->UpdateAnchors();
}

// ---- life ----

void Widget::Join(Panel* panel) {
  if (panel == panel_.Get()) return;
  if (panel_) {
    std::erase(panel_->widgets_, this);
    panel_->changed_ = panel_->unsorted_ = true;
  }
  panel_ = panel;
  inClip_ = true;
  if (!panel) return;
  panel->widgets_.push_back(this);
  panel->changed_ = panel->unsorted_ = changed_ = true;
}

void Widget::Enabled() {
  on_ = true;
  inClip_ = true;
  Join(Object()->GetAbove<Panel>());
  if (anchors_.kept) sKept.push_back(this);
  UpdateAnchors();
}

void Widget::Disabled() {
  on_ = false;
  std::erase(sKept, this);
  Join(nullptr);
}

void Widget::ParentChanged() {
  if (on_) Join(Object()->GetAbove<Panel>());
  Changed();  // it may inherit another alpha
}

void Widget::Settings(Fields& fields) {
  // "alpha" names the same value as the colour's a, so it comes after "color" to have the last
  // word.
  fields("width", width_)("height", height_)("depth", depth_)("color", color_)("alpha", color_.a);
  fields("pivot", pivot_, kPivots);
  fields("leftTo", anchors_.left.target)("leftAt", anchors_.left.relative)("leftBy", anchors_.left.offset);
  fields("rightTo", anchors_.right.target)("rightAt", anchors_.right.relative)("rightBy", anchors_.right.offset);
  fields("bottomTo", anchors_.bottom.target)("bottomAt", anchors_.bottom.relative)("bottomBy", anchors_.bottom.offset);
  fields("topTo", anchors_.top.target)("topAt", anchors_.top.relative)("topBy", anchors_.top.offset);
  fields("keepAnchors", anchors_.kept);
}

// ---- bounds ----

Bounds WidgetBounds(const SceneObject* object, const SceneObject* relativeTo, std::string_view leaveOut,
                    bool inactiveToo) {
  Bounds box;
  const Placement toHere = (relativeTo ? relativeTo : object)->World().Inverse();
  auto collect = [&](auto& self, const SceneObject* o) -> void {
    // Either return leaves out the whole branch, children included, while a disabled widget
    // further down loses only its own corners.
    if (o->IsDoomed() || (!inactiveToo && !o->ActiveInHierarchy())) return;
    if (!leaveOut.empty() && o->Name() == leaveOut) return;
    if (auto* widget = o->Get<Widget>(); widget && (inactiveToo || widget->IsEnabled())) {
      Vec3 corners[4];
      widget->WorldCorners(corners);
      for (Vec3 corner : corners) box.Add(toHere.Apply(corner));
    }
    for (const SceneObject* child : o->Children()) self(self, child);
  };
  collect(collect, object);
  return box;
}

}  // namespace KorvGame::Engine
