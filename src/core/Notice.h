#pragma once
// Notifications are declared once, with the types of their values:
//   inline constexpr Notice<int, bool> ShowThing{"ShowThing"};
// The compiler then checks whoever sends and whoever receives. A payload type needs only a forward declaration here.

#include <string_view>

namespace KorvGame {

// A notification whose values are declared nowhere: sender and receiver meet at run time, where types must be equal.
struct NoticeName {
  constexpr explicit NoticeName(const char* n) : name(n) {}
  friend constexpr bool operator==(const NoticeName& a, std::string_view b) { return a.name == b; }
  std::string_view name;
};

template <class... A>
struct Notice : NoticeName {
  static_assert(sizeof...(A) <= 3, "a notification carries at most three values");
  using NoticeName::NoticeName;
};

}  // namespace KorvGame
