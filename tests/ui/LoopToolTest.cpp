/*
 * Tests a scrolling list that keeps rows only around its visible part and uses them again for
 * other indices. The fixture builds a window from template text and offers helpers that swipe over
 * it and tell which rows exist and which one is seen at a given height. A test starts the list
 * with a count, moves it by touch, GoToIndex or Refresh, lets frames pass and compares the
 * indices, which begin at 1. The last test looks at LoopDataHolder alone, which keeps the data and
 * the marks without any scene.
 */
#include "../engine/Interface.h"
#include "engine/Template.h"
#include "ui/LoopDataHolder.h"
#include "ui/LoopTool.h"

using namespace KorvGame;
using testing::Test;

namespace {

// Every third one is higher.
class UnevenRow : public LoopItem {
 public:
  // Rows 3, 6 and 9 are 108 high, the others 36, so places cannot be worked out by multiplying one
  // height.
  void InitView(int index) override { Trans()["box"].widget()->SetHeight(index % 3 ? 36 : 108); }
};
// The templates below ask for this component by its name.
KORV_COMPONENT(UnevenRow)

struct Listing : Interface {
  // A view of 400 x 400 units, and rows 80 high.
  LoopTool* List(const std::string& settings = "", const std::string& row = "sprite size=400x80 LoopItem") {
    // The view's middle lies 100 above the root's, which is why the helpers below add or subtract
    // 100. An empty row text leaves the template without any row.
    SceneObject* window = Template::Parse("Window",
                                          "object\n"
                                          "view           scroll size=400x400 at=0,100\n"
                                          "view/rows      LoopTool " +
                                              settings + "\n" + (row.empty() ? "" : "view/rows/row  " + row + "\n"))
                              ->Copy(root);
    view = window->Find("view")->Get<ScrollView>();
    return list = window->Find("view/rows")->Get<LoopTool>();
  }
  std::vector<int> Live() const {
    std::vector<int> all;
    for (LoopItem* row : list->GetItemList<LoopItem>()) all.push_back(row->Index());
    return all;
  }
  // The index of the row at a place of the view: 0 in its middle, 200 at its top; 0 when there is none.
  int At(float y) const {
    for (LoopItem* row : list->GetItemList<LoopItem>()) {
      const Vec3 place = root->ToLocal(row->wrapWidget->WorldCenter());
      // 40 is half the height of a usual row, so a row is found wherever it covers the place. With
      // five rows in the view, 160 is the middle of the top one and -160 that of the bottom one.
      if (std::abs(place.y - 100 - y) <= 40) return row->Index();
    }
    return 0;
  }
  void Swipe(float from, float to) {
    Down({0, from + 100});
    // The finger needs three steps with a frame after each, so the list sees a movement with a
    // speed: from -190 to 190 it passes -63 and 63.
    for (int step = 1; step <= 3; ++step) Move({0, from + 100 + (to - from) * step / 3}), Frames();
    Up({0, to + 100});
  }

  LoopTool* list = nullptr;
  ScrollView* view = nullptr;
};

}  // namespace

TEST_F(Listing, OnlyRowsNearTheViewExistAndAFlingNeverRunsAwayFromThem) {
  std::map<int, int> filled;
  // The callback takes over the filling, so it has to initialise the row itself. The map remembers
  // which indices were ever filled.
  List()->Init(100, {[&](LoopItem* row, int index) { ++filled[index], row->Init(index); }});
  // Five rows of 80 fill the 400 of the view, and they are there before the first frame.
  EXPECT_EQ(Live(), (std::vector{1, 2, 3, 4, 5}));
  EXPECT_EQ(list->GetItemByIndex(1)->Object()->LocalPosition(), Vec3());
  Frames(10);
  EXPECT_EQ(At(160), 1);
  EXPECT_LE(Live().size(), 7u);

  // Compared after the whole journey: a hundred rows pass by, but fewer than twelve objects may
  // have been added, so rows must be used again.
  const int objects = World::ObjectCount();
  for (const bool down : {true, false}) {
    const int end = down ? 100 : 1;
    // Swipes until the last row exists; the limit of 60 keeps a list that does not move from
    // hanging the test.
    for (int swipe = 0; swipe < 60 && !list->GetItemByIndex(end); ++swipe) {
      down ? Swipe(-190, 190) : Swipe(190, -190);
      // The fling goes on after the finger is lifted, and in none of these frames may the middle
      // be blank.
      for (int frame = 0; frame < 40; ++frame) {
        Frames();
        ASSERT_TRUE(At(0)) << "blank in swipe " << swipe << ", frame " << frame;
      }
    }
    Frames(200);
    EXPECT_EQ(At(down ? -160 : 160), end);  // at rest the list's end lies on the view's
  }
  EXPECT_EQ(filled.size(), 100u);
  EXPECT_LT(World::ObjectCount(), objects + 12);

  // All of them pulled out of the view at once, in the middle of the list and beyond its end.
  view->MoveRelative({0, 2000});
  // One frame has to be enough to bring rows back into the emptied view.
  Frames();
  EXPECT_TRUE(At(0));
  // The finger goes far beyond anything the list can follow, and then lets go there.
  Down({0, 0}), Move({0, 150}), Move({0, 500}), Move({0, 9999}), Up({0, 9999});
  Frames(300);
  EXPECT_TRUE(At(0));
  EXPECT_LT(Live().size(), 14u);
}

