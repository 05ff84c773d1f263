// Who walks through the city.

#include "../config/Tables.h"
#include "CityTest.h"
#include "city/CityMediator.h"
#include "city/walkers/CityLionController.h"
#include "city/walkers/FeiLongPath.h"
#include "city/walkers/NavMediator.h"
#include "city/walkers/PatrolMgr.h"
#include "city/walkers/PatrolPath.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "model/city/CityNotifyPublic.h"
#include "model/player/LionDataCenter.h"
#include "model/settings/SetDataMgr.h"
#include "protocol/Records.pb.h"
#include "util/Random.h"

namespace KorvGame {
namespace {

// Steps the city's walkers and animals through counted frames or seconds and compares positions,
// numbers, transparency and clips with the expected ones. Where a test counts only its own
// figures, it first empties the streets, which belong to the shared CityNavMgr. Orders go in as
// notifications, table rows or direct calls, and the outcome is read from the scene below the
// manager's root. Random::Range is swapped for a fixed draw where chance decides, and has to be
// put back at the end because later tests share it.
class WalkerTest : public CityTest {
 protected:
  static SceneObject* Root() { return CityNavMgr::Instance()->Root(); }
  // Those who are on their way: patrols and others.
  template <class Walker>
  static std::vector<Walker*> Walking() {
    // Walkers that are switched off still hang below the root, so they are filtered out here. The
    // order is that of the scene, which lets a test match two calls by index.
    std::vector<Walker*> all;
    for (Walker* walker : Root()->GetAllBelow<Walker>())
      if (walker->IsEnabled()) all.push_back(walker);
    return all;
  }
  static void LeaveTheStreets() { CityNavMgr::Instance()->RleaseToPool(); }
  static SceneObject* Model(const char* name) {
    return ResourceMgr::Instance()->Load<SceneObject>(std::string("Prefabs/Scene/City/Nav/") + name);
  }
};

TEST_F(WalkerTest, APatrolGoesToAndFro) {
  LeaveTheStreets();
  auto* patrol = MoveBase::Spawn<Patrol>(Model("PatrolMan"), Root());
  patrol->Nodes = MoveBase::Way({{1, 1}, {1.02f, 1}, {1.02f, 1.01f}});
  patrol->Initialize();
  std::vector<Vec3> way;  // four frames and two, with a rest at each point
  // The patrol covers 0.005 a frame: 0.02 takes four frames, 0.01 takes two. With one frame of
  // rest at the start, the corner and the end, there and back fills exactly 17 frames.
  for (int frame = 0; frame < 17; ++frame) {
    Frames();
    way.push_back(patrol->Object()->Position());
  }
  const auto near = [](float x, float y) {
    // The tolerance is 500 times smaller than one step, so being a frame early or late fails.
    return testing::Truly([=](Vec3 p) { return std::abs(p.x - x) + std::abs(p.y - y) < 1e-5f; });
  };
  EXPECT_THAT(way,
              ElementsAre(near(1, 1), near(1.005f, 1), near(1.01f, 1), near(1.015f, 1), near(1.02f, 1), near(1.02f, 1),
                          near(1.02f, 1.005f), near(1.02f, 1.01f),                  // the corner, the end
                          near(1.02f, 1.01f), near(1.02f, 1.005f), near(1.02f, 1),  // and back
                          near(1.02f, 1), near(1.015f, 1), near(1.01f, 1), near(1.005f, 1), near(1, 1), near(1, 1)));
}

TEST_F(WalkerTest, OthersFadeInAndGoOnceTheyAreThere) {
  LeaveTheStreets();
  auto* nav = MoveBase::Spawn<Nav>(Model("Villager"), Root());
  // Held apart from the walker, because the figure is still examined after it has left the street.
  const Ref<SceneObject> figure = nav->Object();
  nav->SetRatio(0.01f);
  nav->Nodes = MoveBase::Way({{1, 1}, {2, 1}});
  nav->Initialize();
  const auto alpha = [&] { return figure->Get<ScenePicture>()->Alpha(); };
  EXPECT_EQ(alpha(), 0);
  Frames(25);
  // The first frame leaves it unseen, and the next 49 raise it evenly: after 25 frames 24 of 49
  // parts are done, after 50 it is opaque.
  EXPECT_NEAR(alpha(), 24 / 49.f, 1e-3f);
  Frames(25);
  EXPECT_EQ(alpha(), 1);
  // That makes 101 frames: one at the start and a hundred of 0.01 over a way of length 1. It has
  // arrived but still belongs to the street; one more frame takes it away.
  Frames(51);
  EXPECT_NEAR(figure->Position().x, 2, 1e-5f);
  EXPECT_EQ(figure->Parent(), Root());
  Frames(1);
  EXPECT_FALSE(figure->ActiveSelf());
  EXPECT_NE(figure->Parent(), Root());
}

TEST_F(WalkerTest, AColumnKeepsItsDistance) {
  LeaveTheStreets();
  // The table of paths is shared and static, so the entry is erased at the end. Asking for
  // "Column" as well as "column" shows that upper and lower case don't matter.
  PatrolPath::paths["column"] = MoveBase::Way({{0, 0}, {0.7f, 0}, {0.7f, 3}});
  PatrolMgr::Instance()->CreateMultiAnim(3, "Column", "Villager", false);
  std::vector<std::pair<float, float>> ends;
  for (Patrol* patrol : Walking<Patrol>()) ends.push_back({patrol->Nodes->front().x, patrol->Nodes->back().y});
  using testing::FloatEq, testing::Pair;
  // Followers start 0.2 further along the first street and end 0.2 beyond the one before, so all
  // have equally far to go: 0 to 3, 0.2 to 3.2, 0.4 to 3.4.
  EXPECT_THAT(ends, ElementsAre(Pair(FloatEq(0), FloatEq(3)), Pair(FloatEq(0.2f), FloatEq(3.2f)),
                                Pair(FloatEq(0.4f), FloatEq(3.4f))));
  LeaveTheStreets();
  PatrolMgr::Instance()->CreateMultiAnim(9, "column", "Villager", false);  // longer than its first street
  // Starts at 0, 0.2, 0.4 and 0.6 fit on a first street of 0.7; a fifth at 0.8 wouldn't, so the
  // rest of the nine are dropped.
  EXPECT_EQ(Walking<Patrol>().size(), 4u);
  PatrolPath::paths.erase("column");
}

TEST_F(WalkerTest, TheTableSaysWhoWalks) {
  const auto range = std::exchange(Random::Range, [](int low, int) { return low; });  // group 4 has the guide
  // The columns that these cases leave alone. It also closes the brace that row() opens.
  const std::string rest =
      " Name:\"\" Type:1 Resource1:\"\" Dialog:\"\" ClickFunc:0 ClickDialog:\"\" IsCollide:0 "
      "CollidePriority:0 Layout:0 }\n";
  // Replaces the whole table and loads it onto empty streets, so that a result counts this table's
  // patrols alone and not those of the call before.
  const auto walkers = [&](const std::string& rows) {
    LeaveTheStreets();
    Rows<CityAnimationTable>(rows);
    PatrolMgr::Instance()->Load();
    Do("advance 0.1");
    return Walking<Patrol>().size();
  };
  const auto row = [&](int id, const char* who, int road, int count) {
    return Format("row{{ ID:{0} Resource2:\"{1}\" Road:{2} Num:{3}", id, who, road, count) + rest;
  };
  const std::string first = row(1, "Villager", 1, 1);
  // One villager, none from the row with Num 0, and three patrolmen make four.
  EXPECT_EQ(walkers(first + row(2, "Villager", 2, 0) + row(3, "PatrolMan", 4, 3)), 4u);
  EXPECT_EQ(walkers(first + row(2, "Villager", 99, 1) + row(3, "Villager", 2, 1)), 1u);  // nobody after a wrong row
  // A figure that can't be made ends the load just as an unknown road does: the good third row
  // isn't reached.
  EXPECT_EQ(walkers(first + row(2, "Dragon", 2, 1) + row(3, "Villager", 2, 1)), 1u);

  const auto guide = [] { return World::FindTagged("Guide"); };
  // The guide needs row 4 and a full group: three men bring none, four do, and four from row 5
  // don't.
  walkers(row(4, "PatrolMan", 4, 3));
  EXPECT_FALSE(guide());
  walkers(row(4, "PatrolMan", 4, 4));
  ASSERT_TRUE(guide());
  // The guide's mark hangs on one of the walkers, which itself stands directly below the root.
  EXPECT_EQ(guide()->Parent()->Parent(), Root());
  PatrolMgr::Instance()->RemoveGuideHeardObj();
  Frames(2);
  EXPECT_FALSE(guide());
  walkers(row(5, "PatrolMan", 4, 4));
  EXPECT_FALSE(guide());
  // With this many guides already heard there is nothing left to tell, so the same row now brings
  // none.
  SetDataMgr::Instance()->systemSetInfo()->set_guide_num(5);  // all of them
  walkers(row(4, "PatrolMan", 4, 4));
  EXPECT_FALSE(guide());
  Random::Range = range;
}

// Figures go from hand to hand through the pool: villagers on their way in, patrols on the next visit.
TEST_F(WalkerTest, NobodyStandsFrozenAfterATrip) {
  const size_t patrols = Walking<Patrol>().size();
  EXPECT_GT(patrols, 10u);
  // The second round meets figures that the first one has already used and handed back.
  for (int visit = 0; visit < 2; ++visit) {
    AppFacade::Instance()->SendNotification(NotifyPublic::WORKER_IN, Vec3{4, 2, 0});
    Frames(5);  // five have come, hardly to be seen yet
    EXPECT_GE(Walking<Nav>().size(), 4u);
    Visit(NotifyPublic::GoToMap, "Map");
    EXPECT_FALSE(World::FindComponent<Nav>());
    EXPECT_FALSE(World::FindComponent<Patrol>());
    Visit(NotifyPublic::GoToCity, "City");
    EXPECT_EQ(Walking<Patrol>().size(), patrols);
    std::vector<Vec3> before;
    for (Patrol* patrol : Walking<Patrol>()) {
      // Villagers begin at alpha 0. A figure taken over halfway through its fading would stay
      // faint as a patrol unless it is made opaque again.
      EXPECT_EQ(patrol->Object()->Get<ScenePicture>()->Alpha(), 1);
      before.push_back(patrol->Object()->Position());
    }
    Do("advance 0.5");
    for (size_t i = 0; i < before.size(); ++i) EXPECT_NE(Walking<Patrol>()[i]->Object()->Position(), before[i]);
  }
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(WalkerTest, WorkersComeFromAllSidesAndLeave) {
  LeaveTheStreets();
  const Vec3 farm{4, -2, 0};
  for (const bool isIn : {true, false}) {
    AppFacade::Instance()->SendNotification(isIn ? NotifyPublic::WORKER_IN : NotifyPublic::WORKER_OUT, farm);
    Do("advance 0.3");
    const auto workers = Walking<Nav>();
    ASSERT_EQ(workers.size(), 8u);
    for (Nav* worker : workers) {
      // Those who come start on a circle of radius 2 around the farm, those who go end on it.
      const Vec3 aside = isIn ? worker->Nodes->front() : worker->Nodes->back();
      EXPECT_NEAR(std::hypot(aside.x - farm.x, aside.y - farm.y), 2, 1e-4f);
    }
    Do("advance 4");
    EXPECT_THAT(Walking<Nav>(), IsEmpty());
  }
  // A position of all zeros counts as missing: an error is logged and nobody sets out.
  AppFacade::Instance()->SendNotification(NotifyPublic::WORKER_IN, Vec3());
  EXPECT_THAT(errors, ElementsAre("ResNavMediator HandleNavToResField() vEndPos is null!"));
}

TEST_F(WalkerTest, SoldiersGoToTheParadeGround) {
  LeaveTheStreets();
  const auto train = [](BuildType type) {
    AppFacade::Instance()->SendNotification(NotifyPublic::NAV_TO_TROOPDETAILS, type, Vec3{5.6f, 1.5f, 0});
  };
  Tell(Building(501, 1103, 1101));  // the archers' range stands between them
  train(BuildType::Chariot);
  Do("advance 0.1");
  ASSERT_EQ(Walking<Nav>().size(), 1u);
  const auto& way = *Walking<Nav>()[0]->Nodes;
  // A straight walk has two points, so more than two means a way around something.
  EXPECT_GT(way.size(), 2u);
  const auto* range = CityMgr::GetEntityByPID(1101)->Model->Get<BoxShape>();
  // Samples the stretches in steps of a tenth, since a line can cut through the range although
  // both its ends lie outside. The points are turned into the range's own coordinates, in which
  // its box is measured.
  for (size_t i = 1; i < way.size(); ++i)
    for (float part = 0; part <= 1; part += 0.1f) {
      const Vec3 local = range->Object()->ToLocal(Lerp(way[i - 1], way[i], part));
      EXPECT_FALSE(range->Contains({local.x, local.y}));
    }
  EXPECT_EQ(way.back().x, CityMgr::GetEntitySingle(BuildType::TroopDetails)->EntityVO()->Position.x);
  EXPECT_NEAR(Walking<Nav>()[0]->Object()->LocalScale().x, 0.6f, 1e-5f);

  LeaveTheStreets();
  train(BuildType::Infantry);  // he leaves the city before the way is found
  // The way is found later than it is asked for, so an answer that comes after leaving must not
  // put a soldier on the street.
  AppFacade::Instance()->SendNotification(NotifyPublic::EXIT_CITY_SCENE);
  Do("advance 0.1");
  EXPECT_THAT(Walking<Nav>(), IsEmpty());
  CityMgr::DestroyEntity(CityMgr::GetEntitySingle(BuildType::TroopDetails));
  // Only the message of the next order shall count.
  errors.clear();
  train(BuildType::Infantry);
  EXPECT_THAT(errors, ElementsAre("NavMediator HandleNavToParade() CityEntity Is Null Infantry"));
}

TEST_F(WalkerTest, TheDepotSendsSomebodyEveryNowAndThen) {
  const auto range = std::exchange(Random::Range, [](int low, int) { return low; });
  // The depot has to start afresh with the fixed draw, hence the trip out and back.
  Visit(NotifyPublic::GoToMap, "Map");
  Visit(NotifyPublic::GoToCity, "City");
  const auto count = [] {
    return std::ranges::count_if(Walking<Nav>(), [](Nav* nav) { return nav->Object()->Name() == "DepotWorker"; });
  };
  EXPECT_EQ(count(), 1);
  Do("advance 8");
  EXPECT_EQ(count(), 1);
  Do("advance 3");  // ten seconds after the first
  EXPECT_EQ(count(), 2);
  Random::Range = range;
}

// ---- animals ----

TEST_F(WalkerTest, TheLionRestsBetweenItsTricks) {
  // Both sides of the borders: up to 100 it attacks, up to 900 it idles, from 901 it jumps, from
  // 951 it is at leisure, from 1151 it roars.
  for (auto [number, clip] : {std::pair(1, "Attack"),
                              {100, "Attack"},
                              {101, "Idel"},
                              {900, "Idel"},
                              {901, "Jump"},
                              {951, "Leisure"},
                              {1150, "Leisure"},
                              {1151, "Roar"},
                              {1159, "Roar"}})
    EXPECT_STREQ(CityLionController::Draw(number).name, clip) << number;

  // The upper end is exclusive, so high - 1 is the largest number that can be drawn.
  const auto range = std::exchange(Random::Range, [](int, int high) { return high - 1; });  // it roars
  UserDataMgr::Instance()->SetIsLockLion(false);
  GlobalEventMgr::Instance()->Broadcast(CityNotifyPublic::CITY_LION_CHANGE_LOCK, true);
  SceneObject* lion = World::Find("Lion");
  ASSERT_TRUE(lion);
  std::vector<std::string> clips;
  lion->GetBelow<ModelAnimator>()->onState.Add([&](std::string clip) { clips.push_back(clip); });
  Do("advance 11");
  EXPECT_THAT(clips, ElementsAre("Roar", "Idel", "Roar", "Idel"));
  Random::Range = range;
}

TEST_F(WalkerTest, TheLionIsThereWhileItIsAtHomeAndMayBe) {
  const auto lock = [](bool isLocked) {
    UserDataMgr::Instance()->SetIsLockLion(isLocked);
    // The message says whether the lion is free, the opposite of the stored flag. The flag is set
    // first.
    GlobalEventMgr::Instance()->Broadcast(CityNotifyPublic::CITY_LION_CHANGE_LOCK, !isLocked);
  };
  lock(false);
  SceneObject* lion = World::FindComponent<CityLionController>()->Object();
  auto& goes = LionDataCenter::Instance()->OnLionLocationChange;
  goes(3);
  EXPECT_FALSE(lion->ActiveSelf());
  goes(0);
  EXPECT_TRUE(lion->ActiveSelf());
  lock(true);
  EXPECT_FALSE(lion->ActiveSelf());
  // The event is raised by hand. Had the locked lion still heard it, it would stay hidden after
  // the unlocking below.
  goes(3);  // nobody listens while it is locked
  lock(false);
  EXPECT_TRUE(lion->ActiveSelf());
}

TEST_F(WalkerTest, ADragonFliesRoundAndRound) {
  const SceneObject* dragon = World::Find("Dragon");
  const auto* wings = dragon->Get<ModelAnimator>();
  const float tick = 1 / 60.f;
  std::set<bool> beats;
  float nearest = INFINITY;
  for (int frame = 0; frame < 45 * 60; ++frame) {
    const Vec3 from = dragon->Position();
    Frames(1);
    const float way = (dragon->Position() - from).Length();
    // At sixty frames a second this allows one unit a frame, so a leap from the end of the round
    // to its start would fail.
    ASSERT_LE(way, 60 * tick + 0.01f) << frame;  // units a second
    // The dragon's own z is put in, so that only the distance across the picture counts.
    nearest = std::min(nearest, (dragon->Position() - Vec3{1.9f, 5, dragon->Position().z}).Length());
    beats.insert(wings->GetBool("isFly"));
  }
  EXPECT_LT(nearest, 3);  // it comes over the castle
  // Both values of the flag were seen: it beats its wings at times and glides at others.
  EXPECT_EQ(beats.size(), 2u);
}

}  // namespace
}  // namespace KorvGame
