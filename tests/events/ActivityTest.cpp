// The activity centre, what it opens, and the leaderboards.

#include "EventTest.h"
#include "model/events/ActivityCenterDataMgr.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/ActivitySevenDayDataMgr.h"
#include "model/events/RankNotifypublic.h"
#include "protocol/Activity.pb.h"
#include "protocol/Rank.pb.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using Services::Deed;
using testing::ElementsAre, testing::HasSubstr;

// Opens activities by their number through the centre, and looks up in the client's own records
// what they offer.
class ActivityTest : public EventTest {
 protected:
  static std::string Entry(int id) {
    return Format("ActivityCenter Panel/Container/scrollView/ActivityGrid/Activity{0}", id);
  }
  void OpenCentre() { Tap("MainUI Panel/ContainerTop/Active/Grid/CenterBtn"); }
  // Wherever in the list it stands.
  void Open(int id) {
    // Works from the main window as well as from an open centre. The click is delivered straight
    // to the entry, so it needn't be scrolled into view first.
    if (!IsShown("ActivityCenter Panel")) OpenCentre();
    Node(Entry(id)).gameObject()->Deliver("OnClick");
    Do("advance 0.6");
  }
  // What the client believes, which is what the red marks go by; IsGranted asks the server
  // instead.
  static bool HasReward(int id) { return (*ActivityCenterDataMgr::Instance()->AcitivityItems())[id]->CanFetched; }
};

TEST_F(ActivityTest, AnEntryCountsDownIsOverAndBeginsAnew) {
  EnterCity();
  ActivityListPush push;
  // A reference into the push, so each later set_endtime changes the message that is told again
  // below.
  auto& deeds = *push.add_activity_status_info_lst();
  deeds.set_activity_id(1), deeds.set_status(1), deeds.set_is_draw(true);
  OpenCentre();
  deeds.set_endtime(TimeDataMgr::Instance()->ServerTime() + 90);
  Tell(ActivityNotifyPublic::UpdateAcivityCenterState, push);
  const std::string line = Entry(1) + "/SpriteRemainTime/LabelRemainTime";
  // Ninety seconds are 00:01:30, or 29 if a second has passed before the label was written.
  EXPECT_THAT(Says(line), testing::MatchesRegex(R"(\[1CF805FF\]\[b\]Ends in 00:01:(30|29).*)"));
  Do("skip 90");
  Do("advance 1");
  EXPECT_EQ(Says(line), "[b]Over[/b]");
  // A tap on an entry that is over must not ask the server for anything; the same tap after the
  // new end time sends one request.
  Open(1);
  EXPECT_TRUE(Sent<GoldActivityReq>().empty());
  deeds.set_endtime(TimeDataMgr::Instance()->ServerTime() + 90);
  Tell(ActivityNotifyPublic::UpdateAcivityCenterState, push);
  Do("advance 1");
  EXPECT_THAT(Says(line), HasSubstr("Ends in 00:01:2"));
  Open(1);
  EXPECT_EQ(Sent<GoldActivityReq>().size(), 1u);
}

TEST_F(ActivityTest, NoRewardWaitsInWhatHasLeftTheHall) {
  EnterCity();
  // Without this the check after the push could pass for a player who had no reward to begin with.
  EXPECT_TRUE(ActivityCenterDataMgr::Instance()->HasReward());
  ActivityListPush push;
  // Goes through the whole range of numbers, as a single entry left in the hall could still hold a
  // reward or a row.
  for (int id = 1; id <= 41; ++id) {
    auto& gone = *push.add_activity_status_info_lst();
    gone.set_activity_id(id), gone.set_status(int(ActivityItemStatus::Removed)), gone.set_is_draw(false);
  }
  Push(push);
  EXPECT_FALSE(ActivityCenterDataMgr::Instance()->HasReward());
  OpenCentre();
  EXPECT_THAT(RowsOf("ActivityCenter Panel/Container/scrollView/ActivityGrid"), ElementsAre());
}

