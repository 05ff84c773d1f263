/*
 * Shows one mail folder as a list with ticks, and fetches, opens, collects and deletes its mails.
 * Rows and window draw from the mediator's holder, which ResetLDH refills from the folder in
 * MailDataCenter before each refresh by the mediator. Opening a folder draws it at once if its
 * mails have been fetched before, and otherwise requests the first page and waits for a refresh.
 * The category ties these steps together: it is set once the window has opened and goes back to -1
 * on closing.
 */
#include "social/mail/MailEntryMediator.h"

#include "config/ScoutTables.h"
#include "model/social/FromAbove.h"
#include "model/social/MailDataCenter.h"
#include "model/social/MailMgr.h"
#include "model/social/MailProxy.h"
#include "net/NetNotifyPublic.h"
#include "protocol/MailRecords.pb.h"
#include "ui/UIUtil.h"
#include "util/DataUtil.h"
#include "util/GameExtensions.h"

namespace KorvGame {

KORV_COMPONENT(MailEntryWindow)
KORV_MEDIATOR(MailEntryMediator)
KORV_FILLS(MailEntryMediator, CurCategory)
KORV_FILLS(MailEntryMediator, RefreshAtBegin)
KORV_FILLS(MailEntryMediator, RefreshAtCurPos)

// ---- one row ----

class MailLoopItem : public SelectListItem {
 public:
  void InitView(int index) override;
  void HideDot(bool hide);
  void HideGiftIcon(bool hide);
  void ShowMarked(bool isMarked);

