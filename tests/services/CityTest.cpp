// A city by the game server's rules.

#include "ServerTest.h"
#include "config/AttrID.h"
#include "config/records/ItemRecords.pb.h"
#include "protocol/Bag.pb.h"
#include "protocol/City.pb.h"
#include "protocol/Items.pb.h"
#include "protocol/Lord.pb.h"
#include "protocol/ResField.pb.h"
#include "protocol/Session.pb.h"
#include "protocol/Soldiers.pb.h"
#include "protocol/Task.pb.h"
#include "protocol/Tech.pb.h"
#include "protocol/Wall.pb.h"
#include "services/Deeds.h"
#include "services/Items.h"
#include "services/Kingdom.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Soldiers.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using namespace Services;
using testing::ElementsAre, testing::IsEmpty, testing::Pair, testing::UnorderedElementsAre;

// Plays one player's city against the local game server and checks its rules by what the server
// answers, pushes and keeps. Requests go the way a client's would, while With reaches into the
// server's own state to set up what would take long to earn, past the rules and costs. Time moves
// with Pass, so work, harvests and boosts end at a known second. After a step, Told and ItemsTold
// give what was pushed, At and Count what the server holds, and error the fate of the last
// request.
constexpr int kFarmPlot = 301, kCastle = 101, kWalls = 4201, kMine = 201;  // plots
// The first opens a gold mine. One of the second takes 300 seconds off a building's time.
constexpr int kCore = 1103071, kFiveMinutes = 1101301;

class CityServerTest : public ServerTest {
 protected:
  void SetUp() override { Ask<EnterGameServerResp>(EnterGameServerReq()); }

  // With isAtOnce the building stands when the answer comes, and its workers are idle again.
  BuildInfo Build(BuildType kind, int plot, int workers = 1, bool isAtOnce = false) {
    BuildHouseReq ask;
    ask.set_build_type(int(kind));
    ask.set_build_pos(plot);
    ask.set_people_num(workers);
    ask.set_isatonce(isAtOnce);
    return Ask<BuildHouseResp>(ask).info();
  }
  // Requests name a building by its id, which is looked up from the plot here, so tests can go on
  // speaking of plots.
  void Upgrade(int plot, int workers = 1, bool isAtOnce = false) {
    UpgradeHouseReq ask;
    ask.set_id(At(plot).id());
    ask.set_people_num(workers);
    ask.set_isatonce(isAtOnce);
    Ask<UpgradeHouseResp>(ask);
  }
  // A request that names nothing but a building.
  template <class Answer, class M>
  Answer AskFor(int plot) {
    M ask;
    ask.set_id(At(plot).id());
    return Ask<Answer>(ask);
  }
  // The number is how many shall work there afterwards, not how many are added: 0 calls everybody
  // back.
  DispatchedPeopleResp Send(int plot, int workers) {
    DispatchedPeopleReq ask;
    ask.set_build_id(At(plot).id());
    ask.set_people(workers);
    return Ask<DispatchedPeopleResp>(ask);
  }
  // Sets the count outright and doesn't add to it. The comma gives the lambda a result, which With
  // hands back.
  void Hold(int item, int64_t count) {
    With([=](Player& p) { return p.Set(item, count), 0; });
  }
  // A config id is the kind times 100 plus the level: for a farm 1901 and level 4, 1901 / 100 *
  // 100 is 1900, and the result 1904. There must be a building on the plot, since the kind is
  // taken from it.
  void SetLevel(int plot, int level) {
    With([=](Player& p) {
      BuildInfo& building = p.Of<City>().buildings[plot];
      building.set_config_id(building.config_id() / 100 * 100 + level);
      return Changed(p), 0;
    });
  }
  // Gives the player the one core that opening costs, so a test can start without caring for his
  // bag.
  void OpenMine() {
    Hold(kCore, 1);
    UnlockBuildingReq open;
    open.set_id(At(kMine).id());
    open.set_item_id(kCore);
    open.set_num(1);
    Ask<UnlockBuildingResp>(open);
  }
  // An item that isn't on offer has the price 0, which callers must take for "not sold" and not
  // for "free".
  static int PriceOf(int item) {
    const auto& offers = Table<PB::Table::ShopData>().shoppb();
    const auto offer = std::ranges::find(offers, item, [](auto& row) { return row.propid().itemid(); });
    return offer == offers.end() ? 0 : offer->needitem().count();
  }
  // Buildings that the server told of, as "config state".
  std::vector<std::pair<int, int>> Told() {
    // In the order in which they came, with one entry for each push, so a building told of twice
    // shows twice.
    std::vector<std::pair<int, int>> told;
    for (auto& push : Heard<UpdateBuildPush>())
      told.emplace_back(push.buildinfo().config_id(), push.buildinfo().build_state());
    return told;
  }
  // These pushes carry the new count and not the change, so a later one for the same item replaces
  // the earlier.
  std::map<int, int> ItemsTold() {
    std::map<int, int> told;
    for (auto& push : Heard<UpdateItemPush>())
      for (auto& item : push.items()) told[item.item_id()] = item.count();
    return told;
  }
};

