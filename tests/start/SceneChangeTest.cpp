// Changes of scene, under the clouds and behind the loading screen.

#include <gmock/gmock.h>

#include "../Ear.h"
#include "../HeadlessApp.h"
#include "core/AppFacade.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "scenes/Clouding.h"
#include "scenes/LoadingMgr.h"
#include "scenes/SceneMgr.h"
#include "ui/UIMgr.h"

namespace KorvGame {
namespace {

using testing::ElementsAre;

// Loads scenes and checks the order in which things happen, frame by frame. Both sources of events
// write into the one list "seen": the callback given to Load adds "City stands" or the like, and
// the ear adds SCENE_COMPLETE when that notification is sent. The tests start a load, let a number
// of frames pass and compare the list, along with what covers the screen at that moment. Tests
// that load in a loop clear the list after each round.
class SceneChangeTest : public HeadlessApp {
 protected:
  Ear ear{NotifyPublic::SCENE_COMPLETE, [this] { seen.push_back("SCENE_COMPLETE"); }};

  // Gives false if the change is refused. The callback runs some frames later, so it holds copies
  // of the name and of "then". It writes its line before it calls "then", so a load begun in there
  // can only add lines after it.
  bool Load(
      const std::string& scene, bool isCloud, std::function<void()> then = [] {}) {
    return SceneMgr::Instance()->LoadScene(
        scene,
        [=, this] {
          seen.push_back(scene + " stands");
          then();
        },
        isCloud);
  }
  static bool IsLoadingShown() {
    SceneObject* screen = World::Find("UI Root")->Find("Loading Panel");
    return screen && screen->ActiveSelf();
  }
  static bool AreCloudsThere() { return UIMgr::Instance()->Find("Clouding Panel"); }

