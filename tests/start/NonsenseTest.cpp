// Every script against a server that talks nonsense. tools/spoil plays them with many seeds.

#include <gmock/gmock.h>

#include <csignal>
#include <numeric>
#include <set>

#include "ScriptTest.h"
#include "engine/Canvas.h"
#include "net/SocketController.h"
#include "ui/UIBase.h"

namespace KorvGame {
namespace {

constexpr int kHangsAfter = 600;  // real seconds of one script

class NonsenseTest : public ScriptTest {
 protected:
  // The sanitizer then says where the game was.
  NonsenseTest() {
    std::signal(SIGALRM, [](int) { std::abort(); });
    alarm(std::getenv("KORV_LIMIT") ? std::atoi(std::getenv("KORV_LIMIT")) : kHangsAfter);
  }
  ~NonsenseTest() override { alarm(0); }

  bool Try(const std::string& command) {
    const std::string said = Do("try " + command);
    if (std::getenv("KORV_VERBOSE")) std::cout << command << ": " << said << std::endl;
    return said.find("failed: ") == said.npos;
  }

  // As the script says, as far as that can be done; after a mishap the player looks for his way back into it.
  void Follow(const std::string& command) {
    const bool isWait = command.starts_with("wait ") || command.starts_with("advance ");
    if (IsPicture(command)) return Look();
    if (command.starts_with("check") || command.starts_with("expect ") || (isWait && isDerailed_)) return;
    if (command.starts_with("enter ") || command.starts_with("type \"Login Panel/User\""))
      player_ = command.substr(command.rfind(' ') + 1);
    services().faults.spoil = IsInGame() || isLoginSpoilt_ ? nonsense_ : 0;
    const bool isTap = command.starts_with("click ") || command.starts_with("close ");
    bool isDone = Try(command);
    if (!isDone && Recover(command) && isTap) isDone = Try(command);
    if (!isDone || isTap || command.starts_with("send ") || command.starts_with("open ") ||
        command.starts_with("enter "))
      isDerailed_ = !isDone;
    taps_ += isTap, tapsDone_ += isTap && isDone;
  }

  bool LogIn(int nonsense) {
    services().faults.spoil = nonsense;
    Do("send show_login_in_window");
    Do("advance 1");
    CloseMessageBoxes();
    return Try("enter " + player_);
  }

  // How far the player came: a run that ends at the login proves nothing.
  void Tell() const {
    std::cout << tapsDone_ << " of " << taps_ << " taps found their place" << std::endl;
    for (const std::string& window : seen_) std::cout << "in sight: " << window << std::endl;
  }

 private:
  // Absurd sizes and places must also be painted.
  void Look() {
    Engine::Screen::Paint();
    for (UIBase* window : World::Find("UI Root")->GetAllBelow<UIBase>())
      if (window->Object()->ActiveInHierarchy()) seen_.insert(window->Object()->Name());
  }

  // Whether the command is worth another try.
  bool Recover(const std::string& command) {
    if (player_.empty()) return false;
    if (!IsInGame() || !Net::SocketController::Instance()->GameSocket()) {
      if (!isLoginSpoilt_ || !LogIn(++nonsense_)) LogIn(0);
      return true;
    }
    CloseMessageBoxes();
    if (command.find("MainUI Panel") != command.npos || command.find("City/") != command.npos) {
      Try("send ShowMainWindow");
      Do("advance 0.7");
    }
    return true;
  }

  // Each script meets other nonsense than the next; with an even seed it begins in the login. Seed 0 has none.
  int nonsense_ = Seed() ? 10000 * Seed() + std::accumulate(GetParam().begin(), GetParam().end(), Seed()) : 0;
  const bool isLoginSpoilt_ = Seed() && Seed() % 2 == 0;
  bool isDerailed_ = false;  // until a tap finds its place again, there is nothing to wait for
  std::string player_;
  int taps_ = 0, tapsDone_ = 0;
  std::set<std::string> seen_;
};

// Any step may fail. But the client neither crashes, hangs nor throws, and is itself again once the server is.
TEST_P(NonsenseTest, IsSurvived) {
  Start();
  Do("pace 5");
  for (auto& command : Commands()) Follow(command);
  Do("advance 2");
  Tell();
  EXPECT_TRUE(LogIn(0));
  for (auto& error : errors) EXPECT_THAT(error, testing::Not(testing::HasSubstr(" threw: ")));
}

INSTANTIATE_TEST_SUITE_P(All, NonsenseTest, testing::ValuesIn(AllScripts()), [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
