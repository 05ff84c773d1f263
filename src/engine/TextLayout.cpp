/*
 * Turns a text with markup into measured signs, cuts these into lines and sets their letters on
 * pixels. TextSigns::Read takes out the tags and notes each sign's look; TextSigns::Of orders and
 * measures the signs and keeps them for the next call. TextLayout::Of cuts the lines for a width
 * and has FindBreaks run only for paragraphs that don't fit. LettersOf brings a line into display
 * order and onto the pixel grid, and DrawLayout makes quads of the result. Layouts of the same
 * text share the kept signs, and FindBreaks writes into them, so what it finds must not depend on
 * a width.
 */
#include "engine/TextLayout.h"

#include <unicode/ubrk.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <unordered_map>

namespace KorvGame::Engine {
namespace {

constexpr float kCapital = 0.73f;     // height of a capital letter
constexpr float kLine = 1.2f;         // from line to line
constexpr float kScriptSize = 0.65f;  // [sub] and [sup]
// In bytes. A bracket that isn't closed within them is plain text, which also keeps the search
// short.
constexpr size_t kLongestTag = 500;
constexpr size_t kKept = 300'000;  // letters of texts whose measures are remembered

// ---- markup ----

struct Tag {
  // Link must stay last: OpenTags sizes its counts by it and uses the kinds before it as indices.
  enum Kind { None, Tint, Bold, Italic, Under, Strike, Sub, Sup, Link } kind = None;
  bool open = false;
  size_t length = 0;
  Color tint;
  // Points into the text that was read, so Take makes a copy of it.
  std::string_view address;
};

// The tag at the start of a text, if there is one.
Tag ReadTag(std::string_view text) {
  // The text must begin with the bracket, as the word is taken from behind it.
  static const std::pair<std::string_view, Tag::Kind> kNames[] = {
      {"b", Tag::Bold},  {"i", Tag::Italic}, {"u", Tag::Under}, {"s", Tag::Strike},
      {"sub", Tag::Sub}, {"sup", Tag::Sup},  {"url", Tag::Link}};
  const size_t end = text.substr(0, kLongestTag).find(']');
  if (end == text.npos) return {};
  std::string_view word = text.substr(1, end - 1);
  Tag tag{.length = end + 1};
  if (word == "-") return tag.kind = Tag::Tint, tag;
  // Colors are tried before names, so a word that reads as both is a color.
  if (const auto tint = Color::Read(word)) {
    tag.kind = Tag::Tint;
    tag.open = true;
    tag.tint = *tint;
    return tag;
  }
  auto same = [](std::string_view a, std::string_view b) {
    // Setting that bit lowers a Latin letter, so the names in the table must be in lower case.
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return (x | 0x20) == y; });
  };
  if (word.size() > 4 && same(word.substr(0, 3), "url") && word[3] == '=') {
    tag.kind = Tag::Link;
    tag.open = true;
    tag.address = word.substr(4);
    return tag;
  }
  // A bare [url] has no address and stays visible as text; of links without an address only the
  // closing tag is known.
  tag.open = !word.starts_with('/');
  if (!tag.open) word.remove_prefix(1);
  for (auto& [name, kind] : kNames)
    if (same(word, name) && !(kind == Tag::Link && tag.open)) return tag.kind = kind, tag;
  return {};
}

// What is open at the moment, while a text is read.
struct OpenTags {
  // A stack: [-] brings back the color that was open before.
  std::vector<Color> tints;
  int counts[Tag::Link] = {};
  // 1 for [sup] and -1 for [sub]. Either closing tag takes off the last one, whichever it was.
  std::vector<int8_t> scripts;
  // Links don't nest: a new one replaces the open one, and closing it leaves none.
  int link = -1;

