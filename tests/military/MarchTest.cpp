// Troops are chosen, walk, fight and gather, and come home.

#include "MarchingTest.h"
#include "config/SoldierTables.h"
#include "engine/SceneParts.h"
#include "map/MapEntityMgr.h"
#include "map/MapMarchMgr.h"
#include "map/UVMoveTile.h"
#include "model/military/EditBattleMgr.h"
#include "model/military/MapMarchDataCenter.h"
#include "net/MailContentType.h"
#include "services/Items.h"
#include "services/Residents.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using Services::kFood, Services::kFree, Services::kGold, Services::World;
using testing::HasSubstr, testing::Not;

constexpr int kMilitia = 2020001, kRiders = 2010001, kRecallItem = 1102027;
// Controls of a soldier row are reached by adding to this path. Where there are several kinds of
// soldiers, it leads to one of their rows.
const std::string kRow = "March Panel/MarchScrollView/MarchGrid/SoldierTypeItem/Container/SoldierTypeGrid/ItemSoldier";
const std::string kQueueRow = "MarchQueue Panel/MarchQueueScrollView/Grid";

// A new player with his 100 soldiers, on bare ground.
class MarchTest : public MarchingTest {
 protected:
  // The city has to be entered before the castle's tile can be asked for. The clearing reaches 12
  // tiles, which takes in the places near home that the tests tap.
  void SetUp() override {
    EnterCity();
    home = CastleOf();
    Do(Format("server clear {0} {1} 12", home.x, home.y));
    GoToMap();
  }
  // The parameter comes in as a distance from home and goes out as the tile really used. FreeNear
  // may choose a neighbour, so callers must go by the result.
  Tile Put(int row, Tile away) {
    OnServer([&](Player& p) { away = World(p).Put(row, World(p).FreeNear(home + away, 1, 1)).tile; });
    return away;
  }
  void OpenForCamp() {
    Tap(home + Tile{7, 1});
    Choose("Occupy");
  }
  void OpenForHunt(Tile wolves) {
    Tap(wolves);
    Click("Monster Panel/widget/Table/bottom/attackBtn");
  }
  void Type(int count) { Do(Format("type \"{0}/InputNum\" {1}", kRow, count)); }
  void FollowFirstMarch() {
    Click(kQueueRow + "/Item/SpriteRedFlag");
    Do("advance 1");
  }
  // Builds a march as the server would announce it, with no march behind it on the server. The
  // rate is the part of the way already done, in ten-thousandths, as it stood at last_update_time,
  // which is now. A test may change any field before it hands the line over.
  static ArmyLine Line(int id, Tile from, Tile to, int total, int rate = 0) {
    ArmyLine line;
    line.set_id(id);
    line.mutable_from_pos()->set_x(float(from.x)), line.mutable_from_pos()->set_y(float(from.y));
    line.mutable_to_pos()->set_x(float(to.x)), line.mutable_to_pos()->set_y(float(to.y));
    line.mutable_progress()->set_total_time(total);
    line.mutable_progress()->set_line_pos_rate(rate);
    line.mutable_progress()->set_speed(1);
    line.mutable_progress()->set_last_update_time(TimeDataMgr::Instance()->ServerTime());
    line.set_client_action(int(MarchActionType::Attack));
    *line.mutable_soldiers() = Services::StacksOf({{kMilitia, 100}});
    return line;
  }
  // The opacity of each of its figures.
  static std::vector<float> Figures(int id) {
    // Figures are the children named after the march's id. The march must exist and have its scene
    // object, which one that was cleared out of view has not.
    std::vector<float> figures;
    for (SceneObject* node : MapMarchMgr::Instance()->GetMapMarch(id)->MarchRoot->EntityObj->Children())
      if (node->Name() == std::to_string(id)) figures.push_back(node->GetBelow<ScenePicture>()->Alpha());
    return figures;
  }

  // Set anew for each test; the other tiles are given relative to it.
  Tile home;
};

