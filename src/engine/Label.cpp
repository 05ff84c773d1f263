/*
 * Lays a text out for a widget's box, draws it with its outline and cursor, and finds the letter,
 * link or cursor place at a point. Laid makes the layout when it is first asked for and keeps it;
 * whatever changes the text's shape goes through Lay, which drops it. Where the overflow lets the
 * text set the widget's size, Lay makes the new layout at once. Drawing and hit tests both take
 * their place from PlaceOf, so a touch meets the letters where they are seen.
 */
#include "engine/Text.h"
#include "engine/TextLayout.h"

namespace KorvGame::Engine {
namespace {

constexpr int kLeastSize = 6;  // shrinking letters stop here

// How many lines of a layout a height has room for. Letters need less than the step to the next line.
size_t LinesWithin(const TextLayout& layout, float height) {
  // The first line needs the font size, each further one a whole step. With size 20 and step 24 a
  // height of 50 gives floor(1.25 + 0.01) + 1 = 2 lines; the 0.01 forgives rounding. A height
  // below the font size can give 0.
  return size_t(std::max(0.f, std::floor((height - layout.style.size) / std::max(1.f, layout.LineStep()) + 0.01f) + 1));
}

// The largest letters with which a text fits into a box without cutting a word.
TextLayout Shrink(const std::string& text, TextStyle style, Vec2 box, int maxLines) {
  const float wrap = maxLines == 1 ? 0 : box.x;
  auto fits = [&](const TextLayout& layout) {
    const size_t room = LinesWithin(layout, box.y);
    return layout.size.x <= box.x + 0.01f && !layout.wordCut && layout.lines.size() <= room &&
           (maxLines == 0 || layout.lines.size() <= size_t(maxLines));
  };
  TextLayout best = TextLayout::Of(text, style, wrap);
  if (fits(best)) return best;
  // Halves the range between a size that is taken and one known not to fit: from 6 and 20 it tries
  // 13, then 16 if 13 fits or 9 if not, until the two are neighbours. A text asked for at 6 or
  // less keeps its size.
  int low = std::min(kLeastSize, style.size), high = style.size;  // low is taken, whether it fits or not
  while (high - low > 1) {
    style.size = (low + high) / 2;
    (fits(TextLayout::Of(text, style, wrap)) ? low : high) = style.size;
  }
  style.size = low;
  // Laid out once more, because the last size tried may have been one that didn't fit.
  return TextLayout::Of(text, style, wrap);
}

float Advance(const TextLayout& layout, int letter) {
  const TextSign& sign = layout.text->signs[letter];
  // Kerning and advance are parts of the font size, spacing is not: at size 20, (-0.05 + 0.6) * 20
  // + 1 = 12. A sign without an advance gets no spacing either.
  return sign.advance > 0 ? (sign.kerning + sign.advance) * layout.style.size + layout.style.spacingX : 0;
}

// One line, from a letter to where the box ends.
void Cut(TextLayout& layout, int first, float width) {
  TextLine& line = layout.lines[0];
  int end = first;
  float pen = 0;
  // A letter that would pass the edge is left out whole: a width of 30 takes two letters of 12 and
  // leaves pen at 24. The old line.next bounds the loop, so it is overwritten only afterwards.
  for (float next; end < line.next && (next = pen + Advance(layout, end)) <= width; ++end) pen = next;
  line.first = first;
  line.last = line.next = end;
  line.width = pen;
  layout.Keep(1);
}

// Leaves out what stands in front of the part that shows the cursor. "first" is the letter or line that it begins with:
// it moves no further than it must, and leaves no room behind the text's end.
void ShowCursor(TextLayout& layout, int cursor, Vec2 box, bool oneLine, int& first) {
  auto& lines = layout.lines;
  if (lines.empty()) return;
  int letter = 0;
  // Turns the cursor's byte into a count of the signs that begin before it.
  for (auto& sign : layout.text->signs) letter += sign.at < cursor && !lines[0].displayed;
  if (oneLine) {
    const auto earliest = [&](int end) {  // from where everything up to a letter fits
      // The 4 units held back leave room for the cursor. In a box of 40, three letters of 12 use
      // up the 36, so from the end of ten letters this goes back to letter 7.
      for (float room = box.x - 4; end > 0 && (room -= Advance(layout, end - 1)) >= 0;) --end;
      return end;
    };
    letter = std::min(letter, lines[0].next);
    // The clamp keeps the cursor in the box, the outer min fills the box up to the text's end.
    // With ten letters of which three fit and first at 7, a cursor at 5 gives 5, and one moved on
    // to 10 gives 7 again.
    first = std::min(std::clamp(first, earliest(letter), letter), earliest(lines[0].next));
    return Cut(layout, first, box.x);
  }
  const int count = int(lines.size()), room = std::max(1, int(LinesWithin(layout, box.y)));
  int line = count - 1;
  while (line > 0 && (lines[line].at > cursor || lines[line].first > letter)) --line;
  first = std::clamp(first, std::max(0, line + 1 - room), std::max(0, std::min(line, count - room)));
  lines.erase(lines.begin(), lines.begin() + first);
}

TextPlace PlaceOf(const Label& label) {
  const Vec2 pivot = PivotFraction(label.GetPivot());
  return {.box = label.LocalRect(),
          .stand = {StandOf(label.Alignment(), pivot.x), pivot.y},
          .pixels = Screen::UnitPixels()};
}

// Where the cursor's lower end is: left of the letter that begins at its byte, or behind the last one. Blanks at a
// line's end count here.
Vec2 PlaceOfCursor(TextLayout layout, const TextPlace& place, int cursor) {
  // The layout is a copy, as it is altered here: without any line it gets the height of one, so
  // that a cursor in an empty text has a place.
  if (layout.lines.empty()) layout.size.y = float(LineHeight(layout.style.size));
  Vec2 at{place.box.x + place.box.w * place.stand.x, place.Baseline(layout, 0)};
  for (size_t i = 0; i < layout.lines.size(); ++i) {
    TextLine& line = layout.lines[i];
    const Vec2 start{place.LineLeft(layout, line), place.Baseline(layout, int(i))};
    if (line.first == line.next && line.at == cursor) at = start;
    line.last = std::max(line.last, line.next);
    for (auto& placed : layout.Place(line)) {
      const int from = placed.sign->at, to = from + placed.sign->length;
      if (from != cursor && to != cursor) continue;
      at = start;
      // A letter of odd level runs from right to left, so its beginning is its right edge; for an
      // even one that is the left edge. The loop goes on after a match, so at a line break the
      // start of the later line wins.
      at.x += placed.x + ((from == cursor) == bool(placed.sign->level & 1) ? placed.width : 0);
    }
  }
  return at;
}

// The line and the letter nearest to a point; the letter is none on an empty line.
struct Hit {
  const TextLine* line = nullptr;
  const TextSign* sign = nullptr;
  bool within = false, rightHalf = false;
  int Cursor() const {
    if (!sign) return line ? line->at : 0;
    // The half in reading direction decides: for a left-to-right letter of 2 bytes at byte 4, the
    // left half gives 4 and the right half 6. An odd level swaps them.
    return sign->at + (rightHalf != bool(sign->level & 1) ? sign->length : 0);
  }
};
Hit HitLetter(const TextLayout& layout, const TextPlace& place, Vec2 point) {
  Hit hit;
  if (layout.lines.empty()) return hit;
  const float top = place.Baseline(layout, 0) + layout.style.size;
  // Clamped, so that a point above or below the text counts for the first or last line.
  const int index =
      std::clamp(int(std::floor((top - point.y) / std::max(1.f, layout.LineStep()))), 0, int(layout.lines.size()) - 1);
  hit.line = &layout.lines[index];
  const float x = point.x - place.LineLeft(layout, *hit.line);
  float nearest = 1e9f;
  for (auto& placed : layout.Place(*hit.line)) {
    // Zero inside the letter, else the distance to its nearer edge: for a letter from 10 to 22, x
    // = 25 is 3 away.
    const float away = std::max({0.f, placed.x - x, x - placed.x - placed.width});
    if (placed.width <= 0 || away >= nearest) continue;
    nearest = away;
    hit.sign = placed.sign;
    hit.within = away == 0 && std::abs(point.y - place.Baseline(layout, index)) <= layout.LineStep();
    hit.rightHalf = x > placed.x + placed.width / 2;
  }
  return hit;
}

}  // namespace

void Label::SetText(std::string text) {
  if (text == text_) return;
  text_ = std::move(text);
  Lay();
}

void Label::SetFontSize(int size) {
  style_.size = std::max(1, size);
  Lay();
}

void Label::SetSpacing(int x, int y) {
  style_.spacingX = x;
  style_.spacingY = y;
  Lay();
}

void Label::SetMarkup(bool on) {
  style_.markup = on;
  Lay();
}

void Label::SetAlignment(Align align) {
  // Alignment is no part of the layout, so drawing again is enough.
  align_ = align;
  Changed();
}

void Label::SetOverflow(Overflow overflow) {
  overflow_ = overflow;
  Lay();
}

void Label::SetMaxLines(int lines) {
  maxLines_ = std::max(0, lines);
  Lay();
}

void Label::SetOutline(bool on, Color color) {
  if (outline_ == on && outlineColor_ == color) return;
  outline_ = on;
  outlineColor_ = color;
  Changed();
}

void Label::SetCursor(int at, bool drawn) {
  if (cursor_ == at && cursorDrawn_ == drawn) return;
  // What a fixed box shows depends on where the cursor is, but not on whether it is drawn:
  // blinking keeps the layout.
  if (cursor_ != at) layout_ = nullptr;
  cursor_ = at;
  cursorDrawn_ = drawn;
  Changed();
}

void Label::Lay() {
  layout_ = nullptr;
  if (overflow_ == Overflow::Size || overflow_ == Overflow::Height) {
    const Vec2 size = Laid().size;
    const int height = int(std::ceil(size.y));
    // Goes past this class's own SetSize, which refuses a size from outside or would come back to
    // Lay.
    Widget::SetSize(overflow_ == Overflow::Size ? int(std::ceil(size.x)) : Width(), height);
  }
  Changed();
}

const TextLayout& Label::Laid() const {
  if (layout_) return *layout_;
  const Vec2 box{float(width_), float(height_)};
  TextLayout layout;
  switch (overflow_) {
    case Overflow::Shrink:
      layout = Shrink(text_, style_, box, maxLines_);
      break;
    case Overflow::Fixed:
      layout = TextLayout::Of(text_, style_, maxLines_ == 1 ? 0 : box.x);
      // Lines in front of the cursor's part go before Keep counts, or the cursor's own line could
      // be among those dropped. shownFrom_ outlives the layout, so the next one scrolls on from
      // there.
      if (cursor_ >= 0) ShowCursor(layout, cursor_, box, maxLines_ == 1, shownFrom_);
      layout.Keep(std::max<size_t>(1, LinesWithin(layout, box.y)));
      if (maxLines_ == 1 && layout.size.x > box.x) Cut(layout, 0, box.x);
      break;
    case Overflow::Size:
      layout = TextLayout::Of(text_, style_);
      break;
    case Overflow::Height:
      layout = TextLayout::Of(text_, style_, box.x);
      break;
  }
  if (maxLines_ > 0) layout.Keep(maxLines_);
  layout_ = std::make_shared<TextLayout>(std::move(layout));
  return *layout_;
}

Vec2 Label::PrintedSize() const {
  return Laid().size;
}

bool Label::IsCutOff() const {
  constexpr int kSmallestReadable = 12;
  const TextLayout& shown = Laid();
  // Shrinking below 12 counts as cut off, unless less was asked for: 20 shown at 10 does, 8 shown
  // at 8 doesn't.
  if (shown.style.size < std::min(style_.size, kSmallestReadable)) return true;
  const bool wraps = overflow_ != Overflow::Size && maxLines_ != 1;
  const TextLayout whole = TextLayout::Of(text_, shown.style, wraps ? float(width_) : 0);
  return whole.lines.size() > shown.lines.size() || whole.size.x > float(width_) + 1;
}

void Label::SetSize(int width, int height) {
  if (overflow_ == Overflow::Size) return;  // only the text sets it
  if (overflow_ == Overflow::Height) height = Height();
  const bool wider = width != Width();
  Widget::SetSize(width, height);
  if (wider || overflow_ != Overflow::Height) Lay();
}

void Label::Draw(Geometry& geometry) {
  const TextPlace place = PlaceOf(*this);
  const Color color = DrawnColor();
  DrawLayout(geometry, Laid(), place, color, outline_ ? &outlineColor_ : nullptr);
  if (!cursorDrawn_) return;
  // At size 36 the cursor is 3 wide and about 40 tall, and reaches some 9 below the baseline.
  const float size = float(Laid().style.size), thick = std::max(2.f, std::round(size / 12)), tall = size * 1.1f;
  const Vec2 at = PlaceOfCursor(Laid(), place, cursor_);
  const float x = std::min(at.x, place.box.x + place.box.w - thick), y = at.y - tall * 0.22f;
  geometry.Quad(WhitePatch().texture, {std::round(x), std::round(y), thick, std::round(tall)}, WhitePatch().area,
                color);
}

std::string Label::LinkAt(Vec3 world) const {
  const Hit hit = HitLetter(Laid(), PlaceOf(*this), Object()->ToLocal(world));
  // Without the test for within, a touch beside the text would open the link of the nearest
  // letter.
  const int link = hit.within ? Laid().text->looks[hit.sign->look].link : -1;
  return link < 0 ? std::string() : Laid().text->links[link];
}

int Label::CursorAt(Vec3 world) const {
  return HitLetter(Laid(), PlaceOf(*this), Object()->ToLocal(world)).Cursor();
}

int Label::CursorBelow(int lines) const {
  // The shown layout may lack the line above or below, so the whole text is laid out again in the
  // shown size. y grows upwards, hence the minus for lines further down.
  const TextLayout whole = TextLayout::Of(text_, Laid().style, maxLines_ == 1 ? 0 : float(width_));
  const TextPlace place = PlaceOf(*this);
  Vec2 at = PlaceOfCursor(whole, place, cursor_);
  at.y -= lines * whole.LineStep();
  return HitLetter(whole, place, at).Cursor();
}

void Label::Settings(Fields& fields) {
  Widget::Settings(fields);
  fields("text", text_)("font", style_.font)("fontSize", style_.size)("spacingX", style_.spacingX)(
      "spacingY", style_.spacingY)("markup", style_.markup)("align", align_, {"auto", "left", "center", "right"})(
      "overflow", overflow_, {"shrink", "fixed", "size", "height"})("maxLines", maxLines_)("outline", outline_)(
      "outlineColor", outlineColor_);
}

void Label::SettingsChanged() {
  // Settings writes the fields themselves, past SetFontSize and its lower limit.
  style_.size = std::max(1, style_.size);
  Lay();
}

}  // namespace KorvGame::Engine
