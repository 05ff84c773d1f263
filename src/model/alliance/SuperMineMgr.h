#pragma once

#include "model/map/TileData.h"
#include "util/Singleton.h"

namespace KorvGame {

// The super mine whose window is open, or was last.
class SuperMineMgr : public Singleton<SuperMineMgr> {
 public:
  int CurClickBuildID = 0;
  bool IsCollect = false;  // the player gathers there
  Map::TileDataPtr CurTileData;
};

}  // namespace KorvGame
