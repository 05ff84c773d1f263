// Research: its times and prices, its trees, and a level from its beginning to its end.

#include "PlayerTest.h"
#include "config/AttrID.h"
#include "config/LordTables.h"
#include "config/TextTables.h"
#include "model/player/TechMgr.h"
#include "model/player/TechNotifyPublic.h"
#include "model/player/TechProxy.h"
#include "protocol/Lord.pb.h"
#include "protocol/Tech.pb.h"
#include "widgets/SlotElement.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;

// Shared steps for the research tests. They start from a veteran's city, where the university
// already stands.
class ResearchTest : public PlayerTest {
 protected:
  static constexpr int kUniversity = 1401;
  const std::string farming = "TechTree Panel/scrollViewBg/scrollView/slotParent/Tech_Farming",
                    needs = "TechToResearch Popup/popBg", detail = "TechResearchDetail Popup";

  void SetUp() override { EnterAsVeteran(); }
  // Goes the player's way from the university to the start of technology 301. It needs the city in
  // view and the university free, as a running research would keep the last button dead.
  void BeginFarming() {
    TapRing(kUniversity, "Button_Research");
    Tap("TechMain Panel/circleNode/Resources");
    Tap(farming);
    Tap(needs + "/researchBtn");
  }
  // Counts how often a text is on screen at this moment. A count, unlike a plain search, also
  // reveals a message that was shown twice.
  int Toasts(const std::string& text) {
    const std::string all = Do("texts");
    int count = 0;
    for (size_t at = all.find(text); at != all.npos; at = all.find(text, at + 1)) ++count;
    return count;
  }
};

TEST_F(ResearchTest, ALevelIsResearched) {
  BeginFarming();
  EXPECT_THAT(Asked<ResearchTechReq>(), ElementsAre(Format("build_id: {0} tech_id: 301 is_at_once: false",
                                                           TechMgr::Instance()->GetResearBuildId())));
  const auto tech = TechMgr::Instance()->GetTech(301);
  ASSERT_TRUE(tech->progress);
  // The server's duration must equal the one the client works out for itself, or the time promised
  // before the start would be wrong.
  EXPECT_EQ(tech->progress->total_time(), tech->NeedTime());
  const std::string before = Says(farming + "/progress/timeLabel");
  Do("advance 2");
  // The clocks are compared as text, which works because their parts are padded with zeros to the
  // same width.
  EXPECT_LT(Says(farming + "/progress/timeLabel"), before);
  Do("wait text \"" + farming + "/lvCircle/lvLabel\" 1/10 70");
  Do("advance 0.5");
  EXPECT_EQ(Toasts("Researched: Crop rotation, level 1"), 1);
  Tap("TechTree Panel/Top/BackButton");
  EXPECT_EQ(Says("TechMain Panel/circleNode/Resources/treeIcon/Sprite/levelNumLbl"), "1");
  Tap("TechMain Panel/Top/BackButton");
  // The wait lets the message fade, so the zero below shows that leaving the pages did not
  // announce the level again.
  Do("advance 4");
  EXPECT_EQ(Toasts("Researched"), 0);
  TapRing(kUniversity, "Button_Research");
  EXPECT_TRUE(IsShown("TechMain Panel/noResearchLab"));
}

TEST_F(ResearchTest, ARunningOneOutlastsALostLineAndEndsByItems) {
  BeginFarming();
  // The new login has to bring the running research back, since the detail and its remaining time
  // are read afterwards.
  Reconnect();
  Tell(TechNotifyPublic::ShowTechTreeWindow, 3);
  Tap(farming);
  Do("skip 10");
  Do("advance 0.1");
  const auto progress = TechMgr::Instance()->GetTech(301)->progress;
  ASSERT_TRUE(progress);
  const int left = progress->begin_time() + progress->total_time() - TimeDataMgr::Instance()->ServerTime();
  // The expected clock is worked out from start, duration and server time. The pattern fills in
  // seconds alone, so less than a minute must be left at this point.
  EXPECT_EQ(Says(detail + "/popBg/ingNode/progress/timeLabel"), Format("00:00:{0:00}", left));
  TechProxy::Instance()->SendUseItemOfSpeedUpResearchReq(301, 1101301, 1);
  Do("advance 0.5");
  EXPECT_FALSE(IsOpen(detail));
  Do("skip 100");  // the old time brings no second level
  Do("advance 0.5");
  EXPECT_EQ(Says(farming + "/lvCircle/lvLabel"), "1/10");
}

