#pragma once
// Buttons, toggles, sliders, bars and text inputs. Their change lists run on a touch and on a set to another value,
// inside that call, and once at start; SetSilently says nothing.

#include <string>

#include "engine/Text.h"
#include "engine/Touch.h"
#include "engine/Widget.h"

namespace KorvGame::Engine {

// Shows whether it can be pressed. Its looks are tints over the sprite's own colour, which belongs to the code.
class Button : public Component, public TouchListener {
 public:
  enum class State { Normal = 0, Pressed = 2, Disabled = 3 };
  bool IsOn() const;    // whether it takes touches
  void SetOn(bool on);  // switches its touch area, and shows it
  State GetState() const { return state_; }
  void SetState(State state);  // the look alone
  const std::string& NormalSprite() const;
  void SetNormalSprite(const std::string& name);
  Color disabledColor{0.5f, 0.5f, 0.5f, 1};  // shown when the state is next set
  Color pressedColor{0.8f, 0.8f, 0.8f, 1};
  Callbacks<> onClick;
  void OnPress(bool down) override;
  void OnClick() override;
  void Disabled() override;
  void Settings(Fields& fields) override;
  void Created() override;

 private:
  State state_ = State::Normal;
};

class Toggle : public Component, public TouchListener {
 public:
  bool Value() const { return value_; }
  void SetValue(bool value);
  void SetSilently(bool value);
  int group = 0;          // of a window's toggles with one number only one is on; 0: none
  bool startsOn = false;
  bool canBeNone = false; // the last one of a group may be switched off
  Ref<Widget> mark;       // shown while on
  Callbacks<> onChange;
  static Toggle* Current();               // whose change list is running
  static Toggle* ActiveOf(int group, const SceneObject* window = nullptr);  // below that object, or anywhere
  void OnClick() override;
  void Started() override;
  void Settings(Fields& fields) override;
  void Created() override;

 private:
  void Show();
  void Notify();
  bool value_ = false;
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
  void Created() override;
  void Started() override;
  void Settings(Fields& fields) override;

 protected:
  bool Take(float value);  // false when it changes nothing
  void Notify();
  void Show();
  float value_ = 1;
};

// A bar that the finger moves: on the thumb, or anywhere on the track.
class Slider : public ProgressBar, public TouchListener {
 public:
  Callbacks<> onDragFinished;
  void Created() override;
  void OnPress(bool down) override;
  void OnDrag(Vec2 delta) override;

 private:
  void Follow();  // the finger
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
