/*
 * Draws tree parts that can turn grey, and the lines that join them. The base class tints the
 * sprites it gathered in InitGrayObj, whereas a line swaps its sprite's name instead. DrawLine
 * places, turns and stretches one sprite between two points.
 */
#include "widgets/SlotElement.h"

#include <cmath>

#include "model/military/TroopsInfo.h"
#include "widgets/TakeFromPool.h"

namespace KorvGame {

KORV_COMPONENT(SlotElement)
KORV_COMPONENT(SlotLine)

void SlotElement::InitGrayObj() {
  HOTFIX(this);
  const auto sprites = SwitchedOn<Sprite>(Object());
  graySprites.assign(sprites.begin(), sprites.end());
}

void SlotElement::SetElementGray(bool gray) {
  HOTFIX(this, gray);
  for (const Ref<Sprite>& sprite : graySprites)
    if (sprite) sprite->SetColor(gray ? Color{0, 0, 0, 1} : Color{});
}

SlotLine* SlotLine::Take(SceneObject* parent) {
  HOTFIX(parent);
  return TakeFromPool<SlotLine>(PrefabPath, parent);
}

void SlotLine::OnInit() {
  HOTFIX(this);
  mSprite = Object()->Get<Sprite>();
  InitGrayObj();
}

void SlotLine::DrawLine(Vec2 start, Vec2 end, bool gray) {
  HOTFIX(this, start, end, gray);
  const Vec2 way = end - start;
  // A vertical line is handled apart to avoid dividing by zero. Negative angles move up by 180,
  // which leaves an undirected line the same: a way of (-3, 3) gives -45, then 135.
  float angle = way.x == 0 ? 90 : std::atan(way.y / way.x) * 57.29578f;
  if (angle < 0) angle += 180;
  Object()->SetLocalPosition({(start.x + end.x) * 0.5f, (start.y + end.y) * 0.5f, 0});
  Object()->SetLocalRotation({0, 0, angle});
  Object()->SetLocalScale({1, 1, 1});
  // The length is cut to a whole number: a way of (30, 40) gives 50.
  if (mSprite) mSprite->SetSize(int(std::hypot(way.x, way.y)), 8);
  SetElementGray(gray);
}

void SlotLine::SetElementGray(bool gray) {
  HOTFIX(this, gray);
  if (mSprite) mSprite->SetSpriteName(gray ? "TY_KeJiXian02" : "TY_KeJiXian");
}

}  // namespace KorvGame
