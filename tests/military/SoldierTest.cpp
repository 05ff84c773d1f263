// The army at home: training, the parade, the hospital, the hidden valley and the wall.

#include "../OfferTest.h"
#include "config/AttrID.h"
#include "config/TextTables.h"
#include "model/city/CityEntity.h"
#include "model/city/CityMgr.h"
#include "model/city/RingButtons.h"
#include "model/military/MedicalTentProxy.h"
#include "model/military/PvtSoldierProxy.h"
#include "model/military/TrainDataMgr.h"
#include "model/military/TrainProxy.h"
#include "model/military/WallProxy.h"
#include "protocol/Soldiers.pb.h"
#include "protocol/Wall.pb.h"
#include "services/City.h"
#include "services/Soldiers.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::Not;

// Tests the army at home from both ends: through the windows of the city, and directly on the
// classes that reckon prices, times and choices. A window test puts up the building it needs,
// opens its window by the notice that the building's button would send, and then compares goods
// and soldiers with those counted before. The reckoning tests fill the objects by hand, so that
// each expected number can be worked out from the lines above it. Buildings and troops are changed
// on the server and need a moment to reach the client.
constexpr int kMilitia = 2020001;
const std::string kTrain = "BuildTrain Panel/Bottom/", kHospital = "MedicalTent Panel/";

class SoldierTest : public OfferTest {
 protected:
  // A new one, without workers.
  void Erect(BuildType kind) {
    // The castle serves as a pattern, so the fields that aren't set here keep its values. Number
    // and place both follow from the kind: infantry is 10, which gives 1001, the name under which
    // the tests tap it.
    OnServer([kind](Services::Player& p) {
      BuildInfo building = p.Of<Services::City>().At(Services::kCastlePlot);
      building.set_config_id(100 * int(kind) + 1);
      building.set_build_position(100 * int(kind) + 1);
      building.set_worker_num(0);
      auto& city = p.Of<Services::City>();
      // Changed gets the address of the building that the city has stored. The local one is gone
      // when the lambda ends.
      Changed(p, &city.Building(city.Put(building)));
    });
    Do("advance 3");
  }
  void Open(const Notice<CityEntityVOPtr>& button, BuildType kind) {
    // Needs a building of this kind in the client's city, so Erect and its pause come first.
    Tell(button, CityMgr::GetEntitySingle(kind)->EntityVO());
  }

  void HaveAtHome(const Services::Troops& troops) {
    OnServer([&](Services::Player& p) {
      // Emptied first, so that the troops given are all there are and not an addition to those he
      // began with.
      p.Of<Services::City>().soldiers.clear();
      Services::Add(p, troops);
    });
    Do("advance 0.5");
  }
  static int Owned() { return TrainDataMgr::Instance()->GetSoldierTotalNum(kMilitia, false); }
  // Gives names and not just a number, so that a test can tell which figures have left.
  static std::set<std::string> Parade() {
    std::set<std::string> names;
    for (SceneObject* figure : World::FindTagged("CityFormation")->Find("Infantry")->Children())
      names.insert(figure->Name());
    return names;
  }
};

TEST_F(SoldierTest, BonusesChangePriceAndTime) {
  SoldierVO soldier;
  soldier.NeedItemDict = {{ItemBaseType::Food, 100}, {ItemBaseType::Wood, 7}};
  soldier.BaseData.TrainTime = 10;
  TrainBase barracks;
  // Bonuses count in ten-thousandths, so -1000 takes a tenth off the price, while the workers'
  // share is a plain fraction.
  barracks.TrainExpendDown = -1000, barracks.TrainSpeedUp = 2500, barracks.WorkerPlusSpeed = 0.25f;
  // 3 * 100 * 0.9 = 270. For one piece of wood-priced training 7 * 0.9 = 6.3 is cut to 6, and a
  // sum too large for an int stops at INT_MAX instead of wrapping round.
  EXPECT_EQ(barracks.Cost(soldier, ItemBaseType::Food, 3), 270);
  EXPECT_EQ(barracks.Cost(soldier, ItemBaseType::Wood, 1), 6);
  EXPECT_EQ(barracks.Cost(soldier, ItemBaseType::Food, INT_MAX), INT_MAX);
  // 25 * 10 = 250 seconds, and both speeds are added before dividing: 250 / (1 + 0.25 + 0.25) =
  // 166.7, shown as 167. Multiplying them would give 160.
  EXPECT_EQ(barracks.Seconds(soldier, 25), 167);
}

