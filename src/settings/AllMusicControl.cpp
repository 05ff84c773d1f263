/*
 * Plays a piece of music by name when a notification asks for it. The mediator subscribes in its
 * constructor, looks for the control on the scene object "Audio Source" once it is registered, and
 * then hands each requested name on; while it has no control, requests are dropped. The control
 * takes its AudioSource from "MainObj", loads the named sound and swaps the clip when the asset
 * arrives.
 */
#include "settings/AllMusicControl.h"

#include "assets/ResourceMgr.h"
#include "core/NotifyPublic.h"
#include "engine/World.h"
#include "util/Debuger.h"

namespace KorvGame {

KORV_COMPONENT(AllMusicControl)

void AllMusicControl::OnInit() {
  HOTFIX(this);
  if (SceneObject* main = World::Find("MainObj")) BgMusic = main->Get<AudioSource>();
  Object()->KeepAcrossScenes();
}

void AllMusicControl::PlayMusic(const std::string& name) {
  HOTFIX(this, name);
  ResourceMgr::Instance()->LoadAsync<Sound>("Audio/" + name, {this, [this](AssetResource& asset) {
                                                                const auto clip = asset.resObj.As<Sound>();
                                                                // Runs when the load has ended, so the source is
                                                                // checked here and not at the request. If the sound
                                                                // is missing, the old clip stays.
                                                                if (!clip || !BgMusic) return;
                                                                BgMusic->clip = clip;
                                                                BgMusic->Play();
                                                              }});
}

AllMusicMediator::AllMusicMediator() {
  On(NotifyPublic::PLAY_MUSIC, &AllMusicMediator::PlayMusic);
  On(NotifyPublic::PLAY_AUDIO, &AllMusicMediator::PlayAudio);
  HOTFIX_CONSTRUCTED(this);
}

void AllMusicMediator::OnRegister() {
  HOTFIX(this);
  BaseMediator::OnRegister();
  InitView();
}

void AllMusicMediator::InitView() {
  HOTFIX(this);
  if (View()) return;
  SceneObject* source = World::Find("Audio Source");
  source ? SetView(source->Get<AllMusicControl>()) : Debuger::LogError("AllMusicMediator No Find Audio Source");
}

void AllMusicMediator::PlayMusic(const std::string& name) {
  HOTFIX(this, name);
  if (View()) View()->PlayMusic(name);
}

void AllMusicMediator::PlayAudio(const std::string& name) {
  HOTFIX(this, name);
  if (View()) View()->PlayAudio(name);
}

}  // namespace KorvGame
