/*
 * Builds small scenes, has them drawn and reads the pixels of the finished picture back, so that
 * order, clipping, alpha and fill are judged by what can be seen. Sheet and Under make the widgets
 * and panels, Look turns places into a string of letters, and DrawnBy counts the frames that a
 * change costs. Square, Follower and Eye play a thing, a follower and a camera of the scene. Tests
 * that want another screen open the app again with their size and hang their windows from a UI
 * Root made after that.
 */
#include <future>

#include "Interface.h"
#include "engine/Ahead.h"
#include "engine/Image.h"
#include "engine/SceneDraw.h"

using namespace KorvGame;
using namespace KorvGame::Engine;

namespace {

// Looks at pixels of the finished picture, as a player would. Colours are letters, so that a fault reads well.
struct Drawing : Interface {
  static std::shared_ptr<Texture> Paint(char color) {
    // Red is in the lowest byte, so 0xff0000ff is opaque red. A letter other than these three
    // throws.
    static const std::map<char, uint32_t> kPaints = {{'r', 0xff0000ff}, {'g', 0xff00ff00}, {'b', 0xffff0000}};
    return Texture::FromPixels(4, 4, std::vector<uint32_t>(16, kPaints.at(color)));
  }
  static TextureView* Sheet(char color, SceneObject* parent, Vec3 at, int width, int height, int depth = 0) {
    auto* view = SceneObject::New(std::string(1, color), parent)->Add<TextureView>();
    view->Object()->SetLocalPosition(at);
    view->SetSize(width, height);
    view->SetDepth(depth);
    view->SetTexture(Paint(color));
    return view;
  }
  static SceneObject* Under(SceneObject* parent, int depth = 0) {
    SceneObject* object = SceneObject::New("panel", parent);
    object->Add<Panel>()->SetDepth(depth);
    return object;
  }
  // One letter for each place: r, g, b, "." for the empty screen, "?" for any mixture.
  std::string Look(const std::vector<Vec2>& places) {
    const std::string file = App::Get().WritableFolder() + "look.png";
    if (!Screen::SavePicture(file)) return "no picture";
    const auto picture = std::static_pointer_cast<Image>(Texture::FromFile(file));
    std::string seen;
    for (Vec2 at : places) {
      // Places are pixels from the middle of the screen with y upwards, while the rows of the
      // picture count downwards: on 720 x 1280 the place {30, 20} is pixel 390 of row 620. Nothing
      // checks the range here, so a place must lie on the screen.
      const int x = int(Screen::Width() / 2 + at.x), y = int(Screen::Height() / 2 - at.y);
      const uint32_t pixel = picture->Pixels()[size_t(y) * picture->Width() + x] & 0xffffff;
      seen += pixel == 0x0000ff   ? 'r'
              : pixel == 0x00ff00 ? 'g'
              : pixel == 0xff0000 ? 'b'
              : pixel == 0x241712 ? '.'
                                  : '?';
    }
    return seen;
  }
  int64_t DrawnBy(const std::function<void()>& change) {
    // Lets what was changed before come to rest, so that its frames are not counted with this
    // change.
    Frames(3);
    const int64_t before = Screen::DrawnFrames();
    change();
    Frames(5);
    return Screen::DrawnFrames() - before;
  }
};

// Something of the scene: a green square of 100 units.
struct Square : Component, SceneDrawable {
  const SceneObject* DrawnObject() const override { return IsActive() ? Object() : nullptr; }
  int SortingOrder() const override { return order; }
  void DrawScene(Geometry& geometry) override {
    geometry.Quad(Drawing::Paint(color), Rect{-50, -50, 100, 100}, Rect{0, 0, 4, 4}, Color());
  }
  char color = 'g';
  int order = 0;
};

struct Follower : Component, PanelFollower {
  Widget* FollowedWidget() const override { return widget.Get(); }
  SceneObject* FollowerObject() const override { return Object(); }
  bool BringsChildren() const override { return children; }
  void SetQueue(int queue) override { queues.push_back(queue); }
  bool children = false;
  Ref<Widget> widget;
  std::vector<int> queues;
};

struct Eye : Component, SceneCamera {
  bool Look(View& view) const override {
    view.place = Object()->World();
    view.size = 640;
    return IsActive();
  }
  bool Sees(const SceneObject& object) const override { return object.Layer() == "Default"; }
};

}  // namespace

