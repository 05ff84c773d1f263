#pragma once
// Boosts as the server would announce them.

#include "model/player/GlobalBuffMgr.h"
#include "protocol/Bag.pb.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

// One that begins now, of the player or of a building. The same id again renews it.
inline void Boost(int row, int seconds, int building = 0, int id = 9000) {
  Received<PB::Proto::BuffItem> buffs;
  auto* buff = buffs.Add();
  buff->set_id(id), buff->set_cfg_id(row), buff->set_object_type(building != 0), buff->set_object_id(building);
  buff->mutable_time()->set_begin_time(TimeDataMgr::Instance()->ServerTime());
  buff->mutable_time()->set_total_time(seconds);
  GlobalBuffMgr::Instance()->UpdateBuffPush(buffs);
}

}  // namespace KorvGame
