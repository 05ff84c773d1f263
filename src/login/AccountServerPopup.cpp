// Where to begin a new game: the groups of kingdoms on one side, the kingdoms of the chosen one on the other.

#include "core/AppFacade.h"
#include "core/GameDefine.h"
#include "core/GlobalEventMgr.h"
#include "core/NotifyPublic.h"
#include "login/AccountNotifyPublic.h"
#include "login/AccountServerDataMgr.h"
#include "login/LoginModel.h"
#include "login/LoginServerMgr.h"
#include "login/LoginServerProxy.h"
#include "scenes/SceneMgr.h"
#include "ui/ConstColor.h"
#include "ui/LoopTool.h"
#include "ui/PoolRows.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

// A group's tab.
class AccountServerItem : public FindNoder {
 public:
  static constexpr const char* NameLabel = "Name";
  static constexpr const char* Select = "Select";

  void OnInit() override;
  void Destroyed() override;
  void InitView(int group);

 private:
  void OnSelect(int group);
  // Groups start at 0, so -1 matches no choice until InitView has set the tab's group.
  int _group = -1;
};
KORV_COMPONENT(AccountServerItem)

class AccountKingItem : public LoopItem {
 public:
  static constexpr const char* KingName = "Name";
  static constexpr const char* NewKing = "New";
  static constexpr const char* Select = "Select";

  void OnInitEvent() override;
  void Destroyed() override;
  void InitData(std::shared_ptr<AccountServerVO> kingdom);

 private:
  void OnClick();
  void OnSelect(int serverID);
  // Null until InitData brings a kingdom, so the click and select handlers test it first.
  std::shared_ptr<AccountServerVO> _kingdom;
};
KORV_COMPONENT(AccountKingItem)

class AccountServerPopup : public Mediated<UIPopup>, public LoopDataHolder<AccountServerVO> {
 public:
  static constexpr const char* Title = "Bg/Title/Label";
  static constexpr const char* LastLogin = "Bg/LastLogin";
  static constexpr const char* ServerGrid = "Bg/ServerList/ScrollView/Grid";
  static constexpr const char* ServerItem = "Bg/ServerList/ScrollView/Grid/ServerItem";
  static constexpr const char* KingLoopTool = "Bg/KingList/ScrollView/LoopTool";
  // Client-wide.
  static constexpr Notice<int> ServerItemClick{"ServerItemClick"};  // the group
  static constexpr Notice<int> KingItemClick{"KingItemClick"};      // the kingdom's server

  void OnMaskClick() override;
  void InitView();

  bool IsInit = false;  // the tabs stand

 private:
  void InitServerItems();
  void SelectServer(int group);
  void ShowKing(LoopItem* item, int index);
  PoolRows<AccountServerItem> _serverItems;
  // Starts at -1 so that the first SelectServer(0) isn't taken for a repeated choice.
  int _lastServer = -1;
};
KORV_COMPONENT(AccountServerPopup)

// ---- the groups ----

void AccountServerItem::OnInit() {
  HOTFIX(this);
  // The tabs listen to the same notice, so one broadcast lights the chosen tab and resets the
  // others without the window having to know which was lit.
  GlobalEventMgr::Instance()->AddListener(AccountServerPopup::ServerItemClick, {this, &AccountServerItem::OnSelect});
}
void AccountServerItem::Destroyed() {
  HOTFIX(this);
  // This delegate is built anew, so it must name the same object and method as the one in OnInit
  // to match it.
  GlobalEventMgr::Instance()->RemoveListener(AccountServerPopup::ServerItemClick, {this, &AccountServerItem::OnSelect});
}

void AccountServerItem::InitView(int group) {
  HOTFIX(this, group);
  _group = group;
  // Group 0 gets the label for recommended kingdoms, the others their range of ids: group 2 gives
  // 2 * 100 - 99 = 101 to 200.
  Trans()[NameLabel].SetText(group == 0 ? UIUtil::XLAT("Kingdom_Recommend")
                                        : Format(UIUtil::XLAT("Kingdom_No_P2"), group * 100 - 99, group * 100));
}

void AccountServerItem::OnSelect(int group) {
  HOTFIX(this, group);
  Trans()[Select].SetActiveSelf(group == _group);
  Trans()[NameLabel].SetColor(group == _group ? ConstColor::Orange : Color{1, 1, 1, 1});
}

// ---- the kingdoms ----

void AccountKingItem::OnInitEvent() {
  HOTFIX(this);
  Trans().Root().SetOnClick({this, &AccountKingItem::OnClick});
  GlobalEventMgr::Instance()->AddListener(AccountServerPopup::KingItemClick, {this, &AccountKingItem::OnSelect});
}
void AccountKingItem::Destroyed() {
  HOTFIX(this);
  GlobalEventMgr::Instance()->RemoveListener(AccountServerPopup::KingItemClick, {this, &AccountKingItem::OnSelect});
}

void AccountKingItem::InitData(std::shared_ptr<AccountServerVO> kingdom) {
  HOTFIX(this, kingdom);
  _kingdom = std::move(kingdom);
  // The null is stored before this return, so a row without a kingdom ignores clicks and is never
  // marked.
  if (!_kingdom) return;
  Trans()[KingName].SetText(Format(UIUtil::XLAT("Kingdom_No_P1"), _kingdom->KingdomID));
  Trans()[NewKing].SetText(UIUtil::XLAT("Kingdom_New"));
  // Set to on or off at each filling, because the row may have shown another kingdom before.
  Trans()[NewKing].SetActiveSelf(_kingdom->ServerState == ServerState::NEW);
  // A newly filled row starts unmarked; the mark comes with the KingItemClick broadcast.
  Trans()[Select].SetActiveSelf(false);
}

