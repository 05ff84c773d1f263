#pragma once
// How a replacement is called: the operation's arguments go to the script, its result becomes the operation's own.

#include "util/Script.h"

namespace KorvGame {
namespace Engine {
class Routine;
}

// Runs the replacement. False when the operation shall run its own body after all: the script asked for that or failed.
bool RunHotfix(HotfixSlot& slot, const Script::Form* const* forms, const void* const* arguments, int count);

template <class... A>
bool RunHotfix(HotfixSlot& slot, A&&... arguments) {
  static constexpr const Script::Form* kForms[] = {&Script::kForm<std::remove_reference_t<A>>..., nullptr};
  const void* const addresses[] = {std::addressof(arguments)..., nullptr};
  return RunHotfix(slot, kForms, addresses, int(sizeof...(A)));
}

// What the replacement gave back; lies with the script until it is taken here.
class HotfixGiven {
 public:
  HotfixGiven();
  HotfixGiven(const HotfixGiven&) = delete;  // which also keeps a std::any from taking it whole
  ~HotfixGiven();

 protected:
  lua_State* L;
};

// Becomes the operation's own result type.
template <HotfixKind kind>
struct HotfixResult : HotfixGiven {
  template <class T>
  operator T() {
    return Script::Pull<T>(L, -1);
  }
  static HotfixResult Take() { return {}; }
};
template <>
struct HotfixResult<HotfixKind::Optional> : HotfixGiven {
  template <class T>
  operator std::optional<T>() {
    if (Script::IsNil(L, -1)) return std::nullopt;
    return Script::Pull<T>(L, -1);
  }
  static HotfixResult Take() { return {}; }
};
// A result by reference: the object that the script handed back, else its value, which stays until the next such call.
template <>
struct HotfixResult<HotfixKind::Reference> : HotfixGiven {
  template <class T>
  operator T&() {
    using U = std::remove_const_t<T>;
    if constexpr (!std::is_arithmetic_v<U> && !std::is_same_v<U, std::string>)
      if (T* object = Script::PullObject<T>(L, -1)) return *object;
    static std::unique_ptr<U> kept;
    kept = std::make_unique<U>(Script::Pull<U>(L, -1));
    return *kept;
  }
  static HotfixResult Take() { return {}; }
};
template <>
struct HotfixResult<HotfixKind::Void> {
  static void Take() { HotfixGiven(); }
};

// Goes on with the coroutine that the replacement of a routine gave back, if it gave one.
Engine::Routine HotfixRoutine();

}  // namespace KorvGame
