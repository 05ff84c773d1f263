// The bag, boosts, rewards, and the quick way to what is short.

#include "../Ear.h"
#include "Boosts.h"
#include "PlayerTest.h"
#include "core/Mediator.h"
#include "model/city/CityEntity.h"
#include "model/city/CityMgr.h"
#include "model/player/BagDataCenter.h"
#include "model/player/BagNotifyPublic.h"
#include "model/player/BagProxy.h"
#include "model/player/BuffMgr.h"
#include "model/player/QuickBuyUseDataMgr.h"
#include "protocol/Bag.pb.h"
#include "protocol/Items.pb.h"
#include "services/Items.h"
#include "services/Lord.h"
#include "widgets/BlockView.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;

// Drives the bag through its windows as a player would, by taps on node paths, and then compares
// what the windows say, what the client's data holds and what was sent to the server. The helpers
// open a tab, find an item's block and use it. A test that sets up its own case holds items or
// pushes boosts first, since it starts with what a new player has.
class BagTest : public PlayerTest {
 protected:
  static constexpr int kSack = 1101101, kBox = 1104001, kScrap = 1103080, kTruce = 1102035, kLongTruce = 1102036;
  static constexpr int kGatherRow = 1202003, kFarmRow = 1202041, kFeverRow = 1202051;
  const std::string list = "BagShopMain Panel/BagWnd/scrollViewBg/scrollView/table",
                    use = list + "/BagItemTips2/di/useBtn", reward = "BagCommomReward Popup",
                    quick = "QuickBuyAndUse Panel", offers = quick + "/ScrollWindow/scrollView/table";

  void SetUp() override { EnterCity(); }

  void OpenBag(int tab) {
    if (!IsOpen("BagShopMain Panel")) Tap("MainUI Panel/ContainerBottom/Function/ItemsBtn");
    Tap("BagShopMain Panel/BagWnd/Toggle/tab_" + std::to_string(tab));
  }
  // It must stand in the first row.
  std::string BlockOf(int item) {
    // The grid's blocks are named by position, not by item, so the block is found by its data. A
    // block without data is an empty place. "none" also serves as the answer for an item that is
    // not listed.
    for (const BlockView* block : Node(list).gameObject()->GetAllBelow<BlockView>())
      if (block->data && block->data->Id() == item) return list + "/BagLoopItem/grid/" + block->Object()->Name();
    return "none";
  }
  void Use(int tab, int item) {
    OpenBag(tab);
    Tap(BlockOf(item));
    Tap(use);
  }
  // Opens the quick window for a shortage: own is what the player has, need what the upgrade
  // costs.
  void Need(int own, int need, int subType = ItemSubType::Food) {
    const auto msg = std::make_shared<QuickBuyMsgBody>(subType, false, MarketTriple{MarketTriple::Upgrade, 2, 102});
    msg->ownNum = own, msg->needNum = need;
    Tell(QuickBuyUseNotifyPub::OPEN_QUICKBUYUSE_WINDOW, msg);
  }
  static Received<ItemsField> Stacks(const std::string& text) { return Written<UpdateItemPush>(text).items(); }
  // Goes in small steps, so that the loop ends close to the beginning of the wanted second and not
  // somewhere behind it.
  static void Until(int second) {
    while (TimeDataMgr::Instance()->ServerTime() < second) App::Get().Advance(0.05);
  }
  static int InBag(int item) {
    const auto held = BagDataCenter::Instance()->GetBagItemBaseById(item);
    return held ? held->Count : 0;
  }
};

TEST_F(BagTest, SacksAreOpened) {
  Use(1, kSack);
  // The count starts at 1, so one tap makes it 2: two sacks of 1000 food each, which take the
  // store from 5000 to 7000 and leave one sack of three.
  Tap("BagUseItem Panel/CommonSlider/AddBtn");
  Do("click \"BagUseItem Panel/useBtn\"");
  Do("wait window \"" + reward + "\" 1");
  EXPECT_THAT(Asked<UseItemofTreasureGetItemsReq>(), ElementsAre("iteminfo { item_id: 1101101 count: 2 }"));
  EXPECT_EQ(Says(reward + "/root/1100001"), "[b]+2000[/b]");
  Do("advance 2.5");
  EXPECT_TRUE(IsOpen(reward));
  // The reward window closes by itself between 2.5 and 2.85 seconds.
  Do("advance 0.35");
  EXPECT_FALSE(IsOpen(reward));
  EXPECT_EQ(Says(BlockOf(kSack) + "/CountBg/CountLab"), "[b]1[/b]");
  EXPECT_EQ(Held(ItemBaseType::Food), 7000);
}

