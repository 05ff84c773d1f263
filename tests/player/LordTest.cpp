// The lord: levels, pages, name and portrait, talents and skills.

#include "PlayerTest.h"
#include "config/LordTables.h"
#include "config/PlayerTables.h"
#include "model/player/LordDetailProxy.h"
#include "model/player/LordTalentDataCenter.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "net/NetNotifyPublic.h"
#include "protocol/Lord.pb.h"
#include "protocol/Talent.pb.h"
#include "services/Lord.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;

// Shared steps for the lord tests. Setup enters the city, so a test begins with the main panel on
// screen. The helpers that open pages build on each other and expect to start from there, except
// the one for the talent, which needs the talent page to be open.
class LordTest : public PlayerTest {
 protected:
  static constexpr int kExp = 1100011;
  const std::string prompt = "UpgradePrompt Panel/bgTexture", profile = "LordProfile Panel/basicInfoSpr",
                    study = "LordTalentDetail Panel/Middle/TalentStudyContainer",
                    points = "LordTalent Panel/Middle/Container/TalentPointLabel";

  void SetUp() override { EnterCity(); }
  void OpenLord() { Tap("MainUI Panel/ContainerTop/HeadBtn"); }
  void OpenTalents() {
    OpenLord();
    Tap("LordDetail Panel/ContainerBottom/ContainerInfo/SkillBtn");
  }
  void OpenVigour() { Tap("LordTalent Panel/Bottom/Fight/ScrollviewBG/ScrollView/ItemContainer/Talent_Vigour"); }
  // Takes a number of levels, not a target. The server adds up the needs of the present level and
  // those after it: for 3 levels from level 5 these are the rows of 5, 6 and 7. The pause
  // afterwards lets the news reach the client and its prompts appear.
  void Gain(int levels) {
    OnServer([=](Services::Player& p) {
      int exp = 0;
      for (int i = 0; i < levels; ++i)
        exp += TableDataMgr::GetTable<HeroExpTable>()->GetData(p.Of<ShortPlayer>().level() + i)->exp();
      p.Give(kExp, exp);
    });
    Do("advance 0.5");
  }
  void ClosePrompts() {
    for (int i = 0; i < 10 && IsOpen("UpgradePrompt Panel"); ++i) Tap(prompt + "/getBtn");
  }
};

TEST_F(LordTest, EachNewLevelIsGreetedInTurn) {
  EXPECT_FALSE(IsOpen("UpgradePrompt Panel"));
  Gain(4);
  // Four levels bring the lord to 5. Their prompts are closed before the gold is counted, so the
  // later figures belong to levels 6, 7 and 8 alone.
  ClosePrompts();
  const int gold = Held();
  Gain(3);
  for (const int level : {6, 7, 8}) {
    EXPECT_EQ(Says(prompt + "/container/dkSpr/magLbl"), std::to_string(level));
    EXPECT_EQ(RowsOf(prompt + "/awards/grid").size(), 3u);
    // The first award grows with the level and is one behind it: X5 at level 6, X6 at 7 and X7 at
    // 8.
    EXPECT_EQ(Says(prompt + "/awards/grid/Item1/CountBg/CountLab"), "X" + std::to_string(level - 1));
    Tap(prompt + "/getBtn");
  }
  EXPECT_FALSE(IsOpen("UpgradePrompt Panel"));
  // Three levels gained in one go must pay three awards, 48 gold together, and not just the last
  // one.
  EXPECT_EQ(Held(), gold + 15 + 16 + 17);
}

TEST_F(LordTest, HisPageOpensOnlyWhenItWasAskedFor) {
  // The click asks for the page but its request is refused. The later query succeeds without a
  // click, and its answer must not open the page on behalf of the earlier wish.
  Refuse(HeroInfoReq::ID);
  OpenLord();
  Refuse(0);
  LordDetailProxy::Instance()->SendQueryLordDetailReq(Me());
  Frames(3);
  EXPECT_FALSE(IsOpen("LordDetail Panel"));
}

