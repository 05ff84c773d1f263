/*
 * Writes strings unchanged into the labels of two kinds of detail line, so callers must pass text
 * that is translated and formatted already.
 */
#include "widgets/DetailRows.h"

namespace KorvGame {

KORV_COMPONENT(DescriptionItem)
KORV_COMPONENT(DetailMiniItem)

void DescriptionItem::InitView(const std::string& text) {
  HOTFIX(this, text);
  Trans()[ItemLabel].SetText(text);
}

void DetailMiniItem::Set(const std::string& left, const std::string& center, const std::string& right) {
  HOTFIX(this, left, center, right);
  Trans()[leftLab].SetText(left);
  Trans()[rightLab].SetText(right);
}

}  // namespace KorvGame
