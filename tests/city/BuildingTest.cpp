// Buildings follow what the server says of them.

#include "CityTest.h"
#include "city/CitySceneController.h"
#include "city/CitySceneLoadMgr.h"
#include "city/buildings/CityFSMComponent.h"
#include "config/CityTables.h"
#include "config/TableDataMgr.h"
#include "core/NotifyPublic.h"
#include "engine/SceneParts.h"
#include "model/city/CityEntityMapping.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "net/FromAbove.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {
namespace {

using enum CityState;

// Sends building records to the city as the server would and checks what becomes of them. Tell()
// delivers a record; the tests then look at the entity on the plot, at the plot's own object, at
// the records in ServerDataMgr and at the notifications gathered in heard. That list goes on
// growing, so Heard() is called to empty it just before the step that matters. A record's config
// number is its kind times 100 plus its level: 1905 is kind 19 at level 5.
constexpr int kCastle = 101, kFarm = 301;  // plots

class BuildingTest : public CityTest {
 protected:
  // Follows the entity without a check, so something must stand on the plot.
  static CityEntityVO& At(int plot) { return *CityMgr::GetEntityByPID(plot)->EntityVO(); }
  // A plot's own object is active as long as nothing is built there.
  static bool IsFree(int plot) { return CityMgr::GetArea(plot)->Object()->ActiveSelf(); }
};

// What is shown before decides whether the client has missed a phase.
TEST_F(BuildingTest, TheServersStateIsReadBesideWhatIsShown) {
  // There has to be an entity on the plot, because the cases below overwrite what it shows.
  Tell(Building(501, 1905, kFarm));
  struct Case {
    CityState shown;  // Null: another plot, where nothing stands
    int shownLevel, state, level;
    CityState expected;
    std::optional<std::pair<int, int>> progress = {};  // total, passed
    int kind = 19;
    bool isLocked = false;
  };
  // A normal building at level 5 that gets level 6 has missed the work, so the upgrade is made up
  // for at once. If the upgrade was already shown, the same record simply ends it as Normal. On an
  // empty plot level 1 counts as just constructed, while level 2 is taken as it is.
  for (const Case& c : std::initializer_list<Case>{
           {Normal, 5, 0, 5, Normal},
           {Normal, 5, 0, 6, UpgradeImmediate},
           {Product, 5, 4, 6, UpgradeImmediate},
           {Upgrade, 5, 0, 6, Normal},
           {Harvest, 5, 4, 6, Product},
           {Null, 0, 0, 1, ConstructImmediate},
           {Null, 0, 0, 2, Normal},
           {Null, 0, 1, 0, Construct},
           {Normal, 3, 1, 3, Upgrade},
           {Normal, 5, 8, 5, Harvest},
           {Normal, 5, 12, 5, Normal},  // a number, not two flags
           {Normal, 5, 3, 5, Normal},
           {Normal, 5, -1, 5, Normal},
           {Normal, 5, 2, 5, DismantleImmediate, {{0, 0}}},
           {Normal, 5, 2, 5, Null, {{300, 300}}},
           {Normal, 5, 2, 5, Dismantle, {{300, 100}}},
           {Normal, 5, 2, 5, Dismantle},
           {Null, 0, 2, 5, Dismantle, {{300, 300}}},
           {Normal, 5, 4, 5, Lock, {}, 19, true},
           {Normal, 5, 4, 5, Product, {}, 35, true},  // the gold mine works while it is locked
       }) {
    // Where nothing is to be shown, the record names the next plot, 302, which is empty. The
    // values written into the farm below then play no part.
    BuildInfo info = Building(501, c.kind * 100 + c.level, c.shown == Null ? kFarm + 1 : kFarm, c.state);
    info.set_is_locked(c.isLocked);
    // Progress decides how a dismantling is read: a total of 0 means at once, 100 of 300 is under
    // way, and 300 of 300 leaves nothing. On a plot where nothing was shown even the finished one
    // is read as Dismantle.
    if (c.progress) {
      info.mutable_building_progress()->set_begin_time(1);
      info.mutable_building_progress()->set_total_time(c.progress->first);
      info.mutable_building_progress()->set_pass_time(c.progress->second);
    }
    At(kFarm).State = c.shown;
    At(kFarm).Level = c.shownLevel;
    // The state is only worked out here, not applied, so no case changes the ground for the next.
    EXPECT_EQ(EnumName(CityUtil::AnalyticState(info, BuildType(c.kind), c.level)), EnumName(c.expected))
        << EnumName(c.shown) << " " << c.shownLevel << " gets " << c.state << " " << c.level;
  }
}

TEST_F(BuildingTest, TheCastleGrows) {
  const int castle = At(kCastle).ServerID();
  Tell(Building(castle, 105, kCastle));
  // A building at work keeps the config number of its old level; the new one comes with the record
  // that ends the work.
  Tell(Building(castle, 105, kCastle, BuildInfo::BUILDING, 60));
  EXPECT_EQ(At(kCastle).State, Upgrade);
  Heard();
  Tell(Building(castle, 106, kCastle));
  // The order counts as well as the names: completion is told before the castle's new level, and
  // both before the general update.
  EXPECT_THAT(heard,
              ElementsAre("add_modify_res_field_data", "BUILD_UPGRADE_COMPLETE", "CASTLE_LEVEL_UP", "UPDATE_BUILD_PUSH",
                          "UpdateBuildInfo", "toast_heal_finish", "build_state_info_update_tips"));
  EXPECT_EQ(At(kCastle).State, Normal);
  EXPECT_EQ(CityMgr::GetEntityByPID(kCastle)->Model->Get<Engine::ScenePicture>()->SpriteName(), "Build_Castle2");
  EXPECT_EQ(UserDataMgr::Instance()->CastleLv(), 6);
  EXPECT_THAT(errors, IsEmpty());
}

// Of kinds that work, and of those that only yield; hospitals have sparks while somebody lies there.
TEST_F(BuildingTest, WhatGoesOnIsSeenAndTold) {
  struct Case {
    int kind, level, state;
    bool isLocked;
    const char* effect;  // "": none
    std::vector<std::string> told;
    bool isHurt = false;
  };
  const std::vector<std::string> none, work{"BUILD_PRODUCT"}, built{"BUILD_CONSTRUCT"}, raised{"BUILD_UPGRADE"};
  // The first two rows differ in level: work at level 0 is a construction, work at level 3 an
  // upgrade, and each has its own effect and notification.
  for (const Case& c : std::initializer_list<Case>{{19, 0, 1, false, "BuildWork06", built},
                                                   {10, 3, 1, false, "BuildWork05", raised},
                                                   {10, 3, 0, false, "BuildIdle", none},
                                                   {10, 3, 0, true, "", none},
                                                   {23, 3, 0, false, "BuildIdle", none},
                                                   {23, 3, 0, false, "EF_healspark_1", none, true},
                                                   {19, 3, 0, false, "", none},
                                                   {19, 3, 4, false, "", none},
                                                   {35, 3, 4, true, "", none},
                                                   {35, 3, 4, false, "", work},
                                                   {10, 3, 4, false, "", work}}) {
    SCOPED_TRACE(Format("{0} {1} {2}", c.kind, c.state, c.isLocked));
    // Set before the record comes, because the hospital's effect depends on it, and before the
    // list is emptied, so that nothing it may send is counted.
    UserDataMgr::Instance()->SetIsOwnHurtSoldier(c.isHurt);
    Heard();
    BuildInfo info = Building(501, c.kind * 100 + c.level, kFarm, c.state, 600);
    info.set_is_locked(c.isLocked);
    Tell(info);
    std::string effects;
    const SceneObject* building = At(kFarm).EntityTrans.Get();
    // The names found are strung together, so an effect that was left beside the right one spoils
    // the comparison.
    for (const char* name : {"BuildWork05", "BuildWork06", "BuildIdle", "EF_healspark_1"})
      if (building->Find(name)) effects += name;
    EXPECT_EQ(effects, c.effect);
    // Keeps what begins with BUILD_ in capitals. UPDATE_BUILD_PUSH and
    // build_state_info_update_tips come with other updates too and would hide the difference.
    std::erase_if(heard, [](auto& name) { return !name.starts_with("BUILD_"); });
    EXPECT_EQ(heard, c.told);
    // A dismantling with no duration clears the plot, so the next row starts on empty ground with
    // the same id.
    Tell(Building(501, c.kind * 100 + c.level, kFarm, BuildInfo::DISMANTLING, 0));
  }
}

TEST_F(BuildingTest, WorkThatWasCalledOffIsNoSuccess) {
  using testing::Contains, testing::Not, testing::EndsWith;
  const int castle = At(kCastle).ServerID();
  Tell(Building(castle, 101, kCastle, BuildInfo::BUILDING, 60));
  Heard();
  // The work ends and the level is still 1, which is how a cancelled upgrade looks. Nothing may be
  // told as completed.
  Tell(Building(castle, 101, kCastle));
  EXPECT_EQ(At(kCastle).State, Normal);
  EXPECT_THAT(heard, Not(Contains(EndsWith("COMPLETE"))));
  EXPECT_THAT(heard, Not(Contains("CASTLE_LEVEL_UP")));

  Tell(Building(501, 1900, kFarm, BuildInfo::BUILDING, 60));
  EXPECT_FALSE(IsFree(kFarm));
  Heard();
  // The farm was still at level 0, so calling off its construction takes it away altogether.
  Tell(Building(501, 1900, kFarm, BuildInfo::DISMANTLING, 0));
  EXPECT_THAT(heard, Not(Contains(EndsWith("COMPLETE"))));
  EXPECT_THAT(heard, Contains("remove_res_field_data"));
  // It has to vanish in three places: the entity in the scene, the server's record, and the plot,
  // which becomes free.
  EXPECT_FALSE(CityMgr::GetEntityByPID(kFarm));
  EXPECT_FALSE(ServerDataMgr::Instance()->GetBuildInfo(kFarm));
  EXPECT_TRUE(IsFree(kFarm));
}

TEST_F(BuildingTest, WhatIsGoneStaysGoneOnTheNextVisit) {
  // The ids follow the plots: 501 on 301, 502 on 302 and 503 on 303. So 201 + kFarm below is the
  // building on the second plot.
  for (int plot : {kFarm, kFarm + 1, kFarm + 2}) Tell(Building(200 + plot, 1801, plot));
  const size_t before = CityMgr::GetAllEntity().size();
  Tell(Building(200 + kFarm, 1801, kFarm, BuildInfo::DISMANTLING, 0));  // while he sees it
  Visit(NotifyPublic::GoToMap, "Map");
  // Leaving the city takes down the entities, while the records stay in ServerDataMgr and go on
  // being updated.
  EXPECT_THAT(CityMgr::GetAllEntity(), IsEmpty());
  Heard();
  Tell(Building(201 + kFarm, 1801, kFarm + 1, BuildInfo::DISMANTLING, 0));  // and while he is away
  Tell(Building(202 + kFarm, 1802, kFarm + 2));
  // Away from the city each record tells these three things and nothing about a scene, even when
  // it removes a building.
  EXPECT_THAT(heard, ElementsAre("UpdateBuildInfo", "toast_heal_finish", "build_state_info_update_tips",
                                 "UpdateBuildInfo", "toast_heal_finish", "build_state_info_update_tips"));

  Heard();
  Visit(NotifyPublic::GoToCity, "City");
  EXPECT_THAT(heard, testing::Not(testing::Contains("remove_res_field_data")));  // it isn't torn down once more
  // One building went before the visit to the map and one during it; the third stayed and has
  // gained a level.
  EXPECT_EQ(CityMgr::GetAllEntity().size(), before - 2);
  EXPECT_TRUE(IsFree(kFarm) && IsFree(kFarm + 1) && !IsFree(kFarm + 2));
  EXPECT_EQ(At(kFarm + 2).Level, 2);
  EXPECT_EQ(ServerDataMgr::Instance()->GetBuildInfoListByBuildType(18).size(), 1u);
  EXPECT_THAT(errors, IsEmpty());
}

// The next building may come before the old one has left the scene.
TEST_F(BuildingTest, APlotChangesHandsWithinAFrame) {
  Tell(Building(501, 1901, kFarm));
  // Both pushes are handed over in one go, with no frame in between.
  services().With(UserDataMgr::Instance()->UserID(), [&](Services::Player& player) {
    for (const BuildInfo& info : {Building(501, 1901, kFarm, BuildInfo::DISMANTLING, 0), Building(502, 2001, kFarm)}) {
      PB::Proto::UpdateBuildPush push;
      *push.mutable_buildinfo() = info;
      player.Push(push);
    }
  });
  Do("advance 0.1");
  EXPECT_FALSE(CityMgr::GetEntityBySID(501));
  ASSERT_TRUE(CityMgr::GetEntityByPID(kFarm));
  EXPECT_EQ(At(kFarm).Type, BuildType::Sawmill);
  EXPECT_FALSE(IsFree(kFarm));
  // Clearing away 501 must not take the plot's record along, since that belongs to 502 by now.
  EXPECT_TRUE(ServerDataMgr::Instance()->GetBuildInfo(kFarm));
}

TEST_F(BuildingTest, IsFoundByPlotKindAndLevel) {
  // Ids 501, 502 and 503 go to plots 301, 302 and 303, with levels that are not in the same order.
  for (auto [id, level] : {std::pair(501, 3), {502, 7}, {503, 5}}) Tell(Building(id, 1900 + level, kFarm + id - 501));
  const auto ids = [](const std::vector<CityEntity*>& list) {
    std::vector<int> ids;
    for (CityEntity* entity : list) ids.push_back(entity->EntityVO()->ServerID());
    return ids;
  };
  EXPECT_THAT(ids(CityMgr::GetEntityMulti(BuildType::Farm)), ElementsAre(501, 502, 503));
  // With a bool the second argument asks for the highest or the lowest level; with an int it asks
  // for exactly that level, and null comes back if there is none.
  EXPECT_EQ(CityMgr::GetEntitySingle(BuildType::Farm, true)->EntityVO()->Level, 7);
  EXPECT_EQ(CityMgr::GetEntitySingle(BuildType::Farm, false)->EntityVO()->Level, 3);
  EXPECT_EQ(CityMgr::GetEntitySingle(BuildType::Farm, 5)->EntityVO()->ServerID(), 503);
  EXPECT_FALSE(CityMgr::GetEntitySingle(BuildType::Castle, 4));
  CityMgr::DestroyEntityBySID(501);
  EXPECT_EQ(CityMgr::GetEntitySingle(BuildType::Farm)->EntityVO()->ServerID(), 502);
  // Plot 301 is offered again as soon as its building is destroyed.
  EXPECT_EQ(CityMgr::GetAreaActive(3)->positionID, kFarm);
  EXPECT_THAT(ids(CityMgr::GetEntityMulti(BuildType::Smithy)), IsEmpty());
}

TEST_F(BuildingTest, ARecordThatTheTablesDontKnowIsRefused) {
  Tell(Building(501, 9901, kFarm));
  EXPECT_THAT(errors, testing::Contains("CreateCityEntity CityEntityVO Data Error ConfigID=9901"));
  EXPECT_TRUE(IsFree(kFarm));

  // A level whose kind isn't there, and work on one that has no next level.
  auto* kinds = TableDataMgr::GetTable<BuildTable>();
  // The table is written out again without kind 20 and read back in, so the level 2001 still
  // exists while its kind doesn't. The partial form of serializing doesn't insist on required
  // fields.
  PB::Table::BuildData others;
  for (auto& kind : kinds->GetAllData())
    if (kind->id() != 20) *others.add_buildpb() = *kind;
  ASSERT_TRUE(kinds->Decode(others.SerializePartialAsString()));
  Tell(Building(501, 2001, kFarm));
  EXPECT_TRUE(IsFree(kFarm));
  Tell(Building(502, 1930, kFarm, BuildInfo::BUILDING, 60));
  // Level 30 has nothing above it, yet the building itself is accepted and takes the plot.
  EXPECT_FALSE(IsFree(kFarm));
  // No expectation follows, for it is enough that this can be handled while such a building is at
  // work.
  Send(NotifyPublic::SHOW_WORKER);
  Do("advance 0.5");
}

TEST_F(BuildingTest, WishesOnTheWire) {
  // 258 is 1 * 256 + 2, so its two bytes differ and a wrong byte order would show in the frames.
  const auto before = Above::UserDataMgr::UserID.Fill([] { return 258; });
  CityProxy::Instance()->SendBuildHouseReq(19, 1203, false, 2);
  CityProxy::Instance()->SendUpgradeHouseReq(77, true, 4);
  Do("advance 0.1");
  Above::UserDataMgr::UserID.Fill(before);
  std::vector<std::string> sent;
  for (const Services::Frame& frame : services().Frames()) {
    // The services keep frames of both directions, so the answers and the client's other messages
    // are passed over.
    if (!frame.fromClient || (frame.id != 2700 && frame.id != 2704)) continue;
    std::string& hex = sent.emplace_back();
    for (uint8_t byte : frame.bytes) hex += Format("{0:X2} ", int(byte));
  }
  // Whole frames are compared, so a field that is left out, added or moved is noticed. The blank
  // at the end comes from the loop, which puts one after each byte.
  EXPECT_THAT(sent, ElementsAre("00 18 0A 8C 00 00 00 01 02 00 00 00 00 00 00 08 13 10 B3 09 18 02 20 00 ",
                                "00 15 0A 90 00 00 00 01 02 00 00 00 00 00 00 08 4D 10 01 18 04 "));
}

TEST_F(BuildingTest, ModelsAreReadyBeforeTheFirstView) {
  std::vector<std::string> told;
  // Both callbacks write into one list, which makes their order visible.
  CitySceneLoadMgr::Instance()->InitCityBuild([&](bool isGood) { told.push_back(isGood ? "done" : "failed"); },
                                              [&](int i, int n) { told.push_back(Format("{0}/{1}", i, n)); });
  Do("advance 0.1");
  ASSERT_GT(told.size(), 20u);
  // All entries but "done" are progress, so their number is the size less one. With 20 models
  // there are 21 entries, from "1/20" on.
  EXPECT_EQ(told[0], Format("1/{0}", told.size() - 1));
  // The last step of progress is told after "done", so whoever listens must not take "done" for
  // the final call.
  EXPECT_EQ(told[told.size() - 2], "done");
  EXPECT_EQ(std::ranges::count(told, "done"), 1);
}

}  // namespace
}  // namespace KorvGame