TEST_F(LordTest, ALevelBuysATalentThatCounts) {
  Gain(1);
  ClosePrompts();
  OpenTalents();
  EXPECT_EQ(Says(points), "Talent points left: 1");
  OpenVigour();
  // This reading is thrown away, so that the next one tells what the tap on the study button
  // brought.
  Do("frames");
  Tap(study + "/StudyButton");
  // The order matters here: 4402 has to come before 4400.
  EXPECT_THAT(Do("frames"), testing::ContainsRegex("4402.*4400"));
  EXPECT_THAT(Asked<TalentStudyReq>(), ElementsAre("group_id: 1 tech_id: 101 level: 1"));
  EXPECT_EQ(Says(points), "Talent points left: 0");
  Do("tap 360 40");
  Do("advance 0.5");
  Tap("LordTalent Panel/Top/BackButton");
  Tap("LordDetail Panel/Top/LordProfileBtn");
  std::map<std::string, std::string> lines;
  // Name and value are separate labels under one parent. The loop finds each name label, goes up
  // to its row and takes the value beside it, which ties a figure to its name whatever the order
  // of the rows.
  for (const Label* label : Node("LordProfile Panel/scrollview").gameObject()->GetAllBelow<Label>())
    if (const UITransform row(label->Object()->Parent()); label->Object()->Name() == "nameLbl")
      lines[row["nameLbl"].text()] = row["value_2_Lbl"].text();
  EXPECT_EQ(lines[UIUtil::XLAT("TroopAtkUp")], "0.5%");
}

TEST_F(LordTest, AllPointsGoAsFarAsTheTalentDoes) {
  OpenTalents();
  // An attribute of 100 is shown as 1%. Level 2 has 250, so 2.5%, and level 3 has 400, so the gain
  // shown for the next level is the difference of 1.5% and not the full 4%.
  Rows<TalentTechLevelTable>("row{ID:10102 Attr:'TroopAtkUp,250'} row{ID:10103 Attr:'TroopAtkUp,400'}");
  // The server leaves the request unanswered, so no reply changes the level and each round starts
  // again from the pushed level 2.
  services().faults.silentId = TalentStudyReq::ID;
  // With 5 points the wish is level 2 + 5 = 7. With 20 it would be 22 and is held at the talent's
  // last level, 10. With 0 no request goes out and a text tells why.
  for (const int left : {5, 20, 0}) {
    Push<TalentListResp>("active_group_id: 1 tree_list { group_id: 1 is_open: true remain_tech_point: " +
                         std::to_string(left) + " active_tech_list { tech_id: 101 is_unlock: true level: 2 } }");
    OpenVigour();
    EXPECT_THAT(Says(study + "/ProgressBar/attrDescLbl"), HasSubstr("  : [F5F0B7FF]2.5%[-][30D78BFF]+1.5%[-]"));
    Tap(study + "/AllAddButton");
    // No answer comes to end the waiting, so it is ended by hand; otherwise it could stand in the
    // way of the next round's taps.
    AppFacade::Instance()->SendNotification(NetNotifyPublic::HIDE_WAITING);
  }
  EXPECT_THAT(Asked<TalentStudyReq>(), ElementsAre(HasSubstr("level: 7"), HasSubstr("level: 10")));
  EXPECT_THAT(Do("texts"), HasSubstr("No talent points left"));
}

TEST_F(LordTest, ARefusedStudyCanBeTriedAgain) {
  Gain(1);
  ClosePrompts();
  OpenTalents();
  OpenVigour();
  Refuse(TalentStudyReq::ID);
  Tap(study + "/StudyButton");
  // The answer was a refusal and the point is still there, so the button may not stay dead.
  EXPECT_TRUE(IsLive(study + "/StudyButton"));
}

TEST_F(LordTest, ForgettingGivesThePointsBack) {
  Gain(3);
  ClosePrompts();
  OpenTalents();
  const std::string forget = "LordTalent Panel/Middle/Container/ResetButton";
  EXPECT_FALSE(IsLive(forget));  // nothing is learnt
  OpenVigour();
  // One tap puts the three gained points into the talent, which makes the return of exactly 3
  // below a full refund.
  Tap(study + "/AllAddButton");
  EXPECT_EQ(Says(points), "Talent points left: 0");
  // Forgetting costs one of this item, and the single one held is gone afterwards.
  Hold(1103049, 1);
  Tap(forget);
  Tap("MessageBoxNoTitle/BtnConfirm");
  EXPECT_EQ(Says(points), "Talent points left: 3");
  EXPECT_EQ(Held(1103049), 0);
}

