#pragma once
// Names and identities of types, without needing their definitions.

#include <string_view>

namespace KorvGame {

// "KorvGame::HarvestPopUp"
template <class T>
constexpr std::string_view TypeName() {
  std::string_view text = __PRETTY_FUNCTION__;  // "... [T = KorvGame::HarvestPopUp]"
  text.remove_prefix(text.find("T = ") + 4);
  return text.substr(0, text.find_first_of(";]"));
}

// One object a type: two types are the same when their tags have the same address.
struct TypeTag {
  std::string_view name;
};
template <class T>
inline constexpr TypeTag kTypeTag{TypeName<T>()};

}  // namespace KorvGame
