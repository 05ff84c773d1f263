/*
 * Builds tweens for position, scale, rotation, alpha and height through one shared template. Each
 * public method only chooses the tween type and passes its arguments on to Make, which creates the
 * tween and then adds the delay and the repeat style. The caller gets the tween back, or null when
 * none was made.
 */
#include "ui/TweenUtil.h"

#include "util/Hotfix.h"

namespace KorvGame {
namespace {

// T has to offer a Value type and a static Make; that is all a further kind of tween needs here.
template <class T>
T* Make(SceneObject* obj, typename T::Value from, typename T::Value to, float duration, float delay, Ease method,
        Repeat style) {
  T* tween = T::Make(obj, from, to, duration, method);
  // T::Make takes neither delay nor repeat, so both are set afterwards, and only on a tween that
  // exists.
  if (tween) tween->delay = delay, tween->repeat = style;
  return tween;
}

}  // namespace

PositionTween* TweenUtil::AddTweenPosition(SceneObject* obj, Vec3 from, Vec3 to, float duration, float delay,
                                           Ease method, Repeat style) {
  HOTFIX(obj, from, to, duration, delay, method, style);
  return Make<PositionTween>(obj, from, to, duration, delay, method, style);
}
ScaleTween* TweenUtil::AddTweenScale(SceneObject* obj, Vec3 from, Vec3 to, float duration, float delay, Ease method,
                                     Repeat style) {
  HOTFIX(obj, from, to, duration, delay, method, style);
  return Make<ScaleTween>(obj, from, to, duration, delay, method, style);
}
RotationTween* TweenUtil::AddTweenRotation(SceneObject* obj, Vec3 from, Vec3 to, float duration, float delay,
                                           Ease method, Repeat style) {
  HOTFIX(obj, from, to, duration, delay, method, style);
  return Make<RotationTween>(obj, from, to, duration, delay, method, style);
}
AlphaTween* TweenUtil::AddTweenAlpha(SceneObject* obj, float from, float to, float duration, float delay, Ease method,
                                     Repeat style) {
  HOTFIX(obj, from, to, duration, delay, method, style);
  return Make<AlphaTween>(obj, from, to, duration, delay, method, style);
}
HeightTween* TweenUtil::AddTweenHeight(SceneObject* obj, int from, int to, float duration, float delay, Ease method,
                                       Repeat style) {
  HOTFIX(obj, from, to, duration, delay, method, style);
  // Heights come in as whole numbers and are turned to float for the tween.
  return Make<HeightTween>(obj, float(from), float(to), duration, delay, method, style);
}

}  // namespace KorvGame
