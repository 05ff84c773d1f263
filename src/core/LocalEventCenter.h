#pragma once
// A table of events by name: every window owns one, through which it and its controller talk; GlobalEventMgr holds the
// client-wide one. Events are checked by the compiler:
//   inline constexpr Notice<int> ItemPicked{"ItemPicked"};
//   AddListener(ItemPicked, {this, &Bag::OnPicked});  Broadcast(ItemPicked, 5);

#include <map>
#include <memory>
#include <stdexcept>
#include <vector>

#include "core/Notification.h"
#include "engine/Delegate.h"
#include "util/Hotfix.h"

namespace KorvGame {

template <class... A>
using Callback = Delegate<void(const A&...)>;

class LocalEventCenter {
 public:
  // A name's first listener settles the types; one with others is refused: logged, and false.
  template <class... A>
  bool AddListener(const Notice<A...>& event, std::type_identity_t<Callback<A...>> handler) {
    HOTFIX(this, event.name, handler);
    auto* list = Fitting<A...>(event.name, true);
    if (!list) return false;
    std::erase_if(*list, [](const Callback<A...>& old) { return !old; });  // their owners have gone
    list->push_back(std::move(handler));
    return true;
  }
  template <class... A>
  bool RemoveListener(const Notice<A...>& event, const std::type_identity_t<Callback<A...>>& handler) {
    HOTFIX(this, event.name, handler);
    if (!eventTable_.contains(event.name)) return true;
    auto* list = Fitting<A...>(event.name, false);
    if (!list) return false;
    if (auto it = std::find(list->rbegin(), list->rend(), handler); it != list->rend())
      list->erase(std::next(it).base());
    if (list->empty()) eventTable_.erase(eventTable_.find(event.name));
    return true;
  }
  // Listeners with exactly these types are called, as they stood when the call began.
  template <class... A>
  void Broadcast(const Notice<A...>& event, const std::type_identity_t<A>&... values) {
    HOTFIX(this, event.name, values...);
    auto it = eventTable_.find(event.name);
    if (it == eventTable_.end() || it->second->type != &kTypeTag<Callback<A...>>) return;
    const auto now = static_cast<ListenersOf<A...>&>(*it->second).list;
    for (auto& listener : now) listener(values...);
  }

  // Cleanup keeps such events.
  void MarkAsPermanent(std::string_view eventType);
  void Cleanup();
  void PrintEventTable() const;

  // For those who want to make more of it than silence when nobody listens with their types.
  struct BroadcastException : std::runtime_error {
    using runtime_error::runtime_error;
  };
  struct ListenerException : std::runtime_error {
    using runtime_error::runtime_error;
  };
  static BroadcastException CreateBroadcastSignatureException(std::string_view eventType);

 private:
  struct Listeners {
    virtual ~Listeners() = default;
    explicit Listeners(const TypeTag* t) : type(t) {}
    const TypeTag* type;  // of the callback
  };
  template <class... A>
  struct ListenersOf : Listeners {
    ListenersOf() : Listeners(&kTypeTag<Callback<A...>>) {}
    std::vector<Callback<A...>> list;
  };

  // The event's list when its listeners take these types; a new one when asked for.
  template <class... A>
  std::vector<Callback<A...>>* Fitting(std::string_view eventType, bool make) {
    auto it = eventTable_.find(eventType);
    if (it == eventTable_.end()) {
      if (!make) return nullptr;
      it = eventTable_.emplace(eventType, std::make_unique<ListenersOf<A...>>()).first;
    }
    if (it->second->type != &kTypeTag<Callback<A...>>) {
      Refuse(eventType, *it->second->type, kTypeTag<Callback<A...>>);
      return nullptr;
    }
    return &static_cast<ListenersOf<A...>&>(*it->second).list;
  }
  static void Refuse(std::string_view eventType, const TypeTag& has, const TypeTag& given);

  std::map<std::string, std::unique_ptr<Listeners>, std::less<>> eventTable_;
  std::vector<std::string> permanentMessages_;
};

// Who has an event centre and offers what that does as his own.
template <class Self>
class EventOwner {
 public:
  LocalEventCenter EventCenter;

  template <class... A>
  bool AddListener(const Notice<A...>& event, std::type_identity_t<Callback<A...>> handler) {
    HOTFIX(static_cast<Self*>(this), event.name, handler);
    return EventCenter.AddListener(event, std::move(handler));
  }
  template <class... A>
  bool RemoveListener(const Notice<A...>& event, const std::type_identity_t<Callback<A...>>& handler) {
    HOTFIX(static_cast<Self*>(this), event.name, handler);
    return EventCenter.RemoveListener(event, handler);
  }
  template <class... A>
  void Broadcast(const Notice<A...>& event, const std::type_identity_t<A>&... values) {
    HOTFIX(static_cast<Self*>(this), event.name, values...);
    EventCenter.Broadcast(event, values...);
  }
};

}  // namespace KorvGame
