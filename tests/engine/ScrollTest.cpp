/*
 * Scrolls lists in a clipped view by touch, wheel and direct calls, and compares where the content
 * ends up. The fixture's view is 400 units square with rows 100 high, so four rows fill it and
 * positions can be reckoned by hand. Moving the view shifts its clip by the same amount the other
 * way, which keeps the window in place while the content passes through. Later tests cover
 * centring on a child, reusing a few items for long lists, and the layout of grids and tables.
 * Callbacks collect what was told, and frames or seconds are run where springs and swipes need
 * time.
 */
#include "Interface.h"
#include "engine/Controls.h"
#include "engine/Scroll.h"
#include "engine/Spring.h"

using namespace KorvGame;
using Direction = ScrollView::Direction;

namespace {

struct Scrolling : Interface {
  // 400 x 400 units that show part of a list.
  Scrolling() {
    node = SceneObject::New("view", root);
    panel = node->Add<Panel>();
    panel->SetClips(true);
    panel->SetClip({}, {400, 400});
    view = node->Add<ScrollView>();
    list = SceneObject::New("list", node);
  }
  // Rows 100 high, the first with its middle at 0.
  void Rows(int count) {
    for (int i = 0; i < count; ++i) {
      SceneObject* row = Area(("row" + std::to_string(i)).c_str(), list, {0, -100.f * i}, 400, 100);
      row->Add<DragRelay>();
      // Rows added by a second call start again at 0 in both place and number, so they overlap the
      // earlier ones.
      row->Add<Button>()->onClick.Add([this, i] { clicked.push_back(i); });
    }
  }
  float Y() const { return node->LocalPosition().y; }

  SceneObject *node, *list;
  Panel* panel;
  ScrollView* view;
  std::vector<int> clicked;
};

}  // namespace

TEST(Spring, FeelsTheSameAtAnyFrameRate) {
  // At strength 100 a tenth of the rest is covered in each thousandth of a second: after 16 of
  // them 0.9^16 = 0.185 is left, and 10 * (1 - 0.185) gives 8.147.
  EXPECT_NEAR(SpringLerp(0.f, 10.f, 100, 0.016f), 8.147f, 0.001f);
  // A step longer than a second counts as one second.
  EXPECT_EQ(SpringLerp(0.f, 10.f, 8, 2), SpringLerp(0.f, 10.f, 8, 1));
  Vec3 at60{100, 0}, at10{100, 0};
  float way60 = 0, way10 = 0;
  // Both loops cover one second, in 50 or in 10 steps. The call returns the way of that step and
  // slows the speed it is given.
  for (int i = 0; i < 50; ++i) way60 += SpringDampen(at60, 8, 0.02f).x;
  for (int i = 0; i < 10; ++i) way10 += SpringDampen(at10, 8, 0.1f).x;
  EXPECT_NEAR(way60, way10, 0.01f);
  EXPECT_NEAR(at60.x, at10.x, 0.001f);
  EXPECT_EQ(SpringDampen(at60, 8, 0), Vec3());
}

TEST_F(Scrolling, TheViewMovesAndItsClipGoesTheOtherWay) {
  Rows(10);
  node->SetLocalPosition({0, -30});
  const float y = Y(), c = 50;
  panel->SetClipOffset({0, c});
  // Moves by 50 - -30 = 80: the node goes from -30 to 50 and the clip from 50 to -30. Their sum
  // stays 20, which the last check still finds after the reset.
  view->MoveRelative({0, c - y});
  EXPECT_EQ(panel->ClipOffset(), (Vec2{0, y}));
  view->ResetPosition();
  // The first row's upper edge, 50 above its middle, lies on the clip's at 200.
  EXPECT_NEAR(panel->ClipOffset().y, -150, 0.01f);
  EXPECT_NEAR(Y() + panel->ClipOffset().y, c - 30, 0.01f);
}

