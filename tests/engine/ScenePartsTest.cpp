/*
 * Drives scene parts frame by frame in a headless app and compares what they draw, pick and report
 * with values worked out by hand. The first fixture puts a camera at a known place, on which the
 * expected positions rest. Two tests save the screen as a picture and read its pixels back, while
 * the gesture tests feed in touches and compare a text log of what the recognizers told. The
 * number of frames run between steps matters, since animations, particles and gestures move on
 * with them.
 */
#include <gmock/gmock.h>

#include "../HeadlessApp.h"
#include "engine/Canvas.h"
#include "engine/Gesture.h"
#include "engine/Image.h"
#include "engine/SceneParts.h"
#include "engine/Template.h"
#include "engine/Touch.h"

using namespace KorvGame;
using testing::ElementsAre;

namespace {

// The camera stands at (3, 2, -10) with size 5, which is half the height it shows. The view is
// thus 10 units high with its middle at world (3, 2).
struct SceneParts : HeadlessApp {
  Camera* camera = nullptr;
  void SetUp() override {
    SceneObject* rig = SceneObject::New("SceneCamera");
    rig->SetLocalPosition({3, 2, -10});
    camera = rig->Add<Camera>();
    camera->SetSize(5);
  }
  Vec2 Middle() const { return {Engine::Screen::Width() / 2.f, Engine::Screen::Height() / 2.f}; }
  SceneObject* Box(const char* name, Vec3 at, const char* layer = "Default") {
    SceneObject* o = SceneObject::New(name);
    o->SetLocalPosition(at);
    o->SetLayer(layer);
    o->Add<BoxShape>();
    return o;
  }
};

// Appends without a separator, so a message delivered twice would read "HitHit" and fail the
// comparison.
struct Listener : Component {
  std::string heard;
  bool Receive(std::string_view message) override { return heard += message, true; }
};

}  // namespace

TEST_F(SceneParts, ACameraTurnsScreenPointsIntoWorldPointsAndBack) {
  EXPECT_NEAR((camera->ToWorld(Middle()) - Vec3(3, 2, 0)).Length(), 0, 1e-4);
  const Vec3 corner = camera->ToWorld({0, 0});
  // Screen point (0, 0) is the lower left corner: 5 units below the middle and 5 times the aspect
  // to its left.
  EXPECT_NEAR(corner.y, 2 - 5, 1e-4);
  EXPECT_NEAR(corner.x, 3 - 5 * camera->Aspect(), 1e-4);
  const Vec2 there = camera->ToScreen({4, 2, 0});
  // Ten units fill the height, so one unit to the right is a tenth of the screen's height in
  // pixels.
  EXPECT_NEAR(there.x, Middle().x + Engine::Screen::Height() / 10.f, 1e-2);
  EXPECT_NEAR(there.y, Middle().y, 1e-2);
}

TEST_F(SceneParts, TheNearestColliderIsPickedAndAnOffOneLetsTheTouchThrough) {
  // The boxes stand behind one another at the middle of the screen. The camera is at z -10, so a
  // smaller z is nearer.
  SceneObject* far = Box("far", {3, 2, 1});
  SceneObject* near = Box("near", {3, 2, 0});
  Box("marker", {3, 2, -1}, "Place");
  SceneObject* window = Box("window", {3, 2, -2}, "UI");
  SceneObject* land = SceneObject::New("land");
  auto* shape = land->Add<PolygonShape>();
  shape->points = {{0, 0}, {2, 0}, {0, 2}};
  // The window is nearer still, but its layer isn't searched unless it is asked for, so the marker
  // wins.
  EXPECT_EQ(camera->Pick(Middle())->Name(), "marker");
  EXPECT_EQ(camera->Pick(Middle(), "UI"), window);
  EXPECT_EQ(camera->Pick(Middle(), "Default"), near);
  near->Get<SceneCollider>()->SetEnabled(false);
  EXPECT_EQ(camera->Pick(Middle(), "Default"), far);
  // The triangle holds points whose x and y add up to at most 2: (0.5, 1) gives 1.5 and is inside,
  // (1.5, 1) gives 2.5 and misses, though both lie within its bounding box.
  EXPECT_EQ(camera->Pick(camera->ToScreen({0.5f, 1, 0})), land);
  EXPECT_EQ(camera->Pick(camera->ToScreen({1.5f, 1, 0})), nullptr);
  EXPECT_EQ(land->Copy()->Get<PolygonShape>()->points.size(), 3u);
}

