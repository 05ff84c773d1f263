// The shop for gold, VIP levels, and the gift shop's pages.

#include "../OfferTest.h"
#include "../config/Tables.h"
#include "config/AttrID.h"
#include "config/PurchaseTables.h"
#include "core/NotifyPublic.h"
#include "model/player/QuickBuyMsgBody.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "model/shop/ActivityDataCenter.h"
#include "model/shop/ShopNotifyPublic.h"
#include "state/ServerDataMgr.h"
#include "ui/UIUtil.h"

namespace KorvGame {
namespace {

using testing::ElementsAre;

// Taps, notifications and amounts set by the test drive the shop windows, and each test then
// checks what is shown, which requests went out or how much gold is left. SetUp enters the city
// first, since the windows open from there. Amounts are chosen on the edge of a price or level, so
// that one unit more or less changes the outcome. Several tests change an amount while another
// window covers the one under test, which must be right when it comes back.
class ShopTest : public OfferTest {
 protected:
  static constexpr int kCartOfFood = 1105;  // 18 gold
  const std::string popup = "ShopBuyItem Panel";
  void SetUp() override { EnterCity(); }

  // Gives the place of the cart's price.
  std::string OpenShop() {
    Tap("MainUI Panel/ContainerBottom/Function/ItemsBtn");
    Tap("BagShopMain Panel/TypeToggle/rightTab");
    // Taps go by path, so the wanted row is found by its label and renamed. The path returned
    // holds only after this renaming.
    for (SceneObject* row : Node("BagShopMain Panel/ShopWnd/ScrollView/LoopTool").gameObject()->Children())
      if (row->ActiveSelf() && UITransform(row)["ShopItem0/NameLabel"].text() == "Cart of food") row->SetName("cart");
    return "BagShopMain Panel/ShopWnd/ScrollView/LoopTool/cart/ShopItem0/BuyButton";
  }
};

// The popup starts at one, so four taps on the plus make five, and 5 x 18 = 90. The limit of 27 is
// what 500 gold pays for, and 500 - 90 leaves 410.
TEST_F(ShopTest, ThePopupBuysAsManyAsWereChosen) {
  Tap(OpenShop());
  EXPECT_EQ(Says(popup + "/CommonSlider/MaxNum"), "/27");
  for (int i = 0; i < 4; ++i) Tap(popup + "/CommonSlider/AddBtn");
  EXPECT_EQ(Says(popup + "/BuyButton/Price"), "90");
  Tap(popup + "/BuyButton");
  const auto sent = Sent<PB::Proto::BuyItemReq>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].ShortDebugString(), "iteminfo { item_id: 1105 count: 5 }");
  EXPECT_FALSE(IsShown(popup));
  EXPECT_THAT(Do("texts"), testing::HasSubstr("Cart of food ✔ Bought"));
  EXPECT_EQ(Held(), 410);
}

