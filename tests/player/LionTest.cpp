// The lion: its levels, tempers and skills, and how others see it.

#include "PlayerTest.h"
#include "config/CityTables.h"
#include "config/CompanionTables.h"
#include "engine/Canvas.h"
#include "engine/SceneParts.h"
#include "model/player/BagProxy.h"
#include "model/player/LionDataCenter.h"
#include "model/player/LionNotifyPublic.h"
#include "model/player/LionProxy.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "model/shop/ShopDataCenter.h"
#include "protocol/Lion.pb.h"
#include "services/Lion.h"
#include "widgets/LionItem.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;

// Shared steps for the lion tests. The two strings are paths of the lion's page and of its
// level-up prompt, and labels and buttons are found by appending to them, so a renamed node breaks
// many tests at once. City entry is left to the tests, because some need a new lord and others a
// veteran.
class LionTest : public PlayerTest {
 protected:
  static constexpr int kExp = 1100012;
  const std::string page = "LionMain Panel", prompt = "LionUpgradePrompt Popup/bgTexture";

  static std::shared_ptr<LionData> Lion() { return LionDataCenter::Instance()->GetCurLion(); }
  void OpenLion() {
    Do("send shizi");
    Do("advance 0.5");
  }
  // Reaches the wanted level exactly. The experience already gathered within the present level is
  // subtracted first, then the need of each level passed is added. From level 4 with 0 gathered, a
  // target of 7 sums the rows of levels 4, 5 and 6.
  void RaiseTo(int level) {
    int exp = -Lion()->exp;
    for (int lv = Lion()->level; lv < level; ++lv) exp += Lion()->GetConfigLionLvByLv(lv)->exp();
    Hold(kExp, exp);
    Do("advance 0.5");
  }
  // One prompt stands for one level, so several may wait in a row. The bound of 30 ends the loop
  // even if a prompt refuses to close.
  void ClosePrompts() {
    for (int i = 0; i < 30 && IsOpen("LionUpgradePrompt Popup"); ++i) Tap(prompt + "/getBtn");
  }
};

TEST_F(LionTest, ItLearnsForFreeAndChangesItsTemperForGold) {
  EnterCity();
  OpenLion();
  for (int i = 0; i < 3; ++i) Tap(page + "/freeDevBtn"), Do("advance 0.3");
  EXPECT_EQ(Says(prompt + "/container/dkSpr/magLbl"), "2");
  EXPECT_EQ(Says(prompt + "/container/powerSpr/powerLbl/powerAddLbl"), "[b]+120[-]");
  EXPECT_EQ(RowsOf(prompt + "/awards/grid").size(), 4u);
  // The prompt covers the page, so it is closed before the count of free goes is read: three of
  // ten are used, which leaves 7.
  Tap(prompt + "/getBtn");
  EXPECT_THAT(Says(page + "/freeDevBtn"), HasSubstr("7/10"));

  // Gold is read before the purchase, so that the 300 on the button can be compared with what is
  // really taken.
  const int gold = Held();
  Tap(page + "/switches/switch2");
  EXPECT_EQ(Says("UseItemSubEnsurePopup/ensureBtnGold"), "[b]300[/b]");
  Tap("UseItemSubEnsurePopup/ensureBtnGold");
  EXPECT_THAT(Asked<LionChangecharacterReq>(), ElementsAre("lion_id: 1 character_id: 202"));
  EXPECT_THAT(Says(page + "/switches/switch2"), HasSubstr("CURRENT"));
  EXPECT_EQ(Held(), gold - 300);
}

TEST_F(LionTest, ItWearsTheNewSkinOnItsPageAndInTheCity) {
  // Paints the meshes under the top objects of the scene and counts the batches that use the
  // texture of temper 202. It counts what is drawn and not what the data says, so a skin that is
  // stored but not applied gives a lower number.
  const auto wearers = [] {
    int count = 0;
    for (SceneObject* top : Engine::World::Tops())
      for (const SceneMesh* mesh : top->GetAllBelow<SceneMesh>()) {
        Engine::Geometry drawn;
        mesh->Paint(drawn);
        for (const auto& batch : drawn.Batches())
          count += batch.texture == LionDataCenter::Instance()->textureDic.Get(202);
      }
    return count;
  };
  EnterAsVeteran();
  TapRing(501, "Button_Lion");
  Tap(page + "/switches/switch2");
  Tap("UseItemSubEnsurePopup/ensureBtnProp");
  // Two are drawn while the page is open, one on the page and one in the city. Closing the page
  // must leave the one in the city in its new skin.
  EXPECT_EQ(wearers(), 2);
  Tap(page + "/Top/BackButton");
  EXPECT_EQ(wearers(), 1);
}