TEST_F(BagTest, AWishingStoneWaitsForItsTree) {
  constexpr int kStone = 1101109;
  Hold(kStone, 1);
  for (const bool hasTree : {false, true}) {
    // Without the building the use button is hidden. The bag is left and opened anew in each
    // round, so the second one shows the state after building.
    if (hasTree) Build("config_id: 2801 build_position: 2801 build_state: 0");
    OpenBag(1);
    Tap(BlockOf(kStone));
    EXPECT_EQ(IsShown(use), hasTree);
    Tap("BagShopMain Panel/Top/BackButton");
  }
}

TEST_F(BagTest, ChangesReachTheBagsLists) {
  // The sacks start at 3. A loss larger than the stock stops at 0, and a later gain brings the
  // block back. The last two items are not kept in the bag, so their gains leave no trace there.
  const struct {
    const char* change;
    int item, after;
  } steps[] = {{"item_id: 1101101 count: -1", kSack, 2},  {"item_id: 1101101 count: -2", kSack, 0},
               {"item_id: 1101101 count: -1", kSack, 0},  {"item_id: 1101101 count: 2", kSack, 2},
               {"item_id: 1100001 count: 9", 1100001, 0}, {"item_id: 77 count: 9", 77, 0}};
  // Opened before the changes, so the list on the screen has to follow each push without being
  // opened again.
  OpenBag(1);
  for (const auto& step : steps) {
    Push<UpdateIncItemPush>(std::string("items { ") + step.change + " }");
    EXPECT_EQ(InBag(step.item), step.after) << step.change;
    EXPECT_EQ(BlockOf(step.item) != "none", step.after > 0) << step.change;
  }
}

TEST_F(BagTest, ALaterRewardIsSeenToItsEnd) {
  Tell(BagNotifyPublic::ShowBagRewardItemWindow, Stacks("items { item_id: 1100001 count: 1 }"));
  Do("advance 1.3");
  // The second reward comes 1.3 seconds into the first one's time and starts the time afresh. At
  // 3.3 seconds the window is still open, and 2.6 seconds after the second it is closed.
  Tell(BagNotifyPublic::ShowBagRewardItemWindow,
       Stacks("items { item_id: 77 count: 1 } items { item_id: 1100002 count: 1 }"));
  Do("advance 2");
  EXPECT_TRUE(IsOpen(reward));
  Do("advance 0.6");
  EXPECT_FALSE(IsOpen(reward));
}

TEST_F(BagTest, ScrapsAreComposed) {
  Hold(kScrap, 11);
  Use(4, kScrap);
  // The far end of the slider stands for all that can be made: five scraps go into a truce, so 11
  // give two and leave one, which is too few for another.
  Do("slide \"BagComposeItem Panel/CommonSlider/Slider\" 1");
  Tap("BagComposeItem Panel/composeBtn");
  EXPECT_EQ(InBag(kTruce), 2);
  EXPECT_EQ(InBag(kScrap), 1);
  Use(4, kScrap);
  EXPECT_FALSE(IsLive("BagComposeItem Panel/composeBtn"));
}

TEST_F(BagTest, WhatIsRefusedCostsNothing) {
  // Looks at both sides, the server's items and the client's bag, because a refused request could
  // spoil either one alone. A stored zero counts as no item, so such entries are dropped before
  // comparing.
  const auto holdings = [&] {
    std::map<int, int64_t> items;
    OnServer([&](Services::Player& p) { items = p.Items(); });
    std::erase_if(items, [](const auto& item) { return item.second == 0; });
    return std::tuple(items, InBag(kScrap), InBag(kTruce), InBag(kSack), InBag(1102041));
  };
  const std::function<void()> requests[] = {
      [] { BagProxy::Instance()->SendComposeItemsReq(kTruce, 2); },  // he has scraps for one
      [] { BagProxy::Instance()->SendComposeItemsReq(kTruce, -1); },
      [] { BagProxy::Instance()->SendComposeItemsReq(kSack, 1); },
      [] { BagProxy::Instance()->SendUseGlobalBuffItemReq(1102041); },  // taken first, but made for a farm
      [] { BagProxy::Instance()->SendUseItemofTreasureGetItemsReq(Written<ItemsField>("item_id: 1103080 count: 1")); }};
  const auto before = holdings();
  // Each request is compared with the same first state, so a loss in an early one would show in
  // all that follow. The message gives the position of the request in the array.
  for (const auto& request : requests) {
    request();
    Do("advance 0.5");
    EXPECT_EQ(holdings(), before) << &request - requests;
  }
  // The three compose requests did reach the server, so it was the server that refused them, not
  // the client.
  EXPECT_EQ(Sent<ComposeItemReq>().size(), 3u);
}

