/*
 * Places children on circles described in template text and compares where they stand with places
 * worked out beforehand. The plain circle is checked at rest and after its children have moved out
 * from the middle. The wheel is turned by index, by angle and by touches, with frames in between
 * since it moves over time. Most positions are compared within a small tolerance, because they
 * come from sines or from a movement that comes to rest.
 */
#include "../engine/Interface.h"
#include "engine/Template.h"
#include "ui/UICircle.h"
#include "ui/UICircleScrollView.h"

using namespace KorvGame;

namespace {

struct Circles : Interface {
  SceneObject* Make(const std::string& text) { return Template::Parse("Window", "object\n" + text)->Copy(root); }
};

struct Wheel : Circles {
  // Names count from 1 and the wheel's indices from 0, so index 3 is item4.
  Wheel() {
    wheel =
        Make("wheel  UICircleScrollView at=0,0\nwheel/item{1..5}  sprite touch size=100x60 UIDragCircleScrollView\n")
            ->Find("wheel")
            ->Get<UICircleScrollView>();
    wheel->onMoveStop.Add([this](SceneObject* item) { stopped += item->Name() + " "; });
  }
  SceneObject* Item(int number) { return wheel->Object()->Child(number - 1); }
  std::string Centered() const { return wheel->onCenter->Name(); }
  // Empties the record as it reads it, so each case sees just its own stops.
  std::string Stopped() { return std::exchange(stopped, {}); }
  UICircleScrollView* wheel;
  std::string stopped;
};

}  // namespace

TEST_F(Circles, ChildrenStandEvenlyInTheirOrder) {
  // Seven children stand 360 / 7 = 51.4 degrees apart, but the step is cut to whole degrees. With
  // radius 50 the second one is at 50 * sin 51 = 38.9 and 50 * cos 51 = 31.5; at 51.4 degrees it
  // would miss by more than the 0.1 allowed.
  const struct {
    const char* settings;
    Vec2 first, second;
    // For the last case 129 is 180 - 51: the start at the bottom, less one step.
    float turn;  // of the second one
  } cases[] = {
      {"", {0, 50}, {50 * std::sin(51 * float(M_PI) / 180), 50 * std::cos(51 * float(M_PI) / 180)}, 0},
      {"clockwise=0 arrangement=right angleOffset=39 radius=100 keepRotation=1", {77.7f, 62.9f}, {0, 100}, 0},
      {"arrangement=left angleOffset=39 keepRotation=1", {-38.9f, 31.5f}, {0, 50}, 0},
      {"arrangement=down keepRotation=1 angleOffset=129", {-38.9f, 31.5f}, {0, 50}, 0},
      {"arrangement=down keepRotation=1", {0, -50}, {-38.9f, -31.5f}, 129},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.settings);
    auto* circle = Make(std::string("c  UICircle ") + c.settings + "\nc/i{1..7}  sprite\n")->Find("c")->Get<UICircle>();
    for (const auto& [item, place] : {std::pair{circle->GetChild(0), c.first}, {circle->GetChild(1), c.second}})
      EXPECT_NEAR((Vec2(item->LocalPosition()) - place).Length(), 0, 0.1f);
    // The remainder makes angles equal that differ by full turns, such as -231 and 129.
    EXPECT_NEAR(std::remainder(circle->GetChild(1)->LocalRotation().z - c.turn, 360), 0, 0.01f);
    // One past the last child gives null.
    EXPECT_FALSE(circle->GetChild(7));
    // Out from the middle to the same places.
    circle->TweenToDestination(0.2f);
    // No frame has passed yet, so the children must be set to the middle by the call itself.
    EXPECT_EQ(circle->GetChild(0)->LocalPosition(), Vec3());
    Frames(20);
    EXPECT_NEAR((Vec2(circle->GetChild(1)->LocalPosition()) - c.second).Length(), 0, 0.1f);
  }
  auto* circle = Make("c  UICircle sorting=alphabetic\nc/a2  sprite\nc/b  sprite\nc/a10  sprite\nc/B1  sprite\n")
                     ->Find("c")
                     ->Get<UICircle>();
  const auto names = [circle] {
    std::string all;
    for (SceneObject* item : circle->GetChildList()) all += item->Name() + " ";
    return all;
  };
  // Compared character by character, so a10 comes before a2, and without regard to case, or B1
  // would come first.
  EXPECT_EQ(names(), "a10 a2 b B1 ");
  EXPECT_EQ(circle->GetIndex(circle->Object()->Child(0)), 1);
  circle->sorting = UICircle::Sorting::Custom;
  circle->onCustomSort = [](SceneObject* a, SceneObject* b) { return UICircle::SortByName(b, a); };
  circle->hideInactive = true;
  // In the reversed order the first child is B1, so that is the one which disappears from the
  // list.
  circle->GetChild(0)->SetActive(false);
  EXPECT_EQ(names(), "b a2 a10 ");
}