TEST_F(MarchTest, TheWayIsWalkedInStepsAndAnAssaultGivesWarning) {
  // At 10 a step, whole steps count in full and any remainder as half a step. (2, 2) is 2.83 away:
  // two steps and a half, 25. (4, 2) is 4.47 away: four and a half, 45. (3, 0) has no remainder
  // and takes 30.
  for (auto [to, seconds] : {std::pair{Vec2{2, 2}, 25}, {Vec2{4, 2}, 45}, {Vec2{3, 0}, 30}, {Vec2{0, 0}, 0}})
    EXPECT_EQ(MapMarchDataCenter::CalcDistanceTime({0, 0}, to, 10), seconds);
  auto* choice = MapMarchDataCenter::Instance();
  choice->FlagSoldiersDic();
  // The way of one tile takes 5, but an attack on a player lasts at least 25, so that he is
  // warned. Six tiles take 30, which is above that floor and stands as it is.
  EXPECT_EQ(choice->CalcMoveArmyTime({0, 0}, {1, 0}, MarchWindowType::AttackPlayer), 25);
  EXPECT_EQ(choice->CalcMoveArmyTime({0, 0}, {1, 0}, MarchWindowType::AttackMonster), 5);
  EXPECT_EQ(choice->CalcMoveArmyTime({0, 0}, {6, 0}, MarchWindowType::AttackPlayer), 30);
  // Changes the row of the loaded table itself. A tile now takes 12, which shows against the
  // monster, while the attack on a player stays at its floor of 25.
  const_cast<PB::Table::SoldierPB&>(*TableDataMgr::GetTable<SoldierTable>()->GetData(kMilitia)).set_speedser(12);
  EXPECT_EQ(choice->CalcMoveArmyTime({0, 0}, {1, 0}, MarchWindowType::AttackPlayer), 25);
  EXPECT_EQ(choice->CalcMoveArmyTime({0, 0}, {1, 0}, MarchWindowType::AttackMonster), 12);
}

TEST_F(MarchTest, ThirtyAreSentHurriedAndRecalled) {
  Do(Format("server give {0} 150", int(kGold)));
  // Read after the gift, so that the price below is measured as a difference and does not depend
  // on what a new player owns.
  const int64_t gold = Held(kGold);
  OpenForCamp();
  Type(30);
  // The totals follow from the 30 chosen: 2 for each soldier make 60, and 8 for each make 240.
  EXPECT_EQ(Total(1), "30/200");
  EXPECT_EQ(Total(2), "60");
  EXPECT_EQ(Total(3), "240");
  EXPECT_EQ(Total(4), "00:00:30");
  SetOut();
  EXPECT_EQ(Sent<CampReq>().at(0).soldiers(0).num(), 30);
  EXPECT_EQ(SoldiersAt(kFree), 70);
  ASSERT_EQ(Queue().size(), 1u);
  EXPECT_EQ(Queue()[0]->Progress->total_time(), 30);

  Click(kQueueRow + "/Item/ButtonFunction");
  Click("MarchSpeedUpBuy Panel/ScrollViewItemList/Grid/Item/BuyButton");
  EXPECT_THAT(Do("texts Toast"), HasSubstr("Used: Silver spurs"));
  // The spurs cost 50 and halve the time of the march, from 30 to 15.
  EXPECT_EQ(Held(kGold), gold - 50);
  EXPECT_EQ(Queue()[0]->Progress->total_time(), 15);
  Do("tap 360 40");
  Do("advance 1");

  FollowFirstMarch();
  Choose("Recall");
  Click("MarchRecallBuy Panel/SpriteButtonBuy");
  Confirm();
  // The recall turns the line round at once; the soldiers are free again when the way back has
  // ended.
  EXPECT_TRUE(MapMarchMgr::Instance()->GetLine(Queue().at(0)->TargetID)->IsBack);
  SkipPhase();
  EXPECT_TRUE(Queue().empty());
  EXPECT_EQ(SoldiersAt(kFree), 100);
  EXPECT_TRUE(MapMarchMgr::Instance()->IsCanRandMoveCity()) << "no line is left";
}

