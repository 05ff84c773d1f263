#pragma once
// What the tables say, as the game server asks for it. The client counts the same way, so that its windows are right.

#include <string>
#include <vector>

#include "config/records/CellRecords.pb.h"
#include "protocol/Records.pb.h"
#include "services/Feature.h"
#include "services/Tables.h"

namespace KorvGame::Services {

// What the city counts as items.
enum Item : int {
  kFood = 1100001,
  kWood,
  kIron,
  kSilver,
  kGold,
  kIdleWorkers,
  kStamina = 1100014,
  kBusyWorkers = 1100015,
  kOpenFood = 1100023,  // what others could take; wood, iron and silver follow
};

// The row with that number, or none. The rows must be a whole table's.
template <class Row>
const Row* FindRow(const google::protobuf::RepeatedPtrField<Row>& rows, int id) {
  static const auto byId = [&] {
    std::unordered_map<int, const Row*> byId;
    for (auto& row : rows) byId.emplace(row.id(), &row);
    return byId;
  }();
  const auto found = byId.find(id);
  return found == byId.end() ? nullptr : found->second;
}
// The request is refused when there is none.
template <class Row>
const Row& RowOf(const google::protobuf::RepeatedPtrField<Row>& rows, int id) {
  if (const Row* row = FindRow(rows, id)) return *row;
  throw Refused{kBadRequest};
}

inline void Require(bool isSo, int otherwise = kBadRequest) {
  if (!isSo) throw Refused{otherwise};
}

std::string Constant(const std::string& name);
int Number(const std::string& constant);  // by its name
// "1,2|3,4": the entries' numbers.
std::vector<std::vector<int>> Entries(const std::string& constant);

// ---- prices ----
using Cost = google::protobuf::RepeatedPtrField<PB::Table::ItemField>;
void Pay(Player& p, const Cost& cost);       // all of it or nothing
void GiveHalf(Player& p, const Cost& cost);  // back to him
// Gold stands in for that time, and for resources that are missing.
void PayAtOnce(Player& p, const Cost& cost, int seconds);
void TakeOrBuy(Player& p, int item, int count = 1);  // from his bag; what he lacks at the shop's price
float GoldForTime(int64_t seconds);
float GoldFor(int item, int64_t count);  // of a resource; other items can't be had that way

// ---- rewards ----
using ItemsFields = google::protobuf::RepeatedPtrField<PB::Proto::ItemsField>;
void AddTo(ItemsFields* items, int item, int64_t count);
// Gives a table's items, so many times, and lists them for the answer.
void Grant(Player& p, const Cost& reward, ItemsFields* listed = nullptr, int64_t times = 1);

}  // namespace KorvGame::Services