TEST_F(BagTest, ALongerTruceTakesTheShortOnesPlace) {
  // Must end first, or the short truce would itself meet a shield that is already running and ask
  // before replacing it.
  OnServer([](Services::Player& p) { Services::EndBuff(p, BuffType::WarShield); });  // the newcomers' own
  Hold(kTruce, 1), Hold(kLongTruce, 1);
  Use(3, kTruce);
  const int id = GlobalBuffMgr::Instance()->GetGlobalBuffByType(BuffType::WarShield)->id;
  Use(3, kLongTruce);
  EXPECT_THAT(Do("texts"), HasSubstr("8-hour truce is already in effect. Replace it with 1-day truce?"));
  Tap("MessageBoxNoTitleTwoButton/BtnCancel");
  // Cancelling sends nothing: the single request is that of the short truce.
  EXPECT_EQ(Sent<UseItemOfGetBuffReq>().size(), 1u);
  Tap(use);
  Tap("MessageBoxNoTitleTwoButton/BtnConfirm");
  for (const bool again : {false, true}) {
    if (again) Reconnect();
    const auto truce = GlobalBuffMgr::Instance()->GetGlobalBuffByType(BuffType::WarShield);
    ASSERT_TRUE(truce);
    // The running boost keeps its id and takes over the longer time, 24 hours of 3600 seconds. The
    // second round reads it from what the server tells after a new login.
    EXPECT_EQ(std::pair(truce->id, truce->totalTime), std::pair(id, 86400));
  }
}

TEST_F(BagTest, AForbiddenBoostLeavesOtherItemsUsable) {
  Hold(kTruce, 1);
  // While this boost runs for 90 seconds a truce cannot be used, and the tip counts the time down.
  Boost(kFeverRow, 90);
  OpenBag(3);
  Tap(BlockOf(kTruce));
  EXPECT_FALSE(IsLive(use));
  EXPECT_THAT(Says(list + "/BagItemTips2/di/coolDown"), HasSubstr("00:01:"));
  OpenBag(1);
  Tap(BlockOf(kSack));
  EXPECT_TRUE(IsLive(use));
  // The same tip row serves both items, so what the truce left in it, the dead button and the
  // countdown, must be cleared.
  EXPECT_FALSE(IsShown(list + "/BagItemTips2/di/coolDown"));
}

TEST_F(BagTest, ABoostCountsWhileItRuns) {
  const auto gathering = [&] {
    int value = 0;
    OnServer([&](Services::Player& p) { value = Services::Attribute(p, "ResouceGatherSpeedup"); });
    return value;
  };
  Use(3, 1102003);
  EXPECT_EQ(gathering(), 5000);
  // One second more than a day, to be past the last second of the boost.
  Do("skip 86401");
  EXPECT_EQ(gathering(), 0);
}

TEST_F(BagTest, ABoostRunsThroughItsLastSecond) {
  const int begin = TimeDataMgr::Instance()->ServerTime();
  Boost(kGatherRow, 30);
  // Prolonged, though announced like a new one.
  Push<AddObjectBuffPush>("buff { id: 9000 cfg_id: 1202003 object_type: 0 object_id: 0 time { begin_time: " +
                          std::to_string(begin) + " total_time: 60 } }");
  std::vector<int> changed;
  // Set up only after the boost was prolonged, so that it hears the end and not the announcements.
  // The end may be told once only.
  const Ear ear(NotifyPublic::GLOBAL_BUFF_CHANGE, [&](int id) { changed.push_back(id); });
  Do("skip 55");
  // With the new time the boost ends at begin + 60, and that second still belongs to it. It is
  // gone from begin + 61 on.
  Until(begin + 60);
  Frames(2);
  EXPECT_TRUE(GlobalBuffMgr::Instance()->GetGlobalBuff(9000));
  Until(begin + 61);
  Do("advance 0.2");
  EXPECT_FALSE(GlobalBuffMgr::Instance()->GetGlobalBuff(9000));
  Do("advance 2");
  EXPECT_THAT(changed, ElementsAre(9000));
}

