/*
 * Runs named jobs on pool threads and brings their end callbacks back to the main thread. Start
 * queues a job's beginning; when that is done, its end callback joins a queue, which Update
 * empties when the loop component on the scene object is updated. One lock covers the job table
 * and that queue. It is not held while a beginning or an end callback runs, so these may call the
 * helper again.
 */
#include "util/ThreadHelper.h"

#include <stdexcept>

#include "engine/App.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "util/Format.h"
#include "util/Hotfix.h"
#include "util/WorkerThread.h"

namespace KorvGame {
namespace {

class ThreadHelperLoop : public Component {
 public:
  void Updated() override {
    HOTFIX(this);
    ThreadHelper::Instance()->Update();
  }
};

[[noreturn]] void Fail(const char* text, const std::string& name) {
  throw std::runtime_error(Format(text, name));
}

constexpr char kUnknown[] = "名字为：{0}的线程不存在！";

}  // namespace

ThreadHelper* ThreadHelper::Instance() {
  HOTFIX();
  static ThreadHelper* instance = new ThreadHelper;  // pool threads may still report when the process ends
  static Ref<SceneObject> home;
  // Other threads get the instance without touching the scene. The object is found or made only on
  // the main thread, and again whenever the reference has become empty, because without its
  // component nothing here calls Update.
  if (App::Get().OnMainThread() && !home) {
    home = World::Find("_Theard");
    if (!home) {
      home = SceneObject::New("_Theard");
      home->KeepAcrossScenes();
    }
    home->GetOrAdd<ThreadHelperLoop>();
  }
  return instance;
}

// Gives shared ownership, so the job stays valid for the caller even if it leaves the table right
// afterwards.
std::shared_ptr<ThreadHelper::ThreadModel> ThreadHelper::Find(const std::string& threadName) {
  HOTFIX(this, threadName);
  std::lock_guard guard(lock_);
  const auto it = _ThreadDic.find(threadName);
  return it == _ThreadDic.end() ? nullptr : it->second;
}

ThreadHelper* ThreadHelper::RunAsync(const std::string& threadName, ThreadCallBack fun, std::any args) {
  HOTFIX(this, threadName, fun, args);
  return RunAsync(threadName, std::move(fun), std::move(args), nullptr, {});
}

ThreadHelper* ThreadHelper::RunAsync(const std::string& threadName, ThreadCallBack fun, std::any beginArgs,
                                     ThreadCallBack callBack, std::any endArgs) {
  HOTFIX(this, threadName, fun, beginArgs, callBack, endArgs);
  auto job = Find(threadName);
  if (job && !job->IsOver) Fail("名字为：{0}的线程已经存在", threadName);
  if (job) {
    Engine::Log::Warning(Format("正在重复执行名字为：{0}的线程！", threadName));
  } else {
    job = std::make_shared<ThreadModel>();
    job->Name = threadName;
    job->BeginCallBack = std::move(fun);
    job->BeginArgs = std::move(beginArgs);
    job->EndCallBack = std::move(callBack);
    job->EndArgs = std::move(endArgs);
    std::lock_guard guard(lock_);
    _ThreadDic[threadName] = job;
  }
  Start(job);
  return this;
}

void ThreadHelper::Start(const std::shared_ptr<ThreadModel>& job) {
  HOTFIX(this, job);
  job->IsStart = true;
  if (!job->BeginCallBack) return;  // such a job never ends
  // The beginning and its arguments are copied into the queued call, so it does not depend on what
  // the job holds later. The end callback is read from the job only when the run is done.
  QueueOnPool([this, job, begin = job->BeginCallBack, args = job->BeginArgs] {
    Guarded(job->Name, [&] { begin(args); });
    // This is still the pool thread, hence the lock for the queue and the table. A job without an
    // end callback is erased here, after which IsOver throws for its name and IsContains gives
    // false.
    std::lock_guard guard(lock_);
    job->IsOver = true;
    if (job->EndCallBack)
      _ImmediatelyThreadList.push_back({job->EndCallBack, job->EndArgs});
    else
      _ThreadDic.erase(job->Name);
  });
}

// The common path of the RunThreadAgain forms: change puts new values into the finished job before
// it is queued again. It is called at most once, so the callers' lambdas may move their arguments
// out.
ThreadHelper* ThreadHelper::Again(const std::string& threadName, const std::function<void(ThreadModel&)>& change) {
  HOTFIX(this, threadName, change);
  const auto job = Find(threadName);
  if (!job) Fail(kUnknown, threadName);
  if (!job->IsOver) {
    Engine::Log::Error(Format("名字为：{0}的线程还没有执行完毕，请等待其执行完毕！", threadName));
    return this;
  }
  {
    std::lock_guard guard(lock_);
    change(*job);
  }
  Start(job);
  return this;
}

ThreadHelper* ThreadHelper::RunThreadAgain(const std::string& threadName) {
  HOTFIX(this, threadName);
  return Again(threadName, [](ThreadModel&) {});
}

ThreadHelper* ThreadHelper::RunThreadAgain(const std::string& threadName, std::any args) {
  HOTFIX(this, threadName, args);
  return Again(threadName, [&](ThreadModel& job) { job.BeginArgs = std::move(args); });
}

ThreadHelper* ThreadHelper::RunThreadAgain(const std::string& threadName, ThreadCallBack callBack, std::any beginArgs,
                                           std::any endArgs) {
  HOTFIX(this, threadName, callBack, beginArgs, endArgs);
  return Again(threadName, [&](ThreadModel& job) {
    job.EndCallBack = std::move(callBack);
    job.BeginArgs = std::move(beginArgs);
    job.EndArgs = std::move(endArgs);
  });
}

// Only queues, even when called on the main thread. A callback added while Update is running is
// still run by that same Update.
ThreadHelper* ThreadHelper::MainThreadCallBack(ThreadCallBack callBack, std::any args) {
  HOTFIX(this, callBack, args);
  std::lock_guard guard(lock_);
  _ImmediatelyThreadList.push_back({std::move(callBack), std::move(args)});
  return this;
}

bool ThreadHelper::IsOver(const std::string& threadName) {
  HOTFIX(this, threadName);
  const auto job = Find(threadName);
  if (!job) Fail(kUnknown, threadName);
  return job->IsOver;
}

bool ThreadHelper::IsContains(const std::string& threadName) {
  HOTFIX(this, threadName);
  return Find(threadName) != nullptr;
}

void ThreadHelper::RemoveThread(const std::string& threadName) {
  HOTFIX(this, threadName);
  // An unknown name or a job that is not over only brings a warning here, whereas IsOver throws
  // for an unknown name.
  const auto job = Find(threadName);
  if (!job) return Engine::Log::Warning(Format("名字为：{0}的线程不存在，或者已执行完成！", threadName));
  if (!job->IsOver) return Engine::Log::Warning(Format("名字为：{0}的线程正在执行！", threadName));
  std::lock_guard guard(lock_);
  _ThreadDic.erase(threadName);
}

void ThreadHelper::RemoveThreadAll() {
  HOTFIX(this);
  std::lock_guard guard(lock_);
  // Jobs still running are held by their own queued calls, so they run to their end, and their end
  // callbacks are still queued.
  _ThreadDic.clear();
}

void ThreadHelper::Update() {
  HOTFIX(this);
  // Takes one callback at a time, in the order they were queued, and releases the lock before
  // running it. The lock is not recursive, so a callback that used the helper would otherwise
  // block on it.
  for (;;) {
    ImmediatelyThread next;
    {
      std::lock_guard guard(lock_);
      if (_ImmediatelyThreadList.empty()) return;
      next = std::move(_ImmediatelyThreadList.front());
      _ImmediatelyThreadList.pop_front();
    }
    if (next.CallBack) next.CallBack(next.Args);
  }
}

}  // namespace KorvGame
