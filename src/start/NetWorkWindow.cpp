/*
 * Switches the spinner and the reconnection panel on and off and broadcasts the cancel click to
 * whoever listens. Outside a reconnection the spinner waits for kPatience; during one it shows at
 * once.
 */
#include "start/NetWorkWindow.h"

#include "net/SocketController.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIUtil.h"
#include "util/TimeDataMgr.h"

namespace KorvGame {

KORV_COMPONENT(NetWorkWindow)

using Net::SocketController;

constexpr float kPatience = 1;  // seconds that a request may take before the spinner shows

void NetWorkWindow::OnInit() {
  HOTFIX(this);
  Trans().Init({Waiting, Reconnect, ReconnectContent, CancelBtn, CancelLabel});
  Trans()[CancelBtn].SetOnClick({this, &NetWorkWindow::Cancel});
  Trans()[CancelLabel].SetText(UIUtil::XLAT("Cancel", /*isBold=*/true));
}

void NetWorkWindow::Cancel() {
  HOTFIX(this);
  Broadcast(OnCancelClick);
}

void NetWorkWindow::ShowWaiting() {
  HOTFIX(this);
  if (SocketController::Instance()->IsReconnect()) return Trans()[Waiting].SetActiveSelf(true);
  _isShowWaiting = true;
  // The flag is read when the time is up, not now: a request answered after 0.4 seconds has
  // cleared it by then, and the spinner stays hidden.
  TimeDataMgr::Instance()->DelayedExecute(kPatience,
                                          {this, [this] { Trans()[Waiting].SetActiveSelf(_isShowWaiting); }});
}

void NetWorkWindow::HideWaiting() {
  HOTFIX(this);
  // While reconnecting, the end of a single request mustn't take the spinner away.
  if (SocketController::Instance()->IsReconnect()) return;
  _isShowWaiting = false;
  Trans()[Waiting].SetActiveSelf(false);
}

void NetWorkWindow::ShowReconnect(int count) {
  HOTFIX(this, count);
  Trans()[Reconnect].SetActiveSelf(true);
  // A count of 2 reads "(2/3)..." after the label; the 3 is fixed text.
  Trans()[ReconnectContent].SetText(
      LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("Reconnection"), Format("({0}/3)...", count)));
}

void NetWorkWindow::HideReconnect() {
  HOTFIX(this);
  Trans()[Reconnect].SetActiveSelf(false);
}

}  // namespace KorvGame
