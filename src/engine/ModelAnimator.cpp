/*
 * Plays named states on a picture: each may swap the sprite, fade the colour, send messages at set
 * times and lead on to a next state. SettingsChanged turns lists of colon-separated texts into
 * steps and triggers, and has to run before a state can have any effect on the picture. Play, the
 * triggers and the flags all come to Enter, which restarts the clock; Animated then moves that
 * clock on and does what has fallen due.
 */
#include <cstdlib>

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/SceneParts.h"
#include "engine/Widget.h"

namespace KorvGame::Engine {
namespace {

std::vector<std::string> Parts(const std::string& text) {
  std::vector<std::string> parts(1);
  for (char c : text)
    if (c == ':')
      parts.emplace_back();
    else
      parts.back() += c;
  // Missing parts become empty: "idle:2" gives idle, 2 and an empty next state, so callers may
  // read three parts unchecked.
  parts.resize(std::max<size_t>(parts.size(), 3));
  return parts;
}

float Number(const std::string& text) {
  return std::strtof(text.c_str(), nullptr);
}

// What the animated object shows: a picture of the scene or of a window.
template <class F>
void OnPicture(SceneObject* object, F&& act) {
  if (auto* picture = object->GetBelow<ScenePicture>(true))
    act(*picture);
  else if (auto* sprite = object->GetBelow<Sprite>(true))
    act(*sprite);
}

}  // namespace

void ModelAnimator::SettingsChanged() {
  steps_.clear(), triggers_.clear();
  for (auto& text : states_) {
    const auto p = Parts(text);
    steps_[p[0]].seconds = Number(p[1]), steps_[p[0]].next = p[2];
  }
  for (auto& text : looks_) {
    const auto p = Parts(text);
    Step& step = steps_[p[0]];
    if (p[1].starts_with('#'))
      step.color = Color::Read(p[1].substr(1));
    else
      step.picture = p[1];
  }
  for (auto& text : on_) {
    const auto p = Parts(text);
    triggers_[p[0]] = p[1];
  }
  for (auto& text : calls_) {
    const auto p = Parts(text);
    steps_[p[0]].calls.emplace_back(Number(p[1]), p[2]);
  }
}

void ModelAnimator::Settings(Fields& fields) {
  fields("states", states_)("looks", looks_)("on", on_)("calls", calls_)("speed", speed);
}

bool ModelAnimator::Has(const std::string& state) const {
  return steps_.empty() || steps_.count(state);
}

void ModelAnimator::Enabled() {
  if (!states_.empty()) Enter(Parts(states_[0])[0]);
}

void ModelAnimator::Play(const std::string& state) {
  if (!Has(state)) Log::Warning(Object()->FullPath() + " has no state " + state);
  // An unknown state is entered all the same: onState is told, while the picture stays as it was.
  Enter(state);
}

// Flat pictures have nothing between two poses: the new state simply begins.
void ModelAnimator::CrossFade(const std::string& state, float) {
  Play(state);
}

void ModelAnimator::Enter(const std::string& state) {
  state_ = state, time_ = 0;
  if (auto it = steps_.find(state); it != steps_.end()) {
    const Step& step = it->second;
    OnPicture(Object(), [&](auto& picture) {
      // A timed fade starts from the colour shown at this moment, so entering amid another fade
      // makes no jump.
      before_ = picture.GetColor();
      if (!step.picture.empty()) picture.SetSpriteName(step.picture);
    });
    Fade();
  }
  onState(state);
}

void ModelAnimator::SetTrigger(const std::string& name) {
  if (auto it = triggers_.find(name); it != triggers_.end())
    Play(it->second);
  else if (steps_.count(name))
    Play(name);
}

void ModelAnimator::SetBool(const std::string& name, bool on) {
  // A flag not seen before counts as off, so switching it off first does nothing.
  if (std::exchange(flags_[name], on) == on) return;
  auto it = triggers_.find(name);
  if (it == triggers_.end()) return;
  if (on)
    Play(it->second);
  else if (state_ == it->second)
    Enabled();
}

bool ModelAnimator::GetBool(const std::string& name) const {
  auto it = flags_.find(name);
  return it != flags_.end() && it->second;
}

void ModelAnimator::Fade() {
  auto it = steps_.find(state_);
  if (it == steps_.end() || !it->second.color) return;
  const Step& step = it->second;
  const float part = step.seconds > 0 ? Clamp01(time_ / step.seconds) : 1;
  OnPicture(Object(), [&](auto& picture) { picture.SetColor(Lerp(before_, *step.color, part)); });
}

void ModelAnimator::Animated() {
  const float from = time_;
  time_ += Clock::FrameTime() * speed;
  auto it = steps_.find(state_);
  if (it == steps_.end() || from == time_) return;
  const Step step = it->second;  // a call may play another state
  if (from < step.seconds) Fade();
  const std::string playing = state_;
  // The span takes its start but not its end: a frame from 0.4 to 0.5 leaves a call at 0.5 to the
  // next one, so none is sent twice.
  for (auto& [when, message] : step.calls)
    if (when >= from && when < time_) Object()->Deliver(message);
  // A state restarted by a message has its time back at 0, and a changed one fails the name test,
  // so neither is led on from here.
  if (step.seconds > 0 && time_ >= step.seconds && !step.next.empty() && state_ == playing) Enter(step.next);
}

KORV_COMPONENT(ModelAnimator)

}  // namespace KorvGame::Engine
