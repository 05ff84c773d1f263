#pragma once
// Threads of their own, one for each call, and how they keep pace with the game. All of them are stopped when it ends.

#include <any>

#include "util/Hotfix.h"
#include "util/WorkerThread.h"

namespace KorvGame {

using ThreadHandle = std::shared_ptr<WorkerThread>;
using ThreadStart = std::function<void()>;
using ParameterizedThreadStart = std::function<void(const std::any&)>;

// Runs a thread's code in safe mode: what it throws is written down on the main thread.
class SingleThreadSession {
 public:
  explicit SingleThreadSession(ThreadStart targetMethod) : targetMethod(std::move(targetMethod)) {
    HOTFIX_CONSTRUCTED(this, this->targetMethod);
  }
  explicit SingleThreadSession(ParameterizedThreadStart paramTargetMethod)
      : paramTargetMethod(std::move(paramTargetMethod)) {
    HOTFIX_CONSTRUCTED(this, this->paramTargetMethod);
  }
  void ExecteThreadStart();
  void ExecteParamThreadStart(const std::any& argument);

 private:
  ThreadStart targetMethod;
  ParameterizedThreadStart paramTargetMethod;
};

namespace SingleThread {  // on the main thread

ThreadHandle StartSingleThread(ThreadStart targetMethod, ThreadPriority priority = ThreadPriority::Normal,
                               bool isSafeMode = true);
ThreadHandle StartSingleThread(ParameterizedThreadStart targetMethod, std::any argument,
                               ThreadPriority priority = ThreadPriority::Normal, bool isSafeMode = true);
void AbortRunningThreads(bool isInterrupt = true);  // waits 0.1 s for each at most
void AbortRunningThread(const ThreadHandle& thread, bool isInterrupt = true);

}  // namespace SingleThread

// Both refuse to hold up the main thread.
void ThreadWaitForNextFrame(int waitFrames = 1, int sleepTime = 5);
void ThreadWaitForSeconds(float seconds);

// Runs code that may fail; a failure is written down on the main thread, and the caller waits for that.
void RunAndReport(const std::function<void()>& code);

}  // namespace KorvGame
