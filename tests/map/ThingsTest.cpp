// How castles, fields, alliance buildings and territories look on the map.

#include "KingdomTest.h"
#include "map/MapZoneMgr.h"
#include "map/zones/ZoneBorderEntity.h"
#include "services/Alliance.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

// These tests push records and territories to the client as the server would, then read the
// labels, colours, marks and tiles that come of them. Territories go through ShowZone and
// RemoveZone, which wait some frames for the map to catch up, and TilesOfZone counts what a
// territory really holds. Other tests change the server's state and let time pass, to see whether
// the map follows without being shown the thing again.
class MapThingsTest : public KingdomTest {
 protected:
  void ShowZone(int id, Tile from, Tile to) {
    PB::Proto::PushNewTerritory push;
    PB::Proto::MapTerritory& zone = *push.mutable_territory();
    zone.set_id(id);
    *zone.mutable_ltpos() = Services::PositionOf(from);
    *zone.mutable_rbpos() = Services::PositionOf(to);
    // All territories get the same alliance, level and creation time, so two with equal corners
    // are equal in everything but their id.
    zone.set_union_id(3), zone.set_level(1), zone.set_create_time(100);
    Push(push);
    Frames(10);
  }
  void RemoveZone(int id) {
    PB::Proto::PushDestroyTerritory push;
    push.set_id(id);
    Push(push);
    Frames(10);
  }
  static int TilesOfZone(int id) {
    int count = 0;
    // Only the corner from 0 to 19 is searched, so a territory has to lie inside it to be counted
    // whole. Tiles without a claim are skipped, and each match adds 1.
    for (int x = 0; x < 20; ++x)
      for (int y = 0; y < 20; ++y)
        if (const Map::TileDataPtr claim = MapZoneMgr::Instance()->Get(x, y)) count += claim->ZoneID == id;
    return count;
  }
};

TEST_F(MapThingsTest, APlateNamesTheOwnerInTheColourOfHisSide) {
  OpenEmptyPlain();
  // The player joins alliance 3, that of the castle below, so the first colour is the one for
  // allies.
  UserDataMgr::Instance()->UpdateUnionID(3);
  const auto colour = [] { return Node(1, "PlayerName")->Get<SceneText>()->GetColor(); };
  Record castle = Owned(Thing(1, kCastle + 3, kPlain), "Bert", 3, "ABC");
  Show(castle);
  EXPECT_EQ(Words(1, "PlayerName"), "(ABC) Bert");
  EXPECT_EQ(colour(), Color::Hex(0x01CC8CFF));
  // Only the owner's id changes. It outweighs both the name in the record and the shared alliance:
  // "Bert" becomes "My city" in another colour.
  castle.mutable_owner()->set_id(UserDataMgr::Instance()->UserID());
  Show(castle);
  EXPECT_EQ(Words(1, "PlayerName"), "(ABC) My city");
  EXPECT_EQ(colour(), Color::Hex(0x49CEF9FF));

  const std::string a18(18, 'a');
  // A name of 17 letters is shown whole. From 18 on, the first 18 are followed by dots, so a name
  // of exactly 18 gets them too. Markup in a name must appear as plain text.
  for (auto& [name, shown] : {std::pair(a18.substr(1), a18.substr(1)),
                              {a18, a18 + "..."},
                              {a18 + "bb", a18 + "..."},
                              {"[ff0000]x", EscapeMarkup("[ff0000]x")}}) {
    Show(Owned(castle, name));
    EXPECT_EQ(Words(1, "PlayerName"), shown);
    EXPECT_EQ(colour(), Color());
  }
}

TEST_F(MapThingsTest, AFieldsMarkFollowsThePlayersAlliance) {
  EnterCity();
  Do("server clear 436 760 36");  // so that this one is the first to load the marks
  OpenMap();
  Show(Owned(Thing(1, kFood, kHome + Tile{3, 3}), "Bert", 3));
  const auto marks = [] {
    // The names of all lit marks are joined, so two at once would give "EnemyFriend" and fail, and
    // an empty string means that none is lit.
    std::string on;
    for (std::string side : {"Self", "Enemy", "Friend"})
      on += Node(1, side + "ResFieldOccupyed")->ActiveSelf() ? side : "";
    return on;
  };
  EXPECT_EQ(marks(), "Enemy");
  // The field is not shown again after the joining, so its mark has to change by the news of the
  // alliance alone.
  OnServer([](Services::Player& p) { Services::Join(*Services::FindAlliance(p.realm, 3), p, UnionRGrade::R1); });
  EXPECT_EQ(marks(), "Friend");
  Show(Thing(1, kFood, kHome + Tile{3, 3}));
  EXPECT_EQ(marks(), "");
  Show(Owned(Thing(1, kFood, kHome + Tile{3, 3}), "Bert", 3));
  EXPECT_EQ(marks(), "Friend");
}