TEST_F(CityServerTest, ABuildingsWholeLife) {
  const int64_t food = Count(kFood);
  BuildInfo farm = Build(BuildType::Farm, kFarmPlot);
  // Kind 19 at level 0: the level rises when the work is done, not when it begins.
  EXPECT_EQ(farm.config_id(), 1900);
  EXPECT_EQ(farm.build_state(), BuildInfo::BUILDING);
  const int seconds = farm.building_progress().total_time();
  EXPECT_GT(seconds, 1);
  EXPECT_LT(Count(kFood), food);
  // The player starts with ten workers, and the one who builds moves from the idle to the busy.
  EXPECT_THAT(ItemsTold(), UnorderedElementsAre(Pair(kFood, Count(kFood)), Pair(kWood, Count(kWood)),
                                                Pair(kIdleWorkers, 9), Pair(kBusyWorkers, 1)));

  // One second short of the end nothing may be told yet; the next second brings exactly one push.
  Pass(seconds - 1);
  EXPECT_THAT(Told(), IsEmpty());
  Pass(1);
  EXPECT_THAT(Told(), ElementsAre(Pair(1901, BuildInfo::PRODUCING)));
  farm = Heard<UpdateBuildPush>()[0].buildinfo();
  EXPECT_FALSE(farm.has_building_progress());
  EXPECT_GT(farm.working_progress().total_time(), 0);
  EXPECT_EQ(farm.attrs_size(), 2);
  // Who built the farm is idle again and doesn't stay to work in it.
  EXPECT_THAT(ItemsTold(), UnorderedElementsAre(Pair(kIdleWorkers, 10), Pair(kBusyWorkers, 0)));

  // An upgrade that is called off gives half back; one that is hurried is there before its time.
  SetLevel(kCastle, 5);
  const int64_t before = Count(kFood);
  Upgrade(kFarmPlot, 1);
  // During an upgrade the building keeps its old level, 1901, and only its state changes.
  EXPECT_THAT(Told(), ElementsAre(Pair(1901, BuildInfo::BUILDING)));
  const int64_t cost = before - Count(kFood);
  AskFor<CancelBuildingResp, CancelBuildingReq>(kFarmPlot);
  EXPECT_THAT(Told(), ElementsAre(Pair(1901, BuildInfo::PRODUCING)));
  // The half is rounded down: of a cost of 15, 7 come back.
  EXPECT_EQ(Count(kFood), before - cost + cost / 2);
  // Nothing of the upgrade that was called off may come in later.
  Pass(100);
  EXPECT_THAT(Told(), IsEmpty());

  // A higher level takes longer to build, which leaves some time to be hurried.
  SetLevel(kFarmPlot, 4);
  Hold(kFood, 100000), Hold(kWood, 100000);
  Upgrade(kFarmPlot, 2);
  const int left = At(kFarmPlot).building_progress().total_time();
  ASSERT_GT(left, 10);
  UseItemofSpeedUpBuildingHouseReq hurry;
  hurry.set_id(farm.id());
  hurry.mutable_iteminfo()->set_item_id(kFiveMinutes);
  // Rounded up to whole items: 300 seconds need one, and 301 need two, as one would leave a second
  // to wait.
  hurry.mutable_iteminfo()->set_count((left + 299) / 300);
  const int64_t hourglasses = Count(kFiveMinutes);
  Ask<UseItemofSpeedUpBuildingHouseResp>(hurry);
  EXPECT_EQ(Count(kFiveMinutes), hourglasses - hurry.iteminfo().count());
  // This push carries the change, so what was spent comes as a negative number.
  EXPECT_EQ(Heard<UpdateIncItemPush>()[0].items(0).count(), -hurry.iteminfo().count());
  EXPECT_THAT(Told(), ElementsAre(Pair(1905, BuildInfo::PRODUCING)));

  AskFor<UnDispatchedAndDismantleResp, UnDispatchedAndDismantleReq>(kFarmPlot);
  EXPECT_THAT(Told(), ElementsAre(Pair(1905, BuildInfo::DISMANTLING)));
  EXPECT_TRUE(Heard<UpdateBuildPush>()[0].buildinfo().has_building_progress());
  // The plot is free at once, even while the old farm is shown as being taken down, and the new
  // one has an id of its own.
  EXPECT_NE(Build(BuildType::Farm, kFarmPlot).id(), farm.id());
  // The first stones are taken away again.
  AskFor<CancelBuildingResp, CancelBuildingReq>(kFarmPlot);
  EXPECT_THAT(Told(), ElementsAre(Pair(1900, BuildInfo::DISMANTLING)));

  // What gold finishes at once is announced as well: not as late as its first harvest.
  Build(BuildType::Farm, kFarmPlot, 1, /*isAtOnce=*/true);
  EXPECT_THAT(Told(), ElementsAre(Pair(1901, BuildInfo::PRODUCING)));
}

