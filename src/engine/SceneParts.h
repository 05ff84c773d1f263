#pragma once
// What scene objects carry besides code: pictures, texts, lines, shapes to touch, animations, sparks and cameras.
// Lengths are world units; a picture's pixel is a hundredth of one. In a window, too, a picture's pixel is a pixel.

#include <map>
#include <string>
#include <vector>

#include "engine/SceneDraw.h"
#include "engine/SceneObject.h"

namespace KorvGame::Engine {

// ---- what is seen ----

// Drawn by sorting layer, then order, then from far to near.
class SceneLook : public Component, public SceneDrawable {
 public:
  const Color& GetColor() const { return color_; }
  void SetColor(const Color& color) { Set(color_, color); }
  float Alpha() const { return color_.a; }
  void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }
  const std::string& SortingLayerName() const { return layer_; }
  void SetSortingLayer(const std::string& name) { Set(layer_, name); }
  int SortingOrder() const override { return order_; }
  void SetSortingOrder(int order) { Set(order_, order); }

  const SceneObject* DrawnObject() const override { return IsActive() ? Object() : nullptr; }
  int SortingLayer() const override { return SortingLayerIndex(layer_); }
  void Enabled() override { Redraw(); }
  void Disabled() override { Redraw(); }
  void DrawScene(Geometry& geometry) override;
  void Settings(Fields& fields) override;
  void SettingsChanged() override { Redraw(); }
  virtual void Paint(Geometry& geometry) const = 0;  // in world units

 protected:
  template <class T>
  void Set(T& member, const T& value) {
    if (member == value) return;
    member = value;
    Redraw();
  }
  Color color_;
  std::string layer_ = "Default";
  int order_ = 0;
};

// A named picture; also what stands for a model.
class ScenePicture : public SceneLook {
 public:
  const std::string& SpriteName() const { return sprite_; }
  void SetSpriteName(const std::string& name) { Set(sprite_, name); }  // unknown: nothing drawn
  void SetAtlas(const std::string& name) { Set(atlas_, name); }
  const std::string& Shader() const { return shader_; }
  void SetShader(const std::string& shader) { Set(shader_, shader); }  // "" or "grey"
  Vec2 Size() const;                                                   // world units, before the object's scale
  void SetSize(Vec2 size) { Set(size_, size); }                        // 0, 0: the picture's own
  void SetRepeat(Vec2 times) { Set(repeat_, times); }                  // how often the picture stands in that size
  bool IsSolid() const override { return solid_; }  // stands for a model: faces the viewer however it is turned
  void SetSolid(bool on) { Set(solid_, on); }
  void Paint(Geometry& geometry) const override;
  void Settings(Fields& fields) override;

 private:
  std::string atlas_, sprite_, shader_;
  Vec2 size_, repeat_{1, 1}, pivot_{0.5f, 0.5f};
  bool flipX_ = false, flipY_ = false, solid_ = false;
};

class SceneText : public SceneLook {
 public:
  const std::string& Text() const { return text_; }
  void SetText(const std::string& text) { Set(text_, text); }
  float Width() const;  // of the text as it is drawn
  void Paint(Geometry& geometry) const override;
  void Settings(Fields& fields) override;

 private:
  enum class Side { Left, Middle, Right };
  std::string text_;
  float size_ = 0.3f;
  Side side_ = Side::Middle;  // where the object stands along the text
};

// A line through points, closed on demand.
class SceneLine : public SceneLook {
 public:
  const std::vector<Vec3>& Points() const { return points_; }
  void SetPoints(std::vector<Vec3> points, bool closed = false);
  void Paint(Geometry& geometry) const override;
  void Settings(Fields& fields) override;

 private:
  std::vector<Vec3> points_;
  bool closed_ = false;
  float width_ = 0.05f;
};

// Triangles that code builds. Texture coordinates run from 0 to 1 from the picture's lower left corner; beyond that the
// picture repeats. It can flow along x.
class SceneMesh : public SceneLook {
 public:
  std::vector<Vec3> vertices;
  std::vector<Vec2> uvs;
  std::vector<Color> colors;  // one a vertex, times the mesh's own; empty: only that
  std::vector<int> triangles;
  Vec2 repeat{1, 1};            // multiplies the texture coordinates
  float flow = 0;               // pictures a second
  void Changed() { Redraw(); }  // after writing the lists
  void SetTexture(const std::shared_ptr<Texture>& texture) { Set(texture_, texture); }
  void Animated() override;
  void Paint(Geometry& geometry) const override;
  void Settings(Fields& fields) override;
  void SettingsChanged() override;

 private:
  std::string atlas_, sprite_;
  std::shared_ptr<Texture> texture_;
  Vec2 extent_;  // of a plain rectangle
  float flowed_ = 0;
};

// Particles that rise from the object: a stand-in for effects. Starts anew whenever its object is switched on.
class SceneSparks : public SceneLook {
 public:
  bool loop = true;
  float duration = 1;  // of those that don't loop
  float rate = 12, life = 1, speed = 1, spread = 60, grain = 0.15f,
        gravity = 0;  // a second, s, units/s, degrees, units
  bool IsPlaying() const { return !stopped_ || !sparks_.empty(); }
  void Enabled() override;
  void Animated() override;
  void Paint(Geometry& geometry) const override;
  void Settings(Fields& fields) override;

