/*
 * Shows contacts under two tabs with a tick box each, and sends the names of the ticked ones out
 * as a notification. The contacts and their ticks live in the mediator's holder; rows look theirs
 * up by index and write ticks straight back to it. The window only broadcasts what was pressed,
 * and the mediator changes the holder and then has the window redraw.
 */
#include "social/mail/ContactsMediator.h"

#include "model/social/MailNotifyPublic.h"
#include "ui/LoopTool.h"
#include "ui/UIUtil.h"
#include "widgets/Tabs.h"

namespace KorvGame {

KORV_COMPONENT(ContactsWindow)
KORV_MEDIATOR(ContactsMediator)

class ContactsItem : public LoopItem {
 public:
  void OnInit() override;
  void InitView(int index) override;

 private:
  void ShowPortrait(AssetResource& asset);
  LoadTicket portrait_;
};
KORV_COMPONENT(ContactsItem)

void ContactsItem::OnInit() {
  HOTFIX(this);
  // The index is read when the box changes and not when the handler is set, so a reused row ticks
  // the contact it shows now.
  Trans()["selectBox"].SetToggleOnChange(
      {this,
       [this] { ContactsMediator::Instance()->Ldh().SetSelected(Index(), Trans()["selectBox"].toggle()->Value()); }});
}

void ContactsItem::InitView(int index) {
  HOTFIX(this, index);
  const auto contact = ContactsMediator::Instance()->Ldh().GetDataByIndex(index);
  if (!contact) return;
  Trans()["nameLabel"].SetText(EscapeMarkup(contact->name));
  // Set silently, so that drawing a row doesn't count as the player ticking it.
  Trans()["selectBox"].toggle()->SetSilently(contact->IsSelected);
  // Rows are reused while portraits are still loading. Each request renews the ticket, so that a
  // late answer for the previous contact doesn't end up on this one.
  ResourceMgr::Instance()->LoadAsync<Texture>(
      contact->IconUrl, {portrait_.Renew(), [this](AssetResource& asset) { ShowPortrait(asset); }});
}

void ContactsItem::ShowPortrait(AssetResource& asset) {
  HOTFIX(this, asset);
  const auto texture = asset.resObj.As<Texture>();
  texture ? Trans()["iconTexture"].texture()->SetTexture(texture) : Debuger::Log("A contact's portrait is missing");
}

// ---- the window ----

void ContactsWindow::OnInit() {
  HOTFIX(this);
  // Closing and confirming share one handler, so leaving by this button also hands over the ticked
  // names.
  Trans()["Top/closeButton"].SetOnClick({this, &ContactsWindow::OnEnsureBtnClick});
  AddWayOut("Top/closeButton");
  Trans()[ensureBtn.name].SetOnClick({this, &ContactsWindow::OnEnsureBtnClick});
  // The state flips before it is sent: the first press broadcasts true, the second false.
  Trans()[allSelect.name].SetOnClick({this, [this] { Broadcast(allSelect, AllSelectState = !AllSelectState); }});
  Tabs::Bind(Trans()["Toggle/leftTab"], "Contacts_Friends", {this, [this] { Broadcast(switchTab, 1); }});
  Tabs::Bind(Trans()["Toggle/rightTab"], "Alliance", {this, [this] { Broadcast(switchTab, 2); }});
}

void ContactsWindow::Started() {
  HOTFIX(this);
  Trans()["Top/NameLabel"].SetText(UIUtil::XLAT("Contacts", true, true));
  Trans()[allSelect.name].SetText(UIUtil::XLAT("All", true, true));
  Trans()[ensureBtn.name].SetText(UIUtil::XLAT("Confirm", true, true));
  Trans()["emptyLabel"].SetText(UIUtil::XLAT("TowerNoInfo"));
}

void ContactsWindow::RefreshView() {
  HOTFIX(this);
  const int count = int(ContactsMediator::Instance()->Ldh().GetData().size());
  Trans()["emptyLabel"].SetActiveSelf(count == 0);
  // Init runs for a count of 0 too, which takes the previous tab's rows away.
  Trans()["scrollViewBg/scrollView/loopTool"].loopTool()->Init(count);
}

void ContactsWindow::OnEnsureBtnClick() {
  HOTFIX(this);
  // Sent before the window is popped, while the ticks are still there to be read.
  Broadcast(ensureBtn);
  UIMgr::Instance()->PopUI(this, UIMgr::Layer::UI);
}

// ---- its controller ----

ContactsMediator::ContactsMediator() {
  On(MailNotifyPublic::ShowContactsWindow, &ContactsMediator::OpenWindow);
}

LoopDataHolder<ContactsVO>& ContactsMediator::Ldh() {
  HOTFIX(this);
  return _ldh;
}

void ContactsMediator::OpenWindow() {
  HOTFIX(this);
  // If the window isn't opened, the tab and the holder stay as they are.
  if (!OpenOnce("Prefabs/UI/Panel/MailSystem/Contacts Panel", UIMgr::Layer::UI)) return;
  Hear(ContactsWindow::ensureBtn, &ContactsMediator::OnEnsure);
  Hear(ContactsWindow::switchTab, &ContactsMediator::OnSwitchTab);
  // 0 is neither tab, so the call below always gets past the comparison in OnSwitchTab, and a
  // reopened window starts on tab 1 with a cleared holder.
  curTab = 0;
  OnSwitchTab(1);
}

void ContactsMediator::OnSwitchTab(int type) {
  HOTFIX(this, type);
  // Pressing the current tab again changes nothing and so keeps the ticks; going from 1 to 2
  // clears the holder, ticks included.
  if (std::exchange(curTab, type) == type) return;
  _ldh.Clear();
  View()->RefreshView();
}

void ContactsMediator::OnEnsure() {
  HOTFIX(this);
  std::vector<std::string> names;
  for (auto& contact : _ldh.GetData())
    if (contact->IsSelected) names.push_back(contact->name);
  // Sent even when nothing is ticked; the list of names is then empty.
  SendNotification(MailNotifyPublic::SetMailWriteInputNames, names);
}

}  // namespace KorvGame