TEST_F(Drawing, PanelsThenDepthsThenTheTreeDecideWhatLiesAbove) {
  SceneObject* low = Under(root, 5);
  SceneObject* high = Under(root, 7);
  TextureView* first = Sheet('r', low, {}, 100, 100, 1);
  TextureView* second = Sheet('g', low, {20, 0}, 100, 100, 1);
  TextureView* other = Sheet('b', high, {40, 0}, 100, 100, -3);
  // Red alone, red and green, all three, green and blue.
  const std::vector<Vec2> places = {{-40, 0}, {-20, 0}, {0, 0}, {60, 0}};
  // Red reaches from -50 to 50, green from -30 to 70 and blue from -10 to 90. At equal depth the
  // later in the tree lies above, so green covers red; blue has the lowest depth, but its panel
  // has 7 against 5.
  EXPECT_EQ(Look(places), "rgbb");
  first->SetDepth(2);
  EXPECT_EQ(Look(places), "rrbb");
  high->Get<Panel>()->SetDepth(1);
  EXPECT_EQ(Look(places), "rrrg");
  first->SetDepth(1);
  EXPECT_EQ(Look(places), "rggg");
  second->Object()->SetSiblingIndex(0);
  EXPECT_EQ(Look(places), "rrrg");
  other->Object()->SetParent(low);  // last in the tree, but of the lowest depth
  EXPECT_EQ(Look(places), "rrrg");
  other->SetDepth(1);
  EXPECT_EQ(Look(places), "rrbb");
}

TEST_F(Drawing, OnlyWhatIsWithinAllClipsAboveIsShown) {
  SceneObject* view = Under(root);
  auto* panel = view->Get<Panel>();
  panel->SetClips(true);
  panel->SetClip({}, {200, 200});
  TextureView* tall = Sheet('r', view, {}, 100, 600);
  TextureView* far = Sheet('g', view, {0, -400}, 100, 100);
  EXPECT_TRUE(far->IsVisible());  // nobody has judged it yet
  const std::vector<Vec2> places = {{0, 150}, {0, 60}, {0, -99}, {0, -101}};
  EXPECT_EQ(Look(places), ".rr.");
  EXPECT_TRUE(tall->IsVisible());
  EXPECT_FALSE(far->IsVisible());

  // As a scroll view moves: the object one way, the clip the other.
  view->SetLocalPosition({0, 350});
  // The object goes up by 350 and the clip goes down by as much within it, so the window stays.
  // The green sheet now lies at 350 - 400 = -50 and fills -100 to 0, and the red one begins at 50.
  panel->SetClipOffset({0, -350});
  EXPECT_EQ(Look(places), ".rg.") << "the content has moved, the window on it has not";
  EXPECT_TRUE(far->IsVisible());

  // The inner clip leaves 50 in width and the outer one 200 in height. At {30, -90} blue is cut
  // off, being more than 25 from the middle, and green shows.
  SceneObject* inner = Under(view, 1);
  inner->Get<Panel>()->SetClips(true);
  inner->Get<Panel>()->SetClip({0, -350}, {50, 5000});
  Sheet('b', inner, {0, -350}, 1000, 1000);
  EXPECT_EQ(Look({{0, 150}, {0, 90}, {30, -90}, {0, -150}}), ".bg.");
  panel->SetClip({}, {200, 100});
  EXPECT_EQ(Look({{0, 90}, {0, 40}}), ".b");
}

