#pragma once
// Two keys of a desk's keyboard, and what was copied. A phone has its back key and its done key instead, which mean
// less.

#include <string>

#include "engine/Delegate.h"

namespace KorvGame::Engine {

struct Keyboard {
  static inline Callbacks<> onEscape, onReturn;

  // The device's clipboard; headless one of the game's own.
  static void Copy(const std::string& text);
  static std::string Copied();
};

}  // namespace KorvGame::Engine
