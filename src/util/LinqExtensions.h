/*
 * Small templated queries over anything that can be iterated, plus edits for vectors. A few carry
 * the others: Where serves FindAll and Except, Find serves FirstOrDefault, and FindIndex serves
 * Any, so a change in one reaches its callers. Results hold copies of the elements, so they stay
 * valid when the input changes.
 */
#pragma once
// Questions to lists, sets and maps. Each walks its input once and gives a new list; only the last three change theirs.

#include <algorithm>
#include <ranges>
#include <unordered_set>
#include <vector>

#include "util/OrderedMap.h"

namespace KorvGame::LinqExtensions {

template <class Items>
using ItemOf = std::ranges::range_value_t<Items>;

template <class Items, class F>
void Foreach(const Items& items, F action) {
  for (auto& item : items) action(item);
}

template <class Items, class F>
std::vector<ItemOf<Items>> Where(const Items& items, F func) {
  // Matches keep the order of the input, and duplicates stay.
  std::vector<ItemOf<Items>> found;
  for (auto& item : items)
    if (func(item)) found.push_back(item);
  return found;
}
template <class Items, class F>
std::vector<ItemOf<Items>> FindAll(const Items& items, F func) {
  return Where(items, func);
}

// The first that fits, or a default one: none for objects, 0 for numbers.
template <class Items, class F>
ItemOf<Items> Find(const Items& items, F func) {
  // Stops at the first match, so func isn't called for the elements behind it.
  for (auto& item : items)
    if (func(item)) return item;
  return {};
}
template <class Items, class F>
ItemOf<Items> FirstOrDefault(const Items& items, F func) {
  return Find(items, func);
}

template <class Items, class F>
int FindIndex(const Items& items, F func) {
  // Counts by hand, so containers without an index work too: in {4, 7, 9} the first item above 5
  // gives 1.
  int index = 0;
  for (auto& item : items) {
    if (func(item)) return index;
    ++index;
  }
  return -1;
}

template <class Items, class F>
bool All(const Items& items, F func) {
  for (auto& item : items)
    if (!func(item)) return false;
  // An empty input gets here too and counts as true, while Any gives false for it.
  return true;
}
template <class Items, class F>
bool Any(const Items& items, F func) {
  return FindIndex(items, func) >= 0;
}

template <class Items, class F>
auto Select(const Items& items, F func) {
  std::vector<std::decay_t<std::invoke_result_t<F&, const ItemOf<Items>&>>> chosen;
  // Needs an input that knows its size; the result has one entry for each element, in the same
  // order.
  chosen.reserve(std::size(items));
  for (auto& item : items) chosen.push_back(func(item));
  return chosen;
}

template <class Items>
std::vector<ItemOf<Items>> Distinct(const Items& items) {
  std::vector<ItemOf<Items>> once;
  // Compares with all that was kept so far, so elements need only == and no hash, but the time
  // grows with the square of the distinct ones. {3, 1, 3} gives {3, 1}.
  for (auto& item : items)
    if (std::find(once.begin(), once.end(), item) == once.end()) once.push_back(item);
  return once;
}

template <class Items>
std::unordered_set<ItemOf<Items>> ToHashSet(const Items& items) {
  return {std::begin(items), std::end(items)};
}

template <class Items, class Second>
std::vector<ItemOf<Items>> Except(const Items& items, const Second& second) {
  // The set is built once, so each lookup is quick; the elements of second must be hashable. {1,
  // 1, 2, 3} without {2} gives {1, 1, 3}.
  const auto without = ToHashSet(second);
  return Where(items, [&](auto& item) { return !without.contains(item); });
}

// A map's values, and its keys, in the map's order.
template <class Map>
auto ToList(const Map& items) {
  std::vector<std::decay_t<decltype(std::begin(items)->second)>> values;
  for (auto& [key, value] : items) values.push_back(value);
  return values;
}
template <class Map>
auto ToKeyList(const Map& items) {
  std::vector<std::decay_t<decltype(std::begin(items)->first)>> keys;
  for (auto& [key, value] : items) keys.push_back(key);
  return keys;
}

// Of two elements with one key the later stays.
template <class Items, class F>
auto ToDictionary(const Items& items, F keySelector) {
  OrderedMap<std::decay_t<std::invoke_result_t<F&, const ItemOf<Items>&>>, ItemOf<Items>> map;
  for (auto& item : items) map.Set(keySelector(item), item);
  return map;
}

template <class Items, class F>
ItemOf<Items> Aggregate(const Items& items, ItemOf<Items> seed, F accumulator) {
  // The seed is the running result and has the element type: {1, 2, 3} added up from 0 goes 1, 3,
  // 6. An empty input gives the seed back.
  for (auto& item : items) seed = accumulator(seed, item);
  return seed;
}

template <class T, class F>
void RemoveAllBy(std::vector<T>& list, F condition) {
  std::erase_if(list, condition);
}

template <class T, class F>
bool RemoveSingleBy(std::vector<T>& list, F condition) {
  const auto at = std::find_if(list.begin(), list.end(), condition);
  if (at == list.end()) return false;
  // Only the first match goes; the later elements move up, so iterators from there on are no
  // longer valid.
  list.erase(at);
  return true;
}

template <class T, class F>
void ReplaceSingle(std::vector<T>& list, F condition, const T& target) {
  const auto at = std::find_if(list.begin(), list.end(), condition);
  // Overwrites the first match in place; without a match the list stays as it was.
  if (at != list.end()) *at = target;
}

}  // namespace KorvGame::LinqExtensions
