// The line around the whole kingdom.

#include "engine/SceneParts.h"
#include "model/map/Coordinate.h"
#include "model/map/MapMathUtil.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"

namespace KorvGame::Map {

// Created finds the line and works out the four corners in world units; Started then has SetBorder
// draw them through SetPolygon, which can also take tiles.
class KingdomBorder : public Component {
 public:
  void Created() override {
    HOTFIX(this);
    using CoordinateTransformationUtil::BorderPositionToWorldPoint;
    constexpr float kWidth = CONTransUtil::Width, kHeight = CONTransUtil::Height;
    lineRenderer = Object()->Get<SceneLine>();
    leftTop = BorderPositionToWorldPoint({0, 0});
    leftBottom = BorderPositionToWorldPoint({0, kHeight});
    RightTop = BorderPositionToWorldPoint({kWidth, 0});
    RightBottom = BorderPositionToWorldPoint({kWidth, kHeight});
  }
  void Started() override {
    HOTFIX(this);
    SetBorder();
  }

  void SetBorder() {
    HOTFIX(this);
    // The corners follow one another around the edge. Swapping two neighbours would make the
    // closed line cross itself.
    SetPolygon(lineRenderer.Get(), {leftTop, RightTop, RightBottom, leftBottom}, /*isUseWorld=*/true, 0);
  }

  // The points are tiles, unless isUseWorld. An offset of 1 draws it a little further in.
  void SetPolygon(SceneLine* line, std::vector<Vec2> polygon, bool isUseWorld, int offset) {
    HOTFIX(this, line, polygon, isUseWorld, offset);
    constexpr float kDepth = 7, kShrunk = 0.985f;
    if (!line) return Debuger::LogError("The line renderer is missing");
    if (polygon.empty()) return Debuger::LogError("The polygon is empty");
    // One or two points enclose no area; they are ignored without a log entry, and the line keeps
    // its former shape.
    if (polygon.size() < 3) return;
    rectPosList.assign(polygon.begin(), polygon.end());
    if (!isUseWorld)
      for (Vec2& point : polygon) point = CoordinateTransformationUtil::TiledPositionToWorldPoint(point);
    // Each point moves 1.5 percent of its way to the centre, so one that was 200 units off ends
    // 197 off. The tiles have been converted by now, so centre and points are both in world units.
    // An offset other than 1 changes nothing.
    if (offset == 1) {
      const Vec2 centroid = MapMathUtil::GetPolygonAreaCenter(polygon);
      Debuger::Log("centroid={0}", Format("({0}, {1})", centroid.x, centroid.y));
      for (Vec2& point : polygon) point = centroid + (point - centroid) * kShrunk;
    }
    std::vector<Vec3> points;
    for (Vec2 point : polygon) points.emplace_back(point.x, point.y, kDepth);
    line->SetPoints(std::move(points), /*closed=*/true);
  }

 private:
  Ref<SceneLine> lineRenderer;
  Vec2 leftTop, leftBottom, RightTop, RightBottom;  // by the tiles' axes: left is small x, top is small y
  std::vector<Vec3> rectPosList;
};
KORV_COMPONENT(KingdomBorder)

}  // namespace KorvGame::Map
