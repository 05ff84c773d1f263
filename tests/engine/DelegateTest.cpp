/*
 * Checks that delegates skip functions whose owner is destroyed, and that a list is called as it
 * stood when the call began.
 */
#include <gtest/gtest.h>

#include "engine/Delegate.h"

using namespace KorvGame;

struct Counter : Bindable {
  int n = 0;
  void Add(int by) { n += by; }
  int Twice(int x) { return 2 * x; }
};

TEST(Delegate, SkipsOwnersThatAreGoneAndComparesByFunctionAndObject) {
  auto a = std::make_unique<Counter>(), b = std::make_unique<Counter>();
  Callbacks<int> list;
  list.Add({a.get(), &Counter::Add});
  list.Add({b.get(), &Counter::Add});
  int closure = 0;
  list.Add({a.get(), [&](int by) { closure += by; }});
  list(3);
  EXPECT_EQ(a->n, 3);
  EXPECT_EQ(closure, 3);
  // A delegate made anew equals the one added, by function and object, so b's entry goes and a's
  // two stay.
  list.Remove({b.get(), &Counter::Add});
  EXPECT_EQ(list.Size(), 2u);
  Ref<Counter> held = a.get();
  EXPECT_TRUE(held);
  a.reset();
  list(1);
  EXPECT_EQ(closure, 3);
  EXPECT_FALSE(held);
  Delegate<int(int)> twice{b.get(), &Counter::Twice};
  EXPECT_EQ(twice(4), 8);
  b.reset();
  // With its owner gone the function is not called, and the result is a plain 0.
  EXPECT_EQ(twice(4), 0);
}

TEST(Delegate, AListIsWalkedAsItStoodWhenTheCallBegan) {
  Counter owner;
  Callbacks<> list;
  int late = 0;
  list.Add([&] { list.Add([&] { ++late; }); });
  list();
  EXPECT_EQ(late, 0);
  list();
  EXPECT_EQ(late, 1);
}
