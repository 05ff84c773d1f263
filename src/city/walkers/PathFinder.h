#pragma once

#include <string>
#include <vector>

#include "engine/SceneObject.h"

namespace KorvGame {
namespace Engine {
class SceneCollider;
}

// Finds ways over the city's ground, round what is built there.
class PathFinder : public Component {
 public:
  struct Path {
    uint16_t id = 0;
    std::string error;  // or else the way
    std::vector<Vec3> points;
  };

  // Gives the path's number at once, and the path itself in a later frame.
  uint16_t StartPath(Vec3 from, Vec3 to, Delegate<void(const Path&)> found);
  void Settings(Fields& fields) override;

 private:
  struct Cell {
    int x, y;
    bool operator==(const Cell&) const = default;
  };
  Cell CellAt(Vec3 point) const;
  Vec3 PointOf(Cell cell) const;
  std::vector<Cell> Search(Cell from, Cell to, const std::vector<Engine::SceneCollider*>& obstacles) const;
  Path Find(Vec3 from, Vec3 to) const;

  Vec2 size{36, 21};  // around the object
  float step = 0.3f;
  uint16_t last_ = 0;
};

}  // namespace KorvGame
