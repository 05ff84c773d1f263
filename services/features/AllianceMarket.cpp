// Allies ask each other for resources, and send them by caravan.

#include "config/AttrID.h"
#include "config/records/AllianceRecords.pb.h"
#include "net/MailContentType.h"
#include "protocol/Market.pb.h"
#include "services/Alliance.h"
#include "services/City.h"
#include "services/Lord.h"
#include "services/Mail.h"
#include "services/March.h"
#include "services/Residents.h"
#include "services/Rules.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;

constexpr int kAidWishSeconds = 8 * 3600;

// The one that he may have published.
struct AidWish {
  // All zeros mean no wish, since endsAt then lies in the past. Cancelling and leaving the
  // alliance both just put this value back.
  int item = 0, count = 0, obtained = 0, endsAt = 0;
};
// A wish that he makes anew isn't answered anew.
struct ResidentsAid {
  int nextAt = 0;
};

// Nothing clears a wish that was met or has run out; it merely stops counting as published.
bool IsPublished(Player& p) {
  const auto& wish = p.Of<AidWish>();
  return wish.endsAt > p.Now() && wish.obtained < wish.count;
}

// An item without a row can't be traded at any level.
bool Trades(Player& p, int item) {
  const auto* row = FindRow(Table<TradeData>().tradepb(), item);
  return row && row->levellimit() <= p.Of<City>().Level(BuildType::Castle);
}

// Meant for a wish that is still published, or the remaining time would be negative.
AidResourceItem PublishedWishOf(Player& p) {
  const auto& wish = p.Of<AidWish>();
  AidResourceItem item;
  item.set_pid(p.id);
  item.set_icon(p.icon);
  item.set_name(p.name);
  item.set_power(Attribute(p, AttrID::Power));
  item.set_item_id(wish.item);
  item.set_item_num(wish.count);
  item.set_obtained_num(wish.obtained);
  item.set_remain_time(wish.endsAt - p.Now());
  return item;
}

void Unload(Player& receiver, const std::map<int, int64_t>& load, int tax) {
  auto& wish = receiver.Of<AidWish>();
  for (auto [item, count] : load) {
    // The tax is in ten-thousandths and the result is rounded down: of 999 at a tax of 500, 949
    // arrive.
    const int64_t arrived = count * (10000 - tax) / 10000;
    receiver.Give(item, arrived);
    // Counts what arrived, not what was sent, and stops at the wished amount. The receiver still
    // keeps whatever comes on top.
    if (item == wish.item) wish.obtained = int(std::min<int64_t>(wish.obtained + arrived, wish.count));
  }
}

void SendCaravan(Player& p, const AidResourceReq& ask, AidResourceResp&) {
  const auto allies = OwnAlliance(p).Players();
  // The client names a castle, not a player. One's own castle is left out, so nobody sends goods
  // to himself.
  const auto ally = std::ranges::find_if(
      allies, [&](Player* other) { return other != &p && other->Of<City>().castleId == ask.castle_id(); });
  Require(ally != allies.end(), kNotAnAlly);
  std::map<int, int64_t> load;
  int64_t weight = 0;
  for (auto& goods : ask.items()) {
    if (!goods.count()) continue;
    // Both castles must be large enough for this item, the receiver's as well as the sender's.
    Require(Trades(p, goods.item_id()) && Trades(**ally, goods.item_id()));
    p.Take(goods.item_id(), goods.count());
    // Added up, because the same item may stand in the request more than once.
    load[goods.item_id()] += goods.count();
    weight += goods.count();
  }
  // A request with nothing but zero counts ends here, so no empty caravan sets out.
  Require(weight > 0);
  Require(weight <= Attribute(p, AttrID::TransportVol), kCaravanTooHeavy);
  Start(p, {.action = MarchActionType::Trade, .target = ask.castle_id(), .paceRow = kCarterPace},
        [&](March& caravan) { caravan.cargo = load; });
}

void UnloadCaravan(March& caravan, Thing& castle) {
  // The sender's tax as it is on arrival, not as it was at the start. The clamp keeps what arrives
  // between nothing and the whole load.
  const int tax = std::clamp(Attribute(caravan.Owner(), AttrID::TransportTax), 0, 10000);
  // The exchange empties the caravan, so the same goods can't be unloaded again.
  Unload(caravan.realm.Get(castle.owner), std::exchange(caravan.cargo, {}), tax);
  SendMail(caravan.Owner(), NewMail(kAllianceMail, MailContentType::UnionResAidSuccess, "Mail_203_Info", {}));
}

