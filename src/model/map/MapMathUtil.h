#pragma once
// Flat geometry for borders and territories.

#include <vector>

#include "engine/Math.h"

namespace KorvGame::MapMathUtil {

bool PtInSegment(float x, float y, float ax, float ay, float bx, float by);  // roughly, on slanted ones
bool PtInSegment(Vec2 p, Vec2 a, Vec2 b);
bool PointInPolygon(Vec2 currentPoint, const std::vector<Vec2>& polygon);
Vec2 Centroid(const std::vector<Vec2>& path);                // the mean of its points
Vec2 GetPolygonAreaCenter(const std::vector<Vec2>& points);  // of three points or more
float Area(Vec2 p0, Vec2 p1, Vec2 p2);  // twice the triangle's; above 0 when they turn counter-clockwise
Vec2 ClampVector2(Vec2 origin, Vec2 start, Vec2 end);
void ClampVector2(Vec2* origin, Vec2 start, Vec2 end);

}  // namespace KorvGame::MapMathUtil
