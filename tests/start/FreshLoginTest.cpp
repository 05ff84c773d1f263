// Whatever a player has done, a fresh login shows him the same as the game does already.

#include "LookTest.h"
#include "model/alliance/UnionGiftProxy.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

class FreshLoginTest : public LookTest {
 protected:
  // What differs by design.
  static bool IsOfTheMoment(const std::string& line) {
    return line.starts_with("MainUI Panel/ContainerBottom/Chat/") ||  // what came last; at first, of one channel only
           line.starts_with("MainUI Panel/ContainerBottom/TipBtn/");  // any of the tasks that are done
  }
  void ForgetOldGifts() {  // they count until somebody asks for the list
    UnionGiftProxy::Instance()->SendQueryUnionGiftListReq();
  }

  // Who is asked whether he wants to leave the game has left everything else.
  void GoHome() {
    if (Do("scene") != "City") {
      Do("send BackToCity");
      Do("wait scene City 20");
      Do("advance 3");
    }
    const std::string question = UIUtil::XLAT("Quit_Game");
    for (int windows = 0; Do("try text MessageBoxNoTitleTwoButton/LabelMsg") != question; ++windows) {
      ASSERT_LT(windows, 12) << Do("windows");
      Do("escape");
      Do("advance 0.5");
    }
    Do("click MessageBoxNoTitleTwoButton/BtnCancel");
    Do("advance 3");
  }

  Looks LookAround() {
    Looks looks;
    const auto look = [&](const std::string& place) {
      looks.emplace_back(place, LookAtTheScreen());
      std::erase_if(looks.back().second, IsOfTheMoment);
    };
    GoHome();
    look("the main screen");
    for (std::string button : kButtons) {
      Do("click \"MainUI Panel/Container" + button + '"');
      Do(button.ends_with("WorldBtn") ? "advance 6" : "advance 1.5");
      look(button);
      Do("send ShowMainWindow");
    }
    return looks;
  }

  void ExpectNoChangeAfter(std::span<const std::string> commands) {
    Start();
    Do("pace 10");
    for (auto& command : commands) Replay(command);
    ASSERT_FALSE(HasFailure()) << "the script went astray";
    Do("server residents 0");
    Do("skip 3600");  // all marches come home
    ForgetOldGifts();
    const Looks before = LookAround();
    Do("send show_login_in_window");
    Do("advance 1");
    Do("click \"Login Panel/LoginBtn\"");  // it remembers who he is
    Do("wait scene City 60");
    Do("wait closed \"Loading Panel\" 60");
    Do("advance 3");  // an offer greets some players
    ASSERT_FALSE(HasFailure());
    ExpectAlike(before, LookAround());
  }
};

TEST_P(FreshLoginTest, ChangesNothingHalfWay) {
  const auto commands = Commands();
  ExpectNoChangeAfter(std::span(commands).first(commands.size() / 2));
}

TEST_P(FreshLoginTest, ChangesNothingAtTheEnd) {
  ExpectNoChangeAfter(Commands());
}

// Not those in which one isn't at home half-way or at the end, or comes back as somebody else.
std::vector<std::string> ScriptsOfOnePlayer() {
  auto scripts = AllScripts();
  for (auto* script : {"entry", "guide", "maintenance", "stores", "unreached"}) std::erase(scripts, script);
  return scripts;
}

INSTANTIATE_TEST_SUITE_P(Of, FreshLoginTest, testing::ValuesIn(ScriptsOfOnePlayer()),
                         [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