TEST_F(Drawing, AStillScreenIsDrawnOnceAndEachChangeOnceMore) {
  SceneObject* window = Under(root);
  TextureView* sheet = Sheet('r', window, {}, 100, 100);
  TextureView* child = Sheet('g', sheet->Object(), {}, 50, 50, 1);
  auto* name = SceneObject::New("name", window)->Add<Sprite>();
  EXPECT_EQ(DrawnBy([] {}), 0);
  // These run in this order on the same window, so a change finds what the earlier ones left
  // behind; the last has to switch the window on again before it destroys it.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"colour",
       [&] {
         sheet->SetColor({1, 1, 0, 1});
       }},
      {"alpha", [&] { sheet->SetAlpha(0.5f); }},
      {"size", [&] { child->SetSize(60, 60); }},
      {"picture", [&] { name->SetSpriteName("item_wood"); }},
      {"shader", [&] { name->SetShader("Sprites/DirectGray"); }},
      {"an ancestor's place",
       [&] {
         window->SetLocalPosition({10, 0});
       }},
      {"order in the tree", [&] { name->Object()->SetSiblingIndex(0); }},
      {"off", [&] { child->Object()->SetActive(false); }},
      {"panel's alpha", [&] { window->Get<Panel>()->SetAlpha(0.5f); }},
      {"panel off", [&] { window->SetActive(false); }},
      {"destroyed", [&] { window->SetActive(true), Frames(), window->Destroy(); }}};
  for (auto& [what, change] : changes) EXPECT_GT(DrawnBy(change), 0) << what;
  for (int again = 0; again < 2; ++again) EXPECT_EQ(DrawnBy([] {}), 0) << "nothing changes any more";
}

TEST_F(Drawing, WhatChangesOutOfSightCostsNoFrame) {
  TextureView* far = Sheet('r', Under(root), {5000, 0}, 100, 100);
  EXPECT_EQ(DrawnBy([&] { far->SetColor({1, 1, 0, 1}); }), 0);
  EXPECT_EQ(DrawnBy([&] { far->Object()->SetLocalPosition({}); }), 1);
}

TEST_F(Drawing, NoFrameWaitsForALargePictureAndOneMoreShowsIt) {
  Ahead::Switch(true);
  std::promise<void> allowed;
  // Blocks until the promise is kept: a frame that waited for these pixels would hang the test
  // instead of failing it. share() gives a future that can be copied, and the closure with it.
  const auto slow = Image::Later(4, 4, [go = allowed.get_future().share()] {
    go.wait();
    return std::vector<uint32_t>(16, 0xff00ff00);
  });
  Sheet('r', Under(root), {}, 100, 100)->SetTexture(slow);
  const auto grey = std::static_pointer_cast<Image>(slow->Variant("grey"));
  EXPECT_EQ(DrawnBy([] { Screen::Paint(); }), 0);
  EXPECT_EQ(DrawnBy([&] { allowed.set_value(), slow->Pixels(); }), 1);
  EXPECT_EQ(Look({{0, 0}}), "g");
  EXPECT_EQ(grey->Pixels()[15], 0xff959595);
}

TEST_F(Drawing, ChildrenInheritAlphaAndNotColour) {
  SceneObject* window = Under(root);
  TextureView* parent = Sheet('r', window, {}, 100, 100);
  TextureView* child = Sheet('g', parent->Object(), {200, 0}, 100, 100);
  parent->SetColor({0, 0, 0, 1});
  EXPECT_EQ(Look({{200, 0}}), "g");
  // Half transparent over the empty screen, green becomes a mixture: the child takes the parent's
  // alpha, though not its black.
  parent->SetAlpha(0.5f);
  EXPECT_EQ(Look({{200, 0}}), "?");
  child->Object()->SetParent(window);  // no longer below it
  EXPECT_EQ(Look({{200, 0}}), "g");
  window->Get<Panel>()->SetAlpha(0);
  EXPECT_EQ(Look({{0, 0}, {200, 0}}), "..");
}

