#include "engine/Audio.h"

#include <SDL_mixer.h>

#include <filesystem>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/File.h"
#include "engine/Log.h"
#include "engine/Text.h"

namespace KorvGame::Engine {
namespace {

constexpr int kChannels = 32;
constexpr int kRate = 22050;  // a second
constexpr int kFade = 80;     // milliseconds; what begins or ends at once in the middle of a wave clicks

class WavSound : public Sound {
 public:
  WavSound(const std::string& file, std::string bytes, float length)
      : bytes_(std::move(bytes)), name_(std::filesystem::path(file).stem()), length_(length) {}
  ~WavSound() override {
    if (chunk_) Mix_FreeChunk(chunk_);
  }
  const std::string& Name() const override { return name_; }
  float Length() const override { return length_; }
  // As the device wants it; read when first heard.
  const Mix_Chunk* Chunk() {
    if (!bytes_.empty()) {
      const std::string bytes = std::exchange(bytes_, {});
      chunk_ = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
    }
    return chunk_;
  }

 private:
  std::string bytes_, name_;
  float length_;
  Mix_Chunk* chunk_ = nullptr;
};

// Seconds, by the heads of the file's pieces; below 0 for what is no sound.
float WavLength(std::string_view file) {
  if (file.size() < 12 || !file.starts_with("RIFF") || file.substr(8, 4) != "WAVE") return -1;
  const auto number = [&](size_t at) {
    uint32_t value;
    std::memcpy(&value, &file[at], sizeof value);
    return size_t(SDL_SwapLE32(value));
  };
  size_t bytesASecond = 0;
  for (size_t at = 12; at + 8 <= file.size(); at += 8 + (number(at + 4) + 1) / 2 * 2) {
    const size_t size = std::min(number(at + 4), file.size() - at - 8);
    if (file.substr(at, 4) == "fmt " && size >= 16) bytesASecond = number(at + 16);
    if (file.substr(at, 4) == "data" && bytesASecond) return float(size) / float(bytesASecond);
  }
  return -1;
}

// Two loud effects and the music can be more than a device plays, and would crackle. The whole mix then steps back, and
// comes forward again within a second.
void HoldBack(void*, Uint8* mix, int bytes) {
  static float level = 1;
  for (float& sample : std::span(reinterpret_cast<float*>(mix), bytes / sizeof(float))) {
    level = std::min({1.f, level + 1.f / kRate, 1 / std::abs(sample)});
    sample *= level;
  }
}

// The sound device. What a channel plays is kept until the channel plays something else.
class Device {
 public:
  static Device* Get() {
    if (App::Get().IsHeadless() || !App::Get().IsOpen()) return nullptr;
    static Device& device = *new Device;
    return device.open_ ? &device : nullptr;
  }

  int Play(const std::shared_ptr<Sound>& sound, float from, bool loop, float volume) {
    const Mix_Chunk* whole = static_cast<WavSound&>(*sound).Chunk();
    if (!whole) return -1;
    const int channel = Mix_GroupAvailable(-1);
    if (channel < 0) return -1;
    // The part behind the place asked for, in whole samples.
    const uint32_t done = std::min(whole->alen, uint32_t(from / sound->Length() * whole->alen) & ~uint32_t(3));
    channels_[channel] = {sound, {0, whole->abuf + done, whole->alen - done, MIX_MAX_VOLUME}};
    Mix_Volume(channel, int(volume * MIX_MAX_VOLUME));
    if (!loop) return Mix_PlayChannel(channel, &channels_[channel].part, 0);
    return Mix_FadeInChannel(channel, &channels_[channel].part, done ? 0 : -1, kFade);
  }

 private:
  Device() {
    // At the sounds' own rate. To give a whole piece of music another when it begins would stop the game for frames.
    open_ = Mix_OpenAudioDevice(kRate, AUDIO_F32SYS, 1, 512, nullptr, 0) == 0;
    if (!open_) {
      Log::Warning(std::string("No sound device, the game is silent: ") + Mix_GetError());
      return;
    }
    Mix_AllocateChannels(kChannels);
    Mix_SetPostMix(HoldBack, nullptr);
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
  return FromBytes(path.string(), ReadFile(path.string()).value_or(""));
}

std::shared_ptr<Sound> Sound::FromBytes(const std::string& name, std::string file) {
  const float length = WavLength(file);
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
  channel_ = device ? device->Play(heard_, position_, loop, volume_) : -1;
}

void AudioSource::Silence() {
  // What hasn't been heard yet must not be: it would double the same sound that begins anew in this frame.
  if (channel_ >= 0 && (paused_ || position_ == 0 || !Mix_FadeOutChannel(channel_, kFade))) Mix_HaltChannel(channel_);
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
  if (playing_) Silence();
  position_ = std::clamp(seconds, 0.f, clip ? clip->Length() : 0.f);
  if (!playing_) return;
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
