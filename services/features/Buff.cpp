// What helps for a while: the player as a whole, or one of his buildings.

#include "config/records/ItemRecords.pb.h"
#include "protocol/Items.pb.h"
#include "protocol/Bag.pb.h"
#include "services/City.h"
#include "services/Lord.h"
#include "services/Rules.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

struct Buffs {
  std::map<int, BuffItem> running;  // by their number
  int lastId = 0;
};

// The same buff again lasts longer.
void Start(Player& p, const std::string& name, int objectType, int objectId) {
  const auto& rows = Table<BuffData>().buffpb();
  const auto row = std::ranges::find(rows, name, &BuffPB::name);
  Require(row != rows.end() && row->objecttypes() == objectType);
  if (objectType == kBuilding) p.Of<City>().Building(objectId);
  auto& buffs = p.Of<Buffs>();
  const auto same = std::ranges::find_if(buffs.running, [&](auto& entry) {
    return entry.second.cfg_id() == row->id() && entry.second.object_id() == objectId;
  });
  BuffItem& buff = same == buffs.running.end() ? buffs.running[++buffs.lastId] : same->second;
  if (!buff.has_id()) {
    buff.set_id(buffs.lastId);
    buff.set_cfg_id(row->id());
    buff.set_object_type(objectType);
    buff.set_object_id(objectId);
    Begin(buff.mutable_time(), p.Now(), 0);
  }
  buff.mutable_time()->set_total_time(buff.time().total_time() + row->time());
  AddObjectBuffPush push;
  *push.add_buff() = buff;
  p.Push(push);
  Changed(p);
  p.After(buff.time().begin_time() + buff.time().total_time() - p.Now(), [id = buff.id()](Player& p) {
    auto& running = p.Of<Buffs>().running;
    const auto buff = running.find(id);
    if (buff == running.end() || buff->second.time().begin_time() + buff->second.time().total_time() > p.Now()) return;
    running.erase(buff);
    Changed(p);
  });
}

const Feature buff([] {
  OnEnter([](Player& p) {
    AddObjectBuffPush push;
    for (auto& [id, buff] : p.Of<Buffs>().running) *push.add_buff() = buff;
    if (push.buff_size()) p.Push(push);
  });
  On([](Player& p, const UseItemOfGetBuffReq& ask, UseItemOfGetBuffResp& answer) {
    p.Take(ask.item_id(), 1);
    Start(p, RowOf(Table<ItemData>().itempb(), ask.item_id()).getbuff(), ask.object_type(), ask.object_id());
    answer.mutable_userreward();
  });
  On([](Player& p, const UseBuyBuffToReq& ask, UseBuyBuffToResp&) {
    const ShopPB& offer = RowOf(Table<ShopData>().shoppb(), ask.iteminfo().item_id());
    p.Take(offer.needitem().itemid(), offer.needitem().count());
    Start(p, RowOf(Table<ItemData>().itempb(), offer.propid().itemid()).getbuff(), ask.type(), ask.id());
  });
});

}  // namespace

bool HasBuff(Player& p, BuffObject type, int id) {
  return std::ranges::any_of(p.Of<Buffs>().running, [&](auto& entry) {
    return entry.second.object_type() == type && entry.second.object_id() == id;
  });
}

}  // namespace KorvGame::Services