TEST_F(MarchTest, GoldThatJustPaysForARecallIsEnough) {
  OpenForCamp();
  SetOut();
  OnServer([](Player& p) {
    // The price is found by buying one: what is missing from 1000 afterwards is what it costs. If
    // 800 were left, the player would get exactly 200. No price is written here, so a change in
    // the tables does not break the test.
    p.Set(kGold, 1000);
    Services::TakeOrBuy(p, kRecallItem);
    p.Set(kGold, 1000 - p.Count(kGold));
  });
  FollowFirstMarch();
  Choose("Recall");
  Click("MarchRecallBuy Panel/SpriteButtonBuy");
  EXPECT_THAT(Do("texts MessageBoxNoTitleTwoButton"), HasSubstr(UIUtil::XLAT("AltarText11")));
  Confirm();
  // Nothing is left over, so the exact price was accepted and taken once.
  EXPECT_EQ(Held(kGold), 0);
}

TEST_F(MarchTest, NoControlChoosesMoreThanAMarchTakes) {
  // With the 100 he has, these make 300 soldiers, more than the 200 a march takes. Without such a
  // surplus the limit would not be tried.
  Do(Format("server soldiers {0} 150", kRiders));
  Do(Format("server soldiers {0} 50", kMilitia));
  OpenForCamp();
  EXPECT_EQ(Total(1), "200/200");
  Click(kRow + "/SliderContainer/DecreaseBtn");
  EXPECT_EQ(Total(1), "199/200");
  // The slider at its end means as many as may go, 200, and not all 300.
  Do("slide \"March Panel/ButtonContainer/SpriteConResBG/SliderFastSelect\" 1");
  EXPECT_EQ(Total(1), "200/200");
  Click(kRow + "/SliderContainer/IncreaseBtn");
  EXPECT_EQ(Total(1), "200/200");
  // Emptying this row leaves the 100 of the other kind.
  Type(0);
  EXPECT_EQ(Total(1), "100/200");
  // The row is held to the room that is left, 200 - 100 = 100, though more of its soldiers are at
  // home.
  Type(999);
  EXPECT_EQ(Total(1), "200/200");
  Click("March Panel/ButtonContainer/SpriteConResBG/ButtonFastSelect");
  EXPECT_EQ(Total(1), "200/200");
  // 200 of 300 is 66.7, which is shown rounded.
  EXPECT_EQ(Do("text \"March Panel/ButtonContainer/SpriteConResBG/LabelPercent\""), "67%") << "200 of 300";
  SetOut();
  EXPECT_EQ(SoldiersAt(kFree), 100);
}

TEST_F(MarchTest, MoreThanThereAreChoosesAllDigitByDigit) {
  OpenForCamp();
  // Each key is judged as it comes. With 5000 the row holds 5, then 50, then 500 is cut to 100,
  // and the last 0 must leave it at 100. A check at the end of typing alone would miss what
  // happens in between.
  for (auto [typed, chosen] : {std::pair{"9999", 100}, {"42", 42}, {"5000", 100}, {"007", 7}, {"101", 100}}) {
    // A click starts a new number: the 42 of the second round must not be added to the 100 of the
    // first.
    Click(kRow + "/InputNum");
    for (const char* digit = typed; *digit; ++digit) TouchSystem::Type({digit, 1});
    EXPECT_EQ(Total(1), Format("{0}/200", chosen)) << typed;
    EXPECT_EQ(Do("text \"" + kRow + "/InputNum\""), std::to_string(chosen)) << typed;
    // He has exactly 100 soldiers, so the percentage equals the number chosen.
    EXPECT_EQ(Do("text \"March Panel/ButtonContainer/SpriteConResBG/LabelPercent\""), Format("{0}%", chosen));
    Do("submit \"" + kRow + "/InputNum\"");
  }
}

