#include "engine/Audio.h"

#include <SDL_mixer.h>

#include <filesystem>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Text.h"

namespace KorvGame::Engine {
namespace {

constexpr int kChannels = 32;

class WavSound : public Sound {
 public:
  WavSound(std::string file, std::string bytes, float length)
      : file_(std::move(file)), bytes_(std::move(bytes)), name_(std::filesystem::path(file_).stem()), length_(length) {}
  ~WavSound() override {
    if (chunk_) Mix_FreeChunk(chunk_);
  }
  const std::string& Name() const override { return name_; }
  float Length() const override { return length_; }
  // As the device wants it; read when first heard.
  const Mix_Chunk* Chunk() {
    if (!chunk_)
      chunk_ = Mix_LoadWAV_RW(
          bytes_.empty() ? SDL_RWFromFile(file_.c_str(), "rb") : SDL_RWFromConstMem(bytes_.data(), int(bytes_.size())),
          1);
    return chunk_;
  }

 private:
  std::string file_, bytes_, name_;
  float length_;
  Mix_Chunk* chunk_ = nullptr;
};

// Seconds; below 0 for what is no sound.
float WavLength(SDL_RWops* file) {
  SDL_AudioSpec spec;
  uint8_t* bytes = nullptr;
  uint32_t size = 0;
  if (!file || !SDL_LoadWAV_RW(file, 1, &spec, &bytes, &size)) return -1;
  SDL_FreeWAV(bytes);
  return float(size) / (float(spec.freq) * spec.channels * SDL_AUDIO_BITSIZE(spec.format) / 8);
}

// The sound device. What a channel plays is kept until the channel plays something else.
class Device {
 public:
  static Device* Get() {
    if (App::Get().IsHeadless() || !App::Get().IsOpen()) return nullptr;
    static Device& device = *new Device;
    return device.open_ ? &device : nullptr;
  }

  int Play(const std::shared_ptr<Sound>& sound, float from, bool loop) {
    const Mix_Chunk* whole = static_cast<WavSound&>(*sound).Chunk();
    if (!whole) return -1;
    const int channel = Mix_GroupAvailable(-1);
    if (channel < 0) return -1;
    // The part behind the place asked for, in whole samples.
    const uint32_t done = std::min(whole->alen, uint32_t(from / sound->Length() * whole->alen) & ~uint32_t(3));
    channels_[channel] = {sound, {0, whole->abuf + done, whole->alen - done, MIX_MAX_VOLUME}};
    return Mix_PlayChannel(channel, &channels_[channel].part, loop && !done ? -1 : 0);
  }

 private:
  Device() {
    open_ = Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
    if (!open_) {
      Log::Warning(std::string("No sound device, the game is silent: ") + Mix_GetError());
      return;
    }
    Mix_AllocateChannels(kChannels);
    std::atexit(Mix_CloseAudio);
  }
  struct Channel {
    std::shared_ptr<Sound> sound;
    Mix_Chunk part;
  };
  std::array<Channel, kChannels> channels_{};
  bool open_ = false;
};

}  // namespace

std::shared_ptr<Sound> Sound::FromFile(const std::string& file) {
  std::filesystem::path path(file);
  if (path.is_relative()) path = App::Get().BuiltFolder() + file;
  path.replace_extension(".wav");
  const float length = WavLength(SDL_RWFromFile(path.c_str(), "rb"));
  return length < 0 ? nullptr : std::make_shared<WavSound>(path.string(), "", length);
}

std::shared_ptr<Sound> Sound::FromBytes(const std::string& name, std::string file) {
  const float length = WavLength(SDL_RWFromConstMem(file.data(), int(file.size())));
  return length < 0 ? nullptr : std::make_shared<WavSound>(name, std::move(file), length);
}

// ---- AudioSource ----

void AudioSource::Play() {
  if (playing_ && paused_) return Resume();
  Silence();
  position_ = 0;
  paused_ = false;
  playing_ = clip && clip->Length() > 0;
  if (playing_) Sounds();
}

void AudioSource::Sounds() {
  heard_ = clip;
  Device* device = Device::Get();
  channel_ = device ? device->Play(heard_, position_, loop) : -1;
  if (channel_ >= 0) Mix_Volume(channel_, int(volume_ * MIX_MAX_VOLUME));
}

void AudioSource::Silence() {
  if (channel_ >= 0) Mix_HaltChannel(channel_);
  channel_ = -1;
}

void AudioSource::Pause() {
  if (!playing_ || paused_) return;
  paused_ = true;
  if (channel_ >= 0) Mix_Pause(channel_);
}

void AudioSource::Resume() {
  if (!paused_) return;
  paused_ = false;
  if (channel_ >= 0) Mix_Resume(channel_);
}

void AudioSource::Stop() {
  Silence();
  playing_ = paused_ = false;
  position_ = 0;
}

void AudioSource::SetVolume(float volume) {
  volume_ = Clamp01(volume);
  if (channel_ >= 0) Mix_Volume(channel_, int(volume_ * MIX_MAX_VOLUME));
}

void AudioSource::SetPosition(float seconds) {
  position_ = std::clamp(seconds, 0.f, clip ? clip->Length() : 0.f);
  if (!playing_) return;
  Silence();
  Sounds();
  if (paused_ && channel_ >= 0) Mix_Pause(channel_);
}

// The device plays by itself; the game goes by the clock, and so works without a device as well.
void AudioSource::Updated() {
  if (!IsPlaying()) return;
  position_ += Clock::FrameTime();
  const float length = heard_->Length();
  if (position_ < length) return;
  if (loop) {
    position_ = std::fmod(position_, length);
    if (channel_ < 0 || !Mix_Playing(channel_)) Sounds();
    return;
  }
  channel_ = -1;  // its last samples may still sound
  playing_ = false;
  position_ = 0;
}

void AudioSource::Paused(bool paused) {
  if (channel_ >= 0 && !paused_) paused ? Mix_Pause(channel_) : Mix_Resume(channel_);
}

// ---- FilmPlayer ----

void FilmPlayer::Prepare() {
  asked_ = Clock::FrameCount();
}

void FilmPlayer::Play() {
  playing_ = true;
  if (position_ >= length) position_ = 0;
  auto* card = Object()->GetBelow<Label>(true);
  if (!card) {
    card = SceneObject::New("Card", Object())->Add<Label>();
    card->SetSize(600, 200);
    card->SetFontSize(40);
  }
  if (card->Text().empty()) card->SetText(clip);
}

void FilmPlayer::Pause() {
  playing_ = false;
}

void FilmPlayer::Stop() {
  playing_ = false;
  asked_ = -1;
  position_ = 0;
}

void FilmPlayer::SetPosition(float seconds) {
  position_ = std::clamp(seconds, 0.f, length);
}

void FilmPlayer::Updated() {
  if (asked_ >= 0 && Clock::FrameCount() > asked_) {
    asked_ = -1;
    onPrepared();
  }
  if (!playing_) return;
  position_ += Clock::FrameTime();
  if (position_ < length) return;
  playing_ = loop;
  position_ = loop ? 0 : length;
  onEnd();
}

void FilmPlayer::Settings(Fields& fields) {
  fields("clip", clip)("length", length)("loop", loop);
}

}  // namespace KorvGame::Engine
