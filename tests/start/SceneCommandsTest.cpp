// The notifications that lead from scene to scene.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/World.h"
#include "scenes/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "start/FromAbove.h"
#include "ui/UIMgr.h"

namespace KorvGame {
namespace {

using testing::ElementsAre;

// Sends the notifications that change scenes and compares what is torn down and built, in order.
// The constructor puts a recorder into each watched operation, so instead of the real work a line
// is added to "seen". Go pretends that a given scene is shown, sends one notification and returns
// the lines that it caused. The operations are shared by the whole program, so the destructor puts
// back what was in them, or later tests would call recorders of a fixture that is gone.
class SceneCommandsTest : public GameTest {
 protected:
  SceneCommandsTest() {
    Watch(Above::CitySceneController::Destroy, "city goes");
    Watch(Above::MapScenceController::OnDestroy, "map goes");
    Watch(Above::MapProxy::SendRemoveViewReq, "server forgets the view");
    Watch(Above::PVESceneController::Destroy, "stage goes");
    Watch(Above::CitySceneController::InitControlObj, "city stands");
    Watch(Above::MapScenceController::InitControlObj, "map stands");
    Watch(Above::MapGuideController::InitControlObj, "prologue stands");
    Watch(Above::PVESceneController::InitControlObj, "stage stands");
  }
  ~SceneCommandsTest() override {
    for (auto& undo : undos_) undo();
  }
  // Sent while that scene is shown; gives what happened to the scenes until all is at rest.
  std::vector<std::string> Go(SceneType from, std::string_view notification) {
    // The type is set directly, without a journey there, and the list is emptied just before
    // sending, so it holds only what this notification does.
    SceneMgr::Instance()->SetCurrSceneType(from);
    seen.clear();
    AppFacade::Instance()->SendByName(notification);
    Frames(60);
    return seen;
  }

  std::vector<std::string> seen;

 private:
  // Fill hands back what the operation held before, and that is kept for the destructor. The types
  // are deduced from the operation, so one recorder fits any arguments and ignores them.
  template <class R, class... A>
  void Watch(Above::Operation<R(A...)>& operation, const char* what) {
    auto before = operation.Fill([this, what](A...) { seen.push_back(what); });
    undos_.push_back([&operation, before] { operation.Fill(before); });
  }
  std::vector<std::function<void()>> undos_;
};

TEST_F(SceneCommandsTest, TheOldSceneGoesAndTheNewOneIsBuilt) {
  struct Case {
    SceneType from;
    const char* notification;
    SceneType to;
    std::vector<std::string> seen;
  };
  using enum SceneType;
  // The old scene goes before the new one stands, and from Start there is nothing to take down.
  // Leaving Map or MapGuide for the city also tells the server. A stage that leads to a stage is
  // built anew, and GoToMapGuide sent from Map ends in the city.
  const Case cases[] = {
      {City, "BackToCity", City, {"city goes", "city stands"}},
      {Map, "BackToCity", City, {"map goes", "server forgets the view", "city stands"}},
      {MapGuide, "BackToCity", City, {"map goes", "server forgets the view", "city stands"}},
      {PVEStage, "BackToCity", City, {"stage goes", "city stands"}},
      {City, "GoToMap", Map, {"city goes", "map stands"}},
      {PVEStage, "GoToMap", Map, {"stage goes", "map stands"}},
      {Start, "GoToMapGuide", MapGuide, {"prologue stands"}},
      {Map, "GoToMapGuide", City, {"map goes", "server forgets the view", "city stands"}},
      {City, "GoToPVEStage", PVEStage, {"city goes", "stage stands"}},
      {PVEStage, "GoToPVEStage", PVEStage, {"stage goes", "stage stands"}},
  };
  for (auto& [from, notification, to, expected] : cases) {
    EXPECT_EQ(Go(from, notification), expected) << int(from) << " " << notification;
    EXPECT_EQ(SceneMgr::Instance()->CurrSceneType(), to);
  }
}

// The second notification comes two frames into the first change. There must be no "stage goes"
// and no second "city goes": a change that is refused may not tear anything down first.
TEST_F(SceneCommandsTest, ARefusedChangeLeavesTheSceneStanding) {
  SceneMgr::Instance()->SetCurrSceneType(SceneType::City);
  AppFacade::Instance()->SendNotification(NotifyPublic::GoToMap, nullptr);
  Frames(2);
  AppFacade::Instance()->SendNotification(NotifyPublic::GoToPVEStage);
  Frames(60);
  EXPECT_THAT(seen, ElementsAre("city goes", "map stands"));
}

// Wherever the player is, and whatever is on its way.
TEST_F(SceneCommandsTest, TheLoginBeginsEverythingAnew) {
  EnterCity();
  for (const char* way : {"", "GoToMap", "BackToCity", "GoToPVEStage"})
    for (int frames : {1, 10, 17, 20}) {
      if (*way) AppFacade::Instance()->SendByName(way);
      Frames(frames);
      // Drops what the journey did up to here, so that the list shows the login's part alone.
      seen.clear();
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
      // Holds at once, before another frame has passed.
      EXPECT_EQ(SceneMgr::Instance()->CurrSceneType(), SceneType::Start);
      Do("wait closed \"Loading Panel\" 30");
      Do("advance 1");
      // All three kinds of scene are taken down, whichever was shown or on its way. Every round
      // ends in the city, where the next begins.
      EXPECT_THAT(seen, ElementsAre("map goes", "city goes", "stage goes", "city stands")) << way << frames;
      EXPECT_EQ(SceneMgr::Instance()->CurrSceneType(), SceneType::City);
      EXPECT_EQ(World::SceneName(), "City");
    }
}

}  // namespace
}  // namespace KorvGame
