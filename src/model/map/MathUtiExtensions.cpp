/*
 * Works out where segments cross and how near a line comes to a point, with plain 2D vectors. The
 * camera test builds a frame from the scene camera in interface points and passes it to the
 * rectangle test, which tries side after side with the segment test. The crossing comes back
 * through the reference parameter. The two circle tests share one projection and differ in whether
 * it is held to the segment.
 */
#include "model/map/MathUtiExtensions.h"

#include <numbers>

#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "model/map/MapMathUtil.h"

namespace KorvGame {
namespace {

// How far along the endless line its nearest point lies: 0 at the start, 1 at the end.
float NearestPart(Vec2 point, Vec2 start, Vec2 end) {
  const Vec2 along = end - start, from = point - start;
  const float squared = along.x * along.x + along.y * along.y;
  // Not held to 0 to 1: from (0,0) to (10,0), the point (15,3) gives 150 / 100 = 1.5. A line
  // without length gives 0, its start, instead of a division by zero.
  return squared > 0 ? (from.x * along.x + from.y * along.y) / squared : 0;
}

}  // namespace

MathUtiExtensions::Quadrilateral MathUtiExtensions::quad;

void MathUtiExtensions::Quadrilateral::SetQuadrilateral(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
  HOTFIX(this, a, b, c, d);
  A = a, B = b, C = c, D = d;
}

bool MathUtiExtensions::MainCameraRectIntersection(Vec2 pp, Vec2 p1, Vec2 p2, Vec2& intersection) {
  HOTFIX(pp, p1, p2, intersection);
  if (!GameCamera::SceneCamera) return false;
  const auto corner = [&camera = *GameCamera::SceneCamera](float x, float y) -> Vec2 {
    // Turns a part of the screen, 0 to 1, into -1 to 1 around the middle: 0.15 becomes -0.7.
    const Vec2 fromMiddle{(2 * x - 1) * camera.Aspect(), 2 * y - 1};
    return GameCameraMgr::Instance()->WorldPosToUIPos(camera.Object()->Position() + fromMiddle * camera.Size());
  };
  quad.SetQuadrilateral(corner(leftOffset, bottomOffset), corner(rightOffset, bottomOffset),
                        corner(rightOffset, upOffset), corner(leftOffset, upOffset));
  return RectLineIntersection(pp, quad, p1, p2, intersection);
}

bool MathUtiExtensions::RectLineIntersection(Vec2 pp, const Quadrilateral& q, Vec2 p1, Vec2 p2, Vec2& intersection) {
  HOTFIX(pp, q, p1, p2, intersection);
  const auto crosses = [&](Vec2 a, Vec2 b) { return LineIntersection(pp, p1, p2, a, b, intersection); };
  // Stops at the first side crossed, in the order A-B, B-C, C-D, D-A, which need not be the one
  // nearest to p1. A segment wholly inside crosses none.
  return crosses(q.A, q.B) || crosses(q.B, q.C) || crosses(q.C, q.D) || crosses(q.D, q.A);
}

bool MathUtiExtensions::LineIntersection(Vec2 pp, Vec2 p1, Vec2 p2, Vec2 p3, Vec2 p4, Vec2& intersection) {
  HOTFIX(pp, p1, p2, p3, p4, intersection);
  const auto overlap = [](float a, float b, float c, float d) {
    return std::max(a, b) >= std::min(c, d) && std::max(c, d) >= std::min(a, b);
  };
  if (!overlap(p1.x, p2.x, p3.x, p4.x) || !overlap(p1.y, p2.y, p3.y, p4.y)) return false;
  const Vec2 a = p2 - p1, b = p3 - p4, c = p1 - p3;
  const float f = a.y * b.x - a.x * b.y, d = b.y * c.x - b.x * c.y, e = a.x * c.y - a.y * c.x;
  // d / f is how far along p1 to p2 the crossing lies, e / f how far along p3 to p4. Both must be
  // 0 to 1, tested without dividing, for either sign of f. (0,0)-(4,0) against (1,-1)-(1,1) has f
  // 8, d 2, e 4: a quarter of the way, (1,0).
  const auto within = [f](float v) { return v >= std::min(f, 0.f) && v <= std::max(f, 0.f); };
  // f is 0 for parallel lines, so segments that lie on one another don't count as crossing.
  if (f == 0 || !within(d) || !within(e)) return false;
  intersection = p1 + a * (d / f);
  return true;
}

bool MathUtiExtensions::LineInterCircle(Vec2 center, double radius, Vec2 start, Vec2 end) {
  HOTFIX(center, radius, start, end);
  const Vec2 nearest = start + (end - start) * Engine::Clamp01(NearestPart(center, start, end));
  return radius >= (center - nearest).Length();
}

bool MathUtiExtensions::GetIncPointLineInterCircle(Vec2 center, double squaredRadius, Vec2 start, Vec2 end) {
  HOTFIX(center, squaredRadius, start, end);
  const Vec2 away = center - (start + (end - start) * NearestPart(center, start, end));
  return away.x * away.x + away.y * away.y <= squaredRadius;
}

Vec2 MathUtiExtensions::VerticalNormalize(Vec2 v) {
  HOTFIX(v);
  return v.Length() > 0 ? Vec2{-v.y, v.x} / v.Length() : Vec2();
}

float MathUtiExtensions::AngleFromPositiveXAxis(Vec2 v) {
  HOTFIX(v);
  // atan2 gives -180 to 180; adding 360 before the remainder lifts the negative half: straight
  // down is -90, so 270.
  return std::fmod(std::atan2(v.y, v.x) * 180 / std::numbers::pi_v<float> + 360, 360.f);
}

bool MathUtiExtensions::VectorInViewPort(Vec3 point, Vec3 start, Vec3 end) {
  HOTFIX(point, start, end);
  return false;
}
bool MathUtiExtensions::PointInSegment(Vec2 point, Vec2 a, Vec2 b) {
  HOTFIX(point, a, b);
  return MapMathUtil::PtInSegment(point, a, b);
}
bool MathUtiExtensions::PointInPolygon(Vec2 point, const std::vector<Vec2>& polygon) {
  HOTFIX(point, polygon);
  return MapMathUtil::PointInPolygon(point, polygon);
}

}  // namespace KorvGame
