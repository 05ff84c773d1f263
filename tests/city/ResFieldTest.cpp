// What fields yield while the player watches, and while he doesn't.

#include "../player/Boosts.h"
#include "CityTest.h"
#include "config/AttrID.h"
#include "core/NotifyPublic.h"
#include "model/city/ResFieldProxy.h"
#include "model/city/ResSupplyDataMgr.h"
#include "model/city/RingButtons.h"
#include "net/FromAbove.h"
#include "protocol/Items.pb.h"
#include "protocol/ResField.pb.h"

namespace KorvGame {
namespace {

// Checks how fields fill up and are harvested, how a boost is used or bought, and what the supply
// window shows and sells. Farm makes a field as the server would tell of it, with its speed and
// volume as attributes; Held and StateOf then read what the client made of it as time is advanced.
// Where a request matters, the test looks at the message or the bytes that went out and, if an
// answer is needed, pushes one itself. The last test goes to the supply data directly, without a
// window.
constexpr int kSpeed = 10001, kVolume = 10006;

class ResFieldTest : public CityTest {
 protected:
  // Speed is per hour: 3600 * 10 yields 10 a second. The work begins at the server's present time
  // with nothing passed, so the field starts out empty.
  static BuildInfo Farm(int id, int plot, int speed, int volume = 1000) {
    BuildInfo farm = Building(id, 1901, plot, BuildInfo::PRODUCING);
    auto& work = *farm.mutable_working_progress();
    work.set_begin_time(TimeDataMgr::Instance()->ServerTime());
    work.set_total_time(86400);
    work.set_pass_time(0);
    for (auto [attribute, value] : {std::pair(kSpeed, speed), {kVolume, volume}}) {
      auto& pair = *farm.add_attrs();
      pair.set_id(attribute);
      pair.set_value(value);
    }
    return farm;
  }
  // Gives -1 where there is no field data, which keeps that apart from a field that holds 0.
  static float Held(int id) {
    const auto field = ResFieldProxy::Instance()->GetResFieldData(id);
    return field ? field->CurProduction : -1;
  }
  // The building must have been told of before, as the entity isn't checked for null.
  static CityState StateOf(int id) { return CityMgr::GetEntityBySID(id)->EntityVO()->State; }
};

TEST_F(ResFieldTest, AFieldAsksForItsHarvest) {
  BuildInfo idle = Building(500, 1901, 301, BuildInfo::PRODUCING);  // without work; the others still count
  Tell(idle);
  Tell(Farm(501, 302, 3600 * 10));
  Send(NotifyPublic::UPDATE_RES_FIELD_DATA);
  Do("advance 2.5");
  // At 10 a second, 2.5 seconds make 25. The margin of 11 leaves room for one second's step either
  // way, and even 36 stays below the 50 that would change the state.
  EXPECT_NEAR(Held(501), 25, 11);
  EXPECT_EQ(Held(500), -1);
  EXPECT_EQ(StateOf(501), CityState::Product);
  // A twentieth of the volume of 1000 is 50, and after 8.5 seconds the field holds about 85.
  Do("advance 6");  // a twentieth is enough
  EXPECT_EQ(StateOf(501), CityState::Harvest);

  PB::Proto::CollectResourceResp resp;
  resp.add_ids(501);
  Do("advance 1");
  // The answer alone empties the field and sets it back to producing; no harvest was asked for
  // here.
  Push(resp);
  EXPECT_NEAR(Held(501), 0, 11);  // at most a second's growth
  EXPECT_EQ(StateOf(501), CityState::Product);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(ResFieldTest, WorkersMakeItQuickerAtOnce) {
  Tell(Farm(501, 302, 3600));
  // The same id again with twice the speed: 7200 an hour is 2 a second, and it must hold without
  // any time passing in between.
  Tell(Farm(501, 302, 7200));
  EXPECT_EQ(ResFieldProxy::Instance()->GetResFieldData(501)->RealSpeed, 2);
}

TEST_F(ResFieldTest, ItGrowsWhileHeIsAway) {
  Tell(Farm(501, 302, 3600));
  AppFacade::Instance()->SendByName("GoToMap");
  Do("wait scene Map 10");
  // The field makes one a second, so these 20 seconds on the map are what lifts it over 20 in the
  // end. The volume of 1000 is far off and doesn't cut it short.
  Do("advance 20");
  Send(NotifyPublic::GoToCity);
  Do("wait scene City 10");
  Do("advance 2");
  EXPECT_GT(Held(501), 20);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(ResFieldTest, HarvestOnTheWire) {
  // 258 is 0x0102, whose two bytes differ, so the frame also shows in which order they are
  // written. The earlier answer is kept and put back below, since other tests share it.
  const auto before = Above::UserDataMgr::UserID.Fill([] { return 258; });
  Send(NotifyPublic::RES_FIELD_HARVEST, std::vector<int>{77, 78});
  Do("advance 0.1");
  Above::UserDataMgr::UserID.Fill(before);
  // Frames with that id are strung together, so a request sent twice would fail the comparison as
  // well.
  std::string hex;
  for (const Services::Frame& frame : services().Frames())
    if (frame.fromClient && frame.id == 2712)
      for (uint8_t byte : frame.bytes) hex += Format("{0:X2} ", int(byte));
  EXPECT_EQ(hex, "00 13 0A 98 00 00 00 01 02 00 00 00 00 00 00 08 4D 08 4E ");
}

TEST_F(ResFieldTest, ABoostIsUsedOrBoughtForGold) {
  constexpr int kBoost = 1102041;
  Silence();
  Tell(Farm(501, 302, 3600));
  const CityEntityVOPtr farm = CityMgr::GetEntityBySID(501)->EntityVO();
  // With one boost in the bag the item is used at once and no question is asked.
  Hold({{kBoost, 1}});
  Send(CityNotifyPublic::WB_ZENG_YI, farm);
  const auto used = Sent<PB::Proto::UseItemOfGetBuffReq>();
  EXPECT_EQ(used.item_id(), kBoost);
  EXPECT_EQ(used.object_type(), 1);
  EXPECT_EQ(used.object_id(), 501);
  StopWaiting();

  // With none left the same notification leads to a question with the price, and only the
  // confirmation sends the purchase.
  Hold({{kBoost, 0}});
  Send(CityNotifyPublic::WB_ZENG_YI, farm);
  EXPECT_THAT(Do("text MessageBoxNoTitleTwoButton/LabelMsg"), testing::HasSubstr("Farm boost for 30 Gold"));
  Do("advance 0.6");
  Do("click MessageBoxNoTitleTwoButton/BtnConfirm");
  const auto bought = Sent<PB::Proto::UseBuyBuffToReq>();
  EXPECT_EQ(bought.id(), 501);
  EXPECT_EQ(bought.type(), 1);
  EXPECT_EQ(bought.iteminfo().count(), 1);
  StopWaiting();

  // Runs for 600 seconds on this very farm. While it does, asking for a boost brings up neither
  // question.
  Boost(1202041, 600, farm->ServerID());
  Do("advance 1");
  Send(CityNotifyPublic::WB_ZENG_YI, farm);
  EXPECT_THAT(Do("windows"), testing::Not(testing::HasSubstr("MessageBox")));
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(ResFieldTest, TheSupplyWindowTellsWhatIsSafeAndSells) {
  Silence();
  SetAttributes({{AttrID::WarehouseProtectStore, 2000}});
  // With 2000 protected, 5000 splits into 2000 and 3000, while 1500 fits in whole and leaves
  // nothing open. The gold lies on either side of the price: 17 brings up a message box, 18 opens
  // the purchase.
  const struct {
    int open, gold;
    const char *safe, *unsafe, *bought;
  } cases[] = {{5000, 17, ":2.0K/2.0K", ": 3.0K", nullptr}, {1500, 18, ":1.5K/2.0K", ": 0", "ShowShopBuyItem"}};
  for (auto& c : cases) {
    Hold({{ItemBaseType::Gold, c.gold}});
    Send(NotifyPublic::SHOW_RES_SUPPLY, int(ItemSubType::Food));
    StopWaiting();
    PB::Proto::GetUnProtectedResResp resp;
    resp.add_items()->set_item_id(1100023);
    resp.mutable_items(0)->set_count(c.open);
    // The window's figures come from this answer, which the test has to push itself.
    Push(resp);
    EXPECT_THAT(Do("text \"ResSupply Panel/Info/boxProtectLbl\""), testing::EndsWith(c.safe));
    EXPECT_THAT(Do("text \"ResSupply Panel/Info/UnsafetyResNum\""), testing::EndsWith(c.unsafe));
    // Drops what was heard while the window opened, so that the next call returns only what the
    // click caused.
    Heard();
    Do("advance 0.6");
    Do("click \"ResSupply Panel/ScrollView/LoopTool\" 18");
    EXPECT_EQ(Heard(), c.bought ? std::vector<std::string>{c.bought} : std::vector<std::string>());
    Do("advance 0.6");
    // Whatever the click opened has to go before the tabs can be used: the purchase by a tap
    // beside it, the question by its button.
    Do(c.bought ? "tap 360 20" : "click MessageBoxNoTitleTwoButton/BtnCancel");
    Do("advance 0.6");
    Do("click \"ResSupply Panel/Toggle/IronTab\"");
    EXPECT_THAT(Do("text \"ResSupply Panel/OpenLabel\""), testing::HasSubstr("castle level 5"));
    Do("advance 0.6");
    // Back to the main window, so that the next case opens the supplies afresh.
    Do("click \"ResSupply Panel/Top/BackButton\"");
    Do("wait window \"MainUI Panel\" 2");
  }
}

TEST_F(ResFieldTest, SuppliesAreWhatHeHoldsAndWhatIsSold) {
  constexpr int kSack = 1101101;
  const auto hold = [](int id, int count) {
    Received<ItemsField> items;
    items.Add()->set_item_id(id);
    items[0].set_count(count);
    ServerDataMgr::Instance()->ResetItemInfoDic(items);
  };
  hold(kSack, 2);
  auto* supply = ResSupplyDataMgr::Instance();
  // The bag is filled first, since the list is made from what is held at this time.
  supply->InitData();
  supply->SetTabType(ItemSubType::Food);
  const auto sack = supply->GetItemVOByIndex(0);
  ASSERT_TRUE(sack);
  EXPECT_EQ(sack->ItemInfo->id(), kSack);
  EXPECT_FALSE(sack->IsNeedBuy);
  supply->UpdateItemListVO(kSack, 0);  // the last one was used; the shop has more
  EXPECT_TRUE(sack->IsNeedBuy);
  // The entry was changed in place: whoever holds the pointer sees that it now has to be bought.
  EXPECT_EQ(supply->GetItemVOByIndex(0), sack);

  // Until the server has answered the amount is unknown, which is told as -1 and not as 0.
  EXPECT_EQ(supply->GetUnProtectedResNum(ItemSubType::Wood, true), -1);
  PB::Proto::GetUnProtectedResResp resp;
  resp.add_items()->set_item_id(1100024);
  resp.mutable_items(0)->set_count(5000);
  supply->UpdateUnProtectedRes(resp);

  // Of 5000, a store of 2000 leaves 3000 open. A store of 6000 leaves 0, not -1000.
  for (auto [store, open] : {std::pair(2000, 3000), {6000, 0}}) {
    SetAttributes({{AttrID::WarehouseProtectStore, store}});
    EXPECT_EQ(supply->GetUnProtectedResNum(ItemBaseType::Wood, true), open);
    // With false the store isn't taken off, so the figure stays at 5000 for both stores.
    EXPECT_EQ(supply->GetUnProtectedResNum(ItemSubType::Wood, false), 5000);
  }
}

}  // namespace
}  // namespace KorvGame
