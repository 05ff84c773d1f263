#include "util/Hotfix.h"

#include <gtest/gtest.h>

#include <string>

namespace {
struct Thing {
  int size = 3;
  int Size() const {
    HOTFIX(this);
    return size;
  }
  void Grow(int by) {
    HOTFIX(this, by);
    size += by;
  }
  static std::string Name() {
    HOTFIX();
    return "thing";
  }
};
}  // namespace

TEST(Hotfix, WithoutReplacementsTheOwnBodyRuns) {
  Thing t;
  t.Grow(2);
  EXPECT_EQ(t.Size(), 5);
  EXPECT_EQ(Thing::Name(), "thing");
}
