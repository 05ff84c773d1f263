/*
 * Eases values and slows velocities in steps of one millisecond, so that two short frames end
 * about where one long frame does.
 */
#include "ui/InterpolationUtil.h"

#include <algorithm>
#include <cmath>

#include "util/Hotfix.h"

namespace KorvGame {
namespace {

int Milliseconds(float deltaTime) {
  return int(std::nearbyint(std::min(deltaTime, 1.f) * 1000));
}

}  // namespace

float InterpolationUtil::SpringLerp(float strength, float deltaTime) {
  HOTFIX(strength, deltaTime);
  return SpringLerp(0, 1, strength, deltaTime);
}

float InterpolationUtil::SpringLerp(float from, float to, float strength, float deltaTime) {
  HOTFIX(from, to, strength, deltaTime);
  const float part = std::clamp(strength * 0.001f, 0.f, 1.f);
  // At strength 10 each step covers 1 percent of what is left, so 100 steps cover about 63
  // percent.
  for (int left = Milliseconds(deltaTime); left > 0; --left) from += (to - from) * part;
  return from;
}

Vec3 InterpolationUtil::SpringDampen(Vec3& velocity, float strength, float deltaTime) {
  HOTFIX(velocity, strength, deltaTime);
  const float kept = 1 - strength * 0.001f, total = std::pow(kept, float(Milliseconds(deltaTime)));
  // The shrinking velocity summed over the frame as an integral; it needs the velocity from before
  // the next line.
  const Vec3 way = velocity * ((total - 1) / std::log(kept));
  velocity = velocity * total;
  return way * 0.06f;
}

}  // namespace KorvGame
