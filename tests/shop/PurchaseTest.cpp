// A purchase is never lost and never granted twice.

#include "../OfferTest.h"
#include "login/sdk/OutsideStore.h"
#include "model/shop/Purchaser.h"
#include "model/shop/SubscribeProxy.h"
#include "protocol/Shop.pb.h"
#include "services/WebFeature.h"
#include "util/DataUtil.h"

namespace KorvGame {
namespace {

using testing::ElementsAre, testing::IsEmpty;

// Stands between the client and the two payment handlers: it notes every order and receipt, and
// can lose those of one path. The tests compare what the caller was told, what the store still
// holds unconfirmed and how much gold came.
class PurchaseTest : public OfferTest {
 protected:
  static constexpr int kSmallGold = 10200001, kMoreGold = 10200002, kSteward = 10600001;
  static constexpr const char *kOrderPath = "/payment/create_order", *kReceiptPath = "/payment/client_pay_result";

  PurchaseTest() {
    for (auto [path, posts] : {std::pair{kOrderPath, &orders}, {kReceiptPath, &receipts}})
      real[path] =
          Services::OnPost(path, [this, path = path, posts = posts](Services::Town& town, const Services::Json& ask) {
            // Noted before it may get lost, so the lists count what the client sent, not what the
            // server dealt with.
            posts->push_back(ask);
            // A lost request never reaches the real handler: the server does nothing and the
            // client gets an empty object.
            return deaf == path ? Services::Json::object() : real.at(path)(town, ask);
          });
  }
  ~PurchaseTest() override {
    // The wrappers hold this fixture's address, so they must be gone before it is.
    for (auto& [path, handler] : real) Services::OnPost(path, handler);
  }

  // The channel and country are set before the game is entered.
  void EnterOn(const char* channel, const char* country = "") {
    Settings::Set("Phone.Channel", channel);
    Settings::Set("Phone.Country", country);
    EnterCity();
  }
  // Returns without waiting for the outcome; each call back adds one entry to told, so its size
  // shows whether a caller was told twice.
  void Begin(int payId) {
    Purchaser::Instance()->Purchase(payId, [this](bool paid) { told.push_back(paid); });
  }
  // What a restart leaves of purchases: only what lies on the device and with the store.
  void RestartPurchaser() {
    Purchaser::Instance()->Object()->DestroyNow();
    Purchaser::Instance()->InitIAP();
    // Gives the new purchaser time to take up what is still pending.
    Do("advance 1");
  }
  void MendAll() {
    deaf.clear();
    // The silentId fault isn't among these; who sets it has to clear it himself.
    services().faults.orderCode = services().faults.receiptCode = services().faults.loseReceipts = 0;
    Settings::Set("Store.Pay", "ok");
  }
  static size_t Pending() { return Outside::PlatformStore().Unconfirmed().size(); }

