#pragma once
// Sets up an object's tween and leaves it switched off: whoever asked for it starts it. None when there is no object.

#include "engine/Tween.h"

namespace KorvGame {

class TweenUtil {
 public:
  static PositionTween* AddTweenPosition(SceneObject* obj, Vec3 from, Vec3 to, float duration, float delay, Ease method,
                                         Repeat style);
  static ScaleTween* AddTweenScale(SceneObject* obj, Vec3 from, Vec3 to, float duration, float delay, Ease method,
                                   Repeat style);
  static RotationTween* AddTweenRotation(SceneObject* obj, Vec3 from, Vec3 to, float duration, float delay, Ease method,
                                         Repeat style);
  static AlphaTween* AddTweenAlpha(SceneObject* obj, float from, float to, float duration, float delay, Ease method,
                                   Repeat style);
  static HeightTween* AddTweenHeight(SceneObject* obj, int from, int to, float duration, float delay, Ease method,
                                     Repeat style);
};

}  // namespace KorvGame
