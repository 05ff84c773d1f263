// Arabic, Persian and Hebrew.
//
// Texts of the tables reach a label in display order: joined letters from left to right as the eye meets them. They are
// not ordered again; only to find their lines are they read from the right. Plain letters come from names and typed
// words; they are joined and turned round where they stand, whatever surrounds them.

#include <fribidi.h>
#include <unicode/uchar.h>

#include "engine/TextLayout.h"

namespace KorvGame::Engine {
namespace {

bool IsJoined(char32_t c) {
  return (c >= 0xFB50 && c <= 0xFDFB) || (c >= 0xFE70 && c <= 0xFEFC);
}
bool IsArabic(char32_t c) {
  return (c >= 0x600 && c <= 0x6FF) || (c >= 0x750 && c <= 0x77F) || (c >= 0x8A0 && c <= 0x8FF) || IsJoined(c);
}
bool IsMark(char32_t c) {
  return IsArabic(c) && u_charType(UChar32(c)) == U_NON_SPACING_MARK;
}

// The one letter that FriBidi leaves as it is.
constexpr char32_t kHamza = 0x621, kJoinedHamza = 0xFE80;
constexpr char32_t kLeftToRightMark = 0x200E;

enum class Reads { Either, Left, Right, Digits };
// Which way a character is read; Left: from left to right.
Reads DirectionOf(char32_t c) {
  switch (u_charDirection(UChar32(c))) {
    case U_LEFT_TO_RIGHT:
      return Reads::Left;
    case U_RIGHT_TO_LEFT:
    case U_RIGHT_TO_LEFT_ARABIC:
      return Reads::Right;
    case U_EUROPEAN_NUMBER:
    case U_ARABIC_NUMBER:
      return Reads::Digits;
    default:
      return Reads::Either;
  }
}

bool IsPlain(char32_t c) {
  return c >= 0x590 && !IsJoined(c) && DirectionOf(c) == Reads::Right && u_isalpha(UChar32(c));
}

// Joins the letters of a run that reads from right to left, mirrors its brackets and finds its levels. Vowel marks are
// left out.
void Join(TextSign* signs, int count) {
  std::vector<int> owners;
  std::vector<FriBidiChar> text;
  for (int i = 0; i < count; ++i) {
    signs[i].level = 1;
    if (IsMark(signs[i].code) || IsInvisible(signs[i].code)) {
      if (signs[i].code != 0x200C && signs[i].code != 0x200D) {  // these two say how letters join
        signs[i].code = 0x200B;
        continue;
      }
    }
    owners.push_back(i);
    text.push_back(signs[i].code);
  }
  const int n = int(text.size());
  if (!n) return;
  std::vector<FriBidiCharType> types(n);
  std::vector<FriBidiBracketType> brackets(n);
  std::vector<FriBidiLevel> levels(n);
  std::vector<FriBidiArabicProp> joins(n);
  fribidi_get_bidi_types(text.data(), n, types.data());
  fribidi_get_bracket_types(text.data(), n, types.data(), brackets.data());
  FriBidiParType base = FRIBIDI_PAR_RTL;
  if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), n, &base, levels.data())) return;
  fribidi_get_joining_types(text.data(), n, joins.data());
  fribidi_join_arabic(types.data(), n, levels.data(), joins.data());
  fribidi_shape(FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, levels.data(), n, joins.data(), text.data());
  for (int i = 0; i < n; ++i) {
    signs[owners[i]].code = text[i] == kHamza ? kJoinedHamza : text[i];
    signs[owners[i]].level = uint8_t(std::clamp<int>(levels[i], 1, 2));
  }
}

// The end of the run of plain letters that begins at "first", with the digits and blanks between them.
int RunEnd(const std::vector<TextSign>& signs, int first, int last) {
  int end = first + 1;
  for (int i = end; i < last; ++i) {
    if (IsPlain(signs[i].code) || (IsMark(signs[i].code) && end == i))
      end = i + 1;
    else if (IsJoined(signs[i].code) || DirectionOf(signs[i].code) == Reads::Left)
      break;
  }
  return end;
}

// In a text in display order: the end of a Latin word, a number or several of them, which keep their order.
int IslandEnd(const std::vector<TextSign>& signs, int first, int last) {
  int end = first + 1;
  bool words = DirectionOf(signs[first].code) == Reads::Left, blank = false;
  for (int i = end; i < last; ++i) {
    const Reads reads = DirectionOf(signs[i].code);
    if (reads == Reads::Right) break;
    if (reads == Reads::Either) {
      blank |= signs[i].code == ' ';
      continue;
    }
    words |= reads == Reads::Left;
    if (blank && !words) break;  // two numbers side by side
    blank = false;
    end = i + 1;
  }
  return end;
}

// The length of the {0} or <12:34> that a text begins with; 0 for none.
int PlaceLength(std::string_view text) {
  if ((text[0] != '{' && text[0] != '<') || text.size() < 2 || text[1] < '0' || text[1] > '9') return 0;
  const size_t end = text.find_first_of("{}<> \n", 1);
  return end != text.npos && text[end] == (text[0] == '{' ? '}' : '>') ? int(end) + 1 : 0;
}

}  // namespace