  void Take(const Tag& tag, TextSigns& text) {
    switch (tag.kind) {
      case Tag::Tint:
        if (tag.open)
          tints.push_back(tag.tint);
        else if (!tints.empty())
          tints.pop_back();
        break;
      case Tag::Sub:
      case Tag::Sup:
        if (tag.open)
          scripts.push_back(tag.kind == Tag::Sup ? 1 : -1);
        else if (!scripts.empty())
          scripts.pop_back();
        break;
      case Tag::Link:
        link = tag.open ? int(text.links.size()) : -1;
        if (tag.open) text.links.emplace_back(tag.address);
        break;
      default:
        // Never below 0, or a surplus [/b] would swallow the next [b].
        counts[tag.kind] = std::max(0, counts[tag.kind] + (tag.open ? 1 : -1));
    }
  }

  TextLook Look() const {
    return {.tint = tints.empty() ? Color{} : tints.back(),
            .tinted = !tints.empty(),
            .bold = counts[Tag::Bold] > 0,
            .italic = counts[Tag::Italic] > 0,
            .under = counts[Tag::Under] > 0,
            .strike = counts[Tag::Strike] > 0,
            .script = scripts.empty() ? int8_t(0) : scripts.back(),
            .link = link};
  }
};

// These may hang over a line's end without counting in its width. A no-break space isn't among
// them and counts like a letter.
bool IsSpace(char32_t c) {
  return c == ' ' || c == '\t' || c == 0x3000 || (c >= 0x2000 && c <= 0x200A);
}
bool IsHangul(char32_t c) {
  return c >= 0xAC00 && c <= 0xD7A3;
}

}  // namespace

TextSigns TextSigns::Read(std::string_view text, bool markup) {
  TextSigns t;
  t.source = text;
  // The plain look comes first, so signs before any tag have one to point to.
  t.looks.push_back({});
  t.paragraphs.push_back({});
  t.signs.reserve(text.size());
  OpenTags open;
  for (int at = 0; at < int(text.size());) {
    if (markup && text[at] == '[')
      if (const Tag tag = ReadTag(text.substr(at)); tag.kind != Tag::None) {
        at += int(tag.length);
        open.Take(tag, t);
        // Tags that change nothing add no look. Neighbours with the same look number are then
        // drawn with one rule under them.
        if (const TextLook look = open.Look(); look != t.looks.back()) t.looks.push_back(look);
        continue;
      }
    const int from = at;
    UChar32 code;
    U8_NEXT(text.data(), at, int(text.size()), code);
    // Broken bytes show as the replacement character, while the sign still covers the bytes that
    // were read.
    if (code < 0) code = 0xFFFD;
    if (code == '\n') {
      // The break itself is no sign: "a\nb" has two signs, in paragraphs 0 to 1 and 1 to 2.
      t.paragraphs.back().last = int(t.signs.size());
      t.paragraphs.push_back({.first = int(t.signs.size()), .at = at});
    } else if (code != '\r') {
      t.signs.push_back(
          {.code = char32_t(code), .at = from, .length = at - from, .look = uint16_t(t.looks.size() - 1)});
    }
  }
  t.paragraphs.back().last = int(t.signs.size());
  return t;
}

static auto& KeptTexts() {
  struct Kept {
    std::unordered_map<std::string, std::shared_ptr<TextSigns>> texts;
    size_t letters = 0;
  };
  // Made with new and never destroyed, so it can still be used while the program ends.
  static Kept& kept = *new Kept;
  return kept;
}

void TextSigns::Forget() {
  KeptTexts() = {};
}

