/*
 * Turns the touch calls that reach a node into runs of its callback lists. The handlers go through
 * Execute, which keeps the lists from running inside one another and, except for dragging, asks
 * for an enabled touch area. Clicks pass two more gates first, the interval and the guide, and
 * Receive sends a click by message down the same path.
 */
#include "ui/UITransEvent.h"

#include "engine/Clock.h"
#include "util/Hotfix.h"

namespace KorvGame {

KORV_COMPONENT(UITransEvent)

UITransEvent* UITransEvent::Get(SceneObject* node) {
  HOTFIX(node);
  return node ? node->GetOrAdd<UITransEvent>() : nullptr;
}

UITransEvent* UITransEvent::AddClickEx(VoidDeletateEx func, int data) {
  HOTFIX(this, func, data);
  // There is room for one such callback: a second call replaces the first together with its
  // number.
  _onClickEx = std::move(func);
  exData = data;
  return this;
}

bool UITransEvent::isColliderEnabled() const {
  HOTFIX(this);
  const auto* area = Object()->Get<TouchArea>();
  return area && area->IsEnabled();
}

// A list that runs already is not run again from within; listeners may destroy the node.
void UITransEvent::Execute(const Callbacks<>& list, bool asksCollider) {
  HOTFIX(this, list, asksCollider);
  // _current is shared by all lists of the node, so a click raised from within an onPress listener
  // doesn't run onClick.
  if (_current || (asksCollider && !isColliderEnabled())) return;
  _current = true;
  const Ref<UITransEvent> self = this;
  list();
  if (self) _current = false;
}

void UITransEvent::OnHover(bool over) {
  HOTFIX(this, over);
  Execute(over ? onHover : onHoverOut, true);
}
void UITransEvent::OnPress(bool down) {
  HOTFIX(this, down);
  Execute(down ? onPress : onRelease, true);
}
void UITransEvent::OnSelect(bool selected) {
  HOTFIX(this, selected);
  Execute(selected ? onSelect : onDeselect, true);
}

void UITransEvent::OnClick() {
  HOTFIX(this);
  const double now = Engine::Clock::RealTime();
  if (!(float(now - _onLastClickTime) > _intervalTime)) return;
  // Noted before the guide is asked, so a click it swallows starts the interval as well.
  _onLastClickTime = now;
  if (IsClickUI()) return;
  const Ref<UITransEvent> self = this;
  Execute(onClick, true);
  // self is asked first, because a listener in onClick may have destroyed this component and its
  // members with it.
  if (self && _onClickEx) _onClickEx(Object(), exData);
}

void UITransEvent::OnDoubleClick() {
  HOTFIX(this);
  Execute(onDoubleClick, true);
}
void UITransEvent::OnDrag(Vec2 delta) {
  HOTFIX(this, delta);
  Execute(onDrag, false);
}
void UITransEvent::OnDragStart() {
  HOTFIX(this);
  Execute(onDragStart, false);
}
void UITransEvent::OnDragEnd() {
  HOTFIX(this);
  Execute(onDragEnd, false);
}
void UITransEvent::OnDragOver(SceneObject* other) {
  HOTFIX(this, other);
  Execute(onDragOver, true);
}
void UITransEvent::OnDragOut(SceneObject* other) {
  HOTFIX(this, other);
  Execute(onDragOut, true);
}
void UITransEvent::OnTooltip(bool show) {
  HOTFIX(this, show);
  Execute(onTooltip, true);
}

bool UITransEvent::Receive(std::string_view message) {
  HOTFIX(this, message);
  if (message != "OnClick") return false;
  OnClick();
  return true;
}

}  // namespace KorvGame
