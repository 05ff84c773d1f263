#pragma once
// What travels between senders and receivers: a name and up to three values, each with the identity of its type.

#include <array>
#include <concepts>
#include <optional>
#include <source_location>
#include <string>
#include <tuple>
#include <type_traits>
#include <utility>

#include "core/Notice.h"
#include "util/Script.h"

namespace KorvGame {

// Texts travel as std::string, everything else as itself.
template <class T>
using PayloadType =
    std::conditional_t<std::is_convertible_v<std::decay_t<T>, std::string_view>, std::string, std::decay_t<T>>;

// One value on its way. It lives with the sender, whose call lasts until every receiver has run.
struct NotifiData {
  const TypeTag* type = nullptr;
  const void* value = nullptr;
  const Script::Form* form = nullptr;  // how scripts see it

  template <class A>
  static NotifiData Of(const A& value) {
    return {&kTypeTag<A>, &value, &Script::kForm<const A>};
  }
};

class INotification {
 public:
  INotification(std::string_view name, std::array<NotifiData, 3> data) : name_(name), data_(data) {}
  INotification(const INotification&) = delete;  // whoever needs a value later copies the value

  std::string_view Name() const { return name_; }
  const std::array<NotifiData, 3>& Data() const { return data_; }

  // Runs the callback with the first values of exactly the types A. Where the notification carries fewer values nothing
  // happens; where it carries others that is logged.
  template <class... A, class F>
  void Receive(F&& callback, std::source_location who = std::source_location::current()) const {
    if constexpr (std::is_constructible_v<bool, F>)
      if (!callback) return;
    if constexpr (sizeof...(A) == 0)
      callback();
    else
      [&]<size_t... I>(std::index_sequence<I...>) {
        std::tuple<Room<A>...> rooms;
        const void* values[sizeof...(A)] = {};
        if (((values[I] = Value<A>(I, std::get<I>(rooms), who)) && ...)) callback(*static_cast<const A*>(values[I])...);
      }
    (std::index_sequence_for<A...>());
  }

 private:
  // Scripts have no types like ours: what they send is made into what the receiver takes.
  template <class A>
  using Room = std::conditional_t<Script::Complete<A>, std::optional<A>, char>;

  template <class A>
  const void* Value(size_t index, Room<A>& room, const std::source_location& who) const {
    if (data_[index].type == &kTypeTag<A>) return data_[index].value;
    if constexpr (std::is_default_constructible_v<A>)
      if (data_[index].type == &kTypeTag<Script::Kept>)
        if (Script::Take(*static_cast<const Script::Kept*>(data_[index].value), room.emplace())) return &*room;
    LogMismatch(index, kTypeTag<A>, who);
    return nullptr;
  }
  void LogMismatch(size_t index, const TypeTag& expected, const std::source_location& who) const;

  std::string_view name_;
  std::array<NotifiData, 3> data_;
};

// Whoever can send.
class INotifier {
 public:
  virtual ~INotifier() = default;

  // A declared notification takes exactly its own values.
  template <class... A>
  void SendNotification(const Notice<A...>& notice, const std::type_identity_t<A>&... values) {
    Deliver({notice.name, {NotifiData::Of<A>(values)...}});
  }
  // For a name that stands in a table or a script: receivers get the values if they expect exactly these types.
  template <class... A>
  void SendByName(std::string_view name, const A&... values) {
    static_assert(sizeof...(A) <= 3, "a notification carries at most three values");
    SendConverted<PayloadType<A>...>(name, values...);
  }

 protected:
  virtual void Deliver(const INotification& notification) = 0;

 private:
  template <class... A>
  void SendConverted(std::string_view name, const A&... values) {
    Deliver({name, {NotifiData::Of<A>(values)...}});
  }
};

}  // namespace KorvGame
