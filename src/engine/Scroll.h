#pragma once
// Scrolling: the view's object moves, and its panel's clip offset moves the opposite way. Code reads and writes both.

#include "engine/Touch.h"
#include "engine/Widget.h"

namespace KorvGame::Engine {

class CenterOnChild;

class ScrollView : public Component, public TouchListener {
 public:
  enum class Direction { Horizontal, Vertical, Free };
  Direction direction = Direction::Vertical;
  bool restricted = true;     // springs back inside the content; off: stays where it is left
  bool enabledByFit = false;  // scrolls only while the content is larger than the view
  float wheel = 0.25f;

  Panel* GetPanel() const;
  void ResetPosition();     // start: the content's upper left corner on the clip's
  void ResetToEnd();        // content smaller than the view rests at the start
  Vec2 DragAmount() const;  // 0..1 along each axis
  void SetDragAmount(float x, float y);
  void MoveRelative(Vec3 units);    // as a drag would, without restriction
  Vec3 WayAlong(Vec3 world) const;  // what of a way in the world the view can go, in units
  bool RestrictWithinBounds(bool instantly, bool horizontal = true, bool vertical = true);
  Bounds ContentBounds() const;  // of all widgets below, in the view's units; worked out again when asked to
  void UpdateBounds();
  // The move that would bring this box back inside the clip: y above 0 when it was pulled down past its top, below 0
  // when it was pushed up past its end.
  Vec3 ConstrainOffset(Vec2 min, Vec2 max) const;
  Vec3 ConstrainOffset() const;           // of the content
  bool CanScroll(bool horizontal) const;  // it moves that way, and there is more content than fits
  void Press(bool down);                  // from the view itself and from relays on rows
  void Drag();
  void StopMomentum();
  Vec3 Momentum() const { return momentum_; }
  void SetMomentum(Vec3 m) { momentum_ = m; }

  // Momentum: the content moved by itself. Stopped: it came to rest, springs included.
  Callbacks<> onDragStarted, onDragFinished, onMomentum, onStopped;
  Ref<CenterOnChild> centering;  // decides where the content comes to rest, if there is one

  void OnPress(bool down) override { Press(down); }
  void OnDrag(Vec2) override { Drag(); }
  void OnScroll(float steps) override;
  void LateUpdated() override;
  void Disabled() override;
  void Settings(Fields& fields) override;

 private:
  Vec3 Along(Vec3 move) const;  // only the way the view can go
  const Bounds& Box() const;    // the content's bounds, as they were when first asked for in this frame
  void Release();
  void Settle();
  void HoldBack(Vec3 way);
  Vec3 momentum_;
  int finger_ = 0;
  bool placed_ = false;  // until somebody has moved it, it shows its start
  bool pressed_ = false, dragging_ = false, moving_ = false;
  mutable Bounds bounds_;
  mutable int64_t boundsFrame_ = -1;
};

// On rows and their buttons: passes press and drag on to the nearest scroll view above.
class DragRelay : public Component, public TouchListener {
 public:
  Ref<ScrollView> view;  // found when empty; found again after the row was put elsewhere
  void Find();           // the nearest view above, from now on
  void OnPress(bool down) override;
  void OnDrag(Vec2 delta) override;
  void OnScroll(float steps) override;
  void ParentChanged() override;

 private:
  ScrollView* View();
};

// Moves an object, or a scroll view with its clip, to a place on a spring.
class SpringMover : public Component {
 public:
  Vec3 target;
  float strength = 8;
  Action onMoving, onFinished;  // for one way: Begin clears them
  static SpringMover* Begin(SceneObject* object, Vec3 target, float strength);
  static void Stop(SceneObject* object);
  bool IsMoving() const { return moving_; }
  void LateUpdated() override;

 private:
  bool moving_ = false;
};

// Brings the child nearest to the view's middle exactly there when a drag ends, and once when there are children.
class CenterOnChild : public Component {
 public:
  float strength = 8;
  int nextPageThreshold = 0;
  void Recenter();
  void CenterOn(SceneObject* child);
  SceneObject* Centered() const { return centered_.Get(); }
  Callbacks<SceneObject*> onPicked;  // the mover's target is set already
  Callbacks<> onMoving, onFinished;
  void Enabled() override;
  void LateUpdated() override;
  void Settings(Fields& fields) override;

 private:
  ScrollView* View() const;
  Ref<SceneObject> centered_;
  bool first_ = true;
};

// On a child of those or on its picture: a tap brings the child to the middle.
class CenterOnTap : public Component, public TouchListener {
 public:
  void OnClick() override;
};

// A few children re-placed endlessly while their view scrolls. They must cover the view, and one more.
class WrapContent : public Component {
 public:
  int itemSize = 100;
  int minIndex = 0, maxIndex = 0;  // both 0: without end; a list's rows go down from 0 into the negative
  // Item, its place among the children, real index (negative to the left and downwards).
  Callbacks<SceneObject*, int, int> onFill;
  void SortBasedOnScroll();  // lines the children up anew from the start, and fills all
  void Wrap();
  void Enabled() override;
  void LateUpdated() override;
  void Disabled() override;
  void Settings(Fields& fields) override;

 private:
  bool IsHorizontal() const;
  std::vector<Ref<SceneObject>> Items() const;
  void Put(SceneObject* item, int slot, int index);
  Ref<ScrollView> view_;
  std::vector<Ref<SceneObject>> items_;
};

// ---- layouts: in sibling order, now or in the next late step ----

class ChildLayout : public Component {
 public:
  bool skipHidden = true;
  Pivot pivot = Pivot::TopLeft;  // which point of the whole lies at the origin
  void Reposition();
  void RepositionLater() { asked_ = true; }
  void Started() override { Reposition(); }
  void LateUpdated() override;

 protected:
  virtual void Place(const std::vector<SceneObject*>& children) = 0;

 private:
  bool asked_ = false;
};

// Cells of one size; the children's origins lie in their middles, the first one's at the grid's own origin.
class Grid : public ChildLayout {
 public:
  enum class Arrange { Horizontal, Vertical };  // rows from left to right, or columns from the top
  Arrange arrange = Arrange::Horizontal;
  float cellWidth = 100, cellHeight = 100;
  int perLine = 0;       // 0: one line
  bool animate = false;  // children glide to their places
  void Settings(Fields& fields) override;

 protected:
  void Place(const std::vector<SceneObject*>& children) override;
};

// Columns as wide and rows as high as what stands in them.
class Table : public ChildLayout {
 public:
  int columns = 0;  // 0: one line
  bool upwards = false;
  Pivot cellAlignment = Pivot::TopLeft;
  Vec2 padding;          // around every cell
  std::string leaveOut;  // sub-trees of that name don't count for sizes
  void Settings(Fields& fields) override;

 protected:
  void Place(const std::vector<SceneObject*>& children) override;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::CenterOnChild;
using Engine::DragRelay;
using Engine::Grid;
using Engine::ScrollView;
using Engine::SpringMover;
using Engine::Table;
using Engine::WrapContent;
}  // namespace KorvGame
