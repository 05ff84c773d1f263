#pragma once
// Flat geometry of what is seen: where a line leaves the screen, and whether one passes near the camera.

#include <vector>

#include "engine/Math.h"

namespace KorvGame {

class MathUtiExtensions {
 public:
  // The part of the screen that no bar of the main screen covers, from its lower left corner.
  static constexpr float leftOffset = 0.15f, rightOffset = 0.75f, upOffset = 0.7f, bottomOffset = 0.22f;

  struct Quadrilateral {
    Vec2 A, B, C, D;
    void SetQuadrilateral(Vec2 a, Vec2 b, Vec2 c, Vec2 d);
  };

  // Where the segment from p1 to p2 crosses; "intersection" stays as it is when it doesn't. Nothing reads pp.
  static bool MainCameraRectIntersection(Vec2 pp, Vec2 p1, Vec2 p2, Vec2& intersection);  // points of the interface
  static bool RectLineIntersection(Vec2 pp, const Quadrilateral& quadrilateral, Vec2 p1, Vec2 p2, Vec2& intersection);
  static bool LineIntersection(Vec2 pp, Vec2 p1, Vec2 p2, Vec2 p3, Vec2 p4, Vec2& intersection);

  static bool LineInterCircle(Vec2 center, double radius, Vec2 start, Vec2 end);  // the segment comes that near
  static bool GetIncPointLineInterCircle(Vec2 center, double squaredRadius, Vec2 start, Vec2 end);  // the endless line

  static Vec2 VerticalNormalize(Vec2 v);        // a quarter turn to the left, of length 1
  static float AngleFromPositiveXAxis(Vec2 v);  // degrees to the left, from 0 up to 360

  static bool VectorInViewPort(Vec3 point, Vec3 start, Vec3 end);  // never
  static bool PointInSegment(Vec2 point, Vec2 a, Vec2 b);
  static bool PointInPolygon(Vec2 point, const std::vector<Vec2>& polygon);

 private:
  static Quadrilateral quad;
};

}  // namespace KorvGame
