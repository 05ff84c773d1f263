/*
 * Colours the mesh that Prepared finds or adds; before that, SetColor does nothing and SetSpeed
 * only records Speed.
 */
#include "map/UVMoveTile.h"

#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(UVMoveTile)

void UVMoveTile::Prepared() {
  HOTFIX(this);
  _meshFilter = Object()->GetOrAdd<SceneMesh>();
}

void UVMoveTile::SetColor(const Color& color) {
  HOTFIX(this, color);
  if (!_meshFilter) return;
  _meshFilter->colors.assign(_meshFilter->vertices.size(), color);
  _meshFilter->Changed();
}

void UVMoveTile::SetSpeed(float speed) {
  HOTFIX(this, speed);
  // A speed of 0.5 gives 2.5, 1 or more gives 5, and zero or less gives 0.
  Speed = speed > 0 ? std::min(speed * lineSpeedRatio, lineSpeedRatio) : 0;
  if (!_meshFilter) return;
  const Vec3 scale = Object()->LocalScale();
  _meshFilter->repeat = {scale.y != 0 ? scale.x / scale.y : 1, 1};
  _meshFilter->flow = Speed;
  _meshFilter->Changed();
}

}  // namespace KorvGame
