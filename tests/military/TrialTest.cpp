// The campaign, from the city's button to the rankings' prizes.

#include "../OfferTest.h"
#include "model/map/MapNotifyPublic.h"
#include "model/map/TileGridDataMgr.h"
#include "model/military/PVEDataMgr.h"
#include "model/military/PVEProxy.h"
#include "net/MailContentType.h"
#include "services/Mail.h"
#include "services/Soldiers.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using testing::HasSubstr;

// Tests the campaign from the city's button through chapter, stage, march and result to the prizes
// of the rankings. The server decides a battle at once, while the client lets the march play for
// some thirteen seconds before it shows stars, attempts and place. Many tests look into that gap,
// by losing the line, leaving the scene or changing the player. Rules of the server are tried
// without any window, by Try, which gives the error code. A small feature counts each player's
// mails by content, so that prizes and battle reports can be told apart.
struct MailsByContent {
  std::map<int, int> count;
};
// Registered while the program starts, before a test has a server, so mails are counted from the
// first one on.
const Services::Feature countsMails([] {
  Services::OnMail(
      [](Services::Player& p, const Mail& mail) { ++p.Of<MailsByContent>().count[mail.content().type()]; });
});

class TrialTest : public OfferTest {
 protected:
  // Attempts are held like any other item, so Hold sets them and the server's count follows.
  static constexpr int kAttempts = ItemBaseType::PVECount, kInfantry = 2020001;
  const std::string detail = "PVEStageDetail Panel", result = "PVEStageResult Panel";
  const std::string stages = "PVERoot/PVE/Stage/List/", batch = "PVEBatchingFightPopup/Background";

  static PVEDataMgr& Campaign() { return *PVEDataMgr::Instance(); }
  void EnterWithPrison() {
    EnterCity();
    // The castle has to grow first: without this the server refuses a battle with kCastleTooSmall.
    Do("server level 101 4");
    Do("look City/Build/401");
    Tap("City/Build/401");
  }
  void OpenChapter(int chapter) {
    Tap("MainUI Panel/ContainerBottom/PVEBtn");
    // The chapters belong to another scene, so the tap has to wait until it is loaded and has
    // settled.
    Do("wait scene PVEStage 10");
    Do("advance 3");
    Tap(Format("PVERoot/PVE/Chapter/{0}/Model", chapter));
  }
  // With everybody whom the march window proposes. It ends when the server has answered.
  void Attack(int stage) {
    Tap(stages + std::to_string(stage));
    Tap(detail + "/Spritebg/ButtonFight");
    Do("click \"March Panel/ButtonContainer/SpriteConResBG/ButtonStartMarch\"");
    // Waits frame by frame, at most 30, so that the times in the tests run from the start of the
    // march and not from the click.
    for (int frame = 0; frame < 30 && !Campaign().isMarching; ++frame) Frames();
    ASSERT_TRUE(Campaign().isMarching);
  }
  static bool IsVictoryShown() {
    // Looks at the nodes right below the root and at the beginning of their names, so what follows
    // "BattleVictory2" in a name doesn't matter.
    return std::ranges::any_of(UIMgr::Instance()->GetUIRoot()->Children(), [](auto* node) {
      return node->ActiveSelf() && node->Name().starts_with("BattleVictory2");
    });
  }
  static int Marches() { return World::Find("PVERoot")->Find("PVE/Stage/MapMarchRoot")->ChildCount(); }
  // Bare, as a client that doesn't keep to the rules would ask. Gives the error.
  template <class Answer, class Ask>
  int Try(const Ask& ask, Answer* answer = nullptr) {
    // Stays 0 when the server grants the request. A refusal becomes its code and leaves the answer
    // as it was; other exceptions aren't caught. Without an answer to fill, its type has to be
    // named in the call, as it can't be deduced from a null pointer.
    int error = 0;
    OnServer([&](Services::Player& p) {
      try {
        const auto given = Services::Perform<Answer>(p, ask);
        if (answer) *answer = given;
      } catch (const Services::Refused& refused) {
        error = refused.code;
      }
    });
    return error;
  }
  static PVEStageBattleReq Battle(int stage, int soldiers) {
    PVEStageBattleReq ask;
    ask.set_id(stage);
    *ask.mutable_soldiers() = Services::StacksOf({{kInfantry, soldiers}});
    return ask;
  }
  int Mails(int content) {
    int count = 0;
    // A content that hasn't come yet is entered with 0, so asking for it early is fine.
    OnServer([&](Services::Player& p) { count = p.Of<MailsByContent>().count[content]; });
    return count;
  }
};

