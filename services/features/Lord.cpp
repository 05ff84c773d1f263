// The lord's attributes: sums of what every feature adds, with the bonuses that the tables name for them.

#include "services/Lord.h"

#include <ranges>

#include "config/records/SoldierRecords.pb.h"
#include "protocol/Lord.pb.h"
#include "services/Tables.h"

namespace KorvGame::Services {

using namespace PB::Table;

namespace {

// A local static is built on the first call, so registering works even before this file's own
// globals are initialised.
auto& Sources() {
  static std::vector<std::pair<void (*)(Player&, Attributes&), Origin>> sources;
  return sources;
}

// Indexes the table once, on the first call. The keys are views into the rows, so the loaded table
// has to stay in place. A name that the table lacks gives nullptr.
const AttributePB* Find(std::string_view index) {
  static const auto rows = [] {
    std::unordered_map<std::string_view, const AttributePB*> rows;
    for (auto& row : Table<AttributeData>().attributepb()) rows[row.index()] = &row;
    return rows;
  }();
  const auto found = rows.find(index);
  return found == rows.end() ? nullptr : found->second;
}

// Of the attributes that a row names.
int SumOf(Attributes& attributes, std::string_view names) {
  int sum = 0;
  if (names.empty()) return sum;
  // Names without a row add nothing.
  for (auto name : std::views::split(names, '|'))
    if (const auto* row = Find(std::string_view(name.begin(), name.end()))) sum += attributes[row->id()];
  return sum;
}

// What was last pushed to the player, for TellAttributes to compare with.
struct Told {
  Attributes attributes;
};

}  // namespace

void Add(Attributes& sum, const AddAttributeList& bonuses) {
  for (auto& bonus : bonuses.attributes()) Add(sum, bonus);
}

void Add(Attributes& sum, const AddAttributeField& bonus) {
  if (const auto* row = Find(bonus.name())) sum[row->id()] += bonus.value();
}

// Reads "name,value": "X,50" adds 50 to X. Without a comma, or with an unknown name, nothing is
// added.
void Add(Attributes& sum, const std::string& bonus) {
  const size_t comma = bonus.find(',');
  if (const auto* row = comma == bonus.npos ? nullptr : Find(bonus.substr(0, comma)))
    sum[row->id()] += std::atoi(&bonus[comma + 1]);
}

// AttributesOf calls each of these functions, so none may ask for AttributesOf or Attribute
// unconditionally: that would recurse without end.
void OnAttributes(void (*add)(Player&, Attributes& sum), Origin origin) {
  Sources().emplace_back(add, origin);
}

// The raw sum of one origin, without the table's defaults and without the bonuses that its rows
// name.
Attributes BonusesFrom(Player& p, Origin origin) {
  Attributes sum;
  for (auto [add, its] : Sources())
    if (its == origin) add(p, sum);
  return sum;
}

Attributes AttributesOf(Player& p) {
  Attributes sum;
  for (auto& row : Table<AttributeData>().attributepb()) sum[row.id()] = row.defaultnum();
  for (auto [add, origin] : Sources()) add(p, sum);
  // Bonuses are read from this copy, so a value already raised in the loop doesn't raise another,
  // and the order of the rows doesn't matter.
  Attributes plain = sum;
  for (auto& row : Table<AttributeData>().attributepb()) {
    int& value = sum[row.id()];
    value += SumOf(plain, row.additiveadd());
    // Ten-thousandths, applied after the flat bonus: 200 with 50 additive and 1000 multiplicative
    // becomes 250, then 275. The product is taken in 64 bits so that it can't overflow an int.
    value += int(int64_t(value) * SumOf(plain, row.multiplicativeadd()) / 10000);
  }
  return sum;
}

// Sums everything anew for one number; whoever needs several should keep the result of
// AttributesOf.
int Attribute(Player& p, int id) {
  return AttributesOf(p)[id];
}
int Attribute(Player& p, const std::string& index) {
  const auto* row = Find(index);
  return row ? Attribute(p, row->id()) : 0;
}

void TellAttributes(Player& p) {
  Attributes now = AttributesOf(p);
  auto& told = p.Of<Told>().attributes;
  if (now == told) return;
  PB::Proto::PushAttributes push;
  for (auto [id, value] : now) {
    auto& pair = *push.add_attrs();
    pair.set_id(id);
    pair.set_value(value);
  }
  // Stored before the listeners run, so one that calls TellAttributes again compares with the new
  // values.
  told = std::move(now);
  p.Push(push);
  OnAttributesChanged.Tell(p);
}

PB::Proto::BitPlayer BitOf(Player& p) {
  PB::Proto::BitPlayer bit;
  bit.set_id(p.id);
  bit.set_union_id(0);
  bit.set_name(p.name);
  bit.set_icon(p.icon);
  OnBitPlayer.Tell(p, bit);
  return bit;
}

// Works on a copy of the stored record: id, name, portrait and alliance are filled in afresh and
// not written back.
PB::Proto::ShortPlayer ShortOf(Player& p) {
  auto lord = p.Of<PB::Proto::ShortPlayer>();
  lord.set_id(p.id);
  lord.set_name(p.name);
  lord.set_icon_id(p.icon);
  lord.set_union_id(BitOf(p).union_id());
  return lord;
}

void TellLord(Player& p) {
  PB::Proto::PushShortInfo push;
  *push.mutable_info() = ShortOf(p);
  p.Push(push);
}

static const Feature lord([] {
  // The client takes the first of a run silently; before the answer it would compare it with the account before.
  OnEntered(TellLord, Turn::First);
  OnEnter([](Player& p) {
    // Forgetting what was told makes the next line push the full set again to a client that has
    // just entered.
    p.Of<Told>() = {};
    TellAttributes(p);
  });
  On([](Player& p, const PB::Proto::AttributeReq& ask, PB::Proto::AttributeResp& answer) {
    Attributes all = AttributesOf(p);
    for (int id : ask.attribute_ids()) {
      auto& pair = *answer.add_attrs();
      pair.set_id(id);
      pair.set_value(all[id]);
    }
  });
});

}  // namespace KorvGame::Services
