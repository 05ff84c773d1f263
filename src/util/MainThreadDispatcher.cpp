/*
 * Lets worker threads hand calls to the main thread and follow the state of the game. Dispatch
 * puts a call in a locked queue, and the helper component empties it once a frame through Update.
 * The helper also turns pause, focus and quit reports into atomic flags, which waiting callers and
 * workers poll. MainThreadDispatcher::Init has to run on the main thread first: until the helper
 * exists nothing drains the queue and the game counts as inactive.
 */
#include "util/MainThreadDispatcher.h"

#include <unistd.h>

#include <deque>

#include "engine/Clock.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"
#include "util/WorkerThread.h"

namespace KorvGame {
namespace {

// The first is the pause between two looks at a waiting call, the second between two looks at an
// inactive game.
constexpr int kLookAgain = 5, kSleepInactive = 100;  // milliseconds

std::atomic<int> sMainThread{0};  // its system number
std::atomic<int> sCurrentFrame{0};

// One waiting call. It outlives a caller that has given up.
struct ThreadDispatcherAction {
  std::function<std::any()> dispatcherCall;
  bool isSafeMode;
  std::any DispatcherExecutionResult;  // written before IsExecuted
  // Set last, so a waiting thread that sees true may read the result.
  std::atomic<bool> IsExecuted{false};

