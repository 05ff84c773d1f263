// The film, the prologue and the lessons: they lead a new player on, and never lock him in.

#include "../config/Tables.h"
#include "EventTest.h"
#include "camera/GameCamera.h"
#include "config/BuildType.h"
#include "config/TaskTables.h"
#include "engine/SceneParts.h"
#include "engine/World.h"
#include "map/MapEntityMgr.h"
#include "model/city/CityProxy.h"
#include "model/events/NewbieGuideDataMgr.h"
#include "protocol/NewbieGuide.pb.h"
#include "protocol/Task.pb.h"
#include "services/Alliance.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using testing::ElementsAre;

// Plays the guide as a player would, by tapping what it offers, and reads from its reports how far
// it came.
class GuideTest : public EventTest {
 protected:
  const std::string dialog = "NewbieGuide Panel/Dialog", frame = "NewbieGuide Panel/Guide/Frame";
  static NewbieGuideDataMgr& Guide() { return *NewbieGuideDataMgr::Instance(); }
  // 0 stands for no step at all, which is also so while the guide waits between two steps.
  static int Step() { return Guide().CurrentVO() ? Guide().CurrentVO()->SubData->id() : 0; }
  // Asks both the window and the guide's own flag, since either could keep taps from the game.
  static bool IsLockedIn() { return IsShown("NewbieGuide Panel/Mask") || Guide().IsShowMask(); }

  void BeginFilm() {
    Start();
    // Has to be set before the login is answered, or the film wouldn't begin for this player.
    services().faults.guide = 1;
    Do("wait window \"NewbieVideo Panel\" 30");
  }
  // Taps what the guide offers until that step is shown; to its end for a step that it doesn't have.
  void FollowTo(int step) {
    if (IsShown("NewbieVideo Panel")) Tap("NewbieVideo Panel/SkipBtn");
    // Gives up after 400 turns of 0.4 s, so a guide that is stuck can't hang the test. It reports
    // nothing then, and callers have to check Step() or the lock themselves.
    for (int turn = 0; turn < 400 && Guide().IsOpenNewbieGuide(); ++turn) {
      const bool isOffered = IsShown(dialog) || IsShown(frame);
      // Returns before tapping, so the wanted step is still open and the test can do something
      // else with it.
      if (isOffered && Step() == step) return;
      if (isOffered) Tap(IsShown(dialog) ? dialog : frame);
      Do("advance 0.4");
    }
  }
  // The numbers in the order they were sent, so a test sees repeats and a wrong order as well.
  std::vector<int> Reported(int from, int to) {
    std::vector<int> ids;
    for (auto& report : Sent<NewbieGuideReq>())
      if (report.id() >= from && report.id() <= to) ids.push_back(report.id());
    return ids;
  }
};

TEST_F(GuideTest, LeadsFromTheFilmToTheSecondLevelOfTheCastle) {
  BeginFilm();
  // No step has this number, so it goes on to the end.
  FollowTo(-1);
  std::vector<int> claimed;
  for (auto& claim : Sent<RecvTaskRewardReq>()) claimed.push_back(claim.id());
  EXPECT_THAT(claimed, ElementsAre(1001, 1002, 1003));
  EXPECT_THAT(Reported(1, 99), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 19));
  const auto all = Reported(1, 99999);
  // The lesson as a whole is reported before its first step.
  EXPECT_LT(std::ranges::find(all, 19), std::ranges::find(all, 19001));
  EXPECT_FALSE(Node("NewbieGuide Panel"));

  AwaitRewards();
  const Vec3 before = GameCamera::SceneCamera->Object()->Position();
  // The camera moves only if nothing of the guide still catches the swipe.
  Do("swipe 360 500 0 200");
  EXPECT_NE(GameCamera::SceneCamera->Object()->Position().y, before.y);
}

TEST_F(GuideTest, TheFilmIsReportedEveryFiveSeconds) {
  BeginFilm();
  Do("advance 7");
  EXPECT_EQ(Says("NewbieVideo Panel/Label"), UIUtil::XLAT("Film_02"));
  Do("advance 17");
  // The number is 900 plus the seconds played: 24 s have gone by, so 920 is the last of these
  // before 999 marks the end.
  EXPECT_THAT(Reported(900, 999), ElementsAre(900, 905, 910, 915, 920, 999));
  EXPECT_EQ(Step(), 101);
}

