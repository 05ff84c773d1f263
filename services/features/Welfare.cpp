// The welfare centre: what is free once a day, cards, the fund, packs that are sold once or for a feast, and rewards
// for buying.

#include <set>

#include "config/records/WelfareRecords.pb.h"
#include "protocol/Session.pb.h"
#include "protocol/Welfare.pb.h"
#include "services/Activities.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Purchases.h"
#include "services/Rules.h"
#include "services/Tables.h"
#include "services/Work.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;

// Decides which welfare offers a player may buy or collect, and keeps what he has had in
// WelfareState. A purchase passes through OnPack, where one function says whether the pack is open
// to him and another gives it, and through OnPaid, where CountPurchase adds it to the totals.
// Claims check a freshly built view of the offer, record the claim, give the goods and, after the
// answer, push the new count of uncollected gifts. The part named today is emptied each day, while
// the rest lasts.
constexpr int kWelfareDay = 86400;
constexpr int kOffersLast = 7 * kWelfareDay;  // the top-up and the feast, from the day he came

using Present = std::initializer_list<std::pair<int, int>>;
// Present only points at its pairs. As constants of the namespace these two keep their pairs for
// the whole run, so passing them by value is cheap and leaves nothing dangling.
const Present kSignInPresent{{kGold, 10}, {1101301, 2}, {1101101, 1}}, kFreeDeal{{1101102, 2}, {1101311, 1}};
// The castle's level, and its gold.
constexpr std::pair<int, int> kFundSteps[] = {{1, 300}, {5, 600}, {8, 1000}, {12, 1600}, {15, 2500}};

// What sits in today comes back with each new day; the cards, packs, fund and top-ups outside it
// do not.
struct WelfareState {
  struct Today {
    bool hasSignedIn = false, hasFreeDeal = false;
    std::set<int> drawnCards, collectedTiers;
    // How many super gifts were bought today at each price, while superGifts counts them at all
    // prices.
    std::map<int, int> superGiftsByPrice;
    int superGifts = 0;
  } today;
  // A card's id with the second it ends, and a feast pack's id with the number bought.
  std::map<int, int> cardEnds, feastPacks;
  bool hasFirstPack = false, hasFund = false, hasSeenFund = false;
  std::set<int> collectedFund, collectedTopUps;
  int toppedUp = 0;
};

WelfareState& WelfareOf(Player& p) {
  return p.Of<WelfareState>();
}

bool DoOffersRun(Player& p) {
  // The end itself is excluded: exactly 604800 seconds after madeAt the offers are over.
  return p.Now() < p.madeAt + kOffersLast;
}

// ---- how he stands ----

template <class Push>
Push PresentPush(Present present, bool isDrawn) {
  Push push;
  push.set_isdraw(isDrawn);
  for (auto [item, count] : present) AddTo(push.mutable_items(), item, count);
  return push;
}

MonthCardInfo CardOf(Player& p, int id) {
  MonthCardInfo card;
  card.set_id(id);
  card.set_is_draw(WelfareOf(p).today.drawnCards.count(id));
  // Despite its name the field carries the time the card ends, not the time left. A card he never
  // had gets 0, which counts as long expired.
  card.set_remain_time(WelfareOf(p).cardEnds[id]);
  return card;
}

bool CanDraw(Player& p, const MonthCardInfo& card) {
  return !card.is_draw() && p.Now() < card.remain_time();
}

GrowthFundItem FundStep(Player& p, int id) {
  // Ids start at 1 and the steps at index 0. The id can come straight from a request, so the range
  // is checked before it is used as an index.
  Require(id >= 1 && id <= int(std::size(kFundSteps)));
  GrowthFundItem step;
  step.set_id(id);
  step.set_is_received(WelfareOf(p).collectedFund.count(id));
  step.set_need_castle_lv(kFundSteps[id - 1].first);
  AddTo(step.mutable_rewards(), kGold, kFundSteps[id - 1].second);
  // The second reward grows with the step: step 3 needs castle level 8 and gives 1000 gold, six of
  // this item and one of the next.
  AddTo(step.mutable_rewards(), 1101302, 2 * id);
  AddTo(step.mutable_rewards(), 1101117, 1);
  return step;
}

bool CanCollect(Player& p, const GrowthFundItem& step) {
  return WelfareOf(p).hasFund && !step.is_received() && p.Of<City>().Level(BuildType::Castle) >= step.need_castle_lv();
}

