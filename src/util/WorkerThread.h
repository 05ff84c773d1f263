#pragma once
// Threads beside the main one. A worker can be interrupted: its present or next wait throws, and so ends the thread.

#include <atomic>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

namespace KorvGame {

// Unwinds a worker to its top level; never caught on the way.
struct ThreadInterrupted {};

enum class ThreadPriority { Lowest, BelowNormal, Normal, AboveNormal, Highest };

class WorkerThread : public std::enable_shared_from_this<WorkerThread> {
 public:
  static std::shared_ptr<WorkerThread> Start(std::function<void()> entry,
                                             ThreadPriority priority = ThreadPriority::Normal);

  void Interrupt();
  bool IsAlive() const { return alive_; }
  void Join();
  bool Join(int milliseconds);  // false when it hasn't ended by then
  void Wake();                  // has WaitUntil look again

  static std::shared_ptr<WorkerThread> Current();  // none on other threads
  // For the calling thread, whichever it is; only workers can be interrupted.
  static void Sleep(int milliseconds);
  static void WaitUntil(const std::function<bool()>& ready);

 private:
  void CheckInterrupted(std::unique_lock<std::mutex>& held);

  std::mutex lock_;
  std::condition_variable changed_;
  bool interrupted_ = false;
  std::atomic<bool> alive_{true};
};

// Short pieces of work on a few shared threads. What a task throws is logged.
void QueueOnPool(std::function<void()> task);

// "what" of anything that was thrown.
std::string ErrorText(const std::exception_ptr& error);

}  // namespace KorvGame