TEST_F(Wheel, TheMiddleOneIsLargeAndFarOnesAreHidden) {
  EXPECT_EQ(Centered(), "item1");
  const float scales[] = {1, 0.9f, 0.8f, 0, 0};
  for (int i = 0; i < 5; ++i) EXPECT_NEAR(Item(i + 1)->LocalScale().x, scales[i], 1e-5f);
  EXPECT_NEAR(Item(1)->LocalPosition().Length(), 0, 0.01f);
  // Indices outside 0 to 4 change nothing.
  wheel->InitCircleScrowll(5);
  wheel->InitCircleScrowll(-1);
  EXPECT_EQ(Centered(), "item1");
  wheel->InitCircleScrowll(3);
  EXPECT_EQ(Centered(), "item4");
  EXPECT_NEAR(Item(4)->LocalPosition().Length(), 0, 0.01f);
  EXPECT_EQ(Item(1)->LocalScale().x, 0);
  // One step is 20 degrees, so at 40 the third one is just still shown, and the slightest bit more
  // hides it.
  for (float edge : {40.f, 40.005f}) {  // the third one is two steps away
    wheel->InitCircleScrowll(0);
    wheel->Angle = -edge;
    wheel->UpdateCircleScrowll();
    EXPECT_EQ(Item(3)->LocalScale().x > 0, edge == 40);
  }
}

TEST_F(Wheel, ATapBringsAChildToTheMiddleAndASwipeEndsOnOne) {
  Frames();
  // The tapped item itself comes to the middle, without a report from onMoveStop.
  Tap(Item(2)->LocalPosition());
  Frames(120);
  EXPECT_EQ(Centered(), "item2");
  EXPECT_NEAR(Item(2)->LocalPosition().Length(), 0, 0.1f);
  EXPECT_EQ(Stopped(), "");  // only for swipes

  const struct {
    // The index in the middle at first, and how far the finger moves along y in ten steps.
    int from, by;
    bool rest;  // the finger rests before it leaves
    const char* end;
  } cases[] = {{0, 900, false, "item5"}, {4, -900, false, "item1"}, {1, 300, true, ""}, {1, 300, false, ""}};
  // The wheel doesn't go round: the long swipes stop at the last and the first item. For the short
  // ones an empty end leaves open where they stop, as long as it is exactly on an item other than
  // the first one.
  for (auto& c : cases) {
    wheel->InitCircleScrowll(c.from);
    Down({});
    for (int step = 1; step <= 10; ++step) Move({0, c.by * step / 10.f}), Frames();
    // After this rest the finger has no speed left, so the wheel has to settle from where it was
    // pulled to.
    if (c.rest) Frames(200);
    // Used only in the message when a case fails.
    const float pulled = wheel->Object()->Child(0)->LocalPosition().y;
    Up({0, float(c.by)});
    Frames(400);
    const std::string end = *c.end ? c.end : Centered();
    EXPECT_EQ(Stopped(), end + " ") << c.from << " " << c.by << " " << pulled;
    EXPECT_NEAR(wheel->onCenter->LocalPosition().Length(), 0, 0.1f);
    EXPECT_NE(Centered(), "item" + std::to_string(c.from + 1));
  }
}
