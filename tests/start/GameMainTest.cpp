// What the phone reports to the running game.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "engine/Clock.h"
#include "protocol/March.pb.h"
#include "protocol/Session.pb.h"
#include "scenes/SceneMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/MainThreadDispatcher.h"

namespace KorvGame {
namespace {

using testing::HasSubstr;

// Plays the phone's part through text commands such as blur, focus, back and escape, and checks
// what the game makes of them. The fixture enters the city first, so that there is a running game
// to interrupt. The tests then read the outcome from three places: the current scene type, the
// list of open windows and the requests that reached the server.
class GameMainTest : public GameTest {
 protected:
  GameMainTest() { EnterCity(); }
};

TEST_F(GameMainTest, WhoWasAwayTooLongSignsInAnew) {
  struct Case {
    SceneType scene;
    double minutes;
    bool isLoginNext;
  };
  // 4.9 minutes are 294 seconds and 5.1 are 306, so the limit lies between them; an hour in the
  // map's guide doesn't count against the player. The rows share one game, and the one that ends
  // at the login stands last.
  for (auto [scene, minutes, isLoginNext] :
       {Case{SceneType::City, 4.9, false}, Case{SceneType::MapGuide, 60, false}, Case{SceneType::Map, 5.1, true}}) {
    SceneMgr::Instance()->SetCurrSceneType(scene);
    Do("blur");
    Frames();
    Engine::Clock::Advance(minutes * 60);
    // Requests pile up over the whole test. Counting from here leaves only those that the return
    // itself has caused.
    const size_t asked = services().Requests().size();
    Do("focus");
    Frames(2);
    EXPECT_EQ(SceneMgr::Instance()->CurrSceneType(), isLoginNext ? SceneType::Start : scene) << minutes;
    const auto requests = services().Requests();
    const auto count = [&](int id) { return std::count(requests.begin() + long(asked), requests.end(), id); };
    EXPECT_EQ(count(PB::Proto::HeartbeatReq::ID), isLoginNext ? 0 : 1);
    // The comparison yields 1 or 0: exactly one request in the city, none elsewhere.
    EXPECT_EQ(count(PB::Proto::MarchQueueInfoReq::ID), scene == SceneType::City) << "his marches went on meanwhile";
  }
}

TEST_F(GameMainTest, WorkersMayUseTheMainThreadFromTheStart) {
  EXPECT_TRUE(MainThreadDispatcherHelper::IsActive);
}

TEST_F(GameMainTest, TheBackKeyAsksBeforeItLeaves) {
  const std::string box = "MessageBoxNoTitleTwoButton";
  // The refusal has to come first: a confirmed question quits the game, and each turn begins by
  // checking that it still runs.
  for (const char* answer : {"BtnCancel", "BtnConfirm"}) {
    EXPECT_FALSE(App::Get().IsQuitting());
    Do("back");
    Frames(2);
    EXPECT_EQ(Do("text " + box + "/LabelMsg"), UIUtil::XLAT("Quit_Game"));
    Do("click " + box + "/" + answer);
    EXPECT_THAT(Do("windows"), testing::Not(HasSubstr(box)));
  }
  EXPECT_TRUE(App::Get().IsQuitting());
}

TEST_F(GameMainTest, EscapeLeavesOneWindowAtATimeAndThenAsks) {
  // The second gives a closing window time to go before the list is read.
  const auto escape = [this] {
    Do("escape");
    Do("advance 1");
    return Do("windows");
  };
  Do("click \"MainUI Panel/ContainerBottom/Chat\"");
  Do("advance 1");
  UIMgr::Instance()->MsgBox("Sure?", MB::COMMON_NOCLICKOUT).OnConfirm([] { ADD_FAILURE() << "Escape said yes"; });
  Do("advance 1");
  const auto noBox = testing::Not(HasSubstr("MessageBox")), noChat = testing::Not(HasSubstr("ChatMain"));
  EXPECT_THAT(escape(), testing::AllOf(noBox, HasSubstr("ChatMain")));
  UIMgr::Instance()->MsgBox("Done.", MB::CONFIRM);
  Do("advance 1");
  // This box has a confirm button only, and Escape must close it too. The chat beneath needs an
  // Escape of its own.
  EXPECT_THAT(escape(), testing::AllOf(noBox, HasSubstr("ChatMain")));
  EXPECT_THAT(escape(), testing::AllOf(noBox, noChat));
  const char* ring = "BuildFunction Panel";
  Do("click City/Build/101");
  Do("wait window \"BuildFunction Panel\" 2");
  EXPECT_THAT(escape(), testing::AllOf(noBox, testing::Not(HasSubstr(ring))));
  // Nothing is left to close, so this Escape brings the question about leaving. The next one must
  // take it away without quitting.
  EXPECT_THAT(escape(), HasSubstr("MessageBox"));
  EXPECT_THAT(escape(), noBox);
  EXPECT_FALSE(App::Get().IsQuitting());

  // A back button, a "Cancel", a tap beside it, a tap anywhere; and a window that nobody leaves.
  for (const char* window : {"LionSkill Panel", "UnionSetFlagPopup", "BuildHarvest Panel", "BagCommomReward Popup"}) {
    Do(std::string("open \"") + window + "\"");
    EXPECT_THAT(escape(), testing::AllOf(noBox, testing::Not(HasSubstr(window)))) << window;
  }
  Do("open \"ServerMaintenance Panel\"");
  EXPECT_THAT(escape(), testing::AllOf(noBox, HasSubstr("ServerMaintenance Panel")));
}

}  // namespace
}  // namespace KorvGame
