#pragma once
// Music and sound effects, each a row of the sounds table:
//
//   AudioManager::Instance()->PlaySound(GameSoundEnum::CITY_CLICK);

#include <memory>
#include <string>
#include <vector>

#include "engine/Audio.h"
#include "ui/GameSoundEnum.h"
#include "util/Hotfix.h"
#include "util/Singleton.h"

namespace KorvGame {
namespace PB::Table {
class SoundsPB;
}

enum class SoundsType { None = -1, Music = 0, Fragment = 1 };

class AudioManager : public SingletonMB<AudioManager> {
 public:
  // One audio file, kept once it has been played.
  class Sound {
   public:
    using Callback = Delegate<void(Sound&)>;
    Sound(std::string name, SoundsType type) : name(std::move(name)), mType(type) {
      HOTFIX_CONSTRUCTED(this, this->name, type);
    }

    const std::string name;
    const SoundsType mType;
    std::shared_ptr<Engine::Sound> clip;
    Ref<AudioSource> source;
    Callback callback;  // when it has played to its end
    bool loop = false;
    bool interrupts = false;  // the other sounds of its kind
    bool bUpdate = false;     // it sounds, and somebody must see to its end

    bool playing() const {
      HOTFIX(this);
      return source && source->IsPlaying();
    }
    void SetPlaying(bool value) {
      HOTFIX(this, value);
      PlayOrPause(value, interrupts);
    }
    bool finished() const {
      HOTFIX(this);
      return !loop && !playing();
    }
    float progress() const;  // 0 to 1
    void PlayOrPause(bool play, bool pauseOthers);
    void Update();
    void Stop();
    void Reset();
  };

  // All music plays on one source: what plays already goes on, another takes its place. An effect that still sounds
  // begins anew.
  void PlaySound(GameSoundEnum type, Sound::Callback callback = {});
  void StopSound(GameSoundEnum type);
  void PauseMusicSound();
  void PlayMusicSound();

  // 0 to 1, remembered on the device.
  float MusicVolume();
  void SetMusicVolume(float value);
  float SoundVolume();
  void SetSoundVolume(float value);
  float MusicV = 1, SoundV = 1;  // as they were last set or read

  void Init() { HOTFIX(this); }  // after the tables are there
  void Clear();
  static std::string GetSoundPath(const std::string& soundName);

  const std::vector<std::shared_ptr<Sound>>& Sounds() const {
    HOTFIX(this);
    return sounds;
  }
  void Updated() override;

 private:
  std::shared_ptr<Sound> Find(const std::string& name) const;
  std::shared_ptr<Sound> NewSound(const PB::Table::SoundsPB& cfg, Sound::Callback callback);
  void Allot(Sound& sound);
  AudioSource* GetSource(SoundsType type);
  AudioSource* NewSource(float volume);
  void RegisterSound(const std::shared_ptr<Sound>& sound);

  std::vector<std::shared_ptr<Sound>> sounds;
  Ref<AudioSource> musicSource;
  std::vector<Ref<AudioSource>> soundSourcePool;  // one without a clip is free
};

}  // namespace KorvGame
