#include "app/DeskKeys.h"

#include <ranges>

#include "app/Inspection.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Touch.h"
#include "ui/UIBase.h"

namespace KorvGame::DeskKeys {
namespace {

constexpr const char* kRing = "BuildFunction Panel";  // it has no button of that kind: a tap beside it closes it

void Tap(Vec2 place) {
  if (TouchSystem::IsDown(0)) return;  // the mouse is at work
  TouchSystem::Down(0, place);
  TouchSystem::Up(0, place);
}

}  // namespace

void Escape() {
  const auto windows = OpenWindows();
  for (SceneObject* window : windows | std::views::reverse) {
    auto way = ButtonOf(window, "^(BtnCancel|ButtonCancel|BackBtn)$");
    const bool isQuestion = window->Name().starts_with("MessageBox");
    const bool liesOverScene = !isQuestion && !window->Get<UIFullScreen>() && !window->Get<UIPopup>();
    if (!way && window->Name() == kRing)
      return AppFacade::Instance()->SendNotification(NotifyPublic::HIDE_BUILD_FUNCTION);
    if (!way && liesOverScene) continue;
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
