#pragma once
// Music and sound effects, each a row of the sounds table.

#include "ui/GameSoundEnum.h"
#include "util/Singleton.h"

namespace KorvGame {

class AudioManager : public SingletonMB<AudioManager> {
 public:
  void PlaySound(GameSoundEnum type);
};

}  // namespace KorvGame