TEST_F(MarchTest, ASavedPresetFillsTheWindow) {
  Do("send EDIT_BATTLE_MAIN");
  Do("advance 1");
  // The second set of the editor is what ButtonTwo calls up in the march window.
  Click("EditBattle Panel/containerBottom/secondBtn");
  const std::string input =
      "EditBattle Panel/mainSV/table/SoldierTypeItem/Container/SoldierTypeGrid/ItemSoldier/InputNum";
  Do("type \"" + input + "\" 42");
  Click("EditBattle Panel/containerBottom/confirmBtn");
  Click("EditBattle Panel/top/backBtn");
  OpenForCamp();  // with the same rows, out of the pool
  Click("March Panel/SpriteSquad/ButtonTwo");
  EXPECT_EQ(Total(1), "42/200");
  // No third set was saved, so its button has to empty the row and not leave the 42 standing.
  Click("March Panel/SpriteSquad/ButtonThree");
  EXPECT_EQ(Total(1), "0/200");
}

TEST_F(MarchTest, AnAttackOnAMonsterThatHasGoneDoesNotTurnIntoACamp) {
  const Tile wolves = Put(Services::kWolvesRow + 1, {4, 2});
  OpenForHunt(wolves);
  // Removed while the window is open, so the window still holds a target that is no longer there.
  OnServer([&](Player& p) { World(p).Remove(*World(p).At(wolves)); });
  Do("advance 8");  // they take their time to die
  SetOut();
  // The tile is bare ground by now, where a camp would be possible. Setting out must send neither
  // that nor the attack.
  EXPECT_TRUE(Sent<CampReq>().empty());
  EXPECT_TRUE(Sent<ConquestReq>().empty());
}

TEST_F(MarchTest, AHuntIsSeenToItsEndAndTheWoundedRideHome) {
  const Tile wolves = Put(Services::kWolvesRow + 1, {4, 2});
  // The same fight is reckoned beforehand with the server's own rules. Should the strength of
  // troops or wolves change, it shows here first, before the checks of time and wounded further
  // down.
  const auto fight = Ask([&](Player& p) {
    return Services::Fight(Services::SideOf(p.realm, {{.owner = p.id, .troops = {{kMilitia, 100}}}}),
                           Services::DefendersOf(p.realm, *World(p).At(wolves)));
  });
  EXPECT_TRUE(fight.hasAttackerWon);
  EXPECT_EQ(fight.rounds, 2);

  OpenForHunt(wolves);
  SetOut();
  const int id = Queue().at(0)->TargetID;
  // This reference does not keep the march alive: it turns empty when the march is destroyed,
  // which is checked below.
  const Ref<March> out = MapMarchMgr::Instance()->GetMapMarch(id);
  // Waits until the troop begins to fight, for the length of the walk is not what is tested here.
  Do("wait log 进入动作状态 30");
  Do("advance 2.6");
  // The way home bears the same id as the way out, so the id leads to the new march while the old
  // one is still fighting.
  const March* back = MapMarchMgr::Instance()->GetMapMarch(id);
  ASSERT_TRUE(out && back && back != out.Get()) << "the way home has come, and waits for the fight to end";
  // The new figures are there but invisible; otherwise the troop would be seen twice, fighting and
  // riding home.
  EXPECT_THAT(Figures(id), testing::ElementsAre(0, 0, 0, 0));
  Do("advance 1");
  EXPECT_FALSE(out);
  EXPECT_THAT(Figures(id), testing::ElementsAre(1, 1, 1, 1));

  EXPECT_EQ(Ask([](Player& p) { return Services::WoundedAway(p); }), 10);
  SkipPhase();
  EXPECT_EQ(SoldiersAt(kFree), 100) << "without a hospital they are well again";
  const MailMonsterInfo report = LastReport().monster_report();
  EXPECT_TRUE(report.is_win() && report.is_frist());
  ASSERT_EQ(report.first_reward().items_size(), 1);
  // The report promises a reward for the first win, and it has to be in the player's hands as
  // well.
  EXPECT_EQ(Held(report.first_reward().items(0).item_id()), 1);
  EXPECT_EQ(report.injured_soldier(), 10);
  EXPECT_GT(report.reward().items_size(), 0);
}

