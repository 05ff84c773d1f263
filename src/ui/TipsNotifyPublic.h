#pragma once
// Events of GlobalEventMgr: a window has closed, and the tips of its blocks go with it.

#include "core/Notice.h"

namespace KorvGame {

inline constexpr Notice<> BlockTipsForceClose{"BlockTipsForceClose"};
inline constexpr Notice<> EquipBlockTipsForceClose{"EquipBlockTipsForceClose"};

}  // namespace KorvGame
