#pragma once
// The touch area of a scroll view: what its panel shows, wherever the view's object has moved.

#include "engine/Touch.h"

namespace KorvGame::Engine {

class ClipArea : public TouchArea {
 public:
  bool Contains(Vec3 local) const override;
};

}  // namespace KorvGame::Engine