 private:
  void OnSelect(bool isSelected) override;
  void OnClick() override;
};
KORV_COMPONENT(MailLoopItem)

void MailLoopItem::InitView(int index) {
  HOTFIX(this, index);
  const MailBasePtr vo = MailEntryMediator::Instance()->Ldh().GetDataByIndex(index);
  if (!vo) return;
  ShowSelection(vo->IsSelected);
  // Exactly one of the two icons is visible. Both are set on each draw, because the row may have
  // shown the other kind of mail before.
  Trans()["view/frame/PlayerIcon"].SetActiveSelf(vo->IsPlayerMail());
  Trans()["view/frame/type_icon"].SetActiveSelf(!vo->IsPlayerMail());
  if (vo->IsPlayerMail())
    Trans()["view/frame/PlayerIcon"].SetSpriteName(MailMgr::GetHeroIcon(vo->mail()->from_user_icon()));
  else
    Trans()["view/frame/type_icon"].SetSpriteName(vo->Icon.empty() ? "1" : vo->Icon);
  const UITransform& subText = Trans()["view/SubTxt"];
  Trans()["view/MainTxt"].SetText(vo->MainText());
  // The colour is added last, so its tags are not part of the text that is fitted to the label.
  subText.SetText(ToColor(UIUtil::GetRestrictedString(vo->SubText(), subText.label()), "341f08"));
  Trans()["time"].SetText(DataUtil::GetTimeConvert1(vo->mail()->send_time()));
  HideDot(vo->GetReaded());
  HideGiftIcon(!vo->CanRecieve());
  ShowMarked(vo->ClientMarked);
  // This names the scene object and is not a text on the row: Y_ for a read mail, N_ for an unread
  // one, then the title key from the config or a default.
  Object()->SetName((vo->GetReaded() ? "Y_" : "N_") + (vo->Cfg ? vo->Cfg->title() : "Mail_Default_Title"));
}

void MailLoopItem::HideDot(bool hide) {
  HOTFIX(this, hide);
  Trans()["view/frame/dot"].SetActiveSelf(!hide);
}

void MailLoopItem::HideGiftIcon(bool hide) {
  HOTFIX(this, hide);
  Trans()["attachIcon"].SetActiveSelf(!hide);
}

void MailLoopItem::ShowMarked(bool isMarked) {
  HOTFIX(this, isMarked);
  Trans()["enter"].SetActiveSelf(isMarked);
}

void MailLoopItem::OnSelect(bool isSelected) {
  HOTFIX(this, isSelected);
  MailEntryMediator::Instance()->Ldh().SetSelected(Index(), isSelected);
}

void MailLoopItem::OnClick() {
  HOTFIX(this);
  // The dot is hidden here because OnItemClick itself redraws no rows.
  HideDot(true);
  MailEntryMediator::Instance()->OnItemClick(Index());
}

// ---- the window ----

void MailEntryWindow::OnInitEvent() {
  HOTFIX(this);
  // One button for two things: OnMultiCollect marks mails as read and also asks for their
  // attachments.
  Trans()["CtrlPanel/off/allReadBtn"].SetOnClick([] { MailEntryMediator::Instance()->OnMultiCollect(); });
}

void MailEntryWindow::Started() {
  HOTFIX(this);
  SelectListWindow::Started();
  Trans()["CtrlPanel/off/allReadBtn"].SetText(UIUtil::XLAT("MarkReaded", true, true));
  Trans()["loadingGo"].SetText(UIUtil::XLAT("Release_to_get_more"));
}

void MailEntryWindow::SetTitle(int category) {
  HOTFIX(this, category);
  SetTitleName("Top/NameLabel", MailConfig::GetCategoryNameConfig(category));
}

void MailEntryWindow::OnShow() {
  HOTFIX(this);
  // Refreshes are skipped while the window is inactive, so the list is redrawn when it shows
  // again. Before the first page there is nothing to draw, and an empty list would wrongly look
  // like an empty folder.
  if (hasList_) RefreshAtCurPos();
}

void MailEntryWindow::RefreshAtBegin() {
  HOTFIX(this);
  // Set even if the window is inactive and draws nothing now, since OnShow relies on it to catch
  // up.
  hasList_ = true;
  // Replaces the text that ShowRefused may have put there after a failed attempt.
  Trans()["noMailLabel"].SetText(UIUtil::XLAT("NoMail_Message"));
  if (Object()->ActiveSelf()) ShowRows(int(MailEntryMediator::Instance()->Ldh().GetData().size()), /*atBegin=*/true);
}

void MailEntryWindow::RefreshAtCurPos() {
  HOTFIX(this);
  if (Object()->ActiveSelf()) ShowRows(int(MailEntryMediator::Instance()->Ldh().GetData().size()), /*atBegin=*/false);
}

// Of a first page; he may pull for it again.
void MailEntryWindow::ShowRefused() {
  HOTFIX(this);
  // Once a list is shown, a later page that fails leaves it as it is.
  if (hasList_) return;
  Trans()["noMailLabel"].SetText(UIUtil::XLAT("Mail_Not_Fetched"));
  ShowRows(0, /*atBegin=*/true);
}

void MailEntryWindow::SelectAll(bool isSelected) {
  HOTFIX(this, isSelected);
  MailEntryMediator::Instance()->Ldh().SetSelected(isSelected);
}

void MailEntryWindow::OnDeleteBtn() {
  HOTFIX(this);
  // Nothing is deleted before the player confirms. The ticks are cleared only after OnMultiDelete,
  // which reads them to find the mails.
  UIMgr::Instance()->MsgBox(UIUtil::XLAT("Mail_Delete_Tips")).OnConfirm({this, [this] {
                                                                           MailEntryMediator::Instance()
                                                                               ->OnMultiDelete();
                                                                           UntickAllBox();
                                                                         }});
}

void MailEntryWindow::OnPulled() {
  HOTFIX(this);
  Broadcast(fetchNew);
}

// ---- its controller ----

MailEntryMediator::MailEntryMediator() {
  On(MailNotifyPublic::OpenMailEntry, &MailEntryMediator::OpenWindow);
  On(NetNotifyPublic::ENTER_GAME_RESP, &MailEntryMediator::OnReconnected);
}

LoopDataHolder<MailBase>& MailEntryMediator::Ldh() {
  HOTFIX(this);
  return _ldh;
}

int MailEntryMediator::CurCategory() const {
  HOTFIX(this);
  return category;
}

void MailEntryMediator::OpenWindow(int shown) {
  HOTFIX(this, shown);
  const auto group = MailDataCenter::Instance()->GetGroupData(shown);
  // An unknown folder opens no window. The category is assigned only after this check, so a
  // refused opening doesn't change which folder the window is on.
  if (!group || !OpenOnce("Prefabs/UI/Panel/MailSystem/MailEntry Panel", UIMgr::Layer::UI)) return;
  category = shown;
  Hear(MailEntryWindow::fetchNew, &MailEntryMediator::OnFetchNew);
  View()->SetTitle(category);
  // A folder whose mails have already arrived is drawn without asking the server; 0 requests the
  // first page, as the client counts no mails yet.
  group->BNetInit ? RefreshAtBegin() : Fetch(0);
}

void MailEntryMediator::OnPreClose() {
  HOTFIX(this);
  // The holder shares its mails with the folder in MailDataCenter, so the ticks must go before the
  // holder lets go of them, or they would be there again at the next opening.
  _ldh.SetSelected(false);
  _ldh.Clear();
  // Makes ResetLDH turn down answers that arrive after closing.
  category = -1;
  WindowMediator::OnPreClose();
}

// A new connection has emptied the mailbox under the list.
void MailEntryMediator::OnReconnected() {
  HOTFIX(this);
  // With the window closed nothing is fetched; the next OpenWindow looks at the folder's state
  // itself.
  if (View()) Fetch(0);
}

void MailEntryMediator::Fetch(int clientCount) {
  HOTFIX(this, clientCount);
  // Ends the wait for an earlier request before a new one starts. The callback checks for the
  // window because it may have been closed in the meantime.
  page_.End();
  page_.Begin({this, [this] {
                 if (View()) View()->ShowRefused();
               }});
  MailProxy::Instance()->SendFetchMailReq(category, clientCount);
}

bool MailEntryMediator::ResetLDH() {
  HOTFIX(this);
  // A true result promises the callers that the window exists, which they then use without a
  // check. It fails without a window, with a category of 0 or less, with an unknown folder, or
  // before the folder's first page.
  const auto group = View() && category > 0 ? MailDataCenter::Instance()->GetGroupData(category) : nullptr;
  if (!group || !group->BNetInit) return false;  // the answer may be about the folder before
  _ldh.SetData(group->mails);
  return true;
}

void MailEntryMediator::RefreshAtBegin() {
  HOTFIX(this);
  if (ResetLDH()) View()->RefreshAtBegin();
}

void MailEntryMediator::RefreshAtCurPos() {
  HOTFIX(this);
  if (ResetLDH()) View()->RefreshAtCurPos();
}

void MailEntryMediator::OnFetchNew() {
  HOTFIX(this);
  const auto group = MailDataCenter::Instance()->GetGroupData(category);
  if (!group) return;
  // With no further page the hint changes its text and no request is sent.
  if (!group->IsNeedNewPage()) return View()->SetLoadingMode(false);
  // Sends how many mails the client has already: with 20 in the folder, the request carries 20.
  Fetch(group->GetClientMailCount());
}

void MailEntryMediator::OnItemClick(int index) {
  HOTFIX(this, index);
  const MailBasePtr vo = _ldh.GetDataByIndex(index);
  if (!vo) return;
  // Only an unread mail is marked, first locally and then on the server, so opening it again sends
  // nothing. The mail's own window opens in both cases.
  if (!vo->GetReaded()) {
    MailDataCenter::Instance()->ReadMail({vo->mail()->id()});
    MailProxy::Instance()->SendReadMailReq({vo->mail()->id()});
  }
  MailMgr::EnsureSubWinow(vo);
}

// They are read at once, and collected when the server says so.
void MailEntryMediator::OnMultiCollect() {
  HOTFIX(this);
  std::vector<int> ids;
  for (const MailBasePtr& vo : _ldh.GetData())
    if (!vo->GetRecieved() || !vo->GetReaded()) ids.push_back(vo->mail()->id());
  if (ids.empty()) return;
  MailDataCenter::Instance()->ReadMail(ids);
  MailProxy::Instance()->SendReceiveAttachmentReq(ids);
  // Redraws where the player is, so the dots go out without the list jumping to its top.
  RefreshAtCurPos();
}

void MailEntryMediator::OnMultiDelete() {
  HOTFIX(this);
  std::vector<int> ids;
  bool isAnyKept = false;
  for (const MailBasePtr& vo : _ldh.GetData()) {
    if (!vo->IsSelected) continue;
    isAnyKept |= vo->IsProtected();
    // Protected mails stay even when ticked, and the player is told so once. Of three ticked mails
    // with one protected, two ids are sent and one toast appears.
    if (!vo->IsProtected()) ids.push_back(vo->mail()->id());
  }
  if (isAnyKept) ToastOfKey("Mail_Delete_Tips2");
  Delete(ids);
}

void MailEntryMediator::DeleteMailById(int mailId) {
  HOTFIX(this, mailId);
  Delete({mailId});
}

void MailEntryMediator::DeleteMailByIndex(int index) {
  HOTFIX(this, index);
  // An index without a mail does nothing.
  if (const MailBasePtr vo = _ldh.GetDataByIndex(index)) DeleteMailById(vo->mail()->id());
}

void MailEntryMediator::Delete(const std::vector<int>& ids) {
  HOTFIX(this, ids);
  // Sends the ids along with the number of mails the client has. The list isn't changed here, so
  // the mails stay visible until a refresh follows. Without a folder for the current category
  // nothing is sent.
  if (const auto group = MailDataCenter::Instance()->GetGroupData(category))
    MailProxy::Instance()->SendDeleteMailReq(ids, group->GetClientMailCount());
}

}  // namespace KorvGame