TEST_F(SoldierTest, ABatchIsTrainedCollectedAndStandsOnParade) {
  EnterCity();
  Erect(BuildType::Infantry);
  const int food = Held(ItemBaseType::Food), wood = Held(ItemBaseType::Wood), owned = Owned();
  const size_t figures = Parade().size();
  Open(CityNotifyPublic::WB_XUN_LIAN, BuildType::Infantry);
  EXPECT_EQ(Says(kTrain + "Train/UnLock/Num/Label"), "20");
  EXPECT_THAT(Says(kTrain + "TrainBtn/ConfirmBtn/Time/TimeLabel"), HasSubstr("00:05:00"));
  EXPECT_EQ(Do("text \"" + kTrain + "TrainBtn/ImmediatelyBtn/Gold/GoldLabel\""), "5");
  Tap(kTrain + "TrainBtn/ConfirmBtn");
  EXPECT_FALSE(IsShown("BuildTrain Panel"));
  // The price is paid at the start, for 20 soldiers at 30 food and 25 wood each.
  EXPECT_EQ(food - Held(ItemBaseType::Food), 600);
  EXPECT_EQ(wood - Held(ItemBaseType::Wood), 500);

  // The 300 seconds are over, yet the soldiers don't count as owned until the building is tapped
  // and the finish request has gone out.
  Do("skip 301");
  EXPECT_EQ(Owned(), owned);
  Do("look City/Build/1001");
  Tap("City/Build/1001");
  EXPECT_EQ(Sent<FinishTrainSoldierReq>().size(), 1u);
  EXPECT_EQ(Owned(), owned + 20);
  // Twenty soldiers are worth one figure.
  EXPECT_EQ(Parade().size(), figures + 1);
}

TEST_F(SoldierTest, TheAmountRoundsToEvenAndIsNeverNone) {
  EnterCity();
  Erect(BuildType::Infantry);
  SetAttributes({{AttrID::InfantryTrainLimit, 25}});
  Open(CityNotifyPublic::WB_XUN_LIAN, BuildType::Infantry);
  // With a limit of 25 the middle is 12.5, which goes to the even 12. At 0.02 it is 0.5, which
  // would round to 0 and is raised to 1.
  for (auto [place, amount] : {std::pair(0.5f, "12"), {0.02f, "1"}}) {
    Node(kTrain + "Train/UnLock/Slider").slider()->SetValue(place);
    EXPECT_EQ(Says(kTrain + "Train/UnLock/Num/Label"), amount);
  }
}