TEST_F(SceneParts, AnAnimatorFollowsItsStatesTriggersAndFlags) {
  SceneObject* lion = Template::Parse("lion", R"(
plain picture sprite=lion order=4 animator states=Idel,Attack:0.5:Idel,grey:0.1,fly looks=Idel:lion,Attack:lion_attack,grey:#808080ff on=toGrey:grey,isFly:fly calls=Attack:0.2:Hit
)")
                          ->Copy();
  EXPECT_EQ(lion->Get<ScenePicture>()->SortingOrder(), 4);
  auto* animator = lion->Get<ModelAnimator>();
  auto* listener = lion->Add<Listener>();
  EXPECT_EQ(animator->State(), "Idel");
  animator->Play("Attack");
  EXPECT_EQ(lion->Get<ScenePicture>()->SpriteName(), "lion_attack");
  // At speed 0 the state's time stands still; 60 frames would otherwise pass both the call at 0.2
  // s and the end at 0.5 s.
  animator->speed = 0;
  Frames(60);
  EXPECT_EQ(listener->heard, "");
  animator->speed = 1;
  // A frame is a sixtieth of a second: 20 make 0.33 s, past the call but before the end, and 12
  // more make 0.53 s, which leads back to Idel.
  Frames(20);
  EXPECT_EQ(listener->heard, "Hit");
  EXPECT_EQ(animator->State(), "Attack");
  Frames(12);
  EXPECT_EQ(animator->State(), "Idel");
  animator->SetBool("isFly", true);
  EXPECT_EQ(animator->State(), "fly");
  animator->SetBool("isFly", false);
  EXPECT_EQ(animator->State(), "Idel");
  animator->SetTrigger("toGrey");
  // Three frames are half of the 0.1 s fade, so red is halfway from 1 to 0x80 / 0xff, about 0.5.
  // Ten more outlast the fade, and the colour stays.
  Frames(3);
  EXPECT_NEAR(lion->Get<ScenePicture>()->GetColor().r, 0.75f, 0.01f);
  Frames(10);
  EXPECT_NEAR(lion->Get<ScenePicture>()->GetColor().r, 0.5f, 0.01f);
}

TEST_F(SceneParts, ParticlesBurnOutAndStartAnewWhenSwitchedOn) {
  auto* sparks = SceneObject::New("burst")->Add<SceneSparks>();
  // The last sparks are born by 0.5 s and live 0.3 s longer, so some are left after 30 frames and
  // none after 60.
  sparks->loop = false, sparks->duration = 0.5f, sparks->life = 0.3f;
  Frames(30);
  EXPECT_TRUE(sparks->IsPlaying());
  Frames(30);
  EXPECT_FALSE(sparks->IsPlaying());
  sparks->Object()->SetActive(false), sparks->Object()->SetActive(true);
  EXPECT_TRUE(sparks->IsPlaying());
}

