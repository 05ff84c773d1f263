/*
 * Checks the helpers that work on scene objects: attaching, finding, measuring, naming them in the
 * log, and managers that are components. Put and Plate build small trees inside the app that the
 * fixture's base provides, and the results are compared with places worked out by hand. Only the
 * manager test runs frames itself, because it follows an object through closing and a scene load.
 */
#include "../HeadlessApp.h"
#include "engine/SceneParts.h"
#include "engine/Touch.h"
#include "engine/Widget.h"
#include "util/BaseUtil.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"
#include "util/GameExtensions.h"
#include "util/Singleton.h"

using namespace KorvGame;

namespace {

class Scene : public HeadlessApp {
 protected:
  static SceneObject* Put(const char* name, SceneObject* parent, Vec3 place, float scale = 1) {
    SceneObject* object = SceneObject::New(name, parent);
    object->SetLocalPosition(place);
    object->SetLocalScale({scale, scale, scale});
    return object;
  }
  static Widget* Plate(const char* name, SceneObject* parent, Vec3 place, int width, int height) {
    Widget* widget = Put(name, parent, place)->Add<Widget>();
    widget->SetPivot(Pivot::TopLeft);
    widget->SetSize(width, height);
    // Set again after pivot and size, so that the place holds whatever those two calls did to it.
    widget->Object()->SetLocalPosition(place);
    return widget;
  }
};

struct Lamps : SingletonMB<Lamps> {};

}  // namespace

TEST_F(Scene, ChildrenTakeTheirPlaces) {
  SceneObject* parent = Put("parent", nullptr, {10, 0, 0}, 2);
  struct Case {
    void (*attach)(SceneObject* parent, SceneObject* child);
    Vec3 local;
    float scale;
  };
  // The false flag means opposite things: Attach then keeps the place in the world, SetParent the
  // local one. For Attach that gives (4 - 10) / 2 = -3, 6 / 2 = 3 and a scale of 3 / 2 = 1.5.
  // Without the flag Attach keeps the local position but resets the scale to 1.
  for (auto [attach, local, scale] :
       {Case{[](auto*p, auto*c) { ComUtil::AttachIdentity(p, c); }, {0, 0, 0}, 1},
        Case{[](auto*p, auto*c) { ComUtil::Attach(p, c); }, {4, 6, 0}, 1},
        Case{[](auto*p, auto*c) { ComUtil::Attach(p, c, false); }, {-3, 3, 0}, 1.5f},  // the same place in the world
        Case{[](auto*p, auto*c) { ComUtil::SetParent(c, p, false); }, {4, 6, 0}, 3},
        Case{[](auto*, auto*c) { ComUtil::Attach(nullptr, c); }, {4, 6, 0}, 3}}) {
    SceneObject* child = Put("child", nullptr, {4, 6, 0}, 3);
    attach(parent, child);
    EXPECT_EQ(child->LocalPosition(), local);
    EXPECT_FLOAT_EQ(child->LocalScale().x, scale);
  }
}

TEST_F(Scene, ObjectsAreFoundBelow) {
  SceneObject* top = Put("top", nullptr, {});
  SceneObject* hand = Put("hand", Put("arm", top, {}), {});
  // A bare name is found at any depth here, since "hand" is a grandchild.
  EXPECT_EQ(ComUtil::GetChild(top, "hand"), hand);
  EXPECT_EQ(ComUtil::GetChild(top, "arm/hand"), hand);
  EXPECT_EQ(ComUtil::GetChild(top, "foot"), nullptr);
  EXPECT_EQ(BaseUtil::GetHierarchPath(hand), "top/arm/hand");
  EXPECT_EQ(BaseUtil::GetHierarchPath(hand, top), "arm/hand");
}

TEST_F(Scene, LogLinesNameTheirObject) {
  std::vector<std::string> lines;
  const int id = Engine::Log::Listen([&](auto, auto& line) { lines.push_back(line); });
  Debuger::EnableLog = true;
  Debuger::LogError("has no label", Put("row", Put("list", nullptr, {}), {}));
  Debuger::LogWarning(3);
  Debuger::EnableLog = false;
  // The listener writes into a local vector, so it has to be gone before the test returns.
  Engine::Log::Unlisten(id);
  EXPECT_EQ(lines, (std::vector<std::string>{"has no label (list/row)", "3"}));
}

TEST_F(Scene, WrappersAndTouchAreasFitWhatTheyHold) {
  Widget* wrapper = Plate("wrapper", nullptr, {}, 500, 500);
  Plate("line", wrapper->Object(), {10, 0, 0}, 100, 40);
  Plate("tip", wrapper->Object(), {0, 0, 0}, 300, 300);
  // The child named "tip" is left out of the measure. What remains is the line, from 10 to 110
  // across and 40 high.
  GameExtensions::UpdateWrapWidget(wrapper, "tip");
  EXPECT_EQ(wrapper->Width(), 110);
  EXPECT_EQ(wrapper->Height(), 40);
  EXPECT_EQ(BaseUtil::GetSpriteRect(wrapper->Object()), Vec2());
  EXPECT_EQ(BaseUtil::GetUIRect(wrapper->Object()), (Vec2{110, 40}));
  // This is the middle, not the pivot: y points up and the pivot is the top left corner, hence 110
  // / 2 and -40 / 2.
  EXPECT_EQ(BaseUtil::GetUIRectPosition(wrapper->Object()), Vec3(55, -20, 0));

  Put("tower", nullptr, {})->Add<Engine::ScenePicture>()->SetSize({1.5f, 2});
  // Sprite sizes come out at 100 to one scene unit.
  EXPECT_EQ(BaseUtil::GetSpriteRect(World::Find("tower")), (Vec2{150, 200}));

  auto* area = wrapper->Object()->Add<BoxArea>();
  ComUtil::AlignBoxCollider(wrapper->Object(), "tip");
  EXPECT_EQ(area->size, (Vec2{110, 40}));
  EXPECT_EQ(area->center, (Vec2{55, -20}));
}

TEST_F(Scene, AComponentManagerIsFoundOrMadeAndOutlivesScenes) {
  SceneObject* home = Put("street", nullptr, {});
  // A Ref can be asked later whether its object still exists, which a plain pointer could not
  // tell.
  Ref<Lamps> own = home->Add<Lamps>();
  EXPECT_EQ(Lamps::Instance(), own.Get());
  own->OnClose();
  App::Get().Frame();
  Lamps* made = Lamps::Instance();
  EXPECT_FALSE(own);
  EXPECT_EQ(made->Object()->Name(), "[Lamps]");
  World::Load("NoSuchScene");
  App::Get().Advance(0.1);
  EXPECT_EQ(Lamps::Instance(), made);
}
