#pragma once
// A store of what belongs to one account. Whoever signs in after another player gets a new one:
//
//   class BagDataCenter : public PlayerStore<BagDataCenter> { ... };

#include "core/SessionEvents.h"
#include "util/Singleton.h"

namespace KorvGame {

template <class T>
class PlayerStore : public Singleton<T> {
 protected:
  PlayerStore() {
    SessionEvents::OnAnotherPlayer.Add({this, [this] { this->OnDestroy(); }});
    HOTFIX_CONSTRUCTED(this);
  }
};

}  // namespace KorvGame
