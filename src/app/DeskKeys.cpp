#include "app/DeskKeys.h"

#include <ranges>

#include "app/Inspection.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Touch.h"
#include "ui/UIBase.h"

namespace KorvGame::DeskKeys {
namespace {

void Tap(Vec2 place) {
  if (TouchSystem::IsDown(0)) return;  // the mouse is at work
  TouchSystem::Down(0, place);
  TouchSystem::Up(0, place);
}

}  // namespace

void Escape() {
  const auto windows = OpenWindows();
  for (SceneObject* window : windows | std::views::reverse) {
    const bool isQuestion = window->Name().starts_with("MessageBox");
    if (!isQuestion && !window->Get<UIFullScreen>() && !window->Get<UIPopup>()) continue;
    auto way = isQuestion ? ButtonOf(window, "^BtnCancel$") : std::nullopt;
    if (!way) way = window->Get<UIFullScreen>() ? LeavingButtonOf(window) : WayOutOf(window);
    if (way) return Tap(*way);
    break;
  }
  App::Get().ReportBack();
}

void Return() {
  const Ref<SceneObject> field = TouchSystem::Selected();
  TouchSystem::Key("Enter");
  if (!field || !field->Get<Input>() || TouchSystem::Selected()) return;
  const auto send = ButtonOf(field->Parent(), "(?i)^send_?btn$");
  if (!send) return;
  Tap(*send);
  if (field && TouchSystem::Hit(MiddleOf(field.Get())) == field.Get()) TouchSystem::Select(field.Get());
}

}  // namespace KorvGame::DeskKeys
