#pragma once
// How a replacement is called: the operation's arguments go to the script, its result becomes the operation's own.

#include "util/Script.h"

namespace KorvGame {

// An argument as the operation has it.
struct HotfixArgument {
  const void* value;
  void (*push)(lua_State*, const void*);
  void (*assign)(lua_State*, int, void*);  // for arguments by reference; none where a script can't set it

  template <class T>
  static HotfixArgument Of(T& argument) {
    using U = std::remove_const_t<T>;
    void (*assign)(lua_State*, int, void*) = nullptr;
    if constexpr (std::is_same_v<T, U> && (std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>))
      assign = [](lua_State* L, int index, void* to) { *static_cast<T*>(to) = Script::Pull<T>(L, index); };
    return {std::addressof(argument),
            [](lua_State* L, const void* from) { Script::Push(L, *static_cast<const U*>(from)); }, assign};
  }
};

// Runs the replacement. False when the operation shall run its own body after all: the script asked for that or failed.
bool RunHotfix(HotfixSlot& slot, const HotfixArgument* arguments, int count);

template <class... A>
bool RunHotfix(HotfixSlot& slot, A&&... arguments) {
  const HotfixArgument list[] = {HotfixArgument::Of(arguments)..., {}};
  return RunHotfix(slot, list, int(sizeof...(A)));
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

}  // namespace KorvGame
