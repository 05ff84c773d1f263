// The alliance's joint marches, its list and record of wars, and reinforcements.

#include "MarchingTest.h"
#include "core/GlobalEventMgr.h"
#include "model/alliance/UnionNotifyPublic.h"
#include "model/military/EmbassyNotifyPublic.h"
#include "model/military/MapMarchDataCenter.h"
#include "model/military/MassProxy.h"
#include "model/player/BagProxy.h"
#include "model/player/GlobalBuffMgr.h"
#include "protocol/Territory.pb.h"
#include "services/Alliance.h"
#include "services/Reports.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using Services::kFree, Services::World;
using testing::HasSubstr, testing::Not;

// Plays joint marches through the game's own windows and checks three things against each other:
// the requests that went out, the state on the server and what the player then reads. Most tests
// tap a castle, launch or join a rally, skip its time and look at the marches, mails or rows that
// follow. Others hand the client a made-up FightingReport, so steps, sides and room can be set at
// will. Order counts throughout: figures are read before the march that changes them, and time is
// skipped past the gathering before the battle is expected.
constexpr int kFoe = 3, kAlly = 4;
const std::string kWars = "Mass Panel/scrollView/table", kMembers = "MassDetail Panel/scrollView/table";

class RallyTest : public MarchingTest {
 protected:
  void SetUp() override { EnterAsVeteran(); }