TEST_F(CityServerTest, WorkersAndHarvest) {
  Hold(kFood, 10000);
  Build(BuildType::Farm, kFarmPlot, 1, true);
  EXPECT_EQ(At(kFarmPlot).config_id(), 1901);
  // The first attribute is what the field yields in an hour.
  const auto speed = [this] { return At(kFarmPlot).attrs(0).value(); };
  const int alone = speed();
  Pass(3600);
  // An hour without workers gives just the hourly yield. The answer settles it at the old speed
  // before the new worker counts.
  EXPECT_EQ(Send(kFarmPlot, 1).cur_resource_num(), alone);
  // One worker adds a tenth: 100 an hour would become 110.
  EXPECT_EQ(speed(), alone * 11 / 10);
  EXPECT_EQ(At(kFarmPlot).worker_num(), 1);
  EXPECT_THAT(Told(), ElementsAre(Pair(1901, BuildInfo::PRODUCING)));

  // What it held stays, and more comes.
  Pass(1000);
  CollectResourceReq collect;
  collect.add_ids(At(kFarmPlot).id());
  const int64_t food = Count(kFood);
  const auto answer = Ask<CollectResourceResp>(collect);
  // The first hour at the old speed and 1000 seconds at the new: at 110 an hour the second part is
  // 110 * 1000 / 3600, or 30. Two are allowed for rounding.
  const int expected = alone + speed() * 1000 / 3600;
  EXPECT_NEAR(answer.reward(0).items(0).count(), expected, 2);
  EXPECT_EQ(Count(kFood), food + answer.reward(0).items(0).count());
  EXPECT_EQ(ItemsTold()[kFood], Count(kFood));
  EXPECT_EQ(Told().size(), 1u);
  // The field was emptied a moment ago, so there is nothing to give.
  EXPECT_EQ(Ask<CollectResourceResp>(collect).reward_size(), 0);

  // A field holds only so much, and what it holds is brought in before somebody builds there.
  Pass(100 * 3600);
  // The margin makes sure that a real harvest came in: it has to cover the cost of the upgrade and
  // two hours' yield besides.
  const int64_t before = Count(kFood) + 2 * speed();
  SetLevel(kCastle, 2);
  Upgrade(kFarmPlot, 3);
  EXPECT_GT(Count(kFood), before);
  EXPECT_EQ(At(kFarmPlot).worker_num(), 3);
  EXPECT_FALSE(At(kFarmPlot).has_working_progress());
  const int left = At(kFarmPlot).building_progress().total_time();
  Send(kFarmPlot, 1);
  // The work to be done stays the same, so one builder needs three times as long as three.
  EXPECT_NEAR(At(kFarmPlot).building_progress().total_time(), 3 * left, 2);
  Pass(3 * left + 1);
  EXPECT_EQ(At(kFarmPlot).config_id(), 1902);
  EXPECT_EQ(At(kFarmPlot).worker_num(), 1);

  ClearPeopleReq all;
  all.set_category(2);
  Ask<ClearPeopleResp>(all);
  EXPECT_EQ(At(kFarmPlot).worker_num(), 0);
  EXPECT_EQ(Count(kBusyWorkers), 0);
}

