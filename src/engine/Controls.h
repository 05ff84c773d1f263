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
  void SetState(State state);                // the look alone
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
  void SetSilently(bool value);  // before the start: marks the one that starts on
  int group = 0;                 // of a window's toggles with one number only one is on; 0: none
  bool canBeNone = false;        // a touch may switch off the last one of a group
  Ref<Widget> mark;              // shown while on; without one the toggle's own picture is darker while off
  Callbacks<> onChange;
  Callbacks<> onLook;        // before those: for what only follows its looks, and stays when a window sets its handler
  static Toggle* Current();  // whose change list is running
  Toggle();
  ~Toggle() override;
  void OnClick() override;
  void Prepared() override { Show(); }
  void Started() override;
  void Settings(Fields& fields) override;

 private:
  void Take(bool value, bool silently);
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
  // The front is filled up to the value, the thumb stands there, on the way that the back leaves. Missing ones: the
  // thumb goes by its name, the front is the first other picture that takes no touches (for a plain bar, its own), and
  // the bar itself is the back.
  Ref<Widget> front, back, thumb;
  Callbacks<> onChange;
  void Created() override;
  void Started() override { onChange(); }
  void Settings(Fields& fields) override;

 protected:
  bool Take(float value);  // false when it changes nothing
  void Show();
  const Widget* Track() const;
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
  void Follow();    // the finger
  float grip_ = 0;  // how far beside the thumb's middle it was taken
};

// One line of typed text or many. Its own label shows the value, or the placeholder while there is none; windows may
// write and colour that label directly, until the value changes again.
class Input : public Component, public TouchListener {
 public:
  const std::string& Value() const { return value_; }
  void SetValue(std::string value);
  void SetSilently(std::string value);
  const std::string& Placeholder() const { return placeholder_; }
  void SetPlaceholder(std::string text);
  int limit = 0;            // UTF-16 units; 0: none
  bool digitsOnly = false;  // of typed letters, and a minus before them; code may set any text
  bool manyLines = false;
  std::function<std::string(const std::string& value)> spell;  // shows the value with signs in between: "1,250"
  Ref<Label> label;
  Color activeColor{1, 1, 1, 1}, idleColor{0.6f, 0.6f, 0.6f, 1};  // of the value, of the placeholder
  Callbacks<> onSubmit, onChange;
  bool IsSelected() const { return selected_; }
  void Submit() { onSubmit(); }  // the done key
  void OnSelect(bool selected) override;
  void OnPress(bool down) override;
  void OnType(std::string_view text) override;
  void OnKey(std::string_view key) override;
  void Created() override;
  void Updated() override;  // the cursor blinks
  void Disabled() override;
  void Settings(Fields& fields) override;

 private:
  void Replace(size_t from, size_t to, std::string_view text);
  void Show();
  void ShowCursor(bool on);
  std::pair<size_t, size_t> Walk(size_t inValue, size_t inShown) const;
  std::string value_, placeholder_;
  size_t cursor_ = 0;  // before which byte typing goes on
  bool selected_ = false;
  double blinkFrom_ = 0;
};

}  // namespace KorvGame::Engine

namespace KorvGame {
using Engine::Button;
using Engine::Input;
using Engine::ProgressBar;
using Engine::Slider;
using Engine::Toggle;
}  // namespace KorvGame
