/*
 * Lays an object's children out on a circle, at once or by a tween from the centre. Reposition and
 * TweenToDestination both take the filtered and sorted GetChildList and ask Place for each item's
 * spot. The list is built anew at each call, so indices hold only until the children change.
 */
#include "ui/UICircle.h"

#include <algorithm>
#include <cmath>

#include "engine/Tween.h"
#include "util/Hotfix.h"
#include "util/StrUtil.h"

namespace KorvGame {
namespace {

struct Start {
  Vec2 direction;
  float turn;  // of an item that has its head outwards there
};
// Indexed by arrangement, so the order must stay left, up, right, down as in Settings.
constexpr Start kStarts[] = {{{-1, 0}, 90}, {{0, 1}, 0}, {{1, 0}, -90}, {{0, -1}, 180}};

}  // namespace

KORV_COMPONENT(UICircle)

UICircle::Items UICircle::GetChildList() {
  HOTFIX(this);
  Items list;
  // Children about to be destroyed are left out, or they would leave gaps in the circle.
  for (SceneObject* child : Object()->Children())
    if (!child->IsDoomed() && (!hideInactive || child->ActiveInHierarchy())) list.push_back(child);
  const auto by = [&list](const auto& compare) {
    // The comparers return a negative number for "before"; the stable sort keeps equal items in
    // child order.
    std::stable_sort(list.begin(), list.end(), [&](SceneObject* a, SceneObject* b) { return compare(a, b) < 0; });
  };
  if (sorting == Sorting::Alphabetic) by(SortByName);
  if (sorting == Sorting::Custom) onCustomSort ? by(onCustomSort) : Sort(list);
  return list;
}

SceneObject* UICircle::GetChild(int index) {
  HOTFIX(this, index);
  const Items list = GetChildList();
  return index >= 0 && index < int(list.size()) ? list[index] : nullptr;
}

int UICircle::GetIndex(SceneObject* trans) {
  HOTFIX(this, trans);
  const Items list = GetChildList();
  const auto at = std::find(list.begin(), list.end(), trans);
  return at == list.end() ? -1 : int(at - list.begin());
}

int UICircle::SortByName(SceneObject* a, SceneObject* b) {
  HOTFIX(a, b);
  return StrUtil::CompareTexts(a->Name(), b->Name());
}

void UICircle::Init() {
  HOTFIX(this);
  mInitDone = true;
}

void UICircle::Reposition() {
  HOTFIX(this);
  if (!mInitDone && Object()->ActiveInHierarchy()) Init();
  ResetPosition(GetChildList());
  onReposition();
}

Vec3 UICircle::Place(SceneObject* item, int index, int count) const {
  HOTFIX(this, item, index, count);
  const Start& start = kStarts[int(arrangement)];
  // With four items, arrangement up, clockwise and no offset, item 1 gets a step of 90 and an
  // angle of -90. That turns (0, 1) into (1, 0), so at radius 100 it stands at (100, 0).
  const float step = float(index * 360 / count) + angleOffset, angle = clockwise ? -step : step;
  item->SetLocalRotation({0, 0, keepRotation ? start.turn + angle : 0});
  const float sine = std::sin(angle * float(M_PI / 180)), cosine = std::cos(angle * float(M_PI / 180));
  const Vec2 d = start.direction;
  return Vec3{d.x * cosine - d.y * sine, d.x * sine + d.y * cosine} * radius;
}

void UICircle::ResetPosition(const Items& list) {
  HOTFIX(this, list);
  for (size_t i = 0; i < list.size(); ++i) list[i]->SetLocalPosition(Place(list[i], int(i), int(list.size())));
}

void UICircle::TweenToDestination(float time) {
  HOTFIX(this, time);
  const Items list = GetChildList();
  for (size_t i = 0; i < list.size(); ++i) {
    // Items start in the centre and move outwards. Place sets the rotation at once; only the
    // position is tweened.
    list[i]->SetLocalPosition({});
    PositionTween::Begin(list[i], Place(list[i], int(i), int(list.size())), time);
  }
}

void UICircle::Settings(Fields& fields) {
  fields("clockwise", clockwise)("arrangement", arrangement, {"left", "up", "right", "down"});
  fields("sorting", sorting, {"none", "alphabetic", "custom"})("radius", radius)("angleOffset", angleOffset);
  fields("hideInactive", hideInactive)("keepRotation", keepRotation);
}

}  // namespace KorvGame
