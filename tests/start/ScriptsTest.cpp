// The scripts of tests/scripts, each played as ./run --headless --drive would.

#include <filesystem>

#include "../GameTest.h"
#include "TestPaths.h"

namespace KorvGame {
namespace {

class ScriptTest : public GameTest, public testing::WithParamInterface<std::string> {
 protected:
  ScriptTest() { Settings::Set("GameLogin", "Login"); }
};

TEST_P(ScriptTest, IsPlayedToItsEnd) {
  Start();
  Do("include \"" SCRIPTS + GetParam() + ".txt\"");
}

std::vector<std::string> All() {
  std::vector<std::string> names;
  for (auto& entry : std::filesystem::directory_iterator(SCRIPTS))
    if (entry.path().extension() == ".txt") names.push_back(entry.path().stem());
  return names;
}
INSTANTIATE_TEST_SUITE_P(All, ScriptTest, testing::ValuesIn(All()), [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