SingleBill BillOf(Player& p, const RechargeAccumulativePB& tier) {
  auto& today = WelfareOf(p).today;
  // A tier with the price -1 counts the day's super gifts of every price, any other tier only
  // those of its own.
  const int count = tier.cny() == -1 ? today.superGifts : today.superGiftsByPrice[tier.cny()];
  SingleBill bill;
  bill.set_id(tier.id());
  // The state is 0 while too few are bought, 1 when the reward can be collected and 2 once it has
  // been. For a tier of three, the third purchase turns 0 into 1.
  bill.set_state(today.collectedTiers.count(tier.id()) ? 2 : count >= tier.number());
  bill.mutable_prop()->set_num(count);
  bill.mutable_prop()->set_max(tier.number());
  return bill;
}

bool CanCollect(Player& p, const PurchaseGoldRewardsPB& tier) {
  // Tiers not collected before the offers end are lost, however much he topped up.
  return DoOffersRun(p) && WelfareOf(p).toppedUp >= tier.cumulantgold() &&
         !WelfareOf(p).collectedTopUps.count(tier.id());
}

// ---- telling him ----

void TellPresents(Player& p) {
  p.Push(PresentPush<SignInDailyPush>(kSignInPresent, WelfareOf(p).today.hasSignedIn));
  p.Push(PresentPush<FreeDailyDealPush>(kFreeDeal, WelfareOf(p).today.hasFreeDeal));
}

void TellCard(Player& p, int id) {
  MonthCardBuyPush push;
  *push.mutable_month_card() = CardOf(p, id);
  p.Push(push);
}

void TellBill(Player& p, const RechargeAccumulativePB& tier) {
  SingleBillPush push;
  *push.mutable_bill() = BillOf(p, tier);
  p.Push(push);
}

void TellTopUp(Player& p) {
  GoldAccumutedTopUpPush push;
  push.set_is_start(DoOffersRun(p));
  push.set_cumulative_num(WelfareOf(p).toppedUp);
  Begin(push.mutable_progress(), p.madeAt, kOffersLast);
  // The field tells whether some tier is waiting to be collected, not whether one already was.
  push.set_is_received(std::ranges::any_of(Table<PurchaseGoldRewardsData>().purchasegoldrewardspb(),
                                           [&](auto& tier) { return CanCollect(p, tier); }));
  for (int id : WelfareOf(p).collectedTopUps) push.add_already_receiveds(id);
  p.Push(push);
}

void TellFeast(Player& p) {
  FestivalSuperGiftPush push;
  Begin(push.mutable_progress(), p.madeAt, kOffersLast);
  for (auto& row : Table<FestivalGiftData>().festivalgiftpb()) {
    // The table also holds packs of other types, such as those sold on feast days, which don't
    // belong in this window.
    if (row.gifttype() != int(PurchaseType::FestivalSuperGift)) continue;
    auto* bought = push.add_buy_num_lst();
    bought->set_f1(row.id());
    bought->set_f2(WelfareOf(p).feastPacks[row.id()]);
  }
  // Once the offers have ended nothing is sent.
  if (DoOffersRun(p)) p.Push(push);
}

void TellBuildersGift(Player& p) {
  SecondGiftPush push;
  push.set_buy_second_gift(p.Of<City>().hasGift);
  push.set_buy_second_effect(p.Of<City>().hasGift);
  p.Push(push);
}

void TellUncollected(Player& p) {
  auto& welfare = WelfareOf(p);
  // Each present not yet taken adds one, so these two give 0, 1 or 2.
  int count = !welfare.today.hasSignedIn + !welfare.today.hasFreeDeal;
  for (auto [id, end] : welfare.cardEnds) count += CanDraw(p, CardOf(p, id));
  // FundStep is asked for each id from 1, and CanCollect refuses them all without the fund, so the
  // steps add nothing until it is bought.
  for (int id = 1; id <= int(std::size(kFundSteps)); ++id) count += CanCollect(p, FundStep(p, id));
  for (auto& tier : Table<RechargeAccumulativeData>().rechargeaccumulativepb()) count += BillOf(p, tier).state() == 1;
  UnclaimedGiftNumPush push;
  push.set_num(count);
  p.Push(push);
}

// ---- buying ----

void GiveOneTimePack(Player& p, int id, GiftPush& push) {
  // The pack's type in the push picks which flag is set below, and that flag closes the pack to
  // him. The builder's flag belongs to City, the first pack's to WelfareState.
  Grant(p, RowOf(Table<FirstRechargeData>().firstrechargepb(), id).giftreward().items(),
        push.mutable_rewards()->mutable_items());
  (push.type() == int(PurchaseType::FirstRecharge) ? WelfareOf(p).hasFirstPack : p.Of<City>().hasGift) = true;
}

// A card ends at midnight, so that it has as many draws as days.
void GiveCard(Player& p, int id, GiftPush& push) {
  const auto& card = RowOf(Table<MonthCardData>().monthcardpb(), id);
  Grant(p, card.reward().items(), push.mutable_rewards()->mutable_items());
  int& end = WelfareOf(p).cardEnds[id];
  // Counting starts at today's midnight, or at the old end if that is later. Bought at second
  // 90000, a card of 30 days ends at 86400 + 30 * 86400 = 2678400, and today's draw is the first
  // of the 30.
  end = std::max(end, p.Now() / kWelfareDay * kWelfareDay) + card.time() * kWelfareDay;
}