TEST_F(ActivityTest, TheRedMarkGoesOnceEverythingWasSeen) {
  EnterCity();
  for (int id : {1, 8, 21, 32, 41}) {
    // Asked before each visit, so the mark has to last until the fifth activity was opened and may
    // not go with the first.
    EXPECT_TRUE(ActivityDataMgr::Instance()->GetActivityIsUnreadRed()) << id;
    Open(id);
    EXPECT_EQ(IsShown(Entry(id) + "/SpriteHasFetched"), HasReward(id)) << id;
    // Back to the main window, from where the next Open goes through the centre again.
    Tell(NotifyPublic::SHOW_MAIN_WIN);
  }
  // What was seen has to outlast a new connection, or the mark would come back with every login.
  Reconnect();
  Do("advance 2");
  EXPECT_FALSE(ActivityDataMgr::Instance()->GetActivityIsUnreadRed());
}

TEST_F(ActivityTest, TheWheelSpinsOnceForNothingAndFiveTimesForGold) {
  EnterCity();
  const std::string wheel = "LuckyDrawActivityPanel/", prizes = "LuckyAwardsPopup/Background/";
  // Lets the server add up the gold spent, so that a wrong count in the client can't hide a
  // charge. The answer is filled by reference, which relies on OnServer having run the lambda when
  // it returns.
  const auto spent = [&] {
    CumulativeResourceResp answer;
    OnServer(
        [&](Services::Player& p) { answer = Services::Perform<CumulativeResourceResp>(p, CumulativeResourceReq()); });
    return answer.total_cumulative();
  };
  Open(41);
  Tap(wheel + "drawBtnLst/singleBtn");
  Do("escape");  // ends the spin, not the visit
  Do("advance 9");
  EXPECT_EQ(spent(), 0);
  // The free spin is used up, so the button now names a price.
  EXPECT_TRUE(IsShown(wheel + "drawBtnLst/singleBtn/goldLbl"));

  Tap(wheel + "drawBtnLst/groupBtn");
  EXPECT_TRUE(Sent<LuckyDrawActivityReq>().at(1).is_group());
  Do("wait window LuckyAwardsPopup 10");
  Do("advance 0.3");
  // The prizes appear one after another: none after 0.3 s, the first by 0.5 s and all five by 1.5
  // s.
  EXPECT_THAT(RowsOf(prizes + "awardsSpr/Grid"), ElementsAre());
  Do("advance 0.2");
  EXPECT_THAT(RowsOf(prizes + "awardsSpr/Grid"), ElementsAre("BlockItem1"));
  Do("advance 1");
  EXPECT_EQ(RowsOf(prizes + "awardsSpr/Grid").size(), 5u);
  EXPECT_EQ(spent(), 450);

  Tap(prizes + "closeBtn");
  // One spin and then five make six, enough for the first chest, which asks for 5.
  EXPECT_EQ(Says(wheel + "Grid/boxBtn01/boxLbl01"), "Collect");
  const int gold = Held();
  Tap(wheel + "Grid/boxBtn01");
  // Refused the first time, the chest must still be there for a second tap. That is why the
  // request that counts is at index 1 below.
  TapRefused<LuckyDrawBoxDrawReq>("BoxAwardShow Panel/bgSpr/drawBtn");
  Tap("BoxAwardShow Panel/bgSpr/drawBtn");
  EXPECT_EQ(Sent<LuckyDrawBoxDrawReq>().at(1).box_id(), 1);
  EXPECT_EQ(Held(), gold + 5);
  // The same request once more: the server itself must know that the chest is empty.
  EXPECT_FALSE(IsGranted<LuckyDrawBoxDrawResp>(Sent<LuckyDrawBoxDrawReq>().at(1)));
}

