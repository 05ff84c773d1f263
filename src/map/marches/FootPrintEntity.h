#pragma once

#include "map/UVMoveTile.h"
#include "model/map/MapDataUtil.h"
#include "model/military/MarchRootVO.h"

namespace KorvGame::Map {

// A march's route: a strip whose marks flow towards the target, in the colour of friend or foe.
class FootPrintEntity : public Entity::Entity<MarchRootVO> {
 public:
  void Create(MarchRootVOPtr vo, LoadComplete loadComplete) override;
  void UpdateEntity(MarchRootVOPtr vo) override;
  void ReverseLine();
  void ResetSpeed();
  static Color GetLineColor(FootPrintType type);

 protected:
  std::string GetResPath() override;
  void InitEntity() override;

 private:
  Ref<UVMoveTile> _uvMoveTile;
};

float DegreesOf(Vec2 direction);  // from -90 up to 270; 0 for none

}  // namespace KorvGame::Map