TEST_F(CityServerTest, AllWhoAreIdleGoToTheFields) {
  Hold(kFood, 10000);
  Hold(kWood, 10000);
  for (int plot : {kFarmPlot, kFarmPlot + 1}) Build(BuildType::Farm, plot, 1, true);
  const int64_t idle = Count(kIdleWorkers);
  // What both farms can take together. Either this or the number of idle workers is the limit.
  const int room = 2 * RowOf(Table<PB::Table::BuildLvData>().buildlvpb(), 1901).produceworkervol();
  ASSERT_GT(idle, 2);
  DispatchedAllPeopleReq all;
  all.set_dispatch_type(DispatchedAllPeopleReq::AVERAGE);
  Ask<PeopleNumResp>(all);
  PeopleNumReq ask;
  for (int plot : {kFarmPlot, kFarmPlot + 1}) ask.add_build_ids(At(plot).id());
  const auto people = Ask<PeopleNumResp>(ask).people_infos();
  ASSERT_EQ(people.size(), 2);
  EXPECT_EQ(people[0].value() + people[1].value(), std::min<int64_t>(idle, room));
  // An odd number can't be halved, so 7 would be shared out as 4 and 3.
  EXPECT_LE(std::abs(people[0].value() - people[1].value()), 1);
  EXPECT_EQ(Count(kIdleWorkers), idle - std::min<int64_t>(idle, room));
}

TEST_F(CityServerTest, WorkersAreNeitherMadeNorLost) {
  constexpr int kField = 302;
  // The sum that must hold throughout, wherever the workers are sent.
  const auto all = [this] { return Count(kIdleWorkers) + Count(kBusyWorkers); };
  With([](Player& p) { return MakeVeteran(p), 0; });
  SetLevel(kCastle, 16);
  const int64_t some = all();

  // Ten of those who worked in a field that is raised raise the walls meanwhile.
  Send(kField, 15);
  Upgrade(kField, 5);
  Upgrade(kWalls, int(Count(kIdleWorkers)));
  EXPECT_EQ(Count(kIdleWorkers), 0);
  // The field is finished while nobody is idle. Its fifteen can't all come back, as ten of them
  // are at the walls; giving it fifteen again would make ten workers out of nothing.
  AskFor<BuildAtOnceResp, BuildAtOnceReq>(kField);
  EXPECT_EQ(At(kField).worker_num(), 5);
  EXPECT_EQ(all(), some);

  // Ten are hired for two days, and everybody has work.
  AskFor<BuildAtOnceResp, BuildAtOnceReq>(kWalls);
  With([](Player& p) { return StartBuff(p, "Buff_Foreman"), 0; });
  EXPECT_EQ(all(), some + 10);
  std::map<int, int> room;
  // How many each building takes is noted first, because the list is used again at the end.
  With([&](Player& p) {
    for (auto& [plot, building] : p.Of<City>().buildings) room[plot] = LevelOf(building).produceworkervol();
    return 0;
  });
  // Send wants the total, so those already there are added to the idle, up to what the building
  // takes.
  for (auto [plot, most] : room) Send(plot, int(std::min<int64_t>(most, At(plot).worker_num() + Count(kIdleWorkers))));
  EXPECT_EQ(Count(kBusyWorkers), some + 10);
  // The hired ones leave although nobody is idle, so ten have to be taken from their work.
  Pass(2 * 86400);
  EXPECT_EQ(Count(kBusyWorkers), some);
  EXPECT_EQ(Count(kIdleWorkers), 0);
  int atWork = 0;
  for (auto [plot, most] : room) atWork += At(plot).worker_num();
  // The count of the busy and the workers in the buildings are kept apart, so both have to agree
  // after the ten have gone.
  EXPECT_EQ(atWork, some) << "whose time is over works nowhere";
}

