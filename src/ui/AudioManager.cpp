/*
 * Plays sounds by their id in the sounds table. PlaySound fetches the row, finds or makes the
 * Sound for its file, gives it a source and starts it. Updated then polls the sounds, and one that
 * has ended gives its source back and runs its callback. Music shares a single source, while
 * effects draw on a pool in which a source without a clip counts as free. The volumes live in the
 * preferences and are applied to sources as they are made or when a setter runs.
 */
#include "ui/AudioManager.h"

#include "assets/ResourceMgr.h"
#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "engine/App.h"
#include "util/Debuger.h"
#include "util/EnumName.h"

namespace KorvGame {
namespace {

constexpr GameSoundEnum MusicIds[] = {GameSoundEnum::MUSIC_LOADING, GameSoundEnum::MUSIC_CITY,
                                      GameSoundEnum::MUSIC_WORLDMAP};
constexpr int kLoops = 2;  // of SoundsPB.LoopType
constexpr const char* key_MusicVolume = "MusicVolume";
constexpr const char* key_SoundVolume = "SoundVolume";

// Callers must check the result: for an id without a row it is null, after an error in the log.
SoundsTable::Row RowOf(GameSoundEnum type) {
  const auto row = TableDataMgr::GetTable<SoundsTable>()->GetData(int(type));
  if (!row) Debuger::LogError("soundsPb not find .id---->" + EnumName(type));
  return row;
}

float Volume(const char* key, float& now) {
  // The value held now is the default, so before anything has been stored the member keeps what it
  // had, which is 1 at first.
  return now = Preferences::GetFloat(key, now);
}

}  // namespace

// ---- one sound ----

float AudioManager::Sound::progress() const {
  HOTFIX(this);
  return source && clip && clip->Length() > 0 ? source->Position() / clip->Length() : 0;
}

void AudioManager::Sound::PlayOrPause(bool play, bool pauseOthers) {
  HOTFIX(this, play, pauseOthers);
  if (!play) {
    if (!playing()) return;
    source->Stop();
    // Without bUpdate the sound is no longer watched, so stopping it this way does not run the
    // callback. Only an end found by Update does that.
    bUpdate = false;
    return;
  }
  // Pieces of music hold the same source. Stopping the others leaves it idle, so the new clip is
  // put in below instead of the old one being rewound.
  if (pauseOthers)
    for (auto& other : std::vector(AudioManager::Instance()->sounds))
      if (other.get() != this && other->mType == mType) other->PlayOrPause(false, false);
  if (!source) return;
  bUpdate = true;
  if (source->IsPlaying()) return source->SetPosition(0);
  source->clip = clip;
  source->loop = loop;
  source->Play();
}

void AudioManager::Sound::Update() {
  HOTFIX(this);
  // A looping sound never counts as finished and so keeps its source until it is stopped or
  // replaced.
  if (bUpdate && finished()) Stop();
}

void AudioManager::Sound::Stop() {
  HOTFIX(this);
  // The source is given up before the callback runs, because the callback may play this very sound
  // again. Resetting afterwards would cut that off.
  Reset();
  callback(*this);
}

// Lets go of the source, which is free for others then.
void AudioManager::Sound::Reset() {
  HOTFIX(this);
  bUpdate = false;
  if (source && source->clip == clip) {  // a file that was missing has left its source to others
    source->Stop();
    source->clip = nullptr;
  }
  source = nullptr;
}

// ---- all of them ----

void AudioManager::PlaySound(GameSoundEnum type, Sound::Callback callback) {
  HOTFIX(this, type, callback);
  const auto row = RowOf(type);
  if (!row) return;
  // The file name is the key, so two ids whose rows name the same file share one Sound.
  auto sound = Find(row->resname());
  if (!sound)
    sound = NewSound(*row, std::move(callback));
  else if (sound->mType == SoundsType::Music && musicSource && musicSource->clip &&
           musicSource->clip->Name() == sound->name)
    return;
  Allot(*sound);
  sound->SetPlaying(true);
}

void AudioManager::StopSound(GameSoundEnum type) {
  HOTFIX(this, type);
  const auto row = RowOf(type);
  if (auto sound = row ? Find(row->resname()) : nullptr) sound->SetPlaying(false);
}

void AudioManager::PauseMusicSound() {
  HOTFIX(this);
  if (musicSource) musicSource->Pause();
}
void AudioManager::PlayMusicSound() {
  HOTFIX(this);
  if (musicSource) musicSource->Play();
}

std::shared_ptr<AudioManager::Sound> AudioManager::Find(const std::string& name) const {
  HOTFIX(this, name);
  for (auto& sound : sounds)
    if (sound->name == name) return sound;
  return nullptr;
}

std::shared_ptr<AudioManager::Sound> AudioManager::NewSound(const SoundsPB& cfg, Sound::Callback callback) {
  HOTFIX(this, cfg, callback);
  // Only the ids in MusicIds make music. Any other row becomes an effect, which does not interrupt
  // its kind.
  const bool music = std::count(std::begin(MusicIds), std::end(MusicIds), GameSoundEnum(cfg.id()));
  auto sound = std::make_shared<Sound>(cfg.resname(), music ? SoundsType::Music : SoundsType::Fragment);
  sound->loop = cfg.looptype() == kLoops;
  sound->interrupts = music;
  sound->callback = std::move(callback);
  sound->clip = ResourceMgr::Instance()->Load<Engine::Sound>(GetSoundPath(cfg.resname()));
  if (!sound->clip) Debuger::LogError("Loaded audio clip object is error!");
  // A sound whose clip failed to load is registered too, so later calls find it and do not try to
  // load the file again.
  RegisterSound(sound);
  return sound;
}

void AudioManager::RegisterSound(const std::shared_ptr<Sound>& sound) {
  HOTFIX(this, sound);
  if (std::find(sounds.begin(), sounds.end(), sound) == sounds.end()) sounds.push_back(sound);
}

void AudioManager::Allot(Sound& sound) {
  HOTFIX(this, sound);
  if (!sound.source) sound.source = GetSource(sound.mType);
}

AudioSource* AudioManager::GetSource(SoundsType type) {
  HOTFIX(this, type);
  if (type == SoundsType::Music) {
    if (!musicSource) musicSource = NewSource(MusicVolume());  // silent from the first note on, if the player says so
    return musicSource.Get();
  }
  if (type != SoundsType::Fragment) return nullptr;
  // Reset takes the clip out of a source, which makes it free here. The pool grows only when no
  // source in it is free.
  for (auto& source : soundSourcePool)
    if (source && !source->clip) return source.Get();
  soundSourcePool.push_back(NewSource(SoundVolume()));
  return soundSourcePool.back().Get();
}

AudioSource* AudioManager::NewSource(float volume) {
  HOTFIX(this, volume);
  auto* source = Object()->Add<AudioSource>();
  source->SetVolume(volume);
  return source;
}

void AudioManager::Updated() {
  HOTFIX(this);
  // The index and the copied pointer stay valid when a callback makes the vector grow or clears
  // it. Sounds added meanwhile are reached in the same pass.
  for (size_t i = 0; i < sounds.size(); ++i) std::shared_ptr(sounds[i])->Update();  // callbacks may play others
}

void AudioManager::Clear() {
  HOTFIX(this);
  sounds.clear();
  soundSourcePool.clear();
  musicSource = nullptr;
}

std::string AudioManager::GetSoundPath(const std::string& soundName) {
  HOTFIX(soundName);
  // For the file ui_open this gives Audio/ui_open from the resources and Audio/ui_open.ogg
  // otherwise.
  return Format(ResourceMgr::AssetModel == LoadType::Resources ? "{0}/{1}" : "{0}/{1}.ogg", "Audio", soundName);
}

float AudioManager::MusicVolume() {
  HOTFIX(this);
  return Volume(key_MusicVolume, MusicV);
}
void AudioManager::SetMusicVolume(float value) {
  HOTFIX(this, value);
  MusicV = Engine::Clamp01(value);
  // Before the first music there is no source yet. GetSource reads the stored volume when it makes
  // one.
  if (musicSource) musicSource->SetVolume(MusicV);
  Preferences::SetFloat(key_MusicVolume, MusicV);
}

float AudioManager::SoundVolume() {
  HOTFIX(this);
  return Volume(key_SoundVolume, SoundV);
}
void AudioManager::SetSoundVolume(float value) {
  HOTFIX(this, value);
  SoundV = Engine::Clamp01(value);
  // Free sources get the volume as well, since GetSource hands them out again without setting it.
  for (auto& source : soundSourcePool)
    if (source) source->SetVolume(SoundV);
  Preferences::SetFloat(key_SoundVolume, SoundV);
}

}  // namespace KorvGame
