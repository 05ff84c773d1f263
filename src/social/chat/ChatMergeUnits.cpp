/*
 * Sets the texts, tile links and faces of a chat message side by side on lines of limited width.
 * The pieces share one ChatMergeTools, whose pen says where the next one goes, so they have to be
 * made in reading order. Each piece starts a new line if it needs one, places itself with
 * StandAtPen and adds its source text to the tools' lines. A piece that finds no place gives its
 * object back to the pool.
 */
#include "social/chat/ChatMergeUnits.h"

#include <re2/re2.h>

#include <algorithm>

#include "assets/ResourceMgr.h"
#include "core/AppFacade.h"
#include "engine/Scroll.h"
#include "model/social/ChatNotifyPublic.h"
#include "social/TileLink.h"
#include "ui/UITransEvent.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"
#include "util/StrUtil.h"

namespace KorvGame {

KORV_COMPONENT(ChatText)
KORV_COMPONENT(ChatClickText)
KORV_COMPONENT(ChatFace)

namespace {

constexpr int kRoomForAWord = 120;  // with less, a word moves to the next line rather than being cut

// A break at the very end adds no empty line, but one in the middle does: "a\n" gives one line,
// "a\n\nb" gives three. An empty text gives none.
void AppendLines(std::string_view wrapped, std::vector<std::string>& lines) {
  for (size_t end; (end = wrapped.find('\n')) != wrapped.npos; wrapped.remove_prefix(end + 1))
    lines.emplace_back(wrapped.substr(0, end));
  if (!wrapped.empty()) lines.emplace_back(wrapped);
}

}  // namespace

void ChatMergeUnitBase::SetMerge(ChatMergeTools* tools) {
  HOTFIX(this, tools);
  merge = tools;
}

void ChatMergeUnitBase::ReleaseSelf() {
  HOTFIX(this);
  ResourceMgr::Instance()->ReleaseObj(Object(), PoolType::UI);
}

// Needs unitWidth to be set already. A piece 50 wide with the pen at 30 stands at 30 and leaves
// the pen at 80.
void ChatMergeUnitBase::StandAtPen() {
  HOTFIX(this);
  Object()->SetLocalPosition({float(merge->posX), float(merge->posY), 0});
  merge->width = merge->posX ? merge->width + unitWidth : std::max(merge->width, unitWidth);
  merge->posX += unitWidth;
}

// ---- texts ----

void ChatText::Created() {
  HOTFIX(this);
  mLabel = Object()->GetOrAdd<Label>();
  mLabel->SetFontSize(_fontSize);
}

int ChatText::FontSize() const {
  HOTFIX(this);
  return _fontSize;
}

void ChatText::SetFontSize(int size) {
  HOTFIX(this, size);
  _fontSize = size;
  // Before Created there is no label yet; the size is then just kept, and Created applies it.
  if (mLabel) mLabel->SetFontSize(size);
}

void ChatText::SetMerge(ChatMergeTools* tools) {
  HOTFIX(this, tools);
  ChatMergeUnitBase::SetMerge(tools);
  mLabel->SetColor({1, 1, 1, 1});
}

// The first line goes on this label and each further one on a label taken from the tools. A style
// still open at a line's end is repeated at the start of the next, because each label reads its
// tags by itself. When NewLine refuses, the rest of the text is dropped.
void ChatText::CreateText(ChatMergeTools* tools, const std::string& value) {
  HOTFIX(this, tools, value);
  SetMerge(tools);
  const auto lines = BreakIntoLines(value);
  // Nothing fits on the pen's line, so this label isn't needed; the lines that follow take their
  // own.
  if (lines.empty() || lines[0].empty()) ReleaseSelf();
  std::string carried;
  for (size_t i = 0; i < lines.size() && (i == 0 || tools->NewLine()); ++i) {
    // NewLine has already run for this one, so an empty line inside the text still takes its
    // place.
    if (lines[i].empty()) continue;
    auto* piece = i == 0 ? this : ComUtil::GetSafeComponent<ChatText>(tools->TakeLabel(Template));
    if (!piece) return;
    const std::string line = carried + lines[i];
    piece->SetMerge(tools);
    piece->_Set(line);
    tools->lines.back() += line;
    carried = GetBBCodeString(line);
  }
}

// The first one is for what is left of the pen's line, and may be empty.
std::vector<std::string> ChatText::BreakIntoLines(const std::string& value) const {
  HOTFIX(this, value);
  const int room = merge->MaxLinWidth - merge->posX;
  const std::string wrapped = GetWrapText(value);
  std::vector<std::string> lines;
  std::string_view rest = value;
  if (merge->posX > 0) {
    std::string first = wrapped.substr(0, wrapped.find('\n'));
    // The first line is cut off value by its length below, which is right only if value really
    // begins with it; wrapping may have altered the text.
    const bool isWhole = first.size() == wrapped.size(), goesOn = isWhole || value.starts_with(first);
    const bool cutsWord = goesOn && !isWhole && value[first.size()] != ' ' && value[first.size()] != '\n';
    // With a line width of 400 and the pen at 300, 100 is left, so a word that would be cut moves
    // down whole. With the pen at 200 the cut is accepted.
    if (!goesOn || (cutsWord && room < kRoomForAWord) || Engine::MeasureText(first, mLabel->Style()).x > room)
      first.clear();
    else if (isWhole)
      return {first};
    rest.remove_prefix(first.size());
    // Drops what separated the two lines: one line break, or else all the blanks, so "hello big
    // world" broken after "hello" goes on with "big world". A second line break stays as an empty
    // line. If only blanks are left, find_first_not_of gives npos and min holds it to the length.
    rest.remove_prefix(rest.starts_with('\n') ? 1 : std::min(rest.find_first_not_of(' '), rest.size()));
    lines.push_back(first);
  }
  AppendLines(merge->posX > 0 ? WrapText(rest, mLabel->Style(), merge->MaxLinWidth) : wrapped, lines);
  return lines;
}

std::string ChatText::GetWrapText(const std::string& value) const {
  HOTFIX(this, value);
  return WrapText(value, mLabel->Style(), merge->MaxLinWidth - merge->posX);
}

void ChatText::_Set(const std::string& line) {
  HOTFIX(this, line);
  FormatSet(line);
  // A label doesn't count the blanks at its end, but a face or a link must not stand on them.
  const size_t blanks = line.size() - (line.find_last_not_of(' ') + 1);
  const auto widthOf = [&](const char* text) { return Engine::MeasureText(text, mLabel->Style()).x; };
  // The difference between "o o" and "oo" is the width of one blank. At 6 each, two blanks at the
  // end add 12; in a line of nothing but blanks, npos + 1 is 0 and all of them count.
  unitWidth = mLabel->Width() + (blanks ? int(blanks * (widthOf("o o") - widthOf("oo"))) : 0);
  unitHeight = mLabel->Height();
  StandAtPen();
}

void ChatText::FormatSet(const std::string& text) {
  HOTFIX(this, text);
  mLabel->SetText(merge->showType == ChatMergeShowType::Brief ? text : Format("[{0}]{1}[-]", oriColorStr, text));
}

// Closing tags are taken to close the earliest open ones, which is right for colours that follow one another.
std::string ChatText::GetBBCodeString(const std::string& line) {
  HOTFIX(line);
  auto tags = RegexMatches(line);
  if (tags.size() == 1) return IsBBCodeHead(tags[0]) ? tags[0] : "";
  std::string open;
  // In "[ff0000]a[-][00ff00]b" one closing tag is removed, so one opening tag is skipped and
  // "[00ff00]" stays open. With more closings than openings the loop doesn't run and nothing is
  // carried.
  for (size_t i = std::erase_if(tags, IsSymbleEnd); i < tags.size(); ++i) open += tags[i];
  return open;
}

std::vector<std::string> ChatText::RegexMatches(const std::string& text) {
  HOTFIX(text);
  static const RE2 style(R"((\[[0-9a-fA-F]+\]|\[-\]|\[/u\]|\[u\]))", RE2::Latin1);
  std::vector<std::string> tags;
  re2::StringPiece rest(text);
  // Each match moves rest past itself, so the tags come in the order of the text. They are plain
  // ASCII, so matching byte by byte works amid UTF-8 text too.
  for (std::string tag; RE2::FindAndConsume(&rest, style, &tag);) tags.push_back(tag);
  return tags;
}

bool ChatText::IsSymbleEnd(const std::string& tag) {
  HOTFIX(tag);
  static constexpr std::string_view kEnds[] = {"[-]", "[/u]", "[/b]", "[/i]", "[/s]", "[/sub]", "[/sup]"};
  return std::ranges::count(kEnds, tag) > 0;
}

bool ChatText::IsBBCodeHead(const std::string& tag) {
  HOTFIX(tag);
  // Two brackets and six digits: "[ff0000]" counts, while "[ff0000ff]" with its eight digits
  // doesn't.
  return tag.size() == 8 && tag.front() == '[' && tag.back() == ']' && IsColorChar(tag.substr(1, 6));
}

bool ChatText::IsColorChar(const std::string& text) {
  HOTFIX(text);
  return !text.empty() && text.find_first_not_of("0123456789abcdefABCDEF") == text.npos;
}

std::string ChatText::TrimSymbol(const std::string& text) {
  HOTFIX(text);
  static const RE2 colour(R"(\[[0-9a-fA-F]+\])", RE2::Latin1);
  std::string plain = text;
  RE2::GlobalReplace(&plain, colour, "");
  return plain;
}

// ---- links ----

void ChatClickText::Created() {
  HOTFIX(this);
  ChatText::Created();
  box = Object()->GetOrAdd<BoxArea>();
  UITransEvent::Get(Object())->onClick.Set({this, &ChatClickText::_OnClick});
}

// "120:45" gives the tile 120, 45. If either number can't be read the tile is set to 0, 0, since
// the first half may have been written before the second failed.
bool ChatClickText::ParsePosData(const std::string& value, std::pair<int, int>& tile) {
  HOTFIX(value, tile);
  const size_t colon = value.find(':');
  const bool isTile = colon != value.npos && StrUtil::ReadInt(value.substr(0, colon), tile.first) &&
                      StrUtil::ReadInt(value.substr(colon + 1), tile.second);
  if (!isTile) tile = {};
  return isTile;
}

// Lets a derived link show other words than its value; the tile and the recorded source text still
// come from the value.
std::string ChatClickText::GetReplaceText(const std::string& text) {
  HOTFIX(this, text);
  return text;
}

void ChatClickText::CreateText(ChatMergeTools* tools, const std::string& value) {
  HOTFIX(this, tools, value);
  SetMerge(tools);
  // Only in the main chat's layout does the link take touches.
  boxEnable = tools->showType == ChatMergeShowType::ChatMain;
  ParsePosData(value, posData);
  const std::string text = GetReplaceText(value);
  // A link that would wrap moves to a new line as a whole. At the left edge a new line would gain
  // nothing, so it stays there whatever its width.
  if (tools->posX > 0 && GetWrapText(text).find('\n') != text.npos && !tools->NewLine()) return ReleaseSelf();
  mLabel->SetOverflow(Overflow::Size);  // its last user may have shrunk it
  _Set(text);
  tools->lines.back() += "<" + value + ">";
  if (unitWidth > tools->MaxLinWidth) {
    Debuger::LogError("A link is wider than a line of the chat");
    mLabel->SetOverflow(Overflow::Shrink);
    mLabel->SetWidth(tools->MaxLinWidth);
  }
  box->SetEnabled(boxEnable);
  box->Follow();
}

void ChatClickText::FormatSet(const std::string& text) {
  HOTFIX(this, text);
  mLabel->SetText(merge->showType == ChatMergeShowType::Brief ? text : Format("[u][{0}]{1}[-][/u]", "9d0404ff", text));
}

void ChatClickText::_OnClick() {
  HOTFIX(this);
  Debuger::Log("Chat link to {0}:{1}", posData.first, posData.second);
  TileLink::Follow(posData.first, posData.second);
}

// ---- faces ----

void ChatFace::Created() {
  HOTFIX(this);
  mSprite = Object()->GetOrAdd<Sprite>();
  mSprite->SetPivot(Pivot::TopLeft);
  unitWidth = mSprite->Width();
  unitHeight = mSprite->Height();
  mBox = Object()->GetOrAdd<BoxArea>();
  mBox->SetEnabled(false);
  UITransEvent::Get(Object())->onClick.Set({this, &ChatFace::OnFaceClick});
}

// With tools it is a face of 40 in a message, without touch. With null it is a button of 64 in the
// picker, which does take touches.
void ChatFace::Set(ChatMergeTools* tools, const std::string& number) {
  HOTFIX(this, tools, number);
  SetMerge(tools);
  symbol = number;
  mSprite->SetSpriteName("#" + symbol);
  const int side = tools ? 40 : 64;
  mSprite->SetSize(side, side);
  mBox->SetEnabled(!tools);
  // The picker's face ends here, because what follows needs the tools and their pen.
  if (!tools) return Object()->GetOrAdd<DragRelay>()->Find();
  if (tools->posX + unitWidth > tools->MaxLinWidth && !tools->NewLine()) return ReleaseSelf();
  StandAtPen();
  tools->lines.back() += "<" + symbol + ">";
}

void ChatFace::OnFaceClick() {
  HOTFIX(this);
  // The same form in which Set records a face in a message, so face 05 is "<05>" in both.
  if (!symbol.empty()) AppFacade::Instance()->SendNotification(ChatNotifyPublic::AppendInputText, "<" + symbol + ">");
}

}  // namespace KorvGame