TEST_F(GuideTest, TheVillagersRebuildTheCastleInSevenSeconds) {
  BeginFilm();
  // A name that looks like markup, set before the dialog puts it in its title, where it must be
  // shown as typed.
  UserDataMgr::Instance()->SetUserName("[FF0000]Receive");
  FollowTo(102);
  EXPECT_EQ(Says(dialog + "/Content/Title/Label"), EscapeMarkup("[FF0000]Receive"));
  FollowTo(104);
  const SceneObject* castle = MapEntityMgr::MapEntityRoot()->Find("Castle");
  const auto shows = [&](const char* part) { return castle->Find(part)->ActiveSelf(); };
  EXPECT_TRUE(shows("Dragon") && shows("FireEffect") && shows("Damage") && !shows("Normal"));

  Do("click \"" + dialog + "\"");
  Do("advance 6.7");
  // 6.7 s after the tap no step is open yet; 7.3 s after it the next one is. The castle's parts
  // have to change in between.
  EXPECT_EQ(Step(), 0);
  Do("advance 0.6");
  EXPECT_EQ(Step(), 105);
  EXPECT_TRUE(shows("Normal") && !shows("Dragon") && !shows("FireEffect") && !shows("Damage"));
  EXPECT_EQ(castle->Find("Level/CastleLevelHUD/CastleLevel")->Get<SceneText>()->Text(), "1");
}

TEST_F(GuideTest, TapsBesideTheFrameDoNothing) {
  BeginFilm();
  FollowTo(112);
  // Four places around the frame, each with a second for a window to open. None may pass the step
  // or reach the city beneath.
  for (auto place : {"360 900", "100 60", "650 1200", "200 640"}) Do(std::string("tap ") + place), Do("advance 1");
  EXPECT_EQ(Step(), 112);
  EXPECT_TRUE(IsShown(frame));
  EXPECT_FALSE(Node("BuildConstruct Panel") || Node("BuildFunction Panel/Button_Upgrade"));
}

TEST_F(GuideTest, ARefusalLetsThePlayerGo) {
  BeginFilm();
  FollowTo(111);
  // The tap sends the step's report. If the guide waited for it to be accepted, the mask would
  // stay and the player couldn't go on.
  TapRefused<NewbieGuideReq>(dialog);
  EXPECT_FALSE(IsLockedIn() || Node("NewbieGuide Panel"));
}

TEST_F(GuideTest, ALostTargetLetsThePlayerGo) {
  BeginFilm();
  FollowTo(115);
  // Closes the window that the step points into, so its target is gone.
  Tell(NotifyPublic::SHOW_MAIN_WIN);
  Do("advance 3");
  EXPECT_FALSE(IsLockedIn());
}

TEST_F(GuideTest, WaitingInVainLetsThePlayerGo) {
  BeginFilm();
  FollowTo(113);
  Tap(dialog);
  Do("advance 0.5");
  Tell(NotifyPublic::SHOW_NEWBIEGUIDE_MASK);
  Guide().CheckSubNodeGuide();  // without the claim, the next task never opens
  FollowTo(124);
  Tap(frame);
  Do("advance 30");
  // The guide is patient for at least 30 s, in case the awaited thing is only slow, and gives up
  // before 65 s have passed.
  EXPECT_TRUE(IsLockedIn());
  Do("advance 35");
  EXPECT_FALSE(IsLockedIn());
}

TEST_F(GuideTest, ALostLineEndsTheGuideAndKeepsWhatWasLearnt) {
  BeginFilm();
  FollowTo(113);
  Tap(dialog);
  Do("advance 0.5");
  Tap(frame);  // the next lesson waits 1.5 s twice
  // The line is lost during those waits. The 6 s after it are longer than both together, so a
  // lesson that was still to come would have shown itself.
  Reconnect();
  Do("advance 6");
  EXPECT_FALSE(IsLockedIn() || IsShown(dialog));
  EXPECT_TRUE(Guide().IsFinish(4) && Guide().IsFinish(5));
}

TEST_F(GuideTest, ALostLineDuringTheFilmLeadsToTheCity) {
  BeginFilm();
  Do("advance 2");
  // Unlike Reconnect elsewhere, the way back goes through the message box here, and the film
  // mustn't lie over the city afterwards.
  Do("drop");
  Do("wait window MessageBoxNoTitle 30");
  Tap("MessageBoxNoTitle/BtnConfirm");
  Do("wait scene City 30");
  Do("advance 3");
  EXPECT_FALSE(IsShown("NewbieVideo Panel"));
  EXPECT_FALSE(IsLockedIn());
}

