/*
 * TextMeshSortingOrder copies its layer and order to the SceneText on the same object once, in
 * Created, so a later change of its fields does not reach the text.
 */
#include "ui/UIWidgetEffect.h"

#include "engine/SceneParts.h"
#include "ui/UIShaderSprite.h"
#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(UIShaderSprite)
KORV_COMPONENT(UIWidgetEffect)
KORV_COMPONENT(TextMeshSortingOrder)

void TextMeshSortingOrder::Created() {
  HOTFIX(this);
  auto* text = Object()->Get<SceneText>();
  if (!text) return;
  text->SetSortingLayer(SortingLayerName);
  text->SetSortingOrder(SortingOrder);
}

void TextMeshSortingOrder::Settings(Fields& fields) {
  fields("SortingLayerName", SortingLayerName)("SortingOrder", SortingOrder);
}

}  // namespace KorvGame
