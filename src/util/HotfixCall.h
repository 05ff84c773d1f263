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

// Thrown where the operation must give an object that the script didn't hand back and nobody can make.
struct HotfixNoObject {};

// What the replacement gave back; lies with the script until it is taken here.
class HotfixGiven {
 public:
  HotfixGiven();
  HotfixGiven(const HotfixGiven&) = delete;  // which also keeps a std::any from taking it whole
  ~HotfixGiven();

 protected:
  // The type's empty value in place of what is missing or doesn't fit.
  template <class T>
  T Value() {
    constexpr bool isObject = !std::is_default_constructible_v<T> || Script::IsObject(Script::kForm<T>.kind);
    if (!Fits(Script::kForm<T>)) Refuse(isObject);
    try {
      return Script::Pull<T>(L, -1);
    } catch (const std::exception& e) {  // say, a message with a field that it doesn't have
      Refuse(isObject, e.what());
      return Script::Pull<T>(L, -1);
    }
  }
  bool Fits(const Script::Form& form) const;
  // Says so in the log, and leaves nil; throws where that won't do.
  void Refuse(bool needsObject, const char* why = "its result doesn't fit");

  lua_State* L;
  const char* signature_;
  bool isMissing_;  // the script forgot its "return"
};

// Becomes the operation's own result type.
template <HotfixKind kind>
struct HotfixResult : HotfixGiven {
  template <class T>
  operator T() {
    return Value<T>();
  }
  static HotfixResult Take() { return {}; }
};
template <>
struct HotfixResult<HotfixKind::Optional> : HotfixGiven {
  template <class T>
  operator std::optional<T>() {
    if (Script::IsNil(L, -1)) return std::nullopt;
    return Value<T>();
  }
  static HotfixResult Take() { return {}; }
};
void KeepThisFrame(std::shared_ptr<void> value);
// A result by reference: the object that the script handed back, else its value, which stays until the frame has ended.
template <>
struct HotfixResult<HotfixKind::Reference> : HotfixGiven {
  template <class T>
  operator T&() {
    using U = std::remove_const_t<T>;
    if constexpr (!std::is_arithmetic_v<U> && !std::is_same_v<U, std::string>)
      if (T* object = Script::PullObject<T>(L, -1)) return *object;
    if constexpr (Script::ABindable<U>) {
      Refuse(true);
      __builtin_unreachable();
    } else {
      auto kept = std::make_shared<U>(Value<U>());
      KeepThisFrame(kept);
      return *kept;
    }
  }
  static HotfixResult Take() { return {}; }
};
template <>
struct HotfixResult<HotfixKind::Void> {
  static void Take() noexcept { HotfixGiven(); }
};

// Goes on with the coroutine that the replacement of a routine gave back, if it gave one.
Engine::Routine HotfixRoutine();

}  // namespace KorvGame
