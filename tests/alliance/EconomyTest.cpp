// What allies do for each other: research, help, the shop, gifts and caravans.

#include "AllianceTest.h"
#include "config/AttrID.h"
#include "engine/Canvas.h"
#include "model/alliance/MarketProxy.h"
#include "model/alliance/TradeDataMgr.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionGiftDataCenter.h"
#include "model/alliance/UnionGiftProxy.h"
#include "model/alliance/UnionHelpDataMgr.h"
#include "model/map/Coordinate.h"
#include "model/map/MapNotifyPublic.h"
#include "protocol/Market.pb.h"
#include "protocol/Union.pb.h"
#include "protocol/UnionEconomy.pb.h"
#include "services/City.h"
#include "services/Lord.h"
#include "services/Work.h"
#include "state/ServerDataMgr.h"

namespace KorvGame {
namespace {

using namespace PB::Proto;
using namespace Services;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

class AllianceEconomy : public AllianceTest {
 protected:
  const std::string kTree = "UnionTechTree Panel/scrollViewBg/scrollView",
                    kPublish = "MarketTradeWnd/SelectRes/publishBtn";
  // OpenDonations reaches kOpenTech by its progress text 2/10, and the upgrade test reaches
  // kReadyTech by 1/10. Both ids and texts must fit the alliance that the server gives the
  // veteran.
  static constexpr int kOpenTech = 12, kReadyTech = 21;

