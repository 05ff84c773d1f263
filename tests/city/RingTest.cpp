// The ring of buttons under a building.

#include "../player/Boosts.h"
#include "CityTest.h"
#include "city/ring/FunctionWindow.h"
#include "config/CityTables.h"
#include "core/NotifyPublic.h"
#include "login/FromAbove.h"
#include "login/sdk/SDKMgr.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/CityProxy.h"
#include "model/city/RingButtons.h"
#include "scenes/FromAbove.h"
#include "ui/UIMgr.h"
#include "util/EnumName.h"

namespace KorvGame {
namespace {

// Checks the ring of buttons that opens under a building: where the buttons stand, which ones a
// building offers, and what they send and say. Tap sends the notification with the building's
// data, and Ring, Buttons and Text read the window that results. The ring remembers which building
// it shows, so a second Tap with the same data closes it; tests that tap twice rely on this. Time
// is moved on with advance to see countdowns run, end and go on while the ring is hidden.
constexpr int kCastle = 101, kFarm = 301;  // plots
constexpr const char* kRing = "BuildFunction Panel";

class RingTest : public CityTest {
 protected:
  // Gives the city's own object, not a copy, so two calls for one plot yield the same pointer. The
  // plot must have a building.
  static CityEntityVOPtr At(int plot) { return CityMgr::GetEntityByPID(plot)->EntityVO(); }
  static void Tap(const CityEntityVOPtr& vo) {
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_BUILD_FUNCTION, vo);
  }
  // A closed ring may still exist but be inactive, so that counts as none too. Callers that go
  // through the result need an open ring.
  static FunctionWindow* Ring() {
    auto* ring = dynamic_cast<FunctionWindow*>(UIMgr::Instance()->Find(kRing));
    return ring && ring->Object()->ActiveInHierarchy() ? ring : nullptr;
  }
  // The icons that are shown, from left to right.
  static std::vector<std::string> Buttons() {
    // Stays empty without a ring. The prefix is seven characters long, so "Button_Upgrade" is
    // listed as "Upgrade"; children with other names, such as the background, are left out.
    std::vector<std::string> names;
    if (Ring())
      for (SceneObject* child : Ring()->Object()->Children())
        if (child->ActiveSelf() && child->Name().starts_with("Button_")) names.push_back(child->Name().substr(7));
    return names;
  }
  std::string Text(const std::string& node) { return Do(std::string("text \"") + kRing + "/" + node + "\""); }
};

TEST_F(RingTest, ButtonsStandInAnArc) {
  // The rows mirror around x = 0 and grow by an outer pair: five is three with (-210, -50) and
  // (210, -50) added, and six grows out of four in the same way. Odd rows have a button in the
  // middle, even ones don't.
  const std::vector<std::vector<Vec2>> kPlaces = {
      {{0, -110}},
      {{-55, -110}, {55, -110}},
      {{-110, -90}, {0, -110}, {110, -90}},
      {{-155, -70}, {-55, -110}, {55, -110}, {155, -70}},
      {{-210, -50}, {-110, -90}, {0, -110}, {110, -90}, {210, -50}},
      {{-255, -30}, {-155, -70}, {-55, -110}, {55, -110}, {155, -70}, {255, -30}},
      {{-310, 10}, {-210, -50}, {-110, -90}, {0, -110}, {110, -90}, {210, -50}, {310, 10}}};
  for (const auto& places : kPlaces)
    for (size_t i = 0; i < places.size(); ++i)
      EXPECT_EQ(FunctionWindow::GetItemPosition(int(places.size()), int(i) + 1), Vec3(places[i].x, places[i].y))
          << i + 1 << " of " << places.size();
}

TEST_F(RingTest, WhatABuildingOffers) {
  // A copy, because the lists of buttons are about to be replaced and the table's own entry serves
  // the other tests as well.
  auto kind = std::make_shared<PB::Table::BuildPB>(*At(kCastle)->BuildData);
  const auto list = [](auto* ids, std::initializer_list<int> given) { ids->Assign(given.begin(), given.end()); };
  // 101 is listed twice on purpose of the check: the ring shows its button only once.
  list(kind->mutable_freebutton(), {101, 102, 101, 127, 132});
  list(kind->mutable_buildingbutton(), {103});
  list(kind->mutable_productingbutton(), {105, 116});
  // The defaults describe a building that offers everything, and the cases below name only what
  // differs from that.
  struct Case {
    CityState state = CityState::Normal;
    std::vector<std::string> buttons = {};
    int level = 30;
    bool isTop = false, hasGlory = true;
    ChannelType channel = ChannelType::Google;
  };
  using enum CityState;
  // Upgrade goes at the top level, the glory button below level 30 or without glory data, the star
  // on the Samsung channel. While something is built or torn down the second list is used, while
  // producing the third, and a locked building has an open ring with no buttons.
  for (const Case& c :
       std::initializer_list<Case>{{.buttons = {"Details", "Upgrade", "Star", "Glory"}},
                                   {.buttons = {"Details", "Star", "Glory"}, .isTop = true},
                                   {.buttons = {"Details", "Upgrade", "Star"}, .level = 29},
                                   {.buttons = {"Details", "Upgrade", "Star"}, .hasGlory = false},
                                   {.buttons = {"Details", "Upgrade", "Glory"}, .channel = ChannelType::Samsung},
                                   {.state = Upgrade, .buttons = {"Hourglass"}},
                                   {.state = Dismantle, .buttons = {"Hourglass"}},
                                   {.state = Product, .buttons = {"Train", "Worker"}},
                                   {.state = Lock}}) {
    const Answering channel(Above::AndroidMyActivity::Channel, [&] { return c.channel; });
    // Has to come after the line above, so that the channel is taken from this case's answer.
    SDKMgr::InitChannel();
    // A fresh copy leaves the city's castle as it is. It also counts as another building, or the
    // tap would close the ring of the case before.
    auto vo = std::make_shared<CityEntityVO>(*At(kCastle));
    vo->BuildData = kind;
    vo->State = c.state;
    vo->Level = c.level;
    // No data for a next level is what makes a building count as finished.
    if (c.isTop) vo->NextLvData = nullptr;
    vo->CurrGlory = c.hasGlory ? std::make_shared<PB::Table::BuildGloryPB>() : nullptr;
    Tap(vo);
    EXPECT_EQ(Buttons(), c.buttons) << EnumName(c.state) << " " << c.level;
    // The background belongs to two buttons or more; a lone hourglass and the empty ring go
    // without.
    EXPECT_EQ(Ring()->Object()->Find("Background")->ActiveSelf(), c.buttons.size() > 1);
  }
  auto ripe = std::make_shared<CityEntityVO>(*At(kCastle));
  ripe->State = Harvest;
  // The last case left its ring open, which would hide whether this tap opens one. A building
  // ready for harvest gets none.
  Send(NotifyPublic::HIDE_BUILD_FUNCTION);
  Tap(ripe);
  EXPECT_FALSE(Ring());
}

TEST_F(RingTest, TheSameTapAgainClosesIt) {
  Tap(At(kCastle));
  FunctionWindow* ring = Ring();
  ASSERT_TRUE(ring);
  EXPECT_EQ(Text("Title/BuildingName"), "Castle");
  const Vec3 place = ring->Object()->Position();
  Tap(At(3101));
  // Tapping another building moves the open window instead of making a second one.
  EXPECT_EQ(Ring(), ring);
  EXPECT_NE(ring->Object()->Position(), place);
  {
    // The answer holds only within these braces. Once it is gone, the very same tap closes the
    // ring.
    const Answering mask(Above::NewbieGuideDataMgr::IsShowMask, [] { return true; });
    Tap(At(3101));
    EXPECT_TRUE(Ring());  // the guide points at it
  }
  Tap(At(3101));
  EXPECT_FALSE(Ring());
  for (int i = 0; i < 2; ++i) {  // who is led there sees it, however often
    // Unlike a tap, this jump doesn't toggle: the second round finds the ring open on the castle
    // and leaves it so.
    AppFacade::Instance()->SendNotification(CityNotifyPublic::BUILD_DEMAND_JUMP, BuildType::Castle);
    EXPECT_TRUE(Ring());
  }
}

TEST_F(RingTest, AButtonSendsItsBuilding) {
  CityEntityVOPtr upgraded;
  // Hears the button's notification and keeps the building it carries, which is then compared by
  // pointer.
  const Ear ear(CityNotifyPublic::WB_SHEN_JI, [&](const CityEntityVOPtr& vo) { upgraded = vo; });
  Tap(At(kCastle));
  Do("advance 0.1");
  Do(std::string("click \"") + kRing + "/Button_Upgrade\"");
  EXPECT_EQ(upgraded, At(kCastle));
  EXPECT_FALSE(Ring());
}

TEST_F(RingTest, GoldFinishesWhatStillTakesAWhile) {
  const std::string window = "GoldCoinAcce Panel";
  const auto gold = [] { return ServerDataMgr::Instance()->GetItemInfoBaseNum(ItemBaseType::Gold); };
  // Sends the notification even if the window is open already, as it is the first time below.
  const auto press = [&] {
    Send(CityNotifyPublic::WB_JIN_BI_JIA_SU, At(kCastle));
    Do("advance 0.6");
    Do("click \"" + window + "/AccelerateBtn\"");
    Do("advance 1.5");
  };
  Send(CityNotifyPublic::WB_JIN_BI_JIA_SU, At(kCastle));
  EXPECT_FALSE(UIMgr::Instance()->Find(window));  // nothing runs there

  // Not at once, so that there is an upgrade under way whose time the gold can buy off.
  CityProxy::Instance()->SendUpgradeHouseReq(At(kCastle)->ServerID(), /*isAtOnce=*/false, 2);
  Do("advance 1");
  ASSERT_EQ(At(kCastle)->State, CityState::Upgrade);
  SetPhoneAhead();
  Send(CityNotifyPublic::WB_JIN_BI_JIA_SU, At(kCastle));
  // Price and gold are read together before the press, so what is missing afterwards can be held
  // against the price shown.
  const int price = std::stoi(Do("text \"" + window + "/AccelerateBtn/GoldCoinNum\"")), before = gold();
  ASSERT_GT(price, 0);
  press();
  EXPECT_FALSE(UIMgr::Instance()->Find(window));
  EXPECT_EQ(At(kCastle)->Level, 2);
  EXPECT_NEAR(before - gold(), price, 1);  // a second later it may be one less

  // Without enough gold it leads to the shop, and closes by itself when the time is over.
  Hold({{ItemBaseType::Gold, 0}});
  // An upgrade with only 4 seconds left, told as the server would.
  BuildInfo castle = Building(At(kCastle)->ServerID(), 102, kCastle, BuildInfo::BUILDING, 4);
  Silence();
  Tell(castle);
  press();
  // The press took 2.1 of the 4 seconds, so the window has no reason yet to close. The 4 seconds
  // that follow run past the end.
  EXPECT_TRUE(UIMgr::Instance()->Find(window));
  Do("advance 4");
  EXPECT_FALSE(UIMgr::Instance()->Find(window));
}

TEST_F(RingTest, FieldsTellOfBoostsAndWorkers) {
  BuildInfo farm = Building(501, 1903, kFarm, BuildInfo::PRODUCING);
  Tell(farm);
  // Three workers are on their way and need 5 seconds; the fifth argument of Building sets that
  // time.
  ServerDataMgr::Instance()->UpdateResFieldPopulationByID(501, 3, Building(0, 0, 0, 0, 5).building_progress());
  Received<ItemsField> boost;
  boost.Add()->set_item_id(1102041);
  boost[0].set_count(7);
  ServerDataMgr::Instance()->ResetItemInfoDic(boost);

  Tap(At(kFarm));
  EXPECT_EQ(Text("Button_Boost/ContainerBuff/LabelBuffItem"), "You have:7");
  EXPECT_EQ(Text("Button_Worker/ContainerBuff/LabelBuffDesc"), "00:00:05");
  Do("advance 7");
  EXPECT_FALSE(Ring()->Object()->Find("Button_Worker/ContainerBuff")->ActiveSelf());  // they are there

  Boost(1202041, 62, 501);
  // The ring is still open on this farm, so the first tap closes it and the second opens it with
  // the boost.
  Tap(At(kFarm));
  Tap(At(kFarm));
  const std::string label = "Button_Boost/ContainerBuff/LabelBuffDesc";
  EXPECT_EQ(Text(label), "Time left\n00:01:02");
  Do("advance 2.1");
  // The seconds are rounded up: 62 less 2.1 is 59.9, shown as a full minute. Three seconds later
  // 56.9 reads as 57.
  EXPECT_EQ(Text(label), "Time left\n00:01:00");
  Send(NotifyPublic::HIDE_BUILD_FUNCTION);
  Do("advance 3");
  Tap(At(kFarm));
  EXPECT_EQ(Text(label), "Time left\n00:00:57");  // it ran on while the ring was away
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(RingTest, TheGoldMineSaysHowLongItWorks) {
  // The 4 seconds land in the building progress, so they are copied to the working progress, which
  // is what the mine counts down.
  BuildInfo mine = Building(501, 3501, kFarm, BuildInfo::PRODUCING, 4);
  *mine.mutable_working_progress() = mine.building_progress();
  Tell(mine);
  Tap(At(kFarm));
  EXPECT_EQ(Text("Time/Label"), "Left:00:00:04");
  Do("advance 6");
  // When the work is over the label goes, while the ring itself stays open.
  EXPECT_FALSE(Ring()->Object()->Find("Time")->ActiveSelf());
  Tap(At(kCastle));
  // The window is reused from building to building, so a label left on by the mine would show
  // under the castle.
  EXPECT_FALSE(Ring()->Object()->Find("Time")->ActiveSelf());
}

TEST_F(RingTest, OpensOnTheNextVisitToo) {
  Tap(At(kCastle));
  Visit(NotifyPublic::GoToMap, "Map");
  // Leaving the city takes the window away altogether, not just out of sight, so the tap after the
  // return has to make a new one.
  EXPECT_FALSE(UIMgr::Instance()->Find(kRing));
  Visit(NotifyPublic::GoToCity, "City");
  Tap(At(kCastle));
  EXPECT_THAT(Buttons(), testing::Contains("Upgrade"));
  EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
}  // namespace KorvGame
