#pragma once
// Two keys of a desk's keyboard. A phone has its back key and its done key instead, which mean less.

#include "engine/Delegate.h"

namespace KorvGame::Engine {

struct Keyboard {
  static inline Callbacks<> onEscape, onReturn;
};

}  // namespace KorvGame::Engine
