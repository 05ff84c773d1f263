#pragma once
// The ways through the city, as its scene object has them.

#include <map>

#include "fsm/MoveBase.h"

namespace KorvGame {

class PatrolPath : public Component {
 public:
  // By their names in lower case. They outlast the scene that they came with; the first one of a name stays.
  static inline std::map<std::string, MoveBase::Points> paths;
  static MoveBase::Points Find(const std::string& name);

  void OnInit();
  void Settings(Fields& fields) override;

 private:
  void Draw(std::vector<Vec3> points);

  std::vector<float> nodes{0, 0, 0, 0};  // x and y of each point
  Color pathColor{0, 1, 0, 1};
  bool pathVisible = true;  // where the setting ShowPaths is on
  std::string pathName;
};

// Above the paths. Whenever the city is shown, its people come too.
class PathMgr : public Component {
 public:
  void Enabled() override;

 private:
  std::vector<Ref<PatrolPath>> _paths;
};

}  // namespace KorvGame
