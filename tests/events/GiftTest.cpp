// The free gifts, gift codes and the wish tree.

#include "EventTest.h"
#include "config/ActivityTables.h"
#include "config/TableDataMgr.h"
#include "config/WelfareTables.h"
#include "engine/SceneParts.h"
#include "engine/World.h"
#include "model/events/GiftBagDataMgr.h"
#include "model/events/GiftBagNotifyPublic.h"
#include "model/events/WishTreeDataMgr.h"
#include "model/events/WishTreeProxy.h"
#include "protocol/GiftBag.pb.h"
#include "protocol/WishTree.pb.h"
#include "services/Residents.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using testing::ElementsAre, testing::HasSubstr;

// Gives short ways to the gifts' data and to the four kinds of wishes.
class GiftTest : public EventTest {
 protected:
  static GiftBagDataMgr& Gifts() { return *GiftBagDataMgr::Instance(); }
  // Ends in a slash, so that the name of a part can be put right behind it.
  static std::string Wish(int kind) { return Format("WishTree Panel/Grid/grid/Wish{0}/", kind); }
};

TEST_F(GiftTest, TheOnlineGiftIsTakenAfterAMinute) {
  EnterCity();
  Do("look City/Build/OnLineGift/Gift");
  const SceneObject* left = World::Find("City")->Find("Build/OnLineGift/Model/ProgressPos/Progress/Time");
  // Less than a minute is left, so the seconds begin with a 5.
  EXPECT_THAT(left->Get<SceneText>()->Text(), HasSubstr("00:00:5"));
  Tap("City/Build/OnLineGift/Gift");
  // Too early, the client doesn't even ask, and the server would refuse if it did.
  EXPECT_TRUE(Sent<OnLineGiftDrawReq>().empty());
  EXPECT_FALSE(IsGranted<OnLineGiftDrawResp>(OnLineGiftDrawReq()));
  Tap("City/Build/OnLineGift/Model/ProgressPos/Progress");
  // The names of the gifts that can be taken now, from the top, read from the rows that show the
  // draw icon.
  const auto marked = [] {
    std::vector<std::string> gifts;
    for (auto& row : Listed("GiftBagMain Panel/bgTex/scrollView/loopTool"))
      if (row["getBtn/drawIconSpr"].activeSelf()) gifts.push_back(StripMarkup(row["giftIconSpr/nameLbl"].text()));
    return gifts;
  };
  EXPECT_THAT(marked(), ElementsAre("Daily gift", "Welcome gift"));
  Do("skip 57");
  // Small steps, at most 5 s in all, stop soon after the third gift is ready. The skip before
  // leaves only the last moments of the minute.
  for (int i = 0; i < 100 && marked().size() < 3; ++i) Do("advance 0.05");
  EXPECT_THAT(marked(), ElementsAre("Daily gift", "Welcome gift", "Gift of patience"));
  Do("click \"GiftBagMain Panel/bgTex/scrollView/loopTool\" Collect");
  Do("advance 0.2");
  EXPECT_EQ(Sent<OnLineGiftDrawReq>().size(), 1u);
  EXPECT_EQ(Held(), 502);
  EXPECT_EQ(Says("BagCommomReward Popup/root/1100005"), "[b]+2[/b]");
  // The next gift takes 300 s and starts counting when this one is taken, hence 5:00 or a second
  // less.
  EXPECT_EQ(Gifts().onLineTimeInfo->TotalTime(), 300);
  EXPECT_THAT(Do("texts \"GiftBagMain Panel\""), testing::ContainsRegex("00:0(5:00|4:59)"));
}

