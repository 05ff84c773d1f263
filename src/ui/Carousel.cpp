/*
 * Scales the children of a strip by their distance from the middle of the view, which is first
 * converted into the strip's own coordinates.
 */
#include "ui/Carousel.h"

#include "util/Hotfix.h"

namespace KorvGame {

void ScaleTowardsMiddle(const UITransform& view, const UITransform& strip, float largest, float fall) {
  HOTFIX(view, strip, largest, fall);
  const Panel* panel = view.panel();
  const SceneObject* items = strip.gameObject();
  if (!panel || !items) return;
  const float middle = items->ToLocal(panel->Object()->ToWorld(panel->ClipRect().Center())).x;
  for (SceneObject* item : items->Children()) {
    // With a largest of 1 and a fall of 0.002, an item 100 units off the middle gets 0.8.
    const float scale = largest - fall * std::abs(item->LocalPosition().x - middle);
    if (std::abs(item->LocalScale().x - scale) >= 0.001f) item->SetLocalScale({scale, scale, scale});
  }
}

}  // namespace KorvGame
