#include "services/Rules.h"

#include <charconv>
#include <ranges>

#include "config/records/TextRecords.pb.h"

namespace KorvGame::Services {

using namespace PB::Table;

std::string Constant(const std::string& name) {
  for (auto& row : Table<ArgsData>().argspb())
    if (row.name() == name) return row.value();
  return "";
}

std::vector<std::vector<int>> Entries(const std::string& constant) {
  std::vector<std::vector<int>> entries;
  for (auto entry : std::views::split(constant, '|')) {
    auto& numbers = entries.emplace_back();
    for (auto number : std::views::split(entry, ',')) {
      std::from_chars(&*number.begin(), &*number.begin() + std::ranges::distance(number), numbers.emplace_back());
    }
  }
  return entries;
}

// ---- prices ----

void Pay(Player& p, const Cost& cost) {
  for (auto& item : cost)
    if (p.Count(item.itemid()) < item.count()) throw Refused{kNotEnoughItems};
  for (auto& item : cost) p.Take(item.itemid(), item.count());
}

void GiveHalf(Player& p, const Cost& cost) {
  for (auto& item : cost) p.Give(item.itemid(), item.count() / 2);
}

float GoldForTime(int64_t seconds) {
  static const auto constant = [](const char* name) { return std::strtof(Constant(name).c_str(), nullptr); };
  static const float a = constant("exchange_time_a"), b = constant("exchange_time_b"), c = constant("exchange_time_c"),
                     d = constant("exchange_time_d");
  const float t = float(seconds);
  return seconds <= 0 ? 0 : t * ((t + a) / (b + t * d) - c);
}

float GoldFor(int item, int64_t count) {
  static const auto rates = Entries(Constant("resource_exchange_payitem"));
  for (auto& rate : rates)
    if (rate[0] == item) return count <= 0 ? 0 : float(count) / float(rate[1]);
  throw Refused{kNotEnoughItems};
}

}  // namespace KorvGame::Services