TEST_F(Listing, PastItsEndsItIsBackWithinASecond) {
  List()->Init(30);
  for (const bool down : {true, false}) {
    // 26 is the last index that can stand at the top: rows 26 to 30 fill the view to the list's
    // end.
    list->GoToIndex(down ? 26 : 1);
    Frames(60);
    for (int swipe = 0; swipe < 3; ++swipe) down ? Swipe(-190, 190) : Swipe(190, -190);
    // While the list is pulled past its end, the place of the last row is blank.
    EXPECT_FALSE(At(down ? -160 : 160));
    Frames(60);
    EXPECT_EQ(At(down ? -160 : 160), down ? 30 : 1);
  }
}

TEST_F(Listing, NewDataKeepsThePlaceAndNeverShowsRowsThatAreGone) {
  const struct {
    // The list starts with count rows, jumps to goTo and then gets now rows. From 50 on, a change
    // to 60 or 200 moves nothing. With 52 left the view slides back to 48 to 52, with 20 left to
    // 16 to 20, and with 2 or 3 left row 1 is at the top and the bottom stays empty.
    int count, goTo, now, top, bottom;  // what is in view after the count has changed; 0: nothing
  } cases[] = {{8, 1, 5, 1, 5},       {100, 1, 3, 1, 0},     {100, 50, 60, 50, 54},   {100, 50, 200, 50, 54},
               {100, 50, 52, 48, 52}, {100, 90, 20, 16, 20}, {100, 98, 100, 96, 100}, {100, 40, 2, 1, 0},
               {100, 7, 0, 0, 0},     {0, 1, 5, 0, 0}};
  for (auto& c : cases) {
    List()->Init(c.count);
    list->GoToIndex(c.goTo);
    Frames(10);
    list->Refresh(c.now);
    // Checked before and after some frames, as the right place must be there at once and must not
    // drift away later.
    EXPECT_EQ(At(160), c.top) << c.count << " " << c.goTo << " " << c.now;
    Frames(10);
    EXPECT_EQ(At(160), c.top) << c.count << " " << c.goTo << " " << c.now;
    EXPECT_EQ(At(-160), c.bottom) << c.count << " " << c.goTo << " " << c.now;
    for (int index : Live()) EXPECT_LE(index, c.now);
    // A top of 0 means an empty list, which has no first row either.
    EXPECT_EQ(list->IsFirstItemCreate(), c.top && c.top < 3);
    // List builds a new window each time, so the old one has to go first.
    view->Object()->Parent()->DestroyNow();
  }
  List()->Init(8);
  Frames(10);
  const std::vector<int> before = Live();
  list->Refresh(5);
  // No frame has passed since the refresh, and the rows beyond 5 are already gone.
  EXPECT_EQ(Live(), (std::vector{1, 2, 3, 4, 5})) << before.size();
}

