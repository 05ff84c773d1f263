#pragma once
// A screen of 720 x 1280 pixels with one panel, and a finger. Places are units from the screen's middle.

#include "../HeadlessApp.h"
#include "engine/Touch.h"
#include "engine/Widget.h"

namespace KorvGame {

class Interface : public HeadlessApp {
 protected:
  Interface() {
    root = SceneObject::New("UI Root");
    root->SetLocalScale(Vec3(1, 1, 1) * (2 / 1280.f));
    root->Add<Panel>();
  }

  static Widget* Plain(const char* name, SceneObject* parent, Vec3 at, int width, int height, int depth = 0) {
    auto* widget = SceneObject::New(name, parent)->Add<Widget>();
    widget->Object()->SetLocalPosition(at);
    widget->SetSize(width, height);
    widget->SetDepth(depth);
    return widget;
  }
  // A widget that takes touches.
  static SceneObject* Area(const char* name, SceneObject* parent, Vec3 at, int width, int height, int depth = 0) {
    SceneObject* o = Plain(name, parent, at, width, height, depth)->Object();
    o->Add<BoxArea>()->followsWidget = true;
    return o;
  }

  static Vec2 Pixel(Vec2 at) { return {360 + at.x, 640 + at.y}; }
  static SceneObject* Hit(Vec2 at) { return TouchSystem::Hit(Pixel(at)); }
  void Down(Vec2 at) { TouchSystem::Down(0, Pixel(at)); }
  void Move(Vec2 at) { TouchSystem::Move(0, Pixel(at)); }
  void Up(Vec2 at) { TouchSystem::Up(0, Pixel(at)); }
  void Tap(Vec2 at) { Down(at), Frames(), Up(at), Frames(); }
  // A finger that moves and then rests, so that nothing goes on by itself.
  void Drag(Vec2 from, Vec2 to, bool lift = true) {
    Down(from);
    for (int i = 1; i <= 10; ++i) Move(from + (to - from) * (i / 10.f)), Frames();
    Frames(60);
    if (lift) Up(to);
  }

  SceneObject* root;
};

}  // namespace KorvGame
