// Tells the player about the network: that he waits, what a server has refused, and that the session is over.

#include "config/TableDataMgr.h"
#include "config/TextTables.h"
#include "core/GameDefine.h"
#include "core/Mediator.h"
#include "core/NotifyPublic.h"
#include "login/AccountNotifyPublic.h"
#include "net/NetNotifyPublic.h"
#include "net/NetSocketMgr.h"
#include "net/SocketController.h"
#include "protocol/Session.pb.h"
#include "scenes/LoadingMgr.h"
#include "scenes/SceneMgr.h"
#include "start/NetWorkWindow.h"
#include "ui/LocalizationMgr.h"
#include "ui/MsgBoxBase.h"
#include "ui/UIMgr.h"
#include "ui/UIUtil.h"
#include "util/Debuger.h"

namespace KorvGame {

using Net::SocketController;
using PB::Proto::KickOutPush;

// Turns the network's notifications into states of the window or into message boxes. lost_ links
// the handlers: NetworkErrorTip fills it when a session ends, and it is emptied when the player
// confirms that box or when a wait begins while there is a game socket again. As long as it is
// filled, a new wait brings up the reason instead of the spinner.
class NetWorkMediator : public BaseMediator<NetWorkMediator, NetWorkWindow> {
 public:
  NetWorkMediator();

  void HandleShowWaiting();
  void HandleHideWaiting();
  void HandleShowReconnect(int count);
  void HandleHideReconnect();
  void HandleHeartbeatResp();
  void HandleKickOutPush(const KickOutPush& push);
  void HandleNetErrorCode(int errorCode);
  void HandleNetErrorTips(NetErrorType socketError);

 private:
  void InitView();
  void OnCancelClick();
  void NetworkErrorTip(const std::string& info);
  bool IsTold() const;  // else another box has taken the place of that one