TEST_F(SceneParts, ARepeatedPictureIsCutAtItsEdges) {
  auto* mesh = SceneObject::New("road")->Add<SceneMesh>();
  mesh->SetTexture(Engine::Texture::FromPixels(2, 2, {~0u, ~0u, ~0u, ~0u}));
  // Three units wide with the picture three times across: it has to be cut into pieces one unit
  // wide, so that u and v can stay within 0 and 1 in each.
  mesh->vertices = {{0, 0}, {0, 1}, {3, 1}, {3, 0}};
  mesh->uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  mesh->triangles = {0, 1, 2, 0, 2, 3, 0, 1, 9};  // the last one has no such vertex
  mesh->repeat = {3, 1};
  Engine::Geometry geometry;
  mesh->DrawScene(geometry);
  ASSERT_EQ(geometry.Batches().size(), 1u);
  double area = 0;
  auto& batch = geometry.Batches()[0];
  for (size_t i = 0; i < batch.indices.size(); i += 3) {
    const Engine::Vertex &a = batch.vertices[batch.indices[i]], &b = batch.vertices[batch.indices[i + 1]],
                         &c = batch.vertices[batch.indices[i + 2]];
    // Half the cross product of two edges is the area, whichever way the triangle winds. A sum of
    // 3 shows that no piece is lost or doubled and that the bad triangle adds nothing.
    area += std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)) / 2;
    EXPECT_LT(std::max({a.x, b.x, c.x}) - std::min({a.x, b.x, c.x}), 1.001f);  // each piece within one picture
  }
  EXPECT_NEAR(area, 3, 1e-4);
  for (auto& v : batch.vertices) EXPECT_TRUE(v.u >= -1e-4 && v.u <= 1.0001f && v.v >= -1e-4 && v.v <= 1.0001f);
}

TEST_F(SceneParts, APictureInPlaceOfAModelLooksToTheSideThatItIsTurnedTo) {
  SceneObject* wolf = SceneObject::New("wolf");
  wolf->SetLocalPosition({3, 2, 0});
  auto* picture = wolf->Add<ScenePicture>();
  picture->SetAtlas("kingdom"), picture->SetSpriteName("Monster_Wolves"), picture->SetSize({6, 6});
  picture->SetSolid(true);
  // Samples 17 points, 10 to 330 pixels from the middle, and marks those that differ from the
  // corner pixel, which stands for the background. The screen must be wider than 660 pixels, or
  // the index would run into a neighbouring row.
  const auto row = [&](float degrees, int side) {  // outwards from the middle
    wolf->SetLocalRotation({0, degrees, 0});
    const std::string file = App::Get().WritableFolder() + "look.png";
    EXPECT_TRUE(Engine::Screen::SavePicture(file));
    const auto look = std::static_pointer_cast<Engine::Image>(Texture::FromFile(file));
    const auto& pixels = look->Pixels();
    std::vector<bool> isDrawn;
    for (int x = 10; x < 350; x += 20)
      isDrawn.push_back(pixels[size_t(Middle().y) * look->Width() + size_t(Middle().x) + side * x] != pixels[0]);
    return isDrawn;
  };
  const auto head = row(0, -1), tail = row(0, 1);
  EXPECT_NE(head, tail);
  // A flat picture turned by 93 degrees would be seen almost edge-on. This one keeps its full
  // width, and at +93 it is mirrored, so the head is found to the right.
  EXPECT_EQ(row(-93, -1), head);
  EXPECT_EQ(row(93, 1), head);
}

TEST_F(SceneParts, AStillSceneStaysInTheMiddleOfAWindowThatIsDraggedLonger) {
  SceneObject* stone = SceneObject::New("stone");
  stone->SetLocalPosition({3, 2, 0});
  auto* mesh = stone->Add<SceneMesh>();
  mesh->vertices = {{-0.1f, -0.1f}, {-0.1f, 0.1f}, {0.1f, 0.1f}, {0.1f, -0.1f}};
  mesh->triangles = {0, 1, 2, 0, 2, 3};
  // Middle() is asked anew at each call and so follows the resized screen. At 1600 pixels high a
  // unit takes 160, so the stone is 32 pixels wide and may be off by no more than about 16.
  const auto isInTheMiddle = [&] {
    const std::string file = App::Get().WritableFolder() + "stone.png";
    EXPECT_TRUE(Engine::Screen::SavePicture(file));
    const auto look = std::static_pointer_cast<Engine::Image>(Texture::FromFile(file));
    return look->Pixels()[size_t(Middle().y) * look->Width() + size_t(Middle().x)] != look->Pixels()[0];
  };
  Frames();
  EXPECT_TRUE(isInTheMiddle());
  App::Get().SetScreenSize(720, 1600);
  Frames();
  EXPECT_TRUE(isInTheMiddle());
}

