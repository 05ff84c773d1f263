#pragma once

#include "engine/SceneObject.h"

namespace KorvGame {

// Something high above the city: it follows the camera sideways, but slower.
class SkyMark : public Component {
 public:
  void Created() override;
  void Destroyed() override;

 private:
  static constexpr float limitLeft = -8.4f, limitRight = 8.4f;

  void OnSlideIng(Vec3 position);

  Vec3 newPosition;
};

}  // namespace KorvGame
