// The scripts of tests/scripts: each played as ./run --headless --drive would, and again against a server that sends
// the player away.

#include "ScriptTest.h"

namespace KorvGame {
namespace {

TEST_P(ScriptTest, IsPlayedToItsEnd) {
  Start();
  services().KeepInStep();
  Do("include \"" SCRIPTS + GetParam() + ".txt\"");
}

TEST_P(ScriptTest, GoesOnAfterALostLineAndAKick) {
  PlayToAWindow();
  if (!IsInGame()) return;
  Reconnect();
  Do("server kick 2");
  Do("advance 2");
  Do("store none");  // or nobody is asked for his name
  Do("send show_login_in_window");
  Do("advance 2");
  CloseMessageBoxes();
  services().faults.guide = 0;
  Do("enter stranger");
  Do("click \"MainUI Panel/ContainerBottom/Function/MailBtn\"");
  Do("wait window \"MailMain Panel\" 3");
}

INSTANTIATE_TEST_SUITE_P(All, ScriptTest, testing::ValuesIn(AllScripts()), [](auto& script) { return script.param; });

}  // namespace
}  // namespace KorvGame
