#pragma once
// Points, colours, rectangles and placements. x points right, y up.

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string_view>

namespace KorvGame::Engine {

struct Vec2 {
  float x = 0, y = 0;
  Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  Vec2 operator*(float f) const { return {x * f, y * f}; }
  Vec2 operator/(float f) const { return {x / f, y / f}; }
  Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  bool operator==(const Vec2&) const = default;
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  Vec3(Vec2 v) : x(v.x), y(v.y) {}
  operator Vec2() const { return {x, y}; }
  Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  Vec3& operator-=(Vec3 o) { return *this = *this - o; }
  bool operator==(const Vec3&) const = default;
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

inline Vec3 Lerp(Vec3 a, Vec3 b, float t) {
  return a + (b - a) * t;
}
inline float Lerp(float a, float b, float t) {
  return a + (b - a) * t;
}
inline float Clamp01(float f) {
  return std::clamp(f, 0.f, 1.f);
}

inline bool NearlyEqual(float a, float b) {  // but for rounding
  return std::abs(a - b) <= std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 1e-6f);
}

// A step of a movement that eases to its target within about "time" seconds and never swings beyond it. The velocity
// is kept between steps; the largest speed is in units a second.
float EaseToward(float now, float target, float& velocity, float time, float seconds, float fastest = INFINITY);
Vec3 EaseToward(Vec3 now, Vec3 target, Vec3& velocity, float time, float seconds, float fastest = INFINITY);

// Channels from 0 to 1.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  static constexpr Color Hex(uint32_t rrggbbaa) {
    return {(rrggbbaa >> 24) / 255.f, (rrggbbaa >> 16 & 255) / 255.f, (rrggbbaa >> 8 & 255) / 255.f,
            (rrggbbaa & 255) / 255.f};
  }
  static std::optional<Color> Read(std::string_view digits);  // RRGGBB or RRGGBBAA
  Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  bool operator==(const Color&) const = default;
};
inline Color Lerp(const Color& a, const Color& b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

struct Rect {
  float x = 0, y = 0, w = 0, h = 0;  // x, y: the lower left corner
  bool Contains(Vec2 p) const { return p.x >= x && p.x <= x + w && p.y >= y && p.y <= y + h; }
  Vec2 Center() const { return {x + w / 2, y + h / 2}; }
  // Lower left, upper left, upper right, lower right.
  std::array<Vec2, 4> Corners() const { return {{{x, y}, {x, y + h}, {x + w, y + h}, {x + w, y}}}; }
  bool operator==(const Rect&) const = default;
};

// A box that grows around points; empty at first.
struct Bounds {
  Vec3 min, max;
  bool empty = true;
  void Add(Vec3 p) {
    if (empty) min = max = p, empty = false;
    min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
    max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
  }
  void Add(const Bounds& b) {
    if (!b.empty) Add(b.min), Add(b.max);
  }
  Vec3 Center() const { return (min + max) * 0.5f; }
  Vec3 Size() const { return max - min; }
};

// Where an object stands: three axes and an origin.
struct Placement {
  Vec3 ax{1, 0, 0}, ay{0, 1, 0}, az{0, 0, 1}, origin;
  static Placement Of(Vec3 position, Vec3 degrees, Vec3 scale);
  Vec3 Turn(Vec3 v) const { return ax * v.x + ay * v.y + az * v.z; }
  Vec3 Apply(Vec3 p) const { return Turn(p) + origin; }
  Placement operator*(const Placement& inner) const {
    return {Turn(inner.ax), Turn(inner.ay), Turn(inner.az), Apply(inner.origin)};
  }
  Placement Inverse() const;
  Vec3 Scale() const { return {ax.Length(), ay.Length(), az.Length()}; }
  float Volume() const;  // of the unit cube; below 0 when mirrored, 0 when squeezed flat
  // The reverse of Of. What the three held before tells which axis is mirrored, and small errors leave it alone.
  void Split(Vec3& position, Vec3& degrees, Vec3& scale) const;
  bool operator==(const Placement&) const = default;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::Bounds;
using Engine::Color;
using Engine::Rect;
using Engine::Vec2;
using Engine::Vec3;
}  // namespace KorvGame