TEST_F(GiftTest, ALargeCastleGetsWhatItsWindowPromises) {
  EnterAsVeteran();
  const auto promised = Gifts().GetOnLineGiftRewards();
  EXPECT_EQ(promised->id(), 13);
  std::map<int, int> expected;
  // Noted before the gift is taken: what the player holds plus what the client's table promises.
  // The server pays from its own reckoning, so a different choice of gift for this castle would
  // show here.
  for (auto& gift : promised->gift().kv()) expected[gift.key()] = Held(gift.key()) + gift.value();
  Do("skip 60");
  Tell(GiftBagNotifyPublic::SHOW_ON_LINE_AWARD_WND);
  Tap("OnLineAward Panel/bgSpr/getBtn");
  for (auto [item, count] : expected) EXPECT_EQ(Held(item), count) << item;
  EXPECT_FALSE(Node("OnLineAward Panel"));
}

TEST_F(GiftTest, ANewDayKeepsOnlyAnUnbrokenRun) {
  EnterCity();
  // Days signed in, whether the last was drawn, and what is left the next morning. A drawn third
  // day is kept, a missed one starts from 0, and so does a full week of seven.
  for (auto [days, isDrawn, kept] : {std::array{3, 1, 3}, {3, 0, 0}, {7, 1, 0}}) {
    Gifts().UpdateSginGiftInfo(days, isDrawn);
    Gifts().UpdateOnLineTimeInfo(1, 4);
    // The push carries nothing, so the client has to work out the new day from what it knows.
    Push(DailyUpdatePush());
    EXPECT_EQ(Gifts().signIngift.drawnum(), kept) << days << " " << isDrawn;
    EXPECT_EQ(Gifts().onLineGiftBagId, 1);
  }
}

TEST_F(GiftTest, ServerAndClientCountTheLaddersAlike) {
  EnterCity();
  // Opens a window, clicks each button that can be clicked and goes back to the main window. It
  // relies on the client to enable the right day, which is then held against the server.
  const auto draw = [&](const Notice<>& show, const std::string& window) {
    Tell(show);
    for (auto& day : Listed(window + "/bgSpr/ScrollViewBg/ScrollView/Grid"))
      if (day["getBtn"].boxcollider()->IsEnabled()) day["getBtn"].gameObject()->Deliver("OnClick");
    Do("advance 0.3");
    Tell(NotifyPublic::SHOW_MAIN_WIN);
  };
  for (int day = 1; day <= 7; ++day) {
    draw(GiftBagNotifyPublic::SHOW_NEW_GIFT_BAG_WND, "NewGiftBag Panel");
    if (day != 3) draw(GiftBagNotifyPublic::SHOW_SIGN_IN_WND, "SignInDay Panel");
    // Day 3 is left out on purpose. The count goes 1, 2, 2 and then begins anew with 1, 2, 3, 4 on
    // days 4 to 7.
    EXPECT_EQ(Gifts().signIngift.drawnum(), day <= 3 ? std::min(day, 2) : day - 3);
    // Refused because the click above has already taken today's gift, so client and server agree
    // on the day.
    EXPECT_FALSE(IsGranted<NewGiftBagDrawResp>(NewGiftBagDrawReq()));
    PassMidnight();
  }
  EXPECT_FALSE(Gifts().giftInfo.Contains(GiftBagType::NewPlayerGift));
}

TEST_F(GiftTest, ACodeIsGoodOnce) {
  EnterCity();
  Do("send OPEN_CDKEY");
  Do("advance 0.4");
  Tap("CDKey Panel/exchangeBtn");
  // Nothing has been typed yet, and an empty code isn't worth a request.
  EXPECT_TRUE(Sent<CDKeyReq>().empty());
  Do("type \"CDKey Panel/input\" welcome");
  Do("advance 1");
  Tap("CDKey Panel/exchangeBtn");
  // Typed in small letters and sent in capitals.
  EXPECT_EQ(Sent<CDKeyReq>().at(0).cd_key(), "WELCOME");
  EXPECT_THAT(Do("frames"), HasSubstr("CDKeyResp"));
  EXPECT_FALSE(IsGranted<CDKeyResp>(Sent<CDKeyReq>().at(0)));
}

