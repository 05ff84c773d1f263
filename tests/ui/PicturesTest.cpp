/*
 * Draws small windows, saves the screen as a picture and checks the colour at chosen places, so
 * the tests judge what is drawn and not just the state of the objects. Windows are built from
 * lines of template text and copied below root, and frames must pass before a look. The film test
 * compares textures instead of pixels and moves the clock itself.
 */
#include "../engine/Interface.h"
#include "assets/PoolMgr.h"
#include "engine/Image.h"
#include "engine/SceneParts.h"
#include "engine/Template.h"
#include "ui/RenderTextureCamera.h"
#include "ui/UIShaderSprite.h"
#include "ui/UITextureAnimation.h"
#include "ui/UITransform.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"

using namespace KorvGame;

namespace {

struct Pictures : Interface {
  Pictures() {
    Debuger::EnableLog = true;
    ObjectPool::PoolMgr::UIRoot = [] { return nullptr; };
  }
  ~Pictures() override { Template::Forget(); }
  SceneObject* Make(const std::string& text) { return Template::Parse("Window", "object\n" + text)->Copy(root); }
  // What a player sees at a place: red, green, blue.
  Color At(Vec2 place) {
    // The file is written again at each call. The middle of the screen is column 360, row 640, and
    // rows count downwards: {60, 100} is read at column 420, row 540.
    const std::string file = App::Get().WritableFolder() + "look.png";
    EXPECT_TRUE(Engine::Screen::SavePicture(file));
    const auto picture = std::static_pointer_cast<Engine::Image>(Texture::FromFile(file));
    const uint32_t p = picture->Pixels()[size_t(640 - place.y) * picture->Width() + size_t(360 + place.x)];
    // Red is the lowest byte of a pixel, so 0xff0000ff is full red and 0xff00ff00 full green.
    return {(p & 255) / 255.f, (p >> 8 & 255) / 255.f, (p >> 16 & 255) / 255.f};
  }
  static std::shared_ptr<Texture> Plain(uint32_t color) {
    return Texture::FromPixels(4, 4, std::vector<uint32_t>(16, color));
  }
};

}  // namespace

TEST_F(Pictures, AWindowShowsOneModelAtATime) {
  RenderTextureCamera::Init();
  auto* camera = RenderTextureCamera::Instance();
  ASSERT_TRUE(camera);
  EXPECT_FALSE(camera->Object()->ActiveSelf());
  Make("model  texture picture=Textures/Monster.renderTexture at=0,0 size=400x400");
  Frames(3);
  const Color nobody = At({});

  // Name and tag together choose the pose: "lang_02" is tilted and loses its shadow with the tag,
  // but is only moved without it. Another name stays at the origin even with the tag.
  const struct {
    const char *name, *tag;
    Vec3 position, rotation;
    bool shadow;
  } cases[] = {{"lang_02", "MapEntity3D", {0.07f, 0.12f, -0.61f}, {27.05f, 93.25f, 13.35f}, false},
               {"lang_02", "", {0.02f, 0.229f, 0}, {}, true},
               {"some lang", "MapEntity3D", {}, {}, true}};
  const char* paths[] = {"UI/Frame/UIBlur", "UI/Common/TitleBar", "UI/Common/PopUpFrame"};
  for (auto& c : cases) {
    // The index of c picks its path, so c must be a reference: a copy would have an address
    // outside the array.
    const std::string path = paths[&c - cases];
    SCOPED_TRACE(std::string(c.name) + c.tag);
    SceneObject* asset = Template::Load(path);
    asset->SetName(c.name);
    asset->SetTag(c.tag);
    SceneObject::New("shadow", asset);
    auto* face = asset->Add<ScenePicture>();
    face->SetSpriteName("lang");
    face->SetSize({1.5f, 1.5f});
    face->SetSolid(true);

    EXPECT_TRUE(RenderTextureCamera::StartRender(path));
    Frames(5);
    EXPECT_FALSE(RenderTextureCamera::StartRender(path));
    SceneObject* model = camera->Object()->Child(0)->Child(0);
    ASSERT_TRUE(model);
    EXPECT_NEAR((model->LocalPosition() - c.position).Length(), 0, 1e-5f);
    EXPECT_NEAR((model->LocalRotation() - c.rotation).Length(), 0, 1e-3f);
    EXPECT_EQ(model->Find("shadow")->ActiveSelf(), c.shadow);
    EXPECT_FALSE(At({}) == nobody);  // also of one that is seen from the side

    RenderTextureCamera::EndRender();
    EXPECT_TRUE(model->Find("shadow")->ActiveSelf());  // whoever takes it from the pool next has one
    EXPECT_FALSE(camera->Object()->ActiveSelf());
  }
  // The window closes, and another one opens, before the model is there.
  EXPECT_TRUE(RenderTextureCamera::StartRender("UI/Frame/UIMask"));
  // No frame passes between start and end, so a model that arrives later must not be hung below
  // the camera.
  RenderTextureCamera::EndRender();
  Frames(5);
  EXPECT_EQ(camera->Object()->Child(0)->ChildCount(), 0);
  EXPECT_TRUE(RenderTextureCamera::StartRender("UI/Frame/MessageBox/MessageBoxNoTitle"));
  // The second start replaces the first, which leaves one child and not two.
  EXPECT_TRUE(RenderTextureCamera::StartRender("UI/Frame/MessageBox/MessageBoxTitle"));
  Frames(5);
  EXPECT_EQ(camera->Object()->Child(0)->ChildCount(), 1);
}

