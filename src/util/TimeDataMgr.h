#pragma once
// The game server's clock, and the ticks that windows refresh themselves by. Everything that ends at some moment ends
// by this clock, never by the device's own.
//
//   TimeDataMgr::Instance()->OnTimerEvent.Add({this, &MarchBar::Refresh});
//   void MarchBar::Refresh(TimerProgress progress) { progress(&mLeg); bar->SetFillAmount(mLeg.TimeProgress()); }

#include "engine/Routine.h"
#include "util/Singleton.h"
#include "util/TimeInfo.h"

namespace KorvGame {

// Brings a countdown up to date.
using TimerProgress = Delegate<void(TimeInfo*)>;

class TimeDataMgr : public Singleton<TimeDataMgr> {
 public:
  static constexpr int DaySeconds = 86400;
  static constexpr int HourSeconds = 3600;
  static constexpr int TimeArea = 0;  // hours by which days begin earlier than in UTC

  TimeDataMgr();
  void OnDestroy() override;

  int ServerTime() const;  // Unix seconds
  // Offers what a reply's header says. The clock is only set when it is off by more than a second.
  void SetServerTime(int serverTime);

  Callbacks<int> OnSecondEvent;           // every second, with the server time
  Callbacks<TimerProgress> OnTimerEvent;  // every 0.1 s
  Callbacks<> OnUpdateEvent;              // every frame
  Callbacks<> OnNextDayEvent;             // when a day ends

  static int GetDayEndTime(int timeStamp);  // the first end of a day after that moment
  static int GetTodayEndTime();
  void GetProgress(TimeInfo* timeInfo);

  // At once when there is nothing to wait for. None of these can be called off; bind the callback to its owner.
  void DelayedExecute(float delayedTime, Action callback);
  // Every "duration" seconds for "destroy" seconds (0: for ever), beginning after "delay".
  void RepeatFunc(Action callback, float duration, float delay = 0, float destroy = 0);
  void ExecuteForNextFrame(Action callback);  // at the end of the next frame

 private:
  void SecondTick();
  void TimerTick();
  void UpdateTick();

  RoutineHandle secondEvent_, timerEvent_, updateEvent_;
  int serverTime_;       // at the last setting
  double intervalTime_;  // the real-time clock at that moment
  int todayEnd_ = 0;
};

}  // namespace KorvGame
