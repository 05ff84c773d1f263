#pragma once
// Puts the geometry of many things together in pixels, in as few batches as their order allows.

#include <span>
#include <vector>

#include "engine/Canvas.h"

namespace KorvGame::Engine {

constexpr float kUnitsWide = 720, kUnitsHigh = 1280;  // of the phone that windows are laid out for
float UnitsLaidOut();                                 // more than that on a long phone
void LayOutAnew();  // there is another number of them: all windows, also those that are open

// Local points to pixels, y down: how a placement looks through a view.
struct Flat {
  Vec2 ax, ay, origin;
  bool whole = false;  // corners go to whole pixels
  Flat(const View& view, const Placement& place);
  Vec2 Apply(Vec2 p) const { return ax * p.x + ay * p.y + origin; }
};

struct Box {
  float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
  void Add(Vec2 p) {
    left = std::min(left, p.x), right = std::max(right, p.x);
    top = std::min(top, p.y), bottom = std::max(bottom, p.y);
  }
  void Add(const Box& o) { Add(Vec2{o.left, o.top}), Add(Vec2{o.right, o.bottom}); }
  bool Meets(const Box& o) const { return left < o.right && o.left < right && top < o.bottom && o.top < bottom; }
  bool Holds(const Box& o) const { return left <= o.left && o.right <= right && top <= o.top && o.bottom <= bottom; }
  static Box Around(const Flat& flat, const Rect& rect);
};

// What a view is drawn on, and which part of that it fills: pixels, y down.
Vec2 TargetSize(const View& view);
Rect PartOf(const View& view);

// A corner of a shape: its place, what of a picture lies there, and its colour.
struct Corner {
  Vec2 place, at;
  Color color;
};
// What of a convex shape lies to the right of a line among its places, or within the picture.
std::vector<Corner> Cut(const std::vector<Corner>& shape, Vec2 Corner::*among, Vec2 from, Vec2 direction);

// The sibling numbers from the top down: of two objects the one with the larger place lies above.
std::vector<int> TreePlace(const SceneObject* object);

class Composer {
 public:
  void Clear();
  // Keeps the order wherever things overlap. Answers with the box around what was added.
  Box Add(const Geometry& local, const Flat& flat, float alpha);
  std::span<const Geometry::Batch> Shown() const { return {batches_.data(), used_}; }
  bool hidesAll = false;  // something opaque among it covers the screen

 private:
  struct Taken {
    Box all;
    std::vector<Box> parts;
    bool Meets(const Box& box) const;
  };
  std::vector<Geometry::Batch> batches_;
  std::vector<Taken> taken_;
  size_t used_ = 0;
};

}  // namespace KorvGame::Engine
