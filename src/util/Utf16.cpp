/*
 * Converts between UTF-8 and UTF-16, and measures or cuts UTF-8 text by UTF-16 units. Next decodes
 * one character and takes at least one byte even from broken input, so the loops built on it come
 * to an end.
 */
#include "util/Utf16.h"

#include <cstdint>

namespace KorvGame {
namespace {

constexpr char32_t kBroken = 0xFFFD;

// Takes one character off the front.
char32_t Next(std::string_view& text) {
  const auto byte = [&](size_t i) { return uint8_t(text[i]); };
  const uint8_t first = byte(0);
  if (first < 0x80) {
    text.remove_prefix(1);
    return first;
  }
  const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  static constexpr char32_t kSmallest[] = {0, 0x80, 0x800, 0x10000};
  // The mask leaves the lead byte's own bits: 0x1F, 0x0F or 0x07 for one, two or three further
  // bytes.
  char32_t c = first & (0x3F >> more);
  size_t read = 1;
  // Refuses stray continuation bytes, C0 and C1, which only begin overlong forms, and leads beyond
  // U+10FFFF.
  if (first < 0xC2 || first > 0xF4) read = 0;
  while (read && int(read) <= more && read < text.size() && (byte(read) & 0xC0) == 0x80)
    c = c << 6 | (byte(read++) & 0x3F);
  const bool whole = read && int(read) == more + 1;
  if (!whole || c < kSmallest[more] || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) {
    // Only the bytes that fitted are dropped: E2 82 41 gives one U+FFFD for the first two, then
    // "A".
    text.remove_prefix(whole ? read : std::max<size_t>(read, 1));
    return kBroken;
  }
  text.remove_prefix(read);
  return c;
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  units.reserve(text.size());
  while (!text.empty()) {
    const char32_t c = Next(text);
    if (c < 0x10000) {
      units += char16_t(c);
    } else {
      // U+1F600 less 0x10000 is 0xF600, which splits into D83D and DE00.
      units += char16_t(0xD800 + ((c - 0x10000) >> 10));
      units += char16_t(0xDC00 + ((c - 0x10000) & 0x3FF));
    }
  }
  return units;
}

std::string ToUtf8(std::u16string_view units) {
  std::string text;
  text.reserve(units.size());
  for (size_t i = 0; i < units.size(); ++i) {
    char32_t c = units[i];
    if (c >= 0xD800 && c < 0xE000) {
      const bool pair = c < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000;
      // The increment steps over the second unit of the pair, which would otherwise be read again
      // as a single one.
      c = pair ? 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00) : kBroken;
    }
    if (c < 0x80) {
      text += char(c);
    } else if (c < 0x800) {
      text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
    } else if (c < 0x10000) {
      text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    } else {
      text +=
          {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    }
  }
  return text;
}

int Utf16Length(std::string_view text) {
  int units = 0;
  while (!text.empty()) units += Next(text) < 0x10000 ? 1 : 2;
  return units;
}

std::string Utf16Left(std::string_view text, int units) {
  std::u16string all = ToUtf16(text);
  // A text that is short enough comes back byte for byte, even where it is not valid UTF-8.
  if (int(all.size()) <= units) return std::string(text);
  all.resize(std::max(units, 0));
  // A cut through a pair leaves its first unit behind, which ToUtf8 would turn into U+FFFD.
  if (!all.empty() && all.back() >= 0xD800 && all.back() < 0xDC00) all.pop_back();
  return ToUtf8(all);
}

}  // namespace KorvGame
