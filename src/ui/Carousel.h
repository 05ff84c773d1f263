#pragma once

#include "ui/UITransform.h"

namespace KorvGame {

// In a strip that is dragged sideways, what stands in the middle of the view is largest. "fall" is for each unit off
// it.
void ScaleTowardsMiddle(const UITransform& view, const UITransform& strip, float largest, float fall);

}  // namespace KorvGame
