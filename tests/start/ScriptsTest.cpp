// The scripts of tests/scripts: each played as ./run --headless --drive would.

#include "ScriptTest.h"

namespace KorvGame {
namespace {

TEST_P(ScriptTest, IsPlayedToItsEnd) {
  Start();
  Do("include \"" SCRIPTS + GetParam() + ".txt\"");
}

INSTANTIATE_TEST_SUITE_P(All, ScriptTest, testing::ValuesIn(AllScripts()), [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