TEST_F(GuideTest, ASecondNewAccountIsGuidedToo) {
  // Must come before Start, which would otherwise pass by the login window where the two names are
  // typed.
  Settings::Set("GameLogin", "Login");
  Start();
  services().faults.guide = 1;
  for (std::string name : {"anna", "bert"}) {
    Do("wait window \"Login Panel\" 20");
    Do("type \"Login Panel/User\" " + name);
    Tap("Login Panel/LoginBtn");
    Do("wait window \"NewbieVideo Panel\" 30");
    FollowTo(19001);
    // FollowTo is silent when it doesn't get there, so this is what shows that nothing kept from
    // the first account has cut the second one's guide short.
    EXPECT_EQ(Step(), 19001) << name;
    Guide().Close();
    Do("send show_login_in_window");
  }
}

TEST_F(GuideTest, TheCampaignIsShownWhenItOpens) {
  BeginFilm();
  FollowTo(-1);
  AwaitRewards();
  Do("server level 101 10");
  Do("advance 2");
  Tell(NotifyPublic::SHOW_MAIN_WIN);
  // Sent directly, without going through the building's window. The unlocking is what sets off the
  // lesson, whose three steps are then reported.
  CityProxy::Instance()->SendUnlockBuildReq(
      ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::Prison))->id(), 0, 0);
  Do("advance 2");
  FollowTo(-1);
  EXPECT_THAT(Reported(201, 203), ElementsAre(201, 202, 203));
  Do("advance 2");
  EXPECT_TRUE(Guide().IsFinish(20));
  EXPECT_FALSE(IsLockedIn());
}

// No lesson of ours does so yet.
TEST_F(GuideTest, ALessonCanPointAtAMonsterAndAtATower) {
  BeginFilm();
  FollowTo(-1);
  AwaitRewards();
  Tap("MainUI Panel/ContainerBottom/Function/WorldBtn");
  Do("wait scene Map 10");
  Do("advance 4");
  // Replaces the steps by three of our own: a monster on the map, a tower, and a last one with a
  // dialog, which FollowTo can tap to the end.
  Rows<NewbieGuideSubTable>(
      "row{ID:201 GuideType:3 ParametType:6} row{ID:202 GuideType:2 ParametType:5} "
      "row{ID:203 GuideType:1 ParametType:1 ParametOne:'Guide_101' ParametTwo{Key:1 Value:1}}");
  Guide().CheckCustomGuide(6);
  Do("advance 2");
  ASSERT_EQ(Step(), 201);
  // At a monster the finger box is offered in place of the frame. FollowTo looks only for dialogs
  // and frames, so the test has to tap this one itself.
  EXPECT_FALSE(IsShown(frame));
  Tap("NewbieGuide Panel/Guide/FingerBox");
  Do("advance 3");
  ASSERT_EQ(Step(), 202);
  Tap(frame);
  Do("advance 1");
  EXPECT_THAT(Do("texts"), testing::HasSubstr("Hall")) << "the tap went on to the tower";
  FollowTo(-1);
  EXPECT_TRUE(Guide().IsFinish(20));
  EXPECT_FALSE(IsLockedIn());
}

TEST_F(GuideTest, TheFirstVisitToAnAllianceShowsItsHelp) {
  BeginFilm();
  FollowTo(-1);
  AwaitRewards();
  Do("server level 101 3");
  // Joins on the server, without the alliance window, so that the tap below is really the first
  // visit.
  OnServer([](Services::Player& p) { Join(*FindAlliance(p.realm, Services::kOpenAlliance), p, UnionRGrade::R1); });
  Do("advance 5");
  Tell(NotifyPublic::SHOW_MAIN_WIN);
  Tap("MainUI Panel/ContainerBottom/Function/UnionBtn");
  Do("advance 2");
  EXPECT_TRUE(IsShown("NewbieGuide Panel/Area/Select/unionHelp"));
  Tap("NewbieGuide Panel/Area/Select");
  // One tap both ends the lesson and reaches the button under it, which opens the help.
  EXPECT_TRUE(Guide().IsFinish(18) && IsShown("UnionHelp Panel"));
  EXPECT_FALSE(IsLockedIn());
}

}  // namespace
}  // namespace KorvGame