TEST_F(Scrolling, StartsEndsAndWhatWouldBringItBack) {
  const struct {
    int rows;
    float drag, amount, back;  // where it is put, how it reads, and the way back after 90 further units down
  } cases[] = {{10, 0, 0, 90}, {10, 1, 1, 0}, {10, 0.5f, 0.5f, 0}, {2, 0, 0, 90}, {2, 1, 0, 90}};
  for (auto& c : cases) {
    // Goes through a copy, since DestroyNow() alters the list of children. Destroy() would leave
    // the old rows in place to be measured along with the new ones.
    for (SceneObject* row : std::vector(list->Children())) row->DestroyNow();
    Rows(c.rows);
    view->SetDragAmount(0.5f, c.drag);
    EXPECT_NEAR(view->DragAmount().y, c.amount, 0.001f);
    EXPECT_EQ(node->LocalPosition().x, 0);  // it only scrolls up and down
    // Four rows are exactly 400 high and just fit.
    EXPECT_EQ(view->CanScroll(false), c.rows > 4);
    // Ten rows have 600 units to scroll: from the start 90 down is too far, but from the middle or
    // the end it stays within. Two rows have no way to go, so they are always drawn back to the
    // start.
    view->MoveRelative({0, -90});
    EXPECT_NEAR(view->ConstrainOffset().y, c.back, 0.01f) << c.rows << " " << c.drag;
  }
  view->MoveRelative({0, 200});  // pushed up past its end
  // The last case stood 90 below its place, so 200 up leaves it 110 too high.
  EXPECT_NEAR(view->ConstrainOffset().y, -110, 0.01f);
  // Tells whether it had to move the view, so the second call has nothing left to do.
  EXPECT_TRUE(view->RestrictWithinBounds(true));
  EXPECT_FALSE(view->RestrictWithinBounds(true));
}

TEST_F(Scrolling, ADragOnARowScrollsAndATapClicks) {
  Frames();
  Rows(10);
  Frames();  // it shows its start by itself
  EXPECT_EQ(view->ConstrainOffset(), Vec3());
  std::string told;
  view->onDragStarted.Add([&] { told += "start "; });
  view->onDragFinished.Add([&] { told += "end "; });
  view->onStopped.Add([&] { told += "stop "; });
  const float start = Y();
  Tap({0, 150});
  EXPECT_EQ(clicked, std::vector{0});
  Drag({0, -100}, {0, 100});
  EXPECT_NEAR(Y() - start, 190, 1);  // without the first ten units, which made it a drag
  Frames();
  EXPECT_EQ(clicked, std::vector{0});
  EXPECT_EQ(told, "start end stop ");
  // The rows are now 190 higher. Row 2, once with its middle at -50, has it at 140 and covers the
  // touched point.
  Tap({0, 150});
  EXPECT_EQ(clicked, (std::vector{0, 2}));
  // Scrolled out of the view, a row takes no touches.
  Tap({0, 230});
  // Row 1 does lie at 230, with its middle at 240, but the clip ends at 200.
  EXPECT_EQ(clicked.size(), 2u);

  TouchSystem::Wheel(Pixel({}), 1);
  EXPECT_LT(Y(), start + 100);
  // The first notch took back more than 90 of the 190 units; the second stops at the start instead
  // of running past it.
  TouchSystem::Wheel(Pixel({}), 1);
  EXPECT_NEAR(Y(), start, 0.01f);

  // The row under the finger is hidden, as lists do with those far outside, and then destroyed.
  told.clear();
  SceneObject* row = Hit({0, -100});
  Drag({0, -100}, {0, 0}, false);
  // The drag has to go on without the row it began on, and its end must be told even though that
  // row no longer exists when the finger lifts.
  row->SetActive(false);
  Move({0, 100});
  EXPECT_NEAR(Y() - start, 190, 1);
  row->DestroyNow();
  Up({0, 100});
  Frames(90);
  EXPECT_EQ(told, "start end stop ");
}

TEST_F(Scrolling, GoesOnAfterASwipeAndSpringsBackPastItsEnds) {
  Rows(30);
  view->ResetPosition();
  const float start = Y();
  bool momentum = false, stopped = false;
  view->onMomentum.Add([&] { momentum = true; });
  view->onStopped.Add([&] { stopped = true; });
  Down({0, -150});
  // A frame after each step gives the view a speed to go on with once the finger is up.
  for (int y = -150; y <= 150; y += 30) Move({0, float(y)}), Frames();
  Up({0, 150});
  const float left = Y();
  App::Get().Advance(3);
  EXPECT_TRUE(momentum && stopped);
  EXPECT_GT(Y(), left + 100);

  view->ResetPosition();
  float back = 0;
  view->onDragFinished.Add([&] { back = view->ConstrainOffset().y; });
  Drag({0, -180}, {0, 180});
  EXPECT_EQ(back, 0);
  view->ResetPosition();
  Drag({0, 180}, {0, -180});
  EXPECT_GE(back, 80);  // enough to ask for older records
  // Read after the release but before time passes: the view is still as far out as the callback
  // saw it, and the spring brings it back afterwards.
  EXPECT_NEAR(Y(), start - back, 0.01f);
  App::Get().Advance(2);
  EXPECT_NEAR(Y(), start, 0.01f);

  view->restricted = false;  // a list that isn't at its end yet
  Drag({0, 180}, {0, -180});
  App::Get().Advance(2);
  // Nothing pulls it back now: 360 units of drag less the ten that started it.
  EXPECT_NEAR(Y(), start - 350, 1);
  view->SetDragAmount(0, 0.8f);
  Down({0, -150}), Move({0, 150}), Up({0, 150});
  App::Get().Advance(2);
  EXPECT_NEAR(view->ConstrainOffset().y, 0, 0.01f);  // the swipe ends with the rows there are
  // Thirty rows end 2600 above the start, 3000 less the 400 in view. Going beyond 3000 is possible
  // just because the longer list is measured anew.
  Rows(60);
  Down({0, -150}), Move({0, 150}), Up({0, 150});
  Frames(5);
  EXPECT_GT(Y(), start + 30 * 100);
}