  std::vector<std::string> seen;
};

// The look from inside the callback is the point: the screen must still be up at the moment the
// new scene stands. If the callback never ran, wasCovered would stay false and the test would
// fail.
TEST_F(SceneChangeTest, TheLoadingScreenCoversItUntilTheNewSceneIsBuilt) {
  bool wasCovered = false;
  ASSERT_TRUE(Load("City", false, [&] { wasCovered = IsLoadingShown(); }));
  EXPECT_TRUE(IsLoadingShown());
  Frames(10);
  EXPECT_THAT(seen, ElementsAre("City stands", "SCENE_COMPLETE"));
  EXPECT_TRUE(wasCovered);
  EXPECT_FALSE(IsLoadingShown());
  EXPECT_EQ(World::SceneName(), "City");
}

// After 14 frames the old scene, which has no name, is still there. After 21 the new one stands,
// still under clouds, and after 37 they are gone and the change is announced.
TEST_F(SceneChangeTest, CloudsCloseOverTheOldSceneAndLeaveTheNewOne) {
  ASSERT_TRUE(Load("Map", true));
  Frames(14);  // they need a quarter of a second
  EXPECT_EQ(World::SceneName(), "");
  Frames(7);
  EXPECT_THAT(seen, ElementsAre("Map stands"));
  EXPECT_TRUE(AreCloudsThere());
  Frames(16);
  EXPECT_THAT(seen, ElementsAre("Map stands", "SCENE_COMPLETE"));
  EXPECT_FALSE(AreCloudsThere());
}

TEST_F(SceneChangeTest, OneAtATime) {
  for (bool isCloud : {false, true}) {
    ASSERT_TRUE(Load("City", isCloud));
    // Asks for the other kind of change before every frame until the first scene stands. The limit
    // of 100 frames ends the test if it never does. Had a refused load run after all, "Map stands"
    // would turn up in the list below.
    for (int frame = 0; seen.empty(); ++frame) {
      ASSERT_LT(frame, 100);
      EXPECT_FALSE(Load("Map", !isCloud));
      Frames();
    }
    EXPECT_EQ(World::SceneName(), "City");
    Frames(60);
    EXPECT_THAT(seen, ElementsAre("City stands", "SCENE_COMPLETE"));
    seen.clear();
  }
}

// As when the guide sends the player on at once.
TEST_F(SceneChangeTest, TheNextOneMayBeginAsSoonAsTheSceneStands) {
  for (bool first : {false, true})
    for (bool second : {false, true}) {
      // The second load starts inside the callback of the first, before that one has been
      // announced. So there is a single SCENE_COMPLETE, for the scene where the player ends up.
      ASSERT_TRUE(Load("City", first, [&] { EXPECT_TRUE(Load("Map", second)); }));
      Frames(100);
      EXPECT_EQ(World::SceneName(), "Map");
      EXPECT_THAT(seen, ElementsAre("City stands", "Map stands", "SCENE_COMPLETE"));
      EXPECT_FALSE(IsLoadingShown() || AreCloudsThere()) << first << second;
      seen.clear();
    }
}

TEST_F(SceneChangeTest, GoesOnWhenItsCloudsAreClosed) {
  ASSERT_TRUE(Load("City", true));
  Frames(5);
  // The clouds vanish with all other windows. The load must not wait for them.
  UIMgr::Instance()->CloseAll();
  Frames(30);
  EXPECT_THAT(seen, ElementsAre("City stands", "SCENE_COMPLETE"));
}

TEST_F(SceneChangeTest, ACancelledOneIsOver) {
  for (bool isCloud : {false, true})
    for (int frames : {0, 2, 3, 4, 17, 18, 19}) {
      ASSERT_TRUE(Load("City", isCloud));
      Frames(frames);
      // Behind the loading screen the change can be over by the later frame counts. Then there is
      // nothing to cancel, and it just runs out before the next round.
      if (!seen.empty()) {
        Frames(60);
      } else {
        // Closing the windows alone would not stop the load, as the test above shows, so it is
        // cancelled first. The screen put up afterwards belongs to someone else, and nothing left
        // of the old load may take it down.
        SceneMgr::Instance()->CancelLoad();
        UIMgr::Instance()->CloseAll();
        LoadingMgr::Instance()->InitView(1, false);  // the login's own
        Frames(60);
        EXPECT_THAT(seen, ElementsAre()) << frames;
        EXPECT_TRUE(IsLoadingShown());
      }
      seen.clear();
    }
  // A load that still counted as running would make this one refused.
  EXPECT_TRUE(Load("Map", true));
}

// ---- the loading screen ----

class LoadingScreenTest : public SceneChangeTest {
 protected:
  LoadingScreenTest() { LoadingMgr::Instance()->InitView(100, true); }
  static std::string Shown(const char* node) { return LoadingMgr::Instance()->View()->Trans()[node].label()->Text(); }
};

// 0.996 is rounded up to 100% but leaves the screen up. Counted in steps, 99 of 100 show 99%, and
// the hundredth closes it.
TEST_F(LoadingScreenTest, StepsAndFractions) {
  auto* loading = LoadingMgr::Instance();
  loading->SetProgress(0.996f);
  EXPECT_EQ(Shown(Loading::LoadingBarLabel), "[B]100%[/B]");
  EXPECT_TRUE(IsLoadingShown());
  loading->InitView(100, true);
  for (int i = 1; i < 100; ++i) {
    loading->SetBarStep(1);
    ASSERT_EQ(Shown(Loading::LoadingBarLabel), "[B]" + std::to_string(i) + "%[/B]");
  }
  loading->SetBarStep(1);
  EXPECT_FALSE(IsLoadingShown());
}

TEST_F(LoadingScreenTest, TheTextLineGoesWithItsText) {
  SceneObject* line = LoadingMgr::Instance()->View()->Trans()[Loading::LoadingText].gameObject();
  LoadingMgr::Instance()->SetProgress(0.5f, "Packing");
  EXPECT_EQ(Shown(Loading::LoadingTextLabel), "Packing");
  EXPECT_TRUE(line->ActiveSelf());
  LoadingMgr::Instance()->SetLoadingText("");
  EXPECT_FALSE(line->ActiveSelf());
}

}  // namespace
}  // namespace KorvGame