TEST_F(ActivityTest, TheWheelsChestsBeginAnewWithTheWeek) {
  EnterCity();
  const std::string first = "LuckyDrawActivityPanel/Grid/boxBtn01", second = "LuckyDrawActivityPanel/Grid/boxBtn02";
  OnServer([](Services::Player& p) {
    LuckyDrawActivityReq fiveSpins;
    fiveSpins.set_is_group(true);
    p.Set(Services::kGold, 5000);
    // Four times five spins are 20, just what the second chest asks for. The gold set above has to
    // cover them all.
    for (int i = 0; i < 4; ++i) Services::Perform<LuckyDrawActivityResp>(p, fiveSpins);
  });
  // The spins were made the day before, so this shows that a new day alone doesn't wipe the
  // chests' count.
  PassMidnight();
  Open(41);
  Tap(first);
  Tap("BoxAwardShow Panel/bgSpr/drawBtn");
  AwaitRewards();
  EXPECT_EQ(Says(first + "/boxLbl01"), "Collected");
  EXPECT_EQ(Says(second + "/boxLbl02"), "Collect");

  // Six more midnights make seven with the one above, so the turn of a week lies among them. The
  // window stays open all the while, and its labels have to change by themselves.
  for (int day = 1; day < 7; ++day) PassMidnight();
  EXPECT_EQ(Says(first + "/boxLbl01"), "5 spins");
  EXPECT_EQ(Says(second + "/boxLbl02"), "20 spins");
}