// One of the residents sends what he can of it.
void AnswerWishAsResident(Player& resident, int playerId) {
  Player& p = resident.realm.Get(playerId);
  // Asked anew because the wish was published some seconds ago and may have been met or cancelled
  // since.
  if (!IsPublished(p) || p.Now() < p.Of<ResidentsAid>().nextAt) return;
  const auto& wish = p.Of<AidWish>();
  AidResourceReq ask;
  ask.set_castle_id(p.Of<City>().castleId);
  // For a wish of 20000 a resident who can carry 5000 sends 5000. A larger load would be refused
  // as too heavy.
  AddTo(ask.mutable_items(), wish.item, std::min(wish.count, Attribute(resident, AttrID::TransportVol)));
  Perform<AidResourceResp>(resident, ask);
  // The wish's end is also the earliest time for another answer. Cancelling and publishing again
  // within those eight hours therefore brings no second caravan.
  p.Of<ResidentsAid>().nextAt = wish.endsAt;
}

void PublishWish(Player& p, const PublishAidResourceReq& ask, PublishAidResourceResp& answer) {
  const Alliance& alliance = OwnAlliance(p);
  Require(p.Of<City>().Level(BuildType::Market) > 0 && Trades(p, ask.item_id()) && ask.item_num() > 0);
  // Replaces the wish he may still have, and what was obtained for that one is forgotten.
  p.Of<AidWish>() = {ask.item_id(), ask.item_num(), 0, p.Now() + kAidWishSeconds};
  *answer.mutable_resource_item() = PublishedWishOf(p);
  OnAidPublished.Tell(p, {ask.reason(), ask.product_id(), ask.level(), ask.item_id(), p.id});
  if (!p.isResident)
    Act(*alliance.Players().front(), 10, [id = p.id](Player& resident) { AnswerWishAsResident(resident, id); });
}

void WishAsResident(Player& p) {
  if (!p.isResident || !AllianceOf(p) || IsPublished(p) || !p.Of<City>().Level(BuildType::Market)) return;
  PublishAidResourceReq ask;
  // Odd ids wish for food and even ids for wood, so the list holds both when several residents
  // ask.
  ask.set_item_id(p.id % 2 ? kFood : kWood);
  ask.set_item_num(20'000);
  ask.set_reason(0);
  Perform<PublishAidResourceResp>(p, ask);
}

const Feature allianceMarket([] {
  // Otherwise his old wish would show up in the next alliance he joins.
  OnLeave([](Alliance&, Player& p) { p.Of<AidWish>() = {}; });
  OnResidentsTurn(WishAsResident);
  OnVeteran([](Player& p) {
    for (Player* member : OwnAlliance(p).Players())
      if (OwnAlliance(p).GradeOf(member->id) >= UnionRGrade::R3) WishAsResident(*member);
  });

  On(PublishWish);
  On(SendCaravan);
  OnArrival(MarchActionType::Trade, ThingKind::Castle, UnloadCaravan);
  On([](Player& p, const CancelAidResourceReq&, CancelAidResourceResp&) { p.Of<AidWish>() = {}; });
  On([](Player& p, const AidResourceListReq&, AidResourceListResp& answer) {
    for (Player* member : OwnAlliance(p).Players())
      if (IsPublished(*member)) *answer.add_aid_resource_list() = PublishedWishOf(*member);
  });
  // Answers about anybody in the realm, not only about allies.
  On([](Player& p, const CastleInfoReq& ask, CastleInfoResp& answer) {
    Player& target = p.realm.Get(ask.target_pid());
    const auto& city = target.Of<City>();
    answer.set_target_pid(target.id);
    answer.set_result(0);
    answer.set_castle_id(city.castleId);
    answer.set_pos_x(city.x);
    answer.set_pos_y(city.y);
    answer.set_level(city.Level(BuildType::Castle));
    answer.set_name(target.name);
    answer.set_union_id(AllianceIdOf(target));
  });
});

}  // namespace
}  // namespace KorvGame::Services