TEST_F(Listing, RowsStandNextToEachOtherInEveryDirection) {
  const struct {
    const char* settings;
    const char* pivot;
    // With the pivot in the centre, steps are half of both heights plus the gap: 18 + 10 + 18 =
    // 46, then 18 + 10 + 54 = 82 to row 3 and again to row 4. With it at the top and rows going
    // down, a step is the upper row's height plus 10; going up, it is the new row's, so row 3
    // stands at 46 + 10 + 108 = 164.
    std::vector<Vec3> places;  // of rows 1 to 4; the third is 108 high, the others 36
  } cases[] = {
      {"gap=10", "center", {{0, 0}, {0, -46}, {0, -128}, {0, -210}}},
      {"gap=10 itemPivot=top", "top", {{0, 0}, {0, -46}, {0, -92}, {0, -210}}},
      {"gap=10 arrangeDirection=downToUp", "center", {{0, 0}, {0, 46}, {0, 128}, {0, 210}}},
      {"gap=10 arrangeDirection=downToUp itemPivot=top", "top", {{0, 0}, {0, 46}, {0, 164}, {0, 210}}},
      {"gap=10 arrangeDirection=leftToRight", "center", {{0, 0}, {310, 0}, {620, 0}, {930, 0}}},
      {"gap=10 arrangeDirection=rightToLeft", "center", {{0, 0}, {-310, 0}, {-620, 0}, {-930, 0}}},
  };
  for (auto& c : cases) {
    const std::string pivot = c.pivot;
    List(c.settings,
         "UnevenRow widget pivot=" + pivot + "\nview/rows/row/box  widget size=300x36 at=0,0 pivot=" + pivot);
    for (const bool again : {false, true}) {
      list->Init(4);
      list->InitCreate(4, 1);
      // Row 1 stays where it is and serves as the anchor; the others are thrown onto one spot, and
      // RefreshCur has to line them up from it.
      if (again) {  // lining them up finds the same places
        for (LoopItem* row : list->GetItemList<UnevenRow>())
          if (row->Index() > 1) row->Object()->SetLocalPosition({7, 7});
        list->RefreshCur();
      }
      for (int n = 0; n < 4; ++n)
        EXPECT_NEAR((list->GetItemByIndex(n + 1)->Object()->LocalPosition() - c.places[n]).Length(), 0, 1)
            << c.settings << " " << n;
    }
    // The height between top and bottom must come out as 108 whatever the pivot and direction.
    EXPECT_NEAR(list->GetItemByIndex(3)->Top() - list->GetItemByIndex(3)->Bottom(), 108, 1);
    view->Object()->Parent()->DestroyNow();
  }
}

TEST_F(Listing, WhatHappensToAHiddenListIsSeenWhenItIsShown) {
  List("", "UnevenRow widget\nview/rows/row/box  widget size=300x36 at=0,0");
  SceneObject* tab = view->Object()->Parent();
  tab->SetActive(false);
  list->Init(30);
  // The list is inactive here, so the jump has to be remembered and carried out when the tab is
  // shown, without waiting for a frame.
  list->GoToIndex(10);
  tab->SetActive(true);
  EXPECT_EQ(Live().front(), 10);
  // Another window lies over it while the server sends news.
  Frames(10);
  tab->SetActive(false);
  list->Refresh(11);
  tab->SetActive(true);
  Frames(10);
  EXPECT_EQ(Live().back(), 11);
  // At accepts a distance of 40, too much for rows 36 high, so it aims below the view: row 11 has
  // its centre at -182, 33 away, and row 10 at -146 is 69 away.
  EXPECT_EQ(At(-215), 11);
  // Or while the window's size is changed.
  tab->SetActive(false);
  App::Get().SetScreenSize(720, 1600);
  tab->SetActive(true);
  Frames(10);
  EXPECT_EQ(At(-215), 11);
  float above = 0;
  for (LoopItem* row : list->GetItemList<LoopItem>()) {
    EXPECT_NEAR(row->Size().y, row->Index() % 3 ? 36 : 108, 0.1f);
    // Each row has to begin where the one before it ended; the first has nothing above it to
    // compare with.
    EXPECT_TRUE(row->Index() == Live().front() || std::abs(row->Top() - above) < 0.1f);
    above = row->Bottom();
  }
}

TEST_F(Listing, ABrokenTemplateShowsNoRows) {
  // Here there is no row to copy at all; below there is one, but without a LoopItem on it. Each
  // case is reported once and leaves the list empty.
  List("", "")->Init(5);
  Frames();
  EXPECT_EQ(std::exchange(errors, {}), std::vector<std::string>{"ui没有正确的摆放"});
  List("", "sprite size=400x80")->Init(5);
  Frames();
  EXPECT_EQ(errors, std::vector<std::string>{"预设没有绑定脚本"});
  EXPECT_TRUE(Live().empty());
}

TEST(LoopDataHolder, RemembersWhatIsMarked) {
  LoopDataHolder<LoopDataBase> holder;
  // Before there is data there is no list of marks at all; with data there is one, though it may
  // be empty.
  EXPECT_FALSE(holder.GetSelected());
  holder.SetData({std::make_shared<LoopDataBase>(), std::make_shared<LoopDataBase>()});
  EXPECT_TRUE(holder.GetSelected()->empty());
  holder.SetSelected(2, true);
  // Indices run from 1 to the count, so with two entries 0 and 3 are just outside. Marking them
  // changes nothing.
  for (int outside : {0, 3}) {
    holder.SetSelected(outside, true);
    EXPECT_FALSE(holder.GetDataByIndex(outside));
  }
  EXPECT_EQ(holder.GetSelected(), std::vector{holder.GetDataByIndex(2)});
  holder.SetData(nullptr);
  // Setting null does not clear the holder; the two entries stay.
  EXPECT_EQ(holder.GetData().size(), 2u);
}
