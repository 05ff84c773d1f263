#pragma once
// Takes down what each scene holds, and empties the stores that belong to one login. Each works also when there is
// nothing.

#include "util/Hotfix.h"

namespace KorvGame {

class SceneController {
 public:
  static void DestroyCityScene();
  static void DestroyMapScene(bool isDestroyAll);  // all: the map won't be shown again soon
  static void DestroyPVEScene();
  static void ClearGameData();
};

}  // namespace KorvGame
