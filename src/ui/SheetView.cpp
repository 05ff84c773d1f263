/*
 * Builds a table from copies of two templates, a label and a line. DrawSheet clears the former
 * copies and sets the column width; Draw then works down from y = 0, row by row. Prepared has to
 * find the parts first: without them, or without a first row that has cells, DrawSheet returns and
 * leaves what was there.
 */
#include "ui/SheetView.h"

#include "util/ComUtil.h"
#include "util/GameExtensions.h"
#include "util/Hotfix.h"

namespace KorvGame {
namespace {

constexpr int kLine = 2;
constexpr float kAboveText = 10;
constexpr const char* kHeadColor = "f5f0b7";

template <class T>
T* CopyOf(const Ref<T>& part, SceneObject* root) {
  SceneObject* copy = part->Object()->Copy(root);
  ComUtil::AttachIdentity(root, copy);
  copy->SetActive(true);
  return copy->template Get<T>();
}

}  // namespace

KORV_COMPONENT(SheetView)

void SheetView::Settings(Fields& fields) {
  fields("Width", Width)("cellYMin", cellYMin);
}

void SheetView::Prepared() {
  HOTFIX(this);
  wrap = Object()->GetOrAdd<Widget>();
  wrap->SetPivot(Pivot::Top);
  root = Object()->Find("root");
  if (SceneObject* label = Object()->Find("labelObj")) labelObj = label->Get<Label>();
  if (SceneObject* line = Object()->Find("lineObj")) lineObj = line->Get<Sprite>();
}

void SheetView::DrawSheet(const std::vector<std::vector<std::string>>& texts) {
  HOTFIX(this, texts);
  if (!root || !labelObj || !lineObj || texts.empty() || texts[0].empty()) return;
  // Walks a copy of the list, since DestroyNow takes children away while the loop runs.
  for (SceneObject* before : std::vector(root->Children())) before->DestroyNow();
  Rows = int(texts.size());
  Cols = int(texts[0].size());
  if (!Width) Width = wrap->Width();
  _w = Width;
  cellX = Width / Cols;
  Draw(texts);
  GameExtensions::UpdateWrapWidget(wrap.Get());
}

void SheetView::Draw(const std::vector<std::vector<std::string>>& texts) {
  HOTFIX(this, texts);
  int y = 0;
  for (int r = 0; r < Rows; ++r) {
    DrawLine({0, float(y)}, _w, kLine);
    int height = cellYMin;
    std::vector<Label*> cells;
    // A short row leaves its last cells blank, and texts beyond Cols are not drawn.
    for (int c = 0; c < Cols && c < int(texts[r].size()); ++c) {
      cells.push_back(CopyOf(labelObj, root.Get()));
      cells[c]->SetWidth(cellX);
      cells[c]->SetText(r == 0 ? ToColor(texts[r][c], kHeadColor) : texts[r][c]);
      height = std::max(height, cells[c]->Height());
    }
    // Cells are placed only now, when the tallest has set the row's height. x is the middle of a
    // cell: a Width of 600 with 4 columns gives -225, -75, 75 and 225.
    int x = int(-Width / 2.f + cellX / 2.f);
    for (Label* label : cells) {
      // In a row of 46, a label 20 high gets 10 above it, one 40 high only 3.
      const float above = std::min(kAboveText, (height - label->Height()) / 2.f);  // long texts stay within their row
      label->Object()->SetLocalPosition({float(x), y - label->Height() / 2.f - above});
      x += cellX;
    }
    y -= height;
  }
  DrawLine({0, float(y)}, _w, kLine);
  // One line more than there are columns. After three rows of 46, y is -138, so each is 138 long
  // with its middle at -69.
  for (int c = 0, x = int(-_w / 2.f); c <= Cols; ++c, x += cellX) DrawLine({float(x), y / 2.f}, kLine, -y);
}

void SheetView::DrawLine(Vec3 at, int width, int height) {
  HOTFIX(this, at, width, height);
  Sprite* line = CopyOf(lineObj, root.Get());
  line->SetSize(width, height);
  line->Object()->SetLocalPosition(at);
}

}  // namespace KorvGame
