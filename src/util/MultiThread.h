#pragma once
// Cuts a long list into pieces and works on them side by side.
//
//   ThreadMgr::StartMultiThread([](Tile& t) { t.Smooth(); }, tiles, {this, &Ground::OnAllSmooth});
//
// The code for one item runs on several threads at once and must touch nothing but its item.

#include <any>

#include "util/Debuger.h"
#include "util/MainThreadDispatcher.h"
#include "util/ThreadPoolScheduler.h"

namespace KorvGame {

template <class T>
using WorkLoad = std::shared_ptr<std::vector<T>>;  // shared by all pieces

template <class T>
using ThreadWorkExecutorArgIndex = std::function<void(T&, int index, const std::any& argument)>;
template <class F, class T>
concept TakesArgument =
    std::is_invocable_v<const F&, T&, const std::any&> || std::is_invocable_v<const F&, T&, int, const std::any&>;
// What is run for each item may take the item alone, or also its index, the common argument, or both.
template <class T, class F>
ThreadWorkExecutorArgIndex<T> ThreadWorkExecutor(F run) {
  return [run](T& item, int index, const std::any& argument) {
    if constexpr (std::is_invocable_v<const F&, T&, int, const std::any&>)
      run(item, index, argument);
    else if constexpr (TakesArgument<F, T>)
      run(item, argument);
    else if constexpr (std::is_invocable_v<const F&, T&, int>)
      run(item, index);
    else
      run(item);
  };
}

template <class T>
using MultiThreadComplete = Delegate<void(const WorkLoad<T>&)>;
template <class T>
using MultiThreadWorkComplete = Delegate<void(const WorkLoad<T>&, int firstIndex, int lastIndex)>;

// One piece: the items from StartIndex up to, but without, EndIndex.
template <class T>
class MultiThreadWork : public IThreadWork {
 public:
  MultiThreadWork(ThreadWorkExecutorArgIndex<T> executor, WorkLoad<T> workLoads, std::any argument, int startIndex,
                  int endIndex)
      : Executor(std::move(executor)),
        WorkLoads(std::move(workLoads)),
        Argument(std::move(argument)),
        StartIndex(startIndex),
        EndIndex(endIndex) {
    HOTFIX_CONSTRUCTED(this, Executor, WorkLoads, Argument, startIndex, endIndex);
  }

  void ExecuteThreadWork() override {
    HOTFIX(this);
    for (int i = StartIndex; i < EndIndex && !isAborted; ++i) {
      MainThreadCheck::SleepOrAbortIfEngineInactive();
      Executor((*WorkLoads)[i], i, Argument);
    }
  }
  void AbortThreadWork() override {
    HOTFIX(this);
    isAborted = true;
  }

  const ThreadWorkExecutorArgIndex<T> Executor;
  const WorkLoad<T> WorkLoads;
  const std::any Argument;
  const int StartIndex, EndIndex;
  int ID = 0;  // the pieces count from 0

 private:
  std::atomic<bool> isAborted{false};
};

// Tells the caller of items where the scheduler tells of works.
template <class T>
struct MultiThreadSession {
  MultiThreadComplete<T> onMultiThreadComplete;
  MultiThreadWorkComplete<T> onMultiThreadWorkComplete;
  WorkLoad<T> WorkLoads;

  void OnMultiThreadComplete(const ThreadWorks& threadWorks) const {
    HOTFIX(this, threadWorks);
    onMultiThreadComplete(WorkLoads);
  }
  void OnMultiThreadWorkComplete(const std::shared_ptr<IThreadWork>& threadWork) const {
    HOTFIX(this, threadWork);
    const auto& piece = static_cast<const MultiThreadWork<T>&>(*threadWork);
    onMultiThreadWorkComplete(WorkLoads, piece.StartIndex, piece.EndIndex - 1);
  }
};

namespace MultiThread {

template <class T, class Executor>
ThreadPoolScheduler* StartMultiThread(
    Executor run, WorkLoad<T> workLoads, std::any argument,
    std::type_identity_t<MultiThreadComplete<T>> onMultiThreadComplete,
    std::type_identity_t<MultiThreadWorkComplete<T>> onMultiThreadWorkComplete = nullptr, int maxThreads = -1,
    ThreadPoolScheduler* scheduler = nullptr, bool isSafeMode = true) {
  const auto executor = ThreadWorkExecutor<T>(std::move(run));
  if (!scheduler)
    scheduler = ThreadPoolHelpercs::CreateThreadPoolScheduler();
  else if (scheduler->IsBusy())
    Debuger::LogError("Provided Scheduler Stil Busy");  // it will say so itself as well, and refuse

  // Twice as many pieces as threads, so that nobody is idle while the slowest piece ends.
  const int threads = ThreadsFor(maxThreads), items = int(workLoads->size());
  const int pieces = std::min(threads > 1 ? 2 * threads : 1, items);
  ThreadWorks works;
  for (int i = 0; i < pieces; ++i) {
    const int chunk = (items + pieces - 1) / pieces, start = i * chunk;
    auto piece = std::make_shared<MultiThreadWork<T>>(executor, workLoads, argument, start,
                                                      start + std::min(items - start, chunk));
    piece->ID = i;
    works.push_back(std::move(piece));
  }
  const MultiThreadSession<T> session{std::move(onMultiThreadComplete), std::move(onMultiThreadWorkComplete),
                                      std::move(workLoads)};
  scheduler->StartASyncThreads(
      std::move(works), [session](const ThreadWorks& all) { session.OnMultiThreadComplete(all); },
      [session](const std::shared_ptr<IThreadWork>& work) { session.OnMultiThreadWorkComplete(work); }, threads,
      isSafeMode);
  return scheduler;
}

}  // namespace MultiThread
}  // namespace KorvGame