TEST_F(MarchTest, GatherersBringTheirLoadOrWhatTheyHadWhenRecalled) {
  const Tile field = Put(Services::kFieldRow + 101, {2, 4});
  // The same field serves both passes. With a load of 1000, the recalled troop brings 500, give or
  // take 50, and the second exactly 1000.
  for (bool isRecalled : {true, false}) {
    Tap(field);
    Choose("Gather");
    // Read while the window is still open with its soldiers chosen, for it is the choice that
    // determines the load.
    const int load = MapMarchDataCenter::Instance()->AllSelectedBearLoad();
    SetOut();
    SkipPhase();
    if (isRecalled) {
      // The way out is over, so this total is the time of gathering, and half of it is spent
      // before the recall.
      Skip(Queue().at(0)->Progress->total_time() / 2);
      Click(kQueueRow + "/Item/ButtonFunction");
      Confirm();
    } else {
      SkipPhase();
    }
    const int gathered = LastReport().resource_report().reward().items(0).count();
    EXPECT_NEAR(gathered, isRecalled ? load / 2 : load, isRecalled ? load / 20 : 0);
    // The report comes when gathering ends, but the food is credited on arrival, so it is counted
    // before the walk home.
    const int64_t food = Held(kFood);
    SkipPhase();
    EXPECT_NEAR(Held(kFood), food + gathered, 5) << "the soldiers eat a little meanwhile";
  }
}

TEST_F(MarchTest, WhatHelpsGatherersHelpsThoseWhoAreOut) {
  const Tile field = Put(Services::kFieldRow + 101, {2, 4});
  Tap(field);
  Choose("Gather");
  const int load = MapMarchDataCenter::Instance()->AllSelectedBearLoad();
  SetOut();
  SkipPhase();
  const int seconds = Queue().at(0)->Progress->total_time();
  Skip(seconds / 2);
  OnServer([](Player& p) { Services::StartBuff(p, "Buff_Gather"); });  // half as fast again
  Do("advance 1");
  const auto& progress = *Queue().at(0)->Progress;
  // Half the work is left and goes 1.5 times as fast, which takes a third of the whole time. Of
  // 600 seconds 300 are left, and they shrink to 200, with 14 allowed either way.
  EXPECT_NEAR(progress.total_time() - progress.pass_time(), seconds / 3, seconds / 50 + 2);
  SkipPhase();
  // The help shortens the time and leaves the load as it was.
  EXPECT_EQ(LastReport().resource_report().reward().items(0).count(), load);
}

TEST_F(MarchTest, WhoComesInVainIsToldWhy) {
  for (const bool isTruce : {true, false}) {
    // Asked for in each pass, as the castle is moved in the second.
    const Tile castle = CastleOf(1);
    OnServer([&](Player& p) {
      Player& foe = Services::Resident(p.realm, 1);
      // Here the name stands for the castle's id; outside it is the tile.
      const int castle = World(p).CastleOf(foe).id;
      Services::Start(p, {.action = MarchActionType::Attack, .target = castle, .troops = {{kMilitia, 10}}});
      // The march is already on its way, so the shield or the move is met on arrival and cannot
      // stop it from starting.
      if (isTruce)
        World(p).SetState(World(p).Get(castle), Services::kShieldState, p.Now() + 3600);
      else
        World(p).MoveCastle(foe, World(p).SomePlaceFor(foe));
    });
    if (isTruce) EXPECT_EQ(Queue().at(0)->TargetTilePos, Vec2(float(castle.x), float(castle.y)));
    SkipPhase();
    Skip(2);
    EXPECT_EQ(LastReport().type(), MailContentType::AttackAllFail);
    // Both failures come as the same type of mail, and the reason is told by this key alone.
    EXPECT_EQ(LastReport().params_report().content(), isTruce ? "Error5212" : "March_TargetChanged");
    SkipPhase();
    OnServer([](Player& p) {
      // The shield lasts an hour and would still stand in the second pass, which is to fail for
      // another reason.
      World(p).SetState(World(p).CastleOf(Services::Resident(p.realm, 1)), Services::kShieldState, 0);
    });
  }
}

