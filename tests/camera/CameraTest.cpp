// The scene's camera under real fingers.

#include <gmock/gmock.h>

#include "../HeadlessApp.h"
#include "camera/CameraArgs.h"
#include "camera/FromAbove.h"
#include "camera/GameCamera.h"
#include "camera/GameCameraMgr.h"
#include "engine/Touch.h"
#include "engine/Widget.h"
#include "scenes/FromAbove.h"
#include "scenes/SceneMgr.h"
#include "ui/UIMgr.h"

namespace KorvGame {
namespace {

using testing::ElementsAre;

// Puts fingers on a headless app and checks where the scene camera goes, how much it sees and what
// it reports. The fixture enters the city and hangs handlers on the camera's slide and click
// events, which write letters or object names into one string. A test then moves touches or gives
// the camera orders, lets frames pass, and compares position, size and that string. Told() empties
// the string as it hands it out, so an expectation covers what came since the last call.
class CameraTest : public HeadlessApp {
 protected:
  CameraTest() { Enter(SceneType::City); }
  void Enter(SceneType type) {
    constexpr const char* kNames[] = {"", "Start", "City", "Map", "MapGuide", "PVEStage"};
    // The enum's number is the index, so the names must stand in the order of SceneType.
    World::Load(kNames[int(type)]);
    Frames(3);
    SceneMgr::Instance()->SetCurrSceneType(type);
    camera()->Init();
    // The letter is copied into the handler, because the loop's pair is gone by the time an event
    // fires.
    for (auto [event, name] : {std::pair{&camera()->OnSlideBgnEvent, 'b'},
                               {&camera()->OnSlideIngEvent, '-'},
                               {&camera()->OnSlideEndEvent, 'e'}})
      event->Set([this, name = name](Vec3) {
        // Moves are reported again and again, so a dash is left out if the string already ends
        // with one: b, -, -, -, e reads "b-e".
        if (name != '-' || !told.ends_with('-')) told += name;
      });
    // A click that hits no object comes with null and is written as "t".
    camera()->OnClickEvent.Set([this](Vec2, SceneObject* object) { told += object ? object->Name() : "t"; });
  }

  static GameCameraMgr* camera() { return GameCameraMgr::Instance(); }
  static Vec3 At() { return GameCamera::SceneCamera->Object()->Position(); }
  static float Zoom() { return GameCamera::SceneCamera->Size(); }
  std::string Told() { return std::exchange(told, {}); }

  void Tap(Vec2 p = {360, 640}) {
    TouchSystem::Down(0, p);
    TouchSystem::Up(0, p);
    Frames();
  }
  // The finger takes equal steps with a frame after each: {100, 0} in 4 steps goes 385, 410, 435,
  // 460. With rest at zero it lifts in full motion; otherwise it lies still for that many frames
  // first.
  void Drag(Vec2 by, int steps, int rest = 0, Vec2 from = {360, 640}) {
    TouchSystem::Down(0, from);
    for (int i = 1; i <= steps; ++i) TouchSystem::Move(0, from + by * (float(i) / steps)), Frames();
    Frames(rest);
    TouchSystem::Up(0, from + by);
    Frames();
  }
  // Two fingers that end so many pixels further apart.
  void Spread(float pixels, int steps = 10) {
    // Spreading starts 40 pixels either side of the middle, so 300 ends at 190. Pinching needs
    // room to close: -350 starts at 350 either side and ends at 175. The fingers stay down, so the
    // caller has to lift them.
    const float half = pixels < 0 ? -pixels : 40;
    TouchSystem::Down(0, {360 - half, 640});
    TouchSystem::Down(1, {360 + half, 640});
    for (int i = 1; i <= steps; ++i) {
      const float x = half + pixels / 2 * i / steps;
      TouchSystem::Move(0, {360 - x, 640});
      TouchSystem::Move(1, {360 + x, 640});
      Frames();
    }
  }
  static void Lift() {
    for (int finger : {0, 1}) TouchSystem::Cancel(finger);
  }

