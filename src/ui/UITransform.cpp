/*
 * Wraps a scene node so that windows can read and change its widgets without checking for null at
 * each step. UITransContainer turns a path into a UITransform and keeps it; the typed getters of
 * UITransform search the node for a component and keep that in slots_; the property and callback
 * methods are built on those getters. A miss at any stage ends in an empty wrapper or a null
 * pointer, on which setters do nothing and readers return a blank or zero value.
 */
#include "ui/UITransform.h"

#include "engine/Log.h"
#include "ui/LoopTool.h"
#include "ui/UICircleScrollView.h"
#include "ui/UIShaderSprite.h"
#include "util/Debuger.h"

namespace KorvGame {
namespace {
// text() and spriteName() return references, so the blank they fall back to must outlive the call.
const std::string kNothing;

// self:Trans():Item("title"):SetText("Lord")
const Script::Expose<UITransContainer> kNodes = Script::Expose<UITransContainer>("Item", &UITransContainer::operator[]);
const Script::Expose<UITransform> kNode =
    Script::Expose<UITransform>("text", &UITransform::text)("SetText", &UITransform::SetText)(
        "activeSelf", &UITransform::activeSelf)("SetActiveSelf", &UITransform::SetActiveSelf)(
        "SetSpriteName", &UITransform::SetSpriteName)("SetOnClick", &UITransform::SetOnClick);
}  // namespace

// A miss is logged only when this wrapper has a node itself. In a chain such as a["x"]["y"] with x
// missing, the first step logs and the second passes the empty wrapper on silently.
UITransform UITransform::operator[](std::string_view path) const {
  HOTFIX(this, path);
  SceneObject* found = trans_ ? trans_->Find(path) : nullptr;
  if (!found && trans_) Engine::Log::Error("Not Find Transform Path=" + std::string(path));
  return UITransform(found);
}

// Looks in the slot first and searches the tree only when that is empty, either because nothing
// was found yet or because the component has been destroyed since. A miss leaves the slot empty,
// so the next call searches and logs again. The vector gets its kSlots entries on first use, which
// keeps wrappers that are never asked for a widget small.
template <class T>
T* UITransform::Find(Slot slot) const {
  HOTFIX(this, slot);
  if (slots_.empty()) slots_.resize(kSlots);
  // The cast relies on each slot being used with one type only; a new getter needs its own entry
  // in Slot, before kSlots.
  if (auto* kept = slots_[slot].Get()) return static_cast<T*>(kept);
  if (!trans_) return nullptr;
  T* found = FirstSwitchedOn<T>(trans_.Get());
  if (!found) LogMissing(Engine::ClassOf<T>().name);
  slots_[slot] = found;
  return found;
}

void UITransform::LogMissing(const std::string& kind) const {
  HOTFIX(this, kind);
  Engine::Log::Error("Trans=" + trans_->FullPath() + " Not Find Compoent " + kind);
}

UITransEvent* UITransform::uiTransEvent() const {
  HOTFIX(this);
  if (slots_.empty()) slots_.resize(kSlots);
  // Unlike the getters below, this takes the node's own component and adds it when there is none;
  // descendants aren't searched. Without a node Get returns null, which the callers check.
  if (!slots_[kTransEvent]) slots_[kTransEvent] = UITransEvent::Get(trans_.Get());
  return static_cast<UITransEvent*>(slots_[kTransEvent].Get());
}

// The typed getters.
#define KORV_WIDGET(Kind, getter, slot) \
  Kind* UITransform::getter() const {   \
    HOTFIX(this);                       \
    return Find<Kind>(slot);            \
  }
// The header only declares LoopTool, UICircleScrollView and UIShaderSprite. The search and the
// cast in Find need the full types, so the getters are defined here, where those headers are
// included.
KORV_WIDGET(Panel, panel, kPanel)
KORV_WIDGET(LoopTool, loopTool, kLoopTool)
KORV_WIDGET(Widget, widget, kWidget)
KORV_WIDGET(Grid, grid, kGrid)
KORV_WIDGET(Table, table, kTable)
KORV_WIDGET(Toggle, toggle, kToggle)
KORV_WIDGET(Button, button, kButton)
KORV_WIDGET(Label, label, kLabel)
KORV_WIDGET(Input, input, kInput)
KORV_WIDGET(Sprite, sprite, kSprite)
KORV_WIDGET(UIShaderSprite, shaderSprite, kShaderSprite)
KORV_WIDGET(TextureView, texture, kTexture)
KORV_WIDGET(ScrollView, scrollView, kScrollView)
KORV_WIDGET(CenterOnChild, centerOnChild, kCenterOnChild)
KORV_WIDGET(UICircleScrollView, circleScrollView, kCircleScrollView)
KORV_WIDGET(Slider, slider, kSlider)
KORV_WIDGET(ProgressBar, progressBar, kProgressBar)
KORV_WIDGET(BoxArea, boxcollider, kBoxCollider)
KORV_WIDGET(RoundArea, sphereCollider, kSphereCollider)

SceneObject* UITransform::transform() const {
  HOTFIX(this);
  return trans_.Get();
}
void UITransform::SetTransform(SceneObject* node) {
  HOTFIX(this, node);
  trans_ = node;
}
SceneObject* UITransform::gameObject() const {
  HOTFIX(this);
  return trans_.Get();
}

bool UITransform::activeSelf() const {
  HOTFIX(this);
  return trans_ && trans_->ActiveSelf();
}
void UITransform::SetActiveSelf(bool on) const {
  HOTFIX(this, on);
  // Compares first, so that setting the state a node already has doesn't reach SetActive.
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
std::string UITransform::shaderSpriteName() const {
  HOTFIX(this);
  const UIShaderSprite* s = shaderSprite();
  return s ? s->SpriteName() : kNothing;
}
void UITransform::SetShaderSpriteName(const std::string& name) const {
  HOTFIX(this, name);
  if (UIShaderSprite* s = shaderSprite()) s->SetSpriteName(name);
}
float UITransform::progressBarValue() const {
  HOTFIX(this);
  const ProgressBar* bar = progressBar();
  // A missing bar reads the same as one that stands at 0; sliderValue and alpha share this.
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
  // Binding creates the UITransEvent when the node has none yet. The setters for inputs, toggles
  // and sliders further down add nothing: without the control the callback is dropped.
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
  // Replaces the extra callback bound before, as UITransEvent holds a single one.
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

UITransform& UITransContainer::Root() {
  HOTFIX(this);
  return root_;
}

void UITransContainer::Init(const std::vector<std::string>& paths) {
  HOTFIX(this, paths);
  for (const std::string& path : paths) {
    // A path that isn't found is not entered, so it can be listed again later without being
    // reported as known.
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
  // An entry whose node has been destroyed counts as false and is looked up afresh. The new
  // wrapper is assigned into the same map entry, and a std::map doesn't move its entries, so
  // pointers handed out earlier stay valid and see the new node.
  if (it != transDict_.end() && it->second) return &it->second;
  // This lookup logs a miss itself when the root is there, so operator[] then writes a second
  // line, whereas Find called directly leaves just the one.
  const UITransform found = root_[path];
  if (!found) return nullptr;
  return &(transDict_[std::string(path)] = found);
}

UITransform& UITransContainer::operator[](std::string_view path) {
  HOTFIX(this, path);
  if (UITransform* found = Find(path)) return *found;
  Debuger::LogError("Trans Node Path Is Null Path=" + std::string(path));
  static UITransform nothing;
  // One object serves the misses of all containers. It is emptied each time, so a node that a
  // caller put into it doesn't turn up at the next miss.
  return nothing = UITransform();
}

}  // namespace KorvGame
