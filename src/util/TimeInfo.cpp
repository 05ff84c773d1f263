/*
 * Derives what is left of a countdown, how far it has got and whether it is over from its start,
 * its total and a server time. Both ways of setting it end in SetProgress, so the derived values
 * fit the new times at once.
 */
#include "util/TimeInfo.h"

#include "util/Format.h"
#include "util/Hotfix.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

TimeInfo::TimeInfo(int startTime, int totalTime) {
  Set(startTime, totalTime, 0);
  HOTFIX_CONSTRUCTED(this, startTime, totalTime);
}

void TimeInfo::Set(int start, int total, int pass) {
  HOTFIX(this, start, total, pass);
  startTime_ = start;
  totalTime_ = total;
  passTime_ = pass;
  SetProgress(TimeDataMgr::Instance()->ServerTime());
}

void TimeInfo::SetLine(int total, int pass) {
  HOTFIX(this, total, pass);
  // With 30 of 100 s passed at server time 1000, the start becomes 970, which leaves 70 s and a
  // progress of 0.3.
  Set(TimeDataMgr::Instance()->ServerTime() - pass, total, pass);
}

void TimeInfo::SetProgress(int serverTime) {
  HOTFIX(this, serverTime);
  // Reckoned in 64 bits, since start plus total may exceed an int.
  const int64_t remain = int64_t(startTime_) + totalTime_ - serverTime;
  isTimeEnd_ = remain < 1;
  remainTime_ = int(std::clamp<int64_t>(remain, 0, INT32_MAX));
  // Nothing can be said of a process that takes no time and yet ends later; it shows as done.
  timeProgress_ = isTimeEnd_ || totalTime_ == 0 ? 1 : float(totalTime_ - remain) / float(totalTime_);
}

std::string TimeInfo::ToString() const {
  HOTFIX(this);
  return Format(
      "now-->{0}    StartTime-->{1}    \nTotalTime-->{2}    \nPassTime-->{3}    \nRemainTime-->{4}    "
      "\nIsTimeEnd-->{5}",
      TimeDataMgr::Instance()->ServerTime(), startTime_, totalTime_, passTime_, remainTime_, isTimeEnd_);
}

}  // namespace KorvGame
