// Windows of single buildings and of the land: each asks the server for one thing, and shows what comes of it.

#include "CityTest.h"
#include "core/NotifyPublic.h"
#include "model/city/Area.h"
#include "model/city/CityNotifyPublic.h"
#include "model/city/RingButtons.h"
#include "net/NetNotifyPublic.h"
#include "state/ServerDataMgr.h"
#include "ui/ConstColor.h"
#include "ui/UIMgr.h"
#include "widgets/DemandItem.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;

// Opens the windows of single buildings and of the land, presses their buttons and checks which
// request goes out and what is shown afterwards. A window is opened by sending its notification,
// and its nodes are reached by their path. Several tests call Silence() and then push the answer
// themselves, which lets them look at the window while it is still waiting. Count() and Sent()
// read the requests that have reached the services.
constexpr int kCastle = 101;  // plot
constexpr int kCore = 1103071;

class BuildingWindowsTest : public CityTest {
 protected:
  BuildingWindowsTest() { pause = 0.6f; }
  // The window must be open and the node must exist, since nothing is checked on the way. A node
  // under a hidden parent counts as hidden too.
  static bool IsShown(const char* window, const char* node) {
    return UIMgr::Instance()->Find(window)->Object()->Find(node)->ActiveInHierarchy();
  }
  // A button can be in plain sight and still be switched off, so this asks the touch area at or
  // below the node.
  static bool TakesTouches(const char* window, const char* node) {
    return UIMgr::Instance()->Find(window)->Object()->Find(node)->GetBelow<BoxArea>()->IsEnabled();
  }
  template <class M>
  int Count() {
    // The services are settled first, so that the count isn't taken too early.
    services().Settle();
    return int(std::ranges::count(services().Requests(), int(M::ID)));
  }
  // Works on a copy of the present record, so id and plot stay the same and nothing changes until
  // it is told. Level 29 becomes config number 129.
  BuildInfo Castle(int level) {
    BuildInfo info = *ServerDataMgr::Instance()->GetBuildInfo(kCastle);
    info.set_config_id(100 + level);
    return info;
  }
  static CityEntityVOPtr Mine() { return CityMgr::GetEntitySingle(BuildType::GoldMine)->EntityVO(); }
};

TEST_F(BuildingWindowsTest, WhatIsNeededFirst) {
  // The row is copied straight under the interface's root and needs no window around it.
  SceneObject* row =
      ResourceMgr::Instance()->Load<SceneObject>("Prefabs/UI/Common/DemandItem")->Copy(UIMgr::Instance()->uiRoot());
  auto* item = row->Get<DemandItem>();
  // Owning exactly what is needed is enough: 800 of 800 counts as met.
  const auto cost = [](int own, int need) {
    return DemandItemVO()
        .SetDemandType(DemandType::BuildRes)
        .SetItemSubType(ItemSubType::Food)
        .SetOwnNum(own)
        .SetNeedNum(need)
        .SetIsEnough(own >= need);
  };
  const DemandItemVO castle = DemandItemVO().SetDemand("Castle Lv7").SetBuildType(BuildType::Castle);
  using enum UpgradeFunction;
  struct Case {
    DemandItemVO vo;
    std::string text, shown;  // mark and button
    std::vector<std::string> sent;
  };
  // With a reduced price the old one stays in the text: for 500 owned, 800 needed and 1000 before,
  // it reads 500, then 1,000 between the S tags, then 800 in a colour of its own.
  for (const Case& c : std::initializer_list<Case>{
           {DemandItemVO(castle).SetIsEnough(true).SetFunction(Jump), "[F5F0B7]Castle Lv7[-]", "BuildIcon Meet"},
           {DemandItemVO(castle).SetFunction(Jump),
            "[D25555]Castle Lv7[-]",
            "BuildIcon UnMeet UnMeetBtn",
            {"HideBuildUpgrade", "BUILD_DEMAND_JUMP"}},
           {cost(1500, 1000), "[F5F0B7]1,500/1,000[-]", "ResIcon Meet"},
           {cost(500, 1000).SetFunction(GetMore),
            "[D25555]500[-][F5F0B7]/1,000[-]",
            "ResIcon UnMeet UnMeetBtn",
            {"open_quickbuyuse_window"}},
           {cost(500, 800).SetIsReduce(true).SetOriginalNum(1000).SetFunction(GoldJump),
            "[D25555]500[-][F5F0B7]/[S] 1,000 [/S][-] [30D78D]800[-]",
            "ResIcon UnMeet UnMeetBtn",
            {"OpenActivityMISC"}},
           {cost(800, 800).SetIsReduce(true).SetOriginalNum(1000), "[F5F0B7]800/[S] 1,000 [/S][-] [30D78D]800[-]",
            "ResIcon Meet"},
           {cost(0, 3).SetFunction(UnMeet), "[D25555]0[-][F5F0B7]/3[-]", "ResIcon UnMeet"},
       }) {
    // One row serves all cases in turn, so InitView also has to hide what the case before has
    // shown.
    item->InitView(c.vo);
    std::string shown;
    for (const char* part : {"ResIcon", "BuildIcon", "Meet", "UnMeet", "UnMeetBtn"})
      if (row->Find(part)->ActiveSelf()) shown += (shown.empty() ? "" : " ") + std::string(part);
    EXPECT_EQ(row->Find("DemandLabel")->Get<Label>()->Text(), c.text);
    EXPECT_EQ(shown, c.shown) << c.text;
    Heard();
    // Only unmet demands are pressed. The last case has no button to show, and pressing it sends
    // nothing.
    if (!c.vo.IsEnough) item->OnFunctionButtonClick();
    EXPECT_EQ(Heard(), c.sent) << c.text;
  }
  item->FuncOverride = [this] { heard.emplace_back("instead"); };
  // The override was set before InitView and must outlast it. It then replaces the jump entirely,
  // so neither of the jump's two notifications is heard.
  item->InitView(DemandItemVO(castle).SetFunction(Jump));
  item->OnFunctionButtonClick();
  EXPECT_THAT(Heard(), ElementsAre("instead"));
}

