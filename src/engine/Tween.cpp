/*
 * Moves values of scene objects over time. Each frame's seconds go into a running total, which
 * becomes a part of the way from 0 to 1, is bent by an easing curve and handed to Apply of the
 * kind at hand. A tween is set up through Clean, given its own values and only then switched on.
 * Step waits out the delay, shows the part and ends a tween that plays once; the repeating ones
 * never finish by themselves.
 */
#include "engine/Tween.h"

#include "engine/Clock.h"
#include "engine/SceneParts.h"
#include "engine/Widget.h"

namespace KorvGame::Engine {
namespace {

constexpr float kPi = 3.14159265f;
constexpr float kHair = 1e-4f;  // seconds: sums of frame times fall a hair short of round numbers

// t * 11 picks the arc, and the last one also takes t = 1. For t = 0.5 that is 5.5, so the second
// arc: from is 0.5 - 6 / 11, about -0.045, and the result about 0.766.
float BounceOut(float t) {
  // Four arcs, each lower and shorter than the one before.
  struct Arc {
    float until, middle, low;
  };
  static constexpr Arc kArcs[] = {{4, 0, 0}, {8, 6, 0.75f}, {10, 9, 0.9375f}, {11, 10.5f, 0.984375f}};
  const Arc* arc = kArcs;
  while (arc != kArcs + 3 && t * 11 >= arc->until) ++arc;
  const float from = t - arc->middle / 11;
  return 7.5625f * from * from + arc->low;
}

}  // namespace

float Eased(Ease ease, float t) {
  t = Clamp01(t);
  const float left = 1 - t;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::EaseIn:
      return 1 - std::cos(t * kPi / 2);
    case Ease::EaseOut:
      return std::sin(t * kPi / 2);
    case Ease::EaseInOut:
      return (1 - std::cos(t * kPi)) / 2;
    case Ease::BounceIn:
      return 1 - BounceOut(left);
    case Ease::BounceOut:
      return BounceOut(t);
    case Ease::InQuad:
      return t * t;
    case Ease::OutQuad:
      return 1 - left * left;
    case Ease::InOutCubic:
      return t < 0.5f ? 4 * t * t * t : 1 - 4 * left * left * left;
    case Ease::InOutCirc:
      // Near the middle rounding could push the root's argument below 0, and the result would be
      // no number; hence the max.
      return t < 0.5f ? (1 - std::sqrt(1 - 4 * t * t)) / 2 : (1 + std::sqrt(std::max(0.f, 1 - 4 * left * left))) / 2;
    case Ease::OutBack:
      return 1 - left * left * (2.70158f * left - 1.70158f);
  }
  return t;
}

// ---- all of them ----

void Tween::Clean(Tween* tween, float duration, Ease ease) {
  tween->SetEnabled(false);
  tween->Rewind();
  tween->onFinished.Clear(), tween->onStep.Clear();
  tween->delay = 0, tween->duration = duration;
  tween->ease = ease, tween->repeat = Repeat::Once, tween->trueTime = true, tween->replay = false;
}

void Tween::Rewind() {
  time_ = 0, begun_ = done_ = false;
}

void Tween::Play() {
  Rewind();
  SetEnabled(true);
}

void Tween::Enabled() {
  since_ = Clock::FrameCount();
  if (replay) Rewind();
}
void Tween::Started() {
  Step(0);  // so that it is never seen where it was before
}

void Tween::Animated() {
  // Its first frame shows the beginning.
  const bool first = Clock::FrameCount() <= since_;
  Step(first ? 0 : trueTime ? Clock::TrueFrameTime() : Clock::FrameTime());
}

// Repeating tweens use the fraction of the laps done, and PingPong turns it round on odd laps:
// with duration 2 and no delay, 2.5 seconds are 1.25 laps, so 0.75 on the way back. A length of
// next to nothing gives 1, which also avoids a division by 0.
float Tween::Part() const {
  const float length = Length(), way = time_ - delay;
  if (way < 0) return 0;
  if (length <= kHair) return 1;
  const float times = way / length, left = std::fmod(times, 1.f);
  // Without the hair, ten frames of 0.1 that add up to slightly less than 1 would cost one more
  // frame.
  if (repeat == Repeat::Once) return way > length - kHair ? 1 : times;
  return repeat == Repeat::PingPong && int(times) % 2 ? 1 - left : left;
}

void Tween::Show(float part) {
  if (!std::exchange(begun_, true)) Begun();
  const float eased = Eased(ease, part);
  Apply(eased);
  onStep(eased);
}

void Tween::Step(float seconds) {
  if (done_) return;
  time_ += seconds;
  if (time_ < delay - kHair) return;
  const float part = Part();
  Show(part);
  // onStep may have switched the tween off, and then it must not report an end.
  if (repeat != Repeat::Once || part < 1 || !IsEnabled()) return;
  if (replay) {
    done_ = true;
  } else {
    SetEnabled(false);
    Rewind();  // switched on again, it begins anew
  }
  // Comes last, with the state settled, so that a callback may start the tween again or remove it.
  onFinished();
}

