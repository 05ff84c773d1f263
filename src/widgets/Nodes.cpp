/*
 * Helpers that act on nodes directly and keep no state of their own. They check for the node or
 * component first, so windows whose prefabs lack one can call them as well.
 */
#include "widgets/Nodes.h"

#include "engine/Touch.h"

namespace KorvGame::Nodes {

void OnEveryTap(const UITransform& button, Action step) {
  HOTFIX(button, step);
  button.SetOnClick(std::move(step));
  // With no waiting time between clicks, quick taps in a row all count.
  if (button) button.uiTransEvent()->SetIntervalTime(0);
}

void MoveSlider(const UITransform& slider, float value) {
  HOTFIX(slider, value);
  if (auto* bar = slider.GetComponent<Slider>()) bar->SetSilently(value);
}

void LayOut(const UITransform& gridOrTable) {
  HOTFIX(gridOrTable);
  // Grids and tables are both found as ChildLayout. One that is switched off is passed over, so
  // show the list before laying it out.
  if (auto* layout = FirstSwitchedOn<Engine::ChildLayout>(gridOrTable.gameObject())) layout->Reposition();
}

void ScrollToStart(const UITransform& view) {
  HOTFIX(view);
  auto* scroll = FirstSwitchedOn<ScrollView>(view.gameObject());
  if (!scroll) return;
  scroll->UpdateBounds();
  scroll->ResetPosition();
}

void ShowFromStart(const UITransform& gridOrTable, const UITransform& view) {
  HOTFIX(gridOrTable, view);
  // Layout comes first, because the scroll bounds are taken from where the children stand.
  LayOut(gridOrTable);
  ScrollToStart(view);
}

void Turn(const UITransform& arrow, float degrees) {
  HOTFIX(arrow, degrees);
  // Sets the angle rather than adding to it, so repeating a call changes nothing.
  if (arrow) arrow.gameObject()->SetLocalRotation({0, 0, degrees});
}

void SideBySide(const UITransform& left, const UITransform& right) {
  HOTFIX(left, right);
  constexpr float kGap = 24;
  // Widths of 200 and 160 put the centres at -112 and 92, which leaves 24 between the buttons, 12
  // on each side of the middle.
  const bool areBoth = left.activeSelf() && right.activeSelf();
  for (auto [button, side] : {std::pair(&left, -1), {&right, 1}})
    if (const Widget* widget = button->widget())
      button->gameObject()->SetLocalPosition(
          {areBoth ? side * (float(widget->Width()) + kGap) / 2 : 0, button->gameObject()->LocalPosition().y});
}

void FitTouchArea(const UITransform& list, std::string_view leaveOut) {
  HOTFIX(list, leaveOut);
  auto* area = list.GetComponent<BoxArea>();
  if (!area) return;
  // Measured once, so call this again whenever the list's contents change.
  const Bounds bounds = WidgetBounds(list.gameObject(), nullptr, leaveOut);
  area->followsWidget = false;
  area->center = bounds.Center();
  area->size = bounds.Size();
}

SceneObject* Copy(const UITransform& pattern, const UITransform& parent) {
  HOTFIX(pattern, parent);
  if (!pattern || !parent) return nullptr;
  SceneObject* copy = pattern.gameObject()->Copy(parent.gameObject());
  ComUtil::AttachIdentity(parent.gameObject(), copy);
  // The pattern is switched off, and so its copy is too until this.
  copy->SetActive(true);
  return copy;
}

}  // namespace KorvGame::Nodes