TEST_F(Drawing, FilledPicturesShowTheirShare) {
  using Fill = PictureLook::Fill;
  // Looked at in the four quarters: upper right, lower right, lower left, upper left.
  const std::vector<Vec2> quarters = {{30, 20}, {30, -20}, {-30, -20}, {-30, 20}};
  // Half of Horizontal shows the two left quarters, hence ..rr, and inverted the two right ones.
  // Radial360 begins at the top and goes clockwise, so a quarter of it shows the upper right;
  // inverted it goes the other way, to the upper left. The places lie off the diagonals, where the
  // edge of half a Radial90 runs.
  const struct {
    Fill fill;
    float amount;
    bool inverted;
    const char* seen;
  } cases[] = {{Fill::Horizontal, 0.5f, false, "..rr"}, {Fill::Horizontal, 0.5f, true, "rr.."},
               {Fill::Vertical, 0.5f, false, ".rr."},   {Fill::Vertical, 0.5f, true, "r..r"},
               {Fill::Radial360, 0.25f, false, "r..."}, {Fill::Radial360, 0.75f, false, "rrr."},
               {Fill::Radial360, 0.25f, true, "...r"},  {Fill::Radial180, 0.5f, false, "..rr"},
               {Fill::Radial90, 0.5f, false, "..rr"},   {Fill::Radial360, 0, false, "...."},
               {Fill::Radial360, 1, false, "rrrr"}};
  struct Filled : Widget {
    Picture picture;
    PictureLook look;
    void Draw(Geometry& geometry) override { geometry.Draw(picture, LocalRect(), GetColor(), look); }
  };
  auto* filled = SceneObject::New("filled", Under(root))->Add<Filled>();
  filled->SetSize(100, 100);
  filled->picture = {.name = "red", .texture = Paint('r'), .area = {0, 0, 4, 4}, .width = 4, .height = 4};
  filled->look.kind = PictureLook::Kind::Filled;
  for (auto& c : cases) {
    filled->look.fill = c.fill, filled->look.amount = c.amount, filled->look.inverted = c.inverted;
    filled->Changed();
    EXPECT_EQ(Look(quarters), c.seen) << "fill " << int(c.fill) << " amount " << c.amount << " inverted " << c.inverted;
  }
}

TEST_F(Drawing, ThingsOfTheSceneStandBetweenWidgetsOrWhereTheirFollowerPutsThem) {
  SceneObject* window = Under(root);
  TextureView* low = Sheet('r', window, {}, 300, 100, 1);
  Sheet('b', window, {100, 0}, 100, 100, 2);
  auto* square = SceneObject::New("square", low->Object())->Add<Square>();
  square->Object()->SetLocalPosition({50, 0});
  // Red reaches from -150 to 150, the square from 0 to 100 and blue from 50 to 150, so the square
  // covers red at 25 and is covered by blue at 75.
  EXPECT_EQ(Look({{-50, 0}, {25, 0}, {75, 0}}), "rgb") << "right above the widget that holds it";

  SceneObject* holder = SceneObject::New("holder", window);
  auto* follower = holder->Add<Follower>();
  follower->widget = window->Find("b")->Get<Widget>();
  window->Get<Panel>()->Followers().push_back(follower);
  square->Object()->SetParent(holder);
  EXPECT_EQ(Look({{-50, 0}, {25, 0}, {75, 0}}), "rrb") << "below what follows, which goes alone";
  follower->children = true;
  // The field children was set directly, so the panel has to work out its order again. The square
  // then lies with its holder above blue.
  window->Get<Panel>()->Rebuild();
  EXPECT_EQ(Look({{-50, 0}, {25, 0}, {75, 0}}), "rgg");
  const size_t told = follower->queues.size();
  EXPECT_GE(told, 1u);
  low->SetColor({1, 1, 1, 0.5f});
  Frames(3);
  EXPECT_EQ(follower->queues.size(), told) << "only a new place is told";
  std::erase(window->Get<Panel>()->Followers(), follower);
}

