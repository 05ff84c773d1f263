#pragma once
// Texts on the screen. Width and height are right as soon as a text is set.
//
// Markup, in any letter case: [RRGGBB] or [RRGGBBAA] until [-]; [b] [i] [u] [s] [sub] [sup] until [/b] ...;
// [url=address]...[/url]. What is open at the end runs to the end; a surplus [-] shows nothing.

#include <string>
#include <string_view>
#include <vector>

#include "engine/Widget.h"

namespace KorvGame::Engine {

struct TextLayout;

enum class Align { Automatic, Left, Center, Right };  // Automatic: as the label's pivot lies
enum class Overflow {
  Shrink,  // the letters get smaller until the text fits
  Fixed,   // what does not fit is not shown
  Size,    // the label takes the text's size
  Height,  // the width stays, the height follows
};

struct TextStyle {
  std::string font;  // "" is the game's own
  int size = 24;
  int spacingX = 0, spacingY = 0;
  bool markup = true;
};

// Size of a text in units. width 0: no wrapping.
Vec2 MeasureText(std::string_view text, const TextStyle& style, int width = 0);
// The text with line breaks where it must wrap; tags take no width. Texts in display order from right to left are
// broken from their right end, so that the sentence begins on the first line. Without any room that line stays empty.
std::string WrapText(std::string_view text, const TextStyle& style, int width);
std::string StripMarkup(std::string_view text);
// Another player's text as plain characters: its brackets cannot open a tag.
std::string EscapeMarkup(std::string_view text);
bool IsRightToLeft(std::string_view text);  // by its first letter that has a direction

// Arabic and Persian texts come from the tables in the order they are read in. This gives the order they are displayed
// in, with joined letters and without vowel marks; tags and {0} stay whole. Labels take such texts as they are, and
// join only plain letters (names, typed words) where they stand.
std::string ShapeRightToLeft(std::string_view text);
bool HasArabicLetters(std::string_view text, size_t amongFirst = std::string_view::npos);

// Adds a text whose box has its "pivot" (0..1 from the lower left corner) at the origin; a letter's unit is "scale"
// long.
void DrawText(Geometry& geometry, std::string_view text, const TextStyle& style, const Color& color,
              Align align = Align::Center, Vec2 pivot = {0.5f, 0.5f}, float scale = 1);
// A text as an image of its own, centred and wrapped to a width: how much each pixel is covered, rows from the top.
struct TextImage {
  int width = 0, height = 0;
  std::vector<uint8_t> cover;
};
TextImage PaintText(std::string_view text, const TextStyle& style, int width = 0);

// Its lines stand at the top, in the middle or at the bottom of its box, as its pivot does.
class Label : public Widget {
 public:
  const std::string& Text() const { return text_; }
  void SetText(std::string text);
  int FontSize() const { return style_.size; }
  void SetFontSize(int size);
  const TextStyle& Style() const { return style_; }
  void SetSpacing(int x, int y);
  void SetMarkup(bool on);
  Align Alignment() const { return align_; }
  void SetAlignment(Align align);
  Overflow GetOverflow() const { return overflow_; }
  void SetOverflow(Overflow overflow);
  void SetMaxLines(int lines);  // 0: any number
  bool Outlined() const { return outline_; }
  void SetOutline(bool on, Color color = {0, 0, 0, 1});
  Color OutlineColor() const { return outlineColor_; }
  Vec2 PrintedSize() const;  // of the letters, whatever the label's own size
  bool IsCutOff() const;     // some of the text isn't shown, or has shrunk beyond reading

  // The address of a link under a world point. Only windows that ask for links act on them.
  std::string LinkAt(Vec3 world) const;

  // An input's cursor, by the byte of the text before which it stands. What doesn't fit is shown around it.
  void SetCursor(int at, bool drawn);
  int CursorAt(Vec3 world) const;    // the place nearest to a touch
  int CursorBelow(int lines) const;  // the place so many lines below the cursor

  void SetSize(int width, int height) override;
  void Draw(Geometry& geometry) override;
  void Settings(Fields& fields) override;
  void SettingsChanged() override;

 private:
  void Lay();                      // after any change: the label's size follows where its overflow says so
  const TextLayout& Laid() const;  // the lines, worked out when first asked for
  std::string text_;
  TextStyle style_;
  Align align_ = Align::Automatic;
  Overflow overflow_ = Overflow::Shrink;
  int maxLines_ = 0, cursor_ = -1;  // without a cursor: -1
  bool cursorDrawn_ = false, outline_ = false;
  Color outlineColor_{0, 0, 0, 1};
  mutable std::shared_ptr<const TextLayout> layout_;
  mutable int shownFrom_ = 0;  // the letter or line that a text with a cursor begins with
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::EscapeMarkup;
using Engine::HasArabicLetters;
using Engine::Label;
using Engine::MeasureText;
using Engine::Overflow;
using Engine::ShapeRightToLeft;
using Engine::StripMarkup;
using Engine::TextStyle;
using Engine::WrapText;
}  // namespace KorvGame
