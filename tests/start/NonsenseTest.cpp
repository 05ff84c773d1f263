// Every script against a server that talks nonsense.

#include "ScriptTest.h"

namespace KorvGame {
namespace {

class NonsenseTest : public ScriptTest {};

// Any step may fail; the client must neither crash nor hang.
TEST_P(NonsenseTest, IsSurvived) {
  Start();
  bool isDerailed = false;  // until a tap finds its place again, there is nothing to wait for
  for (auto& command : Commands()) {
    if (IsInGame()) services().faults.spoil = 1000 * Seed() + GetParam()[0] + int(GetParam().size());
    const bool isWait = command.starts_with("wait ") || command.starts_with("advance ");
    if (IsPicture(command) || command == "check" || (isWait && isDerailed)) continue;
    if (Do("try " + command).find("failed: ") == std::string::npos) {
      isDerailed &= !command.starts_with("click ") && !command.starts_with("send ") && !command.starts_with("enter ");
    } else if (IsInGame()) {
      isDerailed = true;
      CloseMessageBoxes();
    }
  }
  Do("advance 2");
}

INSTANTIATE_TEST_SUITE_P(All, NonsenseTest, testing::ValuesIn(AllScripts()), [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