TEST_F(LionTest, SeveralLevelsAreGreetedInTurn) {
  EnterCity();
  RaiseTo(4);
  // The prompts up to level 4 are cleared first, so that the next one on screen belongs to level
  // 5.
  ClosePrompts();
  RaiseTo(7);
  EXPECT_EQ(Says(prompt + "/container/skillPointSpr/skillPointLbl/skillPointAddLbl"), "[b]Roar[/b]");
  // One rise from 4 to 7 gives three prompts in rising order. The line with the new skill belongs
  // to level 5 and has to be hidden again for 6 and 7, as the same nodes are read each time.
  for (const int level : {5, 6, 7}) {
    EXPECT_EQ(Says(prompt + "/container/dkSpr/magLbl"), std::to_string(level));
    EXPECT_EQ(IsShown(prompt + "/container/skillPointSpr"), level == 5);
    Tap(prompt + "/getBtn");
  }
  EXPECT_FALSE(IsOpen("LionUpgradePrompt Popup"));
}

TEST_F(LionTest, WhoHasLearntAllIsOfferedNothingMore) {
  static constexpr int kMeat = 1101112, kOfferOfMeat = 1112;
  // Gives two answers: whether the quick-buy list has something for lion experience, and whether
  // the supply shop holds the offer of meat. Both are asked afresh at each call, so the same check
  // serves before and after the last level.
  const auto offered = [] {
    const auto* shop = ShopDataCenter::Instance()->GetResList(ShopShowType::Supply);
    return std::pair(!QuickBuyUseDataMgr::Instance()->GetShoppingItems(ItemSubType::LionExp).empty(),
                     std::ranges::any_of(*shop, [](auto& offer) { return offer->ShopInfo->id() == kOfferOfMeat; }));
  };
  EnterCity();
  Hold(kMeat, 1);
  EXPECT_EQ(offered(), std::pair(true, true));
  OpenLion();
  EXPECT_TRUE(IsShown(page + "/freeDevBtn"));
  const auto msg = std::make_shared<QuickBuyMsgBody>(ItemSubType::LionExp, true);
  msg->lvlUpVO->Init(Lion()->level, Lion()->exp, Lion()->MaxExp());
  // The window is opened before the lion rises, so the later check of its subtitle proves that an
  // open window follows the level.
  Tell(QuickBuyUseNotifyPub::OPEN_QUICKBUYUSE_WINDOW, msg);
  RaiseTo(Lion()->MaxLv());
  ClosePrompts();
  EXPECT_EQ(Says("QuickBuyAndUse Panel/subBg/SubTitle"), "Lv:30");
  EXPECT_FALSE(IsShown(page + "/freeDevBtn"));
  EXPECT_EQ(offered(), std::pair(false, false));
  const int meat = Held(kMeat);
  // Both requests go out through the proxies, past the hidden buttons. At the last level neither
  // may use up anything: the free goes stay at 10 and the meat at its former count.
  LionProxy::Instance()->SendUseFreeExpReq();
  BagProxy::Instance()->SendUseItemofTreasureGetItemsReq(Written<ItemsField>("item_id: 1101112 count: 1"));
  Do("advance 0.5");
  EXPECT_EQ(std::pair(Lion()->freeTimes, Held(kMeat)), std::pair(10, meat));
}

TEST_F(LionTest, ARefusalLeavesTheFreeButtonAlive) {
  EnterCity();
  OpenLion();
  Refuse(LionUseFreeExpReq::ID);
  Tap(page + "/freeDevBtn");
  // The button has to come back to life after the refusal, or the player could not ask again.
  EXPECT_TRUE(IsLive(page + "/freeDevBtn"));
}