TEST_F(TrialTest, AFirstWinOpensTheNextStage) {
  EnterWithPrison();
  OpenChapter(1);
  Tap(stages + "1");
  EXPECT_EQ(Says(detail + "/Spritebg/Title/NameLabel"), "[b]Trial  1-1[/b]");
  Do("tap 360 40");
  // Wounded of another kind, whom the march window must not propose. The one stack in the request
  // shows that they stayed behind.
  OnServer([](Services::Player& p) { Services::Add(p, {{2010001, 5}}, Services::kWounded); });
  Attack(1);
  const auto sent = Sent<PVEStageBattleReq>().at(0);
  EXPECT_EQ(sent.id(), 1);
  ASSERT_EQ(sent.soldiers_size(), 1);
  EXPECT_EQ(sent.soldiers(0).cfg_id(), kInfantry);

  // The end of the march in steps: no victory at 10.7 seconds, victory at 11.2, still no result at
  // 12.7, and the result at 13.2.
  Do("advance 10.7");
  EXPECT_FALSE(IsVictoryShown());
  Do("advance 0.5");
  EXPECT_TRUE(IsVictoryShown());
  Do("advance 1.5");
  EXPECT_FALSE(IsShown(result));
  // The server has long decided, but the client keeps the stars back until the result is on show.
  EXPECT_EQ(Campaign().GetMissionStarData(1), 0);
  Do("advance 0.5");
  EXPECT_TRUE(IsShown(result + "/Spritebg/BatchingFightButton")) << "three stars";
  EXPECT_THAT(Says(result + "/Spritebg/LabelLeftNum"), testing::EndsWith(" 9"));
  OnServer([&](Services::Player& p) {
    EXPECT_EQ(Services::SoldiersAt(p, Services::kFree)[kInfantry], sent.soldiers(0).num()) << "nobody is lost";
  });

  Do("tap 360 40");
  Tap(stages + "2");
  EXPECT_THAT(Says(detail + "/Spritebg/Title/NameLabel"), HasSubstr("1-2"));
  Do("tap 360 40");
  // The win opened the second stage alone. The third still needs a star in the second.
  Tap(stages + "3");
  EXPECT_THAT(Do("texts"), HasSubstr("First win a star in the trial before this one."));
}

TEST_F(TrialTest, TheListTellsHowFarHeIs) {
  EnterCity();
  const struct {
    // A chapter has 8 stages, so after 10 wins the next is the 11th, the third of chapter 2. After
    // 32 the newest is 33, yet chapter and place stay at 4 and 8, and chapter 5 remains locked.
    int won, chapter, place, newest, firstLocked;
  } cases[] = {{10, 2, 3, 11, 3}, {32, 4, 8, 33, 5}, {0, 1, 1, 1, 2}, {8, 2, 1, 9, 3}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.won);
    PVEStageListResp list;
    // Filled from the last stage to the first, so the result can't depend on the order of the
    // list.
    for (int stage = c.won; stage >= 1; --stage)
      list.add_info()->set_id(stage), list.mutable_info()->rbegin()->set_star(1);
    Campaign().ResetStarData(list.info());
    EXPECT_EQ(std::tuple(Campaign().MaxChapterID, Campaign().curStageID, Campaign().newestStageID),
              std::tuple(c.chapter, c.place, c.newest));
    EXPECT_FALSE(Campaign().IsChapterLock(c.firstLocked - 1));
    EXPECT_TRUE(Campaign().IsChapterLock(c.firstLocked));
  }
}

