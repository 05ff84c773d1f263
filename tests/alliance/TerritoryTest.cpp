// The alliance's buildings and mines, played against the local server.

#include "../military/MarchingTest.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/alliance/TerritoryMgr.h"
#include "protocol/MagicMine.pb.h"
#include "services/Territory.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using Services::kFood, Services::kWood;
using testing::HasSubstr;

class TerritoryTest : public MarchingTest {
 protected:
  static constexpr Tile kFort{462, 740}, kMine{466, 740}, kFields{462, 744}, kRivalFort{410, 730}, kRivalMine{414, 730};

  void SetUp() override {
    MarchingTest::SetUp();
    EnterAsVeteran();
    GoToMap();
  }
  template <class... A>
  void Notify(const Notice<A...>& notice, const std::type_identity_t<A>&... values) {
    AppFacade::Instance()->SendNotification(notice, values...);
    Frames(2);
  }
  bool IsOpen(const std::string& window) { return Do("windows").find(window) != std::string::npos; }
  int IdAt(Tile tile) {
    return Ask([=](Player& p) { return Services::World(p).At(tile) ? Services::World(p).At(tile)->id : 0; });
  }
  // Until they are there.
  void Send(Tile tile, const std::string& button) {
    Tap(tile);
    Choose(button);
    SetOut();
    SkipPhase();
  }
  UnionBuildListState PlanState(int plan) {
    Do("send ShowTerritoryWnd");
    Click("UnionTerritory Panel/top/BackButton");
    return TerritoryMgr::Instance()->GetState(plan);
  }
  void WakeMine() {
    OnServer([id = IdAt(kMine)](Player& p) {
      PowerIntoReq charge;
      charge.set_id(id), charge.set_times(20);
      Services::Perform<PowerIntoResp>(p, charge);
      ActivateFundReq wake;
      wake.set_id(id);
      Services::Perform<ActivateFundResp>(p, wake);
    });
  }
  static int Now() { return TimeDataMgr::Instance()->ServerTime(); }
};

TEST_F(TerritoryTest, ATowerIsPlacedBuiltGarrisonedAndTornDownOnlyAfterASecondYes) {
  using enum UnionBuildListState;
  constexpr Tile kPlace{460, 738};
  Do("server clear 460 738 2");
  EXPECT_EQ(PlanState(7), NotOpen);
  EXPECT_EQ(PlanState(2), CanPlace);
  MapUnionProxy::Instance()->SendLayoutBuildReq({441, 765}, 2);  // on nobody's land
  Do("advance 1");
  EXPECT_EQ(IdAt({441, 765}), 0);
  Do("try click MessageBoxNoTitle/BtnConfirm");

  Notify(MapNotifyPublic::MessagePlaceEntity, std::make_shared<TerritoryVO>(TerritoryVO{2, 40102}));
  Notify(MapNotifyPublic::MessagePlaceEntityEnd, Vec2{460.7f, 738.2f});
  Notify(MapNotifyPublic::HidePlaceWindow);
  EXPECT_EQ(Sent<LayoutBuildReq>().back().cfg_id(), 2);
  EXPECT_EQ(Services::TileOf(Sent<LayoutBuildReq>().back().pos()), kPlace);
  EXPECT_EQ(PlanState(2), Placed);
  const int free = SoldiersAt(Services::kFree);
  Send(kPlace, "Build");
  EXPECT_EQ(PlanState(2), Placed);
  SkipPhase();
  EXPECT_EQ(PlanState(2), NoDefense);
  SkipPhase();
  Send(kPlace, "Garrison");
  EXPECT_EQ(PlanState(2), HasDefense);

  Tap(kPlace);
  Choose("Details");
  Click("UnionBuildLook Panel/containerBottom/dismantleBtn");
  Confirm();
  ASSERT_EQ(Sent<DestoryBuildReq>().size(), 1);
  EXPECT_FALSE(Sent<DestoryBuildReq>().back().force());
  Confirm();
  EXPECT_TRUE(Sent<DestoryBuildReq>().back().force());
  EXPECT_FALSE(IsOpen("UnionBuildLook"));
  EXPECT_EQ(PlanState(2), CanPlace);
  SkipPhase();
  EXPECT_EQ(SoldiersAt(Services::kFree), free);
}

TEST_F(TerritoryTest, TheStrengthFollowsTheCountdownWhoseEndClosesTheWindow) {
  Tap(kFort);
  const struct {
    int state, durable, seconds;
    const char* later;
  } cases[] = {{ReadBuildingResp::BUILDING, 200, 80, "210/1000"},
               {ReadBuildingResp::STATE_DISMANTLE, 300, 60, "295/1000"}};
  for (auto& one : cases) {
    ReadBuildingResp reply;
    reply.set_cfg_id(40001), reply.set_state(one.state), reply.set_finish_time(Now() + one.seconds);
    reply.mutable_durable()->set_num(one.durable), reply.mutable_durable()->set_max(1000);
    Notify(MapNetNotifyPublic::MsgLookUnionBuildResp, reply);
    Do(Format("wait text \"UnionBuildLook Panel/top/basicInfoSpr/defendValLbl\" {0} 1.2", one.later));
    Skip(one.seconds);
    EXPECT_FALSE(IsOpen("UnionBuildLook"));
  }
  ReadBuildingResp burning;
  burning.set_cfg_id(40001), burning.set_state(ReadBuildingResp::STATE_FIRE);
  Notify(MapNetNotifyPublic::MsgLookUnionBuildResp, burning);
  EXPECT_EQ(Text("UnionBuildLook Panel/top/basicInfoSpr/stateLbl"), "");
}

