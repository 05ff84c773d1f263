// What the driver answers when a command can't be obeyed: people find their mistakes by it.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "TestPaths.h"
#include "engine/Touch.h"
#include "engine/World.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

using testing::AllOf, testing::HasSubstr, testing::Not;

class DriverTest : public GameTest {
 protected:
  // The constructor runs ahead of the test's body, so the setting is in place before Start.
  DriverTest() { Settings::Set("GameLogin", "Login"); }
};

TEST_F(DriverTest, WhatCannotBeDoneSaysInOneLineWhatIsThereInstead) {
  Start();
  Do("wait window \"Login Panel\" 30");
  Do("advance 1");
  // With its area switched off the button lets touches through, which the case that clicks
  // LoginBtn below relies on.
  World::Find("Login Panel")->Find("LoginBtn")->Get<BoxArea>()->SetEnabled(false);
  // The name typed here stays in the field, and the case that waits for "nobody" expects to be
  // told of it.
  EXPECT_EQ(Do("type \"Login Panel/User\" tester"), "UI Root/Login Panel/User");
  EXPECT_EQ(Do("tap 1 1"), "UI Root/Login Panel/Bg");
  // Only the beginning of an answer is compared, because lists such as that of the open windows
  // follow. The waiting commands get a tenth of a second, so that they give up soon.
  const std::pair<const char*, const char*> cases[] = {
      {"dance", "unknown command dance"},
      {"click", "\"click\" isn't click PLACE, or click PLACE TEXT"},
      {"click Login Panel/User now", "\"click Login Panel/User now\" isn't click PLACE, or"},
      {"advance soon", "\"advance soon\" isn't advance SECONDS"},
      {"tap 1 1x", "\"tap 1 1x\" isn't tap X Y"},
      {"click \"Login Panel\" \"Sign in\" its Moon", "what says \"Sign in\" has no Moon"},
      {"wait window \"Bag Panel\" 0.1", "no window Bag Panel; open: "},
      {"wait closed \"Login Panel\" 0.1", "Login Panel is still open"},
      {"wait scene City 0.1", "the scene is Start"},
      {"wait log \"never said\" 0.1", "the log has no new line with never said"},
      {"wait text \"Login Panel/User\" nobody 0.1", "Login Panel/User shows \"tester\""},
      {"wait text \"Login Panel/Nobody\" nobody 0.1", "no Login Panel/Nobody; Login Panel holds: "},
      {"click \"Login Panel/LoginBtn\"", "a touch on UI Root/Login Panel/LoginBtn reaches "},
      {"type \"Login Panel/ServerBtn\" x", "Login Panel/ServerBtn takes no text"},
      {"text \"Bag Panel/Top\"", "no window or object Bag Panel/Top; open: "},
      {"shot /proc/none.png", "cannot write /proc/none.png"},
      {"language Latin", "the languages are English German French"},
      {"close \"Bag Panel\"", "no window or object Bag Panel; open: "},
      {"open \"No Panel\"", "no template of a window is named No Panel"},
      {"expect error earthquake", "the log has no new error with earthquake"},
      {"send show_nothing_at_all", "nobody listens to show_nothing_at_all"},
  };
  // This driver writes to a stream of its own, so each answer can be read by itself, and a refusal
  // is only a false from Obey.
  std::ostringstream out;
  Driver driver(out);
  for (auto [command, answer] : cases) {
    out.str("");
    EXPECT_FALSE(driver.Obey(command)) << command;
    const std::string said = out.str();
    EXPECT_TRUE(said.starts_with(std::string("failed: ") + answer)) << command << ": " << said;
    // The first line break must be the last character, so the answer is a single finished line. An
    // empty one would slip through, as npos equals 0 - 1, but the expectation above stops it.
    EXPECT_EQ(said.find('\n'), said.size() - 1) << command << ": " << said;
  }
}

TEST_F(DriverTest, AWindowCountsAsPicturedOnlyWhileNothingCoversIt) {
  Start();
  Do("wait window \"Login Panel\" 30");
  Do("open \"RoleCreate Panel\"");
  // Both windows are open at this moment, but only the upper one may count as pictured.
  Do("shot \"" + App::Get().WritableFolder() + "covered.png\"");
  EXPECT_THAT(Do("try check pictured"), AllOf(HasSubstr("Login Panel"), Not(HasSubstr("RoleCreate Panel"))));
}

TEST_F(DriverTest, CheckFailsAfterAFinishedTextWasLookedUpAsAKey) {
  Start();
  Do("wait window \"Login Panel\" 30");
  // This passes only if nothing went wrong so far, so the error found below comes from the lookup.
  Do("check");
  UIUtil::XLAT("Sell the lion?");
  EXPECT_THAT(Do("try check"), HasSubstr("Not Find Language Key=Sell the lion?"));
  // An error is reported once: after the failed check the next one starts clean.
  Do("check");
}

TEST_F(DriverTest, AScriptFailsWhenTheGameEndsBeforeItDoes) {
  Start();
  Do("include \"" SCRIPTS "maintenance.txt\"");
  // The click ends the game, so the second command can't be carried out. The answer must name it,
  // and the script as a whole must fail.
  std::istringstream script("click \"ServerMaintenance Panel/SprBg/ConfirmBtn\"\nadvance 1\n");
  std::ostringstream out;
  EXPECT_FALSE(Driver(out).Obey(script));
  EXPECT_THAT(out.str(), HasSubstr("failed: the game has ended before advance 1"));
}

}  // namespace
}  // namespace KorvGame
