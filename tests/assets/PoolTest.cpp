#include "assets/PoolMgr.h"
#include "tests/HeadlessApp.h"

using namespace KorvGame;
using namespace KorvGame::ObjectPool;

class PoolTest : public HeadlessApp {
 protected:
  PoolTest() {
    PoolMgr::UIRoot = [] {
      SceneObject* root = World::Find("UI Root");
      return root ? root : SceneObject::New("UI Root");
    };
  }
  SceneObject* Take(SceneObject* asset, const PoolName& pool = PoolType::UI) {
    return PoolMgr::Instance()->InitPool(asset, pool);
  }
  SceneObject* lamp = SceneObject::New("Lamp");
  SceneObject* tree = SceneObject::New("Tree");
};

TEST_F(PoolTest, WhatIsGivenBackIsHandedOutAgain) {
  auto* pools = PoolMgr::Instance();
  SceneObject* first = Take(lamp);
  first->SetLocalPosition({3, 4, 0});
  pools->ReleasePool(first, "Effect");  // another pool: nothing happens
  EXPECT_TRUE(first->ActiveSelf());
  pools->ReleasePool(first, PoolType::UI);
  EXPECT_FALSE(first->ActiveSelf());
  EXPECT_EQ(first->Parent()->Name(), "UIPool");
  EXPECT_EQ(first->Parent()->Parent()->Name(), "UI Root");
  pools->ReleasePool(first, PoolType::UI);  // twice is once

  EXPECT_NE(Take(tree), first);
  EXPECT_EQ(Take(lamp), first);
  EXPECT_TRUE(first->ActiveInHierarchy());
  EXPECT_EQ(first->LocalPosition(), Vec3(3, 4, 0));
  EXPECT_NE(Take(lamp), first);

  // One that went down with its parent is made anew.
  pools->ReleasePool(first, PoolType::UI);
  first->DestroyNow();
  SceneObject* fresh = Take(lamp);
  ASSERT_TRUE(fresh);
  EXPECT_FALSE(fresh->IsDoomed());
}

TEST_F(PoolTest, TwentyOfAnAssetAreKept) {
  auto* pools = PoolMgr::Instance();
  const int before = World::ObjectCount();
  pools->InitPool(lamp, 25, "Parade");
  pools->ReleasePool("Parade");
  Frames();
  EXPECT_EQ(World::ObjectCount(), before + 20 + 1);  // and the root that a pool of its own name got
  const auto again = pools->InitPool(lamp->InstanceId(), 21, "Parade");
  ASSERT_EQ(again.size(), 21u);
  pools->ReleasePool(again, "Parade");
  Frames();
  EXPECT_EQ(World::ObjectCount(), before + 21);
  EXPECT_TRUE(pools->InitPool(tree->InstanceId(), 3, "Parade").empty());

  pools->DestroyPoolAll();
  Frames();
  EXPECT_EQ(World::ObjectCount(), before + 1);
  EXPECT_TRUE(pools->InitPool(lamp->InstanceId(), 1, "Parade").empty());
}

// Rows copied from a node of a window have no use once that window is closed.
TEST_F(PoolTest, RowsGoWithTheirWindow) {
  SceneObject* window = SceneObject::New("Window");
  Ref<SceneObject> row = Take(SceneObject::New("Row", window));
  PoolMgr::Instance()->ReleasePool(row.Get(), PoolType::UI);
  window->Destroy();
  Frames();
  EXPECT_TRUE(row);
  Take(tree);
  Frames();
  EXPECT_FALSE(row);
}

namespace {
// Gives back what it holds when it is switched off itself, as windows with rows do.
struct Holder : Component {
  Ref<SceneObject> held;
  void Disabled() override { PoolMgr::Instance()->ReleasePool(held.Get(), PoolType::Entity); }
};
}  // namespace

TEST_F(PoolTest, GivingBackMayGiveBackMore) {
  PoolMgr::Instance();
  const int before = World::ObjectCount();
  for (SceneObject* asset : {lamp, tree}) {
    SceneObject* outer = Take(asset, PoolType::Entity);
    outer->Add<Holder>()->held = Take(lamp, PoolType::Entity);
  }
  PoolMgr::Instance()->ReleasePoolAll();
  Frames();
  EXPECT_EQ(World::ObjectCount(), before + 4);
  PoolMgr::Instance()->DestroyPoolAll();
  Frames();
  EXPECT_EQ(World::ObjectCount(), before);
}
