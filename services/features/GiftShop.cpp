// The gift shop's packs (gold, those of the day, super gifts) and the subscriptions.

#include <set>

#include "services/Lord.h"
#include "services/Purchases.h"
#include "services/Rules.h"
#include "services/Tables.h"
#include "services/Work.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;

// ever and today take the ids of all products paid for, whatever their kind; readers pick theirs
// out by looking the ids up in a table. subscriptions holds only those still running.
struct BoughtPacks {
  std::set<int> ever, today;
  std::set<int> subscriptions;
  int mysteriousSince = 0;  // his first purchase brings it
};
constexpr int kMysteriousSeconds = 3600, kSubscriptionSeconds = 7 * 86400;

bool IsMysteriousOffered(Player& p) {
  const auto& bought = p.Of<BoughtPacks>();
  // The offer ends with the hour or with its purchase, whichever is first, and does not come back,
  // since mysteriousSince is set once.
  return p.Now() < bought.mysteriousSince + kMysteriousSeconds && !bought.ever.count(GiftId::MysteriousGift);
}

void SetGift(GiftState* gift, int id, bool isBought) {
  gift->set_id(id);
  gift->set_is_buy(isBought);
}

void SetMysterious(Player& p, GiftState* gift, Progress* time) {
  // Can say not bought without looking: it is called only when the offer begins or while
  // IsMysteriousOffered holds.
  SetGift(gift, GiftId::MysteriousGift, false);
  Begin(time, p.Of<BoughtPacks>().mysteriousSince, kMysteriousSeconds);
}

// Each level opens the next.
bool IsSuperGiftOffered(Player& p, int id) {
  const auto& rows = Table<SuperGiftData>().pbs();
  const SuperGiftPB* gift = FindRow(rows, id);
  const auto& bought = p.Of<BoughtPacks>();
  // A pack can be bought once a day. Level 1 is open to everybody; level 3 needs one of the same
  // type at level 2 or above, bought at any time. An id that is not in the table is not offered.
  return gift && !bought.today.count(id) && (gift->lv() == 1 || std::ranges::any_of(rows, [&](auto& row) {
                                               return row.type() == gift->type() && row.lv() >= gift->lv() - 1 &&
                                                      bought.ever.count(row.id());
                                             }));
}

// List is either the push or the answer, which both carry the ids in alive_ids.
template <class List>
List SubscriptionsOf(Player& p) {
  List list;
  for (int id : p.Of<BoughtPacks>().subscriptions) list.add_alive_ids(id);
  return list;
}

void TellSubscriptions(Player& p) {
  p.Push(SubscriptionsOf<SubcribeChangePush>(p));
  // The subscriptions add to the attributes, so those have to be told whenever the list changes.
  TellAttributes(p);
}

// Gives each kind of pack two functions: whether the player may have it now, and what he gets for
// it.
void SetUpPacks() {
  OnPack(PurchaseType::ChargeCoin, {[](Player&, int) { return true; },
                                    [](Player& p, int id, GiftPush& push) {
                                      const auto& row = RowOf(Table<RechargeGoldData>().pbs(), id);
                                      // The extra gold is for the first purchase of this row: with
                                      // 500 and 100 extra he gets 600 once and 500 later. This
                                      // holds only if the id enters ever after this has run.
                                      const int gold =
                                          row.giftreward().count() +
                                          (p.Of<BoughtPacks>().ever.count(id) ? 0 : row.extragiftreward().count());
                                      p.Give(kGold, gold);
                                      AddTo(push.mutable_rewards()->mutable_items(), kGold, gold);
                                    }});
  OnPack(PurchaseType::DailyGift, {[](Player& p, int id) {
                                     // Of the ids that IsMysteriousGift accepts just one is on
                                     // offer, and only within its hour. All others can be had once
                                     // a day.
                                     return IsMysteriousGift(id)
                                                ? id == GiftId::MysteriousGift && IsMysteriousOffered(p)
                                                : !p.Of<BoughtPacks>().today.count(id);
                                   },
                                   [](Player& p, int id, GiftPush& push) {
                                     const auto& row = RowOf(Table<DiscountsGiftDailyData>().pbs(), id);
                                     Grant(p, row.giftreward().items(), push.mutable_rewards()->mutable_items());
                                     // Any running subscription adds the second reward, whichever
                                     // it is.
                                     if (!p.Of<BoughtPacks>().subscriptions.empty())
                                       Grant(p, row.givereward().items(), push.mutable_rewards()->mutable_items());
                                   }});
  OnPack(PurchaseType::SuperGift, {IsSuperGiftOffered, [](Player& p, int id, GiftPush& push) {
                                     const auto& row = RowOf(Table<SuperGiftData>().pbs(), id);
                                     push.set_subtype(row.type());
                                     Grant(p, row.giftreward().items(), push.mutable_rewards()->mutable_items());
                                   }});
  // The same subscription cannot be bought again while it runs, so each id has one ending pending
  // at a time.
  OnPack(PurchaseType::Subscribe, {[](Player& p, int id) { return !p.Of<BoughtPacks>().subscriptions.count(id); },
                                   [](Player& p, int id, GiftPush&) {
                                     p.Of<BoughtPacks>().subscriptions.insert(id);
                                     TellSubscriptions(p);
                                     // Takes it back after seven days and tells him again, so that
                                     // its attributes go as well.
                                     p.After(kSubscriptionSeconds, [id](Player& p) {  // no store renews it here
                                       p.Of<BoughtPacks>().subscriptions.erase(id);
                                       TellSubscriptions(p);
                                     });
                                   }});
}