TEST_F(GiftTest, WishesAreFreeThenFromStonesThenForGold) {
  EnterAsVeteran();
  Hold(ItemBaseType::WishTreeProp, 1);
  Do("send xuyuan");
  Do("advance 0.5");
  // Makes one wish and returns the gold it cost. What arrives must be the number that the window
  // showed before the tap. Kinds count from 1 and items follow on from Food, so kind 3 brings the
  // item Food + 2.
  const auto wish = [&](int kind) {
    const int promised = std::stoi(Says(Wish(kind) + "ResourceNumSpr/ResourceNumLabel")),
              item = ItemBaseType::Food + kind - 1;
    const int had = Held(item), gold = Held();
    Tap(Wish(kind) + "IconSpr");
    Do("advance 4");
    EXPECT_EQ(Held(item), had + promised);
    return gold - Held();
  };
  WishTreeProxy::Instance()->SendUseWishTreePropReq(ItemBaseType::WishTreeProp, 1);
  Do("advance 0.5");
  // The number is read once, after the stone was used, so it covers both the free wishes and the
  // one from the stone. None of them may cost gold.
  for (int left = WishTreeDataMgr::Instance()->UnpaidNum(); left > 0; --left) EXPECT_EQ(wish(2), 0);
  // Otherwise a question about spending gold could stand between the tap and the wish.
  WishTreeDataMgr::Instance()->isShowUseGoldTip = false;
  // Each wish for gold makes the next of its kind dearer.
  for (int price : {5, 10}) {
    EXPECT_EQ(Says(Wish(3) + "DescBG/GoldSpr/GoldNumLabel"), std::to_string(price));
    EXPECT_EQ(wish(3), price);
  }
  PassMidnight();
  EXPECT_EQ(Says(Wish(3) + "DescBG/Label"), UIUtil::XLAT("Free"));
}

TEST_F(GiftTest, WhoHasNoTreeReadsWhy) {
  EnterCity();
  Do("send xuyuan");
  Do("advance 0.5");
  EXPECT_THAT(Do("texts MessageBoxNoTitle"), HasSubstr("no wishing tree yet"));
}

TEST_F(GiftTest, AWishCountsForAKindThatTheListLeftOut) {
  EnterAsVeteran();
  const auto level = TableDataMgr::GetTable<WishTreeTable>()->GetDataByLv(Services::kVeteranCastle).at(0);
  // Changes the loaded row in place, so the numbers below depend on these values and not on the
  // tables.
  auto& row = const_cast<PB::Table::WishTreePB&>(*level);
  row.set_incrementgold(20), row.set_resstart("1,1|1,1|1,1|1,400"), row.set_resincrease("1|1|1|40");
  WishTreeListResp list;
  list.set_remain_total_num(9), list.set_remain_free_num(0), list.set_remain_prop_num(0);
  // The list names no kinds at all, so kind 4 has no entry when the wish arrives.
  Push(list);
  UseWishTreeItemResp made;
  made.set_remain_total_num(8), made.set_remain_free_num(0), made.set_remain_prop_num(0);
  made.mutable_usegoldinfo()->set_item_id(4), made.mutable_usegoldinfo()->set_num(3);
  made.mutable_itemclickinfo()->set_item_id(4), made.mutable_itemclickinfo()->set_num(4);
  made.mutable_item_reward()->set_item_id(ItemBaseType::Silver), made.mutable_item_reward()->set_count(1);
  Push(made);
  // Three paid wishes make the next cost 20 * (3 + 1), and four wishes in all raise the yield to
  // 400 + 4 * 40 = 560.
  EXPECT_EQ(Says(Wish(4) + "DescBG/GoldSpr/GoldNumLabel"), "80");
  EXPECT_EQ(Says(Wish(4) + "ResourceNumSpr/ResourceNumLabel"), "560");
  // The same list again takes the counts back, and the price returns to that of a first wish.
  Push(list);
  EXPECT_EQ(Says(Wish(4) + "DescBG/GoldSpr/GoldNumLabel"), "20");
}

}  // namespace
}  // namespace KorvGame
