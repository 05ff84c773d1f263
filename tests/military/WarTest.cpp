// What every hostile march has to get right, whatever it is aimed at: the own truce, the lion, the report.

#include "MarchingTest.h"
#include "model/player/GlobalBuffMgr.h"
#include "model/player/LionDataCenter.h"
#include "model/social/MailBase.h"
#include "model/social/MailMgr.h"
#include "net/MailContentType.h"
#include "services/City.h"
#include "services/Items.h"
#include "services/Territory.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using Services::World;
using testing::HasSubstr;

// The rival and the lord after him, kRival + 1, act on the server's side; the foe serves as a
// target.
constexpr int kRival = 1, kFoe = 3;

// Plays by taps and clicks as a player would, while the server acts for the other lords. Every
// test begins with a veteran who looks at the map.
class WarTest : public MarchingTest {
 protected:
  static constexpr Tile kRivalFort{410, 730}, kTower{400, 796};

  void SetUp() override {
    EnterAsVeteran();
    GoToMap();
  }
  // Starts a march in the rival's name on the server itself. He is given the 1500 soldiers before
  // Start sends the same number, and the Skip leaves them time to arrive, so the caller can tap
  // the tile at once.
  void RivalHolds(Tile tile, MarchActionType action) {
    OnServer([=](Player& p) {
      Player& lord = p.realm.Get(kRival);
      const Services::Troops troops{{2020006, 1500}};
      Services::Add(lord, troops);
      Services::Start(lord, {.action = action, .target = World(p).At(tile)->id, .troops = troops});
    });
    Skip(300);
  }
  void Scout(Tile tile) {
    Tap(tile);
    Choose("Scout");
    Click("MapSpySubEnsurePopup/Bg/grid/EnsureBtn");
  }
  // A new report is known by bytes that differ from those of the last one at the time of the call,
  // so call this before the report can have come. After 100 steps of 15, that is 1500, the wait
  // ends even if nothing came, and LastReport() is still the old one.
  void AwaitReport() {
    const std::string last = LastReport().SerializePartialAsString();
    for (int step = 0; step < 100 && LastReport().SerializePartialAsString() == last; ++step) Skip(15);
  }
  // All that the newest mail shows.
  std::string ReadReport() {
    // The window takes a whole mail, so one is built around the content of the report.
    Mail mail;
    *mail.mutable_content() = LastReport();
    MailMgr::EnsureSubWinow(MailBase::Readonly(mail));
    Do("advance 1");
    Do("check");
    const std::string texts = Do("texts");
    Do("send ShowMainWindow");
    return texts;
  }
};

// Each deed is begun twice under one truce, first with a no, then with a yes. The no has to leave
// the truce standing, or the second round would have nothing to ask about.
TEST_F(WarTest, TheOwnTruceEndsOnlyAfterAYes) {
  const auto hasTruce = [] { return GlobalBuffMgr::Instance()->GetGlobalBuffByType(BuffType::WarShield) != nullptr; };
  const std::function<void()> deeds[] = {[this] { Scout(CastleOf(kFoe)); },
                                         [this] { Tap(CastleOf(kFoe)), Choose("Attack"), SetOut(); }};
  for (const auto& begin : deeds) {
    OnServer([](Player& p) { Services::StartBuff(p, "Buff_Truce8"); });
    for (const bool agrees : {false, true}) {
      begin();
      Click(agrees ? "MessageBoxNoTitleTwoButton/BtnConfirm" : "MessageBoxNoTitleTwoButton/BtnCancel");
      EXPECT_EQ(hasTruce(), !agrees);
      EXPECT_EQ(Queue().size(), agrees ? 1u : 0u);
      Do("send ShowMainWindow");
    }
    // The march that the yes sent out must be over, because the next deed expects an empty queue
    // after its no.
    Skip(4000);
  }
}

