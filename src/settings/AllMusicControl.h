#pragma once
// A player of music by name, beside AudioManager, for a scene that brings its own "MainObj" with an audio source and an
// object "Audio Source" with the control. The game's scenes don't, and the facade doesn't register the controller.

#include "core/Mediator.h"
#include "engine/Audio.h"
#include "ui/UIBase.h"

namespace KorvGame {

class AllMusicControl : public UIBase {
 public:
  void OnInit() override;
  void PlayMusic(const std::string& name);
  void PlayAudio(const std::string& name) { HOTFIX(this, name); }

 private:
  Ref<AudioSource> BgMusic;
};

class AllMusicMediator : public BaseMediator<AllMusicMediator, AllMusicControl> {
 public:
  AllMusicMediator();
  void OnRegister() override;

 private:
  void InitView();
  void PlayMusic(const std::string& name);
  void PlayAudio(const std::string& name);
};

}  // namespace KorvGame
