#pragma once
// What a node's touches do. Clicks that follow the last accepted one too soon are passed over.

#include "engine/Touch.h"
#include "util/Hotfix.h"

namespace KorvGame {

class UITransEvent : public Component, public TouchListener {
 public:
  using VoidDeletateEx = Delegate<void(SceneObject*, int)>;

  static UITransEvent* Get(SceneObject* node);  // added when there is none

  int exData = 0;
  // An extra click callback with a number; runs after the click list, also when that was refused.
  UITransEvent* AddClickEx(VoidDeletateEx func, int data);
  float IntervalTime() const {
    HOTFIX(this);
    return _intervalTime;
  }
  void SetIntervalTime(float seconds) {
    HOTFIX(this, seconds);
    _intervalTime = seconds;
  }
  bool isColliderEnabled() const;

  Callbacks<> onHover, onHoverOut, onPress, onRelease, onSelect, onDeselect, onClick, onDoubleClick, onDragStart,
      onDragEnd, onDragOver, onDragOut, onDrag, onTooltip;

  void OnHover(bool over) override;
  void OnPress(bool down) override;
  void OnSelect(bool selected) override;
  void OnClick() override;
  void OnDoubleClick() override;
  void OnDrag(Vec2 delta) override;
  void OnDragStart() override;
  void OnDragEnd() override;
  void OnDragOver(SceneObject* other) override;
  void OnDragOut(SceneObject* other) override;
  void OnTooltip(bool show) override;
  bool Receive(std::string_view message) override;  // "OnClick" and its like, as the guide sends them

  // Whether the newbie guide swallows a click; asked for every one that came in time.
  static inline Delegate<bool()> IsClickUI;

 private:
  void Execute(const Callbacks<>& list, bool asksCollider);
  VoidDeletateEx _onClickEx;
  bool _current = false;  // one of this node's lists is running
  double _onLastClickTime = 0;
  float _intervalTime = 0.5f;
};

}  // namespace KorvGame
