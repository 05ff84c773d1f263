/*
 * Cuts the map's plane into squares of PerBlockUnit tiles and tells which square holds a point and
 * which lie around it. The eight neighbours are built at the first request and kept, so
 * InWhichNineGridBlock works on that stored list; after StartPos changes, ClearNineGrid has to be
 * called to have them built anew. Blocks come back as new objects whose own lists are still empty.
 */
#include "map/MeshBlock.h"

#include "util/Format.h"
#include "util/Hotfix.h"

namespace KorvGame {
namespace {

MeshBlock SquareAt(Vec2 start, float side = MeshBlock::PerBlockUnit) {
  return {start, start + Vec2{side, side}};
}

}  // namespace

MeshBlock MeshBlock::Clone() const {
  HOTFIX(this);
  return {StartPos, EndPos};
}

Vec2 MeshBlock::GetBlockCenter() const {
  HOTFIX(this);
  return (StartPos + EndPos) / 2;
}

MeshBlock MeshBlock::GetNineGridBlock() const {
  HOTFIX(this);
  constexpr float kWindow = 3 * PerBlockUnit;
  // The last start that fits is 1200 - 42 = 1158: a block at 1190 would give 1176 and is drawn
  // back to it.
  return SquareAt({std::clamp(StartPos.x - PerBlockUnit, 0.f, Width - kWindow),
                   std::clamp(StartPos.y - PerBlockUnit, 0.f, Height - kWindow)},
                  kWindow);
}

const std::vector<MeshBlock>& MeshBlock::GetNineGridPerBlockList() {
  HOTFIX(this);
  if (neighbours_.empty())
    for (float y : {-1.f, 0.f, 1.f})
      for (float x : {-1.f, 0.f, 1.f})
        if (x != 0 || y != 0) neighbours_.push_back(SquareAt(StartPos + Vec2{x, y} * PerBlockUnit));
  return neighbours_;
}

void MeshBlock::ClearNineGrid() {
  HOTFIX(this);
  neighbours_.clear();
}

bool MeshBlock::IsGridPointInBlock(Vec2 point) const {
  HOTFIX(this, point);
  return point.x >= StartPos.x && point.x <= EndPos.x && point.y >= StartPos.y && point.y <= EndPos.y;
}

MeshBlock MeshBlock::InWhichNineGridBlock(Vec2 point) {
  HOTFIX(this, point);
  // Edges count as inside, so a point on a shared edge goes to the first neighbour in list order,
  // ahead of this block.
  for (const MeshBlock& neighbour : GetNineGridPerBlockList())
    if (neighbour.IsGridPointInBlock(point)) return neighbour;
  return Clone();
}

// The map's corners have blocks of their own.
MeshBlock MeshBlock::InWhichNearestMeshBlock(float x, float y) {
  HOTFIX(x, y);
  if ((x <= 0 || x >= Width) && (y <= 0 || y >= Height))
    return SquareAt({x <= 0 ? 0.f : Width - PerBlockUnit, y <= 0 ? 0.f : Height - PerBlockUnit});
  // Rounds down to a multiple of 14, below zero too: 30 gives 28, and -5 gives -14.
  return SquareAt(Vec2{std::floor(x / PerBlockUnit), std::floor(y / PerBlockUnit)} * PerBlockUnit);
}

std::string MeshBlock::ToString() const {
  HOTFIX(this);
  return Format(" [ ({0}, {1}) , ({2}, {3}) ] ", StartPos.x, StartPos.y, EndPos.x, EndPos.y);
}

}  // namespace KorvGame