TEST_F(Pictures, FramesFollowOneAnotherAtTheirPace) {
  auto* view = SceneObject::New("film", root)->Add<TextureView>();
  auto* film = view->Object()->Add<UITextureAnimation>();
  int completed = 0;
  film->onComplete = [&] { ++completed; };
  for (int i = 0; i < 5; ++i) film->frames.push_back(Plain(0xff000000u + i));
  film->loop = false;
  // Gives one digit per step of 0.05 seconds, the index of the texture in view. A texture that is
  // not in the list would give 5.
  const auto shown = [&](int steps) {
    std::string all;
    for (int i = 0; i < steps; ++i) {
      App::Get().Advance(0.05);
      const auto at = std::find(film->frames.begin(), film->frames.end(), view->GetTexture());
      all += std::to_string(at - film->frames.begin());
    }
    return all;
  };
  for (int round = 0; round < 2; ++round) {
    const std::string seen = shown(8);
    // The first step may still show frame 0: "01234444" and "12344444" both pass. The 4 at the end
    // shows that the film stops on its last frame.
    EXPECT_TRUE(seen.find("1234") != seen.npos && seen.ends_with("4")) << seen;
    EXPECT_EQ(completed, round + 1);
    EXPECT_FALSE(film->isPlaying());
    film->Play();
    EXPECT_EQ(film->frameIndex, 0);
  }
  film->loop = true;
  // A rate below zero runs backwards, so the beginning is now the last frame. The rate has to be
  // set before the reset.
  film->SetFramesPerSecond(-20);
  film->ResetToBeginning();
  EXPECT_EQ(film->frameIndex, 4);
  const std::string back = shown(8);
  EXPECT_TRUE(back.find("321043") != back.npos || back.find("210432") != back.npos) << back;
  film->Pause();
  EXPECT_EQ(shown(3), std::string(3, char('0' + film->frameIndex)));
}

TEST_F(Pictures, AShaderTakesTheColoursOfOneSpriteOnly) {
  SceneObject* window = Make(
      "a  UIShaderSprite sprite=BlueButton size=200x80 at=0,100\n"
      "b  UIShaderSprite sprite=BlueButton size=200x80 at=0,-100\n");
  const UITransform icon(window->Find("a"));
  icon.shaderSprite()->SetShader(UIUtil::GRAY_SHADER);
  Frames(2);
  // Both places are 60 right of the middle of a button that reaches 100 to each side, so the same
  // spot of the same sprite is compared.
  const Color grey = At({60, 100}), blue = At({60, -100});
  EXPECT_NEAR(grey.r, grey.b, 0.02f);
  EXPECT_GT(blue.b, blue.r + 0.1f);
  icon.shaderSprite()->SetShader("");
  Frames(2);
  EXPECT_TRUE(At({60, 100}) == blue);
}

TEST_F(Pictures, AnEffectInAWindowHasItsPlaceAmongTheWidgets) {
  SceneObject* window = Make(
      "low     texture depth=1 size=200x200 at=0,0\n"
      "spark   UIWidgetEffect depth=2 picture sprite=spark extent=1.5,1.5 at=0,0\n"
      "high    texture depth=3 size=200x200 at=0,0\n");
  window->Find("low")->Get<TextureView>()->SetTexture(Plain(0xff0000ff));
  window->Find("high")->Get<TextureView>()->SetTexture(Plain(0xff00ff00));
  const Color red{1, 0, 0}, green{0, 1, 0};
  Frames(2);
  // The place lies inside both squares. Green at depth 3 covers the rest, without it the spark at
  // 2 shows, and at depth 0 the spark falls behind red at 1.
  EXPECT_TRUE(At({50, 50}) == green);
  window->Find("high")->SetActive(false);
  Frames(2);
  const Color spark = At({50, 50});
  EXPECT_FALSE(spark == red || spark == green);
  window->Find("spark")->Get<Widget>()->SetDepth(0);
  Frames(2);
  EXPECT_TRUE(At({50, 50}) == red);
}
