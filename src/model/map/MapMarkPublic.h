#pragma once
// Notifications of the marks on the map.

#include "core/Notice.h"
#include "engine/Math.h"

namespace KorvGame::MapMarkPublic {
inline constexpr Notice<Vec2> OpenMapMarkPopupWindow{"OpenMapMarkPopupWindow"};  // the tile
inline constexpr Notice<> CloseMapMarkPopupWindow{"CloseMapMarkPopupWindow"};
inline constexpr Notice<> OpenMapMarkMainWindow{"OpenMapMarkMainWindow"};
inline constexpr Notice<> CloseMapMarkMainWindow{"CloseMapMarkMainWindow"};
inline constexpr Notice<> RefreshMapMarkMainView{"RefreshMapMarkMainView"};
}  // namespace KorvGame::MapMarkPublic