std::shared_ptr<TextSigns> TextSigns::Of(std::string_view text, const TextStyle& style) {
  auto& [kept, letters] = KeptTexts();
  // Everything goes at once when there is too much. Layouts hold their signs by shared pointer and
  // aren't hurt by it.
  if (letters > kKept) Forget();
  // The font size is left out because advances are kept as shares of it. The mark tells the two
  // ways of reading apart.
  std::string key = style.font + (style.markup ? '\1' : '\2');
  key += text;
  auto& found = kept[key];
  if (found) return found;
  found = std::make_shared<TextSigns>(Read(text, style.markup));
  letters += found->signs.size() + 20;  // even an empty text takes room
  for (Paragraph& paragraph : found->paragraphs) {
    // Comes before measuring, since kerning goes by neighbours and their levels.
    OrderParagraph(found->signs, paragraph);
    TextSign* before = nullptr;
    for (int i = paragraph.first; i < paragraph.last; ++i) {
      TextSign& sign = found->signs[i];
      // These get no letter and aren't remembered as a neighbour, so the letters around them still
      // kern as a pair.
      if (IsInvisible(sign.code)) continue;
      const TextLook& look = found->looks[sign.look];
      const float scale = look.script ? kScriptSize : 1;
      sign.letter = FindLetter(sign.code == '\t' ? ' ' : sign.code, style.font, look.bold);
      sign.advance = sign.letter.advance * scale;
      // Only between two signs of even level, which run from left to right.
      if (before && !(sign.level & 1) && !(before->level & 1))
        sign.kerning = Kerning(before->letter, sign.letter) * scale;
      before = &sign;
    }
  }
  return found;
}

void TextSigns::FindBreaks(Paragraph& paragraph) {
  if (paragraph.searched) return;
  paragraph.searched = true;
  std::u16string text;
  // A character beyond the first 65536 takes two units, so positions in the UTF-16 text differ
  // from those of the signs.
  std::vector<int> owners;  // of each UTF-16 unit
  for (int i = paragraph.first; i < paragraph.last; ++i) {
    const char32_t c = signs[i].code;
    if (U_IS_BMP(c)) {
      text += char16_t(c);
    } else {
      text += char16_t(U16_LEAD(c));
      text += char16_t(U16_TRAIL(c));
    }
    owners.resize(text.size(), i);
    // Blanks serve as breaks if the finder can't be had or fails; both early returns below leave
    // them as set here.
    signs[i].breaks = IsSpace(c);
  }
  UErrorCode error = U_ZERO_ERROR;
  static UBreakIterator* finder = ubrk_open(UBRK_LINE, "en", nullptr, 0, &error);
  if (!finder) return;
  ubrk_setText(finder, text.data(), int(text.size()), &error);
  if (U_FAILURE(error)) return;
  for (int i = paragraph.first; i < paragraph.last; ++i) signs[i].breaks = false;
  // A boundary lies before its unit, so the sign that owns the unit before it gets the break. "ab
  // cd" has boundaries at 3 and 5, which mark the blank and the d.
  for (int at = ubrk_first(finder); at != UBRK_DONE; at = ubrk_next(finder))
    if (at > 0) signs[owners[at - 1]].breaks = true;
  // Korean words stay whole.
  for (int i = paragraph.first; i + 1 < paragraph.last; ++i)
    if (IsHangul(signs[i].code) && IsHangul(signs[i + 1].code)) signs[i].breaks = false;
}

// ---- lines ----

int LineHeight(int fontSize) {
  // A size of 24 gives 28.8, rounded to 29.
  return int(std::lround(fontSize * kLine));
}

float TextLayout::LineStep() const {
  return float(LineHeight(style.size) + style.spacingY);
}

