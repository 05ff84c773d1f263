// Forging, collecting and wearing.

#include "../OfferTest.h"
#include "../config/Tables.h"
#include "config/AttrID.h"
#include "config/CompanionTables.h"
#include "model/player/EquipDataMgr.h"
#include "model/player/EquipNotifyPub.h"
#include "model/player/EquipProxy.h"
#include "services/Lord.h"
#include "state/UserDataMgr.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {
namespace {

using testing::HasSubstr;

// Plays the forge from the choice of a piece to wearing it. Forge starts a piece and Collect lets
// its time run out and takes it, so the two are called in this order; the forge has to be open for
// both.
class EquipTest : public OfferTest {
 protected:
  static constexpr int kHelmet = 1111105;
  const std::string anvil = "ForgeWindow Panel/ForgeItem/belowScrollView/ForgeInfo";

  void SetUp() override { EnterCity(); }
  void OpenForge() { Tell(EquipNotifyPub::DUAN_ZAO, nullptr); }
  void Choose(int cfgId, const char* part = "TouKui") {
    Tap(Format("ForgeWindow Panel/EquipScrollWindow_{0}/scrollView/table/upper_{1}/ItemUpper/BtnWear", part, cfgId));
  }
  void Forge(int cfgId) {
    Choose(cfgId);
    Tap("ForgeDependencyWindow Panel/Bg/BtnForging");
  }
  void Collect() {
    Do("skip 1000");
    Do("advance 0.5");
    Tap(anvil + "/BtnCollect");
  }
  // Sets the level on both sides, because the server judges requests by its own value and the
  // windows read the client's.
  void BeLevel(int level) {
    OnServer(
        [=](Services::Player& p) { p.Of<PB::Proto::ShortPlayer>().set_level(level), Services::TellAttributes(p); });
    UserDataMgr::Instance()->SetLevel(level);
  }
};

TEST_F(EquipTest, APieceIsForgedAndIsNewOnce) {
  OpenForge();
  Forge(kHelmet);
  EXPECT_EQ(Sent<PB::Proto::EquipMakeReq>().at(0).ShortDebugString(), "dst_cfg_id: 1111105 at_once: false");
  // The helmet takes 130 seconds, which is 2:10; one of them may have passed before the text is
  // read.
  EXPECT_THAT(Says(anvil + "/ForgeState/Timing/TimingNum"), testing::AnyOf("00:02:10", "00:02:09"));
  EXPECT_EQ(Says(anvil + "/GoldSpeed/Label"), "3");
  Do("skip 130");
  Do("advance 1");
  EXPECT_THAT(Do("texts"), HasSubstr("Forged: Lionheart helmet, level 1"));
  Tap(anvil + "/BtnCollect");
  // In the first round the piece bears the mark of a new one and is put on. Having been looked at,
  // it has lost the mark in the second round, where the same block offers to take it off.
  for (bool isNew : {true, false}) {
    Tap("ForgeWindow Panel/BtnStorage");
    Tap("StoreHouseMain Panel/TypeToggle/rightTab");
    const std::string row = "StoreHouseMain Panel/EquipWnd/scrollViewBg/scrollView/table/BagLoopItem/grid";
    EXPECT_THAT(RowsOf(row), testing::ElementsAre("BlockItem0"));
    EXPECT_EQ(IsShown(row + "/BlockItem0/newArrive"), isNew);
    Tap(row + "/BlockItem0");
    Tap(isNew ? "StorageItemDetailWindow Panel/Bottom/BtnWear" : "StorageItemDetailWindow Panel/Bottom/BtnUnWear");
    EXPECT_EQ(IsShown(row + "/BlockItem0/Equipping"), isNew);
    Tap("StoreHouseMain Panel/Top/BackButton");
  }
}

TEST_F(EquipTest, OnlyTheChosenPartsListTakesTaps) {
  OpenForge();
  // The parts have lists of their own in the same window; after the switch a tap must reach the
  // weapon's row and not that of a list left lying over it.
  Tap("ForgeWindow Panel/ForgeItem/ForgeScrollWindow/scrollView/table/WuQi/ForgeIcon/Bg");
  Choose(1114105, "WuQi");
  EXPECT_EQ(Says("ForgeDependencyWindow Panel/Bg/Top/Title"), UIUtil::XLAT("Equip_Lionheart_Weapon", true));
}

TEST_F(EquipTest, TheForgeStaysBusyThroughALostConnection) {
  OpenForge();
  Forge(kHelmet);
  // Noted before the connection is lost, so the time shown afterwards can be checked against the
  // end that was promised at first.
  const int end = TimeDataMgr::Instance()->ServerTime() + 130;
  Reconnect();
  // The window may or may not come back after a new login.
  if (!IsShown(anvil)) OpenForge();
  const int left = end - TimeDataMgr::Instance()->ServerTime();
  EXPECT_THAT(Says(anvil + "/ForgeState/Timing/TimingNum"),
              testing::AnyOf(DataUtil::SecondsFormat(left), DataUtil::SecondsFormat(left - 1)));
  Forge(kHelmet);
  EXPECT_THAT(Do("texts"), HasSubstr(UIUtil::XLAT("ExistForgingEquip")));
  // The second attempt ends in a message on the client, without a request.
  EXPECT_EQ(Sent<PB::Proto::EquipMakeReq>().size(), 1u);
}

TEST_F(EquipTest, ARefusedListIsAskedForAgain) {
  // The first request is refused, so the second must go out again. Its answer is kept, and the
  // third call sends nothing: two requests for three calls.
  for (int refused : {int(PB::Proto::EquipListReq::ID), 0, 0}) {
    services().faults.refuseId = refused;
    EquipProxy::Instance()->SendEquipListReq(EquipPartID::TouKui);
    Do("advance 0.2");
  }
  EXPECT_EQ(Sent<PB::Proto::EquipListReq>().size(), 2u);
}

TEST_F(EquipTest, TheSparePieceIsGivenUpBeforeTheWornOne) {
  BeLevel(5);
  for (int material : {1105001, 1105011, 1105021}) Hold(material, 20);
  OpenForge();
  // The two helmets get the server ids 1 and 2, and the first is put on below.
  for (int i = 0; i < 2; ++i) Forge(kHelmet), Collect();
  EquipProxy::Instance()->SendEquipWearReq(1);
  Frames(3);
  Forge(kHelmet + 5), Collect();
  // The better piece uses up a helmet. With one worn and one spare, it is the spare, number 2,
  // that is sent along.
  EXPECT_EQ(Sent<PB::Proto::EquipMakeReq>().back().equips(0).ser_id(), 2);
  EXPECT_TRUE(EquipDataMgr::Instance()->GetActiveEquipBySvrID(1));
  // Now only the worn helmet is left, and it is taken off and used up as soon as the forging
  // begins, before anything is collected.
  Forge(kHelmet + 5);
  EXPECT_TRUE(EquipDataMgr::Instance()->AllActiveEquips().empty());
}

TEST_F(EquipTest, APieceIsWornFromItsLevelOnAndRaisesThePower) {
  OpenForge();
  Forge(kHelmet), Collect();
  Tell(NotifyPublic::SHOW_LORD_DETAIL_WIN, UserDataMgr::Instance()->UserID());
  const auto isBareheaded = [] { return Node("LordDetail Panel/ContainerMiddle/TouKui/add").activeSelf(); };
  const auto glows = [] { return bool(Node("LordDetail Panel/ContainerMiddle/TouKui/EF_UI_squareeffect")); };
  const std::string wear = "EquipWindow Panel/EquipScrollWindow/scrollView/table/upper_1111105/ItemUpper/BtnWear";
  // The piece asks for level 1: at level 0 its button is shown but dead.
  for (int level : {0, 1}) {
    BeLevel(level);
    Tell(EquipNotifyPub::OPEN_EQUIP_WINDOW, 201);
    EXPECT_EQ(IsLive(wear), level == 1);
  }
  // Read after the forging and with nothing worn, so the difference below comes from the helmet
  // alone and must vanish again with it.
  const int power = UserDataMgr::Instance()->GetHeroAttr(AttrID::Power);
  Rows<EquipGroupTable>("row{ID:1001 Lv:1 Miniactivity:1}");  // the helmet alone is a set
  Tap(wear);
  EXPECT_FALSE(IsShown(wear));
  EXPECT_FALSE(isBareheaded());
  EXPECT_TRUE(glows());
  EXPECT_EQ(UserDataMgr::Instance()->GetHeroAttr(AttrID::Power), power + 150);
  Tap("EquipWindow Panel/EquipingItem/content/BtnOff");
  EXPECT_TRUE(IsLive(wear));
  EXPECT_TRUE(isBareheaded());
  EXPECT_FALSE(glows());
  EXPECT_EQ(UserDataMgr::Instance()->GetHeroAttr(AttrID::Power), power);
}

TEST_F(EquipTest, TheSetsTipGoesWithTheFingerOrWithAnyWindow) {
  // The facade outlives the games of one process, and its controllers listen to the first one's events.
  const auto tips = AppFacade::Instance()->RetrieveMediator("EquipGroupTipPanelMediator");
  tips->OnRemove(), tips->OnRegister();
  OpenForge();
  const std::string press =
      "press \"ForgeWindow Panel/EquipScrollWindow_TouKui/scrollView/table/upper_1111105/ItemUpper/groupBtn\"";
  Do(press);
  EXPECT_EQ(RowsOf("EquipGroupTipPanel/Di/Grid").size(), 3u);
  Do("release");
  EXPECT_FALSE(IsShown("EquipGroupTipPanel"));
  Do(press);
  // The finger has not been lifted: closing the window must be enough to remove the tip.
  UIMgr::Instance()->PopUI(UIMgr::Instance()->Find("ForgeWindow Panel"), UIMgr::Layer::UI);
  EXPECT_FALSE(IsShown("EquipGroupTipPanel"));
}

TEST_F(EquipTest, AttributesAndListsFollowTheirRules) {
  // Percentages are given in hundredths, so 1234 is 12.34%. The sign is written apart from the
  // number, spaces around the value do not matter, and zero gives no line at all.
  for (auto [value, isPercent, line] : {std::tuple{"1234", true, "+ 12.34%"},
                                        {"-500", true, "- 5.00%"},
                                        {"0", true, ""},
                                        {"-25", false, "- 25"},
                                        {" 25 ", false, "+ 25"}})
    EXPECT_EQ(EquipDataMgr::GetAttributeNumber(value, isPercent), line);
  // The last two digits of the id are the piece's level. The list reaches to the next step of five
  // above the player's level, so level 5 already shows 10.
  for (auto [level, highest] : {std::pair{1, 5}, {5, 10}, {12, 15}})
    EXPECT_EQ(EquipDataMgr::Instance()->GetForgeItemsList(level, EquipPartID::WuQi).back().cfg_id % 100, highest);

  // New, then the highest, then by part; what no table knows comes last.
  EquipDataMgr::Instance()->AddToEquipBag(
      {{1, 0, 999, 1}, {2, 202, 1112105, 1}, {3, 201, kHelmet, 1}, {4, 204, 1114110, 1}, {5, 206, 1116105, 1}});
  EquipDataMgr::Instance()->AddNewArrive(5);
  std::vector<int> order;
  // Five pieces are laid out on six places, and the empty one counts as 0. Number 5 is new, 4 has
  // level 10, and 3 goes before 2 because part 201 precedes 202 at the same level.
  for (auto& block : EquipDataMgr::Instance()->GetBlockData(1, 6)) order.push_back(block ? block->SerId() : 0);
  EXPECT_THAT(order, testing::ElementsAre(5, 4, 3, 2, 1, 0));
}

}  // namespace
}  // namespace KorvGame
