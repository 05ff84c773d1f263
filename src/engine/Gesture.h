#pragma once
// Taps, drags and pinches on the scene, made from the touches that no interface took. All positions are screen pixels
// from the lower left corner. Gestures are told at the end of the input step, after the interface's clicks: taps at
// once, drags and pinches once a frame while they last.

#include "engine/SceneObject.h"

namespace KorvGame::Engine {

class Camera;

struct Gesture {
  enum class Phase { Started, Updated, Ended };
  Phase phase = Phase::Ended;
  Vec2 position, start;  // of a pinch: the middle between the fingers
  Vec2 delta;            // movement since the last update
  float spread = 0;      // of a pinch: by how many units the fingers have parted since the last update
  Ref<SceneObject> hit;  // of a tap: the scene object under it
};

// Recognisers listen while they are switched on.
class GestureRecognizer : public Component {
 public:
  enum class Kind { Tap, Drag, Pinch };
  virtual Kind GetKind() const = 0;
  virtual void Find(Gesture& gesture) const {}  // what lies under it
  Callbacks<const Gesture&> onGesture;
  void Enabled() override;
  void Disabled() override;
};
class TapRecognizer : public GestureRecognizer {
 public:
  Ref<Camera> camera;  // finds what was tapped; without one nothing is
  Kind GetKind() const override { return Kind::Tap; }
  void Find(Gesture& gesture) const override;
};
class DragRecognizer : public GestureRecognizer {  // one finger; a second one ends it
 public:
  Kind GetKind() const override { return Kind::Drag; }
};
class PinchRecognizer : public GestureRecognizer {
 public:
  Kind GetKind() const override { return Kind::Pinch; }
};

class Gestures {
 public:
  // Asked once when a finger goes down: finger, position. The touch counts when every filter agrees.
  using Filter = Delegate<bool(int, Vec2)>;
  static void AddFilter(Filter filter);
  static void RemoveFilter(const Filter& filter);

  static void Touch(int finger, int phase, Vec2 position);  // phase: 0 down, 1 move, 2 up, 3 cancel
  static void Wheel(Vec2 position, float steps);            // a mouse's way to pinch
  static void Cancel();                                     // all that is going on ends
  static void RunFrame();                                   // by the frame loop
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::DragRecognizer;
using Engine::Gesture;
using Engine::Gestures;
using Engine::PinchRecognizer;
using Engine::TapRecognizer;
}  // namespace KorvGame
