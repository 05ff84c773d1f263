#pragma once
// A list that grows and shrinks at both ends: chats add new lines behind and old ones in front.

#include <stdexcept>
#include <vector>

#include "util/Hotfix.h"

namespace KorvGame {

template <class T>
class OvonicList {
 public:
  static constexpr int Mincapacity = 15;

  explicit OvonicList(int capacity = Mincapacity) : _items(std::max(capacity, Mincapacity)) {
    HOTFIX_CONSTRUCTED(this, capacity);
  }

  void AddFirst(T t) {
    HOTFIX(this, t);
    if (_size == 0) return AddOnly(std::move(t));
    if (_head == 0) Prepare();
    _items[--_head] = std::move(t);
    ++_size;
  }

  void AddLast(T t) {
    HOTFIX(this, t);
    if (_size == 0) return AddOnly(std::move(t));
    if (_tail + 1 == Capacity()) Prepare();
    _items[++_tail] = std::move(t);
    ++_size;
  }

  // Moves only the shorter side.
  void RemoveAt(int index) {
    HOTFIX(this, index);
    IndexCheck(index);
    const auto at = _items.begin() + _head + index;
    if (index > (_size - 1) / 2) {
      std::move(at + 1, _items.begin() + _tail + 1, at);
      _items[_tail--] = T();
    } else {
      std::move_backward(_items.begin() + _head, at, at + 1);
      _items[_head++] = T();
    }
    if (--_size < Capacity() / 4) Prepare();
  }

  bool Remove(const T& t) {
    HOTFIX(this, t);
    for (int i = 0; i < _size; ++i)
      if (_items[_head + i] == t) {
        RemoveAt(i);
        return true;
      }
    return false;
  }

  void Clear() {
    HOTFIX(this);
    _items.assign(_items.size(), T());
    _head = _tail = _size = 0;
  }

  int Count() const {
    HOTFIX(this);
    return _size;
  }

  const T& operator[](int index) const {
    IndexCheck(index);
    return _items[_head + index];
  }

  // From front to back, over whatever the list holds when each step is taken.
  struct End {};
  struct Iterator {
    const OvonicList* list;
    int slot;
    const T& operator*() const { return list->_items[slot]; }
    Iterator& operator++() {
      ++slot;
      return *this;
    }
    bool operator==(End) const { return list->_size == 0 || slot > list->_tail; }
  };
  Iterator begin() const { return {this, _head}; }
  End end() const { return {}; }

 private:
  int Capacity() const { return int(_items.size()); }

  void AddOnly(T t) {
    _head = _tail = (Capacity() - 1) / 2;
    _items[_head] = std::move(t);
    _size = 1;
  }

  // New room, with the elements in its middle third.
  void Prepare() {
    std::vector<T> room(_size ? 3 * _size : Mincapacity);
    std::move(_items.begin() + _head, _items.begin() + _head + _size, room.begin() + _size);
    _items = std::move(room);
    _head = _size;
    _tail = _size ? 2 * _size - 1 : 0;
  }

  void IndexCheck(int index) const {
    if (index < 0 || index >= _size) throw std::out_of_range("OvonicList index " + std::to_string(index));
  }

  int _head = 0, _tail = 0, _size = 0;  // the elements stand in the slots from _head to _tail
  std::vector<T> _items;
};

}  // namespace KorvGame