// ---- gestures ----

struct SceneGestures : SceneParts {
  std::string heard;
  SceneObject* rig = nullptr;
  void SetUp() override {
    // Must come first: it makes the camera that the tap recognizer is given below.
    SceneParts::SetUp();
    rig = SceneObject::New("rig");
    rig->Add<TapRecognizer>()->camera = camera;
    rig->Get<TapRecognizer>()->onGesture.Add(
        [this](const Gesture& g) { heard += "tap(" + (g.hit ? g.hit->Name() : "-") + ") "; });
    rig->Add<DragRecognizer>()->onGesture.Add([this](const Gesture& g) { Say("drag", g, g.delta.x); });
    rig->Add<PinchRecognizer>()->onGesture.Add([this](const Gesture& g) { Say("pinch", g, g.spread); });
    Frames();
  }
  void Say(const char* what, const Gesture& g, float value) {
    // Indexed by the phase, so the order has to match the enum's: begun, going on, ended. A value
    // of 0 is left out, and others lose their fraction.
    static constexpr const char* kPhases[] = {"+", "", "-"};
    heard += what + std::string(kPhases[int(g.phase)]) + (value == 0 ? "" : std::to_string(int(value))) + " ";
  }
  std::string Heard() {
    // The frame lets the recognizers report the touches sent since the last call, before the log
    // is emptied.
    Frames();
    return std::exchange(heard, {});
  }
};

TEST_F(SceneGestures, TapsDragsAndPinchesAreToldApart) {
  SceneObject* house = Box("house", {3, 2});
  const Vec2 p = Middle();
  TouchSystem::Down(0, p), TouchSystem::Move(0, p + Vec2{3, 3}), TouchSystem::Up(0, p + Vec2{3, 3});
  EXPECT_EQ(Heard(), "tap(house) ");
  house->DestroyNow();
  TouchSystem::Down(0, p), TouchSystem::Move(0, p + Vec2{50, 0});
  EXPECT_EQ(Heard(), "drag+ drag ");
  // Two moves within one frame come as one drag, from 50 to 70. The first 50 units merely made it
  // a drag and weren't counted.
  TouchSystem::Move(0, p + Vec2{55, 0}), TouchSystem::Move(0, p + Vec2{70, 0});
  EXPECT_EQ(Heard(), "drag20 ");
  EXPECT_EQ(Heard(), "drag ");  // a resting finger is told of
  TouchSystem::Down(1, p - Vec2{130, 0});
  EXPECT_EQ(Heard(), "drag- ");
  // The fingers are 200 apart, then 300, which starts the pinch, then 310, of which 10 are told.
  TouchSystem::Move(1, p - Vec2{230, 0}), TouchSystem::Move(1, p - Vec2{240, 0});
  EXPECT_EQ(Heard(), "pinch+ pinch10 ");
  // The finger that is left over neither resumes the drag nor ends as a tap.
  TouchSystem::Up(1, p - Vec2{240, 0}), TouchSystem::Move(0, p - Vec2{50, 0}), TouchSystem::Up(0, p);
  EXPECT_EQ(Heard(), "pinch- ");
}

TEST_F(SceneGestures, OneFilterDecidesWhetherATouchCounts) {
  int asked = 0;
  const Gestures::Filter filter = [&](int, Vec2 at) { return ++asked, at.x > 100; };
  Gestures::AddFilter(filter);
  TouchSystem::Down(0, {50, 50}), TouchSystem::Move(0, {300, 300}), TouchSystem::Up(0, {300, 300});
  EXPECT_EQ(Heard(), "");
  TouchSystem::Down(0, {150, 50}), TouchSystem::Up(0, {150, 50});
  EXPECT_EQ(Heard(), "tap(-) ");
  // Asked once per touch, where it goes down, and not once per recognizer: moving on to x 300
  // didn't win back the first touch.
  EXPECT_EQ(asked, 2);
  // The filter holds a reference to the local counter and must not outlive this test.
  Gestures::RemoveFilter(filter);
}
