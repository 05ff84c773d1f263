#pragma once
// Fills {0} texts. Whatever comes from tables, servers or players goes through here, never through printf.
//
// An item is {n}, {n:format} or {n,width:format}; a doubled brace is a brace. Formats: D2 (digits), N0 N1 (grouped),
// F2 (plain decimals), P0 (percent), X2 x2 (hexadecimal), and patterns such as 0.00%.

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace KorvGame {

// One value for an item. None writes nothing.
class FormatArg {
 public:
  FormatArg() = default;
  FormatArg(std::nullptr_t) {}
  template <class T>
  requires std::is_arithmetic_v<T> FormatArg(T v) {
    if constexpr (std::is_same_v<T, char>)
      value_ = std::string(1, v);
    else if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T>)
      value_ = v;
    else if constexpr (std::is_unsigned_v<T>)
      value_ = uint64_t(v);
    else
      value_ = int64_t(v);
  }
  FormatArg(std::string v) : value_(std::move(v)) {}
  FormatArg(std::string_view v) : value_(std::string(v)) {}
  FormatArg(const char* v) {
    if (v) value_ = std::string(v);
  }

  // The value by a format; none when the format is unknown or doesn't suit the value.
  std::optional<std::string> Text(std::string_view format) const;
  std::string Text() const { return *Text({}); }

 private:
  std::variant<std::monostate, bool, int64_t, uint64_t, float, double, std::string> value_;
};
using FormatArgs = std::vector<FormatArg>;

// None when the text is malformed or names an argument that is not there.
std::optional<std::string> TryFormat(std::string_view format, std::span<const FormatArg> args);

// The filled text, or the text itself when it can't be filled.
template <class... A>
std::string Format(std::string_view format, const A&... args) {
  const FormatArg list[] = {FormatArg(args)..., FormatArg()};
  auto filled = TryFormat(format, std::span(list, sizeof...(A)));
  return filled ? *std::move(filled) : std::string(format);
}

// How the device writes numbers.
struct NumberCulture {
  std::string group = ",";
  std::string point = ".";
  static const NumberCulture& Current();
  static void SetCurrent(NumberCulture culture);
};

}  // namespace KorvGame
