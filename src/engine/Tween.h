#pragma once
// Changes that take a while: a place, a size, a fading.
//
//   PositionTween::Begin(bar, {0, 315}, 0.1f)->onFinished.Add({this, &ChatWindow::OnMoved});  // from where it is now
//   auto* swing = RotationTween::Make(lock, {0, 0, 10}, {0, 0, -10}, 0.2f);                   // waits, switched off
//   swing->ease = Ease::EaseInOut, swing->repeat = Repeat::PingPong;
//   swing->SetEnabled(true);
//
// An object has one tween of a kind: the next one takes its place. Tweens end with their object.

#include <vector>

#include "engine/SceneObject.h"

namespace KorvGame::Engine {

enum class Ease {
  Linear,
  EaseIn,
  EaseOut,
  EaseInOut,
  BounceIn,
  BounceOut,  // as numbered in the game's settings
  InQuad,
  OutQuad,
  InOutCubic,
  InOutCirc,
  OutBack  // OutBack swings a little beyond its goal
};
float Eased(Ease ease, float part);  // part: 0 to 1

enum class Repeat { Once, Loop, PingPong };

class Tween : public Component {
 public:
  float delay = 0, duration = 1;  // seconds
  Ease ease = Ease::Linear;
  Repeat repeat = Repeat::Once;
  bool replay = false;      // plays anew whenever its object is switched on, as effects do
  bool trueTime = true;     // keeps its pace while the game's time is slowed
  Callbacks<> onFinished;   // of those that play once; the tween is switched off by then
  Callbacks<float> onStep;  // after each step, with the eased part from 0 to 1

  // Switched on, it goes on from where it was; once finished, or after Rewind, from the beginning.
  void Rewind();
  void Play();            // from the beginning
  void Show(float part);  // stands at that part of the way; eased
  float Part() const;     // how far it is, from 0 to 1

  void Enabled() override;
  void Started() override;
  void Animated() override;
  void Settings(Fields& fields) override;

 protected:
  virtual void Apply(float eased) = 0;
  virtual float Length() const { return duration; }
  virtual void Begun() {}
  // Switched off, at its beginning, without the last user's settings and callbacks.
  static void Clean(Tween* tween, float duration, Ease ease);
  bool begun_ = false;  // Begun has run

 private:
  void Step(float seconds);
  float time_ = 0;     // of the delay and the way
  bool done_ = false;  // has played, and waits for its object to be switched on anew
  int64_t since_ = 0;  // the frame in which it was switched on
};

// A tween between two values of the object's.
template <class Self, class V>
class TweenOf : public Tween {
 public:
  using Value = V;
  V from{}, to{};

  // Sets up the object's tween of this kind, switched off and at its beginning. None when there is no object.
  static Self* Make(SceneObject* object, V from, V to, float duration, Ease ease = Ease::Linear) {
    if (!object) return nullptr;
    Self* tween = object->GetOrAdd<Self>();
    Clean(tween, duration, ease);
    tween->from = from, tween->to = to;
    return tween;
  }
  // Starts one from the present value.
  static Self* Begin(SceneObject* object, V to, float duration, Ease ease = Ease::Linear) {
    Self* tween = Make(object, {}, to, duration, ease);
    if (tween) tween->from = tween->Now(), tween->SetEnabled(true);
    return tween;
  }
  static void Stop(SceneObject* object) {  // where it is; onFinished doesn't run
    if (Self* tween = object ? object->Get<Self>() : nullptr) tween->SetEnabled(false);
  }

  virtual V Now() const = 0;
  virtual void Set(const V& value) = 0;
  void Settings(Fields& fields) override {
    Tween::Settings(fields);
    fields("from", from)("to", to);
  }

 protected:
  void Apply(float eased) override { Set(from + (to - from) * eased); }
};

class PositionTween : public TweenOf<PositionTween, Vec3> {  // local
 public:
  Vec3 Now() const override { return Object()->LocalPosition(); }
  void Set(const Vec3& value) override { Object()->SetLocalPosition(value); }
};
class ScaleTween : public TweenOf<ScaleTween, Vec3> {
 public:
  Vec3 Now() const override { return Object()->LocalScale(); }
  void Set(const Vec3& value) override { Object()->SetLocalScale(value); }
};
class RotationTween : public TweenOf<RotationTween, Vec3> {  // degrees about x, y and z
 public:
  Vec3 Now() const override { return Object()->LocalRotation(); }
  void Set(const Vec3& value) override { Object()->SetLocalRotation(value); }
};
// Of the object's widget, panel, or what it shows in the scene.
class AlphaTween : public TweenOf<AlphaTween, float> {
 public:
  float Now() const override;
  void Set(const float& value) override;
};
class HeightTween : public TweenOf<HeightTween, float> {
 public:
  float Now() const override;
  void Set(const float& value) override;
};

// Any number, handed to a callback. An object may have several; each goes once it has finished.
class NumberTween : public Tween {
 public:
  float from = 0, to = 1;
  Delegate<void(float)> onValue;
  static NumberTween* Begin(SceneObject* object, float from, float to, float duration, Delegate<void(float)> onValue,
                            Ease ease = Ease::Linear);
  void Settings(Fields& fields) override;

 protected:
  void Apply(float eased) override;
};

// Along points, in straight lines and at an even speed.
class PathTween : public Tween {
 public:
  std::vector<Vec3> points;
  float speed = 0;     // units a second; 0: the whole way takes "duration"
  bool world = false;  // world points; else local ones
  bool turns = false;  // turned about z so that its right side points along the way
  static PathTween* Begin(SceneObject* object, std::vector<Vec3> points, float duration, Ease ease = Ease::Linear);
  void Settings(Fields& fields) override;

 protected:
  void Apply(float eased) override;
  float Length() const override;
  void Begun() override;

 private:
  float way_ = 0;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::AlphaTween;
using Engine::Ease;
using Engine::HeightTween;
using Engine::NumberTween;
using Engine::PathTween;
using Engine::PositionTween;
using Engine::Repeat;
using Engine::RotationTween;
using Engine::ScaleTween;
using Engine::Tween;
}  // namespace KorvGame
