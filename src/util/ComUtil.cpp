/*
 * Places scene objects under parents, searches below them and does small vector sums for movement.
 * The distance and direction functions share Flat, which drops the height when ignoreY is set, so
 * they then work on the ground plane. Objects are checked for null before use, while the vector
 * functions take their input as it is.
 */
#include "util/ComUtil.h"

#include "engine/Touch.h"
#include "engine/Widget.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"

namespace KorvGame::ComUtil {
namespace {

Vec3 Flat(Vec3 v, bool ignoreY) {
  return {v.x, ignoreY ? 0 : v.y, v.z};
}

}  // namespace

void AttachIdentity(SceneObject* parent, SceneObject* child) {
  HOTFIX(parent, child);
  // SetParent takes the child first, the reverse of this function's order.
  SetParent(child, parent, true);
}

void Attach(SceneObject* parent, SceneObject* child, bool keepLocal) {
  HOTFIX(parent, child, keepLocal);
  if (!parent || !child) return;
  child->SetParent(parent, !keepLocal);
  if (keepLocal) child->SetLocalScale({1, 1, 1});
}

void SetParent(SceneObject* go, SceneObject* parent, bool resetTransform) {
  HOTFIX(go, parent, resetTransform);
  if (!go || !parent) return;
  go->SetParent(parent, false);
  if (!resetTransform) return;
  go->SetLocalPosition({});
  go->SetLocalRotation({});
  go->SetLocalScale({1, 1, 1});
}

// Looks below the object itself first, then goes through the children depth first. With A/B/x and
// C/x below the object, "x" finds A/B/x if A comes before C.
SceneObject* GetChild(SceneObject* transform, std::string_view boneName) {
  HOTFIX(transform, boneName);
  if (!transform) return nullptr;
  if (SceneObject* found = transform->Find(boneName)) return found;
  for (SceneObject* child : transform->Children())
    if (SceneObject* found = GetChild(child, boneName)) return found;
  return nullptr;
}

std::string GetFileName(std::string_view path) {
  HOTFIX(path);
  return std::string(path.substr(path.rfind('/') + 1));  // without a "/" that is the whole path
}

bool IsClosed(Vec3 start, Vec3 end, float closedDistance, bool ignoreY) {
  HOTFIX(start, end, closedDistance, ignoreY);
  return GetDistance(start, end, ignoreY) <= closedDistance;
}

float GetDistance(Vec3 pos1, Vec3 pos2, bool ignoreY) {
  HOTFIX(pos1, pos2, ignoreY);
  return Flat(pos1 - pos2, ignoreY).Length();
}

Vec3 GetDeltaPos(Vec3 originalPos, Vec3 moveDir, float moveSpeed, float deltaTime, bool ignoreY) {
  HOTFIX(originalPos, moveDir, moveSpeed, deltaTime, ignoreY);
  // The direction is not normalised, so its length counts as well: (0, 0, 2) at speed 3 for 0.5
  // seconds moves 3 along z.
  return originalPos + Flat(moveDir, ignoreY) * moveSpeed * deltaTime;
}

Vec3 GetDirection(Vec3 from, Vec3 to, bool ignoreY) {
  HOTFIX(from, to, ignoreY);
  const Vec3 way = Flat(to - from, ignoreY);
  const float length = way.Length();
  // Points this close count as the same, which also avoids dividing by zero.
  return length > 0.00001f ? way * (1 / length) : Vec3();
}

Vec3 ClampWithRect(Vec3 vec, const Rect& rect) {
  HOTFIX(vec, rect);
  // std::clamp needs its bounds in order, so the width and height must not be negative.
  return {std::clamp(vec.x, rect.x, rect.x + rect.w), std::clamp(vec.y, rect.y, rect.y + rect.h), vec.z};
}

bool IsInRect(Vec3 vec, const Rect& rect) {
  HOTFIX(vec, rect);
  return rect.Contains(vec);
}

void AlignBoxCollider(SceneObject* Trans, std::string_view ExceptName) {
  HOTFIX(Trans, ExceptName);
  if (!Trans) return Debuger::LogError("ComUtil AlignBoxCollider() Trans Is Null");
  const Vec3 size = WidgetBounds(Trans, nullptr, ExceptName).Size();
  auto* box = Trans->Get<BoxArea>();
  if (!box) return Debuger::LogError("ComUtil AlignBoxCollider() No Find BoxCollider");
  box->size = size;
  // The centre lies half the size to the right and down: 200 by 100 gives (100, -50), so the area
  // covers x from 0 to 200 and y from -100 to 0.
  box->center = {size.x / 2, -size.y / 2};
}

}  // namespace KorvGame::ComUtil