  void ExecuteDispatcher() {
    // Its destructor sets the flag on every way out, so a waiting caller is released even when the
    // call throws.
    struct Done {
      ThreadDispatcherAction* action;
      ~Done() { action->IsExecuted = true; }
    } done{this};
    try {
      DispatcherExecutionResult = dispatcherCall();
    } catch (...) {
      // Leaves through Update, which first puts the rest of its batch back.
      if (!isSafeMode) throw;
      Debuger::LogError(ErrorText(std::current_exception()));
    }
  }
};

std::mutex sLock;
std::deque<std::shared_ptr<ThreadDispatcherAction>> sActions;

std::any Dispatch(std::function<std::any()> call, bool isWaitForExecution, bool isSafeMode) {
  // A queued call that the main thread waited for would never run, since the same thread has to
  // run it.
  if (MainThreadCheck::IsMainThread()) return call();
  auto action = std::make_shared<ThreadDispatcherAction>();
  action->dispatcherCall = std::move(call);
  action->isSafeMode = isSafeMode;
  {
    std::lock_guard guard(sLock);
    sActions.push_back(action);
  }
  if (!isWaitForExecution) return {};
  while (!action->IsExecuted && MainThreadCheck::IsEngineActive()) WorkerThread::Sleep(kLookAgain);
  // The result is read only after the flag is set; otherwise the main thread may still be writing
  // it.
  return action->IsExecuted ? action->DispatcherExecutionResult : std::any();
}

}  // namespace

namespace MainThreadCheck {

void Init() {
  HOTFIX();
  if (sMainThread) return;
  // On Linux the first thread's number equals the process number; any other thread is refused and
  // logged.
  if (gettid() == getpid())  // the process's first thread
    sMainThread = gettid();
  else
    Debuger::LogError("Trying To Init A WorkerThread As The MainThread");
}

bool IsMainThread() {
  HOTFIX();
  Init();
  // No thread has the number 0, so this is false as long as no main thread is noted.
  return gettid() == sMainThread;
}

bool IsEngineActive() {
  HOTFIX();
  MainThreadDispatcher::Init();
  return MainThreadDispatcherHelper::IsActive;
}

bool IsEngineRunning() {
  HOTFIX();
  return MainThreadDispatcherHelper::IsRunning;
}

void SleepOrAbortIfEngineInactive() {
  HOTFIX();
  MainThreadDispatcher::Init();
  // The main thread passes straight through: sleeping here would hold up the reports that make the
  // game active again.
  while (!MainThreadDispatcherHelper::IsActive && !IsMainThread()) {
    // IsRunning is also false before the helper is created, so a worker that comes too early is
    // ended as well.
    if (!MainThreadDispatcherHelper::IsRunning) throw ThreadInterrupted();
    WorkerThread::Sleep(kSleepInactive);
  }
}

}  // namespace MainThreadCheck

namespace MainThreadDispatcher {

void Init() {
  HOTFIX();
  static Ref<SceneObject> helper;
  // The thread is checked first, so workers never read helper while the main thread sets it.
  if (!MainThreadCheck::IsMainThread() || helper) return;
  helper = SceneObject::New("[MainThreadDispatcher]");
  helper->KeepAcrossScenes();
  helper->Add<MainThreadDispatcherHelper>();
}

void DispatcherToMainThread(ThreadDispatcherDelegate dispatcherCall, bool isWaitForExecution, bool isSafeMode) {
  HOTFIX(dispatcherCall, isWaitForExecution, isSafeMode);
  Dispatch([=] { return dispatcherCall(), std::any(); }, isWaitForExecution, isSafeMode);
}

void DispatcherToMainThreadArg(ThreadDispatcherDelegateArg dispatcherCall, std::any argument, bool isWaitForExecution,
                               bool isSafeMode) {
  HOTFIX(dispatcherCall, argument, isWaitForExecution, isSafeMode);
  // Call and argument are copied into the closure, as it may run after the caller has returned.
  Dispatch([=] { return dispatcherCall(argument), std::any(); }, isWaitForExecution, isSafeMode);
}

std::any DispatcherToMainThreadReturn(ThreadDispatcherDelegateReturn dispatcherCall, bool isSafeMode) {
  HOTFIX(dispatcherCall, isSafeMode);
  return Dispatch([=] { return dispatcherCall(); }, true, isSafeMode);
}

std::any DispatcherToMainThreadArgReturn(ThreadDispatcherDelegateArgReturn dispatcherCall, std::any argument,
                                         bool isSafeMode) {
  HOTFIX(dispatcherCall, argument, isSafeMode);
  return Dispatch([=] { return dispatcherCall(argument); }, true, isSafeMode);
}

void Update() {
  HOTFIX();
  // The calls run without the lock: one may wait for a thread that is just about to dispatch.
  std::deque<std::shared_ptr<ThreadDispatcherAction>> batch;
  {
    std::lock_guard guard(sLock);
    // Calls dispatched while this batch runs land in the emptied queue and wait for the next
    // Update.
    batch.swap(sActions);
  }
  struct PutBack {  // what an unsafe call's failure has kept from running comes first next time
    decltype(batch)& rest;
    ~PutBack() {
      if (rest.empty()) return;
      std::lock_guard guard(sLock);
      // With A, B, C in the batch and B throwing, C goes back ahead of a D that came meanwhile, so
      // the order holds.
      sActions.insert(sActions.begin(), rest.begin(), rest.end());
    }
  } putBack{batch};
  while (!batch.empty()) {
    const auto action = batch.front();
    // Taken out before it runs, so a call that throws isn't put back and repeated.
    batch.pop_front();
    action->ExecuteDispatcher();
  }
}

int CurrentFrame() {
  HOTFIX();
  return sCurrentFrame;
}

void SetCurrentFrame(int frame) {
  HOTFIX(frame);
  sCurrentFrame = frame;
}

}  // namespace MainThreadDispatcher

void MainThreadDispatcherHelper::Created() {
  HOTFIX(this);
  IsRunning = true;
  IsPaused = false;
  IsFocused = true;  // IsActive waits for the first report
  MainThreadCheck::Init();
}

void MainThreadDispatcherHelper::Updated() {
  HOTFIX(this);
  // Stored before the calls run, so they see the number of the current frame.
  MainThreadDispatcher::SetCurrentFrame(int(Engine::Clock::FrameCount()));
  UpdateMainThreadDispatcher();
}

void MainThreadDispatcherHelper::UpdateMainThreadDispatcher() {
  HOTFIX(this);
  MainThreadDispatcher::Update();
}

void MainThreadDispatcherHelper::Paused(bool paused) {
  HOTFIX(this, paused);
  IsPaused = paused;
  UpdateStatus();
}

void MainThreadDispatcherHelper::Focused(bool focused) {
  HOTFIX(this, focused);
  IsFocused = focused;
  UpdateStatus();
}

void MainThreadDispatcherHelper::Quitting() {
  HOTFIX(this);
  // Waiting callers now give up, and workers in SleepOrAbortIfEngineInactive end by
  // ThreadInterrupted.
  IsRunning = false;
  UpdateStatus();
}

void MainThreadDispatcherHelper::UpdateStatus() {
  HOTFIX(this);
  // All three must agree: a paused game that gets the focus back stays inactive until the pause
  // ends too.
  IsActive = IsRunning && !IsPaused && IsFocused;
}

}  // namespace KorvGame
