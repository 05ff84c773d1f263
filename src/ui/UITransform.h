#pragma once
// A window reaches its nodes by path and never builds widgets by hand:
//
//   Trans()[changeBtn].SetOnClick({this, &HarvestPopUp::OnChange});
//   Trans()[titleLbl].SetText(UIUtil::XLAT("GoldMine"));
//
// A path or a widget that isn't there is logged, and what is done to it does nothing.

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Controls.h"
#include "engine/Scroll.h"
#include "ui/UITransEvent.h"
#include "util/ClassName.h"
#include "util/Hotfix.h"

namespace KorvGame {

class LoopTool;
class UICircleScrollView;
class UIShaderSprite;

// What of a kind stands on a node and below it, but for what is switched off there. The window itself may be hidden.
template <class T>
std::vector<T*> SwitchedOn(const SceneObject* node) {
  std::vector<T*> all;
  if (!node) return all;
  for (Component* c : node->Components())
    if (auto* found = dynamic_cast<T*>(c)) all.push_back(found);
  for (const SceneObject* child : node->Children())
    if (child->ActiveSelf())
      for (T* found : SwitchedOn<T>(child)) all.push_back(found);
  return all;
}
template <class T>
T* FirstSwitchedOn(const SceneObject* node) {
  if (!node) return nullptr;
  if (T* own = node->Get<T>()) return own;
  for (const SceneObject* child : node->Children())
    if (T* found = child->ActiveSelf() ? FirstSwitchedOn<T>(child) : nullptr) return found;
  return nullptr;
}

class UITransform {
 public:
  UITransform() = default;
  explicit UITransform(SceneObject* node) : trans_(node) { HOTFIX_CONSTRUCTED(this, node); }

  explicit operator bool() const { return bool(trans_); }
  SceneObject* transform() const;
  void SetTransform(SceneObject* node);
  SceneObject* gameObject() const;
  // A node below this one, looked for every time.
  UITransform operator[](std::string_view path) const;

  // The first component of the kind on the node, else among its active descendants; found once and kept.
  Panel* panel() const;
  LoopTool* loopTool() const;
  Widget* widget() const;
  Grid* grid() const;
  Table* table() const;
  Toggle* toggle() const;
  Button* button() const;
  Label* label() const;
  Input* input() const;
  Sprite* sprite() const;
  UIShaderSprite* shaderSprite() const;
  TextureView* texture() const;
  ScrollView* scrollView() const;
  CenterOnChild* centerOnChild() const;
  UICircleScrollView* circleScrollView() const;
  Slider* slider() const;
  ProgressBar* progressBar() const;
  BoxArea* boxcollider() const;
  RoundArea* sphereCollider() const;
  UITransEvent* uiTransEvent() const;  // added when there is none
  // On the node itself. Whoever needs it says Get, and the log tells of one that isn't there; Find is only a question.
  template <class T>
  T* GetComponent() const {
    HOTFIX(this);
    T* found = FindComponent<T>();
    if (trans_ && !found) LogMissing(ClassName<T>());
    return found;
  }
  template <class T>
  T* FindComponent() const {
    HOTFIX(this);
    return trans_ ? trans_->Get<T>() : nullptr;
  }

  bool activeSelf() const;
  void SetActiveSelf(bool on) const;
  const std::string& text() const;
  void SetText(const std::string& text) const;
  const std::string& spriteName() const;
  void SetSpriteName(const std::string& name) const;
  std::string shaderSpriteName() const;
  void SetShaderSpriteName(const std::string& name) const;
  float progressBarValue() const;
  void SetProgressBarValue(float value) const;
  float sliderValue() const;
  void SetSliderValue(float value) const;
  Color color() const;
  void SetColor(const Color& color) const;
  float alpha() const;
  void SetAlpha(float alpha) const;

  // Each replaces what was bound before.
  void SetOnClick(Action callback) const;
  void SetOnPress(Action callback) const;
  void SetOnRelease(Action callback) const;
  void SetOnSelect(Action callback) const;
  void SetOnDeselect(Action callback) const;
  void AddClickEx(UITransEvent::VoidDeletateEx func, int data) const;
  void SetInputOnSubmit(Action callback) const;
  void SetInputOnChange(Action callback) const;
  void SetToggleOnChange(Action callback) const;
  void SetSliderOnChange(Action callback) const;

 private:
  enum Slot {
    kPanel,
    kLoopTool,
    kWidget,
    kGrid,
    kTable,
    kToggle,
    kButton,
    kLabel,
    kInput,
    kSprite,
    kShaderSprite,
    kTexture,
    kScrollView,
    kCenterOnChild,
    kCircleScrollView,
    kSlider,
    kProgressBar,
    kBoxCollider,
    kSphereCollider,
    kTransEvent,
    kSlots
  };
  template <class T>
  T* Find(Slot slot) const;
  void LogMissing(const std::string& kind) const;

  Ref<SceneObject> trans_;
  mutable std::vector<Ref<Component>> slots_;
};

class UITransContainer {
 public:
  explicit UITransContainer(SceneObject* root) : root_(root) { HOTFIX_CONSTRUCTED(this, root); }
  UITransform& Root();
  // Registers paths ahead; one that is known already is logged.
  void Init(const std::vector<std::string>& paths);
  // An empty wrapper, and a log line, when the path leads nowhere. What was found is kept.
  UITransform& operator[](std::string_view path);
  UITransform* Find(std::string_view path);  // the same, none when there is nothing

 private:
  UITransform root_;
  std::map<std::string, UITransform, std::less<>> transDict_;
};

}  // namespace KorvGame
