// The contest for the resource towers, played against the local server.

#include "../Ear.h"
#include "../military/MarchingTest.h"
#include "alliance/towers/ResTowerAllotCtrlWnd.h"
#include "model/alliance/ResTowerProxy.h"
#include "model/map/TileGridDataMgr.h"
#include "net/MailContentType.h"
#include "services/Territory.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using Services::kWood;

// Plays the contest for a tower from its announcement to the sharing out of the tax. Each test
// starts as the veteran on the map. The step of the contest can be pushed to the client alone with
// PushStep, or the tower can really be taken with Win, which needs the server's clock and its
// marches. The sums of the allotment are tested on invented lists, without a tower.
class ResTowerTest : public MarchingTest {
 protected:
  static constexpr Tile kTower{400, 796};

  void SetUp() override {
    MarchingTest::SetUp();
    EnterAsVeteran();
    GoToMap();
  }
  // Tells the client a step and when it ends, without moving the server's own contest.
  void PushStep(int step, int end) {
    ResTowerStatePush push;
    push.set_state(step), push.set_time_stamp(end);
    OnServer([&](Player& p) { p.Push(push); });
  }
  int TowerId() {
    return Ask([](Player& p) { return Services::World(p).At(kTower)->id; });
  }
  // Takes the tower and ends with its menu open, so that a test can go on with Choose at once.
  void Win() {
    // One tile off the corner on purpose: the tower covers more than one tile, and each must lead
    // to it.
    Tap(kTower + Tile{1, 1});
    Choose("Occupy");
    // Read before setting out, while the window that shows it is still there. The march must then
    // take as long as promised.
    const std::string promised = Total(4);
    SetOut();
    EXPECT_EQ(promised, DataUtil::SecondsFormat(Queue().at(0)->Progress->total_time(), true));
    SkipPhase();
    Skip(10);  // the fight
    Do("server towerstep");
    Skip(900);
    Tap(kTower);
  }
  // The hall and the list of so many members, as a server might send them.
  void OpenAllotment(int total, int cap, int members) {
    Do("send ShowMainWindow");
    ResTowerTaxResp tax;
    tax.set_res_type(kWood), tax.set_yda_tax_amt(total);
    AppFacade::Instance()->SendNotification(ResTowerNotifyPublic::ResTowerTaxResp, tax);
    ResTowerMemberResp list;
    list.set_limit(cap);
    // The last member gets grade 105 and the others 101, so a list of one has a leader and nobody
    // else.
    for (int id = 1; id <= members; ++id) list.add_members()->set_grade(id == members ? 105 : 101);
    AppFacade::Instance()->SendNotification(ResTowerNotifyPublic::ResTowerMemberResp, list);
    Do("advance 0.5");
  }
  // Gives the mediator's own list by reference, so that a test can set and lock shares as if by
  // hand.
  static auto& Shares() { return ResTowerAllotCtrlMediator::Instance()->AllotInfos; }
};

TEST_F(ResTowerTest, TheNextContestIsAnnouncedOneSecondAfterItsTime) {
  using enum ResTowerActiveStep;
  auto* contest = ResTowerProxy::Instance();
  ResTowerActResp first;
  first.set_state(50), first.set_timestamp(Now() + 30 * 86400), first.set_is_first(true);
  OnServer([&](Player& p) { p.Push(first); });
  EXPECT_EQ(contest->ShowStepEndTime, first.timestamp() - contest->FirstPreShowDay * 86400);
  // If both lead times were equal, the checks around this line couldn't tell which one was used.
  EXPECT_NE(contest->FirstPreShowDay * 86400, contest->PreShowStepLen);
  const int announced = Now() + 100;
  // The contest begins a day after its announcement, the usual lead time, so the waiting must end
  // at announced itself.
  PushStep(50, announced + 86400);
  EXPECT_EQ(contest->CurrentStep, WaitHide);
  EXPECT_EQ(contest->ShowStepEndTime, announced) << "a push never uses the first contest's days";

  std::vector<int> signalledAt;
  Subscriptions heard;
  heard.Add(ResTowerNotifyPublic::ResTower_ActivityStepChange,
            [&](ResTowerActiveStep) { signalledAt.push_back(Now()); });
  const Ear notifications("ResTower_ActivityStepChange");
  // Jumps close to the moment and then lets the time run, from 97 to about 103 seconds. The change
  // is due at 101, and it must be signalled once.
  Skip(97);
  Do("advance 6");
  EXPECT_EQ(contest->CurrentStep, WaitShow);
  EXPECT_EQ(signalledAt, std::vector{announced + 1});
  EXPECT_EQ(notifications.Count(), 1);
}

