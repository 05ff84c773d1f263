// What helps for a while: the player as a whole, or one of his buildings.

#include <algorithm>

#include "config/records/ItemRecords.pb.h"
#include "protocol/Bag.pb.h"
#include "protocol/Items.pb.h"
#include "services/City.h"
#include "services/Items.h"
#include "services/Kingdom.h"
#include "services/Residents.h"
#include "services/Work.h"

namespace KorvGame::Services {

using namespace PB::Proto;
using namespace PB::Table;

namespace {

// Starts, renews and ends timed boosts, and feeds the attributes of the running ones into the
// player's sum. StartBuff checks the row, writes the entry, tells the client and sets a timer
// through AwaitBuff, which later erases the entry. Items, purchases and the newcomer's truce come
// in through StartBuff, while EndBuff cuts a boost short. The running map is the shared state, so
// an entry's time has to be set before it is pushed, shown on the map or awaited.
constexpr const char* kNewcomersTruce = "Buff_Novice";

struct Buffs {
  std::map<int, BuffItem> running;  // by their number
  int lastId = 0;
};

const BuffPB& RowOfBuff(const BuffItem& buff) {
  return RowOf(Table<BuffData>().buffpb(), buff.cfg_id());
}

// Without the last two arguments it looks for a boost on the player as a whole, which has object
// id 0. The pointer leads into the map, so it is good until that entry is erased.
BuffItem* RunningBuff(Player& p, int type, int object = kPlayer, int objectId = 0) {
  for (auto& [id, buff] : p.Of<Buffs>().running)
    if (RowOfBuff(buff).type() == type && buff.object_type() == object && buff.object_id() == objectId) return &buff;
  return nullptr;
}

// Others see a truce on the map.
void ShowTruce(Player& p, const BuffItem& buff) {
  if (RowOfBuff(buff).type() == int(BuffType::WarShield))
    World(p).SetState(World(p).CastleOf(p), kShieldState, buff.time().begin_time() + buff.time().total_time());
}

void TellRenewed(Player& p, const BuffItem& buff) {
  UpdateObjectBuffPush push;
  *push.add_buffs() = buff;
  p.Push(push);
}

void AwaitBuff(Player& p, const BuffItem& buff) {
  p.After(SecondsLeft(p, buff.time()), [id = buff.id()](Player& p) {
    auto& running = p.Of<Buffs>().running;
    const auto found = running.find(id);
    // A renewal keeps the number and sets a timer of its own, so the older timer finds time left
    // here and leaves the entry to the later one.
    if (found == running.end() || SecondsLeft(p, found->second.time())) return;
    running.erase(found);
    Changed(p);
  });
}

void UseBuffItem(Player& p, int item, int object, int objectId) {
  Require(object == kPlayer || object == kBuilding);
  StartBuff(p, RowOf(Table<ItemData>().itempb(), item).getbuff(), BuffObject(object), objectId);
}

void EndNewcomersTruce(Player& p, const BuildInfo& building) {
  constexpr int kGrownCastle = 6;
  const BuffItem* truce = RunningBuff(p, int(BuffType::WarShield));
  // The name is compared because a truce from an item has the same type, and that one must outlast
  // the castle's growth.
  if (truce && RowOfBuff(*truce).name() == kNewcomersTruce && Is(building, BuildType::Castle) &&
      LevelOf(building).lv() >= kGrownCastle)
    EndBuff(p, BuffType::WarShield);
}

const Feature buffs([] {
  OnNewPlayer([](Player& p) {
    if (!p.isResident) StartBuff(p, kNewcomersTruce);
  });
  OnGrown([](Player& p) { EndBuff(p, BuffType::WarShield); });
  OnBuildingChanged(EndNewcomersTruce);
  OnEnter([](Player& p) {
    AddObjectBuffPush push;
    for (auto& [id, buff] : p.Of<Buffs>().running) *push.add_buff() = buff;
    if (push.buff_size()) p.Push(push);
  });

  OnAttributes([](Player& p, Attributes& sum) {
    for (auto& [id, buff] : p.Of<Buffs>().running) Add(sum, RowOfBuff(buff).atrribute());
  });

  On([](Player& p, const UseItemOfGetBuffReq& ask, UseItemOfGetBuffResp& answer) {
    p.Take(ask.item_id(), 1);
    UseBuffItem(p, ask.item_id(), ask.object_type(), ask.object_id());
    answer.mutable_userreward();
  });

  On([](Player& p, const UseBuyBuffToReq& ask, UseBuyBuffToResp&) {
    const ShopPB& offer = RowOf(Table<ShopData>().shoppb(), ask.iteminfo().item_id());
    p.Take(offer.needitem().itemid(), offer.needitem().count());
    UseBuffItem(p, offer.propid().itemid(), ask.type(), ask.id());
  });
});

}  // namespace

// No message takes a boost back, so a new one of the same kind comes under the old one's number.
void StartBuff(Player& p, const std::string& name, BuffObject object, int objectId) {
  const auto& rows = Table<BuffData>().buffpb();
  const auto row = std::ranges::find(rows, name, &BuffPB::name);
  // A boost for the player must come with object id 0, since RunningBuff compares the id and would
  // otherwise not find it again.
  Require(row != rows.end() && row->objecttypes() == object && (object == kBuilding || objectId == 0));
  // This looks at boosts on the player as a whole, even when the new one is for a building.
  Require(!RunningBuff(p, row->mutextype()), kNotPermitted);
  if (object == kBuilding) p.Of<City>().Building(objectId);

  auto& all = p.Of<Buffs>();
  BuffItem* old = RunningBuff(p, row->type(), object, objectId);
  BuffItem& buff = old ? *old : all.running[++all.lastId];
  // Only Vip time adds up: with 100 seconds left, a row of 3600 gives 3700. Other types start
  // again at the row's own time.
  const int64_t kept = old && row->type() == int(BuffType::Vip) ? SecondsLeft(p, old->time()) : 0;
  if (!old) buff.set_id(all.lastId);
  buff.set_cfg_id(row->id());
  buff.set_object_type(object);
  buff.set_object_id(objectId);
  // The length is capped so that begin plus total stays within 32 bits.
  Begin(buff.mutable_time(), p.Now(), int(std::min<int64_t>(kept + row->time(), INT32_MAX - p.Now())));
  if (old) {
    TellRenewed(p, buff);
  } else {
    AddObjectBuffPush push;
    *push.add_buff() = buff;
    p.Push(push);
  }
  ShowTruce(p, buff);
  Changed(p);
  AwaitBuff(p, buff);
}

void EndBuff(Player& p, BuffType type) {
  BuffItem* buff = RunningBuff(p, int(type));
  if (!buff) return;
  // A zero length that began a second ago puts the end in the past, for the client and for the map
  // alike.
  Begin(buff->mutable_time(), p.Now() - 1, 0);
  TellRenewed(p, *buff);
  ShowTruce(p, *buff);
  // The erase comes last because the push and the map still read the entry.
  p.Of<Buffs>().running.erase(buff->id());
  Changed(p);
}

bool HasBuff(Player& p, BuffType type) {
  return RunningBuff(p, int(type));
}

bool HasBuff(Player& p, BuffObject type, int id) {
  return std::ranges::any_of(p.Of<Buffs>().running, [&](auto& entry) {
    return entry.second.object_type() == type && entry.second.object_id() == id;
  });
}

}  // namespace KorvGame::Services
