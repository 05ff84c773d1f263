#include "assets/EffectMgr.h"
#include "assets/PoolMgr.h"
#include "tests/HeadlessApp.h"

using namespace KorvGame;

class EffectTest : public HeadlessApp {
 protected:
  // Any template will do for an effect.
  const std::string path = "Prefabs/UI/Common/TitleBar", name = "TitleBar";
  EffectMgr* effects = EffectMgr::Instance();
  SceneObject* castle = SceneObject::New("Castle");
  SceneObject* farm = SceneObject::New("Farm");
};

TEST_F(EffectTest, AnOwnerWearsAnEffectOnce) {
  std::vector<SceneObject*> seen;
  auto remember = [&](SceneObject* effect) { seen.push_back(effect); };
  effects->AddEffect(path, castle, {1, 2, 0}, remember);
  Frames(2);
  effects->AddEffect(path, castle, {3, 4, 0}, remember);
  ASSERT_EQ(seen.size(), 2u);
  EXPECT_EQ(seen[0], seen[1]);
  EXPECT_EQ(castle->Find(name), seen[0]);
  EXPECT_EQ(seen[0]->LocalPosition(), Vec3(3, 4, 0));

  effects->RemoveEffect(path, farm);
  effects->RemoveEffect(path, castle);
  EXPECT_EQ(castle->ChildCount(), 0);
  effects->AddEffect("Prefabs/Effect/Nothing", castle, {}, remember);
  effects->AddEffect(path, farm, {}, remember);
  farm->Destroy();
  Frames(2);
  EXPECT_EQ(seen.size(), 3u);
}

// A one-shot effect that was given back early may be somebody else's by the time it would have ended.
TEST_F(EffectTest, ATimedEndLeavesTheNextOwnerAlone) {
  effects->PlayOnceEffectUI(path, castle, {}, 1);
  Frames(2);
  SceneObject* effect = castle->Find(name);
  ASSERT_TRUE(effect);
  effects->RemoveEffectUI(path, castle);
  effects->AddEffectUI(path, farm, {});
  EXPECT_EQ(farm->Find(name), effect);
  App::Get().Advance(1.1);
  EXPECT_EQ(farm->Find(name), effect);

  effects->PlayOnceEffectUI(path, castle, {}, 1);
  App::Get().Advance(0.9);
  EXPECT_TRUE(castle->Find(name));
  App::Get().Advance(0.2);
  EXPECT_FALSE(castle->Find(name));

  // What was given back and then taken by another way is no effect any more.
  effects->RemoveEffectUI(effect);
  SceneObject* row = ResourceMgr::Instance()->LoadObject(path, PoolType::UI);
  effects->RemoveAllEffect();
  EXPECT_TRUE(row->ActiveSelf());
}

// The package of an effect may still be opening when its owner has done with it, or asks for it again.
TEST_F(EffectTest, WhatHappensWhileItLoadsCounts) {
  effects->AddEffect(path, castle, {});
  effects->AddEffect(path, farm, {});
  effects->AddEffect(path, farm, {5, 0, 0});
  effects->RemoveEffect(path, castle);
  Frames(2);
  EXPECT_EQ(castle->ChildCount(), 0);
  ASSERT_EQ(farm->ChildCount(), 1);
  EXPECT_EQ(farm->Find(name)->LocalPosition(), Vec3(5, 0, 0));
}

TEST_F(EffectTest, ARestartedOneStaysItsWholeTime) {
  effects->PlayOnceEffect(path, castle, {}, 1);
  App::Get().Advance(0.7);
  effects->PlayOnceEffect(path, castle, {}, 1);
  App::Get().Advance(0.7);
  EXPECT_TRUE(castle->Find(name));
  App::Get().Advance(0.4);
  EXPECT_FALSE(castle->Find(name));
}
