/*
 * Checks the containers and list queries by what a caller can see: contents, order, events and
 * exceptions. OvonicList is first driven by random steps in lockstep with a std::deque, then by a
 * short fixed list, and Items reads its contents by iterating. ObservableList is judged by the
 * text its events leave behind, so the order of events counts as much as their content.
 */
#include <gtest/gtest.h>

#include <deque>
#include <random>

#include "util/LinqExtensions.h"
#include "util/MapDictionary.h"
#include "util/ObservableList.h"
#include "util/OvonicList.h"

using namespace KorvGame;

namespace {
template <class T>
std::vector<T> Items(const OvonicList<T>& list) {
  std::vector<T> items;
  for (auto& item : list) items.push_back(item);
  return items;
}
}  // namespace

// Many steps at both ends and in the middle, against the standard library's own double-ended list.
TEST(OvonicList, HoldsWhatADequeHolds) {
  // The standard fixes the sequence of mt19937, so seed 7 gives the same steps on each run and a
  // failure can be repeated.
  std::mt19937 dice(7);
  OvonicList<int> list(4);
  std::deque<int> deque;
  for (int step = 0; step < 5000; ++step) {
    const int kind = int(dice() % (step / 1000 % 2 ? 8 : 5));  // now growing, now shrinking
    if (kind < 2) {
      list.AddFirst(step);
      deque.push_front(step);
    } else if (kind < 4) {
      list.AddLast(step);
      deque.push_back(step);
    } else if (!deque.empty()) {
      const int index = int(dice() % deque.size());
      // Each step number is added at most once, so no two items are equal and removal by value
      // hits the same item as removal by index. The value is read from the deque, so the deque's
      // erase has to come last.
      if (kind % 2)
        list.RemoveAt(index);
      else
        EXPECT_TRUE(list.Remove(deque[index]));
      deque.erase(deque.begin() + index);
    }
    ASSERT_EQ(list.Count(), int(deque.size()));
    if (step % 50) continue;
    ASSERT_EQ(Items(list), std::vector<int>(deque.begin(), deque.end()));
  }
}

TEST(OvonicList, EdgesAndEqualItems) {
  OvonicList<int> list;
  EXPECT_TRUE(Items(list).empty());
  EXPECT_THROW(list.RemoveAt(0), std::out_of_range);
  for (int i : {1, 2, 1, 3}) list.AddLast(i);
  EXPECT_TRUE(list.Remove(1));
  EXPECT_FALSE(list.Remove(9));
  // Only the first 1 goes: 1, 2, 1, 3 becomes 2, 1, 3.
  EXPECT_EQ(Items(list), (std::vector<int>{2, 1, 3}));
  EXPECT_THROW(list[3], std::out_of_range);
  EXPECT_THROW(list[-1], std::out_of_range);
  list.Clear();
  EXPECT_TRUE(Items(list).empty());
  list.AddFirst(5);
  EXPECT_EQ(list[0], 5);
}

TEST(MapDictionary, KeepsTheLastValueAtTheFirstPlace) {
  MapDictionary<int, std::string> map;
  map.UpdateData(9, "a");
  map.UpdateData(2, "b");
  map.UpdateData(9, "c");
  EXPECT_EQ(map.GetData(), (std::vector<std::string>{"c", "b"}));
  map.Clear();
  EXPECT_TRUE(map.GetData().empty());
}

TEST(ObservableList, TellsOfEveryChange) {
  ObservableList<int> list(std::vector<int>{5});
  std::vector<std::string> told;
  const auto teller = [&](const char* what) {
    return [&told, what](ObservableList<int>*, const ListChangedEventArgs<int>& e) {
      told.push_back(Format("{0}{1}:{2}", what, e.index, e.item));
    };
  };
  list.ListChanged.Add(teller("~"));
  list.ItemAdded.Add(teller("+"));
  list.ItemRemoved.Add(teller("-"));
  list.ListCleared.Add([&](auto*) { told.push_back("0"); });
  list.Add(5);  // reports the one that was there
  list.Insert(0, 7);
  list.Set(1, 6);
  std::vector<int> copy(4);
  list.CopyTo(copy, 1);
  // Add did put in a second 5 although it reports index 0: the list went 5, 5, then 7, 5, 5, then
  // 7, 6, 5.
  EXPECT_EQ(copy, (std::vector<int>{0, 7, 6, 5}));
  // Three items from position 2 on would need five places.
  EXPECT_THROW(list.CopyTo(copy, 2), std::out_of_range);
  EXPECT_TRUE(list.Remove(6));
  EXPECT_FALSE(list.Remove(6));
  EXPECT_TRUE(list.Remove([](int i) { return i > 6; }));
  list.Clear();
  // Insert and Set raise ListChanged alone, Add and Remove raise it before their own event, and
  // Clear raises just ListCleared. The Remove that found nothing leaves no entry.
  EXPECT_EQ(told, (std::vector<std::string>{"~0:5", "+0:5", "~0:7", "~1:6", "~1:6", "-1:6", "~0:7", "-0:7", "0"}));
}

TEST(LinqExtensions, Questions) {
  using namespace LinqExtensions;
  using List = std::vector<int>;
  const List items{3, 1, 3, 2, 1};
  const auto is = [](int n) { return [n](int i) { return i == n; }; };
  EXPECT_EQ(Distinct(items), (List{3, 1, 2}));
  EXPECT_EQ(Except(items, List{3}), (List{1, 2, 1}));
  // A miss gives the int zero, which a found 0 would look like too; FindIndex marks a miss with
  // -1.
  EXPECT_EQ(Find(items, is(9)), 0);
  EXPECT_EQ(FindIndex(items, is(2)), 3);
  EXPECT_EQ(FindIndex(items, is(9)), -1);
  EXPECT_TRUE(All(List{}, is(1)));
  EXPECT_FALSE(Any(List{}, is(1)));
  EXPECT_EQ(Select(items, [](int i) { return std::to_string(i); })[3], "2");
  EXPECT_EQ(Aggregate(items, 10, std::minus<int>()), 0);
  const auto byParity = ToDictionary(items, [](int i) { return i % 2; });
  EXPECT_EQ(ToKeyList(byParity), (List{1, 0}));
  // Keys stand in order of first appearance, while a later item replaces the value: 3, 1, 3, 1
  // leave 1 under key 1.
  EXPECT_EQ(ToList(byParity), (List{1, 2}));

  List list{1, 2, 2, 3};
  EXPECT_TRUE(RemoveSingleBy(list, is(2)));
  EXPECT_EQ(list, (List{1, 2, 3}));
  ReplaceSingle(list, is(9), 8);
  ReplaceSingle(list, is(2), 8);
  RemoveAllBy(list, is(1));
  EXPECT_EQ(list, (List{8, 3}));
}
