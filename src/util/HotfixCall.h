#pragma once
// How a replacement is called: arguments and results cross to the script as typed values.

#include "util/Hotfix.h"

namespace KorvGame {

// What a replacement gave back; becomes the operation's own result type. A reference to it serves the operations that
// return one (lists that are shared) as well as all others.
struct HotfixResult {
  template <class T>
  operator T&() const {
    static thread_local std::remove_const_t<T> value;
    return value = {};
  }
};

template <bool isVoid>
struct HotfixCall {
  template <class... A>
  static auto Run(HotfixSlot&, const A&...) {
    if constexpr (!isVoid) return HotfixResult{};
  }
};

}  // namespace KorvGame
