#pragma once
// Buttons, toggles, sliders, bars and text inputs. Their change lists run on a touch and on a set to another value,
// inside that call, and once at start; SetSilently says nothing.

#include <string>

#include "engine/Text.h"
#include "engine/Touch.h"
#include "engine/Widget.h"

namespace KorvGame::Engine {

// Shows whether it can be pressed. It colours its sprite only while disabled and while pressed, and puts back what it
// found, so that code may tint the sprite.
class Button : public Component, public TouchListener {
 public:
  bool IsOn() const { return on_; }
  void SetOn(bool on);  // off: disabled look, no press
  const std::string& NormalSprite() const { return normalSprite_; }
  void SetNormalSprite(const std::string& name);
  Color disabledColor{0.5f, 0.5f, 0.5f, 1};
  Callbacks<> onClick;
  void OnPress(bool down) override;
  void OnClick() override;
  void Settings(Fields& fields) override;
  void Created() override;

 private:
  bool on_ = true, tinted_ = false;
  std::string normalSprite_;
  Color found_;
};

class Toggle : public Component, public TouchListener {
 public:
  bool Value() const { return value_; }
  void SetValue(bool value);
  void SetSilently(bool value);
  int group = 0;          // of toggles with one number only one is on; 0: none
  bool startsOn = false;
  bool canBeNone = false; // the last one of a group may be switched off
  Ref<Widget> mark;       // shown while on
  Callbacks<> onChange;
  static Toggle* Current();               // whose change list is running
  static Toggle* ActiveOf(int group);
  void OnClick() override;
  void Started() override;
  void Settings(Fields& fields) override;
  void Created() override;

 private:
  void Show();
  bool value_ = false, started_ = false;
};

class ProgressBar : public Component {
 public:
  float Value() const { return value_; }  // 0..1
  void SetValue(float value);
  void SetSilently(float value);
  int steps = 0;  // 0: any value
  bool vertical = false, inverted = false;
  Ref<Widget> front, back, thumb;  // the front is filled or stretched; missing ones are found by kind below the bar
  Callbacks<> onChange;
  static ProgressBar* Current();
  void Started() override;
  void Settings(Fields& fields) override;
  void SettingsChanged() override;

 protected:
  void Show();
  float value_ = 1;
  bool started_ = false;
};

// A bar that the finger moves: on the thumb, or anywhere on the track.
class Slider : public ProgressBar, public TouchListener {
 public:
  Callbacks<> onDragFinished;
  void OnPress(bool down) override;
  void OnDrag(Vec2 delta) override;
  void OnDragEnd() override;
  void Settings(Fields& fields) override;

 private:
  void Follow();
};

class Input : public Component, public TouchListener {
 public:
  const std::string& Value() const { return value_; }
  void SetValue(std::string value);
  void SetSilently(std::string value);
  std::string placeholder;
  int limit = 0;  // UTF-16 units; 0: none
  bool digitsOnly = false, manyLines = false, hidden = false;
  Ref<Label> label;  // its own one: windows write and colour it directly
  Color activeColor{1, 1, 1, 1}, idleColor{0.6f, 0.6f, 0.6f, 1};
  Callbacks<> onSubmit, onChange;
  bool IsSelected() const { return selected_; }
  void Submit();
  static Input* Current();
  void OnSelect(bool selected) override;
  void OnPress(bool down) override;
  void OnType(std::string_view text) override;
  void OnKey(std::string_view key) override;
  void Created() override;
  void Updated() override;  // the cursor blinks
  void Settings(Fields& fields) override;

 private:
  void Show();
  std::string value_;
  size_t cursor_ = 0;
  bool selected_ = false;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::Button;
using Engine::Input;
using Engine::ProgressBar;
using Engine::Slider;
using Engine::Toggle;
}  // namespace KorvGame
