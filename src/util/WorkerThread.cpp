/*
 * Runs a function on a detached thread that shares ownership of its WorkerThread with the caller,
 * and runs short tasks on a pool that grows and shrinks with demand. One lock and one condition
 * variable per worker serve interrupting, waking and ending alike, so each wait checks a condition
 * of its own. Sleep and WaitUntil find their worker through tCurrent and throw ThreadInterrupted,
 * which is caught at the thread's top level.
 */
#include "util/WorkerThread.h"

#include <sys/resource.h>
#include <unistd.h>

#include <deque>
#include <thread>

#include "engine/Guard.h"

namespace KorvGame {
namespace {

using namespace std::chrono_literals;

thread_local WorkerThread* tCurrent = nullptr;

}  // namespace

std::shared_ptr<WorkerThread> WorkerThread::Start(std::function<void()> entry, ThreadPriority priority) {
  auto worker = std::make_shared<WorkerThread>();
  std::thread([worker, entry = std::move(entry), priority] {
    static constexpr int kNice[] = {10, 5, 0, -5, -10};
    // On Linux a thread id here changes that thread alone, and lower values are more urgent. If
    // the system refuses, the thread runs on at its old priority.
    if (priority != ThreadPriority::Normal) setpriority(PRIO_PROCESS, gettid(), kNice[int(priority)]);
    tCurrent = worker.get();
    Guarded("worker thread", [&] {
      try {
        entry();
      } catch (const ThreadInterrupted&) {
      }
    });
    // Although alive_ is atomic, it changes under the lock; otherwise Join could test it, miss the
    // notification and wait for ever.
    std::lock_guard guard(worker->lock_);
    worker->alive_ = false;
    worker->changed_.notify_all();
  }).detach();
  return worker;
}

std::shared_ptr<WorkerThread> WorkerThread::Current() {
  return tCurrent ? tCurrent->shared_from_this() : nullptr;
}

void WorkerThread::Interrupt() {
  std::lock_guard guard(lock_);
  interrupted_ = true;
  changed_.notify_all();
}

void WorkerThread::Wake() {
  std::lock_guard guard(lock_);
  changed_.notify_all();
}

void WorkerThread::Join() {
  std::unique_lock held(lock_);
  changed_.wait(held, [this] { return !alive_; });
}

bool WorkerThread::Join(int milliseconds) {
  std::unique_lock held(lock_);
  return changed_.wait_for(held, milliseconds * 1ms, [this] { return !alive_; });
}

void WorkerThread::CheckInterrupted(std::unique_lock<std::mutex>& held) {
  // Reading the flag clears it, so an interrupt ends one wait. One that arrives between waits is
  // kept for the next.
  if (!std::exchange(interrupted_, false)) return;
  held.unlock();
  throw ThreadInterrupted();
}

void WorkerThread::Sleep(int milliseconds) {
  if (!tCurrent) return std::this_thread::sleep_for(milliseconds * 1ms);
  std::unique_lock held(tCurrent->lock_);
  tCurrent->changed_.wait_for(held, milliseconds * 1ms, [] { return tCurrent->interrupted_; });
  tCurrent->CheckInterrupted(held);
}

void WorkerThread::WaitUntil(const std::function<bool()>& ready) {
  while (!tCurrent) {
    if (ready()) return;
    std::this_thread::sleep_for(1ms);
  }
  std::unique_lock held(tCurrent->lock_);
  // ready() runs with the lock held, so it must not call Wake, Interrupt or Join on this worker.
  // Whoever changes what it looks at calls Wake afterwards.
  tCurrent->changed_.wait(held, [&] { return tCurrent->interrupted_ || ready(); });
  tCurrent->CheckInterrupted(held);
}

void QueueOnPool(std::function<void()> task) {
  struct Pool {
    std::mutex lock;
    std::condition_variable changed;
    std::deque<std::function<void()>> tasks;
    int idle = 0, threads = 0;
  };
  constexpr int kMostThreads = 64;
  static Pool* pool = new Pool;  // its threads may still wait there when the process ends

  std::lock_guard guard(pool->lock);
  pool->tasks.push_back(std::move(task));
  // A thread that was notified but hasn't woken still counts as idle, and its task is still
  // queued. Hence the comparison with the queue's length: two idle threads cover two tasks, and a
  // third task starts a thread. At the limit, tasks wait their turn.
  if (pool->idle >= int(pool->tasks.size()) || pool->threads == kMostThreads) return pool->changed.notify_one();
  // Nobody is free; one more thread, which goes again after a while without work.
  ++pool->threads;
  std::thread([] {
    std::unique_lock held(pool->lock);
    for (;;) {
      ++pool->idle;
      const bool called = pool->changed.wait_for(held, 10s, [] { return !pool->tasks.empty(); });
      --pool->idle;
      if (!called) {
        --pool->threads;
        return;
      }
      {
        auto next = std::move(pool->tasks.front());
        pool->tasks.pop_front();
        // Unlocked while the task runs, so that others can be taken and the task itself may queue
        // more.
        held.unlock();
        Guarded("pool thread", [&] {
          try {
            next();
          } catch (const ThreadInterrupted&) {
          }
        });
      }
      // By now the task has been destroyed, so whatever it captured was also released without the
      // lock.
      held.lock();
    }
  }).detach();
}

std::string ErrorText(const std::exception_ptr& error) {
  try {
    // There has to be an exception in it; rethrowing a null pointer is undefined.
    std::rethrow_exception(error);
  } catch (const std::exception& e) {
    return e.what();
  } catch (...) {
    return "unknown exception";
  }
}

}  // namespace KorvGame