TEST_F(ResTowerTest, ItsMenuAndShieldFollowTheStepAndTheHolder) {
  using enum ResTowerIconState;
  Tap(kTower);
  // During steps 50 and 51 the holder doesn't matter. In step 52 the tower's own state 54 still
  // means allotting; otherwise the holder decides. The shield stands as long as nobody can attack,
  // that is in Sleep and Alloting.
  const struct {
    int step, holder, pair;
    ResTowerIconState state;
    bool isShielded;
  } cases[] = {{50, 1, 53, Sleep, true},   {51, 1, 53, Alloting, true}, {52, 1, 54, Alloting, true},
               {52, 0, 0, NoOwner, false}, {52, 1, 53, Enemy, false},   {52, 4, 53, Ally, false}};
  const auto arrange = [&](int holder, int pair) {
    OnServer([=](Player& p) {
      Services::Thing& tower = *Services::World(p).At(kTower);
      tower.holder = holder, tower.states = {{pair, p.Now() + 60}};
      Services::World(p).Changed(tower);
    });
  };
  for (auto& one : cases) {
    arrange(one.holder, one.pair);
    PushStep(one.step, Now() + 100);
    ASSERT_TRUE(TappedResTower());
    EXPECT_EQ(TappedResTower()->OwerType(), one.state) << one.step << " " << one.holder;
    EXPECT_EQ(TappedResTower()->Node("Shield")->ActiveSelf(), one.isShielded) << one.step << " " << one.holder;
  }
  PushStep(50, Now() + 30 * 86400);  // not yet announced
  EXPECT_EQ(TappedResTower()->OwerType(), Sleep);
  PushStep(52, Now() + 100);
  OnServer(Services::Leave);
  // Neither of the two has an alliance now, and sharing none must not make them allies.
  arrange(12, 53);  // has no alliance either
  EXPECT_EQ(TappedResTower()->OwerType(), Enemy);
}

TEST_F(ResTowerTest, TheEvenShareDividesWhatWasNotSetByHand) {
  const struct {
    int total, cap, members;
    std::vector<int> byHand;
    // 1000 among 7 gives 142 each and leaves 6 over; a cap of 100 gives 700 in all. With 400 and
    // 300 set by hand, the other five divide 300 into 60 each. The last total is 2^24 + 3, which a
    // float can't hold, so the sums must stay whole numbers.
    int each, given;
  } cases[] = {{1000, 300, 7, {}, 142, 994},
               {1000, 100, 7, {}, 100, 700},
               {1000, 400, 7, {400, 300}, 60, 1000},
               {16'777'219, INT_MAX, 1, {}, 16'777'219, 16'777'219}};
  for (auto& one : cases) {
    OpenAllotment(one.total, one.cap, one.members);
    // The lock marks a share as set by hand, and the even division then leaves it alone.
    for (size_t i = 0; i < one.byHand.size(); ++i) Shares()[i]->ResNum = one.byHand[i], Shares()[i]->LockState = true;
    Click("ResTowerAllotCtrl/allotBtn");
    EXPECT_EQ(Shares().back()->ResNum, one.each);
    EXPECT_EQ(ResTowerAllotCtrlMediator::Instance()->EdAllotNum(), one.given);
  }

  OpenAllotment(5, 5, 1);
  Click("ResTowerAllotCtrl/scrollViewBg/scrollView/table/R5/di/arrow");
  Do("click ResTowerAllotCtrl/scrollViewBg/scrollView/table/R5/grid \"SHARE OUT\"");
  Do("advance 0.5");
  EXPECT_EQ(Text("ResTowerAllotSingle/targetTextLabel/resIcon/targetNumLabel"), "2");
}

