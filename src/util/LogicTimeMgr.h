#pragma once
// Timers that run on the seconds they are fed: whoever uses them calls OnUpdate once a frame.
//
//   id = LogicTimeMgr::Instance()->AddTimer<int>(0, 500, {this, &Tower::Shoot}, target, 3);   // three shots

#include <any>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "util/IDGenerator.h"

namespace KorvGame {

class AbsTimerData : public std::enable_shared_from_this<AbsTimerData> {
 public:
  virtual ~AbsTimerData() = default;

  uint32_t id = 0;
  float tick = 0;  // seconds since the last firing
  float interval = 0;
  float nextTick = 0;  // seconds between firings: start and interval together
  int counter = 0;     // firings left; a timer that begins with 0 or less goes on until it is removed
  bool canTick = false;

  // The handler, a callback of the timer's own shape. One of another shape leaves the timer without any.
  virtual std::any Action() const { return {}; }
  virtual void SetAction(const std::any& action) {}
  virtual void DoAction() {}

  void Start();
  void Stop();  // for good
  void OnUpdate(float dt);
};

template <class... T>
class LogicTimerData : public AbsTimerData {
 public:
  using Handler = Delegate<void(T...)>;

  std::any Action() const override { return handler_; }
  void SetAction(const std::any& action) override {
    auto* fitting = std::any_cast<Handler>(&action);
    handler_ = fitting ? *fitting : Handler();
  }
  void DoAction() override { std::apply(handler_, args); }

  std::tuple<T...> args;

 private:
  Handler handler_;
};

class LogicTimeMgr : public Singleton<LogicTimeMgr> {
 public:
  void Init() { HOTFIX(this); }
  void UnInit() { HOTFIX(this); }

  // Milliseconds. The handler is called with the values given here. Gives the timer's number, or 0 and no timer when
  // both times are 0.
  template <class... T>
  uint32_t AddTimer(uint32_t start, uint32_t interval, std::type_identity_t<Delegate<void(T...)>> handler, T... args,
                    int counter) {
    HOTFIX(this, start, interval, handler, args..., counter);
    if (start == 0 && interval == 0) return 0;
    auto timer = std::make_shared<LogicTimerData<T...>>();
    timer->SetAction(handler);
    timer->args = {std::move(args)...};
    return Add(std::move(timer), start, interval, counter);
  }

  void RemoveTimer(uint32_t id);
  void RemoveTimer(std::shared_ptr<AbsTimerData> timer);
  void OnUpdate(float dt);

 private:
  uint32_t Add(std::shared_ptr<AbsTimerData> timer, uint32_t start, uint32_t interval, int counter);

  std::unordered_map<uint32_t, std::shared_ptr<AbsTimerData>> timerMap;
  std::vector<std::shared_ptr<AbsTimerData>> timerLst;   // in the order in which they were added
  std::vector<std::shared_ptr<AbsTimerData>> removeLst;  // gone at the next step
  IDGenerator idGen;
};

}  // namespace KorvGame
