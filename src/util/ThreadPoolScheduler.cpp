/*
 * Hands a batch of works to pool threads and tells of them on the main thread. A provider thread
 * queues works as long as fewer than the limit are under way, and a routine looks at the finished
 * flags frame by frame and calls the callbacks. Both sides share one ThreadWorkData, and the
 * pool's side never touches the scheduler, so a late work still has valid data after an abort.
 * When forced to the main thread, a routine runs the works one after another instead.
 */
#include "util/ThreadPoolScheduler.h"

#include <thread>

#include "engine/Guard.h"
#include "engine/Log.h"
#include "util/Hotfix.h"
#include "util/MainThreadDispatcher.h"
#include "util/SingleThread.h"

namespace KorvGame {

int ThreadsFor(int wanted) {
  // With 8 processors and -1 wanted this gives 7. hardware_concurrency may return 0 when the
  // number is unknown, and max then still gives 1.
  return wanted > 0 ? wanted : std::max(int(std::thread::hardware_concurrency()) - 1, 1);
}

// One batch. Its threads hold it until they have let go of it.
struct ThreadPoolScheduler::ThreadWorkData {
  struct ThreadWorkState {
    std::shared_ptr<IThreadWork> ThreadWork;
    std::atomic<bool> IsRunning{false}, IsFinished{false};
    // Needs no atomic, as only the routine on the main thread uses it.
    bool IsEventOccur = false;  // the main thread has been told
  };
  ThreadWorks works;
  // Must keep its size: queued calls hold references to the elements. Declared after works, whose
  // size it is built from.
  std::vector<ThreadWorkState> WorkStates;
  int MaxWorkingThreads;
  bool IsSafeMode;
  std::atomic<bool> isAborted{false};
  std::atomic<int> atWork{0};
  std::shared_ptr<WorkerThread> providerThread;  // the main thread's

  ThreadWorkData(ThreadWorks all, bool isSafeMode, int maxWorkingThreads)
      : works(std::move(all)),
        WorkStates(works.size()),
        MaxWorkingThreads(ThreadsFor(maxWorkingThreads)),
        IsSafeMode(isSafeMode) {
    for (size_t i = 0; i < works.size(); ++i) WorkStates[i].ThreadWork = works[i];
    HOTFIX_CONSTRUCTED(this, works, isSafeMode, maxWorkingThreads);
  }

  int Finished() const {
    HOTFIX(this);
    return int(
        std::count_if(WorkStates.begin(), WorkStates.end(), [](auto& state) { return state.IsFinished.load(); }));
  }

