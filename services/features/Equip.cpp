// The lord's equipment, and the forge that makes one piece at a time.

#include <optional>
#include <set>

#include "config/records/CompanionRecords.pb.h"
#include "protocol/Bag.pb.h"
#include "protocol/Equip.pb.h"
#include "protocol/Lord.pb.h"
#include "services/City.h"
#include "services/Deeds.h"
#include "services/Lord.h"
#include "services/Residents.h"
#include "services/Rules.h"
#include "services/Tables.h"
#include "services/Work.h"

namespace KorvGame::Services {
namespace {

using namespace PB::Proto;
using namespace PB::Table;

// A serial in worn must also be in pieces, since ListWorn and AddWornBonuses look it up with at().
// The forge is empty when idle; otherwise it holds the new piece, which joins pieces only when it
// is collected.
struct Armoury {
  std::map<int, EquipInfo> pieces;  // by serial number
  std::map<int, int> worn;          // the serial number on each part
  int lastSerial = 0;
  std::optional<MakeEquipChangePush> forge;
};
constexpr int kForging = 1, kForged = 2;
constexpr int kRoughMaterials[] = {1105001, 1105011, 1105021};  // the fine and the royal ones follow each
enum ForgeError { kLordTooLow = 4301, kForgeBusy = 4302 };

const EquipLvPB& PieceRow(int cfgId) {
  return RowOf(Table<EquipLvData>().equiplvpb(), cfgId);
}

// "a,1|b,2"
std::vector<std::pair<std::string, int>> CellPairs(const std::string& cell) {
  std::vector<std::pair<std::string, int>> pairs;
  std::istringstream entries(cell);
  // The last entry has no '|' after it, but getline still succeeds at the end of the text. An
  // empty cell gives no pairs, and a name without a count is dropped.
  for (std::string name, count; std::getline(entries, name, ',') && std::getline(entries, count, '|');)
    pairs.emplace_back(name, std::atoi(count.c_str()));
  return pairs;
}

// Uses up a serial number but stores nothing: the caller puts the piece into pieces or into the
// forge.
EquipInfo NewPiece(Player& p, int cfgId) {
  EquipInfo piece;
  piece.set_type(PieceRow(cfgId).parttype());
  piece.set_ser_id(++p.Of<Armoury>().lastSerial);
  piece.set_cfg_id(cfgId);
  piece.set_num(1);
  return piece;
}

// Pieces are told by their serial numbers, which p.Give knows nothing of.
void TellPiece(Player& p, const EquipInfo& piece, int change) {
  UpdateIncItemPush push;
  AddTo(push.mutable_items(), piece.cfg_id(), change);
  // Index 0 is the entry that AddTo has just made in this fresh push.
  push.mutable_items(0)->set_ser_id(piece.ser_id());
  p.Push(push);
}

template <class List>
void ListWorn(Player& p, List& list) {
  auto& armoury = p.Of<Armoury>();
  for (auto [part, serial] : armoury.worn) *list.add_equips() = armoury.pieces.at(serial);
}

void AddWornBonuses(Player& p, Attributes& sum) {
  auto& armoury = p.Of<Armoury>();
  AddAttributeList bonuses;
  auto add = [&](const std::string& name, int value) {
    auto* bonus = bonuses.add_attributes();
    bonus->set_name(name);
    bonus->set_value(value);
  };
  std::map<int, int> sets;
  for (auto [part, serial] : armoury.worn) {
    const auto& row = PieceRow(armoury.pieces.at(serial).cfg_id());
    for (auto& [name, value] : CellPairs(row.attrs())) add(name, value);
    // Pieces of one set and level share a key: subtype 12 at level 5 gives 12005, which is then
    // looked up as the id of an EquipGroupPB row.
    ++sets[row.subtype() * 1000 + row.lv()];
  }
  // Steps of a set add up: with four pieces worn, the bonuses for two and for four both count. A
  // key without a row gives nothing.
  for (auto [id, count] : sets)
    if (const auto* set = FindRow(Table<EquipGroupData>().equipgrouppb(), id))
      for (auto& bonus : set->buff())
        if (count >= bonus.num()) add(bonus.attr_name(), bonus.attr_value());
  Add(sum, bonuses);
}

// All serials must be in pieces, because extract() of a missing one returns an empty node that has
// no mapped value.
void GiveUpPieces(Player& p, const std::set<int>& serials) {
  auto& armoury = p.Of<Armoury>();
  for (int serial : serials) TellPiece(p, armoury.pieces.extract(serial).mapped(), -1);
  // Pieces given up must also leave worn, or the next lookup with at() would throw. If none of
  // them was worn, the lord's looks and attributes are unchanged and nothing more is sent.
  if (!std::erase_if(armoury.worn, [&](auto& worn) { return serials.count(worn.second); })) return;
  ActiveEquipsResp left;
  ListWorn(p, left);
  p.Push(left);
  TellAttributes(p);
}

void BeginForging(Player& p, const EquipMakeReq& ask, EquipMakeResp&) {
  auto& armoury = p.Of<Armoury>();
  const auto& row = PieceRow(ask.dst_cfg_id());
  const int level = p.Of<ShortPlayer>().level();
  Require(!armoury.forge, kForgeBusy);
  // The limit is the next multiple of five above the lord's level: 12 gives 12 + 5 - 2 = 15, and
  // 15 gives 20. A piece can thus be forged before he may wear it, as EquipWearReq compares with
  // the level itself.
  Require(row.lv() <= level + 5 - level % 5, kLordTooLow);

  // The client names one piece for each need; any more are taken as they come.
  std::vector<int> candidates;
  // Named pieces stand first and are therefore used first. They turn up again in the full list,
  // which does no harm, since a serial enters givenUp once.
  for (auto& named : ask.equips()) candidates.push_back(named.ser_id());
  for (auto& [serial, piece] : armoury.pieces) candidates.push_back(serial);
  std::set<int> givenUp;
  for (auto [cfgId, missing] : CellPairs(row.needequip())) {
    // insert().second is 1 for a new serial and 0 for a repeated one. If two are needed and 7 was
    // named, 7 lowers missing to 1, its second appearance changes nothing, and 9 lowers it to 0.
    // The count() check keeps pieces[] from creating an entry for an unknown serial.
    for (int serial : candidates)
      if (missing > 0 && armoury.pieces.count(serial) && armoury.pieces[serial].cfg_id() == std::stoi(cfgId))
        missing -= givenUp.insert(serial).second;
    Require(missing <= 0, kNotEnoughItems);
  }
  for (auto& [item, count] : CellPairs(row.needitems())) p.Take(std::stoi(item), count);
  // The speedup is in ten-thousandths: 3600 seconds with 5000 become 3600 * 10000 / 15000 = 2400.
  // The product needs 64 bits, and a negative speedup counts as 0.
  const int seconds = int(int64_t(row.needtime()) * 10000 / (10000 + std::max(0, Attribute(p, "ForgeSpeedup"))));
  if (ask.at_once()) PayAtOnce(p, {}, seconds);

  // The old pieces go only after the materials and any gold have been asked for.
  GiveUpPieces(p, givenUp);
  auto& forge = armoury.forge.emplace();
  *forge.mutable_equip() = NewPiece(p, row.id());
  forge.set_state(kForging);
  // Work paid for at once begins with a length of 0 and then takes the usual way through Await, so
  // there is one path to the finish.
  Begin(forge.mutable_progress(), p.Now(), ask.at_once() ? 0 : seconds);
  p.Push(forge);
  Await(p, Work::Forging, 0);
}

const Feature equipment([] {
  On([](Player& p, const ActiveEquipsReq&, ActiveEquipsResp& answer) { ListWorn(p, answer); });
  On([](Player& p, const EquipListReq&, EquipListResp& answer) {
    for (auto& [serial, piece] : p.Of<Armoury>().pieces) *answer.add_equips() = piece;
  });
  On([](Player& p, const EquipWearReq& ask, EquipWearResp& answer) {
    auto& armoury = p.Of<Armoury>();
    Require(armoury.pieces.count(ask.info().ser_id()), kGone);
    // The reference is to the copy in the answer, not to the one in pieces. Indexing is fine here
    // because the line above has made sure of the entry.
    const EquipInfo& piece = *answer.mutable_active_equip() = armoury.pieces[ask.info().ser_id()];
    Require(PieceRow(piece.cfg_id()).lv() <= p.Of<ShortPlayer>().level(), kLordTooLow);
    // One piece to a part: the new serial replaces the old one, whose piece stays in pieces.
    armoury.worn[piece.type()] = piece.ser_id();
    TellAttributes(p);
  });
  On([](Player& p, const EquipTakeOffReq& ask, EquipTakeOffResp&) {
    // The number erased serves as the condition, so taking off something that isn't worn is
    // refused.
    Require(std::erase_if(p.Of<Armoury>().worn, [&](auto& worn) { return worn.second == ask.info().ser_id(); }), kGone);
    TellAttributes(p);
  });
  OnAttributes(AddWornBonuses, Origin::Equipment);
  OnLordPage([](Player& p, OtherHeroInfoResp& page) { ListWorn(p, page); });

  OnNewPlayer([](Player& p) {
    for (int material : kRoughMaterials) p.Give(material, 4);  // for two pieces
  });
  // Residents wear a first helmet, armour and weapon; the veteran has them lying ready.
  OnGrown([](Player& p) {
    auto& armoury = p.Of<Armoury>();
    for (int cfgId : {1111105, 1112105, 1114105}) {
      // Stored without a TellPiece, so the client isn't told of these pieces here.
      const EquipInfo piece = NewPiece(p, cfgId);
      armoury.pieces[piece.ser_id()] = piece;
      if (p.isResident) armoury.worn[piece.type()] = piece.ser_id();
    }
  });
  OnVeteran([](Player& p) {
    for (int material : kRoughMaterials) p.Set(material, 30), p.Set(material + 1, 2), p.Set(material + 2, 1);
  });
});

const Feature forging([] {
  OnWork(Work::Forging, {.progress =
                             [](Player& p, int) {
                               auto& forge = p.Of<Armoury>().forge;
                               // Null when the forge is idle and also when a finished piece waits
                               // in it, so that such a piece doesn't count as running work.
                               return forge && forge->state() == kForging ? forge->mutable_progress() : nullptr;
                             },
                         .moved = [](Player& p, int) { p.Push(*p.Of<Armoury>().forge); },
                         .finish =
                             [](Player& p, int) {
                               auto& forge = *p.Of<Armoury>().forge;
                               // The finished piece keeps the forge occupied, and BeginForging
                               // refuses new work until CollectEquipReq empties it.
                               forge.set_state(kForged);
                               forge.clear_progress();
                               p.Push(forge);
                               Did(p, Deed::Forged, 1, forge.equip().cfg_id());
                             }});
  On(BeginForging);
  On([](Player& p, const ItemSpeedMakeEquipReq& ask, ItemSpeedMakeEquipResp&) {
    HurryWithItems(p, Work::Forging, 0, ask.item_info().item_id(), ask.item_info().count());
  });
  On([](Player& p, const EquipMakeAtOnceReq&, EquipMakeAtOnceResp&) { FinishForGold(p, Work::Forging, 0); });
  On([](Player& p, const CollectEquipReq&, CollectEquipResp&) {
    auto& armoury = p.Of<Armoury>();
    Require(armoury.forge && armoury.forge->state() == kForged, kGone);
    // The piece enters pieces here and is read from the forge, so the reset must come after this.
    TellPiece(p, armoury.pieces[armoury.forge->equip().ser_id()] = armoury.forge->equip(), 1);
    armoury.forge.reset();
  });
  OnEnter([](Player& p) {
    // Both states are sent again on entering, so the client learns of running work and of a piece
    // waiting to be collected.
    if (const auto& forge = p.Of<Armoury>().forge) p.Push(*forge);
  });
});

}  // namespace
}  // namespace KorvGame::Services
