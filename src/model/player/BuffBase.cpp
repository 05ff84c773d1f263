/*
 * Keeps a boost's clock by server time: ResetTime sets its span and arms it, and TickBuff calls
 * EndBuff once the end has passed.
 */
#include "model/player/BuffBase.h"

#include <climits>

#include "util/TimeDataMgr.h"

namespace KorvGame {

void BuffBase::TickBuff(float dt) {
  HOTFIX(this, dt);
  if (!canUpdate) return;
  remainTime = endTime - TimeDataMgr::Instance()->ServerTime();
  if (remainTime >= 0) return;
  EndBuff();
  canUpdate = false;
}

void BuffBase::ResetTime(const PB::Proto::Progress& newTime) {
  HOTFIX(this, newTime);
  const int now = TimeDataMgr::Instance()->ServerTime();
  mProgress = std::make_shared<PB::Proto::Progress>(newTime);
  beginTime = std::max(newTime.begin_time(), 0);
  // Capped so that beginTime + totalTime cannot overflow an int.
  totalTime = std::clamp(newTime.total_time(), 0, INT_MAX - beginTime);
  endTime = beginTime + totalTime;
  passTime = now - beginTime;
  remainTime = endTime - now;
  canUpdate = true;
}

}  // namespace KorvGame
