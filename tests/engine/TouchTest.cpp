/*
 * Sends taps, drags and held fingers through the touch system and compares, in order, what objects
 * and scene are told. An Ear on an object writes the object's name and the call into the shared
 * string heard; Heard hands that string out and empties it, so a check covers what came since the
 * last one. Time passes in frames, and how many lie between two taps decides whether the second
 * counts for itself, as part of a double tap or for nobody. Leaving out a call of Frames or Heard
 * therefore changes what later lines expect.
 */
#include "Interface.h"
#include "engine/Controls.h"

using namespace KorvGame;

namespace {

// Outlives a single test, which is why the fixture's constructor empties it.
std::string heard;
std::string Heard() {
  return std::exchange(heard, {});
}

struct Ear : Component, TouchListener {
  // Needs the object's name, so it has to run before a callback that may destroy the object.
  void Say(const std::string& what) { heard += (heard.empty() ? "" : " ") + Object()->Name() + "." + what; }
  std::function<void(SceneObject*)> onPress, onClick;
  void OnHover(bool over) override { Say(over ? "hover" : "leave"); }
  void OnPress(bool down) override {
    Say(down ? "press" : "release");
    // Comes last because the function may destroy the object and this component with it.
    if (down && onPress) onPress(Object());
  }
  void OnSelect(bool on) override { Say(on ? "select" : "deselect"); }
  void OnClick() override {
    Say("click");
    if (onClick) onClick(Object());
  }
  void OnDoubleClick() override { Say("double"); }
  void OnDragStart() override { Say("start"); }
  void OnDragEnd() override { Say("end"); }
  void OnDragOver(SceneObject* o) override { Say("over:" + o->Name()); }
  void OnDragOut(SceneObject* o) override { Say("out:" + o->Name()); }
  void OnTooltip(bool show) override { Say(show ? "tip" : "tip off"); }
};

struct Touches : Interface {
  Touches() { heard.clear(); }
  // The area is 100 by 100 around its place, so it reaches 50 to each side. Without a parent it
  // hangs below root.
  SceneObject* Listening(const char* name, Vec3 at, int depth = 0, SceneObject* parent = nullptr) {
    SceneObject* o = Area(name, parent ? parent : root, at, 100, 100, depth);
    o->Add<Ear>();
    return o;
  }
  void TearDown() override {
    HeadlessApp::TearDown();
    // The list of listeners is shared by all tests, and those added here refer to local variables
    // of a test that has ended; left in, the next test's touches would call them.
    TouchSystem::onSceneTouch.Clear();
  }
};

}  // namespace

TEST_F(Touches, GoToTheHighestPanelThenWidgetThenTheLaterOneAndFallThroughWhatIsOff) {
  SceneObject *low = Area("low", root, {}, 100, 100, 1), *high = Area("high", root, {}, 100, 100, 5);
  SceneObject* later = Area("later", root, {}, 100, 100, 5);
  SceneObject* popup = SceneObject::New("popup", root);
  popup->Add<Panel>()->SetDepth(3);
  SceneObject* frame = Area("frame", popup, {}, 100, 100, -2);
  // No widget of its own: it lies as deep as what it holds, and so above the frame's picture.
  SceneObject* bare = SceneObject::New("bare", popup);
  bare->Add<BoxArea>()->size = {20, 20};
  Plain("icon", bare, {}, 20, 20, 4);
  // The panel counts before the depth of a widget: frame has -2 and still lies above "high" with
  // 5, because its popup's panel is higher. Of the two with 5, the later one wins.
  SceneObject* expected[] = {bare, frame, later, high, low};
  for (SceneObject* o : expected) {
    EXPECT_EQ(Hit({}), o) << o->Name();
    // Switching off what was hit uncovers the next one for the following round.
    o->Get<TouchArea>()->SetEnabled(false);
  }
  EXPECT_EQ(Hit({}), nullptr);
  frame->Get<TouchArea>()->SetEnabled(true);
  // 100 wide means an edge at 50, so 49 hits and 51 misses; at a width of 200 the edge is at 100
  // and 51 hits.
  EXPECT_EQ(Hit({49, 0}), frame);
  EXPECT_EQ(Hit({51, 0}), nullptr);
  frame->Get<Widget>()->SetWidth(200);  // the area follows
  EXPECT_EQ(Hit({51, 0}), frame);
  popup->SetActive(false);
  EXPECT_EQ(Hit({}), nullptr);
}