TEST_F(WarTest, TheLionRidesOutFightsAndComesHome) {
  auto* lions = LionDataCenter::Instance();
  Tap(CastleOf(kFoe));
  Choose("Attack");
  Click("March Panel/MarchScrollView/MarchGrid/ItemMarchLionCircle/MarchCheck");
  SetOut();
  EXPECT_NE(Sent<ConquestReq>().at(0).take_pet_id(), 0);
  EXPECT_TRUE(Queue().at(0)->LionData);
  EXPECT_FALSE(lions->CanLionMarch());
  AwaitReport();
  EXPECT_THAT(ReadReport(), HasSubstr(lions->GetCurLion()->name));
  // The report comes before the way home is over; this gives the lion time for it.
  Skip(600);
  EXPECT_TRUE(lions->CanLionMarch());
}

TEST_F(WarTest, WhoAttacksAHeldFieldSeesWhatHisTroopsCarry) {
  Tile field = CastleOf() + Tile{2, 4};
  // The field goes to a free tile near the wished one, so the tile it really got is written back
  // for the taps below.
  OnServer([&](Player& p) { field = World(p).Put(Services::kFieldRow + 101, World(p).FreeNear(field, 1, 1)).tile; });
  RivalHolds(field, MarchActionType::Collection);
  Tap(field);
  Choose("Attack");
  EXPECT_EQ(Total(3), "62,600");
  EXPECT_EQ(Do("text \"March Panel/SpriteAtrrBg/LabelBearLoad\""), UIUtil::XLAT("BearLoad"));
}

// Both places go through the same steps. What differs is the action with which the rival holds the
// place and the type of mail that the scout brings.
TEST_F(WarTest, AGarrisonIsScoutedAndThenBeatenByARally) {
  const struct {
    Tile tile;
    int report;
  } places[] = {{kTower, MailContentType::SpyResTower}, {kRivalFort, MailContentType::SpyAllianceBuildSuccess}};
  for (auto [tile, report] : places) {
    SCOPED_TRACE(report);
    RivalHolds(tile, tile == kTower ? MarchActionType::Attack : MarchActionType::UnionGarrison);
    Scout(tile);
    AwaitReport();
    ASSERT_EQ(LastReport().type(), report);
    EXPECT_THAT(ReadReport(), HasSubstr("Aldric"));
    Skip(300);

    Do("server soldiers 2020005 6000");
    Tap(tile);
    Choose("Rally");
    Do("click \"MassSetTime Panel/scrollView/grid\" \"5 " + UIUtil::XLAT("Minutes") + "\"");
    Click("MassSetTime Panel/confirmBtn");
    SetOut();
    // The ally has to join while the rally still gathers, within the five minutes chosen above.
    // The report then counts two units on the attacking side.
    Do("server allyjoins");
    AwaitReport();
    EXPECT_EQ(LastReport().fight_report().attack().units_size(), 2);
    ReadReport();
    EXPECT_TRUE(Ask([=](Player& p) {
      return std::ranges::none_of(Services::StayingAt(p.realm, World(p).At(tile)->id),
                                  [&](auto* march) { return march->Has(p.realm.Get(kRival)); });
    }));
  }
}

TEST_F(WarTest, TheWatchTowerNamesEverybodyInARally) {
  OnServer([](Player& p) { p.Of<Services::City>().Find(BuildType::WatchTower)->set_config_id(1530); });
  OnServer([](Player& p) {
    Player &leader = p.realm.Get(kRival), &joiner = p.realm.Get(kRival + 1);
    Services::March& rally = Services::Start(leader, {.action = MarchActionType::LaunchRallyAttack,
                                                      .target = World(p).CastleOf(p).id,
                                                      .troops = Services::SomeTroopsOf(leader),
                                                      .pet = 1,
                                                      .wait = 300});
    // The second party is put straight into the rally instead of marching there. Finding its 4321
    // soldiers in the window shows that joiners are listed too, not just the leader.
    rally.parties.push_back({.owner = joiner.id, .troops = {{2020001, 4321}}});
  });
  Click("MainUI Panel/ContainerBottom/TowerSpyBtn");
  Do("advance 2");
  Do("click \"TowerSpy Panel/scrollViewBg\" " + UIUtil::XLAT("Check"));
  Do("advance 1");
  EXPECT_THAT(Do("texts \"TowerArmyDetail Panel\""),
              AllOf(HasSubstr("Aldric"), HasSubstr("Brenna"), HasSubstr("4321")));
  Do("check");
}

}  // namespace
}  // namespace KorvGame
