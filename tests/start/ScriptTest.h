#pragma once
// A test for each script of tests/scripts.

#include <filesystem>

#include "../GameTest.h"
#include "TestPaths.h"
#include "app/Commands.h"
#include "scenes/SceneMgr.h"
#include "ui/UIMgr.h"
#include "util/Random.h"

namespace KorvGame {

// Without those that only include the others.
inline std::vector<std::string> AllScripts() {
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
    Random::Begin(unsigned(Seed()));
  }
  ~ScriptTest() override { Random::Range = range_; }

  // As under --drive: a script plays the same way however busy the machine is.
  void Start() {
    GameTest::Start();
    services().KeepInStep();
  }

  static std::vector<std::string> Commands() { return CommandsOf(SCRIPTS + GetParam() + ".txt"); }
  // KORV_SEED=7 tries other chances, and other nonsense.
  static int Seed() { return std::getenv("KORV_SEED") ? std::atoi(std::getenv("KORV_SEED")) : 1; }
  static bool IsInGame() { return SceneMgr::Instance()->IsGameScene(); }
  static bool IsPicture(const std::string& command) { return command.starts_with("shot "); }

  // Without its pictures and checks, which other tests mind.
  void Replay(const std::string& command) {
    if (!HasFailure() && !IsPicture(command) && !command.starts_with("check") && !command.starts_with("expect "))
      Do(command);
  }
  static void CloseMessageBoxes() { UIMgr::Instance()->CloseLayerAll(UIMgr::Layer::System); }

 private:
  const decltype(Random::Range) range_ = Random::Range;
};

}  // namespace KorvGame
