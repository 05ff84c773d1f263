/*
 * Finds a way across a grid of square cells laid round the object. Find picks the colliders that
 * block, Search runs A* over the cells, and Find turns the result back into points, keeping only
 * the two ends and the turns. All this happens in one go in the frame after StartPath, and the
 * callback gets either the points or an error.
 */
#include "city/walkers/PathFinder.h"

#include <queue>

#include "engine/App.h"
#include "engine/SceneParts.h"
#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(PathFinder)

namespace {
bool Covers(const SceneCollider* shape, Vec3 point) {
  const Vec3 local = shape->Object()->ToLocal(point);
  return shape->Contains({local.x, local.y});
}
}  // namespace

void PathFinder::Settings(Fields& fields) {
  fields("area", size)("step", step);
}

// Points outside the area fall into the nearest border cell. With the default sizes, an x of 1
// right of the object gives 19 / 0.3, so cell 63, whose middle PointOf puts at 1.05. The area must
// be at least one step wide and high, since clamp needs a valid range.
PathFinder::Cell PathFinder::CellAt(Vec3 point) const {
  HOTFIX(this, point);
  const Vec3 from = point - Object()->Position();
  const auto cell = [this](float at, float whole) {
    return std::clamp(int((at + whole / 2) / step), 0, int(whole / step) - 1);
  };
  return {cell(from.x, size.x), cell(from.y, size.y)};
}

Vec3 PathFinder::PointOf(Cell cell) const {
  HOTFIX(this, cell);
  const Vec3 at = Object()->Position();
  return {at.x - size.x / 2 + (float(cell.x) + 0.5f) * step, at.y - size.y / 2 + (float(cell.y) + 0.5f) * step, at.z};
}

uint16_t PathFinder::StartPath(Vec3 from, Vec3 to, Delegate<void(const Path&)> found) {
  HOTFIX(this, from, to, found);
  const uint16_t id = ++last_;
  // If the finder is gone by then, found is not called.
  App::Get().CallNextFrame([self = Ref<PathFinder>(this), from, to, found, id] {
    if (!self) return;
    Path path = self->Find(from, to);
    path.id = id;
    found(path);
  });
  return id;
}

PathFinder::Path PathFinder::Find(Vec3 from, Vec3 to) const {
  HOTFIX(this, from, to);
  // Who comes out of a building, or goes into one, may cross it.
  std::vector<SceneCollider*> obstacles;
  for (SceneCollider* shape : SceneCollider::All())
    if (shape->Object()->Tag() == "CityBuild" && !Covers(shape, from) && !Covers(shape, to)) obstacles.push_back(shape);

  const std::vector<Cell> cells = Search(CellAt(from), CellAt(to), obstacles);
  if (cells.empty()) return {.error = "There is no way"};
  Path path{.points = {from}};
  // Of the cells (0,0), (1,1), (2,2), (3,2) only (2,2) is kept, where the step changes from (1,1)
  // to (1,0). The first and last cells give way to the exact from and to.
  for (size_t i = 1; i + 1 < cells.size(); ++i) {
    const Cell &a = cells[i - 1], &b = cells[i], &c = cells[i + 1];
    if (b.x - a.x != c.x - b.x || b.y - a.y != c.y - b.y) path.points.push_back(PointOf(b));  // only where it turns
  }
  path.points.push_back(to);
  return path;
}

// The cheapest way so far is followed first. Empty when all of them end.
std::vector<PathFinder::Cell> PathFinder::Search(Cell from, Cell to,
                                                 const std::vector<SceneCollider*>& obstacles) const {
  HOTFIX(this, from, to, obstacles);
  struct Seen {
    float cost = INFINITY;
    Cell before{-1, -1};
    signed char isFree = -1;  // not looked at yet
  };
  const int width = int(size.x / step), height = int(size.y / step);
  std::vector<Seen> seen(size_t(width) * height);
  const auto at = [&](Cell cell) -> Seen& { return seen[size_t(cell.y) * width + cell.x]; };
  // A cell is tested against the obstacles at most once, by its middle point. Cells off the grid
  // count as blocked.
  const auto isFree = [&](Cell cell) {
    if (cell.x < 0 || cell.y < 0 || cell.x >= width || cell.y >= height) return false;
    signed char& known = at(cell).isFree;
    if (known < 0)
      known = std::ranges::none_of(obstacles, [point = PointOf(cell)](auto* shape) { return Covers(shape, point); });
    return bool(known);
  };
  // The straight distance never exceeds the real cost, so when the goal is first taken from the
  // queue, its way is the cheapest.
  const auto left = [&](Cell cell) { return std::hypot(float(to.x - cell.x), float(to.y - cell.y)); };

  using Step = std::pair<float, int>;  // the whole way's least cost, and the cell's place
  std::priority_queue<Step, std::vector<Step>, std::greater<>> open;
  at(from).cost = 0;
  open.push({left(from), from.y * width + from.x});
  while (!open.empty()) {
    const Cell here{open.top().second % width, open.top().second / width};
    open.pop();
    if (here == to) break;
    for (int dy = -1; dy <= 1; ++dy)
      for (int dx = -1; dx <= 1; ++dx) {
        const Cell next{here.x + dx, here.y + dy};
        const float cost = at(here).cost + std::hypot(float(dx), float(dy));
        // A cell is queued again when a cheaper way to it turns up. Its older entry then comes out
        // later and improves nothing.
        if (!isFree(next) || cost >= at(next).cost) continue;
        at(next).cost = cost;
        at(next).before = here;
        open.push({cost + left(next), next.y * width + next.x});
      }
  }
  std::vector<Cell> way;
  // The start keeps {-1, -1} as its before, since no cost is below 0, and that ends the walk back
  // from the goal.
  if (at(to).cost < INFINITY)
    for (Cell cell = to; cell.x >= 0; cell = at(cell).before) way.insert(way.begin(), cell);
  return way;
}

}  // namespace KorvGame
