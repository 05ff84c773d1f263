#pragma once
// Stands in for what is still to be built. Each class goes as soon as the real one is there: the compiler then finds
// two of the name.

#include "model/map/MapRoot.h"

namespace KorvGame::Map::Interim {

struct MapBuildingEntityVO {
  bool IsProtected() const { return false; }
  void SetProtectedRemove() {}
};
struct MapBuildingEntity {
  std::shared_ptr<MapBuildingEntityVO> EntityVO() const { return nullptr; }
};
struct MapEntityMgr {
  static MapEntityMgr* Instance() {
    static MapEntityMgr mgr;
    return &mgr;
  }
  MapBuildingEntity* GetMapBuildingEntity(int serverID) { return nullptr; }
  SceneObject* MapTerrianRoot() { return MapRoot::MapTerrianRoot.Get(); }
};
struct MapDataUtil {
  static bool IsUnionSuperMine(int childType) { return childType >= 4 && childType <= 7; }
};

}  // namespace KorvGame::Map::Interim

namespace KorvGame::Map {
using namespace Interim;
}
