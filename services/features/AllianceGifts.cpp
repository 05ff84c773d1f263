// Gold that members share out. Everybody gets one gift to give when he first enters an alliance.

#include "config/records/AllianceRecords.pb.h"
#include "protocol/UnionGift.pb.h"
#include "services/Alliance.h"
#include "services/Residents.h"
#include "services/Rules.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;

constexpr int kWelcomeGift = 1, kLargeGift = 2;
constexpr size_t kRememberedShares = 100;

// "row" refers to the config table instead of copying from it, so that table must outlive the
// gift.
struct SharedGift {
  const UnionGiftPB& row;
  int giver, openedAt;
  bool isAnonymous;
  std::vector<std::pair<int, int>> shares;  // player and gold; the giver's is the first

  bool WasTakenBy(const Player& p) const { return std::ranges::count(shares, p.id, &std::pair<int, int>::first); }
  std::string GiverName(Realm& realm) const { return isAnonymous ? "???" : realm.Get(giver).name; }
};

struct SharedGifts {
  std::map<int, SharedGift> byId;
  // Only counts up, so an id that a waiting act still holds can't come to mean a later gift.
  int lastId = 0;
};

struct OwnGifts {
  bool wasWelcomed = false;
  std::vector<int> unopened;
  std::deque<ReceiveRecordItem> shares;
};

void TellOwnGifts(Player& p) {
  UnionGiftPush push;
  push.set_gift_num(int(p.Of<OwnGifts>().unopened.size()));
  p.Push(push);
}

// Removes what has run out at each look, so no timer is needed. A gift opened at 1000 with a time
// of 600 is gone from 1600 on. References to a gift shouldn't be kept past the next call, which
// may erase it.
std::map<int, SharedGift>& RunningGifts(Alliance& alliance) {
  auto& gifts = alliance.Of<SharedGifts>().byId;
  std::erase_if(gifts,
                [&](auto& entry) { return entry.second.openedAt + entry.second.row.time() <= alliance.realm.Now(); });
  return gifts;
}

SharedGift& RunningGift(Player& p, int id) {
  auto& gifts = RunningGifts(OwnAlliance(p));
  Require(gifts.contains(id), kGone);
  return gifts.at(id);
}

// Even shares of what is left.
int TakeShare(Player& p, SharedGift& gift) {
  // The rounding is made up for by those who come later, and the whole sum is given out. Of 100
  // gold in 3 shares the first is 33, the second 67 / 2 = 33 and the last 34. The check below also
  // keeps the division from meeting 0 places.
  const int places = gift.row.num() - int(gift.shares.size());
  Require(places > 0 && !gift.WasTakenBy(p), kGone);
  int left = gift.row.gold();
  for (auto [id, gold] : gift.shares) left -= gold;
  const int gold = left / places;
  gift.shares.emplace_back(p.id, gold);
  p.Give(kGold, gold);

  auto& shares = p.Of<OwnGifts>().shares;
  auto& record = shares.emplace_back();
  record.set_player_name(gift.GiverName(p.realm));
  record.set_gift_id(gift.row.id());
  record.set_gold_num(gold);
  if (shares.size() > kRememberedShares) shares.pop_front();
  return gold;
}

// The giver's own share.
int OpenOwnGift(Player& p, int giftId, bool isAnonymous) {
  Alliance& alliance = OwnAlliance(p);
  auto& unopened = p.Of<OwnGifts>().unopened;
  const auto held = std::ranges::find(unopened, giftId);
  Require(held != unopened.end(), kGone);
  const SharedGift opened{RowOf(Table<UnionGiftData>().uniongiftpb(), giftId), p.id, p.Now(), isAnonymous};
  unopened.erase(held);
  // The residents' acts carry only this id and look the gift up when their time comes. By then it
  // may have run out or have no share left, and RunningGift or TakeShare refuses them.
  const int id = ++alliance.Of<SharedGifts>().lastId;
  for (Player* member : alliance.Players())
    Act(*member, 5, [id](Player& resident) { TakeShare(resident, RunningGift(resident, id)); });
  // The giver takes his share in the same step in which the gift is stored, so his is the first in
  // the list.
  return TakeShare(p, RunningGifts(alliance).emplace(id, opened).first->second);
}