TEST_F(Drawing, CamerasShowTheSceneBeneathTheInterfaceInSortingOrder) {
  auto* camera = SceneObject::New("camera")->Add<Eye>();
  auto* back = SceneObject::New("back")->Add<Square>();
  auto* front = SceneObject::New("front")->Add<Square>();
  front->color = 'r', front->order = 1;
  front->Object()->SetLocalPosition({50, 0});
  auto* hidden = SceneObject::New("hidden")->Add<Square>();
  hidden->Object()->SetLayer("Model");
  hidden->Object()->SetLocalPosition({-50, 0});
  Sheet('b', Under(root), {0, 40}, 40, 40);
  // Green reaches from -50 to 50, and red from 0 to 100, above green by its order. The third
  // square would show at -70, but the camera does not see its layer.
  EXPECT_EQ(Look({{-70, 0}, {-30, 0}, {30, 0}, {0, 40}}), ".grb");
  back->order = 2;
  back->Redraw();
  // The camera goes right, so the scene goes left by 100: green fills -150 to -50 and red -100 to
  // 0. Both lie at -70, where green now has the higher order.
  camera->Object()->SetLocalPosition({100, 0});
  EXPECT_EQ(Look({{-130, 0}, {-70, 0}, {-20, 0}}), "ggr");
}

TEST(ScreenSizes, WideScreensKeepAColumnAndTallOnesGetMoreHeight) {
  const struct {
    int width, height;
    // On 1536 x 2048 the column is 2048 * 720 / 1280 = 1152 pixels wide, so (1536 - 1152) / 2 =
    // 192 pixels stay free at each side, and 192 / 1536 is 0.125.
    float left;  // where the interface begins, as a share of the screen
    // Where no column is kept, one side grows: 1080 x 2400 has 720 units and 720 * 2400 / 1080 =
    // 1600 in height, while 1210 x 2000 has 1280 in height and 1280 * 0.605 = 774 in width, the
    // fraction dropped.
    int units, unitsHigh;
  } cases[] = {{720, 1280, 0, 720, 1280},         {1080, 1920, 0, 720, 1280},     {1080, 2400, 0, 720, 1600},
               {1536, 2048, 0.125f, 720, 1280},   {1200, 1920, 0.05f, 720, 1280},  // 0.625 counts as 0.62
               {1210, 2000, 0, 774, 1280},  // 0.605 counts as 0.6, and so fills the screen
               {1920, 1080, 0.341797f, 720, 1280}};
  for (auto& c : cases) {
    App::Get().Open({.headless = true, .manualClock = true, .width = c.width, .height = c.height});
    auto* fit = SceneObject::New("UI Root")->Add<ScreenFit>();
    const View view = Screen::Interface();
    const std::string size = std::to_string(c.width) + " x " + std::to_string(c.height);
    EXPECT_NEAR(view.part.x, c.left, 1e-4f) << size;
    EXPECT_EQ(fit->Width(), c.units) << size;
    EXPECT_EQ(fit->Height(), c.unitsHigh) << size;
    // The interface's lower left corner is where its view says, and back again.
    const Vec3 corner = fit->Object()->ToWorld({-fit->Width() / 2.f, -fit->Height() / 2.f});
    const Vec2 pixel = view.ToScreen(corner);
    EXPECT_NEAR(pixel.x, c.left * c.width, 0.6f) << size;
    EXPECT_NEAR(pixel.y, 0, 0.6f) << size;
    EXPECT_NEAR((view.ToWorld(pixel) - corner).Length(), 0, 1e-4f) << size;
    App::Get().Close();
  }
}

