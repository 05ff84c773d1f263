#pragma once
// Timers that are known by a number, and a second, simpler server clock that follows the device's.
//
//   mTimer = TimeMgr::Instance()->ScheduleUpdate({this, &SpeedUpPanel::OnSecond}, 1, true);   ... Close(mTimer)

#include <unordered_map>
#include <vector>

#include "util/Property.h"
#include "util/Singleton.h"

namespace KorvGame {

using TimeCallBack = Action;                    // the interval is over
using SecondCallBack = Delegate<void(double)>;  // seconds since the timer started, by its own speed
using EventCallBack = Action;

// One timer. Times are steady ticks of 100 ns.
class TimerData {
 public:
  TimerData(int id, TimeCallBack callBack, float interval, bool isLoop, SecondCallBack secondCallBack);

  int ID() const {
    HOTFIX(this);
    return _id;
  }
  void Start();  // from the beginning, at the usual speed
  void Stop();
  void Resume();  // goes on within the interval that was begun
  void Pause();
  void Close();
  void SetSpeed(float speed);
  void AddTime(int second);
  void Update(int64_t now);
  // A timer that says so leaves at the next frame. By itself none does: only Close ends it.
  bool isComplete() const;

 private:
  void Reset(bool isRun);

  int _id;
  int64_t _interval;  // milliseconds
  int _count = 0;     // firings since it was started
  bool _isRun = false, _isLoop;
  bool _isWhile = false;  // inside its own update
  int64_t _dateTime = 0;  // up to here time has been counted
  int64_t _pastTime = 0;  // counted towards the next firing
  int64_t m_dateTimeStart = 0;
  float _speed = 1;
  TimeCallBack _callBack;
  SecondCallBack secondCallBack;
};

using TimersByHandle = std::unordered_map<int, std::shared_ptr<TimerData>>;

class TimeMgr : public Singleton<TimeMgr> {
 public:
  TimeMgr();

  // Both give the timer's number, from 1 up.
  int ScheduleUpdate(TimeCallBack func, float interval, bool isStart);
  int ScheduleOnce(TimeCallBack func, float interval, bool isStart, SecondCallBack callback = nullptr);

  // An unknown number does nothing. Each gives 1.
  int Start(int TimeHandle);
  int Stop(int TimeHandle);
  int Resume(int TimeHandle);
  int Pause(int TimeHandle);
  int Close(int TimeHandle);                   // gone at the next frame
  int SpeedUp(int TimeHandle, float percent);  // 2: twice as fast
  void AddTime(int TimeHandle, int second);

  KORV_PROPERTY(int, ServerTime, serverTime_)      // as last told
  KORV_PROPERTY(int, IntervalTime, intervalTime_)  // how far the server's clock is ahead of the device's
  void CalculateIntervalTime(int UnixTime);
  int GetCurrentServerTime();
  int GetLastTime(int UnixTime);  // seconds from now until then

 private:
  int Schedule(TimeCallBack func, float interval, bool isLoop, bool isStart, SecondCallBack callback);
  void Update();

  int _index = 0;
  TimersByHandle _timers;
  std::vector<std::shared_ptr<TimerData>> _timerList;  // in the order in which they were made
  std::vector<std::shared_ptr<TimerData>> _removeList;
  int serverTime_ = 0, intervalTime_ = 0;
};

// Tells others of frames and fixed steps.
class FrameListener : public Component {
 public:
  static FrameListener* Get(SceneObject* object);

  Callbacks<> onFixedStep, onFrame;
  void RemoveListener(const Bindable* obj);  // the first of each list that is bound to it
  void Claer();

  void Updated() override;
  void Stepped() override;
  void Destroyed() override;
};

}  // namespace KorvGame
