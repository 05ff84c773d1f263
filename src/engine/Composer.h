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

Rect PartOf(const View& view);  // of its target: pixels, y down

class Composer {
 public:
  void Clear();
  // Keeps the order wherever things overlap. Answers with the box around what was added.
  Box Add(const Geometry& local, const Flat& flat, float alpha);
  std::span<const Geometry::Batch> Shown() const { return {batches_.data(), used_}; }
  Rect clip;              // what of the target it is seen through: pixels, y down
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
