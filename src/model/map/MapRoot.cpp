/*
 * Finds the map scene's parts by their paths below this object and keeps them in static
 * references, reachable without a MapRoot.
 */
#include "model/map/MapRoot.h"

#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(MapRoot)

void MapRoot::Created() {
  HOTFIX(this);
  Map = Object()->Find("Map");
  MapEntityRoot = Object()->Find("Map/MapEntityRoot");
  MapMarchRoot = Object()->Find("Map/MapMarchRoot");
  MapTerrianRoot = Object()->Find("Map/MapTerrianRoot");
  WorldMap = Object()->Find("WorldMap");
  GlobalWorldMap = Object()->Find("GlobalWorldMap");
}

}  // namespace KorvGame
