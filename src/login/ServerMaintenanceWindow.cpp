/*
 * Shows a closing notice that counts down to a given end and whose button quits the game. A
 * SHOW_SERVERMAINTENANCE notice brings the seconds to the mediator, which opens the window on the
 * system layer and passes them to InitView. InitView writes the fixed texts and starts the
 * countdown, which then rewrites the description through OnSecond.
 */
#include "login/ServerMaintenanceWindow.h"

#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/Format.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "util/Whole.h"

namespace KorvGame {

KORV_COMPONENT(ServerMaintenanceWindow)
KORV_MEDIATOR(ServerMaintenanceMediator)

void ServerMaintenanceWindow::OnInit() {
  HOTFIX(this);
  // InitView leaves this label alone when the time is unknown, so it has to start out blank.
  Trans()[DescLabel].SetText("");
}

void ServerMaintenanceWindow::OnInitEvent() {
  HOTFIX(this);
  Trans()[ConfirmBtn].SetOnClick({this, &ServerMaintenanceWindow::OnConfirm});
}

void ServerMaintenanceWindow::InitView(int seconds) {
  HOTFIX(this, seconds);
  Trans()[TitleLabel].SetText(UIUtil::XLAT("Server_Maintenance_Notice"));
  Trans()[ConfirmLabel].SetText(UIUtil::XLAT("Confirm", true, true));
  // Kept in a field because OnSecond needs it at every tick, and set before the countdown starts
  // so that it is there for the first one.
  _remainTime = StrUtil::Trim(UIUtil::XLAT("LeftTime"));
  if (seconds < 0) return;  // nobody knows when
  // The countdown takes an end on the server's clock, not a length: at server time 1000, 600
  // seconds give 1600. Adding in 64 bits keeps the sum from overflowing an int before Whole gets
  // it.
  _time.Start(Whole(int64_t(TimeDataMgr::Instance()->ServerTime()) + seconds),
              {this, &ServerMaintenanceWindow::OnSecond});
}

void ServerMaintenanceWindow::OnSecond(int left) {
  HOTFIX(this, left);
  Trans()[DescLabel].SetText(Format("{0} [16EA67]{1}[-]", _remainTime, DataUtil::SecondsFormat(left, true)));
}

void ServerMaintenanceWindow::OnConfirm() {
  HOTFIX(this);
  App::Get().Quit();
}

// A tap beside it doesn't close it.
void ServerMaintenanceWindow::OnMaskClick() {
  HOTFIX(this);
}

// ---- when it opens ----

ServerMaintenanceMediator::ServerMaintenanceMediator() {
  On(NotifyPublic::SHOW_SERVERMAINTENANCE, &ServerMaintenanceMediator::HandleShow);
}

void ServerMaintenanceMediator::HandleShow(int seconds) {
  HOTFIX(this, seconds);
  // The seconds reach the window only if OpenOnce returns true; otherwise they are dropped.
  if (OpenOnce(GameDefine::UIPathDefine::ServerMaintenancePanel, UIMgr::Layer::System)) View()->InitView(seconds);
}

}  // namespace KorvGame