TEST_F(BagTest, ABuildingKeepsItsEffectWhileAnyBoostRuns) {
  const int castle = ServerDataMgr::Instance()->GetBuildInfoByBuildType(int(BuildType::Castle))->id();
  auto* buffs = EntityBuffMgr::Instance();
  const auto shines = [&] {
    const SceneObject* effect = CityMgr::GetEntityBySID(castle)->EntityVO()->EntityTrans->Find("Boost");
    return effect && effect->ActiveSelf();
  };
  // Jumps to shortly before the end and then goes frame by frame, so the test stops exactly where
  // the boost has ended but is still in the list. The 1000 frames keep a boost that does not end
  // from hanging the test.
  const auto untilEnded = [&](int id) {
    Do("skip 55");
    for (int frame = 0; frame < 1000 && buffs->GetBuff(id)->canUpdate; ++frame) Frames();
    EXPECT_EQ(TimeDataMgr::Instance()->ServerTime(), buffs->GetBuff(id)->endTime + 1);
  };
  Boost(kFarmRow, 60, castle, 1);
  untilEnded(1);
  Boost(kFarmRow, 60, castle, 1);  // before it was taken away
  Frames(3);
  // The renewed boost uses the same id, so the removal that was due for the old one must not take
  // it along.
  EXPECT_TRUE(buffs->GetBuff(1) && shines());

  Boost(kFarmRow, 120, castle, 2);
  untilEnded(1);
  Frames();
  EXPECT_FALSE(buffs->GetBuff(1));
  Frames(3);
  // The second boost has time left, so the end of the first must not switch off the effect they
  // share.
  EXPECT_TRUE(shines());

  Reconnect();  // the server knows of neither
  EXPECT_FALSE(buffs->IsEntityExistBuffByID(castle));
  EXPECT_FALSE(shines());
}

TEST_F(BagTest, TheCountCoversWhatIsMissing) {
  const std::string window = "BagUseItem Panel", count = window + "/CommonSlider/Input/Label";
  Hold(kSack, 5);
  Need(600, 2500);
  Tell(BagNotifyPublic::ShowBagUseItemWindow, kSack, 1000);
  // 1900 are missing and a sack holds 1000, so two are proposed: 600 + 2000 is the 2.6K below.
  // With one sack the sum falls short and turns red, and with none the button is dead.
  EXPECT_EQ(Says(count), "2");
  EXPECT_EQ(Says(window + "/AfterUseNum"), "Food after use: 2.6K/2.5K");
  Tap(window + "/CommonSlider/ReduceBtn");
  EXPECT_THAT(Says(window + "/AfterUseNum"), HasSubstr("[FF0000]1.6K[-]/2.5K"));
  Tap(window + "/CommonSlider/ReduceBtn");
  EXPECT_FALSE(IsLive(window + "/useBtn"));
  // At most 20 boxes can be used at a time although 35 are held; sacks have no such limit here.
  for (const auto& [item, most] : {std::pair(kBox, "20"), {kSack, "35"}}) {
    Hold(item, 35);
    Tell(BagNotifyPublic::ShowBagUseItemWindow, item, 0);
    Do("slide \"" + window + "/CommonSlider/Slider\" 1");
    EXPECT_EQ(Says(count), most);
  }
}

TEST_F(BagTest, GoldIsJudgedAtTheTapAndPaidOnce) {
  int paid = 0;
  Hold(ItemBaseType::Gold, 9);
  Tell(NotifyPublic::SHOW_ACCE_CONFIRM_WIN,
       std::make_shared<AcceConfirmBuilder>(AcceConfirmBuilder{10, [&] { ++paid; }}));
  // The window was opened one gold short of the price of 10. It must look again when the button is
  // tapped, not remember what it saw on opening.
  Hold(ItemBaseType::Gold, 10);
  Tap("AcceConfirm Panel/ConfirmBtn");
  Do("advance 0.2");
  // A second click may find the button gone, so it is only tried; the payment must not run twice.
  Do("try click \"AcceConfirm Panel/ConfirmBtn\"");
  EXPECT_EQ(paid, 1);
}

TEST_F(BagTest, ABoostIsBoughtWithGoldThatCameLater) {
  Hold(ItemBaseType::Gold, 0);
  Tell(NotifyPublic::SHOW_CITY_GAIN_USEPROP, BuffType::WarShield);
  // The row was built while there was no gold. After the purchase the same row offers to use the
  // item instead of buying it.
  Hold(ItemBaseType::Gold, 5000);
  const std::string row = "CityGainUseProp Panel/scrollViewBg/scrollView/grid/CityGainUsePropItem";
  Tap(row + "/BuyButton");
  Tap("MessageBoxNoTitleTwoButton/BtnConfirm");
  EXPECT_EQ(Held(kTruce), 1);
  EXPECT_TRUE(IsShown(row + "/UseButton"));
}

