#pragma once
// What the city's stores need of its scene.

#include "core/Above.h"

namespace KorvGame {

class CityHUDComponent;

namespace Above {

namespace CitySceneController {
inline Operation<bool()> IsSceneEntityInit;  // buildings stand, and follow what the server says
}

namespace CityHUDComponent {
inline Operation<void(KorvGame::CityHUDComponent*)> RefreshUpgrade;
}

}  // namespace Above
}  // namespace KorvGame