void Tween::Settings(Fields& fields) {
  fields("delay", delay)("duration", duration)("trueTime", trueTime)("replay", replay);
  fields("ease", ease,
         {"Linear", "EaseIn", "EaseOut", "EaseInOut", "BounceIn", "BounceOut", "InQuad", "OutQuad", "InOutCubic",
          "InOutCirc", "OutBack"});
  fields("repeat", repeat, {"Once", "Loop", "PingPong"});
}

// ---- each kind ----

float AlphaTween::Now() const {
  // Set must look for the parts in this same order, or a tween would start from one part's alpha
  // and change another's.
  if (auto* widget = Object()->Get<Widget>()) return widget->Alpha();
  if (auto* panel = Object()->Get<Panel>()) return panel->Alpha();
  if (auto* look = Object()->Get<SceneLook>()) return look->Alpha();
  return 1;
}
void AlphaTween::Set(const float& value) {
  if (auto* widget = Object()->Get<Widget>()) return widget->SetAlpha(value);
  if (auto* panel = Object()->Get<Panel>()) return panel->SetAlpha(value);
  if (auto* look = Object()->Get<SceneLook>()) look->SetAlpha(value);
}

float HeightTween::Now() const {
  auto* widget = Object()->Get<Widget>();
  return widget ? widget->Height() : 0;
}
void HeightTween::Set(const float& value) {
  if (auto* widget = Object()->Get<Widget>()) widget->SetHeight(int(std::lround(value)));
}

NumberTween* NumberTween::Begin(SceneObject* object, float from, float to, float duration,
                                Delegate<void(float)> onValue, Ease ease) {
  if (!object) return nullptr;
  auto* tween = object->Add<NumberTween>();
  Clean(tween, duration, ease);
  tween->from = from, tween->to = to, tween->onValue = std::move(onValue);
  // Clean clears onFinished, so this has to come after it. A number tween that is made to repeat
  // never finishes and so doesn't remove itself.
  tween->onFinished.Add({tween, &Component::Remove});
  tween->SetEnabled(true);
  return tween;
}
void NumberTween::Apply(float eased) {
  onValue(Lerp(from, to, eased));
}
void NumberTween::Settings(Fields& fields) {
  Tween::Settings(fields);
  fields("from", from)("to", to);
}

PathTween* PathTween::Begin(SceneObject* object, std::vector<Vec3> points, float duration, Ease ease) {
  if (!object) return nullptr;
  auto* tween = object->GetOrAdd<PathTween>();
  Clean(tween, duration, ease);
  tween->points = std::move(points), tween->speed = 0, tween->world = tween->turns = false;
  tween->SetEnabled(true);
  return tween;
}

void PathTween::Begun() {
  way_ = 0;
  for (size_t i = 1; i < points.size(); ++i) way_ += (points[i] - points[i - 1]).Length();
}

float PathTween::Length() const {
  if (speed <= 0) return duration;
  // Step asks for the part before Show calls Begun. Without a measured way, a path with a speed
  // would have length 0 and end at once.
  if (!begun_) const_cast<PathTween*>(this)->Begun();
  return way_ / speed;
}

// Walks off whole segments until the rest lies within one; the last segment takes whatever
// remains. For (0, 0), (3, 0), (3, 4) the way is 7: at 0.5, 3.5 are due, the first segment takes 3
// and the point is (3, 0.5). A single point is simply held.
void PathTween::Apply(float eased) {
  if (points.empty()) return;
  float left = eased * way_;
  size_t i = 1;
  for (; i + 1 < points.size(); ++i) {
    const float length = (points[i] - points[i - 1]).Length();
    if (left <= length) break;
    left -= length;
  }
  Vec3 at = points[0];
  if (i < points.size()) {
    const Vec3 along = points[i] - points[i - 1];
    const float length = along.Length();
    if (length > 0) at = points[i - 1] + along * (left / length);
    if (turns && length > 0) Object()->SetLocalRotation({0, 0, std::atan2(along.y, along.x) * 180 / kPi});
  }
  world ? Object()->SetPosition(at) : Object()->SetLocalPosition(at);
}

void PathTween::Settings(Fields& fields) {
  Tween::Settings(fields);
  fields("speed", speed)("world", world)("turns", turns);
}

KORV_COMPONENT(PositionTween)
KORV_COMPONENT(ScaleTween)
KORV_COMPONENT(RotationTween)
KORV_COMPONENT(AlphaTween)
KORV_COMPONENT(HeightTween)
KORV_COMPONENT(NumberTween)
KORV_COMPONENT(PathTween)

}  // namespace KorvGame::Engine
