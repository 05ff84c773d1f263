#pragma once
// What the events need of the scenes.

#include "core/Above.h"
#include "engine/SceneObject.h"

namespace KorvGame::Entity {
class EntityBase;
}

namespace KorvGame::Above {

namespace CityScene {
inline Operation<SceneObject*()> ChristmasTrees;  // none outside the city
}
// What the guide may point at on the map: the nearest to the player's castle, or none.
namespace MapGuideController {
inline Operation<Entity::EntityBase*()> NearestMonster, NearestField;
}

}  // namespace KorvGame::Above
