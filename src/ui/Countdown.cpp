/*
 * Counts down by asking the server's clock anew at each timer event, so missed events do no harm.
 * Start shows the remaining seconds and subscribes, and Tick passes on changes until it reaches 0,
 * where it unsubscribes and runs the end action.
 */
#include "ui/Countdown.h"

#include "engine/Text.h"
#include "ui/UITransform.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

void Countdown::Start(int endTime, Delegate<void(int)> show, Action ended) {
  HOTFIX(this, endTime, show, ended);
  Stop();
  isRunning_ = true;
  endTime_ = endTime;
  show_ = show;
  ended_ = std::move(ended);
  clock_.Add(TimeDataMgr::Instance()->OnTimerEvent, [this](const TimerProgress&) { Tick(); });
  // Comes last and calls the parameter, not the member, because the function may start this
  // countdown again and so replace show_.
  show(shown_ = Left());
}

void Countdown::Start(int endTime, const UITransform& label, Action ended) {
  HOTFIX(this, endTime, label, ended);
  const Ref<Label> text = label.label();
  const auto show = [text](int left) {
    if (text) text->SetText(DataUtil::SecondsFormat(left, /*isShowDay=*/true));
  };
  Start(endTime, show, std::move(ended));
}

void Countdown::Stop() {
  HOTFIX(this);
  isRunning_ = false;
  clock_.Clear();
}

bool Countdown::IsRunning() const {
  HOTFIX(this);
  return isRunning_;
}

int Countdown::Left() const {
  HOTFIX(this);
  // The subtraction is done in 64 bits and cannot overflow. An end of 100 at a server time of 130
  // gives -30, which becomes 0.
  return int(std::clamp<int64_t>(int64_t(endTime_) - TimeDataMgr::Instance()->ServerTime(), 0, INT32_MAX));
}

void Countdown::Tick() {
  HOTFIX(this);
  const int left = Left();
  const Action ended = left ? Action() : ended_;  // showing may start another countdown
  // Stops before showing the 0: done afterwards, it would end a countdown that show_ has just
  // started.
  if (!left) Stop();
  if (std::exchange(shown_, left) != left) show_(left);
  ended();
}

}  // namespace KorvGame
