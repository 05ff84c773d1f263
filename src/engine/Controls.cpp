/*
 * Turns touches and calls from code into the state, the look and the change lists of buttons,
 * toggles, bars and sliders. Toggles and bars change through Take, which stores the value and
 * updates the look before their own lists run, so a handler already sees the new state. Toggles
 * also share a list of those that exist, by which a group switches its others off. A slider is a
 * bar that takes its value from the current touch.
 */
#include "engine/Controls.h"

namespace KorvGame::Engine {
namespace {

// Whose change list is running: lists run within lists.
Toggle* sToggle = nullptr;
// Puts the earlier toggle back when the scope ends, so Current() is right again after a list that
// ran within another.
struct Running {
  explicit Running(Toggle* now) : before(std::exchange(sToggle, now)) {}
  ~Running() { sToggle = before; }
  Toggle* before;
};

std::vector<Toggle*> sToggles;

// Group numbers count within a window: its own panel and those inside it.
bool SameWindow(const Component* a, const Component* b) {
  // The nearest panel above, or the topmost object where there is none. Two panels side by side
  // keep separate groups even with the same number.
  auto window = [](const Component* c) {
    if (auto* panel = c->Object()->GetAbove<Panel>()) return panel->Object();
    SceneObject* top = c->Object();
    while (top->Parent()) top = top->Parent();
    return top;
  };
  const SceneObject *of = window(a), *other = window(b);
  return of->IsBelow(other) || other->IsBelow(of);
}

// On a slider's thumb that has a touch area of its own.
struct ThumbRelay : Component, TouchListener {
  Slider* Bar() const { return Object()->GetAbove<Slider>(); }
  void OnPress(bool down) override {
    if (auto* bar = Bar(); bar && bar->IsEnabled()) bar->OnPress(down);
  }
  void OnDrag(Vec2 delta) override {
    if (auto* bar = Bar(); bar && bar->IsEnabled()) bar->OnDrag(delta);
  }
};

}  // namespace

// ---- button ----

bool Button::IsOn() const {
  auto* area = Object()->Get<TouchArea>();
  // The touch area decides where there is one; the state counts only without it.
  return area ? area->IsEnabled() : state_ != State::Disabled;
}

void Button::SetOn(bool on) {
  if (auto* area = Object()->Get<TouchArea>()) area->SetEnabled(on);
  SetState(on ? State::Normal : State::Disabled);
}

void Button::SetState(State state) {
  state_ = state;
  auto* widget = Object()->Get<Widget>();
  if (!widget) return;
  widget->SetTint(state == State::Disabled ? disabledColor : state == State::Pressed ? pressedColor : Color{});
}

void Button::OnPress(bool down) {
  if (down && IsOn() && state_ != State::Disabled) SetState(State::Pressed);  // one that only looks off keeps its look
  // Only a pressed look is taken back, so a button disabled during the press stays disabled.
  if (!down && state_ == State::Pressed) SetState(State::Normal);
}

void Button::OnClick() {
  if (IsOn()) onClick();
}

void Button::Created() {
  SetState(IsOn() ? state_ : State::Disabled);
}

void Button::Disabled() {
  if (state_ == State::Pressed) SetState(State::Normal);
}

void Button::Settings(Fields& fields) {
  fields("disabledColor", disabledColor)("pressedColor", pressedColor)("state", state_,
                                                                       {"normal", "hover", "pressed", "disabled"});
}

// ---- toggle ----

Toggle::Toggle() {
  sToggles.push_back(this);
}
Toggle::~Toggle() {
  std::erase(sToggles, this);
}

Toggle* Toggle::Current() {
  return sToggle;
}

void Toggle::SetValue(bool value) {
  Take(value, false);
}
void Toggle::SetSilently(bool value) {
  Take(value, true);
}

void Toggle::Take(bool value, bool silently) {
  if (value == value_) return;
  value_ = value;
  Show();
  if (value && group != 0) {
    // A copy, since the lists that run inside the loop may create or destroy toggles and so change
    // sToggles. This one is already on by then, and those switched off report before it does.
    const std::vector<Ref<Toggle>> now(sToggles.begin(), sToggles.end());
    for (auto& other : now)
      if (other && other != this && other->group == group && SameWindow(this, other.Get()))
        other->Take(false, silently);
  }
  if (!silently) Notify();
}

void Toggle::Notify() {
  const Running now(this);
  onLook();
  onChange();
}

void Toggle::Show() {
  if (mark)
    mark->Object()->SetActive(value_);
  else if (auto* widget = Object()->Get<Widget>())
    widget->SetTint(value_ ? Color{} : Color{0.65f, 0.65f, 0.65f, 1});
}

void Toggle::OnClick() {
  // In a group, a touch on the toggle that is on does nothing, unless canBeNone allows it.
  if (!value_ || group == 0 || canBeNone) SetValue(!value_);
}

void Toggle::Started() {
  Notify();
}

void Toggle::Settings(Fields& fields) {
  fields("value", value_)("group", group)("canBeNone", canBeNone)("mark", mark);
}

// ---- bars ----

bool ProgressBar::Take(float value) {
  value = value > 0 ? std::min(value, 1.f) : 0;  // also when it is no number
  // With 5 steps, 0.6 becomes round(2.4) / 4 = 0.5. Rounding comes before the comparison, so
  // moving within one step reports nothing.
  if (steps > 1) value = std::round(value * (steps - 1)) / (steps - 1);
  if (value == value_) return false;
  value_ = value;
  Show();
  return true;
}

void ProgressBar::SetValue(float value) {
  if (Take(value)) onChange();
}
void ProgressBar::SetSilently(float value) {
  Take(value);
}

const Widget* ProgressBar::Track() const {
  return back ? back.Get() : Object()->Get<Widget>();
}

void ProgressBar::Show() {
  if (auto* picture = dynamic_cast<Sprite*>(front.Get())) {
    picture->SetKind(Sprite::Kind::Filled);
    picture->SetFill(vertical ? Sprite::Fill::Vertical : Sprite::Fill::Horizontal, inverted);
    picture->SetFillAmount(value_);
  }
  const Widget* track = Track();
  if (!thumb || !track || !thumb->Object()->Parent()) return;
  const Rect way = track->LocalRect();
  const float at = inverted ? 1 - value_ : value_;
  // Goes through world space because the thumb needn't hang below the track. On a track from -100
  // to 100, a value of 0.25 stands at -50, inverted at 50.
  const Vec3 world = track->Object()->ToWorld({way.x + way.w * at, way.y + way.h * at});
  const Vec3 there = thumb->Object()->Parent()->ToLocal(world);
  // Only the coordinate along the bar is replaced; the thumb keeps its offset across it.
  Vec3 place = thumb->Object()->LocalPosition();
  (vertical ? place.y : place.x) = vertical ? there.y : there.x;
  thumb->Object()->SetLocalPosition(place);
}

void ProgressBar::Created() {
  // Fills in what the settings left empty, from direct children only. "humb" matches both "Thumb"
  // and "thumb", and such a child never becomes the front.
  for (SceneObject* child : Object()->Children()) {
    auto* sprite = child->Get<Sprite>();
    if (!sprite) continue;
    if (child->Name().find("humb") != std::string::npos) {
      if (!thumb) thumb = sprite;
    } else if (!front && !(back == sprite) && !child->Get<TouchArea>() &&
               child->Name().find("Bg") == std::string::npos) {
      front = sprite;
    }
  }
  // A bar with only a thumb gets no front, so its own picture stays whole as the track.
  if (!front && !thumb) front = Object()->Get<Sprite>();
  Show();
}

void ProgressBar::Settings(Fields& fields) {
  fields("value", value_)("steps", steps)("vertical", vertical)("inverted", inverted);
  fields("front", front)("back", back)("thumb", thumb);
}

void Slider::Created() {
  ProgressBar::Created();
  // A thumb with its own touch area needs the relay to pass presses and drags on to the slider.
  if (thumb && thumb->Object() != Object() && thumb->Object()->Get<TouchArea>())
    thumb->Object()->GetOrAdd<ThumbRelay>();
}

void Slider::OnPress(bool down) {
  if (!down) return onDragFinished();
  // Stays 0 for a touch beside the thumb, whose middle then jumps to the finger. Taken 8 units
  // right of its middle, it keeps that distance and doesn't jump.
  grip_ = 0;
  const Touch* touch = TouchSystem::Current();
  if (thumb && touch) {
    const Vec3 at = thumb->Object()->ToLocal(touch->worldPosition);
    const Rect box = thumb->LocalRect();
    if (box.Contains(at)) grip_ = vertical ? at.y - box.Center().y : at.x - box.Center().x;
  }
  Follow();
}

void Slider::OnDrag(Vec2) {
  Follow();
}

void Slider::Follow() {
  const Touch* touch = TouchSystem::Current();
  const Widget* track = Track();
  if (!touch || !track) return;
  const Vec3 at = track->Object()->ToLocal(touch->worldPosition);
  const Rect way = track->LocalRect();
  // On a track from -100 to 100, a finger at 58 with a grip of 8 gives (58 - 8 + 100) / 200 =
  // 0.75. A finger beyond the ends gives values outside 0..1, which Take limits.
  const float value = vertical ? (at.y - grip_ - way.y) / way.h : (at.x - grip_ - way.x) / way.w;
  SetValue(inverted ? 1 - value : value);
}

}  // namespace KorvGame::Engine