  std::string told;
};

TEST_F(CameraTest, TheGroundFollowsTheFingerAtEveryZoom) {
  for (const float zoom : {3.f, 6.f, 7.5f}) {
    camera()->MoveCityCamera({}, zoom);
    Frames(120);
    ASSERT_NEAR(Zoom(), zoom, 0.01f);
    const Vec2 grabbed = {300, 500}, to = {380, 560};
    TouchSystem::Down(0, grabbed);
    TouchSystem::Move(0, grabbed + Vec2{30, 0});  // makes it a drag
    Frames();
    // Taken after the first move, when the drag has begun. This point of the ground must then be
    // found under the finger wherever it goes.
    const Vec3 ground = GameCamera::SceneCamera->ToWorld(grabbed + Vec2{30, 0});
    for (const Vec2 way : {Vec2{350, 530}, to}) TouchSystem::Move(0, way), Frames();
    EXPECT_LT((GameCamera::SceneCamera->ToWorld(to) - ground).Length(), 0.02f) << zoom;
    const Vec3 there = At();
    App::Get().Frame();  // no time has passed since the last one
    EXPECT_EQ(At(), there);
    TouchSystem::Up(0, to);
    Frames(100);
  }
}

TEST_F(CameraTest, SlidesAreToldFromTheirBeginningToTheirEnd) {
  Drag({100, 0}, 4);
  EXPECT_TRUE(camera()->IsInertiaMoving());
  Frames(100);
  EXPECT_EQ(Told(), "b-e");
  // No frames are waited for afterwards: the end has to be told within the one frame that Drag
  // allows after lifting.
  Drag({100, 0}, 4, /*rest=*/20);  // laid down, not thrown
  EXPECT_EQ(Told(), "b-e");
  Drag({100, 0}, 4);
  // The tap both ends the glide and counts as a click, in this order, hence "et".
  Tap();  // stops it
  EXPECT_EQ(Told(), "b-et");

  int ends = 0;
  // A flight is told like a slide, and its callback runs after the end has been told.
  camera()->MoveToBuilding({3, 2}, true, [&] { told += "!", ++ends; });
  Frames(200);
  EXPECT_EQ(Told(), "b-e!");
  EXPECT_NEAR(At().x, 3, 0.05f);
  // With false the camera is there at once. The outer callback starts a flight of its own, and
  // only the landing of that one raises ends to 2.
  camera()->MoveToBuilding({0, 0}, false, [&] { camera()->MoveToBuilding({1, 0}, true, [&] { ++ends; }); });
  EXPECT_EQ(At().x, 0);
  camera()->SetTargetPosition({2, 0}, true, false);  // the callback waits for a flight, and begins another one
  Frames(400);
  EXPECT_EQ(ends, 2);
}

TEST_F(CameraTest, WhateverEndsASlideItsEndIsTold) {
  SceneObject* bar = SceneObject::New("Bar", UIMgr::Instance()->GetUIRoot());
  bar->Add<BoxArea>()->size = {720, 200};
  // The bar covers the lowest 200 pixels: its middle is 540 below the screen's middle at 640, so
  // it reaches from 0 to 200. A drag by -590 ends at 50, on top of it.
  bar->SetLocalPosition({0, -540});
  const Vec2 onBar{360, 50};
  const struct {
    const char* what;
    std::function<void()> end;
  } cases[] = {
      {"the finger leaves it over a bar",
       [&] {
         Drag({0, -590}, 4, 20);
       }},
      {"the wheel turns while it glides",
       [&] {
         Drag({0, 100}, 4), TouchSystem::Wheel({360, 640}, 1);
       }},
      {"the wheel turns while the finger is down",
       [&] {
         TouchSystem::Down(0, {360, 640});
         // The finger goes on moving after the wheel has turned, and this must not begin a second
         // slide.
         TouchSystem::Move(0, {360, 700}), Frames(), TouchSystem::Wheel({360, 700}, 1), Frames();
         TouchSystem::Move(0, {360, 800}), TouchSystem::Up(0, {360, 800});
       }},
      {"two fingers pinch while it glides",
       [&] {
         Drag({0, 100}, 4), Spread(100), Lift();
       }},
      {"the camera leaps while it glides",
       [&] {
         Drag({0, 100}, 4), camera()->LookAtBuilding({3, 3});
       }},
  };
  for (auto& c : cases) {
    c.end();
    Frames(100);
    EXPECT_EQ(Told(), "b-e") << c.what;
    // The last case leaves the camera at a building. It is called back here, and whatever the way
    // back reports is dropped before the next case.
    camera()->RollBackBuilding();
    Frames(200);
    Told();
  }
  Spread(100);
  // The string isn't emptied between the pinch and the drag, so the pinch must not report a slide,
  // and the single finger after it must report a whole one.
  for (int finger : {0, 1}) TouchSystem::Up(finger, onBar);
  Frames(60);
  Drag({0, 100}, 4, 20);
  EXPECT_EQ(Told(), "b-e") << "a pinch that ended over a bar is over";
}

TEST_F(CameraTest, NothingBeyondTheCityIsSeen) {
  // The camera's size is half the height it sees, and the width follows from the screen's shape.
  // With the city's edge at 17.5, size 6 allows 17.5 - 3.375 = 14.125 and size 7.5 allows 13.281.
  const auto edge = [](float x) { return 17.5f - x * 720 / 1280; };
  camera()->MoveCityCamera({1.858f, 9.532f}, 6);
  // The wish was 9.532, but the upper edge is at 10.24, and 10.24 - 6 leaves 4.24.
  EXPECT_NEAR(At().y, 4.24f, 1e-4f);
  // At size 6 a drag of 600 pixels is worth up to 5.6 units, so eight of them push well past the
  // corner.
  for (int i = 0; i < 8; ++i) Drag({-600, -600}, 3, 0, {700, 1000});
  Frames(100);
  EXPECT_NEAR(At().x, edge(6), 1e-3f);
  EXPECT_NEAR(At().y, 4.24f, 1e-3f);
  // Seeing more, it has to step back in the same frame.
  camera()->MoveCityCamera({100, 100}, 7.5f);
  // Checked in each frame against the size of that very frame, since the limits shrink while the
  // view is still growing.
  for (int i = 0; i < 60; ++i) {
    Frames();
    ASSERT_LE(At().x, edge(Zoom()) + 1e-3f);
    ASSERT_LE(At().y, 10.24f - Zoom() + 1e-3f);
  }
  EXPECT_NEAR(Zoom(), 7.5f, 0.01f);

  CameraArgs::BoundBuffer = 1;  // then it comes to rest further inside, once
  // Setting the same boundary again makes the camera look for its place anew, now one unit further
  // inside.
  camera()->SetBoundary(camera()->Boundary());
  Told();
  Frames(200);
  EXPECT_EQ(Told(), "b-e");
  EXPECT_NEAR(At().x, edge(Zoom()) - 1, 0.05f);
  // The buffer is static and would otherwise stay for the tests that follow.
  CameraArgs::BoundBuffer = 0;

  camera()->SetBoundary({2, 1, 1, 30});  // narrower than the screen
  Frames(100);
  // No place satisfies both sides, so the camera settles in the middle: 2 + 1 / 2.
  EXPECT_NEAR(At().x, 2.5f, 1e-3f);
}

TEST_F(CameraTest, FingersMayZoomALittleTooFar) {
  // While the fingers are down the size may reach 2 or 8.5; once they are lifted it returns to 3
  // or 7.5. The second case starts from where the first came to rest.
  const struct { float spread, held, rest; } cases[] = {{300, 2, 3}, {-350, 8.5f, 7.5f}};
  for (auto& c : cases) {
    Spread(c.spread);
    Frames(60);
    EXPECT_NEAR(Zoom(), c.held, 0.01f);
    Lift();
    Frames(120);
    EXPECT_NEAR(Zoom(), c.rest, 0.01f);
  }
}

TEST_F(CameraTest, CloseUpsReturnToWhereThePlayerWas) {
  const Vec3 home{5, 2}, plot{-10, 9}, farm{-12, -9};
  camera()->MoveCityCamera(home, 6);
  Frames(60);
  camera()->LookAtBuilding(plot);
  Frames(60);
  // At size 3 the boundary would stop it at 10.24 - 3 = 7.24.
  EXPECT_NEAR(At().y, 8.2f, 1e-3f);  // beyond the boundary
  EXPECT_NEAR(Zoom(), 3, 0.01f);
  camera()->LookAtBuilding(farm);  // another window's, then both close
  camera()->RollBackBuilding();
  Frames(5);
  camera()->LookAtBuilding(plot);  // and a third one opens on the way back
  camera()->RollBackBuilding();
  // Three looks and three returns lead back to the place before the first look, not to a building
  // or to the spot where the third look caught the camera.
  camera()->RollBackBuilding();
  Frames(200);
  EXPECT_LT((At() - Vec3(5, 2, -70)).Length(), 0.05f);
  EXPECT_NEAR(Zoom(), 6, 0.01f);
  // The boundary holds again after the close-ups: the drag would lead above 6, but 4.24 is the
  // limit.
  Drag({-200, -500}, 5);
  Frames(100);
  EXPECT_NEAR(At().y, 4.24f, 0.01f);
  const Vec3 there = At();
  camera()->RollBackBuilding();  // nothing to return from
  Frames(10);
  EXPECT_EQ(At(), there);
}

TEST_F(CameraTest, TheInterfaceAndTheGuideKeepTouchesToThemselves) {
  SceneObject* root = UIMgr::Instance()->GetUIRoot();
  SceneObject* button = SceneObject::New("Button", root);
  button->SetLocalPosition({0, 0, 0});
  button->Add<BoxArea>()->size = {200, 200};
  Tap();
  // The slide begins on the button, so it belongs to the interface even though it ends outside.
  Drag({60, 300}, 4);
  EXPECT_EQ(Told(), "");
  button->SetLayer("Guide");  // what the guide points at
  Tap();
  EXPECT_EQ(Told(), "t");
  button->SetActive(false);

  bool isMasked = true;
  // Fill hands back the former function, which is put in again at the end because this one refers
  // to a local variable.
  const auto before = Above::NewbieGuideDataMgr::IsShowMask.Fill([&] { return isMasked; });
  Frames(70);
  // Under the mask the second of two quick taps is dropped, and one after 70 frames counts again:
  // three taps, two reports. Without the mask 20 frames between them are enough.
  Tap(), Tap();
  Frames(70);
  Tap();
  EXPECT_EQ(Told(), "tt");
  Drag({60, 300}, 4);
  EXPECT_EQ(Told(), "");
  isMasked = false;
  for (int i = 0; i < 2; ++i) Frames(20), Tap();
  EXPECT_EQ(Told(), "tt");
  Above::NewbieGuideDataMgr::IsShowMask.Fill(before);
}

TEST_F(CameraTest, WideScreensHaveAFrameAroundTheGame) {
  App::Get().Close();
  App::Get().Open({.headless = true, .manualClock = true, .width = 1280, .height = 720});
  UIMgr::Instance()->GetUIRoot();
  Frames(5);
  Enter(SceneType::City);
  // The game's column is 720 * 0.5625 = 405 pixels wide in the middle of 1280, so only the tap at
  // 640 lands in it.
  for (const float x : {100.f, 640.f, 1200.f}) Tap({x, 300});
  EXPECT_EQ(Told(), "t");
}

TEST_F(CameraTest, TapsFindWhatStandsThere) {
  SceneObject* farm = SceneObject::New("farm");
  farm->Add<BoxShape>();
  farm->SetPosition({2, 1});
  const Vec2 onFarm = GameCamera::SceneCamera->ToScreen({2.2f, 1});
  Tap(onFarm);
  Tap(GameCamera::SceneCamera->ToScreen({3, 1}));
  EXPECT_EQ(Told(), "farmt");
  for (int i = 0; i < 5; ++i) Tap(onFarm), Frames(10);  // who hammers at it means it once
  EXPECT_EQ(Told(), "farm");
  // The loop has left ten frames after its last tap and ten more pass here, so this one is told as
  // a new tap.
  Frames(10), Tap(onFarm);
  EXPECT_EQ(Told(), "farm");
  const Vec3 lies = camera()->WorldPosToUIPos({2, 1});  // the interface is two units high
  // The interface reaches one unit up from its middle and the camera sees its size up from its
  // own, so dividing by the size converts one into the other.
  EXPECT_NEAR(lies.x, (2 - At().x) / Zoom(), 1e-4f);
  EXPECT_NEAR(lies.y, (1 - At().y) / Zoom(), 1e-4f);
}

TEST_F(CameraTest, HowFastItMovesAndHowFarItSees) {
  EXPECT_EQ(GameCamera::CameraSpeed, 0);
  camera()->MoveCityCamera(At() + Vec3(0.5f, 0), 6);
  App::Get().Advance(1 / 60.);
  // Half a unit in a sixtieth of a second: 0.5 * 60 = 30.
  EXPECT_NEAR(GameCamera::CameraSpeed, 30, 0.01f);
  Frames();
  EXPECT_EQ(GameCamera::CameraSpeed, 0);
  Enter(SceneType::Map);
  Frames(60);
  EXPECT_NEAR(GameCamera::Radius(), 16.557f, 0.01f);
}

// Whatever goes on in a scene ends with it.
TEST_F(CameraTest, ANewSceneBeginsAtRest) {
  SceneObject* cart = SceneObject::New("cart");
  // The cart outlives the change of scene, so the following can't end merely because its object is
  // gone.
  cart->KeepAcrossScenes();
  bool isOver = false;
  camera()->SetFollowTrans(cart);
  camera()->LookAtBuilding({3, 3});
  camera()->MoveToBuilding({9, 9}, true, [&] { isOver = true; });
  TouchSystem::Down(0, {100, 100});
  TouchSystem::Move(0, {300, 300});
  Frames(2);
  Enter(SceneType::Map);
  Lift();
  Frames(2);
  Told();
  Frames(30);
  EXPECT_EQ(Told(), "");
  EXPECT_EQ(At(), Vec3(0, 0, -70));
  camera()->RollBackBuilding();
  // A flight that lands would set off a callback left over from the city, so isOver is checked
  // after this one.
  camera()->SetTargetPosition({300, 2}, true, false);
  Frames(300);
  EXPECT_NEAR(At().x, 300, 0.05f);  // no boundary there
  EXPECT_FALSE(isOver);
}

// Beside the column of the interface nothing is seen, so the camera goes on until the column has reached the edge.
TEST_F(CameraTest, TheEdgeIsInReachOnAWideScreen) {
  App::Get().SetScreenSize(1920, 1080);
  camera()->JumpToPosition({100, 0});
  Frames(60);
  const Vec2 edge = GameCamera::SceneCamera->ToScreen({17.5f, 0});
  // Half the column is 1080 * 0.5625 / 2 = 303.75 pixels, which puts the edge at 1263.75.
  EXPECT_NEAR(edge.x, 1920 / 2 + 1080 * 0.5625f / 2, 1);
}

TEST_F(CameraTest, AStageIsSeenWholeAndStandsStill) {
  bool isChapter = true;
  const auto before = Above::PVESceneComponent::IsChapter.Fill([&] { return isChapter; });
  const auto rect = Above::PVESceneComponent::ChapterRect.Fill([] { return Rect{-10, -20, 20, 40}; });
  Enter(SceneType::PVEStage);
  camera()->JumpToPosition({0, 100});
  Frames(60);
  // The chapter's top is at -20 + 40 = 20, and the camera stops eight units below it.
  EXPECT_NEAR(At().y, 12, 0.05f);
  isChapter = false;
  App::Get().SetScreenSize(1080, 2340);
  camera()->Init();
  Drag({200, 0}, 4), Spread(200), Lift(), Tap();
  EXPECT_EQ(Told(), "t");
  EXPECT_EQ(At(), Vec3(0, 0, -70));
  // Half the width stays at the 3.375 units that size 6 shows on 720 by 1280; on this taller
  // screen that takes 3.375 * 2340 / 1080 = 7.3125.
  EXPECT_EQ(Zoom(), 7.3125f);
  Above::PVESceneComponent::IsChapter.Fill(before);
  Above::PVESceneComponent::ChapterRect.Fill(rect);
}

}  // namespace
}  // namespace KorvGame
