/*
 * Turns a count of icons into positions on a grid whose middle is the origin.
 */
#include "ui/GridFormationTool.h"

#include "util/Hotfix.h"

namespace KorvGame {

GridFormationTool::GridFormationTool(float offsetX, float offsetY, int maxNumPerRow)
    : offsetX(offsetX), offsetY(-offsetY), maxNumPerRow(std::max(maxNumPerRow, 1)) {
  HOTFIX_CONSTRUCTED(this, offsetX, offsetY, maxNumPerRow);
}

std::vector<Vec3> GridFormationTool::Calc(int count) const {
  HOTFIX(this, count);
  std::vector<Vec3> places;
  const int rows = (count + maxNumPerRow - 1) / maxNumPerRow;
  for (int i = 0; i < count; ++i) {
    // With 5 icons and 3 in a row, the second row has inRow 2, so its icons stand at -0.5 and 0.5
    // times offsetX.
    const int row = i / maxNumPerRow, inRow = std::min(maxNumPerRow, count - row * maxNumPerRow);
    places.push_back({offsetX * (i % maxNumPerRow - (inRow - 1) / 2.f), offsetY * (row - (rows - 1) / 2.f)});
  }
  return places;
}

}  // namespace KorvGame
