#pragma once
// What the player's state needs of the floors above it.

#include "core/Above.h"

namespace KorvGame::Above::WelfareDataMgr {

// By WelfareType; nothing when there is no such offer.
inline Operation<void(int type)> RemoveWelfareVO;
inline Operation<void(int type)> RemoveCarouselsVO;
inline Operation<void(bool)> SetIsShowFirstAndCityGift;

}  // namespace KorvGame::Above::WelfareDataMgr
