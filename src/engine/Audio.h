#pragma once
// Sounds, and films that are only a length with a title card.

#include <memory>
#include <string>

#include "engine/SceneObject.h"

namespace KorvGame::Engine {

class Sound : public Numbered {
 public:
  static std::shared_ptr<Sound> FromFile(const std::string& file);  // none when it can't be read
  virtual const std::string& Name() const = 0;
  virtual float Length() const = 0;  // seconds
};

// Plays on the sound device, or only in time when there is none.
class AudioSource : public Component {
 public:
  std::shared_ptr<Sound> clip;
  void Play();
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;
  float Volume() const { return volume_; }
  void SetVolume(float volume);
  bool loop = false;
  float Position() const;
  void SetPosition(float seconds);
  void Updated() override;
  void Destroyed() override { Stop(); }

 private:
  float volume_ = 1, position_ = 0;
  bool playing_ = false, paused_ = false;
  int channel_ = -1;
};

class FilmPlayer : public Component {
 public:
  std::string clip;
  float length = 3;
  bool loop = false;
  Callbacks<> onPrepared, onEnd;
  void Prepare();  // onPrepared follows in a later frame
  void Play();
  void Pause();
  void Stop();
  bool IsPlaying() const { return playing_; }
  float Position() const { return position_; }
  void SetPosition(float seconds);
  void Updated() override;
  void Settings(Fields& fields) override;

 private:
  bool playing_ = false, preparing_ = false;
  float position_ = 0;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::AudioSource;
using Engine::FilmPlayer;
using Engine::Sound;
}  // namespace KorvGame
