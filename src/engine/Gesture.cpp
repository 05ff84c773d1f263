/*
 * Sorts the touches of several fingers into taps, drags and pinches. Touch keeps the list of
 * fingers that count, and their number decides what a movement means: one drags, two pinch, more
 * do nothing. The results wait in a queue until RunFrame hands them to the enabled recognisers of
 * that kind. Lists and flags are shared without a lock, so calls must not overlap. Moves end
 * before the list of fingers changes, because their last report still reads it.
 */
#include "engine/Gesture.h"

#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Guard.h"
#include "engine/SceneParts.h"
#include "engine/Touch.h"

namespace KorvGame::Engine {
namespace {

constexpr float kWheelSpread = 20;  // units that a wheel's step stands for

struct Finger {
  int id;
  Vec2 start, last, now;
};
struct Told {
  GestureRecognizer::Kind kind;
  Gesture gesture;
};

std::vector<GestureRecognizer*> recognizers;
std::vector<Gestures::Filter> filters;
std::vector<Finger> fingers;  // that count, in the order they came down
std::vector<Told> told;       // since the last frame
bool tapping = false, dragging = false, pinching = false;
float parted = 0;  // between the two fingers at the last update

// Less than these pixels are a finger's trembling.
float Tremble() {
  return std::max(8.f, 14.4f * Screen::UnitPixels());
}

void Tell(GestureRecognizer::Kind kind, const Gesture& gesture) {
  // Several movements within a frame are one.
  if (!told.empty() && gesture.phase == Gesture::Phase::Updated) {
    // Only the newest entry is merged into, so a Started or Ended in between keeps its place.
    // Moves of 3 and 4 pixels become one of 7.
    Told& last = told.back();
    if (last.kind == kind && last.gesture.phase == Gesture::Phase::Updated) {
      last.gesture.position = gesture.position;
      last.gesture.delta += gesture.delta;
      last.gesture.spread += gesture.spread;
      return;
    }
  }
  told.push_back({kind, gesture});
}

void TellDrag(Gesture::Phase phase) {
  Finger& f = fingers[0];
  Tell(GestureRecognizer::Kind::Drag,
       {phase, f.now, f.start, phase == Gesture::Phase::Updated ? f.now - f.last : Vec2()});
  // The next delta counts from here. At the start this swallows the trembling, which no update
  // then reports.
  f.last = f.now;
}

void TellPinch(Gesture::Phase phase) {
  const Finger &a = fingers[0], &b = fingers[1];
  const float apart = (b.now - a.now).Length();
  // Pixels become units: from 300 to 330 pixels apart, at 2 pixels a unit, is a spread of 15.
  const float spread = phase == Gesture::Phase::Updated ? (apart - parted) / Screen::UnitPixels() : 0;
  Tell(GestureRecognizer::Kind::Pinch, {phase, (a.now + b.now) / 2, (a.start + b.start) / 2, {}, spread});
  parted = apart;
}

void EndMoves() {
  if (std::exchange(dragging, false)) TellDrag(Gesture::Phase::Ended);
  if (std::exchange(pinching, false)) TellPinch(Gesture::Phase::Ended);
}

void Down(int id, Vec2 position) {
  for (const auto now = filters; auto& filter : now) {
    if (!filter) continue;  // its owner is gone
    bool counts = false;
    // A filter that throws leaves counts false: the touch is refused, and Touch ignores the
    // finger's later phases as those of an unknown one.
    Guarded("A touch filter", [&] { counts = filter(id, position); });
    if (!counts) return;
  }
  EndMoves();
  fingers.push_back({id, position, position, position});
  // A second finger spoils the tap for good: once it lifts, the one that is left can neither tap
  // nor start a drag, since both need this flag.
  tapping = fingers.size() == 1;
  if (fingers.size() == 2) parted = (fingers[1].now - fingers[0].now).Length();
}

void Move() {
  if (fingers.size() == 1) {
    if (!dragging && tapping && (fingers[0].now - fingers[0].start).Length() > Tremble()) {
      tapping = false, dragging = true;
      TellDrag(Gesture::Phase::Started);
    } else if (dragging) {
      TellDrag(Gesture::Phase::Updated);
    }
  } else if (fingers.size() == 2) {
    if (!pinching && std::abs((fingers[1].now - fingers[0].now).Length() - parted) > Tremble()) {
      pinching = true;
      TellPinch(Gesture::Phase::Started);
    } else if (pinching) {
      TellPinch(Gesture::Phase::Updated);
    }
  }
}

}  // namespace

void GestureRecognizer::Enabled() {
  recognizers.push_back(this);
}
void GestureRecognizer::Disabled() {
  std::erase(recognizers, this);
}

void Gestures::AddFilter(Filter filter) {
  filters.push_back(std::move(filter));
}
void Gestures::RemoveFilter(const Filter& filter) {
  auto it = std::find(filters.begin(), filters.end(), filter);
  if (it != filters.end()) filters.erase(it);
}

void Gestures::Touch(int id, int phase, Vec2 position) {
  auto finger = std::find_if(fingers.begin(), fingers.end(), [id](auto& f) { return f.id == id; });
  if (phase == 0) {
    if (finger == fingers.end()) Down(id, position);
    return;
  }
  if (finger == fingers.end()) return;
  // A lift at a new place is a move first, so a distant one ends a drag instead of making a tap.
  if (!(finger->now == position)) {
    finger->now = position;
    Move();
  }
  if (phase == 1) return;
  EndMoves();
  if (std::exchange(tapping, false) && phase == 2)
    Tell(GestureRecognizer::Kind::Tap, {Gesture::Phase::Ended, position, finger->start});
  fingers.erase(finger);
}

void Gestures::Wheel(Vec2 position, float steps) {
  // Each call is a whole pinch of its own; two steps give a spread of 40.
  for (auto phase : {Gesture::Phase::Started, Gesture::Phase::Updated, Gesture::Phase::Ended})
    Tell(GestureRecognizer::Kind::Pinch,
         {phase, position, position, {}, phase == Gesture::Phase::Updated ? steps * kWheelSpread : 0});
}

void Gestures::Cancel() {
  EndMoves();
  tapping = false;
  fingers.clear();
}

void Gestures::RunFrame() {
  // A finger that rests is told of too, so that nothing goes on at its last speed.
  if (dragging) TellDrag(Gesture::Phase::Updated);
  if (pinching) TellPinch(Gesture::Phase::Updated);
  // The queue is taken out first, so gestures that a handler causes wait for the next frame.
  for (Told& one : std::exchange(told, {})) {
    for (const auto now = recognizers; GestureRecognizer * r : now) {
      if (!r->IsActive() || r->GetKind() != one.kind) continue;
      r->Find(one.gesture);
      Guarded("A gesture", [&] { r->onGesture(one.gesture); });
    }
  }
}

namespace {
// Registers during static initialisation. Has keeps a second opening from adding Touch twice;
// plain functions compare by address.
const bool kJoined = (App::Get().onOpen.Add([](const AppOptions&) {
  if (!TouchSystem::onSceneTouch.Has(&Gestures::Touch)) TouchSystem::onSceneTouch.Add(&Gestures::Touch);
}),
                      true);
}  // namespace

void TapRecognizer::Find(Gesture& gesture) const {
  gesture.hit = camera ? camera->Pick(gesture.position) : nullptr;
}

}  // namespace KorvGame::Engine