bool IsFeastPackLeft(Player& p, int id) {
  // An unknown id has no row and counts as sold out.
  const auto* row = FindRow(Table<FestivalGiftData>().festivalgiftpb(), id);
  return row && WelfareOf(p).feastPacks[id] < row->numlimit();
}

void GiveFeastPack(Player& p, int id, GiftPush& push) {
  Grant(p, RowOf(Table<FestivalGiftData>().festivalgiftpb(), id).giftreward().items(),
        push.mutable_rewards()->mutable_items());
  // No daily reset touches this count, so the limit holds for good.
  ++WelfareOf(p).feastPacks[id];
}

void CountPurchase(Player& p, const PaymentPB& product) {
  auto& welfare = WelfareOf(p);
  const auto type = PurchaseType(product.producttype());
  if (type == PurchaseType::CityBuildGift) TellBuildersGift(p);
  if (type == PurchaseType::MonthCard) TellCard(p, product.id());
  if (type == PurchaseType::FestivalSuperGift) TellFeast(p);
  // Top-ups after the offers' end no longer add to the sum.
  if (type == PurchaseType::ChargeCoin && DoOffersRun(p)) {
    welfare.toppedUp += RowOf(Table<RechargeGoldData>().pbs(), product.id()).giftreward().count();
    TellTopUp(p);
  }
  if (type == PurchaseType::SuperGift) {
    // Only the leading whole number is read: "30.00" gives 30. It must equal the cny of a tier to
    // count towards it.
    const int price = std::atoi(product.cny().c_str());
    // Both counts rise before any bill is told, since BillOf reads them. Only the tiers this
    // purchase moved are pushed.
    ++welfare.today.superGifts, ++welfare.today.superGiftsByPrice[price];
    for (auto& tier : Table<RechargeAccumulativeData>().rechargeaccumulativepb())
      if (tier.cny() == -1 || tier.cny() == price) TellBill(p, tier);
  }
  // This comes last, as the purchase may just have made a card, a fund step or a tier collectable.
  TellUncollected(p);
}

const Feature welfarePacks([] {
  using enum PurchaseType;
  OnPack(FirstRecharge, {[](Player& p, int) { return !WelfareOf(p).hasFirstPack; }, GiveOneTimePack});
  OnPack(CityBuildGift, {[](Player& p, int) {
                           return !p.Of<City>().hasGift &&
                                  p.Of<City>().Level(BuildType::Castle) <= Number("buid_reduce_lv_condition");
                         },
                         GiveOneTimePack});
  // Open again from the very second at which CanDraw starts to refuse, so a running card can't be
  // bought twice.
  OnPack(MonthCard, {[](Player& p, int id) { return CardOf(p, id).remain_time() <= p.Now(); }, GiveCard});
  OnPack(GrowthFund, {[](Player& p, int) { return !WelfareOf(p).hasFund; },
                      [](Player& p, int, GiftPush&) { WelfareOf(p).hasFund = true; }});
  OnPack(FestivalSuperGift,
         {[](Player& p, int id) { return DoOffersRun(p) && IsFeastPackLeft(p, id); }, GiveFeastPack});
  // These packs share the table and the counts of the other feast packs, but are sold on the days
  // of the feast and not in his first week.
  OnPack(ChristmasKeyGift,
         {[](Player& p, int id) { return FeastDay(p.realm) && IsFeastPackLeft(p, id); }, GiveFeastPack});
  OnPaid(CountPurchase);
});

// ---- collecting ----

void CollectPresent(Player& p, bool& isDrawn, Present present) {
  // The flag is set and its old value tested in one step, so a second claim on the same day is
  // refused before anything is given.
  Require(!std::exchange(isDrawn, true), kGone);
  for (auto [item, count] : present) p.Give(item, count);
  p.AfterAnswer(TellUncollected);
}