bool IsInvisible(char32_t c) {
  return (c < 0x20 && c != '\t') || (c >= 0x7F && c < 0xA0) || c == 0xAD || (c >= 0x200B && c <= 0x200F) ||
         (c >= 0x2028 && c <= 0x202E) || (c >= 0x2060 && c <= 0x206F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF ||
         (c >= 0xE0000 && c <= 0xE0FFF);
}

void OrderParagraph(std::vector<TextSign>& signs, TextSigns::Paragraph& paragraph) {
  const auto [first, last] = std::pair(paragraph.first, paragraph.last);
  bool latin = false, digits = false;
  int plain = -1;
  for (int i = first; i < last; ++i) {
    paragraph.displayed |= IsJoined(signs[i].code);
    if (plain < 0 && IsPlain(signs[i].code)) plain = i;
    if (plain < 0) digits |= DirectionOf(signs[i].code) == Reads::Digits;
    latin |= DirectionOf(signs[i].code) == Reads::Left;
  }
  if (first < last && signs[first].code == kLeftToRightMark)
    paragraph.displayed = false;  // English, with an Arabic name
  if (!paragraph.displayed && plain < 0) return;

  if (!paragraph.displayed) {
    for (int i = plain; i < last; ++i) {
      if (!IsPlain(signs[i].code)) continue;
      int end = RunEnd(signs, i, last);
      // What stands alone takes its full stop along, but not the number after a name.
      if (!latin && !digits && i == plain && std::none_of(signs.begin() + end, signs.begin() + last, [](auto& s) {
            return DirectionOf(s.code) != Reads::Either;
          }))
        i = first, end = last;
      Join(&signs[i], end - i);
      i = end - 1;
    }
    return;
  }

  // Read from the right, with the runs that keep their order.
  std::vector<TextSign> ordered;
  ordered.reserve(last - first);
  std::vector<std::pair<int, int>> parts;
  for (int i = first; i < last;) {
    int end = i + 1;
    signs[i].level = 1;
    if (IsPlain(signs[i].code)) {
      end = RunEnd(signs, i, last);
      Join(&signs[i], end - i);
    } else if (const Reads reads = DirectionOf(signs[i].code); reads == Reads::Left || reads == Reads::Digits) {
      end = IslandEnd(signs, i, last);
      for (int k = i; k < end; ++k) signs[k].level = 2;
    }
    parts.emplace_back(i, end);
    i = end;
  }
  for (auto part = parts.rbegin(); part != parts.rend(); ++part)
    ordered.insert(ordered.end(), signs.begin() + part->first, signs.begin() + part->second);
  std::copy(ordered.begin(), ordered.end(), signs.begin() + first);
}

std::string ShapeRightToLeft(std::string_view text) {
  TextSigns read = TextSigns::Read(text, true);
  std::string shaped;
  for (auto& paragraph : read.paragraphs) {
    // A {0} or <12:34> is one sign, and counts as the number that mostly takes its place.
    std::vector<TextSign> signs;
    bool plain = false, displayed = false;
    for (int i = paragraph.first; i < paragraph.last; ++i) {
      TextSign sign = read.signs[i];
      plain |= IsPlain(sign.code);
      displayed |= IsJoined(sign.code);
      if (const int length = PlaceLength(text.substr(sign.at))) {
        sign.code = '0';
        sign.length = length;
        while (i + 1 < paragraph.last && read.signs[i + 1].at < sign.at + length) ++i;
      }
      signs.push_back(sign);
    }
    if (plain) {
      const int count = int(signs.size());
      for (int i = 0, end; i < count; i = end) {
        end = displayed ? i + 1 : count;
        if (displayed && !IsPlain(signs[i].code)) continue;
        if (displayed) end = RunEnd(signs, i, count);  // a name among words that are in display order already
        Join(&signs[i], end - i);
      }
      std::erase_if(signs, [](const TextSign& s) { return IsInvisible(s.code); });
      ToDisplayOrder(signs, [](const TextSign& s) { return s.level; });
    }
    for (TextSign& sign : signs)
      if (sign.length > 1 && PlaceLength(text.substr(sign.at))) sign.code = 0;
    if (&paragraph != &read.paragraphs[0]) shaped += '\n';
    shaped += WriteMarkup(read, signs);
  }
  return shaped;
}

bool HasArabicLetters(std::string_view text, size_t amongFirst) {
  const TextSigns read = TextSigns::Read(text, false);
  for (size_t i = 0; i < std::min(amongFirst, read.signs.size()); ++i)
    if (IsArabic(read.signs[i].code) && u_isalpha(UChar32(read.signs[i].code))) return true;
  return false;
}

bool IsRightToLeft(std::string_view text) {
  for (const TextSign& sign : TextSigns::Read(text, true).signs)
    if (const Reads reads = DirectionOf(sign.code); reads == Reads::Left || reads == Reads::Right)
      return reads == Reads::Right;
  return false;
}

bool IsAllRightToLeft(std::string_view text) {
  bool any = false;
  for (const TextSign& sign : TextSigns::Read(text, true).signs) {
    const Reads reads = DirectionOf(sign.code);
    if (reads == Reads::Left) return false;
    any |= reads == Reads::Right;
  }
  return any;
}

}  // namespace KorvGame::Engine