TEST_F(LordTest, NobodyTeachesHimBeyondHisLastLevel) {
  Hold(1101111, 1);  // a tome
  const auto offers = [] { return QuickBuyUseDataMgr::Instance()->GetShoppingItems(ItemSubType::LordExp).size(); };
  EXPECT_EQ(offers(), 1u);
  // The level is set on the client from the last row of the experience table, so the check holds
  // when levels are added to it. The tome is still in the bag and yet is no longer offered.
  UserDataMgr::Instance()->SetLevel(TableDataMgr::GetTable<HeroExpTable>()->GetAllData().back()->lv());
  EXPECT_EQ(offers(), 0u);
}

TEST_F(LordTest, SkillsAreUsedWhenTheyCanBe) {
  const std::string skills = "InitiativeSkill Panel/BgTex/ScrollView/Grid",
                    button = "InitiativeSkill Panel/BgTex/SkillDescContainer/UseButton";
  const std::string since = "skill_id: 104 start_time: " + std::to_string(TimeDataMgr::Instance()->ServerTime());
  // Skill 104 is in effect for 7200 seconds and cooling for 30, both from now. Once the 30 are
  // over its button must live again, although the effect still runs.
  Push<EnableActiveSkillLstResp>("enabled_skill_lst: [104, 303] engaged_skill_lst { " + since +
                                 " total_time: 7200 } cooling_skill_lst { " + since + " total_time: 30 }");
  Do("advance 0.5");
  EXPECT_TRUE(IsShown(skills + "/Talent_BattleCry/IconBG/CoolDownSpr"));
  EXPECT_FALSE(IsLive(button));
  Do("skip 30");
  Do("advance 1");
  EXPECT_TRUE(IsLive(button));

  Tap(skills + "/Talent_SecondWind");
  // At full strength a use would be wasted, so even a confirmed tap sends nothing. One point below
  // the maximum the same tap sends the request.
  Hold(ItemBaseType::LordPhysical, UserDataMgr::Instance()->PhysicalMax());
  Tap(button);
  Tap("MessageBoxNoTitle/BtnConfirm");
  EXPECT_THAT(Asked<UserActiveSkillReq>(), IsEmpty());
  Hold(ItemBaseType::LordPhysical, UserDataMgr::Instance()->PhysicalMax() - 1);
  Tap(button);
  EXPECT_THAT(Asked<UserActiveSkillReq>(), ElementsAre("skill_id: 303"));
  // The answer names no skill. It has to be credited to the one last asked for, 303, and the
  // cooling mark must not return to 104.
  Push<UserActiveSkillResp>("skill_state: 2 total_time: 3600 start_time: " +
                            std::to_string(TimeDataMgr::Instance()->ServerTime()));
  EXPECT_TRUE(IsShown(skills + "/Talent_SecondWind/IconBG/CoolDownSpr"));
  EXPECT_FALSE(IsShown(skills + "/Talent_BattleCry/IconBG/CoolDownSpr"));
}

TEST_F(LordTest, AProfileShowsOnlyItsOwnLord) {
  // The name holds markup, which has to be shown as typed and not make the label bold.
  OnServer([](Services::Player& p) { p.realm.Get(3).name = "[b]Cedric"; });
  OpenLord();
  Tell(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN, 3);
  EXPECT_THAT(Says("OtherLordDetail Panel/Top/NameSpr/LabelName"), HasSubstr(EscapeMarkup("[b]Cedric")));
  Tap("OtherLordDetail Panel/Top/LordProfileBtn");
  const std::string portrait = Node(profile + "/picFrameSpr/picSpr").sprite()->SpriteName();
  // The remainder by 3, plus 1, gives a portrait from 1 to 3 that differs from the other lord's: 1
  // leads to 2, and 3 to 1. If the open profile listened to news about the player himself, its
  // picture would change.
  OnServer([](Services::Player& p) { p.icon = p.realm.Get(3).icon % 3 + 1, Services::TellLord(p); });
  EXPECT_EQ(Node(profile + "/picFrameSpr/picSpr").sprite()->SpriteName(), portrait);
  EXPECT_FALSE(IsShown(profile + "/ChangeNameBtn"));
  EXPECT_EQ(RowsOf("LordProfile Panel/scrollview/uitable").size(), 1u);
  Tap("LordProfile Panel/Top/BackButton");
  Tap("OtherLordDetail Panel/Top/BackButton");
  Tap("LordDetail Panel/Top/LordProfileBtn");
  EXPECT_EQ(Says(profile + "/NameLbl"), UserDataMgr::Instance()->UserName());
  // His own profile has five sections where the other lord's had one, so the page has to be
  // rebuilt when it is opened for someone else.
  EXPECT_EQ(RowsOf("LordProfile Panel/scrollview/uitable").size(), 5u);
}

