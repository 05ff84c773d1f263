/*
 * Gives the mail windows their common frame: title bar, time, favourite, share and delete
 * controls, and a scrolled content area. OnInit sets the labels and then calls InitEvent,
 * ReFreshView fits the frame to one mail, and the derived window fills the content and calls
 * LayOut last. Taps on the three controls are broadcast as notices and not handled here. The work
 * behind them is in MailActions, which takes the mail as an argument and so depends on no
 * particular window.
 */
#include "social/mail/MailSecondaryWindowBase.h"

#include "config/ScoutTables.h"
#include "model/social/ChatNotifyPublic.h"
#include "model/social/ForeignText.h"
#include "model/social/MailMgr.h"
#include "protocol/MailRecords.pb.h"
#include "social/TileLink.h"
#include "social/mail/MailEntryMediator.h"
#include "ui/UIUtil.h"
#include "util/BaseCalls.h"
#include "util/DataUtil.h"
#include "widgets/Nodes.h"

namespace KorvGame {

KORV_BASE_CALL(MailSecondaryWindowBase, ReFreshView)
KORV_BASE_CALL(MailSecondaryWindowBase, OnPreClose)

void MailSecondaryWindowBase::OnInit() {
  HOTFIX(this);
  SetTitleName("Top/NameLabel", "Mail");
  Trans()[shareBtn.name].SetText(UIUtil::XLAT("Mail_Share", true, true));
  Trans()[deleteBtn.name].SetText(UIUtil::XLAT("Mail_Delete", true, true));
  Trans()[favoriteBox.name].SetText(UIUtil::XLAT("Mail_Keep", true, true));
  // Comes after the labels, and reaches the override of a derived window. Such an override has to
  // call this class's InitEvent, or the title bar and the three controls stay unbound.
  InitEvent();
}

void MailSecondaryWindowBase::InitEvent() {
  HOTFIX(this);
  using W = MailSecondaryWindowBase;
  BindTitleBar();
  Trans()[favoriteBox.name].SetOnClick({this, &W::OnFavoriteBoxClick});
  Trans()[favoriteBox.name].uiTransEvent()->SetIntervalTime(0);  // the box follows every tap, however quick
  Trans()[shareBtn.name].SetOnClick({this, &W::OnShareBtnClick});
  Trans()[deleteBtn.name].SetOnClick({this, &W::OnDeleteBtnClick});
}

void MailSecondaryWindowBase::ReFreshView(const MailBasePtr& vo) {
  HOTFIX(this, vo);
  // The configuration may name a title of its own; otherwise the one already set stays.
  if (vo->Cfg && !vo->Cfg->title3().empty()) SetTitleName("Top/NameLabel", vo->Cfg->title3());
  Trans()[favoriteBox.name].toggle()->SetSilently(vo->ClientMarked);
  // A read-only mail hides all three controls; for the others each control has its own flag.
  Trans()[favoriteBox.name].SetActiveSelf(!vo->IsReadonly && vo->canMarked);
  Trans()[shareBtn.name].SetActiveSelf(!vo->IsReadonly && vo->IsShare);
  Trans()[deleteBtn.name].SetActiveSelf(!vo->IsReadonly && vo->IsDelete);
  Trans()["timeLabel"].SetText(DataUtil::GetTimeConvert1(vo->mail()->send_time()));
  // Must follow the three lines that switch the controls, since it looks at which of them are
  // still on.
  if (vo->IsReadonly) GiveRoomOfButtons();
}

void MailSecondaryWindowBase::GiveRoomOfButtons() {
  HOTFIX(this);
  const UITransform& buttons = Trans()["CtrlNode"];
  Panel* view = Trans()["scrollViewBg/scrollView"].panel();
  // The bar stays if anything tappable in it is still switched on. A bar already hidden also ends
  // the call, so the room is not added a second time.
  if (!view || !buttons.activeSelf() || FirstSwitchedOn<BoxArea>(buttons.gameObject())) return;
  const Vec2 room{0, float(buttons.widget()->Height())};
  // The view grows downwards while its top edge stays. With centre 0, height 600 and a bar of 80,
  // the centre becomes -40 and the height 680: the top remains at 300 and the bottom goes from
  // -300 to -380.
  view->SetClip(view->ClipCenter() - room / 2, view->ClipSize() + room);
  buttons.SetActiveSelf(false);
}

void MailSecondaryWindowBase::OnFavoriteBoxClick() {
  HOTFIX(this);
  Broadcast(favoriteBox, Trans()[favoriteBox.name].toggle()->Value());
}

void MailSecondaryWindowBase::OnShareBtnClick() {
  HOTFIX(this);
  Broadcast(shareBtn);
}

void MailSecondaryWindowBase::OnDeleteBtnClick() {
  HOTFIX(this);
  Broadcast(deleteBtn);
}

void MailSecondaryWindowBase::OnPosLabelEVent(const PB::Proto::Position& posData) {
  HOTFIX(this, posData);
  TileLink::Follow(posData.x(), posData.y());
}

void MailSecondaryWindowBase::DeActiveShareBtn() {
  HOTFIX(this);
  UIUtil::SetBtnGray(Trans()[shareBtn.name], true);
}

UITransform& MailSecondaryWindowBase::Content(std::string_view path) {
  HOTFIX(this, path);
  // An empty path gives the content node itself, and "MainContent" gives
  // "scrollViewBg/scrollView/content/MainContent".
  return Trans()[Format(path.empty() ? "scrollViewBg/scrollView/content" : "scrollViewBg/scrollView/content/{0}",
                        path)];
}

void MailSecondaryWindowBase::ShowSender(std::string_view label, const MailBase& vo) {
  HOTFIX(this, label, vo);
  // Here the sender is looked up as a key; the window for players' letters writes the name itself.
  Trans()[label].SetText(ForeignText::OfKey(vo.mail()->from_user()));
}

void MailSecondaryWindowBase::LayOut() {
  HOTFIX(this);
  Nodes::ShowFromStart(Content(), Trans()["scrollViewBg/scrollView"]);
}

// ---- the three controls ----

void MailActions::Favorite(MailBase& vo, bool flag) {
  HOTFIX(vo, flag);
  // Changed at once, so the box is right when the mail is shown again, while AddRecord passes the
  // choice to MailMgr.
  vo.ClientMarked = flag;
  MailMgr::Instance()->AddRecord(vo.mail()->id(), flag);
}

void MailActions::Share(const MailBase& vo) {
  HOTFIX(vo);
  AppFacade::Instance()->SendNotification(ChatNotifyPublic::ShareFightReport, *vo.mail());
}

void MailActions::Delete(const MailBasePtr& vo, UIBase* window) {
  HOTFIX(vo, window);
  // A protected mail gets an explanation in place of the question, and nothing is deleted.
  if (vo->IsProtected()) return void(UIMgr::Instance()->MsgBox(UIUtil::XLAT("Mail_Delete_Tips2"), MB::CONFIRM));
  UIMgr::Instance()
      ->MsgBox(UIUtil::XLAT("Mail_Delete_Tips"))
      .OnConfirm({window, [window, id = vo->mail()->id()] {
                    // Works with the id copied when the question was asked, so the handler doesn't
                    // hold on to the mail. The window closes after the deletion, and refusing
                    // leaves both as they are.
                    MailEntryMediator::Instance()->DeleteMailById(id);
                    UIMgr::Instance()->PopUI(window, UIMgr::Layer::UI);
                  }});
}

}  // namespace KorvGame
