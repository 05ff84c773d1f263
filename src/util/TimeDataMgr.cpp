/*
 * Keeps server time as a base value plus the real time that has passed since the base was taken,
 * and runs three coroutine loops that hand out second, timer and frame ticks to lists of
 * listeners. SetServerTime moves the base and the cached end of day together, and SecondTick
 * compares the time with that cached end to announce a new day. The delay and repeat helpers start
 * further coroutines of the same kind, which wait by Now() and not by the server clock.
 */
#include "util/TimeDataMgr.h"

#include <cmath>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Guard.h"
#include "util/BaseCalls.h"
#include "util/Debuger.h"
#include "util/Whole.h"

namespace KorvGame {
namespace {

// Time with the game in front, whatever speed the scene plays at.
double Now() {
  return Engine::Clock::TrueGameTime();
}
// Sums of frame times fall a hair short of round numbers.
constexpr double kGrace = 0.0005;

// A callback every so many seconds, at a steady rate; when frames were too long for that, the ones missed are left out.
Routine Every(double period, Action callback) {
  for (double due = Now() + period;; due += period) {
    // A next moment that has already gone by restarts the rhythm from the present. With a period
    // of 1, a tick due at 5 but reached at 7.2 would be followed by 6, so the next one is put at
    // 8.2.
    if (due <= Now()) due = Now() + period;
    co_await Until{[due] { return Now() >= due - kGrace; }};
    Guarded("tick", callback);
  }
}

Routine EveryFrame(Action callback) {
  for (;;) {
    co_await NextFrame();
    Guarded("tick", callback);
  }
}

Routine After(float seconds, Action callback) {
  co_await Until{[due = Now() + seconds] { return Now() >= due - kGrace; }};
  callback();
}

// One listener that fails doesn't keep the tick from the others.
template <class... A>
void Tell(const Callbacks<A...>& listeners, std::type_identity_t<A>... args) {
  if (listeners.Empty()) return;
  for (auto& listener : listeners.All()) Guarded("tick listener", [&] { listener(args...); });
}

}  // namespace

using TimeDataMgrBase = Singleton<TimeDataMgr>;
KORV_BASE_CALL(TimeDataMgrBase, OnDestroy)

TimeDataMgr::TimeDataMgr()
    : serverTime_(int(std::nearbyint(Engine::Clock::UtcTicks() / 1e7))), intervalTime_(Engine::Clock::RealTime()) {
  secondEvent_ = StartRoutine(Every(1, {this, &TimeDataMgr::SecondTick}));
  timerEvent_ = StartRoutine(Every(0.1, {this, &TimeDataMgr::TimerTick}));
  updateEvent_ = StartRoutine(EveryFrame({this, &TimeDataMgr::UpdateTick}));
  HOTFIX_CONSTRUCTED(this);
}

void TimeDataMgr::OnDestroy() {
  HOTFIX(this);
  // The loops call into this object, so they are stopped before the base takes its turn.
  for (RoutineHandle* stream : {&secondEvent_, &timerEvent_, &updateEvent_}) stream->Stop();
  Singleton::OnDestroy();
}

int TimeDataMgr::ServerTime() const {
  HOTFIX(this);
  // Only the elapsed part is rounded: a base of 1000 set 2.6 s ago reads as 1003.
  return int(serverTime_ + int64_t(std::nearbyint(Engine::Clock::RealTime() - intervalTime_)));
}

void TimeDataMgr::SetServerTime(int serverTime) {
  HOTFIX(this, serverTime);
  const double now = Engine::Clock::RealTime();
  // The offered time less this clock's unrounded one. With a base of 1000 set 10 s ago, 1011 is
  // off by 1 and ignored, while 1012 is off by 2 and taken.
  const float drift = float(int64_t(serverTime) - serverTime_ - (now - intervalTime_));
  if (std::fabs(drift) <= 1) return;
  Debuger::Log("本地与服务器时间有误差 进行时间校对-->误差={0}", drift);
  serverTime_ = serverTime;
  intervalTime_ = now;
  // Has to come after both assignments, because it reads the clock they have just set.
  todayEnd_ = GetTodayEndTime();
}

int TimeDataMgr::GetDayEndTime(int timeStamp) {
  HOTFIX(timeStamp);
  constexpr int kShift = TimeArea * HourSeconds;
  // Counts whole days in shifted time, goes one further and shifts back. With TimeArea 0, 86399
  // gives 86400, but 86400 itself gives 172800: a day's end already belongs to the next day.
  const int64_t end = DaySeconds * ((int64_t(timeStamp) + kShift) / DaySeconds + 1) - kShift;
  return Whole(end);
}

int TimeDataMgr::GetTodayEndTime() {
  HOTFIX();
  return GetDayEndTime(Instance()->ServerTime());
}

void TimeDataMgr::GetProgress(TimeInfo* timeInfo) {
  HOTFIX(this, timeInfo);
  if (timeInfo) timeInfo->SetProgress(ServerTime());
}

void TimeDataMgr::SecondTick() {
  HOTFIX(this);
  Tell(OnSecondEvent, ServerTime());
  if (todayEnd_ > ServerTime()) return;
  // Stored before the listeners are told, so the next tick already compares with the new end.
  todayEnd_ = GetTodayEndTime();
  Tell(OnNextDayEvent);
}

void TimeDataMgr::TimerTick() {
  HOTFIX(this);
  if (!OnTimerEvent.Empty()) Tell(OnTimerEvent, TimerProgress(this, &TimeDataMgr::GetProgress));
}

void TimeDataMgr::UpdateTick() {
  HOTFIX(this);
  Tell(OnUpdateEvent);
}

void TimeDataMgr::DelayedExecute(float delayedTime, Action callback) {
  HOTFIX(this, delayedTime, callback);
  if (!callback) return;
  // Without a delay the callback has run before this call returns.
  if (delayedTime <= 0)
    callback();
  else
    StartRoutine(After(delayedTime, callback));
}

void TimeDataMgr::RepeatFunc(Action callback, float duration, float delay, float destroy) {
  HOTFIX(this, callback, duration, delay, destroy);
  if (duration <= 0) return;
  // The first call comes one duration after the delay. With duration 1, delay 2 and destroy 3.5,
  // calls fall at about 3, 4 and 5 s, and the stop at 5.5.
  DelayedExecute(delay, [callback, duration, destroy] {
    RoutineHandle stream = StartRoutine(Every(duration, callback));
    if (destroy > 0) StartRoutine(After(destroy, [stream]() mutable { stream.Stop(); }));
  });
}

void TimeDataMgr::ExecuteForNextFrame(Action callback) {
  HOTFIX(this, callback);
  App::Get().CallNextFrame(callback);
}

}  // namespace KorvGame