const Feature welfareClaims([] {
  On([](Player& p, const SignInDailyDrawReq&, SignInDailyDrawResp&) {
    CollectPresent(p, WelfareOf(p).today.hasSignedIn, kSignInPresent);
  });
  On([](Player& p, const FreeDailyDealDrawReq&, FreeDailyDealDrawResp&) {
    CollectPresent(p, WelfareOf(p).today.hasFreeDeal, kFreeDeal);
  });
  On([](Player& p, const MonthCardDrawReq& ask, MonthCardDrawResp& answer) {
    const auto& card = RowOf(Table<MonthCardData>().monthcardpb(), ask.month_card_id());
    // The card must still run and must not have been drawn today.
    Require(CanDraw(p, CardOf(p, card.id())), kGone);
    WelfareOf(p).today.drawnCards.insert(card.id());
    p.Give(kGold, card.gold());
    answer.set_id(card.id());
    AddTo(answer.mutable_items(), kGold, card.gold());
    p.AfterAnswer(TellUncollected);
  });

  On([](Player& p, const FreshGrowthFundReq&, FreshGrowthFundResp& answer) {
    answer.set_is_buy(WelfareOf(p).hasFund);
    // The reminder shows until he buys the fund or opens its window, which ReadGrowthFundReq
    // records.
    answer.set_is_buy_remind(!WelfareOf(p).hasFund && !WelfareOf(p).hasSeenFund);
    for (int id = 1; id <= int(std::size(kFundSteps)); ++id) *answer.add_items() = FundStep(p, id);
  });
  On([](Player& p, const ReadGrowthFundReq&, ReadGrowthFundResp&) { WelfareOf(p).hasSeenFund = true; });
  On([](Player& p, const ClaimFreshReq& ask, ClaimFreshResp& answer) {
    const auto step = FundStep(p, ask.id());
    Require(CanCollect(p, step), kGone);
    WelfareOf(p).collectedFund.insert(step.id());
    for (auto& reward : step.rewards()) p.Give(reward.item_id(), reward.count());
    answer.set_id(step.id());
    p.AfterAnswer(TellUncollected);
  });

  On([](Player& p, const SingleBillActReq&, SingleBillActResp& answer) {
    for (auto& tier : Table<RechargeAccumulativeData>().rechargeaccumulativepb()) *answer.add_items() = BillOf(p, tier);
    answer.set_today_buy_count(WelfareOf(p).today.superGifts);
  });
  On([](Player& p, const SingleBillClaimReq& ask, SingleBillClaimResp&) {
    const auto& tier = RowOf(Table<RechargeAccumulativeData>().rechargeaccumulativepb(), ask.id());
    Require(BillOf(p, tier).state() == 1, kGone);
    WelfareOf(p).today.collectedTiers.insert(tier.id());
    Grant(p, tier.reward().items());
    // The row belongs to the table and not to this handler, so the reference still holds when the
    // function runs after the answer.
    p.AfterAnswer([&tier](Player& p) { TellBill(p, tier), TellUncollected(p); });
  });
  On([](Player& p, const GoldAccumutedTopUpDrawReq& ask, GoldAccumutedTopUpDrawResp& answer) {
    const auto& tier = RowOf(Table<PurchaseGoldRewardsData>().purchasegoldrewardspb(), ask.task_id());
    Require(CanCollect(p, tier), kGone);
    WelfareOf(p).collectedTopUps.insert(tier.id());
    Grant(p, tier.rewards().items(), answer.mutable_items());
    p.AfterAnswer([](Player& p) { TellTopUp(p), TellUncollected(p); });
  });
});

const Feature welfareDays([] {
  OnEnterAnswer([](Player& p, EnterGameServerResp& answer) {
    answer.set_has_first_pay(WelfareOf(p).hasFirstPack);
    // Each step enters the set once, so equal sizes mean that all have been collected.
    answer.set_finished_growth_fund(WelfareOf(p).collectedFund.size() == std::size(kFundSteps));
    // This compares calendar days, not 24 hours: for a player made ten minutes before midnight it
    // turns false ten minutes later.
    answer.set_is_one_day(p.madeAt / kWelfareDay == p.Now() / kWelfareDay);
  });
  // Not sooner: the client lists its cards only after entering, and the builder's gift may open a window.
  OnSceneReady([](Player& p) {
    MonthCardBuyLstPush cards;
    for (auto [id, end] : WelfareOf(p).cardEnds) *cards.add_month_card_lst() = CardOf(p, id);
    p.Push(cards);
    TellPresents(p), TellTopUp(p), TellFeast(p), TellUncollected(p), TellBuildersGift(p);
  });
  OnNewPlayer([](Player& p) { p.After(kOffersLast, TellTopUp); });  // or its entry would stay, at 00:00:00
  OnDeed([](Player& p, Deed deed, int64_t, int) {
    // A finished building may be the castle, whose level opens steps of the fund. Without the fund
    // no building can change the count.
    if (deed == Deed::Built && WelfareOf(p).hasFund) TellUncollected(p);
  });
  OnNewDay([](Player& p) {
    // Emptied before anything is told, so that presents and cards show as not yet drawn and super
    // gifts count from 0.
    WelfareOf(p).today = {};
    TellPresents(p);
    for (auto [id, end] : WelfareOf(p).cardEnds)
      if (end >= p.Now()) TellCard(p, id);
    TellUncollected(p);
  });
});

}  // namespace
}  // namespace KorvGame::Services
