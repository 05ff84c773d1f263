#include "login/ServerMaintenanceWindow.h"

#include "core/GameDefine.h"
#include "core/NotifyPublic.h"
#include "engine/App.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/Format.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_COMPONENT(ServerMaintenanceWindow)
KORV_MEDIATOR(ServerMaintenanceMediator)

void ServerMaintenanceWindow::OnInit() {
  HOTFIX(this);
  Trans()[DescLabel].SetText("");
}

void ServerMaintenanceWindow::OnInitEvent() {
  HOTFIX(this);
  Trans()[ConfirmBtn].SetOnClick({this, &ServerMaintenanceWindow::OnConfirm});
}

void ServerMaintenanceWindow::InitView(int seconds) {
  HOTFIX(this, seconds);
  _time = seconds;
  Trans()[TitleLabel].SetText(UIUtil::XLAT("Server_Maintenance_Notice"));
  Trans()[ConfirmLabel].SetText(UIUtil::XLAT("Confirm", true, true));
  _remainTime = UIUtil::XLAT("LeftTime");
  TimeDataMgr::Instance()->OnSecondEvent.Add({this, &ServerMaintenanceWindow::OnSecond});
}

void ServerMaintenanceWindow::OnSecond(int serverTime) {
  HOTFIX(this, serverTime);
  if (_time < 0) return TimeDataMgr::Instance()->OnSecondEvent.Remove({this, &ServerMaintenanceWindow::OnSecond});
  Trans()[DescLabel].SetText(Format("{0} [16EA67]{1}[-]", _remainTime, DataUtil::SecondsFormat(_time, true)));
  --_time;
}

void ServerMaintenanceWindow::OnConfirm() {
  HOTFIX(this);
  App::Get().Quit();
}

// A tap beside it doesn't close it.
void ServerMaintenanceWindow::OnMaskClick() {
  HOTFIX(this);
}

void ServerMaintenanceWindow::OnPreClose() {
  HOTFIX(this);
  UIPopup::OnPreClose();
  Broadcast(PreClose);
  TimeDataMgr::Instance()->OnSecondEvent.Remove({this, &ServerMaintenanceWindow::OnSecond});
}

// ---- when it opens ----

ServerMaintenanceMediator::ServerMaintenanceMediator() {
  On(NotifyPublic::SHOW_SERVERMAINTENANCE, &ServerMaintenanceMediator::HandleShow);
  HOTFIX_CONSTRUCTED(this);
}

void ServerMaintenanceMediator::HandleShow(int seconds) {
  HOTFIX(this, seconds);
  if (View()) return;
  if (!Open(GameDefine::UIPathDefine::ServerMaintenancePanel, UIMgr::Layer::System)) return;
  View()->AddListener(ServerMaintenanceWindow::PreClose, {this, &ServerMaintenanceMediator::OnPreClose});
  View()->InitView(seconds);
}

void ServerMaintenanceMediator::OnPreClose() {
  HOTFIX(this);
  View()->RemoveListener(ServerMaintenanceWindow::PreClose, {this, &ServerMaintenanceMediator::OnPreClose});
  SetView(nullptr);
}

}  // namespace KorvGame
