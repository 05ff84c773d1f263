/*
 * Lists the login endpoints and switches to the one that is clicked. The mediator opens the window
 * and fills it with the names from LoginServerMgr; a clicked row stores its name there and
 * broadcasts ChangeCurrentServer, upon which the mediator closes the window.
 */
#include "login/ServerListWindow.h"

#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "login/LoginServerMgr.h"
#include "ui/UIMgr.h"
#include "util/ComUtil.h"

namespace KorvGame {

KORV_COMPONENT(ServerListWindow)
KORV_COMPONENT(ServerListItem)
KORV_MEDIATOR(ServerListMediator)

void ServerListWindow::InitItem(const std::vector<std::string>& names) {
  HOTFIX(this, names);
  SceneObject *grid = Trans()[ServerGrid].gameObject(), *item = Trans()[ServerItem].gameObject();
  if (!grid || !item) return;
  // The pattern may itself be a child of the grid; it has to survive, as the new rows are copied
  // from it.
  for (SceneObject* old : grid->Children())
    if (old != item) old->Destroy();
  for (auto& name : names) {
    SceneObject* row = item->Copy();
    row->SetName(name);
    ComUtil::SetParent(row, grid, true);
    auto* server = row->Get<ServerListItem>();
    // A copy without the ServerListItem component stays hidden, since it would have neither name
    // nor click.
    row->SetActive(server);
    if (server) server->Init(name);
  }
  if (Grid* names = Trans()[ServerGrid].grid()) names->Reposition();
}

void ServerListItem::OnInitEvent() {
  HOTFIX(this);
  Trans().Root().SetOnClick({this, &ServerListItem::OnClick});
}

void ServerListItem::Init(const std::string& name) {
  HOTFIX(this, name);
  serverName = name;
  Trans()[ServerLabel].SetText(name);
}

void ServerListItem::OnClick() {
  HOTFIX(this);
  // Before the broadcast, so that whoever hears it already finds the new endpoint in
  // LoginServerMgr.
  LoginServerMgr::SetServerName(serverName);
  GlobalEventMgr::Instance()->Broadcast(ChangeCurrentServer);
}

// ---- when it opens and closes ----

ServerListMediator::ServerListMediator() {
  On(NotifyPublic::SHOW_SERVERLIST_WIN, &ServerListMediator::HandleShow);
}

void ServerListMediator::HandleShow() {
  HOTFIX(this);
  if (!View()) {
    Hold(UIMgr::Instance()->PushUI<ServerListWindow>(GameDefine::UIPathDefine::ServerListPanel, LoadType::Resources,
                                                     UIMgr::Layer::UI));
    // Only together with a new window; a repeated notice just fills the open one again.
    Watch(ServerListItem::ChangeCurrentServer, &ServerListMediator::ChangeCurrentServer);
  }
  if (View()) View()->InitItem(LoginServerMgr::GetServerKeyList());
}

void ServerListMediator::ChangeCurrentServer() {
  HOTFIX(this);
  CloseView();
}

}  // namespace KorvGame
