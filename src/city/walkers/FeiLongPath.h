#pragma once

#include "engine/Routine.h"
#include "engine/SceneObject.h"

namespace KorvGame {

// A figure that flies round and round through the scene's objects "Point1" to "Point9", beating its wings now and then.
class FeiLongPath : public Component {
 public:
  void Started() override;

 private:
  Routine Fly();
};

}  // namespace KorvGame
