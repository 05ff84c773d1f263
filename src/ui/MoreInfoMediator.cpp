/*
 * Connects the more-info notifications with the window. A show opens it if needed and hands it the
 * builder; the window's own broadcasts come back here to close the view, move the camera or return
 * to the building's details.
 */
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "ui/FromAbove.h"
#include "ui/MoreInfoWindow.h"
#include "ui/UIMgr.h"

namespace KorvGame {

class MoreInfoMediator : public BaseMediator<MoreInfoMediator, MoreInfoWindow> {
 public:
  MoreInfoMediator() {
    On(NotifyPublic::SHOW_COMMON_MORE_INFO_WIN, &MoreInfoMediator::HandleShow);
    On(NotifyPublic::CLOSE_COMMON_MORE_INFO_WIN, &MoreInfoMediator::HandleClose);
  }

  void HandleShow(const std::shared_ptr<MoreInfoBuilder>& builder);
  void HandleClose();

 private:
  void OnPreClose(bool isClose);
  void OnBackBtnClick();
};
KORV_MEDIATOR(MoreInfoMediator)

void MoreInfoMediator::HandleShow(const std::shared_ptr<MoreInfoBuilder>& builder) {
  HOTFIX(this, builder);
  if (!View()) {
    if (!Open("Prefabs/UI/Panel/Build/BuildMoreInfo Panel", UIMgr::Layer::UI)) return;
    // Added only when the window is opened, so a second show doesn't register them twice.
    View()->AddListener(MoreInfoWindow::PreClose, {this, &MoreInfoMediator::OnPreClose});
    View()->AddListener(MoreInfoWindow::BackBtnClick, {this, &MoreInfoMediator::OnBackBtnClick});
  }
  View()->SetBuilder(builder);
  View()->InitWindow();
}

void MoreInfoMediator::HandleClose() {
  HOTFIX(this);
  if (!View()) return;
  View()->RemoveListener(MoreInfoWindow::PreClose, {this, &MoreInfoMediator::OnPreClose});
  View()->RemoveListener(MoreInfoWindow::BackBtnClick, {this, &MoreInfoMediator::OnBackBtnClick});
  SetView(nullptr);
}

void MoreInfoMediator::OnPreClose(bool isClose) {
  HOTFIX(this, isClose);
  // Kept beyond HandleClose, which gives up the view. The callback runs last, when the mediator
  // has let go of the window and can open a new one.
  const std::shared_ptr<MoreInfoBuilder> builder = View() ? View()->Builder() : nullptr;
  HandleClose();
  if (isClose) Above::GameCameraMgr::RollBackBuilding();
  if (builder) builder->CloseCallbackFunc();
}

void MoreInfoMediator::OnBackBtnClick() {
  HOTFIX(this);
  if (View() && View()->Builder()) Above::CityMgr::ShowDetail(View()->Builder()->positionID);
}

}  // namespace KorvGame