TEST_F(Drawing, AVeilCoversAScreenThatIsWiderOrLongerThanAPhones) {
  for (const auto [width, height] : {std::pair(2000, 1280), {720, 1800}}) {
    App::Get().Open({.headless = true, .manualClock = true, .width = width, .height = height});
    SceneObject* top = SceneObject::New("UI Root");
    top->Add<ScreenFit>();
    SceneObject* window = Under(top);
    const Vec2 corner{float(width) / 2 - 10, float(height) / 2 - 10};
    const auto touched = [&] { return TouchSystem::Hit(corner * 2); };
    Sheet('r', window, {}, 720, 1280, 1);
    Sheet('g', window, {corner.x, 0}, 40, 40, 2);  // in the wide screen, parked beside the column
    Frames(2);
    EXPECT_EQ(Look({{0, 0}, corner, corner * -1}), "r..");
    EXPECT_FALSE(touched());

    auto* veil = SceneObject::New("veil", window)->Add<Sprite>();
    veil->SetSpriteName("MaskDim");
    // Hardly larger than the column, and yet the corners must come out dimmed, 990 to the side on
    // the wide screen and 890 up on the tall one. On the tall screen the green sheet lies above
    // the veil by its depth; on the wide one the veil shows in its place.
    veil->SetSize(724, 1284);
    veil->Object()->Add<BoxArea>()->followsWidget = true;
    Frames(2);
    EXPECT_EQ(Look({{0, 0}, corner, corner * -1, {corner.x, 0}}), width > 720 ? "r???" : "r??g");
    EXPECT_EQ(touched(), veil->Object());
  }
}

TEST_F(Drawing, NothingIsDrawnBehindAWindowThatCoversTheScreen) {
  for (const auto [width, height] : {std::pair(720, 1280), {401, 715}, {1200, 1920}}) {
    App::Get().Open({.headless = true, .manualClock = true, .width = width, .height = height});
    SceneObject* top = SceneObject::New("UI Root");
    auto* fit = top->Add<ScreenFit>();
    SceneObject::New("camera")->Add<Eye>();
    auto* behind = SceneObject::New("square")->Add<Square>();
    const auto move = [&] { behind->Object()->SetLocalPosition(behind->Object()->LocalPosition() + Vec3{10, 0}); };
    TextureView* low = Sheet('b', Under(top, 1), {}, 100, 100);
    SceneObject* window = Under(top, 2);
    TextureView* ground = Sheet('r', window, {}, 720, fit->Height());
    const std::string size = std::to_string(width) + " x " + std::to_string(height);
    EXPECT_EQ(DrawnBy(move), 1) << size << ", not said to be opaque";

    ground->Object()->SetTag("Opaque"), ground->Changed();
    // On 1200 x 1920 the column is 1920 * 720 / 1280 = 1080 pixels wide, which leaves 60 at each
    // side where the scene can still be seen.
    const bool covers = width != 1200;  // there the interface keeps to a column
    EXPECT_EQ(DrawnBy(move), covers ? 0 : 1) << size;
    EXPECT_EQ(DrawnBy([&] { low->SetSize(200, 200); }), covers ? 0 : 1) << size;
    // The first and the last pixel of the picture, for odd sizes too: with a width of 401 they are
    // at -200 and 200, which Look turns into 0 and 400.
    const Vec2 first{-float(width / 2), float(height / 2)}, last{float((width - 1) / 2), -float((height - 1) / 2)};
    EXPECT_EQ(Look({{0, 0}, first, last}), covers ? "rrr" : "r..") << size;
    EXPECT_TRUE(low->IsVisible()) << "lists behind it go on";

    ground->SetAlpha(0.5f);
    EXPECT_EQ(DrawnBy(move), 1) << size << ", half gone";
    window->SetActive(false);
    // Blue grew to 200 while it was covered. The place 90 units from the middle shows that this
    // was kept, as the old size of 100 ended at 50.
    EXPECT_EQ(Look({{0, 0}, {90 * Screen::UnitPixels(), 0}}), "bb") << size;
  }
}

