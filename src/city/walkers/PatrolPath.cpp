/*
 * Turns the scene's path components into named lists of points for the walkers. PathMgr collects
 * the paths below it once and initializes them whenever it is enabled. This must come before
 * PatrolMgr's Load, whose walkers find their ways by name.
 */
#include "city/walkers/PatrolPath.h"

#include "assets/PackageFormat.h"
#include "city/walkers/PatrolMgr.h"
#include "util/Settings.h"

namespace KorvGame {

KORV_COMPONENT(PatrolPath)
KORV_COMPONENT(PathMgr)

void PatrolPath::Settings(Fields& fields) {
  fields("nodes", nodes)("pathColor", pathColor)("pathVisible", pathVisible)("pathName", pathName);
}

MoveBase::Points PatrolPath::Find(const std::string& name) {
  HOTFIX(name);
  const auto found = paths.find(PackageFormat::Lower(name));
  return found == paths.end() ? nullptr : found->second;
}

void PatrolPath::OnInit() {
  HOTFIX(this);
  std::vector<Vec3> points;
  // The floats pair up as x and y, and an odd one at the end is dropped: {1, 2, 3, 4, 5} gives (1,
  // 2) and (3, 4).
  for (size_t i = 1; i < nodes.size(); i += 2) points.push_back({nodes[i - 1], nodes[i]});
  // Draw takes a copy and must come first, because points is moved away next.
  Draw(points);
  paths.try_emplace(PackageFormat::Lower(pathName), MoveBase::Way(std::move(points)));
}

void PatrolPath::Draw(std::vector<Vec3> points) {
  HOTFIX(this, points);
  if (!pathVisible || points.size() < 2 || !Settings::IsOn("ShowPaths")) return;
  auto* line = Object()->GetOrAdd<SceneLine>();
  line->SetPoints(std::move(points));
  line->SetColor(pathColor);
  line->SetSortingOrder(10);
}

void PathMgr::Enabled() {
  HOTFIX(this);
  if (_paths.empty())
    for (PatrolPath* path : Object()->GetAllBelow<PatrolPath>()) _paths.push_back(path);
  for (const auto& path : _paths)
    if (path) path->OnInit();
  PatrolMgr::Instance()->Load();
}

}  // namespace KorvGame
