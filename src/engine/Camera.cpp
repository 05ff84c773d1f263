/*
 * Tells what a camera shows and which object lies under a point of the screen. Shapes are in one
 * common list while they are enabled. Pick goes through it, lays the point on each object's plane
 * with ToWorld, and asks the shape in the object's own coordinates. Now takes the camera's present
 * state as a View, on which both conversions between pixels and world rest.
 */
#include <tuple>

#include "engine/SceneParts.h"

namespace KorvGame::Engine {
namespace {

// Plain pointers that own nothing: Disabled has to run before a collider goes, or Pick would read
// freed memory.
std::vector<SceneCollider*> colliders;

// What these hold is drawn with the interface, or by cameras of their own.
constexpr std::string_view kNotTheScenes[] = {"UI", "Guide", "Frame", "Model"};

}  // namespace

// ---- shapes ----

const std::vector<SceneCollider*>& SceneCollider::All() {
  return colliders;
}
void SceneCollider::Enabled() {
  colliders.push_back(this);
}
void SceneCollider::Disabled() {
  std::erase(colliders, this);
}

bool BoxShape::Contains(Vec2 p) const {
  return std::abs(p.x - center.x) <= size.x / 2 && std::abs(p.y - center.y) <= size.y / 2;
}
void BoxShape::Settings(Fields& fields) {
  fields("center", center)("extent", size);
}

bool CircleShape::Contains(Vec2 p) const {
  return (p - center).Length() <= radius;
}
void CircleShape::Settings(Fields& fields) {
  fields("center", center)("radius", radius);
}

bool PolygonShape::Contains(Vec2 p) const {
  bool inside = false;
  for (size_t i = 0, before = points.size() - 1; i < points.size(); before = i++) {
    const Vec2 a = points[before], b = points[i];
    if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y)) inside = !inside;
  }
  return inside;
}
void PolygonShape::Settings(Fields& fields) {
  // Fields gets the points as a flat list, x before y; SettingsChanged makes points of it again
  // and leaves out an odd last number.
  numbers_.clear();
  for (Vec2 p : points) numbers_.insert(numbers_.end(), {p.x, p.y});
  fields("points", numbers_);
}
void PolygonShape::SettingsChanged() {
  points.clear();
  for (size_t i = 0; i + 1 < numbers_.size(); i += 2) points.push_back({numbers_[i], numbers_[i + 1]});
}

// ---- the camera ----

void Camera::SetSize(float size) {
  // Half the height of the view in world units; View::ToScreen divides by it, so it must stay
  // above 0.
  size_ = std::max(size, 1e-3f);
}
void Camera::SetPart(const Rect& part) {
  part_ = part;
}
void Camera::SetTarget(std::shared_ptr<Texture> target) {
  target_ = std::move(target);
}

View Camera::Now() const {
  View view;
  const Placement& world = Object()->World();
  const Vec3 scale = world.Scale();
  // Scale is taken out of the axes, so that a scaled parent doesn't change the zoom. An axis of
  // length 0 stays as it is.
  auto unit = [](Vec3 axis, float length) { return length > 0 ? axis * (1 / length) : axis; };
  view.place = {unit(world.ax, scale.x), unit(world.ay, scale.y), unit(world.az, scale.z), world.origin};
  view.size = size_, view.part = part_, view.target = target_;
  return view;
}

bool Camera::Look(View& view) const {
  if (!IsActive()) return false;
  view = Now();
  return true;
}

float Camera::Aspect() const {
  const float w = target_ ? target_->Width() : Screen::Width(), h = target_ ? target_->Height() : Screen::Height();
  return w * part_.w / std::max(h * part_.h, 1.f);
}

Vec2 Camera::ToScreen(Vec3 world) const {
  return Now().ToScreen(world);
}

Vec3 Camera::ToWorld(Vec2 pixels, float z) const {
  const View view = Now();
  const Vec3 from = view.ToWorld(pixels), along = view.place.az;
  // Follows the line of sight to the plane at z: from z = -10 with along.z = 1, the plane 0 is 10
  // steps away. A line level with the plane never meets it, and the starting point is returned.
  return along.z == 0 ? from : from + along * ((z - from.z) / along.z);
}

SceneObject* Camera::Pick(Vec2 pixels, std::string_view layer) const {
  SceneObject* best = nullptr;
  // Nearest first; in one plane, what is drawn on top.
  using Rank = std::tuple<float, int, int, int>;
  Rank first;
  const Placement toCamera = Now().place.Inverse();
  for (const SceneCollider* collider : colliders) {
    SceneObject* object = collider->Object();
    // A layer that is asked for by name replaces the camera's own choice of layers.
    if (layer.empty() ? !Sees(*object) : object->Layer() != layer) continue;
    const Vec3 at = object->Position();
    if (!collider->Contains(object->ToLocal(ToWorld(pixels, at.z)))) continue;
    const auto* look = object->Get<SceneLook>();
    // Compared from left to right, and the greatest wins. Depth is negated, so that -5 beats -8
    // and the nearer object is taken.
    const Rank rank{-toCamera.Apply(at).z, look ? look->SortingLayer() : 0, look ? look->SortingOrder() : 0,
                    object->InstanceId()};
    if (best && rank < first) continue;
    best = object, first = rank;
  }
  return best;
}

bool Camera::Sees(const SceneObject& object) const {
  if (!layers_.empty()) return std::find(layers_.begin(), layers_.end(), object.Layer()) != layers_.end();
  return std::find(std::begin(kNotTheScenes), std::end(kNotTheScenes), object.Layer()) == std::end(kNotTheScenes);
}

void Camera::Settings(Fields& fields) {
  // As zoom is half the visible height, a larger one shows more of the world.
  fields("zoom", size_)("sees", layers_)("depth", depth_)("background", background_);
  fields("partX", part_.x)("partY", part_.y)("partWidth", part_.w)("partHeight", part_.h);
}

KORV_COMPONENT(Camera)
KORV_COMPONENT(BoxShape)
KORV_COMPONENT(CircleShape)
KORV_COMPONENT(PolygonShape)

}  // namespace KorvGame::Engine