const Feature giftShop([] {
  SetUpPacks();
  OnPaid([](Player& p, const PaymentPB& product) {
    auto& bought = p.Of<BoughtPacks>();
    bought.ever.insert(product.id());
    bought.today.insert(product.id());
    // Only the first purchase of all starts the hour; later ones end here.
    if (bought.mysteriousSince) return;
    bought.mysteriousSince = p.Now();
    MysteriousGiftPush push;
    SetMysterious(p, push.mutable_gift(), push.mutable_progress());
    p.Push(push);
  });
  OnNewDay([](Player& p) { p.Of<BoughtPacks>().today.clear(); });

  On([](Player& p, const RechargeDiscountReq&, RechargeDiscountResp& answer) {
    // Marked as bought if he ever did, which is when the extra gold is used up.
    for (auto& row : Table<RechargeGoldData>().pbs())
      SetGift(answer.add_gifts(), row.id(), p.Of<BoughtPacks>().ever.count(row.id()));
  });
  On([](Player& p, const DailyDiscountReq&, DailyDiscountResp& answer) {
    // The progress in the answer is set only with this offer; the day's other packs have none.
    if (IsMysteriousOffered(p)) SetMysterious(p, answer.add_gifts(), answer.mutable_progress());
    for (auto& row : Table<DiscountsGiftDailyData>().pbs())
      if (!IsMysteriousGift(row.id())) SetGift(answer.add_gifts(), row.id(), p.Of<BoughtPacks>().today.count(row.id()));
  });
  On([](Player& p, const AffordGiftReq&, AffordGiftResp& answer) {
    std::map<int, AffordGift> byType;
    // The set runs from the lowest id to the highest, so the last one written for a type is the
    // greatest he has bought. Ids from other kinds of pack have no row here and are skipped.
    for (int id : p.Of<BoughtPacks>().ever) {
      const auto* row = FindRow(Table<SuperGiftData>().pbs(), id);
      if (!row) continue;
      byType[row->type()].set_type(row->type());
      byType[row->type()].set_purchased_max_id(id);
      if (p.Of<BoughtPacks>().today.count(id)) byType[row->type()].add_today_purchase_ids(id);
    }
    for (auto& [type, record] : byType) *answer.add_gifts() = record;
  });

  On([](Player& p, const SubcribeListReq&, SubcribeListResp& answer) {
    answer = SubscriptionsOf<SubcribeListResp>(p);
  });
  OnEnter([](Player& p) { p.Push(SubscriptionsOf<SubcribeChangePush>(p)); });
  // Nothing is stored in the attributes themselves: a subscription counts for as long as it is in
  // the set.
  OnAttributes([](Player& p, Attributes& sum) {
    for (int id : p.Of<BoughtPacks>().subscriptions)
      if (const auto* row = FindRow(Table<SubscribeTypeData>().pbs(), id)) Add(sum, row->increaseattributes());
  });
});

}  // namespace
}  // namespace KorvGame::Services
