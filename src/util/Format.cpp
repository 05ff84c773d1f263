/*
 * Formats values by texts with items such as {0,-5:N2}: index, width and format. TryFormat walks
 * through the text and hands each item's format to FormatArg::Text, which picks the routine by the
 * value's type. Numbers that need rounding become a Decimal, so that rounding and grouping work on
 * decimal digits. A format that can't be used gives nullopt, which ends the whole text. The group
 * and point marks come from one shared NumberCulture, so SetCurrent must not run while another
 * thread formats.
 */
#include "util/Format.h"

#include <charconv>
#include <cmath>
#include <cstdio>
#include <mutex>

#include "util/Utf16.h"

namespace KorvGame {
namespace {

// Longer numbers than this nobody can mean; they'd only fill the memory.
constexpr int kMostDigits = 99;
// The limit for the width of an item, and below it the one for its index.
constexpr int kWidest = 1000;
constexpr int kLastItem = 999;

// A number as its decimal digits: 0.DIGITS times ten to the power of `point`.
struct Decimal {
  bool negative = false;
  std::string digits;
  // 1234.5 has the digits 12345 and point 4; 0.05 has the digit 5 and point -1.
  int point = 0;

  static Decimal Of(uint64_t magnitude, bool negative) {
    std::string digits = std::to_string(magnitude);
    const int point = int(digits.size());
    return {negative, std::move(digits), point};
  }
  // Only the digits that the type can be trusted with: seven for a float, fifteen for a double.
  static Decimal Of(double v, int precision) {
    char text[40];
    std::snprintf(text, sizeof text, "%.*e", precision - 1, std::fabs(v));
    Decimal d{std::signbit(v), {}, 0};
    const char* c = text;
    // Picks out the digits alone, so it doesn't matter which decimal mark the C locale writes.
    for (; *c != 'e'; ++c)
      if (*c >= '0' && *c <= '9') d.digits += *c;
    // The exponent counts from behind the first digit, point from before it: 1.5e+03 becomes the
    // digits 15 with point 4.
    d.point = std::atoi(c + 1) + 1;
    while (d.digits.size() > 1 && d.digits.back() == '0') d.digits.pop_back();
    if (d.digits == "0") d.point = 1;
    return d;
  }
  // Also true for no digits at all, which is what Round leaves of 0.4 without decimals.
  bool Zero() const { return digits.find_first_not_of('0') == std::string::npos; }
  // Halves go away from zero.
  void Round(int decimals) {
    // The number of digits that stay. For 1234.567 with two decimals that is 4 + 2 = 6; the next
    // digit is 7, so the result is 1234.57.
    const int keep = point + decimals;
    if (keep >= int(digits.size())) return;
    // The first digit lies more than one place behind the last one kept, so it can't round up:
    // 0.004 with one decimal is 0.
    if (keep < 0) {
      digits = "0";
      point = 1;
      return;
    }
    const bool up = digits[keep] >= '5';
    digits.resize(keep);
    if (!up) return;
    int i = keep - 1;
    while (i >= 0 && digits[i] == '9') digits[i--] = '0';
    if (i >= 0) {
      ++digits[i];
    } else {
      // The carry ran through every digit kept: 999.96 with one decimal becomes 0000, then 10000
      // with point 4, which is 1000.0. With no digit kept, 0.5 becomes 1 the same way.
      digits.insert(digits.begin(), '1');
      ++point;
    }
  }
  std::string Whole() const {
    if (point <= 0) return "0";
    std::string whole = digits.substr(0, point);
    // Fills up places that have no digit of their own: the digits 12 with point 4 are 1200.
    whole.resize(point, '0');
    const size_t first = whole.find_first_not_of('0');
    return first == std::string::npos ? "0" : whole.substr(first);
  }
  std::string Fraction(int decimals) const {
    std::string fraction;
    // Places before the first digit or after the last one read as 0: the digit 5 with point -1 and
    // three decimals gives 050.
    for (int i = point; i < point + decimals; ++i) fraction += i >= 0 && i < int(digits.size()) ? digits[i] : '0';
    return fraction;
  }
};

std::string Grouped(const std::string& whole) {
  std::string out;
  for (size_t i = 0; i < whole.size(); ++i) {
    if (i && (whole.size() - i) % 3 == 0) out += NumberCulture::Current().group;
    out += whole[i];
  }
  return out;
}

std::string Fixed(Decimal d, int decimals, bool grouped) {
  d.Round(decimals);
  // The sign is chosen after rounding, so -0.004 with two decimals is 0.00 without a minus.
  std::string out = d.negative && !d.Zero() ? "-" : "";
  out += grouped ? Grouped(d.Whole()) : d.Whole();
  if (decimals > 0) out += NumberCulture::Current().point + d.Fraction(decimals);
  return out;
}

// Without a format: as short as it goes, with an exponent for the very large and the very small.
std::string General(const Decimal& d, int precision) {
  if (d.Zero()) return "0";
  std::string out = d.negative ? "-" : "";
  const int fraction = std::max(0, int(d.digits.size()) - d.point);
  // 0.0001 has point -3 and is written out, 0.00001 has point -4 and becomes 1E-05. At the other
  // end, the float 12345678 exceeds its seven digits and becomes 1.234568E+07.
  if (d.point > -4 && d.point <= precision) {
    out += d.Whole();
    if (fraction) out += NumberCulture::Current().point + d.Fraction(fraction);
    return out;
  }
  out += d.digits[0];
  if (d.digits.size() > 1) out += NumberCulture::Current().point + d.digits.substr(1);
  const int exponent = d.point - 1;
  const std::string power = std::to_string(std::abs(exponent));
  return out + (exponent < 0 ? "E-" : "E+") + (power.size() < 2 ? "0" : "") + power;
}

// Patterns such as 0.00% or #,##0.#: a 0 always shows a digit, a # only one that counts.
std::optional<std::string> ByPattern(Decimal d, std::string_view pattern) {
  // What stands before the first and after the last of these characters is copied as it is, the
  // percent sign included.
  const size_t first = pattern.find_first_of("0#."), last = pattern.find_last_of("0#.");
  if (first == std::string_view::npos) return std::nullopt;
  const std::string_view body = pattern.substr(first, last - first + 1);
  if (body.find_first_not_of("0#.,") != std::string_view::npos || pattern.size() > kMostDigits) return std::nullopt;
  // Moving the point multiplies by a hundred without rounding: 0.1234 with 0.00% gives 12.34%.
  if (pattern.find('%') != std::string_view::npos) d.point += 2;

  const size_t dot = std::min(body.find('.'), body.size());
  const std::string_view before = body.substr(0, dot), after = dot < body.size() ? body.substr(dot + 1) : "";
  const size_t zero = before.find('0');
  // Every place from the first 0 on must show a digit, commas aside: "#,##0" asks for one, "0,000"
  // for four.
  const size_t least = zero == std::string_view::npos
                           ? 0
                           : std::count_if(before.begin() + zero, before.end(), [](char c) { return c != ','; });
  // Decimals up to the last 0 stay, later ones only if they count: with "0.0#", 2 gives 2.0 and
  // 1.25 gives 1.25.
  const size_t sure = after.find_last_of('0') + 1;  // npos + 1 is none
  d.Round(int(after.size()));
  std::string whole = d.Whole(), fraction = d.Fraction(int(after.size()));
  // A lone 0 before the point is shown only if the pattern asks for it: 0.5 with "#.##" gives .5.
  if (whole == "0") whole.clear();
  if (whole.size() < least) whole.insert(0, least - whole.size(), '0');
  while (fraction.size() > sure && fraction.back() == '0') fraction.pop_back();

  std::string out = d.negative && !d.Zero() ? "-" : "";
  out += pattern.substr(0, first);
  out += before.find(',') != std::string_view::npos ? Grouped(whole) : whole;
  if (!fraction.empty()) out += NumberCulture::Current().point + fraction;
  out += pattern.substr(last + 1);
  return out;
}

std::optional<std::string> NumberText(const Decimal& d, std::string_view format, int precision) {
  // Both callers deal with an empty format themselves, so there is a first character.
  const char kind = format[0];
  int size = -1;
  if (format.size() > 1) {
    const char* end = format.data() + format.size();
    auto [rest, error] = std::from_chars(format.data() + 1, end, size);
    // If the rest is no plain number, as in "0.00", the format is read as a pattern.
    if (error != std::errc() || rest != end || size < 0) return ByPattern(d, format);
    if (size > kMostDigits) return std::nullopt;
  }
  const int decimals = size < 0 ? 2 : size;
  switch (kind) {
    case 'N':
    case 'n':
      return Fixed(d, decimals, true);
    case 'F':
    case 'f':
      return Fixed(d, decimals, false);
    case 'P':
    case 'p': {
      Decimal hundredfold = d;
      hundredfold.point += 2;
      return Fixed(hundredfold, decimals, true) + "%";
    }
    case 'G':
    case 'g':
      // "G" with a number of digits is not supported, except for 0, which means the same as none.
      return size > 0 ? std::nullopt : std::optional(General(d, precision));
    default:
      return ByPattern(d, format);
  }
}

std::optional<std::string> IntegerText(uint64_t magnitude, bool negative, std::string_view format) {
  if (format.empty() || format == "D") return (negative ? "-" : "") + std::to_string(magnitude);
  const char kind = format[0];
  if (kind == 'D' || kind == 'd' || kind == 'X' || kind == 'x') {
    int size = 0;
    const char* end = format.data() + format.size();
    if (format.size() > 1) {
      auto [rest, error] = std::from_chars(format.data() + 1, end, size);
      if (error != std::errc() || rest != end || size < 0 || size > kMostDigits) return std::nullopt;
    }
    std::string digits;
    if (kind == 'D' || kind == 'd') {
      digits = std::to_string(magnitude);
    } else {
      uint64_t bits = negative ? -magnitude : magnitude;
      // Values arrive widened to 64 bits. A negative one that fits 32 bits is cut back, so -1
      // gives FFFFFFFF and not sixteen digits.
      if (negative && magnitude <= uint64_t(1) << 31) bits = uint32_t(bits);
      // Digits come out lowest first and are turned round afterwards. The check for empty lets 0
      // produce one digit.
      for (; bits || digits.empty(); bits >>= 4)
        digits += (kind == 'X' ? "0123456789ABCDEF" : "0123456789abcdef")[bits & 15];
      digits = std::string(digits.rbegin(), digits.rend());
      negative = false;
    }
    // The minus doesn't count towards the size: -5 with D3 gives -005.
    if (int(digits.size()) < size) digits.insert(0, size - digits.size(), '0');
    return (negative ? "-" : "") + digits;
  }
  // Twenty digits hold any uint64_t, so "G" never falls into exponents for integers.
  return NumberText(Decimal::Of(magnitude, negative), format, 20);
}

std::optional<std::string> RealText(double v, int precision, std::string_view format) {
  // Decimal::Of looks for an 'e' in the printed number, which NaN and infinity don't have, so they
  // must be gone before it.
  if (std::isnan(v)) return "NaN";
  if (std::isinf(v)) return v < 0 ? "-∞" : "∞";
  const Decimal d = Decimal::Of(v, precision);
  return format.empty() ? General(d, precision) : NumberText(d, format, precision);
}

NumberCulture& Culture() {
  static NumberCulture culture;
  return culture;
}

bool ReadNumber(std::string_view text, size_t& i, int most, int& number) {
  const size_t start = i;
  for (number = 0; i < text.size() && text[i] >= '0' && text[i] <= '9'; ++i) {
    number = number * 10 + (text[i] - '0');
    // Checked after each digit, so a long row of digits is turned away before it can overflow.
    if (number > most) return false;
  }
  return i > start;
}

}  // namespace

const NumberCulture& NumberCulture::Current() {
  return Culture();
}
void NumberCulture::SetCurrent(NumberCulture culture) {
  Culture() = std::move(culture);
}

std::optional<std::string> FormatArg::Text(std::string_view format) const {
  struct Writer {
    std::string_view format;
    std::optional<std::string> operator()(std::monostate) const { return ""; }
    std::optional<std::string> operator()(bool v) const { return v ? "True" : "False"; }
    std::optional<std::string> operator()(int64_t v) const {
      // Negating after the cast is defined for the smallest int64_t too, whose magnitude doesn't
      // fit an int64_t.
      return IntegerText(v < 0 ? -uint64_t(v) : uint64_t(v), v < 0, format);
    }
    std::optional<std::string> operator()(uint64_t v) const { return IntegerText(v, false, format); }
    std::optional<std::string> operator()(float v) const { return RealText(v, 7, format); }
    std::optional<std::string> operator()(double v) const { return RealText(v, 15, format); }
    std::optional<std::string> operator()(const std::string& v) const { return v; }
  };
  return std::visit(Writer{format}, value_);
}

std::optional<std::string> TryFormat(std::string_view format, std::span<const FormatArg> args) {
  std::string out;
  out.reserve(format.size() + 16 * args.size());
  for (size_t i = 0; i < format.size();) {
    const char c = format[i];
    if (c != '{' && c != '}') {
      const size_t next = std::min(format.find_first_of("{}", i), format.size());
      out += format.substr(i, next - i);
      i = next;
      continue;
    }
    // A doubled brace stands for a single one. This has to come before the check for a lone
    // closing brace.
    if (i + 1 < format.size() && format[i + 1] == c) {
      out += c;
      i += 2;
      continue;
    }
    if (c == '}') return std::nullopt;

    int index = 0, width = 0;
    bool left = false;
    auto skipBlanks = [&] {
      while (i < format.size() && format[i] == ' ') ++i;
    };
    if (!ReadNumber(format, ++i, kLastItem, index)) return std::nullopt;
    skipBlanks();
    if (i < format.size() && format[i] == ',') {
      ++i;
      skipBlanks();
      if (i < format.size() && format[i] == '-') left = true, ++i;
      if (!ReadNumber(format, i, kWidest, width)) return std::nullopt;
      skipBlanks();
    }
    std::string_view how;
    if (i < format.size() && format[i] == ':') {
      // The format reaches to the next closing brace, so it can't contain one itself.
      const size_t end = format.find('}', i);
      if (end == std::string_view::npos) return std::nullopt;
      how = format.substr(i + 1, end - i - 1);
      i = end;
    }
    // An index without a value fails the whole text, while values that no item names go unnoticed.
    if (i >= format.size() || format[i] != '}' || index >= int(args.size())) return std::nullopt;
    ++i;
    auto text = args[index].Text(how);
    if (!text) return std::nullopt;
    // The width counts UTF-16 units, not bytes, so "é" takes one place. 42 in {0,5} gets three
    // blanks before it, in {0,-5} after it; a longer text is never cut.
    const size_t fill = width ? std::max(width - Utf16Length(*text), 0) : 0;
    if (!left) out.append(fill, ' ');
    out += *text;
    if (left) out.append(fill, ' ');
  }
  return out;
}

}  // namespace KorvGame
