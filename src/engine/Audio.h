#pragma once
// Sounds, and films that are only a length with a title card.

#include <memory>
#include <string>

#include "engine/SceneObject.h"

namespace KorvGame::Engine {

class Sound : public Numbered {
 public:
  // A .wav file, with or without its ending; "Audio/ui_open" is one of the build's own. None when it can't be read.
  static std::shared_ptr<Sound> FromFile(const std::string& file);
  static std::shared_ptr<Sound> FromBytes(const std::string& name, std::string file);
  virtual const std::string& Name() const = 0;
  virtual float Length() const = 0;  // seconds
};

// Plays on the sound device, or only in time when there is none.
class AudioSource : public Component {
 public:
  std::shared_ptr<Sound> clip;
  void Play();  // from the start, or from where it was paused
  void Pause();
  void Resume();  // only what was paused
  void Stop();
  bool IsPlaying() const { return playing_ && !paused_; }
  float Volume() const { return volume_; }
  void SetVolume(float volume);
  bool loop = false;
  float Position() const { return position_; }  // seconds
  void SetPosition(float seconds);
  void Updated() override;
  void Paused(bool paused) override;  // the whole application
  void Destroyed() override { Stop(); }

 private:
  void Sounds();  // gives what plays a channel of the device
  void Silence();
  std::shared_ptr<Sound> heard_;
  float volume_ = 1, position_ = 0;
  bool playing_ = false, paused_ = false;
  int channel_ = -1;
};

// Shows the film's name on a label, its own one or one below it, for as long as the film would run.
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
  bool playing_ = false;
  float position_ = 0;
  int64_t asked_ = -1;  // in which frame, for Prepare
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::AudioSource;
using Engine::FilmPlayer;
using Engine::Sound;
}  // namespace KorvGame
