/*
 * Runs coroutines over many frames. StartRoutine steps one at once up to its first wait, and the
 * awaiter notes in the RoutineState what is waited for. RunRoutines polls those waiting for their
 * turn; waits for another routine or the end of the frame are resumed from End and RunEndOfFrame.
 * The frame count has to change between two calls of RunRoutines, or fresh waits are passed over.
 */
#include "engine/Routine.h"

#include <algorithm>
#include <vector>

#include "engine/Clock.h"
#include "engine/Guard.h"
#include "engine/SceneObject.h"

namespace KorvGame::Engine {

struct RoutineState : std::enable_shared_from_this<RoutineState> {
  // Turn is polled by RunRoutines; Elsewhere is left to whoever will call Step.
  enum class Wait { None, Turn, Elsewhere };

  Routine::Handle handle;
  Ref<Component> owner;
  // "owned" tells a routine begun without an owner from one whose owner is gone, which must stop.
  bool owned = false, stepping = false, ended = false;
  Wait wait = Wait::None;
  int64_t since = 0;  // the frame in which it began to wait
  std::function<bool()> ready;
  std::shared_ptr<RoutineState> inner;               // begun by this one, and ends with it
  std::vector<std::shared_ptr<RoutineState>> after;  // go on once this one has ended

  ~RoutineState() {
    if (handle) handle.destroy();
  }

  bool Lives() const { return !ended && (!owned || owner); }

  void Step() {
    // Resuming a coroutine that is already running is undefined.
    if (stepping) return;
    const auto self = shared_from_this();
    if (Lives()) {
      stepping = true;
      // Cleared before resuming, since the coroutine notes its next wait during that call.
      wait = Wait::None;
      ready = nullptr, inner = nullptr;
      handle.resume();
      stepping = false;
    }
    if (!Lives() || handle.done()) End();
  }

  void End() {
    ended = true;
    if (stepping) return;  // freed after the step
    const auto self = shared_from_this();
    ready = nullptr;
    // Taken out before it is destroyed, so that a call back into End from the destructors of
    // locals finds nothing left to free.
    if (auto h = std::exchange(handle, nullptr)) h.destroy();
    if (auto i = std::exchange(inner, nullptr)) i->End();
    for (auto& waiting : std::exchange(after, {})) waiting->Step();
  }
};

namespace {

struct Due {
  int64_t frame;
  std::function<void()> work;
};

std::vector<std::shared_ptr<RoutineState>> running;  // in the order they were started
std::vector<Due> ends;
bool ending = false;  // the end of the frame is being worked off

}  // namespace

Routine::~Routine() {
  if (handle_) handle_.destroy();
}

void Routine::promise_type::unhandled_exception() {
  Guarded("A routine", [] { std::rethrow_exception(std::current_exception()); });
}

RoutineHandle StartRoutine(Routine routine, Component* owner) {
  auto state = std::make_shared<RoutineState>();
  state->handle = routine.Release();
  state->owner = owner;
  state->owned = owner != nullptr;
  if (state->handle) {
    state->handle.promise().state = state.get();
    state->Step();
  } else {
    state->ended = true;
  }
  if (!state->ended) running.push_back(state);
  return RoutineHandle(state);
}

void RoutineHandle::Stop() {
  // The copy keeps the state alive should End destroy the very handle this was called on.
  if (const auto state = state_; state && !state->ended) state->End();
}

bool RoutineHandle::Running() const {
  return state_ && state_->Lives();
}

// ---- waits ----

RoutineAwaiter::RoutineAwaiter(RoutineState* state, std::function<bool()> ready, bool endOfFrame,
                               std::shared_ptr<RoutineState> other)
    : state(state), ready(std::move(ready)), endOfFrame(endOfFrame), other(std::move(other)) {}

bool RoutineAwaiter::await_ready() {
  if (!state->Lives()) return false;  // it has stopped itself: this is where it ends
  if (other) return !RoutineHandle(other).Running();
  // Without a condition this is false, so the routine waits for its turn in a later frame.
  return ready && ready();
}

void RoutineAwaiter::await_suspend(std::coroutine_handle<>) {
  if (!state->Lives()) return;
  const auto self = state->shared_from_this();
  self->wait = other || endOfFrame ? RoutineState::Wait::Elsewhere : RoutineState::Wait::Turn;
  self->since = Clock::FrameCount();
  self->ready = std::move(ready);
  if (other)
    other->after.push_back(self);
  else if (endOfFrame)
    CallAtEndOfFrame(self->since + ending, [self] { self->Step(); });
}

RoutineAwaiter Routine::promise_type::await_transform(Seconds s) {
  if (s.seconds <= 0) return {state, {}};
  auto clock = s.real ? &Clock::RealTime : &Clock::GameTime;
  // Half a millisecond of grace: sums of frame times fall a hair short of round numbers.
  return {state, [clock, until = clock() + s.seconds - 0.0005] { return clock() >= until; }};
}

RoutineAwaiter Routine::promise_type::await_transform(RoutineHandle other) {
  if (!other.State()) return {state, [] { return true; }};
  return {state, {}, false, other.State()};
}

RoutineAwaiter Routine::promise_type::await_transform(Routine&& inner) {
  RoutineHandle begun = StartRoutine(std::move(inner), state->owner.Get());
  // Lets End stop the inner one too. If that finished in its first step, this one goes on without
  // suspending.
  state->inner = begun.State();
  return {state, {}, false, begun.State()};
}

// ---- the loop ----

void RunRoutines() {
  const int64_t frame = Clock::FrameCount();
  const size_t count = running.size();  // what is started meanwhile has its turn in the next frame
  for (size_t i = 0; i < count; ++i) {
    // A copy, because a step may start routines and move the list's storage.
    const auto r = running[i];
    // Living ones are passed over unless they wait for a turn since another frame. Those whose
    // owner is gone go on to Step, which ends them.
    if (r->Lives() && (r->wait != RoutineState::Wait::Turn || r->since == frame)) continue;
    bool ready = true;
    if (r->Lives() && r->ready && !Guarded("A routine's wait", [&] { ready = r->ready(); })) r->End();
    if (ready) r->Step();
  }
  std::erase_if(running, [](auto& r) { return r->ended; });
}

void CallAtEndOfFrame(int64_t frame, std::function<void()> work) {
  ends.push_back({frame, std::move(work)});
}

void RunEndOfFrame() {
  const int64_t frame = Clock::FrameCount();
  // While this is set, a wait for the end of frame 10 is put down for 11.
  ending = true;
  std::vector<Due> later;
  for (auto& due : std::exchange(ends, {}))
    if (due.frame <= frame)
      Guarded("A call at the end of the frame", due.work);
    else
      later.push_back(std::move(due));
  ending = false;
  ends.insert(ends.begin(), std::make_move_iterator(later.begin()), std::make_move_iterator(later.end()));
}

void StopOrphanedRoutines() {
  // Works on a copy, since ending one can step others that change the list.
  for (const auto now = running; auto& r : now)
    if (!r->Lives()) r->End();
}

void StopAllRoutines() {
  for (auto& r : std::exchange(running, {})) r->End();
  ends.clear();
}

}  // namespace KorvGame::Engine
