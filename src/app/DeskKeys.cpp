#include "app/DeskKeys.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "app/Inspection.h"
#include "core/AppFacade.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Touch.h"
#include "model/map/MapNotifyPublic.h"
#include "ui/UIBase.h"

namespace KorvGame::DeskKeys {
namespace {

// What a tap beside it closes, as it has no button of that kind.
constexpr std::pair<std::string_view, Notice<>> kMenus[] = {
    {"BuildFunction Panel", NotifyPublic::HIDE_BUILD_FUNCTION},
    {"WorldMapPopupMenu Panel", MapNotifyPublic::HideWorldMapPopUpMenuWindow}};

void Tap(Vec2 place) {
  if (TouchSystem::IsDown(0)) return;  // the mouse is at work
  TouchSystem::Cancel(0);  // two keys aren't a double tap
  TouchSystem::Down(0, place);
  TouchSystem::Up(0, place);
  TouchSystem::Cancel(0);
}

}  // namespace

void Escape() {
  const auto windows = OpenWindows();
  for (SceneObject* window : windows | std::views::reverse) {
    auto way = ButtonOf(window, "^(BtnCancel|ButtonCancel|cancelBtn|BackBtn|CampaignBtn)$");
    const bool isQuestion = window->Name().starts_with("MessageBox");
    const bool isWindow = window->Get<UIFullScreen>() || window->Get<UIPopup>() || LeavingButtonOf(window);
    const auto menu = std::ranges::find(kMenus, window->Name(), [](const auto& entry) { return entry.first; });
    if (!way && menu != std::end(kMenus)) return AppFacade::Instance()->SendNotification(menu->second);
    if (!way && !isQuestion && !isWindow) continue;
    if (!way) way = window->Get<UIFullScreen>() ? LeavingButtonOf(window) : WayOutOf(window);
    if (way) return Tap(*way);
    if (isQuestion) break;
    return;  // what lies over it goes by itself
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
