#pragma once
// What the stores and services need of the lines in the map's scene.

#include "core/Above.h"
#include "model/military/MarchRootVO.h"

namespace KorvGame::Above::MapMarchMgr {

inline Operation<void(const PB::Proto::ArmyLine& line, Action whenShown)> ShowLine;
inline Operation<MarchRootVOPtr(int lineID)> GetLine;  // none when the map doesn't show it

}  // namespace KorvGame::Above::MapMarchMgr
