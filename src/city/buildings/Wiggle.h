#pragma once

#include "engine/Routine.h"
#include "engine/Tween.h"

namespace KorvGame {

// Shakes something for a second every now and then, to draw the eye.
class Wiggle {
 public:
  ~Wiggle() { Stop(); }
  void Attach(SceneObject* object);  // which keeps still until Start
  void Start();                      // anew when it shakes already
  void Stop();

 private:
  static Routine Cycle(Ref<RotationTween> rotation);
  static void Rest(const Ref<RotationTween>& rotation);

  Ref<RotationTween> rotation_;
  RoutineHandle cycle_;
};

}  // namespace KorvGame
