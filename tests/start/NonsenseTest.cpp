// The tour against a server that talks nonsense. tools/spoil starts it, and says which script and seed.

#include <gmock/gmock.h>

#include <csignal>
#include <ctime>
#include <set>

#include "ScriptTest.h"
#include "engine/Canvas.h"
#include "net/SocketController.h"
#include "ui/UIBase.h"

namespace KorvGame {
namespace {

constexpr int kHangsAfter = 300;  // real seconds of one command

class NonsenseTest : public ScriptTest {
 protected:
  // The sanitizer then says where the game was.
  NonsenseTest() {
    std::signal(SIGALRM, [](int) { std::abort(); });
  }
  ~NonsenseTest() override { alarm(0); }

  // As the script says, as far as that can be done; after a mishap the player looks for his way back into it.
  void Follow(const std::string& command) {
    const auto is = [&](auto... beginnings) { return (command.starts_with(beginnings) || ...); };
    if (IsPicture(command)) return Look();
    if (is("check", "expect ", "pace ", "words ") || (isDerailed_ && is("wait ", "advance "))) return;
    if (is("server forget")) BeginNextScript();
    if (is("enter ", "type \"Login Panel/User\"")) player_ = command.substr(command.rfind(' ') + 1);
    services().faults.spoil = IsInGame() || isLoginSpoilt_ ? nonsense_ : 0;
    const bool isTap = is("click ", "close ");
    bool isDone = Try(command);
    // At this pace a login takes longer than the scripts wait for it.
    if (!isDone && is("wait ") && Do("windows").find("Loading Panel") != command.npos)
      isDone = Try("wait closed \"Loading Panel\" 40") && Try(command);
    if (!isDone && Recover(command) && isTap) isDone = Try(command);
    if (!isDone || isTap || is("send ", "open ", "enter ")) isDerailed_ = !isDone;
    taps_ += isTap, tapsDone_ += isTap && isDone;
  }

  bool LogIn(int nonsense) {
    services().faults.spoil = nonsense;
    Try("send show_login_in_window");
    Try("advance 1");
    CloseMessageBoxes();
    return Try("enter " + (player_.empty() ? "veteran" : player_));
  }

  // How far the player came: a run that ends at the login proves nothing.
  void Tell() const {
    for (const std::string& window : seen_) std::cout << "in sight: " << window << std::endl;
    std::cout << "reached: " << tapsDone_ << " of " << taps_ << " taps, " << seen_.size()
              << " windows; the slowest command took " << slowest_ << " ms" << std::endl;
    EXPECT_GE(3 * tapsDone_, GetParam() == "tour" ? taps_ : 0);
  }

 private:
  bool Try(const std::string& command) {
    if (App::Get().IsQuitting()) StartAgain();
    std::cout << command << std::endl;
    alarm(kHangsAfter);
    const std::clock_t began = std::clock();
    const std::string said = Do("try " + command);
    const long took = (std::clock() - began) * 1000 / CLOCKS_PER_SEC;
    slowest_ = std::max(slowest_, took);
    std::cout << "  " << took << " ms: " << said.substr(0, 300) << std::endl;
    return said.find("failed: ") == said.npos;
  }

  // A stray tap has ended the game.
  void StartAgain() {
    TearDown();
    game.reset();
    App::Get().Open({.headless = true, .manualClock = true});
    Start();
  }

  // Absurd sizes and places must also be painted.
  void Look() {
    Engine::Screen::Paint();
    for (UIBase* window : World::Find("UI Root")->GetAllBelow<UIBase>())
      if (window->Object()->ActiveInHierarchy()) seen_.insert(window->Object()->Name());
  }

  // Each meets other nonsense than the one before, and none of its mishaps.
  void BeginNextScript() {
    ChangeNonsense();
    CloseMessageBoxes();
    isDerailed_ = false;
  }
  int ChangeNonsense() { return nonsense_ ? ++nonsense_ : 0; }

  // Whether the command is worth another try.
  bool Recover(const std::string& command) {
    if (player_.empty()) return false;
    if (!IsInGame() || !Net::SocketController::Instance()->GameSocket()) {
      ChangeNonsense();
      if (!isLoginSpoilt_ || !LogIn(nonsense_)) LogIn(0);
      return true;
    }
    CloseMessageBoxes();
    if (command.find("MainUI Panel") != command.npos || command.find("City/") != command.npos) {
      Try("send ShowMainWindow");
      Try("advance 0.7");
    }
    return true;
  }

  int nonsense_ = 10001 * Seed();  // none for seed 0
  const bool isLoginSpoilt_ = Seed() % 2 == 0;
  bool isDerailed_ = false;  // until a tap finds its place again, there is nothing to wait for
  std::string player_;
  int taps_ = 0, tapsDone_ = 0;
  long slowest_ = 0;  // in the processor's time
  std::set<std::string> seen_;
};

// Any step may fail. But the client neither crashes, hangs nor throws, and is itself again once the server is.
TEST_P(NonsenseTest, IsSurvived) {
  Start();
  Do("pace 4");
  for (auto& command : Commands()) Follow(command);
  Follow("advance 2");
  Tell();
  for (const char* asAtFirst : {"store none", "server guide 0", "server state 1", "server opensIn 0"})
    Follow(asAtFirst);
  EXPECT_TRUE(LogIn(0));
  for (auto& error : errors) EXPECT_THAT(error, testing::Not(testing::HasSubstr(" threw: ")));
}

std::vector<std::string> AskedScript() {
  const char* name = std::getenv("KORV_SPOIL");
  return name ? std::vector<std::string>{name} : std::vector<std::string>{};
}
INSTANTIATE_TEST_SUITE_P(Asked, NonsenseTest, testing::ValuesIn(AskedScript()));
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(NonsenseTest);

}  // namespace
}  // namespace KorvGame