TEST_F(MapThingsTest, OfTwoEqualTerritoriesOneHasTheTiles) {
  OpenMap();
  JumpTo({11, 11});
  ShowZone(9, {10, 10}, {13, 12});
  // The second corner does not belong to the territory: x runs from 10 to 12 and y from 10 to 11,
  // which makes 3 * 2 = 6 tiles.
  EXPECT_EQ(TilesOfZone(9), 6);
  const SceneObject* band = MapZoneMgr::Instance()->GetZone(9)->EntityObj->Find("ZoneBorderStatic");
  // A block of 3 by 2 tiles has 10 outer edges, and four vertices for each make 40.
  EXPECT_EQ(band->Get<SceneMesh>()->vertices.size(), 40u);
  RemoveZone(9);

  // Territory 12 arrives first and keeps all six tiles, while 9 gets no zone at all.
  ShowZone(12, {10, 10}, {13, 12});
  ShowZone(9, {10, 10}, {13, 12});
  EXPECT_EQ(TilesOfZone(12), 6);
  EXPECT_FALSE(MapZoneMgr::Instance()->GetZone(9));
  // Removing 9, which has no zone, must do no harm, and removing 12 must then free the tiles.
  RemoveZone(9);
  RemoveZone(12);
  EXPECT_EQ(TilesOfZone(9) + TilesOfZone(12), 0);
}

TEST_F(MapThingsTest, ATerritoryIsCutToTheMap) {
  OpenMap();
  JumpTo({11, 11});
  ShowZone(5, {-2'000'000'000, -2'000'000'000}, {12, 12});
  // With the end at 12 left out, at most 12 * 12 = 144 tiles from 0 to 11 remain.
  EXPECT_LE(TilesOfZone(5), 144);
}

TEST_F(MapThingsTest, ATerritoryAsLargeAsTheKingdomIsLeftOut) {
  OpenMap();
  JumpTo({11, 11});
  // Cut to the map, this one would still cover nearly all of it, unlike the one that ends at 12.
  // It gets no tile, and the next territory must still work.
  ShowZone(5, {10, 10}, {2'000'000'000, 2'000'000'000});
  EXPECT_EQ(TilesOfZone(5), 0);
  ShowZone(6, {10, 10}, {13, 12});
  EXPECT_EQ(TilesOfZone(6), 6);
}

TEST_F(MapThingsTest, AMagicMineRunsOutByItself) {
  OpenEmptyPlain();
  Record mine = Owned(Thing(1, 40003, kPlain), "Bert", 3, "ABC");
  mine.set_pp(500);
  PB::Proto::AttrKV& active = *mine.add_state_pairs();
  active.set_id(Map::UnionBuildingEntityVO::kActiveUntil);
  active.set_value(TimeDataMgr::Instance()->ServerTime() + 10);
  Show(mine);
  Tap(kPlain);
  Do("advance 1");
  // The time left is taken after the wait, so the label is compared with the real clock. It is
  // below 10 by then, which the single digit in the format needs.
  const int left = active.value() - TimeDataMgr::Instance()->ServerTime();
  EXPECT_EQ(Words(1, "Text"), Format("00:00:0{0}", left));
  EXPECT_TRUE(PopUpMenuMgr::Instance()->IsPopUpMenuOpened());

  // One second past the end, and no message from the server: the client itself must finish the
  // mine, empty it, reset its tile and close the menu.
  Do(Format("advance {0}", left + 1));
  const auto vo = std::dynamic_pointer_cast<Map::UnionBuildingEntityVO>(MapEntityMgr::Instance()->GetEntityVO(1));
  EXPECT_EQ(vo->GlobalState, Map::MapUnionBuildingGlobalState::Finished);
  EXPECT_EQ(vo->PowerPoint, 0);
  EXPECT_EQ(TileGridDataMgr::Instance()->Get(kPlain.x, kPlain.y)->State, 1);
  EXPECT_FALSE(PopUpMenuMgr::Instance()->IsPopUpMenuOpened());
}

TEST_F(MapThingsTest, ACastleGrowsOnTheMapAndAnswersOnAllItsTiles) {
  EnterCity();
  Do("server level 101 2");
  OpenMap();
  const int id = IdAt(kHome);
  EXPECT_EQ(Words(id, "TextLevel"), "2");
  Do("server level 101 7");
  Do("advance 1");
  EXPECT_EQ(Words(id, "TextLevel"), "7");
  EXPECT_EQ(Node(id, "Model")->Get<ScenePicture>()->SpriteName(), "Castle2");
  // The castle covers two by two tiles. A tap on any of them has to give the coordinates of its
  // first tile, 436 and 760, not of the tapped one.
  for (Tile tile : {Tile{0, 0}, {0, 1}, {1, 0}, {1, 1}}) {
    Tap(kHome + tile);
    EXPECT_EQ(Do("text \"WorldMapPopupMenu Panel/SpriteMarchAndGoBack/MarchCoordinateLabel\""), "X:436 Y:760");
    EXPECT_THAT(Do("texts \"WorldMapPopupMenu Panel\""), testing::HasSubstr("Enter"));
    PopUpMenuMgr::Instance()->HidePopUpMenu();
  }
}

TEST_F(MapThingsTest, AShieldGoesWhenItsTimeIsUp) {
  OpenMap();
  Do("server castle 32 5");
  Do("advance 1");
  EXPECT_EQ(Node(IdAt(kHome), "shield")->ChildCount(), 1);
  // Seven seconds have passed in all, more than the five the shield was given.
  Do("advance 6");
  EXPECT_EQ(Node(IdAt(kHome), "shield")->ChildCount(), 0);
}

}  // namespace
}  // namespace KorvGame
