/*
 * Lays out a chat text as pooled pieces (words, faces and clickable positions) on lines of limited
 * width. SetContent clears the old pieces, then LayOut cuts the text at angle brackets and hands
 * each part to a piece, which places itself through the cursor and lines shared here. Text read
 * from the right is laid out twice: once to find its line breaks, and again line by line in
 * display order. Init must have been given a root first.
 */
#include "social/ChatMergeTools.h"

#include <re2/re2.h>

#include <algorithm>

#include "assets/ResourceMgr.h"
#include "model/social/ChatMgr.h"
#include "social/chat/ChatMergeUnits.h"
#include "ui/UIUtil.h"
#include "util/ComUtil.h"
#include "util/Debuger.h"
#include "util/StrUtil.h"
#include "util/Utf16.h"

namespace KorvGame {
namespace {

// A width that no line reaches, so that lines already broken are not broken again in the second
// pass.
constexpr int kEndless = 100'000;

SceneObject* PieceHolder(SceneObject* root, const char* name) {
  // An existing holder is reused, so a second Init on the same root does not stack up new ones.
  SceneObject* found = root->Find(name);
  if (!found) ComUtil::AttachIdentity(root, found = SceneObject::New(name));
  return found;
}

SceneObject* TakePiece(const char* path, SceneObject* holder) {
  SceneObject* piece = ResourceMgr::Instance()->LoadObject(path, PoolType::UI);
  ComUtil::AttachIdentity(holder, piece);
  return piece;
}

}  // namespace

ChatMergeTools::ChatMergeTools(int maxLinWidth, int lineHeight, SceneObject* root, ChatMergeShowType showType) {
  Init(maxLinWidth, lineHeight, root, showType);
  HOTFIX_CONSTRUCTED(this, maxLinWidth, lineHeight, root, showType);
}

void ChatMergeTools::Init(int maxLinWidth, int lineHeight, SceneObject* node, ChatMergeShowType type) {
  HOTFIX(this, maxLinWidth, lineHeight, node, type);
  if (!node) return;
  MaxLinWidth = maxLinWidth;
  LineHeight = lineHeight;
  root = node;
  showType = type;
  spriteObj = PieceHolder(node, "SpriteObj");
  spriteObj->SetLocalPosition({0, 12, 0});  // faces are taller than letters
  labelObj = PieceHolder(node, "LabelObj");
  init = true;
}

void ChatMergeTools::SetContent(const std::string& text) {
  HOTFIX(this, text);
  if (!init || !root) return Debuger::LogError("ChatMerge Not Init");
  if (text.empty()) return;
  Reset();
  LayOut(text);
  const bool isCut = showType == ChatMergeShowType::Brief && lineNum > 1;
  if (ChatMgr::IsReadFromTheRight(text))
    SetFromTheRight(isCut ? "..." : "");
  else if (isCut)
    AddPointsAtEnd();
}

void ChatMergeTools::LayOut(std::string_view rest) {
  HOTFIX(this, rest);
  // In Brief the loop ends once a piece has moved past the first line, as nothing further would be
  // shown.
  while (!rest.empty() && (showType != ChatMergeShowType::Brief || lineNum == 1)) {
    const size_t open = rest.find('<'), close = rest.find('>');
    // Without both brackets the whole rest is plain. "Hi <123>!" gives "Hi " first; then the
    // bracket stands at 0, "123" goes to HandleSpeStr, five characters are dropped and "!"
    // remains.
    const size_t plain = open == rest.npos || close == rest.npos ? rest.size() : open;
    if (plain > 0)
      CreateTextLabel(std::string(rest.substr(0, plain)));
    else
      HandleSpeStr(std::string(rest.substr(1, close - 1)));
    rest.remove_prefix(plain > 0 ? plain : close + 1);
  }
}

// What is read from the right now has its lines, in the order of reading. Each is put into display order and laid out
// again, so that faces and links stand where they are read.
void ChatMergeTools::SetFromTheRight(const char* ending) {
  HOTFIX(this, ending);
  // Taken out before Reset, which would wipe the lines of the first pass.
  const auto found = std::exchange(lines, {});
  const int room = std::exchange(MaxLinWidth, kEndless);
  Reset();
  for (auto& line : found) {
    if (&line != &found[0]) NewLine();
    std::string shown = ShapeRightToLeft(line + ending);
    RE2::GlobalReplace(&shown, " ", "\u00A0");  // labels leave out the blanks at their ends
    LayOut(shown);
    // Several lines are aligned to the right edge: with room for 300 and a line ending at 240, its
    // pieces move by 60. A single line stays at the left.
    if (found.size() > 1) MoveLine(room - posX);
  }
  MaxLinWidth = room;
}

void ChatMergeTools::MoveLine(int dx) {
  HOTFIX(this, dx);
  for (auto* holder : {spriteObj.Get(), labelObj.Get()})
    for (SceneObject* piece : holder->Children())
      if (const Vec3 at = piece->LocalPosition(); at.y == posY) piece->SetLocalPosition({at.x + dx, at.y, at.z});
}

void ChatMergeTools::HandleSpeStr(const std::string& inner) {
  HOTFIX(this, inner);
  int number;
  std::pair<int, int> tile;
  // Exactly three characters that read as a number make a face. Next a map position is tried, and
  // anything else gets its brackets back and appears as typed.
  if (Utf16Length(inner) == 3 && StrUtil::ReadInt(inner, number)) return CreateSprite(inner);
  if (ChatClickText::ParsePosData(inner, tile)) return CreateClickLabel(inner);
  CreateTextLabel("<" + inner + ">");
}

SceneObject* ChatMergeTools::TakeLabel(const char* path) {
  HOTFIX(this, path);
  return TakePiece(path, labelObj.Get());
}

void ChatMergeTools::CreateTextLabel(const std::string& text) {
  HOTFIX(this, text);
  if (auto* piece = ComUtil::GetSafeComponent<ChatText>(TakeLabel(ChatText::Template))) piece->CreateText(this, text);
}

void ChatMergeTools::CreateClickLabel(const std::string& text) {
  HOTFIX(this, text);
  if (auto* piece = ComUtil::GetSafeComponent<ChatClickText>(TakeLabel(ChatClickText::Template)))
    piece->CreateText(this, text);
}

void ChatMergeTools::CreateSprite(const std::string& symbol) {
  HOTFIX(this, symbol);
  if (auto* piece = ComUtil::GetSafeComponent<ChatFace>(TakePiece(ChatFace::Template, spriteObj.Get())))
    piece->Set(this, symbol);
}

void ChatMergeTools::AddPointsAtEnd() {
  HOTFIX(this);
  SceneObject* points = TakeLabel(ChatText::Template);
  if (!points) return;
  points->Get<Label>()->SetText("...");
  points->SetLocalPosition({float(posX), float(posY), 0});
}

bool ChatMergeTools::NewLine() {
  HOTFIX(this);
  ++lineNum;
  // The line is counted even when refused, which is how SetContent learns that the text was cut.
  // The cursor stays at the end of the first line, where AddPointsAtEnd puts the dots.
  if (showType == ChatMergeShowType::Brief) return false;
  posX = 0;
  posY -= LineHeight;
  height += LineHeight;
  lines.emplace_back();
  return true;
}

void ChatMergeTools::Reset() {
  HOTFIX(this);
  Clear();
  posX = posY = width = height = 0;
  lineNum = 1;
  lines.assign(1, "");
}

void ChatMergeTools::Clear() {
  HOTFIX(this);
  if (spriteObj) UIUtil::ReleaseUIObj(spriteObj.Get());
  if (labelObj) UIUtil::ReleaseUIObj(labelObj.Get());
}

int ChatMergeTools::GetMergeWidth() const {
  HOTFIX(this);
  // Text that has wrapped takes the full width, even if its lines end short of it.
  return lineNum > 1 ? MaxLinWidth : std::clamp(width, 0, MaxLinWidth);
}

int ChatMergeTools::GetMergeHeight() const {
  HOTFIX(this);
  // height holds only the lines after the first: three lines of 30 give 30 + 60 = 90.
  return LineHeight + height;
}

}  // namespace KorvGame
