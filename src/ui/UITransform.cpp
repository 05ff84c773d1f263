#include "ui/UITransform.h"

#include "engine/Log.h"
#include "ui/LoopTool.h"
#include "ui/UICircleScrollView.h"
#include "ui/UIShaderSprite.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"

namespace KorvGame {
namespace {
const std::string kNothing;
}

UITransform UITransform::operator[](std::string_view path) const {
  HOTFIX(this, path);
  SceneObject* found = trans_ ? trans_->Find(path) : nullptr;
  if (!found && trans_) Engine::Log::Error("Not Find Transform Path=" + std::string(path));
  return UITransform(found);
}

template <class T>
T* UITransform::Find(Slot slot) const {
  if (slots_.empty()) slots_.resize(kSlots);
  if (auto* kept = slots_[slot].Get()) return static_cast<T*>(kept);
  if (!trans_) return nullptr;
  T* found = FirstSwitchedOn<T>(trans_.Get());
  if (!found) LogMissing(Engine::ClassOf<T>().name.c_str());
  slots_[slot] = found;
  return found;
}

void UITransform::LogMissing(const char* kind) const {
  Engine::Log::Error("Trans=" + trans_->FullPath() + " Not Find Compoent " + kind);
}

UITransEvent* UITransform::uiTransEvent() const {
  HOTFIX(this);
  if (slots_.empty()) slots_.resize(kSlots);
  if (!slots_[kTransEvent]) slots_[kTransEvent] = UITransEvent::Get(trans_.Get());
  return static_cast<UITransEvent*>(slots_[kTransEvent].Get());
}

LoopTool* UITransform::loopTool() const {
  HOTFIX(this);
  return Find<LoopTool>(kLoopTool);
}

UICircleScrollView* UITransform::circleScrollView() const {
  HOTFIX(this);
  return Find<UICircleScrollView>(kCircleScrollView);
}

UIShaderSprite* UITransform::shaderSprite() const {
  HOTFIX(this);
  return Find<UIShaderSprite>(kShaderSprite);
}
std::string UITransform::shaderSpriteName() const {
  HOTFIX(this);
  const UIShaderSprite* s = shaderSprite();
  return s ? s->SpriteName() : kNothing;
}
void UITransform::SetShaderSpriteName(const std::string& name) const {
  HOTFIX(this, name);
  if (UIShaderSprite* s = shaderSprite()) s->SetSpriteName(name);
}

// The widget kinds that the header names.
template Panel* UITransform::Find<Panel>(Slot) const;
template Widget* UITransform::Find<Widget>(Slot) const;
template Grid* UITransform::Find<Grid>(Slot) const;
template Table* UITransform::Find<Table>(Slot) const;
template Toggle* UITransform::Find<Toggle>(Slot) const;
template Button* UITransform::Find<Button>(Slot) const;
template Label* UITransform::Find<Label>(Slot) const;
template Input* UITransform::Find<Input>(Slot) const;
template Sprite* UITransform::Find<Sprite>(Slot) const;
template TextureView* UITransform::Find<TextureView>(Slot) const;
template ScrollView* UITransform::Find<ScrollView>(Slot) const;
template CenterOnChild* UITransform::Find<CenterOnChild>(Slot) const;
template Slider* UITransform::Find<Slider>(Slot) const;
template ProgressBar* UITransform::Find<ProgressBar>(Slot) const;
template BoxArea* UITransform::Find<BoxArea>(Slot) const;
template RoundArea* UITransform::Find<RoundArea>(Slot) const;

void UITransform::SetActiveSelf(bool on) const {
  HOTFIX(this, on);
  if (trans_ && trans_->ActiveSelf() != on) trans_->SetActive(on);
}

const std::string& UITransform::text() const {
  HOTFIX(this);
  const Label* l = label();
  return l ? l->Text() : kNothing;
}
void UITransform::SetText(const std::string& text) const {
  HOTFIX(this, text);
  if (Label* l = label()) l->SetText(text);
}
const std::string& UITransform::spriteName() const {
  HOTFIX(this);
  const Sprite* s = sprite();
  return s ? s->SpriteName() : kNothing;
}
void UITransform::SetSpriteName(const std::string& name) const {
  HOTFIX(this, name);
  if (Sprite* s = sprite()) s->SetSpriteName(name);
}
float UITransform::progressBarValue() const {
  HOTFIX(this);
  const ProgressBar* bar = progressBar();
  return bar ? bar->Value() : 0;
}
void UITransform::SetProgressBarValue(float value) const {
  HOTFIX(this, value);
  if (ProgressBar* bar = progressBar()) bar->SetValue(value);
}
float UITransform::sliderValue() const {
  HOTFIX(this);
  const Slider* s = slider();
  return s ? s->Value() : 0;
}
void UITransform::SetSliderValue(float value) const {
  HOTFIX(this, value);
  if (Slider* s = slider()) s->SetValue(value);
}
Color UITransform::color() const {
  HOTFIX(this);
  const Widget* w = widget();
  return w ? w->GetColor() : Color{};
}
void UITransform::SetColor(const Color& color) const {
  HOTFIX(this, color);
  if (Widget* w = widget()) w->SetColor(color);
}
float UITransform::alpha() const {
  HOTFIX(this);
  const Widget* w = widget();
  return w ? w->Alpha() : 0;
}
void UITransform::SetAlpha(float alpha) const {
  HOTFIX(this, alpha);
  if (Widget* w = widget()) w->SetAlpha(alpha);
}

void UITransform::SetOnClick(Action callback) const {
  HOTFIX(this, callback);
  if (auto* e = uiTransEvent()) e->onClick.Set(std::move(callback));
}
void UITransform::SetOnPress(Action callback) const {
  HOTFIX(this, callback);
  if (auto* e = uiTransEvent()) e->onPress.Set(std::move(callback));
}
void UITransform::SetOnRelease(Action callback) const {
  HOTFIX(this, callback);
  if (auto* e = uiTransEvent()) e->onRelease.Set(std::move(callback));
}
void UITransform::SetOnSelect(Action callback) const {
  HOTFIX(this, callback);
  if (auto* e = uiTransEvent()) e->onSelect.Set(std::move(callback));
}
void UITransform::SetOnDeselect(Action callback) const {
  HOTFIX(this, callback);
  if (auto* e = uiTransEvent()) e->onDeselect.Set(std::move(callback));
}
void UITransform::AddClickEx(UITransEvent::VoidDeletateEx func, int data) const {
  HOTFIX(this, func, data);
  if (auto* e = uiTransEvent()) e->AddClickEx(std::move(func), data);
}
void UITransform::SetInputOnSubmit(Action callback) const {
  HOTFIX(this, callback);
  if (Input* i = input()) i->onSubmit.Set(std::move(callback));
}
void UITransform::SetInputOnChange(Action callback) const {
  HOTFIX(this, callback);
  if (Input* i = input()) i->onChange.Set(std::move(callback));
}
void UITransform::SetToggleOnChange(Action callback) const {
  HOTFIX(this, callback);
  if (Toggle* t = toggle()) t->onChange.Set(std::move(callback));
}
void UITransform::SetSliderOnChange(Action callback) const {
  HOTFIX(this, callback);
  if (Slider* s = slider()) s->onChange.Set(std::move(callback));
}

void UITransContainer::Init(const std::vector<std::string>& paths) {
  HOTFIX(this, paths);
  for (const std::string& path : paths) {
    if (transDict_.count(path))
      Debuger::LogError("Trans Path Is Exist Path=" + path);
    else
      Find(path);
  }
}

UITransform* UITransContainer::Find(std::string_view path) {
  HOTFIX(this, path);
  if (path.empty()) return nullptr;
  auto it = transDict_.find(path);
  if (it != transDict_.end() && it->second) return &it->second;
  const UITransform found = root_[path];
  if (!found) return nullptr;
  return &(transDict_[std::string(path)] = found);
}

UITransform& UITransContainer::operator[](std::string_view path) {
  HOTFIX(this, path);
  if (UITransform* found = Find(path)) return *found;
  Debuger::LogError("Trans Node Path Is Null Path=" + std::string(path));
  static UITransform nothing;
  return nothing = UITransform();
}

}  // namespace KorvGame