TextLayout TextLayout::Of(std::string_view text, const TextStyle& style, float width) {
  TextLayout made{.text = TextSigns::Of(text, style), .style = style};
  // An empty text has no lines and no size, unlike an empty paragraph between breaks.
  if (text.empty()) return made;
  auto& signs = made.text->signs;
  const float size = float(style.size), spacing = float(style.spacingX);
  for (auto& paragraph : made.text->paragraphs) {
    if (width > 0) {
      // Starting one spacing below 0 leaves spacing only between letters, not behind the last.
      float whole = -spacing;
      for (int i = paragraph.first; i < paragraph.last; ++i)
        if (signs[i].advance > 0) whole += (signs[i].kerning + signs[i].advance) * size + spacing;
      if (whole > width) made.text->FindBreaks(paragraph);
    }
    int first = paragraph.first;
    // Runs at least once, so that an empty paragraph still takes a line.
    do {
      TextLine line{first, first, paragraph.last, paragraph.at, 0, paragraph.displayed};
      TextLine atBreak = line;  // as the line would be if it ended at the last break
      float pen = -spacing;
      // While it equals the line's start, no break has been met yet.
      atBreak.next = first;
      for (int i = first; i < paragraph.last; ++i) {
        const TextSign& sign = signs[i];
        if (sign.advance > 0) pen += (i > first ? sign.kerning * size : 0) + sign.advance * size + spacing;
        // Blanks move the pen but not the line's end, so those at the end don't count in its
        // width.
        if (!IsSpace(sign.code)) {
          // The line must already hold a sign before it may end, or a width narrower than one
          // letter would loop forever. The small allowance takes up rounding.
          if (width > 0 && pen > width + 0.01f && line.last > first) {
            made.wordCut |= atBreak.next == first;
            // With letters and blanks of 10 and a width of 35, "ab cd" reaches 40 at the c. The
            // line goes back to the break after the blank, 20 wide, and the next starts at the c.
            // Without a break the word is cut right here.
            if (atBreak.next == first)
              line.next = i;
            else
              line = atBreak;
            break;
          }
          line.last = i + 1;
          line.width = std::max(0.f, pen);
        }
        if (sign.breaks) {
          atBreak = line;
          atBreak.next = i + 1;
        }
      }
      line.wrapped = line.next < paragraph.last;
      made.lines.push_back(line);
      first = line.next;
    } while (first < paragraph.last);
  }
  made.Keep(made.lines.size());
  return made;
}

void TextLayout::Keep(size_t count) {
  lines.resize(std::min(count, lines.size()));
  size = {};
  for (const TextLine& line : lines) size.x = std::max(size.x, line.width);
  // The last line has no spacing below it: two lines of size 24 with spacing 4 are 2 * 33 - 4 = 62
  // high.
  if (!lines.empty()) size.y = lines.size() * LineStep() - style.spacingY;
}

std::vector<TextLayout::Placed> TextLayout::Place(const TextLine& line) const {
  std::vector<Placed> placed;
  placed.reserve(line.last - line.first);
  for (int i = line.first; i < line.last; ++i) placed.push_back({&text->signs[i], 0, 0});
  // Lines are cut first and put into display order after, because that order depends on which
  // signs share a line.
  ToDisplayOrder(placed, [](const Placed& p) { return p.sign->level; });
  float pen = 0;
  for (size_t i = 0; i < placed.size(); ++i) {
    const TextSign& sign = *placed[i].sign;
    if (i > 0) pen += sign.kerning * style.size;
    placed[i].x = pen;
    placed[i].width = sign.advance * style.size;
    // Signs without an advance stay on the pen and add no spacing.
    if (sign.advance > 0) pen += placed[i].width + style.spacingX;
  }
  return placed;
}

// ---- drawing ----

float StandOf(Align align, float pivot) {
  // Automatic takes the pivot itself as the share of free room at the left, so a pivot of 0.5
  // centres.
  return align == Align::Left ? 0 : align == Align::Right ? 1 : align == Align::Center ? 0.5f : pivot;
}

float TextPlace::LineLeft(const TextLayout& layout, const TextLine& line) const {
  return box.x + (box.w - line.width) * stand.x;
}

float TextPlace::Baseline(const TextLayout& layout, int line) const {
  // Centres a capital letter in the line's height: for size 24 the baseline lies (29 + 17.52) / 2
  // = 23.26 below the line's top.
  const float above = (LineHeight(layout.style.size) + kCapital * layout.style.size) / 2;
  const float top = box.y + layout.size.y + (box.h - layout.size.y) * stand.y;
  return top - line * layout.LineStep() - above;
}

