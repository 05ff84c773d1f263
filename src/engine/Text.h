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

enum class Align { Automatic, Left, Center, Right };
enum class Overflow {
  Shrink,   // the letters get smaller until the text fits
  Fixed,    // what does not fit is not shown
  Size,     // the label takes the text's size
  Height,   // the width stays, the height follows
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
// broken from their right end, so that the sentence begins on the first line.
std::string WrapText(std::string_view text, const TextStyle& style, int width);
std::string StripMarkup(std::string_view text);
// Another player's text as plain characters: its brackets cannot open a tag.
std::string EscapeMarkup(std::string_view text);
bool IsRightToLeft(std::string_view text);

class Label : public Widget {
 public:
  const std::string& Text() const { return text_; }
  void SetText(std::string text);
  const std::string& Font() const { return style_.font; }
  int FontSize() const { return style_.size; }
  void SetFontSize(int size);
  const TextStyle& Style() const { return style_; }
  void SetSpacing(int x, int y);
  void SetMarkup(bool on);
  Align Alignment() const { return align_; }
  void SetAlignment(Align align);
  Overflow GetOverflow() const { return overflow_; }
  void SetOverflow(Overflow overflow);
  int MaxLines() const { return maxLines_; }  // 0: any number
  void SetMaxLines(int lines);
  bool Outlined() const { return outline_; }
  void SetOutline(bool on, Color color = {0, 0, 0, 1});
  Color OutlineColor() const { return outlineColor_; }
  Vec2 PrintedSize() const;  // of the letters, whatever the label's own size

  // The address of a link under a world point. Only windows that ask for links act on them.
  std::string LinkAt(Vec3 world) const;

  void SetSize(int width, int height) override;
  void Draw(Geometry& geometry) override;
  void Settings(Fields& fields) override;
  void SettingsChanged() override;

 private:
  void Lay();  // measures, and sizes the label by its overflow
  std::string text_;
  TextStyle style_;
  Align align_ = Align::Automatic;
  Overflow overflow_ = Overflow::Shrink;
  int maxLines_ = 0;
  bool outline_ = false;
  Color outlineColor_{0, 0, 0, 1};
  struct Layout;
  std::shared_ptr<Layout> layout_;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::EscapeMarkup;
using Engine::Label;
using Engine::MeasureText;
using Engine::Overflow;
using Engine::StripMarkup;
using Engine::TextStyle;
using Engine::WrapText;
}  // namespace KorvGame