// OpenOwnGift opens only what is held unopened, so the gift is put there first.
void GiveAsResident(Player& resident, int giftId) {
  resident.Of<OwnGifts>().unopened.push_back(giftId);
  OpenOwnGift(resident, giftId, false);
}

void WelcomeWithGifts(Alliance& alliance, Player& p) {
  // Residents are passed over before the mark is set. The exchange sets it for the others at their
  // first alliance, so leaving and joining again brings no second gift.
  if (p.isResident || std::exchange(p.Of<OwnGifts>().wasWelcomed, true)) return;
  p.Of<OwnGifts>().unopened.push_back(kWelcomeGift);
  TellOwnGifts(p);
  // The first member gives something too if he is a resident, so the newcomer finds a shared gift
  // to take from.
  if (Player& host = *alliance.Players().front(); host.isResident) GiveAsResident(host, kWelcomeGift);
}

// Asked at every login, also by those without an alliance.
void ListSharedGifts(Player& p, const UnionGiftListReq&, UnionGiftListResp& answer) {
  Alliance* alliance = AllianceOf(p);
  if (!alliance) return;
  for (auto& [id, gift] : RunningGifts(*alliance)) {
    auto& item = *answer.add_union_gift_items();
    item.set_gift_id(gift.row.id());
    // The id would give an anonymous giver away as surely as his name, so it is 0.
    item.set_player_id(gift.isAnonymous ? 0 : gift.giver);
    item.set_player_name(gift.GiverName(p.realm));
    item.set_open_time(gift.openedAt);
    item.set_end_time(gift.openedAt + gift.row.time());
    item.set_received_player_num(int(gift.shares.size()));
    item.set_received_state(gift.WasTakenBy(p));
    item.set_unique_id(id);
  }
}

void DescribeGift(Player& p, const CheckUnionGiftReq& ask, CheckUnionGiftResp& answer) {
  const SharedGift& gift = RunningGift(p, ask.unique_id());
  answer.set_player_name(gift.GiverName(p.realm));
  answer.set_icon_id(gift.isAnonymous ? 1 : p.realm.Get(gift.giver).icon);
  answer.set_gift_id(gift.row.id());
  answer.set_anonymity_state(gift.isAnonymous);
  answer.set_received_player_num(int(gift.shares.size()));
  for (auto [id, gold] : gift.shares) {
    auto& share = *answer.add_item();
    // Repeats the name from the head of the answer for the giver's share. His real name here would
    // undo his anonymity.
    share.set_received_player_name(id == gift.giver ? answer.player_name() : p.realm.Get(id).name);
    share.set_gold_num(gold);
  }
}

const Feature allianceGifts([] {
  OnJoin(WelcomeWithGifts);
  // FoundVeteransAlliance has run before this. If residents 4 and 7 were free to join, they are
  // the ones of R3 and above: 4 gives the large gift and 7 the welcome gift.
  OnVeteran([](Player& p) {
    for (Player* member : OwnAlliance(p).Players())
      if (OwnAlliance(p).GradeOf(member->id) >= UnionRGrade::R3 && member->isResident)
        GiveAsResident(*member, member->id % 2 ? kWelcomeGift : kLargeGift);
  });

  On(ListSharedGifts);
  On(DescribeGift);
  On([](Player& p, const PersonalGiftListReq&, PersonalGiftListResp& answer) {
    for (int id : p.Of<OwnGifts>().unopened) answer.add_gift_id(id);
  });
  On([](Player& p, const ReceivePersonalGiftReq& ask, ReceivePersonalGiftResp& answer) {
    AddTo(answer.mutable_item(), kGold, OpenOwnGift(p, ask.gift_id(), ask.anonymity_state()));
  });
  On([](Player& p, const ReceiveUnionGiftReq& ask, ReceiveUnionGiftResp& answer) {
    AddTo(answer.mutable_item(), kGold, TakeShare(p, RunningGift(p, ask.unique_id())));
  });
  On([](Player& p, const ReceivedRecordReq&, ReceivedRecordResp& answer) {
    for (auto& share : p.Of<OwnGifts>().shares) *answer.add_item() = share;
  });
});

}  // namespace
}  // namespace KorvGame::Services