TEST_F(CityServerTest, WorkersHelpForAsLongAsTheyAreThere) {
  constexpr int kBarracks = 1001, kUniversity = 1401;
  With([](Player& p) { return MakeVeteran(p), 0; });
  CreateSoldierReq train;
  train.set_build_id(At(kBarracks).id());
  train.set_soldier_id(2020001);
  train.set_num(50);
  ResearchTechReq learn;
  learn.set_build_id(At(kUniversity).id());
  learn.set_tech_id(201);
  Ask<CreateSoldierResp>(train);
  EXPECT_EQ(error, 0);
  Ask<ResearchTechResp>(learn);
  EXPECT_EQ(error, 0);
  for (auto [plot, speed] : {std::pair{kBarracks, "speed_train"}, {kUniversity, "speed_research"}}) {
    SCOPED_TRACE(speed);
    // The total time is asked for anew at each call, since it changes with the workers.
    const auto seconds = [&, plot = plot] { return At(plot).working_progress().total_time(); };
    const int alone = seconds();
    // Short work would hide the difference between helped and not helped in the rounding.
    ASSERT_GT(alone, 20);
    // Speeds are in ten-thousandths: 10000 is the plain speed, and what the building adds comes on
    // top.
    const double bonus = 10000 + At(plot).build_speed_attr();
    Send(plot, 10);
    EXPECT_EQ(error, 0);
    // With 100 seconds, a bonus of 10000 and 100 for each worker, ten workers give 100 * 10000 /
    // 11000, which is 90.9 and rounds up to 91.
    EXPECT_EQ(seconds(), int(std::ceil(alone * bonus / (bonus + 10 * Number(speed)))));
    Send(plot, 0);
    // The help ends with the workers and the old time returns. The tolerance is for having been
    // rounded up on the way.
    EXPECT_NEAR(seconds(), alone, 2);
  }
}

TEST_F(CityServerTest, WhatIsRefused) {
  // What is asked may include setting the stage, as Hold and SetLevel go past the requests and
  // leave the error alone.
  struct Case {
    const char* what;
    std::function<void()> ask;
    int error;
  };
  // The order matters: the first case fills up the food again for those after it, and from the
  // small wall on the castle has level 2. Eleven workers are one more than there are.
  const Case cases[] = {
      {"no food", [&] { Hold(kFood, 0), Build(BuildType::Farm, kFarmPlot), Hold(kFood, 5000); }, kNotEnoughItems},
      {"a plot of another kind", [&] { Build(BuildType::Farm, 1001); }, kBadRequest},
      {"no such plot", [&] { Build(BuildType::Farm, 399); }, kBadRequest},
      {"land under trees", [&] { Build(BuildType::Farm, 313); }, kBadRequest},
      {"a building stands there", [&] { Build(BuildType::Castle, kCastle); }, kBadRequest},
      {"the castle is too small", [&] { Build(BuildType::IronMine, kFarmPlot); }, kCastleTooSmall},
      {"too many workers", [&] { Build(BuildType::Farm, kFarmPlot, 11); }, kNoWorkers},
      {"too few workers", [&] { Build(BuildType::Farm, kFarmPlot, 0); }, kNoWorkers},
      {"a small wall", [&] { SetLevel(kCastle, 2), Upgrade(kCastle); }, kBadRequest},
      {"nothing is built there", [&] { AskFor<CancelBuildingResp, CancelBuildingReq>(kCastle); }, kGone},
      {"a castle can't be torn down", [&] { AskFor<DismantleBuildingResp, DismantleBuildingReq>(kCastle); },
       kBadRequest},
      {"a building that isn't there", [&] { Ask<CancelBuildingResp>(CancelBuildingReq()); }, kGone},
  };
  // Wood is what the first case doesn't lack. It must stay too: a price is taken whole or not at
  // all.
  const int64_t wood = Count(kWood);
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    c.ask();
    EXPECT_EQ(error, c.error);
    // A refusal is told to nobody but the one who asked, by its error, and leaves no half-made
    // building on the farm's plot.
    EXPECT_THAT(Told(), IsEmpty());
    EXPECT_EQ(Count(kWood), wood);
    EXPECT_FALSE(With([](Player& p) { return p.Of<City>().buildings.contains(kFarmPlot); }));
  }
}