  // Needs the map to be open, since it begins with a tap on a tile. The minutes are matched as
  // text together with the translated word, so "15" must be one of the choices on offer. The first
  // squad fills the march before it sets out.
  void Launch(Tile target, const std::string& button, const std::string& minutes) {
    Tap(target);
    Choose(button);
    Do("click \"MassSetTime Panel/scrollView/grid\" \"" + minutes + " " + UIUtil::XLAT("Minutes") + "\"");
    Click("MassSetTime Panel/confirmBtn");
    Click("March Panel/SpriteSquad/ButtonOne");
    SetOut();
  }
  void OpenWars() { Click("MainUI Panel/ContainerBottom/UnionWarBtn"); }
  void OpenRally() {
    // The row is looked up by name, and the leading 1 picks an own rally, so this fails when the
    // list holds hostile ones alone.
    OpenWars();
    Click(kWars + "/1massItem/own/detailBtn");
  }
  // Goes straight to the client's listeners. The server isn't asked, so the report may describe a
  // fight that it doesn't know.
  static void Push(const FightingReport& report) {
    GlobalEventMgr::Instance()->Broadcast(MapNotifyPublic::MassFightPushMsg, report);
  }
  // Of the ally, against thing 77.
  static FightingReport Rally(int id, int action, std::vector<int> troops = {100}) {
    // The step stays unset, which reads as 0, and the fight begins now and lasts 300 seconds. Each
    // number in troops becomes one party of the attackers, so {30'000, 69'800} gives two. Tests
    // change the copy they get to make it hostile, late or finished.
    FightingReport report;
    report.set_id(id);
    report.set_action_type(action);
    report.mutable_progress()->set_begin_time(TimeDataMgr::Instance()->ServerTime());
    report.mutable_progress()->set_total_time(300);
    report.mutable_atk_entity()->set_cfg_id(Services::kCastleRow + 1);
    report.mutable_def_entity()->set_id(77);
    report.mutable_def_entity()->set_cfg_id(Services::kCastleRow + 1);
    for (int heads : troops) {
      TroopInfo* troop = report.add_atk_info();
      // The new party is already counted by atk_info_size, hence the 1 taken off: the first gets
      // kAlly itself, 4, and the second 5.
      troop->mutable_pinfo()->set_id(kAlly + report.atk_info_size() - 1);
      // The colour tag is part of the name on purpose: the joining test looks for it in the
      // window's text.
      troop->mutable_pinfo()->set_name("[ff0000]Red");
      troop->mutable_pinfo()->set_icon(1);
      // The player's own union makes the rally a friendly one. Tests put 999 here to turn it into
      // an enemy's.
      troop->mutable_pinfo()->set_union_id(UserDataMgr::Instance()->UnionID());
      troop->mutable_pinfo()->set_union_name("OLD");
      *troop->mutable_soldiers() = Services::StacksOf({{2020001, heads}});
    }
    report.set_max_atk_soldier_num(100'000);
    report.set_max_atk_player_num(5);
    return report;
  }
  // The rows' names begin with 0 for a hostile fight, and with 1 for an own one.
  static std::string Rows() {
    // One character for each visible row, in the order of the table, so "01" is a hostile fight
    // above an own one. Hidden rows are left out, as they would count fights that the player can't
    // see.
    std::string rows;
    for (SceneObject* row : UIMgr::Instance()->Find("Mass Panel")->Object()->Find("scrollView/table")->Children())
      if (row->ActiveSelf()) rows += row->Name()[0];
    return rows;
  }
};

TEST_F(RallyTest, IsLaunchedAndCalledOff) {
  // Counted before the launch, so that the last line can tell whether all who were bound by the
  // rally are free again.
  const int soldiers = SoldiersAt(kFree);
  GoToMap();
  Launch(CastleOf(kFoe), "Rally", "15");
  // The window offers minutes and the request carries seconds: 15 * 60 = 900.
  EXPECT_EQ(Sent<GroupToReq>().at(0).time_option(), 900);
  EXPECT_EQ(Sent<GroupToReq>().at(0).client_action(), 1004);
  EXPECT_EQ(Text("MainUI Panel/ContainerBottom/UnionWarBtn/NumBg/NumLabel"), "1");
  OpenRally();
  Click("MassDetail Panel/Bottom/btn");
  Confirm();
  EXPECT_EQ(Sent<DismissGroupReq>().size(), 1u);
  EXPECT_THAT(Do("texts Toast"), HasSubstr(UIUtil::XLAT("DisbandSuccess")));
  EXPECT_THAT(Do("windows"), Not(HasSubstr("Mass")));
  EXPECT_EQ(SoldiersAt(kFree), soldiers);
}

TEST_F(RallyTest, ARefusedListDoesntOpenADetailLater) {
  GoToMap();
  Launch(CastleOf(kFoe), "Rally", "15");
  // The list is refused just when the player asks for the details of his march. The wish to see
  // them must end with that refusal, or the next list that arrives would open them unasked.
  Refuse(UnionMemberFightingListReq::ID);
  Click("MarchQueue Panel/MarchQueueScrollView/Grid", "Details");
  Click("MessageBoxNoTitle/BtnConfirm");
  Refuse(0);
  // The list is granted again and comes by another way, so the window of wars has to open alone.
  OpenWars();
  EXPECT_TRUE(IsOpen("Mass Panel"));
  EXPECT_FALSE(IsOpen("MassDetail Panel"));
}

TEST_F(RallyTest, FightsAsOneAndGoesHomeApartWithTheLootShared) {
  GoToMap();
  Launch(CastleOf(kFoe), "Rally", "5");
  Do("server allyjoins");
  // Five minutes are 300 seconds, so one more ends the gathering. SkipPhase then reads the time
  // left of the way to the castle and passes that too, which brings the battle and its report.
  Skip(301);
  SkipPhase();
  const FightMailReport report = LastReport().fight_report();
  EXPECT_TRUE(report.is_mass());
  // The launcher and the ally who joined each have a unit of their own in the one report.
  ASSERT_EQ(report.attack().units_size(), 2);
  int64_t carried = 0, taken = 0;
  OnServer([&](Player& p) {
    // The filter lets everything through, so this also shows that the joint march has become two
    // and that no other march is under way.
    const auto homeward = Services::Marches(p.realm, [](auto&) { return true; });
    ASSERT_EQ(homeward.size(), 2u);
    for (auto* march : homeward) {
      EXPECT_FALSE(march->cargo.empty());
      for (auto [item, count] : march->cargo) carried += count;
    }
  });
  // What the two carry home must add up to the reward in the report, so sharing may neither lose
  // nor invent an item.
  for (auto& item : report.attack().reward().items()) taken += item.count();
  EXPECT_EQ(carried, taken);
  Skip(600);
  EXPECT_TRUE(Ask([](Player& p) { return Services::Marches(p.realm, [](auto&) { return true; }).empty(); }));
}

TEST_F(RallyTest, AnArmysPowerIsTheSameInItsReport) {
  GoToMap();
  Tap(CastleOf(kFoe));
  Choose("Attack");
  // Read while the march window is still open. The report has a plain number, which is formatted
  // the same way before the two are compared.
  const std::string power = Total(2);
  SetOut();
  Skip(100);
  EXPECT_EQ(DataUtil::NumberFormat(LastReport().fight_report().attack().power()), power);
}

// As the details reckon them: a party's part of all losses, without its own wounded.
TEST_F(RallyTest, NobodysDetailsTellOfLessThanNoDead) {
  OnServer([](Player& p) {
    const auto party = [](int owner, int heads) {
      return Services::Party{.owner = owner, .troops = {{2010001, heads}, {2020001, heads}}};
    };
    // Parties of very unequal size, 400, 7 and 1 of each kind, because a share of the losses that
    // is rounded goes wrong first where a party has one soldier.
    const auto side = Services::SideOf(p.realm, {party(p.id, 400), party(kAlly, 7), party(kFoe, 1)});
    const Services::Side wolves{{{.troops = {{2020002, 90}}}}};
    const auto fight = Services::Fight(side, wolves);
    ASSERT_TRUE(fight.hasAttackerWon);
    const MailFighterInfo fighter = Services::FighterOf(p.realm, side, fight.attacker);
    for (int i = 0; i < fighter.units_size(); ++i)
      for (int kind = 0; kind < 2; ++kind) {
        const SoldierRecord& all = fighter.soldier_record(kind);
        const SoldierRecordRate& own = fighter.units(i).soldier_record(kind);
        // The report gives a unit its factor of all fallen, dead and wounded together. With 10
        // fallen and a factor of 0.3 the unit has 3, and 3 wounded of its own leave 0 dead.
        const float fallen = float(all.hurt_num() + all.dead_num()) * own.factor();
        // Rounded before it is compared, as the factor is a float: -0.4 still passes as 0, but
        // -0.6 would show as -1 dead.
        EXPECT_GE(std::lrint(fallen - float(own.hurt_num())), 0) << i;
        EXPECT_NEAR(fight.attacker.records[i][kind].hurt_num(), fallen, 1) << i;
      }
  });
}

TEST_F(RallyTest, OnlyItsLauncherSteersIt) {
  Do("server allyhunts");
  const int id = Ask([](Player& p) { return Services::MarchesOf(p.realm.Get(kAlly)).at(0)->id; });
  MassProxy::Instance()->SendKickReq(id, kAlly);
  MassProxy::Instance()->SendDisbandMassReq(id);
  Do("advance 0.5");
  // The kick and the disbanding are tried while the ally still gathers, and the recall once the
  // march is on its way. Each is thus refused for who asks and not for coming at the wrong time.
  Skip(300);
  MassProxy::Instance()->SendRecallMassReq(id);
  Do("advance 0.5");
  // One look at the end covers all three requests, since the march is still there and still
  // outward bound.
  EXPECT_TRUE(Ask([=](Player& p) { return Services::FindMarch(p.realm, id)->phase == Services::March::Phase::Out; }));
}

TEST_F(RallyTest, ItsStateFollowsStepAndSide) {
  using enum MassMarchStateEnum;
  FightingReport report = Rally(1, 1004);
  for (auto [step, state] : {std::pair{0, MassAttack}, {1, Marching}, {2, None}}) {
    report.set_step(step);
    EXPECT_EQ(MassDataMgr::GetMassMarchState(report), state);
  }
  // The loop has left step 2, which gave None for an own rally. A foreign union gives MassDefend
  // all the same, so the side is weighed before the step.
  report.mutable_atk_info(0)->mutable_pinfo()->set_union_id(999);
  EXPECT_EQ(MassDataMgr::GetMassMarchState(report), MassDefend);
}

TEST_F(RallyTest, WhoJoinsGetsTheRoomThatIsLeft) {
  // The window is opened with a rally of 99'800 soldiers out of 100'000, which leaves room for
  // 200.
  AppFacade::Instance()->SendNotification(MapNotifyPublic::ShowMassDetailWnd,
                                          MassDataMgr::CreateMassInfoVO(Rally(5, 2004, {30'000, 69'800})));
  Do("advance 1");
  EXPECT_THAT(Do("texts \"MassDetail Panel\""), HasSubstr("ff0000"));
  Click(kMembers + "/joinItem/btn");
  EXPECT_EQ(Total(1), "200/200");
  SetOut();
  const auto join = Sent<JoinGroupFightingReq>().at(0);
  // The request repeats the rally's id and names the target's castle, 77. Its action is 2005 where
  // the report had 2004.
  EXPECT_EQ(std::tuple(join.id(), join.client_action(), join.castle_id()), std::tuple(5, 2005, 77));
}

TEST_F(RallyTest, FromTheCityAJoinerIsToldTheWayToTheLauncherAndOfBeingLate) {
  Do("server allyhunts");
  Skip(290);
  OpenRally();
  Click(kMembers + "/joinItem/btn");
  // Taken from the march window before it closes, to be compared with the time that the march
  // really gets.
  const std::string promised = Total(4);
  SetOut();
  EXPECT_EQ(promised, DataUtil::SecondsFormat(Queue().at(0)->Progress->total_time(), true));
  // About ten seconds of the gathering were left, fewer than the way takes. The rally leaves
  // without him, so his march turns back and a mail tells him why.
  Skip(10);
  EXPECT_EQ(Queue().at(0)->StepType, MarchStepType::Return);
  EXPECT_EQ(LastReport().type(), 227);
}

TEST_F(RallyTest, TheOpenListFollowsThePushes) {
  Do("server allyhunts");
  Do("advance 0.5");
  OpenWars();
  ASSERT_EQ(Rows(), "1");
  // Three copies to push: the rally that is in the list, one that isn't, and an enemy's. The last
  // two share the id 1, which does no harm as the unknown one gets no row.
  FightingReport gathering = MassDataMgr::Instance()->FightingLst.at(0), unknown = Rally(1, 1004), hostile = unknown;
  hostile.mutable_atk_info(0)->mutable_pinfo()->set_union_id(999);
  hostile.mutable_def_entity()->set_cfg_id(123);  // no such row
  hostile.mutable_progress()->set_total_time(2);
  // A begin time of 0 tells that a fight is over. For one that isn't listed there is nothing to
  // remove, and no row may appear either.
  unknown.mutable_progress()->set_begin_time(0);
  Push(unknown);
  EXPECT_EQ(Rows(), "1");
  Push(hostile);
  EXPECT_EQ(Rows(), "01");
  Do("advance 4");
  EXPECT_EQ(Rows(), "1") << "its time is over";
  // The begin time is still the first one, a few seconds ago, so 60 seconds reach into the future
  // again and the row has to come back.
  hostile.set_step(1);
  hostile.mutable_progress()->set_total_time(60);
  Push(hostile);
  EXPECT_EQ(Rows(), "01") << "its march came late";
  // The same sign of an end, now for a listed rally: its row goes and the hostile one stays.
  gathering.mutable_progress()->set_begin_time(0);
  Push(gathering);
  EXPECT_EQ(Rows(), "0");
}

TEST_F(RallyTest, APageOfTheRecordThatWasAskedForTwiceCountsOnce) {
  Do("send ShowFightRecordPanel");
  Do("advance 1");
  EXPECT_EQ(MassDataMgr::Instance()->FightRecordLst().size(), 20u);
  // Both requests leave before an answer can come, so the same page arrives twice. It has 5
  // entries: 20 + 5 = 25, where counting it twice would give 30.
  MassProxy::Instance()->SendFightRecordReq();
  MassProxy::Instance()->SendFightRecordReq();
  Do("advance 1");
  EXPECT_EQ(MassDataMgr::Instance()->FightRecordLst().size(), 25u);
}

TEST_F(RallyTest, TheHelpButtonReinforcesWhoIsAttackedAndNotTheLastTap) {
  GoToMap();
  // Leaves another castle as the last tap, so that help sent there by mistake would show in the
  // ids below.
  Tap(CastleOf(kFoe));
  Do("server enemyrallies");
  Do("advance 0.5");
  OpenWars();
  const int defended = MassDataMgr::Instance()->FightingLst.at(0).def_entity().id();
  Click(kWars + "/0massItem/own/detailBtn");
  Do("wait window \"SoldierAid Panel\" 10");
  EXPECT_EQ(Sent<DefenseInfoReq>().at(0).castle_id(), defended);
  Do("advance 1");
  Click("SoldierAid Panel/ButtonDispatch");
  SetOut();
  EXPECT_EQ(Sent<JoinDefReq>().at(0).id(), defended);
}

TEST_F(RallyTest, ReinforcementsAreHeldToTheRoomInTheEmbassy) {
  GoToMap();
  Tap(CastleOf(kAlly));
  AppFacade::Instance()->SendNotification(EmbassyNotifyPublic::ShowSoliderAidWindow,
                                          SoldierAidVO{.AidMax = 1000, .AidNum = 250});
  Do("advance 1");
  EXPECT_EQ(Text("SoldierAid Panel/progress/numLbl"), "250/1000");
  EXPECT_FLOAT_EQ(UIMgr::Instance()->Find("SoldierAid Panel")->Trans()["progress"].GetComponent<ProgressBar>()->Value(),
                  0.25f);
  Click("SoldierAid Panel/ButtonDispatch");
  MapMarchDataCenter::Instance()->SetIsSelectLion(true);  // which works the cap out anew
  // Both ways of filling the march have to stop at 1000 - 250 = 750, though they choose the
  // soldiers differently.
  for (const char* control : {"ButtonContainer/SpriteConResBG/ButtonFastSelect", "SpriteSquad/ButtonTwo"}) {
    Click(std::string("March Panel/") + control);
    EXPECT_EQ(MapMarchDataCenter::Instance()->AllSelectedSoliderNum(), 750) << control;
  }
}

TEST_F(RallyTest, GuestsDefendTheCastleUntilTheyAreSentHome) {
  const auto defenders = [this] {
    return Ask([](Player& p) { return Services::DefendersOf(p.realm, World(p).CastleOf(p)).parties.size(); });
  };
  Do("server allyreinforces");
  // The castle's owner is the one party. The ally is still on his way and doesn't count before he
  // arrives.
  EXPECT_EQ(defenders(), 1u);
  Skip(200);
  EXPECT_EQ(defenders(), 2u);
  Do("send guanlizhujun");
  Do("advance 1");
  Click("ReinforceInfo Panel/scrollView/table/item/repatriateBtn");
  EXPECT_THAT(Text("ReinforceInfo Panel/head/numLbl"), HasSubstr(":0/"));
  // The guest stops defending as soon as he is sent off, without any time being skipped for his
  // way home.
  EXPECT_EQ(defenders(), 1u);
}

TEST_F(RallyTest, AWarIsLoggedOnBothSidesAndForbidsATruceForAnHour) {
  constexpr int kTruce = 1102035;
  // Uses one truce and judges by the stock. He starts with 20, so fewer means that it was granted,
  // and a refusal must leave all 20 for the second try to be meaningful.
  const auto isTruceGranted = [this] {
    BagProxy::Instance()->SendUseGlobalBuffItemReq(kTruce);
    Do("advance 0.5");
    // The question may or may not come up, so a missing button is no failure here.
    Do("try click MessageBoxNoTitle/BtnConfirm");
    return Held(kTruce) < 20;
  };
  GoToMap();
  Launch(CastleOf(kFoe), "Rally", "5");
  Skip(301);
  SkipPhase();
  EXPECT_TRUE(GlobalBuffMgr::Instance()->GetGlobalBuffByType(BuffType::Anti_WarShield));
  EXPECT_FALSE(isTruceGranted());
  Skip(3600);
  EXPECT_TRUE(isTruceGranted());

  AppFacade::Instance()->SendNotification(UnionNotifyPublic::SHOW_UNION_ANNOUNCEMENT_WND);
  Do("advance 1");
  EXPECT_THAT(Do("texts \"UnionAnnouncement Panel\""),
              AllOf(HasSubstr("fights with (SHT)Cedric."), HasSubstr("calls to a rally.")));
  // The foe's alliance has its own log, whose first entry names the attacker.
  EXPECT_EQ(Ask([](Player& p) { return Services::OwnAlliance(p.realm.Get(kFoe)).log.front().strs(0); }), "Cedric");
}

}  // namespace
}  // namespace KorvGame
