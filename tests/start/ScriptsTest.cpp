// The scripts of tests/scripts: each played as ./run --headless --drive would, and again against a server that talks
// nonsense or sends the player away.

#include <filesystem>

#include "../GameTest.h"
#include "TestPaths.h"
#include "app/Commands.h"
#include "scenes/SceneMgr.h"
#include "ui/UIMgr.h"
#include "util/Random.h"

namespace KorvGame {
namespace {

// Without those that only include the others.
std::vector<std::string> All() {
  std::vector<std::string> names;
  for (auto& entry : std::filesystem::directory_iterator(SCRIPTS))
    if (entry.path().extension() == ".txt" && entry.path().stem() != "tour") names.push_back(entry.path().stem());
  std::ranges::sort(names);
  return names;
}

class ScriptTest : public GameTest, public testing::WithParamInterface<std::string> {
 protected:
  ScriptTest() {
    Settings::Set("GameLogin", "Login");
    Random::Range = [source = std::mt19937(Seed())](int low, int high) mutable {
      return high > low ? std::uniform_int_distribution<int>(low, high - 1)(source) : low;
    };
  }
  ~ScriptTest() override { Random::Range = range_; }

  static std::vector<std::string> Commands() { return CommandsOf(SCRIPTS + GetParam() + ".txt"); }
  // KORV_SEED=7 tries other nonsense, and other windows.
  static int Seed() { return std::getenv("KORV_SEED") ? std::atoi(std::getenv("KORV_SEED")) : 1; }
  static bool IsInGame() { return SceneMgr::Instance()->IsGameScene(); }
  static bool IsPicture(const std::string& command) { return command.starts_with("shot "); }

  // To one of its pictures, which the seed chooses.
  void PlayToAWindow() {
    const auto commands = Commands();
    int left = (Seed() + 2) % std::max<int>(std::ranges::count_if(commands, IsPicture), 1);
    Start();
    for (auto& command : commands)
      if (!IsPicture(command))
        Do(command);
      else if (left-- == 0)
        return;
  }
  static void CloseMessageBoxes() { UIMgr::Instance()->CloseLayerAll(UIMgr::Layer::System); }

 private:
  const decltype(Random::Range) range_ = Random::Range;
};

TEST_P(ScriptTest, IsPlayedToItsEnd) {
  Start();
  Do("include \"" SCRIPTS + GetParam() + ".txt\"");
}

// Any step may fail; the client must neither crash nor hang.
TEST_P(ScriptTest, IsSurvivedAgainstNonsense) {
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

TEST_P(ScriptTest, GoesOnAfterALostLineAndAKick) {
  PlayToAWindow();
  if (!IsInGame()) return;
  Reconnect();
  Do("server kick 2");
  Do("advance 2");
  Do("send show_login_in_window");
  Do("advance 2");
  CloseMessageBoxes();
  services().faults.guide = 0;
  Do("enter stranger");
  Do("click \"MainUI Panel/ContainerBottom/Function/MailBtn\"");
  Do("wait window \"MailMain Panel\" 3");
}

INSTANTIATE_TEST_SUITE_P(All, ScriptTest, testing::ValuesIn(All()), [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
