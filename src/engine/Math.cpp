/*
 * Works out eased movement, colour codes and placements. Both forms of EaseToward share one spring
 * step and then stop at the target where that step would go past it. Placement::Of builds three
 * scaled axes from angles and sizes, and Split takes them apart again, guided by the values its
 * caller held before. Inverse and Split ask Volume whether the axes are flattened or mirrored.
 */
#include "engine/Math.h"

#include <charconv>

namespace KorvGame::Engine {
namespace {

// Quarter turns are exact, so that a mirrored picture keeps whole coordinates.
void SinCos(float degrees, float& s, float& c) {
  const float quarters = degrees / 90;
  if (quarters == std::floor(quarters)) {
    static constexpr float kSin[] = {0, 1, 0, -1};
    // Adding 4 lifts negative remainders into range: -90 degrees is -1 quarters, -1 + 4 = 3, so
    // the sine is -1 and the cosine, one entry on, is 0.
    const int q = int(std::fmod(quarters, 4.f) + 4) % 4;
    s = kSin[q], c = kSin[(q + 1) % 4];
    return;
  }
  const float radians = degrees * 0.017453292519943295f;
  s = std::sin(radians), c = std::cos(radians);
}

constexpr float kDegrees = 57.29577951308232f;

float Size(float f) {
  return std::abs(f);
}
float Size(Vec3 v) {
  return v.Length();
}

// A critically damped spring, solved for the whole step, so that long frames neither shake nor burst it.
template <class T>
T Spring(T now, T target, T& velocity, float time, float seconds, float fastest) {
  if (seconds <= 0) return now;
  time = std::max(time, 1e-4f);
  // With time 0.5 and a start from rest, stiff is 4; after 0.5 seconds left is about 0.135, and 3
  // * 0.135, some 41 percent of the way, remains.
  const float stiff = 2 / time, left = std::exp(-stiff * seconds);
  T away = now - target;
  const float most = fastest * time, far = Size(away);
  // A far target is replaced by a nearer one in the same direction, which bounds the speed.
  if (far > most) away = away * (most / far);
  const T goal = now - away;
  const T pull = velocity + away * stiff;
  velocity = (velocity - pull * (stiff * seconds)) * left;
  return goal + (away + pull * seconds) * left;
}

}  // namespace

float EaseToward(float now, float target, float& velocity, float time, float seconds, float fastest) {
  const float next = Spring(now, target, velocity, time, seconds, fastest);
  // Equal answers mean that the step went past: from 0 to 10, a next of 10.2 gives true twice, so
  // 10 is returned and the speed dropped.
  if ((target > now) != (next > target)) return next;
  velocity = 0;
  return target;
}

Vec3 EaseToward(Vec3 now, Vec3 target, Vec3& velocity, float time, float seconds, float fastest) {
  const Vec3 next = Spring(now, target, velocity, time, seconds, fastest);
  const Vec3 way = target - now, beyond = next - target;
  if (way.x * beyond.x + way.y * beyond.y + way.z * beyond.z <= 0) return next;
  velocity = {};
  return target;
}

std::optional<Color> Color::Read(std::string_view digits) {
  uint32_t code = 0;
  const char* end = digits.data() + digits.size();
  if ((digits.size() != 6 && digits.size() != 8) || std::from_chars(digits.data(), end, code, 16).ptr != end) return {};
  return Hex(digits.size() == 6 ? code << 8 | 255 : code);
}

// Turned about z, then x, then y.
Placement Placement::Of(Vec3 position, Vec3 degrees, Vec3 scale) {
  Placement p;
  p.origin = position;
  if (degrees == Vec3()) {
    p.ax = {scale.x, 0, 0}, p.ay = {0, scale.y, 0}, p.az = {0, 0, scale.z};
    return p;
  }
  float sx, cx, sy, cy, sz, cz;
  SinCos(degrees.x, sx, cx), SinCos(degrees.y, sy, cy), SinCos(degrees.z, sz, cz);
  p.ax = Vec3(cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz) * scale.x;
  p.ay = Vec3(-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz) * scale.y;
  p.az = Vec3(sy * cx, -sx, cy * cx) * scale.z;
  return p;
}

float Placement::Volume() const {
  return ax.x * (ay.y * az.z - az.y * ay.z) - ay.x * (ax.y * az.z - az.y * ax.z) + az.x * (ax.y * ay.z - ay.y * ax.z);
}

// What is squeezed flat can't be undone: everything then lands on the origin.
Placement Placement::Inverse() const {
  const double volume = Volume();
  Placement p;
  if (volume == 0) {
    p.ax = p.ay = p.az = {};
    return p;
  }
  const double f = 1 / volume;
  auto cross = [f](Vec3 a, Vec3 b) {
    return Vec3(float((double(a.y) * b.z - double(a.z) * b.y) * f), float((double(a.z) * b.x - double(a.x) * b.z) * f),
                float((double(a.x) * b.y - double(a.y) * b.x) * f));
  };
  const Vec3 r0 = cross(ay, az), r1 = cross(az, ax), r2 = cross(ax, ay);
  p.ax = {r0.x, r1.x, r2.x}, p.ay = {r0.y, r1.y, r2.y}, p.az = {r0.z, r1.z, r2.z};
  // Turn already uses the inverted axes here, so they must be set first.
  p.origin = -p.Turn(origin);
  return p;
}

void Placement::Split(Vec3& position, Vec3& degrees, Vec3& scale) const {
  auto sign = [](float f) { return f < 0 ? -1.f : 1.f; };
  Vec3 s = Scale();
  s = {s.x * sign(scale.x), s.y * sign(scale.y), s.z * sign(scale.z)};
  // Lengths carry no sign, so the old signs are reused; if their product contradicts the volume, x
  // is flipped to agree.
  if (Volume() * s.x * s.y * s.z < 0) s.x = -s.x;
  auto unit = [](Vec3 v, float length) { return length == 0 ? Vec3() : v * (1 / length); };
  const Vec3 x = unit(ax, s.x), y = unit(ay, s.y), z = unit(az, s.z);
  Vec3 d;
  // z.y is minus the sine of the x angle. Near 1 or -1 the turns about y and z fall together, so z
  // is set to 0 and y takes it all.
  if (std::abs(z.y) < 0.99999f)
    d = {std::asin(-z.y), std::atan2(z.x, z.z), std::atan2(x.y, y.y)};
  else
    d = {z.y < 0 ? 1.5707963f : -1.5707963f, std::atan2(-x.z, x.x), 0};
  d = d * kDegrees;
  // Small errors of the way there and back must not add up: what is nearly as before stays as it was.
  auto settle = [](float now, float& kept, float error) {
    if (std::abs(now - kept) > error) kept = now;
  };
  auto angle = [&](float now, float& kept) {
    // Angles are compared around the circle: 359.9999 against a kept 0 differs by 0.0001, and 0
    // stays.
    if (std::abs(std::remainder(now - kept, 360.f)) > 1e-3f) kept = now;
  };
  position = origin;
  angle(d.x, degrees.x), angle(d.y, degrees.y), angle(d.z, degrees.z);
  settle(s.x, scale.x, std::abs(s.x) * 1e-5f);
  settle(s.y, scale.y, std::abs(s.y) * 1e-5f);
  settle(s.z, scale.z, std::abs(s.z) * 1e-5f);
}

}  // namespace KorvGame::Engine