TEST_F(TrialTest, AttemptsThatComeDuringTheMarchAreKept) {
  EnterWithPrison();
  Hold(kAttempts, 0), Hold(kAttempts, 5);
  OpenChapter(1);
  Attack(1);
  // The battle's answer said 4, and the result appears later. It must show the 5 he has by then
  // and not the older number.
  Hold(kAttempts, 5);  // the battle has left 4
  Do("advance 13.2");
  EXPECT_THAT(Says(result + "/Spritebg/LabelLeftNum"), testing::EndsWith(" 5"));

  // A day later the attempts are back at 10.
  Do("skip 86400");
  Do("advance 1");
  EXPECT_EQ(Campaign().RemainNum, 10);
}

TEST_F(TrialTest, ABatchIsAsLargeAsTheAttemptsAllow) {
  EnterAsVeteran();
  Hold(kAttempts, 3);
  OpenChapter(1);
  Tap(stages + "1");
  Tap(detail + "/Spritebg/BatchingFightButton");
  // One tap more than the attempts allow, and the number stops at 3.
  for (int i = 0; i < 4; ++i) Tap(batch + "/Slider/IncBtn");
  EXPECT_EQ(Says(batch + "/Slider/Upper/CurrLabel"), "3");
  const int sacks = Held(1101101);
  Do("click " + batch + "/ConfirmBtn");
  Do("advance 0.3");
  EXPECT_EQ(Sent<PVEBatchingBattleReq>().at(0).ShortDebugString(), "id: 1 batching_num: 3");
  // The batch has no march, so the result comes within a second, but not at once.
  EXPECT_FALSE(IsShown(result) || IsShown(detail));
  Do("advance 0.4");
  EXPECT_EQ(Node(result + "/Spritebg/Star/3").sprite()->SpriteName(), "TY_PveStar03");
  EXPECT_FALSE(IsShown(result + "/Spritebg/SpriteSituationInfo/ScoreNumLabel"));
  EXPECT_EQ(RowsOf(result + "/Spritebg/SpriteAwardInfo/Grid").size(), 4u);
  // Three fights bring three sacks, one from each.
  EXPECT_EQ(Held(1101101), sacks + 3);
  EXPECT_THAT(Says(result + "/Spritebg/SpriteSituationInfo/LabelCasualties"), testing::StartsWith("(OLD)"));

  // All attempts are spent, so another fight ends in a message.
  Tap(result + "/Spritebg/ButtonFight");
  EXPECT_THAT(Do("texts"), HasSubstr(UIUtil::XLAT("PVE_Txt03")));
}

TEST_F(TrialTest, TheMarchGoesOnThroughALostLineAndItsResultWaitsOnTheLands) {
  EnterWithPrison();
  // Won directly on the server, which saves seven marches. The eighth, the last of the chapter, is
  // then fought in the window.
  for (int stage = 1; stage <= 7; ++stage) ASSERT_EQ(Try<PVEStageBattleResp>(Battle(stage, 100)), 0);
  OpenChapter(1);
  Attack(8);
  Do("drop");
  PVEProxy::Instance()->SendPVERankTholdsReq();  // so that the loss is noticed before the next heartbeat
  // The list is fetched anew after the loss of the line and already holds the eighth win, while
  // the march that leads to it is still being shown.
  Do("wait log PVEStageListResp 60");
  Do("advance 0.5");
  // Coming back must not build the scene a second time.
  EXPECT_EQ(World::Find("PVERoot")->ChildCount(), 1);
  EXPECT_GT(Marches(), 0);
  EXPECT_EQ(Campaign().MaxChapterID, 1) << "the new list has given the result away";

  Do("advance 13");
  EXPECT_FALSE(IsShown(result));
  // With the march over, the win counts and the second chapter opens, though no result window has
  // come up.
  EXPECT_EQ(Campaign().MaxChapterID, 2);
  Tap("PVERoot/PVE/Chapter/2/Model");
  Tap(stages + "9");
  EXPECT_TRUE(IsShown(detail));
}

