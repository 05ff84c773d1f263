// The alliance's buildings and mines, played against the local server.

#include "../military/MarchingTest.h"
#include "model/alliance/MagicMineDataMgr.h"
#include "model/alliance/MapUnionProxy.h"
#include "model/alliance/TerritoryMgr.h"
#include "net/MailContentType.h"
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

// The tests drive the client through its windows with Do, Tap, Choose and Click, and look at or
// change the server's state directly through Ask and OnServer. The fixed tiles below are buildings
// that the tests expect to find standing when they start.
class TerritoryTest : public MarchingTest {
 protected:
  static constexpr Tile kFort{462, 740}, kMine{466, 740}, kFields{462, 744}, kRivalFort{410, 730}, kRivalMine{414, 730};

  void SetUp() override {
    MarchingTest::SetUp();
    EnterAsVeteran();
    GoToMap();
  }
  // Gives 0 where nothing stands, so the tests compare with 0 to learn whether a building exists.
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
  // The window is shown and closed again before the state is read, so a test gets the plan's state
  // as it is after that visit.
  UnionBuildListState PlanState(int plan) {
    Do("send ShowTerritoryWnd");
    Click("UnionTerritory Panel/top/BackButton");
    return TerritoryMgr::Instance()->GetState(plan);
  }
  // The key of what the tower's row says; the castle's stands before it.
  std::string TowersRow() {
    Do("send ShowTerritoryWnd");
    Do("advance 0.5");
    Do("click \"UnionTerritory Panel/scrollview/table\" Forts");
    Do("advance 0.5");
    std::vector<std::string> said;
    // Labels are compared with the translated text of each key and the matches kept in the order
    // found. The caller gets the second match, so at() throws if fewer than two rows show one of
    // these four texts.
    for (const Label* label : UIMgr::Instance()->Find("UnionTerritory Panel")->Object()->GetAllBelow<Label>(false))
      for (const char* key : {"CanPlace", "NotFinish", "NotGarrison", "HasGarrisoned"})
        if (label->Text() == UIUtil::XLAT(key)) said.push_back(key);
    Click("UnionTerritory Panel/top/BackButton");
    return said.at(1);
  }
  void SendResident(int resident, Services::MarchActionType action, Tile tile) {
    // The id is captured while the lambda is being made, before OnServer runs it, because IdAt
    // itself has to ask the server. The march then starts without any window, with the resident's
    // own troops.
    OnServer([=, id = IdAt(tile)](Player& p) {
      Player& lord = p.realm.Get(resident);
      Services::Start(lord, {.action = action, .target = id, .troops = Services::SomeTroopsOf(lord)});
    });
  }
  // Charging comes first and waking second, within one call on the server, so no time passes
  // between them.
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
};

