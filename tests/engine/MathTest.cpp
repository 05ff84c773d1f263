/*
 * Checks that an eased move lands on its target without passing it at four frame lengths, and that
 * a placement built anew from its split parts moves points as before.
 */
#include <gtest/gtest.h>

#include "engine/Math.h"

using namespace KorvGame;
using Engine::Placement;

TEST(Math, AnEasedMoveArrivesAtAnyFrameRateAndNeverGoesBeyond) {
  for (float frame : {1 / 144.f, 1 / 60.f, 1 / 10.f, 1.f}) {
    float x = 0, velocity = 0;
    Vec3 p{0, 0}, speed;
    // 1.5 s is five times the 0.3 given to EaseToward. At a frame of 1 s that leaves two steps to
    // arrive in.
    for (float t = 0; t < 1.5f; t += frame) {
      const float before = x;
      x = Engine::EaseToward(x, 10, velocity, 0.3f, frame);
      p = Engine::EaseToward(p, {3, -4}, speed, 0.3f, frame);
      EXPECT_GE(x, before);
      EXPECT_LE(x, 10);
    }
    EXPECT_NEAR(x, 10, 0.01f) << frame;
    EXPECT_NEAR((p - Vec3(3, -4)).Length(), 0, 0.01f) << frame;
  }
  float x = 0, velocity = 0;
  // 60 frames of 1/60 s at no more than 40 a second come to about 40.
  for (int i = 0; i < 60; ++i) x = Engine::EaseToward(x, 1000, velocity, 0.1f, 1 / 60.f, 40);
  EXPECT_NEAR(x, 40, 5);  // no faster than told
}

TEST(Math, APlacementSplitsIntoWhatItWasMadeOf) {
  const Vec3 turns[] = {{}, {0, 0, 30}, {0, 180, 0}, {20, -70, 110}, {90, 30, 0}, {-90, 0, 45}};
  for (Vec3 turn : turns)
    for (Vec3 scale : {Vec3(1, 1, 1), Vec3(-1, 1, 1), Vec3(2, 0.5f, 3)}) {
      const Placement made = Placement::Of({1, 2, 3}, turn, scale);
      Vec3 position, degrees, size = scale;
      made.Split(position, degrees, size);
      // Points are compared, not angles, since different angles can describe the same turn.
      const Placement again = Placement::Of(position, degrees, size);
      for (Vec3 p : {Vec3(1, 0, 0), Vec3(0, 1, 0), Vec3(0, 0, 1)}) {
        EXPECT_NEAR((again.Apply(p) - made.Apply(p)).Length(), 0, 1e-4) << turn.x << " " << turn.y << " " << turn.z;
        EXPECT_NEAR((made.Inverse().Apply(made.Apply(p)) - p).Length(), 0, 1e-5);
      }
    }
  EXPECT_EQ(Placement::Of({}, {}, {0, 0, 0}).Inverse().Apply({5, 5}), Vec3());  // squeezed flat
}
