// The shop that sells for gold, and the VIP levels.

#include "config/BuffType.h"
#include "config/records/ItemRecords.pb.h"
#include "protocol/Session.pb.h"
#include "services/Items.h"
#include "services/Lord.h"
#include "services/Purchases.h"
#include "services/Rules.h"
#include "services/Tables.h"
#include "util/Whole.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;

// Sells items and keeps the VIP level, which is not stored but worked out from the count of
// kVipPoints whenever it is needed. Any change of that item pushes the new standing and refreshes
// the attributes. The points of the day are given at the first entry, or at once to a player who
// is online when the day turns.
struct VipVisits {
  bool isOwedPoints = true;  // for the day's first visit
};

void BuyForGold(Player& p, const ItemsFields& wishes, Reward* bought) {
  for (auto& wish : wishes) {
    const ShopPB& offer = RowOf(Table<ShopData>().shoppb(), wish.item_id());
    // The count must be positive, since it multiplies both the price and the goods.
    Require(offer.sold() && wish.count() > 0);
    p.Take(offer.needitem().itemid(), int64_t(offer.needitem().count()) * wish.count());
    // An offer may hold several pieces: 3 offers of 10 give 30. The product is formed in 64 bits.
    const int64_t count = int64_t(offer.propid().count()) * wish.count();
    p.Give(offer.propid().itemid(), count);
    AddTo(bought->mutable_items(), offer.propid().itemid(), count);
  }
}

const VipPB& VipLevelOf(Player& p) {
  // Starts from an empty row of level 0, so there is a result even without points. The highest
  // level within reach wins, whatever the order of the rows.
  const VipPB* reached = &VipPB::default_instance();
  for (auto& row : Table<VipData>().vippb())
    if (row.upgradeexp() <= p.Count(kVipPoints) && row.level() > reached->level()) reached = &row;
  return *reached;
}

// Serves the answer and the push alike, which have the same two fields.
template <class Record>
Record VipOf(Player& p) {
  Record vip;
  vip.set_vip_point(Whole(p.Count(kVipPoints)));
  vip.set_vip_level(VipLevelOf(p).level());
  return vip;
}

void GivePointsOfTheDay(Player& p) {
  // The exchange clears the debt, so further entries on the same day give nothing. The amount
  // follows the level held before these points arrive.
  if (std::exchange(p.Of<VipVisits>().isOwedPoints, false)) p.Give(kVipPoints, VipLevelOf(p).dayexp());
}

const Feature itemShop([] {
  On([](Player& p, const BuyItemReq& ask, BuyItemResp& answer) {
    BuyForGold(p, ask.iteminfo(), answer.mutable_reward());
  });
  On([](Player& p, const UseBuyTreasureReq& ask, UseBuyTreasureResp& answer) {
    BuyForGold(p, ask.iteminfo(), answer.mutable_reward());
  });
  On([](Player&, const SellItemReq&, SellItemResp&) { throw Refused{kNotPermitted}; });  // the shop buys nothing

  On([](Player& p, const QueryVipReq&, QueryVipResp& answer) { answer = VipOf<QueryVipResp>(p); });
  OnEnterAnswer([](Player& p, EnterGameServerResp& answer) {
    const auto vip = VipOf<VipInfoPush>(p);
    answer.mutable_role_vip_info()->set_vip(vip.vip_level());
    answer.mutable_role_vip_info()->set_vip_point(vip.vip_point());
  });
  OnItem([](Player& p, int item, int64_t) {
    if (item != kVipPoints) return;
    p.Push(VipOf<VipInfoPush>(p));
    TellAttributes(p);
  });
  OnNewDay([](Player& p) {
    p.Of<VipVisits>().isOwedPoints = true;
    // Those who are offline get theirs from OnEntered.
    if (p.isOnline) GivePointsOfTheDay(p);
  });
  OnEntered(GivePointsOfTheDay);
  OnAttributes([](Player& p, Attributes& sum) {
    // The first bonus depends on the level alone, the second also needs the Vip buff.
    Add(sum, "VIP," + std::to_string(VipLevelOf(p).level()));
    if (HasBuff(p, BuffType::Vip)) Add(sum, VipLevelOf(p).increaseattributes());
  });
});

}  // namespace

bool CanVipRise(Player& p) {
  // Takes the last row as the highest level, so the table must end with it.
  return VipLevelOf(p).level() < Table<VipData>().vippb().rbegin()->level();
}

}  // namespace KorvGame::Services
