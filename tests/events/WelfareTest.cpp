// The welfare centre and its offers.

#include "../OfferTest.h"
#include "config/WelfareType.h"
#include "core/NotifyPublic.h"
#include "model/events/ActivityDataMgr.h"
#include "model/events/ActivityNotifyPublic.h"
#include "model/events/WelfareDataMgr.h"
#include "model/shop/ActivityChargeProxy.h"
#include "state/UserDataMgr.h"
#include "ui/UIUtil.h"
#include "util/Settings.h"

namespace KorvGame {
namespace {

using testing::Contains, testing::ElementsAre, testing::Not;

class WelfareTest : public OfferTest {
 protected:
  const std::string entries = "Welfare Panel/List/Grid", banners = "Welfare Panel/Carousels/Pages/Grid";
  const std::string rewards = "BagCommomReward Popup";
  // Shows the welfare window first and then jumps to the offer within it, so a test depends
  // neither on the offer's place in the list nor on its having a banner.
  void Open(WelfareType offer) {
    Tell(NotifyPublic::SHOW_WELFARE_MAIN);
    Tell(NotifyPublic::CAROUSELS_JUMP, offer);
  }
};

TEST_F(WelfareTest, TheSignInIsCollectedOnceADay) {
  EnterCity();
  Tap("MainUI Panel/ContainerTop/Active/Grid/WelfareBtn");
  EXPECT_EQ(RowsOf(entries).size(), 7u);
  EXPECT_EQ(RowsOf(banners).size(), 5u);
  // Nobody touches the carousel: it has to turn by itself within this time.
  Do("advance 3.5");
  EXPECT_EQ(Node(banners).centerOnChild()->Centered()->Name(), "1");

  EXPECT_TRUE(IsShown(entries + "/RechargeActivity/RedTip"));
  Tap(entries + "/RechargeActivity");
  Tap("RechargeActivity Panel/Head/Present");
  Tap("SignInDaily Popup/Receive");
  EXPECT_TRUE(IsShown(rewards));
  AwaitRewards();
  EXPECT_EQ(Held(), 510);
  EXPECT_THAT(Says("SignInDaily Popup/Receive"), testing::HasSubstr("COLLECTED"));
  // Both halves must be false: the button is dead and the red mark is gone.
  EXPECT_FALSE(IsLive("SignInDaily Popup/Receive") || Node(entries + "/RechargeActivity/RedTip").activeSelf());

  // 86400 seconds are one day. The popup stays open meanwhile, and its button must come to life
  // again without a new visit.
  Do("skip 86400");
  Do("advance 2");
  EXPECT_TRUE(IsLive("SignInDaily Popup/Receive"));
  EXPECT_EQ(RowsOf("SignInDaily Popup/Rewards/Grid").size(), 3u) << "the free deal's push came too";
}

TEST_F(WelfareTest, APackReachesTiersAndRevealsTheNext) {
  EnterCity();
  const std::string tiers = "RechargeActivity Panel/List/Grid";
  Open(WelfareType::RechargeActivity);
  EXPECT_EQ(RowsOf(tiers).size(), 6u);
  Buy(10400101);
  // Asserted, because the lines below read the seventh row, which is there only after the
  // purchase.
  ASSERT_EQ(RowsOf(tiers).size(), 7u);
  // Compares both ways: tiers 1 and 6 must offer their reward, and the other five must not.
  for (int id = 1; id <= 7; ++id) EXPECT_EQ(IsShown(Format("{0}/{1}/Receive", tiers, id)), id == 1 || id == 6) << id;
  // Only the end is compared, so the markup in front of the count doesn't matter.
  EXPECT_THAT(Says(tiers + "/7/Progress"), testing::EndsWith("1[-]/3"));
  const int gold = Held();
  Tap(tiers + "/1/Receive");
  EXPECT_EQ(Held(), gold + 50);
  EXPECT_TRUE(IsShown(tiers + "/1/Received"));

  // Progress lasts for the day only: the revealed tier is hidden again, and the first one, already
  // collected, starts over.
  Do("skip 86400");
  Do("advance 2");
  EXPECT_EQ(RowsOf(tiers).size(), 6u);
  EXPECT_TRUE(IsShown(tiers + "/1/Go"));
}

TEST_F(WelfareTest, ACardGivesOnceADayUntilItEnds) {
  EnterCity();
  const std::string card = "MonthCard Panel/List/Grid/10300001";
  Open(WelfareType::MonthCard);
  Tap(card + "/Buy");
  AwaitRewards();
  EXPECT_EQ(Says(card + "/Time"), "Days left: 6");
  Tap(card + "/Receive");
  EXPECT_EQ(Held(), 560);
  // That today's share was taken must outlast the connection. The button is shown again
  // afterwards, but dead.
  Reconnect();
  Open(WelfareType::MonthCard);
  EXPECT_TRUE(IsShown(card + "/Receive"));
  EXPECT_FALSE(IsLive(card + "/Receive"));

  Do("skip 86400");
  Do("advance 3");
  EXPECT_EQ(Says(card + "/Receive/Label"), UIUtil::XLAT("Receive", true, true));
  // 518400 seconds are six days. With the day skipped above that makes seven, while the card
  // showed 6 days left on the day it was bought, so it has now run out and can be bought again.
  Do("skip 518400");
  Do("advance 2");
  EXPECT_TRUE(IsLive(card + "/Buy"));
  EXPECT_EQ(WelfareDataMgr::Instance()->MonthCardNum(), 0);
}

TEST_F(WelfareTest, TheFundGoesWithItsLastRow) {
  EnterAsVeteran();
  const std::string rows = "GrowthFund Panel/List/Table";
  Open(WelfareType::GrowthFund);
  EXPECT_EQ(Node(rows + "/1").widget()->Height(), 421);
  EXPECT_EQ(Node(rows + "/1/Receive").gameObject()->LocalPosition().y, -371);
  EXPECT_FALSE(IsLive(rows + "/1/Receive"));
  Tap("GrowthFund Panel/Bottom/Buy");
  for (int id = 1; id <= 5; ++id) {
    // The wait comes first in each round: the first one clears the rewards of the purchase, the
    // later ones those of the row before. The rewards of the fifth row are left open, and the
    // check of the windows below needs them there.
    AwaitRewards();
    Tap(Format("{0}/{1}/Receive", rows, id));  // the list has scrolled to it
  }
  EXPECT_FALSE(Node("GrowthFund Panel"));
  const std::string windows = Do("windows");
  // find() gives npos, the largest value, for a name that is missing. A missing welfare window
  // therefore fails the comparison, but missing rewards would pass it, hence the second condition.
  EXPECT_TRUE(windows.find("Welfare Panel") < windows.find(rewards) && IsShown(rewards)) << windows;
  EXPECT_THAT(RowsOf(entries), Not(Contains("GrowthFund")));
  EXPECT_FALSE(WelfareDataMgr::Instance()->GetCarouselsData().Contains(WelfareType::GrowthFund));
}

TEST_F(WelfareTest, APurchaseThatFailsAtOnceLeavesItsButtonLive) {
  Settings::Set("Store.Start", "fail");
  EnterCity();
  auto tryToBuy = [&](const std::string& button) {
    // Emptied before each tap, so that the message found is this button's own and not left by the
    // one before.
    errors.clear();
    Tap(button);
    EXPECT_THAT(errors, Contains("Purchasing is not initialized")) << button;
    EXPECT_TRUE(IsLive(button)) << button;
  };
  Open(WelfareType::FirstRecharge);
  tryToBuy("FirstAndCity Panel/List/Table/First/Buy");
  Open(WelfareType::GrowthFund);
  tryToBuy("GrowthFund Panel/Bottom/Buy");
  Open(WelfareType::MonthCard);
  tryToBuy("MonthCard Panel/List/Grid/10300001/Buy");
  // The card itself opens a popup with a buy button of its own, which has to recover as well.
  Tap("MonthCard Panel/List/Grid/10300001");
  tryToBuy("MonthCardDetail Popup/Buy");
}

TEST_F(WelfareTest, TheOneTimePacksGoWhenBoughtOrOutgrown) {
  EnterCity();
  Open(WelfareType::FirstRecharge);
  Tap("FirstAndCity Panel/List/Table/First/Buy");
  AwaitRewards();
  EXPECT_THAT(RowsOf("FirstAndCity Panel/List/Table"), ElementsAre("City"));
  // The other pack is not bought but outgrown. With both gone the panel closes by itself, and the
  // list is down to five entries from the seven counted in the sign-in test.
  Do("server level 101 25");
  Do("advance 1");
  EXPECT_FALSE(Node("FirstAndCity Panel"));
  EXPECT_EQ(RowsOf(entries).size(), 5u);
}

TEST_F(WelfareTest, ARefusedClaimOfTheTopUpIsTakenBack) {
  EnterCity();
  const std::string tier = "RechargeGoldActivity Panel/List/Grid/1";
  Buy(10200001);
  Open(WelfareType::GoldActivity);
  // The service refuses this one kind of request. The button must be offered again, or the player
  // could not retry the claim.
  services().faults.refuseId = PB::Proto::GoldAccumutedTopUpDrawReq::ID;
  Tap(tier + "/Receive");
  EXPECT_TRUE(IsShown(tier + "/Receive"));

  Do("skip 604800");
  Do("advance 2");
  Tell(NotifyPublic::SHOW_WELFARE_MAIN);
  // That MonthCard is there shows that the list was filled; an empty one would also lack
  // GoldActivity.
  EXPECT_THAT(RowsOf(entries), testing::AllOf(Contains("MonthCard"), Not(Contains("GoldActivity"))))
      << "its week is over";
}

TEST_F(WelfareTest, TheFeastEndsWhenBothPacksAreSoldOutAndIsNotHandedOn) {
  Settings::Set("GameLogin", "Login");
  Start();
  Do("enter anna");
  // The packs may be bought three and five times. The check before each pack shows that the feast
  // goes on while the second is still for sale, and it ends only after all eight purchases.
  for (auto [pack, times] : {std::pair{10900002, 3}, {10900001, 5}}) {
    EXPECT_TRUE(WelfareDataMgr::Instance()->IsShowFestivalSuperGift());
    for (int i = 0; i < times; ++i) ActivityChargeProxy::Instance()->SendChargeReq(pack, {}), Do("advance 0.3");
  }
  EXPECT_FALSE(WelfareDataMgr::Instance()->IsShowFestivalSuperGift());
  // Another user on the same device starts from zero: the purchases are counted for each user.
  UserDataMgr::Instance()->SetUserID(UserDataMgr::Instance()->UserID() + 1);
  EXPECT_EQ(WelfareDataMgr::Instance()->GetFestivalSuperGiftNum(10900001), 0);
}

TEST_F(WelfareTest, TheKeysAreSoldUntilTheFeastsLastMidnight) {
  EnterCity();
  // Six days of 86400 seconds lead from the first day to the seventh, the last one.
  Do("skip 518400");
  Do("advance 2");
  ASSERT_EQ(ActivityDataMgr::Instance()->ChristmasSevenDayInfo().day(), 7);
  Tell(ActivityNotifyPublic::ShowChristmasKeyGiftWnd);
  // Asked for twice in a row: the single tap below must still find the button and buy.
  Tell(ActivityNotifyPublic::ShowChristmasKeyGiftWnd);
  Tap("ChristmasKeyGift Panel/Packs/Pack2/Buy");
  EXPECT_EQ(Held(), 850);
  // Skips exactly what is left of the day by the server's clock; the second that follows carries
  // it over midnight.
  Do(Format("skip {0}", TimeDataMgr::GetTodayEndTime() - TimeDataMgr::Instance()->ServerTime()));
  Do("advance 1");
  EXPECT_EQ(Says("ChristmasKeyGift Panel/Time"), UIUtil::XLAT("GoldActivity_Txt02"));
  EXPECT_FALSE(ActivityDataMgr::Instance()->IsShowChristmasKeyGift());
  const int gold = Held();
  Buy(10900004);
  EXPECT_EQ(Held(), gold) << "a client that asks all the same";
}

}  // namespace
}  // namespace KorvGame