  std::map<std::string, Services::PostHandler> real;
  std::string deaf;  // the path whose requests get lost
  std::vector<Services::Json> orders, receipts;
  std::vector<bool> told;
};

TEST_F(PurchaseTest, TheFirstPackOfGoldBringsMore) {
  EnterCity();
  const std::string pack = "ActivityMISCPanel/ChargeCoinWnd/scrollViewBg/scrollView/grid/ChargeCoinItem";
  Tap("MainUI Panel/ContainerTop/Gold");
  EXPECT_TRUE(IsShown(pack + "/firstLabel"));
  Tap(pack + "/BuyButton");
  AwaitRewards();
  ASSERT_EQ(orders.size(), 1u);
  EXPECT_EQ(orders[0]["pay_id"], kSmallGold);
  EXPECT_EQ(orders[0]["channel_id"], 1);
  ASSERT_EQ(receipts.size(), 1u);
  EXPECT_FALSE(receipts[0].contains("again"));
  // He starts with 500: the first pack brings 120, the second only 100.
  EXPECT_EQ(Held(), 620);
  EXPECT_FALSE(IsShown(pack + "/firstLabel"));
  Tap(pack + "/BuyButton");
  EXPECT_EQ(Held(), 720);
}

TEST_F(PurchaseTest, WhateverFailsTheGoodsComeOnceOrNothingIsPaid) {
  EnterCity();
  // Uses up the larger first pack, so that every case below can count on the same 100.
  Buy(kSmallGold);  // from now on it gives 100
  auto& faults = services().faults;
  // pending is what the store still holds after the fault, goods what has come after the repair
  // and a restart. Where a paid purchase is pending, the 100 must still come; where none is,
  // nothing may.
  const struct {
    const char* what;
    std::function<void()> fault;
    size_t pending;
    int goods;
  } cases[] = {
      {"order refused", [&] { faults.orderCode = 12; }, 0, 0},
      {"order lost", [&] { deaf = kOrderPath; }, 0, 0},
      {"store fails", [] { Settings::Set("Store.Pay", "fail"); }, 0, 0},
      {"cancelled", [] { Settings::Set("Store.Pay", "cancel"); }, 0, 0},
      {"deferred", [] { Settings::Set("Store.Pay", "defer"); }, 0, 0},
      {"receipt lost", [&] { deaf = kReceiptPath; }, 1, 100},
      {"reply lost", [&] { faults.loseReceipts = 1; }, 1, 100},
      {"not now", [&] { faults.receiptCode = 4000; }, 1, 100},
      {"ignored", [&] { faults.receiptCode = 3305; }, 1, 100},
      {"refused for good", [&] { faults.receiptCode = 5001; }, 0, 0},
  };
  for (const char* store : {"GooglePlay", "one whose receipts name no order"})
    for (auto& c : cases) {
      SCOPED_TRACE(std::string(c.what) + ", " + store);
      Settings::Set("Store.Name", store);
      const int before = Held();
      told.clear(), receipts.clear();
      c.fault();
      Begin(kSmallGold);
      Do("advance 0.5");
      // Even who has paid hears false at first, as his goods aren't there yet.
      EXPECT_THAT(told, ElementsAre(false));
      EXPECT_EQ(Pending(), c.pending);

      Purchaser::Instance()->Object()->DestroyNow();  // with the posts that it would repeat
      // Only now, with the old purchaser gone: otherwise it could finish the purchase itself and
      // the restart would prove nothing.
      MendAll();
      RestartPurchaser();
      EXPECT_EQ(Held() - before, c.goods);
      EXPECT_EQ(Pending(), 0u);
      if (!c.pending) continue;
      // The repeated receipt must name the order of the first one, whichever store it is, and is
      // marked as a repeat.
      EXPECT_EQ(receipts.back()["order_id"], receipts.front()["order_id"]);
      EXPECT_EQ(receipts.back()["again"], "ReissueOrder");
    }
}

TEST_F(PurchaseTest, WheneverTheClientEndsTheGoodsComeOnceOrNothingIsPaid) {
  EnterCity();
  Buy(kSmallGold);  // from now on it gives 100
  // Counts every payment since the start, so the rounds below compare two counts.
  const auto payments = [] {
    return std::ranges::count_if(Outside::Calls(), [](auto& call) { return call.starts_with("Store Pay"); });
  };
  for (const char* store : {"GooglePlay", "one whose receipts name no order"}) {
    Settings::Set("Store.Name", store);
    std::set<int> outcomes;
    // The first store's last answer would otherwise end the loop for the second before it begins.
    told.clear();
    // Ends the client after 0, 1, 2 and more frames, so that each step of a purchase is cut off
    // once, until a round is long enough for the answer to arrive.
    for (int frames = 0; told.empty(); ++frames) {  // until one gets through
      SCOPED_TRACE(Format("after {0} frames, {1}", frames, store));
      // Keeps the loop from running for ever if no answer comes.
      ASSERT_LT(frames, 30);
      const int before = Held(), paidBefore = payments();
      Begin(kSmallGold);
      for (int i = 0; i < frames; ++i) Frames();
      RestartPurchaser();
      EXPECT_EQ(Held() - before, 100 * (payments() - paidBefore));
      EXPECT_EQ(Pending(), 0u);
      outcomes.insert(Held() - before);
    }
    // Both must have occurred: an end before the payment and one after it. Otherwise the rounds
    // missed one side.
    EXPECT_THAT(outcomes, ElementsAre(0, 100));
  }
}

TEST_F(PurchaseTest, AFailedPostIsRepeatedAndItsCallerToldOnce) {
  EnterCity();
  deaf = kOrderPath;
  Begin(kSmallGold);
  Do("advance 6");
  // The first post and 51 repeats, yet the caller hears a single false.
  EXPECT_EQ(orders.size(), 52u);
  EXPECT_THAT(told, ElementsAre(false));

  // Nobody wants to hear any more that an order was refused which he has long given up.
  Begin(kSmallGold);
  Frames(3);
  EXPECT_THAT(told, ElementsAre(false, false));
  deaf.clear();
  // The repeats now get through and are refused, which must not open a message.
  services().faults.orderCode = 12;
  Do("advance 1");
  EXPECT_FALSE(UIMgr::Instance()->Find("MessageBoxNoTitle"));
}

TEST_F(PurchaseTest, OthersDontDisturbThePurchaseUnderWay) {
  EnterCity();
  services().faults.receiptCode = 4000;
  // Leaves a paid pack pending whose receipt is sent again below, while another purchase runs.
  Buy(kMoreGold);
  MendAll();
  orders.clear();

  std::vector<bool> first;
  Purchaser::Instance()->StartReissueOrder();
  Purchaser::Instance()->Purchase(kSmallGold, [&](bool paid) { first.push_back(paid); });
  Begin(kMoreGold), Begin(kSteward);
  // While the first purchase is under way, others are turned down at once.
  EXPECT_THAT(told, ElementsAre(false, false));
  // Goes frame by frame and stops as soon as the old receipt has had an effect, so the next line
  // looks before the new purchase is finished.
  for (int frame = 0; frame < 60 && Pending() == 1 && Held() == 500; ++frame) Frames();
  EXPECT_THAT(first, IsEmpty()) << "told by the old receipt";
  Do("advance 1");
  EXPECT_THAT(first, ElementsAre(true));
  // Neither the repeated receipt nor the two that were turned down made an order.
  EXPECT_EQ(orders.size(), 1u);
  // The start, the old pack and the small one with its first bonus.
  EXPECT_EQ(Held(), 500 + 600 + 120);
}

TEST_F(PurchaseTest, AnotherPlayersReceiptWaitsForHim) {
  Settings::Set("GameLogin", "Login");
  Start();
  Do("enter anna");
  services().faults.receiptCode = 4000;
  Buy(kSmallGold);
  MendAll();
  // From here on any receipt in the list was sent after the change of player.
  receipts.clear();
  Do("enter bert");
  EXPECT_THAT(receipts, IsEmpty());
  Do("enter anna");
  Do("advance 1");
  EXPECT_EQ(Held(), 620);
  EXPECT_EQ(Pending(), 0u);
}

TEST_F(PurchaseTest, ASubscriptionThatIsNotAnsweredStaysPending) {
  EnterCity();
  // The server leaves this request unanswered, so the client has to give up by itself.
  services().faults.silentId = PB::Proto::SubcribeResultSubmitReq::ID;
  Begin(kSteward);
  Do("advance 1");
  OnServer([](Services::Player& p) {
    PB::Proto::SubcribeResultSubmitResp late;
    // An answer for a different order must not settle this one.
    late.set_json_ret(R"({"order_id":"an earlier one","code":"0"})");
    p.Push(late);
  });
  EXPECT_THAT(told, IsEmpty());
  Do("advance 10");
  EXPECT_THAT(told, ElementsAre(false));
  // The caller was told false, but the paid subscription stays with the store until a restart
  // brings it to the server.
  EXPECT_EQ(Pending(), 1u);
  services().faults.silentId = 0;
  RestartPurchaser();
  Do("advance 10");
  EXPECT_EQ(Pending(), 0u);
  EXPECT_TRUE(SubscribeProxy::Instance()->HasBuyAll());
}

TEST_F(PurchaseTest, TheStewardLeavesAfterHisWeekAndCanBeHiredAgain) {
  EnterCity();
  for (int week = 0; week < 2; ++week) {
    Begin(kSteward);
    // A week has 604800 seconds: after about 604002 he is still there, after about 605003 he is
    // gone.
    Do("advance 1"), Do("skip 604000"), Do("advance 1");
    EXPECT_TRUE(SubscribeProxy::Instance()->HasBuyAll());
    Do("skip 1000"), Do("advance 1");
    EXPECT_FALSE(SubscribeProxy::Instance()->HasBuyAll());
  }
}

TEST_F(PurchaseTest, TheCarriersBuildAsksHowToPay) {
  EnterOn("BluePay", "ID");
  const std::string list = "SelectChannel Panel/Area/List";
  Begin(kMoreGold);
  Frames(2);
  // The larger pack has five ways to pay; the small one below has a sixth.
  EXPECT_EQ(RowsOf(list).size(), 5u);
  Do("tap 360 40");
  Begin(kSmallGold);
  Frames(2);
  UIMgr::Instance()->PopUI(UIMgr::Instance()->Find("SelectChannel Panel"), UIMgr::Layer::UI);
  // Closing the window counts as giving up, by a tap beside it or from code.
  EXPECT_THAT(told, ElementsAre(false, false));

  Frames(2);
  Begin(kSmallGold);
  Frames(2);
  ASSERT_EQ(RowsOf(list).size(), 6u);
  EXPECT_EQ(Node(list).gameObject()->Children().back()->LocalPosition(), Vec3(220, -180, 0));
  Do("click \"" + list + "\" \"Text message\"");
  Do("advance 0.3");
  EXPECT_THAT(Do("texts"), testing::HasSubstr("Anda mengkonfirmasi pembayaran 18000 IDR"));
  // No order is made before he has agreed to the price.
  EXPECT_THAT(orders, IsEmpty());
  Do("click MessageBoxNoTitleTwoButton OK");
  Do("advance 1");
  EXPECT_EQ(told.size(), 3u);
  // Paid this way, the gold comes without any receipt or subscription request from the client.
  EXPECT_THAT(receipts, IsEmpty());
  EXPECT_THAT(Sent<PB::Proto::SubcribeResultSubmitReq>(), IsEmpty());
  EXPECT_EQ(Held(), 620);
}

TEST_F(PurchaseTest, WhoWasToldThatNothingWasBoughtIsNotCharged) {
  EnterOn("BluePay", "ID");
  // Counts both ways of paying, through the store and through the phone.
  const auto payments = [] {
    return std::ranges::count_if(Outside::Calls(), [](auto& call) {
      return call.starts_with("Store Pay") || call.starts_with("Phone startPaying");
    });
  };
  const auto buyBy = [this](const std::string& method) {
    Begin(kSmallGold);
    Frames(2);
    Do("click \"SelectChannel Panel/Area/List\" \"" + method + "\"");
    // Only this way asks for a confirmation first.
    if (method == "Text message") Do("click MessageBoxNoTitleTwoButton OK");
    Do("advance 0.2");
  };
  for (const char* method : {"Store", "Text message"}) {
    SCOPED_TRACE(method);
    const int before = payments();
    told.clear();
    deaf = kOrderPath;
    // Three orders get lost and he is told false each time, while the client goes on repeating
    // them.
    for (int tap = 0; tap < 3; ++tap) buyBy(method);
    EXPECT_THAT(told, ElementsAre(false, false, false));
    MendAll();  // and the orders come for which it asks again and again
    buyBy(method);
    Do("advance 2");
    // The answers to the three abandoned orders arrive late and must not start a payment; only the
    // fourth tap may.
    EXPECT_EQ(payments() - before, 1);
  }
}

TEST_F(PurchaseTest, TheHostsBillingIsAskedAgainAndConsumedOnce) {
  EnterOn("CafeBazaar");
  auto consumed = [] {
    return std::ranges::count_if(Outside::Calls(), [](auto& call) { return call.starts_with("Phone Consume"); });
  };
  services().faults.receiptCode = 6101;
  Begin(kSmallGold);
  Do("advance 1");
  EXPECT_THAT(told, ElementsAre(false));
  // Consuming before the server has granted the goods would leave nothing to ask again with.
  EXPECT_EQ(consumed(), 0);
  MendAll();
  // No restart here: the running client asks again by itself.
  Do("advance 10");
  EXPECT_EQ(consumed(), 1);
  EXPECT_EQ(Held(), 620);

  Settings::Set("Phone.Pay", "fail");
  Begin(kSmallGold);
  Do("advance 1");
  Settings::Set("Phone.Pay", "ok");
  Begin(kSteward);
  Do("advance 1");
  // The late success of the first purchase isn't told again, and the second failed, so only the
  // subscription adds true and a second consumption.
  EXPECT_THAT(told, ElementsAre(false, false, true));
  EXPECT_EQ(consumed(), 2);
}

TEST(StorePriceTest, OnlyTheNumberIsScaled) {
  // The result comes from the micros, not from the text: 4.996 doubled is 9.992 and shows as 9.99,
  // where the text's 4.99 would give 9.98. The currency keeps its place and 37.5 its single
  // decimal. For "Y99" the result 148.5 no longer fits a price without decimals, so it is written
  // with the currency code and two of them.
  const struct {
    int64_t micros;
    const char* text;
    int percent;
    const char* scaled;
  } cases[] = {{4'990'000, "US$4.99", 200, "US$9.98"},
               {4'996'000, "4.99 kr", 200, "9.99 kr"},
               {12'500'000, "12.5 zl", 300, "37.5 zl"},
               {99'000'000, "Y99", 150, "XYZ 148.50"}};
  for (auto& c : cases) EXPECT_EQ(Purchaser::ScalePrice({"", false, "", c.micros, c.text, "XYZ"}, c.percent), c.scaled);
}

}  // namespace
}  // namespace KorvGame
