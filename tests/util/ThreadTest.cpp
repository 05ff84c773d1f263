/*
 * Checks how worker threads and the main thread hand work to each other: dispatched calls, waits,
 * named jobs, lists worked on in pieces, and routines. The test's own thread is the main thread,
 * and dispatched calls run only while it draws frames, so tests start threads and then let Soon
 * draw frames until a condition holds. Fixture members shared with workers are guarded by a lock,
 * while test variables are atomic or touched on the main thread only. The locals that threads
 * capture by reference must outlive them, which is why tests wait or join before leaving.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/App.h"
#include "util/Debuger.h"
#include "util/RoutineUtils.h"
#include "util/ThreadHelper.h"
#include "util/ThreadMgr.h"

using namespace KorvGame;

namespace {

class Threads : public testing::Test {
 protected:
  Threads() {
    App::Get().Open({.headless = true, .manualClock = true});
    MainThreadDispatcher::Init();
    App::Get().Frame();  // the first report: the game is in front
    Debuger::EnableLog = true;
    Engine::Log::Echo(false);
    // Workers log from their own threads, hence the lock here and in Lines.
    log_ = Engine::Log::Listen([this](auto, auto& line) {
      std::lock_guard guard(lock_);
      lines_.push_back(line);
    });
  }
  ~Threads() {
    // The frame after Quit lets the game notice it before Close. The listener goes last, so that
    // lines written during the shutdown still find this object.
    App::Get().Quit();
    App::Get().Frame();
    App::Get().Close();
    Engine::Log::Unlisten(log_);
    Engine::Log::Echo(true);
    Debuger::EnableLog = false;
  }
  // Frames go by until something is so; false when it takes unreasonably long.
  static bool Soon(const std::function<bool()>& ready) {
    // The condition is asked before the first frame, so something already true costs no frame.
    for (const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10); !ready();) {
      if (std::chrono::steady_clock::now() > end) return false;
      App::Get().Frame();
      std::this_thread::yield();
    }
    return true;
  }
  // Hands out a copy, since a worker may add a line while the caller is still reading.
  std::vector<std::string> Lines() {
    std::lock_guard guard(lock_);
    return lines_;
  }

 private:
  int log_;
  std::mutex lock_;
  std::vector<std::string> lines_;
};

struct Done {
  std::atomic<bool> flag{false};
  ~Done() { flag = true; }
};

}  // namespace

TEST_F(Threads, CallsRunInOrderOnTheMainThreadAndGiveTheirResults) {
  std::string order;
  std::atomic<bool> ended{false};
  std::any got;
  ThreadMgr::StartSingleThread([&] {
    // The character is captured by value because the loop moves on before the call runs. A "?" in
    // the result would show a call that ran on the wrong thread.
    for (char c : {'a', 'b', 'c'})
      ThreadMgr::DispatchToMainThread([&order, c] { order += ThreadMgr::IsMainThread() ? c : '?'; });
    // This call waits for its result and is queued behind the three others, so it sees "abc"
    // complete.
    got = MainThreadDispatcher::DispatcherToMainThreadArgReturn(
        [&order](const std::any& x) -> std::any { return order + std::any_cast<std::string>(x); }, std::string("!"));
    // Set after the result is stored, so the main thread may read the result once it sees the
    // flag.
    ended = true;
  });
  ASSERT_TRUE(Soon([&] { return ended.load(); }));
  EXPECT_EQ(std::any_cast<std::string>(got), "abc!");

  // From the main thread itself a call runs at once, and its failure is the caller's.
  ThreadMgr::DispatchToMainThread([&] { order = "now"; });
  EXPECT_EQ(order, "now");
  EXPECT_THROW(ThreadMgr::DispatchToMainThread([] { throw std::runtime_error("mine"); }), std::runtime_error);
}

TEST_F(Threads, AFailingCallReleasesItsCallerAndTheNextOnesStillRun) {
  for (bool safe : {true, false}) {
    std::atomic<int> ran{0};
    std::atomic<bool> ended{false};
    ThreadMgr::StartSingleThread([&, safe] {
      ThreadMgr::DispatchToMainThread(ThreadDispatcherDelegate([&] { ++ran, throw std::runtime_error("broken call"); }),
                                      true, safe);
      ThreadMgr::DispatchToMainThread(ThreadDispatcherDelegate([&] { ++ran; }), true);
      ended = true;
    });
    // The flag is reached only if both waiting calls came back, the one that threw included.
    ASSERT_TRUE(Soon([&] { return ended.load(); }));
    EXPECT_EQ(ran, 2);
  }
  EXPECT_EQ(Lines()[0], "broken call");
}

TEST_F(Threads, ACallMayWaitForAThreadThatDispatches) {
  std::atomic<bool> done{false};
  ThreadMgr::StartSingleThread([&] {
    ThreadMgr::DispatchToMainThread([&] {
      const auto inner = ThreadMgr::StartSingleThread([] { ThreadMgr::DispatchToMainThread([] {}); });
      // The main thread stands still here, inside a dispatched call. Join returns only if the
      // inner dispatch merely queues its call and the dispatcher holds no lock that queueing
      // needs.
      inner->Join();
      done = true;
    });
  });
  EXPECT_TRUE(Soon([&] { return done.load(); }));
}

TEST_F(Threads, WaitersGiveUpWhenTheGameGoesToTheBackground) {
  std::atomic<bool> gaveUp{false}, ran{false};
  std::atomic<int> beats{0};
  App::Get().ReportFocus(false);
  // The loss of focus takes effect with this frame, so it must come before the threads start.
  App::Get().Frame();
  const auto beat = ThreadMgr::StartSingleThread([&] {
    // The count goes up only after a full round, so it stays 0 while the first call holds the
    // thread.
    for (;; ++beats) ThreadMgr::SleepOrAbortIfEngineInactive(), WorkerThread::Sleep(1);
  });
  const auto caller = ThreadMgr::StartSingleThread([&] {
    ThreadMgr::DispatchToMainThread([&] { ran = true; }, true);
    gaveUp = !ran;
  });
  // No frame is drawn during this Join, so the caller can only have given up. Its call stays
  // queued and runs once the focus is back.
  caller->Join();
  EXPECT_TRUE(gaveUp);
  EXPECT_EQ(beats, 0);
  App::Get().ReportFocus(true);
  EXPECT_TRUE(Soon([&] { return ran && beats > 0; }));
  App::Get().Quit();
  App::Get().Frame();
  beat->Join();  // ends itself with the game
}

TEST_F(Threads, WaitsFollowTheFramesAndRefuseTheMainThread) {
  // Waiting for zero frames is no wait and is allowed even here; the two calls below are refused
  // with a line each and return at once.
  ThreadMgr::WaitForNextFrame(0);
  EXPECT_TRUE(Lines().empty());
  ThreadMgr::WaitForNextFrame();
  ThreadMgr::WaitForSeconds(1);
  EXPECT_EQ(Lines(), std::vector<std::string>(2, "It's Not Allowed To Put The MainThread To Sleep"));

  const int start = MainThreadDispatcher::CurrentFrame();
  std::atomic<int> woke{0};
  std::atomic<bool> asks{false};
  ThreadMgr::StartSingleThread([&] {
    asks = true;
    ThreadMgr::WaitForNextFrame(1);
    woke = MainThreadDispatcher::CurrentFrame();
  });
  while (!asks) std::this_thread::yield();
  EXPECT_TRUE(Soon([&] { return woke != 0; }));
  // A lower bound, because frames may pass between setting the flag and starting to wait.
  EXPECT_GE(woke, start + 2);
}

TEST_F(Threads, ThreadsAreStoppedAndTheirFailuresWrittenDown) {
  Done never;
  const auto sleeper = ThreadMgr::StartSingleThread([&] {
    Done done;
    WorkerThread::Sleep(1'000'000);
    never.flag = true;
  });
  ThreadMgr::StopSingleThread(sleeper);
  // Stopping returns only after the thread has ended, even out of a long sleep.
  EXPECT_FALSE(sleeper->IsAlive());
  EXPECT_FALSE(never.flag);

  const auto broken = ThreadMgr::StartSingleThread(ThreadStart([] { throw std::runtime_error("broken thread"); }));
  ThreadMgr::StopSingleThread(broken, false);
  // Just one line: the stopped sleeper is not written down as a failure. With false, the broken
  // thread was left to reach its own error.
  EXPECT_EQ(Lines(), std::vector<std::string>{"broken thread\n\n"});
}

TEST_F(Threads, NamedJobsBeginInThePoolAndEndOnTheMainThread) {
  ThreadHelper* jobs = ThreadHelper::Instance();
  std::string told;
  std::atomic<bool> go{false};
  const auto begin = [&](const std::any& x) {
    // Holds the job back, so that it is surely unfinished when it is asked about and when its name
    // is used again.
    go.wait(false);
    EXPECT_FALSE(ThreadMgr::IsMainThread());
    EXPECT_EQ(std::any_cast<int>(x), 7);
  };
  jobs->RunAsync(
      "parse", begin, 7, [&](auto& x) { told += std::any_cast<const char*>(x); }, "end");
  EXPECT_FALSE(jobs->IsOver("parse"));
  EXPECT_THROW(jobs->RunAsync("parse", begin, 8), std::runtime_error);
  go = true;
  go.notify_all();
  ASSERT_TRUE(Soon([&] { return told == "end"; }));
  EXPECT_TRUE(jobs->IsOver("parse"));
  // Even the argument stays the first one: the job still checks for 7, so the 9 given here is
  // ignored.
  jobs->RunAsync("parse", nullptr, 9);  // once more, as it was first given
  ASSERT_TRUE(Soon([&] { return told == "endend"; }));
  jobs->RemoveThread("parse");
  EXPECT_FALSE(jobs->IsContains("parse"));
  EXPECT_THROW(jobs->IsOver("parse"), std::runtime_error);

  jobs->RunAsync("short", [](auto&) { throw std::runtime_error("broken job"); }, {});
  // This job leaves the list by itself even though it failed, while "parse" stayed until it was
  // removed.
  EXPECT_TRUE(Soon([&] { return !jobs->IsContains("short"); }));
}

TEST_F(Threads, AListIsWorkedOnInPieces) {
  struct Case {
    int items, threads;
    std::vector<std::pair<int, int>> pieces;
  };
  ThreadPoolScheduler* scheduler = ThreadMgr::CreateThreadPoolScheduler();
  // Two threads make four pieces of equal length, rounded up: 10 items give 3 each, 5 items give
  // 2. The fourth piece of 5 items would begin at 6, past the last index 4, and is still reported,
  // as the empty piece 6 to 4. One thread takes all in one piece.
  for (const Case& c : {Case{10, 2, {{0, 2}, {3, 5}, {6, 8}, {9, 9}}}, Case{5, 2, {{0, 1}, {2, 3}, {4, 4}, {6, 4}}},
                        Case{5, 1, {{0, 4}}}}) {
    const auto numbers = std::make_shared<std::vector<int>>(c.items);
    std::vector<std::pair<int, int>> pieces;
    std::atomic<int> atOnce{0}, most{0};
    bool complete = false;
    ThreadMgr::StartMultiThread(
        [&](int& item, int index) {
          most = std::max<int>(most, ++atOnce);
          item = index * index;
          std::this_thread::yield();
          --atOnce;
        },
        numbers, [&](auto&) { complete = true; },
        [&](auto&, int first, int last) {
          EXPECT_FALSE(complete);
          pieces.emplace_back(first, last);
        },
        c.threads, scheduler);
    EXPECT_TRUE(scheduler->IsBusy());
    ASSERT_TRUE(Soon([&] { return complete; }));
    // Pieces may end in any order.
    std::sort(pieces.begin(), pieces.end());
    EXPECT_EQ(pieces, c.pieces);
    EXPECT_EQ(numbers->back(), (c.items - 1) * (c.items - 1));
    EXPECT_LE(most, c.threads);
    EXPECT_FALSE(scheduler->IsBusy());
  }
}

TEST_F(Threads, ItemsAreWorkedOnWithACommonArgument) {
  const auto items = std::make_shared<std::vector<int>>(5);
  int complete = 0;
  const auto done = [&](auto&) { ++complete; };
  ThreadMgr::StartMultiThread([](int& item, const std::any& by) { item += std::any_cast<int>(by); }, items, 10, done);
  ASSERT_TRUE(Soon([&] { return complete == 1; }));
  ThreadMgr::StartMultiThread([](int& item, int index, const std::any& by) { item += index * std::any_cast<int>(by); },
                              items, 100, done);
  ASSERT_TRUE(Soon([&] { return complete == 2; }));
  // The first run gives each item 10, the second adds index times 100, as in 10 + 3 * 100 = 310.
  EXPECT_EQ(*items, (std::vector<int>{10, 110, 210, 310, 410}));
}

TEST_F(Threads, ASchedulerIsFreeAgainAfterFailuresAndAborts) {
  ThreadPoolScheduler* scheduler = ThreadMgr::CreateThreadPoolScheduler();
  const auto items = std::make_shared<std::vector<int>>(4);
  int complete = 0;
  const auto run = [&](auto executor) {
    ThreadMgr::StartMultiThread(
        executor, items, [&](auto&) { ++complete; }, nullptr, 2, scheduler);
  };
  run([](int&) { throw std::runtime_error("broken item"); });
  ASSERT_TRUE(Soon([&] { return complete == 1; }));
  // Each of the four items fails on its own; one failure stops neither the others nor the
  // completion call.
  EXPECT_EQ(Lines(), std::vector<std::string>(4, "broken item\n\n"));

  struct Gate {
    std::atomic<bool> begun{false}, open{false};
  };
  const auto gate = std::make_shared<Gate>();  // an item that was aborted may end after this test
  run([gate](int&) {
    gate->begun = true;
    gate->open.wait(false);
  });
  while (!gate->begun) std::this_thread::yield();
  // The scheduler is still busy, so this run is dropped and its completion is never counted.
  run([](int&) {});  // refused
  scheduler->AbortASyncThreads();
  gate->open = true;
  gate->open.notify_all();
  run([](int& item) { item = 5; });
  // Two, not more: neither the refused run nor the aborted one reports completion.
  ASSERT_TRUE(Soon([&] { return complete == 2; }));
  EXPECT_EQ(*items, std::vector<int>(4, 5));

  ThreadMgr::StartMultiThread([](int&) {}, items, [&](auto&) { ++complete; },
                              [](auto&, int, int) { throw std::runtime_error("broken listener"); }, 2, scheduler);
  ASSERT_TRUE(Soon([&] { return complete == 3; }));

  scheduler->SetIsForceToMainThread(true);
  run([](int&) { throw std::runtime_error("broken on the main thread"); });
  App::Get().Frame();
  run([](int& item) { item += ThreadMgr::IsMainThread(); });
  // Work forced onto the main thread waits for a frame, so the items are still unchanged.
  EXPECT_EQ((*items)[3], 5);
  App::Get().Frame();
  // Only the second run adds to the count: on the main thread a failure skips the completion call,
  // unlike in the pool, but still frees the scheduler.
  EXPECT_EQ(complete, 4);
  EXPECT_EQ(*items, std::vector<int>(4, 6));
}

TEST_F(Threads, ARoutineWithoutOwnerStopsByItsHandle) {
  int steps = 0;
  // The counter is passed as a parameter because a coroutine copies its parameters into its own
  // frame, while captures stay in the lambda object.
  const auto count = [](int* steps) -> Routine {
    for (;; co_await NextFrame()) ++*steps;
  };
  const RoutineHandle handle = RoutineUtils::StartRoutine(count(&steps));
  App::Get().Frame();
  RoutineUtils::StopRoutine(handle);
  App::Get().Frame();
  // One step at the start and one in the first frame; the frame after the stop adds none.
  EXPECT_EQ(steps, 2);
}