TEST_F(TerritoryTest, ATowerIsPlacedBuiltGarrisonedAndTornDownOnlyAfterASecondYes) {
  using enum UnionBuildListState;
  constexpr Tile kPlace{460, 738};
  Do("server clear 460 738 2");
  EXPECT_EQ(PlanState(7), NotOpen);
  EXPECT_EQ(TowersRow(), "CanPlace");
  MapUnionProxy::Instance()->SendLayoutBuildReq({441, 765}, 2);  // on nobody's land
  Do("advance 1");
  EXPECT_EQ(IdAt({441, 765}), 0);
  Do("try click MessageBoxNoTitle/BtnConfirm");

  // These three notices stand in for the player's dragging: what is placed, where it is let go,
  // and the end of the placing window.
  Tell(MapNotifyPublic::MessagePlaceEntity, std::make_shared<TerritoryVO>(TerritoryVO{2, 40102}));
  Tell(MapNotifyPublic::MessagePlaceEntityEnd, Vec2{460.7f, 738.2f});
  Tell(MapNotifyPublic::HidePlaceWindow);
  EXPECT_EQ(Sent<LayoutBuildReq>().back().cfg_id(), 2);
  // The point (460.7, 738.2) has to become tile (460, 738). The fractions are dropped; rounding
  // would give 461.
  EXPECT_EQ(Services::TileOf(Sent<LayoutBuildReq>().back().pos()), kPlace);
  EXPECT_EQ(TowersRow(), "NotFinish");
  // Counted before the first troops leave, to be compared at the end when builders and garrison
  // should all be home.
  const int free = SoldiersAt(Services::kFree);
  Send(kPlace, "Build");
  EXPECT_EQ(TowersRow(), "NotFinish");
  // Arrival alone does not finish the tower, as the row above still says NotFinish; it takes one
  // more phase to build it.
  SkipPhase();
  EXPECT_EQ(TowersRow(), "NotGarrison");
  SkipPhase();
  Send(kPlace, "Garrison");
  EXPECT_EQ(TowersRow(), "HasGarrisoned");

  Tap(kPlace);
  Choose("Details");
  Click("UnionBuildLook Panel/containerBottom/dismantleBtn");
  Confirm();
  ASSERT_EQ(Sent<DestoryBuildReq>().size(), 1);
  // The first yes sends the request without force. The second yes answers another question and
  // sends it again, now with force, and only then may the window close and the row return to
  // CanPlace.
  EXPECT_FALSE(Sent<DestoryBuildReq>().back().force());
  Confirm();
  EXPECT_TRUE(Sent<DestoryBuildReq>().back().force());
  EXPECT_FALSE(IsOpen("UnionBuildLook Panel"));
  EXPECT_EQ(TowersRow(), "CanPlace");
  // The garrison needs a further phase after the tower is gone before its soldiers count as free
  // again.
  SkipPhase();
  EXPECT_EQ(SoldiersAt(Services::kFree), free);
}

TEST_F(TerritoryTest, TheStrengthFollowsTheCountdownWhoseEndClosesTheWindow) {
  Tap(kFort);
  // The strength moves evenly towards its end over the seconds left. Building has 800 to gain in
  // 80 seconds, 10 a second, so 200 becomes 210; dismantling has 300 to lose in 60 seconds, 5 a
  // second, so 300 becomes 295.
  const struct {
    int state, durable, seconds;
    const char* later;
  } cases[] = {{ReadBuildingResp::BUILDING, 200, 80, "210/1000"},
               {ReadBuildingResp::STATE_DISMANTLE, 300, 60, "295/1000"}};
  for (auto& one : cases) {
    ReadBuildingResp reply;
    reply.set_cfg_id(40001), reply.set_state(one.state), reply.set_finish_time(Now() + one.seconds);
    reply.mutable_durable()->set_num(one.durable), reply.mutable_durable()->set_max(1000);
    // No button was chosen after the tap: the reply itself brings up the window, also in the
    // second round after the first countdown has closed it.
    Tell(MapNetNotifyPublic::MsgLookUnionBuildResp, reply);
    Do(Format("wait text \"UnionBuildLook Panel/top/basicInfoSpr/defendValLbl\" {0} 1.2", one.later));
    Skip(one.seconds);
    EXPECT_FALSE(IsOpen("UnionBuildLook Panel"));
  }
  ReadBuildingResp burning;
  // A burning building is told without a finish time here, and its state label has to stay empty.
  burning.set_cfg_id(40001), burning.set_state(ReadBuildingResp::STATE_FIRE);
  Tell(MapNetNotifyPublic::MsgLookUnionBuildResp, burning);
  EXPECT_EQ(Text("UnionBuildLook Panel/top/basicInfoSpr/stateLbl"), "");
}

