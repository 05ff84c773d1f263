/*
 * Fills bars that have up to three texts. Prepared looks the labels up by node name and hides
 * them, and Set then writes each text and shows those that are not empty. A bar may lack some of
 * the nodes: their references stay empty and Set passes over them.
 */
#include "ui/CommonHeadBar.h"

#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(CommonHeadBar)
KORV_COMPONENT(CommonChildBar)

void CommonHeadBar::Prepared() {
  HOTFIX(this);
  for (auto [name, label] : {std::pair("left", &left), {"center", &center}, {"right", &right}})
    if (SceneObject* node = Object()->Find(name)) {
      *label = node->Get<Label>();
      // Hidden until Set is called, so that the template's own text does not show.
      node->SetActive(false);
    }
}

void CommonHeadBar::Set(const std::string& _left, const std::string& _center, const std::string& _right) {
  HOTFIX(this, _left, _center, _right);
  for (auto [label, text] : {std::pair(&left, &_left), {&center, &_center}, {&right, &_right}})
    if (*label) {
      (*label)->SetText(*text);
      (*label)->Object()->SetActive(!text->empty());
    }
}

void CommonChildBar::Prepared() {
  HOTFIX(this);
  CommonHeadBar::Prepared();
  BaseBg = Object()->Get<Sprite>();
}

void CommonChildBar::SetBaseSprite(int n) {
  // Row 0 gets Di20, row 1 gets Di21, row 2 Di20 again.
  HOTFIX(this, n);
  if (BaseBg) BaseBg->SetSpriteName(n % 2 ? Di21 : Di20);
}

}  // namespace KorvGame