TEST_F(TrialTest, WhoHasToSignInAgainSeesNoVictoryMeanwhile) {
  EnterAsVeteran();
  OpenChapter(1);
  Attack(2);
  Do("server kick 2");
  Do("advance 2");
  Do("click MessageBoxNoTitle/BtnConfirm");
  // Looked at each second, as a victory is gone again soon, and for longer than the thirteen
  // seconds that the march needs.
  for (int second = 0; second < 14; ++second) {
    Do("advance 1");
    EXPECT_FALSE(IsVictoryShown() || IsShown(result)) << second;
  }
}

TEST_F(TrialTest, AnotherPlayerInheritsNoResult) {
  EnterAsVeteran();
  EXPECT_EQ(Says("MainUI Panel/ContainerBottom/PVEBtn/Name"), UIUtil::XLAT("PVEChapter2"));
  OpenChapter(1);
  Attack(2);
  Do("enter anna");
  // Past the moment at which the first player's result was due. Whatever was kept for him must be
  // gone, so she has no stars, the first stage, all attempts and no place.
  Do("advance 14");
  EXPECT_EQ(Campaign().GetMissionStarData(2), 0);
  EXPECT_EQ(Campaign().newestStageID, 1);
  EXPECT_EQ(Campaign().RemainNum, 10);
  EXPECT_EQ(Campaign().PVERankData.Rank, 0);
}

TEST_F(TrialTest, AJumpToACoordinateLeadsToTheMap) {
  EnterAsVeteran();
  OpenChapter(1);
  Tell(MapNotifyPublic::TransmitCoordinate,
       std::make_shared<CurrentCoordinateVO>(CurrentCoordinateVO{.X = 40, .Y = 50}));
  Do("wait scene Map 10");
  Do("advance 2");
  // The map has to open at the place that was asked for, although the jump began in the campaign's
  // scene.
  EXPECT_EQ(TileGridDataMgr::Instance()->CurrentCenterPos(), Vec2(40, 50));
  EXPECT_FALSE(IsShown("PVEChapter Panel"));
}

TEST_F(TrialTest, TheServerKeepsItsRules) {
  EnterCity();
  EXPECT_EQ(Try<PVEStageBattleResp>(Battle(1, 100)), Services::kCastleTooSmall);
  Do("server level 101 4");
  EXPECT_NE(Try<PVEStageBattleResp>(Battle(2, 100)), 0) << "no star before it";

  PVEStageBattleResp lost, narrow;
  // Two soldiers lose, fourteen win narrowly. Both battles cost an attempt, which leaves 8 of 10.
  Try(Battle(1, 2), &lost);
  EXPECT_EQ(std::tuple(lost.result(), lost.star(), lost.score(), lost.items_size()), std::tuple(false, 0, 0, 0));
  Try(Battle(1, 14), &narrow);
  EXPECT_TRUE(narrow.result());
  EXPECT_THAT(narrow.star(), testing::AnyOf(1, 2));
  EXPECT_EQ(narrow.remain_num(), 8);

  const auto several = [](int count) {
    PVEBatchingBattleReq ask;
    ask.set_id(1);
    ask.set_batching_num(count);
    return ask;
  };
  EXPECT_NE(Try<PVEBatchingBattleResp>(several(1)), 0) << "not three stars";
  EXPECT_EQ(Try<PVEStageBattleResp>(Battle(1, 100)), 0);
  // None, less than none, and one more than the 7 that are left after the third battle.
  for (int count : {0, -1, 8}) EXPECT_NE(Try<PVEBatchingBattleResp>(several(count)), 0) << count;
  EXPECT_EQ(Try<PVEBatchingBattleResp>(several(6)), 0);
  // The batch of 6 has left one attempt, so it is the number of soldiers that the server refuses.
  EXPECT_NE(Try<PVEStageBattleResp>(Battle(1, 101)), 0) << "more than he has";

  Do("advance 12");
  // The narrow win and the one with 100 soldiers. The batch adds no mail of this kind.
  EXPECT_EQ(Mails(MailContentType::PVE_LevelWin), 2);
  EXPECT_EQ(Mails(MailContentType::PVE_LevelLose), 1);
}