TEST_F(CityServerTest, LandGoldMinesAndBoosts) {
  SetLevel(kCastle, 6);
  OpenPosGroupReq land;
  land.set_group_id(1);
  Hold(kFood, 100000), Hold(kWood, 100000);
  EXPECT_EQ(Ask<OpenPosGroupResp>(land).new_group_id(), 1);
  EXPECT_LT(Count(kFood), 100000);
  Ask<OpenPosGroupResp>(land);
  // Land that is open already can't be opened and paid for a second time.
  EXPECT_EQ(error, kBadRequest);
  // The same plot was refused as land under trees in the test above; opening the group is what
  // makes it usable.
  EXPECT_EQ(Build(BuildType::Farm, 313, 1, true).config_id(), 1901);
  // Who enters again is told which land he has opened.
  EXPECT_THAT(Ask<EnterGameServerResp>(EnterGameServerReq()).ext_pos_group(), ElementsAre(1));

  const auto boost = [this](int plot, int item) {
    UseItemOfGetBuffReq ask;
    ask.set_item_id(item);
    ask.set_object_type(kBuilding);
    ask.set_object_id(At(plot).id());
    Ask<UseItemOfGetBuffResp>(ask);
  };
  const int speed = At(313).attrs(0).value();
  // Doubles the yield for a day. After 86401 seconds, one more than that, the field is back at its
  // own speed.
  boost(313, 1102041);
  EXPECT_EQ(Heard<AddObjectBuffPush>()[0].buff(0).time().total_time(), 86400);
  EXPECT_EQ(At(313).attrs(0).value(), 2 * speed);
  Pass(86401);
  EXPECT_EQ(At(313).attrs(0).value(), speed);

  // One core opens a gold mine for a day; its steward brings the gold in as soon as it is full.
  SetLevel(kMine, 5);
  OpenMine();
  EXPECT_THAT(Told(), ElementsAre(Pair(3505, BuildInfo::PRODUCING)));
  GoldHarvestSetReq steward;
  // This request names the plot, unlike the harvest, which names the building's id.
  steward.set_id(kMine);
  steward.set_is_auto_harvest(true);
  Ask<GoldHarvestSetResp>(steward);
  const int64_t gold = Count(kGold);
  // Nobody has asked for a harvest, so gold that is here after 13 hours was brought in by the
  // steward.
  Pass(13 * 3600);
  EXPECT_GT(Count(kGold), gold);
  // Makes the day full, 13 and 11 hours: the vein is used up and the mine locked again.
  Pass(11 * 3600);
  EXPECT_GT(Count(kGold) - gold, PriceOf(kCore)) << "a day of it must be worth its vein";
  EXPECT_LT(Count(kGold) - gold, 300) << "and there are three";
  EXPECT_TRUE(At(kMine).is_locked());
  EXPECT_EQ(At(kMine).build_state(), BuildInfo::NONE_BUILD_STATE);
  Heard<GoldResBuildTotalOutputPush>();
  Ask<EnterGameServerResp>(EnterGameServerReq());  // the next day: its window still tells what it has given
  const auto yields = Heard<GoldResBuildTotalOutputPush>();
  ASSERT_EQ(yields.size(), 1u);
  // The window's total has to match what really reached the player, also after the mine has
  // closed.
  EXPECT_EQ(yields[0].outputs(0).total_num(), Count(kGold) - gold);
}

TEST_F(CityServerTest, AMineOfLevelOneIsWorthItsVeinToWhoEmptiesItOnceADay) {
  OpenMine();
  const int64_t gold = Count(kGold);
  // Half the vein's day, after which the player empties the mine once.
  Pass(12 * 3600);
  CollectResourceReq collect;
  collect.add_ids(At(kMine).id());
  Ask<CollectResourceResp>(collect);
  Pass(12 * 3600);
  EXPECT_TRUE(At(kMine).is_locked());
  // No second harvest is asked for. What has come in by the closing must still be more than a core
  // costs.
  EXPECT_GT(Count(kGold) - gold, PriceOf(kCore));
}

TEST_F(CityServerTest, ACastleMakesALord) {
  std::map<int, int> lord;
  // Entering once more makes the server push the lord's attributes again, this time where the test
  // can read them.
  Ask<EnterGameServerResp>(EnterGameServerReq());
  const auto push = Heard<PushAttributes>().at(0);
  for (auto& pair : push.attrs()) lord[pair.id()] = pair.value();
  EXPECT_EQ(lord[AttrID::BuildFreeTime], 300);
  EXPECT_EQ(lord[AttrID::BuildSpeed], 100);
  EXPECT_GT(lord[AttrID::BuildPower], 0);
  EXPECT_GT(lord[AttrID::Power], lord[AttrID::BuildPower]);  // his first soldiers count too

  Upgrade(kCastle, 1);
  // Everybody is counted, idle or not, because the builder is free again when the castle is done.
  const int workers = int(Count(kIdleWorkers) + Count(kBusyWorkers));
  // No time has passed, so the work must be short enough to be finished for nothing.
  AskFor<FreeCompleteBuildingResp, FreeCompleteBuildingReq>(kCastle);
  EXPECT_EQ(Heard<PushAttributes>().size(), 1u);
  // All who were there, the builder among them, and four more who come with the castle's new
  // level.
  EXPECT_EQ(Count(kIdleWorkers), workers + 4);
}

