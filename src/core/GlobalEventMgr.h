#pragma once
// Interface-wide signals between windows, item views and managers, apart from the notifications:
//   GlobalEventMgr::Instance()->Broadcast(BlackListChange);

#include "core/LocalEventCenter.h"
#include "util/Singleton.h"

namespace KorvGame {

class GlobalEventMgr : public Singleton<GlobalEventMgr>, public EventOwner<GlobalEventMgr> {};

}  // namespace KorvGame
