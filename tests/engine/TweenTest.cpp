/*
 * Runs tweens frame by frame and checks where the object stands after a counted number of frames.
 * Sixty frames make a second, so 0.25 seconds are 15 frames, and most expected values follow from
 * that. Begin starts a tween at once; Make prepares one that is switched off until SetEnabled or
 * Play. Counts are often split just before and at the end, which catches a tween that arrives a
 * frame early or late.
 */
#include <gmock/gmock.h>

#include "../HeadlessApp.h"
#include "engine/Tween.h"

using namespace KorvGame;

struct Tweens : HeadlessApp {
  SceneObject* object = SceneObject::New("o");
  float X() const { return object->LocalPosition().x; }
};

TEST_F(Tweens, MovesFromWhereItIsAndTellsWhenItHasArrived) {
  object->SetLocalPosition({100, 0});
  int finished = 0;
  PositionTween::Begin(object, {200, 0}, 0.25f)->onFinished.Add([&] {
    ++finished;
    // Begun from within its own callback. finished stays at 1 when this leg arrives, so the
    // listener of the first leg doesn't carry over.
    PositionTween::Begin(object, {0, 0}, 0.25f);  // the next leg takes the same tween
  });
  Frames(14);
  // 14 of 15 frames are done, so a fifteenth of the 100 is still to go.
  EXPECT_NEAR(X(), 200 - 100 / 15.f, 0.1f);
  EXPECT_EQ(finished, 0);
  Frames();
  EXPECT_EQ(X(), 200);
  Frames(14);
  EXPECT_GT(X(), 0);
  Frames();
  EXPECT_EQ(X(), 0);
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(object->GetAllBelow<PositionTween>().size(), 1u);
}

TEST_F(Tweens, WaitsSwitchedOffAndGoesOnWhereItStopped) {
  auto* swing = RotationTween::Make(object, {0, 0, 10}, {0, 0, -10}, 0.2f);
  swing->repeat = Repeat::PingPong;
  Frames(5);
  // Making a tween doesn't put its start value on the object.
  EXPECT_EQ(object->LocalRotation(), Vec3());
  swing->SetEnabled(true);
  Frames(12);
  EXPECT_NEAR(object->LocalRotation().z, -10, 0.01f);
  swing->SetEnabled(false);
  Frames(5);
  swing->SetEnabled(true);
  // The five frames spent off don't count: 12 frames, or 0.2 seconds, bring it the whole way back.
  Frames(12);
  EXPECT_NEAR(object->LocalRotation().z, 10, 0.01f);
  EXPECT_EQ(RotationTween::Make(object, {}, {}, 1), swing);  // one of a kind and object
  EXPECT_FALSE(swing->IsEnabled());
  EXPECT_EQ(RotationTween::Make(nullptr, {}, {}, 1), nullptr);
}

TEST_F(Tweens, DelayRepeatAndTheGamesPace) {
  auto* loop = PositionTween::Make(object, {0, 0}, {10, 0}, 0.1f);
  // Delay and run take 6 frames each. After 5 the object hasn't moved; after 9 the run is half
  // done, at 5. Six more are one round and give 5 again, so the delay isn't repeated.
  loop->delay = 0.1f, loop->repeat = Repeat::Loop, loop->trueTime = false;
  object->SetLocalPosition({-1, 0});
  loop->SetEnabled(true);
  Frames(5);
  EXPECT_EQ(X(), -1);
  Frames(4);
  EXPECT_NEAR(X(), 5, 0.01f);
  Frames(6);
  EXPECT_NEAR(X(), 5, 0.01f);
  // With trueTime off the tween follows the game's clock and stands still along with it.
  Engine::Clock::SetTimeScale(0);
  Frames(2);
  EXPECT_NEAR(X(), 5, 0.01f);
}

TEST_F(Tweens, EveryEaseRunsFromStartToEnd) {
  // Counts up to OutBack as the last one; an ease added behind it would not be tested.
  for (int i = 0; i <= int(Ease::OutBack); ++i) {
    EXPECT_NEAR(Engine::Eased(Ease(i), 0), 0, 1e-5f) << i;
    EXPECT_NEAR(Engine::Eased(Ease(i), 1), 1, 1e-5f) << i;
    for (float t = 0.01f; t < 1; t += 0.01f)  // no jumps
      EXPECT_LT(std::abs(Engine::Eased(Ease(i), t) - Engine::Eased(Ease(i), t - 0.01f)), 0.11f) << i << " at " << t;
  }
  EXPECT_NEAR(Engine::Eased(Ease::OutQuad, 0.5f), 0.75f, 1e-5f);
  EXPECT_GT(Engine::Eased(Ease::OutBack, 0.7f), 1);
}

TEST_F(Tweens, APathIsFollowedAtAnEvenSpeedAndFaced) {
  auto* path = PathTween::Begin(object, {{0, 0}, {60, 0}, {60, 120}, {0, 0}}, 1);
  // Speed overrules the duration given to Begin: 60 a second is 1 a frame. After 120 frames the
  // object is 60 up the second leg and turned by 90 degrees. The last leg is about 134 long, so
  // 194 more frames bring it back to the start.
  path->speed = 60, path->turns = true, path->repeat = Repeat::Loop;
  Frames(30);
  EXPECT_NEAR(X(), 30, 0.01f);
  Frames(90);
  EXPECT_NEAR(object->LocalPosition().y, 60, 0.1f);
  EXPECT_NEAR(object->LocalRotation().z, 90, 0.01f);
  Frames(int(std::lround((60 + std::sqrt(60 * 60 + 120 * 120.f)))));
  EXPECT_LT(object->LocalPosition().Length(), 1.5f);
}

TEST_F(Tweens, NumbersRunSideBySideAndEndWithTheirTarget) {
  float a = -1, b = -1;
  auto* first = NumberTween::Begin(object, 0, 1, 0.1f, [&](float v) { a = v; });
  first->delay = 0.05f;
  NumberTween::Begin(object, 5, 6, 1, [&](float v) { b = v; });
  Frames(12);
  EXPECT_EQ(a, 1);
  // Number tweens don't replace each other as other kinds do; the finished one has removed itself
  // and the longer one remains.
  EXPECT_EQ(object->Components().size(), 1u);
  const float last = b;
  EXPECT_GT(last, 5.1f);
  object->DestroyNow();
  Frames(3);
  // The function must not be called once the object is gone, as what it refers to may be gone too.
  EXPECT_EQ(b, last);
}

TEST_F(Tweens, AnEffectsTweenPlaysWheneverItsObjectIsSwitchedOn) {
  auto* grow = ScaleTween::Make(object, {0, 0, 1}, {1, 1, 1}, 0.1f);
  grow->replay = true;
  int finished = 0;
  grow->onFinished.Add([&] { ++finished; });
  grow->Play();
  Frames(20);
  EXPECT_EQ(object->LocalScale(), Vec3(1, 1, 1));
  // Switching the object off and on starts the tween anew: 3 of 6 frames give 0.5, and the end is
  // told a second time.
  object->SetActive(false), object->SetActive(true);
  Frames(3);
  EXPECT_NEAR(object->LocalScale().x, 0.5f, 0.01f);
  Frames(20);
  EXPECT_EQ(finished, 2);
}