TEST_F(Scrolling, TheChildNearestToTheMiddleIsBroughtThere) {
  view->direction = Direction::Horizontal;
  auto* center = list->Add<CenterOnChild>();
  std::string picked;
  int finished = 0;
  center->onPicked.Add([&](SceneObject* child) {
    picked += child->Name() + " ";
    // The spring's target is already set when the pick is told.
    EXPECT_NEAR(node->Get<SpringMover>()->target.x, -child->LocalPosition().x, 0.01f);
  });
  center->onFinished.Add([&] { ++finished; });
  Frames(3);
  EXPECT_EQ(picked, "");
  for (int i = 0; i < 5; ++i) Area(std::to_string(i).c_str(), list, {180.f * i, 0}, 160, 160)->Add<DragRelay>();
  Frames(3);
  EXPECT_EQ(std::exchange(picked, ""), "0 ");
  Drag({100, 0}, {-100, 0});  // 190 units: child 1 is nearest
  EXPECT_EQ(std::exchange(picked, ""), "1 ");
  App::Get().Advance(2);
  EXPECT_NEAR(node->LocalPosition().x, -180, 0.01f);
  // Once for child 0, picked when the children appeared, and once for child 1.
  EXPECT_EQ(finished, 2);
  center->CenterOn(list->Child(4));
  App::Get().Advance(2);
  EXPECT_NEAR(node->LocalPosition().x, -720, 0.01f);
  EXPECT_NEAR(panel->ClipOffset().x, 720, 0.01f);
  Tap({});  // a mere tap picks nothing anew
  EXPECT_EQ(std::exchange(picked, ""), "4 ");
}

TEST_F(Scrolling, AStripOfFewChildrenHasNoEnd) {
  view->direction = Direction::Horizontal;
  auto* wrap = list->Add<WrapContent>();
  wrap->itemSize = 180;
  std::map<std::string, int> shown;
  wrap->onFill.Add([&](SceneObject* item, int slot, int index) {
    EXPECT_EQ(list->Child(slot), item);
    shown[item->Name()] = index;
  });
  for (int i = 0; i < 4; ++i) Area(std::to_string(i).c_str(), list, {180.f * i, 0}, 160, 160);
  Frames();
  // Four items of 180 make a strip of 720, so an item more than 360 from the middle changes sides:
  // the one at 540 goes to -180 and becomes index -1.
  EXPECT_EQ(shown, (std::map<std::string, int>{{"0", 0}, {"1", 1}, {"2", 2}, {"3", -1}}));
  view->MoveRelative({1000 * 180, 0});  // far to the left
  // The distance is a multiple of the four items, so each one ends up 1000 below its former index.
  EXPECT_EQ(shown, (std::map<std::string, int>{{"0", -1000}, {"1", -999}, {"2", -998}, {"3", -1001}}));
}

