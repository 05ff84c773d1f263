#include "engine/Composer.h"

namespace KorvGame::Engine {
namespace {

// The nearest whole pixel. Halves all go the same way, whatever the last digits of a sum are.
Vec2 Whole(Vec2 p, float half = 0.51f) {
  return {std::floor(p.x + half), std::floor(p.y + half)};
}

}  // namespace

Flat::Flat(const View& view, const Placement& place) {
  // The view's own placement is almost always the plain one, and there are many things to look at.
  const bool plain = view.place.ax == Vec3{1, 0, 0} && view.place.ay == Vec3{0, 1, 0} && view.place.origin == Vec3{};
  const Placement seen = plain ? place : view.place.Inverse() * place;
  const Rect part = PartOf(view);
  const float zoom = part.h / 2 / view.size;
  // A whole pixel, the lower of two: or what fills an odd number of them would leave the first one free.
  const Vec2 middle = Whole(part.Center(), 0.49f);
  ax = {seen.ax.x * zoom, -seen.ax.y * zoom};
  ay = {seen.ay.x * zoom, -seen.ay.y * zoom};
  origin = middle + Vec2{seen.origin.x * zoom, -seen.origin.y * zoom};
  const float unit = Screen::UnitPixels();
  auto near = [](float a, float b) { return std::abs(a - b) < 1e-3f; };
  const bool upright = near(ax.y, 0) && near(ay.x, 0);
  // As large as letters were drawn for: whatever is shown keeps its shape when the object moves.
  const bool even = upright && near(ax.x, unit) && near(ay.y, -unit);
  if (even) origin = Whole(origin);
  whole = even || (upright && Screen::IsSoft());
}

Rect PartOf(const View& view) {
  const auto [x, y, w, h] = view.part;
  const Vec2 size = view.TargetSize();
  return {x * size.x, (1 - y - h) * size.y, w * size.x, h * size.y};
}

Box Box::Around(const Flat& flat, const Rect& r) {
  Box box;
  for (Vec2 corner : r.Corners()) box.Add(flat.Apply(corner));
  return box;
}

bool Composer::Taken::Meets(const Box& box) const {
  return all.Meets(box) && std::any_of(parts.begin(), parts.end(), [&](const Box& part) { return part.Meets(box); });
}

void Composer::Clear() {
  for (size_t i = 0; i < used_; ++i) {
    batches_[i].vertices.clear();
    batches_[i].indices.clear();
    taken_[i] = {};
  }
  used_ = 0;
  hidesAll = false;
}

Box Composer::Add(const Geometry& local, const Flat& flat, float alpha) {
  Box added;
  const int fade = std::clamp(int(alpha * 256 + 0.5f), 0, 256);
  for (const auto& from : local.Batches()) {
    Box box;
    static std::vector<Vertex> moved;
    moved.resize(from.vertices.size());
    for (size_t i = 0; i < moved.size(); ++i) {
      Vertex& v = moved[i] = from.vertices[i];
      Vec2 at = flat.Apply({v.x, v.y});
      if (flat.whole) at = Whole(at);
      v.x = at.x, v.y = at.y;
      v.a = uint8_t(v.a * fade >> 8);
      box.Add(at);
    }
    // Joins an earlier batch of the same texture, unless something between them lies in the way.
    size_t to = used_;
    for (size_t i = used_; i-- > 0;) {
      if (batches_[i].texture == from.texture) {
        to = i;
        break;
      }
      if (taken_[i].Meets(box)) break;
    }
    if (to == used_) {
      if (++used_ > batches_.size()) batches_.emplace_back(), taken_.emplace_back();
      batches_[to].texture = from.texture;
    }
    auto& batch = batches_[to];
    const int first = int(batch.vertices.size());
    batch.vertices.insert(batch.vertices.end(), moved.begin(), moved.end());
    const size_t start = batch.indices.size();
    batch.indices.resize(start + from.indices.size());
    for (size_t i = 0; i < from.indices.size(); ++i) batch.indices[start + i] = from.indices[i] + first;
    taken_[to].all.Add(box);
    taken_[to].parts.push_back(box);
    added.Add(box);
  }
  return added;
}

}  // namespace KorvGame::Engine