TEST_F(ResearchTest, TheTimeFollowsBonusAndWorkers) {
  Rows<ArgsTable>("row{ID:1 Name:'speed_research' Value:'100'}");
  // Bonus and workers are added up before they divide the time, and the result is rounded up. A
  // bonus of 2000 is 20% and four workers at 100 make 4%, so 3600 / 1.24 = 2903.2 becomes 2904. In
  // the second case 3000 / 1.5 is exactly 2000.
  const struct { int seconds, bonus, workers, needed; } cases[] = {{3600, 2000, 4, 2904}, {3000, 5000, 0, 2000}};
  for (const auto& c : cases) {
    Rows<TechLevelTable>("row{ID:30101 UpCD:" + std::to_string(c.seconds) + "}");
    ServerDataMgr::Instance()->UpdateHeroAttrDic(
        Written<PushAttributes>("attrs { id: 20012 value: " + std::to_string(c.bonus) + " }").attrs());
    // A copy is changed and handed back, so the new number of workers goes in through the regular
    // update.
    BuildInfo university = *ServerDataMgr::Instance()->GetBuildInfo(kUniversity);
    university.set_worker_num(c.workers);
    ServerDataMgr::Instance()->UpdateBuildInfo(university);
    EXPECT_EQ(TechMgr::Instance()->GetTech(301)->NeedTime(), c.needed);
  }
}

TEST_F(ResearchTest, GoldMakesUpForResourcesButNotForABusyUniversity) {
  Hold(ItemBaseType::Food, 0);
  Hold(ItemBaseType::Gold, 0);
  Tell(TechNotifyPublic::ShowToResearchPopup, 301);
  EXPECT_FALSE(IsLive(needs + "/researchBtn"));
  Hold(ItemBaseType::Gold, 100);
  const std::string price = Says(needs + "/coinAcceBtn/coinNumLab");
  Tap(needs + "/coinAcceBtn");
  // The price was read before the tap, and now has to match the gold that is gone.
  EXPECT_EQ(price, Format("[b]{0}[/b]", 100 - Held()));
  // Paid with gold, the level is there at once, without any running time.
  EXPECT_EQ(TechMgr::Instance()->GetCurLevel(301), 1);
  EXPECT_EQ(Toasts("Researched: Crop rotation, level 1"), 1);

  Hold(ItemBaseType::Food, 900000);
  // Another technology now occupies the university. There is food enough, so both buttons are dead
  // for that reason alone, and gold does not help either.
  TechProxy::Instance()->SendResearchTechReq(302, false);
  Tell(TechNotifyPublic::ShowToResearchPopup, 301);
  EXPECT_FALSE(IsLive(needs + "/researchBtn"));
  EXPECT_FALSE(IsLive(needs + "/coinAcceBtn"));
}

TEST_F(ResearchTest, ThePriceIsRoundedUpOnce) {
  Hold(ItemBaseType::Food, 0);
  // A tenth of a gold for each second, and one for 1,000 food.
  Rows<ArgsTable>(
      "row{ID:1 Name:'exchange_time_c' Value:'0.9'} row{ID:2 Name:'exchange_time_d' Value:'1'} "
      "row{ID:3 Name:'resource_exchange_payitem' Value:'1100001,1000'}");
  // The 102 seconds cost 10.2 gold and the 3,300 food 3.3, together 13.5, which is rounded up to
  // 14. Rounding each part by itself would give 11 + 4 = 15.
  Rows<TechLevelTable>("row{ID:30101 UpCD:102 NeedResources{Items{ItemID:1100001 Count:3300}}}");
  // Without bonuses the 102 seconds are not shortened, which the sum relies on.
  ServerDataMgr::Instance()->UpdateHeroAttrDic({});
  Tell(TechNotifyPublic::ShowToResearchPopup, 301);
  EXPECT_EQ(Says(needs + "/coinAcceBtn/coinNumLab"), "[b]14[/b]");
}

