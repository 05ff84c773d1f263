#pragma once
// What the player's state needs of the floors above it.

#include "config/WelfareType.h"
#include "core/Above.h"

namespace KorvGame::Above::WelfareDataMgr {

// Nothing when there is no such offer.
inline Operation<void(WelfareType)> RemoveWelfareVO;
inline Operation<void(WelfareType)> RemoveCarouselsVO;
inline Operation<void(bool)> SetIsShowFirstAndCityGift;

}  // namespace KorvGame::Above::WelfareDataMgr
