/*
 * Runs timers from one OnUpdate a frame. Add numbers a timer and files it in the map, for lookup,
 * and in the list, for running. Removal only queues it; the next OnUpdate takes it out of both
 * before the others tick.
 */
#include "util/LogicTimeMgr.h"

#include "engine/Guard.h"
#include "util/Debuger.h"

namespace KorvGame {

void AbsTimerData::Start() {
  HOTFIX(this);
  tick = 0;
  canTick = true;
}

void AbsTimerData::Stop() {
  HOTFIX(this);
  canTick = false;
  LogicTimeMgr::Instance()->RemoveTimer(shared_from_this());
}

void AbsTimerData::OnUpdate(float dt) {
  HOTFIX(this, dt);
  if (!canTick) return;
  tick += dt;
  if (tick < nextTick) return;
  // The overshoot is kept: with nextTick 0.5, a tick of 0.52 fires and goes on from 0.02. One step
  // fires at most once.
  tick -= nextTick;
  Guarded("logic timer", [this] { DoAction(); });
  if (counter > 0 && --counter == 0) Stop();
}

uint32_t LogicTimeMgr::Add(std::shared_ptr<AbsTimerData> timer, uint32_t start, uint32_t interval, int counter) {
  HOTFIX(this, timer, start, interval, counter);
  timer->id = idGen.NewID() + 1;  // 0 says that there is no timer
  timer->interval = interval / 1000.f;
  timer->nextTick = start / 1000.f + interval / 1000.f;
  timer->counter = counter;
  timer->Start();
  timerMap[timer->id] = timer;
  timerLst.push_back(timer);
  return timer->id;
}

void LogicTimeMgr::RemoveTimer(uint32_t id) {
  HOTFIX(this, id);
  const auto it = timerMap.find(id);
  if (it == timerMap.end()) return Debuger::LogError("有错误。");
  RemoveTimer(it->second);
}

void LogicTimeMgr::RemoveTimer(std::shared_ptr<AbsTimerData> timer) {
  HOTFIX(this, timer);
  if (timer) removeLst.push_back(std::move(timer));
}

void LogicTimeMgr::OnUpdate(float dt) {
  HOTFIX(this, dt);
  for (auto& timer : std::exchange(removeLst, {})) {
    timer->canTick = false;
    timerMap.erase(timer->id);
    std::erase(timerLst, timer);
  }
  // The count is fixed first, so a timer added by a handler waits for the next step; the copied
  // pointer survives growth of the list.
  for (size_t i = 0, count = timerLst.size(); i < count; ++i) std::shared_ptr(timerLst[i])->OnUpdate(dt);
}

}  // namespace KorvGame