void AccountKingItem::OnSelect(int serverID) {
  HOTFIX(this, serverID);
  Trans()[Select].SetActiveSelf(_kingdom && _kingdom->ServerID == serverID);
}

void AccountKingItem::OnClick() {
  HOTFIX(this);
  if (!_kingdom) return;
  auto refuse = [](const char* why) { UIMgr::Instance()->MsgBox(UIUtil::XLAT(why), MB::NO_CANCEL_COMMON); };
  // The test is on the kingdom's number, not the server's id, and applies to the formal servers
  // only. Elsewhere kingdom 1 can be chosen.
  if (LoginServerMgr::GameServer() == ServerType::Formal && _kingdom->KingdomID == 1)
    return refuse("TestKingdom_NotOpen");
  if (_kingdom->ServerState == ServerState::MAINTAIN) return refuse("Server_Maintenance_Notice");
  // Read before the notice goes out, so the broadcast after it no longer depends on what this row
  // holds.
  const int server = _kingdom->ServerID;
  // AccountMediator::HandleGiveup takes this and asks the player before anything is given up. The
  // row is marked right after, without waiting for the answer.
  AppFacade::Instance()->SendNotification(AccountNotifyPublic::GIVEUP_ACCOUNT_ACTION, server);
  GlobalEventMgr::Instance()->Broadcast(AccountServerPopup::KingItemClick, server);
}

// ---- the window ----

void AccountServerPopup::InitView() {
  HOTFIX(this);
  Trans()[Title].SetText(UIUtil::XLAT("Kingdom_Choose", true, true));
  Trans()[LastLogin].SetText(Format(UIUtil::XLAT("Recent_Landing_P1"), GameServerMgr::GetMyKingdomID()));
  // InitView runs again when another server list arrives. The exchange lets the tabs be built just
  // once, or they would be added a second time.
  if (!std::exchange(IsInit, true)) InitServerItems();
}

void AccountServerPopup::InitServerItems() {
  HOTFIX(this);
  for (int group : AccountServerDataMgr::Instance()->GetServerList()) {
    auto* tab = _serverItems.Add(Trans()[ServerItem], Trans()[ServerGrid]);
    if (!tab) continue;
    tab->InitView(group);
    // The group is captured by value, so the tab keeps its own number after the loop has moved on.
    tab->Trans().Root().SetOnClick({this, [this, group] { SelectServer(group); }});
  }
  if (Grid* grid = Trans()[ServerGrid].grid()) grid->Reposition();
  // Comes after the loop because the broadcast in SelectServer reaches just the tabs that exist by
  // then; a tab added later would miss it.
  if (!_serverItems.Empty()) SelectServer(0);
}

void AccountServerPopup::SelectServer(int group) {
  HOTFIX(this, group);
  // A click on the group that is already open leaves the list as it stands.
  if (group == _lastServer) return;
  GlobalEventMgr::Instance()->Broadcast(ServerItemClick, group);
  const auto* kings = AccountServerDataMgr::Instance()->GetKingList(group);
  // _lastServer keeps its old value here, so a later click on the same group tries again.
  if (!kings) return;
  // The data must be in place before the list is set up, since ShowKing fetches its rows from it
  // by index.
  SetData(kings);
  if (LoopTool* list = Trans()[KingLoopTool].loopTool())
    list->Init(int(kings->size()), {this, &AccountServerPopup::ShowKing});
  _lastServer = group;
}

void AccountServerPopup::ShowKing(LoopItem* item, int index) {
  HOTFIX(this, item, index);
  // A row of another type isn't filled but still gets its index below.
  if (auto* row = dynamic_cast<AccountKingItem*>(item)) row->InitData(GetDataByIndex(index));
  item->Init(index);
}

// Who was shut out of his game and wants no other has only the login behind this window.
void AccountServerPopup::OnMaskClick() {
  HOTFIX(this);
  UIPopup::OnMaskClick();
  // In other scenes the player still has his game behind the window, so the base class's handling
  // is enough.
  if (SceneMgr::Instance()->CurrSceneType() == SceneType::Start)
    AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_LOGIN_IN_WINDOW);
}

// ---- when it opens ----

class AccountServerListMediator : public WindowMediator<AccountServerListMediator, AccountServerPopup> {
 public:
  AccountServerListMediator() {
    On(AccountNotifyPublic::SHOW_ACCOUNT_SERVER_WND, &AccountServerListMediator::HandleShow);
  }

 private:
  void HandleShow() {
    HOTFIX(this);
    // The window opens before the list has been asked for and stays without tabs until
    // OnServerList fills it.
    OpenOnce(GameDefine::UIPathDefine::AccountServerPopup, UIMgr::Layer::UI);
    LoginServerProxy::Instance()->GetServerList(GetServersReq(), {this, &AccountServerListMediator::OnServerList});
  }
  void OnServerList(const GetServersResp* resp) {
    HOTFIX(this, resp);
    // A null or empty reply leaves the servers known so far untouched.
    if (!resp || resp->servers().empty()) return;
    // Comes before InitView, which reads the player's kingdom from GameServerMgr. The player may
    // have closed the window in the meantime, so the view is tested; the servers are renewed
    // either way.
    GameServerMgr::UpdateServers(resp->servers());
    if (View()) View()->InitView();
  }
};
KORV_MEDIATOR(AccountServerListMediator)

}  // namespace KorvGame