TEST_F(SoldierTest, TheParadeShrinksFromItsEndAndHasRoomFor36) {
  EnterCity();
  EXPECT_EQ(Parade().size(), 5u);
  HaveAtHome({{kMilitia, 13 * 20}});
  // Begins as the whole parade of 13 and loses the 9 who are still there afterwards, which leaves
  // the 4 who went.
  auto gone = Parade();
  HaveAtHome({{kMilitia, 9 * 20}});
  for (auto& name : Parade()) gone.erase(name);
  EXPECT_THAT(gone, ElementsAre("Infantry_21", "Infantry_22", "Infantry_23", "Infantry_30"));
  // One more than 36 * 20 = 720 would call for a 37th figure, as a begun twenty counts in full. A
  // single soldier below shows the same rule.
  HaveAtHome({{kMilitia, 721}});
  EXPECT_EQ(Parade().size(), 36u);
  HaveAtHome({{kMilitia, 1}});
  EXPECT_EQ(Parade().size(), 1u);
  EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(SoldierTest, TheWoundedAreHealedAndTheHospitalIsFreeAgain) {
  EnterCity();
  Erect(BuildType::Hospital);
  Do(Format("server wounded {0} 40", kMilitia));
  const int food = Held(ItemBaseType::Food), wood = Held(ItemBaseType::Wood), owned = Owned();
  Open(CityNotifyPublic::WB_YI_LIAO, BuildType::Hospital);
  const std::string row = kHospital + "ScrollView/Grid/ItemSoldierClone/", typed = "type \"" + row + "InputNum\" ";
  Do(typed + "10");
  EXPECT_THAT(Says(kHospital + "Bottom/SpriteConResBG/LabelHealDesc"), HasSubstr("10/40"));
  Do("slide \"" + row + "SliderContainer/Slider\" 0.5");
  EXPECT_THAT(Says(kHospital + "Bottom/SpriteConResBG/LabelHealDesc"), HasSubstr("20/40"));
  // More than the 40 wounded can't be chosen, so 99 becomes 40. The prices below confirm it: 40 *
  // 10 food and 40 * 8 wood.
  Do(typed + "99");
  Tap(kHospital + "Bottom/UnHeal/ButtonHeal");
  EXPECT_EQ(food - Held(ItemBaseType::Food), 400);
  EXPECT_EQ(wood - Held(ItemBaseType::Wood), 320);
  // Just short of the end, so nobody may be home yet. The two seconds that follow finish the
  // healing without a tap.
  Do("skip 198");
  EXPECT_EQ(Owned(), owned);
  Do("advance 2");
  const std::string texts = Do("texts"), healed = UIUtil::XLAT("WoundedText3");
  EXPECT_THAT(texts, HasSubstr(healed));
  // First and last place are the same, so the message stands there once.
  EXPECT_EQ(texts.find(healed), texts.rfind(healed));
  EXPECT_EQ(Owned(), owned + 40);
  Do("look City/Build/2301");
  Tap("City/Build/2301");
  EXPECT_TRUE(IsShown("BuildFunction Panel"));
}

TEST_F(SoldierTest, TheWoundedAreDismissedOnceHoweverOftenHeTaps) {
  EnterCity();
  Erect(BuildType::Hospital);
  Do(Format("server wounded {0} 40", kMilitia));
  Open(CityNotifyPublic::WB_YI_LIAO, BuildType::Hospital);
  Tap(kHospital + "ScrollView/Grid/ItemSoldierClone/ButtonIcon");
  const std::string popup = "FireHurtSoldier Panel/TrainBGSprite/";
  Node(popup + "Slider").slider()->SetValue(0.25f);
  // Holds the answer back, so that the second tap falls while the first request is still open.
  services().faults.delay = 950;
  Do("click \"" + popup + "FireBtn\"");
  // Moved to the full 40, so a second request would also show in the number: 30 left means that
  // the first choice, a quarter of 40, was the one carried out.
  Node(popup + "Slider").slider()->SetValue(1);
  Do("click \"" + popup + "FireBtn\"");
  Do("advance 2");
  EXPECT_EQ(Sent<DemobilizedSoldiersReq>().size(), 1u);
  EXPECT_EQ(Says(kHospital + "Top/StatCntr/InCityValLbl"), "30");
}

TEST_F(SoldierTest, HealingIsReckonedOverTheWholeChoice) {
  EnterCity();
  auto& hospital = *MedicalTentProxy::Instance();
  hospital.DicHurtSoldier.Clear();
  const auto choose = [&](int id, int count, int food, float seconds) {
    auto& kind = hospital.DicHurtSoldier[id];
    kind.SelectNum = count, kind.HealConFood = food, kind.HealConTime = seconds;
  };
  // Food comes to 500 + 100 + 21 = 621, and a fifth less is 496.8, cut to 496. The fourth kind
  // costs no food but takes 100 * 30 = 3000 seconds, which a speed of 1.25 brings down to 2400.
  choose(1, 10, 50, 0), choose(2, 5, 20, 0), choose(3, 3, 7, 0), choose(4, 100, 0, 30);
  SetAttributes({{AttrID::CureExpendDown, -2000}});
  EXPECT_EQ(hospital.GetConTotalFood(), 496);
  SetAttributes({{AttrID::WoundedSoldierCureSpeedup, 2500}});
  EXPECT_EQ(hospital.GetConTotalTime(), 2400);
}

TEST_F(SoldierTest, TheHiddenAreChosenByShareOrBestFirst) {
  EnterCity();
  // Given out of order, as the choice must sort them itself: the list below runs from the highest
  // kind, with 600, to the lowest, with 300.
  HaveAtHome({{kMilitia, 300}, {kMilitia + 2, 600}, {kMilitia + 1, 500}});
  auto& valley = *PvtSoldierMgr::Instance();
  PrivateSoldierInfoResp room;
  room.set_max_amt(1000);
  valley.UpdateVOByResp(room);
  valley.UpdateDict();
  const auto chosen = [&] {
    std::vector<int> amounts;
    for (auto* kind : valley.GetSortedLst()) amounts.push_back(kind->SelAmt);
    return amounts;
  };
  // Half of each kind is 700 in all, which fits into the 1000.
  valley.RatioCahngeSoldier(0.5f);
  EXPECT_THAT(chosen(), ElementsAre(300, 250, 150));
  valley.RatioCahngeSoldier(1);
  // All 1400 don't fit, so each kind gets its part of 1000: 428.6 and 357.1 are raised to 429 and
  // 358, and the last takes the remaining 213, which keeps the sum exact.
  EXPECT_THAT(chosen(), ElementsAre(429, 358, 213));
  valley.InitSelectedSoldiersWithMaxMarhcingNum();
  // Here the best are taken whole until the room is used up: 600, then 400 of the 500, then none.
  EXPECT_THAT(chosen(), ElementsAre(600, 400, 0));
}

TEST_F(SoldierTest, ADismissalTravelsUnderItsSecondField) {
  EnterCity();
  SoldierInfo stack;
  stack.set_id(0), stack.set_cfg_id(7), stack.set_num(3), stack.set_soldier_state(SoldierInfo::FLAG);
  TrainProxy::Instance()->SendFireSoldierReq(stack);
  Frames(3);
  // The length is given because the text holds zero bytes, at which a plain C string would end.
  EXPECT_EQ(Sent<DemobilizedSoldiersReq>().at(0).SerializeAsString(),
            std::string("\x12\x08\x08\0\x10\x07\x18\x03\x20\0", 10));
}

TEST_F(SoldierTest, AFireEndsOnTimeAndARepairNeedsItsGold) {
  EnterCity();
  Do("server fire");
  Hold(ItemBaseType::Gold, 0);
  Open(CityNotifyPublic::WB_FANG_YU, BuildType::Walls);
  Tap("Wall Panel/BurningStateContainer/ButtonBurningFix");
  Tap("MessageBoxNoTitleTwoButton/BtnConfirm");
  // Without gold the client stops by itself, even after he has confirmed, and nothing goes to the
  // server.
  EXPECT_TRUE(Sent<RecoveryWallReq>().empty());
  Tell(NotifyPublic::SHOW_MAIN_WIN);

  Open(CityNotifyPublic::WB_FANG_YU, BuildType::Walls);
  EXPECT_TRUE(IsShown("Wall Panel/BurningStateContainer"));
  Do("skip 1801");
  EXPECT_FALSE(IsShown("Wall Panel/BurningStateContainer"));
  EXPECT_TRUE(IsShown("Wall Panel/NotFullStateContainer"));
  // Two openings of the window make two requests, and the skipped time brings the third.
  EXPECT_EQ(Sent<WallReq>().size(), 3u) << "once more after the pause";
  Do("server fall");
  Do("advance 2");
  EXPECT_FALSE(IsShown("Wall Panel/NotFullStateContainer")) << "the walls are whole again";

  const auto pace = TableDataMgr::GetTable<ArgsTable>()->GetDataByName("wall_fire_reduce_time");
  // Table rows are handed out as const, hence the cast. A pace of 25 seconds, doubled in speed by
  // the bonus of 10000, gives 12.5.
  const_cast<PB::Table::ArgsPB&>(*pace).set_value("25");
  SetAttributes({{AttrID::WallBurning, 10000}});  // 12.5 s a point
  EXPECT_EQ(WallProxy::Instance()->GetDefDecTimePerPoint(), 13);
  // Reckoned from the rounded 13 and not from 12.5: 3600 / 13 = 276.9, so 277, where the exact
  // pace would give 288.
  EXPECT_EQ(WallProxy::Instance()->GetDefDecSpeedPerHour(), 277);
}

}  // namespace
}  // namespace KorvGame
