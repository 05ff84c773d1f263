#pragma once
// Where things of the scene stand in the drawing order.

#include <string>

#include "engine/Widget.h"

namespace KorvGame {

// Gives an effect inside a window a depth among the widgets: those of a higher one are drawn over it. In a template it
// stands before the effect's own kind:  spark  UIWidgetEffect depth=5 particles
class UIWidgetEffect : public Widget {};

// Puts the text beside it into a sorting layer when it wakes up.
class TextMeshSortingOrder : public Component {
 public:
  std::string SortingLayerName;
  int SortingOrder = 0;
  void Created() override;
  void Settings(Fields& fields) override;
};

}  // namespace KorvGame