TEST_F(ResearchTest, AnUnknownTechnologyLosesNoOther) {
  // The unknown number stands first on purpose: reading must go on past it, so that 302 still
  // arrives with its full level 10.
  Push<PushTechInfo>("teches { tech_id: 999 cur_level: 1 state: 1 } teches { tech_id: 302 cur_level: 10 state: 3 }");
  Tell(TechNotifyPublic::ShowResearchDetailPopup, 302, nullptr);
  Do("advance 2");
  EXPECT_TRUE(IsShown(detail + "/popBg/fullNode"));
}

TEST_F(ResearchTest, ALineJoinsTwoPlaces) {
  SlotLine* line = SlotLine::Take(Node("MainUI Panel").gameObject());
  // The line lies at the middle between its ends, turned to their direction. To (-10, 10) the
  // length is 14.14, so the width is 14 at 135 degrees. A length of 10.9 gives 10, as the fraction
  // is cut off and not rounded. Two equal ends still have to give a definite angle, 90.
  const struct {
    Vec2 end;
    float angle;
    int width;
  } cases[] = {{{-10, 10}, 135, 14}, {{0, 0}, 90, 2}, {{10.9f, 0}, 0, 10}};  // no widget is narrower than 2
  for (const auto& c : cases) {
    line->DrawLine({0, 0}, c.end, false);
    EXPECT_NEAR(line->Object()->LocalRotation().z, c.angle, 0.01);
    EXPECT_EQ(line->Object()->LocalPosition(), (Vec3{c.end.x / 2, c.end.y / 2, 0}));
    EXPECT_EQ(line->Object()->Get<Sprite>()->Width(), c.width);
    EXPECT_EQ(line->Object()->Get<Sprite>()->Height(), 8);
  }
}

TEST_F(ResearchTest, StagesAreShownBesideTheNext) {
  std::string stages;
  // Builds four stages with ids from 1 and values of 125, 250, 375 and 500, that is 1.25% more for
  // each stage.
  for (int id = 0; const int levels : {10, 30, 60, 100}) {
    ++id;
    stages += "row{ID:" + std::to_string(id) + " UpgradePoint:" + std::to_string(levels) +
              " IncreaseAttributes{Attributes{Name:'TroopAtkUp' Value:" + std::to_string(125 * id) + "}}} ";
  }
  Rows<techtreeTable>(stages);
  const std::string head = "TechBuffPanel/TechChange", grid = "TechBuffPanel/ScrollViewBg/ScrollView/grid";
  // 45 levels lie between the stages of 30 and 60, so the second stage is in force with 250, shown
  // as 2.5%, and the third stands beside it.
  Tell(TechNotifyPublic::ShowTechBuffWindow, 45);
  EXPECT_EQ(Says(head + "/CurLevelLabel") + " " + Says(head + "/NextLevelLabel"), "30 60");
  EXPECT_EQ(RowsOf(grid).size(), 2u);
  EXPECT_EQ(Says(grid + "/Techattritem/AttrNumLbl"), "+ 2.5%");
  // 150 is beyond the last stage at 100. There is no next one to compare with, so one row is left
  // and the head says that the end is reached.
  Tell(TechNotifyPublic::ShowTechBuffWindow, 150);
  EXPECT_EQ(RowsOf(grid).size(), 1u);
  EXPECT_THAT(RowsOf(head), ElementsAre("LeftBtn", "MaxLevelLabel"));
}

}  // namespace
}  // namespace KorvGame
