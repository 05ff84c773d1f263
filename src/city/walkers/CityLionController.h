#pragma once

#include "engine/SceneParts.h"

namespace KorvGame {

// The lion beside its throne, while it is at home and the throne is unlocked.
class CityLionController : public Component {
 public:
  struct LionAniconfig {
    const char* name;
    float length;  // seconds
    int randomV;   // how often, beside the others
    float speed = 1;
  };

  void Created() override;
  void Updated() override;
  void Destroyed() override;

  // What a number from 1 up to, not including, the sum of all weights stands for.
  static const LionAniconfig& Draw(int number);

 private:
  void OnLocation(int location);
  void OnCharacter(int id);
  void OnChangeLock(bool isThere);

  Ref<ModelAnimator> ani;
  int maxRandV = 0;
  int _location = 0;
  const LionAniconfig* curConfig = nullptr;
  float t = 0;
};

}  // namespace KorvGame
