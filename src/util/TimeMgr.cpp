/*
 * Runs numbered timers from a single frame callback on an object that outlives scene changes.
 * TimeMgr holds each timer in a map, to find it by its number, and in a list, to update it in
 * order of creation; the two have to change together. Update first drops the timers that Close has
 * queued, then has the others count steady ticks, scaled by their speed, towards their interval.
 * Apart from the timers, an offset to the device's clock gives a server time, and FrameListener
 * passes frames and fixed steps on to its lists.
 */
#include "util/TimeMgr.h"

#include "engine/Clock.h"
#include "engine/Guard.h"
#include "util/BaseUtil.h"

namespace KorvGame {
namespace {

constexpr int64_t kTicksPerMillisecond = 10'000;

int DeviceSeconds() {
  return BaseUtil::ToUnixTime(DateTime::UtcNow());
}

template <class... A>
int Do(const TimersByHandle& timers, int handle, void (TimerData::*operation)(A...), A... args) {
  if (auto it = timers.find(handle); it != timers.end()) ((*it->second).*operation)(args...);
  return 1;
}

}  // namespace

// ---- one timer ----

TimerData::TimerData(int id, TimeCallBack callBack, float interval, bool isLoop, SecondCallBack secondCallBack)
    : _id(id),
      _interval(std::max(int64_t(interval * 1000), int64_t(1))),
      _isLoop(isLoop),
      _callBack(std::move(callBack)),
      secondCallBack(std::move(secondCallBack)) {
  HOTFIX_CONSTRUCTED(this);
}

void TimerData::Reset(bool isRun) {
  HOTFIX(this, isRun);
  // Stop comes through here as well, so unlike Pause it throws away the time counted so far. The
  // speed returns to 1 too, which means SetSpeed must follow Start to have an effect.
  _dateTime = m_dateTimeStart = Engine::Clock::SteadyTicks();
  _pastTime = 0;
  _count = 0;
  _speed = 1;
  _isRun = isRun;
}

void TimerData::Start() {
  HOTFIX(this);
  Reset(true);
}

void TimerData::Stop() {
  HOTFIX(this);
  Reset(false);
}

void TimerData::Pause() {
  HOTFIX(this);
  _isRun = false;
}

void TimerData::Close() {
  HOTFIX(this);
  _isRun = false;
}

void TimerData::Resume() {
  HOTFIX(this);
  // Moving both marks leaves the pause uncounted, while _pastTime stays: a timer paused at 3 of 5
  // s has 2 s to go. The seconds given to secondCallBack begin at 0 again.
  _dateTime = m_dateTimeStart = Engine::Clock::SteadyTicks();
  _isRun = true;
}

void TimerData::SetSpeed(float speed) {
  HOTFIX(this, speed);
  _speed = speed;
}

void TimerData::AddTime(int second) {
  HOTFIX(this, second);
  // Taking 10 s from an interval of 4 s leaves 1 ms, the same lower bound as in the constructor,
  // so an interval is never zero or negative.
  _interval = std::max(_interval + second * int64_t(1000), int64_t(1));
}

bool TimerData::isComplete() const {
  HOTFIX(this);
  return false;
}

void TimerData::Update(int64_t now) {
  HOTFIX(this, now);
  // A callback that leads back into this update is turned away; _dateTime moves only at the end,
  // so the same stretch of time would be counted twice.
  if (_isWhile) return;
  if (!_isRun) {
    // The mark follows the clock while the timer is halted, so idle time is not counted later.
    _dateTime = now;
    return;
  }
  _pastTime += int64_t(double(now - _dateTime) * _speed);
  const double sinceStart = double(now - m_dateTimeStart) * _speed / DateTime::kTicksPerSecond;
  const int64_t interval = _interval * kTicksPerMillisecond;
  // Settled before secondCallBack runs: an AddTime made there counts from the next firing on,
  // whereas a Pause made there still holds this one back.
  const bool due = _pastTime >= interval;

  _isWhile = true;
  Guarded("timer", [&] { secondCallBack(sinceStart); });
  // One firing an update; what is left over makes the next ones follow at once.
  if (due && _isRun) {
    ++_count;
    // With an interval of 1 s and 2.5 s counted, this firing leaves 1.5 s, so the next update
    // fires again.
    _pastTime -= interval;
    // Cleared ahead of the callback, so that a single-shot timer can be started again from within
    // it.
    if (!_isLoop) _isRun = false;
    Guarded("timer", _callBack);
  }
  _dateTime = now;
  _isWhile = false;
}

// ---- all timers ----

TimeMgr::TimeMgr() {
  static Ref<SceneObject> home;
  if (!home) {
    home = SceneObject::New("TimeMgr");
    home->KeepAcrossScenes();
  }
  FrameListener::Get(home.Get())->onFrame.Add({this, &TimeMgr::Update});
  HOTFIX_CONSTRUCTED(this);
}

int TimeMgr::ScheduleUpdate(TimeCallBack func, float interval, bool isStart) {
  HOTFIX(this, func, interval, isStart);
  return Schedule(std::move(func), interval, true, isStart, nullptr);
}

int TimeMgr::ScheduleOnce(TimeCallBack func, float interval, bool isStart, SecondCallBack callback) {
  HOTFIX(this, func, interval, isStart, callback);
  return Schedule(std::move(func), interval, false, isStart, std::move(callback));
}

int TimeMgr::Schedule(TimeCallBack func, float interval, bool isLoop, bool isStart, SecondCallBack callback) {
  HOTFIX(this, func, interval, isLoop, isStart, callback);
  auto timer = std::make_shared<TimerData>(++_index, std::move(func), interval, isLoop, std::move(callback));
  _timers[_index] = timer;
  _timerList.push_back(timer);
  if (isStart) Start(timer->ID());
  return timer->ID();
}

int TimeMgr::Start(int TimeHandle) {
  HOTFIX(this, TimeHandle);
  return Do(_timers, TimeHandle, &TimerData::Start);
}

int TimeMgr::Stop(int TimeHandle) {
  HOTFIX(this, TimeHandle);
  return Do(_timers, TimeHandle, &TimerData::Stop);
}

int TimeMgr::Resume(int TimeHandle) {
  HOTFIX(this, TimeHandle);
  return Do(_timers, TimeHandle, &TimerData::Resume);
}

int TimeMgr::Pause(int TimeHandle) {
  HOTFIX(this, TimeHandle);
  return Do(_timers, TimeHandle, &TimerData::Pause);
}

int TimeMgr::Close(int TimeHandle) {
  HOTFIX(this, TimeHandle);
  // Only queued, because this may be called from a timer's callback while Update is walking the
  // list. Until the next Update the timer can still be found by its number.
  if (auto it = _timers.find(TimeHandle); it != _timers.end()) _removeList.push_back(it->second);
  return 1;
}

int TimeMgr::SpeedUp(int TimeHandle, float percent) {
  HOTFIX(this, TimeHandle, percent);
  return Do(_timers, TimeHandle, &TimerData::SetSpeed, percent);
}

void TimeMgr::AddTime(int TimeHandle, int second) {
  HOTFIX(this, TimeHandle, second);
  Do(_timers, TimeHandle, &TimerData::AddTime, second);
}

void TimeMgr::Update() {
  HOTFIX(this);
  // A timer closed twice is in the queue twice; the second round finds nothing left to erase.
  for (auto& timer : std::exchange(_removeList, {})) {
    timer->Close();
    std::erase(_timerList, timer);
    _timers.erase(timer->ID());
  }
  const int64_t now = Engine::Clock::SteadyTicks();
  // The count is taken beforehand, so timers made by callbacks wait for the next frame. The index
  // and the copied pointer stay good even when such an addition makes the vector move its
  // elements.
  for (size_t i = 0, count = _timerList.size(); i < count; ++i) {
    const auto timer = _timerList[i];
    timer->Update(now);
    if (timer->isComplete()) _removeList.push_back(timer);
  }
}

void TimeMgr::CalculateIntervalTime(int UnixTime) {
  HOTFIX(this, UnixTime);
  // If 1050 is told while the device reads 1000, the offset is 50, and a device time of 1060 later
  // gives 1110.
  intervalTime_ = UnixTime - DeviceSeconds();
}

int TimeMgr::GetCurrentServerTime() {
  HOTFIX(this);
  return DeviceSeconds() + intervalTime_;
}

int TimeMgr::GetLastTime(int UnixTime) {
  HOTFIX(this, UnixTime);
  return UnixTime - GetCurrentServerTime();
}

// ---- frames ----

FrameListener* FrameListener::Get(SceneObject* object) {
  HOTFIX(object);
  return object->GetOrAdd<FrameListener>();
}

void FrameListener::RemoveListener(const Bindable* obj) {
  HOTFIX(this, obj);
  for (auto* list : {&onFixedStep, &onFrame})
    for (auto& listener : list->All())
      if (listener.BelongsTo(obj)) {
        // The walk ends right after the removal, so it never goes on through a list that has just
        // changed.
        list->Remove(listener);
        break;
      }
}

void FrameListener::Claer() {
  HOTFIX(this);
  onFixedStep.Clear();
}

void FrameListener::Updated() {
  HOTFIX(this);
  onFrame();
}

void FrameListener::Stepped() {
  HOTFIX(this);
  onFixedStep();
}

void FrameListener::Destroyed() {
  HOTFIX(this);
  Claer();
}

}  // namespace KorvGame
