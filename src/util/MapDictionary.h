#pragma once
// The latest value of each key, as a list: what the map was last told of its objects, territories and marches.

#include <vector>

#include "util/Hotfix.h"
#include "util/OrderedMap.h"

namespace KorvGame {

template <class TKey, class TValue>
class MapDictionary {
 public:
  void UpdateData(const TKey& key, TValue value) {
    HOTFIX(this, key, value);
    _dict.Set(key, std::move(value));
  }

  bool Contains(const TKey& key) const {
    HOTFIX(this, key);
    return _dict.Contains(key);
  }
  void Remove(const TKey& key) {
    HOTFIX(this, key);
    _dict.Remove(key);
  }

  std::vector<TValue> GetData() const {
    HOTFIX(this);
    std::vector<TValue> values;
    values.reserve(_dict.Size());
    for (auto& [key, value] : _dict) values.push_back(value);
    return values;
  }

  void Clear() {
    HOTFIX(this);
    _dict.Clear();
  }

 private:
  OrderedMap<TKey, TValue> _dict;
};

}  // namespace KorvGame