TEST_F(ActivityTest, TheWheelTakesTapsAfterAnotherWindowHasCutItsSpinShort) {
  EnterCity();
  Open(41);
  Tap("LuckyDrawActivityPanel/drawBtnLst/singleBtn");
  // Comes while the wheel still turns. If the cut left the wheel marked as spinning, the tap on
  // the group button below would send nothing and the count would stay at 1.
  Tell(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  Tap("ActivityMISCPanel/Top/BackButton");
  AwaitRewards();  // its prize
  Tap("LuckyDrawActivityPanel/drawBtnLst/groupBtn");
  EXPECT_EQ(Sent<LuckyDrawActivityReq>().size(), 2u);
}

TEST_F(ActivityTest, GreatDeedsOpenChestsAndThePlaceComesByMail) {
  EnterCity();
  const std::string bar = "GoldActivity Panel/bgTex/toggle/Container/Scroll View/con/progress/";
  Achieve(Deed::Hunted, 5);  // counts on another day
  EXPECT_FALSE(HasReward(1));
  Achieve(Deed::Gathered, 80'000);
  EXPECT_TRUE(HasReward(1));
  Open(1);
  EXPECT_FLOAT_EQ(Node(bar + "jiantou01").gameObject()->LocalPosition().x, -252);
  EXPECT_FLOAT_EQ(Node(bar + "jiantou02").gameObject()->LocalPosition().x, -108);
  Tap(bar + "jiantou01/treasureBox01");
  Tap("BoxAwardShow Panel/bgSpr/drawBtn");
  // One number for each chest: 3 for the one just collected, 2 for one that is reached and still
  // full, 1 for one not reached.
  EXPECT_THAT(ActivityDataMgr::Instance()->BoxDrawState(), ElementsAre(3, 2, 1));
  EXPECT_FALSE(Node("BoxAwardShow Panel"));
  // A copy of what the client really sent, so that only the chest's number differs in the requests
  // that must fail.
  GoldActivityBoxDrawReq claim = Sent<GoldActivityBoxDrawReq>().at(0);
  for (int id : {11011 /*again*/, 11013 /*not reached*/, 11021 /*of another band*/}) {
    claim.set_box_id(id);
    EXPECT_FALSE(IsGranted<GoldActivityBoxDrawResp>(claim)) << id;
  }

  // Looks for the mail's name in the raw bytes of the frames, so it needs no mail window. Each use
  // is paired with a check that the name wasn't there before.
  const auto hasCome = [&](const char* mail) {
    return std::ranges::any_of(services().Frames(),
                               [=](auto& frame) { return frame.bytes.find(mail) != std::string::npos; });
  };
  EXPECT_FALSE(hasCome("Deed_StageMail"));
  PassMidnight();
  EXPECT_TRUE(hasCome("Deed_StageMail"));
  Tell(ActivityNotifyPublic::SHOW_GOLD_ACTIVITY_WIN);
  const auto& deeds = ActivityDataMgr::Instance()->MyGoldActivityInfo();
  // The next stage, 102, begins with no points, while the total keeps the 800 that gathering
  // 80,000 brought, one for every hundred.
  EXPECT_THAT((std::array{deeds.subactivity(), deeds.my_integral(), deeds.my_total_integral()}),
              ElementsAre(102, 0, 800));

  // Four midnights here and the one above end five stages. The mail for the total may come only
  // after the last, so its absence is checked before each of them.
  for (int stage = 2; stage <= 5; ++stage) {
    EXPECT_FALSE(hasCome("Deed_TotalMail")) << stage;
    PassMidnight();
  }
  EXPECT_TRUE(hasCome("Deed_TotalMail"));
}

TEST_F(ActivityTest, AStageWithoutRowsShowsNoBars) {
  EnterCity();
  GoldActivityResp odd;
  odd.set_my_integral(5), odd.set_subactivity(177), odd.set_player_lv(9);
  odd.set_subactivity_end_time(0), odd.set_my_total_integral(5);
  // The answer opens the window by itself, without a tap. For a stage that the tables don't know,
  // the window must still come up, only without the progress bar.
  Push(odd);
  Do("advance 0.5");
  EXPECT_TRUE(IsShown("GoldActivity Panel"));
  EXPECT_FALSE(IsShown("GoldActivity Panel/bgTex/toggle/Container/Scroll View/con/progress"));
}

TEST_F(ActivityTest, ALeaderboardIsSortedAndShowsNamesAsTyped) {
  EnterCity();
  Tell(RankNotifypublic::SHOW_RANK_MAIN_WIN);
  EXPECT_EQ(Says("RankMain Panel/Top/LordCastleRankBtn/StateBgSpr/StateLbl"), "13");
  EXPECT_EQ(Says("RankMain Panel/Top/UnionPowerRankBtn/StateBgSpr/StateLbl"), "not ranked yet");
  // Keeps the server from answering the tap, so that the board made here is the one shown.
  services().faults.silentId = RankChartUnionReq::ID;
  Tap("RankMain Panel/Top/UnionPowerRankBtn");
  RankChartUnionResp board;
  board.set_union_rank(-1);
  // Places count from 0 and come out of order, so the list has to sort them: place 3 ends up last
  // and reads "4".
  for (int place : {2, 0, 1, 3}) {
    auto& row = *board.add_rank_lst();
    row.set_ranking(place), row.set_flag(1), row.set_id(place + 1), row.set_val(7);
    row.set_union_name("[FF0000]x"), row.set_union_abbr("X"), row.set_union_leader_name("y");
    // Too large for 32 bits, so a narrower number on the way to the label would show.
    if (place == 0) row.set_val2(5'000'000'000);
  }
  Push(board);
  Do("advance 0.5");
  const auto rows = Listed("RankDetail Panel/ScrollView/LoopTool");
  ASSERT_EQ(rows.size(), 4u);
  // The first three have a cup each, numbered from 1; from the fourth on the place is written out.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(rows[i]["cupSpr"].sprite()->SpriteName(), Format("TY_JiangBei0{0}", i + 1));
  EXPECT_TRUE(!rows[3]["cupSpr"].activeSelf() && rows[3]["rankLbl"].text() == "4");
  EXPECT_EQ(rows[0]["strongerValLbl"].text(), "5,000,000,000");
  EXPECT_THAT(rows[0]["nameLbl"].text(), HasSubstr(EscapeMarkup("[FF0000]x")));
}

TEST_F(ActivityTest, ARefusedMilestoneIsOfferedAgain) {
  EnterAsVeteran();
  // Gold taken here counts as spent, which the window of accumulated costs further down rewards.
  OnServer([](Services::Player& p) { p.Take(Services::kGold, 100); });
  // Names the topmost row "First", so that a path leads to it and goes on meaning the same row
  // after the list has changed. A list without rows throws at at(0) and fails the test there.
  const auto firstButton = [](const std::string& window) {
    const UITransform row = Listed(window + "/scrollView/ActivityGrid").at(0);
    row.gameObject()->SetName("First");
    return window + "/scrollView/ActivityGrid/First/ButtonFetch";
  };
  Open(4);
  std::string button = firstButton("Lordhonour Panel");
  TapRefused<ActiveReciveReq>(button);
  const int gold = Held();
  Tap(button);
  EXPECT_EQ(Held(), gold + 30);
  // Once paid, the button is gone and the server refuses the very same request; index 0 is the one
  // that was refused before.
  EXPECT_FALSE(IsShown(button) || IsGranted<ActiveReciveResp>(Sent<ActiveReciveReq>().at(1)));
  AwaitRewards();
  Tap("Lordhonour Panel/Top/BackButton");

  Open(21);
  button = firstButton("AccumulationCost Panel");
  TapRefused<DrawCumulativeResourceAwardReq>(button);
  ASSERT_TRUE(IsLive(button));
  // Closed before the answers come, it stays closed.
  Node(button).gameObject()->Deliver("OnClick");
  Node("AccumulationCost Panel/Top/BackButton").gameObject()->Deliver("OnClick");
  AwaitRewards();
  EXPECT_FALSE(Node("AccumulationCost Panel") || HasReward(21));
}

TEST_F(ActivityTest, WhateverMakesALordStrongerCanEarnHimAMilestone) {
  EnterCity();
  EXPECT_FALSE(HasReward(3));
  Do("server give 1100012 8000");  // his lion learns
  // No window was opened in between, so the news has to reach the client's record by itself.
  EXPECT_TRUE(HasReward(3));
}

TEST_F(ActivityTest, TheRoadsNoticesGoByDayAndTab) {
  EnterCity();
  auto& flags = ActivitySevenDayDataMgr::Instance()->AllNotices;
  // Stands for day 2, tab 3, and is cleared by the notice with a count of 0. The index is (day -
  // 1) * 3 + tab - 1: here 3 + 2.
  flags[5] = true;
  PushSevenDayUnclaimedLst push;
  for (auto [day, tab, count] : {std::array{2, 3, 0}, {7, 3, 1}, {0, 1, 1}}) {
    auto& notice = *push.add_unclaimed_lst();
    notice.set_f1(day), notice.set_f2(tab), notice.set_f3(count);
  }
  Push(push);
  // Day 7, tab 3 gives 18 + 2, the last of 21 flags. Day 0 would give -3 and has to be passed
  // over, so just one flag is left.
  EXPECT_TRUE(flags[20]);
  EXPECT_EQ(std::ranges::count(flags, true), 1);
}

TEST_F(ActivityTest, TheRoadPaysItsTasksAndAtTheEndATier) {
  EnterAsVeteran();
  const std::string road = "ActivitySevenDayWnd/", tasks = road + "scrollViewBg/scrollView/grid";
  Achieve(Deed::Trained, 100);
  Open(7);
  TapRefused<ActivitySevenDayReq>(road + "themeGrid/tab3");
  Tap(road + "themeGrid/tab2");
  EXPECT_TRUE(IsShown(road + "themeGrid/tab2/noticeSpr"));
  Tap(tasks + "/activitySevenDayItem/recvBtn");
  AwaitRewards();
  EXPECT_FALSE(IsShown(road + "themeGrid/tab2/noticeSpr"));
  // The reward for the whole road is refused while the road still runs.
  EXPECT_FALSE(IsGranted<DrawSevenDayTotalAwardsResp>(DrawSevenDayTotalAwardsReq()));
  Tap(road + "Top/CloseButton");

  // Seven days in seconds, after which the road is over.
  Do("skip 604800");
  Do("advance 2");
  Open(7);
  const int done = std::stoi(Says(road + "Texture/progressLab")), gold = Held();
  // The 200 gold belong to the tier from 10 to 19 tasks, so the test stops here if the count lies
  // in another.
  ASSERT_TRUE(done >= 10 && done <= 19) << done;
  Tap(road + "Texture/finalRewardBtn");
  Tap("ActivitySevenFinalRewardPopup/Bg/RecvBtn");
  EXPECT_EQ(Held(), gold + 200);
  EXPECT_FALSE(IsGranted<DrawSevenDayTotalAwardsResp>(DrawSevenDayTotalAwardsReq()));
}

TEST_F(ActivityTest, TheFinalRewardNeedsACountWithinATier) {
  EnterCity();
  SevenDayActivityTimeResp over;
  // An end at second 1 is long past, so the road counts as over with its reward still to be had.
  over.set_end_time(1), over.set_receive_state(false);
  Push(over);
  Open(7);
  // The two outermost counts that are paid, 10 and 42, and their neighbours on either side.
  for (auto [count, isOffered] : {std::pair{9, false}, {10, true}, {42, true}, {43, false}}) {
    ActivitySevenDayResp tasks;
    tasks.set_accomplish_num(count);
    Push(tasks);
    Tap("ActivitySevenDayWnd/Texture/finalRewardBtn");
    EXPECT_EQ(IsLive("ActivitySevenFinalRewardPopup/Bg/RecvBtn"), isOffered) << count;
    // Puts the popup away, so that the next count is judged in a new one.
    Do("tap 360 40");
    Do("advance 1");
  }
}

TEST_F(ActivityTest, SigningInAndTheFeastGoOnWithTheDays) {
  EnterCity();
  const std::string sign = "AccumulativeSign Panel/scrollView/ButtonFetch";
  Open(2);
  TapRefused<SignInSevenDaysDrawReq>(sign);
  Tap(sign);
  AwaitRewards();
  EXPECT_FALSE(IsLive(sign) || HasReward(2));
  // The window is left open over midnight, and the button must come alive in it without being
  // opened again.
  PassMidnight();
  EXPECT_TRUE(IsLive(sign) && HasReward(2));
  Tap("AccumulativeSign Panel/Top/BackButton");

  Open(40);
  const auto days = Listed("ChristmasActivity Panel/bgSpr/ScrollViewBg/ScrollView/Grid");
  // Rows count from 0, so after one midnight the second day's row is the only one that can be
  // taken.
  for (size_t day = 0; day < days.size(); ++day)
    EXPECT_EQ(days[day]["getBtn"].boxcollider()->IsEnabled(), day == 1) << day;
  DrawChristmasAwardsReq missed;
  // The request counts days from 1: this is row 0, the day that went by unclaimed.
  missed.set_day(1);
  EXPECT_FALSE(IsGranted<DrawChristmasAwardsResp>(missed));
}

TEST_F(ActivityTest, ASwapTakesItsPriceAndCountsAnew) {
  EnterCity();
  Hold(1104003, 3);
  Open(34);
  const std::string offer = "ExchangeActivityPanel/scrollView/ActivityGrid/ExchangeAwardItem/";
  Tap(offer + "exchangeBtn");
  // A new city starts with 500 gold, as the 502 after a gift of 2 in the gift tests shows, so the
  // swap has paid out 260.
  EXPECT_EQ(Held(), 760);
  EXPECT_EQ(Says(offer + "residueDegreeLbl"), "1/5");
  // The count of five isn't used up, but the three items held at the start are gone, and without
  // them the button must go dead.
  EXPECT_FALSE(IsLive(offer + "exchangeBtn"));
}

}  // namespace
}  // namespace KorvGame
