/*
 * Steps through a list of textures by the clock and puts the current one on the TextureView of the
 * same object. Being enabled is what playing means: Play switches the component on, Pause or the
 * end of a run without loop switches it off, and Updated moves on once mUpdate is reached.
 */
#include "ui/UITextureAnimation.h"

#include "engine/Clock.h"
#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(UITextureAnimation)

double UITextureAnimation::Now() const {
  HOTFIX(this);
  return ignoreTimeScale ? Engine::Clock::RealTime() : Engine::Clock::GameTime();
}

void UITextureAnimation::Play() {
  HOTFIX(this);
  if (frames.empty()) return;
  // A finished run starts over, from the last index when framerate is negative; one paused midway
  // goes on where it stood.
  if (!isPlaying() && !loop && !Has(Next())) frameIndex = framerate < 0 ? int(frames.size()) - 1 : 0;
  SetEnabled(true);
  UpdateSprite();
}

void UITextureAnimation::Pause() {
  HOTFIX(this);
  SetEnabled(false);
}

void UITextureAnimation::ResetToBeginning() {
  HOTFIX(this);
  frameIndex = framerate < 0 ? std::max(0, int(frames.size()) - 1) : 0;
  UpdateSprite();
}

void UITextureAnimation::UpdateSprite() {
  HOTFIX(this);
  if (!mUiSprite) mUiSprite = Object()->Get<TextureView>();
  if (!mUiSprite) return SetEnabled(false);
  if (framerate != 0) mUpdate = Now() + std::abs(1.0 / framerate);
  if (Has(frameIndex)) mUiSprite->SetTexture(frames[frameIndex]);
}

void UITextureAnimation::Updated() {
  HOTFIX(this);
  if (frames.empty()) return SetEnabled(false);
  constexpr double kHair = 0.001;  // a screen's frame may come that much early
  if (framerate == 0 || Now() < mUpdate - kHair) return;
  if (!loop && !Has(Next())) {
    SetEnabled(false);
    return onComplete();
  }
  const int count = int(frames.size());
  // The second modulo folds negative indices back: with 5 frames, -1 % 5 is -1, plus 5 gives 4,
  // the last frame.
  frameIndex = ((Next() % count) + count) % count;
  UpdateSprite();
}

void UITextureAnimation::Settings(Fields& fields) {
  fields("frames", names_)("frameIndex", frameIndex)("framerate", framerate);
  fields("ignoreTimeScale", ignoreTimeScale)("loop", loop);
}

void UITextureAnimation::SettingsChanged() {
  if (names_.empty()) return;
  frames.clear();
  for (const std::string& name : names_) frames.push_back(Texture::Named(name));
}

}  // namespace KorvGame