TEST_F(MarchTest, ASecondMarchIsRefusedWithoutCostingAnything) {
  OpenForCamp();
  Type(30);
  SetOut();
  const int64_t stamina = Held(Services::kStamina);
  // The first march has its 30 away and 70 are free, so it is not for want of soldiers that the
  // second is refused.
  OpenForHunt(Put(Services::kWolvesRow + 1, {4, 4}));
  SetOut();
  // The request did go out, so the refusal is the server's, and it has to come before stamina or
  // soldiers are taken.
  EXPECT_EQ(Sent<ConquestReq>().size(), 1u);
  EXPECT_EQ(Queue().size(), 1u);
  EXPECT_EQ(SoldiersAt(kFree), 70);
  EXPECT_EQ(Held(Services::kStamina), stamina);
}

TEST_F(MarchTest, ALostDefenceCostsStoresAndLightsTheWall) {
  OnServer([](Player& p) {
    // A shield would keep the raid out, and there must be food enough to lose.
    Services::EndShield(p);
    p.Set(kFood, 1'000'000);
  });
  Do("server raid 1");
  Skip(200);
  ASSERT_EQ(LastReport().type(), 309);
  const MailFighterInfo own = LastReport().fight_report().defence();
  // These two make up his whole 100 soldiers.
  EXPECT_EQ(own.losted(), 50);
  EXPECT_EQ(own.harm(), 50);
  // The loser's reward is negative. With -200000, some 800000 of the food would remain; the
  // tolerance is for what changes in the meantime.
  EXPECT_LT(own.reward().items(0).count(), 0);
  EXPECT_NEAR(Held(kFood), 1'000'000 + own.reward().items(0).count(), 20);
  EXPECT_TRUE(Ask([](Player& p) {  // on everybody's map
    return Services::World(p).IsIn(Services::World(p).CastleOf(p), Services::kBurningState);
  }));
  const auto profileOf = [this](int id) {
    HeroRecordReq ask;
    ask.set_id(id);
    return Ask([&](Player& p) { return Services::Perform<HeroRecordResp>(p, ask); });
  };
  EXPECT_EQ(profileOf(UserDataMgr::Instance()->UserID()).lose_times(), 1);
  EXPECT_EQ(profileOf(UserDataMgr::Instance()->UserID()).dead_num(), 50);
  // The raider is resident 1, whose own record has to count the same fight as won.
  EXPECT_EQ(profileOf(1).atk_win_times(), 1);
}

TEST_F(MarchTest, ResidentsGatherAndHuntOfTheirOwnAccord) {
  Do("server residents 1");
  std::set<MarchActionType> seen;
  // Looks 80 times, 10 apart, and gathers every kind of march seen on the way. One look would not
  // do, for marches come and go.
  for (int step = 0; step < 80; ++step) {
    Skip(10);
    OnServer([&](Player& p) {
      for (auto* march : Services::Marches(p.realm, [](auto&) { return true; })) seen.insert(march->action);
    });
  }
  EXPECT_TRUE(seen.contains(MarchActionType::Collection) && seen.contains(MarchActionType::Attack));
}

// ---- lines ----

