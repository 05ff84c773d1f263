/*
 * Answers questions of flat geometry by float arithmetic alone, with no state; a polygon is a list
 * of corners in order round the border, the last joined to the first.
 */
#include "model/map/MapMathUtil.h"

#include "util/Hotfix.h"

namespace KorvGame::MapMathUtil {

bool PtInSegment(float x, float y, float ax, float ay, float bx, float by) {
  HOTFIX(x, y, ax, ay, bx, by);
  const auto between = [](float v, float a, float b) { return v >= std::min(a, b) && v <= std::max(a, b); };
  if (!between(x, ax, bx) || !between(y, ay, by)) return false;
  // An upright or level segment fills its whole box, so a point that passed the box test is on it.
  if (ax == bx || ay == by) return true;
  // Compares slopes from a: on (0,0) to (10,10), the point (5,5.4) differs by 0.08 and passes,
  // (5,5.6) by 0.12 and fails.
  return x != ax && std::abs((by - ay) / (bx - ax) - (y - ay) / (x - ax)) < 0.1f;
}
bool PtInSegment(Vec2 p, Vec2 a, Vec2 b) {
  HOTFIX(p, a, b);
  return PtInSegment(p.x, p.y, a.x, a.y, b.x, b.y);
}

// A line from the point to the right crosses the border an odd number of times.
bool PointInPolygon(Vec2 p, const std::vector<Vec2>& polygon) {
  HOTFIX(p, polygon);
  bool isInside = false;
  for (size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++) {
    const Vec2 a = polygon[i], b = polygon[before];
    // A level edge fails the first test, so the division is never by zero.
    if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (p.y - a.y) * (b.x - a.x) / (b.y - a.y)) isInside = !isInside;
  }
  return isInside;
}

Vec2 Centroid(const std::vector<Vec2>& path) {
  HOTFIX(path);
  Vec2 sum;
  for (Vec2 p : path) sum += p;
  // Needs at least one point.
  return sum / float(path.size());
}

float Area(Vec2 p0, Vec2 p1, Vec2 p2) {
  HOTFIX(p0, p1, p2);
  return (p1.x - p0.x) * (p2.y - p1.y) - (p1.y - p0.y) * (p2.x - p1.x);
}

Vec2 GetPolygonAreaCenter(const std::vector<Vec2>& points) {
  HOTFIX(points);
  Vec2 sum;
  float whole = 0;
  for (size_t i = 1; i + 1 < points.size(); ++i) {
    // Fans out from the first corner. Areas are signed, so parts outside a hollow border cancel;
    // their doubling cancels against whole.
    const float area = Area(points[0], points[i], points[i + 1]);
    whole += area;
    sum += (points[0] + points[i] + points[i + 1]) * (area / 3);
  }
  return sum / whole;
}

Vec2 ClampVector2(Vec2 origin, Vec2 start, Vec2 end) {
  HOTFIX(origin, start, end);
  const auto clamp = [](float v, float low, float high) { return v < low ? low : v > high ? high : v; };
  return {clamp(origin.x, start.x, end.x), clamp(origin.y, start.y, end.y)};
}
void ClampVector2(Vec2* origin, Vec2 start, Vec2 end) {
  HOTFIX(origin, start, end);
  *origin = ClampVector2(*origin, start, end);
}

}  // namespace KorvGame::MapMathUtil
