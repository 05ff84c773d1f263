#pragma once
// Springs that move alike at every frame rate: one step a millisecond. A frame beyond a second counts as one second.

#include "engine/Math.h"

namespace KorvGame {

class InterpolationUtil {
 public:
  // How far to go in this frame, from 0 to 1; and from a value towards another.
  static float SpringLerp(float strength, float deltaTime);
  static float SpringLerp(float from, float to, float strength, float deltaTime);
  // Slows a velocity down and gives the way made meanwhile. The strength lies between 0 and 1000.
  static Vec3 SpringDampen(Vec3& velocity, float strength, float deltaTime);
};

}  // namespace KorvGame
