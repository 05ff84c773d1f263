#include "engine/Ahead.h"

#include <malloc.h>

#include <array>
#include <condition_variable>
#include <deque>
#include <memory>
#include <thread>

namespace KorvGame::Engine::Ahead {
namespace {

constexpr int kPage = 4 << 10, kPiece = 64 << 10, kReserve = 24 << 20;
constexpr int kLargestInHeap = 2 << 20;  // a piece of music; what is larger goes back to the system when it is freed

bool isAhead = false;

using Job = std::packaged_task<std::vector<uint32_t>()>;

class Workers {
 public:
  Workers() {
    mallopt(M_ARENA_MAX, 1);  // a heap of their own would keep what they free
    for (std::jthread& thread : threads_) thread = std::jthread([this](std::stop_token stop) { Work(stop); });
  }
  auto Add(Job job) {
    const std::lock_guard guard(lock_);
    added_.notify_one();
    return jobs_.emplace_back(std::move(job)).get_future();
  }

 private:
  // Ends only with nothing left to do: somebody may wait for it.
  void Work(const std::stop_token& stop) {
    for (std::unique_lock guard(lock_); added_.wait(guard, stop, [&] { return !jobs_.empty(); }); guard.lock()) {
      Job job = std::move(jobs_.front());
      jobs_.pop_front();
      guard.unlock();
      job();
    }
  }

  std::mutex lock_;
  std::condition_variable_any added_;
  std::deque<Job> jobs_;
  std::array<std::jthread, 2> threads_;
};

}  // namespace

void Switch(bool on) {
  isAhead = on;
}

std::future<std::vector<uint32_t>> Pixels(std::function<std::vector<uint32_t>()> make) {
  if (!isAhead) return std::async(std::launch::deferred, std::move(make));
  static Workers workers;
  return workers.Add(Job(std::move(make)));
}

void TouchMemory() {
  if (!isAhead) return;
  mallopt(M_TRIM_THRESHOLD, 2 * kReserve);
  mallopt(M_MMAP_THRESHOLD, kLargestInHeap);
  std::array<std::unique_ptr<volatile char[]>, kReserve / kPiece> pieces;
  for (auto& piece : pieces) {
    piece.reset(new char[kPiece]);
    for (int at = 0; at < kPiece; at += kPage) piece[at] = 0;
  }
}

}  // namespace KorvGame::Engine::Ahead
