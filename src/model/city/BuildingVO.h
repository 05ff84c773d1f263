#pragma once
// One wish about a building, as it travels between the city and the windows of construction, upgrade and details.

#include <memory>

#include "engine/Math.h"

namespace KorvGame {

enum class BuildOperationType { Null = 0, Construct = 1, Upgrade = 2, Remove = 3, CancleUpgrade = 4 };

struct BuildingVO {
  int buildID = 0;   // the server's number
  int configID = 0;  // of its level row; for a construction the row of level 0
  int buildLv = 0;
  int buildType = 0;
  int positionID = 0;  // the plot
  Vec3 position;       // where the camera looks
  BuildOperationType state = BuildOperationType::Null;
  bool isFixed = false;
};
using BuildingVOPtr = std::shared_ptr<BuildingVO>;

}  // namespace KorvGame
