#pragma once
// What a person who looks at a window would read there, and what he would take for a mistake.

#include <optional>
#include <string>
#include <vector>

#include "engine/Text.h"

namespace KorvGame {

std::vector<Label*> VisibleLabels(SceneObject* window);  // that say something
std::string PlaceOf(const SceneObject* node);            // as the driver's commands name it
std::vector<std::string> FaultsOf(SceneObject* window);
std::vector<SceneObject*> OpenWindows();  // in drawing order
// The names of those open windows (lowest first) that no full one covers, and of the pages within them.
std::vector<std::string> WindowsInSight(const std::vector<SceneObject*>& open);

// Where he would put his finger, in the screen's pixels.
Vec2 MiddleOf(SceneObject* target);
std::optional<Vec2> ButtonOf(SceneObject* window, const char* pattern);  // the first of such a name that nothing hides
std::optional<Vec2> LeavingButtonOf(SceneObject* window);                // its back button, or else its close button
std::optional<Vec2> WayOutOf(SceneObject* window);                       // that, or else a place beside it

}  // namespace KorvGame