 private:
  struct Spark {
    Vec2 place, speed;
    float age;
  };
  float Random();  // 0 to 1
  std::vector<Spark> sparks_;
  std::string sprite_;
  float time_ = 0, due_ = 0;
  uint32_t seed_ = 1;
  bool stopped_ = false;
};

// ---- what is touched ----

// A shape in the object's own plane. Switched off, it lets touches fall through.
class SceneCollider : public Component {
 public:
  virtual bool Contains(Vec2 local) const = 0;
  static const std::vector<SceneCollider*>& All();  // those switched on
  void Enabled() override;
  void Disabled() override;
};
class BoxShape : public SceneCollider {
 public:
  Vec2 center, size{1, 1};
  bool Contains(Vec2 local) const override;
  void Settings(Fields& fields) override;
};
class CircleShape : public SceneCollider {
 public:
  Vec2 center;
  float radius = 0.5f;
  bool Contains(Vec2 local) const override;
  void Settings(Fields& fields) override;
};
class PolygonShape : public SceneCollider {
 public:
  std::vector<Vec2> points;
  bool Contains(Vec2 local) const override;
  void Settings(Fields& fields) override;  // points=x,y,x,y...
  void SettingsChanged() override;

 private:
  std::vector<float> numbers_;
};

// ---- what moves ----

// Plays a model's named states. What a state looks like is told in the template: how long it takes, what follows, which
// picture or colour the object beside it then shows, and what it calls out on its way.
//
//   states=Idel,Attack:0.8:Idel    name:seconds:next; without seconds a state stays until the next one is played
//   looks=Attack:lion_attack,grey:#808080ff    a picture, or a colour that it fades to
//   on=toGrey:grey,isFly:fly       triggers, and flags that hold a state while they are set
//   calls=Attack:0.4:AttackEvent   delivers "AttackEvent" to the object 0.4 seconds into the state
//
// Without "states" any name is taken. Switching the object on begins with the first state again.
class ModelAnimator : public Component {
 public:
  void Play(const std::string& state);
  void CrossFade(const std::string& state, float seconds = 0.1f);
  void SetTrigger(const std::string& name);
  void SetBool(const std::string& name, bool on);
  bool GetBool(const std::string& name) const;
  float speed = 1;                                     // 0 freezes it
  const std::string& State() const { return state_; }  // the last one played
  float Time() const { return time_; }                 // seconds within it
  bool Has(const std::string& state) const;
  Callbacks<std::string> onState;  // the state that begins

  void Enabled() override;
  void Animated() override;
  void Settings(Fields& fields) override;
  void SettingsChanged() override;

 private:
  void Enter(const std::string& state);
  void Fade();
  struct Step {
    float seconds = 0;  // 0: until the next one is played
    std::string next, picture;
    std::optional<Color> color;  // that it fades to
    std::vector<std::pair<float, std::string>> calls;
  };
  std::vector<std::string> states_, looks_, on_, calls_;  // as written
  std::map<std::string, Step> steps_;
  std::map<std::string, std::string> triggers_;
  std::map<std::string, bool> flags_;
  std::string state_;
  float time_ = 0;
  Color before_;
};

// ---- who looks ----

class Camera : public Component, public SceneCamera {
 public:
  float Size() const { return size_; }  // half the height that it sees, in world units
  void SetSize(float size);
  float Aspect() const;                       // width / height of its part of the screen
  const Rect& Part() const { return part_; }  // 0..1 of the screen, from the lower left corner
  void SetPart(const Rect& part);
  const std::shared_ptr<Texture>& Target() const { return target_; }
  void SetTarget(std::shared_ptr<Texture> target);  // draws on that instead of the screen

  Vec2 ToScreen(Vec3 world) const;               // pixels from the lower left corner
  Vec3 ToWorld(Vec2 pixels, float z = 0) const;  // the point of that depth under a place of the screen
  // The object of the nearest collider under a screen point, on that layer or, without one, on those it sees.
  SceneObject* Pick(Vec2 pixels, std::string_view layer = {}) const;

  bool Look(View& view) const override;
  int CameraDepth() const override { return depth_; }
  Color Background() const override { return background_; }
  bool Sees(const SceneObject& object) const override;
  void Settings(Fields& fields) override;

 private:
  View Now() const;
  float size_ = 5;
  Rect part_{0, 0, 1, 1};
  int depth_ = 0;
  Color background_{0, 0, 0, 0};
  std::vector<std::string> layers_;  // empty: all but those of the interface
  std::shared_ptr<Texture> target_;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::BoxShape;
using Engine::Camera;
using Engine::CircleShape;
using Engine::ModelAnimator;
using Engine::PolygonShape;
using Engine::SceneCollider;
using Engine::SceneLine;
using Engine::SceneLook;
using Engine::SceneMesh;
using Engine::ScenePicture;
using Engine::SceneSparks;
using Engine::SceneText;
}  // namespace KorvGame
