#pragma once
// What the tables say, as the game server asks for it. The client counts the same way, so that its windows are right.

#include <string>
#include <vector>

#include "config/records/CellRecords.pb.h"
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

// The row with that number; the request is refused when there is none.
template <class Row>
const Row& RowOf(const google::protobuf::RepeatedPtrField<Row>& rows, int id) {
  for (auto& row : rows)
    if (row.id() == id) return row;
  throw Refused{kBadRequest};
}

inline void Require(bool isSo, int otherwise = kBadRequest) {
  if (!isSo) throw Refused{otherwise};
}

std::string Constant(const std::string& name);
// "1,2|3,4": the entries' numbers.
std::vector<std::vector<int>> Entries(const std::string& constant);

// ---- prices ----
using Cost = google::protobuf::RepeatedPtrField<PB::Table::ItemField>;
void Pay(Player& p, const Cost& cost);       // all of it or nothing
void GiveHalf(Player& p, const Cost& cost);  // back to him
float GoldForTime(int64_t seconds);
float GoldFor(int item, int64_t count);  // of a resource; other items can't be had that way

}  // namespace KorvGame::Services
