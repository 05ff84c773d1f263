#pragma once
// Numbers that tables and names hold as text.

#include <charconv>
#include <limits>
#include <optional>
#include <string_view>
#include <vector>

namespace KorvGame {

inline std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n";
  text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
  return text.substr(0, text.find_last_not_of(kBlanks) + 1);
}

// None unless all of the text, blanks aside, is one such number.
template <class Number>
std::optional<Number> Parse(std::string_view text) {
  text = Trimmed(text);
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// An amount as a player types it: more than any number holds is the largest one.
inline std::optional<int> ParseAmount(std::string_view text) {
  text = Trimmed(text);
  int amount = std::numeric_limits<int>::max();
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), amount);
  const bool isNumber = error != std::errc::invalid_argument && end == text.data() + text.size();
  return isNumber ? std::optional(amount) : std::nullopt;
}

// "1,2" has two fields, and "" one. They point into the text.
inline std::vector<std::string_view> FieldsOf(std::string_view text, char separator) {
  std::vector<std::string_view> fields;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
    fields.push_back(text.substr(0, end));
  fields.push_back(text);
  return fields;
}

}  // namespace KorvGame
