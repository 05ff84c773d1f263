/*
 * Holds an edited value as UTF-8 with a cursor counted in bytes, and shows both through a label.
 * Typing and deleting meet in Replace, which stores the value, redraws it and calls onChange last;
 * SetSilently leaves that call out. The label may show a spelled form of the value or the
 * placeholder instead, so Walk translates cursor places in both directions.
 */
#include "engine/Clock.h"
#include "engine/Controls.h"

namespace KorvGame::Engine {
namespace {

bool IsInside(char c) {
  return (c & 0xC0) == 0x80;
}  // of a letter of several bytes

size_t Before(const std::string& text, size_t at) {
  if (at > 0) --at;
  while (at > 0 && IsInside(text[at])) --at;
  return at;
}

size_t Behind(const std::string& text, size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && IsInside(text[at])) ++at;
  return at;
}

// Summed over bytes this gives the UTF-16 length: the first byte pays for the whole letter, two
// units if it has four bytes, and those behind it cost nothing.
int Units(char c) {
  return IsInside(c) ? 0 : uint8_t(c) >= 0xF0 ? 2 : 1;
}  // of UTF-16

int Units(std::string_view text) {
  int units = 0;
  for (char c : text) units += Units(c);
  return units;
}

// Digits as Arabic, Persian and wide keyboards write them, and plain ones; nothing else.
std::string Digits(std::string_view text) {
  static constexpr std::string_view kZeros[] = {"0", "\u0660", "\u06F0", "\uFF10"};
  std::string digits;
  for (size_t at = 0; at < text.size(); ++at)
    for (std::string_view zero : kZeros) {
      const size_t last = zero.size() - 1;
      // A digit differs from its zero in the last byte alone. U+0663 is D9 A3 and its zero D9 A0,
      // so D9 has to match and A3 - A0 gives 3. A letter broken off at the text's end is passed
      // over.
      if (text.substr(at, last) != zero.substr(0, last) || at + last >= text.size()) continue;
      const int digit = uint8_t(text[at + last]) - uint8_t(zero[last]);
      if (digit >= 0 && digit < 10) digits += char('0' + digit);
    }
  return digits;
}

// The first letters of a text that have room in so many units.
std::string_view Within(std::string_view text, int units) {
  // Units run out at a letter's first byte, so none is split: of an "a" and a four-byte letter, 2
  // units leave the "a".
  for (size_t i = 0; i < text.size(); ++i)
    if ((units -= Units(text[i])) < 0) return text.substr(0, i);
  return text;
}

}  // namespace

void Input::Created() {
  if (!label) label = Object()->GetBelow<Label>(true);
  if (!label) return;
  if (label->GetOverflow() == Overflow::Shrink) label->SetOverflow(Overflow::Fixed);
  if (!manyLines) label->SetMaxLines(1);
  label->SetMarkup(false);
  // A window may have set the placeholder already, and with it the label's colour.
  if (activeColor == Color{} && label->GetColor() != Color{} && label->GetColor() != idleColor) {
    activeColor = label->GetColor();
    idleColor = activeColor.WithAlpha(0.6f * activeColor.a);
  }
  if (placeholder_.empty() && value_.empty()) placeholder_ = label->Text();
  Show();
}

void Input::SetPlaceholder(std::string text) {
  placeholder_ = std::move(text);
  if (value_.empty()) Show();
}

void Input::SetSilently(std::string value) {
  if (limit > 0) value = Within(value, limit);
  value_ = std::move(value);
  cursor_ = value_.size();
  Show();
}

void Input::SetValue(std::string value) {
  const std::string before = value_;
  SetSilently(std::move(value));
  // Compared after the cut: with a limit of 3, setting "abcd" over "abc" calls nobody.
  if (value_ != before) onChange();
}

void Input::Replace(size_t from, size_t to, std::string_view text) {
  std::string value = value_;
  value.replace(from, to - from, text);
  if (value == value_) return;
  value_ = std::move(value);
  cursor_ = from + text.size();
  Show();
  onChange();
}