TEST_F(ResTowerTest, TheWinnersLeaderSharesOutOnceADay) {
  const int bonus = Ask([](Player& p) { return Services::Attribute(p, "WoodSpeedUp"); });
  Win();
  EXPECT_EQ(Ask([](Player& p) { return Services::Attribute(p, "WoodSpeedUp"); }), bonus + 1000);
  EXPECT_GT(Held(ItemBaseType::GloryCount), 0);
  const int64_t wood = Held(kWood);
  Choose("Hall");
  Click("ResTowerHall/allotBtn");
  Click("ResTowerAllotCtrl/allotBtn");
  Click("ResTowerAllotCtrl/quickAllotBtn");
  // Moves the last tapped tile away before the answer. The request must still name the tower whose
  // hall was opened.
  Map::TileGridDataMgr::Instance()->SetCurrentClickTile({0, 0});
  Confirm();

  const auto sent = Sent<ResTowerAllocReq>();
  ASSERT_EQ(sent.size(), 1);
  EXPECT_EQ(sent[0].tower_id(), TowerId());
  std::vector<int> powers;
  for (auto& share : sent[0].alloc_items())
    powers.push_back(Ask([&](Player& p) { return Services::Attribute(p.realm.Get(share.id()), "Power"); }));
  EXPECT_EQ(powers.size(), 5);
  // The shares are sent with the strongest member first.
  EXPECT_TRUE(std::ranges::is_sorted(powers, std::greater()));
  EXPECT_EQ(Held(kWood), wood + 20'000);
  EXPECT_EQ(LastReport().type(), MailContentType::ResTowerAllot);

  Tap(kTower);
  Choose("Hall");
  EXPECT_THAT(Do("try click ResTowerHall/allotBtn"), testing::HasSubstr("failed"));
  // The closed button is only the client's side. The same request sent again must be refused by
  // the server too.
  OnServer([&](Player& p) { EXPECT_THROW(Services::Perform<ResTowerAllocResp>(p, sent[0]), Services::Refused); });
}

TEST_F(ResTowerTest, OneCaravanAtATimeBringsGoodsAndLeavesTax) {
  Win();
  const int64_t wood = Held(kWood);
  Choose("Trade");
  Click("ResTowerTrade/bg/TradeBtn");
  // A minute later the caravan is still on its way, so a second one can't leave.
  Skip(60);
  Tap(kTower);
  Choose("Trade");
  EXPECT_THAT(Do("try click ResTowerTrade/bg/TradeBtn"), testing::HasSubstr("failed"));
  Skip(600);
  Do("advance 1");
  EXPECT_EQ(Text("ResTowerTrade/bg/timeSpr/remainTimeLabel"), "00:00:00");
  EXPECT_EQ(Held(kWood), wood + 5000);
  EXPECT_EQ(LastReport().type(), MailContentType::ResTowerTrade);
  Do("send MsgResTowerHall");
  // The trade brought 5000 to the player and left 1,000 as tax in the hall, which may take up to
  // two seconds to show it.
  Do("wait text ResTowerHall/detail/todayNumLabel 1,000 2");
}

TEST_F(ResTowerTest, TheWatchTowerSeesItsGoodsComing) {
  Win();
  Choose("Trade");
  Click("ResTowerTrade/bg/TradeBtn");
  Do("send ShowMainWindow");
  SkipPhase();
  Click("MainUI Panel/ContainerBottom/TowerSpyBtnForAlly");
  Do("advance 1");
  EXPECT_THAT(Do("texts \"TowerSpy Panel\""), testing::HasSubstr(UIUtil::XLAT("Tower_Wood")));
  Do("check");
}

TEST_F(ResTowerTest, AnAllyComesToHelpAndARivalToFight) {
  Do("server residents 1");
  Tap(kTower);
  Choose("Occupy");
  SetOut();
  // Half an hour in ten steps, which gives the residents time to march to the tower.
  for (int step = 0; step < 10; ++step) Skip(180);
  ResTowerLogReq ask;
  ask.set_tower_id(TowerId());
  const auto answer = Ask([&](Player& p) { return Services::Perform<ResTowerLogResp>(p, ask); });
  std::vector<int> kinds;
  for (auto& line : answer.logs()) kinds.push_back(line.type());
  // Who arrives first is left open, so the order of the entries isn't checked. In the end the
  // tower must still be the player's.
  EXPECT_THAT(kinds, testing::UnorderedElementsAre(1 /*taken*/, 2 /*joined*/, 4 /*beaten off*/));
  EXPECT_EQ(Ask([](Player& p) { return Services::World(p).At(kTower)->holder; }), UserDataMgr::Instance()->UserID());
}

}  // namespace
}  // namespace KorvGame
