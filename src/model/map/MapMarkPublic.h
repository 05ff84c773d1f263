#pragma once
// Notifications of the player's marks on the map.

#include "core/Notice.h"
#include "engine/Math.h"

namespace KorvGame::MapMarkPublic {

inline constexpr Notice<Vec2> OpenMapMarkPopupWindow{"OpenMapMarkPopupWindow"};  // the tile

}  // namespace KorvGame::MapMarkPublic
