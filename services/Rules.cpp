/*
 * Reads constants and rates from the tables, takes prices from a player and gives him rewards.
 * PayAtOnce turns what he lacks into gold through GoldForTime and GoldFor, then hands the new
 * price to Pay, which checks it and takes it. What can't be had is refused by throwing Refused.
 */
#include "services/Rules.h"

#include <charconv>
#include <cmath>
#include <ranges>

#include "config/records/ItemRecords.pb.h"
#include "config/records/TextRecords.pb.h"
#include "util/Whole.h"

namespace KorvGame::Services {

using namespace PB::Table;

std::string Constant(const std::string& name) {
  for (auto& row : Table<ArgsData>().argspb())
    if (row.name() == name) return row.value();
  return "";
}

// A constant that isn't there reads as 0, since atoi gets an empty text.
int Number(const std::string& constant) {
  return std::atoi(Constant(constant).c_str());
}

std::vector<std::vector<int>> Entries(const std::string& constant) {
  std::vector<std::vector<int>> entries;
  for (auto entry : std::views::split(constant, '|')) {
    auto& numbers = entries.emplace_back();
    for (auto number : std::views::split(entry, ',')) {
      // The new number starts as 0 and stays so when from_chars finds no digits.
      std::from_chars(&*number.begin(), &*number.begin() + std::ranges::distance(number), numbers.emplace_back());
    }
  }
  return entries;
}

// ---- prices ----

void Pay(Player& p, const Cost& cost) {
  // Two passes, so that a refusal here comes before the first item is taken.
  for (auto& item : cost)
    if (p.Count(item.itemid()) < item.count()) throw Refused{kNotEnoughItems};
  for (auto& item : cost) p.Take(item.itemid(), item.count());
}

void GiveHalf(Player& p, const Cost& cost) {
  for (auto& item : cost) p.Give(item.itemid(), item.count() / 2);
}

void PayAtOnce(Player& p, const Cost& cost, int seconds) {
  float gold = GoldForTime(seconds);
  Cost held;
  for (auto& item : cost) {
    auto& part = *held.Add();
    part.set_itemid(item.itemid());
    part.set_count(int(std::min<int64_t>(item.count(), p.Count(item.itemid()))));
    // Gold is summed in fractions and rounded up once, at the end: 400 wood missing at 200 for one
    // gold is 2, and with 0.3 for the time he pays 3. A missing item without a rate is refused
    // here, before Pay has taken anything.
    if (part.count() < item.count()) gold += GoldFor(item.itemid(), item.count() - part.count());
  }
  auto& price = *held.Add();
  price.set_itemid(kGold);
  price.set_count(int(std::ceil(gold)));
  Pay(p, held);
}

void TakeOrBuy(Player& p, int item, int count) {
  const int64_t held = std::min<int64_t>(p.Count(item), count);
  p.Take(item, held);
  if (held == count) return;
  const auto& offers = Table<ShopData>().shoppb();
  const auto offer = std::ranges::find(offers, item, [](auto& row) { return row.propid().itemid(); });
  Require(offer != offers.end(), kNotEnoughItems);
  p.Take(offer->needitem().itemid(), offer->needitem().count() * (count - held));
}

float GoldForTime(int64_t seconds) {
  static const auto constant = [](const char* name) { return std::strtof(Constant(name).c_str(), nullptr); };
  static const float a = constant("exchange_time_a"), b = constant("exchange_time_b"), c = constant("exchange_time_c"),
                     d = constant("exchange_time_d");
  const float t = float(seconds);
  // If a = 100, b = 1000, c = 0 and d = 1, then 1000 seconds cost 1000 * 1100 / 2000 = 550.
  return seconds <= 0 ? 0 : t * ((t + a) / (b + t * d) - c);
}

float GoldFor(int item, int64_t count) {
  static const auto rates = Entries(Constant("resource_exchange_payitem"));
  // The item is looked up before the count matters, so one without a rate is refused even for a
  // count of 0.
  for (auto& rate : rates)
    if (rate[0] == item) return count <= 0 ? 0 : float(count) / float(rate[1]);
  throw Refused{kNotEnoughItems};
}

// ---- rewards ----

void AddTo(ItemsFields* items, int item, int64_t count) {
  auto& entry = *items->Add();
  entry.set_item_id(item);
  entry.set_count(Whole(count));
}

void Grant(Player& p, const Cost& reward, ItemsFields* listed, int64_t times) {
  for (auto& item : reward) {
    p.Give(item.itemid(), item.count() * times);
    if (listed) AddTo(listed, item.itemid(), item.count() * times);
  }
}

}  // namespace KorvGame::Services
