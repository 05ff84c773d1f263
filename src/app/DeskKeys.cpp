/*
 * Turns two desk keys into finger actions: one offers a step back to the windows from the last
 * opened down, the other confirms the selected input.
 */
#include "app/DeskKeys.h"

#include <ranges>

#include "app/Inspection.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Touch.h"
#include "ui/UIBase.h"

namespace KorvGame::DeskKeys {

void Escape() {
  for (SceneObject* window : OpenWindows() | std::views::reverse)
    if (auto* base = window->Get<UIBase>(); base && base->StepBack()) return;
  App::Get().ReportBack();
}

void Return() {
  const Ref<SceneObject> field = TouchSystem::Selected();
  TouchSystem::Key("Enter");
  // A field still selected after Enter hasn't ended its typing.
  if (!field || !field->Get<Input>() || TouchSystem::Selected()) return;
  const auto send = ButtonOf(field->Parent(), "(?i)^send_?btn$");
  if (!send) return;
  UITransEvent::Get(TouchSystem::Hit(*send))->OnClick();
  // Only if the press left the field within reach.
  if (field && TouchSystem::Hit(MiddleOf(field.Get())) == field.Get()) TouchSystem::Select(field.Get());
}

}  // namespace KorvGame::DeskKeys