TEST_F(CityServerTest, DeedsTeachALord) {
  const auto exp = [this] { return With([](Player& p) { return p.Of<ShortPlayer>().exp(); }); };
  // Each deed is paired with the thing it was done to, because what it teaches depends on both.
  constexpr std::pair<Deed, int> kDeeds[] = {
      {Deed::Built, 110}, {Deed::Researched, 301}, {Deed::Hunted, 30205}, {Deed::Killed, 2020001}};
  for (auto [deed, what] : kDeeds) {
    const int before = exp();
    With([=](Player& p) { return Did(p, deed, 20, what), 0; });
    // The exp is compared after the clock has moved on by a second.
    Pass(1);
    EXPECT_GT(exp(), before) << what;
  }
}

TEST_F(CityServerTest, ATowerWearsDownTheWallsBesideItButForOnePoint) {
  // Asked anew each time, as the wall's state changes with the clock.
  const auto wall = [this] {
    WallReq ask;
    ask.set_build_id(At(kWalls).id());
    return Ask<WallResp>(ask).wall();
  };
  // Puts the castle within two tiles of a tower, or at some other place for this player, past the
  // rules of a move.
  const auto move = [this](bool isToTower) {
    With([=](Player& p) {
      Kingdom& world = Services::World(p);
      const Tile tower = world.All(ThingKind::Tower).front()->tile;
      return world.MoveCastle(p, isToTower ? world.FreeNear(tower, 2) : world.SomePlaceFor(p)), 0;
    });
  };
  EXPECT_FALSE(wall().is_in_restower());
  Pass(3600);
  const int whole = wall().wall_durable_num();
  move(true);
  EXPECT_TRUE(wall().is_in_restower());
  // Arriving beside the tower costs nothing yet; it is the time spent there that does.
  EXPECT_EQ(wall().wall_durable_num(), whole);
  Pass(600);
  // The tower takes a point every 5 seconds and mending gives one back every 30: in 600 seconds
  // 120 are lost and 20 regained, 100 fewer in all.
  EXPECT_EQ(wall().wall_durable_num(), whole - 600 / 5 + 600 / 30);
  Pass(86400);
  // A day of this would take 14400 points, but the last one stays, so a tower alone doesn't bring
  // the walls down.
  EXPECT_EQ(wall().wall_durable_num(), 1);
  move(false);
  Pass(300);
  EXPECT_FALSE(wall().is_in_restower());
  // Away from the tower mending goes on by itself: 10 points in 300 seconds, from 1 to 11.
  EXPECT_EQ(wall().wall_durable_num(), 1 + 300 / 30);
}

TEST_F(CityServerTest, FallenWallsAreWholeAndTheCityMoves) {
  const auto wall = [this] {
    WallReq ask;
    ask.set_build_id(At(kWalls).id());
    return Ask<WallResp>(ask).wall();
  };
  const auto place = [this] { return With([](Player& p) { return Services::World(p).CastleOf(p).tile; }); };
  const auto burnsOnMap = [this] {
    return With([](Player& p) { return Services::World(p).IsIn(Services::World(p).CastleOf(p), kBurningState); });
  };
  const Tile before = place();
  // Hits 0 to 8 leave the castle burning on the map. The tenth brings the walls down, and the fire
  // is out in the same moment.
  for (int hit = 0; hit < 10; ++hit) {
    With([](Player& p) { return SetWallOnFire(p), 0; });
    EXPECT_EQ(burnsOnMap(), hit < 9);
  }
  // The move itself comes a little later than the fall, so the clock has to go on before the place
  // is compared.
  Pass(1);
  EXPECT_NE(place(), before);
  EXPECT_FALSE(wall().is_fire());
  EXPECT_EQ(wall().wall_durable_num(), wall().wall_durable_max());
}

TEST_F(CityServerTest, NothingIsDearerInTheShopThanWhatItDoes) {
  constexpr int kSpeedUps[] = {1301, 1302, 1303, 1304, 1305};
  int compared = 0;
  for (auto& item : Table<PB::Table::ItemData>().itempb()) {
    const int price = PriceOf(item.id());
    // For what speeds things up, the worth is the gold that the same time would cost, rounded up;
    // for other items this part is 0.
    float worth = std::ranges::count(kSpeedUps, item.subtypes()) ? std::ceil(GoldForTime(item.itemval())) : 0;
    // What an item contains counts at its own shop price: three things at 5 make 15. Contents that
    // aren't sold add nothing, which makes the comparison stricter.
    for (auto& thing : item.params().items()) worth += float(PriceOf(thing.itemid()) * thing.count());
    // Left out is what isn't sold, and what has no worth that could be reckoned in gold.
    if (!price || !worth) continue;
    EXPECT_LE(price, worth) << item.name();
    ++compared;
  }
  // If the tables or the subtypes changed so that hardly anything was compared, the test would
  // otherwise pass without a word.
  EXPECT_GT(compared, 10);
}

