// The scripts of tests/scripts, each played as ./run --headless --drive would.

#include <filesystem>
#include <fstream>

#include "../GameTest.h"

namespace KorvGame {
namespace {

class ScriptTest : public GameTest, public testing::WithParamInterface<std::string> {
 protected:
  ScriptTest() { Settings::Set("GameLogin", "Login"); }
};

TEST_P(ScriptTest, IsPlayedToItsEnd) {
  Start();
  std::ifstream file(SCRIPTS + GetParam() + ".txt");
  for (std::string line; std::getline(file, line) && !HasFailure();) Do(line);
  EXPECT_TRUE(file.eof() || HasFailure());
}

std::vector<std::string> All() {
  std::vector<std::string> names;
  for (auto& entry : std::filesystem::directory_iterator(SCRIPTS)) names.push_back(entry.path().stem());
  return names;
}
INSTANTIATE_TEST_SUITE_P(All, ScriptTest, testing::ValuesIn(All()), [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
