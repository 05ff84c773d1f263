/*
 * Measures, wraps, draws and paints texts, and writes, strips or escapes their markup. The work
 * rests on signs, which are characters with their byte range in the source and the index of a
 * look; TextLayout gathers them into lines. Drawing puts those lines around a pivot, painting puts
 * them into an image, and wrapping copies the source's bytes with breaks added. Signs may stand in
 * another order than the source, so what must be read again goes by byte position.
 */
#include "engine/Text.h"

#include <unicode/utf8.h>

#include "engine/TextLayout.h"

namespace KorvGame::Engine {
namespace {

// Behind a bracket it keeps a tag from being one; nothing is seen of it.
constexpr std::string_view kJoiner = "\u2060";

// Clamping keeps every part at two digits, so the longest tag is 10 characters and fits with its
// end. An opaque color leaves the alpha out.
std::string Hex(const Color& color) {
  char text[12];
  auto part = [](float f) { return int(std::lround(Clamp01(f) * 255)); };
  std::snprintf(text, sizeof text, color.a < 1 ? "[%02X%02X%02X%02X]" : "[%02X%02X%02X]", part(color.r), part(color.g),
                part(color.b), part(color.a));
  return text;
}

}  // namespace

std::string WriteMarkup(const TextSigns& text, const std::vector<TextSign>& signs) {
  std::string out;
  TextLook open;
  auto flag = [&](bool was, bool is, const char* tag) {
    if (was != is) out += std::string(is ? "[" : "[/") + tag + "]";
  };
  auto change = [&](const TextLook& to) {
    if (to == open) return;
    // The old tint is closed before a new one opens, so at most one is open and a single [-] ends
    // it.
    if (open.tinted && (!to.tinted || to.tint != open.tint)) out += "[-]", open.tinted = false;
    if (to.tinted && !open.tinted) out += Hex(to.tint);
    flag(open.bold, to.bold, "b");
    flag(open.italic, to.italic, "i");
    flag(open.under, to.under, "u");
    flag(open.strike, to.strike, "s");
    if (to.script != open.script) {
      flag(open.script != 0, false, open.script > 0 ? "sup" : "sub");
      flag(false, to.script != 0, to.script > 0 ? "sup" : "sub");
    }
    if (to.link != open.link) out += to.link < 0 ? "[/url]" : "[url=" + text.links[to.link] + "]";
    open = to;
  };
  for (const TextSign& sign : signs) {
    // Joiners from the source are dropped here and put back after each bracket below; copying them
    // too would double them. A sign with code 0 skips both steps and is copied as written.
    if (sign.code == 0x2060) continue;
    change(text.looks[sign.look]);
    if (!sign.code) {
      out.append(text.source, sign.at, sign.length);
      continue;
    }
    char bytes[4];
    int length = 0;
    U8_APPEND_UNSAFE(bytes, length, sign.code);
    out.append(bytes, length);
    if (sign.code == '[') out += kJoiner;
  }
  // Going back to the plain look closes whatever is still open.
  change({});
  return out;
}

Vec2 MeasureText(std::string_view text, const TextStyle& style, int width) {
  return TextLayout::Of(text, style, float(width)).size;
}

std::string WrapText(std::string_view text, const TextStyle& style, int width) {
  if (width <= 0) return "\n" + std::string(text);
  const TextLayout layout = TextLayout::Of(text, style, float(width));
  auto& signs = layout.text->signs;
  std::string out;
  if (std::any_of(layout.lines.begin(), layout.lines.end(), [](auto& l) { return l.displayed && l.wrapped; })) {
    // Lines taken from the right end need tags of their own.
    for (const TextLine& line : layout.lines) {
      std::vector<TextSign> own(signs.begin() + line.first, signs.begin() + line.last);
      // Back into the order of the source, which is the one that the result has to be in.
      std::sort(own.begin(), own.end(), [](auto& a, auto& b) { return a.at < b.at; });
      // Code 0 makes WriteMarkup copy the source's bytes instead of the sign's character, which
      // may be a joined form.
      for (TextSign& sign : own) sign.code = 0;
      if (&line != &layout.lines[0]) out += '\n';
      out += WriteMarkup(*layout.text, own);
    }
    return out;
  }
  // Everything up to "done" is copied or skipped. Tags are no signs, so they come along with the
  // bytes between signs.
  size_t done = 0;
  auto copyTo = [&](size_t end) {
    out.append(text.substr(done, end - done));
    done = end;
  };
  for (const TextLine& line : layout.lines) {
    if (!line.wrapped) continue;
    // The blanks at a line's end become its break.
    copyTo(line.last < line.next ? signs[line.last].at : signs[line.last - 1].at + signs[line.last - 1].length);
    out += '\n';
    // Drops the blanks but keeps tags between them: "ab [b]cd" broken at the blank becomes "ab", a
    // break and "[b]cd".
    for (int i = line.last; i < line.next; ++i) {
      copyTo(signs[i].at);
      done += signs[i].length;
    }
  }
  copyTo(text.size());
  return out;
}

std::string StripMarkup(std::string_view text) {
  const TextSigns read = TextSigns::Read(text, true);
  std::string out;
  for (auto& paragraph : read.paragraphs) {
    if (&paragraph != &read.paragraphs[0]) out += '\n';
    // A joiner right behind a bracket goes, which undoes EscapeMarkup. Joiners elsewhere stay.
    for (int i = paragraph.first; i < paragraph.last; ++i)
      if (read.signs[i].code != 0x2060 || !out.ends_with('[')) out.append(text, read.signs[i].at, read.signs[i].length);
  }
  return out;
}

std::string EscapeMarkup(std::string_view text) {
  std::string out;
  // Going byte by byte is enough, since in UTF-8 a bracket's byte is never part of a longer
  // character.
  for (char c : text) {
    out += c;
    if (c == '[') out += kJoiner;
  }
  return out;
}

void DrawText(Geometry& geometry, std::string_view text, const TextStyle& style, const Color& color, Align align,
              Vec2 pivot, float scale) {
  const TextLayout layout = TextLayout::Of(text, style);
  // Shifts the box so that the pivot lands on the origin: a text 100 wide with pivot 0.5 runs from
  // -50 to 50.
  const Rect box{-pivot.x * layout.size.x, -pivot.y * layout.size.y, layout.size.x, layout.size.y};
  DrawLayout(geometry, layout,
             {.box = box, .stand = {StandOf(align, pivot.x), 0}, .pixels = Screen::UnitPixels(), .scale = scale},
             color);
}

TextImage PaintText(std::string_view text, const TextStyle& style, int width) {
  const TextLayout layout = TextLayout::Of(text, style, float(width));
  TextImage image{.width = width > 0 ? width : int(std::ceil(layout.size.x)), .height = int(std::ceil(layout.size.y))};
  image.cover.resize(size_t(image.width) * image.height);
  const Rect box{0, 0, float(image.width), float(image.height)};
  for (const DrawnLetter& letter : LettersOf(layout, {.box = box, .stand = {0.5f, 0}})) {
    const LetterImage painted = PaintLetter(letter.sign->letter, letter.shape);
    // Letters count from below and rows from the top: in an image 30 high, a letter 12 high
    // standing on 8 starts at row 10.
    const int left = letter.x + painted.left, top = image.height - (letter.y + painted.bottom + painted.height);
    // Both loops start and end inside the image, so letters that reach over an edge are cut there.
    for (int y = std::max(0, -top); y < painted.height && top + y < image.height; ++y)
      for (int x = std::max(0, -left); x < painted.width && left + x < image.width; ++x) {
        uint8_t& to = image.cover[(top + y) * image.width + left + x];
        // Where letters overlap the stronger cover stays; a sum could run over 255.
        to = std::max(to, painted.cover[y * painted.width + x]);
      }
  }
  return image;
}

}  // namespace KorvGame::Engine
