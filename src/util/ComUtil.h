#pragma once
// Placing scene objects under others, and measures on the ground plane. Wherever a parent or an object is missing,
// nothing happens.

#include <string>
#include <string_view>

#include "engine/SceneObject.h"
#include "util/Hotfix.h"

namespace KorvGame {

namespace ConstUtil {
inline constexpr float Sqrt2 = 1.4142135f;
}

namespace ComUtil {

void AttachIdentity(SceneObject* parent, SceneObject* child);  // at the parent's place, unturned, scale 1
// Keeps its local place and turn, with a scale of 1; or, without keepLocal, stays where it is in the world.
void Attach(SceneObject* parent, SceneObject* child, bool keepLocal = true);
void SetParent(SceneObject* go, SceneObject* parent, bool resetTransform);  // else the local placement stays whole

template <class T>
T* GetSafeComponent(SceneObject* obj) {
  HOTFIX(obj);
  return obj ? obj->GetOrAdd<T>() : nullptr;
}
// Runs action(component, index) on the object's own and on those of its active descendants.
template <class T, class F>
void DoAcitonInChildren(SceneObject* obj, F action) {
  if (!obj) return;
  int index = 0;
  for (T* component : obj->GetAllBelow<T>()) action(component, index++);
}
// A child by name or path; else the first one anywhere below.
SceneObject* GetChild(SceneObject* transform, std::string_view boneName);

std::string GetFileName(std::string_view path);  // what follows the last "/"

bool IsClosed(Vec3 start, Vec3 end, float closedDistance, bool ignoreY = false);
float GetDistance(Vec3 pos1, Vec3 pos2, bool ignoreY = false);
Vec3 GetDeltaPos(Vec3 originalPos, Vec3 moveDir, float moveSpeed, float deltaTime, bool ignoreY = false);
Vec3 GetDirection(Vec3 from, Vec3 to, bool ignoreY = false);  // of length 1, or zero when the points coincide
Vec3 ClampWithRect(Vec3 vec, const Rect& rect);
bool IsInRect(Vec3 vec, const Rect& rect);

// Stretches the touch area over everything below the object, from its origin to the right and down.
void AlignBoxCollider(SceneObject* Trans, std::string_view ExceptName = {});

}  // namespace ComUtil
}  // namespace KorvGame
