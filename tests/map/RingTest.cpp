// Every button of the map leads to its window, whichever feature that belongs to.

#include "KingdomTest.h"
#include "protocol/Chat.pb.h"
#include "services/Alliance.h"
#include "services/City.h"
#include "services/Residents.h"

namespace KorvGame {
namespace {

using testing::HasSubstr, testing::Not;

// The tests press buttons on the map and look for the expected window by name in the output of the
// "windows" command. SetUp signs in as the veteran and has the server pick one ally and one foe,
// whose castles, tents and fields serve as targets. Put places new things on the server, and
// Follow then does the round on a tile for each button: jump, tap, press, look. The window of the
// last button stays open after Follow, and several tests go on from there. Two tests start from a
// notification instead of a tap.
class MapRingTest : public KingdomTest {
 protected:
  struct Way {
    std::string button, window;
  };

  void SetUp() override {
    KingdomTest::SetUp();
    EnterAsVeteran();
    OnServer([this](Services::Player& p) {
      // A later match overwrites an earlier one, so the last suitable resident counts, and an id
      // stays 0 if nobody fits. An ally is never taken as foe, however high his castle; a foe
      // needs a castle of level 7 or more.
      for (int id = 1; id <= Services::kResidents; ++id) {
        Services::Player& lord = p.realm.Get(id);
        if (Services::AreAllies(p, lord))
          ally = id;
        else if (lord.Of<Services::City>().Level(BuildType::Castle) > 6)
          foe = id;
      }
    });
  }
  Tile CastleOf(int lord) {
    Tile tile;
    // The lambda writes to the local tile by reference, so the return depends on OnServer having
    // finished its work.
    OnServer([&](Services::Player& p) { tile = Services::World(p).CastleOf(p.realm.Get(lord)).tile; });
    return tile;
  }
  Tile Put(int row, int owner = 0) {
    // The step comes before the placing, so things stand two tiles apart: the first at kPlain +
    // {-4, 0}, the second at {-2, 0}, the third on kPlain itself. Each test has its own fixture
    // object and starts the row anew.
    next_.x += 2;
    Do(Format("server put {0} {1} {2} {3}", row, next_.x, next_.y, owner));
    return next_;
  }
  // A jump closes whatever the button before has opened, the menu too.
  void Follow(Tile tile, const std::string& below, std::initializer_list<Way> ways) {
    for (const Way& way : ways) {
      SCOPED_TRACE(way.button);
      JumpTo(tile);
      Do("advance 1");
      Tap(tile);
      // The path is put together here: kRing and "Scout" give "WorldMapPopupMenu
      // Panel/Circle/Map_Scout".
      Press(below + way.button);
      EXPECT_THAT(Do("windows"), HasSubstr(way.window));
      // The check runs while the new window is still open, so it covers that window as well as the
      // map behind it.
      Do("check");
    }
  }
  static inline const std::string kRing = "WorldMapPopupMenu Panel/Circle/Map_";
  // Ids of residents start at 1, so 0 means that none was found.
  int ally = 0, foe = 0;

