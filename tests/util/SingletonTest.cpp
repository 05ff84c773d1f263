/*
 * Checks that threads racing for a singleton get one instance, and that a closed instance is
 * replaced by a new one.
 */
#include <gtest/gtest.h>

#include <thread>

#include "util/Singleton.h"

using namespace KorvGame;

namespace {
struct Keeper : Singleton<Keeper> {
  static inline std::atomic<int> made{0};
  Keeper() { ++made; }
  int heard = 0;
  void Hear() { ++heard; }
};
}  // namespace

TEST(Singleton, ThreadsShareOneInstanceAndAClosedOneIsReplaced) {
  Keeper* seen[4] = {};
  {
    std::vector<std::jthread> threads;
    for (auto& place : seen) threads.emplace_back([&place] { place = Keeper::Instance(); });
  }
  // The jthreads have joined at the end of the block above, so all four places are filled.
  for (auto* one : seen) EXPECT_EQ(one, Keeper::Instance());
  EXPECT_EQ(Keeper::made, 1);

  Action hear{Keeper::Instance(), &Keeper::Hear};
  Keeper::Instance()->OnDestroy();
  hear();
  EXPECT_NE(Keeper::Instance(), seen[0]);
  EXPECT_EQ(seen[0]->heard, 0);
  EXPECT_EQ(Keeper::made, 2);
  EXPECT_EQ(ClassName<Keeper>(), "Keeper");
  Keeper::Instance()->OnDestroy();
  // Back to zero, so that a repeated run counts from the start.
  Keeper::made = 0;
}
