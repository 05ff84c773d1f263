// The player's marches, as the server tells of them.

#include <gmock/gmock.h>

#include "../HeadlessApp.h"
#include "../config/Tables.h"
#include "config/TableDataMgr.h"
#include "config/WorldTables.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/MapMarchQueue.h"

namespace KorvGame::Map {
namespace {

using PB::Proto::MarchQueue;
using enum MarchActionType;
using testing::ElementsAre;

class MarchQueueTest : public HeadlessApp {
 protected:
  MarchQueueTest() {
    Rows<WorldQueueTable>(R"(
        row{ID:1 Action:1002 Step:1} row{ID:2 Action:1002 Step:3} row{ID:3 Action:1010 Step:2} row{ID:4 Action:1001 Step:2})");
  }
  // By default a march has 60 seconds ahead of it and none behind. action goes in as
  // client_action, the order given; the states can turn it into something else.
  static MarchQueue March(int id, MarchActionType action, MapEntityType target, int kind = 0,
                          std::vector<int> states = {}, int total = 60, int pass = 0) {
    MarchQueue march;
    march.set_id(id);
    march.set_type(int(target));
    march.set_dest_type(kind);
    march.mutable_progress()->set_total_time(total);
    march.mutable_progress()->set_pass_time(pass);
    march.set_client_action(int(action));
    for (int state : states) march.add_state_pairs()->set_id(state);
    return march;
  }
  static MapMarchQueueMgr* queue() { return MapMarchQueueMgr::Instance(); }
  // The list replaces the whole queue: a march that is not in it is gone, and an empty list ends
  // them all.
  void Tell(const std::vector<MarchQueue>& marches) { queue()->UpdateMarchQueue({marches.begin(), marches.end()}); }
};

TEST_F(MarchQueueTest, WhatATroopDoesFollowsFromThePlaceWhereItIs) {
  constexpr int kCastle = 1, kMagicMine = 3, kSuperMine = 5;
  // All of them set out with Reinforce. At a union's building state 3 means a garrison at the
  // castle but gathering at the super mine, and it outweighs state 1, which alone means building.
  // Without a state the order stands, and for a Castle target state 3 changes nothing.
  const struct {
    MapEntityType target;
    int kind;
    std::vector<int> states;
    MarchActionType expected;
  } cases[] = {{MapEntityType::UnionBuilding, kCastle, {1, 3}, UnionGarrison},
               {MapEntityType::UnionBuilding, kSuperMine, {3}, Collection},
               {MapEntityType::UnionBuilding, kMagicMine, {10}, UnionConstruct},
               {MapEntityType::UnionBuilding, kCastle, {7, 2}, UnionDismantle},
               {MapEntityType::UnionBuilding, kCastle, {1}, UnionConstruct},
               {MapEntityType::UnionBuilding, kCastle, {}, Reinforce},
               {MapEntityType::ResourceTower, 0, {3}, UnionGarrison},
               {MapEntityType::ResourceTower, 0, {10}, Reinforce},
               {MapEntityType::Castle, 0, {3}, Reinforce}};
  for (auto& c : cases)
    EXPECT_EQ(MapMarchQueueVO(March(1, Reinforce, c.target, c.kind, c.states)).ActionType, c.expected);
}

TEST_F(MarchQueueTest, MarchesCountDownInTheirOrder) {
  TileGridDataMgr::Instance()->SetSelfCastlePos({600, 600});
  // Its pos is (601, 601), next to the castle's own tile (600, 600), which is enough to count as
  // the way home.
  MarchQueue home = March(1, Attack, MapEntityType::Line);
  home.mutable_pos()->set_x(601);
  home.mutable_pos()->set_y(601);
  // Counted before the marches exist, to show at the end that an emptied queue leaves no timer
  // behind.
  const size_t timers = TimeDataMgr::Instance()->OnTimerEvent.Size();
  // Two of the five drop out: 2 has no action and 3 has used up its 60 seconds. 5 stays, as a
  // total of -1 is not taken for a time that is over. The rest come out as 1, 4, 5, not in the
  // order told.
  Tell({March(4, Attack, MapEntityType::Line, 0, {}, 5), home, March(2, None, MapEntityType::Line),
        March(3, Attack, MapEntityType::Line, 0, {}, 60, 60),
        March(5, UnionGarrison, MapEntityType::Castle, 0, {}, -1)});
  const auto marches = queue()->GetMarchQueueAll();
  ASSERT_EQ(marches.size(), 3);
  EXPECT_THAT((std::array{marches[0]->QueueID, marches[1]->QueueID, marches[2]->QueueID}), ElementsAre(1, 4, 5));
  EXPECT_EQ(marches[0]->StepType, MarchStepType::Return);
  EXPECT_EQ(marches[1]->StepType, MarchStepType::Forward);
  EXPECT_EQ(marches[2]->StepType, MarchStepType::Execute);

  std::string told;
  marches[1]->OpenTimer([&](int remaining, int) { told = std::to_string(remaining); }, [&] { told = "over"; });
  // 130 frames hold two whole seconds, so 5 - 2 = 3 remain; 200 more go past the fifth, and the
  // second callback takes over.
  Frames(130);
  EXPECT_EQ(told, "3");
  EXPECT_EQ(marches[1]->Progress->pass_time(), 2);
  Frames(200);
  EXPECT_EQ(told, "over");
  Tell({});
  EXPECT_EQ(TimeDataMgr::Instance()->OnTimerEvent.Size(), timers);
}

TEST_F(MarchQueueTest, ANewStateChangesWhatAMarchDoes) {
  // The kind 5 is told here once; the updates below carry kind 0 and no action, so Collection for
  // state 3 has to come from what the queue remembers.
  Tell({March(7, Reinforce, MapEntityType::Castle, 5)});
  std::vector<MarchActionType> heard;
  queue()->OnMarchStateChanged.Add([&](const MapMarchQueueVOPtr& march) { heard.push_back(march->ActionType); });
  // Two of the four updates are heard: 8 is no known march, and state 1 brings no notice.
  for (auto& [id, state] : {std::pair{7, 3}, {8, 3}, {7, 1}, {7, 2}})
    queue()->UpdateOneQueueState(March(id, None, MapEntityType::Castle, 0, {state}));
  EXPECT_THAT(heard, ElementsAre(Collection, UnionDismantle));
}

}  // namespace
}  // namespace KorvGame::Map
