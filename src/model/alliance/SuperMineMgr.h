#pragma once

#include "core/PlayerStore.h"
#include "model/map/TileData.h"

namespace KorvGame {

// The super mine whose window is open, or was last.
class SuperMineMgr : public PlayerStore<SuperMineMgr> {
 public:
  int CurClickBuildID = 0;
  bool IsCollect = false;  // the player gathers there
  Map::TileDataPtr CurTileData;
};

}  // namespace KorvGame
