#pragma once
// The throne, or one of its guards.

#include "map/BaseMapEntity.h"

namespace KorvGame::Map {

class KingdomBuildingEntity : public MapEntityOf<KingdomBuildingVO> {
 public:
  TileDataPtr UpdateTileData() override;

 protected:
  std::string GetResPath() override;
  void InitEntity() override;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::KingdomBuildingEntity;
}
