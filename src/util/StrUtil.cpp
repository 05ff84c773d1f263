/*
 * Fills, measures, cuts, parses, cleans and compares UTF-8 texts. Measuring and cutting go through
 * UTF-16 units, so that both count width on the same units, while trimming and comparing leave the
 * bytes where they are and use ICU.
 */
#include "util/StrUtil.h"

#include <unicode/uchar.h>
#include <unicode/ucol.h>
#include <unicode/utf8.h>

#include "util/Debuger.h"
#include "util/Hotfix.h"
#include "util/Parse.h"
#include "util/Utf16.h"

namespace KorvGame::StrUtil {
namespace {

// The largest argument that a text names, 0 when it names none.
int LastItem(std::string_view source) {
  constexpr int kMost = 999;  // TryFormat takes no item beyond it
  int last = 0;
  for (size_t i = source.find('{'); i != std::string_view::npos; i = source.find('{', i + 1)) {
    int n = 0;
    // When no digits follow the brace, from_chars leaves n at 0.
    std::from_chars(source.data() + i + 1, source.data() + source.size(), n);
    if (n <= kMost) last = std::max(last, n);
  }
  return last;
}

}  // namespace

std::string FormatSafe(std::string_view source, const FormatArgs& paras) {
  HOTFIX(source, paras);
  // For "{0}/{2}" LastItem gives 2, so three arguments are wanted; with one given, resize adds two
  // default ones.
  const size_t wanted = LastItem(source) + 1;
  if (paras.size() >= wanted) return TryFormat(source, paras).value_or(std::string(source));
  Debuger::LogError("format set error!!!" + std::string(source));
  FormatArgs filled = paras;
  filled.resize(wanted);
  return TryFormat(source, filled).value_or(std::string(source));
}

int GetRealLength(std::string_view source) {
  HOTFIX(source);
  int length = 0;
  // Adds one for each byte of the unit that is not zero: 'A' is 0x0041 and counts 1, '中' is 0x4E2D
  // and counts 2.
  for (char16_t unit : ToUtf16(source)) length += bool(unit & 0xFF) + bool(unit >> 8);
  return length;
}

std::string SubByBytesLength(std::string_view source, int length, bool use3Point) {
  HOTFIX(source, length, use3Point);
  if (GetRealLength(source) <= length) return std::string(source);
  std::u16string units = ToUtf16(source);
  size_t kept = 0;
  // The first unit is kept whatever the length. Counting stops once the width reaches the length,
  // so a wide character may pass it by one: length 3 keeps two Chinese characters, width 4.
  for (int width = 0; kept < units.size() && (kept == 0 || width < length); ++kept) width += units[kept] < 256 ? 1 : 2;
  if (kept < units.size() && units[kept] >= 0xDC00 && units[kept] < 0xE000) ++kept;  // the other half of a character
  units.resize(kept);
  return ToUtf8(units) + (use3Point ? "..." : "");
}

bool ReadInt(std::string_view text, int& value) {
  HOTFIX(text, value);
  const std::optional<int> number = Parse<int>(text);
  if (number) value = *number;
  return bool(number);
}

TwoField ParseTwoFieldArg(std::string_view arg) {
  HOTFIX(arg);
  const size_t comma = arg.find(',');
  TwoField pair;
  if (comma != std::string_view::npos) {
    const std::string_view rest = arg.substr(comma + 1);
    // A second comma ends the second number, so "3,7,9" gives 3 and 7.
    if (ReadInt(arg.substr(0, comma), pair.f1) && ReadInt(rest.substr(0, rest.find(',')), pair.f2)) return pair;
  }
  Debuger::LogError("PropAccelerateWindow InitList() Error!");
  // A fresh pair, since f1 may already be set when the second number fails.
  return {};
}

std::string FilterSpecialSymbols(std::string_view source) {
  HOTFIX(source);
  std::string out;
  // Going byte by byte is enough: in UTF-8 no byte of a longer character equals an ASCII one.
  for (char c : source) {
    if (c == '[')
      out += "【";
    else if (c == ']')
      out += "】";
    else if (c != '\n')
      out += c;
  }
  return out;
}

std::string NumToCommaSplitString(int num) {
  HOTFIX(num);
  return num < 1000 ? std::to_string(num) : Format("{0:N0}", num);
}

std::string ForceUTF8Encode(std::string_view source) {
  HOTFIX(source);
  return ToUtf8(ToUtf16(source));
}

std::string_view Trim(std::string_view source) {
  HOTFIX(source);
  const char* text = source.data();
  int begin = 0, end = int(source.size());
  UChar32 letter;
  // begin moves only after a blank has been read whole, so it stops in front of the first other
  // letter. The loop from the end stops at begin, so a text of blanks comes out empty.
  for (int next = begin; next < end; begin = next) {
    U8_NEXT(text, next, end, letter);
    if (!u_isUWhiteSpace(letter)) break;
  }
  for (int next = end; next > begin; end = next) {
    U8_PREV(text, begin, next, letter);
    if (!u_isUWhiteSpace(letter)) break;
  }
  return source.substr(size_t(begin), size_t(end - begin));
}

int CompareTexts(std::string_view a, std::string_view b) {
  HOTFIX(a, b);
  static UErrorCode error = U_ZERO_ERROR;
  static UCollator* order = ucol_open("", &error);
  return ucol_strcollUTF8(order, a.data(), int(a.size()), b.data(), int(b.size()), &error);
}

}  // namespace KorvGame::StrUtil