TEST_F(BagTest, AWarDrumIsInTheGiftThatItLeadsTo) {
  Tell(NotifyPublic::SHOW_CITY_GAIN_USEPROP, BuffType::TroopAtkUp);
  Tap("CityGainUseProp Panel/scrollViewBg/scrollView/grid/CityGainUsePropItem/BuyButton");
  // The buy button leads to a gift here, and the item looked for must be among the gift's blocks.
  // Blocks without data are passed over.
  const auto gifts = Node("SuperGiftDetail Popup").gameObject()->GetAllBelow<BlockView>();
  EXPECT_TRUE(std::ranges::any_of(gifts, [](auto* gift) { return gift->data && gift->data->Id() == 1102011; }));
}

TEST_F(BagTest, ABuildingLeadsToTheMissingFood) {
  Do("server level 101 6");
  // Wood is plentiful, so that food is the only thing the upgrade lacks.
  Hold(ItemBaseType::Food, 500), Hold(ItemBaseType::Wood, 900000);
  Do("advance 5");
  TapRing(101, "Button_Upgrade");
  Do("click \"BuildUpgrade Panel/Demand\" \"" + UIUtil::XLAT("GainMore", false, true) + "\"");
  Do("advance 0.5");
  EXPECT_EQ(Says(quick + "/subBg/SubTitle"), "Current Food: 500");
  const auto rows = RowsOf(offers);
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(Says(offers + "/" + rows[1] + "/ItemUpper/BtnBuy/Num"), "18");
  Tap(offers + "/" + rows[0] + "/ItemUpper/BtnUse");
  // The window opens with a count of its own. Going to 0 and adding one gives a count of 1
  // whatever was proposed.
  Do("slide \"BagUseItem Panel/CommonSlider/Slider\" 0");
  Tap("BagUseItem Panel/CommonSlider/AddBtn");
  Tap("BagUseItem Panel/useBtn");
  EXPECT_THAT(Asked<UseItemofTreasureGetItemsReq>(), ElementsAre("iteminfo { item_id: 1101101 count: 1 }"));
  // 500 and one sack of 1000 make 1.5K. The quick window stays open beneath and has to update its
  // title and its rows.
  EXPECT_EQ(Says(quick + "/subBg/SubTitle"), "Current Food: 1.5K");
  EXPECT_EQ(Says(offers + "/" + rows[0] + "/ItemUpper/ItemIcon/Num"), "[b]2[/b]");
}

TEST_F(BagTest, TheAllianceIsOfferedWhenNothingElseHelps) {
  const struct {
    int sacks, own;
    bool isOffered;
  } cases[] = {{0, 500, true}, {0, 800, false}, {1, 500, false}};
  for (const auto& c : cases) {
    Hold(kSack, c.sacks);
    Need(c.own, 800);
    EXPECT_EQ(RowsOf(offers).at(0) == "MarketItem", c.isOffered) << c.sacks << " " << c.own;
  }
}

TEST_F(BagTest, TheLastItemLeavesAnEmptyList) {
  constexpr int kPurse = 1101041;  // no shop has it
  Hold(kPurse, 1);
  Need(0, 0, 1105);
  // Taken away while the window is open, so the list has to empty itself and show its hint.
  Hold(kPurse, 0);
  EXPECT_THAT(RowsOf(offers), IsEmpty());
  EXPECT_TRUE(IsShown(quick + "/subBg/EmptyTip"));
}

TEST_F(BagTest, AHeldBlockHasOneTip) {
  Tell(BagNotifyPublic::ShowBagComposeItemWindow, kTruce);
  const std::string block = "BagComposeItem Panel/needBg/NeedScrollView/Grid/BlockItem";
  Do("press \"" + block + "\"");
  Do("advance 0.2");
  // Stands for a second finger on another block. The first tip must keep its text, and the light
  // of the second block must not be called at all.
  GlobalEventMgr::Instance()->Broadcast(BlockView::BlockPressed, std::make_shared<ItemBase>(kSack, ItemType::propItem),
                                        Ref<SceneObject>(Node("BagComposeItem Panel/BlockItem").gameObject()),
                                        BlockView::Light([](bool) { ADD_FAILURE() << "a second block is lit"; }));
  EXPECT_EQ(Says("BlockTipsPanel/Di/NameLab"), "Scrap of a treaty");
  EXPECT_TRUE(IsShown(block + "/HighLightSpr"));
  Tell(BagNotifyPublic::ShowBagRewardItemWindow, Stacks("items { item_id: 1100001 count: 1 }"));
  Do("wait closed \"" + reward + "\" 4");
  // The finger is still down: another window has to take the tip and the light away without
  // waiting for the release, which comes last.
  EXPECT_FALSE(IsOpen("BlockTipsPanel"));
  EXPECT_FALSE(IsShown(block + "/HighLightSpr"));
  Do("release");
}

}  // namespace
}  // namespace KorvGame
