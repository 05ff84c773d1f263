/*
 * Loads templates, pictures and sounds by path and checks what is remembered. A request is
 * answered after some frames the first time and at once when its asset is known, and a failure is
 * remembered too until ForgetMissing is called.
 */
#include "assets/ResourceMgr.h"
#include "engine/Audio.h"
#include "engine/Template.h"
#include "tests/HeadlessApp.h"

using namespace KorvGame;

class LoadTest : public HeadlessApp {
 protected:
  ResourceMgr* assets = ResourceMgr::Instance();
  const std::string mask = "Prefabs/UI/Frame/UIMask";
};

TEST_F(LoadTest, OnePathIsOneRequest) {
  std::vector<AssetResource*> answers;
  auto remember = [&](AssetResource& asset) { answers.push_back(&asset); };
  auto request = assets->LoadAsync(mask, remember);
  EXPECT_EQ(assets->LoadAsync(mask, remember), request);
  EXPECT_TRUE(answers.empty());
  Frames(2);
  // Both callbacks get the one shared request, so the same address stands there twice.
  EXPECT_EQ(answers, std::vector(2, request.get()));
  EXPECT_TRUE(request->resObj.As<SceneObject>());

  assets->LoadAsync(mask, remember);
  // No frame has passed: what is loaded already answers within the call.
  EXPECT_EQ(answers.size(), 3u);
  EXPECT_EQ(assets->Load<SceneObject>(mask), request->resObj.As<SceneObject>());
  EXPECT_EQ(assets->Load<SceneObject>("UI/Frame/UIMask"), request->resObj.As<SceneObject>());
  // The path is known as a template, so asking for a texture gives nothing.
  EXPECT_FALSE(assets->Load<Texture>(mask));

  int unanswered = 0;
  assets->LoadAsync("Prefabs/UI/Frame/UI Root", LoadType::AssetDatabase, [&](AssetResource&) { ++unanswered; });
  Frames(2);
  EXPECT_EQ(unanswered, 0);
}

TEST_F(LoadTest, WhatIsMissingIsAskedForAgainOnlyAfterFilesWereWritten) {
  bool answered = false;
  EXPECT_FALSE(assets->LoadObject("UI/Nowhere", PoolType::UI));
  auto request = assets->LoadAsync("UI/Nowhere", [&](AssetResource& asset) { answered = !asset.resObj; });
  // The failed LoadObject is remembered, so this answer comes at once, and with an empty object.
  EXPECT_TRUE(answered);
  EXPECT_EQ(assets->LoadAsync("UI/Nowhere", nullptr), request);
  assets->ForgetMissing();
  EXPECT_NE(assets->LoadAsync("UI/Nowhere", nullptr), request);
}

TEST_F(LoadTest, PicturesAndSoundsAreKnownByTheirPaths) {
  EXPECT_GT(assets->Load<Texture>("Textures/Map/Tile01")->Width(), 0);
  auto sprite = assets->Load<SpriteAsset>("Textures/Lion/Face");
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->atlas + "|" + sprite->name, "Textures/Lion|Face");
  EXPECT_FALSE(assets->Load<Texture>("Textures/Lion/Face"));  // it was loaded as something else
  EXPECT_FALSE(assets->Load<Engine::Sound>("Audio/../Audio/nothing"));
}
