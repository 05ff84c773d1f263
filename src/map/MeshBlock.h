#pragma once
// The ground is handled in blocks of 14 by 14 tiles: only the three by three around the camera's are there.

#include <string>
#include <vector>

#include "engine/Math.h"
#include "util/Hotfix.h"

namespace KorvGame {

class MeshBlock {
 public:
  static constexpr int PerBlockUnit = 14, Width = 1200, Height = 1200;

  MeshBlock(Vec2 start, Vec2 end) : StartPos(start), EndPos(end) { HOTFIX_CONSTRUCTED(this, start, end); }
  MeshBlock(int startX, int endX, int startY, int endY)
      : StartPos{float(startX), float(startY)}, EndPos{float(endX), float(endY)} {
    HOTFIX_CONSTRUCTED(this, startX, endX, startY, endY);
  }

  Vec2 StartPos, EndPos;

  MeshBlock Clone() const;  // without the neighbours that this one knows
  Vec2 GetBlockCenter() const;
  MeshBlock GetNineGridBlock() const;                       // 42 by 42 tiles, shifted where they would leave the map
  const std::vector<MeshBlock>& GetNineGridPerBlockList();  // the eight neighbours, on the map or not
  void ClearNineGrid();
  bool IsGridPointInBlock(Vec2 point) const;   // on its edges too
  MeshBlock InWhichNineGridBlock(Vec2 point);  // a neighbour; this one when none holds it
  static MeshBlock InWhichNearestMeshBlock(float x, float y);
  std::string ToString() const;

 private:
  std::vector<MeshBlock> neighbours_;
};

}  // namespace KorvGame