 private:
  Tile next_ = kPlain + Tile{-6, 0};
};

TEST_F(MapRingTest, AroundCastles) {
  OpenMap();
  Follow(CastleOf(ally), kRing,
         {{"Lord", "OtherLordDetail"},
          {"Trade", "UnionResAssist"},
          {"Reinforce", "SoldierAid Panel"},
          {"Aid", "MassSetTime"},
          {"Troops", "SoldierAidDetail"}});
  Follow(CastleOf(foe), kRing,
         {{"Scout", "MapSpySubEnsurePopup"}, {"Attack", "March Panel"}, {"Rally", "MassSetTime"}});
  Follow(kHome, kRing, {{"Gain", "CityGainMain"}, {"Lord", "LordDetail Panel"}});
  // This button leaves the map, so it stands outside Follow and is judged by the scene that loads,
  // not by a window.
  JumpTo(kHome);
  Tap(kHome);
  Press(kRing + "City");
  Do("wait scene City 10");
}

TEST_F(MapRingTest, AroundFieldsTentsAndOpenGround) {
  OpenEmptyPlain();
  Follow(kPlain, kRing, {{"Occupy", "March Panel"}, {"Territory", "Territory"}});
  // These buttons hang in another part of the same menu, hence the other prefix.
  Follow(kPlain, "WorldMapPopupMenu Panel/SpriteMarchAndGoBack/",
         {{"SpriteBtnSharing", "MapMark"}, {"SpriteBtnEnShrine", "Toast"}});
  const auto shared = Sent<PB::Proto::SendChatReq>();
  // Both buttons together may send one chat message only. The assertion stops the test before
  // shared[0] is read from an empty list.
  ASSERT_EQ(shared.size(), 1u);
  EXPECT_THAT(shared[0].ShortDebugString(), HasSubstr("620:620,"));
  Follow(Put(kFood), kRing, {{"Gather", "March Panel"}});
  Follow(Put(Services::kTentRow, foe), kRing, {{"Lord", "OtherLordDetail"}, {"Attack", "March Panel"}});
  Follow(Put(kFood, foe), kRing, {{"Scout", "MapSpySubEnsurePopup"}, {"Details", "GatherDetail"}});
  // The details opened by the last button above are still there, and their own button is pressed.
  Press("GatherDetail Panel/basicInfo/BonusBtn");
  EXPECT_THAT(Do("windows"), HasSubstr("CityGainUseProp"));
}

TEST_F(MapRingTest, AroundTheOwnTent) {
  OpenMap();
  const Tile place = kHome + Tile{5, 5};
  Follow(place, kRing, {{"Occupy", "March Panel"}});
  // Follow has left the march window open on this tile, and the march starts from it.
  Press("March Panel/ButtonContainer/SpriteConResBG/ButtonStartMarch");
  // The skip brings the troops to their tile. After it the same tile offers Troops and Recall
  // where it offered Occupy before.
  Do("skip 120");
  Do("advance 2");
  // Recall has to come last, because its message box must still be open for the confirmation
  // below.
  Follow(place, kRing, {{"Troops", "TroopsDetail"}, {"Recall", "MessageBox"}});
  Press("MessageBoxNoTitleTwoButton/BtnConfirm");
  EXPECT_EQ(IdAt(place), 0);
}

TEST_F(MapRingTest, InAMonstersWindow) {
  const std::string window = "Monster Panel/widget/Table/";
  OpenEmptyPlain();
  Follow(Put(kWolves + 1), window,
         {{"bottom/attackBtn", "March Panel"}, {"top/markBtn", "MapMark"}, {"top/shareBtn", "Toast"}});
  Follow(Put(Services::kCampRow + 1), window, {{"bottom/buddhistcouncilsBtn", "MassSetTime"}});
  Follow(Put(kWolves + 30), window, {{"bottom/searchBtn", "SearchWorld"}});
}

TEST_F(MapRingTest, AnInvitationReadInTheCityEndsInThePlacement) {
  constexpr int kAllianceMoveItem = 1102031;
  Do(Format("server give {0} 1", kAllianceMoveItem));
  Do("advance 1");
  // The client is in the city at this point. The notification alone has to load the map, centre it
  // on the plain and open the placement.
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate,
                                          std::make_shared<CurrentCoordinateVO>(CurrentCoordinateVO{
                                              .X = kPlain.x, .Y = kPlain.y, .IsInvitedMoveCity = true}));
  Do("wait scene Map 10");
  Do("advance 4");
  EXPECT_EQ(TileGridDataMgr::Instance()->CurrentCenterPos(), Vec2(kPlain.x, kPlain.y));
  Press("Place Panel/ButtonMoveCity");
  Press("MessageBoxNoTitleTwoButton/BtnConfirm");
  // This button of the placement asks with MoveCityToTerritoryReq, while the free move in the last
  // test of this group sends MoveCityReq.
  EXPECT_EQ(Sent<PB::Proto::MoveCityToTerritoryReq>().size(), 1u);
}

TEST_F(MapRingTest, AMoveByChanceShowsTheNewPlace) {
  // The strings only name the rounds. The first starts in the city, where SetUp ended, and the
  // second on the map, where the first move has led.
  for (const char* scene : {"from the city", "on the map"}) {
    SCOPED_TRACE(scene);
    const Vec2 before = TileGridDataMgr::Instance()->SelfCastlePos();
    Do("server give 1102030 1");
    AppFacade::Instance()->SendNotification(MapNotifyPublic::MessageMapRandMoveCity);
    Do("advance 1");
    Press("MessageBoxNoTitleTwoButton/BtnConfirm");
    Do("advance 6");
    const auto* grid = TileGridDataMgr::Instance();
    const Vec2 now = grid->SelfCastlePos();
    EXPECT_NE(now, before);
    EXPECT_EQ(grid->CurrentCenterPos(), now);
    EXPECT_EQ(IdAt({int(now.x), int(now.y)}), grid->SelfCastleID());
    // The old tile need not be empty, it only must not hold the own castle any more.
    EXPECT_NE(IdAt({int(before.x), int(before.y)}), grid->SelfCastleID());
    Do("check");
  }
}

TEST_F(MapRingTest, ThePlacementsButtonsWaitUnderOtherWindows) {
  OpenEmptyPlain();
  EXPECT_THAT(Do("texts \"Compass Panel\""), HasSubstr(" km"));
  Follow(kPlain, kRing, {{"Move", "Place Panel"}});
  EXPECT_THAT(Do("texts \"Compass Panel\""), Not(HasSubstr(" km")));
  for (const char* opener : {"MainUI Panel/ContainerBottom/Function/ItemsBtn", "Coordinate Panel/CoordinateBg"}) {
    // The opened window covers the placement, whose texts must then lack "Cancel". The jump closes
    // that window, and the same placement has to come back, since nothing opens it a second time.
    Press(opener);
    EXPECT_THAT(Do("texts \"Place Panel\""), Not(HasSubstr("Cancel"))) << opener;
    JumpTo(kPlain);
    EXPECT_THAT(Do("texts \"Place Panel\""), HasSubstr("Cancel")) << opener;
  }
  Press("Place Panel/ButtonFreeMoveCity");
  Press("MessageBoxNoTitleTwoButton/BtnConfirm");
  EXPECT_EQ(Sent<PB::Proto::MoveCityReq>().size(), 1u);
}

}  // namespace
}  // namespace KorvGame