TEST_F(Touches, TellPressReleaseClickAndDragInOrder) {
  Listening("a", {});
  Listening("b", {200, 0});
  Tap({});
  EXPECT_EQ(Heard(), "a.press a.release a.select a.click");
  // Straight after the first tap, this one completes a double tap. "a" is selected already, so
  // that isn't told again.
  Tap({});
  EXPECT_EQ(Heard(), "a.press a.release a.click a.double");
  // Moving by 3 each way is still a click and starts no drag. It is also the first tap of a new
  // count, so no "double" follows.
  Down({}), Move({3, 3}), Up({3, 3});  // a finger trembles
  EXPECT_EQ(Heard(), "a.press a.release a.click");
  // The name behind over and out is that of the dragged object: b hears that a is above it. A drag
  // ends without a click, and the end is told last.
  Down({}), Move({200, 0}), Up({200, 0});
  EXPECT_EQ(Heard(), "a.press a.start a.out:a b.over:a a.release b.out:a a.end");
  Down({200, 0});
  // The selection goes when another object is pressed, not when it is clicked.
  EXPECT_EQ(Heard(), "a.deselect b.press");
  Frames(70);
  EXPECT_EQ(Heard(), "b.tip");
  // Cancelling takes the tooltip back and releases, but neither clicks nor selects.
  TouchSystem::Cancel(0);
  EXPECT_EQ(Heard(), "b.tip off b.release");
  // With no finger down, moving is hovering.
  Move({}), Move({300, 300});
  EXPECT_EQ(Heard(), "a.hover a.leave");
}

TEST_F(Touches, SurviveThatACallbackDestroysWhatIsTouched) {
  auto* gone = Listening("gone", {});
  // A second Ear on the same object. The first one's callback destroys both in the middle of the
  // press, so the word must be heard once, not twice.
  gone->Add<Ear>();
  gone->Get<Ear>()->onPress = [](SceneObject* o) { o->DestroyNow(); };
  Down({}), Move({50, 0}), Up({50, 0}), Frames();
  EXPECT_EQ(Heard(), "gone.press");
  // The parent is root, so the click takes the whole interface with it, including the object just
  // selected.
  Listening("closes", {})->Get<Ear>()->onClick = [](SceneObject* o) { o->Parent()->DestroyNow(); };
  Tap({});
  EXPECT_EQ(Heard(), "closes.press closes.release closes.select closes.click");
  EXPECT_EQ(TouchSystem::Selected(), nullptr);
  EXPECT_EQ(errors.size(), 0u);
}

TEST_F(Touches, ReachTheSceneOnlyBesideTheInterfaceAndThroughTheGuide) {
  std::string scene;
  TouchSystem::onSceneTouch.Add([&](int id, int phase, Vec2) { scene += std::to_string(phase); });
  Listening("a", {});
  Tap({});
  EXPECT_EQ(scene, "");
  // Where a touch begins decides whose it is: this one ends above "a" and still goes to the scene
  // up to the 2 that lifts the finger.
  Drag({200, 0}, {}), Frames();  // began beside it
  EXPECT_EQ(std::exchange(scene, ""), "011111111112");
  // An object on the Guide layer hears the tap, and the scene gets it as well.
  Listening("guide", {}, 9)->SetLayer("Guide");
  Heard();
  Tap({});
  EXPECT_EQ(scene, "02");
  EXPECT_EQ(Heard(), "guide.press guide.release guide.select guide.click");
  // Asked for layer UI, Hit passes over the guide although it lies higher.
  EXPECT_EQ(TouchSystem::Hit(Pixel({}), "UI")->Name(), "a");
}

