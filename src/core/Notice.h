#pragma once
// Notifications are declared once, with the types of their values:
//   inline constexpr Notice<int, bool> ShowThing{"ShowThing"};
// The compiler then checks whoever sends and whoever receives. A payload type needs only a forward declaration here.

#include <string_view>

namespace KorvGame {

// The name alone, for lists of notifications that carry different values. It can be neither sent nor heard.
struct NoticeName {
  friend constexpr bool operator==(const NoticeName& a, std::string_view b) { return a.name == b; }
  std::string_view name;

 protected:
  constexpr explicit NoticeName(const char* n) : name(n) {}
};

template <class... A>
struct Notice : NoticeName {
  static_assert(sizeof...(A) <= 3, "a notification carries at most three values");
  constexpr explicit Notice(const char* n) : NoticeName(n) {}
};

}  // namespace KorvGame
