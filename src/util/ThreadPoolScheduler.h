#pragma once
// Runs a batch of works on pool threads, a few at a time, and tells of them on the main thread.

#include <atomic>
#include <memory>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "engine/SceneObject.h"
#include "util/Property.h"
#include "util/WorkerThread.h"

namespace KorvGame {

class IThreadWork {
 public:
  virtual ~IThreadWork() = default;
  virtual void ExecuteThreadWork() = 0;
  virtual void AbortThreadWork() = 0;  // asks a running work to stop early
};
using ThreadWorks = std::vector<std::shared_ptr<IThreadWork>>;
using ThreadComplete = Delegate<void(const ThreadWorks&)>;
using ThreadWorkComplete = Delegate<void(const std::shared_ptr<IThreadWork>&)>;

// What a device can do besides drawing the game.
int ThreadsFor(int wanted);  // as wanted when that is 1 or more, else one less than there are processors

class ThreadPoolScheduler : public Component {
 public:
  // In safe mode a work that fails is written down; either way it counts as finished.
  void StartASyncThreads(ThreadWorks threadWorks, ThreadComplete onThreadComplete,
                         ThreadWorkComplete onThreadWorkComplete = nullptr, int maxThreads = -1,
                         bool isSafeMode = true);
  // No more works start and nobody is told; the scheduler is free again.
  void AbortASyncThreads();

  KORV_PROPERTY(bool, IsForceToMainThread, isForceToMainThread_)  // the whole batch at the end of the frame
  bool IsBusy() const {
    HOTFIX(this);
    return isBusy_;
  }
  float Progress() const;  // finished works of all works

  void Created() override;
  void Quitting() override;
  void Destroyed() override;

 private:
  struct ThreadWorkData;
  static void InvokeASyncThreadPoolWork(std::shared_ptr<ThreadWorkData> data);
  static Routine WaitForCompletion(Ref<ThreadPoolScheduler> self, std::shared_ptr<ThreadWorkData> data);
  static Routine WaitAndExecuteWork(Ref<ThreadPoolScheduler> self, ThreadWorks works);

  bool isForceToMainThread_ = false, isBusy_ = false;
  ThreadComplete onThreadComplete;
  ThreadWorkComplete onThreadWorkComplete;
  std::shared_ptr<ThreadWorkData> workData;
  RoutineHandle waitForCompletion;
};

namespace ThreadPoolHelpercs {

// On an object of its own in the current scene; the scene's end aborts its batch.
ThreadPoolScheduler* CreateThreadPoolScheduler();
ThreadPoolScheduler* CreateThreadPoolScheduler(std::string name);

}  // namespace ThreadPoolHelpercs

}  // namespace KorvGame