TEST_F(Touches, AButtonThatIsOffShowsItOverTheCodesOwnColour) {
  SceneObject* o = SceneObject::New("button", root);
  auto* sprite = o->Add<Sprite>();
  sprite->SetSpriteName("TY_GreenButton1");
  o->Add<BoxArea>()->followsWidget = true;
  auto* button = o->Add<Button>();
  int clicks = 0;
  button->onClick.Add([&] { ++clicks; });
  // Reads the colour from the drawn corner, not from the sprite, because being off must change the
  // look and leave the sprite's own colour alone.
  auto drawn = [&] {  // red and green of the first corner
    Engine::Geometry geometry;
    sprite->Draw(geometry);
    const auto& vertex = geometry.Batches().at(0).vertices.at(0);
    return std::pair(int(vertex.r), int(vertex.g));
  };
  sprite->SetColor({1, 0, 0, 1});
  button->SetOn(false);
  Tap({});
  EXPECT_EQ(clicks, 0);
  EXPECT_EQ(drawn(), std::pair(128, 0));
  // Set while the button is off, this colour must be there undimmed once it is on: 255, where off
  // gives 128.
  sprite->SetColor({0, 1, 0, 1});
  button->SetOn(true);
  Frames(60);  // else the next tap would be the second of a double one
  Tap({});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(drawn(), std::pair(0, 255));
  button->SetState(Button::State::Disabled);  // the look alone: it may still say why
  Tap({});
  EXPECT_EQ(clicks, 2);
  EXPECT_EQ(drawn(), std::pair(0, 128));
}

TEST_F(Touches, TogglesOfOneGroupTakeTurnsAndTellOnceAtStart) {
  std::string told;
  SceneObject* tabs = SceneObject::New("tabs", root);
  tabs->Add<Panel>();
  auto tab = [&](const char* name, SceneObject* parent, float x) {
    auto* toggle = Area(name, parent, {x, 0}, 100, 100)->Add<Toggle>();
    toggle->group = 1;
    // The variable toggle ends with this lambda, so the pointer is captured by value, while told
    // belongs to the test.
    toggle->onChange.Add([&told, toggle] {
      EXPECT_EQ(Toggle::Current(), toggle);
      told += toggle->Object()->Name() + (toggle->Value() ? "+" : "-");
    });
    return toggle;
  };
  SceneObject* elsewhere = SceneObject::New("another window", root);
  elsewhere->Add<Panel>();
  // All three have group 1, but "other" lies below another panel, and a group ends there: it stays
  // on throughout.
  Toggle *a = tab("a", tabs, -100), *b = tab("b", tabs, 100), *other = tab("other", elsewhere, 300);
  other->SetSilently(true);
  a->SetSilently(true);
  // Setting silently tells nobody now. The first frame settles that a and b can't both be on and
  // tells the state of all three.
  b->SetSilently(true);  // marked later: it starts on instead
  EXPECT_EQ(told, "");
  Frames();
  EXPECT_EQ(std::exchange(told, ""), "a-b+other+");
  Tap({-100, 0});
  // The one that goes off tells before the one that comes on.
  EXPECT_EQ(std::exchange(told, ""), "b-a+");
  Tap({-100, 0});  // one stays on
  EXPECT_EQ(told, "");
  EXPECT_TRUE(a->Value());
  EXPECT_TRUE(other->Value());
}

TEST_F(Touches, ASliderTellsEveryOtherValueInsideTheCall) {
  SceneObject* o = Area("slider", root, {}, 200, 40);
  SceneObject* thumb = SceneObject::New("Thumb", o);
  thumb->Add<Sprite>()->SetSize(40, 40);
  thumb->Add<BoxArea>()->followsWidget = true;
  auto* slider = o->Add<Slider>();
  slider->SetSilently(0.25f);
  std::vector<float> told;
  slider->onChange.Add([&] { told.push_back(slider->Value()); });
  Frames();
  EXPECT_EQ(told, std::vector<float>{0.25f});
  // The thumb's middle runs along the full 200: -100 + 0.25 * 200 = -50.
  EXPECT_FLOAT_EQ(thumb->LocalPosition().x, -50);
  slider->SetValue(0.25f);
  slider->SetValue(7);
  slider->SetValue(NAN);
  slider->SetSilently(0.5f);
  // The first 0.25 is the one told at the start. Setting 0.25 again tells nothing, 7 is cut to 1,
  // NAN becomes 0, and the silent call isn't heard.
  EXPECT_EQ(std::exchange(told, {}), (std::vector<float>{0.25f, 1, 0}));
  Down({10, 0});  // takes the thumb beside its middle, which doesn't move it
  // The finger took the thumb 10 beside its middle and keeps that distance, so at 60 the middle is
  // at 50: (50 + 100) / 200 = 0.75.
  Move({60, 0}), Up({60, 0});
  ASSERT_EQ(told.size(), 1u);
  EXPECT_NEAR(told[0], 0.75f, 0.001f);
  Tap({-100, 0});  // on the track
  EXPECT_NEAR(slider->Value(), 0, 0.001f);
  slider->SetEnabled(false);
  Tap({50, 0});
  EXPECT_NEAR(slider->Value(), 0, 0.001f);
}

