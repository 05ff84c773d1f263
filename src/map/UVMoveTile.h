#pragma once
// On the mesh of a march's line: tints it, and lets its picture flow along it.

#include "engine/SceneParts.h"

namespace KorvGame {

class UVMoveTile : public Component {
 public:
  static constexpr float lineSpeedRatio = 5;

  float Speed = 0;  // 0 to 5

  void SetColor(const Color& color);
  // Also after the line has been stretched: the picture stands so often as the line is longer than wide.
  void SetSpeed(float speed);
  void Prepared() override;

 private:
  Ref<SceneMesh> _meshFilter;
};

}  // namespace KorvGame