void Input::OnType(std::string_view text) {
  std::string typed(digitsOnly && !cursor_ && text.starts_with('-') ? "-" : "");
  for (char c : digitsOnly ? Digits(text) : std::string(text))
    if (c == '\n' ? manyLines : uint8_t(c) >= 0x20 && c != 0x7F) typed += c;
  // The new text gives way, not the old: with a limit of 10 and 8 units used, "abc" adds "ab".
  Replace(cursor_, cursor_, limit > 0 ? Within(typed, std::max(0, limit - Units(value_))) : typed);
}

void Input::OnKey(std::string_view key) {
  if (key == "Enter") {
    if (manyLines) return OnType("\n");
    const Ref<Input> self = this;
    Submit();
    // Submit may run code that destroys this input, so self is asked before selected_ is read.
    if (self && selected_) TouchSystem::Select(nullptr);
    return;
  }
  if (key == "Backspace") return Replace(Before(value_, cursor_), cursor_, {});
  if (key == "Delete") return Replace(cursor_, Behind(value_, cursor_), {});
  if (key == "Left") cursor_ = Before(value_, cursor_);
  if (key == "Right") cursor_ = Behind(value_, cursor_);
  if (key == "Home") cursor_ = 0;
  if (key == "End") cursor_ = value_.size();
  if (label && !value_.empty() && (key == "Up" || key == "Down"))
    cursor_ = Walk(std::string::npos, label->CursorBelow(key == "Up" ? -1 : 1)).first;
  Show();
}

void Input::OnSelect(bool selected) {
  selected_ = selected;
  blinkFrom_ = Clock::RealTime();
  ShowCursor(selected);
}

void Input::OnPress(bool down) {
  if (!down || !label || value_.empty()) return;
  const Touch* touch = TouchSystem::Current();
  if (!touch) return;
  cursor_ = Walk(std::string::npos, label->CursorAt(touch->worldPosition)).first;
  if (digitsOnly && !cursor_) cursor_ = value_.size();  // before a 1, a 5 would make it 51
  blinkFrom_ = Clock::RealTime();
}

void Input::Updated() {
  // Drawn in the first half of each second: 2.3 seconds after blinkFrom_ it shows, after 2.7 it
  // doesn't.
  if (selected_) ShowCursor(std::fmod(Clock::RealTime() - blinkFrom_, 1.0) < 0.5);
}

void Input::Disabled() {
  if (selected_ && TouchSystem::Selected() == Object()) TouchSystem::Select(nullptr);
}

void Input::Show() {
  if (!label) return;
  // The text goes first, since ShowCursor walks along what the label holds.
  label->SetText(value_.empty() ? placeholder_ : spell ? spell(value_) : value_);
  label->SetColor(value_.empty() ? idleColor : activeColor);
  blinkFrom_ = Clock::RealTime();
  ShowCursor(selected_);
}

void Input::ShowCursor(bool on) {
  if (label) label->SetCursor(int(Walk(cursor_, std::string::npos).second), on);
}

// Goes through the value and what is shown of it side by side, up to a place in either.
std::pair<size_t, size_t> Input::Walk(size_t inValue, size_t inShown) const {
  const std::string& shown = label->Text();
  size_t value = 0, at = 0;
  // Bytes that were added for show are stepped over: with "1234" shown as "1,234", offset 2 in the
  // value gives 3 in the label, and 2 in the label gives 1 in the value. The value's bytes have to
  // appear there in their order; at one that doesn't, the place in the value stands still.
  for (; value < std::min(inValue, value_.size()) && at < std::min(inShown, shown.size()); ++at)
    value += shown[at] == value_[value];
  return {value, at};
}

void Input::Settings(Fields& fields) {
  fields("value", value_)("placeholder", placeholder_)("limit", limit)("digitsOnly", digitsOnly)(
      "manyLines", manyLines)("label", label)("activeColor", activeColor)("idleColor", idleColor);
}

}  // namespace KorvGame::Engine
