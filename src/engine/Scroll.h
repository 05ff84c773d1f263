#pragma once
// Scrolling: the view's object moves, and its panel's clip offset moves the opposite way. Code reads and writes both.

#include "engine/Touch.h"
#include "engine/Widget.h"

namespace KorvGame::Engine {

class ScrollView : public Component, public TouchListener {
 public:
  enum class Direction { Horizontal, Vertical, Free };
  Direction direction = Direction::Vertical;
  bool restrict = true;  // springs back inside the content; off: stays where it is left
  bool enabledByFit = false;  // scrolls only while the content is larger than the view
  float wheel = 0.25f;

  Panel* GetPanel() const;
  void ResetPosition();            // start: the content's upper left corner on the clip's
  void ResetToEnd();
  Vec2 DragAmount() const;         // 0..1 along each axis
  void SetDragAmount(float x, float y);
  void MoveRelative(Vec3 units);   // as a drag would, without restriction
  void MoveAbsolute(Vec3 world);
  bool RestrictWithinBounds(bool instantly, bool horizontal = true, bool vertical = true);
  Bounds ContentBounds() const;    // of all widgets below, in the view's units; worked out again when asked to
  void UpdateBounds();
  Vec3 ConstrainOffset(Vec2 min, Vec2 max) const;  // the move that would bring this box back inside the clip
  bool CanScroll(bool horizontal) const;
  void Press(bool down);           // from the view itself and from relays on rows
  void Drag();
  void StopMomentum();
  Vec3 Momentum() const { return momentum_; }
  void SetMomentum(Vec3 m) { momentum_ = m; }
  bool IsDragging() const { return dragging_; }

  Callbacks<> onDragStarted, onDragFinished, onMomentum, onStopped;

  void OnPress(bool down) override { Press(down); }
  void OnDrag(Vec2) override { Drag(); }
  void OnScroll(float steps) override;
  void Started() override;
  void LateUpdated() override;
  void Disabled() override;
  void Settings(Fields& fields) override;

 private:
  Vec3 momentum_, lastWorld_;
  bool dragging_ = false, moving_ = false, pressed_ = false;
  mutable Bounds bounds_;
  mutable bool boundsKnown_ = false;
};

// On rows and their buttons: passes press and drag on to the nearest scroll view above.
class DragRelay : public Component, public TouchListener {
 public:
  Ref<ScrollView> view;  // found when empty; found again after the row was put elsewhere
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
  bool isWorld = false;
  Action onFinished;
  static SpringMover* Begin(SceneObject* object, Vec3 target, float strength);
  static void Stop(SceneObject* object);
  void LateUpdated() override;
};

// Brings the child nearest to the view's middle exactly there when a drag ends, and once at first layout.
class CenterOnChild : public Component {
 public:
  float strength = 8;
  int nextPageThreshold = 0;
  void Recenter();
  void CenterOn(SceneObject* child);
  SceneObject* Centered() const { return centered_.Get(); }
  Callbacks<SceneObject*> onPicked;  // the mover's target is set already
  Callbacks<> onMoving, onFinished;
  void Started() override;
  void Enabled() override;
  void Settings(Fields& fields) override;

 private:
  Ref<SceneObject> centered_;
};

// A few children re-placed endlessly while their view scrolls.
class WrapContent : public Component {
 public:
  int itemSize = 100;
  bool cull = true;
  int minIndex = 0, maxIndex = 0;  // both 0: without end
  Callbacks<SceneObject*, int, int> onFill;  // item, its place among the children, real index (negative to the left)
  void SortBasedOnScroll();
  void Wrap();
  void Started() override;
  void Settings(Fields& fields) override;

 private:
  bool horizontal_ = false, first_ = true;
};

// ---- layouts: in sibling order, now or in the next late step ----

class Grid : public Component {
 public:
  enum class Arrange { Horizontal, Vertical };  // rows from left to right, or columns from the top
  Arrange arrange = Arrange::Horizontal;
  float cellWidth = 100, cellHeight = 100;
  int perLine = 0;  // 0: one line
  Pivot pivot = Pivot::TopLeft;
  bool skipHidden = true, animate = false;
  void Reposition();
  void RepositionLater();
  Callbacks<> onReposition;
  void Started() override;
  void LateUpdated() override;
  void Settings(Fields& fields) override;

 private:
  bool asked_ = false;
};

class Table : public Component {
 public:
  int columns = 0;  // 0: one line
  bool upwards = false, skipHidden = true;
  Pivot pivot = Pivot::TopLeft, cellAlignment = Pivot::TopLeft;
  Vec2 padding;
  std::string leaveOut;  // children's sub-trees of that name don't count for sizes
  void Reposition();
  void RepositionLater();
  Callbacks<> onReposition;
  void Started() override;
  void LateUpdated() override;
  void Settings(Fields& fields) override;

 private:
  bool asked_ = false;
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