TEST_F(Touches, TheSecondTapOfADoubleOneIsForNobodyElse) {
  std::string scene;
  TouchSystem::onSceneTouch.Add([&](int, int phase, Vec2) { scene += std::to_string(phase); });
  // The click removes what was tapped and leaves "below" under the finger, which a quick second
  // tap would hit by accident.
  Listening("above", {}, 5)->Get<Ear>()->onClick = [](SceneObject* o) { o->Destroy(); };
  SceneObject* below = Listening("below", {}, 1);
  Tap({});
  EXPECT_EQ(Heard(), "above.press above.release above.select above.click");
  // The taps are 10 frames apart, and each ignored one keeps the next from counting too.
  for (int i = 0; i < 5; ++i) Frames(10), Tap({5, 5});  // however often somebody hammers
  EXPECT_EQ(Heard(), "");
  Frames(10), Drag({}, {0, 20}), Frames();  // a finger that drags isn't one that taps
  EXPECT_EQ(Heard(), "below.press below.start below.release below.end");
  Tap({});
  EXPECT_EQ(Heard(), "below.press below.release below.select below.click");
  below->SetActive(false);
  // Nothing of the interface is left here, so the scene is told, but with 3 in place of the 2 that
  // ends a tap. After 30 frames of rest the same tap ends with 2.
  Tap({});
  EXPECT_EQ(std::exchange(scene, ""), "03");  // the scene doesn't take it for a tap
  Frames(30), Tap({});
  EXPECT_EQ(scene, "02");
  below->SetActive(true);
  Heard();
  // A tap on the scene shields as well: what appears there right after it hears nothing of the
  // next.
  Tap({});
  EXPECT_EQ(Heard(), "");
  below->SetActive(false);
  Frames(30), Tap({});
  // Covers 20 to 120, so the tap at 25 hits it. That is still close enough to the tap before to
  // count as its second half.
  Listening("opened beside the place", {70, 0});
  Tap({25, 0});
  EXPECT_EQ(Heard(), "");
  below->SetActive(true);
  Down({}), TouchSystem::Down(1, Pixel({5, 5}));  // nor if they are two fingers'
  Up({}), TouchSystem::Up(1, Pixel({5, 5}));
  EXPECT_EQ(Heard(), "");
}

TEST_F(Touches, OfQuickTapsOnWhatLeadsOutEachSecondOneCounts) {
  int depth = 0;
  for (const char* name : {"1", "2", "3", "4"}) {
    SceneObject* back = Listening(name, {}, ++depth);
    // Back buttons lying on each other: leadsOut lets somebody leave several windows with a row of
    // taps. Taps 1, 3 and 5 count here and close 4, 3 and 2, while those between are ignored.
    back->Get<TouchArea>()->leadsOut = true;
    back->Get<Ear>()->onClick = [](SceneObject* o) { o->Destroy(); };
  }
  for (int i = 0; i < 5; ++i) Tap({}), Frames(12);
  EXPECT_EQ(Heard(),
            "4.press 4.release 4.select 4.click 3.press 3.release 3.select 3.click 2.press 2.release 2.select 2.click");

  SceneObject* back = root->Find("1");
  back->SetActive(false);
  // The opener doesn't lead out. The four taps after it fall on "1", which has just appeared
  // above, and none of them counts although "1" itself leads out.
  Listening("opener", {})->Get<Ear>()->onClick = [&](SceneObject*) { back->SetActive(true); };
  Frames(30);
  for (int i = 0; i < 5; ++i) Tap({}), Frames(12);
  EXPECT_EQ(Heard(), "opener.press opener.release opener.select opener.click");
}

TEST_F(Touches, WhoHasMissedSomethingHitsItWithTheNextTap) {
  // Has an area but no listener. The tap at -60 lands on it, as the button ends at -50, and such a
  // miss must not swallow the next tap 20 further on.
  Area("ground", root, {}, 700, 700);
  Listening("button", {}, 5);
  Tap({-60, 0});
  EXPECT_EQ(Heard(), "");
  Tap({-40, 0});
  EXPECT_EQ(Heard(), "button.press button.release button.select button.click");
}
