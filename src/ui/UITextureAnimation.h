#pragma once
// Shows whole images one after the other on the texture beside it. It begins by itself.

#include <memory>
#include <string>
#include <vector>

#include "engine/Widget.h"
#include "util/Hotfix.h"

namespace KorvGame {

class UITextureAnimation : public Component {
 public:
  std::vector<std::shared_ptr<Texture>> frames;
  int frameIndex = 0;
  bool ignoreTimeScale = true;
  bool loop = true;
  Action onComplete;  // of those that don't loop

  bool isPlaying() const {
    HOTFIX(this);
    return IsEnabled();
  }
  int framesPerSecond() const {
    HOTFIX(this);
    return framerate;
  }
  void SetFramesPerSecond(int value) {  // below 0 backwards; 0 stands still
    HOTFIX(this, value);
    framerate = value;
  }
  void Play();
  void Pause();
  void ResetToBeginning();

  void Started() override {
    HOTFIX(this);
    Play();
  }
  void Updated() override;
  void Settings(Fields& fields) override;  // frames=<images below content/art>
  void SettingsChanged() override;

 private:
  void UpdateSprite();
  double Now() const;
  int Next() const {
    HOTFIX(this);
    return frameIndex + (framerate < 1 ? -1 : 1);
  }
  bool Has(int index) const {
    HOTFIX(this, index);
    return index >= 0 && index < int(frames.size());
  }

  int framerate = 20;
  std::vector<std::string> names_;
  Ref<TextureView> mUiSprite;
  double mUpdate = 0;  // when the next one is due
};

}  // namespace KorvGame