  void Execute(ThreadWorkState& state, WorkerThread& provider) {
    HOTFIX(this, state, provider);
    // Its destructor runs on every way out, also after an abort or when a failure unwinds the
    // call, so the place is given back and the work counts as finished. Wake comes last, so that
    // the provider finds the lower count.
    struct Done {
      ThreadWorkData& data;
      ThreadWorkState& state;
      WorkerThread& provider;
      ~Done() {
        state.IsRunning = false;
        state.IsFinished = true;
        --data.atWork;
        provider.Wake();
      }
    } done{*this, state, provider};
    state.IsRunning = true;  // first: whoever aborts stops those that run
    if (isAborted) return;
    if (IsSafeMode)
      RunAndReport([&] { state.ThreadWork->ExecuteThreadWork(); });
    else
      state.ThreadWork->ExecuteThreadWork();
  }
};

void ThreadPoolScheduler::StartASyncThreads(ThreadWorks threadWorks, ThreadComplete complete,
                                            ThreadWorkComplete workComplete, int maxThreads, bool isSafeMode) {
  HOTFIX(this, threadWorks, complete, workComplete, maxThreads, isSafeMode);
  if (isBusy_) return Engine::Log::Error("You Are Trying The Start A New ASync Threading-Process, But Is Still Busy");
  if (threadWorks.empty()) return Engine::Log::Error("ThreadWork Array Is Null Or Length=0");
  isBusy_ = true;
  onThreadComplete = std::move(complete);
  onThreadWorkComplete = std::move(workComplete);
  if (isForceToMainThread_) {
    waitForCompletion = StartRoutine(WaitAndExecuteWork(this, std::move(threadWorks)));
    return;
  }
  auto data = workData = std::make_shared<ThreadWorkData>(std::move(threadWorks), isSafeMode, maxThreads);
  data->providerThread = WorkerThread::Start([data] { InvokeASyncThreadPoolWork(data); });
  waitForCompletion = StartRoutine(WaitForCompletion(this, data));
}

void ThreadPoolScheduler::InvokeASyncThreadPoolWork(std::shared_ptr<ThreadWorkData> data) {
  HOTFIX(data);
  // Asked of the thread itself, because data->providerThread may not be assigned yet when this
  // begins.
  const auto provider = WorkerThread::Current();
  for (auto& state : data->WorkStates) {
    MainThreadCheck::SleepOrAbortIfEngineInactive();
    // With a limit of 3, the fourth work waits here until one of the first three is done.
    WorkerThread::WaitUntil([&] { return data->atWork < data->MaxWorkingThreads; });
    if (data->isAborted) return;
    // Counted before queueing, so that works still waiting in the pool also take up a place. Only
    // this thread raises the count, so it cannot pass the limit.
    ++data->atWork;
    QueueOnPool([data, provider, &state] { data->Execute(state, *provider); });
  }
}

Routine ThreadPoolScheduler::WaitForCompletion(Ref<ThreadPoolScheduler> self, std::shared_ptr<ThreadWorkData> data) {
  HOTFIX_ROUTINE(self, data);
  for (bool all = false; !all;) {
    co_await NextFrame();
    // Read before the states are gone through: a work that finishes during the pass leaves this
    // false and is told of in a later frame at the latest, before the batch ends.
    all = data->Finished() == int(data->works.size());
    for (auto& state : data->WorkStates) {
      if (!state.IsFinished || std::exchange(state.IsEventOccur, true)) continue;
      Guarded("The end of a work", [&] { self->onThreadWorkComplete(state.ThreadWork); });
      // The callback may have aborted the batch or destroyed the scheduler.
      if (!self || data->isAborted) co_return;
    }
  }
  // Set free before the completion is told, so that its callback may start the next batch. The
  // delegate is copied for the call, since such a start replaces the member.
  self->workData = nullptr;
  self->isBusy_ = false;
  ThreadComplete(self->onThreadComplete)(data->works);
}

Routine ThreadPoolScheduler::WaitAndExecuteWork(Ref<ThreadPoolScheduler> self, ThreadWorks works) {
  HOTFIX_ROUTINE(self, works);
  co_await EndOfFrame();
  struct Free {  // also when a work fails and ends the batch
    Ref<ThreadPoolScheduler> scheduler;
    ~Free() {
      if (scheduler) scheduler->isBusy_ = false;
    }
  };
  {
    // Leaving this block clears isBusy_ before the completion is told, so a new batch may be
    // started there too.
    Free free{self};
    for (auto& work : works) {
      work->ExecuteThreadWork();
      if (self) Guarded("The end of a work", [&] { self->onThreadWorkComplete(work); });
      if (!self || !self->isBusy_) co_return;  // aborted meanwhile
    }
  }
  if (self) ThreadComplete(self->onThreadComplete)(works);
}

void ThreadPoolScheduler::AbortASyncThreads() {
  HOTFIX(this);
  if (!isBusy_) return;
  // Stopped first, so that no callback comes after the abort. A batch on the main thread has no
  // workData and needs nothing more than this and the flag.
  waitForCompletion.Stop();
  isBusy_ = false;
  const auto data = std::exchange(workData, nullptr);
  if (!data) return;
  // Set before the running flags are read, while Execute sets its flag before reading this one. So
  // a work either sees the abort or is found running and gets AbortThreadWork.
  data->isAborted = true;
  for (auto& state : data->WorkStates)
    if (state.IsRunning) state.ThreadWork->AbortThreadWork();
  data->providerThread->Interrupt();
  // Waits for the provider only; works on the pool may still be ending and hold the data
  // themselves.
  data->providerThread->Join();
}

float ThreadPoolScheduler::Progress() const {
  HOTFIX(this);
  // With 3 of 4 works finished this is 0.75. The division is by at least 1, because an empty batch
  // is refused at the start.
  return workData ? float(workData->Finished()) / float(workData->works.size()) : 1;
}

void ThreadPoolScheduler::Created() {
  HOTFIX(this);
  MainThreadCheck::Init();
  MainThreadDispatcher::Init();
}

void ThreadPoolScheduler::Quitting() {
  HOTFIX(this);
  AbortASyncThreads();
}

void ThreadPoolScheduler::Destroyed() {
  HOTFIX(this);
  // After Quitting has aborted the batch this returns at once, as isBusy_ is false.
  AbortASyncThreads();
}

namespace ThreadPoolHelpercs {

ThreadPoolScheduler* CreateThreadPoolScheduler() {
  HOTFIX();
  return CreateThreadPoolScheduler("[ThreadPoolScheduler]");
}

ThreadPoolScheduler* CreateThreadPoolScheduler(std::string name) {
  HOTFIX(name);
  return SceneObject::New(name.empty() ? "ThreadPoolScheduler" : name)->Add<ThreadPoolScheduler>();
}

}  // namespace ThreadPoolHelpercs

}  // namespace KorvGame
