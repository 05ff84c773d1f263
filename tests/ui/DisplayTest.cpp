// Small tables, titles and icons in rows; springs.

#include "Windows.h"
#include "ui/AdpaterTitle.h"
#include "ui/GridFormationTool.h"
#include "ui/InterpolationUtil.h"
#include "ui/MapItemBase.h"
#include "ui/SheetView.h"
#include "ui/TweenUtil.h"
#include "ui/UIAdapter.h"
#include "ui/UIRenderQueue.h"

namespace KorvGame {
namespace {

struct DisplayTest : Windows {
  // The text is appended to the description of one full window, so every node a test names there
  // lies below the returned object and can be reached with Find.
  SceneObject* Place(const std::string& text) {
    return mgr->PushUI(Write("Test/Place", "window full panel UIBase\n" + text), UIMgr::Layer::UI)->Object();
  }
};

TEST_F(DisplayTest, ASheetHasLinesAndCellsAndCanBeDrawnAgain) {
  SceneObject* sheet = Place("Sheet  use=UI/Common/Sheet\n")->Find("Sheet");
  auto* view = sheet->Get<SheetView>();
  view->Width = 600;
  // A first drawing that the second has to replace completely: one "old" label left over would
  // make 19 texts instead of the 18 counted below.
  view->DrawSheet({{"old"}});
  // Nine rows of two cells share a width of 600, which gives 18 labels of 300 each.
  std::vector<std::vector<std::string>> rows(9, {"5", "120"});
  rows[0] = {"Level", "Wood"};
  rows[4][1] = "a text that is far too long for one line of its cell, and for two of them as well";
  view->DrawSheet(rows);

  std::vector<float> upright, level;
  int texts = 0;
  for (SceneObject* part : sheet->Find("root")->Children()) {
    if (auto* label = part->Get<Label>()) {
      EXPECT_EQ(label->Width(), 300);
      // The comparison relies on the labels coming row by row: the first two met are the heading's
      // and carry the colour tag, the other sixteen must not.
      EXPECT_EQ(label->Text().starts_with("[f5f0b7]"), texts++ < 2);
    } else if (part->Get<Widget>()->Width() == 2) {
      // Lines are told apart by their width: an upright one is 2 wide, and what is neither a label
      // nor 2 wide counts as a level one.
      upright.push_back(part->LocalPosition().x);
    } else {
      level.push_back(part->LocalPosition().y);
    }
  }
  EXPECT_EQ(texts, 18);
  EXPECT_EQ(upright, (std::vector<float>{-300, 0, 300}));
  // Nine rows need ten level lines, so level[i] is the upper edge of row i and level[9] closes the
  // table.
  ASSERT_EQ(level.size(), 10u);
  // Four rows of one line lie above this edge, 4 * 46 = 184. The long text stands in row 4, so
  // just the distance from level[4] to level[5] grows, and the four rows after it are 46 high
  // again.
  EXPECT_EQ(level[4], -4 * 46);
  EXPECT_LT(level[5], -5 * 46 - 10);  // the long text's row
  EXPECT_EQ(level[9] - level[5], -4 * 46);
  EXPECT_NEAR(sheet->Get<Widget>()->Height(), -level[9], 12);
}

TEST_F(DisplayTest, OrnamentsTakeWhatTheTitleLeaves) {
  SceneObject* window = Place("Banner  use=UI/Common/AdapterTitle\nBar  use=UI/Common/BTB\n");
  SceneObject* banner = window->Find("Banner");
  auto width = [](SceneObject* of, const char* node) { return of->Find(node)->Get<Widget>()->Width(); };
  banner->Find("LabelTitle")->Get<Label>()->SetOverflow(Overflow::Fixed);
  // One unit more for the title costs both ornaments one: 500 + 2 * 100 fills 700, and the 199
  // left beside 501 are halved to 99.5 and cut to 99.
  for (auto [label, ornament] : {std::pair(500, 100), {501, 99}}) {
    banner->Find("LabelTitle")->Get<Label>()->SetWidth(label);
    EXPECT_EQ(width(banner, "SpriteLeft"), ornament);
    EXPECT_EQ(width(banner, "SpriteRight"), ornament);
  }
  SceneObject* bar = window->Find("Bar");
  bar->Get<BTBAdapter>()->SetTitle("Today", true);
  const int title = width(bar, "centerLab");
  EXPECT_GT(title, 10);
  // Half of what the title leaves of 640, less a gap of 10, cut to a whole number: a title of 101
  // would leave 269.5 - 10 = 259.5 and so 259.
  EXPECT_EQ(width(bar, "leftSpr"), int((640 - title) * 0.5f - 10));
  EXPECT_EQ(bar->Find("leftSpr")->LocalScale().x, 1);
  // The right ornament is the left one mirrored by a negative scale.
  EXPECT_EQ(bar->Find("rightSpr")->LocalScale().x, -1);
}

TEST(GridFormation, CentresEveryRow) {
  // Cells are 130 wide and 160 high, five to a row. Seven items make a full row from -260 to 260
  // and a second one whose two items stand at -65 and 65; the two rows lie half a cell, 80, above
  // and below the middle.
  const GridFormationTool five(130, 160, 5);
  EXPECT_EQ(five.Calc(7),
            (std::vector<Vec3>{{-260, 80}, {-130, 80}, {0, 80}, {130, 80}, {260, 80}, {-65, -80}, {65, -80}}));
  // A single row has no offset in height.
  EXPECT_EQ(five.Calc(5)[0], Vec3(-260, 0));
  EXPECT_TRUE(five.Calc(0).empty());
}

TEST(Springs, MoveAlikeAtEveryFrameRate) {
  // The spring covers a strength / 1000 part of the remaining way in every millisecond: 100 gives
  // 0.1, and after 16 of them 10 * (1 - 0.9^16) = 8.147 is reached.
  EXPECT_NEAR(InterpolationUtil::SpringLerp(0, 10, 100, 0.016f), 8.147, 0.001);
  // A step longer than one second counts as one second.
  EXPECT_EQ(InterpolationUtil::SpringLerp(5, 2), InterpolationUtil::SpringLerp(5, 1));
  // SpringDampen changes the speed it is given and returns the way covered, so one step of 32 ms
  // and two of 16 ms each need a speed of their own.
  Vec3 once{100, 0, 0}, twice = once;
  const Vec3 way = InterpolationUtil::SpringDampen(once, 9, 0.032f);
  const Vec3 first = InterpolationUtil::SpringDampen(twice, 9, 0.016f);
  const Vec3 second = InterpolationUtil::SpringDampen(twice, 9, 0.016f);
  EXPECT_NEAR(once.x, twice.x, 0.001);
  EXPECT_NEAR(way.x, first.x + second.x, 0.001);
  // Without time there is no way, whatever the speed.
  EXPECT_EQ(InterpolationUtil::SpringDampen(once, 9, 0), Vec3());
}

TEST_F(DisplayTest, TweensWaitUntilTheyAreStarted) {
  SceneObject* lock = SceneObject::New("Lock");
  auto* swing =
      TweenUtil::AddTweenRotation(lock, {0, 0, 10}, {0, 0, -10}, 0.2f, 0.5f, Ease::EaseInOut, Repeat::PingPong);
  // Not even the starting angle of 10 is applied before the tween is enabled, however much time
  // goes by.
  App::Get().Advance(2);
  EXPECT_EQ(lock->LocalRotation(), Vec3());
  // A second call for the same object hands back the tween it already has instead of adding
  // another that would turn the same object.
  EXPECT_EQ(TweenUtil::AddTweenRotation(lock, {0, 0, 10}, {0, 0, -10}, 0.2f, 0, Ease::Linear, Repeat::PingPong), swing);
  swing->SetEnabled(true);
  App::Get().Advance(0.1);
  EXPECT_LT(lock->LocalRotation().z, 5);
  // Without an object there is no tween, and callers get null.
  EXPECT_FALSE(TweenUtil::AddTweenAlpha(nullptr, 0, 1, 1, 0, Ease::Linear, Repeat::Once));
}

TEST_F(DisplayTest, ItemsBindTheirEventsOnce) {
  struct Item : MapItemBase {
    int bound = 0;
    // Trans() is used here on purpose: it has to work by the time InitEvent is called.
    void InitEvent() override { ++bound, Trans().Root(); }
  };
  auto* item = SceneObject::New("Item")->Add<Item>();
  item->InitBase(), item->InitBase();
  EXPECT_EQ(item->bound, 1);
}

TEST_F(DisplayTest, EffectsAreDrawnRightAfterTheirWidget) {
  SceneObject* window =
      Place("Low  sprite depth=1\nHigh  sprite depth=5\nGlow  picture sprite=star\nSpark  picture sprite=star\n");
  // Both effects name the same widget, so their order among themselves is decided by the order in
  // which they joined the panel.
  auto follow = [&](const char* node) {
    auto* queue = window->Find(node)->Add<UIRenderQueue>();
    queue->TargetWidget = window->Find("Low")->Get<Widget>();
    return queue;
  };
  auto *glow = follow("Glow"), *spark = follow("Spark");
  Frames(2);
  EXPECT_EQ(spark->_lasetQueue, glow->_lasetQueue + 1);
  // A reset sends the effect to the end of the line, so now glow comes directly after spark.
  glow->OnReSet();
  Frames(2);
  EXPECT_EQ(glow->_lasetQueue, spark->_lasetQueue + 1);
  // Held by reference, so the checks below see the panel's own list change. An effect has to leave
  // it when it is switched off and when it is destroyed, or the panel would keep a pointer to a
  // dead object.
  auto& followers = window->Get<Panel>()->Followers();
  glow->Object()->SetActive(false);
  EXPECT_EQ(followers, std::vector<PanelFollower*>{spark});
  spark->Object()->DestroyNow();
  EXPECT_TRUE(followers.empty());
}

}  // namespace

// Screens wider than a phone's get a column in the middle and a frame beside it.
TEST(WideScreens, ShowTheGameInAFrame) {
  struct Case {
    int width, height;
    float part;
  };
  // The part is the share of the screen's width that the game gets. 1536 x 2048 keeps 0.75 * 1536
  // = 1152 and 1200 x 1920 keeps 1080, both 9:16. At 1152 x 1920, a ratio of 0.6, nothing is cut
  // off yet.
  for (auto [width, height, part] : {Case{1080, 1920, 1}, {1536, 2048, 0.75f}, {1200, 1920, 0.9f}, {1152, 1920, 1}}) {
    App::Get().Open({.headless = true, .manualClock = true, .width = width, .height = height});
    SceneObject* root = UIMgr::Instance()->uiRoot();
    App::Get().Advance(0.1);
    const Rect shown = UIMgr::Instance()->GetUICamera()->Part();
    EXPECT_FLOAT_EQ(shown.w, part) << width;
    // What is left over is split evenly: a part of 0.75 begins at 0.125.
    EXPECT_FLOAT_EQ(shown.x, (1 - part) / 2) << width;
    EXPECT_EQ(World::Find("FrameCamera") != nullptr, part < 1) << width;
    EXPECT_EQ(root->Get<Engine::ScreenFit>()->fitHeight, part < 1);
    // Each size is tried in a freshly opened app, so this one has to be closed before the next
    // pass.
    App::Get().Close();
  }
}

// Also when the window on a desk is made longer while the game runs.
TEST(LongPhones, AreFilledByFullWindows) {
  // The first pass opens at the final height, the second is stretched to it with its windows
  // already open; both must end with the same layout.
  for (const int height : {2400, 1920}) {
    App::Get().Open({.headless = true, .manualClock = true, .width = 1080, .height = height});
    UIBase* window = UIMgr::Instance()->PushUI("Prefabs/UI/Panel/Build/BuildMoreInfo Panel", UIMgr::Layer::UI);
    UIBase* bag =
        UIMgr::Instance()->PushUI("Prefabs/UI/Panel/Bag/BagShopMain Panel", LoadType::Assetbundle, UIMgr::Layer::UI);
    App::Get().Advance(0.1);
    App::Get().SetScreenSize(1080, 2400);
    App::Get().Advance(0.1);
    const auto* plate = window->Object()->Find("Bg")->Get<Widget>();
    // A width of 1080 is shown as 720 units, so 2400 becomes 1600, which is 320 more than the 1280
    // units of a 1920 screen.
    EXPECT_EQ(std::pair(plate->Width(), plate->Height()), std::pair(720, 1600));
    EXPECT_EQ(bag->Object()->Find("Top")->LocalPosition().y, 800 - 48);
    // Half of the 320 additional units lies above the middle, so what hangs at the top moves up by
    // 160, while the bag's own area takes the full 320.
    EXPECT_EQ(bag->Object()->Find("TypeToggle")->LocalPosition().y, 492 + 160);  // as far below the title as ever
    EXPECT_EQ(bag->Object()->Find("BagWnd")->Get<Widget>()->Height(), 1080 + 320);
    App::Get().Close();
  }
}

}  // namespace KorvGame