  std::string lost_;  // why there is no session any more
};
KORV_MEDIATOR(NetWorkMediator)

namespace {

// Without these two answers nobody gets into the game.
bool IsWayIn(int replyId) {
  return replyId == PB::Proto::ConnectGameServerResp::ID || replyId == PB::Proto::EnterGameServerResp::ID;
}

}  // namespace

NetWorkMediator::NetWorkMediator() {
  On(NetNotifyPublic::SHOW_WAITING, &NetWorkMediator::HandleShowWaiting);
  On(NetNotifyPublic::HIDE_WAITING, &NetWorkMediator::HandleHideWaiting);
  On(NetNotifyPublic::SHOW_RECONNECT, &NetWorkMediator::HandleShowReconnect);
  On(NetNotifyPublic::HIDE_RECONNECT, &NetWorkMediator::HandleHideReconnect);
  On(NetNotifyPublic::HEART_BEAT_RESP, &NetWorkMediator::HandleHeartbeatResp);
  On(NetNotifyPublic::KICK_OUT_PUSH, &NetWorkMediator::HandleKickOutPush);
  On(NetNotifyPublic::NET_ERROR_CODE, &NetWorkMediator::HandleNetErrorCode);
  On(NetNotifyPublic::NET_ERROR_TIPS, &NetWorkMediator::HandleNetErrorTips);
}

// Makes the window on first need and keeps it for later calls. Pushing it may leave no view, which
// is why the handlers test View() again afterwards.
void NetWorkMediator::InitView() {
  HOTFIX(this);
  if (View()) return;
  SetView(UIMgr::Instance()->PushUI<NetWorkWindow>(GameDefine::UIPathDefine::NetworkPanel, LoadType::Resources,
                                                   UIMgr::Layer::System));
  // Reached only for a newly made window, so each window gets this listener once.
  if (View()) View()->AddListener(NetWorkWindow::OnCancelClick, {this, &NetWorkMediator::OnCancelClick});
}

// ---- waiting ----

void NetWorkMediator::HandleShowWaiting() {
  HOTFIX(this);
  // A game socket means that a new session has begun, so the reason why the last one ended no
  // longer counts.
  if (SocketController::Instance()->GameSocket()) lost_.clear();
  if (!lost_.empty()) {
    // The copy matters: NetworkErrorTip takes a reference and writes to lost_, so without it the
    // parameter and the member would be the same string.
    if (!IsTold()) NetworkErrorTip(std::string(lost_));
    return;
  }
  InitView();
  if (View()) View()->ShowWaiting();
}

void NetWorkMediator::HandleHideWaiting() {
  // Doesn't make a window: if there is none, there is no spinner to hide. HandleHideReconnect does
  // the same.
  HOTFIX(this);
  if (View()) View()->HideWaiting();
}

void NetWorkMediator::HandleShowReconnect(int count) {
  HOTFIX(this, count);
  InitView();
  if (View()) View()->ShowReconnect(count);
}

void NetWorkMediator::HandleHideReconnect() {
  HOTFIX(this);
  if (View()) View()->HideReconnect();
}

void NetWorkMediator::OnCancelClick() {
  HOTFIX(this);
  SocketController::Instance()->CloseReconnect(/*isSuccess=*/false);
  if (View()) UIMgr::Instance()->PopUI(View(), UIMgr::Layer::System);
  // With the view forgotten, the next wait or reconnection makes a new window through InitView.
  SetView(nullptr);
  SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
}

void NetWorkMediator::HandleHeartbeatResp() {
  HOTFIX(this);
  SocketController::Instance()->SetServerTime();
}

// ---- the session is over ----

void NetWorkMediator::HandleKickOutPush(const KickOutPush& push) {
  HOTFIX(this, push);
  constexpr const char* kReasons[] = {"ServerBusy", "ServerMaintenance", "AccountLoginInOtherEquipment",
                                      "IllegalOperation"};
  // Results 1 to 3 pick their own entry, so 2 gives "AccountLoginInOtherEquipment". Any other
  // number, such as 0 or 7, falls back on entry 0, "ServerBusy", and the index stays within the
  // array.
  const int reason = push.result() >= 1 && push.result() <= 3 ? push.result() : 0;
  NetworkErrorTip(UIUtil::XLAT(kReasons[reason]));
}

void NetWorkMediator::HandleNetErrorTips(NetErrorType socketError) {
  HOTFIX(this, socketError);
  switch (socketError) {
    case NetErrorType::ConnectTimeOut:
      return NetworkErrorTip(UIUtil::XLAT("LoginTimeout"));
    case NetErrorType::ReconnectFail:
      return NetworkErrorTip(UIUtil::XLAT("ReconnectFail"));
    case NetErrorType::Disable:
      return NetworkErrorTip(UIUtil::XLAT("Error125"));
    default:
      return NetworkErrorTip(UIUtil::XLAT("NetworkAnomaly"));
  }
}

// The only way on leads through the login, so the box can't be closed otherwise.
void NetWorkMediator::NetworkErrorTip(const std::string& info) {
  HOTFIX(this, info);
  // Noted before the sockets are closed, so that a wait which begins from here on already finds
  // the reason.
  lost_ = info;
  SocketController::Instance()->CloseReconnect(/*isSuccess=*/true);  // else it would log in again behind the box
  SocketController::Instance()->CloseAllSocket();
  UIMgr::Instance()->MsgBox(info, MB::CONFIRM | MB::MODAL).OnConfirm({this, [this] {
                                                                        // Emptied before the login is sent for; otherwise a
                                                                        // wait on the way there, still without a game
                                                                        // socket, would bring the old box back.
                                                                        lost_.clear();
                                                                        SendNotification(
                                                                            NotifyPublic::SHOW_LOGIN_IN_WINDOW);
                                                                      }});
}

// The box is looked up by its path, which other messages use too, so its being open proves
// nothing. Only the same text in its label shows that the player is being told this reason.
bool NetWorkMediator::IsTold() const {
  HOTFIX(this);
  UIBase* box = UIMgr::Instance()->Find(UIFramePath::MsgBoxPathNoTitle);
  return box && box->Trans()[MsgBoxBase::LABEL_MSG].text() == lost_;
}

// ---- refusals ----

void NetWorkMediator::HandleNetErrorCode(int errorCode) {
  HOTFIX(this, errorCode);
  // Zero is success and leaves no trace, while -1 further down is logged but not shown.
  if (errorCode == 0) return;
  const std::string key = TableDataMgr::GetTable<ErrorCodeTable>()->GetContentByID(errorCode);
  // A code without an entry in the table is shown as a number: 1234 gives the translated
  // "ServerError", a colon and 1234.
  const std::string text = key.empty() ? LocalizationMgr::ConcatLanguageText("{0}:{1}", UIUtil::XLAT("ServerError"),
                                                                             std::to_string(errorCode))
                                       : UIUtil::XLAT(key);
  Debuger::LogError("ServerError-> ErrorCode={0} ErrorMsg={1}", errorCode, text);
  if (errorCode == -1) return;
  if (errorCode == int(NetErrorType::Disable)) {
    // Before the game there is nothing behind the box that he could go back to, but the login.
    const bool isOutside = SceneMgr::Instance()->CurrSceneType() == SceneType::Start;
    // Confirm leads to Facebook, and outside the game to the login as well; cancel opens the
    // account server window and takes the loading screen away. isOutside is captured when the box
    // opens, so a later change of scene doesn't alter what confirm does.
    UIMgr::Instance()
        ->MsgBox(text, isOutside ? MB::COMMON_NOCLICKOUT : MB::COMMON, "account_bind_button2", "StartNewGame")
        .OnConfirm({this,
                    [this, isOutside] {
                      SendNotification(NotifyPublic::TO_FACEBOOK);
                      if (isOutside) SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
                    }})
        .OnCancel({this, [this] {
                     UIMgr::Instance()->CloseMarquee();
                     SendNotification(AccountNotifyPublic::SHOW_ACCOUNT_SERVER_WND);
                     LoadingMgr::Instance()->SetUIState(false);
                   }});
  } else if (SceneMgr::Instance()->CurrSceneType() == SceneType::Start &&
             IsWayIn(Net::NetSocketMgr::Instance()->ProtoInfo().ProtoID)) {
    // A refusal here ends the session: the sockets are closed and only the login is left. The
    // branch below merely shows the text and leaves the connection alone.
    NetworkErrorTip(text);
  } else {
    UIMgr::Instance()->MsgBox(text, MB::NO_CANCEL_COMMON);
  }
}

}  // namespace KorvGame
