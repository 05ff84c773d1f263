#pragma once
// A map that is walked in the order in which its keys were first added. Setting an existing key keeps its place.

#include <functional>
#include <list>
#include <unordered_map>
#include <utility>

namespace KorvGame {

template <class K, class V, class Hash = std::hash<K>>
class OrderedMap {
 public:
  using Entry = std::pair<const K, V>;
  using iterator = typename std::list<Entry>::iterator;
  using const_iterator = typename std::list<Entry>::const_iterator;

  OrderedMap() = default;
  OrderedMap(const OrderedMap& o) {
    for (auto& [k, v] : o) Set(k, v);
  }
  OrderedMap(OrderedMap&&) noexcept = default;
  OrderedMap& operator=(OrderedMap o) noexcept {
    entries_.swap(o.entries_);
    index_.swap(o.index_);
    return *this;
  }
  OrderedMap(std::initializer_list<Entry> entries) {
    for (auto& [k, v] : entries) Set(k, v);
  }

  V& operator[](const K& key) {
    if (auto it = index_.find(key); it != index_.end()) return it->second->second;
    entries_.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::forward_as_tuple());
    index_[key] = std::prev(entries_.end());
    return entries_.back().second;
  }
  void Set(const K& key, V value) { (*this)[key] = std::move(value); }
  // Adds only a key that is not there yet; says whether it did.
  bool Add(const K& key, V value) {
    if (Contains(key)) return false;
    Set(key, std::move(value));
    return true;
  }
  // The value, or null when there is none.
  V* Find(const K& key) {
    auto it = index_.find(key);
    return it == index_.end() ? nullptr : &it->second->second;
  }
  const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  // The value, or the fallback when there is none.
  V Get(const K& key, V fallback = V()) const {
    auto* found = Find(key);
    return found ? *found : fallback;
  }
  bool Contains(const K& key) const { return index_.count(key) != 0; }
  bool Remove(const K& key) {
    auto it = index_.find(key);
    if (it == index_.end()) return false;
    entries_.erase(it->second);
    index_.erase(it);
    return true;
  }
  void Clear() {
    index_.clear();
    entries_.clear();
  }
  size_t Size() const { return entries_.size(); }
  bool Empty() const { return entries_.empty(); }
  iterator begin() { return entries_.begin(); }
  iterator end() { return entries_.end(); }
  const_iterator begin() const { return entries_.begin(); }
  const_iterator end() const { return entries_.end(); }

 private:
  std::list<Entry> entries_;
  std::unordered_map<K, iterator, Hash> index_;
};

}  // namespace KorvGame
