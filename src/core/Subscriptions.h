#pragma once

#include "core/GlobalEventMgr.h"
#include "core/LoadTicket.h"

namespace KorvGame {

// What somebody listens to for a while: events of stores, of the clock and of GlobalEventMgr. Clear ends them all.
class Subscriptions {
 public:
  template <class... A>
  void Add(Callbacks<A...>& event, std::type_identity_t<Delegate<void(A...)>> listener) {
    event.Add({ticket_.Current(), std::move(listener)});
  }
  template <class... A>
  void Add(const Notice<A...>& event, std::type_identity_t<Callback<A...>> listener) {
    GlobalEventMgr::Instance()->AddListener(event, {ticket_.Current(), std::move(listener)});
  }
  void Clear() {
    HOTFIX(this);
    ticket_.Cancel();
  }

 private:
  LoadTicket ticket_;
};

}  // namespace KorvGame
