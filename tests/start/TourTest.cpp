// What the tour must hold to be worth its time. It is played by the game itself, as the test "tour" of CMakeLists.txt.

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>

#include "TestPaths.h"
#include "app/Commands.h"

namespace KorvGame {
namespace {

using testing::AnyOf, testing::Each, testing::Not, testing::StartsWith;

TEST(TourTest, IncludesEveryScript) {
  const auto tour = CommandsOf(SCRIPTS "tour.txt");
  for (auto& entry : std::filesystem::directory_iterator(SCRIPTS)) {
    if (entry.path().extension() != ".txt") continue;
    EXPECT_FALSE(std::ranges::search(tour, CommandsOf(entry.path())).empty()) << entry.path();
  }
  EXPECT_THAT(tour, Each(Not(StartsWith("try "))));
}

TEST(TourTest, TheNewcomerGetsNoHelp) {
  EXPECT_THAT(CommandsOf(SCRIPTS "newcomer.txt"),
              Each(Not(AnyOf(StartsWith("server "), StartsWith("send "), StartsWith("open ")))));
}

}  // namespace
}  // namespace KorvGame
