#pragma once
// What the interface is made of. Space is 720 x 1280 units; a widget's position is its pivot point; sizes and depths
// are whole numbers. Panels draw their widgets by depth, then by place in the tree.

#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/SceneObject.h"

namespace KorvGame::Engine {

class Composer;
class Panel;
class Widget;

enum class Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
inline constexpr std::initializer_list<const char*> kPivots = {
    "top-left", "top", "top-right", "left", "center", "right", "bottom-left", "bottom", "bottom-right"};
Vec2 PivotFraction(Pivot pivot);  // 0..1 from the lower left corner

// One edge of a widget tied to another object: relative 0..1 across the target, plus an offset in units.
struct Anchor {
  Ref<SceneObject> target;
  float relative = 0;
  int offset = 0;
};

class Widget : public Component {
 public:
  int Width() const { return width_; }
  int Height() const { return height_; }
  void SetWidth(int w) { SetSize(w, height_); }
  void SetHeight(int h) { SetSize(width_, h); }
  virtual void SetSize(int width, int height);  // at least 2 x 2
  int Depth() const { return depth_; }
  void SetDepth(int depth);
  const Color& GetColor() const { return color_; }  // of its own picture; children keep theirs
  void SetColor(const Color& color);
  // Multiplies the colour while a control shows its state (pressed, disabled), so that code's own colour stays.
  void SetTint(const Color& tint) { Set(tint_, tint); }
  Color DrawnColor() const { return color_ * tint_; }  // what Draw uses
  float Alpha() const { return color_.a; }             // children inherit it
  void SetAlpha(float alpha);
  float FinalAlpha() const;
  Pivot GetPivot() const { return pivot_; }
  void SetPivot(Pivot pivot);  // the rectangle stays where it is
  Callbacks<> onSizeChanged;

  Rect LocalRect() const;  // relative to the pivot point
  Vec3 WorldCenter() const;
  void WorldCorners(Vec3 corners[4]) const;  // lower left, upper left, upper right, lower right
  // Active, alpha above 0 and inside its panel's clip; a new widget counts as visible until its panel has judged it.
  bool IsVisible() const;
  Panel* GetPanel() const;

  // Edges without a target are free; a widget tied by one edge of a pair keeps its size and moves with it. When the
  // edges have crossed, only their middle counts. Applied when set and on enabling, in every late step when kept, or
  // now.
  struct Anchors {
    Anchor left, right, bottom, top;
    bool kept = false;
    bool Any() const { return left.target || right.target || bottom.target || top.target; }
  };
  const Anchors& GetAnchors() const { return anchors_; }
  void SetAnchors(const Anchors& anchors);
  void SetAnchors(SceneObject* target, int left, int bottom, int right, int top);  // the target's own four edges
  void UpdateAnchors();
  static void UpdateKeptAnchors();  // of all enabled widgets; once a frame, in the late step

  // Adds what the widget shows, in its local units and its own colour; what it inherits of alpha comes on top.
  virtual void Draw(Geometry& geometry) {}
  void Changed();  // draw anew

  void Enabled() override;
  void Disabled() override;
  void ParentChanged() override;
  void Settings(Fields& fields) override;
  void SettingsChanged() override { Changed(); }

 protected:
  template <class T>
  void Set(T& member, const T& value) {
    if (member == value) return;
    member = value;
    Changed();
  }
  int width_ = 100, height_ = 100, depth_ = 0;
  Color color_;
  Pivot pivot_ = Pivot::Center;
  Anchors anchors_;

 private:
  friend class Panel;
  // Leaves the old panel's list and enters that of the new one. Panels that come or go later than the widgets below
  // them call those widgets' ParentChanged.
  void Join(Panel* panel);
  Ref<Panel> panel_;
  bool on_ = false;  // between Enabled and Disabled
  Color tint_;
  bool changed_ = true;  // since its panel last drew it; the panel clears it
  bool inClip_ = true;   // what the panel last found
};

// The box around all active widgets on and below an object, relative to "relativeTo" (the object itself when none).
// Sub-trees whose top has the name "leaveOut" don't count.
Bounds WidgetBounds(const SceneObject* object, const SceneObject* relativeTo = nullptr, std::string_view leaveOut = {},
                    bool inactiveToo = false);

// Something of the scene that is drawn within a panel, right after one of its widgets.
class PanelFollower {
 public:
  virtual ~PanelFollower() = default;
  virtual Widget* FollowedWidget() const = 0;
  virtual void SetQueue(int queue) = 0;                 // its place in the panel's drawing order, when that changes
  virtual SceneObject* FollowerObject() const = 0;      // what of the scene stands on it moves to that place
  virtual bool BringsChildren() const { return true; }  // and what stands below it
};

// Draws the widgets below it, and what of the scene stands among them: that comes right after the nearest widget above
// it. What has been drawn is kept until it changes.
class Panel : public Component {
 public:
  int Depth() const { return depth_; }
  void SetDepth(int depth);
  float Alpha() const { return alpha_; }
  void SetAlpha(float alpha);
  // Clipping. The clip's place is centre + offset; a scroll view moves its object one way and the offset the other.
  bool Clips() const { return clips_; }
  void SetClips(bool on);
  Vec2 ClipCenter() const { return clipCenter_; }
  Vec2 ClipSize() const { return clipSize_; }
  Vec2 ClipOffset() const { return clipOffset_; }
  void SetClip(Vec2 center, Vec2 size);
  void SetClipOffset(Vec2 offset);
  Callbacks<> onClipMoved;
  Rect ClipRect() const;                     // centre and offset together, in the panel's units
  void WorldCorners(Vec3 corners[4]) const;  // of the clip; without one, of the screen
  bool IsVisible(const Widget* widget) const;

