#include "ui/AudioManager.h"

namespace KorvGame {

void AudioManager::PlaySound(GameSoundEnum type) { HOTFIX(this, type); }

}  // namespace KorvGame
