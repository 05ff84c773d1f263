#pragma once
// One running countdown: an upgrade, a march leg, an activity's end. Whoever shows it refreshes it from the server
// clock's ticks, see TimeDataMgr::OnTimerEvent.

#include <string>

#include "util/Property.h"

namespace KorvGame {

class TimeInfo {
 public:
  TimeInfo() = default;  // nothing is running and nothing has ended
  TimeInfo(int startTime, int totalTime);
  // From a server record, by SetTime or by SetLineTime where the record names no beginning.
  template <class Record>
  requires requires(const Record& r) { r.pass_time(); }
  explicit TimeInfo(const Record& progress) {
    if constexpr (requires { progress.begin_time(); })
      SetTime(progress);
    else
      SetLineTime(progress);
    HOTFIX_CONSTRUCTED(this, progress);
  }

  template <class Record>
  void SetTime(const Record& progress) {
    HOTFIX(this, progress);
    Set(progress.begin_time(), progress.total_time(), progress.pass_time());
  }
  // A march leg began as long ago as it has lasted, by our own clock.
  template <class Record>
  void SetLineTime(const Record& progress) {
    HOTFIX(this, progress);
    SetLine(progress.total_time(), progress.pass_time());
  }
  // A record that is absent changes nothing.
  template <class Record>
  void SetTime(const Record* progress) {
    if (progress) SetTime(*progress);
  }
  template <class Record>
  void SetLineTime(const Record* progress) {
    if (progress) SetLineTime(*progress);
  }

  KORV_PROPERTY(int, StartTime, startTime_)  // server time, Unix seconds
  KORV_PROPERTY(int, TotalTime, totalTime_)
  KORV_PROPERTY(int, PassTime, passTime_)  // as it was when set; kept for the caller
  KORV_PROPERTY(int, RemainTime, remainTime_)
  KORV_PROPERTY(float, TimeProgress, timeProgress_)  // 0 to 1
  KORV_PROPERTY(bool, IsTimeEnd, isTimeEnd_)

  // What is left at a moment: the rule of every countdown in the game.
  void SetProgress(int serverTime);
  std::string ToString() const;

 private:
  void Set(int start, int total, int pass);
  void SetLine(int total, int pass);

  int startTime_ = 0, totalTime_ = 0, passTime_ = 0, remainTime_ = 0;
  float timeProgress_ = 0;
  bool isTimeEnd_ = false;
};

}  // namespace KorvGame