TEST_F(BuildingWindowsTest, GloryForFlags) {
  constexpr const char* kUpgrade = "BuildGloryUpgrade Popup/Bg/UpgradeBtn";
  Hold({{ItemBaseType::GloryCount, 15}});
  // One level short of the castle that the first glory demands.
  Tell(Castle(29));
  Send(CityNotifyPublic::WB_RongYaoLv, CityMgr::GetEntityByPID(kCastle)->EntityVO());
  Do("advance 1");
  Click(kUpgrade);  // too low: only a box that says so
  Do("click \"MessageBoxNoTitle/BtnConfirm\"");
  Tell(Castle(30));
  EXPECT_EQ(Text("BuildGloryUpgrade Popup/Bg/LevelChange/NextLevel"), "1");
  // The press at level 29 ended in a box and didn't reach the server.
  EXPECT_EQ(Count<UpgradeGloryReq>(), 0);

  // The refused request still counts as the first one, so the press after it makes two.
  Refuse(UpgradeGloryReq::ID);
  Click(kUpgrade);
  EXPECT_EQ(Sent<UpgradeGloryReq>().honour_id(), 101);
  Do("advance 0.6");
  Click("MessageBoxNoTitle/BtnConfirm");  // he may try again
  Silence();
  Click(kUpgrade);
  StopWaiting();
  EXPECT_EQ(Count<UpgradeGloryReq>(), 2);
  // The second request has no answer yet, and until then the button must not send another.
  EXPECT_FALSE(TakesTouches("BuildGloryUpgrade Popup", "Bg/UpgradeBtn"));
  Push(UpgradeGloryResp());
  // The answer itself carries no glory here; the new level comes with the castle's record.
  BuildInfo glorious = Castle(30);
  glorious.set_glory_id(101);
  Tell(glorious);
  EXPECT_EQ(Text("BuildGloryUpgrade Popup/Bg/LevelChange/NextLevel"), "2");
  Click(kUpgrade);  // 20 flags now
  // Fifteen flags are held and twenty are needed, so a box with two buttons comes up and the count
  // stays at 2.
  EXPECT_EQ(Count<UpgradeGloryReq>(), 2);
  Do("click \"MessageBoxNoTitleTwoButton/BtnCancel\"");

  glorious.set_glory_id(105);  // the last one
  Tell(glorious);
  EXPECT_FALSE(IsShown("BuildGloryUpgrade Popup", "Bg/UpgradeBtn"));
  // There is nothing after the fifth, so the window goes on showing 5 and hides the button.
  EXPECT_EQ(Text("BuildGloryUpgrade Popup/Bg/LevelChange/NextLevel"), "5");
}