TEST_F(MarchTest, ATroopStandsWhereTheServersProgressPutsIt) {
  auto* all = MapMarchMgr::Instance();
  ArmyLine line = Line(1, home, home + Tile{6, 0}, /*total=*/20, /*rate=*/2500);
  all->CreateMapMarch(line);
  Frames(10);  // what it is made of has loaded now
  line.set_id(2);
  line.mutable_progress()->set_last_update_time(TimeDataMgr::Instance()->ServerTime() - 4);
  all->CreateMapMarch(line);
  const March* march = all->GetMapMarch(2);
  const Vec2 walked = Vec2(march->MarchRoot->EntityObj->Position()) - march->EntityVO->WorldStartPos;
  // A quarter was done at the last update, and 4 of 20 seconds have passed since, another 0.2:
  // together 0.45. WorldDir spans the whole way, so the quotient is the part walked.
  EXPECT_NEAR(walked.Length() / march->EntityVO->WorldDir.Length(), 0.45, 0.001);

  all->CreateMapMarch(Line(3, home, home + Tile{1, 0}, /*total=*/0));
  Do("advance 4");
  EXPECT_FALSE(all->GetMapMarch(3)) << "without a time it has arrived";
}

// The map's clock and the server's differ by a moment: either may end the line.
TEST_F(MarchTest, ReinforcementsArriveOnceWhoeverSaysSoFirst) {
  const std::string news = UIUtil::XLAT("AidArrived");
  PB::Proto::DestoryLineResp end;
  // After the advance of 2 the line of 1 second has ended by the map's clock, and the server's
  // word comes second. The line of 30 is still under way, and the server ends it.
  for (int seconds : {1, 30}) {
    SCOPED_TRACE(seconds);
    ArmyLine line = Line(seconds, home, home + Tile{1, 0}, seconds);
    line.set_client_action(int(MarchActionType::Reinforce));
    line.mutable_owner()->set_id(UserDataMgr::Instance()->UserID());
    MapMarchMgr::Instance()->CreateMapMarch(line);
    Do("advance 2");
    end.add_ids(seconds);
    const bool isThere = Do("texts").find(news) != std::string::npos;
    EXPECT_EQ(isThere, seconds == 1);
    if (isThere) Do("advance 5");  // until the toast has gone
    Push(end);
    Do("advance 0.5");
    // News that was shown before must not come again, and news that was not must come now.
    EXPECT_EQ(Do("texts").find(news) != std::string::npos, !isThere);
    EXPECT_FALSE(MapEntityMgr::MapMarchRoot()->GetBelow<UVMoveTile>()) << "their way is still drawn";
  }
}

TEST_F(MarchTest, ALineOutOfViewHasNoFiguresAndHiddenOnesComeBackWhole) {
  auto* all = MapMarchMgr::Instance();
  all->CreateMapMarch(Line(1, home + Tile{100, 0}, home + Tile{110, 0}, 600));
  Frames(10);
  all->GetMapMarch(1)->Hide();
  // The march itself stays on the list and gives up just its scene object, so that it can be shown
  // again under the same id.
  all->ClearInVisableMarch();
  EXPECT_FALSE(all->GetMapMarch(1)->MarchRoot->EntityObj);
  all->CreateMapMarch(Line(2, home, home + Tile{6, 0}, 600));
  all->CreateMapMarch(Line(1, home + Tile{100, 0}, home + Tile{110, 0}, 600));
  Frames(10);
  for (int id : {1, 2}) EXPECT_THAT(Figures(id), testing::ElementsAre(1, 1, 1, 1));
}

TEST_F(MarchTest, LinesAndQueueOutliveALostConnection) {
  OpenForCamp();
  SetOut();
  Reconnect();
  ASSERT_EQ(Queue().size(), 1u);
  // The queue entry and the line on the map are tied by this id, and both have to be there again
  // after the new connection.
  EXPECT_TRUE(MapMarchMgr::Instance()->GetMapMarch(Queue()[0]->TargetID));
  EXPECT_THAT(Do("texts \"MarchQueue Panel\""), HasSubstr("TO X:"));
}

}  // namespace
}  // namespace KorvGame
