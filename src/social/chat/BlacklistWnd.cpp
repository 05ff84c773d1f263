// The players whose messages the player doesn't want to read.

#include "core/NotifyPublic.h"
#include "model/social/ChatMgr.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/ChatProxy.h"
#include "model/social/MailMgr.h"
#include "protocol/Chat.pb.h"
#include "social/SelectListWindow.h"
#include "ui/LoopDataHolder.h"
#include "ui/UIUtil.h"
#include "ui/WindowMediator.h"
#include "util/DataUtil.h"

namespace KorvGame {

// A row's record, copied out of the server's response. The tick, IsSelected, comes from the base
// and so stays with the player when the visible row is reused for another index.
struct BlackListData : LoopDataBase {
  int Pid = 0, Power = 0, Icon = 0;
  std::string Name;
};

class BlacklistWnd : public SelectListWindow {
 public:
  void Started() override;
  void OnShow() override;
  void RefreshAtBegin();
  void RefreshAtCurPos();

 private:
  void SelectAll(bool isSelected) override;
  void OnDeleteBtn() override;
};
KORV_COMPONENT(BlacklistWnd)

// Holds the rows. The list comes fresh from the server each time, and the window opens with it.
class BlacklistMediator : public WindowMediator<BlacklistMediator, BlacklistWnd> {
 public:
  BlacklistMediator() {
    On(ChatNotifyPublic::OpenBlackListWnd, &BlacklistMediator::OnOpen);
    On(ChatNotifyPublic::BlackListResp, &BlacklistMediator::OnBlackListResp);
  }
  static LoopDataHolder<BlackListData>& Ldh() {
    HOTFIX();
    return Instance()->_ldh;
  }
  // Sends the request and at once drops whoever ChatMgr no longer counts as ignored. Players it
  // still counts keep their rows until BlackListChange runs DropUnblocked again.
  void Unblock(const std::vector<int>& ids) {
    HOTFIX(this, ids);
    ChatProxy::Instance()->SendRemoveBlackListReq(ids);
    DropUnblocked();
  }
  void OnPreClose() override {
    HOTFIX(this);
    _ldh.Clear();
    WindowMediator::OnPreClose();
  }

 private:
  void OnOpen() {
    HOTFIX(this);
    ChatProxy::Instance()->SendBlackListReq(/*isShowBlackList=*/true);
  }
  void OnBlackListResp(const PB::Proto::BlackListResp& resp) {
    HOTFIX(this, resp);
    // Emptied first, or a second response would list the same players twice.
    _ldh.Clear();
    for (auto& player : resp.players()) {
      auto& row = *_ldh.GetData().emplace_back(std::make_shared<BlackListData>());
      row.Pid = player.id();
      row.Power = player.power();
      row.Icon = player.icon();
      row.Name = player.name();
    }
    // The watch is tied to a successful opening, but the refresh below asks for View() instead, so
    // a response that finds the window open still redraws it.
    if (OpenOnce("Prefabs/UI/Panel/Set/BlackList", UIMgr::Layer::UI))
      Watch(ChatNotifyPublic::BlackListChange, &BlacklistMediator::DropUnblocked);
    if (View()) View()->RefreshAtBegin();
  }
  // The rows are redrawn at once: one that showed a name and held the next player would unblock the wrong one.
  void DropUnblocked() {
    HOTFIX(this);
    // What stays is decided by ChatMgr's state and not by the ids that were sent, so a change made
    // elsewhere, such as from a message's buttons, is followed too.
    std::erase_if(_ldh.GetData(), [](auto& row) { return !ChatMgr::Instance()->IsPlayerIgnored(row->Pid); });
    if (View()) View()->RefreshAtCurPos();
  }

  LoopDataHolder<BlackListData> _ldh;
};
KORV_MEDIATOR(BlacklistMediator)

class BlacklistItem : public SelectListItem {
 public:
  void OnInit() override {
    HOTFIX(this);
    Trans()["removeBtn"].SetText(UIUtil::XLAT("BlackList_Cancel", true));
    Trans()["removeBtn"].SetOnClick({this, &BlacklistItem::OnRemove});
  }
  void InitView(int index) override {
    HOTFIX(this, index);
    const auto data = BlacklistMediator::Ldh().GetDataByIndex(index);
    // An index without a record leaves the row as it is.
    if (!data) return;
    ShowSelection(data->IsSelected);
    Trans()["view/icon"].SetSpriteName(MailMgr::GetHeroIcon(data->Icon));
    Trans()["view/name"].SetText(EscapeMarkup(data->Name));
    Trans()["view/power"].SetText(DataUtil::NumberFormat(data->Power));
  }

 private:
  void OnSelect(bool isSelected) override {
    HOTFIX(this, isSelected);
    // The tick goes into the record, because OnDeleteBtn collects ids from the records and not
    // from the visible rows.
    BlacklistMediator::Ldh().SetSelected(Index(), isSelected);
  }
  void OnClick() override {
    HOTFIX(this);
    if (const auto data = BlacklistMediator::Ldh().GetDataByIndex(Index()); data && data->Pid)
      AppFacade::Instance()->SendNotification(NotifyPublic::SHOW_OTHER_LORD_DETAIL_WIN, data->Pid);
  }
  void OnRemove() {
    HOTFIX(this);
    if (const auto data = BlacklistMediator::Ldh().GetDataByIndex(Index()))
      BlacklistMediator::Instance()->Unblock({data->Pid});
  }
};
KORV_COMPONENT(BlacklistItem)

void BlacklistWnd::Started() {
  HOTFIX(this);
  SelectListWindow::Started();
  // The response replaces the whole list, so there is no further page to pull for; this keeps
  // IsPulled false and the hint hidden.
  isPaged = false;
  SetTitleName("Top/NameLabel", "BlackList");
  Trans()["noMailLabel"].SetText(UIUtil::XLAT("TowerNoInfo"));
  Trans()["loadingGo"].SetText(UIUtil::XLAT("Release_to_get_more"));
}

void BlacklistWnd::OnShow() {
  HOTFIX(this);
  // Refreshes made while the window is inactive are skipped, so it catches up here, at the
  // position where the player left the list.
  RefreshAtCurPos();
}

void BlacklistWnd::RefreshAtBegin() {
  HOTFIX(this);
  if (Object()->ActiveSelf()) ShowRows(int(BlacklistMediator::Ldh().GetData().size()), /*atBegin=*/true);
}

void BlacklistWnd::RefreshAtCurPos() {
  HOTFIX(this);
  if (Object()->ActiveSelf()) ShowRows(int(BlacklistMediator::Ldh().GetData().size()), /*atBegin=*/false);
}

void BlacklistWnd::SelectAll(bool isSelected) {
  HOTFIX(this, isSelected);
  BlacklistMediator::Ldh().SetSelected(isSelected);
}

void BlacklistWnd::OnDeleteBtn() {
  HOTFIX(this);
  // The ids are gathered before anything is sent: Unblock erases from the very list that this loop
  // walks.
  std::vector<int> ids;
  for (auto& row : BlacklistMediator::Ldh().GetData())
    if (row->IsSelected) ids.push_back(row->Pid);
  // Without a tick no request goes out. The box for all is unticked either way, since it would
  // otherwise stay ticked over rows that remain or arrive later.
  if (!ids.empty()) BlacklistMediator::Instance()->Unblock(ids);
  UntickAllBox();
}

}  // namespace KorvGame