TEST_F(BuildingWindowsTest, AGoldMineIsOpenedWithItems) {
  Hold({{kCore, 1}, {ItemBaseType::Gold, 499}});
  Send(CityNotifyPublic::WB_JI_HUO, Mine());
  Do("advance 1");
  EXPECT_EQ(Text("BuildUnLock Panel/Top/TimeSpr/lbl"), "Closed");
  Silence();
  // The nodes in the list are named after the item's id, which is kCore here.
  Click("BuildUnLock Panel/ScrollView/Grid/1103071/UseButton");
  StopWaiting();
  // This request names the mine by its server id, whereas the harvest switch sends the plot.
  EXPECT_EQ(Sent<UnlockBuildingReq>().id(), Mine()->ServerID());
  EXPECT_EQ(Sent<UnlockBuildingReq>().item_id(), kCore);

  Hold({{kCore, 0}});
  // With the last item gone the open window has to offer buying in place of using, without being
  // opened again.
  EXPECT_FALSE(IsShown("BuildUnLock Panel", "ScrollView/Grid/1103071/UseButton"));
  EXPECT_EQ(Text("BuildUnLock Panel/ScrollView/Grid/1103071/BuyButton"), "50");
  // One below the price and the price itself: 49 is shown in red and 50 is not.
  for (int gold : {49, 50}) {
    Hold({{ItemBaseType::Gold, gold}});
    EXPECT_EQ(Text("BuildUnLock Panel/Top/GoldButton"), std::to_string(gold));
    const UITransform price =
        UIMgr::Instance()->Find("BuildUnLock Panel")->Trans()["ScrollView/Grid/1103071/BuyButton"];
    EXPECT_EQ(price.label()->GetColor() == ConstColor::LightRed, gold < 50);
  }
  Heard();
  Click("BuildUnLock Panel/ScrollView/Grid/1103071/BuyButton");
  // Buying here only asks for the shop's window. That one is closed again before the test goes on.
  EXPECT_THAT(Heard(), ElementsAre("ShowShopBuyItem"));
  Do("advance 0.6");
  Do("tap 360 20");
  Do("wait closed \"ShopBuyItem Panel\" 2");

  BuildInfo info = *ServerDataMgr::Instance()->GetBuildInfo(Mine()->PositionID);
  info.mutable_working_progress()->set_begin_time(TimeDataMgr::Instance()->ServerTime());
  // 90000 seconds are 25 hours, one day and one more. Only the start of the text is compared,
  // because the clock is already running.
  info.mutable_working_progress()->set_total_time(90000);
  info.mutable_working_progress()->set_pass_time(0);
  Tell(info);
  EXPECT_THAT(Text("BuildUnLock Panel/Top/TimeSpr/lbl"), testing::StartsWith("1d 0"));
  Click("BuildUnLock Panel/Top/BackButton");
  // The window must also open without errors for a mine that is already working.
  Send(CityNotifyPublic::WB_JI_HUO, Mine());
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(BuildingWindowsTest, TheGoldMinesSwitchFollowsTheServer) {
  constexpr const char* kSwitch = "BuildHarvest Panel/btn";
  Silence();
  Send(CityNotifyPublic::WB_GONG_NENG, Mine());
  GoldMineStateResp state;
  state.set_level(4);
  state.set_is_auto_harvest(true);
  Push(state);
  // At level 4 the switch stays dead even though the record says that it is on; level 5 brings it
  // to life.
  EXPECT_FALSE(TakesTouches("BuildHarvest Panel", "btn"));  // too small for a steward
  state.set_level(5);
  state.set_is_auto_harvest(false);
  Push(state);
  StopWaiting();
  // The text is remembered rather than written down here, so the test asks only whether it
  // changes.
  const std::string off = Text(kSwitch);
  Click(kSwitch);
  StopWaiting();
  Click(kSwitch);  // before the answer
  // The second press came while the first was still unanswered, so it sent nothing.
  EXPECT_EQ(Count<GoldHarvestSetReq>(), 1);
  EXPECT_EQ(Sent<GoldHarvestSetReq>().id(), Mine()->PositionID);
  EXPECT_TRUE(Sent<GoldHarvestSetReq>().is_auto_harvest());
  Push(GoldHarvestSetResp());
  Do("advance 0.6");
  EXPECT_NE(Text(kSwitch), off);
  Click(kSwitch);
  // The switch is on after the answer, so the next press asks for the opposite.
  EXPECT_FALSE(Sent<GoldHarvestSetReq>().is_auto_harvest());
}

TEST_F(BuildingWindowsTest, LandIsOpened) {
  constexpr int kGroup = 4;
  // A copy, so the list stays as it was while the group is being opened below.
  const std::vector<int> plots = *ServerDataMgr::Instance()->GetGridLstByLandGroupID(kGroup);
  const AreaGroup* forest = CityMgr::GetAreaGroup("4");
  const auto tap = [this] { Send(NotifyPublic::SHOW_LANDGROUP_UNLOCK_WIN, std::string("4")), Do("advance 1"); };
  Tell(Castle(9));
  // At castle level 9 the tap opens no window and the lock stays; level 10 is the first that is
  // enough.
  tap();
  EXPECT_FALSE(UIMgr::Instance()->Find("OpenLandGroup Panel"));
  EXPECT_TRUE(forest->AreaLock()->ActiveSelf());
  Tell(Castle(10));
  EXPECT_FALSE(forest->AreaLock()->ActiveSelf());
  EXPECT_TRUE(forest->UnlockEffect()->ActiveSelf());

  Hold({{ItemBaseType::Food, 1000000}, {ItemBaseType::Wood, 1000000}});
  tap();
  EXPECT_TRUE(IsShown("OpenLandGroup Panel", "resContainer/normalResContainer/ironLbl"));
  EXPECT_FALSE(IsShown("OpenLandGroup Panel", "resContainer/normalResContainer/silverLbl"));
  Click("OpenLandGroup Panel/confirmBtn");  // without iron
  // Iron is needed and there is none, so confirming closes the window without sending a request.
  EXPECT_FALSE(UIMgr::Instance()->Find("OpenLandGroup Panel"));
  EXPECT_EQ(Count<OpenPosGroupReq>(), 0);

  Hold({{ItemBaseType::Iron, 1000000}});
  Silence();
  tap();
  Click("OpenLandGroup Panel/confirmBtn");
  EXPECT_EQ(Sent<OpenPosGroupReq>().group_id(), kGroup);
  // The request alone opens nothing: the plots wait for the answer.
  EXPECT_FALSE(CityMgr::GetArea(plots[0])->Object()->ActiveSelf());
  OpenPosGroupResp opened;
  opened.set_new_group_id(kGroup);
  Push(opened);
  Do("advance 2");
  EXPECT_FALSE(UIMgr::Instance()->Find("OpenLandGroup Panel"));
  for (int plot : plots) EXPECT_TRUE(CityMgr::GetArea(plot)->Object()->ActiveSelf());
  // The forest makes way for its plots, so its own object is gone once they are there.
  EXPECT_FALSE(forest->Object()->ActiveSelf());

  // The old forest costs more with each piece.
  for (const char* price : {" x 1", " x 2"}) {
    Send(NotifyPublic::SHOW_LANDGROUP_UNLOCK_WIN, std::string("12"));
    Do("advance 1");
    EXPECT_FALSE(IsShown("OpenLandGroup Panel", "resContainer/normalResContainer"));
    EXPECT_THAT(Text("OpenLandGroup Panel/resContainer/itemResContainer/itemLbl"), testing::EndsWith(price));
    Click("OpenLandGroup Panel/cancelBtn");
    // Opens another group directly in the data, not the one being looked at. This raises the price
    // of group 12 from one item to two in the second round.
    ServerDataMgr::Instance()->EnableLandGroup(10);
  }
  EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
}  // namespace KorvGame
