#pragma once
// Work that goes on over frames:
//
//   Routine Blink(Ref<Widget> w) {
//     for (int i = 0; i < 3 && w; ++i) {
//       w->SetAlpha(0);  co_await Seconds(0.2f);
//       w->SetAlpha(1);  co_await Seconds(0.2f);
//     }
//   }
//   RoutineHandle h = StartRoutine(Blink(widget));   // the first step has run when this returns
//
// A coroutine's parameters must be copies or Refs, never references to what may go away.

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace KorvGame::Engine {

class Component;
struct RoutineState;

// Waits.
struct NextFrame {};   // until the routines' turn in the next frame
struct EndOfFrame {};  // until the end of this frame, after drawing
struct Seconds {       // of frame time; real: of the real-time clock
  float seconds;
  bool real = false;
};
struct Until {  // asked once a frame, first inside the wait itself
  std::function<bool()> done;
  template <class F>
  explicit Until(F asked) : done(std::move(asked)) {}
};

class Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;
  Routine(Routine&& o) noexcept : handle_(std::exchange(o.handle_, nullptr)) {}
  Routine& operator=(Routine&& o) noexcept {
    std::swap(handle_, o.handle_);
    return *this;
  }
  ~Routine();
  Handle Release() { return std::exchange(handle_, nullptr); }

 private:
  friend struct promise_type;
  explicit Routine(Handle h) : handle_(h) {}
  Handle handle_;
};

// Stops a routine, also from within itself. Dropping the handle lets the routine go on.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::shared_ptr<RoutineState> s) : state_(std::move(s)) {}
  void Stop();
  bool Running() const;
  std::shared_ptr<RoutineState> State() const { return state_; }

 private:
  std::shared_ptr<RoutineState> state_;
};

// With an owner the routine ends with the owner's object; it goes on while the object is switched off.
RoutineHandle StartRoutine(Routine routine, Component* owner = nullptr);

struct RoutineAwaiter {
  RoutineState* state;
  std::function<bool()> ready;  // empty: wait once for the given turn
  bool endOfFrame = false;
  std::shared_ptr<RoutineState> other;  // the routine that is waited for
  RoutineAwaiter(RoutineState* state, std::function<bool()> ready, bool endOfFrame = false,
                 std::shared_ptr<RoutineState> other = nullptr);
  bool await_ready();
  void await_suspend(std::coroutine_handle<>);
  void await_resume() const {}
};

struct Routine::promise_type {
  RoutineState* state = nullptr;
  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();  // logged; ends the routine
  RoutineAwaiter await_transform(NextFrame) { return {state, {}}; }
  RoutineAwaiter await_transform(EndOfFrame) { return {state, {}, true}; }
  RoutineAwaiter await_transform(Seconds s);
  RoutineAwaiter await_transform(Until u) { return {state, std::move(u.done)}; }
  RoutineAwaiter await_transform(RoutineHandle other);  // until it has ended
  RoutineAwaiter await_transform(Routine&& inner);      // starts it, and waits for its end
};

// By the frame loop.
void RunRoutines();
void RunEndOfFrame();  // end-of-frame waits and next-frame calls
void CallAtEndOfFrame(int64_t frame, std::function<void()> work);
void StopOrphanedRoutines();  // those whose owners are gone
void StopAllRoutines();

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::EndOfFrame;
using Engine::NextFrame;
using Engine::Routine;
using Engine::RoutineHandle;
using Engine::Seconds;
using Engine::StartRoutine;
using Engine::Until;
}  // namespace KorvGame
