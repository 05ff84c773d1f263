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
std::vector<SceneObject*> OpenWindows();     // in drawing order
std::vector<SceneObject*> WindowsInSight();  // the open ones that no full one covers
// What it says, line by line as on the screen and each row of a list in one, its clocks in whole minutes.
// In parentheses: what can't be tapped at the moment.
std::string WordsIn(SceneObject* window);

// Where he would put his finger, in the screen's pixels.
Vec2 MiddleOf(SceneObject* target);
std::optional<Vec2> ButtonOf(SceneObject* window, const char* pattern);  // the first of such a name that nothing hides
std::optional<Vec2> LeavingButtonOf(SceneObject* window);                // its back button, or else its close button
std::optional<Vec2> WayOutOf(SceneObject* window);                       // that, or else a place beside it

}  // namespace KorvGame
