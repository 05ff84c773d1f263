/*
 * A window of one mail and its controller talk through notices. The controller is opened by a
 * notice that carries a mail, keeps that mail in curVO and passes it to the window's ReFreshView
 * to be drawn. The window's favourite, share and delete controls come back as notices, which the
 * controller turns into MailActions on curVO. Closing sets curVO to null, so the handlers test it
 * before they act.
 */
#pragma once
// What every window of one mail has: title, time, favourite, share and delete. Their templates all use
// UI/Common/MailSystem/ReportFrame.

#include "model/social/MailBase.h"
#include "model/social/MailNotifyPublic.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

namespace PB::Proto {
class Position;
}

class MailSecondaryWindowBase : public Mediated<UIFullScreen> {
 public:
  static constexpr Notice<bool> favoriteBox{"CtrlNode/favoriteBox"};
  static constexpr Notice<> shareBtn{"CtrlNode/shareBtn"}, deleteBtn{"CtrlNode/deleteBtn"};

  void OnInit() override;
  virtual void InitEvent();
  virtual void ReFreshView(const MailBasePtr& vo);
  virtual void OnFavoriteBoxClick();
  virtual void OnShareBtnClick();
  virtual void OnDeleteBtnClick();
  virtual void OnPosLabelEVent(const PB::Proto::Position& posData);
  void DeActiveShareBtn();

 protected:
  UITransform& Content(std::string_view path = "");  // below the table that scrolls
  void ShowSender(std::string_view label, const MailBase& vo);
  void LayOut();  // and back to the top

 private:
  void GiveRoomOfButtons();
};

// What the frame's three controls do.
namespace MailActions {
void Favorite(MailBase& vo, bool flag);
void Share(const MailBase& vo);
void Delete(const MailBasePtr& vo, UIBase* window);
}  // namespace MailActions

// The controller of such a window.
template <class TMediator, class TView>
class MailSubMediatorBase : public WindowMediator<TMediator, TView> {
 public:
  // What another mail does to a window that is open.
  enum class Second { Replaces, IsIgnored, Joins };

  MailSubMediatorBase(const Notice<MailBasePtr>& show, const char* uiPath, Second second = Second::Replaces)
      : uiPath_(uiPath), second_(second) {
    this->On(show, &MailSubMediatorBase::OpenSubWindow);
    HOTFIX_CONSTRUCTED(this, show.name, uiPath, second);
  }

  virtual void OpenSubWindow(const MailBasePtr& vo) {
    HOTFIX(this, vo);
    // With IsIgnored the first mail stays, and the newcomer is dropped before curVO changes.
    if (!vo || (this->View() && second_ == Second::IsIgnored)) return;
    // The old window goes first and curVO is set further down, because OnPreClose clears it; set
    // earlier, the new mail would be lost.
    if (this->View() && second_ == Second::Replaces) this->View()->OnBackBtnClick();
    // The controls are subscribed to only when OpenOnce returns true. With Joins a second mail
    // keeps the open window, and drawing it must not add the handlers again.
    if (this->OpenOnce(uiPath_, UIMgr::Layer::UI)) AddEvent();
    if (!this->View()) return;
    curVO = vo;
    this->View()->ReFreshView(vo);
  }
  void OnPreClose() override {
    HOTFIX(this);
    curVO = nullptr;
    WindowMediator<TMediator, TView>::OnPreClose();
  }

 protected:
  virtual void AddEvent() {
    HOTFIX(this);
    this->Hear(TView::favoriteBox, &MailSubMediatorBase::OnFavoriteBox);
    this->Hear(TView::shareBtn, &MailSubMediatorBase::OnShareBtn);
    this->Hear(TView::deleteBtn, &MailSubMediatorBase::OnDeleteBtn);
  }
  virtual void OnFavoriteBox(bool flag) {
    HOTFIX(this, flag);
    if (curVO) MailActions::Favorite(*curVO, flag);
  }
  virtual void OnShareBtn() {
    HOTFIX(this);
    if (curVO) MailActions::Share(*curVO);
    if (this->View()) this->View()->DeActiveShareBtn();
  }
  virtual void OnDeleteBtn() {
    HOTFIX(this);
    if (curVO) MailActions::Delete(curVO, this->View());
  }

  // Null while no mail is shown; subclasses that read it must expect that.
  MailBasePtr curVO;

 private:
  const char* uiPath_;
  Second second_;
};

}  // namespace KorvGame
