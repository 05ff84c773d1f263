#pragma once
// Springs that feel the same at any frame rate: one small step a millisecond, and no frame counts for more than a
// second.

#include "engine/Math.h"

namespace KorvGame::Engine {

inline int SpringSteps(float seconds) {
  return int(std::nearbyint(std::min(seconds, 1.f) * 1000));
}

template <class T>
T SpringLerp(T from, T to, float strength, float seconds) {
  const float step = Clamp01(strength * 0.001f);
  for (int n = SpringSteps(seconds); n > 0; --n) from = from + (to - from) * step;
  return from;
}
inline float SpringLerp(float strength, float seconds) {
  return SpringLerp(0.f, 1.f, strength, seconds);
}

// Slows a velocity down and tells how far it carries meanwhile. The strength lies between 0 and 1000.
inline Vec3 SpringDampen(Vec3& velocity, float strength, float seconds) {
  const float keep = 1 - strength * 0.001f;
  const float kept = std::pow(keep, float(SpringSteps(seconds)));
  const Vec3 way = velocity * ((kept - 1) / std::log(keep) * 0.06f);
  velocity = velocity * kept;
  return way;
}

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::SpringDampen;
using Engine::SpringLerp;
}  // namespace KorvGame