// With 17 gold the price of 18 has no green in its colour, and a tap brings a message box in place
// of the popup. The eighteenth coin arrives while the gift window covers the shop, so the row must
// be recoloured on the return.
TEST_F(ShopTest, APriceFollowsTheGoldThatCameUnderAnotherWindow) {
  Hold(ItemBaseType::Gold, 17);
  const std::string price = OpenShop();
  EXPECT_EQ(Node(price + "/Price").color().g, 0);
  Tap(price);
  EXPECT_FALSE(IsShown(popup));
  EXPECT_THAT(Do("windows"), testing::HasSubstr("MessageBox"));
  Do("tap 360 40");

  Tell(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
  Hold(ItemBaseType::Gold, 18);
  Tap("ActivityMISCPanel/Top/BackButton");
  EXPECT_EQ(Node(price + "/Price").color().g, 1);
  Tap(price);
  EXPECT_TRUE(IsShown(popup));
}

TEST_F(ShopTest, GoldIsJudgedAtTheTap) {
  Hold(ItemBaseType::Gold, 17);
  // The notification opens the popup without the check made by the shop's row. With nothing
  // affordable the count is 0, hence the price 0.
  Tell(NotifyPublic::SHOW_SHOP_BUY_ITEM, kCartOfFood, false);
  EXPECT_EQ(Says(popup + "/BuyButton/Price"), "0");
  EXPECT_EQ(Node(popup + "/BuyButton/Price").color().g, 0);
  Tap(popup + "/BuyButton");
  EXPECT_TRUE(Sent<PB::Proto::BuyItemReq>().empty());
  Do("tap 360 40");
  Hold(ItemBaseType::Gold, 18);
  // The open popup needs a moment to take up the new gold. It then buys exactly one, which uses up
  // all 18.
  Do("advance 0.4");
  EXPECT_EQ(Node(popup + "/BuyButton/Price").color().g, 1);
  Tap(popup + "/BuyButton");
  EXPECT_EQ(Held(), 0);
}

TEST_F(ShopTest, AQuickBuySuggestsWhatIsMissing) {
  constexpr int kSackOfFood = 1101;  // 1,000 for 2 gold
  const auto msg = QuickBuyUseDataMgr::Instance()->msg = std::make_shared<QuickBuyMsgBody>(ItemSubType::Food);
  // 2,200 are missing, which takes three sacks of 1,000 for 6 gold and ends at 3,300. With two
  // sacks the 2,300 fall short of 2,500 and turn red. With 3 gold only one sack can be paid, so
  // the suggestion drops to 2 gold.
  msg->needNum = 2500, msg->ownNum = 300;
  Tell(NotifyPublic::SHOW_SHOP_BUY_ITEM, kSackOfFood, true);
  EXPECT_EQ(Says(popup + "/BuyButton/Price"), "6");
  EXPECT_THAT(Says(popup + "/AfterBuyLabel"), testing::EndsWith(" 3.3K/2.5K"));
  Tap(popup + "/CommonSlider/ReduceBtn");
  EXPECT_THAT(Says(popup + "/AfterBuyLabel"), testing::EndsWith("[FF0000]2.3K[-]/2.5K"));
  Hold(ItemBaseType::Gold, 3);
  Tell(NotifyPublic::SHOW_SHOP_BUY_ITEM, kSackOfFood, true);
  EXPECT_EQ(Says(popup + "/BuyButton/Price"), "2");
}

TEST_F(ShopTest, TheVipWindowWaitsForTheServerAndFollowsThePoints) {
  // The refused query must leave nothing pending: points that arrive afterwards may not open the
  // window.
  services().faults.refuseId = PB::Proto::QueryVipReq::ID;
  Tell(VIPNotifyPublic::SHOW_VIP_WND);
  Hold(ItemBaseType::VIPExp, 1);
  EXPECT_FALSE(IsShown("VipWindow"));

  services().faults.refuseId = 0;
  Tell(VIPNotifyPublic::SHOW_VIP_WND);
  EXPECT_FALSE(IsShown("VipWindow/VipChange/LeftBtn"));
  Tell(VIPNotifyPublic::SHOW_VIPSHOP_WND, VIPShopType::PointShop);
  const std::string bar = "VIPShop Panel/Head/Point/slider/VipSliderLabel";
  EXPECT_EQ(Says(bar), "1/100");
  // 100 points reach the next level exactly, so the bar goes on to the next goal of 300. The
  // window beneath the shop must follow too.
  Hold(ItemBaseType::VIPExp, 100);
  EXPECT_EQ(Says(bar), "100/300");
  EXPECT_EQ(Says("VipWindow/infoBg/vipBg/curvipLv"), "VIP2");
  const auto offers = [this] { return RowsOf("VIPShop Panel/ScrollView/grid").size(); };
  EXPECT_EQ(offers(), 1u);

  Tell(VIPNotifyPublic::SHOW_VIPSHOP_WND, VIPShopType::TimeShop);
  // The points change while the other page is showing, so the point page has to be up to date when
  // it is chosen again.
  Hold(ItemBaseType::VIPExp, 1'000'000);
  EXPECT_TRUE(IsShown("VIPShop Panel/Head/Time"));
  Tell(VIPNotifyPublic::SHOW_VIPSHOP_WND, VIPShopType::PointShop);
  EXPECT_EQ(Says(bar), "1000000/50000");
  EXPECT_EQ(offers(), 0u);  // no token raises the last level
}

TEST_F(ShopTest, ATokenRaisesTheLevelWhosePrivilegesCountWhileVipRuns) {
  const std::string shop = "VIPShop Panel", entry = shop + "/ScrollView/grid/VIPpropItem/UseBtn";
  const auto buyAndUse = [&] {
    // The same button serves twice: the first tap opens the popup because no token is held, the
    // second uses the one just bought.
    Tap(entry);
    Tap(popup + "/BuyButton");
    Tap(entry);
  };
  const auto freeSeconds = [] { return UserDataMgr::Instance()->GetHeroAttr(AttrID::BuildFreeTime); };
  Hold(ItemBaseType::Gold, 5000);
  const int without = freeSeconds();

  Tap("MainUI Panel/ContainerTop/VIP");
  Tap("VipWindow/infoBg/AddVipPointBtn");
  EXPECT_EQ(Says(shop + "/Head/Point/slider/VipSliderLabel"), "15/100");  // for the first visit
  buyAndUse();
  // Tokens for points ask how many to use, while the token for time further down takes effect
  // without this window.
  Tap("BagUseItem Panel/useBtn");
  AwaitRewards();
  EXPECT_EQ(Says(shop + "/Head/Point/slider/VipSliderLabel"), "115/300");
  // 15 + 100 = 115 points pass the 100 needed, but the level alone gives no privilege until VIP
  // time runs.
  EXPECT_EQ(freeSeconds(), without);

  Tap(shop + "/Top/BackButton");
  Tap("VipWindow/infoBg/ActivateTimeBtn");
  buyAndUse();
  AwaitRewards();
  EXPECT_THAT(Says(shop + "/Head/Time"), testing::HasSubstr("23:59"));
  EXPECT_GT(freeSeconds(), without);
  Tap(shop + "/Top/BackButton");
  EXPECT_THAT(Says("VipWindow/infoBg/stateLab"), testing::HasSubstr("23:59"));
  Tap("VipWindow/Top/CloseButton");
  EXPECT_TRUE(IsShown("MainUI Panel/ContainerTop/VIP/VIPLabel"));
  EXPECT_THAT(Says("MainUI Panel/ContainerTop/VIP/VIPLabel"), testing::HasSubstr("2"));

  // A whole day uses up the time bought, and the two seconds let the client notice it.
  Do("skip 86400");
  Do("advance 2");
  EXPECT_EQ(freeSeconds(), without);
}

// Levels up to one above the highest bought are open. With 3 as the highest, 3 and 4 come first,
// then the locked 5 and 6, then 2 and 1 downwards. If 3 was bought today, it moves behind the
// locked ones and 4 leads.
TEST_F(ShopTest, ALadderBeginsWithWhatCanBeBoughtNext) {
  const struct {
    int highest;
    std::vector<int> today;
    const char* ladder;  // levels; - locked, ! bought today
  } cases[] = {{0, {}, "1 2- 3- 4- 5- 6- "},
               {3, {}, "3 4 5- 6- 2 1 "},
               {3, {3}, "4 5- 6- 3! 2 1 "},
               {4, {1, 2}, "4 5 6- 3 2! 1! "},
               {99, {}, "1 2- 3- 4- 5- 6- "}};
  std::string rows;
  for (int level = 1; level <= 6; ++level)
    rows += "row{" + Format("ID:{0} Type:1 Lv:{1}", 10400100 + level, level) + "} ";
  Rows<SuperGiftTable>(rows);
  for (auto& c : cases) {
    AffordGift record;
    record.set_type(1);
    // Zero stands for no purchase. The case 99 gives an id that is not in the table and must count
    // as none.
    record.set_purchased_max_id(c.highest ? 10400100 + c.highest : 0);
    for (int level : c.today) record.add_today_purchase_ids(10400100 + level);
    ActivityDataCenter::Instance()->UpdateSuperGifts({record});
    std::string ladder;
    for (auto& gift : ActivityDataCenter::Instance()->GetSuperGiftListByType(1))
      ladder += Format("{0}{1}{2} ", gift.Data->lv(), gift.CanBuy ? "" : "-", gift.HasBuy ? "!" : "");
    EXPECT_EQ(ladder, c.ladder);
  }
}

TEST_F(ShopTest, ThePacksOfTheDayComeBackAtMidnightButNotTheMysteriousOne) {
  const std::string first = "ActivityMISCPanel/ChargeDailyGiftWnd/scrollViewBg/scrollView/grid/ChargeDailyGiftItem";
  Tell(NotifyPublic::OpenActivityMISC, 2, 0);
  Buy(10500001);
  EXPECT_EQ(Says(first + "/Icon/discountSpr/discountLbl"), "9000%");
  Do("skip 3600");
  Do("advance 1");
  // After an hour the offer may be gone or its button dead; only a discounted offer that can still
  // be bought fails.
  EXPECT_FALSE(IsLive(first + "/toBuy/BuyButton") && IsShown(first + "/Icon/discountSpr"));
  Do("skip 86400");
  Do("advance 2");
  EXPECT_FALSE(IsShown(first + "/Icon/discountSpr"));
  EXPECT_EQ(Says(first + "/toBuy/tip"), UIUtil::XLAT("DayBuyLimit"));
  EXPECT_TRUE(IsLive(first + "/toBuy/BuyButton"));
}

TEST_F(ShopTest, TheGiftShopComesBackFromUnderTheWindowsOfItsAdverts) {
  // Each round opens the gift shop again while the windows of the round before are still there.
  // Three queries show that the advert worked every time.
  for (int round = 0; round < 3; ++round) {
    Tell(NotifyPublic::SHOW_RECHARGE_GIFT_WIN);
    Tap("ActivityMISCPanel/ChargeCoinWnd/AdScrollView/Grid/Vip");
  }
  EXPECT_EQ(Sent<PB::Proto::QueryVipReq>().size(), 3u);
  EXPECT_THAT(errors, testing::IsEmpty());
}

}  // namespace
}  // namespace KorvGame