TEST_F(TerritoryTest, ARivalsCastleFallsToASiegeWithItsLand) {
  Send(kRivalFort, "Tear down");
  // The castle outlives the arrival of the troops and falls only when the next phase has passed.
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
  // At 500 an hour, 3599 + 1 seconds yield 500, which is still below the gather value of 900. Of
  // the 1000 produced, 500 then remain.
  slow.set_time(Now()), slow.set_produce_value(1000), slow.set_gather_value(900);
  slow.set_produce_speed(500.f / 3600), slow.set_total_produce_speed(500.f / 3600);
  Tell(MapNetNotifyPublic::MsgReadSuperMineResp, slow);
  Skip(3599);
  Do("advance 1");
  EXPECT_EQ(Text("SuperMine Panel/top/info/obtainValLbl"), "500");
  EXPECT_EQ(Text("SuperMine Panel/top/info/remainValLbl"), "500");

  const int64_t food = Held(kFood);
  Do("click \"SuperMine Panel/troops/scrollView/table\" Recall");
  Do("advance 0.5");
  Confirm();
  EXPECT_FALSE(IsOpen("SuperMine Panel"));
  const int gathered = LastReport().resource_report().reward().items(0).count();
  // The report comes from the server and so follows the player's real attribute, not the made-up
  // reply above. About an hour was gathered, so the amount is near the hourly speed, with 30 to
  // spare for the seconds around it.
  EXPECT_NEAR(gathered, Ask([](Player& p) { return Services::Attribute(p, "SuperFoodGatherSpeed"); }), 30);
  EXPECT_EQ(Ask([](Player& p) { return Services::MarchesOf(p).at(0)->cargo.at(kFood); }), gathered);
  // The food is still in the cargo of the returning march, so the store must not have grown yet.
  EXPECT_EQ(Held(kFood), food);
}

TEST_F(TerritoryTest, TheRowsOfAnInvestmentShareOneLimitAndTheMinePaysWhenItFallsAsleep) {
  WakeMine();
  EXPECT_EQ(Held(1103073), 10);  // only the shards that fitted
  // Known stocks make the slider positions below computable: a full slider means 2000 food or 2500
  // wood.
  OnServer([](Player& p) { p.Set(kFood, 2000), p.Set(kWood, 2500); });
  Tap(kMine);
  Choose("Invest");
  Click("MagicMineInvest Panel/containerBottom/investBtn");
  SetOut();
  MyInvestLimitResp limit;
  limit.mutable_times_process()->set_max(3);
  // Set on the client before the reply is told, so that the sliders fetched afterwards work with a
  // limit of 3000 for all rows together.
  MagicMineDataMgr::Instance()->InvestTopLimit = 3000;
  Tell(MapNetNotifyPublic::MsgInvestLimitResp, limit);
  const auto sliders = UIMgr::Instance()->Find("SelectResource Panel")->Object()->GetAllBelow<Slider>(false);
  ASSERT_EQ(sliders.size(), 4);
  // 0.2504 of 2000 is 500.8, and the part below one is cut off.
  sliders[0]->SetValue(0.2504f);
  EXPECT_EQ(MagicMineDataMgr::Instance()->GetCurSelAmt(kFood), 500) << "of 500.8";
  Click("SelectResource Panel/confirmBtn");
  EXPECT_TRUE(Sent<InvestReq>().empty()) << "500 are too few";
  sliders[0]->SetValue(1);
  sliders[1]->SetValue(1);
  // Food now takes 2000 of the 3000, so wood may have only 1000 of its 2500, and the slider falls
  // back from 1 to 0.4.
  EXPECT_FLOAT_EQ(sliders[1]->Value(), 0.4f);
  Click("SelectResource Panel/confirmBtn");

  // The refused click sent nothing, so the first request is that of the second click.
  const InvestReq sent = Sent<InvestReq>().at(0);
  ASSERT_EQ(sent.base_items_size(), 2);
  EXPECT_EQ(sent.base_items(0).count(), 2000);
  EXPECT_EQ(sent.base_items(1).count(), 1000);
  EXPECT_EQ(sent.client_action(), 1012);
  EXPECT_GT(sent.soldiers_size(), 0);
  Do(Format("wait text Toast \"{0}\" 10", UIUtil::XLAT("InvestSuccess")));
  EXPECT_EQ(Held(kWood), 1500);
  Skip(600 + 86400);
  // The 1000 wood invested left 1500 in store; after ten minutes and a day the mine pays 1300,
  // which is 300 more than was put in.
  EXPECT_EQ(Held(kWood), 1500 + 1300);
}

