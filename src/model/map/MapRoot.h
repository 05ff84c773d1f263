#pragma once
// On the map scene's root: where its parts hang. They stay known until the next map scene is made.

#include "engine/SceneObject.h"

namespace KorvGame {

class MapRoot : public Component {
 public:
  static inline Ref<SceneObject> Map, MapEntityRoot, MapMarchRoot, MapTerrianRoot;
  static inline Ref<SceneObject> WorldMap;        // the kingdom at a glance
  static inline Ref<SceneObject> GlobalWorldMap;  // all kingdoms

  void Created() override;
};

}  // namespace KorvGame
