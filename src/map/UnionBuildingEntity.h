#pragma once
// An alliance's castle, tower, magic mine or super mine on the map.

#include "map/BaseMapEntity.h"

namespace KorvGame::Map {

class UnionBuildingHUDComponent;

class UnionBuildingEntity : public MapEntityOf<UnionBuildingEntityVO> {
 public:
  void SetEntityVO(VOPtr vo) override;  // the one before follows the marches no longer
  TileDataPtr UpdateTileData() override;
  void Destroy(bool isDestroyData) override;

 protected:
  std::string GetResPath() override;
  void InitEntity() override;

 private:
  Ref<UnionBuildingHUDComponent> hud;
};

}  // namespace KorvGame::Map

namespace KorvGame {
using Map::UnionBuildingEntity;
}
