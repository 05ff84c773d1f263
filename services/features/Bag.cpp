// What the player holds.

#include "config/records/ItemRecords.pb.h"
#include "protocol/Bag.pb.h"
#include "protocol/Items.pb.h"
#include "services/City.h"
#include "services/Items.h"
#include "services/Lion.h"
#include "services/Lord.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Enough for the first quarter of an hour; then the fields have to feed the city.
constexpr std::pair<int, int> kFirstThings[] = {
    {kFood, 5000},   {kWood, 5000}, {kIron, 1000},
    {kSilver, 300},  {kGold, 500},  {1101101, 3},  // sacks of food and of wood
    {1101102, 3},    {1101301, 5},                 // five minutes less, of anything and of building
    {1101311, 5},    {1102041, 1},                 // a boost for a farm
    {kStamina, 100}, {1104001, 1},                 // a box
    {1102003, 1},    {1103080, 5},                 // a boost for gathering, and the scraps of a truce
};

const Feature bag([] {
  OnNewPlayer([](Player& p) {
    for (auto [item, count] : kFirstThings) p.Give(item, count);
    Changed(p);
  });

  OnOrder("give", [](Player& p, const std::vector<int>& itemAndCount) {
    p.Give(RowOf(Table<ItemData>().itempb(), itemAndCount.at(0)).id(), itemAndCount.at(1));
  });

  On([](Player& p, const QueryBagReq& ask, QueryBagResp& answer) {
    answer.set_pos_type(ask.pos_type());
    for (auto& row : Table<ItemData>().itempb()) {
      const int64_t count = p.Count(row.id());
      if (row.postype() == ask.pos_type() && count > 0) AddTo(answer.mutable_items(), row.id(), count);
    }
  });

  On([](Player& p, const UseItemofTreasureGetItemsReq& ask, UseItemofTreasureGetItemsResp& answer) {
    for (auto& opened : ask.iteminfo()) {
      p.Take(opened.item_id(), opened.count());
      Open(p, opened.item_id(), opened.count(), answer.mutable_userreward()->mutable_iteminfo());
    }
  });
  On([](Player& p, const ComposeItemReq& ask, ComposeItemResp& answer) {
    const ItemPB& row = RowOf(Table<ItemData>().itempb(), ask.iteminfo().item_id());
    const int count = ask.iteminfo().count();
    Require(count > 0 && row.comneed().items_size());
    for (auto& part : row.comneed().items()) p.Take(part.itemid(), int64_t(part.count()) * count);
    p.Give(row.id(), count);
    AddTo(answer.mutable_userreward()->mutable_iteminfo(), row.id(), count);
  });

  // All of it; the storehouse's share is the client's to take off.
  On([](Player& p, const GetUnProtectedResReq&, GetUnProtectedResResp& answer) {
    for (int i = 0; i < 4; ++i) AddTo(answer.mutable_items(), kOpenFood + i, p.Count(kFood + i));
  });
});

}  // namespace

void Open(Player& p, int item, int count, ItemsFields* listed) {
  const ItemPB& row = RowOf(Table<ItemData>().itempb(), item);
  Require(count > 0 && row.params().items_size());
  for (auto& held : row.params().items()) {
    Require(held.itemid() != kLionExp || CanLionLearn(p), kNoChange);
    Require(held.itemid() != kLordExp || CanLordLearn(p), kNoChange);
    Require(held.itemid() != kVipPoints || CanVipRise(p), kNoChange);
  }
  Grant(p, row.params().items(), listed, count);
}

}  // namespace KorvGame::Services
