#pragma once
// What the map needs of the city.

#include "core/Above.h"
#include "model/military/MapMarchQueue.h"

namespace KorvGame::Above {

namespace OverviewDataMgr {
inline Operation<void(const MapMarchQueueMgr::Records& queueList)> UpdateMarchQueue;
}

}  // namespace KorvGame::Above
