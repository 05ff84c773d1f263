// Answers take 0.9 s here, and the player goes on meanwhile.

#include <gmock/gmock.h>

#include "../GameTest.h"
#include "TestPaths.h"

namespace KorvGame {
namespace {

using testing::HasSubstr, testing::Matcher, testing::Not;

// Plays quick taps against late answers and then asks the game what it shows. Each case first goes
// its way with prompt answers, then makes its taps while the server is slow, and at the end puts
// one question whose printed answer must match. An answer that arrives after the player has moved
// on may not change the wrong window, open one again or be lost.
struct Case {
  const char* name;
  std::vector<const char*> way, taps;  // to the place, and there
  const char* question;                // a command, once all is answered
  Matcher<std::string> answer;
};

class SlowLineTest : public GameTest, public testing::WithParamInterface<Case> {};

TEST_P(SlowLineTest, BringsWhatWasMeant) {
  EnterAsVeteran();
  for (const char* command : GetParam().way) Do(command);
  // Lets the answers to the way come in before the delay starts, so that only the taps meet the
  // slow line.
  Do("advance 1");
  services().faults.delay = 900;
  for (const char* command : GetParam().taps) Do(command);
  // Long enough for four answers of 0.9 s in a row, which take 3.6 s.
  Do("advance 4");
  EXPECT_THAT(Do(GetParam().question), GetParam().answer);
}

// The pauses between taps matter. In the boost case the second tap follows after 0.6 s, so 0.3 s
// before the first answer can be there; with a pause over 0.9 s it would test nothing new. The
// leaderboard case asks for two lists at once, and the heading and value of the second must stand.
// In the last case the pause of 2 s lets the change of page be answered before the reset is asked
// for. The matchers share one type, so a case can expect a text or its absence.
const Case kCases[] = {
    {"ALeaderboardStandsUnderItsOwnHeading",
     {"click \"MainUI Panel/ContainerTop/HeadBtn\"", "wait window \"LordDetail Panel\" 2",
      "click \"LordDetail Panel/ContainerBottom/ContainerInfo/RankBtn\"", "wait window \"RankMain Panel\" 2"},
     {"click \"RankMain Panel/Top/LordPowerRankBtn\"", "click \"RankMain Panel/Top/LordCastleRankBtn\""},
     "texts \"RankDetail Panel\"",
     AllOf(HasSubstr("Castle's level"), HasSubstr("\"16\""))},
    {"GoodsGoToWhomTheWindowNames",
     {"include \"" SCRIPTS "steps/ring.txt\" 1601", "click \"BuildFunction Panel/Button_Trade\"",
      "wait window MarketTradeWnd 3"},
     {"tap 610 943", "advance 0.2", "tap 610 785"},
     "text \"UnionResAssist Panel/Scroll View/ReceiverGets/Title\"",
     HasSubstr("Gareth")},
    {"ABoostThatWasAskedForRuns",
     {"include \"" SCRIPTS "steps/ring.txt\" 101", "click \"BuildFunction Panel/Button_Gain\"",
      "wait window \"CityGainMain Panel\" 3", "click \"CityGainMain Panel/scrollViewBg/scrollView/loopTool\" Look",
      "wait window \"CityGainUseProp Panel\" 3"},
     {"tap 612 774", "advance 0.6", "tap 612 922"},
     "windows",
     HasSubstr("MessageBox")},
    {"AWindowThatWasClosedStaysClosed",
     {"send TroopDetails", "wait window \"TroopDetail Panel\" 3"},
     {"send TroopDetails", "close \"TroopDetail Panel\""},
     "windows",
     Not(HasSubstr("TroopDetail"))},
    {"WhatIsForgedNeedsNoMoreGold",
     {"send duanzao", "wait window \"ForgeWindow Panel\" 3", "advance 1",
      "click \"ForgeWindow Panel/EquipScrollWindow_TouKui/scrollView/table/upper_1111105/ItemUpper/BtnWear\"",
      "click \"ForgeDependencyWindow Panel/Bg/BtnForging\"", "advance 1",
      "click \"ForgeWindow Panel/ForgeItem/belowScrollView/ForgeInfo/GoldSpeed\""},
     {"click \"GoldCoinAcce Panel/AccelerateBtn\"",
      "click \"ForgeWindow Panel/ForgeItem/belowScrollView/ForgeInfo/GoldSpeed\""},
     "windows",
     Not(HasSubstr("GoldCoinAcce"))},
    {"AnotherTalentPageIsLeftAlone",
     {"click \"MainUI Panel/ContainerTop/HeadBtn\"", "wait window \"LordDetail Panel\" 2",
      "click \"LordDetail Panel/ContainerBottom/ContainerInfo/SkillBtn\"", "wait window \"LordTalent Panel\" 2",
      "click \"LordTalent Panel/Bottom/Fight/ScrollviewBG/ScrollView/ItemContainer/Talent_Vigour\"",
      "click \"LordTalentDetail Panel/Middle/TalentStudyContainer/AllAddButton\"", "advance 1",
      "click \"LordTalent Panel/Middle/TalentGroup2\"", "click MessageBoxNoTitle/BtnConfirm", "advance 1",
      "click \"LordTalent Panel/Middle/TalentGroup2\""},
     {"click \"LordTalent Panel/Middle/Container/ActiveButton\"", "click MessageBoxNoTitle/BtnConfirm",
      "click \"LordTalent Panel/Middle/TalentGroup1\"", "advance 2",
      "click \"LordTalent Panel/Middle/Container/ResetButton\"", "click MessageBoxNoTitle/BtnConfirm"},
     "texts \"LordTalent Panel/Middle/Container\"",
     HasSubstr("Use this page")},
};
// The names become parts of test names, so they must be unique and made of letters, digits or
// underscores.
INSTANTIATE_TEST_SUITE_P(All, SlowLineTest, testing::ValuesIn(kCases), [](auto& test) { return test.param.name; });

}  // namespace
}  // namespace KorvGame
