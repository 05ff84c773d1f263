/*
 * Offers the thread functions of several places in one namespace and passes each call on. It keeps
 * no state: callers get results, thread handles or schedulers back and hand the latter two in
 * again to stop a thread or reuse a scheduler. Batches come in two forms, ready-made works or one
 * executor applied to a load of items.
 */
#pragma once
// Everything about threads under one name.

#include "util/Hotfix.h"
#include "util/MultiThread.h"
#include "util/SingleThread.h"

namespace KorvGame::ThreadMgr {

// ---- the main thread ----
inline bool IsMainThread() {
  HOTFIX();
  return MainThreadCheck::IsMainThread();
}
inline bool IsEngineActive() {
  HOTFIX();
  return MainThreadCheck::IsEngineActive();
}
// The scheduler's provider thread makes the same check before it hands out each work.
inline void SleepOrAbortIfEngineInactive() {
  HOTFIX();
  MainThreadCheck::SleepOrAbortIfEngineInactive();
}

// By default the caller does not ask to wait for the call, and safe mode is on.
inline void DispatchToMainThread(ThreadDispatcherDelegate call, bool isWaitForExecution = false,
                                 bool isSafeMode = true) {
  HOTFIX(call, isWaitForExecution, isSafeMode);
  MainThreadDispatcher::DispatcherToMainThread(std::move(call), isWaitForExecution, isSafeMode);
}
inline void DispatchToMainThread(ThreadDispatcherDelegateArg call, std::any argument, bool isWaitForExecution = false,
                                 bool isSafeMode = true) {
  HOTFIX(call, argument, isWaitForExecution, isSafeMode);
  MainThreadDispatcher::DispatcherToMainThreadArg(std::move(call), std::move(argument), isWaitForExecution, isSafeMode);
}
// Waits for the call's result.
inline std::any DispatchToMainThread(ThreadDispatcherDelegateReturn call, bool isSafeMode = true) {
  HOTFIX(call, isSafeMode);
  return MainThreadDispatcher::DispatcherToMainThreadReturn(std::move(call), isSafeMode);
}
inline std::any DispatchToMainThread(ThreadDispatcherDelegateArgReturn call, std::any argument,
                                     bool isSafeMode = true) {
  HOTFIX(call, argument, isSafeMode);
  return MainThreadDispatcher::DispatcherToMainThreadArgReturn(std::move(call), std::move(argument), isSafeMode);
}

// ---- threads of their own ----
using SingleThread::StartSingleThread;
// Stops just the thread given, as returned by StartSingleThread.
inline void StopSingleThread(const ThreadHandle& thread, bool isInterrupt = true) {
  HOTFIX(thread, isInterrupt);
  SingleThread::AbortRunningThread(thread, isInterrupt);
}
// The sleep time cannot be chosen here; the default of 5 in ThreadWaitForNextFrame applies. Meant
// for threads other than the main one, which is refused.
inline void WaitForNextFrame(int waitFrames = 1) {
  HOTFIX(waitFrames);
  ThreadWaitForNextFrame(waitFrames);
}
inline void WaitForSeconds(float seconds) {
  HOTFIX(seconds);
  ThreadWaitForSeconds(seconds);
}

// ---- shared threads ----
using ThreadPoolHelpercs::CreateThreadPoolScheduler;

// Without a scheduler a new one is made on a scene object of its own, so pass the returned one in
// again to avoid adding an object for each batch. A scheduler that is still busy logs an error and
// ignores the new batch, yet it is returned all the same; ask IsBusy beforehand. With maxThreads
// at -1 a device with 8 processors gets 7 works at a time.
inline ThreadPoolScheduler* StartMultiThreadWork(ThreadWorks threadWorks, ThreadComplete onThreadComplete,
                                                 ThreadWorkComplete onThreadWorkComplete = nullptr, int maxThreads = -1,
                                                 ThreadPoolScheduler* scheduler = nullptr, bool isSafeMode = true) {
  HOTFIX(threadWorks, onThreadComplete, onThreadWorkComplete, maxThreads, scheduler, isSafeMode);
  if (!scheduler) scheduler = CreateThreadPoolScheduler();
  scheduler->StartASyncThreads(std::move(threadWorks), std::move(onThreadComplete), std::move(onThreadWorkComplete),
                               maxThreads, isSafeMode);
  return scheduler;
}

// The executor takes an item, or an item and its index.
template <class T, class Executor>
requires(!TakesArgument<Executor, T>) ThreadPoolScheduler* StartMultiThread(
    Executor executor, WorkLoad<T> workLoads, std::type_identity_t<MultiThreadComplete<T>> onMultiThreadComplete,
    std::type_identity_t<MultiThreadWorkComplete<T>> onMultiThreadWorkComplete = nullptr, int maxThreads = -1,
    ThreadPoolScheduler* scheduler = nullptr, bool isSafeMode = true) {
  // The empty braces fill the place of the argument that this kind of executor does not take. The
  // type_identity_t in the parameters keeps T from being deduced from the callbacks: it comes from
  // workLoads alone, so a lambda or nullptr fits.
  return MultiThread::StartMultiThread(std::move(executor), std::move(workLoads), {}, std::move(onMultiThreadComplete),
                                       std::move(onMultiThreadWorkComplete), maxThreads, scheduler, isSafeMode);
}
// The executor also takes the argument, which is the same for all items: (item, argument) or (item, index, argument).
template <class T, class Executor>
requires TakesArgument<Executor, T> ThreadPoolScheduler* StartMultiThread(
    Executor executor, WorkLoad<T> workLoads, std::any argument,
    std::type_identity_t<MultiThreadComplete<T>> onMultiThreadComplete,
    std::type_identity_t<MultiThreadWorkComplete<T>> onMultiThreadWorkComplete = nullptr, int maxThreads = -1,
    ThreadPoolScheduler* scheduler = nullptr, bool isSafeMode = true) {
  // The requires clauses of the two overloads are opposites, so an executor matches only one of
  // them.
  return MultiThread::StartMultiThread(std::move(executor), std::move(workLoads), std::move(argument),
                                       std::move(onMultiThreadComplete), std::move(onMultiThreadWorkComplete),
                                       maxThreads, scheduler, isSafeMode);
}

}  // namespace KorvGame::ThreadMgr
