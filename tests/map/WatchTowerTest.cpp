// Scouts, and the warnings of those who are coming.

#include "KingdomTest.h"
#include "config/TextTables.h"
#include "model/map/MapSpyMgr.h"
#include "model/map/TowerMediator.h"
#include "model/military/MapMarchQueue.h"
#include "net/MailContentType.h"
#include "protocol/Mail.pb.h"
#include "services/City.h"
#include "services/Items.h"
#include "services/Mail.h"
#include "services/March.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "state/ServerDataMgr.h"
#include "ui/AudioManager.h"
#include "ui/UIMgr.h"
#include "util/DataUtil.h"

namespace KorvGame {
namespace {

using testing::HasSubstr, testing::Not;
using namespace PB::Proto;

// The tests cover both directions: scouts sent to a stranger's castle, and warnings of marches
// towards the own one. AskToScout goes through the map's menu up to the confirmation, and Alarm
// sums up overlay, bells and button in one string that can be compared before and after an event.
// Warnings come either from a bare push by Warn or from real marches on the server, and the latter
// also fill the list and its details. Time is skipped to let marches arrive or reports expire.
class WatchTowerTest : public KingdomTest {
 protected:
  static constexpr int kStranger = 12;  // a resident who is no ally of the veteran

  void SetTowerLevel(int level) {
    OnServer(
        [&](Services::Player& p) { p.Of<Services::City>().Find(BuildType::WatchTower)->set_config_id(1500 + level); });
  }
  // The stranger's castle, which it gives.
  int AskToScout() {
    int id = 0;
    Tile tile;
    OnServer([&](Services::Player& p) {
      const Services::Thing& castle = Services::World(p).CastleOf(p.realm.Get(kStranger));
      id = castle.id, tile = castle.tile;
    });
    // The map must be open before this. The last click leaves the confirmation open, or a notice
    // if scouting is refused, and the caller goes on from there.
    JumpTo(tile);
    Do("advance 2");
    Tap(tile);
    Do("click \"WorldMapPopupMenu Panel/Circle\" Scout");
    Do("advance 1");
    return id;
  }
  void Warn(std::initializer_list<int> enemies) {
    PushWarnRemind push;
    // Each push carries the full list of those who are coming, not just the new ones.
    push.mutable_visitor_ids()->Add(enemies.begin(), enemies.end());
    Push(push);
  }
  // The overlay, the bells and the main screen's button.
  std::string Alarm() {
    const bool rings = std::ranges::any_of(AudioManager::Instance()->Sounds(), [](auto& sound) {
      return sound->playing() &&
             sound->name == TableDataMgr::GetTable<SoundsTable>()->GetData(int(GameSoundEnum::UI_WARN))->resname();
    });
    const SceneObject* overlay = UIMgr::Instance()->uiRoot()->Find("RedWarning");
    // The slash belongs to the search: without it the button for allies, TowerSpyBtnForAlly, would
    // match too.
    const bool hasButton = Do("texts").find("TowerSpyBtn/") != std::string::npos;
    // The parts come in a fixed order, so a full alarm reads "red bells button" and silence is an
    // empty string. A missing overlay counts as not red.
    return Format("{0}{1}{2}", overlay && overlay->ActiveSelf() ? "red " : "", rings ? "bells " : "",
                  hasButton ? "button" : "");
  }
  std::string DetailOfFirstWarning() {
    Press("MainUI Panel/ContainerBottom/TowerSpyBtn");
    Do("advance 2");
    Do("click \"TowerSpy Panel/scrollViewBg\" " + UIUtil::XLAT("Check"));
    Do("advance 1");
    const std::string texts = Do("texts \"TowerArmyDetail Panel\"");
    // The texts are read before this, and closing the details allows the next call to start from
    // the main screen again.
    Press("TowerArmyDetail Panel/Top/CloseButton");
    return texts;
  }
};

TEST_F(WatchTowerTest, WithoutATowerNobodyIsSent) {
  OpenMap();
  AskToScout();
  Press("MapSpySubEnsurePopup/Bg/grid/EnsureBtn");
  EXPECT_THAT(Do("texts"), HasSubstr(UIUtil::XLAT("Recon_NeedTower")));
  // The client has to refuse by itself, before anything reaches the server.
  EXPECT_TRUE(Sent<ReconReq>().empty());
}

TEST_F(WatchTowerTest, ScoutsArePaidAndTheirReportCountsForTenMinutes) {
  EnterAsVeteran();
  OpenMap();
  const int castle = AskToScout();
  EXPECT_THAT(Do("texts MapSpySubEnsurePopup"), Not(HasSubstr("JumpReportBtn")));
  // Food and the promised time are read before the button is pressed, because the press takes the
  // price and closes the window.
  const int64_t food = ServerDataMgr::Instance()->GetItemInfoBaseNum(Services::kFood);
  const std::string promised = Do("text MapSpySubEnsurePopup/Bg/grid/EnsureBtn/timeLab");
  Press("MapSpySubEnsurePopup/Bg/grid/EnsureBtn");
  const auto& marches = MapMarchQueueMgr::Instance()->GetMarchQueueAll();
  // The time promised on the button has to be the one the march really takes.
  EXPECT_EQ(promised, DataUtil::SecondsFormat(marches.at(0)->Progress->total_time(), true));
  EXPECT_EQ(ServerDataMgr::Instance()->GetItemInfoBaseNum(Services::kFood), food - 3000);
  Do("skip 120");
  Reconnect();  // the server remembers it too
  AskToScout();
  EXPECT_TRUE(Node(castle, "SpyMark")->ActiveSelf());
  Press("MapSpySubEnsurePopup/Bg/grid/JumpReportBtn");
  EXPECT_THAT(Do("texts \"MailSeeSuccess Panel\""), HasSubstr("Liv"));
  // The report runs out here, after ten minutes. The two seconds after it let the mark on the
  // castle disappear.
  Do("skip 600");
  Do("advance 2");
  EXPECT_FALSE(MapSpyMgr::Instance()->HasEffectiveInfo(castle));
  EXPECT_FALSE(Node(castle, "SpyMark")->ActiveSelf());
}

TEST_F(WatchTowerTest, AShieldThatRisesInTimeKeepsScoutsOut) {
  EnterAsVeteran();
  OpenMap();
  const int castle = AskToScout();
  Press("MapSpySubEnsurePopup/Bg/grid/EnsureBtn");
  OnServer([&](Services::Player& p) {
    // The shield rises after the scouts have left and lasts 999 seconds, well past their arrival
    // within the skip of 120.
    Services::World(p).SetState(Services::World(p).Get(castle), Services::kShieldState, p.Now() + 999);
  });
  Do("skip 120");
  Do("advance 1");
  EXPECT_FALSE(MapSpyMgr::Instance()->HasEffectiveInfo(castle));
  AskToScout();
  EXPECT_THAT(Do("texts"), HasSubstr(UIUtil::XLAT("ProtectTips")));
  // The second attempt ends at the notice, and the confirmation never opens.
  EXPECT_FALSE(IsOpen("MapSpySubEnsurePopup"));
}

TEST_F(WatchTowerTest, SilencedEnemiesStaySilentUntilANewOneComes) {
  EnterAsVeteran();
  Warn({1, 2});
  EXPECT_EQ(Alarm(), "red bells button");
  TowerMediator::Instance()->IgnoreAll();
  // The same two enemies again must not wake the bells, but the button stays so that the list can
  // still be opened.
  Warn({1, 2});
  EXPECT_EQ(Alarm(), "button");
  // Only 3 is new, and that is enough to bring back the whole alarm.
  Warn({1, 2, 3});
  EXPECT_EQ(Alarm(), "red bells button");
  Do("send show_login_in_window");
  Do("wait window \"Login Panel\" 20");
  // The enemies are still on their way, but the login screen has to silence everything.
  EXPECT_EQ(Alarm(), "");
}

TEST_F(WatchTowerTest, ARaidRingsUntilItIsOverAlsoAfterACutConnection) {
  EnterAsVeteran();
  Do(Format("server raid {0}", kStranger));
  // After the reconnection the client can know of the raid only from the server, and the alarm has
  // to return in full.
  Reconnect();
  EXPECT_EQ(Alarm(), "red bells button");
  OpenMap();
  EXPECT_EQ(Alarm(), "red bells button");
  Do("skip 600");
  Do("advance 1");
  EXPECT_EQ(Alarm(), "");
}

TEST_F(WatchTowerTest, AListThatIsReopenedAtOnceStillFills) {
  EnterAsVeteran();
  Do(Format("server raid {0}", kStranger));
  Do("send jianshi");
  Do("advance 0.5");
  Do("click \"TowerSpy Panel/Top/CloseButton\"");
  Do("advance 0.5");
  Do("send jianshi");
  Frames(3);
  // The list was reopened within about a second, and so far only the first request has gone out.
  // The second one is merely delayed, not dropped: after three more seconds it has been sent and
  // the list is filled.
  EXPECT_EQ(Sent<WarnReq>().size(), 1u);
  Do("advance 3");
  EXPECT_EQ(Sent<WarnReq>().size(), 2u);
  EXPECT_THAT(Do("texts \"TowerSpy Panel\""), HasSubstr("Liv"));
}

TEST_F(WatchTowerTest, TheListGoesOnCountingBehindTheDetails) {
  EnterAsVeteran();
  Do(Format("server raid {0}", kStranger));
  Do("send jianshi");
  Do("advance 1");
  Do("click \"TowerSpy Panel/scrollViewBg\" " + UIUtil::XLAT("Check"));
  Do("advance 1");
  // Back returns to the list that was open all along, so its clocks must have gone on.
  Press("TowerArmyDetail Panel/Top/BackButton");
  const std::string before = Do("texts \"TowerSpy Panel\"");
  Do("advance 2");
  EXPECT_NE(Do("texts \"TowerSpy Panel\""), before);
}

TEST_F(WatchTowerTest, AHigherTowerSeesMore) {
  EnterAsVeteran();
  OnServer([](Services::Player& p) {
    Services::Player& enemy = p.realm.Get(kStranger);
    // The number 123 is chosen to tell the three views apart: hidden at level 1, rounded to ≈120
    // at level 8 and exact at level 16.
    const Services::Troops troops{{2010001, 123}};
    Services::Add(enemy, troops);
    Services::Start(
        enemy,
        {.action = Services::MarchActionType::Attack, .target = Services::World(p).CastleOf(p).id, .troops = troops});
  });
  SetTowerLevel(1);
  // Looking for "12" rules out both the exact number and the rounded one.
  EXPECT_THAT(DetailOfFirstWarning(), AllOf(HasSubstr("Time unknown"), Not(HasSubstr("12"))));
  SetTowerLevel(8);
  EXPECT_THAT(DetailOfFirstWarning(), AllOf(HasSubstr("≈120"), Not(HasSubstr("123"))));
  SetTowerLevel(16);
  EXPECT_THAT(DetailOfFirstWarning(), AllOf(HasSubstr("123"), Not(HasSubstr("≈"))));
}

TEST_F(WatchTowerTest, ACaravanRingsNoBellAndShowsItsGoodsOnce) {
  EnterAsVeteran();
  Do("server caravan 1");
  Do("advance 1");
  EXPECT_EQ(Alarm(), "");
  Press("MainUI Panel/ContainerBottom/TowerSpyBtnForAlly");
  Do("click \"TowerSpy Panel/scrollViewBg\" " + UIUtil::XLAT("Check"));
  Do("advance 1");
  // The request for the details is repeated with the same id, so their answer comes a second time
  // while the window is open. The goods must not be listed twice.
  TowerProxy::Instance()->SendWarnDetailReq(Sent<WarnDetailReq>().at(0).id());
  Frames(3);
  const std::string texts = Do("texts \"TowerResTrade Panel\"");
  // This has to hold first, because without any match the two searches below would be equal too.
  ASSERT_THAT(texts, HasSubstr("12,000"));
  EXPECT_EQ(texts.find("12,000"), texts.rfind("12,000"));
}

TEST_F(WatchTowerTest, PaintedTentsDoubleTheNumbersAndAPatrolSendsScoutsAway) {
  EnterAsVeteran();
  SetTowerLevel(30);
  const auto seenUnder = [this](const std::string& boost) {
    // The scouting is done on the server alone, without the map or its windows. An empty name
    // means no boost.
    OnServer([&](Services::Player& p) {
      if (!boost.empty()) Services::StartBuff(p.realm.Get(kStranger), boost);
      ReconReq ask;
      ask.set_id(Services::World(p).CastleOf(p.realm.Get(kStranger)).id);
      Services::Perform<ReconResp>(p, ask);
    });
    // The scouts need this time to arrive, since their report is written only then.
    Do("skip 300");
    NewFetchMailReq ask;
    ask.set_type(Services::kBattleMail);
    MailContent report;
    // The first mail is taken as the report just made, which relies on the newest being listed
    // first.
    OnServer([&](Services::Player& p) { report = Services::Perform<NewFetchMailResp>(p, ask).mails(0).content(); });
    return report;
  };
  const int soldiers = seenUnder("").spy_report().soldier_num();
  // With no soldiers at all the doubling below would prove nothing.
  ASSERT_GT(soldiers, 0);
  EXPECT_EQ(seenUnder("Buff_Disguise").spy_report().soldier_num(), 2 * soldiers);
  // The patrol comes last, for it yields a report of failure with no numbers to compare.
  EXPECT_EQ(seenUnder("Buff_Patrol").type(), MailContentType::SeeFail);
}

}  // namespace
}  // namespace KorvGame
