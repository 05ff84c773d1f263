// Whoever signs in after somebody else sees what he would see on a device that was just switched on.

#include "LookTest.h"
#include "model/settings/SetDataMgr.h"
#include "net/SocketController.h"

namespace KorvGame {
namespace {

class AnotherPlayerTest : public LookTest {
 protected:
  // The same chances, the same moment of the activities' calendar, and a server that knows nobody. It numbers its next
  // account as if it had had so many.
  void BeginAnew(int accounts) {
    constexpr int64_t kTicks = 10'000'000, kCalendar = 28 * 86400 * kTicks;
    for (auto* command : {"language English", "send show_login_in_window", "advance 2"}) Do(command);
    Engine::Clock::Advance(double(kCalendar - Engine::Clock::UtcTicks() % kCalendar) / kTicks + 36000.26);
    Frames();
    Do("server forget " + std::to_string(accounts));
    for (auto* command : {"server residents 0", "server guide 0"}) Do(command);
    Random::Begin();
  }

  Looks PlayTheScript() {
    Looks looks;
    BeginAnew(1);
    for (auto& command : Commands()) {
      if (IsPicture(command) && Net::SocketController::Instance()->GameSocket())
        looks.emplace_back(command, LookAtTheScreen());
      Replay(command);
    }
    // The switches for sound are the device's, as the language is: who has never set them finds them as they were.
    SetDataMgr::Instance()->SetIs_sound(0);
    SetDataMgr::Instance()->SetIs_audio(0);
    SetDataMgr::Instance()->StoreSwitches();
    return looks;
  }

  // Each window also before the server has answered: until then it shows what the client had kept.
  Looks LookAroundAsNewcomer() {
    Looks looks;
    BeginAnew(0);
    Do("enter anna");
    for (std::string button : kButtons) {
      services().faults.delay = 500;
      Do("click \"MainUI Panel/Container" + button + '"');
      looks.emplace_back(button + " at once", LookAtTheScreen());
      services().faults.delay = 0;
      Do(button.ends_with("WorldBtn") ? "advance 6" : "advance 1.5");
      looks.emplace_back(button, LookAtTheScreen());
      Do("send ShowMainWindow");
    }
    return looks;
  }
};

// Two players take turns at one device, and each time the server begins anew. So the second turn of each must look like
// his first, whatever was seen, chosen and typed in between.
TEST_P(AnotherPlayerTest, SeesNothingOfTheOneBefore) {
  Start();
  Do("pace 10");
  Do("wait window \"Login Panel\" 30");
  const Looks newcomer = LookAroundAsNewcomer(), player = PlayTheScript();
  ASSERT_FALSE(HasFailure()) << "the script went astray";
  ExpectAlike(newcomer, LookAroundAsNewcomer());
  if (!HasFailure()) ExpectAlike(player, PlayTheScript());
}

std::vector<std::string> ScriptsWithAPlayer() {
  auto scripts = AllScripts();
  std::erase(scripts, "maintenance");
  return scripts;
}

INSTANTIATE_TEST_SUITE_P(After, AnotherPlayerTest, testing::ValuesIn(ScriptsWithAPlayer()),
                         [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
