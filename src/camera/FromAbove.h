#pragma once
// What the scene's camera needs of the scenes.

#include <optional>

#include "core/Above.h"
#include "engine/Math.h"

namespace KorvGame::Above {

// Where the map's edge sends the camera back to; none: it may stay.
namespace TileGridDataMgr {
inline Operation<std::optional<Vec3>(Vec3 position)> ClampCameraPos;
}

// The campaign shows a chapter, in which the camera moves, or one of its stages.
namespace PVESceneComponent {
inline Operation<bool()> IsChapter;
inline Operation<Rect()> ChapterRect;
}  // namespace PVESceneComponent

}  // namespace KorvGame::Above