  void SetUp() override { EnterAsVeteran(); }
  static std::string Offer(int slot) {
    return Format("UnionDonate Popup/popBg/donateGroup/donateItem{0}/donateBtn", slot);
  }
  static UnionTechMgr& Research() { return UnionDataMgr::Instance()->TechDataMgr; }
  static int Points() { return UnionDataMgr::Instance()->BasicData.PlayerScore(); }
  static int Held(int item) { return ServerDataMgr::Instance()->GetItemInfoBaseNum(item); }
  void OpenDonations() {
    PressAllianceButton();
    Click("UnionMain Panel/bgTex/unionBodySpr/uiGrid/unionContribution");
    Click(kTree, "2/10");
  }
  // Nothing else here opens the window: it comes with the answer to this request, for which the
  // time is allowed.
  void OpenMarket() {
    MarketProxy::Instance()->Send_AidResourceListReq();
    Do("advance 0.7");
  }
};

// A refused donation must free the buttons again, and two quick taps must not send two requests.
TEST_F(AllianceEconomy, OneDonationLeavesAtATime) {
  OpenDonations();
  const int points = Points(), exp = Research().GetTech(kOpenTech)->CurExp;
  Refuse(UnionTechDonateReq::ID);
  Click(Offer(2));
  Acknowledge();
  EXPECT_TRUE(TakesTaps(Offer(1)));
  Refuse(0);

  // Both fingers are up before a frame could bring the answer.
  Do("advance 2");
  for (int slot : {2, 1}) {
    const Vec2 place = Engine::Screen::Interface().ToScreen(Node(Offer(slot)).gameObject()->Position());
    Engine::TouchSystem::Down(0, place);
    Engine::TouchSystem::Up(0, place);
  }
  Do("advance 0.7");
  // The first is the refused one, so the two taps together have sent just one. It is an ASSERT
  // because the next line reads the second element.
  ASSERT_EQ(Sent<UnionTechDonateReq>().size(), 2u);
  EXPECT_EQ(Sent<UnionTechDonateReq>()[1].donate_index(), 1);
  EXPECT_GT(Points(), points);
  EXPECT_GT(Research().GetTech(kOpenTech)->CurExp, exp);
  EXPECT_TRUE(TakesTaps(Offer(1)));
}

TEST_F(AllianceEconomy, GoldEndsThePauseBetweenDonations) {
  OpenDonations();
  // The limit of 20 keeps the loop from running forever if the pause never comes; the ASSERT below
  // then tells which of the two ended it.
  for (int i = 0; i < 20 && Research().CanDonate(); ++i) Click(Offer(1));
  ASSERT_FALSE(Research().CanDonate());
  const size_t donations = Sent<UnionTechDonateReq>().size();
  const int gold = Held(kGold);
  // During the pause the same button must not donate, nor spend gold by itself. The gold goes only
  // once the next window is confirmed.
  Click(Offer(1));
  EXPECT_EQ(Sent<UnionTechDonateReq>().size(), donations);
  EXPECT_THAT(Sent<ClearDonateCdReq>(), IsEmpty());
  Click("GoldCoinAcce Panel/AccelerateBtn");
  EXPECT_EQ(Sent<ClearDonateCdReq>().size(), 1u);
  EXPECT_TRUE(Research().CanDonate());
  EXPECT_LT(Held(kGold), gold);
}

TEST_F(AllianceEconomy, OffersStandWhereTheServerPutsThem) {
  OpenDonations();
  const struct {
    std::vector<int> places;
    std::vector<std::string> shown;
  } cases[] = {{{2, 0}, {"2", "???", "1"}}, {{0, 0, 0}, {"1", "2", "3"}}, {{-1, 3, 1}, {"???", "3", "???"}}};
  for (auto& [places, shown] : cases) {
    auto& offers = Research().GetTech(kOpenTech)->DonateList;
    offers.clear();
    for (int place : places)
      offers.push_back(
          Written<DonateInfo>(Format("ItemID: {0} Count: {1} arr_index: {2}", int(kFood), offers.size() + 1, place)));
    Tell(UnionReply::DonationChanged);
    EXPECT_EQ(Column("UnionDonate Popup", "donateBtnLab"), shown);
  }
}

TEST_F(AllianceEconomy, AnUpgradeEndsByTheServersClockAndRaisesTheBonus) {
  constexpr int kTroopAttack = 30011;
  const auto attack = [] { return UserDataMgr::Instance()->GetHeroAttr(kTroopAttack); };
  Tell(UnionNotifyPublic::SHOW_UNION_TECH_TREE_WND);
  const int before = attack();
  Click(kTree, "1/10");
  EXPECT_EQ(Research().UpgradingTechId(), kReadyTech);
  Do("skip 300");
  // The upgrade takes about 600 seconds. The clicks have used a little of it, so somewhat less
  // than 300 are left and only the tens of seconds are compared.
  EXPECT_THAT(Column(kTree, "timeLabel"), ElementsAre(testing::StartsWith("00:04:5")));
  Do("skip 300");
  EXPECT_EQ(Research().GetTech(kReadyTech)->CurLevel, 2);
  EXPECT_THAT(Column(kTree, "timeLabel"), IsEmpty());
  EXPECT_EQ(attack(), before + 50);
}

TEST_F(AllianceEconomy, OwnCallsForHelpStandFirstAndAreNotAnswered) {
  // Calls that came with the login would mix with the four written below.
  UnionHelpDataMgr::Instance()->Clear();
  std::string calls;
  // The time serves as the player's name too, so the rows can be read as times, and time + 1 is
  // the building. The player's own call has the earliest time, 50, which shows that it leads for
  // being his; the others follow newest first.
  for (auto [user, time] : {std::pair{1, 100}, {2, 300}, {Me(), 50}, {3, 200}})
    calls += "member_help_lst {" +
             Format("user_id: {0} build_id: {1} timestamp: {2} player_name: \"{2}\"", user, time + 1, time) +
             " help_type: 3 icon_id: 1 proportion {num: 0 max: 5}}";
  Push<UpdateMemberHelpPush>(calls);
  Tell(UnionNotifyPublic::SHOW_UNION_HELP_WND);
  EXPECT_THAT(Column("UnionHelp Panel/ScrollView", "nameLbl"), ElementsAre("50", "300", "200", "100"));
  // Four rows but three buttons: his own call has none.
  EXPECT_EQ(Column("UnionHelp Panel/ScrollView", "Label").size(), 3u) << "buttons";

  Click("UnionHelp Panel/Bottom/allHelpBtn");
  // Each entry pairs the caller's id with his building, in the order of the rows: user 2 called at
  // 300 for building 301. The player's own call is left out.
  EXPECT_EQ(Sent<HelpAllMemberReq>().at(0).ShortDebugString(),
            "help_lst { id: 2 value: 301 } help_lst { id: 3 value: 201 } help_lst { id: 1 value: 101 }");
  EXPECT_THAT(Column("UnionHelp Panel/ScrollView", "nameLbl"), ElementsAre("50"));
  EXPECT_FALSE(TakesTaps("UnionHelp Panel/Bottom/allHelpBtn"));
}

TEST_F(AllianceEconomy, ABusyBuildingAsksForHelpAlsoAfterALogin) {
  constexpr int kPlot = 1601;
  const auto end = [] {
    const auto& progress = ServerDataMgr::Instance()->GetBuildInfo(kPlot)->building_progress();
    return progress.begin_time() + progress.total_time();
  };
  // This changes only what the server knows, without a push to the client. The second login below
  // is what brings the building to the client, and Await is what lets the work end on the server.
  OnServer([](Player& p) {
    BuildInfo& building = p.Of<City>().At(kPlot);
    building.set_build_state(BuildInfo::BUILDING);
    Begin(building.mutable_building_progress(), p.Now(), 3600);
    Await(p, Work::Building, building.id());
  });
  Do("enter veteran");
  Do("server residents 1");
  // Taken after the login, since the client had no such progress before.
  const int before = end();
  Do("look City/Build/1601");
  Click("City/Build/1601");
  ASSERT_EQ(Sent<ApplyHelpReq>().size(), 1u);
  EXPECT_EQ(Sent<ApplyHelpReq>()[0].build_id(), kPlot);
  Do("skip 20");
  EXPECT_EQ(UnionHelpDataMgr::Instance()->GetMyHelpInfo(1)->proportion().num(), 4);
  // Each of the four helps takes 60 seconds off, so the end comes 240 seconds earlier.
  EXPECT_EQ(end(), before - 4 * 60);
  Do("skip 3600");
  EXPECT_EQ(UnionHelpDataMgr::Instance()->GetMyHelpInfo(1), nullptr);
}

TEST_F(AllianceEconomy, PointsAndStockLimitAPurchase) {
  constexpr int kGoods = 1101302, kPrice = 80;
  // Gives the largest number the popup lets him buy, or 0 if it doesn't open. Points and stock are
  // set in the client alone. With the slider at its end the button shows the whole price, so 160
  // on it means 160 / 80 = 2 pieces.
  const auto offer = [&](int points, int item, int stock) {
    UnionDataMgr::Instance()->BasicData.SetPlayerScore(points);
    Tell(UnionReply::Stock, {Written<ItemsField>(Format("item_id: {0} count: {1}", item, stock))});
    Do(R"(try click "UnionShop Panel/ScrollView/LoopTool" )" + Column("UnionShop Panel/ScrollView", "Label").back());
    Do("advance 0.7");
    if (!IsOpen("UnionBuyItem Popup")) return 0;
    Do(R"(slide "UnionBuyItem Popup/Slider" 1)");
    const int most = std::stoi(Text("UnionBuyItem Popup/buyBtn")) / kPrice;
    // Closes the popup, or the next case would find it open and take it for its own.
    TapOutside();
    return most;
  };
  Tell(UnionNotifyPublic::SHOW_UNION_SHOP_PANEL);
  // 200 points would pay for two pieces, but the stock of 1 decides; with 9 in stock the points
  // do. Exactly 80 buys one, and 79 none.
  EXPECT_EQ(offer(kPrice * 5 / 2, kGoods, 1), 1);
  EXPECT_EQ(offer(kPrice * 5 / 2, kGoods, 9), 2);
  EXPECT_EQ(offer(kPrice, kGoods, 9), 1);
  EXPECT_EQ(offer(kPrice - 1, kGoods, 9), 0);
  EXPECT_EQ(offer(1000, kFood, 9), 0) << "it has no price";
}

TEST_F(AllianceEconomy, WhatIsSoldOutLeavesTheShelves) {
  constexpr int kGoods = 1101302;
  Tell(UnionNotifyPublic::SHOW_UNION_SHOP_PANEL);
  const int points = Points(), held = Held(kGoods);
  const size_t rows = Column("UnionShop Panel/ScrollView", "nameLbl").size();
  Click("UnionShop Panel/ScrollView/LoopTool", "80");
  Do(R"(slide "UnionBuyItem Popup/Slider" 1)");
  Click("UnionBuyItem Popup/buyBtn");
  // The slider's end takes the whole stock: 3 pieces at 80 make the 240 points below, and with
  // nothing left the row goes.
  EXPECT_EQ(Held(kGoods), held + 3);
  EXPECT_EQ(Points(), points - 240);
  EXPECT_EQ(Column("UnionShop Panel/ScrollView", "nameLbl").size(), rows - 1);
}

TEST_F(AllianceEconomy, OnlyGiftsThatCanBeTakenAreListed) {
  auto* gifts = UnionGiftDataCenter::Instance();
  const std::string list = "UnionGift Panel/Toggle/UnionGiftContainer/ScrollView";
  const int now = TimeDataMgr::Instance()->ServerTime();
  const auto gift = [&](int id, int endsIn, const char* more) {
    return "union_gift_items {" + Format("unique_id: {0} end_time: {1} {2}", id, now + endsIn, more) + "}";
  };
  // Gift 1 has been received, 2 has had 10 takers, 3 ends at this very moment and 4 has the
  // gift_id 99. Only 5 can be taken, hence the count of 1.
  const auto reply = Written<UnionGiftListResp>(
      gift(1, 900, "gift_id: 1 received_state: true") + gift(2, 900, "gift_id: 1 received_player_num: 10") +
      gift(3, 0, "gift_id: 1") + gift(4, 900, "gift_id: 99") + gift(5, 30, "gift_id: 1"));
  Tell(NotifyPublic::SHOW_UNION_GIFT_WIN);
  gifts->SetUnionGiftNum(reply.union_gift_items());
  EXPECT_EQ(gifts->GetUnionGiftNum(), 1);

  // Gift 1 comes back as one already received, which can still be looked at. It stands beside gift
  // 5 as LOOK, and stays when 5 runs out after its 30 seconds.
  gifts->UpdateGiftItem(reply.union_gift_items(0));
  Tell(NotifyPublic::UPDATE_UNION_GIFT_DATA);
  EXPECT_THAT(Column(list, "receiveRewardLbl"), ElementsAre("OPEN", "LOOK"));
  Do("skip 30");
  EXPECT_THAT(Column(list, "receiveRewardLbl"), ElementsAre("LOOK"));
  Click(list, "LOOK");
  EXPECT_TRUE(IsOpen("UnionGiftDetail Panel"));
  Do("check");
}

TEST_F(AllianceEconomy, AnAnonymousGiverIsMaskedButNotThoseWhoTake) {
  const auto share = [](const char* name, int gold) {
    return Written<ReceivedPlayerItem>(Format("received_player_name: \"{0}\" gold_num: {1}", name, gold));
  };
  // Ann gave the gift and took a share as well, so her name must be hidden among the takers too.
  // Column strips markup, so the [b] in the other name is seen only if the label treats it as
  // plain text.
  Tell(NotifyPublic::UPDATE_UNION_GIFT_DETAIL_WIN,
       CheckGiftVO{"Ann", 1, 2, true, {share("Ann", 30), share("[b]Bo", 20)}, 1});
  EXPECT_THAT(Column("UnionGiftDetail Panel", "playerNamelbl"), ElementsAre("Somebody", "[b]Bo"));
  EXPECT_THAT(Texts("UnionGiftDetail Panel"), testing::Not(HasSubstr("Ann")));
  EXPECT_THAT(Text("UnionGiftDetail Panel/middleSpr/remainGoldLbl"), testing::EndsWith(" 50"));
}

// Goes through three endings, a refusal, a withdrawal and running out of time, and publishes again
// after each. Wood is chosen only once, at the start, and must still be the choice in the fourth
// request.
TEST_F(AllianceEconomy, HoweverARequestEndedItCanBePublishedAgain) {
  OpenMarket();
  Click("MarketTradeWnd/SelectRes/grid/wood");
  Refuse(PublishAidResourceReq::ID);
  Click(kPublish);
  Acknowledge();
  Refuse(0);
  Click(kPublish);
  EXPECT_TRUE(Node("MarketTradeWnd/IngNode").activeSelf());
  const std::string own = "MarketTradeWnd/SCBG/ScrollView/table/selfNode/SelfItem";
  Click(own + "/FuncBtn");
  EXPECT_FALSE(Node(own).activeSelf());
  Click(kPublish);
  Do("skip 28810");
  EXPECT_FALSE(MarketProxy::Instance()->SelfPublishing());
  EXPECT_TRUE(Node("MarketTradeWnd/NoInfoTips").activeSelf());
  Click(kPublish);
  ASSERT_EQ(Sent<PublishAidResourceReq>().size(), 4u);
  EXPECT_EQ(Sent<PublishAidResourceReq>()[3].item_id(), kWood);
}

TEST_F(AllianceEconomy, ACaravanCarriesItsCapacityAndDeliversLessTax) {
  constexpr int kAlly = 4;
  const std::string window = "UnionResAssist Panel/Scroll View/";
  const auto slider = [&](int item) {
    return Format("{0}Sprite/SlidersScrollView/table/{1}/SliderContainer/Slider", window, item);
  };
  const auto slide = [&](int item, const char* to) { Do(Format("slide \"{0}\" {1}", slider(item), to)); };
  int64_t hisWood = 0;
  // The ally has wood of his own, so only the difference counts at the end.
  OnServer([&](Player& p) { hisWood = Resident(p.realm, kAlly).Count(kWood); });
  SetAttributes({{AttrID::TransportVol, 1000}, {AttrID::TransportTax, 1000}});  // a tenth
  MarketProxy::Instance()->Send_CastleInfoReq(kAlly);
  Do("advance 0.7");
  EXPECT_FALSE(TakesTaps("UnionResAssist Panel/BtnAssist"));
  EXPECT_EQ(Text(Format("{0}Sprite/SlidersScrollView/table/{1}/Num/lb", window, int(kWood))), "1.0K")
      << "until something is chosen, the caravan's room";
  slide(kWood, "0.9995");
  // 0.9995 of 1000 is cut to 999; a tenth off leaves 899.1, shown as 899.
  EXPECT_EQ(Text(Format("{0}ReceiverGets/scrollView/table/{1}/Num", window, int(kWood))), "899");
  // Asks for 1000, but beside 999 wood only 1 more fits, and 1 of 1000 puts the handle at 0.001.
  slide(kFood, "1");
  EXPECT_EQ(Text(window + "Rate/LabelLeft"), "Load: 1000/1000");
  EXPECT_FLOAT_EQ(Node(slider(kFood)).sliderValue(), 0.001f) << "the handle goes back to what fits";

  Click("UnionResAssist Panel/BtnAssist");
  std::vector<int> counts;
  // Kept in a variable because items() refers into it: looping straight over a temporary would
  // leave the reference dangling.
  const auto sent = Sent<AidResourceReq>();
  for (auto& goods : sent.at(0).items()) counts.push_back(goods.count());
  EXPECT_THAT(counts, ElementsAre(1, 999, 0, 0));
  EXPECT_FALSE(IsOpen("UnionResAssist Panel"));
  Do(Format("skip {0}", TradeDataMgr::Instance()->GetResAssistTime() + 2));
  OnServer([&](Player& p) {
    // SetAttributes reached only the client, so the server still counts with its own tax, and the
    // expected delivery must be worked out from that.
    const int tax = Attribute(p, AttrID::TransportTax);
    EXPECT_EQ(Resident(p.realm, kAlly).Count(kWood) - hisWood, 999 * (10000 - tax) / 10000);
  });
}

TEST_F(AllianceEconomy, ACaravanCanBeSentFromTheAllysCastleOnTheMap) {
  // Shared, because it travels as the body of the notification below.
  const auto place = std::make_shared<CurrentCoordinateVO>();
  int castleId = 0;
  OnServer([&](Player& p) {
    // What the test needs is copied out here, as the city belongs to the server's thread.
    const City& city = Resident(p.realm, 4).Of<City>();
    place->X = city.x, place->Y = city.y, castleId = city.castleId;
  });
  Click("MainUI Panel/ContainerBottom/Function/WorldBtn");
  Do("wait scene Map 10");
  Do("advance 4");
  // Brings the map to the castle before its tile is tapped.
  AppFacade::Instance()->SendNotification(MapNotifyPublic::TransmitCoordinate, place);
  Do("advance 4");
  Do(Format("tile {0} {1}", place->X, place->Y));
  Do("advance 1");
  Click("WorldMapPopupMenu Panel/Circle", "Trade");
  // One step is enough: the button for sending takes no taps while the caravan is empty.
  Click(Format("UnionResAssist Panel/Scroll View/Sprite/SlidersScrollView/table/{0}/SliderContainer/IncreaseBtn",
               int(kFood)));
  Click("UnionResAssist Panel/BtnAssist");
  ASSERT_EQ(Sent<AidResourceReq>().size(), 1u);
  EXPECT_EQ(Sent<AidResourceReq>()[0].castle_id(), castleId);
  EXPECT_FALSE(IsOpen("UnionResAssist Panel"));
}

}  // namespace
}  // namespace KorvGame