std::vector<DrawnLetter> LettersOf(const TextLayout& layout, const TextPlace& place) {
  std::vector<DrawnLetter> letters;
  const float pixels = place.pixels, size = layout.style.size * pixels;
  for (size_t i = 0; i < layout.lines.size(); ++i) {
    const TextLine& line = layout.lines[i];
    const float left = place.LineLeft(layout, line) * pixels;
    const float base = std::round(place.Baseline(layout, int(i)) * pixels);
    for (auto& placed : layout.Place(line)) {
      // A blank has an advance and is kept, so that a rule can run through it.
      if (placed.sign->advance <= 0 && !placed.sign->letter.glyph) continue;
      const TextLook& look = layout.text->looks[placed.sign->look];
      DrawnLetter letter{.sign = placed.sign, .look = &look, .right = left + (placed.x + placed.width) * pixels};
      // Letters stand on whole pixels from below, and on quarters from the left.
      const int quarters = int(std::floor((left + placed.x * pixels) * 4 + 0.5f));
      // A letter at 10.3 gives 41 quarters, so x is 10 and the quarter 1. Rounding down keeps the
      // quarter from 0 to 3 left of the origin too: -0.3 gives x = -1 and quarter 3.
      letter.x = int(std::floor(quarters / 4.f));
      letter.y = int(base + (look.script > 0   ? std::round(size * 0.33f)
                             : look.script < 0 ? -std::round(size * 0.12f)
                                               : 0));
      // The size is in quarters of a pixel, so 24 pixels are 96.
      letter.shape = {.italic = look.italic,
                      .size = int(std::lround(size * 4 * (look.script ? kScriptSize : 1))),
                      .quarter = quarters - letter.x * 4};
      letters.push_back(letter);
    }
  }
  return letters;
}

void DrawLayout(Geometry& geometry, const TextLayout& layout, const TextPlace& place, const Color& color,
                const Color* outline) {
  std::vector<DrawnLetter> letters = LettersOf(layout, place);
  const float unit = place.scale / place.pixels, size = layout.style.size * place.pixels;
  // One pass for all outlines and one for all letters, so that no outline covers the letter beside
  // it.
  auto draw = [&](bool behind) {
    for (DrawnLetter& letter : letters) {
      if (IsSpace(letter.sign->code)) continue;
      letter.shape.outline = behind;
      letter.shape.outlined = outline && !behind;
      const LetterPicture& picture = PictureOf(letter.sign->letter, letter.shape);
      const Rect& area = picture.patch.area;
      if (!picture.patch.texture) continue;
      const Color own = color * letter.look->tint;
      geometry.Quad(
          picture.patch.texture,
          {(letter.x + picture.left) * unit, (letter.y + picture.bottom) * unit, area.w * unit, area.h * unit}, area,
          behind ? outline->WithAlpha(outline->a * own.a) : own);
    }
  };
  // Lines under and through letters, one for neighbours of the same look.
  auto rule = [&](bool TextLook::*on, float height) {
    // At least one pixel, or the rule would vanish on small texts.
    const float thickness = std::max(1.f, std::round(size * 0.06f));
    for (size_t i = 0; i < letters.size(); ++i) {
      const DrawnLetter& first = letters[i];
      if (!(first.look->*on)) continue;
      while (i + 1 < letters.size() && letters[i + 1].look == first.look && letters[i + 1].y == first.y) ++i;
      geometry.Quad(WhitePatch().texture,
                    {first.x * unit, (first.y + std::round(height * size)) * unit,
                     (std::round(letters[i].right) - first.x) * unit, thickness * unit},
                    WhitePatch().area, color * first.look->tint);
    }
  };
  // The order is what lies on top: outlines at the back, then the lines under the text, the
  // letters, and last the lines through them.
  if (outline) draw(true);
  rule(&TextLook::under, -0.16f);
  draw(false);
  rule(&TextLook::strike, 0.25f);
}

}  // namespace KorvGame::Engine
