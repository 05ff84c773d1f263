/*
 * Slides content under a clip by drag, wheel, momentum and springs, and lays out rows, grids and
 * tables. Presses and drags reach ScrollView directly or through a DragRelay; a drag moves the
 * content and gathers momentum, which the late step spends after the release before it waits for a
 * SpringMover and reports the stop. MoveRelative shifts the object and its panel's clip offset by
 * opposite amounts, so the window stays put. Starting a spring clears the momentum, so the two
 * don't push one object together. CenterOnChild replaces the pull back into bounds with a spring
 * towards one child, and WrapContent re-places its items around the clip's middle.
 */
#include "engine/Scroll.h"

#include "engine/Clock.h"
#include "engine/Spring.h"

namespace KorvGame::Engine {
namespace {

constexpr float kMomentum = 0.35f * 0.67f;  // share of a drag that goes on after it
constexpr float kStrength = 8;              // of momentum and springs
constexpr float kRest = 0.05f;              // units; slower than this is standing still
constexpr float kBeyond = 0.5f;             // how far the content follows a finger past its ends
constexpr float kWheelUnits = 400;

}  // namespace

// ---- scroll view ----

Panel* ScrollView::GetPanel() const {
  return Object()->Get<Panel>();
}

Vec3 ScrollView::Along(Vec3 move) const {
  return {direction == Direction::Vertical ? 0 : move.x, direction == Direction::Horizontal ? 0 : move.y};
}

// Measured relative to the scrolled object itself, so moving that object leaves the box unchanged;
// only changes among the children alter it.
Bounds ScrollView::ContentBounds() const {
  Bounds box;
  for (const SceneObject* child : Object()->Children()) box.Add(WidgetBounds(child, Object()));
  return box;
}

void ScrollView::UpdateBounds() {
  bounds_ = ContentBounds();
  boundsFrame_ = Clock::FrameCount();
}

// Measures at most once a frame, which keeps several drags in one frame cheap. A child that moves
// later in that frame shows up only after UpdateBounds.
const Bounds& ScrollView::Box() const {
  if (boundsFrame_ != Clock::FrameCount()) const_cast<ScrollView*>(this)->UpdateBounds();
  return bounds_;
}

// Checks no bounds; callers restrict afterwards. Even a zero move sets placed_, which stops
// LateUpdated from resetting the content to its start.
void ScrollView::MoveRelative(Vec3 units) {
  placed_ = true;
  if (units == Vec3()) return;
  SceneObject* o = Object();
  o->SetLocalPosition(o->LocalPosition() + units);
  if (Panel* panel = GetPanel()) panel->SetClipOffset(panel->ClipOffset() - Vec2(units));
}

// Turned into the parent's space because LocalPosition counts in that one; the result can be added
// to it directly.
Vec3 ScrollView::WayAlong(Vec3 world) const {
  const SceneObject* parent = Object()->Parent();
  return Along(parent ? parent->World().Inverse().Turn(world) : world);
}

// Content that fits is held at the left and the top. With a clip from 0 to 100, content from 20 to
// 300 gives x -20 and content from -250 to 50 gives x +50; content from 20 to 80 in height gives y
// +20, up to the top edge.
Vec3 ScrollView::ConstrainOffset(Vec2 min, Vec2 max) const {
  const Panel* panel = GetPanel();
  if (!panel) return {};
  const Rect clip = panel->ClipRect();
  const Vec2 end{clip.x + clip.w, clip.y + clip.h};
  Vec3 move;
  if (max.x - min.x <= clip.w || min.x > clip.x)
    move.x = clip.x - min.x;
  else if (max.x < end.x)
    move.x = end.x - max.x;
  if (max.y - min.y <= clip.h || max.y < end.y)
    move.y = end.y - max.y;
  else if (min.y > clip.y)
    move.y = clip.y - min.y;
  return move;
}

Vec3 ScrollView::ConstrainOffset() const {
  const Bounds box = ContentBounds();
  return box.empty ? Vec3() : ConstrainOffset(box.min, box.max);
}

bool ScrollView::CanScroll(bool horizontal) const {
  if (direction == (horizontal ? Direction::Vertical : Direction::Horizontal)) return false;
  const Panel* panel = GetPanel();
  const Vec3 size = ContentBounds().Size();
  return panel && (horizontal ? size.x > panel->ClipSize().x : size.y > panel->ClipSize().y);
}

// Content 300 wide in a clip of 100 has 200 to travel; with its left edge 50 before the clip's, x
// is 0.25. Content pulled past an end still reads as 0 or 1, and an axis that fits reads as 0.
Vec2 ScrollView::DragAmount() const {
  const Bounds box = ContentBounds();
  const Panel* panel = GetPanel();
  if (box.empty || !panel) return {};
  const Rect clip = panel->ClipRect();
  const float wide = box.Size().x - clip.w, high = box.Size().y - clip.h;
  return {wide > 0 ? Clamp01((clip.x - box.min.x) / wide) : 0,
          high > 0 ? Clamp01((box.max.y - clip.y - clip.h) / high) : 0};
}

// The reverse of DragAmount. Without content or panel it returns before placed_ is set, so
// LateUpdated tries again in a later frame.
void ScrollView::SetDragAmount(float x, float y) {
  StopMomentum();
  UpdateBounds();
  const Panel* panel = GetPanel();
  if (bounds_.empty || !panel) return;
  placed_ = true;
  const Rect clip = panel->ClipRect();
  const Vec3 size = bounds_.Size();
  MoveRelative(Along({clip.x - bounds_.min.x - x * std::max(0.f, size.x - clip.w),
                      clip.y + clip.h - bounds_.max.y + y * std::max(0.f, size.y - clip.h)}));
}

void ScrollView::ResetPosition() {
  SetDragAmount(0, 0);
}
void ScrollView::ResetToEnd() {
  SetDragAmount(1, 1);
}

// Returns true when it moved the content or began a spring, and false when less than 0.1 units
// were missing. LateUpdated relies on that to know whether the content has come to rest.
bool ScrollView::RestrictWithinBounds(bool instantly, bool horizontal, bool vertical) {
  UpdateBounds();
  if (bounds_.empty) return false;
  Vec3 move = Along(ConstrainOffset(bounds_.min, bounds_.max));
  if (!horizontal) move.x = 0;
  if (!vertical) move.y = 0;
  if (move.Length() < 0.1f) return false;
  momentum_ = {};
  if (instantly) {
    // A spring still running would pull the content back to its old target in the next late step.
    SpringMover::Stop(Object());
    MoveRelative(move);
  } else {
    SpringMover::Begin(Object(), Object()->LocalPosition() + move, kStrength);
  }
  return true;
}

// Leaves moving_ as it is: content caught in motion must still settle and report its stop after
// the finger goes.
void ScrollView::StopMomentum() {
  momentum_ = {};
  SpringMover::Stop(Object());
}

// The first finger owns the view until its release; presses and releases of others are ignored
// meanwhile. The fit is tested only on the way down, so a release still counts when the content
// has changed size in between.
void ScrollView::Press(bool down) {
  const Touch* touch = TouchSystem::Current();
  const int finger = touch ? touch->id : 0;
  if (!IsActive() || (pressed_ && finger != finger_)) return;
  if (down) {
    if (enabledByFit && !CanScroll(true) && !CanScroll(false)) return;
    StopMomentum();
    pressed_ = true;
    finger_ = finger;
    return;
  }
  if (pressed_) Release();
}

// The flags are cleared before Settle and the callback run, so both see a view that is no longer
// held. Momentum is still there, since Recenter reads it to foresee the throw.
void ScrollView::Release() {
  pressed_ = false;
  const bool dragged = std::exchange(dragging_, false);
  moving_ |= dragged;
  if (moving_) Settle();  // also when the finger only stopped it
  if (dragged) onDragFinished();
}

// The finger has left: somebody else says where it all comes to rest.
void ScrollView::Settle() {
  if (centering && centering->IsActive())
    centering->Recenter();
  else if (restricted)
    RestrictWithinBounds(false);
}

void ScrollView::Drag() {
  Touch* touch = TouchSystem::Current();
  if (!pressed_ || !touch || touch->id != finger_ || !IsActive()) return;
  // Reported once per drag, before the content moves, and even when this first move goes across
  // the view's direction.
  if (!std::exchange(dragging_, true)) onDragStarted();
  Vec3 move = WayAlong(touch->worldDelta);
  if (move == Vec3()) return;
  // Reached only when the view can follow the move, so a drag straight across it leaves the
  // touch's clicks alone.
  touch->clicks = false;
  if (restricted && !Box().empty) {
    const Vec3 back = Along(ConstrainOffset(bounds_.min, bounds_.max));
    // Opposite signs mean that the finger pulls further out. With back.x at -20, a move of +10 is
    // halved to 5, while -10, the way home, counts in full.
    if (back.x * move.x < 0) move.x *= kBeyond;
    if (back.y * move.y < 0) move.y *= kBeyond;
  }
  // Takes the move after halving, so a pull past the end throws less. A move of 10 units adds
  // 2.345.
  momentum_ += move * kMomentum;
  MoveRelative(move);
}

// With wheel at 0.25 one step is 100 units. A positive step lowers vertical or free content,
// towards its start, and the restriction then cuts off the excess at once, without a spring.
void ScrollView::OnScroll(float steps) {
  StopMomentum();
  const float way = steps * wheel * kWheelUnits;
  MoveRelative(Along(direction == Direction::Horizontal ? Vec3(way, 0) : Vec3(0, -way)));
  if (restricted) RestrictWithinBounds(true);
}

// Lists that add their rows while they scroll switch the restriction off until the last one is there. Momentum then
// waits for the next row: one that ran away from all rows would never bring another.
void ScrollView::HoldBack(Vec3 way) {
  UpdateBounds();
  if (bounds_.empty) return;
  const Vec3 back = Along(ConstrainOffset(bounds_.min, bounds_.max));
  auto undo = [](float way, float back) {
    // Takes back no more than this step's own way: after a step of 30, a back of -12 undoes 12 and
    // a back of -50 undoes 30. Content that was already outside is not pulled in.
    return way * back < 0 ? std::copysign(std::min(std::abs(way), std::abs(back)), back) : 0;
  };
  MoveRelative({undo(way.x, back.x), undo(way.y, back.y)});
}

void ScrollView::LateUpdated() {
  // Waits for a panel, and leaves alone a clip that was given an offset beforehand.
  if (!placed_ && !centering && restricted && GetPanel() && GetPanel()->ClipOffset() == Vec2()) ResetPosition();
  const float time = Clock::FrameTime();
  if (pressed_ && !TouchSystem::IsDown(finger_)) Release();  // the row under the finger has gone
  if (pressed_) {
    // The way it returns is dropped on purpose: only Drag moves held content.
    SpringDampen(momentum_, kStrength, time);  // a finger that rests takes the speed away
    return;
  }
  if (!moving_) return;
  if (momentum_.Length() > kRest) {
    // SpringDampen lowers momentum_ and returns the way for this frame. Once the restriction
    // starts a spring it clears the momentum, so the next frame goes on to the waiting below.
    const Vec3 way = SpringDampen(momentum_, kStrength, time);
    MoveRelative(way);
    if (restricted)
      RestrictWithinBounds(false);
    else
      HoldBack(way);
    onMomentum();
    return;
  }
  momentum_ = {};
  auto* spring = Object()->Get<SpringMover>();
  if (spring && spring->IsMoving()) return;
  // A last pull into bounds keeps moving_ set; the stop is reported only in a later frame, when
  // the spring has ended and nothing is left to correct.
  if (!centering && restricted && RestrictWithinBounds(false)) return;
  // Cleared before the callback, so that a listener finds the view at rest and onStopped comes
  // once for each motion.
  moving_ = false;
  onStopped();
}

// Ends a drag or a motion without calling onDragFinished or onStopped.
void ScrollView::Disabled() {
  pressed_ = dragging_ = moving_ = false;
  momentum_ = {};
}

void ScrollView::Settings(Fields& fields) {
  fields("direction", direction, {"horizontal", "vertical", "free"})("restricted", restricted);
  fields("enabledByFit", enabledByFit)("wheel", wheel);
}

// ---- drag relay ----

void DragRelay::Find() {
  view = Object()->GetAbove<ScrollView>();
}

ScrollView* DragRelay::View() {
  if (!view) Find();
  return view.Get();
}

void DragRelay::OnPress(bool down) {
  if (ScrollView* v = View()) v->Press(down);
}
// The delta is not needed, as Drag reads the current touch itself.
void DragRelay::OnDrag(Vec2) {
  if (ScrollView* v = View()) v->Drag();
}
void DragRelay::OnScroll(float steps) {
  if (ScrollView* v = View()) v->OnScroll(steps);
}
void DragRelay::ParentChanged() {
  Find();
}

// ---- springs ----

SpringMover* SpringMover::Begin(SceneObject* object, Vec3 target, float strength) {
  // One mover per object: a second Begin replaces the target of the first, whose onFinished is
  // then not called. Set callbacks after Begin, since it clears them.
  auto* mover = object->GetOrAdd<SpringMover>();
  mover->target = target;
  mover->strength = strength;
  mover->onMoving = mover->onFinished = nullptr;
  mover->moving_ = true;
  if (auto* view = object->Get<ScrollView>()) view->SetMomentum({});
  return mover;
}

// Leaves the object where it is and calls neither callback.
void SpringMover::Stop(SceneObject* object) {
  if (auto* mover = object->Get<SpringMover>()) mover->moving_ = false;
}

void SpringMover::LateUpdated() {
  if (!moving_) return;
  SceneObject* o = Object();
  const Vec3 from = o->LocalPosition();
  Vec3 to = SpringLerp(from, target, strength, Clock::FrameTime());
  // A spring only creeps up on its target, so the last 0.1 units are jumped.
  const bool arrived = (target - to).Length() < 0.1f;
  if (arrived) to = target;
  // A scroll view has to take its clip offset along, which SetLocalPosition alone would not do.
  if (auto* view = o->Get<ScrollView>())
    view->MoveRelative(to - from);
  else
    o->SetLocalPosition(to);
  // Set before the callbacks, or a way begun inside one would be switched off again. The copies
  // keep the running action alive when Begin clears the members.
  moving_ = !arrived;
  const Action moving = onMoving, finished = onFinished;  // either may begin another way
  moving();
  if (arrived) finished();
}

// ---- centre on child ----

ScrollView* CenterOnChild::View() const {
  return Object()->GetAbove<ScrollView>();
}

void CenterOnChild::Enabled() {
  if (ScrollView* view = View()) view->centering = this;
}

void CenterOnChild::LateUpdated() {
  // Tries every frame until CenterOn has really picked a child, as children or the panel may
  // arrive later.
  if (first_ && Object()->ChildCount() > 0) Recenter();
}

void CenterOnChild::Recenter() {
  ScrollView* view = View();
  Panel* panel = view ? view->GetPanel() : nullptr;
  if (!panel) return;
  // Where the momentum would carry the content, seen from the children.
  Vec3 momentum = view->Momentum();
  // Works on a copy, because SpringDampen changes its argument and the view's momentum must stay
  // until Begin clears it.
  const Vec3 throwing = SpringDampen(momentum, kStrength, 1);
  // The throw is subtracted because the content moves, not the middle: thrown 60 to the right, the
  // child now 60 left of the middle will arrive there.
  const Vec3 middle = Object()->ToLocal(view->Object()->ToWorld(panel->ClipRect().Center())) - throwing;
  SceneObject* nearest = nullptr;
  float least = 0;
  for (SceneObject* child : Object()->Children()) {
    if (!child->ActiveInHierarchy() || child->IsDoomed()) continue;
    const float far = (Vec2(child->LocalPosition()) - Vec2(middle)).Length();
    if (!nearest || far < least) nearest = child, least = far;
  }
  // A short swipe may be enough for the next one.
  const float swipe = view->direction == ScrollView::Direction::Vertical ? -throwing.y : throwing.x;
  // Only when the throw would fall back to the child already centred; a longer one has picked
  // another by itself. A threshold of 0 turns this off.
  if (nextPageThreshold > 0 && nearest && centered_ == nearest && std::abs(swipe) > nextPageThreshold)
    if (SceneObject* next = Object()->Child(nearest->SiblingIndex() + (swipe > 0 ? -1 : 1)))
      if (next->ActiveInHierarchy()) nearest = next;
  if (nearest) CenterOn(nearest);
}

void CenterOnChild::CenterOn(SceneObject* child) {
  ScrollView* view = View();
  Panel* panel = view ? view->GetPanel() : nullptr;
  if (!panel || !child) return;
  first_ = false;
  SceneObject* moved = view->Object();
  // WayAlong drops the part across the view's direction, so a child set off to the side is centred
  // along the scroll only.
  const Vec3 move = view->WayAlong(moved->ToWorld(panel->ClipRect().Center()) - child->Position());
  auto* mover = SpringMover::Begin(moved, moved->LocalPosition() + move, strength);
  // These must follow Begin, which clears both. A press that stops the spring keeps onFinished
  // from being called.
  mover->onMoving = {this, [this] { onMoving(); }};
  mover->onFinished = {this, [this] { onFinished(); }};
  centered_ = child;
  onPicked(child);
}

// Climbs from the tapped object to the direct child of the list, since CenterOn needs the row and
// not a picture inside it.
void CenterOnTap::OnClick() {
  auto* list = Object()->GetAbove<CenterOnChild>();
  SceneObject* child = Object();
  while (child && list && child->Parent() != list->Object()) child = child->Parent();
  if (child && list) list->CenterOn(child);
}

void CenterOnChild::Settings(Fields& fields) {
  fields("strength", strength)("nextPageThreshold", nextPageThreshold);
}

// ---- endless content ----

void WrapContent::Enabled() {
  view_ = Object()->GetAbove<ScrollView>();
  if (!view_) return;
  if (Panel* panel = view_->GetPanel()) panel->onClipMoved.Add({this, &WrapContent::Wrap});
}

void WrapContent::Disabled() {
  if (Panel* panel = view_ ? view_->GetPanel() : nullptr) panel->onClipMoved.Remove({this, &WrapContent::Wrap});
}

std::vector<Ref<SceneObject>> WrapContent::Items() const {
  std::vector<Ref<SceneObject>> items;
  for (SceneObject* child : Object()->Children())
    if (!child->IsDoomed()) items.push_back(child);
  return items;
}

void WrapContent::LateUpdated() {
  // Any child added, removed or reordered starts the rows anew; a mere change of position does
  // not.
  if (Items() != items_) SortBasedOnScroll();
}

bool WrapContent::IsHorizontal() const {
  return view_ && view_->direction == ScrollView::Direction::Horizontal;
}

// The position is the only record of an item's index, and Wrap reads it back from there. The item
// is placed and switched on before onFill, so the listener finds it ready.
void WrapContent::Put(SceneObject* item, int slot, int index) {
  Vec3 at = item->LocalPosition();
  (IsHorizontal() ? at.x : at.y) = float(index * itemSize);
  item->SetLocalPosition(at);
  const bool exists = minIndex == maxIndex || (index >= minIndex && index <= maxIndex);
  if (minIndex != maxIndex) item->SetActive(exists);
  if (exists) onFill(item, slot, index);
}

void WrapContent::SortBasedOnScroll() {
  // Endless content has no edge to spring back to.
  if (view_ && minIndex == maxIndex) view_->restricted = false;
  // Items_ is renewed first, so LateUpdated sees no change next time. The loop runs on a copy
  // because onFill may alter the list.
  const auto all = items_ = Items();
  for (int slot = 0; slot < int(all.size()); ++slot)
    if (all[slot]) Put(all[slot].Get(), slot, IsHorizontal() ? slot : -slot);
  Wrap();
}

void WrapContent::Wrap() {
  Panel* panel = view_ ? view_->GetPanel() : nullptr;
  if (!panel || items_.empty() || itemSize <= 0) return;
  const Vec3 center = Object()->ToLocal(view_->Object()->ToWorld(panel->ClipRect().Center()));
  const float middle = IsHorizontal() ? center.x : center.y;
  const int count = int(items_.size());
  const float all = float(itemSize) * count;
  const auto now = items_;
  for (int slot = 0; slot < count; ++slot) {
    SceneObject* item = now[slot].Get();
    if (!item) continue;
    const float along = IsHorizontal() ? item->LocalPosition().x : item->LocalPosition().y;
    const int before = int(std::lround(along / itemSize));
    // Shifts by whole lengths of the row to the place nearest the middle. With 5 items of 100 and
    // the middle at 320, the item at 0 has 320 / 500, rounded to 1, and goes to index 5; the one
    // at 100 has 0.44 and stays.
    int index = before + int(std::nearbyint((middle - along) / all)) * count;  // halfway it stays
    if (minIndex != maxIndex) {  // a bounded row: the last ones stay on this side of its end
      while (index > maxIndex) index -= count;
      while (index < minIndex && index + count <= maxIndex) index += count;
    }
    if (index != before) Put(item, slot, index);
  }
}

void WrapContent::Settings(Fields& fields) {
  fields("itemSize", itemSize)("minIndex", minIndex)("maxIndex", maxIndex);
}

// ---- layouts ----

void ChildLayout::Reposition() {
  // Cleared first, so a request made during Place holds for the next late step.
  asked_ = false;
  std::vector<SceneObject*> children;
  for (SceneObject* child : Object()->Children())
    if (!child->IsDoomed() && (!skipHidden || child->ActiveSelf())) children.push_back(child);
  Place(children);
}

void ChildLayout::LateUpdated() {
  if (asked_) Reposition();
}

void Grid::Place(const std::vector<SceneObject*>& children) {
  // No perLine means one line for all; the max with 1 avoids a division by zero without children.
  const int count = int(children.size()), line = perLine > 0 ? perLine : std::max(1, count);
  const int along = std::min(line, std::max(1, count)), lines = (count + line - 1) / line;
  const bool rows = arrange == Arrange::Horizontal;
  const Vec2 fraction = PivotFraction(pivot);
  // Measured between the middles of the outer cells, hence one less than their number. Seven
  // children, three per row and cells of 100 give 200 by 200; with fractions of 0.5 the first
  // stands at -100, 100.
  const Vec2 all{float((rows ? along : lines) - 1) * cellWidth, float((rows ? lines : along) - 1) * cellHeight};
  for (int i = 0; i < count; ++i) {
    const int column = rows ? i % line : i / line, row = rows ? i / line : i % line;
    const Vec3 to{column * cellWidth - all.x * fraction.x, all.y * (1 - fraction.y) - row * cellHeight,
                  children[i]->LocalPosition().z};
    // A grid that is inactive in the hierarchy places its children at once, even with animate on.
    if (animate && Object()->ActiveInHierarchy())
      SpringMover::Begin(children[i], to, kStrength);
    else
      children[i]->SetLocalPosition(to);
  }
}

void Table::Place(const std::vector<SceneObject*>& children) {
  const int count = int(children.size()), line = columns > 0 ? columns : std::max(1, count);
  std::vector<Bounds> boxes;
  std::vector<float> widths(line), heights((count + line - 1) / line);
  for (int i = 0; i < count; ++i) {
    const Vec3 scale = children[i]->LocalScale();
    // Measured in the child's own space, so its scale is applied here by hand.
    Bounds box = WidgetBounds(children[i], nullptr, leaveOut, !Object()->ActiveInHierarchy()), scaled;
    if (!box.empty) {
      scaled.Add({box.min.x * scale.x, box.min.y * scale.y});
      scaled.Add({box.max.x * scale.x, box.max.y * scale.y});
    }
    boxes.push_back(scaled);
    widths[i % line] = std::max(widths[i % line], scaled.Size().x + 2 * padding.x);
    heights[i / line] = std::max(heights[i / line], scaled.Size().y + 2 * padding.y);
  }
  const Vec2 fraction = PivotFraction(pivot), align = PivotFraction(cellAlignment);
  const float wide = std::accumulate(widths.begin(), widths.end(), 0.f);
  const float high = std::accumulate(heights.begin(), heights.end(), 0.f);
  float top = high * (1 - fraction.y);
  // Top is the upper edge of the current row, and upwards the first row lies lowest. Heights 30
  // and 50 with a fraction of 1 give tops of -50 and 0; downwards they are 0 and -30.
  if (upwards) top = high * (1 - fraction.y) - high + (heights.empty() ? 0 : heights[0]);
  for (int row = 0, i = 0; i < count; ++row) {
    float left = -wide * fraction.x;
    for (int column = 0; column < line && i < count; ++column, ++i) {
      const Vec3 size = boxes[i].Size();
      const float roomX = widths[column] - 2 * padding.x - size.x, roomY = heights[row] - 2 * padding.y - size.y;
      // Subtracting the box's edge allows for an origin anywhere in the child. In a column of 100
      // with padding 5, a child 40 wide has 50 to spare; an align of 0.5 puts its left edge at 30.
      children[i]->SetLocalPosition({left + padding.x + roomX * align.x - boxes[i].min.x,
                                     top - padding.y - roomY * (1 - align.y) - boxes[i].max.y,
                                     children[i]->LocalPosition().z});
      left += widths[column];
    }
    if (upwards)
      top += row + 1 < int(heights.size()) ? heights[row + 1] : 0;
    else
      top -= heights[row];
  }
}

void Grid::Settings(Fields& fields) {
  fields("arrange", arrange, {"horizontal", "vertical"})("cellWidth", cellWidth)("cellHeight", cellHeight);
  fields("perLine", perLine)("pivot", pivot, kPivots)("skipHidden", skipHidden)("animate", animate);
}

void Table::Settings(Fields& fields) {
  fields("columns", columns)("upwards", upwards)("padding", padding)("leaveOut", leaveOut)("skipHidden", skipHidden);
  fields("pivot", pivot, kPivots)("cellAlignment", cellAlignment, kPivots);
}

}  // namespace KorvGame::Engine
