/*
 * Wraps a shared vector and raises callbacks after it was altered. Each mutating method edits the
 * vector first and then calls a protected virtual hook, which passes the news to the matching
 * callbacks, so listeners see the list as it is after the change. Two lists built around the same
 * pointer share their elements, but each tells only of the changes made through itself.
 */
#pragma once
// A list that tells of every change.

#include <memory>
#include <mutex>
#include <vector>

#include "engine/Delegate.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"

namespace KorvGame {

template <class T>
struct ListChangedEventArgs {
  int index;
  T item;
};

template <class T>
class ObservableList : public Bindable {
 public:
  using List = std::vector<T>;
  using Args = ListChangedEventArgs<T>;

  ObservableList() : internalList(std::make_shared<List>()) { HOTFIX_CONSTRUCTED(this); }
  // Wraps the list itself; what others do to it goes unreported.
  explicit ObservableList(std::shared_ptr<List> list) : internalList(std::move(list)) {
    HOTFIX_CONSTRUCTED(this, internalList);
  }
  explicit ObservableList(const List& collection) : internalList(std::make_shared<List>(collection)) {
    HOTFIX_CONSTRUCTED(this, collection);
  }

  Callbacks<ObservableList*, const Args&> ListChanged, ItemRemoved, ItemAdded;
  Callbacks<ObservableList*> ListCleared;

  const std::shared_ptr<List>& InternalList() const { return internalList; }
  int Count() const { return int(internalList->size()); }
  const T& operator[](int index) const { return internalList->at(index); }
  typename List::const_iterator begin() const { return internalList->begin(); }
  typename List::const_iterator end() const { return internalList->end(); }
  int IndexOf(const T& item) const {
    const auto at = std::find(begin(), end(), item);
    return at == end() ? -1 : int(at - begin());
  }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }
  static constexpr bool IsReadOnly() { return false; }
  // Overwrites a list from a place on; throws when it is too short for that.
  void CopyTo(List& array, int arrayIndex) const {
    HOTFIX(this, array, arrayIndex);
    // A negative index is ruled out first, since adding it to the unsigned size would wrap around.
    // Three items copied to index 2 need an array of at least 5.
    if (arrayIndex < 0 || arrayIndex + internalList->size() > array.size())
      throw std::out_of_range("ObservableList copied to index " + std::to_string(arrayIndex));
    std::copy(begin(), end(), array.begin() + arrayIndex);
  }

  // Tells the place of the first equal item, which may have been there before.
  void Add(const T& item) {
    HOTFIX(this, item);
    internalList->push_back(item);
    // With {5, 7}, adding 5 gives {5, 7, 5} and reports index 0.
    const Args e{IndexOf(item), item};
    OnListChanged(e);
    OnItemAdded(e);
  }

  void Insert(int index, const T& item) {
    HOTFIX(this, index, item);
    // An index equal to Count() is allowed and appends.
    if (index < 0 || index > Count()) throw std::out_of_range("ObservableList index " + std::to_string(index));
    internalList->insert(internalList->begin() + index, item);
    OnListChanged({index, item});
  }

  void Set(int index, const T& value) {
    HOTFIX(this, index, value);
    // at() throws on a bad index, so nothing is reported then.
    internalList->at(index) = value;
    OnListChanged({index, value});
  }

  void RemoveAt(int index) {
    HOTFIX(this, index);
    // Copied out before the erase, as listeners still get the item that left; at() throws on a bad
    // index before anything has changed.
    const Args e{index, internalList->at(index)};
    internalList->erase(internalList->begin() + index);
    OnListChanged(e);
    OnItemRemoved(e);
  }

  bool Remove(const T& item) {
    HOTFIX(this, item);
    std::lock_guard guard(lock);
    const int index = IndexOf(item);
    if (index < 0)
      Debuger::LogError("找不到Item 在internalList里面:{0}", index);
    else
      RemoveAt(index);
    return index >= 0;
  }

  template <class Predicate>
  requires std::is_invocable_r_v<bool, Predicate, const T&>
  bool Remove(Predicate predicate) {
    std::lock_guard guard(lock);
    const auto at = std::find_if(begin(), end(), predicate);
    // Hands over a copy, and the other overload then looks up the first item equal to it.
    if (at != end()) return Remove(T(*at));
    Debuger::LogError("找不到对象在列表中");
    return false;
  }

  void Clear() {
    HOTFIX(this);
    internalList->clear();
    OnListCleared();
  }

 protected:
  virtual void OnItemAdded(const Args& e) { ItemAdded(this, e); }
  virtual void OnItemRemoved(const Args& e) { ItemRemoved(this, e); }
  virtual void OnListChanged(const Args& e) { ListChanged(this, e); }
  virtual void OnListCleared() { ListCleared(this); }

 private:
  std::shared_ptr<List> internalList;
  // Recursive because Remove by predicate still holds it when it calls Remove by item.
  std::recursive_mutex lock;
};

}  // namespace KorvGame
