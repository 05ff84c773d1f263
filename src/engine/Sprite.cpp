/*
 * Draws atlas pictures and whole textures, and runs animations made of numbered or listed frames.
 * A Sprite looks its picture up by name in each Draw, while a TextureView keeps the texture that
 * SettingsChanged fetched for its file name. FrameAnimation draws nothing itself: it counts time
 * and hands names to the Sprite on the same object.
 */
#include "engine/Clock.h"
#include "engine/Widget.h"

namespace KorvGame::Engine {

// ---- Sprite ----

std::shared_ptr<Atlas> Sprite::GetAtlas() const {
  return atlas_.empty() ? Atlas::Default() : Atlas::Get(atlas_);
}

void Sprite::SetFill(Fill fill, bool inverted) {
  Set(look_.fill, fill);
  Set(look_.inverted, inverted);
}

void Sprite::SetMirrored(bool horizontally, bool vertically) {
  Set(look_.mirrorX, horizontally);
  Set(look_.mirrorY, vertically);
}

void Sprite::NaturalSize() {
  if (const Picture* picture = GetAtlas()->Find(sprite_)) SetSize(picture->width, picture->height);
}

void Sprite::Draw(Geometry& geometry) {
  const Picture* picture = GetAtlas()->Find(sprite_);
  if (!picture) return;
  const Color color = DrawnColor();
  if (color.r + color.g + color.b > 0) return geometry.Draw(*picture, LocalRect(), color, look_);
  // What is tinted black is switched off: grey, but still to be recognised.
  PictureLook grey = look_;
  grey.shader = "grey";
  geometry.Draw(*picture, LocalRect(), {0.55f, 0.55f, 0.55f, color.a}, grey);
}

void Sprite::Settings(Fields& fields) {
  Widget::Settings(fields);
  fields("sprite", sprite_)("atlas", atlas_)("shader", look_.shader);
  fields("kind", look_.kind, {"simple", "sliced", "filled"});
  fields("fill", look_.fill, {"horizontal", "vertical", "radial90", "radial180", "radial360"});
  fields("amount", look_.amount)("inverted", look_.inverted)("mirrorX", look_.mirrorX)("mirrorY", look_.mirrorY);
}

// ---- TextureView ----

void TextureView::Draw(Geometry& geometry) {
  if (!texture_) return;
  const Rect whole{0, 0, float(texture_->Width()), float(texture_->Height())};
  geometry.Quad(shader_.empty() ? texture_ : texture_->Variant(shader_), LocalRect(), whole, DrawnColor());
}

void TextureView::Settings(Fields& fields) {
  Widget::Settings(fields);
  fields("picture", file_)("shader", shader_);
}

void TextureView::SettingsChanged() {
  // An empty file name leaves the texture that is already there.
  if (!file_.empty()) texture_ = Texture::Named(file_);
  Changed();
}

// ---- FrameAnimation ----

void FrameAnimation::Enabled() {
  time_ = 0;
  // No frame has this number, so the first update sets a name even for frame 0.
  shown_ = -1;
  playing_ = true;
}

void FrameAnimation::Updated() {
  const int all = frames.empty() ? count : int(frames.size());
  if (!playing_ || all <= 0 || framesPerSecond <= 0) return;
  int frame = int(time_ * framesPerSecond + 0.01f);  // sums of frame times fall a hair short
  // Added after the frame is worked out, so the first update after Enabled shows frame 0, however
  // long it took.
  time_ += Clock::FrameTime();
  if (frame >= all) {
    if (loop) {
      // Takes off whole rounds and keeps the rest. With 4 frames at 10 a second and 0.9 seconds,
      // frame is 9, 0.8 seconds come off and frame 1 shows.
      time_ -= float(frame / all * all) / framesPerSecond;
      frame %= all;
    } else {
      frame = all - 1;
      playing_ = false;
    }
  }
  if (frame == shown_) return;
  shown_ = frame;
  if (auto* sprite = Object()->Get<Sprite>())
    sprite->SetSpriteName(frames.empty() ? prefix + std::to_string(frame) : frames[frame]);
}

void FrameAnimation::Settings(Fields& fields) {
  fields("prefix", prefix)("frames", frames)("count", count)("framesPerSecond", framesPerSecond)("loop", loop);
}

}  // namespace KorvGame::Engine