// Somebody who looks in every few minutes: he takes what tasks give, raises his fields while they are cheap, then what
// the castle waits for, then the castle.
TEST_F(CityServerTest, ACityGrowsToTenWithinADay) {
  // Pairs of kind and plot. The castle comes last, so that what it needs is tried before it in the
  // same round.
  constexpr std::pair<int, int> kPlots[] = {{2, kWalls}, {3, 4301},  {6, 601},   {9, 901},    {10, 1001},
                                            {11, 1101},  {14, 1401}, {23, 2301}, {1, kCastle}};
  // Kinds for the twelve field plots in turn; 19 is the farm.
  constexpr int kFields[] = {19, 20, 19, 20, 21, 21, 22, 22, 21, 20, 19, 21};  // as soon as the castle allows
  const auto raise = [this](int kind, int plot) {
    // Everybody idle helps. With nobody idle one is still asked for, and the server refuses, as it
    // does for any number that isn't there.
    const int workers = int(std::max<int64_t>(Count(kIdleWorkers), 1));
    // An id of 0 means that nothing stands there yet, so it is built instead of raised.
    At(plot).id() ? Upgrade(plot, workers) : void(Build(BuildType(kind), plot, workers));
    return !error;
  };
  const auto isCheap = [this](int plot) {
    return With([plot](Player& p) {
      // Cheap is what leaves more than two thirds of each material: for a cost of 100 there must
      // be more than 300.
      const auto cost = NextOf(p.Of<City>().At(plot)).conitem().items();
      return std::ranges::all_of(cost, [&](auto& item) { return p.Count(item.itemid()) > 3 * item.count(); });
    });
  };
  // The index is the castle's level. Index 0 is unused and level 1 is there from the start, so the
  // size is the next level to wait for, and the loop ends once level 10 is noted.
  std::vector<int> minuteOfLevel{0, 0};
  for (int minute = 0, step = 1; minuteOfLevel.size() <= 10; minute += step, Pass(60 * step)) {
    // A day is the limit. The minutes printed show at which level the city got stuck.
    ASSERT_LT(minute, 24 * 60) << testing::PrintToString(minuteOfLevel);
    // He looks in every minute for the first hour and every five after that; the clock moves by
    // the same step.
    step = minute < 60 ? 1 : 5;
    const int castle = At(kCastle).config_id() % 100;
    if (castle == int(minuteOfLevel.size())) minuteOfLevel.push_back(minute);
    CollectResourceReq collect;
    for (int plot = kFarmPlot; plot < kFarmPlot + 12; ++plot)
      if (At(plot).id()) collect.add_ids(At(plot).id());
    Ask<CollectResourceResp>(collect);
    // The error is still that of the harvest at first. Then the recommended task is asked for anew
    // each time, as another follows the one rewarded, until the server refuses.
    for (RecvTaskRewardReq reward; !error;) {
      reward.set_id(Ask<TaskListResp>(TaskListReq()).recommend_task().cfg_id());
      Ask<RecvTaskRewardResp>(reward);
    }
    for (int i = 0; i < 12; ++i) {
      const int plot = kFarmPlot + i, config = At(plot).config_id();
      // An empty field is built whatever it costs. One that stands is raised if it is below the
      // castle's level and cheap, so fields don't eat up what the castle is waiting for.
      if (!config || (config % 100 < castle && isCheap(plot))) raise(kFields[i], plot);
    }
    // Config ids, that is kind and level in one, which the castle's next level asks for.
    const auto needs = With([](Player& p) { return NextOf(p.Of<City>().At(kCastle)).needbuild(); });
    // Other kinds are raised while they fall short: a need of 203 is kind 2 at level 3, and 202 or
    // an empty plot's 0 is less. The castle itself is tried each round, and the server refuses it
    // until its needs are met.
    for (auto [kind, plot] : kPlots)
      if (kind == 1 || std::ranges::any_of(
                           needs, [&, at = At(plot).config_id()](int need) { return need / 100 == kind && at < need; }))
        raise(kind, plot);
  }
}

}  // namespace
}  // namespace KorvGame
