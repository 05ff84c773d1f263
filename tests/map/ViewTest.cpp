// What the map asks the server for, and what it builds of the answers.

#include <ranges>

#include "../Ear.h"
#include "KingdomTest.h"
#include "engine/SceneParts.h"
#include "engine/Template.h"
#include "map/MapProxy.h"
#include "map/MapViewMgr.h"
#include "services/Residents.h"

namespace KorvGame {
namespace {

// The tests play the server's part by pushing a view as a list of records followed by the answer
// that completes it, then watch which models appear and which tiles are taken. Building is spread
// over frames, so records can be removed, changed or made useless while they wait, and much here
// is about that gap. Other tests count the client's view requests, to see when it asks and when it
// has to be silent.
class MapViewTest : public KingdomTest {
 protected:
  static PB::Proto::PushUpdateViewEntity View(const std::vector<Record>& records) {
    PB::Proto::PushUpdateViewEntity push;
    *push.mutable_center() = Services::PositionOf(kPlain);
    push.mutable_entitys()->Assign(records.begin(), records.end());
    return push;
  }
  static PB::Proto::UpdateViewResp Complete() {
    PB::Proto::UpdateViewResp resp;
    *resp.mutable_center() = Services::PositionOf(kPlain);
    return resp;
  }
  static std::vector<Record> ThirtyFields() {
    std::vector<Record> fields;
    // Field 1 stands at {1, 0} and field 29 at {9, 2}. Field 30 is then moved to {12, 12},
    // farthest from the centre, so it waits longest to be built.
    for (int id = 1; id <= 30; ++id) fields.push_back(Thing(id, kFood, kPlain + Tile{id % 10, id / 10}));
    fields.back() = Thing(30, kFood, kPlain + Tile{12, 12});
    return fields;
  }
  // A thing counts as built once it has a model. Its record and its tile can be there earlier.
  static bool IsBuilt(int id) { return Node(id, "Model"); }
  // The count runs from the start of the test, so compare it with an earlier value.
  size_t Views() { return Sent<PB::Proto::UpdateViewReq>().size(); }
};

TEST_F(MapViewTest, AViewIsAskedForByWholeTiles) {
  OpenMap();
  // The listener has to exist before the request goes out, or it would miss a spinner.
  const Ear spinners("SHOW_WAITING");
  MapProxy::Instance()->SendUpdateViewReq(Vec2{12.7f, 30.2f});
  EXPECT_EQ(spinners.Count(), 0);
  Frames(3);
  // The fractions are dropped, not rounded: 12.7 is sent as 12 and 30.2 as 30.
  EXPECT_EQ(Sent<PB::Proto::UpdateViewReq>().back().SerializeAsString(), "\x0A\x04\x08\x0C\x10\x1E");
}

TEST_F(MapViewTest, WhatIsNearIsBuiltNearestFirstAndOneAFrame) {
  OpenEmptyPlain();
  std::vector<Record> fields{Thing(17, kFood, kPlain + Tile{17, 17})};
  // The list runs from the farthest to the nearest, so the right order can only come from the
  // client's own sorting.
  for (int away = 16; away > 0; --away) fields.push_back(Thing(away, kFood, kPlain + Tile{away, away}));
  Push(View(fields), Complete());
  const auto built = [] { return std::ranges::count_if(std::views::iota(1, 18), IsBuilt); };
  // The push may already have built some, so the loop starts from what is there. After that each
  // frame adds exactly one, and the next nearest must still be missing before it.
  for (auto before = built(); before < 16; ++before) {
    ASSERT_FALSE(IsBuilt(int(before) + 1));
    Frames();
    ASSERT_EQ(built(), before + 1);
  }
  Frames(10);
  // Sixteen tiles away is built and seventeen is not, even with frames to spare.
  EXPECT_FALSE(IsBuilt(17));
}

TEST_F(MapViewTest, OnlyALongJumpAsksAgain) {
  OpenEmptyPlain();
  const size_t before = Views();
  JumpTo(kPlain + Tile{8, 8});
  EXPECT_EQ(Views(), before);
  // This jump is one tile farther than the last, yet it asks. The distance counts from where the
  // view was last asked for, not from the previous jump.
  JumpTo(kPlain + Tile{9, 9});
  Do("advance 1");
  EXPECT_EQ(Views(), before + 1);
}

TEST_F(MapViewTest, WhatGoesOrChangesWhileItWaitsIsNotBuiltAsItWas) {
  OpenEmptyPlain();
  PB::Proto::DestoryEntityResp gone;
  gone.add_ids(30);
  PB::Proto::NewEntityResp changed;
  *changed.add_entitys() = Thing(29, kFood + 4, kPlain + Tile{9, 2});
  // All four messages go in one push, so the removal and the change arrive while fields 29 and 30
  // still wait for their turn.
  Push(View(ThirtyFields()), Complete(), gone, changed);
  Do("advance 1");
  EXPECT_FALSE(IsBuilt(30));
  EXPECT_EQ(IdAt(kPlain + Tile{12, 12}), 0);
  EXPECT_EQ(Words(29, "TextLevel"), "5");

  Tap(kPlain + Tile{1, 0});
  // The same fields come again while the menu of field 1 is open. Building that field anew would
  // close the menu.
  Push(View(ThirtyFields()), Complete());
  EXPECT_THAT(Do("windows"), testing::HasSubstr("WorldMapPopupMenu Panel")) << "what is there already stays";
}

TEST_F(MapViewTest, WolvesThatGetTheModelOfDeadOnesCanBeSeen) {
  SceneObject* wolves = Template::Load("Scene/Map/Monster/Monster_Wolves")->Copy();
  const auto* picture = wolves->GetBelow<ScenePicture>();
  // Dying fades the picture out completely. Switching the object off and on stands for its reuse,
  // which has to restore the alpha to 1.
  wolves->Get<ModelAnimator>()->Play("Die");
  Do("advance 2");
  ASSERT_EQ(picture->GetColor().a, 0);
  wolves->SetActive(false);
  wolves->SetActive(true);
  EXPECT_EQ(picture->GetColor().a, 1);
}

TEST_F(MapViewTest, ADeadMonsterLeavesItsTileToWhoStandsThereNow) {
  OpenEmptyPlain();
  Show(Thing(1, kWolves + 1, kPlain));
  PB::Proto::DestoryEntityResp gone;
  gone.add_ids(1);
  Push(gone);
  Tap(kPlain);
  EXPECT_THAT(Do("windows"), testing::Not(testing::HasSubstr("Monster Panel")));
  Show(Thing(2, kFood, kPlain));
  // The dying monster keeps its model for a while, though its tile already belongs to the field.
  EXPECT_TRUE(IsBuilt(1));
  Do("advance 8");
  EXPECT_FALSE(IsBuilt(1));
  // When the model finally goes, it must not clear the tile, which by now holds thing 2.
  EXPECT_EQ(IdAt(kPlain), 2);
}

TEST_F(MapViewTest, WhatVanishedUnseenLeavesNoTile) {
  OpenEmptyPlain();
  Do("server put 10101 620 620");
  Frames(10);
  ASSERT_NE(IdAt(kPlain), 0);
  JumpTo(kHome);
  // The plain is cleared while the map looks at home, so only the next view of the plain can show
  // that the thing is gone.
  Do("server clear 620 620 1");
  JumpTo(kPlain);
  EXPECT_EQ(IdAt(kPlain), 0);
}

TEST_F(MapViewTest, BrokenRecordsArePassedOver) {
  OpenEmptyPlain();
  Record unknown = Thing(1, kFood, kPlain), ownerless = Thing(2, kCastle + 1, kPlain + Tile{2, 0});
  unknown.set_cfg_id(4711);
  // One record has an unknown row, one castle has no owner and one field lies outside the map. The
  // good one comes last, so it would be missing if a bad one stopped the work.
  Push(View({unknown, ownerless, Thing(3, kFood, {-5, 2'000'000'000}), Thing(4, kFood, kPlain + Tile{5, 5})}),
       Complete());
  Do("advance 1");
  Tap(kPlain + Tile{2, 0});
  EXPECT_EQ(IdAt(kPlain), 0);
  EXPECT_TRUE(IsBuilt(4));
}

TEST_F(MapViewTest, TheMapOutlivesACutConnection) {
  OpenMap();
  Reconnect();
  EXPECT_EQ(Do("scene"), "Map");
  Tap(kHome);
  EXPECT_THAT(Do("windows"), testing::HasSubstr("WorldMapPopupMenu Panel"));
  Tap(kHome + Tile{-4, -4});  // closes it
  // The count is taken after the reconnection, so what the swipes add proves that the new
  // connection serves the map.
  const size_t before = Views();
  for (int i = 0; i < 6; ++i) Do("swipe 500 500 -250 350");
  Do("advance 2");
  EXPECT_GT(Views(), before);
}

TEST_F(MapViewTest, NothingOfTheMapFollowsIntoTheCity) {
  OpenEmptyPlain();
  Push(View(ThirtyFields()), Complete());
  // The swipe and the fields still waiting to be built are both under way when the city is opened.
  Do("swipe 500 400 -300 500");
  Do("click \"MainUI Panel/ContainerBottom/Function/WorldBtn\"");
  Do("wait scene City 10");
  // A view that arrives late, in the city, has to be ignored.
  Push(View(ThirtyFields()), Complete());
  Do("advance 3");
  EXPECT_EQ(Do("scene"), "City");
  EXPECT_TRUE(MapEntityMgr::Instance()->GetMapResEntityList().empty());
  EXPECT_EQ(Sent<PB::Proto::RemoveViewReq>().size(), 1u);
  const std::vector<int> requests = services().Requests();
  // From the farewell to the view onwards no new view may be asked for. If there were no farewell
  // the count would be 0 as well, which is why it is checked first.
  EXPECT_EQ(std::count(std::ranges::find(requests, PB::Proto::RemoveViewReq::ID), requests.end(),
                       PB::Proto::UpdateViewReq::ID),
            0);
}

TEST_F(MapViewTest, ANeighbourIsSeenToMove) {
  OpenMap();
  Tile from, to;
  int id = 0;
  OnServer([&](Services::Player& p) {
    Services::Player& neighbour = Services::Resident(p.realm, 1);
    const Services::Thing& castle = Services::World(p).CastleOf(neighbour);
    // The 2 asks for room for a whole castle, which covers two by two tiles.
    id = castle.id, from = castle.tile, to = Services::World(p).FreeNear(kHome + Tile{6, 0}, 2);
  });
  ASSERT_EQ(IdAt(from), id);
  OnServer([&](Services::Player& p) {
    PB::Proto::MoveCityReq move;
    *move.mutable_pos() = Services::PositionOf(to);
    // The move is made on the server in the neighbour's name, so the client learns of it only as
    // an onlooker.
    Services::Perform<PB::Proto::MoveCityResp>(Services::Resident(p.realm, 1), move);
  });
  Frames(5);
  for (Tile tile : {Tile{0, 0}, {0, 1}, {1, 0}, {1, 1}}) {
    EXPECT_EQ(IdAt(from + tile), 0);
    EXPECT_EQ(IdAt(to + tile), id);
  }
}

}  // namespace
}  // namespace KorvGame