  void Refresh();                // judge visibility and rebuild what has changed, now
  void Rebuild();                // build everything anew at the next drawing
  const Composer* Shot() const;  // what is drawn; none: nothing

  std::vector<PanelFollower*>& Followers() { return followers_; }
  const std::vector<Widget*>& Widgets() const { return widgets_; }
  static const std::vector<Panel*>& All();  // enabled ones, in drawing order

  void Enabled() override;
  void Disabled() override;
  void ParentChanged() override;
  void Settings(Fields& fields) override;
  void SettingsChanged() override { Rebuild(); }

 private:
  friend class Widget;
  friend class ScenePass;
  void Sort();
  void ClipChanged();
  int depth_ = 0;
  float alpha_ = 1;
  bool clips_ = false;
  Vec2 clipCenter_, clipSize_{720, 1280}, clipOffset_;
  std::vector<Widget*> widgets_;
  bool changed_ = true;   // one of them looks different
  bool unsorted_ = true;  // some came or went, or changed their depth
  std::vector<PanelFollower*> followers_;
  struct Drawn;  // kept geometry
  std::shared_ptr<Drawn> drawn_;
};

// Fits 720 x 1280 units to the screen: the object's scale makes the screen 2 world units high. Longer screens have more
// units above and below, slightly wider ones at the sides; from a width/height of 0.6 on the interface keeps a column.
class ScreenFit : public Component {
 public:
  bool fitWidth = true, fitHeight = false;
  int Height() const;  // units on the screen
  int Width() const;
  static void WorldCorners(Vec3 corners[4]);  // of the interface's part of the screen; in the order of a widget's
  void Fit();
  void Created() override { Fit(); }
  void Updated() override { Fit(); }
  void Settings(Fields& fields) override;
};

// ---- pictures ----

// A named picture of an atlas.
class Sprite : public Widget {
 public:
  using Kind = PictureLook::Kind;
  using Fill = PictureLook::Fill;
  const std::string& SpriteName() const { return sprite_; }
  void SetSpriteName(const std::string& name) { Set(sprite_, name); }  // unknown: nothing drawn, size kept
  std::shared_ptr<Atlas> GetAtlas() const;
  void SetAtlas(const std::string& name) { Set(atlas_, name); }
  Kind GetKind() const { return look_.kind; }
  void SetKind(Kind kind) { Set(look_.kind, kind); }
  void SetFillAmount(float amount) { Set(look_.amount, Clamp01(amount)); }
  void SetFill(Fill fill, bool inverted);
  void SetMirrored(bool horizontally, bool vertically);
  void NaturalSize();  // takes the picture's own size
  const std::string& Shader() const { return look_.shader; }
  void SetShader(const std::string& shader) { Set(look_.shader, shader); }  // "" or "grey"
  void Draw(Geometry& geometry) override;
  void Settings(Fields& fields) override;

 private:
  std::string atlas_, sprite_;
  PictureLook look_;
};

// One whole image.
class TextureView : public Widget {
 public:
  std::shared_ptr<Texture> GetTexture() const { return texture_; }
  void SetTexture(const std::shared_ptr<Texture>& texture) { Set(texture_, texture); }  // none clears it
  void Draw(Geometry& geometry) override;
  void Settings(Fields& fields) override;  // picture=<file below content/art>
  void SettingsChanged() override;

 private:
  std::string file_, shader_;
  std::shared_ptr<Texture> texture_;
};

// Pictures of the sprite beside it, one after the other: those whose names begin with a prefix, in their order.
class FrameAnimation : public Component {
 public:
  std::string prefix;
  std::vector<std::string> frames;  // written out; else prefix0, prefix1 ...
  int count = 0, framesPerSecond = 30;
  bool loop = true;
  bool IsPlaying() const { return playing_; }
  void Enabled() override;
  void Updated() override;
  void Settings(Fields& fields) override;

 private:
  bool playing_ = true;
  float time_ = 0;
  int shown_ = -1;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::Anchor;
using Engine::FrameAnimation;
using Engine::Panel;
using Engine::PanelFollower;
using Engine::Pivot;
using Engine::Sprite;
using Engine::TextureView;
using Engine::Widget;
using Engine::WidgetBounds;
}  // namespace KorvGame
