#pragma once
// The name of an enumeration's value as the code writes it: some language keys and log lines are made of them.
//
//   UIUtil::XLAT(EnumName(BuildType::Castle))   // the text of "Castle"

#include <array>
#include <string>
#include <utility>

namespace KorvGame {

template <auto value>
constexpr std::string_view ValueName() {
  std::string_view text = __PRETTY_FUNCTION__;  // "... [value = KorvGame::BuildType::Castle]"
  text = text.substr(text.find_last_of(" :)") + 1);
  text.remove_suffix(1);
  return text[0] == '-' || (text[0] >= '0' && text[0] <= '9') ? "" : text;  // "(KorvGame::BuildType)99" has no name
}

// For enumerations with values from -1 to 255, or from another first one on; a value without a name is written as its
// number.
template <int first = -1, class E>
std::string EnumName(E value) {
  static constexpr auto kNames = []<int... i>(std::integer_sequence<int, i...>) {
    return std::array{ValueName<E(first + i)>()...};
  }
  (std::make_integer_sequence<int, 257>());
  const auto at = size_t(int(value) - first);
  return at < kNames.size() && !kNames[at].empty() ? std::string(kNames[at]) : std::to_string(int(value));
}

}  // namespace KorvGame
