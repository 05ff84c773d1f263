/*
 * Swings an object for one second, rests it for four and repeats, until stopped.
 */
#include "city/buildings/Wiggle.h"

#include "util/Hotfix.h"

namespace KorvGame {

void Wiggle::Attach(SceneObject* object) {
  HOTFIX(this, object);
  Stop();
  RotationTween* rotation = RotationTween::Make(object, {0, 0, 10}, {0, 0, -10}, 0.2f, Ease::EaseInOut);
  // Swings back and forth between 10 and -10 degrees, 0.2 seconds each way.
  if (rotation) rotation->repeat = Repeat::PingPong;
  rotation_ = rotation;
}

void Wiggle::Start() {
  HOTFIX(this);
  Stop();
  cycle_ = StartRoutine(Cycle(rotation_));
}

void Wiggle::Stop() {
  HOTFIX(this);
  cycle_.Stop();
  // Stopping may catch the object in mid-swing, so it is also set upright.
  Rest(rotation_);
}

void Wiggle::Rest(const Ref<RotationTween>& rotation) {
  HOTFIX(rotation);
  if (!rotation) return;
  rotation->SetEnabled(false);
  rotation->Object()->SetLocalRotation({});
}

Routine Wiggle::Cycle(Ref<RotationTween> rotation) {
  HOTFIX_ROUTINE(rotation);
  // Ends by itself once the tween is gone.
  while (rotation) {
    rotation->SetEnabled(true);
    co_await Seconds(1);
    Rest(rotation);
    co_await Seconds(4);
  }
}

}  // namespace KorvGame
