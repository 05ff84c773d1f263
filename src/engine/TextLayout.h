#pragma once
// How a text becomes lines. Only the text functions and labels need this.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Letters.h"
#include "engine/Text.h"

namespace KorvGame::Engine {

// What markup says of a letter.
struct TextLook {
  Color tint;  // white without a colour tag
  bool tinted = false, bold = false, italic = false, under = false, strike = false;
  int8_t script = 0;  // 1 above the line, -1 below
  int link = -1;      // which address
  bool operator==(const TextLook&) const = default;
};

struct TextSign {
  char32_t code = 0;
  int at = 0, length = 0;  // bytes of the source
  uint16_t look = 0;
  uint8_t level = 0;    // odd: runs from right to left
  bool breaks = false;  // a line may end after it
  Letter letter;
  float advance = 0, kerning = 0;  // parts of the font size; kerning to the letter before it
};

// A text without its tags, in the order it is read in; measured for any font size.
struct TextSigns {
  struct Paragraph {
    int first = 0, last = 0;
    int at = 0;              // the byte of the source that it begins with
    bool displayed = false;  // came in display order from right to left
    bool searched = false;   // where its lines may end is known
  };
  std::string source;
  std::vector<TextSign> signs;
  std::vector<TextLook> looks;
  std::vector<std::string> links;
  std::vector<Paragraph> paragraphs;

  // Without fonts and directions: what the markup says, letter by letter.
  static TextSigns Read(std::string_view text, bool markup);
  // Measured and put in order; kept for the next who asks.
  static std::shared_ptr<TextSigns> Of(std::string_view text, const TextStyle& style);
  static void Forget();  // those that were kept; it happens by itself when they are too many
  void FindBreaks(Paragraph& paragraph);
};

struct TextLine {
  int first = 0, last = 0;  // signs, the spaces at the end left out
  int next = 0;             // the first sign of the next line
  int at = 0;               // where its paragraph begins
  float width = 0;
  bool displayed = false, wrapped = false;  // wrapped: its paragraph goes on
};

struct TextLayout {
  std::shared_ptr<TextSigns> text;
  TextStyle style;  // with the size that fits
  std::vector<TextLine> lines;
  bool wordCut = false;  // a word was longer than a line
  Vec2 size;

  // width 0: no wrapping.
  static TextLayout Of(std::string_view text, const TextStyle& style, float width = 0);
  void Keep(size_t lines);  // the first ones
  float LineStep() const;
  // The signs of a line from left to right, each with its place from the line's left end.
  struct Placed {
    const TextSign* sign;
    float x, width;
  };
  std::vector<Placed> Place(const TextLine& line) const;
};

int LineHeight(int fontSize);

// Where a text stands: the box, how its lines stand in it (0 left or below, 1 right or above), and how many pixels a
// unit takes.
struct TextPlace {
  Rect box;
  Vec2 stand;
  float pixels = 1, scale = 1;
  float LineLeft(const TextLayout& layout, const TextLine& line) const;
  float Baseline(const TextLayout& layout, int line) const;
};
float StandOf(Align align, float pivot);
// A letter on its way to the screen, in pixels.
struct DrawnLetter {
  const TextSign* sign;
  const TextLook* look;
  int x = 0, y = 0;  // of its pen
  float right = 0;
  LetterShape shape;
};
std::vector<DrawnLetter> LettersOf(const TextLayout& layout, const TextPlace& place);
void DrawLayout(Geometry& geometry, const TextLayout& layout, const TextPlace& place, const Color& color,
                const Color* outline = nullptr);

// ---- from right to left (RightToLeft.cpp) ----

// Gives a paragraph's signs their levels, puts a text that came in display order into the order it is read in, and
// joins plain Arabic letters.
void OrderParagraph(std::vector<TextSign>& signs, TextSigns::Paragraph& paragraph);
// From reading order to what stands from left to right.
template <class T, class LevelOf>
void ToDisplayOrder(std::vector<T>& items, LevelOf level) {
  for (int least = 2; least >= 1; --least)
    for (size_t i = 0; i < items.size(); ++i) {
      size_t end = i;
      while (end < items.size() && level(items[end]) >= least) ++end;
      std::reverse(items.begin() + i, items.begin() + end);
      if (end > i) i = end;
    }
}
// Letters with the tags they need, in the given order; those without a code are copied from the text's source.
std::string WriteMarkup(const TextSigns& text, const std::vector<TextSign>& signs);
bool IsInvisible(char32_t code);
bool IsAllRightToLeft(std::string_view text);  // by every letter that has a direction

}  // namespace KorvGame::Engine