TEST_F(LordTest, ANameIsPaidOnlyWhenItIsHis) {
  // The count of requests runs on over the rounds. The first two names are stopped before anything
  // is sent, the third is sent but not granted, and the fourth makes it two requests and is
  // granted.
  const struct {
    const char* typed;
    size_t requests;
    bool isHis;
  } tries[] = {{"ab", 0, false}, {"a-b-c", 0, false}, {"Brenna", 1, false}, {"Osmund", 2, true}};
  for (const auto& t : tries) {
    Tell(NotifyPublic::SHOW_MAIN_WIN);
    Hold(ItemBaseType::Gold, 0);
    Tell(NotifyPublic::SHOW_CHANGE_NAME_WIN);
    Tell(NotifyPublic::CLICK_CHANGE_NAME_BTN);  // nothing is typed yet
    // Gold is filled up again in each round, so less than 5000 at its end means that this very
    // name was paid for.
    Hold(ItemBaseType::Gold, 5000);
    Do(std::string("type \"LordChangeName Panel/ChangeNameInput\" ") + t.typed);
    Tap("LordChangeName Panel/ConfirmBtn");
    // A name may bring up one box or two, or none, so the loop confirms what is there and stops.
    for (int boxes = 0; boxes < 2 && IsOpen("MessageBoxNoTitle"); ++boxes) Tap("MessageBoxNoTitle/BtnConfirm");
    EXPECT_EQ(Sent<ChangeNameReq>().size(), t.requests) << t.typed;
    EXPECT_EQ(UserDataMgr::Instance()->UserName() == t.typed, t.isHis) << t.typed;
    EXPECT_EQ(Held() < 5000, t.isHis) << t.typed;
  }
}

TEST_F(LordTest, TheStripOfPortraitsGoesRound) {
  const int last = TableDataMgr::GetTable<PlayerImageTable>()->GetAllData().back()->id();
  Hold(1103051, 2);
  // Left from the first portrait must reach the last, and right from the last must reach the
  // first. The second round relies on the change made by the first.
  for (const auto& [arrow, reached] : {std::pair("LeftButton", last), {"RightButton", 1}}) {
    Tell(NotifyPublic::SHOW_LORD_CHANGE_ICON_WINDOW);
    EXPECT_FALSE(IsLive("LordChangeIcon Panel/ConfirmButton"));  // he has this one
    Tap(std::string("LordChangeIcon Panel/") + arrow);
    Tap("LordChangeIcon Panel/ConfirmButton");
    Tap("MessageBoxNoTitle/BtnConfirm");
    EXPECT_EQ(UserDataMgr::Instance()->IconID(), reached);
  }
}

TEST_F(LordTest, TheThirdPageOfTalentsOpensForAHighLordWhoIsAVip) {
  Hold(ItemBaseType::Gold, 1000);
  OnServer([](Services::Player& p) {
    TalentUnlockGroupReq ask;
    ask.set_group_id(3);
    p.Of<ShortPlayer>().set_level(35);
    // Gold and level are already sufficient here, so the refusal is due to the missing VIP rank.
    // The second try differs in that alone.
    EXPECT_THROW(Services::Perform<TalentUnlockGroupResp>(p, ask), Services::Refused);
    p.Give(ItemBaseType::VIPExp, 1'000'000);
    EXPECT_NO_THROW(Services::Perform<TalentUnlockGroupResp>(p, ask));
  });
}

}  // namespace
}  // namespace KorvGame