TEST_F(LionTest, OnlyTheTemperGetsTheBandsBonus) {
  EnterCity();
  Rows<LionCharacterTable>("row{ID:201 Attribute{Attributes{Name:'A' Value:100} Attributes{Name:'A' Value:50}}}");
  // The band covers levels 1 to 9 and adds 20 to an entry of the temper. With two entries of the
  // same name this makes (100 + 20) + (50 + 20) = 190, where adding the bonus to their sum would
  // give 170.
  Rows<LionCharacterLvTable>("row{ID:1 Type:201 MinLv:1 MaxLv:9 ExtraAdd:20}");
  Lion()->UpdateSkill(1, 2);
  EXPECT_EQ(Lion()->TotalAttr.Get("A"), 190);  // once for each entry
  // What the skill gives stays at a plain 200, without the 20 of the band.
  EXPECT_EQ(Lion()->TotalAttr.Get("TroopAtkUp"), 200);
  EXPECT_EQ(Lion()->TotalAttr.Get("TroopDefUp"), 0);
}

TEST_F(LionTest, TheThroneMakesSkillsCheaper) {
  EnterAsVeteran();
  EXPECT_EQ(LionDataCenter::Instance()->ConvertRealCostValueWhenUpgradeSkill(10), 9);
  // A building row without any attributes takes the discount away, so the same cost of 10 is no
  // longer lowered to 9.
  Rows<BuildLvTable>("row{ID:1}");
  EXPECT_EQ(LionDataCenter::Instance()->ConvertRealCostValueWhenUpgradeSkill(10), 10);
}

TEST_F(LionTest, ASkillIsPaidAsShownAndPaidBack) {
  const std::string popup = "LionSkillUpgrade Popup/popBg";
  EnterAsVeteran();
  // The sum is exactly the price of three steps, so the points reach 0 and the upgrade button must
  // go dead. The reset returns the 17 that were paid, not the 18 of the undiscounted prices.
  Hold(ItemBaseType::LionAtkPoint, 4 + 6 + 7);  // the throne takes one off the third
  Tell(LionNotifyPublic::ShowLionSkillUpgrade, Lion()->GetSkill(1));
  // At its first level the skill has nothing to give back, so no reset is offered.
  EXPECT_FALSE(IsShown(popup + "/resetBtn"));
  for (int i = 0; i < 3; ++i) Tap(popup + "/upgradeBtn"), Do("advance 0.3");
  EXPECT_THAT(Says(popup + "/level"), HasSubstr("Lv:4"));
  EXPECT_EQ(Held(ItemBaseType::LionAtkPoint), 0);
  EXPECT_FALSE(IsLive(popup + "/upgradeBtn"));
  Tap(popup + "/resetBtn");
  Tap("UseItemSubEnsurePopup/ensureBtnProp");
  EXPECT_THAT(Says(popup + "/level"), HasSubstr("Lv:1"));
  EXPECT_EQ(Held(ItemBaseType::LionAtkPoint), 17);
}

TEST_F(LionTest, ItMarchesOnlyFromHome) {
  EnterAsVeteran();
  EXPECT_TRUE(LionDataCenter::Instance()->CanLionMarch());
  OnServer([](Services::Player& p) { Services::SendLion(p); });
  // The departure is learnt through a new login, while the return below has to reach the client on
  // the open connection.
  Reconnect();
  EXPECT_FALSE(LionDataCenter::Instance()->CanLionMarch());
  OnServer(Services::LionHome);
  EXPECT_TRUE(LionDataCenter::Instance()->CanLionMarch());
}

TEST_F(LionTest, AnotherLordsLionIsShownAsItWasNamed) {
  EnterCity();
  auto* row = TakeFromPool<LionItem>("Prefabs/UI/Common/LionItem", Node("MainUI Panel").gameObject());
  row->InitTrans();
  // The name holds a colour code and a placeholder. Both must come out as plain characters: the
  // code may not colour the text, and the placeholder may not be filled when the name is put into
  // a larger line.
  row->RefreshView(9999, Written<PetInfo>("character_cfg_id: 201 name: '[ff0000]{0}'"), true);
  Do("advance 0.2");
  EXPECT_THAT(Do("texts"), HasSubstr("[ff0000]{0}("));
  Tap("MainUI Panel/LionItem/detailBtn");
  EXPECT_FALSE(IsOpen("LionAttr Panel"));  // nobody has that number
  Tell(LionNotifyPublic::ShowLionAttrWnd, 3, LionAttrType::Battle);
  EXPECT_THAT(Says("LionAttr Panel/bgSpr/characterDi/charcterAttrLab"), HasSubstr("+7%"));
  EXPECT_EQ(RowsOf("LionAttr Panel/bgSpr/scrollViewBg/scrollView/grid").size(), 2u);
}

}  // namespace
}  // namespace KorvGame
