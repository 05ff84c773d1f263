/*
 * Starts worker threads, keeps their handles in one list and ends them on request or when the game
 * quits. In safe mode a session wraps the thread's code, so that an exception other than an
 * interruption is logged through the main thread's dispatcher instead of leaving the thread's
 * entry. The two waits are meant for worker threads and return at once on the main thread.
 */
#include "util/SingleThread.h"

#include <cmath>
#include <vector>

#include "util/Debuger.h"
#include "util/Hotfix.h"
#include "util/MainThreadDispatcher.h"

namespace KorvGame {
namespace {

constexpr int kGrace = 100;  // milliseconds that a thread gets to end

std::vector<ThreadHandle> startedThreads;

// Stops the threads when the game ends.
class SingleThreadHelper : public Component {
 public:
  void Quitting() override {
    HOTFIX(this);
    SingleThread::AbortRunningThreads();
  }
};

void ValidateThreadStates() {
  std::erase_if(startedThreads, [](const ThreadHandle& thread) { return !thread->IsAlive(); });
}

ThreadHandle Start(ThreadStart entry, ThreadPriority priority) {
  ValidateThreadStates();
  static Ref<SceneObject> helper;
  // The reference reads as none once its object is gone, and then a new helper is made.
  if (!helper) {
    helper = SceneObject::New("[SingleThread]");
    helper->KeepAcrossScenes();
    helper->Add<SingleThreadHelper>();
  }
  // Both are set up before the thread starts, because its code may use them at once.
  MainThreadCheck::Init();
  MainThreadDispatcher::Init();
  startedThreads.push_back(WorkerThread::Start(std::move(entry), priority));
  return startedThreads.back();
}

bool RefusedOnMainThread() {
  if (!MainThreadCheck::IsMainThread()) return false;
  Debuger::LogError("It's Not Allowed To Put The MainThread To Sleep");
  return true;
}

}  // namespace

void RunAndReport(const std::function<void()>& code) {
  try {
    code();
  } catch (const ThreadInterrupted&) {
    throw;
  } catch (...) {
    // The text is made here, while the exception is still being handled; only the finished string
    // crosses to the main thread.
    const std::string text = ErrorText(std::current_exception()) + "\n\n";
    MainThreadDispatcher::DispatcherToMainThread([text] { Debuger::LogError(text); }, true);
  }
}

void SingleThreadSession::ExecteThreadStart() {
  HOTFIX(this);
  RunAndReport(targetMethod);
}

void SingleThreadSession::ExecteParamThreadStart(const std::any& argument) {
  HOTFIX(this, argument);
  RunAndReport([&] { paramTargetMethod(argument); });
}

namespace SingleThread {

ThreadHandle StartSingleThread(ThreadStart targetMethod, ThreadPriority priority, bool isSafeMode) {
  HOTFIX(targetMethod, priority, isSafeMode);
  if (!isSafeMode) return Start(std::move(targetMethod), priority);
  return Start([session = SingleThreadSession(std::move(targetMethod))]() mutable { session.ExecteThreadStart(); },
               priority);
}

ThreadHandle StartSingleThread(ParameterizedThreadStart targetMethod, std::any argument, ThreadPriority priority,
                               bool isSafeMode) {
  HOTFIX(targetMethod, argument, priority, isSafeMode);
  if (!isSafeMode) return Start([targetMethod, argument] { targetMethod(argument); }, priority);
  return Start([session = SingleThreadSession(std::move(targetMethod)),
                argument]() mutable { session.ExecteParamThreadStart(argument); },
               priority);
}

void AbortRunningThreads(bool isInterrupt) {
  HOTFIX(isInterrupt);
  ValidateThreadStates();
  // The list is emptied first. Threads are waited for one after another, so three that don't end
  // hold the caller for about 300 ms.
  for (const ThreadHandle& thread : std::exchange(startedThreads, {})) {
    if (isInterrupt) thread->Interrupt();
    thread->Join(kGrace);
  }
}

void AbortRunningThread(const ThreadHandle& thread, bool isInterrupt) {
  HOTFIX(thread, isInterrupt);
  ValidateThreadStates();
  if (!thread) return;
  // A copy, since Update below runs other work that may change the list the reference can point
  // into.
  const ThreadHandle held = thread;
  if (isInterrupt) held->Interrupt();
  while (!held->Join(5)) MainThreadDispatcher::Update();  // it may be waiting for us to write down its failure
  std::erase(startedThreads, held);
}

}  // namespace SingleThread

void ThreadWaitForNextFrame(int waitFrames, int sleepTime) {
  HOTFIX(waitFrames, sleepTime);
  if (waitFrames < 1 || RefusedOnMainThread()) return;
  // Called in frame 10 with waitFrames 2, the target is 12 and the loop ends at frame 13 at the
  // earliest, after at least one sleep.
  const int target = MainThreadDispatcher::CurrentFrame() + waitFrames;
  if (!MainThreadCheck::IsEngineRunning()) return;
  do WorkerThread::Sleep(sleepTime);
  while (!MainThreadCheck::IsEngineActive() || MainThreadDispatcher::CurrentFrame() <= target);
}

void ThreadWaitForSeconds(float seconds) {
  HOTFIX(seconds);
  if (RefusedOnMainThread() || !MainThreadCheck::IsEngineRunning()) return;
  // Rounds to whole milliseconds but sleeps at least one: 0.0004 s gives 0, raised to 1.
  WorkerThread::Sleep(std::max(int(std::nearbyint(seconds * 1000)), 1));
  while (!MainThreadCheck::IsEngineActive()) WorkerThread::Sleep(5);
}

}  // namespace KorvGame