TEST_F(TrialTest, AContestEndsWithPrizesAndTheNextBegins) {
  EnterAsVeteran();
  OpenChapter(1);
  const int end = Campaign().PVERankData.ActivityTime;
  Tap("PVEChapter Panel/RankBtn");
  EXPECT_THAT(Says("PVERankRewardWnd/MyRankLab"), testing::Not(HasSubstr(UIUtil::XLAT("GoldActivity_Txt05"))));
  Tap("PVERankRewardWnd/TypeGrid/Level");
  EXPECT_THAT(Says("PVERankRewardWnd/MyRankLab"), testing::EndsWith(std::to_string(Campaign().PVERankData.Rank)));
  Tap("PVERankRewardWnd/ViewRewardBtn");
  EXPECT_EQ(RowsOf("PVERankRewardPopup/Bg/ScrollView/Table").size(), 5u);
  Do("tap 360 40");
  Tap("PVERankRewardWnd/Top/BackButton");

  // Counted beforehand, since earlier contests may have brought him such mails.
  const int forLevel = Mails(MailContentType::PVELevelRank), forScore = Mails(MailContentType::PVEScoreRank);
  // One second past the end, whenever this contest began. The next one lasts 72 hours from the old
  // end and not from now.
  Do(Format("skip {0}", end - TimeDataMgr::Instance()->ServerTime() + 1));
  Do("advance 2");
  EXPECT_EQ(Campaign().PVERankData.ActivityTime, end + 72 * 3600);
  EXPECT_THAT(Says("PVEChapter Panel/State/Label"), HasSubstr(UIUtil::XLAT("Pve_Open_Activity")));
  EXPECT_EQ(Mails(MailContentType::PVELevelRank), forLevel + 1);
  EXPECT_EQ(Mails(MailContentType::PVEScoreRank), forScore + 1);

  Do(Format("skip {0}", 72 * 3600));  // he rests in this round
  Do("advance 2");
  // A whole round without a battle gives no prize, so the numbers stay where the first round left
  // them.
  EXPECT_EQ(Mails(MailContentType::PVELevelRank), forLevel + 1);
  EXPECT_EQ(Mails(MailContentType::PVEScoreRank), forScore + 1);
}

TEST_F(TrialTest, TheCitysButtonFollowsABattleThatEndsAfterHeIsHome) {
  const std::string stars = "MainUI Panel/ContainerBottom/PVEBtn/Starts/Label";
  EnterWithPrison();
  OpenChapter(1);
  Attack(1);
  const int place = Campaign().PVERankData.Rank;
  Tell(NotifyPublic::GoToCity);
  Do("wait scene City 5");
  Do("advance 2");
  // At home before the march is over: the button shows none of the 24 stars, 3 for each of 8
  // stages, and the place hasn't moved, so the result isn't given away.
  EXPECT_EQ(Says(stars), "0/24");
  EXPECT_EQ(Campaign().PVERankData.Rank, place);
  Do("advance 12");
  // The march has ended without its scene, and both the stars and the place have followed.
  EXPECT_EQ(Says(stars), "3/24");
  EXPECT_GT(Campaign().PVERankData.Rank, place);
}

}  // namespace
}  // namespace KorvGame
