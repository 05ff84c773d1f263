// The search, the small map and that of all kingdoms, and the player's marks.

#include "KingdomTest.h"
#include "map/WorldMapDataCenter.h"
#include "map/overview/WorldMapMgr.h"
#include "model/map/MapMarkMgr.h"
#include "model/map/SearchWorldDataMgr.h"

namespace KorvGame {
namespace {

using testing::ElementsAre, testing::HasSubstr, testing::Not;
using namespace PB::Proto;

// The helpers work the game as a player would, by button paths, and judge the outcome by the tile
// at the middle of the screen and by what was sent to the server.
class WayfindingTest : public KingdomTest {
 protected:
  void PressOnMainScreen(const std::string& button) { Press("MainUI Panel/ContainerBottom/" + button); }
  // The casts drop the fraction, so a position anywhere within a tile compares equal to that tile.
  static Tile Middle() {
    const Vec2 tile = CoordinateTransformationUtil::ScreenCenterToTilePos();
    return {int(tile.x), int(tile.y)};
  }

  // For farmland of level 1, which is all that a new castle may look for.
  void Search() {
    PressOnMainScreen("SearchWorldBtn");
    Press("SearchWorldOptions Panel/Background/TypeToggle/NongTian");
    Do("slide \"SearchWorldOptions Panel/Background/SearchLevel/SliderContainer/Slider\" 0");
    Press("SearchWorldOptions Panel/Background/SearchButton/SearchBtn");
  }
  // Goes straight to the proxy, without the window. The frames let one mark be dealt with before
  // the next is sent, on which the order of the list depends.
  void Mark(const std::string& name, int type, Tile tile) {
    MapMarkProxy::Instance()->SendMarkLocationReq(name, type, float(tile.x), float(tile.y));
    Frames(3);
  }
  // From the top.
  std::vector<std::string> ListedMarks() {
    // GetData follows the tab that is chosen in the window, so the same call gives a shorter list
    // after a press on a tab.
    std::vector<std::string> names;
    for (auto& mark : MapMarkMgr::Instance()->GetData()) names.push_back(mark->Info.name());
    return names;
  }
};

TEST_F(WayfindingTest, SearchingAgainSoonShowsTheNextNearest) {
  EnterCity();
  const Tile nearest = kHome + Tile{2, 4}, second = kHome + Tile{-4, 5};
  OnServer([&](Services::Player& p) {
    // Farmland that the world already had within 10 tiles of home would spoil the expected order,
    // so it goes first.
    for (auto* field : Services::World(p).Near(kHome, 10, [](auto& thing) { return thing.row->id() == kFood; }))
      Services::World(p).Remove(*field);
    // The farther one is put down first, so that an answer in order of creation would fail. Their
    // distances are about 4.5 and 6.4 tiles.
    for (Tile tile : {second, nearest}) Services::World(p).Put(kFood, tile);
  });
  OpenMap();
  Search();
  EXPECT_EQ(Sent<FindEntityReq>().at(0).cfg_id(), kFood);
  EXPECT_EQ(Middle(), nearest);
  EXPECT_FALSE(IsOpen("SearchingWorld Panel"));
  Search();
  EXPECT_EQ(Middle(), second);
  // After this pause the search forgets what it has shown and begins again with the nearest.
  Do("advance 10");
  Search();
  EXPECT_EQ(Middle(), nearest);

  const std::string windows = Do("windows");
  ASSERT_THAT(windows, HasSubstr("FoundHereArrow"));
  // First and last occurrence are the same, so three searches have left one arrow and not three.
  EXPECT_EQ(windows.find("FoundHereArrow"), windows.rfind("FoundHereArrow"));
  Tap(nearest);
  EXPECT_FALSE(IsOpen("FoundHereArrow"));

  Search();
  // Without an arrow here the last check would pass for nothing.
  ASSERT_TRUE(IsOpen("FoundHereArrow"));
  // The field that was found vanishes by the server's word, and the arrow that points at it has to
  // go too.
  PB::Proto::DestoryEntityResp gone;
  gone.add_ids(TileGridDataMgr::Instance()->Get(Middle().x, Middle().y)->ServerID);
  Push(gone);
  EXPECT_FALSE(IsOpen("FoundHereArrow"));
}

TEST_F(WayfindingTest, ASearchThatLeadsNowhereEnds) {
  OpenMap();
  Do("server refuseId 5260");
  Search();
  EXPECT_FALSE(IsOpen("SearchingWorld Panel"));

  Do("server refuseId 0");
  // The refusal is lifted and the same id is silenced instead, so that the answer pushed below is
  // the one that ends the search.
  Do("server silentId 5260");
  Do("advance 3");
  Do("send StartSearching");
  FindEntityResp foundNothing;
  foundNothing.set_result(0);
  Push(foundNothing);
  Do("advance 1");
  EXPECT_FALSE(IsOpen("SearchingWorld Panel"));
  EXPECT_THAT(Do("texts"), HasSubstr(UIUtil::XLAT("CouldNotFind")));
}

TEST_F(WayfindingTest, TheMonstersLevelStartsWithinWhatMayBeSought) {
  OpenMap();
  UserDataMgr::Instance()->SetKillMonsterMaxLv(29);
  PressOnMainScreen("SearchWorldBtn");
  // The level proposed comes from the strongest monster beaten, but is held to this maximum. Were
  // it 20, the 29 set above would have to give a request for kWolves + 20.
  const int most = SearchWorldDataMgr::Instance()->GetSearchTypeMaxLvl(SearchWorldDataMgr::SearchType::YeWaiDiBing);
  ASSERT_LT(most, 29);
  // Search() is not used here, as it would choose farmland and move the slider away from the level
  // under test.
  Press("SearchWorldOptions Panel/Background/SearchButton/SearchBtn");
  EXPECT_EQ(Sent<FindEntityReq>().at(0).cfg_id(), kWolves + most);
}

TEST_F(WayfindingTest, TheSmallMapIsADiamondOfTiles) {
  OpenMap();
  PressOnMainScreen("WorldMapBtn");
  const WorldMapMgr& map = *WorldMapMgr::Instance.Get();
  const auto tileAt = [&](Vec2 point) { return std::pair(map.UiPosToLogic(point).x(), map.UiPosToLogic(point).y()); };
  // Tile (0, 0) is the top corner and (1200, 0) the right one, so x grows down to the right. The
  // distances are in the map's own units, measured from its centre.
  EXPECT_LT((map.LogicToUiLocalPos(0, 0) - Vec2{0, 5.91f}).Length(), 0.001f);
  EXPECT_LT((map.LogicToUiLocalPos(1200, 0) - Vec2{10.24f, 0}).Length(), 0.001f);
  // There and back again must give the same tile, also at the first and last tiles and along the
  // edges, where a rounding slip would lead off the map.
  for (auto tile : {std::pair(600, 1), {0, 0}, {1, 600}, {436, 760}, {1199, 1199}})
    EXPECT_EQ(tileAt(map.LogicToUiLocalPos(tile.first, tile.second)), tile);
  // Height 6 lies 0.09 above the top corner, some nine tiles out along the diagonal, so (-1, -1)
  // means no tile and is not a reckoned position.
  EXPECT_EQ(tileAt({0, 6}), std::pair(-1, -1));

  Do("tap 30 150");  // in the sea
  Do("advance 1");
  ASSERT_TRUE(IsOpen("WorldMap Panel"));
  const SceneObject* belts = map.Object()->Find("Resource");
  // One button does both: the first press shows the belts, the second hides them.
  for (bool isShown : {true, false}) {
    Press("WorldMap Panel/ResourcesBtn");
    EXPECT_EQ(belts->ActiveSelf(), isShown);
  }
  Press("WorldMap Panel/TowerBtn");
  Press("WorldMap Panel/TowerEntry/WestTower");
  EXPECT_FALSE(IsOpen("WorldMap Panel"));
  // The right corner has a large x and a small y, so the west is where x is far below y.
  EXPECT_LT(Middle().x - Middle().y, -300);  // the throne has both alike
}

TEST_F(WayfindingTest, TheWayBackLeadsToWhereThePlayerLooked) {
  OpenMap();
  JumpTo(kPlain);
  PressOnMainScreen("WorldMapBtn");
  // Counted once the small map is open, so that the views asked for by the jump are left out.
  const size_t views = Sent<UpdateViewReq>().size();
  Do("swipe 200 700 300 0");
  Press("WorldMap Panel/SeverMapBtn");
  Do("swipe 200 700 300 100");
  Press("GlobalWorldMap Panel/BackBtn");
  // Swipes on either map move that map alone; the world beneath stays put and asks the server for
  // nothing.
  EXPECT_EQ(Sent<UpdateViewReq>().size(), views);
  Press("WorldMap Panel/BackBtn");
  EXPECT_EQ(Middle(), kPlain);
  EXPECT_TRUE(IsOpen("MainUI Panel"));
}

TEST_F(WayfindingTest, OnlyTheOwnKingdomCanBeEntered) {
  OpenMap();
  PressOnMainScreen("WorldMapBtn");
  Press("WorldMap Panel/SeverMapBtn");
  Do("tap 360 900");
  Do("advance 0.5");
  EXPECT_THAT(Do("texts"), HasSubstr(UIUtil::XLAT("Global_Clic_NewKingdom")));
  // This tap hits the player's own kingdom, which closes both maps and leads to its middle.
  Do("tap 360 640");
  Do("advance 1");
  EXPECT_EQ(Middle(), (Tile{598, 598}));
  EXPECT_FALSE(WorldMapDataCenter::Instance()->IsAnyMapOpen());
}

TEST_F(WayfindingTest, ACutConnectionClosesBothMaps) {
  OpenMap();
  for (bool isGlobal : {false, true}) {
    PressOnMainScreen("WorldMapBtn");
    if (isGlobal) Press("WorldMap Panel/SeverMapBtn");
    Reconnect();
    EXPECT_FALSE(IsOpen("WorldMap Panel"));
    EXPECT_EQ(Middle(), kHome);
    EXPECT_THAT(Do("text \"Coordinate Panel/CoordinateBg/CoordinateLabel\""),
                HasSubstr(Format("X: {0}    Y: {1}", kHome.x, kHome.y)));
    // The maps must not go on swallowing touches after they have closed: swipes have to move the
    // world again and ask for new views.
    const size_t before = Sent<UpdateViewReq>().size();
    for (int i = 0; i < 3; ++i) Do("swipe 500 500 -250 350");
    Do("advance 3");
    EXPECT_GT(Sent<UpdateViewReq>().size(), before);
    // The swipes have led away, and the second pass is to begin at the castle like the first.
    JumpTo(kHome);
  }
}

TEST_F(WayfindingTest, MarksAreListedNewestFirstAndDeletedByTheirTiles) {
  OpenMap();
  Mark("A", 2, {1, 10});
  Mark("B", 3, {2, 20});
  // The name looks like a colour code and has to come back from the server unchanged.
  Mark("[ff0000]C", 2, {3, 30});
  Reconnect();  // so that they are fetched
  PressOnMainScreen("MapMarkBtn");
  EXPECT_THAT(ListedMarks(), ElementsAre("[ff0000]C", "B", "A"));
  // This tab holds the marks of type 2, so B with type 3 drops out.
  Press("MapMarkMain Panel/Toggle/tab3");
  EXPECT_THAT(ListedMarks(), ElementsAre("[ff0000]C", "A"));
  Press("MapMarkMain Panel/Toggle/tab1");

  Press("MapMarkMain Panel/multiselectBtn");
  // Rows are 120 apart from 1032 downwards, so these taps at 1032 and 792 choose C and A.
  for (int row : {0, 2}) Do(Format("tap 650 {0}", 1032 - 120 * row));
  Press("MapMarkMain Panel/scrollViewBg/CtrlPanel/bg/deleteBtn");
  const auto deleted = Sent<DeleteMarkReq>().at(0).ids();
  ASSERT_EQ(deleted.size(), 2);
  EXPECT_EQ(Services::TileOf(deleted[0]), (Tile{3, 30}));
  EXPECT_EQ(Services::TileOf(deleted[1]), (Tile{1, 10}));
  EXPECT_THAT(ListedMarks(), ElementsAre("B"));

  // B has moved up into the first row. A tap on it closes the window and goes to its tile.
  Do("tap 300 1032");
  Do("advance 1");
  EXPECT_FALSE(IsOpen("MapMarkMain Panel"));
  EXPECT_THAT(Do("text \"Coordinate Panel/CoordinateBg/CoordinateLabel\""), HasSubstr("X: 2    Y: 20"));
}

TEST_F(WayfindingTest, OnlyAMarkThatWasTakenIsCalledMarked) {
  OpenMap();
  const auto textsAfterMarking = [this] {
    AppFacade::Instance()->SendNotification(MapMarkPublic::OpenMapMarkPopupWindow, Vec2{512, 600});
    Do("advance 4");
    Press("MapMarkPop Panel/widget/Toggle/toggle_2");
    Press("MapMarkPop Panel/widget/ensureBtn");
    return Do("texts");
  };
  EXPECT_THAT(textsAfterMarking(), HasSubstr("Marked"));
  EXPECT_EQ(Sent<MarkLocationReq>().at(0).mark().type(), 2);
  EXPECT_EQ(Services::TileOf(Sent<MarkLocationReq>().at(0).mark().position()), (Tile{512, 600}));

  OnServer([](Services::Player& p) {
    MarkLocationReq another;
    another.mutable_mark()->set_name("Here");
    // These 99 and the one marked above make 100, after which the server takes no more.
    for (int more = 1; more < 100; ++more) Services::Perform<MarkLocationResp>(p, another);
  });
  EXPECT_THAT(textsAfterMarking(), AllOf(Not(HasSubstr("Marked")), HasSubstr(UIUtil::XLAT("Error_TooManyMarks"))));
  // The 99 were made on the server without telling the client, and the refused one must not be
  // added, which leaves the first.
  EXPECT_EQ(MapMarkDataCenter::Instance()->GetDataList().size(), 1u);
}

}  // namespace
}  // namespace KorvGame