TEST_F(Scrolling, TenThousandRowsCostOnlyThoseInView) {
  auto* wrap = list->Add<WrapContent>();
  // Rows run downwards while indices grow upwards, so row 9999 has index -9999.
  wrap->minIndex = -9999;
  int fills = 0;
  std::map<int, SceneObject*> shown;
  wrap->onFill.Add([&](SceneObject* item, int, int index) {
    ++fills;
    // An item that is filled anew has left its former row, so that entry goes before the new one
    // is made.
    for (auto it = shown.begin(); it != shown.end();) it = it->second == item ? shown.erase(it) : std::next(it);
    shown[-index] = item;
  });
  Rows(6);
  const int objects = World::ObjectCount();
  Frames();
  view->ResetPosition();
  EXPECT_EQ(std::exchange(fills, 0), 6);
  view->MoveRelative({0, 1000});
  EXPECT_LE(std::exchange(fills, 0), 6);
  for (int row = 8; row < 16; ++row) {  // ten rows on, whatever is in view is there
    if (row < 10 || row > 13) continue;
    ASSERT_TRUE(shown.count(row)) << row;
    // After 1000 units row 10 is at the top with its middle at 150, and row 13 at the bottom with
    // its middle at -150.
    EXPECT_EQ(Hit({0, 150.f - 100 * (row - 10)}), shown[row]);
  }
  view->MoveRelative({0, 100});
  // One row further, a single item leaves at the top and is filled again for the bottom.
  EXPECT_EQ(fills, 1);
  view->MoveRelative({0, 2e6});  // beyond the last one
  EXPECT_TRUE(view->RestrictWithinBounds(true));
  EXPECT_EQ(shown.rbegin()->first, 9999);
  EXPECT_EQ(Hit({0, -150}), shown[9999]);
  EXPECT_EQ(World::ObjectCount(), objects);
}

TEST_F(Scrolling, GridsAndTablesStandInSiblingOrderWithoutTheHidden) {
  SceneObject* parent = SceneObject::New("layout", root);
  std::vector<Widget*> w;
  // Sizes grow from 20 x 10 to 120 x 60, so that a mixed-up order would show in the table.
  for (int i = 0; i < 6; ++i) w.push_back(Plain("w", parent, {}, 20 + 20 * i, 10 + 10 * i));
  w[1]->Object()->SetActive(false);
  // It waits for the frame to go but must already leave no gap in the first layout.
  w[3]->Object()->Destroy();
  w[5]->Object()->SetSiblingIndex(0);  // 5 0 2 4
  auto places = [&] {
    std::string all;
    for (int i : {5, 0, 2, 4}) {
      const Vec3 at = w[i]->Object()->LocalPosition();
      all += std::to_string(int(std::lround(at.x))) + "," + std::to_string(int(std::lround(at.y))) + " ";
    }
    return all;
  };
  auto* grid = parent->Add<Grid>();
  grid->cellWidth = 50, grid->cellHeight = 40;
  grid->Reposition();
  EXPECT_EQ(places(), "0,0 50,0 100,0 150,0 ");
  grid->perLine = 3;
  grid->RepositionLater();
  EXPECT_EQ(places(), "0,0 50,0 100,0 150,0 ");
  Frames();
  EXPECT_EQ(places(), "0,0 50,0 100,0 0,-40 ");
  grid->pivot = Pivot::Center;
  grid->Reposition();
  // Three columns and two rows span 100 by 40; centring moves them 50 to the left and 20 up.
  EXPECT_EQ(places(), "-50,20 0,20 50,20 -50,-20 ");
  grid->arrange = Grid::Arrange::Vertical;
  grid->pivot = Pivot::TopLeft;
  grid->Reposition();
  EXPECT_EQ(places(), "0,0 0,-40 0,-80 50,0 ");
  grid->Remove();
  // Lets the removed grid go before the table lays out the same children.
  Frames();

  auto* table = parent->Add<Table>();  // sizes 120x60 20x10 60x30 100x50
  // Hangs 300 below its widget; if it were measured, the first row would be over 300 high.
  Plain("note", w[0]->Object(), {0, -300}, 10, 10);
  table->leaveOut = "note";
  table->columns = 2;
  table->padding = {5, 2};
  table->Reposition();  // columns 130 and 110 wide, rows 64 and 54 high
  // The first column is 120 + 2 * 5 wide, so the second item stands at 130 + 5 + half of its 20 =
  // 145. The second row begins at -64, so the 30 high item is at -64 - 2 - 15 = -81.
  EXPECT_EQ(places(), "65,-32 145,-7 35,-81 185,-91 ");
  table->columns = 1;
  table->upwards = true;
  table->padding = {};
  table->cellAlignment = Pivot::Center;
  table->Reposition();  // from the bottom: 60 10 30 50
  // The heights add up to 150. The first item lies at the bottom, at -(150 - 30) = -120, and each
  // is centred in a column 120 wide.
  EXPECT_EQ(places(), "60,-120 60,-85 60,-65 60,-25 ");
}