TEST_F(TerritoryTest, RaidersTakeATenthOfWhatIsInvestedOnTheSecondDayToo) {
  Do("server residents 1");  // they wake it again
  // This is 5600 seconds more than a day, so the mine's first waking is over. The residents are
  // switched off afterwards, before the raid sets out.
  Skip(92'000);
  Do("server residents 0");
  Send(kRivalMine, "Attack");
  Skip(10);  // the fight
  // Read from the march on its way back; as a tenth, 5000 stands for 50000 food invested.
  EXPECT_EQ(Ask([](Player& p) { return Services::MarchesOf(p).at(0)->cargo[kFood]; }), 5000);
  EXPECT_EQ(LastReport().type(), MailContentType::RobMagicOre);
}

TEST_F(TerritoryTest, RepliesOfTheMagicMineOpenOnlyTheWindowThatIsWanted) {
  MagicMineDataMgr::Instance()->BuildID = IdAt(kRivalMine);
  Do("send ShowMagicMineNoActiveWin");  // is refused
  Do("advance 1");
  Do("try click MessageBoxNoTitle/BtnConfirm");
  Tap(kMine);
  Choose("Charge");
  EXPECT_TRUE(IsOpen("ActiveInvest Panel"));
  EXPECT_FALSE(IsOpen("MagicMineNoActive Panel"));

  ReadMagicPowerResp resting;
  // The power is full but the rest lasts 3 seconds more. After 4 seconds the label must have
  // changed to the tip by itself, without another reply.
  resting.mutable_power()->set_num(1000), resting.mutable_power()->set_max(1000), resting.set_activate_cd(3);
  Tell(MapNetNotifyPublic::MsgReadMagicPowerResp, resting);
  Do("advance 4");
  EXPECT_THAT(Text("ActiveInvest Panel/cdDescLbl"), HasSubstr(UIUtil::XLAT("ActiveMagicMineTip")));

  WakeMine();
  Tap(kMine);
  Choose("Invest");
  ReadInvestSurveyResp over;
  // Begun 10 seconds ago and lasting 10, this mine has no time left when its reply arrives.
  over.mutable_magic_time()->set_begin_time(Now() - 10), over.mutable_magic_time()->set_total_time(10);
  Notify(MapNetNotifyPublic::MsgReadInvestInfoResp, over);
  EXPECT_FALSE(IsOpen("MagicMineInvest Panel")) << "a dead mine's window would cover the map for a moment";
  // The list of investors comes as a separate reply, and it must not open the window either.
  Tell(MapNetNotifyPublic::MsgInvestorListResp, InvestorListResp());
  EXPECT_FALSE(IsOpen("MagicMineInvest Panel"));
}

TEST_F(TerritoryTest, TheAllianceHearsOfRaidersAlsoWhenNobodyStoodGuard) {
  WakeMine();
  Skip(600);
  SendResident(1, Services::MarchActionType::Attack, kMine);
  Skip(900);
  // No one was sent to garrison the mine, which is why this type of report is expected. Its
  // parameters are compared in order.
  EXPECT_EQ(LastReport().type(), MailContentType::MagicOreBeRobbedNoGarrison);
  EXPECT_THAT(LastReport().params_report().params(), testing::ElementsAre("IWF", "Aldric", "MagicMine"));
}

TEST_F(TerritoryTest, ResidentsHelpToBuildAndInvest) {
  constexpr Tile kPlace{460, 738};
  Do("server clear 460 738 2");
  Do("server residents 1");
  // The player only lays out the tower and wakes the mine, and sends no troops to either, so the
  // finished tower and the investors found below are the residents' doing.
  MapUnionProxy::Instance()->SendLayoutBuildReq({460, 738}, 2);
  Do("advance 1");
  WakeMine();
  // Twelve times 300 seconds make one hour.
  for (int step = 0; step < 12; ++step) Skip(300);
  EXPECT_TRUE(Ask([=](Player& p) { return Services::IsFinished(*Services::World(p).At(kPlace)); }));
  InvestorListReq ask;
  ask.set_id(IdAt(kMine));
  EXPECT_GT(Ask([&](Player& p) { return Services::Perform<InvestorListResp>(p, ask).investors_size(); }), 0);
}

TEST_F(TerritoryTest, ABesiegedCastleIsFreedAndRepaired) {
  const auto state = [this] {
    return Ask([](Player& p) { return Services::World(p).At(kFort)->Of<Services::Works>().state; });
  };
  // The list of wars is open before the march starts, so the name has to appear in a window that
  // is already showing.
  Click("MainUI Panel/ContainerBottom/UnionWarBtn");
  SendResident(1, Services::MarchActionType::UnionDismantle, kFort);
  EXPECT_THAT(Do("texts \"Mass Panel\""), HasSubstr("Aldric")) << "who looks at the wars sees him come";
  Skip(900);
  // An assertion, because freeing the castle means nothing unless the siege has really begun.
  ASSERT_EQ(state(), ReadBuildingResp::STATE_DISMANTLE);
  OnServer([id = IdAt(kFort)](Player& p) {
    GarrisonReq ask;
    ask.set_id(id);
    *ask.mutable_soldiers() = Services::StacksOf(Services::SomeTroopsOf(p));
    Services::Perform<GarrisonResp>(p, ask);
  });
  Frames(3);
  // The first phase brings the garrison in, which ends the siege and starts the repair; the second
  // completes the repair.
  SkipPhase();
  EXPECT_EQ(state(), ReadBuildingResp::REPAIR);
  SkipPhase();
  EXPECT_EQ(state(), ReadBuildingResp::COMPLETE);
}

TEST_F(TerritoryTest, TheLandsBonusesAndAllBuildingsEndWithTheAllianceAndNothingIsLost) {
  const auto defence = [this] { return Ask([](Player& p) { return Services::Attribute(p, "TroopDefUp"); }); };
  // Both are taken before the castle moves onto the alliance's land and before any troops leave,
  // as the values to return to.
  const int abroad = defence(), soldiers = SoldiersAt(Services::kFree);
  OnServer([](Player& p) { Services::World(p).MoveCastle(p, Services::World(p).FreeNear(kFort + Tile{-3, -3}, 2)); });
  EXPECT_EQ(defence(), abroad + 600);
  const int64_t wood = Held(kWood);
  WakeMine();
  OnServer([id = IdAt(kMine)](Player& p) {
    InvestReq ask;
    ask.set_id(id);
    Services::AddTo(ask.mutable_base_items(), kWood, 2000);
    *ask.mutable_soldiers() = Services::StacksOf(Services::SomeTroopsOf(p));
    Services::Perform<InvestResp>(p, ask);
  });
  Skip(120);
  Send(kFort, "Garrison");
  // Makes sure the wood had really left the store, or finding it whole at the end would prove
  // nothing.
  ASSERT_EQ(Held(kWood), wood - 2000);

  OnServer([](Player& p) { Services::Dissolve(Services::OwnAlliance(p)); });
  Skip(600 + 86400);
  for (Tile tile : {kFort, kMine, kFields}) {
    EXPECT_EQ(IdAt(tile), 0);
    EXPECT_FALSE(Ask([=](Player& p) { return Services::World(p).ZoneAt(tile) != nullptr; }));
  }
  // At most the old value, since the alliance's end may also take away bonuses that already
  // counted abroad.
  EXPECT_LE(defence(), abroad);
  // The investment comes back exactly, 2000 for 2000, without the gain that a mine pays when it
  // runs its full time.
  EXPECT_EQ(Held(kWood), wood);
  EXPECT_EQ(SoldiersAt(Services::kFree), soldiers);
}

}  // namespace
}  // namespace KorvGame