TEST_F(Drawing, ALargePictureIsFreedAMinuteAfterItWasNeeded) {
  int made = 0;
  const auto picture = Image::Later(4, 4, [&] {
    ++made;
    return std::vector<uint32_t>(16, 0xff00ff00);
  });
  SceneObject* low = Under(root, 1);
  Sheet('r', low, {}, 100, 100)->SetTexture(picture);
  SceneObject* window = Under(root, 2);
  Sheet('b', window, {}, 720, 1280)->Object()->SetTag("Opaque");
  // When covered, the picture stays on an active panel behind the opaque window and is kept.
  // Otherwise its panel is off for 75 seconds, long enough for the pixels to be freed, and the
  // next look has them made again.
  const auto seenAgain = [&](bool covered) {
    window->SetActive(covered), low->SetActive(covered);
    App::Get().Advance(75);
    window->SetActive(false), low->SetActive(true);
    return Look({{0, 0}}) + std::to_string(made);
  };
  EXPECT_EQ(seenAgain(true), "g1");
  EXPECT_EQ(seenAgain(true), "g1") << "it comes back as soon as the window is closed";
  EXPECT_EQ(seenAgain(false), "g2");
}

TEST_F(Drawing, FrameAnimationsShowTheirPicturesInTime) {
  for (bool loop : {true, false}) {
    auto* sprite = SceneObject::New("spark", Under(root))->Add<Sprite>();
    auto* animation = sprite->Object()->Add<FrameAnimation>();
    animation->prefix = "spark", animation->count = 3, animation->framesPerSecond = 20, animation->loop = loop;
    std::string seen;
    for (int i = 0; i < 18; ++i) Frames(), seen += sprite->SpriteName().back();  // three frames a picture
    EXPECT_EQ(seen, loop ? "000111222000111222" : "000111222222222222");
    EXPECT_EQ(animation->IsPlaying(), loop);
  }
}

TEST_F(Drawing, NamesOfPicturesNeverReachTheDisk) {
  const std::string secret = App::Get().WritableFolder() + "secret.png";
  ASSERT_TRUE(Screen::SavePicture(secret));
  // Climbs up from the folder in which names are looked for and then down to the saved picture,
  // without its .png. That picture is as wide as the screen, so another width tells that something
  // else was found.
  std::string up = "../../../../../../../../..";
  up += secret.substr(0, secret.size() - 4);
  EXPECT_FALSE(Atlas::Default()->HasFile(up));
  EXPECT_NE(Atlas::Default()->Find(up)->width, Screen::Width());
  EXPECT_NE(Texture::Named(up)->Width(), Screen::Width());
  EXPECT_EQ(Atlas::Default()->Find(""), nullptr);
}

TEST_F(Drawing, AGreyPictureIsMadeOnceAndCostsNoSecondSheet) {
  for (const int side : {2, 300}) {  // on a sheet, and by itself
    const std::vector<uint32_t> red(size_t(side) * side, 0xff0000ff);
    const Texture::Patch shared = Texture::Share(side, side, red.data());
    const Picture picture{.texture = shared.texture, .area = shared.area};
    const auto pixelOf = [](const Texture::Patch& patch) {
      const auto& image = static_cast<const Image&>(*patch.texture);
      return image.Pixels()[size_t(patch.area.y) * image.Width() + size_t(patch.area.x)];
    };
    const Texture::Patch grey = PatchOf(picture, "Sprites/DirectGray"), again = PatchOf(picture, "grey");
    EXPECT_EQ(pixelOf(grey), 0xff4c4c4c);
    EXPECT_EQ(pixelOf(PatchOf(picture, "")), red[0]);
    EXPECT_TRUE(again.texture == grey.texture && again.area.x == grey.area.x && again.area.y == grey.area.y);
    // The grey picture is either on the same sheet as its original or alone in a texture of just
    // its size; a second sheet would be neither.
    EXPECT_TRUE(grey.texture == shared.texture || grey.texture->Width() == side);
  }
}
