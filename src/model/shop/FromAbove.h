#pragma once
// What the shop tells the features beside it.

#include "core/Above.h"

namespace KorvGame {
namespace PB::Proto {
class GetUnProtectedResResp;
}

namespace Above::ResSupplyDataMgr {
inline Operation<void(const PB::Proto::GetUnProtectedResResp&)> UpdateUnProtectedRes;
}
}  // namespace KorvGame
