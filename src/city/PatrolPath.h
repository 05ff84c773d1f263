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
  std::vector<float> nodes;  // x and y of each point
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
