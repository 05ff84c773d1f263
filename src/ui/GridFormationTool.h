#pragma once
// Places for a number of icons in rows; every row is centred, also a short last one.

#include <vector>

#include "engine/Math.h"

namespace KorvGame {

class GridFormationTool {
 public:
  GridFormationTool(float offsetX, float offsetY, int maxNumPerRow);
  std::vector<Vec3> Calc(int count) const;  // in reading order, around the middle

 private:
  float offsetX, offsetY;  // rows go downwards
  int maxNumPerRow;
};

}  // namespace KorvGame
