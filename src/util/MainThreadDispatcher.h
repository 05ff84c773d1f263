#pragma once
// How other threads have something done on the main thread, and how they learn whether the game is running at all.
// ThreadMgr.h offers all of it under one name.

#include <any>
#include <atomic>

#include "engine/SceneObject.h"

namespace KorvGame {

using ThreadDispatcherDelegate = Delegate<void()>;
using ThreadDispatcherDelegateArg = Delegate<void(const std::any&)>;
using ThreadDispatcherDelegateReturn = Delegate<std::any()>;
using ThreadDispatcherDelegateArgReturn = Delegate<std::any(const std::any&)>;

namespace MainThreadCheck {

void Init();  // the first caller is the main thread, unless it can't be
bool IsMainThread();
bool IsEngineActive();   // running, in front and not paused
bool IsEngineRunning();  // not quitting
// Between two pieces of work: waits while the game is inactive, and ends the worker when the game ends.
void SleepOrAbortIfEngineInactive();

}  // namespace MainThreadCheck

// Calls run in the order in which they came; from the main thread itself, at once. In safe mode a call that fails is
// logged and nothing more. Whoever waits gives up when the game becomes inactive, and the call still runs later: it
// must own what it uses.
namespace MainThreadDispatcher {

void Init();  // on the main thread, before anyone dispatches
void DispatcherToMainThread(ThreadDispatcherDelegate dispatcherCall, bool isWaitForExecution = false,
                            bool isSafeMode = true);
void DispatcherToMainThreadArg(ThreadDispatcherDelegateArg dispatcherCall, std::any argument,
                               bool isWaitForExecution = false, bool isSafeMode = true);
// These two always wait; empty when the wait was given up or the call failed.
std::any DispatcherToMainThreadReturn(ThreadDispatcherDelegateReturn dispatcherCall, bool isSafeMode = true);
std::any DispatcherToMainThreadArgReturn(ThreadDispatcherDelegateArgReturn dispatcherCall, std::any argument,
                                         bool isSafeMode = true);
void Update();  // runs what is waiting
int CurrentFrame();
void SetCurrentFrame(int frame);

}  // namespace MainThreadDispatcher

// The component that runs the calls and hears of pause, focus and the end.
class MainThreadDispatcherHelper : public Component {
 public:
  static inline std::atomic<bool> IsRunning{false}, IsPaused{false}, IsFocused{false}, IsActive{false};

  void UpdateMainThreadDispatcher();

  void Created() override;
  void Updated() override;
  void Paused(bool paused) override;
  void Focused(bool focused) override;
  void Quitting() override;

 private:
  void UpdateStatus();
};

}  // namespace KorvGame