TEST_F(TerritoryTest, ARivalsCastleFallsToASiegeWithItsLand) {
  Send(kRivalFort, "Tear down");
  EXPECT_NE(IdAt(kRivalFort), 0);
  SkipPhase();
  EXPECT_EQ(IdAt(kRivalFort), 0);
  EXPECT_FALSE(Ask([](Player& p) { return Services::World(p).ZoneAt(kRivalFort) != nullptr; }));
}

TEST_F(TerritoryTest, AGreatMineCountsByItsTrueSpeedAndTheGatherersBringItHome) {
  Send(kFields, "Gather");
  Tap(kFields);
  Choose("Details");
  ReadSuperMineResp slow;
  slow.set_time(Now()), slow.set_produce_value(1000), slow.set_gather_value(900);
  slow.set_produce_speed(500.f / 3600), slow.set_total_produce_speed(500.f / 3600);
  Notify(MapNetNotifyPublic::MsgReadSuperMineResp, slow);
  Skip(3599);
  Do("advance 1");
  EXPECT_EQ(Text("SuperMine Panel/top/info/obtainValLbl"), "500");
  EXPECT_EQ(Text("SuperMine Panel/top/info/remainValLbl"), "500");

  const int64_t food = Held(kFood);
  Do("click \"SuperMine Panel/troops/scrollView/table\" Recall");
  Do("advance 0.5");
  Confirm();
  EXPECT_FALSE(IsOpen("SuperMine"));
  const int gathered = LastReport().resource_report().reward().items(0).count();
  EXPECT_NEAR(gathered, Ask([](Player& p) { return Services::Attribute(p, "SuperFoodGatherSpeed"); }), 30);
  EXPECT_EQ(Ask([](Player& p) { return Services::MarchesOf(p).at(0)->cargo.at(kFood); }), gathered);
  EXPECT_EQ(Held(kFood), food);
}

TEST_F(TerritoryTest, TheRowsOfAnInvestmentShareOneLimitAndTheMinePaysWhenItFallsAsleep) {
  WakeMine();
  EXPECT_EQ(Held(1103073), 10);  // only the shards that fitted
  OnServer([](Player& p) { p.Set(kFood, 2000), p.Set(kWood, 2500); });
  Tap(kMine);
  Choose("Invest");
  Click("MagicMineInvest Panel/containerBottom/investBtn");
  SetOut();
  MyInvestLimitResp limit;
  limit.mutable_times_process()->set_max(3);
  MagicMineDataMgr::Instance()->InvestTopLimit = 3000;
  Notify(MapNetNotifyPublic::MsgInvestLimitResp, limit);
  const auto sliders = UIMgr::Instance()->Find("SelectResource Panel")->Object()->GetAllBelow<Slider>(false);
  ASSERT_EQ(sliders.size(), 4);
  sliders[0]->SetValue(0.25f);
  Click("SelectResource Panel/confirmBtn");
  EXPECT_TRUE(Sent<InvestReq>().empty()) << "500 are too few";
  sliders[0]->SetValue(1);
  sliders[1]->SetValue(1);
  EXPECT_FLOAT_EQ(sliders[1]->Value(), 0.4f);
  Click("SelectResource Panel/confirmBtn");

  const InvestReq sent = Sent<InvestReq>().at(0);
  ASSERT_EQ(sent.base_items_size(), 2);
  EXPECT_EQ(sent.base_items(0).count(), 2000);
  EXPECT_EQ(sent.base_items(1).count(), 1000);
  EXPECT_EQ(sent.client_action(), 1012);
  EXPECT_GT(sent.soldiers_size(), 0);
  Do(Format("wait text Toast \"{0}\" 10", UIUtil::XLAT("InvestSuccess")));
  EXPECT_EQ(Held(kWood), 1500);
  Skip(600 + 86400);
  EXPECT_EQ(Held(kWood), 1500 + 1300);
}

TEST_F(TerritoryTest, RaidersTakeATenthOfWhatIsInvested) {
  Skip(600);
  Send(kRivalMine, "Attack");
  Skip(10);  // the fight
  EXPECT_EQ(Ask([](Player& p) { return Services::MarchesOf(p).at(0)->cargo[kFood]; }), 5000);
}

TEST_F(TerritoryTest, RepliesOfTheMagicMineOpenOnlyTheWindowThatIsWanted) {
  MagicMineDataMgr::Instance()->BuildID = IdAt(kRivalMine);
  Do("send ShowMagicMineNoActiveWin");  // is refused
  Do("advance 1");
  Do("try click MessageBoxNoTitle/BtnConfirm");
  Tap(kMine);
  Choose("Charge");
  EXPECT_TRUE(IsOpen("ActiveInvest"));
  EXPECT_FALSE(IsOpen("MagicMineNoActive"));

  ReadMagicPowerResp resting;
  resting.mutable_power()->set_num(1000), resting.mutable_power()->set_max(1000), resting.set_activate_cd(3);
  Notify(MapNetNotifyPublic::MsgReadMagicPowerResp, resting);
  Do("advance 4");
  EXPECT_THAT(Text("ActiveInvest Panel/cdDescLbl"), HasSubstr(UIUtil::XLAT("ActiveMagicMineTip")));

  WakeMine();
  Tap(kMine);
  Choose("Invest");
  ReadInvestSurveyResp over;
  over.mutable_magic_time()->set_begin_time(Now() - 10), over.mutable_magic_time()->set_total_time(10);
  Notify(MapNetNotifyPublic::MsgReadInvestInfoResp, over);
  Notify(MapNetNotifyPublic::MsgInvestorListResp, InvestorListResp());
  EXPECT_FALSE(IsOpen("MagicMineInvest"));
}

}  // namespace
}  // namespace KorvGame
