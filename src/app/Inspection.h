#pragma once
// What a person who looks at a window would read there, and what he would take for a mistake.

#include <string>
#include <vector>

#include "engine/Text.h"

namespace KorvGame {

std::vector<Label*> VisibleLabels(SceneObject* window);  // that say something
std::string PlaceOf(const SceneObject* node);            // as the driver's commands name it
std::vector<std::string> FaultsOf(SceneObject* window);
// The names of those open windows (lowest first) that no full one covers, and of the pages within them.
std::vector<std::string> WindowsInSight(const std::vector<SceneObject*>& open);

}  // namespace KorvGame
